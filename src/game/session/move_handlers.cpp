/*
 * Applies what the server reports about stones, passes, take-backs and heartbeats to the play room
 * and the clocks, and tells the screen by events. AddMoveHandlers binds the handlers to message
 * numbers. The board changes on a notify, while a reply to the player's own request only reports
 * whether it was accepted. An accepted change goes to the room first, then to the clocks, and
 * AdoptSyn takes over the message's state number before the board is refreshed. A stone or pass
 * that cannot be played, a refused move or a differing heartbeat ends in SloveSeqIsWrong, which
 * asks for the whole game.
 */
#include "engine/literals.h"
#include "foundation/log.h"
#include "game/messages/game_takeback.pb.h"
#include "game/session/game_service.h"
#include "game/session/handlers.h"
#include "game/session/player_mgr.h"

using namespace proto::game;

namespace {

void OnMoveReply(const SetPieceResponse& reply) {
  if (Succeeded(reply)) {  // the stone itself comes with the notify
    Log::Debug(MT::Gaming, u"Process GameMessage MsgID: GC_SET_PIECE_RESPONSE"_s);
    // The event is the one OnMoveAgain fires with a player's uid; here the uid is 0 and a second
    // argument, false, goes along.
    return Fire(eEventType::SET_PIECE_AGAIN_PROMPT_NOTIFY, MakeArgs(qint64(0), false));
  }
  Log::Error(MT::Gaming, u"GC_SET_PIECE_RESPONSE error result: %1"_s.arg(reply.result()));
  // A reply without any result lands here as well, since only an explicit success passes the test
  // above.
  GameSvrService::Inst().SloveSeqIsWrong();
}

// True only if the stone raised the room's move count. With 3 moves played, a stone on an occupied
// point leaves the count at 3 and gives false.
bool PlaceOnBoard(const SetPieceNotify& notify) {
  PlayRoom& room = OurRoom();
  if (!room.isPlaying()) return false;  // the start of this game was missed
  const int size = room.Game().rule().boardSize(), color = notify.color();
  // has_x tells an absent point from column 0, which would otherwise read alike.
  if (!notify.has_x() || !GameService::IsMove(notify.x(), notify.y(), color, size)) return false;
  const GameCountdownNotify& left = notify.countdown();
  // Count and turn must be read before the stone is tried: one reveals a refusal, the other undoes
  // its effect on the turn.
  const int moves = room.GetMainTotalRound();
  const ::StoneColor turn = room.GetChessData().currStone();
  room.SetPieceRemote(
      ChessUtil::GetServerSetPiece(notify.x(), notify.y(), static_cast<::StoneColor>(color)),
      GameTimer{left.remaining_jushi_time(), left.remaining_dumiao_time(), left.remaining_dumiao_num()});
  if (room.GetMainTotalRound() > moves) return true;
  // Puts the side to move back, so that a refused stone leaves the position as it was.
  room.SetNextMove(turn);
  return false;
}

void OnMove(const SetPieceNotify& notify) {
  // Returning here keeps the clocks and the state number from running ahead of a board that lacks
  // the stone.
  if (!PlaceOnBoard(notify)) {
    Log::Error(MT::Gaming, u"GC_SET_PIECE_NOTIFY can't be played x:%1 y: %2 color: %3"_s.arg(notify.x())
                               .arg(notify.y())
                               .arg(int(notify.color())));
    return GameSvrService::Inst().SloveSeqIsWrong();
  }
  const GameCountdownNotify& left = notify.countdown();
  GameService::SynGameTime(notify.color(), left);
  // The period's time is in seconds: 95 is logged as min 1, sec 35.
  Log::Debug(MT::Gaming,
             u"GC_SET_PIECE_NOTIFY SynGameTime color: %1 jushi: %2 dumiao: %3 min: %4 sec: %5 dumiaoNum: %6"_s
                 .arg(int(notify.color()))
                 .arg(left.remaining_jushi_time())
                 .arg(left.remaining_dumiao_time())
                 .arg(left.remaining_dumiao_time() / 60)
                 .arg(left.remaining_dumiao_time() % 60)
                 .arg(left.remaining_dumiao_num()));
  Fire(eEventType::GC_SET_PIECE_NOTIFY, Shared(notify));
  // This is the colour that has just moved, not the one to move next; OnPass hands over the passer
  // in the same way.
  OurClocks().SetCurrentPlayer(notify.color());
  AdoptSyn(notify);
  Fire(eEventType::OnRefreshRemoteBoard);
}

void OnPassReply(const SkipSetPieceResponse& reply) {
  Fire(GC_SKIP_SET_PIECE_REQUEST, ResultArgs(reply));
}

// The room gives no verdict on a pass, so the side to move is compared before and after
// onSkipRound. If it is unchanged, as when black passes on white's turn, the whole game is asked
// for.
void OnPass(const SkipSetPieceNotify& notify) {
  PlayRoom& room = OurRoom();
  const qint64 passer = notify.countdown().uid();
  const ::StoneColor turn = room.GetChessData().currStone();
  room.onSkipRound(passer);
  if (room.GetChessData().currStone() == turn) return GameSvrService::Inst().SloveSeqIsWrong();
  Log::Info(MT::Gaming, IsMe(passer) ? u"GC_SKIP_SET_PIECE_NOTIFY self stop one hand "_s
                                     : u"GC_SKIP_SET_PIECE_NOTIFY oppenset stop one hand "_s);

  // Every reason but the normal one counts as forced. Then the opponent's tip and event are left
  // out and the board is refreshed instead.
  const bool isForced = notify.reason() != SkipSetPieceNormal;
  if (!IsMe(passer) && !isForced) {
    Toast(GameText("Pause_One_Tip_6"));
    Fire(GC_SKIP_SET_PIECE_NOTIFY);
  }
  BoardData& board = room.GetChessData().boardData();
  // Position() in the tests compares this count, so a game rebuilt from the environment must
  // arrive at the same number.
  board.setCurrentRound(board.getCurrentRound() + 1);
  OurClocks().ResetDuMiaoTime();
  OurClocks().SetCurrentPlayerByUid(passer);
  AdoptSyn(notify);
  if (isForced) Fire(eEventType::OnRefreshRemoteBoard);
  if (IsMe(passer)) Fire(eEventType::OnEnableGameTimer);  // also where the reply is late
  Log::Debug(MT::Gaming, u"Process GameMessage MsgID: GC_SKIP_SET_PIECE_NOTIFY success , seq:  %1"_s.arg(
                             OurClocks().GetCheckSyn().Seq));
}

// --- take-back ---

void OnTakeBackReply(const UndoSetPieceResponse& reply) {
  Fire(GC_UNDO_SET_PIECE_REQ_REQUEST, ResultArgs(reply));
}

// Settling comes first: a yes still waiting to be repeated belonged to the previous question and
// must not answer this one. Without a click the question answers no after 10 seconds.
void OnTakeBackAsked() {
  GameRequests::Inst().Settle({GC_UNDO_SET_PIECE_ANSWER_REQUEST});
  Ask(GameText("Withdraw_Tip_8"), 10,
      [](bool yes) { GameSvrCommand::Inst().UndoSetPieceAnswerRequest(yes); });
}

// The timer stopped when the question came up. A failed answer may bring no take-back that would
// start it again, so it is started here.
void OnTakeBackAnswerReply(const UndoSetPieceAnswerResponse& reply) {
  if (!Succeeded(reply)) Fire(eEventType::OnEnableGameTimer);
}

void OnTakeBackAnswered(const UndoSetPieceAnswerRequest& answer) {
  GameRequests::Inst().Settle({GC_UNDO_SET_PIECE_REQ_REQUEST});
  // Only an explicit no ends the matter here; an answer without the field is treated like a yes.
  if (!answer.has_accept() || answer.accept()) return;  // the take-back itself follows
  Toast(GameText("Withdraw_Tip_7"));
  Fire(eEventType::OnEnableGameTimer);
  Fire(GC_UNDO_SET_PIECE_NOTIFY);
}

// Fires the same closing events as a refusal in OnTakeBackAnswered, but only after room and number
// have changed, so listeners find the new position.
void OnTakeBack(const UndoSetPieceNotify& notify) {
  OurRoom().OnRetractConfirm(notify.undoer(), true);
  OurClocks().ResetDuMiaoTime();
  AdoptSyn(notify);
  Fire(eEventType::OnRefreshRemoteBoard);
  Fire(eEventType::OnEnableGameTimer);
  Fire(GC_UNDO_SET_PIECE_NOTIFY);
}

// Asks for the whole game for either of two causes: the numbers differ, or track was lost earlier,
// as after an environment that could not be used. A reply without a number proves no difference.
void OnHeartBeat(const HeartBeatResponse& reply) {
  const bool differs =
      reply.check_syn().has_syn_seq_id() && OurClocks().CheckSynIsWrong(reply.check_syn().syn_seq_id(), 0);
  // TakeLostTrack stands first so that it is called on every heartbeat, even when the numbers
  // already differ.
  if (!GameSvrService::Inst().TakeLostTrack() && !differs) return;
  GameSvrService::Inst().SloveSeqIsWrong();
  Log::Info(MT::Gaming, u"GameSvrService  CheckSynIsWrong SloveSeqIsWrong Server seq: %1"_s.arg(
                            reply.check_syn().syn_seq_id()));
}

}  // namespace

void AddMoveHandlers(ReplyTable* table) {
  table->On(GC_SET_PIECE_REQUEST, OnMoveReply);
  table->On(GC_SET_PIECE_NOTIFY, OnMove);
  table->On(GC_SKIP_SET_PIECE_REQUEST, OnPassReply);
  table->On(GC_SKIP_SET_PIECE_NOTIFY, OnPass);
  table->On(GC_UNDO_SET_PIECE_REQ_REQUEST, OnTakeBackReply);
  table->On(GC_UNDO_SET_PIECE_REQ_NOTIFY, OnTakeBackAsked);
  table->On(GC_UNDO_SET_PIECE_ANSWER_REQUEST, OnTakeBackAnswerReply);
  table->On(GC_UNDO_SET_PIECE_ANSWER_NOTIFY, OnTakeBackAnswered);
  table->On(GC_UNDO_SET_PIECE_NOTIFY, OnTakeBack);
  table->On(GC_HEART_BEAT_REQUEST, OnHeartBeat);
}
