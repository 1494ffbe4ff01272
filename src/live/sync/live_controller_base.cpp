/*
 * Turns the changes of one broadcast room into events for its views. Init makes a RoomFollower for
 * the key and asks it for the whole room. The follower applies each operation to its room first
 * and signals afterwards, so the handlers read the finished state from there. While a whole list
 * is replayed the board isn't redrawn move by move; the replayed signal brings one refresh at the
 * end.
 */
#include "live/sync/live_controller_base.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "game/game_end_dto.h"
#include "game/messages/game_result.pb.h"
#include "game/messages/kobachess.pb.h"
#include "live/broadcast/broadcast_command.h"
#include "live/broadcast/live_events.h"

// Without arguments, or with a null key, no follower is made, and GetLiveRoom then gives null. The
// order matters otherwise: the follower is built from _roomKey, and its signals are connected
// before it asks for anything.
void LiveControllerBase::Init(const Args& args) {
  UIControllerBase::Init(args);
  if (args.isEmpty()) return;
  const auto key = Arg<std::shared_ptr<const proto::game::RoomKey>>(args, 0);
  if (!key)
    return Log::Error(MT::Live, u"LiveController 初始化失败，RoomKey转换失败，确认初始参数是否传入RoomKey"_s);
  _roomKey = *key;
  RegEventsOnInitAfter();
  follower_->AskForAll();
}

void LiveControllerBase::RegEventsOnInitAfter() {
  // It has no Qt parent, because the unique_ptr is its only owner. As a Moderator it replays the
  // earlier moves of a running game as moves, where a Watcher would get them as a starting
  // position.
  follower_ = std::make_unique<RoomFollower>(_roomKey, RoomFollower::Reader::Moderator, nullptr);
  connect(follower_.get(), &RoomFollower::applied, this, &LiveControllerBase::OnApplied);
  connect(follower_.get(), &RoomFollower::replayed, this, &LiveControllerBase::RefreshBoard);
}

void LiveControllerBase::UnRegEvent() {
  UIControllerBase::UnRegEvent();
  // Destroying the follower also leaves the room, unless another follower of the same room
  // remains. RefreshBoard must not be called after this, since it uses the room without a check.
  follower_.reset();
}

// At 60 frames a second, 900 frames make one heartbeat every 15 seconds. It reports the number of
// the last operation taken, and stops as soon as the follower is gone.
void LiveControllerBase::LateUpdate() {
  constexpr int kFramesPerBeat = 900;
  if (follower_ && FrameLoop::Inst().FrameCount() % kFramesPerBeat == 0)
    BroadcastCommand::Inst().HeartBeatRequest(GetRoomBrocastSeq().BrocastSeq, _roomKey);
}

// The room's key is part of the event, so views of other rooms don't hear it.
void LiveControllerBase::Tell(const char* event, const Args& args) const {
  Msgs::Inst().Fire(RoomEvent(event, _roomKey), args);
}

// The type decided which message class the follower parsed, which is what makes the casts below
// valid. Types that aren't listed change nothing a view is told of here.
void LiveControllerBase::OnApplied(int type, const RoomFollower::Notice& notice, bool isload) {
  using namespace proto::game;
  switch (type) {
    case GC_START_SET_PIECE_NOTIFY:
      return StartSetPiece(static_cast<const StartSetPieceNotify&>(notice));
    case GC_SET_PIECE_NOTIFY:
    case GC_SKIP_SET_PIECE_NOTIFY:
    case GC_UNDO_SET_PIECE_REQ_NOTIFY:
    case GC_UNDO_SET_PIECE_NOTIFY:
    case GC_SET_SEQUENCE_PIECE_NOTIFY:
      return isload ? void() : RefreshBoard();
    case GC_GAME_COUNTDOWN_NOTIFY:
    case GC_GAME_PAUSE_NOTIFY:
    case GC_GAME_RESUME_NOTIFY:
    case GC_OPPONENT_OFFLINE_NOTIFY:
    case GC_OPPONENT_RECONNECT_NOTIFY:
      return Tell(LiveMsgID::CV_REFRESH_TIMER);
    case GC_EXCHANGE_BLACK_WHITE_NOTIFY:
    case GC_MODIFY_GAME_INFO_NOTIFY:
      return Tell(LiveMsgID::CV_REFRESH_GAMEINFO);
    case GC_SET_GAME_RESULT_NOTIFY:
      // Set even if the result lacks points or a reason and SetLiveResult therefore announces
      // nothing.
      IsEnd = true;
      return SetLiveResult(static_cast<const SetGameResultNotify&>(notice));
  }
}

