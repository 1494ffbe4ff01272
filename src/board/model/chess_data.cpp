/*
 * Keeps a move tree and a board in step: the tree holds the record, and the board shows the
 * position at the tree's view round. Navigation and tree edits go to the tree first and are then
 * replayed onto the board by Rebuild, while a stone played at the end of the line is put on the
 * board directly. One pending stone may lie on the board before the tree knows it; Announce either
 * confirms it or drops it for another move. Loading takes two steps, preFromProto and then
 * postFromProto, which sets the view and draws the board.
 */
#include "board/model/chess_data.h"

// The tree does not contain the pending stone, so a replay wipes it and it has to be laid again.
void ChessData::Rebuild() {
  _board.Regenerate(_setPiece);
  LayPending();
}

bool ChessData::RebuildIf(bool changed) {
  if (changed) Rebuild();
  return changed;
}

// The pending stone belongs to the end of the line. One that no longer fits there is given up: its echo then
// counts as a new move.
void ChessData::LayPending() {
  // While an earlier position is viewed, the pending stone is kept but not drawn; the rebuild on
  // returning to the end brings it back.
  if (!HasPending() || !IsLastRound()) return;
  PendingPutStone& stone = _pendingPutStone;
  if (PutOnBoard(stone.x, stone.y, stone.stone, stone.taken) != PutStoneResult::PUTSTONE_SUCCESS) {
    _pendingPutStone.reset();
    _board.Regenerate(_setPiece);
  }
  ShowTurn();
}

// With a black stone pending, the board shows White to move although the tree's turn is still
// Black. At an earlier view the board keeps the turn that the replay gave it.
void ChessData::ShowTurn() {
  if (!IsLastRound()) return;
  _board.SetCurrStone(HasPending() ? ChessUtil::GetOpponentStone(_pendingPutStone.stone) : currStone());
}

void ChessData::DropPending() {
  if (!HasPending()) return;
  // Must be reset before the rebuild, or LayPending would put the stone straight back.
  _pendingPutStone.reset();
  Rebuild();
}

void ChessData::setCurrStone(StoneColor color, bool force) {
  _setPiece.SetCurrStone(color);
  ShowTurn();
  // Needed when the view is earlier or a stone is pending, since ShowTurn then does not show this
  // colour.
  if (force) _board.SetCurrStone(color);
}

void ChessData::Init(int size, int handicap, SetPiecesPtr initpiece, int komi, bool chineseRule) {
  preFromProto(size, handicap, std::move(initpiece), komi, chineseRule);
  postFromProto(1);
}

void ChessData::preFromProto(int size, int handicap, SetPiecesPtr initSetpieces, int komi, bool chineseRule) {
  _board.Init(size, handicap, std::move(initSetpieces), komi, chineseRule);
  // The start stones are read back from the board, because the argument has been moved away and
  // the board may have laid stones of its own.
  _setPiece.Init(handicap, _board.initpieces());
}

void ChessData::preFromProto(int size, int handicap, SetPiecesPtr initSetpieces, int komi,
                             ChessRule chessRule) {
  _board.Init(size, handicap, std::move(initSetpieces), komi, chessRule);
  _setPiece.Init(handicap, _board.initpieces());
  // Here the board decides who begins, so the tree takes over its turn.
  if (chessRule == ChessRule::CHIZI) _setPiece.SetCurrStone(_board.GetCurrStone());
}

void ChessData::preFromProto(SetPiecesPtr setPieces, const ReferencePoints& refPoints,
                             StoneColor currentStone, int size, bool chineseRule) {
  // A missing list becomes an empty one, and the board and the tree are both given that same list.
  if (!setPieces) setPieces = std::make_shared<SetPieces>();
  _board.Init(setPieces, refPoints, size, chineseRule);
  _setPiece.preFromProto(0, currentStone);
  _setPiece._initBranch = std::move(setPieces);
}

void ChessData::postFromProto(int viewRound) {
  _setPiece.postFromProto(viewRound);
  // A stone still pending from before the load must not be laid on the new record.
  _pendingPutStone.reset();
  Rebuild();
}

