// The stage challenge: each week is a term of thirty stages with five problems each, easy ones first. Players
// are ranked by the stages that they have passed, and among equals by who got there first.
#include <algorithm>
#include <utility>

#include "engine/clock.h"
#include "problems/messages/game_ld_passthough.pb.h"
#include "service/handlers.h"
#include "service/problems/problem_facts.h"
#include "service/problems/problem_library.h"

namespace stages = proto::game_ld_passthough;

namespace {

// Six stages for each of the five grades make up the thirty; ProblemsOfStage relies on this to
// reach the hardest grade only at the end.
constexpr int kStages = 30, kProblemsAStage = 5, kStagesAGrade = 6;
constexpr int kDaysATerm = 7, kWrongAnswersADay = 5;
// 31, the five lowest bits: the value of solved_ when all problems of a stage are solved.
constexpr int kWholeStage = (1 << kProblemsAStage) - 1;

// --- Terms ---

qint64 FirstDayOfTerm(Store& store, int term) {
  // Only the first day of term 1 is stored; term 3 begins 14 days after it. BeginCalendar must
  // have run.
  return store.Number("SELECT first_day FROM stage_calendar") + qint64(term - 1) * kDaysATerm;
}

int RunningTermOf(Store& store) {
  // Days 0 to 6 after the first day give term 1, day 7 gives term 2. A clock set back before the
  // first day still gives 1.
  return std::max(1, static_cast<int>((problem_facts::Today() - FirstDayOfTerm(store, 1)) / kDaysATerm) + 1);
}

int PlayersOfTerm(Store& store, int term) {
  // Counts those who have joined, as a row is written only then or by BeginCalendar.
  return static_cast<int>(store.Number("SELECT count(*) FROM stage_players WHERE term = ?", {term}));
}

template <class Message>
void TellTerm(Store& store, int term, Message& message) {
  message.set_term(term);
  message.set_total_stage(kStages);
  message.set_start_time(problem_facts::StartOfDay(FirstDayOfTerm(store, term)));
  // Ends just before the next term starts, so two terms never share a moment.
  message.set_end_time(problem_facts::StartOfDay(FirstDayOfTerm(store, term + 1)) - 1);
  message.set_player_count(PlayersOfTerm(store, term));
}

// A new store begins in its second term; the house players have played the first.
void BeginCalendar(Service& service) {
  Store& store = service.store();
  // The one row of the calendar marks a store that is already set up; a second one would leave the
  // start of the terms unclear.
  if (store.One("SELECT 1 FROM stage_calendar")) return;
  constexpr int kFromMonday = 3;  // day 0 was a Thursday
  // The sum modulo 7 is the number of days since Monday: day 0 gives 3 for a Thursday, and day 4
  // gives 7 % 7 = 0.
  const qint64 monday = problem_facts::Today() - (problem_facts::Today() + kFromMonday) % kDaysATerm;
  // One week back, so that the current week is term 2.
  store.Run("INSERT INTO stage_calendar VALUES (?)", {monday - kDaysATerm});
  // Each gets as many passed stages as his grade, from 1 to 30. The uid stands where the time of
  // passing goes, so among equals the lower uid ranks first.
  for (const auto& [uid, player] : service.players().All())
    if (!player.IsModerator())
      store.Run("INSERT INTO stage_players VALUES (1, ?, 1, ?, 0, ?)",
                {uid, std::clamp(player.grade, 1, kStages), uid});
}

// Takes a slice of the shuffled grade. Stage 8 has grade 7 / 6 + 1 = 2 and begins at 7 % 6 * 5 =
// 5, so it gets the problems 5 to 9 of that order. The six stages of a grade share no problem if
// it has at least 30; with fewer, the remainder starts again from the front. The order must be the
// same at each call for a term, since only the index of a solved problem is stored.
std::vector<const Problem*> ProblemsOfStage(int term, int stage) {
  auto problems = problem_facts::OfGrade(std::min((stage - 1) / kStagesAGrade + 1, ProblemSet::kGrades));
  problem_facts::Shuffle(problems, static_cast<quint64>(term));
  std::vector<const Problem*> chosen;
  for (int index = 0; index < kProblemsAStage; ++index)
    chosen.push_back(problems[((stage - 1) % kStagesAGrade * kProblemsAStage + index) % problems.size()]);
  return chosen;
}

// --- A player in a term ---

class Climber {
 public:
  // Loads his row for the term, or works out where he would begin. Nothing is written before Join,
  // so looking at a term does not enrol him.
  Climber(Service& service, int term, qint64 uid)
      : service_(service), store_(service.store()), term_(term), uid_(uid) {
    if (const auto row = store_.One("SELECT * FROM stage_players WHERE term = ? AND uid = ?", {term, uid})) {
      joined = true;
      start = row->Int("start");
      passed = row->Int("passed");
      solved_ = row->Int("solved");
      passedAt_ = row->Number("passed_ms");
    } else if (const Player* player = service.players().Find(uid)) {
      constexpr int kFirstDan = 18, kStrongDan = 24;  // they skip the easiest grade, or the two easiest
      // Each comparison adds 0 or 1: grade 20 starts at stage 7 with 6 counted as passed, grade 24
      // at stage 13 with 12.
      start = 1 + kStagesAGrade * ((player->grade >= kFirstDan) + (player->grade >= kStrongDan));
      passed = start - 1;
    }
  }

