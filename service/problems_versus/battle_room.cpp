/*
 * Runs a race on two inputs: Advance passes time to the clocks, and the players' requests report
 * answers, play cards or leave. Either way an answer goes through Settle, which appends it to the
 * seat's answers; their number is the index of the current problem, so this also moves the seat
 * on, and Pose starts the next clock. Once no seat is busy, Finish fixes the ranks, pays the
 * players and starts the wait that ends in a new Deal or in Close. Methods that take a uid need
 * one that has a seat.
 */
#include "service/problems_versus/battle_room.h"

#include <QDateTime>
#include <QRandomGenerator>

#include <algorithm>

#include "net/messages/error.pb.h"
#include "service/problems/problem_library.h"

namespace {

// In seconds. With kMistakeDelay added, a wrong answer pauses the seat for 3.6.
constexpr int kRestAfterMistake = 3;
// A client shows its verdict for at least a second, that on a mistake a moment late; a card takes a second to
// bring its problem. None of that is thinking time.
constexpr double kVerdictSeconds = 1, kMistakeDelay = 0.6, kCardSeconds = 1;
constexpr double kResultSeconds = 4;     // until the clients' end panel is there
constexpr double kEndPanelSeconds = 35;  // both, with the panel's countdown
// The time of the house and of those who have gone runs faster when somebody waits for them.
constexpr double kHurry = 8;
constexpr double kTimeToReturn = 15;
constexpr int kCoinsPerAnswer = 200, kCoinsForWinning = 2000;

double RaceChance() {
  return QRandomGenerator::global()->generateDouble();
}

// The grade of problems for a level, or for players of that mean strength where the rule names none.
int GradeOfProblems(int level, int strength) {
  // The order matters: a level's place in this array, counted from 1, is its grade of problems.
  constexpr ldvs::AlgorithmType kLevels[ProblemSet::kGrades] = {
      ldvs::E_Algorithm_Rumen, ldvs::E_Algorithm_Chuji, ldvs::E_Algorithm_Jiwei, ldvs::E_Algorithm_Duanwei,
      ldvs::E_Algorithm_Gaoduan};
  const auto* named = std::ranges::find(kLevels, level);
  if (named != std::end(kLevels)) return 1 + static_cast<int>(named - kLevels);
  // A mean strength of 13 gives 2 + 2 = 4; the clamp keeps very weak and very strong players
  // within the grades there are.
  return std::clamp(2 + strength / 6, 1, ProblemSet::kGrades);
}

}  // namespace

// The house counts as absent from the start, so a person who has finished doesn't have to sit
// through its thinking at normal speed.
bool BattleRoom::Seat::IsAbsent() const {
  return house || away > kTimeToReturn;
}

int BattleRoom::Seat::Right() const {
  return static_cast<int>(std::ranges::count(answers, ldvs::E_ART_CORRECT));
}

BattleRoom::BattleRoom(Service& service, Setup setup) : service_(service), setup_(std::move(setup)) {
  key_.set_server_type(ConstCfg::SVR_TYPE_GAME_LDVS);
  key_.set_server_id(kServerId);
  key_.set_room_id(setup_.id);
  key_.set_create_time(QDateTime::currentSecsSinceEpoch());
  for (const auto* group : {&setup_.players, &setup_.house})
    for (const qint64 uid : *group) {
      Seat& seat = seats_.emplace_back();
      seat.uid = uid;
      seat.house = group == &setup_.house;
      seat.online = seat.house || service.IsOnline(uid);
    }
  // Deal hands the problems to the seats, so it has to come after they are filled.
  Deal();
}

// A closed room seats nobody, so a search by player passes over it even before it is erased.
bool BattleRoom::Seats(qint64 uid) const {
  return !IsClosed() && std::ranges::any_of(seats_, [&](const Seat& seat) {
    return seat.uid == uid && !seat.house && !seat.left;
  });
}

// Counts the house too, so one person with a house opponent makes two.
int BattleRoom::People() const {
  return static_cast<int>(std::ranges::count(seats_, false, &Seat::left));
}

