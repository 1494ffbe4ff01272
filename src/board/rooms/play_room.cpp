/*
 * Runs a game between two players and the replay that can follow it. The Can... methods decide
 * what a user may do, and ClickChessboard acts on their answer and marks a request as pending. The
 * server's moves, undos and passes then change the main record and settle the turn. In a replay,
 * stones are tried on that same main record, and ending the try or the replay restores it from the
 * replay's base record. A pending request blocks further local play until an answer clears it.
 */
#include "board/rooms/play_room.h"
#include "engine/literals.h"

#include "foundation/log.h"

using enum SetPutType;
using enum PutStoneResult;

RoomViewType PlayRoom::viewType() const {
  return _game->GetStatus() == GameStatus::GS_REPLAY ? RoomViewType::RVT_REPLAY : RoomViewType::RVT_PLAY;
}

bool PlayRoom::isReplaying() const {
  // The status alone decides the view, but acting in a replay also needs an active board.
  return _game->GetStatus() == GameStatus::GS_REPLAY && _boardOpStatus._active;
}

// An explanation is tried on the main record itself, of which a copy is kept.
ChessData& PlayRoom::GetCurChessData() {
  return _boardOpStatus._isExplicitTrying ? _chessData : RemoteRoom::GetCurChessData();
}

bool PlayRoom::MayAct(qint64 playerId) const {
  return !isSendingRequest() && isPlaying() && _game->isPlayer(playerId);
}

bool PlayRoom::isMyTurn(qint64 playerId) const {
  const StoneColor turn = _chessData.currStone();
  // Without the check for a real colour, PlayerOf would return 0 and a player id of 0 would count
  // as being on turn.
  return ChessUtil::IsStone(turn) && playerId == PlayerOf(turn);
}

qint64 PlayRoom::PlayerOf(StoneColor side) const {
  if (side == StoneColor::SC_BLACK) return _game->GetBlackPlayer()->uid();
  return side == StoneColor::SC_WHITE ? _game->GetWhitePlayer()->uid() : 0;
}

SetPutType PlayRoom::CanSetPutLocal(qint64 playerId, ChessboardType) {
  if (isSendingRequest()) return SPT_INVALID;
  // Editing dead stones is tested before the check for counting, which could otherwise turn the
  // click away.
  if (_calcStep == CalcSteps::CalcStep_ManualEdit) return SPT_CLEARDEAD;
  if (!NotCounting()) return SPT_INVALID;
  if (isPlaying() && _game->isPlayer(playerId) && isMyTurn(playerId))
    return Allowed(_overtimeSide != _chessData.currStone());
  if (isReplaying() && _game->isOperator(playerId))
    return _boardOpStatus.isExplainRping() ? SPT_REPLAY_REF_POINT : SPT_REPLAY;
  return SPT_INVALID;
}

SetPutType PlayRoom::CanRetractLocal(qint64 playerId, ChessboardType) {
  // All conditions must hold, among them an undo left to the player and a last round of at least
  // 3.
  const bool allowed = MayAct(playerId) && NotCounting() && _game->GetRetractRemaining() >= 1 &&
                       _game->GetContineStatus() && _chessData.setPieceData().GetLastRound() >= 3;
  if (!allowed) return SPT_INVALID;
  // Out of turn the answer is a value of its own, so a caller can tell it from an undo that is not
  // possible at all.
  return _chessData.currStone() == _game->GetPlayerColor(playerId) ? SPT_CHESS : SPT_INVALID_RETRACT;
}

SetPutType PlayRoom::CanSkipRoundLocal(qint64 playerId, ChessboardType) {
  if (!MayAct(playerId) || !NotCounting()) return SPT_INVALID;
  return _chessData.currStone() == _game->GetPlayerColor(playerId) ? SPT_CHESS : SPT_INVALID_SKIP_ROUND;
}

bool PlayRoom::CanSkipRoundRemote(qint64 playerId, bool) {
  // Unlike the local check this ignores a pending request and the counting, since it judges a pass
  // that has already been reported.
  return isPlaying() && _game->isPlayer(playerId) && isMyTurn(playerId);
}

SetPutType PlayRoom::CanDrawLocal(qint64 playerId) {
  return Allowed(MayAct(playerId) && NotCounting() && _game->GetDrawRemaining() > 0 &&
                 _game->GetDrawStatus());
}

PutStoneResult PlayRoom::PutStoneRemote(int x, int y, StoneColor color, int& taken, bool fromSource,
                                        int cutToRound) {
  const PutStoneResult result = RemoteRoom::PutStoneRemote(x, y, color, taken, fromSource, cutToRound);
  // Only a move played now can lower the start round; one loaded from a source leaves it alone.
  if (!fromSource && result == PUTSTONE_SUCCESS) LowerStartRound(_chessData);
  return result;
}

