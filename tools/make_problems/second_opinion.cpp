#include "second_opinion.h"

#include <QProcess>
#include <QStandardPaths>

#include <algorithm>

namespace make_problems {

namespace {

constexpr std::string_view kColumns = "ABCDEFGHJKLMN";

QByteArray Vertex(Point point) {
  return kColumns[point.x] + QByteArray::number(point.y + 1);
}

// A process for each problem, so that no answer depends on what was asked before. Gives the answers to the
// commands that carry a number, each split into words.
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

}  // namespace

Opinion AskGnuGo(const Problem& problem) {
  const Diagram& diagram = problem.diagram;
  const bool kill = problem.black == Side::Attacker;
  const QByteArray target = Vertex(diagram.Target().front()) + '\n';
  const QByteArray blackTries = (kill ? "1 owl_attack " : "1 owl_defend ") + target;
  const QByteArray whiteTries = (kill ? "1 owl_defend " : "1 owl_attack ") + target;
  const auto play = [](bool black, Point point) {
    return (black ? "play b " : "play w ") + Vertex(point) + '\n';
  };

  QByteArray commands = "boardsize " + QByteArray::number(Diagram::kSize) + '\n';
  for (const Cell cell : {kWall, kAttacker, kDefender})
    for (const Point stone : diagram.All(cell)) commands += play((cell != kDefender) == kill, stone);
  commands += blackTries + whiteTries;
  const std::vector<Point> line = problem.MainLine();
  for (size_t i = 0; i < line.size(); ++i) {
    commands += play(i % 2 == 0, line[i]);
    if (i == 0 || i + 1 == line.size()) commands += whiteTries;
  }

  const QList<QByteArrayList> answers = Run(commands);
  if (answers.size() < 3) return Opinion::NoAnswer;
  const auto fails = [](const QByteArrayList& answer) { return answer.front() == "0"; };
  if (fails(answers[1]) || !fails(answers[2]) || !fails(answers.back())) return Opinion::Doubts;
  if (answers[0].front() != "1") return Opinion::Accepts;
  const QByteArray choice = answers[0].back();
  if (choice == Vertex(line.front())) return Opinion::Finds;
  // A move that the solver never looked at may be a second answer.
  const bool refuted = std::ranges::any_of(
      problem.answers, [&](const Answer& answer) { return Vertex(answer.point) == choice; });
  return refuted ? Opinion::Accepts : Opinion::Doubts;
}

}  // namespace make_problems
