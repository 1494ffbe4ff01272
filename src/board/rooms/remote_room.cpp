/*
 * Room behaviour for a record that a server leads. Local stones go in as pending unless a try is
 * running, a server move releases the flags that waited for it, and FromProto starts a fresh
 * record from a rule and players.
 */
#include "board/rooms/remote_room.h"

#include "game/messages/game.pb.h"

PutStoneResult RemoteRoom::PutStoneLocal(int x, int y, StoneColor& stone, int& taken) {
  // Nobody confirms the stones of a try.
  if (_boardOpStatus.isTrying()) return GetCurChessData().PutStone(x, y, stone, taken);
  return GetCurChessData().PutStonePending(x, y, stone, taken);
}

bool RemoteRoom::BackwardLocal(int n) {
  const bool held = _boardOpStatus._active && _boardOpStatus.isExplaining();
  GetCurChessData().Backward(n, held ? _boardOpStatus._startRound : 0);
  return true;
}

bool RemoteRoom::ForwardLocal(int n) {
  GetCurChessData().Forward(n, -1);
  return true;
}

void RemoteRoom::Reset() {
  Room::Reset();
  _checkSyn = {};
  _sendingRequest = _isResuming = _timerActive = _bSendSetPieceRequest = false;
}

void RemoteRoom::OnServerMove(bool fromSource) {
  SetSendSetPieceRequest(false);
  // A move marked as coming from the source leaves the sending flag standing; the set-piece flag
  // above drops in both cases.
  if (!fromSource) setSendingRequest(false);
  _game->SetAllContineStatus(true);
  ClearSkipSetPiece();
}

void RemoteRoom::FromProto(const GameUserInfoPtr& black, const GameUserInfoPtr& white, const GameRule& rule) {
  _game->Reset();
  _game->setRule(rule);
  // A null player is skipped, so that side keeps whatever the reset left.
  if (black) _game->SetBlackPlayer(black);
  if (white) _game->SetWhitePlayer(white);
  ResetRecord(_chessData, rule);
  _game->SetStatus(GameStatus::GS_LAYOUT);
  _calcStep = CalcSteps::CalcStep_NotYet;
}
