/*
 * Holds what is known of a game apart from its moves: who takes part, under which rule, how far it
 * has come, how it ended and what may still be asked for. Grade packs a section and a number into
 * one int, which makes grades comparable. Game tells a person's role by comparing an id with its
 * records and the operator's id. Set the rule before ResetPlayerData(), which takes limits from
 * it. The shorter GetResult() needs both an ended or replay status and a winner, so setting one of
 * them isn't enough.
 */
#pragma once

#include "board/rooms/game_rule.h"
#include "game/messages/game_players.pb.h"
#include "state/game_time_data.h"

// Only pointers to it are used here, so the declaration is enough.
struct User;
using GameUserInfoPtr = std::shared_ptr<proto::game::GameUserInfo>;

// The order matters: IsInGame() takes GS_LAYOUT to GS_BEFORE_END as a range of numbers.
enum class GameStatus : int {
  GS_UNKNOW = 0,
  GS_PREPARE = 1,
  GS_LAYOUT = 2,
  GS_MIDGAME = 3,
  GS_BEFORE_END = 4,
  GS_END = 5,
  GS_REPLAY = 6,
};
enum class GradeSection : int { GS_UNGRADED = 0, GS_K = 1, GS_D = 2, GS_P = 3 };
// Kyu 25 to 1 are -7 to 17, amateur dan 18 to 35, professional dan 100 to 117.
enum class GradeLevel : int {
  // clang-format off
  UNGRADED = -8,
  // Codes rise with strength and run on without a gap into the dan grades: K18 is 0, K1 is 17, D1
  // is 18.
  K25 = -7, K24, K23, K22, K21, K20, K19, K18, K17, K16, K15, K14, K13,
  K12, K11, K10, K9, K8, K7, K6, K5, K4, K3, K2, K1,
  // The first and last codes of this row and the next are repeated in the section table of
  // game.cpp; change both together.
  D1 = 18, D2, D3, D4, D5, D6, D7, D8, D9, _D10, _D11, _D12, _D13, _D14, _D15, _D16, _D17, _D18,
  P1 = 100, P2, P3, P4, P5, P6, P7, P8, P9, _P10, _P11, _P12, _P13, _P14, _P15, _P16, _P17, _P18,
  // clang-format on
};

// Converts from and to int implicitly, so comparing two grades compares their codes, and the
// stronger one is greater.
class Grade {
 public:
  Grade() = default;
  Grade(int code) : _grade(code) {}
  Grade(GradeSection section, int value) { SetGrade(section, value); }
  operator int() const { return _grade; }

  void SetGrade(GradeSection section, int value);  // a value outside the section becomes its nearest grade
  GradeSection GetSection() const;
  int GetValue() const;  // the number of kyu or dan; 0 ungraded
  int GetValue2() const { return GetValue(); }
  void GetValues(GradeSection& section, int& value, int& code) const {
    section = GetSection(), value = GetValue(), code = _grade;
  }
  // Positive when this grade is the stronger. Across sections the size is no count of steps: P1
  // against D9 gives 100 - 26 = 74.
  int CompareGrades(const Grade& other) const { return _grade - other._grade; }

 private:
  // 0 is the code of K18, so a default Grade counts as graded; UNGRADED is -8 and has to be set.
  int _grade = 0;
};

// The mover's clock as it comes with a move.
struct GameTimer {
  int TimeLeft = 0;
  int CountdownLeft = 0;
  int CountdownCount = 0;
};