  bool joined = false;
  int start = 1;
  int passed = 0;  // the stages before his start count as passed

  // Stays at 30 once all stages are passed.
  int Current() const { return std::min(passed + 1, kStages); }
  // The bits belong to the stage after the last one passed; for any later stage nothing is solved.
  bool HasSolved(int stage, int index) const {
    return stage <= passed || (stage == passed + 1 && solved_ >> index & 1);
  }

  // One more than the number of players ahead of him, or 0 when he has not joined. Those with the
  // same stages and the same time share a rank.
  int Rank() const {
    if (!joined) return 0;
    return 1 + static_cast<int>(store_.Number("SELECT count(*) FROM stage_players WHERE term = ? AND (passed "
                                              "> ? OR (passed = ? AND passed_ms < ?))",
                                              {term_, passed, passed, passedAt_}));
  }

  // His first stage brings the coins of those that he skipped, too.
  int Reward(int stage) const {
    int coins = 0;
    for (int paid = stage == start ? 1 : stage; paid <= stage; ++paid) coins += 100 + 10 * paid;
    return coins;
  }

  int WrongAnswersLeft() const {
    // A row from an earlier day does not match, so he has all five again without any clearing.
    const qint64 made = store_.Number("SELECT count FROM stage_misses WHERE uid = ? AND day = ?",
                                      {uid_, problem_facts::Today()});
    return std::max(0, kWrongAnswersADay - static_cast<int>(made));
  }

  void Join() {
    // A second call changes nothing. The time of joining decides the rank among those who have not
    // passed a stage of their own yet.
    if (std::exchange(joined, true)) return;
    passedAt_ = Clock::Inst().NowMs();
    Save();
  }

  void Miss() {
    // Turns the misses left back into those made and adds one: with 3 left, 5 - 3 + 1 = 3. The key
    // is the uid alone, so the first miss of a day replaces the row of the day before. Call it
    // only with misses left, or the count would stay at 6.
    store_.Run("REPLACE INTO stage_misses VALUES (?, ?, ?)",
               {uid_, problem_facts::Today(), kWrongAnswersADay - WrongAnswersLeft() + 1});
  }

  // Gives the coins won: none until the stage is passed.
  int Solve(int index) {
    int coins = 0;
    if ((solved_ |= 1 << index) == kWholeStage) {
      solved_ = 0;
      passedAt_ = Clock::Inst().NowMs();
      // Counts the stage first, so that Reward gets the number of the one just passed.
      coins = Reward(++passed);
      Player& player = *service_.players().Find(uid_);
      player.money += coins;
      service_.players().Save(player);
    }
    Save();
    return coins;
  }

 private:
  void Save() const {
    store_.Run("REPLACE INTO stage_players VALUES (?, ?, ?, ?, ?, ?)",
               {term_, uid_, start, passed, solved_, passedAt_});
  }

