#pragma once

#include <QPointer>

#include <functional>

#include "analysis/free_recommendation.h"
#include "board/rooms/local_room.h"
#include "game_view/advice/advice_marks.h"
#include "game_view/board/chess_board_base.h"
#include "game_view/study/chess_change_map.h"
#include "ui/ui_controller_base.h"

// The strip that shows while moves are tried: that they are, or what the AI says of its line. On a stored
// record it also asks the AI about the tried position. Its screen shows it with SetShown(); it is drawn by
// TryStrip { strip: view.gamingTry }.
class GamingTryGo : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIText, textNormalTry)
  UI_PART(UIText, textKairoTry)
  UI_PART(UIButton, btnKairoTuiJian)
  UI_PART(UIButton, btnKairoHelp)
  UI_PART(AdviceMarks, tuiJianPointPool)
  UI_VALUE(bool, requesting, Requesting, false)

 public:
  enum Face { Plain = 1, Ai = 2 };

  explicit GamingTryGo(QObject* parent);

  QPointer<ChessBoardBase> chessBoard;  // takes no stones while the AI is asked
  // Whether the record's review counts what is recommended, also while its figures are still on their way.
  std::function<bool()> isReviewed = [] { return false; };

  using UIControllerBase::OnShow;
  void OnShow(int face, std::shared_ptr<ChessbookRoom> room);  // a broadcast needs only ShowType
  void ShowType(int face);
  void SetUI();
  void SetKairoDes(const QString& text);
  // `rate` and `score` are those of `side`; they are told as `color` sees them, or with checkSelf as the
  // user does in a game of their own.
  void RefreshKairoVarGraphText(StoneColor side, float rate, float score, bool checkSelf, StoneColor color);
  void OnSliderChange(int hand);

 protected:
  void OnDisable() override;

 private:
  void ShowKaiRoBtn();
  void SetKairoBtnDes();
  void OnTuijianClick();
  void SendChessInfoReq();
  void GetKaiRoStoneRsp(int hand, const FreeRecommendation::Reply& reply);
  void SetJPos(const ChangeMapInfo& info);
  QString GetTryKaiRoScore(bool sameSign, float score) const;

  std::shared_ptr<ChessbookRoom> room;
  QString _tempBoard;  // the position that was asked about
  FreeRecommendation advisor_;
  ChangeMapInfo _mapInfo;
};
