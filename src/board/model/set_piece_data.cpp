/*
 * Keeps a move tree as a main line plus lists of variations keyed by the round they start at, and
 * edits it through a cursor of branch type, branch round, index and view round. GetBranch resolves
 * that cursor to a line; taking moves back works on the end of that line and then keeps the view
 * within it. Lines hold their moves by shared pointer, so a merged sequence shares them until a
 * CloneContext copies them. When a record is read, Init or preFromProto comes first, then the main
 * line, then the variations, whose start rounds are checked against its length.
 */
#include "board/model/set_piece_data.h"
#include "engine/literals.h"

#include <QDebug>

#include "engine/text/json.h"
#include "protocol/transit/messages/transit.pb.h"

// What isn't listed here is plain numbers, already copied by assignment. A new member that holds
// shared objects has to be added, or clones would go on sharing it.
void SetPieceData::CopyParts(CloneContext& copy) {
  copy(_initBranch);
  copy(_mainBranch);
  copy(_branches);
  copy(_chatbranches);
}

const SetPieceBranch* SetPieceData::GetBranch(int round, int index, int branchtype) const {
  if (round == 0) return _mainBranch.get();
  // A variation may also start right after the last main move: with 10 main moves, rounds 1 to 11
  // pass.
  if (round < 0 || round > _mainBranch->size() + 1) return nullptr;
  const SetPieceBranchArrayPtr variations = Variations(branchtype).find(round);
  // An index outside the list gives null as well, because Vector's [] answers with an empty
  // pointer there.
  return variations ? (*variations)[index].get() : nullptr;
}

SetPieceBranch* SetPieceData::GetBranch(int round, int index, int branchtype) {
  return const_cast<SetPieceBranch*>(std::as_const(*this).GetBranch(round, index, branchtype));
}

StoneColor SetPieceData::CurrStone() const {
  const SetPieceBranch* line = GetCurrBranch();
  return line ? line->currStone : StoneColor::SC_BLACK;
}

void SetPieceData::SetCurrStone(StoneColor color) {
  if (SetPieceBranch* line = GetCurrBranch()) line->currStone = color;
}

void SetPieceData::SwapStone() {
  if (SetPieceBranch* line = GetCurrBranch()) line->SwapStone();
}

int SetPieceData::GetLastRound() const {
  const SetPieceBranch* line = GetCurrBranch();
  // A main line of 10 moves ends at view round 11; a variation from round 5 with 3 moves ends at
  // 8.
  return line ? BranchLastRound(*line) : BranchFirstRound();
}

bool SetPieceData::IsLastRound() const {
  return GetCurrBranch() && _viewRound == GetLastRound();
}

SetPiecePtr SetPieceData::GetSetPiece(int round) const {
  const SetPieceBranch* line = GetCurrBranch();
  return line ? line->GetSetPiece(round - BranchFirstRound()) : nullptr;
}

SetPiecePtr SetPieceData::GetLastPiece() const {
  const SetPieceBranch* line = GetCurrBranch();
  return line ? line->back() : nullptr;
}

int SetPieceData::GetMainBranchBlackRoundNum() const {
  return static_cast<int>(
      std::count_if(_mainBranch->begin(), _mainBranch->end(),
                    [](const SetPiecePtr& piece) { return piece->side == StoneColor::SC_BLACK; }));
}

void SetPieceData::PutStone(int x, int y) {
  SetPieceBranch* line = GetCurrBranch();
  if (!line) return;
  // Asked before the append, which raises the last round. A view that was stepped back stays where
  // it is.
  const bool follow = IsLastRound();
  line->push_back(std::make_shared<SetPiece>(x, y, line->currStone));
  if (follow) ++_viewRound;
}

// The comment variations that go on after the last main move go with it.
void SetPieceData::EraseLast(SetPieceBranch& line) {
  // Must run before the line shrinks: with 10 main moves the key is 11. Variations at round 10 are
  // alternatives to the removed move and stay reachable, as 10 is then one past the end.
  if (_branchRound == 0) _branches.erase(line.size() + 1);
  line.EraseLast();
}

void SetPieceData::KeepViewOnLine() {
  _viewRound = std::min(_viewRound, GetLastRound());
}

bool SetPieceData::Revert(int n) {
  SetPieceBranch* line = GetCurrBranch();
  if (n <= 0 || !line || line->empty()) return false;
  // Asking for more moves than there are empties the line and still counts as success.
  for (; n > 0 && !line->empty(); --n) EraseLast(*line);
  KeepViewOnLine();
  return true;
}