// The message isn't needed: its rule and players are already in the room. IsEnd is taken back
// because another game can start in the same room.
void LiveControllerBase::StartSetPiece(const proto::game::StartSetPieceNotify&) {
  const Game& game = GetLiveRoom()->Game();
  IsEnd = false;
  Tell(LiveMsgID::CV_GAME_INIT,
       MakeArgs(std::make_shared<const GameRule>(game.rule()), game.GetBlackPlayer(), game.GetWhitePlayer()));
}

// The views get a pointer to the record's own cells, not a copy, so it must not outlive the room.
void LiveControllerBase::RefreshBoard() {
  const auto room = GetLiveRoom();
  const ChessData& record = room->GetChessData();
  Msgs::Inst().Send(RoomEvent(LiveMsgID::CV_REFRESH_BOADR, _roomKey),
                    BoardRedreshDataDto{&record.boardData().GetCells(), room->GetBoardOpStatus()._startRound,
                                        record.setPieceData().GetViewRound()});
}

void LiveControllerBase::SetLiveResult(const proto::game::SetGameResultNotify& notify) {
  static const QStringList winners = {u"和棋"_s, u"黑"_s, u"白"_s};
  // The winner is the index: 0 a draw, 1 black, 2 white. value() gives an empty string for any
  // other number, and such a result is dropped like one without points or a reason.
  const QString winner = winners.value(notify.winner());
  if (winner.isEmpty() || !notify.has_points() || !notify.has_reason()) return;
  Tell(LiveMsgID::CV_SET_LIVE_RESULT,
       MakeArgs(LiveResult{notify.winner(), GetResultDes(winner, notify.points(), notify.reason()), true}));
}

// The winner comes as the text chosen in SetLiveResult, not as a number. A draw is settled first,
// and there the reason only tells a void game from a real draw.
QString LiveControllerBase::GetResultDes(const QString& winner, int points, int reason) const {
  using namespace KOBAChess;
  if (winner == u"和棋") return IsVoidGame(0, reason) ? u"本局无效"_s : u"[b]和棋"_s;
  const QString loser = winner == u"黑" ? u"白"_s : u"黑"_s;
  switch (reason) {
    case EER_REASON_UNKNOWN:
    case EER_SYS_CALCULATE_ERR:
      return u"和棋"_s;
    case EER_CALCULATE_END:
    case EER_FORCE_CALCULATE:
    case EER_ADMIN_JUDGE:
    case EER_SKIP_FORCE_CALCULATE:
    case EER_AI_JUDGE:
    case EER_CHIZI_FORCE:
      // Points are hundredths: 375 reads as 3.75, followed by the unit for stones under Chinese
      // rules or for territory under others. A counted game without positive points falls through
      // and is worded like a resignation.
      if (points > 0)
        return winner + u"胜"_s + QString::number(points / 100.0) +
               (GetLiveRoom()->Game().rule().IsChinaRule() ? u"子"_s : u"目"_s);
      [[fallthrough]];
    case EER_OPP_RESIGN:
      return winner + u"中盘胜"_s;
    case EER_OPP_OVERTIME:
    // These name the loser, not the winner: if black wins on time, the text says that white ran
    // out of it.
    case EER_FIRST_STONE_TIMEOUT:
      return loser + u"超时负"_s;
    case EER_DRAW_AGREE:
      return u"协商和局"_s;
    case EER_OPP_OFFLINE_TIMEOUT:
      return loser + u"掉线负"_s;
    case EER_INVALIDGAME_ROUNDNUM_TOO_SMALL:
    case EER_ESCAPE_ROUNDNUM_TOO_SMALL:
      return u"手数不足或对局未超过30秒，无效对局"_s;
    case EER_LATE_FOR_TOURNAMENT:
      return winner + u"胜"_s;
    default:
      return {};
  }
}
