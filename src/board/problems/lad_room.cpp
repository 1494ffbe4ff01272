/*
 * Plays a problem against its solution tree. Two positions are kept: the one in the tree under
 * Root(), which decides the candidate moves and replies, and m_editBranch, the flat list of moves
 * actually played, from which the board is drawn. Play extends the list and redraws, while
 * PickNextMove advances the tree, so a move the tree doesn't know changes only the list. Reset
 * brings both back to the start, and GetCorrectPath sets both to the right answer.
 */
#include "board/problems/lad_room.h"
#include "engine/literals.h"

#include "engine/clock.h"

namespace {

bool IsMarkedRight(const SetPiece& move) {
  // One of these words anywhere in the move's comment is enough.
  static const QString kWords[] = {u"正解"_s, u"正确"_s, u"RIGHT"_s, u"right"_s};
  return std::any_of(std::begin(kWords), std::end(kWords),
                     [&](const QString& word) { return move.comment.contains(word); });
}

// The moves from the root to the end of the line that the path leads to.
SetPieces LineTo(const SetPieceBranch& root, const BranchInfos& path) {
  SetPieces moves;
  const SetPieceBranch* line = &root;
  for (const BranchInfo& step : path) {
    // Branch rounds count within their own line. For steps at rounds 3 and 2, this takes 2 moves
    // of the root, then 1 of the first variation; the last line is appended whole.
    moves.insert(*line, 0, step._branchRound - 1);
    line = line->GetBranch(step._branchRound, step._branchIndex);
    // A step that leads nowhere voids the whole result, so callers don't get half a line.
    if (!line) return {};
  }
  moves.append(*line);
  return moves;
}

}  // namespace

void LADRoom::Init() {
  constexpr int kSmaller = BS_13;
  // Comes before Reset, which draws the board and so needs its final size.
  if (CanTransSize(kSmaller)) TransSize(GetDirect(GetFullRect()), kSmaller);
  Reset();
}

void LADRoom::Reset() {
  // The tree has to be at its start first, because the candidates depend on where it stands.
  Root().ResetAll();
  const Vector<SetPieceEx> first = Candidates();
  m_editBranch = std::make_shared<SetPieceBranch>();
  // The first move in the tree decides who begins; the colour stored with the game counts only
  // when there is none.
  m_editBranch->currStone = first.empty() ? _game->Stone : first[0]._setPiece->side;
  SetCurStoneColor();
  EditRegenerate();
}

void LADRoom::SetCurStoneColor() {
  _chessData.setCurrStone(m_editBranch->GetCurrStone(m_editBranch->GetLastViewRound()), false);
}

void LADRoom::SwitchToBranch(BranchInfos path, int viewround) {
  // The path is followed from the root, so earlier switches have to be undone first.
  Root().ResetAll();
  Root().SwitchToBranchEx(path);
  if (SetPieceBranch* line = GetCurrentBranch()) line->GotoRound(viewround, -1);
}

void LADRoom::Regenerate() {
  SetPieceBranch moves;
  moves.append(Root().GetFullBranch());
  moves.GotoRound(0, -1);
  _chessData.Rebuild();
  _chessData.boardData().Regenerate(moves);
  _chessData.boardData().SetShowRefPoint(moves);
}

SetPieceBranch* LADRoom::CreateBranch(int round) {
  SetPieceBranch* line = GetCurrentBranch();
  int index;
  return line ? line->CreateBranch(round, index) : nullptr;
}

Vector<SetPieceEx> LADRoom::Candidates() {
  Vector<SetPieceEx> moves;
  for (const SetPieceEx& next : Root().GetNextSetPiece())
    if (next._setPiece) moves.push_back(next);
  return moves;
}

