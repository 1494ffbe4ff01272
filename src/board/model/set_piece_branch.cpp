/*
 * Keeps a line of play as a tree: a line owns its moves and, by round, the variations that leave
 * it, each a line of the same kind. The selected round and index in each line form a chain that
 * GetCurrBranchEx, GetFullBranch and the path methods follow downwards. Views move through the
 * line_view functions, with limits that come from the selected variation, so the selection has to
 * be set before the view is clamped. Searches, measuring and layout recurse through all
 * variations.
 */
#include "board/model/set_piece_branch.h"
#include "engine/literals.h"

#include "foundation/log.h"
#include "game/messages/game_comments.pb.h"
#include "protocol/transit/messages/transit.pb.h"

namespace line_view {

// With first 5 and last 9, a view of 3 becomes 5, 12 becomes 9, and 0 becomes 9.
int Clamped(int viewRound, int first, int last) {
  return viewRound <= 0 ? last : std::min(std::max(viewRound, first), last);
}

namespace {
bool Move(int& view, int target) {
  if (view == target) return false;
  view = target;
  return true;
}
}  // namespace

// An n of 0 is a jump: to the end when remoteRound is -1, or to remoteRound itself, which is not
// clamped to last. Any other step stops at last, and a negative n is refused.
bool Forward(int& view, int last, int n, int remoteRound) {
  if (n < 0) return false;
  if (n == 0 && remoteRound == -1) return Move(view, last);
  if (n == 0 && remoteRound >= 0) return Move(view, remoteRound);
  return Move(view, std::min(view + n, last));
}

// Here an n of 0 jumps to the lower limit. A minRound other than 0 replaces first as that limit.
bool Backward(int& view, int first, int n, int minRound) {
  if (n < 0) return false;
  if (minRound == 0) minRound = first;
  return Move(view, n == 0 ? minRound : std::max(view - n, minRound));
}

bool GotoRound(int& view, int first, int last, int round, int remoteRound) {
  if (round < 1) return Forward(view, last, 0, -1);
  if (round < view) return Backward(view, first, view - round, 0);
  if (round == view) return false;
  // A jump ahead moves the view only when remoteRound is -1 or equals the view. Otherwise the view
  // stays and the answer is still true.
  const bool follows = remoteRound == -1 || (remoteRound >= 0 && remoteRound == view);
  return follows ? Forward(view, last, round - view, -1) : true;
}

}  // namespace line_view

void SetPieceBranch::CopyParts(CloneContext& copy) {
  SetPieces::CopyParts(copy);
  copy(_branches);
}

// Moves, variations and currStone stay; only the description, the selection and the view start
// afresh.
void SetPieceBranch::Reset() {
  desc.clear();
  _branchRound = _branchIndex = 0;
  _viewRound = 1;
}

void SetPieceBranch::ResetAll() {
  Reset();
  for (const auto& [round, variations] : _branches)
    for (const SetPieceBranchPtr& variation : *variations) variation->ResetAll();
}

// An index equal to the length is allowed and gives currStone. So does an index after which only
// marks follow. Passes count, since they carry a colour.
StoneColor SetPieceBranch::GetCurrStone(int index) const {
  if (index < 0 || index > size()) return StoneColor::SC_NONE;
  while (index < size() && !ChessUtil::IsStone(at(index)->side)) ++index;
  return index == size() ? currStone : at(index)->side;
}

const SetPieceBranch* SetPieceBranch::GetBranch(int round, int index) const {
  if (round == 0) return this;
  if (round < 0 || round > size() + 1) return nullptr;
  const SetPieceBranchArrayPtr variations = _branches.find(round);
  return variations ? (*variations)[index].get() : nullptr;
}

SetPieceBranch* SetPieceBranch::GetBranch(int round, int index) {
  return const_cast<SetPieceBranch*>(std::as_const(*this).GetBranch(round, index));
}

// Gives null when a selection on the way names a variation that isn't there, so callers test the
// result.
SetPieceBranch* SetPieceBranch::GetCurrBranchEx() {
  SetPieceBranch* line = this;
  while (line && line->_branchRound != 0) line = line->GetCurrBranch();
  return line;
}

SetPiecePtr SetPieceBranch::GetSetPieceEx(int round) {
  const SetPieceBranch* line = GetCurrBranchEx();
  return line ? line->GetSetPiece(round - 1) : nullptr;
}