// A refusal leaves the board's turn as it was.
PutStoneResult ChessData::PutOnBoard(int x, int y, StoneColor color, int& taken) {
  const StoneColor before = _board.GetCurrStone();
  // BoardData::PutStone takes no colour and plays for the side to move, so the turn is set first.
  _board.SetCurrStone(color);
  const PutStoneResult result = _board.PutStone(x, y, taken);
  if (result != PutStoneResult::PUTSTONE_SUCCESS) _board.SetCurrStone(before);
  return result;
}

// Plays a local move. With cutTail it is played at the view round and replaces what followed;
// without it, it is added to the end of the line. Only with cutTail does forceColor have an
// effect.
PutStoneResult ChessData::PutStone(int x, int y, StoneColor& stonePut, int& taken, bool swapStone,
                                   bool cutTail, StoneColor forceColor) {
  DropPending();
  taken = 0;
  const SetPieceBranch* line = _setPiece.GetCurrBranch();
  if (!line) return PutStoneResult::PUTSTONE_INVALID;
  stonePut = line->currStone;
  // Turns the view round into an index within the branch: view 5 in a branch whose first round is
  // 1 gives index 4.
  if (cutTail) stonePut = line->GetCurrStone(_setPiece.GetViewRound() - _setPiece.BranchFirstRound());
  if (cutTail && forceColor != StoneColor::SC_NONE) stonePut = forceColor;

  // The board is asked before the tail goes: a refused tap must not cost the moves after the view.
  const PutStoneResult result = PutOnBoard(x, y, stonePut, taken);
  if (result != PutStoneResult::PUTSTONE_SUCCESS) return result;
  if (cutTail) _setPiece.RevertToViewRound();
  // Read after the cut, which can make the view the end of the line, and before the tree grows. If
  // the view is still earlier, the stone was tried on an older position, and the replay below puts
  // the board right.
  const bool atEnd = IsLastRound();
  // The tree's PutStone takes its colour from the turn as well, so the colour goes in first.
  _setPiece.SetCurrStone(stonePut);
  _setPiece.PutStone(x, y);
  if (swapStone) _setPiece.SwapStone();
  RebuildIf(!atEnd);
  ShowTurn();
  return result;
}

// Puts the stone on the board alone and leaves the tree as it is, so the next rebuild removes it.
PutStoneResult ChessData::PutStoneNoCheckLastRound(int x, int y, StoneColor& stonePut, int& taken,
                                                   StoneColor forceColor) {
  DropPending();
  taken = 0;
  const SetPieceBranch* line = _setPiece.GetCurrBranch();
  if (!line) return PutStoneResult::PUTSTONE_INVALID;
  stonePut = forceColor != StoneColor::SC_NONE
                 ? forceColor
                 : line->GetCurrStone(_setPiece.GetViewRound() - _setPiece.BranchFirstRound());
  return PutOnBoard(x, y, stonePut, taken);
}

PutStoneResult ChessData::PutStonePending(int x, int y, StoneColor& stonePut, int& taken, StoneColor stone,
                                          bool swapStone) {
  // One stone can be pending at a time, and only at the end of the line. This early return writes
  // neither stonePut nor taken.
  if (HasPending() || !IsLastRound()) return PutStoneResult::PUTSTONE_INVALID;
  stonePut = stone == StoneColor::SC_NONE ? currStone() : stone;
  const PutStoneResult result = PutOnBoard(x, y, stonePut, taken);
  if (result != PutStoneResult::PUTSTONE_SUCCESS) return result;
  _pendingPutStone.set(x, y, stonePut, swapStone, taken);
  // The tree's turn stays with the stone's colour; the swap waits until Announce confirms the
  // move.
  _setPiece.SetCurrStone(stonePut);
  ShowTurn();
  return result;
}

