/*
 * Edits one problem through the room's own data and keeps no position itself. Setup calls change
 * the list of setup stones, which also carry the marks and the title. Answers are played onto the
 * room's edit line; EditInsertBranch merges that line into the tree, and EditRebuild goes the
 * other way, taking a line out and playing its moves again.
 */
#include "board/legacy/lad_editor.h"
#include "engine/literals.h"

#include "board/formats/csgf.h"
#include "foundation/log.h"

namespace {

// Comments don't count, so a line played again without them still matches. A null move matches
// nothing.
bool SameMove(const SetPiecePtr& a, const SetPiecePtr& b) {
  return a && b && a->x == b->x && a->y == b->y && a->side == b->side;
}

// Makes what follows the first `kept` moves a variation of its own, so that others may stand beside it.
void EditSplitBranch(SetPieceBranch& line, int kept) {
  // With kept = 2 in a line of five, the tail gets moves 3 to 5. Variations at round 4 move to
  // round 2 of the tail, while those at round 3 stay: they are alternatives to the tail's first
  // move and now stand beside it.
  const SetPieceBranchPtr tail = line.GetRange(kept, line.size() - kept);
  tail->currStone = line.currStone;
  SetPieceBranches staying;
  for (const auto& [round, variations] : line._branches)
    (round > kept + 1 ? tail->_branches : staying).set(round > kept + 1 ? round - kept : round, variations);
  line._branches = staying;
  while (line.size() > kept) line.EraseLast();
  line.AddBranch(kept + 1, tail, false);
}

}  // namespace

void LADEditor::EditInitBoard() {
  room_->GetChessData().Init(BS_13, 0, nullptr, 0, false);
  room_->Reset();
}

void LADEditor::EditInitColor(StoneColor color) {
  room_->Game().Stone = color;
  room_->m_editBranch = std::make_shared<SetPieceBranch>();
  Line().currStone = color;
  room_->EditRegenerate();
}

void LADEditor::EditInitPutStone(int x, int y, StoneColor color) {
  // The size tells whether the erase found a stone. A point that had one, of either colour, ends
  // up empty.
  const int before = Setup().size();
  EditInitStoneErase(x, y);
  if (Setup().size() == before) Setup().push_back(std::make_shared<SetPiece>(x, y, color));
  room_->EditRegenerate();
}

void LADEditor::EditInitStoneErase(int x, int y) {
  SetPieces others;
  for (const SetPiecePtr& stone : Setup())
    if (stone->x != x || stone->y != y) others.push_back(stone);
  Setup() = others;
  room_->EditRegenerate();
}

void LADEditor::EditInitRefErase(int x, int y) {
  // A mark hangs on the stone that was last when it was put, so after more stones it may sit
  // anywhere in the list.
  for (const SetPiecePtr& stone : Setup()) {
    ReferencePoints others;
    for (const ReferencePoint& mark : stone->referencePoints)
      if (mark.x != x || mark.y != y) {
        others.push_back(mark);
      } else if (mark.type == ReferencePointType::RPT_ALPHABET) {
        Log::Info(u"EditInitRefErase_RPT_ALPHABET: "_s + QChar(mark.character));
      }
    stone->referencePoints = others;
  }
  room_->EditRegenerate();
}

int LADEditor::ChooseLetterNum() const {
  for (int letter = 0; letter < 5; ++letter) {
    const bool taken = std::any_of(Setup().begin(), Setup().end(), [&](const SetPiecePtr& stone) {
      const ReferencePoints& marks = stone->referencePoints;
      return std::any_of(marks.begin(), marks.end(),
                         [&](const ReferencePoint& mark) { return mark.character == u'A' + letter; });
    });
    if (!taken) return letter;
  }
  return -1;
}