PutStoneResult PlayRoom::PutSequenceRemote(const Vector<int>& pieces, StoneColor color, int& taken,
                                           bool fromSource, int cutToRound) {
  const PutStoneResult result = RemoteRoom::PutSequenceRemote(pieces, color, taken, fromSource, cutToRound);
  if (!fromSource && result == PUTSTONE_SUCCESS) LowerStartRound(_chessData);
  return result;
}

bool PlayRoom::BackwardLocal(int n) {
  _chessData.Backward(n, 0);
  return true;
}

void PlayRoom::ResetGameData() {
  RemoteRoom::ResetGameData();
  // BeginExplainTryRemote takes a base record without moves as a sign to copy the game. Moves left
  // from the last game would make a replay return to that game.
  ResetRecord(_replayBaseChessData, _game->rule());
}

bool PlayRoom::BeginGame(const GameUserInfoPtr& black, const GameUserInfoPtr& white, const GameRule& rule) {
  FromProto(black, white, rule);
  setSendingRequest(false);
  return true;
}

void PlayRoom::OnReconn(const GameUserInfoPtr& black, const GameUserInfoPtr& white, const GameRule& rule,
                        const Vector<SetPieceAction>& actions, bool rebuild) {
  // Without a rebuild the actions are added to the record as it stands.
  if (rebuild) BeginGame(black, white, rule);
  setSendingRequest(false);
  // Pending entries go first, so the server's actions continue from the confirmed record.
  _chessData.DropPending();
  // The actions run through the same handlers as live messages, in the order given, because turns
  // and undos depend on what came before.
  for (const SetPieceAction& action : actions) {
    switch (action.actiontype) {
      case StoneAction::ST_SETPIECE:
        SetPieceRemote(ChessUtil::GetServerSetPiece(action.x, action.y, action.side));
        break;
      case StoneAction::ST_SKIPROUND:
        onSkipRound(PlayerOf(action.side));
        break;
      case StoneAction::ST_RETRACT:
        OnRetractConfirm(PlayerOf(action.side), true);
        break;
      case StoneAction::ST_NULL:
        break;
    }
  }
}

PutStoneResult PlayRoom::ClickChessboard(int x, int y, qint64 playerId, ChessboardType board) {
  const int size = _chessData.boardData().Size();
  // Coordinates count from 0, so 18 is the last one on a board of 19.
  if (x < 0 || y < 0 || x >= size || y >= size) return PUTSTONE_INVALID;
  StoneColor stone;
  int taken;
  bool put = false;
  switch (CanSetPutLocal(playerId, board)) {
    case SPT_CHESS:
      put = PutStoneLocal(x, y, stone, taken) == PUTSTONE_SUCCESS;
      break;
    case SPT_REPLAY:
      put = ReplayPutStoneLocal(playerId, board, x, y, stone, taken) == PUTSTONE_SUCCESS;
      break;
    case SPT_REPLAY_REF_POINT:
      // Marking a reference point or dead stones sets the pending flag but still returns
      // PUTSTONE_INVALID. The return value tells only whether a stone was put, so a caller has to
      // look at the flag as well.
      setSendingRequest(GetRefPointType() != ReferencePointType::RPT_NONE);
      break;
    case SPT_CLEARDEAD:
      setSendingRequest(true);
      break;
    default:
      break;
  }
  // The flag is set only after the stone is accepted; a refused click leaves the user free to try
  // again.
  if (put) setSendingRequest(true);
  return put ? PUTSTONE_SUCCESS : PUTSTONE_INVALID;
}

void PlayRoom::SetPieceRemote(int setPiece, qint64 uid, bool fromSource, int cutToRound) {
  OnServerMove(fromSource);
  // The echo of a stone that the user has put on the record already.
  const bool ownStone = isBoardcasting() || ((isExplaining() || isReplaying()) && IsPutStone());
  // This has to be worked out before the mark of the user's own stone is cleared below. Moves from
  // a source are never skipped.
  const bool ignored =
      ownStone && !fromSource && (uid == 0 || CanSetPutLocal(0, ChessboardType::CT_MAIN) != SPT_INVALID);
  PutStone(false);
  // Putting the echoed stone again would play it twice.
  if (ignored) return;
  int x, y, taken;
  StoneColor color;
  ChessUtil::ParseServerSetPiece(setPiece, x, y, color);
  if (PutStoneRemote(x, y, color, taken, fromSource, cutToRound) != PUTSTONE_SUCCESS)
    Log::Warn(MT::Gaming, u"the board refuses the server's move %1,%2"_s.arg(x).arg(y));
  HandOver(color);
}

void PlayRoom::OnRetractConfirm(qint64 playerId, bool retract) {
  setSendingRequest(false);
  // A refusal still clears the pending flag above and settles the turn below, but leaves the
  // record as it is.
  if (retract && CanRetractRemote(playerId, false)) _chessData.UnputStoneOnRound();
  TakeTurnFromRecord();
}