int SetPieceData::RevertToStone(StoneColor revertStone) {
  SetPieceBranch* line = GetCurrBranch();
  int removed = 0;
  while (line && !line->empty()) {
    EraseLast(*line);
    ++removed;
    // Tested after the removal, so a line with moves loses at least one, even if revertStone was
    // already to move.
    if (line->currStone == revertStone) break;
  }
  KeepViewOnLine();
  return removed;
}

int SetPieceData::RevertOneRound() {
  SetPieceBranch* line = GetCurrBranch();
  int steps = 0;
  while (line && !line->empty() && steps < 2) {
    // The side to move also made the last move, so the pass in between is undone first. If Black
    // played and White passed, step one gives White the turn and step two removes Black's move;
    // the answer is 2 steps for one move.
    if (line->currStone == line->back()->side) {
      line->SwapStone();  // the other side had passed
    } else {
      EraseLast(*line);
    }
    ++steps;
  }
  KeepViewOnLine();
  return steps;
}

int SetPieceData::RevertToViewRound() {
  SetPieceBranch* line = GetCurrBranch();
  if (!line) return 0;
  // With 10 main moves and the view at 8, 11 - 8 = 3 moves go and 7 stay, which makes 8 the new
  // end. The upper bound covers a view that lies before the start of the line.
  const int removed = std::clamp(GetLastRound() - _viewRound, 0, line->size());
  for (int i = 0; i < removed; ++i) EraseLast(*line);
  return removed;
}

int SetPieceData::RevertToRound(int round) {
  if (round < 1) return 0;
  // The view serves as the cut mark for RevertToViewRound. A round past the end removes nothing,
  // and the view is then brought back onto the line.
  _viewRound = round;
  const int removed = RevertToViewRound();
  if (GetCurrBranch()) _viewRound = line_view::Clamped(_viewRound, BranchFirstRound(), GetLastRound());
  return removed;
}

bool SetPieceData::SwitchToBranch(int round, int index, int viewRound, int branchtype) {
  const SetPieceBranch* line = GetBranch(round, index, branchtype);
  // The cursor is still untouched here, so a failed switch leaves the current line as it was.
  if (!line) return false;
  _branchtype = branchtype;
  // Has to be set before the view is clamped, since BranchFirstRound and BranchLastRound read it.
  _branchRound = round;
  _branchIndex = index;
  _viewRound = line_view::Clamped(viewRound, BranchFirstRound(), BranchLastRound(*line));
  return true;
}

bool SetPieceData::Forward(int n, int remoteRound) {
  return GetCurrBranch() && line_view::Forward(_viewRound, GetLastRound(), n, remoteRound);
}

bool SetPieceData::Backward(int n, int minRound) {
  return line_view::Backward(_viewRound, BranchFirstRound(), n, minRound);
}

bool SetPieceData::GotoRound(int round, int remoteRound) {
  return GetCurrBranch() &&
         line_view::GotoRound(_viewRound, BranchFirstRound(), GetLastRound(), round, remoteRound);
}

int SetPieceData::GetBranchNum(int round, int branchtype) const {
  // Chat variations report the stored count, which AddBranch takes from its caller and which may
  // differ from the length of the list.
  if (branchtype != BRANCH_COMMENT) return _chatbranchnum.find(round);
  const SetPieceBranchArrayPtr variations = _branches.find(round);
  return variations ? variations->size() : 0;
}

SetPieceBranchArray& SetPieceData::VariationsAt(int round, int branchtype) {
  SetPieceBranches& all = Variations(branchtype);
  // The list is created on first use. The reference handed out belongs to the map entry and lasts
  // as long as that entry does.
  if (!all.find(round)) all.set(round, std::make_shared<SetPieceBranchArray>());
  return *all.at(round);
}

bool SetPieceData::AddBranch(int round, const SetPieceBranchPtr& branch, bool switchTo, int branchtype,
                             int initnum) {
  if (!branch || round < 1 || round > _mainBranch->size() + 1) return false;
  // An empty variation takes the colour that is to move on the main line at its start: for round
  // 3, the one after 2 moves.
  if (branch->empty()) branch->currStone = _mainBranch->GetCurrStone(round - 1);
  SetPieceBranchArray& variations = VariationsAt(round, branchtype);
  const int index = variations.size();
  if (branchtype == BRANCH_COMMENT) {
    branch->_branchIndex = index;
  } else if (_chatbranchnum.find(round) == 0) {
    _chatbranchnum.erase(round);
    _chatbranchnum.set(round, initnum);
  }
  variations.push_back(branch);
  // View round 0 shows the new variation up to its end.
  if (switchTo) SwitchToBranch(round, index, 0, branchtype);
  return true;
}

