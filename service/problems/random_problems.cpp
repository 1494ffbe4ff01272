// One problem after another at the difficulty that the player has set, and his figures day by day.
#include <algorithm>
#include <cmath>

#include "engine/clock.h"
#include "problems/messages/game_ld_random.pb.h"
#include "service/handlers.h"
#include "service/problems/problem_facts.h"
#include "service/problems/problem_library.h"

namespace one_by_one = proto::game_ld_random;

namespace {

constexpr int kRandomRefuses = 1;
constexpr int kMostTries = 2, kHighestLevel = 10, kMostDaysAPage = 128;

// How one player stands; it is written back by Save().
class RandomSolver {
 public:
  // Loads his row, or begins with a level taken from his grade. Afterwards problem is never null:
  // without a row, or with an eid that Find does not know, Draw picks one and saves it. So even a
  // request that only reads can write a row.
  RandomSolver(Service& service, qint64 uid) : service_(service), uid_(uid) {
    if (const auto row = service.store().One("SELECT * FROM random_problems WHERE uid = ?", {uid})) {
      problem = ProblemSet::Find(row->Int("eid"));
      retry = row->Int("retry");
      answer = row->Int("answer");
      maxRetry = row->Int("max_retry");
      level = row->Int("level");
    } else if (const Player* player = service.players().Find(uid)) {
      // Grade 0 to 8 gives level 1, 9 to 17 level 2, and all above level 3: grade 30 would give 4
      // and is held at 3.
      level = std::clamp(1 + player->grade / 9, 1, 3);
    }
    if (!problem) Draw();
  }

  // The current problem; it changes only in Draw, once it has been loaded.
  const Problem* problem = nullptr;
  // The tries left for the current problem, and the verdict on his last answer to it.
  int retry = 0, answer = one_by_one::ANSWER_NONE;
  // Settings for the draws to come; Draw copies maxRetry into retry.
  int maxRetry = kMostTries, level = 1;

  // The values go in without column names, so they must keep the order of the table's definition.
  void Save() const {
    service_.store().Run("REPLACE INTO random_problems VALUES (?, ?, ?, ?, ?, ?)",
                         {uid_, problem->id, retry, answer, maxRetry, level});
  }

  // One that he has not done, while there is any. The hardest of the set stand in for all higher levels.
  void Draw() {
    auto problems = problem_facts::OfGrade(std::min(level, ProblemSet::kGrades));
    // Keeps the same problem from coming twice in a row. The grade must hold at least one other,
    // since front() below needs a problem to give.
    std::erase(problems, problem);
    problem_facts::Shuffle(problems, static_cast<quint64>(Clock::Inst().Random(0, 1 << 30)));
    const ProblemLibrary library(service_);
    // The first one not done in the shuffled order; when he has done them all, the first of that
    // order comes again.
    const auto fresh =
        std::ranges::find_if(problems, [&](auto* next) { return !library.HasDone(uid_, next->id); });
    problem = fresh == problems.end() ? problems.front() : *fresh;
    retry = maxRetry;
    answer = one_by_one::ANSWER_NONE;
    Save();
  }

  // Over by a right answer or by the last wrong one; from then on Answer must not be called, or
  // the problem would enter the day's figures twice.
  bool IsOver() const { return retry == 0 || answer == one_by_one::ANSWER_RIGHT; }

  // Call it only while the problem is not over. With two tries, a first wrong answer leaves retry
  // at 1 and the day's figures alone; a second brings it to 0 and adds one problem with none
  // correct. Each answer goes to the library, but only the one that ends the problem goes to the
  // day.
  void Answer(bool right) {
    answer = right ? one_by_one::ANSWER_RIGHT : one_by_one::ANSWER_WRONG;
    if (!right) --retry;
    Save();
    ProblemLibrary(service_).NoteAnswer(uid_, problem->id, right);
    if (!IsOver()) return;
    // The first problem of a day inserts the row and later ones add to it; excluded stands for the
    // values that could not be inserted. The column levels holds the sum of the grades, from which
    // TellDay takes the average.
    service_.store().Run(
        "INSERT INTO random_days VALUES (?, ?, 1, ?, ?) ON CONFLICT (uid, day) DO UPDATE SET total = total + "
        "1, "
        "correct = correct + excluded.correct, levels = levels + excluded.levels",
        {uid_, problem_facts::Today(), int(right), problem->grade});
  }