void PlayRoom::onSkipRound(qint64 playerId) {
  setSendingRequest(false);
  OnSkipSetPiece(playerId);
  // A pass that doesn't come from the player on turn leaves the record unchanged, for example one
  // that arrives twice.
  if (CanSkipRoundRemote(playerId, false)) _chessData.SkipRoundRemote();
  TakeTurnFromRecord();
}

SetPutType PlayRoom::CanBeginReplayLocal(qint64 playerId) {
  return Allowed(_game->IsGameEnd() && !_boardOpStatus._active && _game->isPlayer(playerId));
}

void PlayRoom::EndReplayRemote(qint64 playerId) {
  if (!isReplaying() || !_game->isOperator(playerId)) return;
  _game->SetStatus(GameStatus::GS_END);
  _boardOpStatus._active = false;
  _boardOpStatus._isExplicitTrying = false;
  // Whatever was tried on the main record is dropped here.
  _replayBaseChessData.Clone(_chessData);
}

PutStoneResult PlayRoom::ReplayPutStoneLocal(qint64, ChessboardType, int x, int y, StoneColor& stone,
                                             int& taken) {
  if (!_boardOpStatus._active) return PUTSTONE_INVALID;
  const bool begun = !_boardOpStatus._isExplicitTrying;
  // The first stone opens the try itself. Passing true keeps the picked colour, which the call to
  // PutStone below still needs.
  if (begun) BeginExplainTryRemote(0, true, 0);
  const bool swap = _boardOpStatus.explainNeedSwapStone();
  const PutStoneResult result =
      _chessData.PutStone(x, y, stone, taken, swap, true, _boardOpStatus._currStone);
  if (result != PUTSTONE_SUCCESS) {
    // Only a try opened by this very stone is closed again; one that was already running survives
    // a refused stone.
    if (begun) EndExplainTryRemote(0);
    return result;
  }
  _boardOpStatus._currStone = StoneColor::SC_NONE;
  LowerStartRound(_chessData);
  return result;
}

bool PlayRoom::ReplayAddRefPointLocal(qint64 playerId, ChessboardType, int x, int y, int round) {
  if (!_boardOpStatus._active || !_boardOpStatus.isExplainRping()) return false;
  // The type comes from the board status, while the remote method receives it from its caller.
  return ReplayAddRefPointRemote(playerId, round, x, y, _boardOpStatus.getExplainRefPoint());
}

bool PlayRoom::ReplayAddRefPointRemote(qint64, int round, int x, int y, ReferencePointType type) {
  _chessData.SetReferencePoint(x, y, type, round);
  return true;
}

bool PlayRoom::GotoRoundRemote(int round) {
  const bool moves = _boardOpStatus.isNaving() || _boardOpStatus.isTrying();
  // The record is asked last, so it doesn't move unless the board is active and in navigation or a
  // try.
  return _boardOpStatus._active && moves && _chessData.GotoRound(round, -1);
}

void PlayRoom::BeginExplainTryRemote(qint64, bool prePut, int) {
  if (_boardOpStatus._isExplicitTrying) return;
  // Without a source record the game itself is what the replay returns to.
  if (_replayBaseChessData.setPieceData().GetMainBranchRoundNum() == 0)
    _chessData.Clone(_replayBaseChessData);
  // The view round is noted before the record is rebuilt; with round 30 in view the try starts at
  // 30.
  _boardOpStatus._startRound = _chessData.setPieceData().GetViewRound();
  // The main record is both source and target of the merge, so it is copied to the backup first
  // and rebuilt from there.
  _chessData.Clone(_backupChessData);
  _backupChessData.CopyMergedTo(_chessData, _boardOpStatus._startRound);
  _boardOpStatus._active = _boardOpStatus._isExplicitTrying = true;
  if (!prePut) _boardOpStatus._currStone = StoneColor::SC_NONE;
  // The kind of action is kept only when a stone opens the try while explaining. In the other
  // cases it becomes a plain try.
  if (!prePut || !_boardOpStatus.isExplaining()) _boardOpStatus._opType = BoardOpTypes::BOT_TRY;
}

void PlayRoom::EndExplainTryRemote(qint64) {
  if (!_boardOpStatus._isExplicitTrying) return;
  _boardOpStatus._opType = BoardOpTypes::BOT_NAV;
  _boardOpStatus._isExplicitTrying = false;
  // The base record is what comes back, not the backup, and the start round goes with it. That
  // round may be lower than at the beginning, as stones put during the try can lower it.
  _replayBaseChessData.Clone(_chessData, _boardOpStatus._startRound);
}

void PlayRoom::SetInputRefPointLocal(ChessboardType, int refPointType) {
  if (!_boardOpStatus._active) return;
  _boardOpStatus.setExplainTypeIndex(refPointType);
  // Without a picked colour the record keeps its own turn.
  if (_boardOpStatus._currStone != StoneColor::SC_NONE)
    _chessData.setCurrStone(_boardOpStatus._currStone, true);
}
