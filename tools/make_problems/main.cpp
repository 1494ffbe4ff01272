// Makes the local service's life-and-death problems:
//
//   make_problems service/problems/problem_set.txt [--seed 1] [--count 1000] [--jobs 3]
//
// The same seed gives the same file, whatever the number of jobs.
#include <QCommandLineParser>
#include <QCoreApplication>
#include <QSaveFile>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <thread>

#include "second_opinion.h"

namespace make_problems {

namespace {

constexpr int kGrades = 5;
constexpr size_t kMaxEmptyPoints = 10;
constexpr size_t kMaxPositions = 100'000;
// The collection stands still during a batch, so this number can change which problems a seed
// gives, not just the speed.
constexpr int kBatch = 400;  // seeds that are tried side by side
constexpr int kMaxBatches = 2000;

// Long lines overstate the difficulty, since they hold obvious moves too; so other signs count as well.
int Grade(const Problem& problem, Opinion opinion) {
  // Length 3, 6 choices and a sacrifice give 9 + 6 + 2 = 17, which is over three of the limits and
  // so grade 4. If GNU Go doesn't find the answer, the sum is 21 and the grade 5.
  const int score = 3 * std::min(problem.length, 4) + problem.choices + 2 * problem.sacrifice +
                    4 * (opinion != Opinion::Finds);
  constexpr int kUpTo[kGrades - 1] = {11, 13, 16, 19};
  return 1 + static_cast<int>(std::ranges::count_if(kUpTo, [&](int limit) { return score > limit; }));
}

// Whether two problems have the same answer in nearly the same surroundings, mirrored or shifted.
bool AreAlike(const Problem& a, const Problem& b) {
  constexpr int kLeastDifference = 4;
  const bool corner = a.diagram.InCorner();
  if (a.black != b.black || corner != b.diagram.InCorner()) return false;
  // Wall, outside, block and points off the board all look like attackers, so only the shape of
  // the space and the defenders is compared.
  const auto seen = [](const Diagram& diagram, Point at) {
    return diagram[at] == kEmpty || diagram[at] == kDefender ? diagram[at] : kAttacker;
  };
  // Both have a first answer, since PoseProblem gives no problem without a right first move.
  const Point keyA = a.answers.front().point, keyB = b.answers.front().point;
  for (const bool mirrored : {false, true}) {
    const auto inB = [&](Point at) -> Point {
      if (corner) return mirrored ? Point{at.y, at.x} : at;
      return {keyB.x + (mirrored ? keyA.x - at.x : at.x - keyA.x), at.y};
    };
    if (inB(keyA) != keyB) continue;
    int difference = 0;
    for (int y = 0; y < Diagram::kSize; ++y)
      for (int x = 0; x < Diagram::kSize; ++x)
        difference += seen(a.diagram, {x, y}) != seen(b.diagram, inB({x, y}));
    // Up to three differing cells still count as the same problem.
    if (difference < kLeastDifference) return true;
  }
  return false;
}

// Calls `work` for each number below `count`.
template <class Work>
void SideBySide(int jobs, int count, const Work& work) {
  // The counter is declared before the threads, so it outlives them: the threads are joined first
  // when both go out of scope, and the call returns only after all work is done. Numbers are
  // finished in no fixed order, so `work` should write only to what belongs to its own number.
  std::atomic<int> next = 0;
  std::vector<std::jthread> workers;
  for (int job = 0; job < jobs; ++job)
    workers.emplace_back([&] {
      for (int i = next++; i < count; i = next++) work(i);
    });
}

// The problems so far, by grade.
class Collection {
 public:
  explicit Collection(size_t total) : total_(total) {}

