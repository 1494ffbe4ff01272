/*
 * Declares the common base of the rooms, with the enums that describe them. A caller first asks a
 * Can... method, which answers with a SetPutType, and then acts through a Local method; server
 * actions come in through the Remote ones. Two records stand behind this: the main game and a copy
 * for try-play, and the board operation status decides which of them local actions reach. The base
 * versions of most actions refuse or do nothing, so a subclass opens up just what it overrides.
 */
#pragma once

#include "board/model/chess_data.h"
#include "board/rooms/board_op_status.h"
#include "board/rooms/game.h"

namespace proto::game {
// A forward declaration is enough for a shared_ptr, which spares the users of this header the
// protobuf include.
class RoomKey;
}
using RoomKeyPtr = std::shared_ptr<proto::game::RoomKey>;

enum class RoomType : int {
  RT_UNKNOWN = 0,
  RT_PLAY = 1,
  RT_MATCH = 3,
  RT_LIVE = 4,
  RT_EXPLAIN = 5,
  RT_TOURNAMENT = 6,
  RT_AI = 7,
  RT_LAD = 8,
  RT_RESEARCH = 9,
  RT_CHESSBOOK = 10,
  RT_REF_BOOK = 11,
  RT_LIVE_RESEARCH = 12,
};
enum class RoomViewType : int {
  RVT_UNKNOWN = 0,
  RVT_PLAY = 1,
  RVT_WATCH = 2,
  RVT_EXPLAINER = 3,
  RVT_CHESSBOOK = 4,
  RVT_REPLAY = 5,
  RVT_LIVE = 6,
  RVT_LAD = 7,
};
// The stage of counting the score. PlayRoom lets prisoners be edited only at CalcStep_NotYet, and
// a reset returns here.
enum class CalcSteps : int {
  CalcStep_NotYet = 0,
  CalcStep_ComfirmCalc = 1,
  CalcStep_ComfirmAutoResult = 2,
  CalcStep_ComfirmManualEdit = 3,
  CalcStep_ManualEdit = 4,
  CalcStep_ComfirmManualEnd = 5,
  CalcStep_ComfirmManualResult = 6,
};
enum class TryType : int { None = 0, Chat = 1, Comment = 2 };
enum class ChessboardType : int {
  CT_MAIN = 0,
  CT_SOURCE = 1,
  CT_RESEARCH = 2,
  CT_REF_CHESS = 3,
  CT_CHESSBOOK = 4,
  // One past the last board: the boards run from 0 to 4.
  CT_MAX = 5,
};
// What a tap or a button would do for a user now; SPT_INVALID: nothing.
enum class SetPutType : int {
  SPT_INVALID = 0,
  SPT_CHESS = 1,
  SPT_EXPLAIN = 2,
  SPT_EXPLAIN_REF_POINT = 3,
  SPT_BOARDCAST = 4,
  SPT_RESEARCH = 5,
  SPT_REF_INPUT = 6,
  SPT_REF_INPUT_REF_POINT = 7,
  SPT_CHESSBOOK = 8,
  SPT_NAVIGATE = 9,
  SPT_NAVIGATE_REMOTE = 10,
  SPT_REPLAY = 11,
  SPT_REPLAY_REF_POINT = 12,
  // This and the next two are refusals with a cause; isErrorSetPutType groups them with
  // SPT_INVALID, so comparing with SPT_INVALID alone misses them.
  SPT_INVALID_SKIP_ROUND = 13,  // not this user's turn, as the next one
  SPT_INVALID_RETRACT = 14,
  SPT_INVALID_APPLY_CALC = 15,
  SPT_CLEARDEAD = 16,
};

// A room is where the actions on one game meet its record: the user's own, and those that a server has
// confirmed. It never sends anything: a screen asks the room's permission, puts the stone and sends the
// request itself. This base allows and does nothing; each kind overrides what it supports.
class Room {
 public:
  // A board's picture at one moment.
  struct SliceInfo {
    BoardCells _pCells;
    std::vector<TakenStone> takencells;
    StoneColor _currStone = StoneColor::SC_NONE;
    int _linesNum = BS_19;
    int startRound = 0;
    int lastRound = 0;
  };

  Room() = default;
  // A copied room would share the same game object through _game while holding separate records,
  // so copying is ruled out.
  Room(const Room&) = delete;
  Room& operator=(const Room&) = delete;
  virtual ~Room() = default;