 private:
  Service& service_;
  const qint64 uid_;
};

// Fills a GameState as well as a Record, as both have the same setters. A day without problems
// gets only its total of 0, which also keeps perProblem from dividing by zero.
template <class Figures>
void TellDay(const std::optional<Store::Row>& day, Figures& figures) {
  const int total = day ? day->Int("total") : 0;
  figures.set_total(total);
  if (total == 0) return;
  // Rounds to the nearest: 2 correct of 3 give 66.7 and so 67, and grades that add up to 5 give
  // 1.67 and so 2.
  const auto perProblem = [total](double sum) { return static_cast<int>(std::lround(sum / total)); };
  figures.set_correct(day->Int("correct"));
  figures.set_correct_rate(perProblem(100.0 * day->Int("correct")));
  figures.set_avg_level(problem_facts::LevelName(perProblem(day->Int("levels"))));
}

std::optional<Store::Row> TodayOf(Store& store, qint64 uid) {
  return store.One("SELECT * FROM random_days WHERE uid = ? AND day = ?", {uid, problem_facts::Today()});
}

// Today stands first, also before its first problem: the client counts on that when it asks for more.
void TellDays(Store& store, qint64 uid, int start, int count,
              one_by_one::GameLdRandomRecordResponse& response) {
  const auto add = [&](qint64 day, const std::optional<Store::Row>& row) {
    one_by_one::Record& record = *response.add_records();
    record.set_time(problem_facts::StartOfDay(day));
    TellDay(row, record);
  };
  // Today takes position 0, so the rows before it begin at position 1. With a count of 10, start 0
  // gives today and 9 rows from offset 0, and start 10 gives 10 rows from offset 9: no gap and no
  // repeat. Past days without a row are left out and take no position.
  if (start == 0) add(problem_facts::Today(), TodayOf(store, uid));
  for (const Store::Row& row :
       store.Rows("SELECT * FROM random_days WHERE uid = ? AND day < ? ORDER BY day DESC LIMIT ? OFFSET ?",
                  {uid, problem_facts::Today(), count - response.records_size(), std::max(0, start - 1)}))
    add(row.Number("day"), row);
}

}  // namespace

void AddRandomProblems(Service& service) {
  using namespace one_by_one;
  constexpr int kServer = ConstCfg::GAME_LD_RANDOM_SVR;
  Store& store = service.store();
  store.Define(
      "random_problems (uid INTEGER PRIMARY KEY, eid INTEGER, retry INTEGER, answer INTEGER, "
      "max_retry INTEGER, level INTEGER)");
  store.Define(
      "random_days (uid INTEGER, day INTEGER, total INTEGER, correct INTEGER, levels INTEGER, "
      "PRIMARY KEY (uid, day))");

  service.On<GameLdRandomOpenRequest, GameLdRandomOpenResponse>(
      kServer, GAME_LD_RANDOM_OPEN, [&](const Call& call, const auto&, auto& response) {
        // For a new player this draws his first problem and stores it, so that opening again shows
        // the same one.
        const RandomSolver solver(service, call.uid);
        response.set_result(0);
        problem_facts::Describe(*solver.problem, *response.mutable_question());
        GameState& state = *response.mutable_state();
        state.set_retry(solver.retry);
        state.set_answer(solver.answer);
        TellDay(TodayOf(store, call.uid), state);
      });

  service.On<GameLdRandomAnswerRequest, GameLdRandomAnswerResponse>(
      kServer, GAME_LD_RANDOM_ANSWER, [&](const Call& call, const auto& request, auto& response) {
        RandomSolver solver(service, call.uid);
        // Must be settled before Answer, which may itself end the problem: the last try would
        // otherwise be reported as refused.
        response.set_result(solver.IsOver() ? kRandomRefuses : 0);
        if (!solver.IsOver()) solver.Answer(request.is_correct());
        response.set_retry(solver.retry);
      });

  service.On<GameLdRandomRefreshRequest, GameLdRandomRefreshResponse>(
      kServer, GAME_LD_RANDOM_REFRESH, [&](const Call& call, const auto&, auto& response) {
        RandomSolver solver(service, call.uid);
        // Works whether or not the current problem is over. One given up unfinished never enters
        // random_days.
        solver.Draw();
        response.set_result(0);
        response.set_retry(solver.retry);
        problem_facts::Describe(*solver.problem, *response.mutable_question());
      });

  service.On<GameLdRandomRecordRequest, GameLdRandomRecordResponse>(
      kServer, GAME_LD_RANDOM_RECORD, [&](const Call& call, const auto& request, auto& response) {
        response.set_result(0);
        // A negative start counts as 0, and a count of 0 still gives one day.
        TellDays(store, call.uid, std::max(0, request.start()),
                 std::clamp(request.count(), 1, kMostDaysAPage), response);
      });

  service.On<GameLdRandomGetConfigRequest, GameLdRandomGetConfigResponse>(
      kServer, GAME_LD_RANDOM_GET_CONFIG, [&](const Call& call, const auto&, auto& response) {
        const RandomSolver solver(service, call.uid);
        response.set_result(0);
        response.set_max_retry(solver.maxRetry);
        response.set_level(solver.level);
      });

  // It counts from the next problem on: the current one may be on a board.
  service.On<GameLdRandomSetConfigRequest, GameLdRandomSetConfigResponse>(
      kServer, GAME_LD_RANDOM_SET_CONFIG, [&](const Call& call, const auto& request, auto& response) {
        RandomSolver solver(service, call.uid);
        // Only the settings change here; retry keeps its value until the next Draw.
        solver.maxRetry = std::clamp(request.max_retry(), 1, kMostTries);
        solver.level = std::clamp(request.level(), 1, kHighestLevel);
        solver.Save();
        response.set_result(0);
      });
}
