#pragma once

#include "game_view/board/chess_board_base.h"

// The nine-line board of the lessons. It has no game behind it: it shows a list of stones, takes what a new
// stone captures off by itself, and lets the captured stones slide into it. The lesson screen reads the taps:
// on pointerPressed it asks RaycastHit for the point.
class ChessBoardTeach : public ChessBoardBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIRows, takenStones)  // sliding: column, row, toColumn, toRow, black

 public:
  explicit ChessBoardTeach(QObject* parent = nullptr) : ChessBoardBase(parent) { SetForceShowCoor(true); }

  void RefreshBoardPieces(const SetPieces& pieces);
  using ChessBoardBase::DrawAPiece;
  using ChessBoardBase::DropAPiece;
  void DrawAPiece(const SetPiecePtr& piece);
  void DropAPiece(const SetPiecePtr& piece);  // with its sound and captures
  using ChessBoardBase::RaycastHit;
  bool RaycastHit(QPoint* point) override;  // false, and a tip, where a stone lies

  // The stones that a stone at (x, y) leaves without a liberty, by row and column.
  static std::vector<QPoint> Captured(const BoardPicture& board, int x, int y);

 protected:
  void RegEvent() override {}
  void InitUI() override {}
  void SetBoardScale() override { boardScale_ = 1; }
  void Update() override {}

 private:
  void EatPieceCheck(const SetPiece& piece);
  bool IsOccupied(const QPoint& point) const;

  std::vector<QPoint> hidden_;  // captured: off the board, but taken until the next step of the lesson
};

// The small board of the AI recommendation: shows a position, takes no moves.
class ChessBoardKairoRecommend : public ChessBoardBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")

 public:
  using ChessBoardBase::ChessBoardBase;
  using ChessBoardBase::InitBoard;
  void InitBoard(int boardSize) { SetBoardSize(boardSize), InitBoard(); }
  void InitBoard() override;
  void RefreshBoard(const BoardCells& cells, int startRound, int lastRound) override;
  int GetShowRoundNum() override;
  using ChessBoardBase::RaycastHit;
  bool RaycastHit(QPoint* point) override;

 protected:
  void RegEvent() override {}
  void Update() override {}
};