  Service& service_;
  Store& store_;
  const int term_;
  const qint64 uid_;
  int solved_ = 0;  // of the current stage, a bit for each problem
  qint64 passedAt_ = 0;
};

// --- Requests ---

template <class Request>
int StageRefusal(Store& store, const Request& request, bool ofPastTerm) {
  // The term is checked before the stage. A past term is one from 1 up to the one before the
  // running term; otherwise only the running term will do.
  const int running = RunningTermOf(store);
  if (ofPastTerm ? request.term() < 1 || request.term() >= running : request.term() != running)
    return ConstCfg::NEC_LD_PASSTHOUGH_TERM_ERROR;
  return request.stage() < 1 || request.stage() > kStages ? ConstCfg::NEC_LD_PASSTHOUGH_STAGE_ERROR : 0;
}

void TellStanding(Service& service, qint64 uid, stages::GetInfoResponse& response) {
  const int term = RunningTermOf(service.store());
  const Climber climber(service, term, uid);
  response.set_result(0);
  TellTerm(service.store(), term, response);
  response.set_is_enroll(climber.joined);
  response.set_start_stage(climber.start);
  response.set_cur_stage(climber.Current());
  // Without joining, passed may already be 6 for a strong player; he is told 0 until he joins.
  response.set_pass_stage(climber.joined ? climber.passed : 0);
  response.set_rank(climber.Rank());
  response.set_retry_times(climber.WrongAnswersLeft());
}

void TellStage(Service& service, qint64 uid, bool past, const stages::GetStageInfoRequest& request,
               stages::GetStageInfoResponse& response) {
  response.set_result(StageRefusal(service.store(), request, past));
  if (response.result() != 0) return;
  const Climber climber(service, request.term(), uid);
  const int stage = request.stage();
  response.set_term(request.term());
  response.set_stage(stage);
  response.set_money(climber.Reward(stage));
  response.set_has_passed(climber.joined && stage <= climber.passed);
  // The coins of skipped stages come with his first one. With a start at 7, stage 3 is not paid
  // while passed is 6, and is paid once it is 7.
  response.set_has_got_reward(std::max(stage, climber.start) <= climber.passed);
  // Before he joins, only his starting stage is open, and in a past term none is.
  response.set_is_locked(climber.joined ? stage > climber.Current() : past || stage != climber.start);
}

void TellProblems(Service& service, qint64 uid, bool past, const stages::GetQuestionRequest& request,
                  stages::GetQuestionResponse& response) {
  response.set_result(StageRefusal(service.store(), request, past));
  if (response.result() != 0) return;
  Climber climber(service, request.term(), uid);
  // Must come before Join, which would otherwise enrol him in a term that has ended.
  if (past && !climber.joined) return response.set_result(ConstCfg::NEC_LD_PASSTHOUGH_NOT_ENROLL);
  if (request.stage() > climber.Current())
    return response.set_result(ConstCfg::NEC_LD_PASSTHOUGH_STAGE_LOCKED);
  // Fetching the problems is what enrols him; in a past term he has joined already, and nothing is
  // written.
  climber.Join();
  response.set_term(request.term());
  response.set_stage(request.stage());
  for (const Problem* problem : ProblemsOfStage(request.term(), request.stage())) {
    // Taken before the question is added, so it counts from 0 and matches the bits in solved_.
    const int index = response.questions_size();
    stages::Question& question = *response.add_questions();
    question.set_index(index);
    problem_facts::Describe(*problem, question);
    if (climber.HasSolved(request.stage(), index)) response.add_finished(index);
  }
}

// A right answer that comes again, since its verdict was lost, gets the same verdict and changes nothing.
int TakeStageAnswer(Service& service, qint64 uid, const stages::AnswerRequest& request,
                    stages::AnswerResponse& response) {
  if (const int refusal = StageRefusal(service.store(), request, false)) return refusal;
  Climber climber(service, request.term(), uid);
  const int stage = request.stage(), index = request.index();
  if (index < 0 || index >= kProblemsAStage) return ConstCfg::NEC_LD_PASSTHOUGH_REQUEST_ERROR;
  if (!climber.joined) return ConstCfg::NEC_LD_PASSTHOUGH_NOT_ENROLL;
  if (stage > climber.Current()) return ConstCfg::NEC_LD_PASSTHOUGH_STAGE_LOCKED;
  // Past the checks above, an unsolved problem can only belong to stage passed + 1, which is the
  // one that Solve and Miss work on.
  if (!climber.HasSolved(stage, index)) {
    // Stands before the verdict is looked at, so that without misses left even a right answer is
    // refused and not noted.
    if (climber.WrongAnswersLeft() == 0) return ConstCfg::NEC_LD_PASSTHOUGH_FAILED_TOO_MUCH;
    ProblemLibrary(service).NoteAnswer(uid, ProblemsOfStage(request.term(), stage)[index]->id,
                                       request.is_right());
    // The coins stay at 0 until the fifth problem is solved.
    request.is_right() ? response.set_money(climber.Solve(index)) : climber.Miss();
  } else if (!request.is_right()) {
    // A solved problem can't be lost again, and the wrong answer costs no miss.
    return ConstCfg::NEC_LD_PASSTHOUGH_ALREADY_ANSWERED;
  } else if (stage <= climber.passed) {
    // Names the coins once more without paying them. A solved problem of an unfinished stage had
    // none to name.
    response.set_money(climber.Reward(stage));
  }
  // Read after Solve, so the answer that completes the stage reports it as passed.
  response.set_passed(stage <= climber.passed);
  response.set_retry_times(climber.WrongAnswersLeft());
  response.set_player_count(PlayersOfTerm(service.store(), request.term()));
  response.set_rank(climber.Rank());
  return 0;
}

void TellPastTerms(Service& service, qint64 uid, const stages::GetHistoryRequest& request,
                   stages::GetHistoryResponse& response) {
  Store& store = service.store();
  const int running = RunningTermOf(store);
  response.set_result(0);
  // Sums up all past terms that he joined, whatever page is asked for.
  for (const Store::Row& row :
       store.Rows("SELECT term FROM stage_players WHERE uid = ? AND term < ?", {uid, running})) {
    const Climber climber(service, row.Int("term"), uid);
    response.set_play_count(response.play_count() + 1);
    response.set_best_stage(std::max(response.best_stage(), climber.passed));
    // A smaller rank is better, and among equal ones the first found stays, with the player count
    // of its term. The has_ check is needed because an unset rank reads as 0 and would beat every
    // other.
    if (response.has_best_rank() && response.best_rank() <= climber.Rank()) continue;
    response.set_best_rank(climber.Rank());
    response.set_best_rank_player_count(PlayersOfTerm(store, row.Int("term")));
  }
  const int count = std::clamp(request.count(), 0, 100);
  // From the latest past term downwards: with term 5 running and a start of 1, it begins at term
  // 3. Terms that he did not join are listed too, with stage and rank 0, so positions do not
  // depend on the player.
  for (int term = running - 1 - std::max(0, request.start()); term >= 1 && response.terms_size() < count;
       --term) {
    const Climber climber(service, term, uid);
    stages::TermInfo& info = *response.add_terms();
    TellTerm(store, term, info);
    info.set_stage(climber.joined ? climber.passed : 0);
    info.set_rank(climber.Rank());
  }
}

// The numbers come from the constants and follow them. The Monday, the rule for dan players and
// the order of ranking are plain text and must be changed by hand along with the code.
void TellRules(stages::GetHelpResponse& response) {
  using std::to_string;
  response.set_result(0);
  response.add_help("死活题闯关说明");
  response.add_help("每周一开始新的一期。每期共" + to_string(kStages) + "关，每关" +
                    to_string(kProblemsAStage) + "道题，全部答对就过关，并得到金币奖励。");
  response.add_help("每天可以答错" + to_string(kWrongAnswersADay) + "次，用完后要等到第二天才能继续。");
  response.add_help("有段位的棋友从后面的关卡开始，过第一关时一并领取前面各关的奖励。");
  response.add_help("过关多的排名靠前；关数相同时，先过关的在前。");
}

}  // namespace

