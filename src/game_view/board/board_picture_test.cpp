/*
 * Checks the BoardPicture that a ChessBoardBase makes from cells, settings, clock and territory,
 * by reading its fields instead of pixels. The fixture's Show sets up the room, lays the moves out
 * row by row and takes the board through BeginLife, InitBoard and RefreshBoard; TearDown ends it
 * before dropping the services. Further tests check that BoardGeometry fits the wood and finds
 * points, and that ChessBoardTeach counts captured stones in small diagrams.
 */
#include <gtest/gtest.h>

#include "board/rooms/local_room.h"
#include "engine/literals.h"
#include "engine/singleton.h"
#include "foundation/msgs.h"
#include "foundation/settings/xml_setting.h"
#include "game_view/board/board_geometry.h"
#include "game_view/board/chess_board_teach.h"
#include "platform/profile.h"

namespace {

// A screen on which no move can be made; it only records what the board asks to have judged.
class Watcher : public IBoard {
 public:
  Room* GetCurRoom() override { return &room; }
  void OnTrendJudge(const QString& board, int size, StoneColor color, const QString& komi, int,
                    int) override {
    // Length of the board string, lines, colour and komi. Requests are appended, so a second one
    // would show.
    judged += u"%1 %2 %3 %4;"_s.arg(board.size()).arg(size).arg(int(color)).arg(komi);
  }
  bool IsActiving() override { return true; }
  bool NowCanDropPiece() override { return false; }
  bool CanPutStone(int, int) override { return false; }
  void DoDropPiece(int, int, StoneColor) override {}
  void HideTrend() override {}
  bool ShowLastHandMark() override { return true; }
  SettingType UseSettingMode() override { return SettingType::Game; }
  bool ShowConfirmDrop() override { return false; }
  std::vector<UIPart*> GetInfluenceList() override { return {}; }
  LocalRoom room;
  QString judged;
};

class BoardShown : public testing::Test {
 protected:
  // Move n lies on the nth point of the board, row by row.
  void Show(int size, int moves, int startRound, int lastRound, ModuleUsage usage = ModuleUsage::Game) {
    // May be called again within a test, as NumbersAndLastMove does for each case; the board is
    // ended once, in TearDown.
    screen.room.Game().rule().setBoardSize(size);
    screen.room.GetChessData().Init(size, 0, nullptr, 650, true);
    BoardCells cells;
    for (int n = 0; n < moves; ++n) {
      // With 9 lines, n = 10 is move 11: black, in column 1 of row 1.
      cells[n / size][n % size].stone = n % 2 ? StoneColor::SC_WHITE : StoneColor::SC_BLACK;
      cells[n / size][n % size].round = n + 1;
    }
    board.BeginLife();
    board.InitBoard(usage, &screen);
    board.RefreshBoard(cells, startRound, lastRound);
  }
  // The numbers drawn, in the order of the moves, and "*" for the last-move mark; a stone without one is "-".
  std::string Numbers() const {
    // Reading row by row gives the order of the moves only because Show lays them out that way.
    QStringList seen;
    const BoardPicture& picture = board.Picture();
    for (int y = 0; y < picture.size; ++y)
      for (int x = 0; x < picture.size; ++x) {
        const auto& point = picture.At(x, y);
        if (point.stone == StoneColor::SC_NONE) continue;
        // A number of 0 reads "-" too, as it isn't drawn. An empty lastMark equals no point, so no
        // star appears.
        seen << (point.number > 0 ? QString::number(point.number) : "-") +
                    (picture.lastMark == QPoint(x, y) ? "*" : "");
      }
    return seen.join(' ').toStdString();
  }
  void TearDown() override {
    board.EndLife();
    Services::DropAll();
    AppRoot::SetProfile(PlatformProfile::Desktop());
  }

