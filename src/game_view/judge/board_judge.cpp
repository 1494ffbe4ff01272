// How a board asks for the judgement of its position, and takes a shown one away at the second press.
#include "board/rooms/room.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "game_view/board/chess_board_base.h"
#include "game_view/judge/pos_judge_service.h"
#include "ui/tips/talk.h"

// True means that the press was used up by taking a judgement away, so both forms of
// OnTrendJudgeRequest stop there and ask for no new one.
bool ChessBoardBase::WithdrawTrend() {
  if (!TrendIsShow()) return false;
  HideAllTrend();
  // The view may call back into HideAllTrend, as UIGamingViewBase does; the board has hidden its
  // own by then.
  if (boardView_) boardView_->HideTrend();
  return true;
}

// Compares the stones sent with those on the board now. A room that has gone counts as a change,
// too, and brings the same toast.
bool ChessBoardBase::IsStill(const QString& stones) {
  Room* room = CurRoom();
  if (room && room->GetBoardPiecesStr() == stones) return true;
  Toast(u"棋局已有新的变化，请重新判断形势"_s);
  return false;
}

void ChessBoardBase::OnTrendJudgeRequest() {
  Room* room = CurRoom();
  // WithdrawTrend stands first, so a shown judgement goes away even without a room.
  if (WithdrawTrend() || !room) return;
  const BoardData& board = room->GetCurChessData().boardData();
  const QString komi = QString::number(room->Game().rule().GetFloatKomi());
  Log::Info(u"GameRequestTrend"_s);
  Log::Info("ChessBoard OnTrendJudgeRequest fKomi=" + komi);
  boardView_->OnTrendJudge(room->GetBoardPiecesStr(), board.Size(), board.GetCurrStone(), komi,
                           board.blackTaken(), board.whiteTaken());
}

void ChessBoardBase::OnTrendJudgeRequest(std::function<void(const PosJudegeRespone&)> responeCallBack) {
  Room* room = CurRoom();
  if (WithdrawTrend() || !room) return;
  const BoardData& board = room->GetCurChessData().boardData();
  Log::Info(u"GameRequestTrend"_s);
  Log::Info(u"ChessBoard OnTrendJudgeRequest fKomi=%1"_s.arg(room->Game().rule().GetFloatKomi()));
  const QString stones = room->GetBoardPiecesStr();
  // The stones are copied into the callback because the reply comes later: if a move was played in
  // between, the strings differ and the caller hears nothing.
  const auto judged = [this, stones, callBack = std::move(responeCallBack)](const PosJudegeRespone& reply) {
    if (IsStill(stones)) callBack(reply);
  };
  PosJudgeService::Inst().TrendRequest(board.Size(), board.blackTaken(), board.whiteTaken(), stones,
                                       room->Game()._gameCode, this, judged, room->Game().rule().komi());
}
