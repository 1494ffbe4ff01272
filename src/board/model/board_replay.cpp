// The board's side of a record: rebuilding the position from a move tree.
#include "board/model/board_data.h"
#include "board/model/set_piece_data.h"

// Results of PutStone are ignored: a move that the board refuses is left out and the replay goes
// on.
void BoardData::Replay(const SetPieces& moves) {
  int taken;
  for (const SetPiecePtr& move : moves) {
    // A pass puts no stone, so the captures and the ko of the move before it have to be cleared by
    // hand.
    if (move->IsPass()) {
      _takenCells.clear();
      ResetKo();
    }
    if (!move->IsStone()) continue;
    // Uses the recorded side, so two moves in a row by one colour replay correctly.
    _currStone = move->side;
    PutStone(move->x, move->y, taken);
  }
}

void BoardData::Regenerate(const SetPieceData& record) {
  LayOut();
  SetPieceBranch sequence;
  record.GetSetPieceSequence(sequence);
  Replay(sequence);
  // Marks go on after the replay because an accepted stone clears them. At view round 1 no move is
  // shown yet.
  if (record.GetViewRound() > 1)
    if (const ReferencePoints* marks = record.GetReferencePoints(-1)) SetReferencePoints(*marks);
  _currStone = sequence.currStone;
}

// Without LayOut, the moves are added to the position already on the board.
void BoardData::Regenerate(const SetPieceBranch& sequence) {
  Replay(sequence);
}

void BoardData::RegenerateEx(const SetPieceData& record) {
  LayOut();
  const SetPieces line = record._mainBranch->GetFullBranch();
  Replay(line);
  if (const SetPieceBranch* current = record._mainBranch->GetCurrBranchEx())
    if (const ReferencePoints* marks = current->GetReferencePoints(-1)) SetReferencePoints(*marks);
  // The whole line is replayed whatever the view, so the turn follows its last move.
  if (!line.empty()) _currStone = ChessUtil::GetOpponentStone(line.back()->side);
}

void BoardData::TryRegenerate(const SetPieceData& record, int round, int pointnum) {
  if (round == -1) return;
  LayOut();
  SetPieceBranch sequence;
  record.TryGetSetPieceSequence(sequence);
  Replay(sequence);
  ReferencePoints marks;
  // With round 2 and pointnum 1, the marks of the first two moves appear in full, plus the first
  // mark of the third.
  for (int i = 0; i < round && i < sequence.size(); ++i) marks.append(sequence[i]->referencePoints);
  if (const SetPiecePtr& next = sequence[round])
    marks.insert(next->referencePoints, 0, std::min(pointnum, next->referencePoints.size()));
  SetReferencePoints(marks);
  _refPointNum = pointnum;
  _currStone = sequence.currStone;
}

// Collects the marks of the whole main branch into one list, so lettering runs on across moves.
// With none found, the board keeps its present marks.
void BoardData::SetShowRefPoint(const SetPieceData& record) {
  ReferencePoints marks;
  for (const SetPiecePtr& move : *record._mainBranch) marks.append(move->referencePoints);
  if (!marks.empty()) SetReferencePoints(marks);
}

void BoardData::SetShowRefPoint(const SetPieceBranch& branch) {
  if (!branch.empty() && !branch.back()->referencePoints.empty())
    SetReferencePoints(branch.back()->referencePoints);
}
