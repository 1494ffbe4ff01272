/*
 * Ends the local game when the server says so and keeps the outcome in GameResultData. OnEnd
 * handles the short announcement, OnResult the full result with the players' old and new records.
 * Both set the clocks' state to ready, stop the timer and announce the end only after the outcome
 * is stored, so that listeners can read it. KeepResult copies the outcome and has KeepPlayer
 * update each player's record and work out what the user won or lost.
 */
#include "engine/literals.h"
#include "foundation/log.h"
#include "game/messages/game_counting.pb.h"
#include "game/messages/game_result.pb.h"
#include "game/messages/kobachess.pb.h"
#include "game/session/game_result_data.h"
#include "game/session/handlers.h"
#include "game/session/player_mgr.h"
#include "state/game_svr_mgr.h"

using namespace proto::game;

namespace {

// The record of the same player in another list; the server may leave some out.
template <class List>
auto* RecordOf(const List& list, qint64 uid) {
  const auto found =
      std::find_if(list.begin(), list.end(), [uid](const auto& record) { return record.uid() == uid; });
  // The pointer leads into the message itself and must not outlive it.
  return found == list.end() ? nullptr : &*found;
}

// New grades go to the shared record of either player, but changes are kept only for the user.
// Money 100 before and 130 now gives GoldChanged 30. Without an old record no change is written
// and the stored one stays.
template <class M>
void KeepPlayer(const M& result, const GameUserInfoPtr& player, bool isSelf) {
  if (!player) return;
  GameResultData::GameResult& kept = GameResultData::Inst().PlayerGameResult;
  const qint64 uid = player->uid();
  if (const auto* now = RecordOf(result.new_game_infos(), uid)) {
    if (now->has_grade()) player->set_grade(now->grade());
    const auto* before = RecordOf(result.old_game_infos(), uid);
    if (isSelf && before) {
      // Subtracted as doubles and narrowed afterwards: as floats, 16777217 and 16777216 would be
      // equal and their difference lost.
      kept.GoldChanged = static_cast<float>(double(now->money()) - double(before->money()));
      kept.QiLiChanged = static_cast<float>(qint64(now->qili()) - before->qili());
    }
  }
  if (const auto* now = RecordOf(result.new_extended_user_info(), uid)) {
    player->set_mapped_grade(now->mapped_grade());
    const auto* before = RecordOf(result.old_extended_user_info(), uid);
    if (isSelf && before)
      kept.GradeChanged = static_cast<int>(qint64(now->mapped_grade()) - before->mapped_grade());
  }
}

// An AI judge request that nobody answers fires this event too, so it does not by itself prove
// that the game has ended.
void EndAnnounced() {
  Msgs::Inst().Fire(u"eGC_AI_JUDGE_REQUEST"_s);
}

// Success needs no action here, since the game ends with the notify that OnEnd handles.
void OnResignReply(const GiveUpResponse& reply) {
  if (!Succeeded(reply))
    Log::Error(MT::Game, u"GameProcess GC_GIVE_UP_RESPONSE error result: %1"_s.arg(reply.result()));
}

void OnEnd(const SetGameEndNotify& notify) {
  Log::Info(MT::Game, u"GC_SET_GAME_END_NOTIFY result: %1"_s.arg(notify.result()));
  if (!Succeeded(notify)) return;
  // Requests still open would otherwise be repeated after the end.
  GameRequests::Inst().SettleAll();
  OurClocks().SetGameState(RoomGameStatus::RGS_READY);
  GameResultData::GameResult& kept = GameResultData::Inst().PlayerGameResult;
  kept.winColor = notify.winner();
  kept.gameEndReason = notify.reason();
  // A missing description leaves the stored one, whereas KeepResult overwrites it even with an
  // empty text.
  if (notify.has_desc()) kept.desc = QString::fromStdString(notify.desc());
  if (notify.reason() != KOBAChess::EER_INVALIDGAME_ROUNDNUM_TOO_SMALL) kept.winPoint = notify.points();
  EndAnnounced();
  Fire(eEventType::OnDisableGameTimer);
}

void OnResult(const SetGameResultNotify& notify) {
  Log::Info(MT::Game, u"GC_SET_GAME_RESULT_NOTIFY result: %1"_s.arg(notify.result()));
  if (!Succeeded(notify)) return;
  OurClocks().SetGameState(RoomGameStatus::RGS_READY);
  KeepResult(notify);
  // Remembers which game has been told, so that an environment fetched later does not announce the
  // same result again.
  GameResultData::Inst().ToldGame = GameSvrMgr::Inst().Chess_id;
  GameResultData::Inst().FieldCfg = notify.field_cfg();
  User& self = *UserInfoData::Inst().Self;
  // Read directly from the list, because KeepResult may return before it looks at any player.
  if (const auto* now = RecordOf(notify.new_game_infos(), self.uid)) self.vespMoney = now->money();
  AdoptSyn(notify);
  Fire(eEventType::OnDisableGameTimer);
  EndAnnounced();
  Fire(eEventType::NOTFIY_GAME_END_RESULT,
       MakeArgs(int(notify.winner()), double(notify.points()), int(notify.reason()),
                QString::fromStdString(notify.desc())));
}

}  // namespace

// Winner, reason and description are stored in every case. Points and player records are left
// alone if the game had too few moves.
template <class M>
void KeepResult(const M& result) {
  GameResultData::GameResult& kept = GameResultData::Inst().PlayerGameResult;
  kept.desc = QString::fromStdString(result.desc());
  kept.winColor = result.winner();
  kept.gameEndReason = result.reason();
  if (result.reason() == KOBAChess::EER_INVALIDGAME_ROUNDNUM_TOO_SMALL)
    return;  // such a game changes nothing
  kept.winPoint = result.points();
  const PlayerMgr& players = PlayerMgr::Inst();
  KeepPlayer(result, players.SelfUserInfo(), true);
  KeepPlayer(result, players.OpponentUserInfo(), false);
}
// The body is visible only here, so callers elsewhere can link only against the types named in
// these lines.
template void KeepResult(const SetGameResultNotify&);
template void KeepResult(const GameResult&);

void AddResultHandlers(ReplyTable* table) {
  table->On(GC_GIVE_UP_REQUEST, OnResignReply);
  table->On(GC_SET_GAME_END_NOTIFY, OnEnd);
  table->On(GC_SET_GAME_RESULT_NOTIFY, OnResult);
}
