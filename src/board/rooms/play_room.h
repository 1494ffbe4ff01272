#pragma once

#include "board/rooms/remote_room.h"

// The room of the user's own game, against a person or a program. The game session applies what the server
// says; screens ask what a tap or a button may do.
class PlayRoom : public RemoteRoom {
 public:
  RoomType type() const override { return RoomType::RT_PLAY; }
  void SetTimerActive(bool) override {}  // the clocks run in the session
  RoomViewType viewType() const override;
  bool isPlaying() const override { return _game->IsInGame(); }
  bool isReplaying() const override;
  bool isOtherResponseReceiver(qint64 playerId, qint64) const override { return !_game->isPlayer(playerId); }
  ChessData& GetCurChessData() override;
  ChessData& GetChessDataRemote(bool fromSource) override {
    return fromSource ? _replayBaseChessData : _chessData;
  }

  SetPutType CanSetPutLocal(qint64 playerId, ChessboardType board) override;
  SetPutType CanRetractLocal(qint64 playerId, ChessboardType board) override;
  bool CanRetractRemote(qint64, bool) override { return isPlaying(); }
  SetPutType CanSkipRoundLocal(qint64 playerId, ChessboardType board) override;
  bool CanSkipRoundRemote(qint64 playerId, bool fromSource) override;
  SetPutType CanGiveUpLocal(qint64 playerId) override { return Allowed(MayAct(playerId)); }
  SetPutType CanDrawLocal(qint64 playerId) override;
  SetPutType CanResearchLocal(qint64 playerId) override {
    return Allowed(_game->isViewer(playerId) || !isPlaying());
  }
  SetPutType CanEditPrisonerLocal(qint64 playerId) override {
    return Allowed(MayAct(playerId) && NotCounting());
  }
  SetPutType CanCountLocal(qint64 playerId) { return Allowed(MayAct(playerId) && _game->GetCountStatus()); }
  bool isMyTurn(qint64 playerId) const;
  bool IsChiZiMode() const { return _game->rule().IsChiZiRule(); }

  PutStoneResult PutStoneRemote(int x, int y, StoneColor color, int& taken, bool fromSource,
                                int cutToRound) override;
  PutStoneResult PutSequenceRemote(const Vector<int>& pieces, StoneColor color, int& taken, bool fromSource,
                                   int cutToRound) override;
  bool BackwardLocal(int n) override;
  void ResetGameData() override;

  // A game starts, or is rebuilt from the server's state.
  bool BeginGame(const GameUserInfoPtr& black, const GameUserInfoPtr& white, const GameRule& rule);
  // All actions of the game so far, in order. Without `rebuild` BeginGame has been called before.
  void OnReconn(const GameUserInfoPtr& black, const GameUserInfoPtr& white, const GameRule& rule,
                const Vector<SetPieceAction>& actions, bool rebuild);
  // PUTSTONE_SUCCESS: the stone is on the board, and the caller sends the request.
  PutStoneResult ClickChessboard(int x, int y, qint64 playerId,
                                 ChessboardType board = ChessboardType::CT_MAIN);
  // A packed move that the server confirms or announces.
  void SetPieceRemote(int setPiece, qint64 uid = 0, bool fromSource = false, int cutToRound = 0);
  void SetPieceRemote(int setPiece, const GameTimer&, qint64 uid = 0, bool fromSource = false,
                      int cutToRound = 0) {
    SetPieceRemote(setPiece, uid, fromSource, cutToRound);
  }
  void OnRetractConfirm(qint64 playerId, bool retract);
  SetPutType SkipRound(qint64 playerId, ChessboardType board) { return CanSkipRoundLocal(playerId, board); }
  void onSkipRound(qint64 playerId);

  // Replay of the finished game, with explanations by the operator.
  SetPutType CanBeginReplayLocal(qint64 playerId) override;
  void EndReplayRemote(qint64 playerId) override;
  PutStoneResult ReplayPutStoneLocal(qint64 playerId, ChessboardType board, int x, int y, StoneColor& stone,
                                     int& taken) override;
  bool ReplayAddRefPointLocal(qint64 playerId, ChessboardType board, int x, int y, int round) override;
  bool ReplayAddRefPointRemote(qint64 playerId, int round, int x, int y, ReferencePointType type) override;
  bool AddRefPointRemote(int round, int x, int y, ReferencePointType type) {
    return ReplayAddRefPointRemote(0, round, x, y, type);
  }
  // Marks toggle, so taking one away is putting it again.
  bool RemoveRefPointRemote(int round, int x, int y, ReferencePointType type) {
    return AddRefPointRemote(round, x, y, type);
  }
  bool GotoRoundRemote(int round) override;
  ReferencePointType GetRefPointType() const override { return _boardOpStatus.getExplainRefPoint(); }
  void BeginExplainTryRemote(qint64 playerId, bool prePut, int remoteRound) override;
  void EndExplainTryRemote(qint64 playerId) override;
  void SetInputRefPointLocal(ChessboardType board, int refPointType) override;
  ChessData& replayBaseChessData() { return _replayBaseChessData; }

 private:
  static SetPutType Allowed(bool yes) { return yes ? SetPutType::SPT_CHESS : SetPutType::SPT_INVALID; }
  bool MayAct(qint64 playerId) const;
  bool NotCounting() const { return _calcStep == CalcSteps::CalcStep_NotYet; }
  qint64 PlayerOf(StoneColor side) const;

  ChessData _replayBaseChessData;  // the game as it ended
  ChessData _backupChessData;
};