Vector<SetPieceEx> SetPieceBranch::GetNextSetPiece() {
  Vector<SetPieceEx> next;
  const SetPieceBranch* line = GetCurrBranchEx();
  if (!line) return next;
  const int round = line->_viewRound;
  // Short of the end there is one candidate, the line's own next move. After 4 moves with the view
  // at 5, the candidates are the first moves of the variations keyed 5; variations that replace
  // earlier rounds are not offered.
  if (round != line->size() + 1) {
    if (const SetPiecePtr& move = line->GetSetPiece(round - 1)) next.push_back({move, 0, 0});
    return next;
  }
  if (const SetPieceBranchArrayPtr variations = line->_branches.find(round))
    for (int i = 0; i < variations->size(); ++i) next.push_back({(*variations)[i]->GetSetPiece(0), round, i});
  return next;
}

// A selected variation at round 4 keeps this line's first 3 moves and appends its own full branch.
// The cut at the end comes from the view round of the innermost line, not from this one's.
SetPieces SetPieceBranch::GetFullBranch() const {
  if (_branchRound == 0) return range(0, std::min(_viewRound - 1, size()));
  SetPieces line = range(0, std::min(_branchRound - 1, size()));
  if (const SetPieceBranch* variation = GetCurrBranch()) line.append(variation->GetFullBranch());
  return line;
}

// The part starts without variations and with default selection, view and currStone. A negative
// start counts as 0, and the count is cut to the moves that remain.
SetPieceBranchPtr SetPieceBranch::GetRange(int start, int count) const {
  auto part = std::make_shared<SetPieceBranch>();
  part->insert(*this, std::max(start, 0), std::min(count, size() - std::max(start, 0)));
  return part;
}

// The pointer leads into the move itself, so it must not outlive that move, and changes to the
// marks show through it.
const ReferencePoints* SetPieceBranch::GetReferencePoints(int index) const {
  const SetPiecePtr& piece = GetSetPiece(index == -1 ? _viewRound - 1 : index);
  return piece ? &piece->referencePoints : nullptr;
}

// Entries with only marks and passes are skipped; a pass at -1, -1 would pull the corner off the
// board.
ChessRect SetPieceBranch::GetRect() const {
  ChessRect rect;
  for (const SetPiecePtr& piece : *this)
    if (piece->IsStone()) rect.SetRect(*piece);
  for (const auto& [round, variations] : _branches)
    for (const SetPieceBranchPtr& variation : *variations) rect.MergeRect(variation->GetRect());
  return rect;
}

// The words may stand anywhere in the last move's comment, but only in the listed spellings.
bool SetPieceBranch::CorrectAnswer() const {
  static const QString kRight[] = {u"正解"_s, u"正确"_s, u"Right"_s, u"RIGHT"_s, u"right"_s};
  return !empty() && std::any_of(std::begin(kRight), std::end(kRight),
                                 [this](const QString& word) { return back()->comment.contains(word); });
}

void SetPieceBranch::PutStone(int x, int y, StoneColor color) {
  // This has to be tested before the stone is added, because the last round grows with the length.
  // With 3 moves and the view at 4, the view goes to 5; a view further back stays where it is.
  if (IsLastRound()) ++_viewRound;
  push_back(std::make_shared<SetPiece>(x, y, color));
}

void SetPieceBranch::EraseLast() {
  if (empty()) return;
  // Must run before pop_back, while the move can still tell its colour.
  currStone = GetCurrStone(size() - 1);
  pop_back();
}

// Takes the colour from the parity of the selected line's own view round: if black begins, round 3
// is black's and round 4 white's. An empty line, or one without a coloured entry or currStone,
// leaves the colour as it was.
StoneColor SetPieceBranch::SetColorByCurBranchLashViewRound() {
  const SetPieceBranch* line = GetCurrBranch();
  if (!line) {
    Log::Error(MT::Undefined, u"no variation %1 at round %2"_s.arg(_branchIndex).arg(_branchRound));
    return currStone;
  }
  const StoneColor first = line->GetCurrStone(0);
  if (!line->empty() && ChessUtil::IsStone(first))
    currStone = line->_viewRound % 2 != 0 ? first : ChessUtil::GetOpponentStone(first);
  return currStone;
}

void SetPieceBranch::AddComment(const QString& text) {
  if (!empty()) back()->comment = text;
}

void SetPieceBranch::AddComment(const QString& text, int index) {
  if (index >= 0 && index < size() - 1) at(index)->comment = text;
}

// Entries that held only marks remain in the list, so the round numbers don't shift. Variations
// keep their marks.
void SetPieceBranch::DeleteAllReferencePoints() {
  for (const SetPiecePtr& piece : *this) piece->referencePoints.clear();
}