  // Declared before the board, which holds a pointer to it, and therefore destroyed after it.
  Watcher screen;
  ChessBoardBase board;
};

TEST_F(BoardShown, NumbersAndLastMove) {
  // The last round is one past the last move shown: in the first case six stones are given with
  // last 6, five appear, and showNum 2 numbers rounds 4 and 5. Try-play and SiHuoTi count from
  // start whatever showNum says, so with start 3 the third move is 1. With last 1 not even the
  // first move is shown.
  struct Case {
    int size, showNum;
    bool isTry;
    ModuleUsage usage;
    int moves, start, last;
    const char* seen;
  };
  const ModuleUsage game = ModuleUsage::Game;
  for (const Case& c :
       {Case{13, 2, false, game, 6, 1, 6, "- - - 4 5*"}, Case{9, 0, false, game, 3, 1, 4, "- - -*"},
        Case{19, 10000, false, game, 3, 1, 4, "1 2 3*"}, Case{19, 0, true, game, 5, 3, 6, "- - 1 2 3*"},
        Case{19, 10000, false, ModuleUsage::SiHuoTi, 4, 3, 5, "- - 1 2*"},
        Case{19, 10000, false, game, 3, 1, 1, ""}}) {
    XmlSetting::Inst().m_PlayerNumber = c.showNum;
    board.SetIsTry(c.isTry);
    Show(c.size, c.moves, c.start, c.last, c.usage);
    EXPECT_EQ(Numbers(), c.seen);
  }
}

TEST_F(BoardShown, SetupStonesHaveNoNumber) {
  XmlSetting::Inst().m_PlayerNumber = HandNumbers::kAll;
  Show(19, 0, 1, 1);
  BoardCells cells;
  // Its round is left unset, which is what marks a setup stone.
  cells[3][3].stone = StoneColor::SC_BLACK;
  board.RefreshBoard(cells, 1, 1);
  EXPECT_EQ(Numbers(), "-") << "and no last-move mark";
}

TEST_F(BoardShown, FollowsTheNumberSetting) {
  XmlSetting::Inst().m_PlayerNumber = 0;
  Show(19, 3, 1, 4);
  // Changed after the board was filled, so the message has to make it number the stones anew: 4 -
  // 1 = 3 leaves a number on the third alone.
  XmlSetting::Inst().m_PlayerNumber = 1;
  Msgs::Inst().Fire(eEventType::SETTING_ITEM_CHANGED, "SetHandleNumberPlayer");
  EXPECT_EQ(Numbers(), "- - 3*");
}

TEST_F(BoardShown, CountsDownOnTheLastStone) {
  Show(19, 3, 1, 4);
  struct Case {
    int seconds;
    float mainTime;
    int periods;
    int shown;
  };
  // A countdown needs ten seconds or less, no main time and at least one period left; 0 seconds
  // still counts, and -1 here means none. The last case shows none, which lets the check below
  // find the mark again.
  for (const Case& c : {Case{11, 0, 1, -1}, Case{10, 0, 1, 10}, Case{0, 0, 1, 0}, Case{5, 30, 1, -1},
                        Case{5, 0, 0, -1}, Case{3, 0, 2, 3}, Case{0, 0, 0, -1}}) {
    board.SetLastTenTimerCount(c.seconds, c.mainTime, c.periods);
    EXPECT_EQ(board.Picture().countdown.value_or(-1), c.shown) << c.seconds;
  }
  EXPECT_EQ(board.Picture().lastMark, QPoint(2, 0)) << "the mark is back";
}

TEST_F(BoardShown, TerritoryIsReadInRowsOf19) {
  Show(9, 0, 1, 1);
  // The answer has 19 characters to a row even for 9 lines, so index 20 is column 1 of row 1, and
  // index 9 falls beyond the first row. Counting the points proves that it was dropped and not
  // wrapped into the next row.
  QString trend(361, u'0');
  trend[8] = u'1';  // the last point of the first row
  trend[9] = u'1';  // beyond the board
  trend[19 + 1] = u'2';
  board.ShowJudgeTrend(trend);
  EXPECT_EQ(board.Picture().At(8, 0).trend, StoneColor::SC_BLACK);
  EXPECT_EQ(board.Picture().At(1, 1).trend, StoneColor::SC_WHITE);
  EXPECT_EQ(std::count_if(board.Picture().points.begin(), board.Picture().points.end(),
                          [](const auto& p) { return p.trend != StoneColor::SC_NONE; }),
            2);
  board.ShowJudgeTrend("1");  // a short answer is no reason to read beyond it
}

TEST_F(BoardShown, JudgementIsAskedOnceAndTakenBackByTheNextPress) {
  // Komi is kept in hundredths: 650 goes out as 6.5.
  screen.room.Game().rule().setKomi(650);
  Show(19, 0, 1, 1);
  board.OnTrendJudgeRequest();
  EXPECT_EQ(screen.judged, "361 19 1 6.5;");
  board.ShowJudgeTrend(QString(361, u'1'));
  // While the territory is shown a request hides it and asks nothing, so the record stays as it
  // was.
  board.OnTrendJudgeRequest();
  EXPECT_FALSE(board.TrendIsShow());
  EXPECT_EQ(screen.judged, "361 19 1 6.5;");
}

TEST_F(BoardShown, AStoneIsDrawnBeforeTheGameKnowsIt) {
  Show(19, 1, 1, 2);
  EXPECT_FALSE(board.DropAPiece(0, 0, StoneColor::SC_WHITE)) << "occupied";
  EXPECT_FALSE(board.DropAPiece(19, 0, StoneColor::SC_WHITE));
  // Only the picture changes: the room isn't told of this stone.
  EXPECT_TRUE(board.DropAPiece(5, 5, StoneColor::SC_WHITE));
  EXPECT_EQ(board.Picture().At(5, 5).stone, StoneColor::SC_WHITE);
  // Names are column_row, so "19_0" lies off a board of 19 lines and gives null.
  EXPECT_FALSE(board.GetPieceBoxGo("19_0"));
  EXPECT_EQ(board.GetPieceBoxGo("3_15")->position, board.Geometry().PositionOf(3, 15));
}

// --- Geometry ---

TEST(BoardGeometry, FitsAndFindsItsPoints) {
  for (const int lines : {9, 13, 19})
    for (const double ratio : {1.0, 1.25, 2.0})
      for (const double side : {210.0, 375.0, 720.0, 1043.0})
        for (const bool coordinates : {false, true}) {
          const BoardGeometry g(
              {.lines = lines, .area = {side, side + 80}, .ratio = ratio, .coordinates = coordinates});
          // From the edge of the wood to the first line. The area is 80 higher than wide, so the
          // width limits the board; the slack in the upper bound is one screen pixel for each
          // line.
          const double rim = g.PositionOf(0, 0).x();
          EXPECT_GT(rim, g.Cell() * 0.55) << "half a stone and its shadow lie on the wood";
          EXPECT_GT(side - g.PositionOf(lines - 1, 0).x(), g.Cell() * 0.55);
          EXPECT_LT(rim, g.Cell() * (coordinates ? 1.0 : 0.6) + lines / ratio) << "as large as it can be";
          const QPointF corner = g.PositionOf(lines - 1, 2) + QPointF(0.49, -0.49) * g.Cell();
          EXPECT_EQ(g.PointAt(corner), QPoint(lines - 1, 2));
          // One row below the last: no point by itself, but found when 3 is passed as the second
          // argument.
          EXPECT_FALSE(g.PointAt(g.PositionOf(0, lines)));
          EXPECT_EQ(g.PointAt(g.PositionOf(0, lines), 3), QPoint(0, lines));
        }
}

TEST(BoardGeometry, NineLinesFillTheirRoomInBothLayouts) {
  for (const bool phone : {false, true}) {
    AppRoot::SetProfile(phone ? PlatformProfile::Phone() : PlatformProfile::Desktop());
    Watcher screen;
    screen.room.Game().rule().setBoardSize(9);
    ChessBoardBase board;
    board.BeginLife();
    // Here the area is known before InitBoard brings the number of lines.
    board.SetArea({1000, 1000}, 1);
    board.InitBoard(ModuleUsage::Game, &screen);
    EXPECT_DOUBLE_EQ(board.Geometry().Wood().width(), 1000);
    board.EndLife();
  }
  AppRoot::SetProfile(PlatformProfile::Desktop());
  Services::DropAll();
}

// --- Lessons ---

TEST(ChessBoardTeach, CapturesWhatHasNoLiberty) {
  struct Case {
    const char* name;
    std::vector<const char*> rows;  // X black, O white, P the black stone just put
    size_t captured;
  };
  // In the third case the black stone touches the same white group at two points, and its three
  // stones must be counted once, not twice. In the last, the sides of the board give the corner
  // stone no liberty.
  for (const Case& c : {Case{"two single stones", {"..X..", ".XOX.", "X.P..", ".XOX.", "..X.."}, 2},
                        Case{"a liberty elsewhere", {".O.", "XPO", "..."}, 0},
                        Case{"a group touched from two sides", {"XXXX", "XOOX", "XOPX", "XXX."}, 3},
                        Case{"the edge", {"OP", "X."}, 1}}) {
    // Keeps its default of 9 lines, so a diagram lies in the top left corner with empty points
    // around it.
    BoardPicture board;
    QPoint put;
    for (int y = 0; y < int(c.rows.size()); ++y)
      for (int x = 0; c.rows[y][x]; ++x) {
        const char stone = c.rows[y][x];
        if (stone == 'P') put = {x, y};
        // P isn't O, so the stone just put is already on the board as a black one when Captured
        // looks.
        if (stone != '.') board.At(x, y).stone = stone == 'O' ? StoneColor::SC_WHITE : StoneColor::SC_BLACK;
      }
    EXPECT_EQ(ChessBoardTeach::Captured(board, put.x(), put.y()).size(), c.captured) << c.name;
  }
}

}  // namespace
