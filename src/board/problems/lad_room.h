#pragma once

#include "board/rooms/room.h"

// The room in which a life-and-death problem is solved. Its record holds the problem: the position as setup
// stones, and the answers as a tree below the main branch, whose selected line tells how far the solver has
// come along it. The solver's own moves, wrong ones too, are kept beside the tree, and the board shows them.
//
// To open a problem, read it into GetChessData() and Game() (CSGF::SGF2LDChessData), then call Init().
class LADRoom : public Room {
 public:
  SetPieceBranchPtr m_editBranch = std::make_shared<SetPieceBranch>();  // the solver's line

  void Init();            // shows the problem from its start, on 13 lines when it fits there
  void Reset() override;  // back to the start
  void EditRegenerate();  // lays the position and the solver's line out anew, after a change from outside

  void SetCurStoneColor();  // the record's side to move becomes that of the solver's line
  // Selects a line of the tree and a round in it; Regenerate() shows it in place of the solver's line.
  void SwitchToBranch(BranchInfos path, int viewround);
  void Regenerate();

  // The solver's move. correct: -1 the board refuses it (PUTSTONE_OCCUPIED), 1 it is marked as the right
  // answer, else 0. PUTSTONE_INVALID: no answer goes there; the stone stays on the board.
  PutStoneResult PutStone(int x, int y, StoneColor color, int& correct);
  using Room::PutStone;
  // The problem's reply. correct: 2 the line has ended, else 0.
  void GetNextMove(int& correct) { PlayFromTree(correct); }
  // The solver's own next move, played for him; an empty one when the line has ended.
  SetPiecePtr GetBlackCorrectNextMove(int& correct) { return PlayFromTree(correct); }
  bool IsLastRound() { return Candidates().empty(); }
  QString GetCurrentComment();
  bool CanPutStone(int x, int y) const { return _chessData.boardData().CanMoveAt(x, y); }
  int CanMoveAt(int x, int y) const { return CanPutStone(x, y) ? 0 : 2; }

  // Through the solver's line; 0 goes to its end or start.
  bool Forward(int round);
  bool Backward(int round);
  void GotoRound(int round);

  // The answer. A line is right when its last move is marked so.
  bool GetCorrectPath();                 // lays it out as the solver's line
  SetPieces GetCorrectSetPiece() const;  // its moves
  // The right move of a round. result: 0 found, 1 the problem has no right answer, 2 that ends before.
  SetPiecePtr AutoPlaceStoneInTheNextRound(int curRound, int& result) const;
  SetPiecePtr GetRigthPiece(const BranchInfos& path, int round) const;  // none beyond the path's line
  // The solver's next move towards a right answer from where he has got to; none when there is no way.
  SetPiecePtr NextRightMove();

  void Play(const SetPiecePtr& move);  // on the solver's line, whatever the tree says
  SetPieceBranch* GetCurrentBranch() { return Root().GetCurrBranchEx(); }
  std::vector<BranchPath> GetAllPath() const { return Root().GetAllPath({}); }
  SetPieceBranch* CreateBranch(int round);             // in the current branch
  void DrawAllPiece(Vector<PieceInfo>& pieces) const;  // as GetAllPiece, but a further call goes on below
  void GetAllPiece(Vector<PieceInfo>& pieces) const;   // the whole tree, laid out for drawing

  ChessRect GetInitRect() const;  // around the setup stones
  ChessRect GetFullRect() const;  // with all moves of the tree
  RectDirect GetDirect(const ChessRect& rect) const;
  bool CanTransSize(int dest) const;  // whether the problem fits into a corner of a board of that size
  void TransSize(RectDirect direct, int dest);

 private:
  SetPieceBranch& Root() { return *_chessData.setPieceData()._mainBranch; }
  const SetPieceBranch& Root() const { return *_chessData.setPieceData()._mainBranch; }
  Vector<SetPieceEx> Candidates();
  SetPiecePtr PickNextMove(const Vector<SetPieceEx>& candidates);
  SetPiecePtr PlayFromTree(int& correct);
};
