/*
 * Counts a file of finished boards with the engine and compares black's area less white's with the
 * margin noted on each line. Boards are queued while earlier ones are still being counted, and
 * each callback scores its own.
 */
#include <gtest/gtest.h>

#include <QFile>

#include "engine/literals.h"
#include "service/game/gnu_go.h"
#include "service/test_player.h"

// A rule that mends one board easily spoils another.
TEST(BoardCount, FinishedBoardsHaveTheirMargin) {
  GnuGo engine(6, 0);
  if (!engine.IsInstalled()) GTEST_SKIP() << "gnugo is not installed";
  QFile file(QStringLiteral(FINISHED_BOARDS));
  ASSERT_TRUE(file.open(QIODevice::ReadOnly));
  int counted = 0, waiting = 0;
  while (!file.atEnd()) {
    const QString line = QString::fromUtf8(file.readLine()).trimmed();
    if (line.startsWith(u'#')) continue;
    const QStringList words = line.split(u' ');  // name, margin, rows
    const QStringList rows = words.at(2).split(u'/');
    QString cells;
    // Cells lie BS_MAX apart whatever the board's size, so shorter rows are filled up with empty
    // points.
    for (const QString& row : rows) cells += row.leftJustified(BS_MAX, u'.');
    cells.replace(u'X', u'1').replace(u'O', u'2');
    const auto position = GoPosition::FromCells(cells, static_cast<int>(rows.size()), StoneColor::SC_BLACK);
    ++waiting;
    engine.Count(position, [&, words, position](const std::optional<GnuGo::Judgement>& count) {
      // The counters move before the assertions, which leave the callback on failure; otherwise
      // the waits below would run into their timeout.
      --waiting, ++counted;
      ASSERT_TRUE(count) << qPrintable(words[0]);
      BoardData board;
      ASSERT_TRUE(position.Replay(&board));
      const GoScore score(board, count->owners);
      EXPECT_EQ(score.black.area - score.white.area, words[1].toDouble()) << qPrintable(words[0]);
    });
    // Holds back reading while 20 counts are open; after the last line the wait below takes over.
    ASSERT_TRUE(TestPlayer::Until([&] { return waiting < 20 || file.atEnd(); }, 120'000));
  }
  ASSERT_TRUE(TestPlayer::Until([&] { return waiting == 0; }, 120'000));
  EXPECT_GT(counted, 200);
}