  bool Wants(const Problem& problem, Opinion opinion) const {
    const int grade = Grade(problem, opinion);
    const Shelf& shelf = shelves_[grade - 1];
    if (!HasRoom(grade)) return false;
    // Some kinds come easier than others, and must leave room for them.
    const size_t sameGoal = std::ranges::count(shelf, problem.black, &Problem::black);
    const size_t samePlace = std::ranges::count(shelf, problem.diagram.InCorner(),
                                                [](const Problem& kept) { return kept.diagram.InCorner(); });
    // Neither goal nor place may take more than three quarters of a grade. With room for 240, a
    // kind is turned away once it has 180.
    if (std::max(sameGoal, samePlace) * 4 >= Room(grade) * 3) return false;
    // Looks through all grades, because near twins can differ in grade. Problems with a second
    // answer still count here until they are replaced.
    return std::ranges::none_of(shelves_, [&](const Shelf& others) {
      return std::ranges::any_of(others, [&](const Problem& kept) { return AreAlike(kept, problem); });
    });
  }

  void Offer(const Problem& problem, Opinion opinion) {
    // Asks again although TrySeed did, because offers from the same batch may have taken the room
    // or brought a twin. The comparison relies on the order of the Opinion values.
    if (opinion < Opinion::Accepts || !Wants(problem, opinion)) return;
    Shelf& shelf = shelves_[Grade(problem, opinion) - 1];
    const auto flawed = std::ranges::find(shelf, true, &Problem::hasSecondAnswer);
    // A replacement takes the flawed problem's very place, so the shelf keeps its size and the
    // others their ids. The cast to void gives both branches the same type.
    flawed == shelf.end() ? shelf.push_back(problem) : void(*flawed = problem);
  }

  bool IsFull() const {
    for (int grade = 1; grade <= kGrades; ++grade)
      if (HasRoom(grade)) return false;
    return true;
  }

  // Looks for second answers, to the first moves of all before any later ones. A problem that has one gives
  // its place to another, and the rest keep their ids.
  void Check(int jobs) {
    // Ends after a pass that finds a second answer, for then the collection is no longer full and
    // Fill looks for replacements. Those start with no checked moves, while the survivors go on
    // where they stopped.
    for (int move = 0; move < kMaxLength && IsFull(); ++move) {
      std::vector<Problem*> fresh;
      InOrder(shelves_, [&](int id, int, Problem& problem) {
        // The corner follows from the id, which is settled because the shelves are full. Fill
        // reports success only after a check, so each problem that gets written has its turn.
        problem.turn = id % 4;
        if (problem.checkedMoves == move) fresh.push_back(&problem);
      });
      // Each number stands for a different problem, so the threads don't share any. The pointers
      // hold because no shelf changes its size here.
      SideBySide(jobs, static_cast<int>(fresh.size()), [&](int i) {
        fresh[i]->hasSecondAnswer = HasSecondAnswer(*fresh[i], move);
        ++fresh[i]->checkedMoves;
      });
      std::printf("%td of %zu have a second answer at move %d.\n",
                  std::ranges::count(fresh, true, &Problem::hasSecondAnswer), fresh.size(), move + 1);
    }
  }

  std::string Counts() const {
    std::string text;
    for (const Shelf& shelf : shelves_)
      text += ' ' + std::to_string(shelf.size() - std::ranges::count(shelf, true, &Problem::hasSecondAnswer));
    return text;
  }

  // A line for each problem, the easy ones first: id, grade, goal, place, text.
  std::string ToText() const {
    std::string text;
    InOrder(shelves_, [&](int id, int grade, const Problem& problem) {
      text += std::to_string(id) + ' ' + std::to_string(grade);
      text += problem.black == Side::Attacker ? " kill" : " live";
      text += (problem.diagram.InCorner() ? " corner " : " side ") + problem.ToSgf() + '\n';
    });
    return text;
  }

 private:
  using Shelf = std::vector<Problem>;

  template <class Shelves, class Visit>
  static void InOrder(Shelves& shelves, const Visit& visit) {
    int id = 0;
    for (int grade = 1; grade <= kGrades; ++grade) {
      // The scarce kinds were found last; the stride mixes them in.
      constexpr size_t kStride = 7919;
      auto& shelf = shelves[grade - 1];
      // 7919 is prime, so each problem is visited once unless the shelf's size is a multiple of
      // it. With 170 problems the order starts 0, 99, 28. Ids start at 1 and run on from grade to
      // grade.
      for (size_t i = 0; i < shelf.size(); ++i) visit(++id, grade, shelf[i * kStride % shelf.size()]);
    }
  }