void AddStageChallenge(Service& service) {
  using namespace stages;
  constexpr int kServer = ConstCfg::GAME_PASSTHOUGH_SVR;
  Store& store = service.store();
  store.Define("stage_calendar (first_day INTEGER)");
  store.Define(
      "stage_players (term INTEGER, uid INTEGER, start INTEGER, passed INTEGER, solved INTEGER, "
      "passed_ms INTEGER, PRIMARY KEY (term, uid))");
  store.Define("stage_misses (uid INTEGER PRIMARY KEY, day INTEGER, count INTEGER)");
  // Needs the tables defined above, and must come before any request, since each term is reckoned
  // from its row.
  BeginCalendar(service);

  service.On<GetInfoRequest, GetInfoResponse>(
      kServer, GAME_PASSTOUGH_GET_INFO,
      [&](const Call& call, const auto&, auto& response) { TellStanding(service, call.uid, response); });
  for (const bool past : {false, true}) {
    // Past is captured by value, as the handler is called long after the loop variable is gone.
    service.On<GetStageInfoRequest, GetStageInfoResponse>(
        kServer, past ? GAME_PASSTOUGH_GET_HISTORY_STAGE_INFO : GAME_PASSTOUGH_GET_STAGE_INFO,
        [&service, past](const Call& call, const auto& request, auto& response) {
          TellStage(service, call.uid, past, request, response);
        });
    service.On<GetQuestionRequest, GetQuestionResponse>(
        kServer, past ? GAME_PASSTOUGH_GET_HISTORY_QUESTIONS : GAME_PASSTOUGH_GET_QUESTIONS,
        [&service, past](const Call& call, const auto& request, auto& response) {
          TellProblems(service, call.uid, past, request, response);
        });
  }
  service.On<AnswerRequest, AnswerResponse>(
      kServer, GAME_PASSTOUGH_ANSWER, [&](const Call& call, const auto& request, auto& response) {
        // The code returned is the result; on a refusal the other fields of the response stay
        // unset.
        response.set_result(TakeStageAnswer(service, call.uid, request, response));
      });
  service.On<GetHistoryRequest, GetHistoryResponse>(
      kServer, GAME_PASSTOUGH_GET_HISTORY, [&](const Call& call, const auto& request, auto& response) {
        TellPastTerms(service, call.uid, request, response);
      });
  service.On<GetHelpRequest, GetHelpResponse>(
      kServer, GAME_PASSTOUGH_GET_HELP,
      [](const Call&, const auto&, auto& response) { TellRules(response); });
}