SetPieceBranch* SetPieceData::CreateBranch(int round, int& index, int branchtype) {
  // Set before the checks, so the caller has a defined index even when the answer is null.
  index = 0;
  if (round < 1 || round > _mainBranch->size() + 1) return nullptr;
  SetPieceBranchArray& variations = VariationsAt(round, branchtype);
  index = variations.size();
  variations.push_back(std::make_shared<SetPieceBranch>());
  return variations.back().get();
}

bool SetPieceData::DeleteBranch(int round, int index, int branchtype) {
  // Round 0 is turned away, so the main line can't be deleted through here, nor by
  // DeleteCurrBranch while it is current.
  const SetPieceBranchArrayPtr variations = round > 0 ? Variations(branchtype).find(round) : nullptr;
  if (!variations || !(*variations)[index]) return false;
  variations->erase(index);
  // The lists are compared rather than the type numbers, because every type other than
  // BRANCH_COMMENT shares the chat list.
  if (round != _branchRound || &Variations(branchtype) != &Variations(_branchtype)) return true;
  if (index == _branchIndex) {
    // The current line is gone, so the view returns to the main line at the round where the
    // variation branched off.
    SwitchToMainBranch(round);
  } else if (index < _branchIndex) {
    // Later variations moved down one place: if index 2 is current and 0 is deleted, the same line
    // is now at 1.
    --_branchIndex;
  }
  return true;
}

bool SetPieceData::UpdateCommentEx(const QString& comment, const SP_RichCommentPtr& richComment,
                                   SetPieceType type, int round) {
  const SetPiecePtr piece = GetSetPiece(Shown(round));
  if (!piece) return false;
  // Text accumulates, one line per call, whereas the type is replaced.
  piece->comment += comment + u'\n';
  piece->type = type;
  if (richComment && richComment->m_eType != SP_RICHCOMMENT_T::SP_RICHCOMMENT_ERROR)
    piece->spRichCommentAry.push_back(richComment);
  return true;
}

bool SetPieceData::GetComment(QString& comment, SetPieceType& type,
                              std::shared_ptr<SP_RichCommentArray>& richComments, int round) const {
  const SetPiecePtr piece = GetSetPiece(Shown(round));
  comment = piece ? piece->comment : QString();
  type = piece ? piece->type : SetPieceType::SPT_NORMAL;
  // The pointer aims at the array inside the move but shares ownership of the move, so it stays
  // valid even if the move is taken off the line. Changes made through it reach the record.
  richComments = piece ? std::shared_ptr<SP_RichCommentArray>(piece, &piece->spRichCommentAry) : nullptr;
  return piece != nullptr;
}

bool SetPieceData::GetJieShuo() const {
  int commented = 0;
  // Starts at the last move and stops at two hits. A round counts once, whether it has a comment,
  // comment variations or both.
  for (int round = GetLastRound() - 1; round >= 1 && commented < 2; --round) {
    const SetPiecePtr piece = GetSetPiece(round);
    if ((piece && !piece->comment.isEmpty()) || GetBranchNum(round, BRANCH_COMMENT) > 0) ++commented;
  }
  return commented >= 2;
}

bool SetPieceData::SetReferencePoint(int x, int y, ReferencePointType referencePoint, int round) {
  const SetPiecePtr piece = GetSetPiece(Shown(round));
  return piece && piece->setReferencePoint(x, y, referencePoint);
}

const ReferencePoints* SetPieceData::GetReferencePoints(int round) const {
  const SetPiecePtr piece = GetSetPiece(Shown(round));
  // Points into the move itself, so it must not be kept beyond the life of that move.
  return piece ? &piece->referencePoints : nullptr;
}

void SetPieceData::Init(int handicap) {
  *_mainBranch = {};
  _branches.clear();
  _chatbranches.clear();
  _chatbranchnum.clear();
  _branchtype = BRANCH_COMMENT;
  _branchRound = _branchIndex = 0;
  _viewRound = 1;
  _handicap = handicap >= 0 && handicap <= 9 ? handicap : 0;
  // With 2 to 9 handicap stones White moves first; 0, 1 and values out of range, which became 0,
  // leave the first move to Black.
  _mainBranch->currStone = _handicap < 2 ? StoneColor::SC_BLACK : StoneColor::SC_WHITE;
}