// The uid must have a seat, since the search result is dereferenced as it is. Deal drops the seats
// of those who left, so their uids stop being valid here after a rematch.
BattleRoom::Seat& BattleRoom::SeatOf(qint64 uid) {
  return *std::ranges::find(seats_, uid, &Seat::uid);
}
const BattleRoom::Seat& BattleRoom::SeatOf(qint64 uid) const {
  return *std::ranges::find(seats_, uid, &Seat::uid);
}

// --- the problems ---

const Problem* BattleRoom::Draw(int grade, const std::vector<const Problem*>& except) const {
  std::vector<const Problem*> shelf;
  for (const Problem& problem : ProblemSet::All())
    if (problem.grade == grade && std::ranges::count(except, &problem) == 0) shelf.push_back(&problem);
  // The grade must have at least one problem outside of except, or there is nothing to pick from.
  return shelf[QRandomGenerator::global()->bounded(static_cast<int>(shelf.size()))];
}

// The first few are a grade easier, to warm up.
void BattleRoom::Deal() {
  int strength = 0;
  for (const qint64 uid : setup_.players) strength += service_.players().Find(uid)->grade;
  // The mean is over the persons in the setup, without the house, so there must be at least one.
  const int grade =
      GradeOfProblems(setup_.rule.algorithm(), strength / static_cast<int>(setup_.players.size()));
  const int count = setup_.rule.question_num();
  std::vector<const Problem*> problems;
  // With 10 questions, i < 3 makes the first three a grade easier, though not below 1. Passing the
  // list drawn so far as the exception keeps a problem from coming twice.
  for (int i = 0; i < count; ++i) problems.push_back(Draw(std::max(1, grade - (i < count / 3)), problems));

  std::erase_if(seats_, [](const Seat& seat) { return seat.left; });
  for (Seat& seat : seats_) {
    seat.problems = problems;
    seat.answers.clear();
    seat.cardsPlayed = {};
    seat.agrees = false;
    seat.timeUsed = seat.lastRightAt = 0;
    seat.rank = 1;
    // Needs the new problems and the emptied answers, because the house's thinking time depends on
    // the grade of the current problem.
    Pose(seat, 0, kVerdictSeconds);
  }
  state_ = ldvs::E_GS_PLAYING;
}

// Starts the full clock for the problem at Index(), so a new answer must be added, or an undone
// one removed, before the call. For grade 3 the house thinks (4 + 9) times a factor from 0.6 to
// 1.6, which is about 8 to 21 seconds. After the last problem there is no grade to look up, hence
// the check.
void BattleRoom::Pose(Seat& seat, int rest, double pause) {
  seat.rest = rest;
  seat.pause = pause;
  seat.timeLeft = setup_.rule.each_time_s();
  if (seat.house && seat.IsRacing())
    seat.thinks = (4 + 3 * seat.problems[seat.Index()]->grade) * (0.6 + RaceChance());
}

// After the last problem comes one without a text.
ldvs::QuestionInfo BattleRoom::QuestionOf(qint64 uid) const {
  const Seat& seat = SeatOf(uid);
  ldvs::QuestionInfo info;
  ldvs::Question* question = info.mutable_question();
  question->set_idx(0);
  info.mutable_question_time()->set_punish_time_ms(seat.rest * 1000);
  // The client's time includes the rest: 3 seconds of rest with 30 on the clock are sent as 33000
  // ms.
  info.mutable_question_time()->set_time_left_ms(qRound((seat.rest + seat.timeLeft) * 1000));
  if (!seat.IsRacing()) return info;
  const Problem& problem = *seat.problems[seat.Index()];
  question->set_idx(seat.Index());
  question->set_eid(problem.id);
  question->set_chessbook(problem.sgf);
  question->set_knowledge_desc(problem.place == Problem::Place::Corner ? "角上死活" : "边上死活");
  return info;
}

// --- the race ---

