#pragma once

#include <string>

#include "board/model/chess_data.h"

// Everything of a position that rules and players see, as one line: for tests and for comparing two boards.
inline std::string BoardState(const BoardData& board) {
  const auto number = [](int value) { return " " + std::to_string(value); };
  return board.GetCurBoardCellData().toStdString() + " ko" + number(board.koX()) + number(board.koY()) +
         " taken" + number(board.blackTaken()) + number(board.whiteTaken()) + " next" +
         number(board.CurRound()) + " to move" + number(static_cast<int>(board.GetCurrStone()));
}

// The position that a record's tree and its pending stone ask for, worked out on a board of its own.
inline std::string ReplayedState(const ChessData& record) {
  CloneContext copy;
  BoardData board;
  board.InitLike(record.boardData(), copy);
  board.Regenerate(record.setPieceData());
  const PendingPutStone& pending = record.Pending();
  if (pending.isPending() && record.IsLastRound()) {
    int taken;
    board.SetCurrStone(pending.stone);
    if (board.PutStone(pending.x, pending.y, taken) != PutStoneResult::PUTSTONE_SUCCESS)
      return "impossible stone";
    board.SetCurrStone(ChessUtil::GetOpponentStone(pending.stone));
  }
  return BoardState(board);
}