// Makes `round` the next move of the line. Someone who looks at an earlier position keeps looking at it.
void ChessData::CutTo(int round) {
  if (round <= 0) return;
  const int view = _setPiece.GetViewRound();
  const int removed = _setPiece.RevertToRound(round);
  // Cutting the line may move the view. With view 5 and a cut to round 8, this goes back to 5.
  if (view < round) _setPiece.GotoRound(view, -1);
  RebuildIf(removed > 0 || view != _setPiece.GetViewRound());
}

PutStoneResult ChessData::PutStoneRemote(int x, int y, StoneColor color, int& taken, int cutToRound) {
  CutTo(cutToRound);
  return Announce(x, y, color, taken);
}

PutStoneResult ChessData::Announce(int x, int y, StoneColor color, int& taken) {
  const bool atEnd = IsLastRound();
  // A copy, because the member is reset before the swap flag is read below.
  const PendingPutStone pending = _pendingPutStone;
  const bool confirmed = pending.isPending() && pending.x == x && pending.y == y && pending.stone == color;
  taken = confirmed ? pending.taken : 0;
  if (confirmed) {
    _pendingPutStone.reset();
    // The stone already lies on the board, so only the marks that a new move would have cleared
    // remain to be removed.
    if (atEnd) _board.ResetReferencePoints();
  } else {
    DropPending();
    // At an earlier view the move goes into the tree without asking the board, and taken stays 0.
    if (atEnd) {
      const PutStoneResult result = PutOnBoard(x, y, color, taken);
      if (result != PutStoneResult::PUTSTONE_SUCCESS) return result;
    }
  }
  _setPiece.SetCurrStone(color);
  _setPiece.PutStone(x, y);
  if (!confirmed || pending.swap) _setPiece.SwapStone();
  ShowTurn();
  return PutStoneResult::PUTSTONE_SUCCESS;
}

PutStoneResult ChessData::PutSequenceRemote(const Vector<int>& moves, StoneColor color, int& taken,
                                            int cutToRound) {
  CutTo(cutToRound);
  PutStoneResult result = PutStoneResult::PUTSTONE_SUCCESS;
  // Each packed move carries its own side: 1122 is 2 + 3*32 + 1*1024, Black at (2,3). A refusal
  // does not stop the loop, so result and taken describe the last move, and color becomes the turn
  // afterwards.
  for (const int packed : moves) {
    int x, y;
    StoneColor side;
    ChessUtil::ParseServerSetPiece(packed, x, y, side);
    result = Announce(x, y, side, taken);
  }
  setCurrStone(color, false);
  return result;
}

void ChessData::SkipRound() {
  SkipRoundRemote();
  // Shows the new turn even at an earlier view, where ShowTurn leaves the board alone.
  _board.SetCurrStone(currStone());
}

void ChessData::SkipRoundRemote() {
  DropPending();  // a pass in its place: the stone never arrived
  _setPiece.SwapStone();
  ShowTurn();
}

void ChessData::UnputStone(int n) {
  RebuildIf(_setPiece.Revert(n));
}

void ChessData::UnputStoneRemote(int n) {
  const int view = _setPiece.GetViewRound();
  _setPiece.Revert(n);
  // Someone viewing an earlier position that the removal did not touch gets no redraw.
  RebuildIf(view != _setPiece.GetViewRound() || IsLastRound());
}

void ChessData::UnputStoneOnRound() {
  const int view = _setPiece.GetViewRound();
  _setPiece.RevertOneRound();
  RebuildIf(view != _setPiece.GetViewRound() || IsLastRound());
}

void ChessData::MergedToMainBranch(const SetPieceBranch& branch) {
  StoneColor stone;
  int taken;
  const SetPieces moves = branch;  // the branch may be the line that grows
  for (const SetPiecePtr& move : moves)
    if (move->IsStone()) PutStone(move->x, move->y, stone, taken, false, true, move->side);
  setCurrStone(branch.currStone, false);
}