int BattleRoom::Enter(qint64 uid, ldvs::EnterRoomResponse& response) {
  // A race that waits after GoDown is running too, so its players come back through here.
  if (!IsRunning()) return proto::error::NEC_LDVS_NOT_IN_PLAYING_STATE;
  Seat& seat = SeatOf(uid);
  SetOnline(seat, true);
  response.set_game_status(state_);
  *response.mutable_question_info() = QuestionOf(uid);
  response.set_question_count(setup_.rule.question_num());
  *response.mutable_game_rule() = setup_.rule;
  response.set_match_type(setup_.matchType);
  *response.mutable_room_key() = key_;
  AddPlayers(response);
  AddCards(seat, response);
  return 0;
}

int BattleRoom::Report(qint64 uid, const ldvs::QuestionAnswerStatus& answer) {
  Seat& seat = SeatOf(uid);
  if (state_ != ldvs::E_GS_PLAYING || !seat.IsRacing()) return proto::error::NEC_LDVS_NOT_IN_PLAYING_STATE;
  // Index() has already moved on if the clock ran out first, so a late or repeated report is
  // refused instead of counting for the next problem.
  if (answer.idx() != seat.Index()) return proto::error::NEC_LDVS_EXERCISE_IDX_NOT_EQUAL;
  Settle(seat, answer.answer_result() == ldvs::E_ART_CORRECT ? ldvs::E_ART_CORRECT : ldvs::E_ART_WRONG);
  return 0;
}

// NoteAnswer needs the index of the problem just answered, so it comes before the push that moves
// the index. TellCards comes after Pose, since which cards are of use depends on the new rest and
// pause. Pose also runs after the last problem: its pause keeps the seat busy long enough to undo
// a final mistake.
void BattleRoom::Settle(Seat& seat, ldvs::AnswerResultType result) {
  if (!seat.house)
    ProblemLibrary(service_).NoteAnswer(seat.uid, seat.problems[seat.Index()]->id,
                                        result == ldvs::E_ART_CORRECT);
  seat.answers.push_back(result);
  if (result == ldvs::E_ART_CORRECT) seat.lastRightAt = seat.timeUsed;
  // A timeout costs no rest, just the usual second for the verdict.
  if (result == ldvs::E_ART_WRONG) {
    Pose(seat, kRestAfterMistake, kRestAfterMistake + kMistakeDelay);
  } else {
    Pose(seat, 0, kVerdictSeconds);
  }
  TellCards(seat);
  ldvs::PlayerAnswerNotify notify;
  *notify.mutable_player_status() = StatusOf(seat);
  *notify.mutable_room_key() = key_;
  TellAll(ldvs::LDVS_PLAYER_ANSWER_NOTIFY, notify);
  Rank();
}

int BattleRoom::PlayCard(qint64 uid, int kind, int index) {
  namespace skill = proto::game_skill;
  Seat& seat = SeatOf(uid);
  // The rest ends a little later for the client than here.
  const bool resting = seat.rest > 0 && seat.timeLeft > setup_.rule.each_time_s() - 1;
  // Index() is already one past the failed problem, hence the - 1. A rest above 0 means that the
  // last answer was wrong, as each other call of Pose sets it to 0, so the pop_back below can't
  // take away a right one.
  const bool undoesMistake = kind == skill::EST_FengHuangNiePan && resting && index == seat.Index() - 1;
  if (state_ != ldvs::E_GS_PLAYING) return proto::error::NEC_LDVS_NOT_IN_PLAYING_STATE;
  if (!undoesMistake && (!seat.IsRacing() || index != seat.Index()))
    return proto::error::NEC_LDVS_EXERCISE_IDX_NOT_EQUAL;
  // Change spends the card, so it stands behind all the other checks and a refused card costs
  // nothing. The kind must lie between 1 and kKinds, the slots of cardsPlayed that are in use.
  if (seat.cardsPlayed[kind] == SkillCards::kUsesPerBattle ||
      !SkillCards(service_).Change(uid, kind, -1, skill::EASR_LDVS_USE))
    return proto::error::NEC_LDVS_ANSWER_CARD_NOT_ENOUGH;

  ++seat.cardsPlayed[kind];
  if (undoesMistake) {
    seat.answers.pop_back();
    // Removing a wrong answer changes no rank, but Rank also sends out the players' answer lists,
    // now without it.
    Rank();
  }
  // Each seat has its own list of problems, so the swap doesn't touch the others. The new one has
  // the same grade and isn't elsewhere in his list.
  if (kind == skill::EST_YiHuaJieMu) seat.problems[index] = Draw(seat.problems[index]->grade, seat.problems);
  // The cards that get here give the full time again, but timeUsed keeps running, so they don't
  // help in a tie.
  if (kind != skill::EST_QiShenFuTi) Pose(seat, 0, kind == skill::EST_DouZhuanXingYi ? 0 : kCardSeconds);
  TellCards(seat);
  return 0;
}

