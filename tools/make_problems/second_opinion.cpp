#include "second_opinion.h"

#include <QProcess>
#include <QStandardPaths>

#include <algorithm>

namespace make_problems {

namespace {

// A process for each run, so that no answer depends on what was asked before. Gives the answers to the
// commands that carry the number 1, each split into words.
QList<QByteArrayList> Run(const QByteArray& commands) {
  QString program = QStandardPaths::findExecutable("gnugo");
  if (program.isEmpty()) program = QStandardPaths::findExecutable("gnugo", {"/usr/games"});
  QProcess engine;
  engine.start(program, {"--mode", "gtp", "--level", "10", "--seed", "1"});
  engine.write(commands + "quit\n");
  engine.waitForFinished(-1);
  QList<QByteArrayList> answers;
  for (const QByteArray& line : engine.readAllStandardOutput().split('\n')) {
    if (line.startsWith("? ")) return {};
    if (line.startsWith("?1 ")) answers.append({"0"});  // the stone in question has been captured
    if (line.startsWith("=1 ")) answers.append(line.mid(3).trimmed().split(' '));
  }
  return answers;
}

// The problem as GNU Go sees it.
class Board {
 public:
  explicit Board(const Problem& problem) : problem_(problem), target_(problem.diagram.Target().front()) {
    setUp_ = "boardsize " + QByteArray::number(Diagram::kSize) + '\n';
    for (const Cell cell : {kWall, kAttacker, kDefender})
      for (const Point stone : problem.diagram.All(cell))
        setUp_ += Play((cell != kDefender) == Kills(), stone);
  }

  bool Kills() const { return problem_.black == Side::Attacker; }
  const QByteArray& SetUp() const { return setUp_; }
  QByteArray Vertex(Point point) const {
    const Point seen = problem_.OnBoard(point);
    return "ABCDEFGHJKLMN"[seen.x] + QByteArray::number(Diagram::kSize - seen.y);
  }
  QByteArray Play(bool black, Point point) const {
    return (black ? "play b " : "play w ") + Vertex(point) + '\n';
  }
  QByteArray Ask(bool black) const {
    return (black == Kills() ? "1 owl_attack " : "1 owl_defend ") + Vertex(target_) + '\n';
  }

 private:
  const Problem& problem_;
  const Point target_;
  QByteArray setUp_;
};

bool Fails(const QByteArrayList& answer) {
  return answer.front() == "0";
}

}  // namespace

Opinion AskGnuGo(const Problem& problem) {
  const Board board(problem);
  QByteArray commands = board.SetUp() + board.Ask(true) + board.Ask(false);
  const std::vector<Point> line = problem.MainLine();
  for (size_t i = 0; i < line.size(); ++i) {
    commands += board.Play(i % 2 == 0, line[i]);
    if (i == 0 || i + 1 == line.size()) commands += board.Ask(false);
  }

  const QList<QByteArrayList> answers = Run(commands);
  if (answers.size() < 3) return Opinion::NoAnswer;
  if (Fails(answers[1]) || !Fails(answers[2]) || !Fails(answers.back())) return Opinion::Doubts;
  if (answers[0].front() != "1") return Opinion::Accepts;
  const QByteArray choice = answers[0].back();
  if (choice == board.Vertex(line.front())) return Opinion::Finds;
  // A move that the solver never looked at may be a second answer.
  const bool refuted = std::ranges::any_of(
      problem.answers, [&](const Answer& answer) { return board.Vertex(answer.point) == choice; });
  return refuted ? Opinion::Accepts : Opinion::Doubts;
}

static std::vector<Point> PointsNearStones(const Diagram& diagram) {
  constexpr int kNear = 2;
  std::vector<Point> stones, near;
  for (const Cell cell : {kWall, kAttacker, kDefender})
    for (const Point stone : diagram.All(cell)) stones.push_back(stone);
  for (const Cell cell : {kEmpty, kBlock, kOutside})
    for (const Point point : diagram.All(cell))
      if (std::ranges::any_of(stones, [&](Point stone) {
            return std::max(std::abs(stone.x - point.x), std::abs(stone.y - point.y)) <= kNear;
          }))
        near.push_back(point);
  return near;
}

static bool IsRight(const Answer& answer) {
  return answer.end == Answer::End::Right ||
         std::ranges::any_of(answer.next, [](const Answer& reply) { return !reply.next.empty(); });
}

// White must have a reply to each other move, and one that holds when black looks for a way out again.
// `played` leads to the position in question.
static bool LivesByOneOf(const std::vector<Point>& others, const Board& board, const QByteArray& played) {
  // What the rules forbid black to play is a pass, and so refuted. What was read for one move must not colour
  // the answer for the next: a cut outside the wall was overlooked that way.
  const auto afterMove = [&](Point move) {
    return "clear_cache\n" + board.SetUp() + played + "2 " + board.Play(true, move);
  };
  QByteArray commands;
  for (const Point move : others) commands += afterMove(move) + board.Ask(false);
  const QList<QByteArrayList> replies = Run(commands);
  if (replies.size() != std::ssize(others) || std::ranges::any_of(replies, Fails)) return true;

  commands.clear();
  for (size_t i = 0; i < others.size(); ++i)
    commands += afterMove(others[i]) + "play w " + replies[i].back() + '\n' + board.Ask(true);
  const QList<QByteArrayList> rescues = Run(commands);
  return rescues.size() != std::ssize(others) ||
         std::ranges::any_of(rescues, [](const QByteArrayList& answer) { return answer.front() == "1"; });
}

// Looks at each position of the tree in which black has `move` more moves to find before the one in question.
static bool HasSecondAnswer(const std::vector<Answer>& answers, int move, const std::vector<Point>& near,
                            const Board& board, const QByteArray& played) {
  if (move > 0)
    return std::ranges::any_of(answers, [&](const Answer& answer) {
      return std::ranges::any_of(answer.next, [&](const Answer& reply) {
        return !reply.next.empty() &&
               HasSecondAnswer(reply.next, move - 1, near, board,
                               played + board.Play(true, answer.point) + board.Play(false, reply.point));
      });
    });
  std::vector<Point> others = near;
  for (const Answer& answer : answers)
    if (IsRight(answer))
      std::erase(others, answer.point);
    else if (std::ranges::find(others, answer.point) == others.end())  // where a stone was captured
      others.push_back(answer.point);
  return LivesByOneOf(others, board, played);
}

bool HasSecondAnswer(const Problem& problem, int move) {
  const Board board(problem);
  return !board.Kills() &&
         HasSecondAnswer(problem.answers, move, PointsNearStones(problem.diagram), board, {});
}

}  // namespace make_problems
