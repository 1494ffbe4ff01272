#pragma once

#include "board/rooms/room.h"
#include "foundation/settings/pc_chess_book.h"
#include "state/kairo_data.h"

// A room whose actions stay here: nothing is confirmed by a server.
class LocalRoom : public Room {
 public:
  ChessData& baseChessData() { return _baseChessData; }  // the record as it was loaded

  PutStoneResult PutStoneLocal(int x, int y, StoneColor& stone, int& taken) override;
  bool BackwardLocal(int n) override;
  bool ForwardLocal(int n) override;
  bool JudgeSituationLocal(qint64, ChessboardType, int&, int&, int&) override { return true; }
  void UnmarkCalculateLocal(ChessboardType board) override {
    GetCurChessData().boardData().UnmarkCalculate();
  }
  using Room::StartTry;
  void EndTry() override;
  virtual void fromRoom(Room& room, bool fromSource);

  bool Backward(int n) { return BackwardLocal(n); }
  bool Forward(int n) { return ForwardLocal(n); }
  bool GoTORound(int round);
  bool TryGoTORound(qint64 uid, ChessboardType board, int step);
  bool CanPutStone(int x, int y) { return GetCurChessData().boardData().CanMoveAt(x, y); }
  void StartTryRound(int viewRound) { _boardOpStatus._startRound = viewRound; }

  // Without a game or a record the room's own is reset.
  void SetChessbookData(const GamePtr& game, const ChessData* record);
  void SetChessbookData(Room& room, bool fromSource);
  // The moves tried, and the round at which they start.
  SetPieceBranchPtr GetTryBranch(int& branchround) const;
  void InertBranch(int branchround, const SetPieceBranchPtr& branch);

 private:
  void FillRecords(const ChessData* source);

  ChessData _baseChessData;
};

// A stored record with what the analysis says of it.
class ChessbookRoom : public LocalRoom {
 public:
  ChessbookRoom() { Reset(); }

  std::shared_ptr<KaiRoJingJieData> kairoData = std::make_shared<KaiRoJingJieData>();
  std::shared_ptr<KaiRoFuPanData> fuPanData = std::make_shared<KaiRoFuPanData>();
  PCChessBookPtr chessbook;
  QString ChessBookOriginData;  // the record's text as loaded

  int no() const override { return -1; }
  RoomType type() const override { return RoomType::RT_CHESSBOOK; }
  SetPutType CanSetPutLocal(qint64, ChessboardType) override { return SetPutType::SPT_CHESSBOOK; }
  SetPutType CanNavChessDataLocal(qint64, ChessboardType) override { return SetPutType::SPT_NAVIGATE; }
  SetPutType CanRetractLocal(qint64, ChessboardType) override { return WhileTrying(); }
  SetPutType CanSkipRoundLocal(qint64, ChessboardType) override { return WhileTrying(); }
  int GetTotalRound() const { return _chessData.setPieceData().GetMainBranchRoundNum(); }

 private:
  SetPutType WhileTrying() const {
    return _boardOpStatus.isTrying() ? SetPutType::SPT_CHESSBOOK : SetPutType::SPT_INVALID;
  }
};

enum class RefBranchAddingStatus : int {
  RBAS_NOT_ADDED = 0,
  RBAS_ADDING = 1,
  RBAS_UNADDING = 1,
  RBAS_ADDED = 2
};

// Try-play on another room's position: a new variation, or one that is there already, open for stones and
// marks. It works on its main record throughout.
class RefBookRoom : public LocalRoom {
 public:
  RoomType type() const override { return RoomType::RT_REF_BOOK; }
  ChessData& GetCurChessData() override { return _chessData; }

  RefBranchAddingStatus addingStatus() const { return _addingStatus; }
  void setAddingStatus(RefBranchAddingStatus status) { _addingStatus = status; }
  void SetRoom(Room* room);
  using LocalRoom::CanNavChessDataLocal;
  using LocalRoom::CanSetPutLocal;
  using LocalRoom::PutStoneLocal;
  using Room::PutStone;
  SetPutType CanSetPutLocal(ChessboardType board) const;
  SetPutType CanNavChessDataLocal(ChessboardType) const { return SetPutType::SPT_NAVIGATE; }
  PutStoneResult PutStoneLocal(ChessboardType board, int x, int y, StoneColor& stone, int& taken);
  PutStoneResult PutStone(int x, int y, StoneColor color, int& correct);  // the status decides the colour

  bool CreateNewBranch(Room& room, int branchtype = BRANCH_COMMENT);
  bool CreateBranch();
  bool OpenOldBranch(Room& room, int branchRound, int branchIndex, int branchtype, bool reset);
  bool OpenBranch(int branchRound, int branchIndex, int branchtype);
  int GetBranchRound() const { return _chessData.setPieceData().GetBranchRound(); }
  int GetBranchIndex() const { return _chessData.setPieceData().GetBranchIndex(); }
  SetPieceBranch* GetBranch() { return _chessData.setPieceData().GetCurrBranch(); }
  SetPieceBranchPtr GetResearchBranch(int& startround) const;  // none without moves

 private:
  PutStoneResult PutExplained(int x, int y, StoneColor& stone, int& taken);

  RefBranchAddingStatus _addingStatus = RefBranchAddingStatus::RBAS_NOT_ADDED;
};

// The record's moves from a round to its view, with the colour to move next; none without moves.
SetPieceBranchPtr ShownMovesFrom(const SetPieceData& record, int startround);