// Clocks run only while the race is being played; after GoDown they stand still until everybody
// who hasn't left is online again.
void BattleRoom::Advance(double seconds) {
  if (state_ == ldvs::E_GS_PLAYING) {
    // Who has just failed his last problem may still play the card that brings it back.
    const auto isBusy = [](const Seat& seat) { return seat.IsRacing() || (!seat.left && seat.pause > 0); };
    const auto isThere = [](const Seat& seat) { return !seat.left && !seat.IsAbsent(); };
    const auto anybody = [this](auto is) { return std::ranges::any_of(seats_, is); };
    // Somebody present has finished, and the seats still busy belong to the house or to persons
    // away for over 15 seconds. Who lost his link a moment ago still counts as there and isn't
    // hurried.
    const bool awaited = anybody([&](const Seat& seat) { return isThere(seat) && !isBusy(seat); }) &&
                         !anybody([&](const Seat& seat) { return isThere(seat) && isBusy(seat); });
    // Also true when nobody is watching, so the house doesn't drag out a race that no person is
    // still working on.
    const bool onlyHouse = !anybody([&](const Seat& seat) { return !seat.house && isBusy(seat); });
    for (Seat& seat : seats_) {
      // Takes the plain seconds, not the hurried ones, so the time to return is the same for
      // everybody.
      seat.away = seat.online ? 0 : seat.away + seconds;
      RunClock(seat, awaited || onlyHouse ? seconds * kHurry : seconds);
    }
    if (std::ranges::none_of(seats_, isBusy)) Finish();
  } else if (state_ == ldvs::E_GS_OVER) {
    AwaitRematch(seconds);
  } else if (state_ == ldvs::E_GS_PREPARE_TO_START) {
    if (std::ranges::all_of(seats_, [](const Seat& seat) { return seat.online || seat.left; })) {
      state_ = ldvs::E_GS_PLAYING;
      // Problems, answers and clocks are still as GoDown left them; just the notices of a start
      // are sent again.
      AnnounceStart();
    } else if ((patience_ -= seconds) <= 0) {
      Close();
    }
  }
}

void BattleRoom::RunClock(Seat& seat, double seconds) {
  // Time first uses up the pause, and what is left over is thinking: a step of 0.2 with 0.05 of
  // pause takes 0.15 off the clock.
  const double thinking = std::max(0.0, seconds - seat.pause);
  const bool rested = seat.IsResting();
  seat.pause = std::max(0.0, seat.pause - seconds);
  // The end of the rest changes which cards are of use. It stands before the return below because
  // a rest can also follow the last problem.
  if (rested && !seat.IsResting()) TellCards(seat);
  if (!seat.IsRacing()) return;
  // Pauses count here, so the rest after a mistake costs time in a tie.
  seat.timeUsed += seconds;
  seat.timeLeft -= thinking;
  // A house seat that would think longer than timeLeft runs into the timeout below like a person.
  if (seat.house && (seat.thinks -= thinking) <= 0) {
    const int strength = service_.players().Find(seat.uid)->grade;
    // Strength 10 on grade 3 gives 0.85 + 0.15 - 0.36 = 0.64; strength 0 on grade 5 gives 0.25,
    // which the clamp lifts to 0.3.
    const double skill = 0.85 + 0.015 * strength - 0.12 * seat.problems[seat.Index()]->grade;
    Settle(seat, RaceChance() < std::clamp(skill, 0.3, 0.85) ? ldvs::E_ART_CORRECT : ldvs::E_ART_WRONG);
  } else if (seat.timeLeft <= 0) {
    ldvs::AnswerTimeoutNotify notify;
    notify.set_room_id(setup_.id);
    notify.set_uid(seat.uid);
    // Taken before Settle moves the index; the next question is asked for after it.
    notify.set_exercise_idx(seat.Index());
    Settle(seat, ldvs::E_ART_TIMEOUT);
    *notify.mutable_next_question() = QuestionOf(seat.uid);
    Tell(seat, ldvs::LDVS_ANSWER_TIMEOUT_NOTIFY, notify);
  }
}