SetPieceBranchArray& SetPieceBranch::VariationsAt(int round) {
  if (!_branches.find(round)) _branches.set(round, std::make_shared<SetPieceBranchArray>());
  return *_branches.at(round);
}

// The tree owns the new, empty line. The index is 0 on failure too, so only the null result tells
// that nothing was made.
SetPieceBranch* SetPieceBranch::CreateBranch(int round, int& index) {
  index = 0;
  if (round < 1 || round > size() + 1) return nullptr;
  SetPieceBranchArray& variations = VariationsAt(round);
  index = variations.size();
  variations.push_back(std::make_shared<SetPieceBranch>());
  return variations.back().get();
}

bool SetPieceBranch::AddBranch(int round, const SetPieceBranchPtr& branch, bool switchTo, int) {
  if (!branch || round < 1 || round > size() + 1) return false;
  // An empty variation has no move to take a colour from, so it gets the side to move at its
  // round; for a round one past the end that is this line's currStone.
  if (branch->empty()) branch->currStone = GetCurrStone(round - 1);
  SetPieceBranchArray& variations = VariationsAt(round);
  const int index = variations.size();
  branch->_branchIndex = index;
  variations.push_back(branch);
  if (switchTo) SwitchToBranch(round, index, 0);
  return true;
}

bool SetPieceBranch::DeleteBranch(int round, int index) {
  const SetPieceBranchArrayPtr variations = round > 0 ? _branches.find(round) : nullptr;
  if (!variations || !(*variations)[index]) return false;
  variations->erase(index);
  if (round != _branchRound) return true;
  if (index == _branchIndex) {
    // The selected variation is gone, so the line itself is selected, with the view at the round
    // where the variation left it.
    SwitchToBranch(0, 0, round);
  } else if (index < _branchIndex) {
    // Erasing shifts later variations down: with 2 selected, deleting 0 makes the same variation
    // number 1.
    --_branchIndex;
  }
  return true;
}

// Walks to the parent of the last step, selecting each variation on the way, because DeleteBranch
// must run on the line that holds the variation.
void SetPieceBranch::DeleteBranchEx(BranchInfos& path) {
  SetPieceBranch* line = this;
  while (line && path.size() > 1) {
    line->_branchRound = path[0]._branchRound;
    line->_branchIndex = path[0]._branchIndex;
    path.erase(0);
    line = line->GetCurrBranch();
  }
  if (line && !path.empty()) line->DeleteBranch(path[0]._branchRound, path[0]._branchIndex);
}

bool SetPieceBranch::SwitchToBranch(int round, int index, int viewRound) {
  const SetPieceBranch* line = GetBranch(round, index);
  if (!line) return false;
  // The selection comes first because BranchFirstRound reads it. A variation of 3 moves at round 5
  // allows views 5 to 8. A missing variation was refused above, before anything changed.
  _branchRound = round;
  _branchIndex = index;
  _viewRound = line_view::Clamped(viewRound, BranchFirstRound(), BranchLastRound(*line));
  return true;
}

bool SetPieceBranch::SwitchToMultiBranch(int round, int index, int viewRound) {
  _branchRound = round;
  _branchIndex = index;
  _viewRound = viewRound;
  return true;
}

// View rounds are left alone. When a step doesn't exist, the walk stops, but the selections made
// so far remain, including the missing one.
void SetPieceBranch::SwitchToBranchEx(BranchInfos& path) {
  SetPieceBranch* line = this;
  for (const BranchInfo& step : path) {
    if (!line) break;
    line->_branchRound = step._branchRound;
    line->_branchIndex = step._branchIndex;
    line = line->GetCurrBranch();
  }
  path.clear();
}

bool SetPieceBranch::Forward(int n, int remoteRound) {
  const SetPieceBranch* line = GetCurrBranch();
  return line && line_view::Forward(_viewRound, BranchLastRound(*line), n, remoteRound);
}

bool SetPieceBranch::Backward(int n, int minRound) {
  return line_view::Backward(_viewRound, BranchFirstRound(), n, minRound);
}

bool SetPieceBranch::GotoRound(int round, int remoteRound) {
  const SetPieceBranch* line = GetCurrBranch();
  return line &&
         line_view::GotoRound(_viewRound, BranchFirstRound(), BranchLastRound(*line), round, remoteRound);
}

