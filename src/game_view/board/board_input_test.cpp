/*
 * Drives a ChessBoardBase with scripted pointer and button actions and compares, after each step,
 * one string of what is visible and what was played. The parameterised test takes profile and
 * settings from a Script row before the board begins, puts a stone on 2,2, then plays the steps,
 * ticking the frame loop before it looks. Screen answers the board's questions about turn and free
 * points and collects the moves. EndLife comes before the services are dropped.
 */
#include <gtest/gtest.h>

#include "board/rooms/local_room.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/singleton.h"
#include "foundation/settings/xml_setting.h"
#include "game_view/board/chess_board_base.h"
#include "platform/profile.h"

namespace {

// A screen that plays by itself on a local record.
class Screen : public IBoard {
 public:
  explicit Screen(int size) {
    room.Game().rule().setBoardSize(size);
    room.GetChessData().Init(size, 0, nullptr, 650, true);
  }
  Room* GetCurRoom() override { return &room; }
  void OnTrendJudge(const QString&, int, StoneColor, const QString&, int, int) override { ++judged; }
  bool IsActiving() override { return true; }
  bool NowCanDropPiece() override { return myTurn; }
  // The row comes first here but the column first in CanMoveAt, hence the swap.
  bool CanPutStone(int row, int col) override {
    return room.GetCurChessData().boardData().CanMoveAt(col, row);
  }
  // Appends, so a move played twice would read "=3,3=3,3", and a move stays in the string for the
  // later steps of its script.
  void DoDropPiece(int x, int y, StoneColor) override { moves += u"=%1,%2"_s.arg(x).arg(y); }
  void HideTrend() override {}
  bool ShowLastHandMark() override { return true; }
  SettingType UseSettingMode() override { return SettingType::Game; }
  bool ShowConfirmDrop() override { return true; }
  std::vector<UIPart*> GetInfluenceList() override { return {&buttons}; }

