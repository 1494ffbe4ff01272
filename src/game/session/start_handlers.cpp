#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "game/game_end_dto.h"
#include "game/manager/game_svr_mgr_command.h"
#include "game/quality.h"
#include "game/session/game_result_data.h"
#include "game/session/game_service.h"
#include "game/session/handlers.h"
#include "game/session/player_mgr.h"
#include "state/game_svr_mgr.h"
#include "ui/shell/close_popups.h"
#include "ui/tips/tidy_up.h"

using namespace proto::game;

namespace {

constexpr int kLockedElsewhere = 10104, kLockExists = 107003;  // why a start may be refused
constexpr int kDesktopLobby = 10000, kMobileServer = 0;        // where the other game runs

constexpr double kStartWait = 5;  // seconds
const QString kAwaitStart = u"AwaitStart"_s;

// A start that doesn't come may have been lost, and the player's clock would run unseen. Who has ended his
// search since isn't waiting.
void AwaitStart() {
  FrameLoop::Inst().After(
      &GameSvrService::Inst(), kStartWait,
      [] {
        const bool isCalledOff =
            GameResultData::Inst().IsMatched() && !GameSvrMgrCommand::Inst().IsMatching();
        if (OurClocks().GetGameState() != RoomGameStatus::RGS_PLAY && !isCalledOff)
          GameSvrService::Inst().SloveSeqIsWrong();
      },
      kAwaitStart);
}

void OnReady(const GameSvrRoomMsgResponse& reply) {
  QString error;
  if (Succeeded(reply)) {
    AwaitStart();
  } else {
    error = u"GameSvrRoomMessage.GSRM_READY_RESPONSE error, errorcode:%1"_s.arg(reply.result());
    Log::Error(MT::Game, error);
  }
  Quality::Mark({{Quality::Room,
                  Quality::RoomGameRoom,
                  Quality::Within,
                  {{"sceneId", Quality::SceneId}, {"lastSubtype", Quality::LastSubtype}}},
                 {Quality::Room,
                  Quality::RoomEventEnd,
                  Quality::Ends,
                  {{"resultId", Quality::Zero},
                   {"sceneId", Quality::SceneId},
                   {"lastSubtype", Quality::LastSubtype},
                   {"EnterRoomCostTime", Quality::SinceStart}}},
                 {Quality::Opening,
                  Quality::OpeneGameRoom,
                  Quality::EndsOnFailure,
                  {{"sceneId", Quality::SceneId}, {"lastSubtyp", Quality::LastSubtype}}}},
                0, error);
}

// The account still plays somewhere else.
void OnStartLocked(const proto::lock_svr::GameLockInfo& lock) {
  if (lock.server_type() == kDesktopLobby && IsMe(lock.uid()))
    return InfoTip(u"您在PC端游戏中，请先将其退出后再来登录"_s);
  if (!lock.has_server_type() || lock.server_type() != kMobileServer) return;
  const QString line = u"GC_START_SET_PIECE_NOTIFY rsp.game_lock.server_type E_MOBLIE_GAMESVR "_s;
  if (!IsMe(lock.uid())) return Log::Info(MT::Game, line + u"uid: %1"_s.arg(lock.uid()));
  Log::Info(MT::Game, line);
  GameSvrService::Inst().LeaveOldRoom();
  InfoTip(u"匹配时遇到异常"_s);
}

void OnStart(const StartSetPieceNotify& notify) {
  FrameLoop::Inst().Cancel(&GameSvrService::Inst(), kAwaitStart);
  if (!Succeeded(notify)) {
    const int result = notify.result();
    if (result == kLockedElsewhere || result == kLockExists) return OnStartLocked(notify.game_lock());
    return InfoTip(u" 开始对局失败！错误: "_s + ResultText(notify));
  }
  Log::Info(MT::Game,
            u"GC_START_SET_PIECE_NOTIFY GameStart %1 chessid: %2 createTime: %3"_s.arg(notify.result())
                .arg(notify.chess_id())
                .arg(notify.room_create_time()));
  if (!GameService::NotifyStartGame(notify)) {
    Log::Error(MT::Game, u"GC_START_SET_PIECE_NOTIFY can't be played"_s);
    return GameSvrService::Inst().SloveSeqIsWrong();
  }
  GameRequests::Inst().SettleAll();
  Fire(eEventType::NOTFIY_GAME_START, Shared(notify));
  ClosePopups();
  UIManager::Inst().ShowUI(UIType::UIGamingNormal);
  Msgs::Inst().Fire(u"CloseXuZhan"_s);
  Quality::Mark(
      {{Quality::Opening, Quality::OpeneEventEnd, Quality::Ends, {{"costtime", Quality::SinceStart}}}});
}

bool IsOver(const FetchGameEnvResponse& env) {
  return env.has_game_result() && env.game_result().game_end_time() >= 1 &&
         env.game_state() != static_cast<int>(RoomGameStatus::RGS_PLAY);
}

// The end view has been put away, or was never there: what the server says of the game comes too late.
bool IsTold(const FetchGameEnvResponse& env) {
  return env.chess_id() != 0 && env.chess_id() == GameResultData::Inst().ToldGame;
}

// For who comes back so late that there is no board to show it on.
QString HowItEnded(const GameResult& result) {
  const GameUserInfoPtr self = PlayerMgr::Inst().SelfUserInfo();
  if (result.winner() == 0)
    return IsVoidGame(result.winner(), result.reason()) ? u"本局无效"_s : u"双方战平"_s;
  if (self && self->stone_color() == result.winner()) return u"你赢了"_s;
  return result.reason() == KOBAChess::EER_OPP_OFFLINE_TIMEOUT ? u"你离线过久，判负"_s : u"你输了"_s;
}

void OnGameWasOver(const FetchGameEnvResponse& env) {
  GameRequests::Inst().SettleAll();
  GameResultData::Inst().ToldGame = env.chess_id();
  KeepResult(env.game_result());
  if (!UIManager::Inst().GetExistUIView(UIType::UIGamingNormal)) {
    OurClocks().SetGameState(RoomGameStatus::RGS_READY);
    return UIManager::Inst().ShowCommonTipSmall(
        {.content = u"你离开后，上一局已经结束：%1"_s.arg(HowItEnded(env.game_result())),
         .closeEvent = EventName(eEventType::NOTFIY_GAME_START)});
  }
  OurClocks().SetGameState(RoomGameStatus::RGS_READY);
  Fire(eEventType::OnDisableGameTimer);
  Fire(eEventType::OnRefreshRemoteBoard);
  Log::Info(MT::Game, u"GameSvrService GC_FETCH_GAME_ENV_REQUEST  Gamingview Instance OnGameResult"_s);
  Fire(eEventType::GC_OPPONENT_OFFLINE_NOTIFY_RECONNECTED);
  const GameResultData::GameResult result = GameResultData::Inst().PlayerGameResult;
  UIManager::Inst().ShowCommonTipSmall(
      {.content = u"重连成功，对局结束"_s,
       .actionCommit = TidyUp{[result] {
         Fire(eEventType::NOTFIY_GAME_END_RESULT,
              MakeArgs(result.winColor, double(result.winPoint), result.gameEndReason, result.desc));
       }},
       .closeEvent = EventName(eEventType::NOTFIY_GAME_START)});
}

// The screens show the opponent's absence by events, and the rebuilt clocks already know it.
void ShowPresence(bool isNewScreen) {
  const GameUserInfoPtr opponent = PlayerMgr::Inst().OpponentUserInfo();
  if (opponent && opponent->is_offline()) {
    if (isNewScreen) return GameSvrService::Inst().DelayShowOffline(opponent->uid());
    Fire(eEventType::GC_OPPONENT_OFFLINE_NOTIFY_OFFLINE, MakeArgs(qint64(opponent->uid())));
  } else if (!isNewScreen) {
    Fire(eEventType::GC_OPPONENT_OFFLINE_NOTIFY_RECONNECTED);
  }
}

void OnStillPlaying(const FetchGameEnvResponse& env) {
  Log::Info(MT::Game, u"<color=yellow>%1</color>"_s.arg(env.game_state()));
  OurClocks().SetGameState(RoomGameStatus::RGS_PLAY);
  const bool isNewScreen = !UIManager::Inst().GetExistUIView(UIType::UIGamingNormal);
  // Who has left the game gives it up as soon as the server hears him.
  if (isNewScreen && GameRequests::Inst().IsOpen(GC_GIVE_UP_REQUEST))
    return GameRequests::Inst().SendLostAgain();
  if (isNewScreen) {
    // It may be a rematch whose start was missed, while the last game's broadcast is shown.
    ClosePopups();
    Msgs::Inst().Fire(u"CloseXuZhan"_s);
    UIManager::Inst().ShowUI(UIType::UIGamingNormal);
    // The matching closes on either: the screen passes the first on as a start.
    Fire(OurClocks().GetCheckSyn().Seq >= 2 ? eEventType::OnGameSvrConnected : eEventType::NOTFIY_GAME_START);
  } else {
    Fire(eEventType::OnRefreshRemoteBoard);
  }
  ShowPresence(isNewScreen);
  Fire(eEventType::OnEnableGameTimer);
  if (env.game_state() == static_cast<int>(RoomGameStatus::RGS_RECOVER))
    GameSvrCommand::Inst().RecoverReadyRequest();
  GameRequests::Inst().SendLostAgain();
}

void OnEnvironment(const FetchGameEnvResponse& env) {
  Log::Debug(MT::Game, u"GC_FETCH_GAME_ENV_REQUEST FetchGameEnvResponse "_s);
  if (!Succeeded(env)) {
    return Log::Error(MT::Game,
                      u"GoGameMessageID.GC_FETCH_GAME_ENV_RESPONS error, errorcode:%1"_s.arg(env.result()));
  }
  if (IsTold(env)) return;
  if (!GameService::GameRecoonect(env)) return GameSvrService::Inst().LostTrack();
  GameResultData::Inst().FieldCfg = env.field_cfg();
  const auto state = static_cast<RoomGameStatus>(env.game_state());
  if (IsOver(env)) return OnGameWasOver(env);
  if (state == RoomGameStatus::RGS_PLAY || state == RoomGameStatus::RGS_RECOVER) return OnStillPlaying(env);
  OurClocks().SetGameState(RoomGameStatus::RGS_READY);
}

void OnReconnect(const ReconnectGameResponse& reply) {
  if (!Succeeded(reply)) {
    return Log::Error(MT::Game,
                      u"GoGameMessageID.GC_RECONNECT_GAME_REQUEST error, errorcode:%1"_s.arg(reply.result()));
  }
  Log::Debug(MT::Game,
             u"GC_RECONNECT_GAME_REQUEST   chessid: %1 createTime: %2"_s.arg(reply.game_env().chess_id())
                 .arg(reply.game_env().room_create_time()));
  if (IsTold(reply.game_env())) return;
  if (!GameService::GameRecoonect(reply.game_env())) return GameSvrService::Inst().LostTrack();
  const int state = reply.game_env().game_state();
  const bool isKnown = state >= 0 && state <= static_cast<int>(RoomGameStatus::RGS_RECOVER);
  OurClocks().SetGameState(isKnown ? static_cast<RoomGameStatus>(state) : RoomGameStatus::RGS_UNKNOWN);
  if (OurClocks().GetGameState() != RoomGameStatus::RGS_PLAY) return;
  Log::Info(MT::Game, u"GC_RECONNECT_GAME_REQUEST GameStart"_s);
  ShowPresence(false);
  Fire(eEventType::OnGameSvrConnected, Shared(reply));
  GameRequests::Inst().SendLostAgain();
}

}  // namespace

void AddStartHandlers(ReplyTable* table) {
  table->On(GC_READY_REQUEST, OnReady);
  table->On(GC_START_SET_PIECE_NOTIFY, OnStart);
  table->On(GC_FETCH_GAME_ENV_REQUEST, OnEnvironment);
  table->On(GC_RECONNECT_GAME_REQUEST, OnReconnect);
}
