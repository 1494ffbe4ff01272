#pragma once

#include "game_view/charts/gaming_chart_base.h"

// The three charts that only an explained game has.

// The moves by which their players' win rates fell most. Its slider goes from one of them to the next.
class GamingChartDeclineMuch : public GamingChartBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")

 public:
  explicit GamingChartDeclineMuch(QObject* parent);

  void SetSliderValue(int) override {}
  void SetChartInfo(std::shared_ptr<const KaiRoJingJieData> data, StoneColor winColor) override;
  QPointF GetPointPosRate(double rate, int drop) const;  // from the lower left corner

 protected:
  void DrawChart(ChartPicture& picture) const override;
  void SetTextDes() override;
  void OnSliderChanged(double value) override;
  void OnExternalChangeHand(int hand) override;

 private:
  const Miserab* DropAt(int move) const;

  int move_ = 0;  // on the board
};

// The moves that were the AI's first choice.
class GamingChartFitDegree : public GamingChartBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIText, textTotalFitBlack)
  UI_PART(UIText, textTotalFitWhite)
  UI_PART(UIText, textRoundBlack)  // the run of such moves at the slider
  UI_PART(UIText, textRoundWhite)

 public:
  explicit GamingChartFitDegree(QObject* parent) : GamingChartBase(parent) {}

  void SetChartInfo(std::shared_ptr<const KaiRoJingJieData> data, StoneColor winColor) override;

 protected:
  void DrawChart(ChartPicture& picture) const override;
  void SetTextDes() override;
};

// The moves after which one side's win rate was above 80 %.
class GamingChartPeakMoment : public GamingChartBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")

 public:
  explicit GamingChartPeakMoment(QObject* parent) : GamingChartBase(parent) {}

  QPointF GetPointXAndHeight(double rate, double round) const;  // from the lower left corner

 protected:
  void DrawChart(ChartPicture& picture) const override;
  void SetTextDes() override;
};
