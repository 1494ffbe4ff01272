/*
 * Handles what the server reports besides moves and results: countdowns, the flying knife, players
 * going offline, money, outages and refused requests. The handlers hold no state of their own.
 * Some write to the clocks, to the shared records in PlayerMgr or to the user's data before they
 * fire an event, others only pass the message on. AddNoticeHandlers binds them to message numbers.
 * OnRefused does the most: some codes end the game, and its cleanup has to come before the player
 * is told.
 */
#include <algorithm>

#include "engine/literals.h"
#include "foundation/log.h"
#include "game/manager/game_svr_mgr_command.h"
#include "game/messages/game_clocks.pb.h"
#include "game/messages/game_mines.pb.h"
#include "game/messages/game_rematch.pb.h"
#include "game/messages/game_takeback.pb.h"
#include "game/session/game_countdowns.h"
#include "game/session/game_service.h"
#include "game/session/handlers.h"
#include "game/session/player_mgr.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "net/messages/error.pb.h"
#include "ui/tips/failure.h"
#include "ui/tips/ui_common_tip_view.h"

using namespace proto::game;
using namespace proto::error;

namespace {

bool IsPlayer(qint64 uid) {
  return uid == OurClocks().BlackUid() || uid == OurClocks().WhiteUid();
}

GameUserInfoPtr PlayerOf(qint64 uid) {  // somebody unknown counts as white
  const GameUserInfoPtr black = PlayerMgr::Inst().BlackUserInfo();
  // Null if no record has white either, which is why the callers test the result.
  return black && black->uid() == uid ? black : PlayerMgr::Inst().WhiteUserInfo();
}

// The uid is not checked here. One that belongs to neither player sets white's clock: 77 seconds
// for uid 99 show up as white's 77.
void OnCountdown(const GameCountdownNotify& notify) {
  GameService::SynGameTimeOf(notify.uid(), notify);
}

void OnCountdownResumed(const ResumeCountdownNotify& notify) {
  // A countdown for somebody else is skipped, yet the timer is started below in any case.
  if (IsPlayer(notify.countdown().uid()))
    GameService::SynGameTimeOf(notify.countdown().uid(), notify.countdown());
  if (notify.reason() == CALCULATE_HTTP_ABNORMAL) TellFailure();  // both wait for the result
  Fire(eEventType::OnEnableGameTimer);
}

void OnCountdowns(const FetchGameCountdownResponse& reply) {
  if (!Succeeded(reply)) return;
  // Keyed by uid, so a later entry for the same player replaces the earlier one. Listeners may get
  // an empty map if no entry belongs to a player.
  GameCountdowns countdowns;
  for (const GameCountdownNotify& countdown : reply.countdowns())
    if (IsPlayer(countdown.uid())) countdowns[countdown.uid()] = countdown;
  Fire(eEventType::GC_FETCH_GAME_COUNTDOWN_REQUEST, MakeArgs(countdowns));
}

// --- flying knife ---

void OnUseKnife(const UseFlyCutterPromptNotify& notify) {
  Fire(eEventType::USE_FLY_CUTTER_PROMPT_NOTIFY, MakeArgs(qint64(notify.uid())));
}

void OnMoveAgain(const SetPieceAgainPromptNotify& notify) {
  Fire(eEventType::SET_PIECE_AGAIN_PROMPT_NOTIFY, MakeArgs(qint64(notify.uid())));
}

void OnKnivesLeft(const FlyCutterLeftNumNotify& notify) {
  if (const auto player = PlayerOf(notify.uid())) player->set_fly_cutter_left_num(notify.left_num());
  Fire(eEventType::FLY_CUTTER_LEFT_NUM_NOTIFY);
}

void OnKnifeStatus(const FlyCutterStatusChangeNotify& notify) {
  if (const auto player = PlayerOf(notify.uid())) {
    // Cleared first, so that a notify without a status removes the old one instead of leaving it
    // in place.
    player->clear_fly_cutter_status();
    if (notify.has_fly_cutter_status()) player->set_fly_cutter_status(notify.fly_cutter_status());
  }
  // OnKnivesLeft fires this event without arguments, so a listener has to cope with both forms.
  Fire(eEventType::FLY_CUTTER_LEFT_NUM_NOTIFY,
       MakeArgs(qint64(notify.uid()), int(notify.fly_cutter_status())));
}

// --- presence, money, outages ---

void OnOpponentOffline(const OpponentOfflineNotify& notify) {
  GameTimeData& clocks = OurClocks();
  // The clocks answer with a colour; whatever is not 1 is handled as white from here on.
  const int marked = clocks.SetOffLinePlayerUid(notify.offline_uid()), color = marked == 1 ? 1 : 2;
  const PlayerTimerInfo clock = clocks.Timer(color);
  // Writes the three times just read back unchanged, so that only the offline time is new. White's
  // 77 seconds stay 77 while the offline countdown becomes 50.
  clocks.SynGameTime(color, clock.juShi, clock.duMiaoTime, clock.duMiaoCount, notify.countdown_time());
  Fire(eEventType::GC_OPPONENT_OFFLINE_NOTIFY_OFFLINE, MakeArgs(qint64(notify.offline_uid())));
  Log::Debug(
      MT::Game,
      u"Process GameMessage MsgID: GC_OPPONENT_OFFLINE_NOTIFY   offline countDownTimer: %1 offlinieUid: %2 offlineColor: %3"_s
          .arg(notify.countdown_time())
          .arg(notify.offline_uid())
          .arg(marked));
}

void OnOpponentBack() {
  Fire(eEventType::GC_OPPONENT_OFFLINE_NOTIFY_RECONNECTED);
}

void OnMoney(const MoneyChangeNotify& notify) {
  if (!IsMe(notify.uid())) return;
  // The message carries the new total and not a difference, so the same notify coming twice
  // changes nothing.
  UserInfoData::Inst().Self->vespMoney = notify.total_money();
  Fire(eEventType::USER_GOLD_DIAMOND_UPDATE);
}

void OnServiceDown(const ServiceDownNotify& notify) {
  Fire(eEventType::On_GameSvr_Down_Notify, Shared(notify));
}
void OnServiceReady(const RecoverReadyResponse& reply) {
  Fire(eEventType::On_GameSvr_Recover_Ready, Shared(reply));
}
void OnServiceBack() {
  Fire(eEventType::On_GameSvr_Recover_Notify);
}

// Only codes listed in kReactions have an effect; any other is just logged.
void OnRefused(const GameRoomOpErrorCode& notify) {
  Log::Error(MT::Game, u"GameSvrService  GS_OP_ERROR result:  %1"_s.arg(notify.message_id()));
  // How one refusal is handled: endsGame decides whether the local game is given up as well, and
  // text is both the tip and the argument of GS_OP_ERROR.
  struct Reaction {
    int code;
    bool endsGame;
    const char16_t* text;
  };
  static constexpr Reaction kReactions[] = {
      {NEC_PLAYING_WITH_OTHER_EQUIPMENT, false, u"正在对局中"},
      {NEC_ROOM_NOT_EXIST, true, u"房间不存在了"},
      {NEC_PLAYER_NOT_IN_GAME, true, u"玩家对局已结束"},
  };
  for (const Reaction& reaction : kReactions) {
    if (reaction.code != notify.error_code()) continue;
    if (reaction.endsGame) {
      // This cleanup stands before the matching check, so it happens even when nothing is shown.
      // With all requests settled, none is repeated for a game that no longer runs.
      OurClocks().SetGameState(RoomGameStatus::RGS_READY);
      ChannelMgr::Inst().Forget(static_cast<int>(notify.message_id()), ConstCfg::GAME_SVR);
      GameRequests::Inst().SettleAll();
      Msgs::Inst().Fire(u"CloseXuZhan"_s);
    }
    // After a lost link several requests are refused at once; one tip tells it.
    if (GameSvrMgrCommand::Inst().IsMatching()) return;  // the opponent has left the room before the game
    const QString text = QString::fromUtf16(reaction.text);
    // Compares with the tips now on the screen: a second refusal with the same code finds its text
    // there and adds no other tip.
    if (std::ranges::none_of(UIManager::Inst().CommonTips(), [&text](const UICommonTipView* tip) {
          return tip->textContent->Text() == text;
        }))
      InfoTip(text);
    // Fires even if the tip was left out as a duplicate.
    if (reaction.endsGame) Msgs::Inst().Fire(u"GS_OP_ERROR"_s, MakeArgs(text));
  }
}

}  // namespace