// Compares who gave up, then the number of right answers, then the time of the last one: 5 right
// by second 40 beat 5 by second 52. The rank is one more than the number of better seats, so two
// equal leaders are both 1 and the next is 3.
void BattleRoom::Rank() {
  const auto standing = [](const Seat& seat) {
    return std::tuple(seat.GaveUp(), -seat.Right(), seat.lastRightAt);
  };
  for (Seat& seat : seats_)
    seat.rank = 1 + static_cast<int>(std::ranges::count_if(
                        seats_, [&](const Seat& other) { return standing(other) < standing(seat); }));
  ldvs::RankChangeNotify notify;
  notify.set_room_id(setup_.id);
  AddPlayers(notify);
  TellAll(ldvs::LDVS_RANK_CHANGE_NOTIFY, notify);
}

// The clients forget everybody's answers at a start, so these follow it.
void BattleRoom::AnnounceStart() {
  for (const Seat& seat : seats_) {
    ldvs::GameStartNotify notify;
    notify.set_room_id(setup_.id);
    notify.set_question_count(setup_.rule.question_num());
    *notify.mutable_question_info() = QuestionOf(seat.uid);
    AddCards(seat, notify);
    Tell(seat, ldvs::LDVS_GAME_START_NOTIFY, notify);
  }
  Rank();
}

// --- the end ---

void BattleRoom::Finish() {
  // Must come first: once the race is over, Leave no longer calls Rank, which would overwrite the
  // ranks set below, and IsDeserted asks who has left rather than who gave up.
  state_ = ldvs::E_GS_OVER;
  patience_ = kEndPanelSeconds;
  // Rank puts seats without a right answer level, so if nobody had one they would all be first and
  // take the prize.
  for (Seat& seat : seats_)
    if (seat.Right() == 0) seat.rank = static_cast<int>(seats_.size());  // also where nobody did better
  for (Seat& seat : seats_) {
    // From here on thinks is the time until the house agrees to a rematch, 4 to 8 seconds.
    seat.thinks = 4 + 4 * RaceChance();
    if (seat.house || seat.GaveUp()) continue;
    ldvs::GameOverNotify notify;
    notify.set_room_id(setup_.id);
    notify.set_rank(seat.rank);
    notify.set_finish_player_desc("所有玩家");
    AddPlayers(notify);
    Reward(seat, notify);
    // Pushed directly because Tell skips those who have left, and who left after his last answer
    // still gets his result.
    service_.Push(seat.uid, ConstCfg::SVR_TYPE_GAME_LDVS, ldvs::LDVS_GAME_OVER_NOTIFY, notify, kServerId);
  }
  // Whose link is down can't come back to a race that is over.
  for (const Seat& seat : seats_)
    if (!seat.online && !seat.left) Leave(seat.uid);
  // Needed where everybody had left before the end, since the loop above then calls no Leave.
  if (IsDeserted()) Close();
}