int LADEditor::EditInitPutRefpoint(int x, int y, ReferencePointType type) {
  if (Setup().empty()) return -1;
  ReferencePointType before = ReferencePointType::RPT_NONE;
  for (const SetPiecePtr& stone : Setup())
    for (const ReferencePoint& mark : stone->referencePoints)
      if (mark.x == x && mark.y == y) before = mark.type;
  const bool put = before != type;
  const bool label = put && type == ReferencePointType::RPT_ALPHABET;
  // Checked before anything is erased, so that a refused letter leaves the old mark in place.
  if (label && ChooseLetterNum() == -1) return -1;

  EditInitRefErase(x, y);
  if (put) {
    const int letter = label ? u'A' + ChooseLetterNum() : 0;
    Setup().back()->referencePoints.push_back({x, y, type, static_cast<char16_t>(letter)});
  }
  room_->EditRegenerate();
  return !put ? 3 : before == ReferencePointType::RPT_NONE ? 1 : 4;
}

QString LADEditor::GetTitle() const {
  return Setup().empty() ? QString() : Setup().back()->comment;
}

void LADEditor::SetTitle(const QString& comment) {
  if (!Setup().empty()) Setup().back()->comment = comment;
}

int LADEditor::EditPutStone(int x, int y) {
  if (!room_->CanPutStone(x, y)) return 2;
  room_->Play(std::make_shared<SetPiece>(x, y, Line().currStone));
  return 0;
}

void LADEditor::EditRetract() {
  Line().EraseLast();
  room_->GotoRound(0);
}

void LADEditor::EditSetComment(const QString& comment) {
  Line().AddComment(comment);
}

void LADEditor::EditSetCorrect(bool bCorrect) {
  if (bCorrect) EditSetComment(u"正解"_s);
}

bool LADEditor::EditInsertBranch(bool bTrue) {
  EditSetCorrect(bTrue);
  const SetPieceBranchPtr played = Line().Clone();
  SetPieceBranch* line = Tree()._mainBranch.get();
  int known = 0;  // moves of the played line that the tree has
  int at = 0;     // moves of `line` among them, at its end
  // Steps onto the next played move if the tree has it. With A B C in the tree and D beside C,
  // playing A B D finds C at index 2, then the variation at round 3 that begins with D, and goes
  // on in it from index 0.
  const auto enter = [&] {
    if (SameMove((*line)[at], (*played)[known])) return true;
    for (int i = 0; SetPieceBranch* variation = line->GetBranch(at + 1, i); ++i)
      if (SameMove((*variation)[0], (*played)[known])) {
        line = variation;
        at = 0;
        return true;
      }
    return false;
  };
  while (known < played->size() && enter()) {
    // Comments are carried over even when no move is new, so a known line can still be marked as
    // correct.
    const QString& comment = (*played)[known++]->comment;
    if (!comment.isEmpty()) (*line)[at]->comment = comment;
    ++at;
  }
  const bool isNew = known < played->size();
  if (isNew) {
    if (at < line->size()) EditSplitBranch(*line, at);
    line->AddBranch(at + 1, played->GetRange(known, played->size() - known), false);
  }
  room_->Reset();
  return isNew;
}

void LADEditor::EditRebuild(const BranchInfos& path) {
  room_->Reset();
  BranchInfos steps = path;
  Tree()._mainBranch->SwitchToBranchEx(steps);
  SetPieceBranch* line = room_->GetCurrentBranch();
  if (!line) return room_->Reset();
  line->GotoRound(0, -1);
  // The moves are collected before the line is deleted, and played only after the deletion has
  // reset the room.
  const SetPieces moves = Tree()._mainBranch->GetFullBranch();
  DeleteBranch(path);
  for (const SetPiecePtr& move : moves) room_->Play(move);
}

void LADEditor::DeleteBranch(BranchInfos path) {
  Tree()._mainBranch->DeleteBranchEx(path);
  room_->Reset();
}

QString LADEditor::ToAnswerSGF() const {
  const auto answer = std::make_shared<SetPieceBranch>();
  answer->AddBranch(1, Line().Clone(), false);
  // The writer gets the whole record, so the real tree is swapped out for the call and has to be
  // back before returning.
  const SetPieceBranchPtr tree = std::exchange(Tree()._mainBranch, answer);
  const QString text = CSGF::LadToString(room_->GetChessData(), room_->Game());
  Tree()._mainBranch = tree;
  return text;
}
