/*
 * Carries out the shared room work: routing server stones to the right record, opening a try on a
 * copy of the game, and emptying the room for a new game. A try clones the main record while the
 * user is navigating, may then switch to a variation, and ends in EnterTry, which sets the start
 * round, the operation type and the round display together.
 */
#include "board/rooms/room.h"

void BoardOpStatus::setExplainTypeIndex(int index) {
  using enum BoardOpTypes;
  // Index 0 gives operation 2, and the clamp keeps odd input in range: -5 becomes 1 and 20 becomes
  // 9.
  _opType = static_cast<BoardOpTypes>(std::clamp(index + 2, 1, 9));
  const bool white = _opType == BOT_WHITE_FIRST || _opType == BOT_ALL_WHITE;
  const bool black = _opType == BOT_BLACK_FIRST || _opType == BOT_ALL_BLACK;
  // Operations other than the four colour ones leave no stone colour set.
  _currStone = white ? StoneColor::SC_WHITE : black ? StoneColor::SC_BLACK : StoneColor::SC_NONE;
}

ReferencePointType BoardOpStatus::getExplainRefPoint() const {
  switch (_opType) {
    case BoardOpTypes::BOT_RP_ALPHABET:
      return ReferencePointType::RPT_ALPHABET;
    case BoardOpTypes::BOT_RP_NUMBER:
      return ReferencePointType::RPT_NUMBER;
    case BoardOpTypes::BOT_RP_TRIANGLE:
      return ReferencePointType::RPT_TRIANGLE;
    case BoardOpTypes::BOT_RP_CIRCLE:
      return ReferencePointType::RPT_CIRCLE;
    default:
      return ReferencePointType::RPT_NONE;
  }
}

bool Room::isErrorSetPutType(SetPutType type) {
  switch (type) {
    case SetPutType::SPT_INVALID:
    case SetPutType::SPT_INVALID_SKIP_ROUND:
    case SetPutType::SPT_INVALID_RETRACT:
    case SetPutType::SPT_INVALID_APPLY_CALC:
      return true;
    // Every other value counts as permission, so a new kind of refusal has to be added to the
    // cases above.
    default:
      return false;
  }
}

PutStoneResult Room::PutStoneRemote(int x, int y, StoneColor color, int& taken, bool fromSource,
                                    int cutToRound) {
  // The lookup is virtual, so a subclass can send source moves to another record without
  // overriding this method.
  return GetChessDataRemote(fromSource).PutStoneRemote(x, y, color, taken, cutToRound);
}

PutStoneResult Room::PutSequenceRemote(const Vector<int>& pieces, StoneColor color, int& taken,
                                       bool fromSource, int cutToRound) {
  return GetChessDataRemote(fromSource).PutSequenceRemote(pieces, color, taken, cutToRound);
}

void Room::EnterTry(int startRound) {
  _boardOpStatus._startRound = startRound;
  _boardOpStatus._opType = BoardOpTypes::BOT_TRY;
  _chessboardPanelData.SetShowRound(SHOW_ROUND_TYPE::ALL_ROUND, startRound);
}

void Room::StartTry(TryType trytype, int startIndex, int branchIndex) {
  if (_boardOpStatus.isNaving()) {
    _boardOpStatus._startRound = startIndex;
    // The clone is taken just when navigating; a try already running keeps its copy and its start
    // round.
    _chessData.Clone(_trychessData, startIndex);
    if (SetPieceBranch* line = _trychessData.setPieceData().GetCurrBranch()) line->_branchRound = startIndex;
  }
  if (trytype != TryType::None) {
    const int kind = trytype == TryType::Comment ? BRANCH_COMMENT : BRANCH_CHAT;
    // When the variation can't be opened, the method leaves before EnterTry and the operation type
    // stays unchanged.
    if (!_trychessData.SwitchToBranch(startIndex, branchIndex, kind)) return;
  }
  EnterTry(_boardOpStatus._startRound);
}

void Room::StartTry(const SetPieceBranch& source, int branchType) {
  // The tree gets a clone, so later play in the try doesn't alter the caller's branch.
  const SetPieceBranchPtr branch = source.Clone();
  const int round = branch->_branchRound;
  SetPieceData& tree = _trychessData.setPieceData();
  if (_boardOpStatus.isNaving()) {
    _boardOpStatus._startRound = round;
    _chessData.Clone(_trychessData, round);
  }
  if (branchType == 3) {
    _trychessData.GotoRound(round, -1);
    _trychessData.MergedToMainBranch(*branch);
    EnterTry(round);
    return;
  }
  if (branchType == BRANCH_COMMENT || branchType == 4) {
    if (!_trychessData.SwitchToBranch(round, branch->_branchIndex, BRANCH_COMMENT)) return;
  } else {
    if (!_trychessData.AddBranch(round, branch, branchType, 0)) return;
    // The new variation is the last one of its round, whatever index it had where it came from.
    int index = 0;
    while (tree.GetBranch(round, index + 1, branchType)) ++index;
    // With variations 0, 1 and 2 at this round, the loop stops at 2 because nothing is found at 3.
    if (!_trychessData.SwitchToBranch(round, index, branchType)) return;
  }
  EnterTry(tree.BranchFirstRound());
}

int Room::LineLength(const ChessData& record) {
  const SetPieceBranch* line = record.setPieceData().GetCurrBranch();
  return line ? line->size() : 0;
}

void Room::ResetRecord(ChessData& record, const GameRule& rule) {
  // The opening stones are appended to a new list, which stays empty when the rule has none.
  auto setup = std::make_shared<SetPieces>();
  if (rule.initPieces()) setup->append(*rule.initPieces());
  if (rule.chessRule() == ChessRule::UNKOWN) {
    record.preFromProto(rule.boardSize(), rule.handicap(), setup, rule.komi(), rule.chineseRule());
  } else {
    record.preFromProto(rule.boardSize(), rule.handicap(), setup, rule.komi(), rule.chessRule());
  }
  record.postFromProto(0);
}

void Room::LowerStartRound(const ChessData& record) {
  const int shown = record.setPieceData().GetLastViewRound();
  // During an explicit try from round 50, showing round 47 moves the start to 47, while showing 52
  // changes nothing.
  if (!_boardOpStatus._isExplicitTrying || shown >= _boardOpStatus._startRound) return;
  _boardOpStatus._startRound = shown;
  _chessboardPanelData.SetShowRound(shown);
}

void Room::Reset() {
  _no = 0;
  _isPutStone = false;
  _calcStep = CalcSteps::CalcStep_NotYet;
  IsRoomClosed = false;
  // This call is virtual, so a subclass's own clearing runs here too.
  ResetGameData();
}

void Room::ResetGameData() {
  _game->Reset();
  // The record is built after the game's reset because it reads the rule from the game.
  ResetRecord(_chessData, _game->rule());
  _chessboardPanelData.ResetShowRound();
  _overtimeSide = StoneColor::SC_NONE;
}