struct clientconstants {
  static constexpr int MAX_ROOM_NUM = 10;
  static constexpr int MAX_ROOM_NORMAL_USER = 4;
  static constexpr int MAX_ROOM_MEMBER_GOLD = 5;
  static constexpr int MAX_ROOM_MEMBER_WHITE_GOLD = 6;
  static constexpr int BET_AMOUNT_HARD_LIMIT = 10000000;
  static constexpr int MAX_GIVE_MONEY_PER = 10000000;
  // The limits per game are what a new or reset Game starts with. ResetPlayerData() then takes
  // draws and retractions from the rule, and only the skips from here.
  static constexpr int MAX_DRAW_PER_GAME = 10;
  static constexpr int MAX_SKIP_PER_GAME = 3;
  static constexpr int MAX_RETRACT_PER_GAME = 3;
  static constexpr int NEWBIE_GAMES = 5;
  static constexpr int LIMIT_CHAT_SECOND = 10;
  static constexpr int LIMIT_CHAT_TIMES = 3;
  static constexpr int LIMIT_BRANCH_SECOND = 45;
  static constexpr int LIMIT_BRANCH_TIMES = 3;
  static constexpr int MAX_EXPRESSION_COUNT = 3;
  static constexpr int MAX_NAV_CLIENT_COUNT = 3;
};

// The header of a game or record: names, rule, status, players, clocks, result, and what the players may
// still ask for. The players' records are never missing, but their fields may be.
class Game : public CloneObject<Game> {
 public:
  QString _gameName;
  QString _dateTime;
  QString _gameCode;  // the record's id
  qint64 createtime = 0;
  // The setters and the lookups by id use the player records without a null test, so code that
  // assigns them directly must not store null.
  GameUserInfoPtr _blackPlayer = std::make_shared<proto::game::GameUserInfo>();
  GameUserInfoPtr _whitePlayer = std::make_shared<proto::game::GameUserInfo>();
  GameUserInfoPtr _explainer = std::make_shared<proto::game::GameUserInfo>();
  GameTimeData gameTimeData;
  qint64 _operatorId = 0;
  // Not the previous status: SetStatus() writes it only on GS_END, so the end is still on record
  // when the status moves on, for instance to GS_REPLAY.
  GameStatus _lastStatus = GameStatus::GS_UNKNOW;
  bool isYiziqianjin = false;
  int _gameMode = 0;
  StoneColor Stone = StoneColor::SC_BLACK;  // first to move when written as a problem

  void Reset();  // a fresh game; players, clocks and operator stay

  GameRule& rule() { return _rule; }
  const GameRule& rule() const { return _rule; }
  void setRule(const GameRule& rule) { _rule = rule; }
  qint64 GetGameNo() const { return _gameNo; }
  void SetGameNo(qint64 number) { _gameNo = number; }
  GameStatus GetStatus() const { return _status; }
  void SetStatus(GameStatus status);
  bool IsInGame() const { return _status >= GameStatus::GS_LAYOUT && _status <= GameStatus::GS_BEFORE_END; }
  bool IsGameEnd() const { return _status == GameStatus::GS_END; }  // it is decided
  bool IsGameUnknown() const { return _status == GameStatus::GS_UNKNOW; }

  bool isPlayer(qint64 id) const { return GetPlayerColor(id) != StoneColor::SC_NONE; }
  bool isViewer(qint64 id) const { return !isPlayer(id) && !IsExplainer(id) && !isOperator(id); }
  bool isOperator(qint64 id) const { return id == _operatorId; }
  bool IsExplainer(qint64 id) const;
  StoneColor GetPlayerColor(qint64 id) const;
  GameUserInfoPtr GetOpposite(qint64 id) const;  // none when id doesn't play
  // Also -1 when the opponent's record has no uid.
  qint64 GetOppositeId(qint64 id) const;         // -1 then
  const GameUserInfoPtr& GetBlackPlayer() const { return _blackPlayer; }
  const GameUserInfoPtr& GetWhitePlayer() const { return _whitePlayer; }
  const GameUserInfoPtr& GetExplainer() const { return _explainer; }
  // Nothing given: the player stays and only gets the colour.
  void SetBlackPlayer(const User* user) { SetPlayer(_blackPlayer, FromUser(user), 1); }
  // A null user becomes a null record on the way to SetPlayer(), which is how the present player
  // stays.
  void SetWhitePlayer(const User* user) { SetPlayer(_whitePlayer, FromUser(user), 2); }
  // The record is shared, not copied, so the colour is written into the caller's object. One
  // record given for both sides would show the colour set last on both.
  void SetBlackPlayer(const GameUserInfoPtr& record) { SetPlayer(_blackPlayer, record, 1); }
  void SetWhitePlayer(const GameUserInfoPtr& record) { SetPlayer(_whitePlayer, record, 2); }
  // Unlike the players, the explainer gets no colour, and null changes nothing.
  void SetExplainer(const GameUserInfoPtr& record) {
    if (record) _explainer = record;
  }
  void ResetPlayerData(quint64 tickCount);

