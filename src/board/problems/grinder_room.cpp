/*
 * Runs one exercise by passing calls either to the problem room or, during a try, to a separate
 * room built from its position. IsTry decides which of the two GetCurRoom, the board queries and
 * the stepping use, so the problem's own progress survives a try. Loading comes first, since it
 * replaces both rooms and clears the flags.
 */
#include "board/problems/grinder_room.h"
#include "engine/literals.h"

#include <QDebug>
#include <QElapsedTimer>

#include "board/formats/csgf.h"
#include "foundation/tools/utility_tools.h"

bool GrinderRoom::InitWithSGFString(const QString& sgfInfo) {
  *this = {};
  const bool whole =
      CSGF::SGF2LDChessData(UtilityTools::gb2312_utf8(sgfInfo), ladRoom->GetChessData(), ladRoom->Game());
  // Runs after reading, as it fits the board to the stones and sets up the line of play, and does
  // so for a partly read problem too.
  ladRoom->Init();
  return whole;
}

std::shared_ptr<Room> GrinderRoom::GetCurRoom() const {
  if (IsTry) return refRoom;
  return ladRoom;
}

Room::SliceInfo GrinderRoom::GetCurHandBoardSliceInfo() const {
  const BoardData& board = Board();
  const int startRound = IsTry ? 1 : ladRoom->GetChessData().setPieceData().GetViewRound();
  return {board.GetCells(), board.GetTakenData(), board.GetCurrStone(),
          board.Size(),     startRound,           board.CurRound()};
}

void GrinderRoom::SeeAnswer() {
  ladRoom->Reset();
  ladRoom->GetCorrectPath();
  IsSeeAnswer = true;
}

void GrinderRoom::EndSeeAnswer() {
  ladRoom->Reset();
  IsSeeAnswer = false;
}

// The stones go on the copy's own main line, so that a try has no variation to keep apart. The answers stay
// behind: stepping forward would lay them out.
void GrinderRoom::StartTry() {
  refRoom = std::make_shared<RefBookRoom>();
  refRoom->fromRoom(*ladRoom, false);
  ChessData& record = refRoom->GetChessData();
  // Empties the main line and variations but keeps the setup stones; the colour is the one that
  // starts the problem.
  record.setPieceData().preFromProto(0, ladRoom->m_editBranch->GetCurrStone(0));
  record.postFromProto(1);
  IsTry = true;
  qDebug("练习题开始试下,room.GetBoardOpStatus()._startRound=%d", refRoom->GetBoardOpStatus()._startRound);
}

void GrinderRoom::StartTryInSeeAnswerStatusByHand(int) {
  StartTry();
  const SetPieceBranch& answer = *ladRoom->m_editBranch;
  StoneColor stone;
  int taken;
  // With 3 moves of the answer shown, moves 0 to 2 are replayed. Passes are replayed as well, to
  // keep the turns in step.
  for (int i = 0; i < answer.GetLastViewRound(); ++i) {
    if (answer[i]->IsPass()) {
      refRoom->GetChessData().SkipRound();
    } else {
      refRoom->GetChessData().PutStone(answer[i]->x, answer[i]->y, stone, taken, true, true, answer[i]->side);
    }
  }
}

bool GrinderRoom::Forward(int hand) {
  return IsTry ? refRoom->Forward(hand) : ladRoom->Forward(hand);
}

bool GrinderRoom::Backward(int hand) {
  return IsTry ? refRoom->Backward(hand) : ladRoom->Backward(hand);
}

bool GrinderRoom::IsExistStoneInThePos(int row, int col) const {
  // The board takes x first, which is the column.
  return Board().CanMoveAt(col, row);
}

PutStoneResult GrinderRoom::PutStone(int row, int col, StoneColor color, int& correct) {
  if (!IsTry) return ladRoom->PutStone(col, row, color, correct);
  const PutStoneResult result = refRoom->PutStone(col, row, color, correct);
  // A separate code lets the caller tell a try move from a solving move.
  return result == PutStoneResult::PUTSTONE_SUCCESS ? PutStoneResult::PUTSTONE_TRY_PUT_SUCCESS : result;
}

void GrinderRoom::MoveNextStep(int& correct) {
  // A try has no replies, and correct is left unchanged.
  if (IsTry) return;
  QElapsedTimer timer;
  timer.start();
  ladRoom->GetNextMove(correct);
  qDebug().noquote() << u"白棋落子用时=%1毫秒"_s.arg(timer.elapsed());
}

bool GrinderRoom::IsThisHandIsSameWithRightBranch(int row, int col, StoneColor color) const {
  // The number of moves shown is also the index of the next one. Past the end of the answer, or
  // without one, the pointer is empty and the result is false.
  const SetPiecePtr right = ladRoom->GetCorrectSetPiece()[ladRoom->m_editBranch->GetLastViewRound()];
  return right && right->x == col && right->y == row && right->side == color;
}
