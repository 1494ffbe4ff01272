#pragma once

#include <QPointer>
#include <QSizeF>

#include "analysis/figures.h"
#include "game_view/charts/chart_picture.h"
#include "game_view/study/chess_book_player.h"

// A chart of the AI's figures over the moves of a game. It is a slider too, and shows one position together
// with the playback bar: round v of either is the position after v - 1 moves. Drawn by ChartFrame.
class GamingChartBase : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIText, textDes)
  UI_PART(UISlider, sliderPlayer)
  UI_VALUE(bool, showMuCha, MuCha, false)  // the analysis has leads in points
  UI_VALUE(double, inset, Inset, 0)  // the share of the width that stays free beside the first and last value
  Q_PROPERTY(bool empty READ IsEmpty NOTIFY pictureChanged)
  Q_PROPERTY(double handle READ Handle NOTIFY handleChanged)

 public:
  explicit GamingChartBase(QObject* parent);

  void SetBookPlayer(ChessBookPlayer* bar);  // once, before anything else
  ChessBookPlayer* BookPlayer() const { return bookPlayer; }
  int AllRound() const { return allRound; }

  // So many rounds. The first form stays where the bar is; the second goes to the last round when asked to.
  void SetHandInfo(int maxHand);
  void SetHandInfo(int maxHand, bool toMax);
  virtual void SetSliderValue(int max);
  virtual void SetChartInfo(std::shared_ptr<const KaiRoJingJieData> data, StoneColor winColor);

  const ChartPicture& Picture() const { return picture_; }
  bool IsEmpty() const;
  double ShareOf(double move) const { return allRound > 1 ? move / (allRound - 1) : 0; }
  double Handle() const;                 // the slider's place, as a share of the width
  Q_INVOKABLE void Point(double share);  // a click or a drag there
  void SetChartSize(const QSizeF& size) { chartSize = size; }

 signals:
  void pictureChanged();
  void handleChanged();

 protected:
  virtual void DrawChart(ChartPicture& picture) const = 0;
  virtual void SetTextDes() = 0;
  virtual void OnSliderChanged(double value);
  virtual void OnExternalChangeHand(int hand);

  void Redraw();
  int ShownMove() const { return static_cast<int>(sliderPlayer->Value()) - 1; }
  double PlaceOf(double sliderValue) const;
  void Describe(int move, StoneColor color, const QString& rate, const QString& lead);
  void Describe(int move, StoneColor color, const FiguresByMove& figures, bool leadInBrackets);

  QPointer<ChessBookPlayer> bookPlayer;
  std::shared_ptr<const KaiRoJingJieData> jingjieData;
  int allRound = 1;
  QSizeF chartSize;

 private:
  ChartPicture picture_;
};