void BattleRoom::Reward(const Seat& seat, ldvs::GameOverNotify& notify) {
  const bool won = seat.rank == 1;
  Player& player = *service_.players().Find(seat.uid);
  // A winner with 7 right answers gets 1400 + 2000 = 3400. Seats that share rank 1 each get the
  // full prize.
  notify.set_money_add(seat.Right() * kCoinsPerAnswer + (won ? kCoinsForWinning : 0));
  player.money += notify.money_add();
  service_.players().Save(player);
  if (!won) return;
  ProblemLibrary(service_).NoteChampion(seat.uid);
  // bounded starts at 0 and the kinds of cards at 1.
  const int kind = 1 + QRandomGenerator::global()->bounded(SkillCards::kKinds);
  SkillCards(service_).Change(seat.uid, kind, 1, proto::game_skill::EASR_LDVS_TASK_FINISH);
}

int BattleRoom::Agree(qint64 uid, bool agrees) {
  if (state_ != ldvs::E_GS_OVER) return proto::error::NEC_LDVS_NOT_IN_PLAYING_STATE;
  SeatOf(uid).agrees = agrees;
  ldvs::AgreeRestartNotify notify;
  notify.set_room_id(setup_.id);
  notify.set_uid(uid);
  notify.set_is_agree(agrees);
  TellAll(ldvs::LDVS_AGREE_RESTART_NOTIFY, notify);
  return 0;
}

void BattleRoom::AwaitRematch(double seconds) {
  // The check of agrees makes the house say yes once rather than at each step.
  for (Seat& seat : seats_)
    if (seat.house && !seat.agrees && (seat.thinks -= seconds) <= 0) Agree(seat.uid, true);
  if (People() >= 2 &&
      std::ranges::all_of(seats_, [](const Seat& seat) { return seat.agrees || seat.left; })) {
    Deal();
    AnnounceStart();
    return;
  }
  patience_ -= seconds;
  // The wait starts at 35, so below 31 means that 4 seconds have passed and a lone player has the
  // result on his screen before the room closes.
  const bool isAlone = People() < 2 && patience_ < kEndPanelSeconds - kResultSeconds;
  if (isAlone || patience_ <= 0) Close();
}

// Just marks the room as closed. BattleServer::Advance erases it later, so the methods that call
// this can still run to their end.
void BattleRoom::Close() {
  ldvs::RoomCloseNotify notify;
  notify.set_room_id(setup_.id);
  TellAll(ldvs::LDVS_ROOM_CLOSE_NOTIFY, notify);
  state_ = ldvs::E_GS_UNKNOWN;
}

// --- coming and going ---

void BattleRoom::Leave(qint64 uid) {
  Seat& seat = SeatOf(uid);
  // Set before the notices go out, because Tell skips who has left.
  seat.left = true;
  SetOnline(seat, false);
  ldvs::ExitRoomNotify notify;
  notify.set_room_id(setup_.id);
  notify.set_exit_uid(uid);
  TellAll(ldvs::LDVS_EXIT_ROOM_NOTIFY, notify);
  if (IsDeserted()) return Close();
  // Who leaves before his last answer falls behind everybody who hasn't given up, so the ranks are
  // due again.
  if (IsRunning()) Rank();
}

// A race goes on for who has done his part of it, also when only the house is left.
bool BattleRoom::IsDeserted() const {
  return std::ranges::all_of(
      seats_, [this](const Seat& seat) { return seat.house || (IsRunning() ? seat.GaveUp() : seat.left); });
}

// During a race the seat is kept and Enter brings the player back; once it is over he leaves for
// good.
void BattleRoom::LoseTouch(qint64 uid) {
  if (state_ == ldvs::E_GS_OVER) return Leave(uid);
  SetOnline(SeatOf(uid), false);
}

void BattleRoom::SetOnline(Seat& seat, bool online) {
  if (seat.online == online) return;
  seat.online = online;
  ldvs::PlayerChangeStateNotify notify;
  notify.mutable_player_status()->set_uid(seat.uid);
  notify.mutable_player_status()->set_online_status(online ? ldvs::E_POT_Online : ldvs::E_POT_OffLine);
  TellAll(ldvs::LDVS_PLAYER_STATE_CHANGE_NOTIFY, notify);
}

