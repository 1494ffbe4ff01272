// The bank of all problems, seen through each player's filter, and where he left off in it.
#include <algorithm>
#include <map>

#include "engine/clock.h"
#include "problems/messages/game_ld_bank.pb.h"
#include "service/handlers.h"
#include "service/problems/problem_facts.h"
#include "service/problems/problem_library.h"

namespace bank = proto::game_ld_bank;

namespace {

constexpr int kBankRefuses = 1;
constexpr int kMostInABankPage = 120, kMostInAFilter = 64;

// A player without a row and a filter that can't be decoded both give an empty one, and with that
// Filtered finds no problems.
bank::FilterParams FilterOf(const std::optional<Store::Row>& row) {
  if (!row) return {};
  return NetMessage::DecodeProto<bank::FilterParams>(row->Bytes("filter")).value_or(bank::FilterParams());
}

std::optional<Store::Row> PlaceInBank(Store& store, qint64 uid) {
  return store.One("SELECT * FROM problem_bank WHERE uid = ?", {uid});
}

void TellCategories(bank::GameLdBankOpenResponse& response) {
  std::map<int, std::map<int, int>> counts;  // by kind and level
  for (const Problem& problem : ProblemSet::All()) ++counts[problem_facts::KindOf(problem)][problem.grade];
  // The ids must follow KindOf, as a filter's categories are compared with it. The counter runs on
  // through both loops: 1 and 2 are corner and side for the first goal, 3 and 4 for the second.
  int kind = 0;
  for (const char* goal : {"做活", "杀棋"}) {
    bank::QuestionCategory& category = *response.add_categories();
    category.set_name(goal);
    for (int place = 0; place < 2; ++place) {
      bank::QuestionSubCategory& sub = *category.add_subcategories();
      sub.set_id(++kind);
      sub.set_name(problem_facts::KindName(kind));
      // A kind without problems is still listed, as the lookup makes an empty map. Levels come in
      // rising order because the map is sorted.
      for (const auto& [level, count] : counts[kind]) {
        bank::QuestionNum& num = *sub.add_nums();
        num.set_level(level);
        num.set_num(count);
      }
    }
  }
}

std::vector<const Problem*> Filtered(const bank::FilterParams& filter, quint64 seed) {
  // These point into ProblemSet::All() and own nothing. A problem must match in both level and
  // category, so a filter with either list empty matches none.
  std::vector<const Problem*> problems;
  for (const Problem& problem : ProblemSet::All())
    if (std::ranges::count(filter.levels(), problem.grade) > 0 &&
        std::ranges::count(filter.categories(), problem_facts::KindOf(problem)) > 0)
      problems.push_back(&problem);
  // The list is made anew for each page, so its order must come out the same each time. Stable
  // sorts keep the set's own order among equals, and the shuffle depends on the stored seed.
  if (filter.order() == bank::ORDER_LEVEL)
    std::ranges::stable_sort(problems, {}, &Problem::grade);
  else if (filter.order() == bank::ORDER_CATEGORY)
    std::ranges::stable_sort(problems, {},
                             [](const Problem* problem) { return problem_facts::KindOf(*problem); });
  else
    problem_facts::Shuffle(problems, seed);
  return problems;
}

void TellBankPage(Service& service, qint64 uid, const bank::GameLdBankBrowseRequest& request,
                  bank::GameLdBankBrowseResponse& response) {
  const auto place = PlaceInBank(service.store(), uid);
  const auto problems = Filtered(FilterOf(place), place ? place->Number("seed") : 0);
  const int total = static_cast<int>(problems.size()), start = std::clamp(request.start(), 0, total);
  // With 250 problems, a request for 500 from 200 is cut to 120, would end at 320 and stops at
  // 250, so 50 are sent. A start of 300 has become 250 and gives an empty page.
  const int end = std::min(total, start + std::clamp(request.count(), 0, kMostInABankPage));
  for (int i = start; i < end; ++i) {
    bank::Brief& brief = *response.add_question_briefs();
    problem_facts::Describe(*problems[i], brief);
    brief.set_thumbnail(problem_facts::ThumbnailUrl(service, *problems[i]));
  }
  response.set_result(0);
  response.set_start(start);
  response.set_count(end - start);
}

}  // namespace

void AddProblemBank(Service& service) {
  constexpr int kServer = ConstCfg::GAME_LD_BANK_SVR;
  Store& store = service.store();
  store.Define(
      "problem_bank (uid INTEGER PRIMARY KEY, filter BLOB, seed INTEGER, eid INTEGER, start INTEGER)");

  service.On<bank::GameLdBankOpenRequest, bank::GameLdBankOpenResponse>(
      kServer, bank::GAME_LD_BANK_OPEN, [&](const Call& call, const auto&, auto& response) {
        const auto place = PlaceInBank(store, call.uid);
        response.set_result(0);
        TellCategories(response);
        *response.mutable_filters() = FilterOf(place);
        response.mutable_state()->set_eid(place ? place->Number("eid") : 0);
        response.mutable_state()->set_start(place ? place->Int("start") : 0);
      });

  service.On<bank::GameLdBankFilterRequest, bank::GameLdBankFilterResponse>(
      kServer, bank::GAME_LD_BANK_FILTER, [&](const Call& call, const auto& request, auto& response) {
        // The filter is copied into the answer and checked there, so a refusal also sends it back.
        bank::FilterParams& filter = *response.mutable_filters() = request.filters();
        // Protobuf would otherwise keep fields unknown to this program and write them to the
        // table, beyond what the limit below counts.
        filter.DiscardUnknownFields();
        if (filter.levels_size() + filter.categories_size() > kMostInAFilter)
          return response.set_result(kBankRefuses);
        // A new filter makes another list, so the old place means nothing and eid and start go
        // back to 0. The seed is drawn here and then kept, so that paging meets one order.
        store.Run("REPLACE INTO problem_bank VALUES (?, ?, ?, 0, 0)",
                  {call.uid, NetMessage::EncodeProto(filter), Clock::Inst().Random(0, 1 << 30)});
        response.set_result(0);
      });

  service.On<bank::GameLdBankBrowseRequest, bank::GameLdBankBrowseResponse>(
      kServer, bank::GAME_LD_BANK_BROWSE, [&](const Call& call, const auto& request, auto& response) {
        TellBankPage(service, call.uid, request, response);
      });

  service.On<bank::GameLdBankGetQuestionRequest, bank::GameLdBankGetQuestionResponse>(
      kServer, bank::GAME_LD_BANK_QUESTION, [&](const Call& call, const auto& request, auto& response) {
        const Problem* problem = ProblemSet::Find(request.eid());
        response.set_result(problem ? 0 : kBankRefuses);
        if (!problem) return;
        response.set_sgf(problem->sgf);
        // This updates and doesn't insert, so the place is kept only for a player who has set a
        // filter. A negative start is stored as 0.
        store.Run("UPDATE problem_bank SET eid = ?, start = ? WHERE uid = ?",
                  {problem->id, std::max(0, request.start()), call.uid});
      });

  service.On<bank::GameLdBankAnswerRequest, bank::GameLdBankAnswerResponse>(
      kServer, bank::GAME_LD_BANK_ANSWER, [&](const Call& call, const auto& request, auto& response) {
        const Problem* problem = ProblemSet::Find(request.eid());
        response.set_result(problem ? 0 : kBankRefuses);
        // The table of the bank holds no results. They go to the player's library, and an unknown
        // eid leaves no trace there.
        if (problem) ProblemLibrary(service).NoteAnswer(call.uid, problem->id, request.is_correct());
      });
}
