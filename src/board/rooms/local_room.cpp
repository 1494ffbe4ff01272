/*
 * Lets the user play, browse and try moves on a record without a server. Loading fills two copies:
 * a base that stays as loaded and a main one to work on. The reference room loads another room's
 * position in the same way, then creates or opens a branch and puts stones straight on its main
 * record. A try begins at the start round in the board status, which the functions that return
 * tried moves also use.
 */
#include "board/rooms/local_room.h"

#include "board/rooms/play_room.h"

PutStoneResult LocalRoom::PutStoneLocal(int x, int y, StoneColor& stone, int& taken) {
  const PutStoneResult result = GetCurChessData().PutStone(x, y, stone, taken);
  if (result != PutStoneResult::PUTSTONE_SUCCESS) {
    // A refused stone ends a try that was not opened explicitly; an explicit one stays open for
    // the next stone.
    if (!_boardOpStatus._isExplicitTrying) EndTry();
    return result;
  }
  // A colour picked by hand holds for one stone only.
  _boardOpStatus._currStone = StoneColor::SC_NONE;
  LowerStartRound(_chessData);
  return result;
}

bool LocalRoom::BackwardLocal(int n) {
  GetCurChessData().Backward(n, 0);
  return true;
}

bool LocalRoom::ForwardLocal(int n) {
  GetCurChessData().Forward(n, -1);
  return true;
}

bool LocalRoom::GoTORound(int round) {
  GetCurChessData().GotoRound(round, -1);
  return true;
}

bool LocalRoom::TryGoTORound(qint64, ChessboardType, int step) {
  // Unlike GoTORound this passes on the record's own answer, so the caller learns of a failure.
  return GetCurChessData().TryGotoRound(step, -1);
}

void LocalRoom::EndTry() {
  if (!_boardOpStatus._active) return;
  _boardOpStatus._opType = BoardOpTypes::BOT_NAV;
  _boardOpStatus._isExplicitTrying = false;
  _chessboardPanelData.ResetShowRound();
}

void LocalRoom::fromRoom(Room& room, bool fromSource) {
  setNo(room.no());
  SetChessbookData(room, fromSource);
}

void LocalRoom::FillRecords(const ChessData* source) {
  for (ChessData* record : {&_baseChessData, &_chessData}) {
    if (source) {
      source->Clone(*record);
    } else {
      // The rule is read from the game, so callers must set or reset _game before they call this.
      ResetRecord(*record, _game->rule());
    }
  }
}

void LocalRoom::SetChessbookData(const GamePtr& game, const ChessData* record) {
  if (game) {
    _game = game;
  } else {
    _game->Reset();
  }
  FillRecords(record);
  _boardOpStatus._active = true;
  _boardOpStatus._opType = BoardOpTypes::BOT_NAV;
  // A later try starts at the round that the loaded record shows.
  _boardOpStatus._startRound = _baseChessData.setPieceData().GetViewRound();
}

void LocalRoom::SetChessbookData(Room& room, bool fromSource) {
  _game = room.Game().Clone();
  // The cast gives null for any room that is not a play room. In a replay the main record may hold
  // tried moves, so a caller who asks for the source gets the replay's base record instead.
  auto* played = dynamic_cast<PlayRoom*>(&room);
  FillRecords(fromSource && played && played->isReplaying() ? &played->replayBaseChessData()
                                                            : &room.GetChessData());
  _boardOpStatus = room.GetBoardOpStatus();
  // This must follow the copy of the status, which would overwrite the flag with the other room's.
  _boardOpStatus._active = true;
  _chessboardPanelData = room.getChessboardPanelData();
}

SetPieceBranchPtr LocalRoom::GetTryBranch(int& branchround) const {
  const SetPieceData& tree = _trychessData.setPieceData();
  branchround = tree.GetBranchRound();
  // A round other than 0 means that the try stands on a branch, and a copy of that branch is
  // returned, or null if there is none.
  if (branchround != 0) {
    const SetPieceBranch* line = tree.GetCurrBranch();
    return line ? line->Clone() : nullptr;
  }
  branchround = _boardOpStatus._startRound;
  // Rounds count from 1 and the moves from 0, so a start round of 5 begins at index 4.
  const SetPieceBranchPtr tried = tree._mainBranch->GetRange(branchround - 1, tree._mainBranch->size());
  tried->currStone = tree._mainBranch->currStone;
  return tried;
}