PutStoneResult LADRoom::PutStone(int x, int y, StoneColor color, int& correct) {
  correct = 0;
  if (!CanPutStone(x, y)) {
    correct = -1;
    return PutStoneResult::PUTSTONE_OCCUPIED;
  }
  Vector<SetPieceEx> matches;
  for (const SetPieceEx& next : Candidates()) {
    const SetPiece& move = *next._setPiece;
    if (move.x != x || move.y != y || move.side != color) continue;
    matches.push_back(next);
    // The same move can open several variations, and one marked as right is enough, whichever of
    // them is picked below.
    if (IsMarkedRight(move)) correct = 1;
  }
  if (matches.empty()) {
    // The move isn't in the tree: it is shown on the board in the colour to move, while the tree
    // stays put and its candidates remain the same.
    Play(std::make_shared<SetPiece>(x, y, m_editBranch->currStone));
    return PutStoneResult::PUTSTONE_INVALID;
  }
  Play(PickNextMove(matches));
  return PutStoneResult::PUTSTONE_SUCCESS;
}

// Goes one move on along the tree, by one of the candidates.
SetPiecePtr LADRoom::PickNextMove(const Vector<SetPieceEx>& candidates) {
  // The list must not be empty, as the result is used without a check.
  const SetPieceEx picked = candidates[Clock::Inst().Random(0, candidates.size())];
  SetPieceBranch* line = GetCurrentBranch();
  if (picked._branchRound != 0) {
    // The candidate opens a variation. It is entered at view round 1, before its first move, so
    // that the Forward below steps over just that move.
    line->SwitchToBranch(picked._branchRound, picked._branchIndex, 1);
    line = line->GetCurrBranch();
  }
  line->Forward(1, -1);
  return picked._setPiece;
}

SetPiecePtr LADRoom::PlayFromTree(int& correct) {
  const Vector<SetPieceEx> candidates = Candidates();
  // Without candidates the caller gets a blank move rather than null.
  SetPiecePtr move = std::make_shared<SetPiece>();
  if (!candidates.empty()) {
    move = PickNextMove(candidates);
    // Has to precede Play, which derives the next colour from it. The move is shared with the
    // tree, so the correction stays there.
    move->side = m_editBranch->currStone;  // some problems have it wrong
    Play(move);
  }
  // 2 tells that the line has ended, 0 that play goes on.
  correct = IsLastRound() ? 2 : 0;
  return move;
}

void LADRoom::Play(const SetPiecePtr& move) {
  m_editBranch->push_back(move);
  m_editBranch->currStone = ChessUtil::GetOpponentStone(move->side);
  // Moves are appended at the end even if the view was stepped back, so the view jumps there to
  // show the new one.
  m_editBranch->GotoRound(0, -1);
  EditRegenerate();
}

void LADRoom::EditRegenerate() {
  const int shown = m_editBranch->GetLastViewRound();
  BoardData& board = _chessData.boardData();
  // Clears the board back to the start position, on which the moves shown are then laid out
  // afresh.
  _chessData.Rebuild();  // the record itself stays at its start position
  board.Regenerate(*m_editBranch->GetRange(0, shown));
  board.SetShowRefPoint(*m_editBranch->GetRange(0, shown));
  board.SetCurrStone(m_editBranch->GetCurrStone(shown));
}

QString LADRoom::GetCurrentComment() {
  // At the root with view round 1 no move has been reached yet, and the text comes from the first
  // setup stone that has a comment. Later, at view round 4 for example, it is that of the third
  // move, index 2.
  if (Root()._branchRound != 0 || Root().GetViewRound() != 1) {
    const SetPieceBranch* line = GetCurrentBranch();
    const SetPiecePtr reached = line ? line->GetSetPiece(line->GetLastViewRound() - 1) : nullptr;
    return reached ? reached->comment : QString();
  }
  for (const SetPiecePtr& stone : *_chessData.setPieceData()._initBranch)
    if (!stone->comment.isEmpty()) return stone->comment;
  return {};
}

bool LADRoom::Forward(int round) {
  // Steps only through the moves played; the position in the tree doesn't follow.
  const bool moved = m_editBranch->Forward(round, -1);
  EditRegenerate();
  return moved;
}

bool LADRoom::Backward(int round) {
  const bool moved = m_editBranch->Backward(round, 0);
  EditRegenerate();
  return moved;
}

void LADRoom::GotoRound(int round) {
  m_editBranch->GotoRound(round, -1);
  EditRegenerate();
}