void AddNoticeHandlers(ReplyTable* table) {
  table->On(GC_GAME_COUNTDOWN_NOTIFY, OnCountdown);
  table->On(GC_RESUME_COUNTDOWN_NOTIFY, OnCountdownResumed);
  table->On(GC_FETCH_GAME_COUNTDOWN_REQUEST, OnCountdowns);
  table->On(GC_USE_FLY_CUTTER_PROMPT_NOTIFY, OnUseKnife);
  table->On(GC_SET_PIECE_AGAIN_PROMPT_NOTIFY, OnMoveAgain);
  table->On(GC_FLY_CUTTER_LEFT_NUM_NOTIFY, OnKnivesLeft);
  table->On(GC_FLY_CUTTER_STATUS_CHANGE_NOTIFY, OnKnifeStatus);
  table->On(GC_OPPONENT_OFFLINE_NOTIFY, OnOpponentOffline);
  table->On(GC_OPPONENT_RECONNECT_NOTIFY, OnOpponentBack);
  table->On(GS_MONEY_CHANGE_NOTIFY, OnMoney);
  table->On(GC_GAME_SERVICE_DOWN_NOTIFY, OnServiceDown);
  table->On(GC_GAME_RECOVER_READY, OnServiceReady);
  table->On(GC_GAME_RECOVER_NOTIFY, OnServiceBack);
  table->On(GS_OP_ERROR, OnRefused);
}