  // The margin is in 1/100 point, the reason one of KOBAChess::ENGameEndReason.
  StoneColor Winner() const { return _winner; }
  int WonPoints() const { return _wonPoints; }
  int WinReason() const { return _winReason; }
  // Leaves the reason and the description as they were, and so does ResetResult(), which goes
  // through here.
  void SetResult(StoneColor winner, int points) { _winner = winner, _wonPoints = points; }
  void SetResult(StoneColor winner, int points, int reason, const QString& desc);
  void ResetResult() { SetResult(StoneColor::SC_INVALID, 0); }
  // Writes all four whatever the status is, so the winner may come out as SC_INVALID.
  void GetResult(StoneColor& winner, int& points, int& reason, QString& desc) const;
  bool GetResult(StoneColor& winner, int& points) const;  // false, nothing written: no result yet
  bool IsChinaShuZiEnd() const;                           // ended by counting

  int GetDrawRemaining() const { return _drawRemaining; }
  void SetDrawRemaining(int count) { _drawRemaining = count; }
  int GetSkipRemaining() const { return _skipRemaining; }
  void SetSkipRemaining(int count) { _skipRemaining = count; }
  int GetRetractRemaining() const { return _retractRemaining; }
  void SetRetractRemaining(int count) { _retractRemaining = count; }
  bool GetContineStatus() const { return _continueStatus; }
  void SetContineStatus(bool may) { _continueStatus = may; }
  bool GetDrawStatus() const { return _drawStatus; }
  void SetDrawStatus(bool may) { _drawStatus = may; }
  bool GetCountStatus() const { return _countStatus; }
  void SetCountStatus(bool may) { _countStatus = may; }
  void SetAllContineStatus(bool may) { _continueStatus = _drawStatus = _countStatus = may; }

  static float GetKomi(float handicap, ChessRule chessRule);  // in points
  // Passes on the rule's komi in hundredths, the unit the static version divides by 100.
  QString GetKomiTip() const { return GetKomiTip(_rule.komi(), _rule.chessRule()); }
  static QString GetKomiTip(int komi, ChessRule chessRule);

  void CopyParts(CloneContext& copy);

 private:
  static GameUserInfoPtr FromUser(const User* user);
  // Takes the member pointer by reference, so that a given record can replace the one held.
  static void SetPlayer(GameUserInfoPtr& player, const GameUserInfoPtr& record, int color);

  GameRule _rule;
  GameStatus _status = GameStatus::GS_UNKNOW;
  qint64 _gameNo = 0;
  quint64 _lastUpdateTime = 0;
  // SC_INVALID marks that there is no result yet, and the shorter GetResult() tests for it. A
  // margin of 0 doesn't say so.
  StoneColor _winner = StoneColor::SC_INVALID;
  int _wonPoints = 0;
  int _winReason = 0;
  QString _resultDesc;
  int _drawRemaining = clientconstants::MAX_DRAW_PER_GAME;
  int _skipRemaining = clientconstants::MAX_SKIP_PER_GAME;
  int _retractRemaining = clientconstants::MAX_RETRACT_PER_GAME;
  // These tell whether something may be asked for, apart from how often, which the counts above
  // hold. Reset() brings all three back to true.
  bool _continueStatus = true;
  bool _drawStatus = true;
  bool _countStatus = true;
};
using GamePtr = std::shared_ptr<Game>;
