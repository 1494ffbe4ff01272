#pragma once

#include <map>

#include "game_view/charts/gaming_chart_base.h"

// The win rate and the lead in points of one colour at a time, of a stored game or of a running broadcast.
// Drawn by WinRateChart { chart: view.chartWinRate }.
class GamingChartWinRate : public GamingChartBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIToggle, togBlack)
  UI_PART(UIToggle, togWhite)

 public:
  enum class WinRateType { Chessbook, Live };

  explicit GamingChartWinRate(QObject* parent);

  void SetChartInfo(std::shared_ptr<const KaiRoJingJieData> data, StoneColor winColor) override;
  void SetChartInfo(const std::shared_ptr<const KaiRoFuPanData>& data);
  // Black's figures from the move `start` on: rates in 1/10000 (-1: none), leads in 1/100 (-10000: none).
  void SetLiveChartInfo(int start, const std::vector<int>& winRate, const std::vector<int>& scores,
                        bool hasMucha);
  void AddFakeWinRate(int hand);  // the curve goes on level until the move's figure comes

  void OnTogChanged(bool isOn, int index);  // 0 white, 1 black
  StoneColor ShowColor() const { return togWhite->IsOn() ? StoneColor::SC_WHITE : StoneColor::SC_BLACK; }
  void SetDesText() { SetTextDes(); }
  double GetSliderValue() const { return sliderPlayer->Value(); }
  const FiguresByMove& DataDict() const { return dataDict; }

  // From the chart's centre, upwards.
  QPointF GetPointPosRate(double rate, double round) const;
  QPointF GetPointPosM(double lead, double round) const { return GetPointPosRate(HeightOfLead(lead), round); }

 protected:
  void DrawChart(ChartPicture& picture) const override;
  void SetTextDes() override;

 private:
  static double HeightOfLead(double lead);
  void ShowRecord(const FiguresByMove& figures, StoneColor color);
  void DrawLive(ChartPicture& picture) const;

  WinRateType winRateType = WinRateType::Chessbook;
  FiguresByMove dataDict;
  std::map<int, double> liveWinRateList, liveScoreList;  // black's, by move; a rate below 0 is still awaited
};