// Searches depth first, testing a line before its variations. The path should come in empty, since
// steps are only added; without a right answer, path and viewround stay untouched.
bool SetPieceBranch::GetCorrectPath(BranchInfos& path, int& viewround) const {
  if (CorrectAnswer()) {
    viewround = size() + 1;
    return true;
  }
  for (const auto& [round, variations] : _branches)
    for (int i = 0; i < variations->size(); ++i)
      if ((*variations)[i]->GetCorrectPath(path, viewround)) {
        // Steps are added while the recursion returns, innermost first, so each goes to the front
        // to leave the path in order from the root.
        path.insert(BranchInfo{round, i}, 0);
        return true;
      }
  return false;
}

// Only lines that have moves and no variations are listed. The correct flag is not handed down, so
// it speaks for the listed line alone.
std::vector<BranchPath> SetPieceBranch::GetAllPath(BranchPath path) const {
  std::vector<BranchPath> lines;
  if (CorrectAnswer()) path.correct = true;
  if (!empty() && _branches.empty()) lines.push_back(path);
  for (const auto& [round, variations] : _branches)
    for (int i = 0; i < variations->size(); ++i) {
      BranchPath next;
      next.info = path.info;
      next.info.push_back({round, i});
      const std::vector<BranchPath> below = (*variations)[i]->GetAllPath(std::move(next));
      lines.insert(lines.end(), below.begin(), below.end());
    }
  return lines;
}

// The rows come from the static currentLine, which is shared by all trees and not reset here, so a
// caller sets it before laying out a tree. A step at round 5 adds 4 columns and one at round 3
// adds 2, placing the variation at column 6; a step at round 1 adds 1.
void SetPieceBranch::GetAllSetPiece(Vector<PieceInfo>& pieces,
                                    const std::shared_ptr<BranchInfos>& path) const {
  if (!empty()) ++currentLine;
  int column = 0;
  for (const BranchInfo& step : *path)
    column += step._branchRound > 1 ? step._branchRound - 1 : step._branchRound;
  // The row is kept in a local because the recursion below advances currentLine.
  const int row = currentLine;
  for (int i = 0; i < size(); ++i)
    pieces.push_back({std::make_shared<SetPiece>(i + column, row, GetSetPiece(i)->side), path, i + 1});
  for (const auto& [round, variations] : _branches)
    for (int i = 0; i < variations->size(); ++i) {
      // The pieces of this line share its path, so each variation extends a copy.
      auto next = std::make_shared<BranchInfos>(*path);
      next->push_back({round, i});
      (*variations)[i]->GetAllSetPiece(pieces, next);
    }
}

bool SetPieceBranch::fromProto(const proto::SetPieceBranch& record) {
  if (!record.has_next_stone()) return false;
  // Only the moves are emptied; variations and view round stay, and desc is kept when the record
  // has none.
  clear();
  for (const int packed : record.set_piece()) {
    push_back(std::make_shared<SetPiece>());
    back()->fromProto(packed);
  }
  currStone = static_cast<StoneColor>(record.next_stone());
  _branchRound = record.start_round();
  if (record.has_desc()) desc = QString::fromStdString(record.desc());
  return true;
}

bool SetPieceBranch::fromProto(const proto::game::SetPieceBranch& record) {
  if (!record.has_next_stone()) return false;
  clear();
  for (const proto::game::SetPiece& move : record.set_piece()) {
    push_back(std::make_shared<SetPiece>());
    back()->fromProto(move);
  }
  currStone = static_cast<StoneColor>(record.next_stone());
  if (record.has_desc()) desc = QString::fromStdString(record.desc());
  return true;
}

bool SetPieceBranch::fromProto(const proto::AddRefBranchResponse& record) {
  if (!record.has_set_piece_branch()) return true;
  if (!fromProto(record.set_piece_branch())) return false;
  // Marks name rounds of the whole game: with a start of 5, marks for round 6 go to index 1. They
  // replace the marks that the packed moves brought, and a round without a move here is passed
  // over.
  const int start = record.set_piece_branch().start_round();
  for (const proto::ReferencePoint& marks : record.ref_points())
    if (const SetPiecePtr& piece = GetSetPiece(marks.round() - start)) piece->fromProto(marks);
  return true;
}

// Shifts every move in place, so a move held by two lines of the tree would be shifted twice.
void SetPieceBranch::TransSize(RectDirect direct, int source, int dest) {
  for (const SetPiecePtr& piece : *this) piece->TransSetpiece(direct, source, dest);
  for (const auto& [round, variations] : _branches)
    for (const SetPieceBranchPtr& variation : *variations) variation->TransSize(direct, source, dest);
}