void SetPieceData::Init(int handicap, SetPiecesPtr initbranch) {
  Init(handicap);
  // The list is taken over, not copied, and must not be null, since TransSize walks it unchecked.
  _initBranch = std::move(initbranch);
}

void SetPieceData::preFromProto(int, StoneColor currentStone) {
  Init(0);
  _mainBranch->currStone = currentStone;
}

bool SetPieceData::fromProto(const proto::SetPieceBranch& record) {
  if (!record.has_start_round() || !record.has_next_stone()) return false;
  if (record.start_round() == 0) return _mainBranch->fromProto(record);
  int index;
  // Needs the main line to be loaded already: after Init it is empty, and only round 1 would be
  // accepted.
  SetPieceBranch* variation = CreateBranch(record.start_round(), index, BRANCH_COMMENT);
  if (!variation) qCritical().noquote() << u"服务器数据错误"_s;
  return variation && variation->fromProto(record);
}

void SetPieceData::TransSize(RectDirect direct, int source, int dest) {
  for (const SetPiecePtr& piece : *_initBranch) piece->TransSetpiece(direct, source, dest);
  _mainBranch->TransSize(direct, source, dest);
}

bool SetPieceData::ParseMainBranchRichCommentFromJsonUTF8(const QString& json) {
  Json top;
  if (json.isEmpty() || !Json::Parse(json, &top)) return false;
  bool any = false;
  // The |= in the loop doesn't short-circuit, so entries after the first success are still parsed.
  for (const Json& comment : top["allcomment"].Items())
    any |= ParseMainBranchRichCommentFromJsonValue(comment, *_mainBranch);
  return any;
}

bool SetPieceData::ParseMainBranchRichCommentFromJsonValue(const Json& value, SetPieceBranch& mainBranch) {
  if (!value.Has(u"round"_s) || !value.Has(u"richcomment"_s)) return false;
  // Rounds in the JSON count from 1, moves in the line from 0.
  const SetPiecePtr& piece = mainBranch.GetSetPiece(value["round"].ToInt() - 1);
  return piece && piece->ParseRichCommentFromJsonValue(value);
}

void SetPieceData::Clone(SetPieceData& target, int viewRound) const {
  CloneContext copy;
  Clone(target, viewRound, copy);
}

void SetPieceData::Clone(SetPieceData& target, int viewRound, CloneContext& copy) const {
  // The copy is finished before target is written, so target may even be this record.
  SetPieceData fresh = *this;
  copy(fresh);
  target = std::move(fresh);
  target._viewRound = viewRound;
  if (const SetPieceBranch* line = target.GetCurrBranch())
    target._viewRound =
        line_view::Clamped(viewRound, target.BranchFirstRound(), target.BranchLastRound(*line));
}

int SetPieceData::CopyMergedToBranch(SetPieceBranch& target, int lastRound) const {
  const SetPieceBranch* line = GetCurrBranch();
  const int round = line ? _branchRound : 0;
  if (!line) line = _mainBranch.get();
  const int first = std::max(round, 1);
  // For a variation from round 5 with 3 moves and lastRound 7, the range is 5 to 8 and the result
  // 7: 4 main moves and 2 of the variation, 6 in all. On the main line, the count of -1 for the
  // first insert adds nothing.
  const int result = line_view::Clamped(lastRound, first, first + line->size());
  // Target must not be one of the lines read below, as it is emptied before they are.
  target.clear();
  target.reserve(result);
  target.insert(*_mainBranch, 0, round - 1);
  target.insert(*line, 0, result - first);
  target.currStone = line->GetCurrStone(result - first);
  return result;
}

void SetPieceData::CopyMergedTo(SetPieceData& target, int lastRound) const {
  CloneContext copy;
  CopyMergedTo(target, lastRound, copy);
}

void SetPieceData::CopyMergedTo(SetPieceData& target, int lastRound, CloneContext& copy) const {
  SetPieceData merged;
  merged._initBranch = _initBranch;
  merged.Init(_handicap);
  // Everything lands on the main line of the new record and variations stay behind. Until the copy
  // that follows, moves and setup stones are still shared with this record.
  merged._viewRound = CopyMergedToBranch(*merged._mainBranch, lastRound);
  copy(merged);
  target = std::move(merged);
}
