// Random games side by side with GNU Go: the same points legal, the same stones, the same captures.
#include <gtest/gtest.h>

#include <QProcess>
#include <QSet>
#include <QStandardPaths>

#include <random>

#include "board/model/board_data.h"
#include "engine/literals.h"

namespace {

using enum StoneColor;

// Rows count from the bottom in GTP, while y counts from the top. On a board of size 9, 0,0
// becomes A9 and 8,8 becomes J1.
QString Vertex(int x, int y, int size) {
  return QChar(u'A' + x + (x >= 8 ? 1 : 0)) + QString::number(size - y);  // there is no column I
}

const char* Name(StoneColor color) {
  return color == SC_BLACK ? "black" : "white";
}

QSet<QString> Points(const BoardData& board, const std::function<bool(int, int)>& wanted) {
  QSet<QString> points;
  for (int y = 0; y < board.Size(); ++y)
    for (int x = 0; x < board.Size(); ++x)
      if (wanted(x, y)) points.insert(Vertex(x, y, board.Size()));
  return points;
}

// A running GNU Go. Commands are sent in one go and their answers compared afterwards, which is a hundred
// times faster than waiting for each.
class GnuGo {
 public:
  ~GnuGo() {
    process_.write("quit\n");
    process_.waitForFinished();
  }
  bool Start() {
    // The search path comes first; /usr/games is where some Linux systems put the program without
    // having it on that path.
    QString program = QStandardPaths::findExecutable(u"gnugo"_s);
    if (program.isEmpty()) program = QStandardPaths::findExecutable(u"gnugo"_s, {u"/usr/games"_s});
    if (program.isEmpty()) return false;
    process_.start(program, {u"--mode"_s, u"gtp"_s});
    return process_.waitForStarted();
  }
  // Without expected points Compare checks only that the command succeeded.
  void Send(const QString& command) { Expect(command, std::nullopt); }
  void Expect(const QString& command, std::optional<QSet<QString>> points) {
    batch_ += command.toUtf8() + '\n';
    expected_.push_back({command, std::move(points)});
  }
  void Compare() {
    process_.write(batch_);
    batch_.clear();
    QByteArray answers;
    // A GTP answer ends with an empty line, so the count of double line breaks tells how many have
    // arrived. The 20 seconds apply to each wait for more output, not to the whole batch.
    while (answers.count("\n\n") < static_cast<int>(expected_.size()) && process_.waitForReadyRead(20000))
      answers += process_.readAllStandardOutput();
    const QStringList all = QString::fromUtf8(answers).split(u"\n\n"_s);
    // Splitting n finished answers gives n + 1 parts, the last one being what follows the final
    // separator. Hence greater, not equal.
    ASSERT_GT(all.size(), static_cast<int>(expected_.size())) << "GNU Go went silent";
    for (size_t i = 0; i < expected_.size(); ++i) {
      const auto& [command, points] = expected_[i];
      const QString& answer = all[static_cast<int>(i)];
      ASSERT_TRUE(answer.startsWith(u'=')) << command.toStdString() << answer.toStdString();
      if (!points) continue;
      // The order of the points doesn't matter, and simplified() also joins answers that run over
      // several lines.
      const QStringList words = answer.mid(1).simplified().split(u' ', Qt::SkipEmptyParts);
      ASSERT_EQ(QSet<QString>(words.begin(), words.end()), *points)
          << "answer " << i << " to " << command.toStdString();
    }
    expected_.clear();
  }

 private:
  struct Expected {
    QString command;
    std::optional<QSet<QString>> points;
  };
  QProcess process_;
  QByteArray batch_;
  std::vector<Expected> expected_;
};

void PlayBeside(GnuGo& other, int size, std::mt19937& random, int& moves) {
  BoardData board;
  board.Init(size, 0, nullptr, 0, true);
  other.Send(u"boardsize %1"_s.arg(size));
  other.Send(u"clear_board"_s);
  StoneColor color = SC_BLACK;
  bool passed = false;
  // The colour changes in the loop header, so it also changes after a pass, which leaves the body
  // by continue.
  for (int turn = 0; turn < size * size * 2; ++turn, color = ChessUtil::GetOpponentStone(color)) {
    // A pass is never played on our board, so the side to move has to be set from outside.
    board.SetCurrStone(color);
    const QString name = QString::fromLatin1(Name(color));
    // The ko is lifted on a copy, since our own board must keep it for the choice of the next
    // move.
    BoardData there = board;
    if (passed) there.ResetKo();  // a pass lifts the ko for GNU Go, not for us
    other.Expect(u"all_legal "_s + name, Points(there, [&](int x, int y) { return there.CanMoveAt(x, y); }));
    const QSet<QString> legal = Points(board, [&](int x, int y) { return board.CanMoveAt(x, y); });
    // Passes when nothing is legal, which also keeps the modulo away from zero, and otherwise
    // about once in fifty turns.
    const int point = legal.isEmpty() || random() % 50 == 0 ? -1 : static_cast<int>(random() % legal.size());
    if (point == -1) {
      other.Send(u"play %1 pass"_s.arg(name));
      passed = true;
      continue;
    }
    passed = false;
    int left = point, taken;
    for (int at = 0; at < size * size; ++at) {
      const int x = at % size, y = at / size;
      // Counts down at legal points only: with point 2 two of them are skipped and the third is
      // played. Walking the board keeps the game repeatable, which the order of a QSet would not.
      if (!board.CanMoveAt(x, y) || left-- > 0) continue;
      ASSERT_EQ(board.PutStone(x, y, taken), PutStoneResult::PUTSTONE_SUCCESS);
      other.Send(u"play %1 %2"_s.arg(name, Vertex(x, y, size)));
      break;
    }
    ++moves;
    for (const StoneColor side : {SC_BLACK, SC_WHITE})
      other.Expect(u"list_stones "_s + QString::fromLatin1(Name(side)),
                   Points(board, [&](int x, int y) { return board.GetCell(x, y).stone == side; }));
    // The answer is a single number, compared as a set of one word.
    other.Expect(u"captures black"_s, QSet<QString>{QString::number(board.blackTaken())});
    other.Expect(u"captures white"_s, QSet<QString>{QString::number(board.whiteTaken())});
  }
  other.Compare();
}

TEST(GnuGo, RandomGamesAgree) {
  GnuGo other;
  if (!other.Start()) GTEST_SKIP() << "gnugo is not installed";
  std::mt19937 random(7);
  int moves = 0;
  for (const int size : {9, 13, 19, 9, 9, 9, 13, 19, 9, 9, 9, 13}) {
    PlayBeside(other, size, random, moves);
    // An ASSERT inside PlayBeside ends only that function, so the test has to stop by itself.
    if (HasFatalFailure()) return;
  }
  // The twelve games have 7 * 162 + 3 * 338 + 2 * 722 = 3592 turns. The bound leaves room for
  // passes but fails when the games hardly get going.
  EXPECT_GT(moves, 3000);
  RecordProperty("moves", moves);
}

}  // namespace
