#pragma once

#include <memory>

#include "chat/view/room/page_gaming_chat.h"
#include "game_view/charts/gaming_chart_win_rate.h"
#include "game_view/panels/gaming_member_list.h"
#include "game_view/panels/gaming_player_info.h"
#include "game_view/panels/gaming_timer.h"
#include "game_view/study/chess_book_player.h"
#include "game_view/study/gaming_narrate.h"
#include "game_view/study/gaming_try_go.h"
#include "game_view/study/ui_book_player_view_base.h"
#include "live/sync/room_follower.h"
#include "ui/kit/widgets/toggle_switch_page.h"

struct LiveInfoStruct;
namespace proto::game {
class SetGameResultNotify;
}

// One broadcast room as a watcher sees it. It is opened, with the shared room key, once the room is entered
// and its operations are in the room's model; hiding it leaves the room. The board follows the game only
// while the watcher is at its newest move. The code lies in two files: following the room, and what the
// watcher does.
class UIGamingLiveView : public UIBookPlayerViewBase, public IGameChat, public IGamingTimer {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(GamingPlayerInfo, _playerInfo)
  UI_PART(ChessBookPlayer, _chessBookPlayer)
  UI_PART(GamingChartWinRate, _winRateChart)
  UI_PART(GamingMemberList, _memberList)
  UI_PART(GamingTimer, _timer)
  UI_PART(GamingNarrate, _narrate)
  UI_PART(PageGamingChat, _GamingChat)
  UI_PART(ToggleSwitchPage, _toggleSwitchPage)
  UI_PART(GamingTryGo, _gamingTry)
  UI_PART(UIButton, btnToNewest)          // shown while an earlier position is
  UI_VALUE(bool, isTimed, IsTimed, true)  // a game on a real board has its clock beside it

 public:
  enum Page { Commentary, WinRate, Chat, Members };
  Q_ENUM(Page)

  using UIBookPlayerViewBase::UIBookPlayerViewBase;

  void Create() override;
  void Destroy() override;
  void RegEvents() override;
  void InitPCPageInfo() override;
  void ResetTabName() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void OnHide() override;
  void OnFGWReconnectDisconect(const Args& args) override;
  void OnFGWReconnectSuccess(const Args& args) override;

  void ReqLivePeopeoNum();
  void RefreshUI();
  void AddChessBranch(int viewRound) { _narrate->SwitchToHand(viewRound); }
  bool IsRealTimeProcess() const;  // the watcher is at the newest move

  // --- What the panels ask ---
  Room* GetCurRoom() override { return curLiveRoom.get(); }
  bool IsGameEnd() override;
  bool OnlyLocalTimer() override { return false; }
  bool ShowQuickWord() override { return false; }
  bool ShowSendTrend() override { return true; }
  SettingType UseSettingMode() override {  // the board stays as he played on it
    return IsOwnGame() ? SettingType::Game : SettingType::Live;
  }
  PageGamingChat* GetCurGamingChat() override { return _GamingChat; }
  void RefreshBoard(int viewRound = -1, bool canPlaySound = true) override;
  void SetGameRuleText() override;
  void DoChangeHand(int hand) override;

  // --- Trying ---
  bool NowCanDropPiece() override { return isTry; }
  void CheckTry() override;
  void OnStartTry() override;
  void OnEndTry() override;
  void DoDropPiece(int x, int y, StoneColor color) override;
  std::shared_ptr<proto::SetPieceBranch> GetRefBranch() override;

  proto::game::RoomKey roomKey;
  std::shared_ptr<LiveRoom> curLiveRoom;

 protected:
  QString ChessId() override;
  void Update() override;
  void OnApplicationPause(bool paused) override;

 private:
  LiveInfoStruct& Entry() const;
  bool IsOwnGame() const;
  int ShownMove() const { return curLiveRoom->GetChessData().setPieceData().GetLastViewRound(); }

  void Follow();
  void SetSwitchPage();
  void ShowPage();
  void OnLostStep();
  void OnReplayed();
  void OnApplied(int type, const RoomFollower::Notice& notice, bool isLoad);
  void ShowGame();
  void ShowPlayers();
  void ShowMoves();
  void ShowEnd(const proto::game::SetGameResultNotify& result);
  void SetChartData();
  void ResponseWinRateData(const Args& args);
  void GetOBCountResponse(const Args& args);
  void OnRoomClosedNotify();
  void TellInChat(const QString& text);
  void TellAtOnce(const QString& text);  // also when the chat isn't in sight

  void BeforeTry(GamingTryGo::Face face);
  void ShowTriedLine();
  void OnOpenRefBook(const Args& args);
  void InitShareTitleAndUrl(const Args&);

  std::unique_ptr<RoomFollower> follower_;
  bool isJustEnter_ = false;     // no sounds
  bool isRealTimeState_ = true;  // where the watcher was when the room was last lost …
  double leaveHand_ = 0;         // … and if not at the newest move, at which round
  qint64 shownGameNo_ = 0;
  bool isCutOff_ = false;
  int tryStartHand_ = -1;     // where the tried line leaves the game
  double handBeforeTry_ = 1;  // where the watcher was
};