  LocalRoom room;
  UIPart buttons;
  bool myTurn = true;
  int judged = 0;
  QString moves;
};

// What the player sees: the preview's point ("!" where no stone may be put), f finger, p panel below the
// board, b button beside the stone, h the ghost under the pointer, = a move that went to the screen.
std::string Seen(const ChessBoardBase& board, const Screen& screen) {
  // "!" carries no point of its own: in "3,3!p" the preview is still at 3,3 while the press was on
  // the stone at 2,2.
  QString seen;
  const auto at = [](const BoardMarker* marker) {
    return u"%1,%2"_s.arg(marker->Column()).arg(marker->Row());
  };
  if (board.confirmLines->Visible()) seen += at(board.confirmLines);
  if (board.goBanDrop->Visible()) seen += "!";
  if (board.fingerRect->Visible()) seen += "f";
  if (board.bottomConfirmGo->Visible()) seen += "p";
  if (board.btnConfirmBoard->Visible()) seen += "b";
  if (board.goCurDropTip->Visible()) seen += "h" + at(board.goCurDropTip);
  return (seen + screen.moves).toStdString();
}

// "what x,y: what is seen then", one after the other.
struct Script {
  const char* name;
  const char* client;  // "phone" or "desktop", with the setting of where to confirm when that is on
  const char* steps;
};

// On a phone, a finger that has left its first row shows the stone three rows higher, held within
// the board: row 15 gives 12, row 2 gives 0, row 21 gives 18. Back in its first row it points at
// itself again. A slip of half a row at most, as from 5.4 to 5.8, stays a tap although it crosses
// into row 6. Without confirmation the phone plays on release, the desktop on press.
const Script kScripts[] = {
    {"finger in another row", "phone",
     "down 10,12: 10,12; move 10,15: 10,12f; move 10,12: 10,12f; move 10,11: 10,8f; up 10,11: =10,8"},
    {"tap that slips over a border", "phone",
     "down 4,5.4: 4,5; move 4.4,5.8: 4,5; move 4.4,4.9: 4,5; up 4.4,4.9: =4,5"},
    {"drag that jumps", "phone", "down 3,3: 3,3; move 3,12: 3,9f; move 3,9: 3,6f; up 3,9: =3,6"},
    {"finger along its row", "phone", "down 4,6: 4,6; move 8,6: 8,6f; up 8,6: =8,6"},
    {"top edge, released off the board", "phone", "down 4,1: 4,1; move 4,2: 4,0f; up -9,2: "},
    {"press below the board", "phone", "down 5,19: ; move 5,10: ; up 5,10: "},
    {"drag to below the board", "phone", "down 5,17: 5,17; move 5,21: 5,18f; up 5,21: =5,18"},
    {"occupied point", "phone", "down 2,2: 2,2!; up 2,2: 2,2!"},
    {"occupied point, confirming", "phone 3",
     "down 2,2: 2,2!; up 2,2: 2,2!p; confirm 0,0: 2,2!p; wait 0,0: 2,2!p; right 0,0: 3,2p; confirm 0,0: "
     "=3,2"},
    {"confirmed below", "phone 3",
     "down 3,3: 3,3; move 3,9: 3,6fp; up 3,9: 3,6p; right 0,0: 4,6p; confirm 0,0: =4,6"},
    {"confirmed beside", "phone 0", "down 3,1: 3,1; up 3,1: 3,1b; beside 0,0: =3,1"},
    {"a setting of neither kind", "phone 7", "down 3,3: 3,3; up 3,3: 3,3p"},
    {"taken back by a tap elsewhere", "phone 3", "down 3,3: 3,3; up 3,3: 3,3p; other 0,0: "},
    {"turn lost before confirming", "phone 3",
     "down 3,3: 3,3; up 3,3: 3,3p; lose-turn 0,0: 3,3p; confirm 0,0: "},
    {"turn lost in a drag", "phone", "down 3,3: 3,3; lose-turn 0,0: 3,3; up 3,3: "},
    {"board locked before confirming", "desktop 3",
     "down 3,3: 3,3p; up 3,3: 3,3p; lock 0,0: 3,3p; confirm 0,0: "},
    {"click", "desktop",
     "move 4,3: h4,3; down 3,3: =3,3; up 3,3: =3,3; move 4,4: =3,3; wait 0,0: h4,4=3,3; leave 0,0: =3,3"},
    {"no ghost on the point just played", "desktop",
     "down 3,3: =3,3; up 3,3: =3,3; wait 0,0: =3,3; move 5,5: h5,5=3,3"},
    {"click on a stone", "desktop", "down 2,2: !; up 2,2: !; wait 0,0: ; down 2,2: !; move 5,5: h5,5"},
    {"click on a stone, confirming", "desktop 3", "down 3,3: 3,3p; up 3,3: 3,3p; down 2,2: 3,3!p; up 2,2: !"},
    {"click with confirmation", "desktop 3",
     "down 3,3: 3,3p; move 5,5: 5,5p; up 5,5: 5,5p; up-arrow 0,0: 5,4p; confirm 0,0: =5,4"},
    {"under another control", "desktop", "cover 0,0: ; down 3,3: ; up 3,3: "},
};

class BoardInput : public testing::TestWithParam<Script> {
  // The profile is set through a static call and would otherwise carry over into the next test.
  void TearDown() override {
    AppRoot::SetProfile(PlatformProfile::Desktop());
    Services::DropAll();
  }
};

TEST_P(BoardInput, ShowsAndHandsOver) {
  const Script& script = GetParam();
  const QStringList client = QString(script.client).split(' ');
  AppRoot::SetProfile(client[0] == "phone" ? PlatformProfile::Phone() : PlatformProfile::Desktop());
  // A number after the client turns confirming on: "phone 3" sets the switch to 3, while plain
  // "phone" gives 0, since value(1) of a shorter list is an empty string.
  XmlSetting::Inst().m_PutStoneConfirmPlayer = client.size() > 1;
  XmlSetting::Inst().m_putStoneSwitch = client.value(1).toInt();

  Screen screen(19);
  StoneColor stone;
  int taken;
  // The stone that the "occupied" scripts run into. The refresh below passes 2 as the last round,
  // one past this first move.
  screen.room.GetChessData().PutStone(2, 2, stone, taken);
  ChessBoardBase board;
  board.BeginLife();
  board.InitBoard(ModuleUsage::Game, &screen);
  board.RefreshBoard(screen.room.GetChessData().boardData().GetCells(), 1, 2);

  for (const QString& step : QString(script.steps).split("; ")) {
    // action[1] is read for every step, so one without a place still needs its "0,0". A step that
    // shows nothing keeps its ": ", which makes words[1] an empty string.
    const QStringList words = step.split(": "), action = words[0].split(' '), point = action[1].split(',');
    const QString what = action[0];
    // Counted in cells from the first point: 5.4 is four tenths of a cell below row 5, and -9 lies
    // off the board.
    const QPointF at = board.Geometry().PositionOf(0, 0) +
                       QPointF(point[0].toDouble(), point[1].toDouble()) * board.PieceSize();
    BottomConfirm* panel = board.bottomConfirmGo;
    if (what == "down") board.PointerDown(at);
    if (what == "move") board.PointerMove(at);
    if (what == "up") board.PointerUp(at);
    if (what == "leave") board.PointerLeave();
    if (what == "other") board.PointerUpElsewhere();
    if (what == "right") panel->btnRight->Press();
    if (what == "up-arrow") panel->btnUp->Press();
    if (what == "confirm") panel->btnConfirm->Press();
    if (what == "beside") board.btnConfirmBoard->Press();
    if (what == "lose-turn") screen.myTurn = false;
    if (what == "lock") board.SetBoardCanClick(false);
    if (what == "cover") board.SetCovered(true);
    FrameLoop::Inst().Tick(what == "wait" ? 61 : 1);  // nothing changes while the pointer rests
    EXPECT_EQ(Seen(board, screen), words[1].toStdString()) << script.name << ", after " << step.toStdString();
    // The screen's buttons come from GetInfluenceList and must give way exactly while the panel is
    // shown.
    EXPECT_EQ(screen.buttons.Visible(), !panel->Visible());
  }
  board.EndLife();
}

INSTANTIATE_TEST_SUITE_P(All, BoardInput, testing::ValuesIn(kScripts));

TEST(BoardInputTry, NoGhostHidesTheNumberOfAStone) {
  XmlSetting::Inst().m_PutStoneConfirmPlayer = false;
  Screen screen(9);
  StoneColor stone;
  int taken;
  screen.room.GetChessData().PutStone(2, 2, stone, taken);
  ChessBoardBase board;
  board.BeginLife();
  board.InitBoard(ModuleUsage::ChessBook, &screen);
  board.SetIsTry(true);
  // Column 2 holds the stone, column 5 of the same row is free; the ticks are as many as in a
  // scripted wait.
  for (const int x : {2, 5}) {
    board.PointerMove(board.Geometry().PositionOf(x, 2));
    FrameLoop::Inst().Tick(61);
    EXPECT_EQ(board.goCurDropTip->Visible(), x == 5);
  }
  board.EndLife();
  Services::DropAll();
}

TEST(BoardInputTry, APressAnnouncesItselfBeforeItPlays) {
  XmlSetting::Inst().m_PutStoneConfirmPlayer = false;
  Screen screen(19);
  screen.myTurn = false;
  ChessBoardBase board;
  board.BeginLife();
  board.InitBoard(ModuleUsage::ChessBook, &screen);
  // The screen refuses moves until this runs, so the tap plays only if the board emits the signal
  // before it asks NowCanDropPiece.
  QObject::connect(&board, &ChessBoardBase::pointerPressed, [&] { screen.myTurn = true; });
  board.Tap(3, 15);
  EXPECT_EQ(screen.moves, "=3,15") << "the tap that starts a try is its first stone";
  board.EndLife();
  Services::DropAll();
}

}  // namespace
