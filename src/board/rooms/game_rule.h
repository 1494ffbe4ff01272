#pragma once

#include <optional>

#include "board/model/set_piece.h"

namespace proto {
class GameRule;
}

enum class GameType : int {
  GT_UNKNOWN = 0,
  GT_PROMOTION = 1,
  GT_FRIENDLY = 2,
  GT_MATCH = 3,
  GT_LIVE = 4,
  GT_EXPLAIN = 5,
  GT_TOURNAMENT = 6,
  GT_AI = 7,
  GT_RECORDCHESS = 8,
};
enum class InviteType : int { IT_UNKNOWN = 0, IT_AUTO = 1, IT_MANUAL = 2 };
enum class SceneType : int {
  GT_NONE = 0,
  GT_GO_NORMAL = 1,
  GT_GO_TOURNAMENT = 2,
  GT_GO_ORG_MATCH = 3,
  GT_GO_MINE = 4,
};
enum class AdditionalRuleType : int {
  EN_ADDI_BASIC = 0,
  EN_ADDI_ONE_PIECE_1000_GOLD = 1,
  EN_ADDI_CHIZI = 2,
  EN_ADDI_FLY_CUTTER = 3,
  EN_ADDI_MINE = 4,
};

// One value of the rule set: rule.komi(), rule.setKomi(650).
#define GAME_RULE_VALUE(type, name, setter, value) \
 public:                                           \
  type name() const {                              \
    return name##_;                                \
  }                                                \
  void setter(type v) {                            \
    name##_ = std::move(v);                        \
  }                                                \
                                                   \
 private:                                          \
  type name##_ = value;

// What a game is played by. Times are in seconds; komi is in 1/100 point, under the Chinese rule in 1/100
// stone, which is worth two points.
class GameRule {
  GAME_RULE_VALUE(::GameType, GameType, SetGameType, ::GameType::GT_UNKNOWN)
  GAME_RULE_VALUE(::InviteType, InviteType, SetInviteType, ::InviteType::IT_UNKNOWN)
  GAME_RULE_VALUE(::SceneType, SceneType, SetSceneType, ::SceneType::GT_NONE)
  GAME_RULE_VALUE(int, boardSize, setBoardSize, BS_19)
  GAME_RULE_VALUE(int, handicap, setHandicap, 0)
  GAME_RULE_VALUE(SetPiecesPtr, initPieces, setInitPieces, std::make_shared<SetPieces>())
  GAME_RULE_VALUE(int, komi, setKomi, 0)
  GAME_RULE_VALUE(StoneColor, playerAssign, setPlayerAssign, StoneColor::SC_NONE)
  GAME_RULE_VALUE(int, totalTime, setTotalTime, 0)
  GAME_RULE_VALUE(int, countdownTime, setCountdownTime, 0)
  GAME_RULE_VALUE(int, countdownCount, setCountdownCount, 0)
  GAME_RULE_VALUE(bool, chineseRule, setChineseRule, false)
  GAME_RULE_VALUE(ChessRule, chessRule, setChessRule, ChessRule::UNKOWN)
  GAME_RULE_VALUE(bool, allowRetract, setAllowRetract, false)
  GAME_RULE_VALUE(int, allowRetractCount, setAllowRetractCount, 0)
  GAME_RULE_VALUE(int, allowDrawCount, setAllowDrawCount, 0)
  GAME_RULE_VALUE(bool, allowJudgeSituation, SetAllowJudgeSituation, false)
  GAME_RULE_VALUE(int, invalidRound, setInvalidRound, 10)  // games with fewer moves don't count
  GAME_RULE_VALUE(int, betAmount, setBetamount, 0)
  GAME_RULE_VALUE(bool, autoGuessFirst, setAutoGuessFirst, true)
  GAME_RULE_VALUE(bool, allowDraw, setAllowDraw, true)
  GAME_RULE_VALUE(int, aiLevel, setAiLevel, 0)
  GAME_RULE_VALUE(int, aiGameTag, setAiGameTag, 0)
  GAME_RULE_VALUE(AdditionalRuleType, AdditionRuleType, SetAdditionRuleType,
                  AdditionalRuleType::EN_ADDI_BASIC)
  GAME_RULE_VALUE(int, forcePoint, setForcePoint, 0)  // from this move on counting may be forced

 public:
  void reset();  // all but the kind of game, of invitation and of scene, and the force point
  void resetChessbook();
  float GetFloatKomi() const { return komi_ / 100.0f; }
  // Under the Chinese rule, in stones: black needs half of the board, the komi and half of his handicap.
  double BlackLead(double blackStones) const;
  bool IsChinaRule() const { return chessRule_ == ChessRule::CHINA; }
  bool IsJapanRule() const { return chessRule_ == ChessRule::JAPAN; }
  bool IsChiZiRule() const { return chessRule_ == ChessRule::CHIZI; }
  bool IsPromotion() const { return GameType_ == ::GameType::GT_PROMOTION; }
  bool IsGameOrLive() const;

  // None when the record lacks the board size, the colours or the kind of game.
  static std::optional<GameRule> TransProtoGameRuleToLFGameRule(const proto::GameRule& record);

  void CopyParts(CloneContext& copy) { copy(initPieces_); }
};
#undef GAME_RULE_VALUE