  ::Game& Game() const { return *_game; }  // the header
  const GamePtr& GetGame() const { return _game; }
  // The clock data belongs to the game, so it is reached through the game and not kept twice.
  GameTimeData& GetGameTime() const { return _game->gameTimeData; }
  CalcSteps calcStep() const { return _calcStep; }
  void setCalcStep(CalcSteps step) { _calcStep = step; }
  int GetMaxHands() const { return _maxHands; }
  void SetMaxHands(int maxHands) { _maxHands = maxHands; }
  StoneColor overtimeSide() const { return _overtimeSide; }
  void setOvertimeSide(StoneColor side) { _overtimeSide = side; }
  bool IsRoomClosed = false;  // by the server

  virtual int no() const { return _no; }
  virtual void setNo(int value) { _no = value; }
  virtual RoomKeyPtr GetRoomKey() const { return nullptr; }
  virtual RoomType type() const { return RoomType::RT_UNKNOWN; }
  virtual void SetTimerActive(bool active) {}
  virtual RoomViewType viewType() const { return RoomViewType::RVT_UNKNOWN; }
  ChessboardPanelData& getChessboardPanelData() { return _chessboardPanelData; }
  virtual bool isResuming() const { return false; }
  virtual void setIsResuming(bool value) {}
  virtual bool CanExplain() const { return false; }
  bool IsPutStone() const { return _isPutStone; }
  // Just stores the flag, in spite of the name; the stone itself goes through PutStoneLocal or
  // PutStoneRemote.
  void PutStone(bool value) { _isPutStone = value; }  // a stone was put here and its echo is awaited
  virtual bool isPlaying() const { return false; }
  virtual bool isExplaining() const { return false; }
  virtual bool isBoardcasting() const { return false; }
  virtual bool isReplaying() const { return false; }
  static bool isErrorSetPutType(SetPutType type);
  virtual bool isOtherResponseReceiver(qint64 playerId, qint64 senderUid) const { return false; }

  ChessData& GetChessData() { return _chessData; }
  ChessData& GetTryChessData() { return _trychessData; }
  // During a try, local actions land on the copy and the main record stays as it was.
  virtual ChessData& GetCurChessData() { return _boardOpStatus.isTrying() ? _trychessData : _chessData; }
  // The base ignores fromSource; PlayRoom uses it to pick the replay record. Server moves
  // therefore bypass the try copy here, even while a try is open.
  virtual ChessData& GetChessDataRemote(bool fromSource) { return _chessData; }  // for server actions
  BoardOpStatus& GetBoardOpStatus() { return _boardOpStatus; }

  // The permission questions.
  virtual SetPutType CanSetPutLocal(qint64 playerId, ChessboardType board) { return SetPutType::SPT_INVALID; }
  virtual SetPutType CanNavChessDataLocal(qint64 playerId, ChessboardType board) {
    return SetPutType::SPT_INVALID;
  }
  virtual SetPutType CanRetractLocal(qint64 playerId, ChessboardType board) {
    return SetPutType::SPT_INVALID;
  }
  virtual bool CanRetractRemote(qint64 playerId, bool fromSource) { return false; }
  virtual SetPutType CanSkipRoundLocal(qint64 playerId, ChessboardType board) {
    return SetPutType::SPT_INVALID;
  }
  virtual bool CanSkipRoundRemote(qint64 playerId, bool fromSource) { return false; }
  virtual SetPutType CanGiveUpLocal(qint64 playerId) { return SetPutType::SPT_INVALID; }
  virtual SetPutType CanDrawLocal(qint64 playerId) { return SetPutType::SPT_INVALID; }
  virtual SetPutType CanResearchLocal(qint64 playerId) { return SetPutType::SPT_INVALID; }
  virtual SetPutType CanEditPrisonerLocal(qint64 playerId) { return SetPutType::SPT_INVALID; }

  virtual bool isSendingRequest() const { return false; }
  virtual void setSendingRequest(bool value) {}
  virtual bool IsSendSetPieceRequest() const { return false; }
  virtual void SetSendSetPieceRequest(bool send) {}

  // The base leaves stone and taken unwritten, so a caller should look at the result before using
  // them.
  virtual PutStoneResult PutStoneLocal(int x, int y, StoneColor& stone, int& taken) {
    return PutStoneResult::PUTSTONE_INVALID;
  }
  virtual PutStoneResult PutStoneRemote(int x, int y, StoneColor color, int& taken, bool fromSource,
                                        int cutToRound);
  virtual PutStoneResult PutSequenceRemote(const Vector<int>& pieces, StoneColor color, int& taken,
                                           bool fromSource, int cutToRound);
  virtual bool BackwardLocal(int n) { return false; }
  virtual bool ForwardLocal(int n) { return false; }
  // On false from this base version the three outputs hold whatever the caller put in them.
  virtual bool JudgeSituationLocal(qint64 uid, ChessboardType board, int& blackPoints, int& whitePoints,
                                   int& totalKomi) {
    return false;
  }
  virtual void UnmarkCalculateLocal(ChessboardType board) {}

