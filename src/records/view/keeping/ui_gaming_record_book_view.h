#pragma once

#include <QDeadlineTimer>

#include "analysis/free_recommendation.h"
#include "game_view/frame/gaming_func_btns.h"
#include "game_view/panels/gaming_player_info.h"
#include "game_view/study/chess_book_player.h"
#include "game_view/study/ui_book_player_view_base.h"
#include "records/view/keeping/video_entry.h"
#include "ui/kit/ui_rows.h"

class LiveRoom;
class UICommonTipView;
namespace proto::record_chess {
class EnterRecordChessRoomResponse;
}
struct UIJudgeWinnerCallBackDto;

// What the recorder has been told, the newest last. Rows: title, text.
class GamingJiPuMessage : public UIRows {
  Q_OBJECT
  QML_ELEMENT

 public:
  using UIRows::UIRows;
  void ShowNewMessage(const QString& content, const QString& title) {
    Add({{"title", title}, {"text", content}});
  }
};

// Keeps the record of a game on a real board, by hand or by camera. Its argument says whether by camera.
class UIGamingRecordBookView : public UIBookPlayerViewBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(GamingFuncBtns, _funcBtns)
  UI_PART(ChessBookPlayer, _chessBookPlayer)
  UI_PART(GamingPlayerInfo, _playerInfo)
  UI_PART(GamingJiPuMessage, JiPuMessage)
  UI_PART(VideoEntry, videoEntry)
  UI_PART(UIButton, btnKairoTuiJian)    // its text is the count
  UI_PART(UIButton, textKairoVarGraph)  // the recommendation in a line; a press tries it
  UI_PART(UIText, textKairoVarGraph2)   // in its place while it is tried

 public:
  using UIBookPlayerViewBase::UIBookPlayerViewBase;

  void Create() override;
  void RegEvents() override;
  void InitPCPageInfo() override;
  void ResetTabName() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void OnHide() override;
  void OnFGWReconnectDisconect(const Args& args) override;
  void OnFGWReconnectSuccess(const Args& args) override;

  void OnPauseOnHand() override;
  void OnDeletePiece() override;
  void OnJudgeWinner() override;
  void OnModifyGameInfo() override;

  Room* GetCurRoom() override;
  bool NowCanDropPiece() override;
  void DoDropPiece(int x, int y, StoneColor color) override;
  void RefreshBoard(int viewRound = -1, bool canPlaySound = true) override;
  SettingType UseSettingMode() override { return isTry ? SettingType::Live : SettingType::Game; }
  bool ShowConfirmDrop() override { return !isTry; }
  void OnStartTry() override;
  void OnEndTry() override;

  // --- for the camera's panel too ---
  void Tell(const QString& message) { JiPuMessage->ShowNewMessage(message, u"消息"_s); }
  bool RefusesWhenJudged() const;
  // Does it once he agrees to lose what follows, or all from a move on.
  void AskToCut(const std::function<void()>& act, int firstCut = 0);
  QString Versus(const QString& between) const;  // black's and white's name
  std::shared_ptr<LiveRoom> curLiveRoom;
  bool IsVideoRecording = false;

 protected:
  void OnEnable() override;

 private:
  void ShowPlayers();
  void OnRecordChanged(const Args& args = {});
  void AskWhichGoesOn(const Args& args);
  void Pass();
  void Delete(const QString& messageKey, int move);
  void OnJudged(const UIJudgeWinnerCallBackDto& decision);
  void SetRecordResult(const Args& args);
  void InitShareTitleAndUrl(const Args& args);
  int ViewRound() const;

  // --- the AI's recommendation ---
  void KairoBtnInit();
  bool ShowTuijian() const;
  SetPieceBranch ViewedMoves() const;
  void onKairoTJClick();
  void GetKaiRoStoneReq();
  void GetKaiRoStoneRsp(const SetPieceBranch& asked, const FreeRecommendation::Reply& reply);
  QString RecommendationText() const;
  void RefreshKairoVarGraphText();
  void ShowKairoTry();

  bool isVideo = false;
  // Another device's record, and the question whether that goes on or the one that is shown.
  std::shared_ptr<const proto::record_chess::EnterRecordChessRoomResponse> theirs_;
  QPointer<UICommonTipView> question_;
  QDeadlineTimer deletesAgain_;
  FreeRecommendation advisor_;
};
