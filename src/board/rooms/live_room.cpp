/*
 * Keeps the record of a broadcast game in step with what arrives from outside. Local actions are
 * open only to the explainer and only while no request is pending. Incoming moves, undos and
 * passes change the main record and then settle whose turn it is. BeginGame resets the room before
 * it loads players and rule, so nothing of the previous game is left to mix with the new one.
 */
#include "board/rooms/live_room.h"
#include "engine/literals.h"

#include "board/rooms/local_room.h"
#include "foundation/log.h"
#include "foundation/tools/utility_tools.h"
#include "live/messages/broadcast.pb.h"

LiveRoom::LiveRoom() {
  LiveRoom::Reset();
}
LiveRoom::~LiveRoom() = default;

SetPutType LiveRoom::ForExplainer(qint64 playerId) const {
  const bool allowed = !isSendingRequest() && _game->IsInGame() && _game->IsExplainer(playerId);
  return allowed ? SetPutType::SPT_BOARDCAST : SetPutType::SPT_INVALID;
}

bool LiveRoom::CanSkipRoundLive() const {
  const SetPiecePtr last = _chessData.setPieceData().GetLastPiece();
  // If black moved last and white is to move, white may pass. If black is to move again after his
  // own move, the answer is no.
  return last && last->side != _chessData.currStone();
}

PutStoneResult LiveRoom::PutStoneLocal(int x, int y, StoneColor& stone, int& taken) {
  return GetCurChessData().PutStone(x, y, stone, taken);
}

void LiveRoom::Reset() {
  RemoteRoom::Reset();
  _ConnectStatus = 1;
}

void LiveRoom::SetPieceRemote(int x, int y, StoneColor color) {
  // The pending flag is saved and put back, so a move that comes in this way doesn't end a request
  // that is still waiting for its answer.
  const bool sending = isSendingRequest();
  SetPieceRemote(ChessUtil::GetServerSetPiece(x, y, color), 0, false, 0);
  setSendingRequest(sending);
}

void LiveRoom::SetPieceRemote(int setPiece, qint64, bool fromSource, int cutToRound) {
  OnServerMove(fromSource);
  PutStone(false);
  int x, y, taken;
  StoneColor color;
  ChessUtil::ParseServerSetPiece(setPiece, x, y, color);
  // A refused move is only logged. The turn is handed over all the same, by the colour in the
  // packed move.
  if (PutStoneRemote(x, y, color, taken, fromSource, cutToRound) != PutStoneResult::PUTSTONE_SUCCESS)
    Log::Warn(MT::Live, u"the board refuses the broadcast's move %1,%2"_s.arg(x).arg(y));
  HandOver(color);
}

void LiveRoom::OnRetractConfirm(qint64, bool retract) {
  // The flag is cleared for a refusal too, otherwise ForExplainer would go on blocking the
  // recorder.
  setSendingRequest(false);
  // The callback may be unset, and calling an empty std::function throws. Without it one move is
  // taken back.
  if (retract) _chessData.UnputStoneRemote(undoTakesTwoMoves && undoTakesTwoMoves() ? 2 : 1);
  TakeTurnFromRecord();
}

void LiveRoom::OnSkipRound(qint64 playerId) {
  setSendingRequest(false);
  OnSkipSetPiece(playerId);
  _chessData.SkipRoundRemote();
  // This comes last because the turn is read from the record, which must hold the pass by then.
  TakeTurnFromRecord();
}

void LiveRoom::FromProto(const GameUserInfoPtr& black, const GameUserInfoPtr& white,
                         const GameUserInfoPtr& explainer, const GameRule& rule) {
  RemoteRoom::FromProto(black, white, rule);
  // A broadcast is counted as its flag says, whatever family its rule names. Capture Go needs its stones.
  GameRule byFlag = rule;
  // Only the copy changes. The base class has already been given the rule with its family as it
  // came.
  if (!rule.IsChiZiRule()) byFlag.setChessRule(ChessRule::UNKOWN);
  ResetRecord(_chessData, byFlag);
  _game->SetExplainer(explainer);
}

bool LiveRoom::BeginGame(const GameUserInfoPtr& black, const GameUserInfoPtr& white,
                         const GameUserInfoPtr& explainer, const GameRule& rule, int roomno, qint64 game_no) {
  Reset();
  FromProto(black, white, explainer, rule);
  _game->ResetPlayerData(UtilityTools::GetTickCount());
  _game->SetGameNo(game_no);
  setNo(roomno);
  return true;
}

void LiveRoom::OnGameResult(StoneColor winner, int points, int winReason, const QString& resultDesc) {
  // The short overload ends the game and clears the pending flag; the result is then set again
  // with its reason and text.
  OnGameResult(winner, points);
  GetGameTime().SetGameState(RoomGameStatus::RGS_READY);
  _game->SetResult(winner, points, winReason, resultDesc);
}

void LiveRoom::OnGameResult(StoneColor winner, int points) {
  setSendingRequest(false);
  _game->SetStatus(GameStatus::GS_END);
  _game->SetResult(winner, points);
}

void LiveRoom::UpdatePlayerInfo(const GameUserInfoPtr& black, const GameUserInfoPtr& white,
                                const GameUserInfoPtr& explainer) {
  if (black) _game->SetBlackPlayer(black);
  if (white) _game->SetWhitePlayer(white);
  _game->SetExplainer(explainer);
}

void LiveRoom::ExchangeBlackWhite() {
  // Black is held here because the next line overwrites his seat. The game time exchanges its
  // sides too, so that it still matches the players.
  const GameUserInfoPtr black = _game->GetBlackPlayer();
  _game->SetBlackPlayer(_game->GetWhitePlayer());
  _game->SetWhitePlayer(black);
  GetGameTime().ExChangePlayerInfo();
}

void LiveRoom::SetOperationList(std::vector<proto::broadcast::Operation> list) {
  curOperationList = std::move(list);
}

void LiveRoom::AddOperation(const proto::broadcast::Operation& operation) {
  curOperationList.push_back(operation);
}

void LiveRoom::RemoveOperation(int seq) {
  // An operation without a number is passed over, or its default of 0 would match a search for 0.
  // Only the first match is erased.
  const auto found =
      std::find_if(curOperationList.begin(), curOperationList.end(),
                   [seq](const auto& operation) { return operation.has_seq() && operation.seq() == seq; });
  if (found != curOperationList.end()) curOperationList.erase(found);
}

SetPieceBranchPtr LiveRoom::GetResearchBranch(int& startround) const {
  // The start round is written even when the result is null.
  startround = _boardOpStatus._startRound;
  return ShownMovesFrom(_trychessData.setPieceData(), startround);
}
