#pragma once

#include "board/rooms/room.h"
#include "state/game_timer_manager.h"

// The session's check that both sides hold the same game.
struct tagCheckSyn {
  qint16 nSynStatus = 0;
  int iSynSeqID = 0;
  int iCheckSum = 0;
};

// A room whose record follows a server. A stone of the user's own stays pending until the server's echo.
class RemoteRoom : public Room, public ClockedRoom {
 public:
  RoomKeyPtr roomKey;

  RoomKeyPtr GetRoomKey() const override { return roomKey; }
  void SetTimerActive(bool active) override { _timerActive = active; }
  bool isResuming() const override { return _isResuming; }
  void setIsResuming(bool value) override { _isResuming = value; }
  bool isSendingRequest() const override { return _sendingRequest; }
  void setSendingRequest(bool value) override { _sendingRequest = value; }
  bool IsSendSetPieceRequest() const override { return _bSendSetPieceRequest; }
  void SetSendSetPieceRequest(bool send) override { _bSendSetPieceRequest = send; }

  PutStoneResult PutStoneLocal(int x, int y, StoneColor& stone, int& taken) override;
  bool BackwardLocal(int n) override;
  bool ForwardLocal(int n) override;
  void UnmarkCalculateLocal(ChessboardType) override { _chessData.boardData().UnmarkCalculate(); }
  void Reset() override;
  void SetNextMove(StoneColor currStone) { _chessData.setCurrStone(currStone, false); }
  void SetNextMove(StoneColor currStone, quint64) { SetNextMove(currStone); }
  // An empty record for the rule, with each player that is given.
  void FromProto(const GameUserInfoPtr& black, const GameUserInfoPtr& white, const GameRule& rule);
  bool GoToRound(qint64 uid, ChessboardType board, int n) { return ForwardLocal(n); }

  void SetCheckSyn(const tagCheckSyn& checkSyn) { _checkSyn = checkSyn; }
  tagCheckSyn GetCheckSyn() const { return _checkSyn; }

  GameTimeData* ClockData() override { return &GetGameTime(); }
  int ColorToMove() const override {
    return static_cast<int>(_chessData.setPieceData()._mainBranch->currStone);
  }

 protected:
  void OnServerMove(bool fromSource);  // clears what waited for a move
  void HandOver(StoneColor mover) { SetNextMove(ChessUtil::GetOpponentStone(mover)); }
  void TakeTurnFromRecord() { SetNextMove(_chessData.currStone()); }

 private:
  bool _sendingRequest = false;
  bool _isResuming = false;
  bool _timerActive = false;
  bool _bSendSetPieceRequest = false;
  tagCheckSyn _checkSyn;
};
