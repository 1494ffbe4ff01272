#pragma once

#include <functional>

#include "board/rooms/operate_array.h"
#include "board/rooms/remote_room.h"

namespace proto::broadcast {
class Operation;
}

// The room of a live broadcast, or of a real game that a recorder (the game's explainer) enters move by move.
class LiveRoom : public RemoteRoom {
 public:
  LiveRoom();
  ~LiveRoom() override;

  QString VoiceRoomName;
  bool m_IsRecordLiveing = false;
  int m_IsliveDelay = 0;
  OperateArray operatearray;                                  // the recorder's own actions
  std::vector<proto::broadcast::Operation> curOperationList;  // what the broadcast has sent
  // Whether an undo in the current broadcast takes back two moves; set by the broadcasts' service.
  inline static std::function<bool()> undoTakesTwoMoves;

  void SetTimerActive(bool) override {}
  SetPutType CanSetPutLocal(qint64 playerId, ChessboardType) override { return ForExplainer(playerId); }
  SetPutType CanRetractLocal(qint64 playerId, ChessboardType) override { return ForExplainer(playerId); }
  SetPutType CanSkipRoundLocal(qint64 playerId, ChessboardType) override { return ForExplainer(playerId); }
  bool CanRetractRemote(qint64, bool) override { return true; }
  bool CanSkipRoundRemote(qint64, bool) override { return true; }
  bool CanSkipRoundLive() const;  // not on an empty record, and no second pass in a row
  PutStoneResult PutStoneLocal(int x, int y, StoneColor& stone,
                               int& taken) override;  // goes straight into the record
  void Reset() override;

  void SetPieceRemote(int x, int y, StoneColor color);
  void SetPieceRemote(int setPiece, qint64 uid, bool fromSource, int cutToRound);
  void OnRetractConfirm(qint64 playerId, bool retract);
  void OnSkipRound(qint64 playerId);
  void FromProto(const GameUserInfoPtr& black, const GameUserInfoPtr& white, const GameUserInfoPtr& explainer,
                 const GameRule& rule);
  bool BeginGame(const GameUserInfoPtr& black, const GameUserInfoPtr& white, const GameUserInfoPtr& explainer,
                 const GameRule& rule, int roomno, qint64 game_no);
  void OnGameResult(StoneColor winner, int points, int winReason, const QString& resultDesc);
  void OnGameResult(StoneColor winner, int points);
  void SetGameRule(const GameRule& rule) { _game->setRule(rule); }
  // Each of the three that is given.
  void UpdatePlayerInfo(const GameUserInfoPtr& black, const GameUserInfoPtr& white,
                        const GameUserInfoPtr& explainer);
  void ExchangeBlackWhite();

  const std::vector<proto::broadcast::Operation>& CurOperationList() const { return curOperationList; }
  void SetOperationList(std::vector<proto::broadcast::Operation> list);
  void AddOperation(const proto::broadcast::Operation& operation);
  void RemoveOperation(int seq);
  int ConnectStatus() const { return _ConnectStatus; }
  void setConnectStatus(int status) { _ConnectStatus = status; }
  SetPieceBranchPtr GetResearchBranch(int& startround) const;  // the moves tried; none without any

 private:
  SetPutType ForExplainer(qint64 playerId) const;

  int _ConnectStatus = 1;
};
