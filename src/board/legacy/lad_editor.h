#pragma once

#include "board/problems/lad_room.h"

// Makes a problem in a problem room: the position first, then answers, each played on the solver's line and
// put into the tree.
class LADEditor {
 public:
  explicit LADEditor(std::shared_ptr<LADRoom> room) : room_(std::move(room)) {}

  void EditInitBoard();                                   // an empty one of 13 lines
  void EditInitColor(StoneColor color);                   // who begins; starts a new line
  void EditInitPutStone(int x, int y, StoneColor color);  // on an occupied point: takes the stone away
  void EditInitStoneErase(int x, int y);
  void EditInitRefErase(int x, int y);
  // Marks belong to the last setup stone. Gives 1: put, 3: taken away, 4: in place of another kind, -1: there
  // is no stone yet, or no letter left.
  int EditInitPutRefpoint(int x, int y, ReferencePointType type);
  int ChooseLetterNum() const;  // the first of the letters A to E that no mark has: 0 to 4, or -1
  QString GetTitle() const;
  void SetTitle(const QString& comment);

  int EditPutStone(int x, int y);  // 0, or 2 when the board refuses it
  void EditRetract();
  void EditSetComment(const QString& comment);  // of the last move
  void EditSetCorrect(bool bCorrect);

  bool EditInsertBranch(bool bTrue);          // false: the tree had the line already
  void EditRebuild(const BranchInfos& path);  // takes a line out of the tree to play it differently
  void DeleteBranch(BranchInfos path);
  QString ToAnswerSGF() const;  // the problem with the solver's line as its only answer

 private:
  SetPieceData& Tree() const { return room_->GetChessData().setPieceData(); }
  SetPieceBranch& Line() const { return *room_->m_editBranch; }
  SetPieces& Setup() const { return *Tree()._initBranch; }

  std::shared_ptr<LADRoom> room_;
};