void BattleRoom::GoDown(int seconds) {
  if (state_ != ldvs::E_GS_PLAYING) return;
  state_ = ldvs::E_GS_PREPARE_TO_START;
  patience_ = seconds;
  ldvs::ServiceDownNotify notify;
  *notify.mutable_room_key() = key_;
  // A point in time in seconds since the epoch, not a duration.
  notify.set_max_recover_time_s(static_cast<int>(QDateTime::currentSecsSinceEpoch() + seconds));
  TellAll(ldvs::LDVS_SERVICE_DOWN_NOTIFY, notify);
  // Set without SetOnline, so no notices go out. Each person has to Enter again before Advance
  // lets the race go on.
  for (Seat& seat : seats_) seat.online = seat.house;
}

// --- messages ---

ldvs::PlayerStatus BattleRoom::StatusOf(const Seat& seat) const {
  const Player& player = *service_.players().Find(seat.uid);
  ldvs::PlayerStatus status;
  status.set_uid(seat.uid);
  status.set_nickname(player.name.toStdString());
  status.set_username(player.englishName.toStdString());
  status.set_country(player.country);
  status.set_grade(player.grade);
  status.set_rank(seat.rank);
  status.set_status(seat.left         ? ldvs::E_PST_Exit
                    : seat.IsRacing() ? ldvs::E_PST_Answering
                                      : ldvs::E_PST_AnswerOver);
  status.set_online_status(seat.online ? ldvs::E_POT_Online : ldvs::E_POT_OffLine);
  // Lists just the problems already answered, with the ids from this seat's own list, which a
  // swapped problem can make differ from the others'.
  for (int i = 0; i < seat.Index(); ++i) {
    ldvs::QuestionAnswerStatus* answer = status.add_answered_status();
    answer->set_idx(i);
    answer->set_eid(seat.problems[i]->id);
    answer->set_answer_result(seat.answers[i]);
  }
  return status;
}

// The leader first.
template <class Message>
void BattleRoom::AddPlayers(Message& message) const {
  std::vector<const Seat*> order;
  for (const Seat& seat : seats_) order.push_back(&seat);
  // The sort is stable, so equal ranks keep the order of the seats, with persons before the house.
  std::ranges::stable_sort(order, {}, &Seat::rank);
  for (const Seat* seat : order) *message.add_player_status() = StatusOf(*seat);
}

// In the rest after a mistake only the card that undoes it has something to work on.
template <class Message>
void BattleRoom::AddCards(const Seat& seat, Message& message) const {
  const auto isOfUse = [&](int kind) {
    return seat.IsResting() ? kind == proto::game_skill::EST_FengHuangNiePan : seat.IsRacing();
  };
  for (int kind = 1; kind <= SkillCards::kKinds; ++kind) {
    ldvs::RoomSkillCard* card = message.add_card();
    card->set_skill_type(kind);
    card->set_skill_count(SkillCards(service_).Count(seat.uid, kind));
    card->set_use_skill_count(seat.cardsPlayed[kind]);
    // The client may offer the card only if he owns one, it is of use now and he has plays of that
    // kind left in this battle.
    card->set_is_valid_count(card->skill_count() > 0 && isOfUse(kind) &&
                             seat.cardsPlayed[kind] < SkillCards::kUsesPerBattle);
  }
}

void BattleRoom::TellCards(const Seat& seat) {
  if (seat.house) return;
  ldvs::GameSkillStatusNotify notify;
  *notify.mutable_room_key() = key_;
  AddCards(seat, notify);
  Tell(seat, ldvs::LDVS_SKILL_STATUS_NOTIFY, notify);
}

void BattleRoom::Tell(const Seat& seat, int messageId, const google::protobuf::MessageLite& message) {
  if (!seat.house && !seat.left)
    service_.Push(seat.uid, ConstCfg::SVR_TYPE_GAME_LDVS, messageId, message, kServerId);
}

void BattleRoom::TellAll(int messageId, const google::protobuf::MessageLite& message) {
  for (const Seat& seat : seats_) Tell(seat, messageId, message);
}
