// Lost connections: the user's own, the opponent's, and the game server's.
#include "chat/room/chat_manage.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/log.h"
#include "foundation/tools/utility_tools.h"
#include "game/messages/game_rematch.pb.h"
#include "game/session/game_svr_command.h"
#include "game/talk.h"
#include "game_view/screens/ui_gaming_normal_view.h"
#include "login/login_event.h"
#include "state/user_info_data.h"

namespace {

constexpr double kPatience = 15;  // seconds without a connection until the user is asked
const QString kAskForLogin = u"DelayShowConnectFailedDialog"_s;

int SecondsUntil(qint64 deadline) {
  constexpr qint64 kDay = 24 * 3600;
  const qint64 now = UtilityTools::GetTimeStamp();
  return static_cast<int>(std::clamp(deadline, now + 1, now + kDay) - now);
}

void WaitTip(const QString& text, int seconds, const QString& closeEvent = {}) {
  UIManager::Inst().ShowCommonTipSmall(
      {.content = text, .timer = static_cast<double>(seconds), .closeEvent = closeEvent});
}

}  // namespace

// --- The user's own connection ---

void UIGamingNormalView::OnFGWReconnectDisconect(const Args&) {
  if (!curRoom || curRoom->Game().IsGameEnd()) return;
  linkLost_ = true;
  LetBoardClick();
  const qint64 self = UserInfoData::Inst().Self->uid;
  curRoom->GetGameTime().SetOffLinePlayerUid(self);
  _timer->SetPlayerConnectState(self, 1);
  TellPresence(_ctrl->leftPlayerInfo, true);
  FrameLoop::Inst().After(
      this, kPatience, [this] { DelayShowConnectFailedDialog(); }, kAskForLogin);
  Log::Error(MT::Gaming, u"OnSlefReconnecting"_s);
  UIManager::Inst().ShowFloatOnTip(u"网络不畅，正在重连..."_s, FloatOnTips::BackStyle::Green,
                                   FloatOnTips::Centre, 2, false);
}

void UIGamingNormalView::DelayShowConnectFailedDialog() {
  curRoom->GetGameTime().SetGameState(RoomGameStatus::RGS_FREE);
  UIManager::Inst().ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                                        .content = u"网络不佳，是否重新登录？"_s,
                                        .contentCommit = u"重新登录"_s,
                                        .contentCancel = u"继续重连"_s,
                                        .actionCommit = [] { Msgs::Inst().Fire(LoginEvent::GAME_LOGOUT); },
                                        .closeEvent = EventName(eEventType::OnFGWChannelConnected)});
}

void UIGamingNormalView::OnFGWReconnectSuccess(const Args&) {
  FrameLoop::Inst().Cancel(this, kAskForLogin);
  linkLost_ = false;
  LetBoardClick();
  if (!curRoom || curRoom->Game().IsGameEnd()) return;
  UIManager::Inst().HideAllFloatOnTip();  // before the server tells what he has missed
  GameSvrCommand::Inst().ReconnectGameEnvRequest();
  GameSvrCommand::Inst().FetchGameEnvRequset();
}

void UIGamingNormalView::OnSelfReconnectSucess(const Args&) {
  if (!curRoom) return;
  FollowRebuiltGame();
  GameSvrCommand::Inst().ReqSynGameTime();
  if (!IsServerDown) Fire(eEventType::NOTFIY_GAME_START);
  const qint64 self = UserInfoData::Inst().Self->uid;
  curRoom->GetGameTime().SetReconnectPlayerUid(self);
  _timer->SetPlayerConnectState(self, 0);
  if (!IsServerDown) TellPresence(_ctrl->leftPlayerInfo, false);
  Fire(eEventType::OnEnableGameTimer);
  RefreshBoard(-1, true);
}

// --- The opponent's ---

void UIGamingNormalView::OnOpponentOffline(const Args& args) {
  if (!curRoom) return;
  const qint64 uid = Arg<qint64>(args, 0);
  curRoom->GetGameTime().SetOffLinePlayerUid(uid);
  _timer->SetPlayerConnectState(uid, 1);
  if (!std::exchange(opponentIsAway_, true)) TellPresence(_ctrl->rightPlayerInfo, true);
}

void UIGamingNormalView::OnOpponentReconnect(const Args&) {
  const GameUserInfoPtr opponent = _ctrl->rightPlayerInfo;
  if (!curRoom || !opponent) return;
  curRoom->GetGameTime().SetReconnectPlayerUid(opponent->uid());
  _timer->SetPlayerConnectState(opponent->uid(), 0);
  if (std::exchange(opponentIsAway_, false)) TellPresence(opponent, false);
}

void UIGamingNormalView::TellPresence(const GameUserInfoPtr& player, bool isOffline) {
  if (!player) return;
  const int color = player->stone_color() == 1 ? 1 : 2;
  const QString seconds = QString::number(curRoom->GetGameTime().Timer(color).remainOfflineTime);
  const bool isSelf = player == _ctrl->leftPlayerInfo;
  const QString who = isSelf ? u"你"_s
                             : u"%1[%2]"_s.arg(QString::fromStdString(player->nickname()),
                                               UIHelper::GetGradeString(player->grade()));
  const QString text = (isOffline ? u"%1已掉线，%2秒没回来"_s : u"%1已回来，再掉线%2秒"_s) +
                       (GivingUpCounts() ? u"将判负"_s : u"本局无效"_s);
  const ChatInfoPtr line =
      ChatManage::GetSystemChatInfoByRoomKey(_GamingChat->roomkey, text.arg(who, seconds));
  Msgs::Inst().Fire(ChatItemMsg::ADD_CHAT_to_List, MakeArgs(line));
  if (_immerseMode->IsImmerseMode())  // the chat is out of sight there
    UIManager::Inst().ShowFloatOnTip(line->msg_content, FloatOnTips::BackStyle::Green, FloatOnTips::Top);
}

// --- The game server's ---

void UIGamingNormalView::OnServerDown(const Args& args) {
  const auto notify = Arg<std::shared_ptr<const proto::game::ServiceDownNotify>>(args, 0);
  if (!notify) return;
  IsServerDown = true;
  GameReStart_ = false;
  Fire(eEventType::OnDisableGameTimer);
  WaitTip(u"已断开与服务器的链接，正在恢复……"_s, SecondsUntil(notify->max_wait_time_s()));
  GameSvrCommand::Inst().RecoverReadyRequest();
}

void UIGamingNormalView::OnRecoverReady(const Args& args) {
  const auto reply = Arg<std::shared_ptr<const proto::game::RecoverReadyResponse>>(args, 0);
  if (!reply || !reply->has_result() || reply->result() != 0)
    return GameSvrCommand::Inst().RecoverReadyRequest();
  IsServerDown = false;
  if (GameReStart_) return;
  UIManager::Inst().HideAllCommonTip();
  const int seconds = SecondsUntil(reply->recover_time_s());
  WaitTip(u"服务已恢复，所有对局用户都回来后，将恢复棋局。\n%1秒没回来，则强制终局。"_s.arg(seconds), seconds,
          u"GC_UNDO_WAIT_PLAYER_NOTIFY"_s);
}

void UIGamingNormalView::OnGameReStart(const Args&) {
  GameReStart_ = true;
  openCount_.reset();
  _playerInfo->ShowAwaitedAnswer(false);
  UIManager::Inst().HideAllCommonTip();
  Fire(eEventType::OnEnableGameTimer);
  Fire(eEventType::NOTFIY_GAME_START);
}