  // Try-play works on a copy of the record. In the first form a variation of the record may be opened; the
  // second brings the variation along (1, 4: a comment variation; 3: merged into the main line; others:
  // added).
  virtual void StartTry() {}
  // A subclass that overrides the version without arguments hides these two overloads in its own
  // scope, unless it names them with a using declaration.
  void StartTry(TryType trytype, int startIndex, int branchIndex);
  void StartTry(const SetPieceBranch& branch, int branchType);
  // Changes the operation type alone. The try record and the start round keep their last values
  // until another try replaces them.
  virtual void EndTry() { _boardOpStatus._opType = BoardOpTypes::BOT_NAV; }

  // Replay of a finished game with explanations.
  virtual SetPutType CanBeginReplayLocal(qint64 playerId) { return SetPutType::SPT_INVALID; }
  virtual SetPutType CanEndReplayLocal(qint64 playerId) { return SetPutType::SPT_INVALID; }
  virtual void BeginReplayRemote(qint64 playerId) {}
  virtual void EndReplayRemote(qint64 playerId) {}
  virtual PutStoneResult ReplayPutStoneLocal(qint64 playerId, ChessboardType board, int x, int y,
                                             StoneColor& stone, int& taken) {
    return PutStoneResult::PUTSTONE_INVALID;
  }
  virtual bool ReplayAddRefPointLocal(qint64 playerId, ChessboardType board, int x, int y, int round) {
    return false;
  }
  virtual bool ReplayAddRefPointRemote(qint64 playerId, int round, int x, int y, ReferencePointType type) {
    return false;
  }
  virtual bool GotoRoundRemote(int round) { return false; }
  virtual ReferencePointType GetRefPointType() const { return ReferencePointType::RPT_NONE; }
  virtual void BeginExplainTryRemote(qint64 playerId, bool prePut, int remoteRound) {}
  virtual void EndExplainTryRemote(qint64 playerId) {}
  virtual SetPutType CanSetInputRefPointLocal(qint64 playerId, ChessboardType board) {
    return SetPutType::SPT_INVALID;
  }
  virtual void SetInputRefPointLocal(ChessboardType board, int refPointType) {}

  // Follows the board in use, so during a try it counts the line of the copy; GetMainTotalRound
  // stays with the real game.
  int GetTotalRound() { return LineLength(GetCurChessData()); }
  int GetMainTotalRound() { return LineLength(_chessData); }
  QString GetBoardPiecesStr() { return GetCurChessData().boardData().GetCurBoardCellData(); }

  // Clears the room's own state and then calls ResetGameData, which can also be called alone to
  // empty the game and keep the room number.
  virtual void Reset();
  virtual void ResetGameData();
  // Whether the last confirmed action was a pass, and whose.
  void OnSkipSetPiece(qint64 uid) { m_bSkipSetPiece = true, m_uidSkipSetPiece = uid; }
  // The uid is written in both cases; it is -1 when no pass is noted, so the returned flag should
  // be checked first.
  bool GetSkipSetPiece(qint64& uid) const { return uid = m_uidSkipSetPiece, m_bSkipSetPiece; }
  // RemoteRoom calls this on a server move, so a noted pass lasts until the next move.
  void ClearSkipSetPiece() { m_bSkipSetPiece = false, m_uidSkipSetPiece = -1; }

 protected:
  // Gives 0 for a record that has no current line.
  static int LineLength(const ChessData& record);
  static void ResetRecord(ChessData& record, const GameRule& rule);  // a fresh record for the rule
  // Marks the try as begun; the record must be prepared before, since this touches status and
  // display only.
  void EnterTry(int startRound);
  // Keeps the start of an explicit try from lying after the round on view; it never raises it.
  void LowerStartRound(const ChessData& record);

  // Created together with the room, so the accessors dereference it without a null check.
  GamePtr _game = std::make_shared<::Game>();
  ChessData _chessData;
  // Refilled by cloning _chessData when a try starts from navigation.
  ChessData _trychessData;
  BoardOpStatus _boardOpStatus;
  ChessboardPanelData _chessboardPanelData;
  CalcSteps _calcStep = CalcSteps::CalcStep_NotYet;
  // Goes back to SC_NONE with each reset of the game data.
  StoneColor _overtimeSide = StoneColor::SC_NONE;
  int _no = 0;
  // Not touched by Reset, so the limit carries over to the next game in the same room.
  int _maxHands = 0;
  bool _isPutStone = false;
  bool m_bSkipSetPiece = false;
  qint64 m_uidSkipSetPiece = -1;
};