bool ChessData::Backward(int n, int minRound) {
  return RebuildIf(_setPiece.Backward(n, minRound));
}
bool ChessData::Forward(int n, int remoteRound) {
  return RebuildIf(_setPiece.Forward(n, remoteRound));
}
bool ChessData::GotoRound(int round, int remoteRound) {
  return RebuildIf(_setPiece.GotoRound(round, remoteRound));
}

bool ChessData::TryGotoRound(int step, int remoteRound) {
  const SetPieceBranch& moves = *_setPiece._mainBranch;
  int shown = 0;   // moves on the board
  int marks = -1;  // of the last one; -1: all
  int left = step - 1;
  // Each move takes one step and each of its marks another. If the first move has two marks, step
  // 1 is the start, step 2 the bare move, step 3 adds one mark, step 4 both, and step 5 the second
  // move.
  while (left > 0 && shown < moves.size()) {
    const int own = moves[shown]->referencePoints.size();
    ++shown;
    marks = left <= own ? left - 1 : -1;
    left -= own + 1;
  }
  _setPiece.GotoRound(shown + 1, remoteRound);
  // A partly marked move is passed by its own index, shown - 1, so that just its first marks are
  // drawn.
  _board.TryRegenerate(_setPiece, marks == -1 ? shown : shown - 1, marks);
  // A full Rebuild would replace the stepped marks, so only the pending stone is laid again.
  LayPending();
  return true;
}

bool ChessData::SwitchToBranch(int round, int index, int branchtype) {
  return RebuildIf(_setPiece.SwitchToBranch(round, index, 0, branchtype));
}

bool ChessData::AddBranch(int branchRound, const SetPieceBranchPtr& branch, int branchtype, int initnum) {
  return _setPiece.AddBranch(branchRound, branch, false, branchtype, initnum);
}

bool ChessData::DeleteBranch(int round, int index, int branchtype) {
  return RebuildIf(_setPiece.DeleteBranch(round, index, branchtype));
}

bool ChessData::CreateBranch(int round, int branchtype) {
  const int view = _setPiece.GetViewRound();
  const SetPieceBranch& moves = *_setPiece._mainBranch;
  if (round < 0) round = view;
  if (round < 1 || round > moves.size() + 1) return false;
  auto branch = std::make_shared<SetPieceBranch>();
  // The moves from round up to the view are copied into the branch. With round 3 and view 6, last
  // is 5 and moves 3 to 5 are taken; if the view is not past round, the branch starts empty.
  const int last = std::min(view - 1, moves.size());
  if (last >= round) {
    branch->insert(moves, round - 1, last - round + 1);
    branch->currStone = _setPiece.CurrStone();
  }
  return RebuildIf(_setPiece.AddBranch(round, branch, true, branchtype, 0));
}

void ChessData::SetReferencePoint(int x, int y, ReferencePointType type, int round) {
  if (!_setPiece.SetReferencePoint(x, y, type, round)) return;
  const bool shown = round == -1 || round == _setPiece.GetLastViewRound();
  // A pending stone has already cleared the marks beneath it, so the tree alone takes the new one.
  if (shown && !HasPending()) _board.SetReferencePoints(*_setPiece.GetReferencePoints(round));
}

void ChessData::Clone(ChessData& target, int viewRound) const {
  CloneContext copy;
  _setPiece.Clone(target._setPiece, viewRound, copy);
  CopyStart(target, copy);
}

void ChessData::CopyMergedTo(ChessData& target, int lastRound) const {
  CloneContext copy;
  _setPiece.CopyMergedTo(target._setPiece, lastRound, copy);
  CopyStart(target, copy);
}

// Both copies finish here. The context that copied the tree is passed on to the board, and the
// pending stone stays behind with the original.
void ChessData::CopyStart(ChessData& target, CloneContext& copy) const {
  target._pendingPutStone.reset();
  target._board.InitLike(_board, copy);
  target.Rebuild();
}

void ChessData::TransSize(RectDirect direct, int dest) {
  // The tree goes first because it needs the board's old size.
  _setPiece.TransSize(direct, _board.Size(), dest);
  _board.TransSize(direct, dest);
  Rebuild();
}
