/*
 * Resets a game's rules, reads them from a protocol message and works out black's lead by area. A
 * message without one of its three required fields gives no rule, so the result must be tested
 * before use.
 */
#include "board/rooms/game_rule.h"

#include "protocol/transit/messages/transit.pb.h"

void GameRule::reset() {
  // Every value starts from its default here, so one that is added later is reset as well unless
  // it is copied below.
  GameRule fresh;
  fresh.GameType_ = GameType_;
  fresh.InviteType_ = InviteType_;
  fresh.SceneType_ = SceneType_;
  fresh.forcePoint_ = forcePoint_;
  *this = fresh;
}

void GameRule::resetChessbook() {
  handicap_ = komi_ = 0;
  chineseRule_ = false;
}

bool GameRule::IsGameOrLive() const {
  switch (GameType_) {
    case ::GameType::GT_PROMOTION:
    case ::GameType::GT_FRIENDLY:
    case ::GameType::GT_MATCH:
    case ::GameType::GT_LIVE:
    case ::GameType::GT_AI:
      return true;
    default:
      return false;
  }
}

double GameRule::BlackLead(double blackStones) const {
  // On 19x19 half is 180.5. With 185 stones, a komi of 375 and no handicap black leads by 0.75. A
  // handicap of 1 costs nothing, one of 4 costs 2.
  const double half = boardSize_ * boardSize_ / 2.0, handicap = handicap_ > 1 ? handicap_ / 2.0 : 0;
  return blackStones - half - GetFloatKomi() - handicap;
}

std::optional<GameRule> GameRule::TransProtoGameRuleToLFGameRule(const proto::GameRule& record) {
  if (!record.has_boardsize() || !record.has_player_assign() || !record.has_game_type()) return std::nullopt;
  GameRule rule;
  rule.setBoardSize(record.boardsize());
  rule.setPlayerAssign(static_cast<StoneColor>(record.player_assign()));
  rule.SetGameType(static_cast<::GameType>(record.game_type()));
  rule.setHandicap(record.handicap());
  // Both zeros must be present in the message; an absent field is not taken for an even game.
  const bool even =
      record.has_handicap() && record.handicap() == 0 && record.has_komi() && record.komi() == 0;
  rule.setKomi(even ? 650 : record.komi());
  rule.setTotalTime(record.total_time());
  rule.setCountdownTime(record.countdown_time());
  rule.setCountdownCount(record.countdown_count());
  rule.setChineseRule(record.chinese_rule());
  rule.setAllowRetract(record.allow_retract());
  rule.SetAllowJudgeSituation(record.allow_judge_situation());
  rule.setBetamount(record.bet_amount());
  rule.setAutoGuessFirst(record.auto_guess_first());
  rule.setAllowDraw(record.allow_draw());
  rule.setAiLevel(record.ailevel());
  return rule;
}