  size_t Room(int grade) const {
    // The shares add up to 100, and each is rounded down: a total of 1000 gives 240, 240, 220, 170
    // and 130.
    constexpr size_t kPercent[kGrades] = {24, 24, 22, 17, 13};
    return total_ * kPercent[grade - 1] / 100;
  }
  bool HasRoom(int grade) const {
    const Shelf& shelf = shelves_[grade - 1];
    // A problem with a second answer counts as room, since Offer will put another in its place.
    return shelf.size() < Room(grade) || std::ranges::any_of(shelf, &Problem::hasSecondAnswer);
  }

  const size_t total_;
  std::array<Shelf, kGrades> shelves_;
};

using Finding = std::pair<Problem, Opinion>;

// The steps go from cheap to costly, and GNU Go is asked last. Many threads run this at once on
// the same collection, which is only read until the batch is over.
std::optional<Finding> TrySeed(uint64_t seed, const Collection& collection) {
  const std::optional<Diagram> diagram = GrowDiagram(seed);
  if (!diagram || diagram->All(kEmpty).size() + diagram->All(kBlock).size() > kMaxEmptyPoints) return {};
  Solver solver(*diagram);
  if (!solver.Solve(kMaxPositions)) return {};
  // Odd seeds try the kill first and even ones the defence, so that neither goal is favoured. A
  // seed gives one problem at most.
  for (const Side black :
       {seed % 2 ? Side::Attacker : Side::Defender, seed % 2 ? Side::Defender : Side::Attacker}) {
    const std::optional<Problem> problem = PoseProblem(*diagram, solver, black);
    // The grade depends on an opinion that isn't known yet, so the problem is worth asking about
    // if either outcome would be wanted.
    if (problem &&
        (collection.Wants(*problem, Opinion::Finds) || collection.Wants(*problem, Opinion::Accepts)))
      return Finding{*problem, AskGnuGo(*problem)};
  }
  return {};
}

bool Fill(Collection& collection, uint64_t seed, int jobs) {
  for (int batch = 0; batch < kMaxBatches; ++batch) {
    if (collection.IsFull()) collection.Check(jobs);
    if (collection.IsFull()) return true;
    std::vector<std::optional<Finding>> findings(kBatch);
    SideBySide(jobs, kBatch,
               [&](int i) { findings[i] = TrySeed((seed << 32) + batch * kBatch + i, collection); });
    // Findings are offered in the order of their seeds after all threads are done; this is why the
    // number of jobs doesn't change the file.
    for (const std::optional<Finding>& found : findings) {
      if (!found) continue;
      if (found->second == Opinion::NoAnswer) {
        std::fputs("GNU Go gives no answer.\n", stderr);
        return false;
      }
      collection.Offer(found->first, found->second);
    }
    std::printf("%d shapes:%s\n", (batch + 1) * kBatch, collection.Counts().c_str());
    std::fflush(stdout);
  }
  return false;
}

}  // namespace

}  // namespace make_problems

int main(int argc, char** argv) {
  const QCoreApplication application(argc, argv);
  QCommandLineParser options;
  options.addHelpOption();
  options.addPositionalArgument("file", "Where the set is written.");
  options.addOptions({{"seed", "Decides which problems are made.", "number", "1"},
                      {"count", "How many.", "number", "1000"},
                      {"jobs", "Threads.", "number", "3"}});
  options.process(application);
  const int count = options.value("count").toInt(), jobs = options.value("jobs").toInt();
  // toInt gives 0 for text that is no number, so the limits catch that too. showHelp ends the
  // program, here with code 2.
  if (options.positionalArguments().size() != 1 || count < 1 || jobs < 1) options.showHelp(2);

  make_problems::Collection collection(count);
  // QSaveFile replaces the old file only on commit, so an earlier set survives a run that fails.
  QSaveFile file(options.positionalArguments().front());
  if (make_problems::Fill(collection, options.value("seed").toUInt(), jobs) &&
      file.open(QIODevice::WriteOnly) && file.write(collection.ToText().c_str()) > 0 && file.commit())
    return 0;
  std::fputs("No set was written.\n", stderr);
  return 1;
}