void LocalRoom::InertBranch(int branchround, const SetPieceBranchPtr& branch) {
  GetCurChessData().AddBranch(branchround, branch, BRANCH_COMMENT, 0);
}

void RefBookRoom::SetRoom(Room* room) {
  Reset();
  _addingStatus = RefBranchAddingStatus::RBAS_NOT_ADDED;
  if (room) fromRoom(*room, false);
}

SetPutType RefBookRoom::CanSetPutLocal(ChessboardType) const {
  if (_boardOpStatus.isExplainPuting()) return SetPutType::SPT_REF_INPUT;
  return _boardOpStatus.isExplainRping() ? SetPutType::SPT_REF_INPUT_REF_POINT : SetPutType::SPT_INVALID;
}

PutStoneResult RefBookRoom::PutStoneLocal(ChessboardType, int x, int y, StoneColor& stone, int& taken) {
  // This overload checks the status. PutStone below does not, and it ignores the colour it is
  // given.
  if (!_boardOpStatus._active || !_boardOpStatus.isExplainPuting()) return PutStoneResult::PUTSTONE_INVALID;
  return PutExplained(x, y, stone, taken);
}

PutStoneResult RefBookRoom::PutStone(int x, int y, StoneColor, int&) {
  StoneColor stone;
  int taken;
  return PutExplained(x, y, stone, taken);
}

PutStoneResult RefBookRoom::PutExplained(int x, int y, StoneColor& stone, int& taken) {
  const bool swap = _boardOpStatus.explainNeedSwapStone();
  const PutStoneResult result =
      _chessData.PutStone(x, y, stone, taken, swap, true, _boardOpStatus._currStone);
  // After a refusal the picked colour is kept, so the next attempt uses it again.
  if (result == PutStoneResult::PUTSTONE_SUCCESS) _boardOpStatus._currStone = StoneColor::SC_NONE;
  return result;
}

bool RefBookRoom::CreateNewBranch(Room& room, int) {
  Reset();
  fromRoom(room, false);
  return CreateBranch();
}

bool RefBookRoom::CreateBranch() {
  // On failure the adding status and the try are left alone, but CreateNewBranch has already
  // replaced the room's contents by then.
  if (!_chessData.CreateBranch(_boardOpStatus._startRound, BRANCH_COMMENT)) return false;
  _addingStatus = RefBranchAddingStatus::RBAS_NOT_ADDED;
  EnterTry(_boardOpStatus._startRound);
  return true;
}

bool RefBookRoom::OpenOldBranch(Room& room, int branchRound, int branchIndex, int branchtype, bool reset) {
  if (reset) Reset();
  // For a play room in replay this loads the base record, so that round and index refer to its
  // branches and not to those of a running try.
  fromRoom(room, room.type() == RoomType::RT_PLAY);
  return OpenBranch(branchRound, branchIndex, branchtype);
}

bool RefBookRoom::OpenBranch(int branchRound, int branchIndex, int branchtype) {
  if (!_chessData.SwitchToBranch(branchRound, branchIndex, branchtype)) return false;
  _addingStatus = RefBranchAddingStatus::RBAS_ADDED;
  // The try starts where the opened branch begins, not at the start round taken over from the
  // other room.
  EnterTry(_chessData.setPieceData().BranchFirstRound());
  return true;
}

SetPieceBranchPtr RefBookRoom::GetResearchBranch(int& startround) const {
  startround = _boardOpStatus._startRound;
  return ShownMovesFrom(_chessData.setPieceData(), startround);
}

SetPieceBranchPtr ShownMovesFrom(const SetPieceData& record, int startround) {
  if (startround <= 0) return nullptr;
  auto moves = std::make_shared<SetPieceBranch>();
  // The round in view is itself left out: from 5 with a view round of 8 the moves 5, 6 and 7 are
  // taken. A start at 8 finds none and gives null.
  for (int round = startround; round < record.GetViewRound(); ++round)
    if (const SetPiecePtr move = record.GetSetPiece(round)) moves->push_back(move);
  moves->currStone = record.CurrStone();
  return moves->empty() ? nullptr : moves;
}