bool LADRoom::GetCorrectPath() {
  BranchInfos path;
  int viewround = 0;
  // Nothing has been changed up to here, so a problem without a right path keeps its state.
  if (!Root().GetCorrectPath(path, viewround)) return false;
  m_editBranch->clear();
  m_editBranch->append(LineTo(Root(), path));
  m_editBranch->currStone = ChessUtil::GetOpponentStone(m_editBranch->back()->side);
  SwitchToBranch(path, viewround);
  // Shows the answer up to its end and redraws the board.
  GotoRound(0);
  return true;
}

SetPieces LADRoom::GetCorrectSetPiece() const {
  BranchInfos path;
  int viewround = 0;
  return Root().GetCorrectPath(path, viewround) ? LineTo(Root(), path) : SetPieces();
}

SetPiecePtr LADRoom::AutoPlaceStoneInTheNextRound(int curRound, int& result) const {
  const SetPieces line = GetCorrectSetPiece();
  // 1 means there is no right line, 0 that the move was found, 2 that curRound lies outside the
  // line. The move returned is blank in the first case and null in the last.
  result = line.empty() ? 1 : line[curRound - 1] ? 0 : 2;
  return line.empty() ? std::make_shared<SetPiece>() : line[curRound - 1];
}

SetPiecePtr LADRoom::GetRigthPiece(const BranchInfos& path, int round) const {
  return path.empty() ? nullptr : LineTo(Root(), path)[round - 1];
}

SetPiecePtr LADRoom::NextRightMove() {
  const SetPieceBranch* line = GetCurrentBranch();
  BranchInfos path;
  int viewround = 0;
  // The search starts at the current line, so the path is relative to it and LineTo must start
  // there too, not at the root.
  if (!line || !line->GetCorrectPath(path, viewround)) return nullptr;
  return LineTo(*line, path)[line->GetLastViewRound()];
}

void LADRoom::DrawAllPiece(Vector<PieceInfo>& pieces) const {
  Root().GetAllSetPiece(pieces, std::make_shared<BranchInfos>(BranchInfos{{0, 0}}));
}

void LADRoom::GetAllPiece(Vector<PieceInfo>& pieces) const {
  DrawAllPiece(pieces);
  // The counter belongs to the class, not to this room, so it is put back to 0 for the next walk.
  SetPieceBranch::currentLine = 0;
}

ChessRect LADRoom::GetInitRect() const {
  ChessRect rect;
  for (const SetPiecePtr& stone : *_chessData.setPieceData()._initBranch) rect.SetRect(*stone);
  return rect;
}

ChessRect LADRoom::GetFullRect() const {
  ChessRect rect = Root().GetRect();
  rect.MergeRect(GetInitRect());
  return rect;
}

RectDirect LADRoom::GetDirect(const ChessRect& rect) const {
  const int last = _chessData.boardData().Size() - 1;
  // The whole board is the frame of reference: on 19 lines its far corner is 18, 18.
  return rect.GetDirectInAnother(ChessRect({}, {last, last, StoneColor::SC_NONE}));
}

bool LADRoom::CanTransSize(int dest) const {
  const ChessRect rect = GetFullRect();
  const int size = _chessData.boardData().Size();
  // Must come first, since the corners of an empty rectangle can't be read below.
  if (rect.empty() || dest >= size) return false;
  // A line stays free between the problem and each edge that the smaller board cuts.
  const int first = size - dest + 1;
  const bool top = static_cast<int>(GetDirect(rect)) & static_cast<int>(RectDirect::Top);
  // Going from 19 to 13, first is 7: x must be at least 7, and y at most 10 for a problem at the
  // top, otherwise at least 7.
  return rect.topleft->x >= first && (top ? rect.rightbottom->y <= dest - 3 : rect.topleft->y >= first);
}

void LADRoom::TransSize(RectDirect direct, int dest) {
  // The board is only ever made smaller here; an equal or larger size does nothing.
  if (dest < _chessData.boardData().Size()) _chessData.TransSize(direct, dest);
}
