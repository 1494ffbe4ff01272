#pragma once

#include "foundation/settings/pc_chess_book.h"
#include "game_view/advice/advice_marks.h"
#include "game_view/charts/gaming_chart_win_rate.h"

// The AI's review of a stored record: at first the button that asks for it, then the curves and, for the
// position on view, a recommendation. Its screen stores the replies in the review data and tells the panel.
// A position is the number of moves on the board. Drawn by ReviewPanel { review: view.kairoFupan }.
class GamingKairoFuPan : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIButton, btnFuPan)
  UI_PART(UIText, textScore)
  UI_PART(UIButton, btnHelp)
  UI_PART(UIPart, goFuPanShow)  // all that follows
  UI_PART(GamingChartWinRate, chartWinRate)
  UI_PART(UIButton, btnKairoRecommend)
  UI_PART(UIButton, btnLargestDrop)
  UI_PART(UIText, textHandDes)
  UI_PART(UIRows, fuPanPointPool)  // on the chart: position, and x and y as shares of it
  UI_PART(AdviceMarks, tuiJianPointPool)
  UI_VALUE(bool, requesting, Requesting, false)
  UI_VALUE(int, largestDropMove, LargestDropMove, 0)

 public:
  explicit GamingKairoFuPan(QObject* parent);

  void SetBookPlayer(ChessBookPlayer* bar);
  void SetBookInfo(PCChessBookPtr header) { bookInfo = std::move(header); }
  void SetModuleInfo(std::shared_ptr<KaiRoFuPanData> data, int maxHand);
  void ShowFuPan(bool show);
  void SetKairoUseNum();
  void SetTuiJianDes(bool hasRecommendation);
  void DrawAFuPanPoint(int position);
  void ShowTuijian();  // the description and the marks of the position on view

  void RegEvent() override;

 private:
  const HandState* Recommendation() const;
  SetPiecePtr MovePlayed() const;
  bool Agrees() const;  // with the recommendation
  void OnSliderChanged(int value);
  void DrawAllFuPanPoint();
  void ShowLargestDrop();
  void SetSJPoint();
  void PlaceMovePlayed(const SetPiece& move);
  void SetDesText();
  void OpendBranch();
  void OnFuPanClick();
  void AskForReview();
  void SendRequest();
  void StopWaiting();
  void OnFupanWinRateRsp(const QByteArray& body);
  void ShowPoints(const Args& = {});

  std::shared_ptr<KaiRoFuPanData> fuPanData;
  PCChessBookPtr bookInfo;
  int curHand = 0;
};
