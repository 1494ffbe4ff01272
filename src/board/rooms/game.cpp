/*
 * Converts between grade codes and section plus number, finds which side an id plays, and keeps a
 * game's players, limits and result. The grade methods work from one table, which also gives the
 * bounds. An opponent is found through GetPlayerColor(), and the player setters meet in
 * SetPlayer(), which keeps the present record when none is given. The komi amounts and texts
 * depend on their arguments alone.
 */
#include "board/rooms/game.h"
#include "engine/literals.h"

#include "foundation/display/ui_helper.h"
#include "game/messages/kobachess.pb.h"
#include "state/user.h"

namespace {

struct Section {
  GradeSection section;
  int first, last;  // grade codes
  // As step is 1 or -1, the way back is (code - base) * step: 3 kyu is 18 - 3 = 15, and (15 - 18)
  // * -1 = 3.
  int base, step;   // code = base + step * value
};
constexpr Section kSections[] = {
    {GradeSection::GS_K, 0, 17, 18, -1},
    {GradeSection::GS_D, 18, 35, 17, 1},
    {GradeSection::GS_P, 100, 117, 99, 1},
};
// None for UNGRADED and for codes between the sections, such as 50.
const Section* SectionOf(int code) {
  for (const Section& s : kSections)
    if (code >= s.first && code <= s.last) return &s;
  return nullptr;
}

// An unset uid reads as a default value that might equal id, so it is ruled out first.
bool Is(const GameUserInfoPtr& player, qint64 id) {
  return player->has_uid() && player->uid() == id;
}

}  // namespace

void Grade::SetGrade(GradeSection section, int value) {
  // Remains for a section that isn't in the table. Otherwise the code is held within the section:
  // 20 dan gives 37, which becomes 35.
  _grade = static_cast<int>(GradeLevel::UNGRADED);
  for (const Section& s : kSections)
    if (s.section == section) _grade = std::clamp(s.base + s.step * value, s.first, s.last);
}

GradeSection Grade::GetSection() const {
  const Section* s = SectionOf(_grade);
  return s ? s->section : GradeSection::GS_UNGRADED;
}

int Grade::GetValue() const {
  const Section* s = SectionOf(_grade);
  return s ? (_grade - s->base) * s->step : 0;
}

void Game::Reset() {
  // What isn't carried over falls back to its member default, so a new field that must outlive a
  // reset needs a line here.
  Game fresh;
  fresh._blackPlayer = _blackPlayer;
  fresh._whitePlayer = _whitePlayer;
  fresh._explainer = _explainer;
  fresh.gameTimeData = gameTimeData;
  fresh._operatorId = _operatorId;
  fresh.isYiziqianjin = isYiziqianjin;
  fresh._gameMode = _gameMode;
  // The rule is carried over after its own reset(), so it keeps whatever that leaves in place.
  _rule.reset();
  fresh._rule = _rule;
  *this = std::move(fresh);
}

void Game::CopyParts(CloneContext& copy) {
  // Plain assignment of a Game shares the player records through their pointers, so a clone hands
  // them to the context. A new shared member belongs here too.
  copy(_rule);
  copy(_blackPlayer);
  copy(_whitePlayer);
  copy(_explainer);
}

void Game::SetStatus(GameStatus status) {
  _status = status;
  if (status == GameStatus::GS_END) _lastStatus = status;
}

bool Game::IsExplainer(qint64 id) const {
  return Is(_explainer, id);
}

StoneColor Game::GetPlayerColor(qint64 id) const {
  // Black is tested first, so an id on both sides counts as black.
  if (Is(_blackPlayer, id)) return StoneColor::SC_BLACK;
  return Is(_whitePlayer, id) ? StoneColor::SC_WHITE : StoneColor::SC_NONE;
}

GameUserInfoPtr Game::GetOpposite(qint64 id) const {
  const StoneColor color = GetPlayerColor(id);
  if (color == StoneColor::SC_NONE) return nullptr;
  return color == StoneColor::SC_BLACK ? _whitePlayer : _blackPlayer;
}

qint64 Game::GetOppositeId(qint64 id) const {
  const GameUserInfoPtr other = GetOpposite(id);
  return other && other->has_uid() ? other->uid() : -1;
}

GameUserInfoPtr Game::FromUser(const User* user) {
  if (!user) return nullptr;
  auto record = std::make_shared<proto::game::GameUserInfo>();
  record->set_uid(user->uid);
  record->set_ai(user->ai);
  record->set_grade(user->grade_old);
  record->set_avatar(user->avatarid);
  record->set_avatar_md5(std::to_string(user->avatar_md5));
  record->set_quillo6(user->qu6);
  record->set_nickname(user->nickName.toStdString());
  record->set_occupation(user->occupation);
  return record;
}

void Game::SetPlayer(GameUserInfoPtr& player, const GameUserInfoPtr& record, int color) {
  if (record) player = record;
  player->set_stone_color(color);
}

void Game::ResetPlayerData(quint64 tickCount) {
  _lastUpdateTime = tickCount;
  _drawRemaining = _rule.allowDrawCount();
  _skipRemaining = clientconstants::MAX_SKIP_PER_GAME;
  _retractRemaining = _rule.allowRetractCount();
}

void Game::SetResult(StoneColor winner, int points, int reason, const QString& desc) {
  SetResult(winner, points);
  _winReason = reason;
  _resultDesc = desc;
}

void Game::GetResult(StoneColor& winner, int& points, int& reason, QString& desc) const {
  winner = _winner;
  points = _wonPoints;
  reason = _winReason;
  desc = _resultDesc;
}

bool Game::GetResult(StoneColor& winner, int& points) const {
  const bool over = _status == GameStatus::GS_END || _status == GameStatus::GS_REPLAY;
  if (!over || _winner == StoneColor::SC_INVALID) return false;
  winner = _winner;
  points = _wonPoints;
  return true;
}

bool Game::IsChinaShuZiEnd() const {
  constexpr int kCounted[] = {KOBAChess::EER_CALCULATE_END, KOBAChess::EER_FORCE_CALCULATE,
                              KOBAChess::EER_ADMIN_JUDGE,   KOBAChess::EER_SKIP_FORCE_CALCULATE,
                              KOBAChess::EER_AI_JUDGE,      KOBAChess::EER_CHIZI_FORCE};
  const bool counted = std::find(std::begin(kCounted), std::end(kCounted), _winReason) != std::end(kCounted);
  // Only GS_END will do: the same result in a replay gives false, and so does a margin of 0.
  return IsGameEnd() && _wonPoints > 0 && counted;
}

float Game::GetKomi(float handicap, ChessRule chessRule) {
  if (chessRule == ChessRule::JAPAN) return handicap == 0 ? 6.5f : 0;
  if (chessRule != ChessRule::CHINA) return 0;
  // No handicap gives 3.75, a handicap of 4 gives 2, and a handicap of 1 gives nothing.
  return handicap == 0 ? 3.75f : handicap > 1 ? handicap * 0.5f : 0;
}

QString Game::GetKomiTip(int komi, ChessRule chessRule) {
  const bool chinese = chessRule == ChessRule::CHINA;
  // A rule that is neither Chinese nor Japanese gets the text for no komi whatever the amount.
  // Otherwise hundredths are turned into units: 650 under the Japanese rule reads 黑贴6.5目.
  if (komi == 0 || (!chinese && chessRule != ChessRule::JAPAN)) return chinese ? u"无贴子"_s : u"无贴目"_s;
  if (chinese) return u"黑贴"_s + UIHelper::GetChineseKomi(komi / 100.0);
  return u"黑贴%1目"_s.arg(komi / 100.0);
}
