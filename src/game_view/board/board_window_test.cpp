/*
 * Sends mouse and touch events to a window that holds a board, its confirm panel and an immersion
 * layer, and checks what comes of them. The screen in it answers the board's questions with yes,
 * puts each stone it is handed into its room's chess data and redraws. The results are read from
 * pixels of the picture, from which parts are visible and from the room's round count. Each test
 * sets the confirm setting it depends on before its first click, and the whole suite runs once
 * with the desktop profile and once with the phone's.
 */
#include <gtest/gtest.h>

#include <QtQml/qqmlextensionplugin.h>
#include <QCoreApplication>
#include <QMouseEvent>
#include <QQuickWindow>
#include <QTemporaryDir>
#include <QTest>

#include "board/rooms/local_room.h"
#include "engine/frame_loop.h"
#include "engine/singleton.h"
#include "foundation/settings/xml_setting.h"
#include "game_view/frame/ui_gaming_view_base.h"
#include "platform/profile.h"
#include "ui/shell/press_guard.h"
#include "ui/ui_manager.h"
#include "ui/ui_root.h"

// Static QML plugins have to be named in the program, or the linker may drop them and the imports
// in the template below would not resolve.
Q_IMPORT_QML_PLUGIN(Client_KitPlugin)
Q_IMPORT_QML_PLUGIN(Client_UiPlugin)
Q_IMPORT_QML_PLUGIN(Client_GameViewPlugin)

// A screen with a board that plays by itself.
class BoardWindowScreen : public UIGamingViewBase {
  Q_OBJECT

 public:
  void OnShow(const Args& args, bool isResume) override {
    UIGamingViewBase::OnShow(args, isResume);
    // The rule needs its size before InitBoard, which reads it from there for ModuleUsage::Game.
    // RefreshBoard comes last because InitBoard clears the stones.
    room.Game().rule().setBoardSize(19);
    room.GetChessData().Init(19, 0, nullptr, 650, true);
    chessBoard->InitBoard(ModuleUsage::Game, this);
    RefreshBoard(-1, false);
  }
  Room* GetCurRoom() override { return &room; }
  bool NowCanDropPiece() override { return true; }
  bool ShowConfirmDrop() override { return true; }
  // The colour handed over is left unused: the chess data gets only the point. The redraw
  // afterwards replaces the stone that the board had drawn ahead of the game.
  void DoDropPiece(int x, int y, StoneColor) override {
    StoneColor stone;
    int taken;
    room.GetChessData().PutStone(x, y, stone, taken);
    RefreshBoard(-1, false);
  }
  LocalRoom room;
};

namespace {

// The board ends 60 above the bottom and the panel is 46 high, which leaves a strip of 14 that
// belongs to neither. Tests that click 58 above the bottom rely on it, so change these numbers
// together.
const char kTemplate[] = R"(
import QtQuick
import Client.Ui
import Client.GameView
import Client.Test
BoardWindowScreen {
  id: view
  GoBoard { anchors.fill: parent; anchors.bottomMargin: 60; part: view.chessBoard }
  ConfirmPanel { part: view.chessBoard.bottomConfirmGo; width: parent.width; height: 46; y: parent.height - height }
  ImmerseLayer { part: view._immerseMode }
}
)";

class BoardWindow : public testing::TestWithParam<bool> {
 protected:
  void SetUp() override {
    // The board asks the profile how to lay itself out and how to take input, so it is set before
    // the window and the view exist.
    AppRoot::SetProfile(GetParam() ? PlatformProfile::Phone() : PlatformProfile::Desktop());
    // The template imports Client.Test, so the type has to be registered before the view is
    // loaded.
    qmlRegisterType<BoardWindowScreen>("Client.Test", 1, 0, "BoardWindowScreen");
    QFile file(folder_.filePath("BoardWindow.qml"));
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write(kTemplate);
    file.close();
    window_ = UiRoot::Show(GetParam() ? QSize(375, 667) : QSize(900, 800));
    UIManager::Inst().RegisterView("BoardWindow", QUrl::fromLocalFile(file.fileName()));
    view_ = UIManager::Inst().ShowUI<BoardWindowScreen>("BoardWindow");
    ASSERT_TRUE(view_);
    UiRoot::Picture();
    // The tests send their first press at once, so wait until the guard lets presses through to
    // this view.
    ASSERT_TRUE(QTest::qWaitFor([this] { return PressGuard::Takes(view_); }));
    FrameLoop::Inst().TickSeconds(0.2);  // the window has been in front for a while
  }
  void TearDown() override {
    UiRoot::Close();
    Services::DropAll();
    AppRoot::SetProfile(PlatformProfile::Desktop());
  }
  // The board gives positions in the units of its own item, while events need those of the window.
  // The mapping is done at each call, so it follows a board that has been moved or resized.
  QPointF InWindow(int x, int y) const {
    const ChessBoardBase* board = view_->chessBoard;
    return board->place->Panel()->mapToScene(board->Geometry().PositionOf(x, y));
  }
  void Send(QEvent::Type type, const QPointF& at) {
    // Qt reports the buttons held after the event, hence none on a release, and a move names no
    // button that caused it.
    const auto buttons = type == QEvent::MouseButtonRelease ? Qt::NoButton : Qt::LeftButton;
    const auto button = type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton;
    QMouseEvent event(type, at, at, button, buttons, Qt::NoModifier);
    QCoreApplication::sendEvent(window_, &event);
  }
  void Click(const QPointF& at) {
    Send(QEvent::MouseButtonPress, at);
    Send(QEvent::MouseButtonRelease, at);
  }
  // Takes a new picture and samples it three tenths of a cell to the right of the point, which is
  // still on a stone but away from its middle.
  int Lightness(int x, int y) const {
    return UiRoot::Picture()
        .pixelColor((InWindow(x, y) + QPointF(view_->chessBoard->PieceSize() * 0.3, 0)).toPoint())
        .lightness();
  }

  QTemporaryDir folder_;
  QQuickWindow* window_ = nullptr;
  BoardWindowScreen* view_ = nullptr;
};

TEST_P(BoardWindow, ATapShowsItsStoneInTheNextPicture) {
  XmlSetting::Inst().m_PutStoneConfirmPlayer = false;
  // Bare wood may lie between 130 and 210, a black stone must be below 60 and a white one above
  // 220, so no reading can pass for two of them.
  EXPECT_NEAR(Lightness(3, 15), 170, 40) << "wood";
  Click(InWindow(3, 15));
  EXPECT_LT(Lightness(3, 15), 60);
  Click(InWindow(18, 0));
  EXPECT_GT(Lightness(18, 0), 220);
}

TEST_P(BoardWindow, TheConfirmPanelPlaysAndAnyOtherPlaceTakesBack) {
  XmlSetting::Inst().m_PutStoneConfirmPlayer = true;
  ChessBoardBase* board = view_->chessBoard;
  Click(InWindow(3, 15));
  ASSERT_TRUE(board->bottomConfirmGo->Visible());
  const QQuickItem* panel = board->bottomConfirmGo->item;
  // The middle of the panel is where its confirm button is expected; a hit elsewhere would leave
  // the round count at 0.
  Click(panel->mapToScene({panel->width() / 2, panel->height() / 2}));
  EXPECT_EQ(view_->room.GetTotalRound(), 1);
  EXPECT_FALSE(board->bottomConfirmGo->Visible());

  Click(InWindow(5, 5));
  ASSERT_TRUE(board->confirmLines->Visible());
  // In a window 667 high the board ends at 607 and the panel begins at 621, so this click at 609
  // hits neither.
  Click({5, window_->height() - 58.0});  // between board and panel
  EXPECT_FALSE(board->confirmLines->Visible());
  EXPECT_EQ(view_->room.GetTotalRound(), 1);

  // Away from the screen's origin, window and screen coordinates differ, so a touch that mixes
  // them up would miss the button.
  window_->setPosition(60, 400);
  Click(InWindow(5, 5));
  ASSERT_TRUE(board->bottomConfirmGo->Visible());
  static QPointingDevice* const finger = QTest::createTouchDevice();
  const QPoint confirm = panel->mapToScene({panel->width() / 2, panel->height() / 2}).toPoint();
  QTest::touchEvent(window_, finger).press(0, confirm, window_);
  QTest::touchEvent(window_, finger).release(0, confirm, window_);
  EXPECT_EQ(view_->room.GetTotalRound(), 2);
}

TEST_P(BoardWindow, TheButtonBesideAStoneLeavesTheNextPointsFree) {
  XmlSetting::Inst().m_PutStoneConfirmPlayer = true;
  // Zero selects the button that follows the stone instead of the panel.
  XmlSetting::Inst().m_putStoneSwitch = 0;
  const ChessBoardBase* board = view_->chessBoard;
  // The points lie in the middle, in a corner and near the edges, where the button has less room.
  // Of the 20 pairs 16 are on the board; (0, 0), for one, has only two neighbours.
  for (const QPoint stone : {QPoint(9, 9), QPoint(0, 0), QPoint(18, 1), QPoint(5, 2), QPoint(12, 18)}) {
    for (const QPoint step : {QPoint(0, -1), QPoint(0, 1), QPoint(-1, 0), QPoint(1, 0)}) {
      const QPoint next = stone + step;
      if (!board->Picture().Has(next.x(), next.y())) continue;
      Click(InWindow(stone.x(), stone.y()));
      ASSERT_TRUE(board->btnConfirmBoard->Visible());
      // If the button covered this neighbour, the click would confirm the first stone: the round
      // count would become 1 and the ghost would not move here.
      Click(InWindow(next.x(), next.y()));
      EXPECT_EQ(board->goCurDropPiece->Point(), next);
      EXPECT_EQ(view_->room.GetTotalRound(), 0);
    }
  }
}

TEST_P(BoardWindow, TheBoardThatFillsTheWindowTakesStones) {
  XmlSetting::Inst().m_PutStoneConfirmPlayer = false;
  view_->_immerseMode->EnterImmerseMode(true);
  // The point is mapped after the mode has changed, because the board may then be in another
  // place.
  Click(InWindow(3, 15));
  EXPECT_EQ(view_->room.GetTotalRound(), 1);
}

TEST_P(BoardWindow, ThePressThatBringsTheWindowToTheFrontPlaysNoStone) {
  XmlSetting::Inst().m_PutStoneConfirmPlayer = false;
  QWindow other;
  other.show();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&other));
  // sendEvent delivers straight to the window, even though the other one is active.
  Click(InWindow(3, 15));  // the press is told first
  window_->requestActivate();
  ASSERT_TRUE(QTest::qWaitForWindowActive(window_));
  Click(InWindow(3, 15));  // or the window
  FrameLoop::Inst().TickSeconds(0.2);
  Click(InWindow(3, 15));  // or a double click
  EXPECT_EQ(view_->room.GetTotalRound(), 0);
  // Three presses have been ignored by now; only after this further pause does the fourth play,
  // which makes the count exactly 1.
  FrameLoop::Inst().TickSeconds(0.5);
  Click(InWindow(3, 15));
  EXPECT_EQ(view_->room.GetTotalRound(), 1);
}

TEST_P(BoardWindow, TwoQuickTapsAreTwoAndTwoFingersNone) {
  XmlSetting::Inst().m_PutStoneConfirmPlayer = false;
  static QPointingDevice* const screen = QTest::createTouchDevice();
  const QPoint one = InWindow(3, 15).toPoint(), two = InWindow(9, 9).toPoint();
  // On two points each; but the first two are a double tap.
  for (const double way : {0.4, 0.6, 1.0}) {
    // The stone of the first tap is 0.4 of a cell below the point. The tap at 0.6 is only 0.2 away
    // from it and counts as its double; the one at 1.0 is 0.6 away, more than half a cell, and
    // plays on the next point.
    const QPoint at = one + QPoint(0, qRound(way * view_->chessBoard->PieceSize()));
    QTest::touchEvent(window_, screen).press(0, at, window_);
    QTest::touchEvent(window_, screen).release(0, at, window_);
  }
  EXPECT_EQ(view_->room.GetTotalRound(), 2);
  if (!GetParam()) return;  // there the press plays, before another finger comes
  // A named sequence sends nothing until commit, unlike the temporaries above, which send when
  // they are destroyed. The resting finger is listed as stationary in each step, so that it stays
  // part of the event.
  auto fingers = QTest::touchEvent(window_, screen);
  fingers.press(0, one, window_).commit();
  fingers.stationary(0).press(1, two, window_).commit();
  fingers.stationary(0).release(1, two, window_).commit();
  fingers.release(0, one, window_).commit();
  EXPECT_EQ(view_->room.GetTotalRound(), 2);
}

TEST_P(BoardWindow, AThumbThatRestsAtTheEdgeHindersNobody) {
  static QPointingDevice* const screen = QTest::createTouchDevice();
  const QQuickItem* panel = view_->chessBoard->bottomConfirmGo->item;
  const QPoint confirm = panel->mapToScene({panel->width() / 2, panel->height() / 2}).toPoint();
  for (const bool confirms : {false, true}) {
    XmlSetting::Inst().m_PutStoneConfirmPlayer = confirms;
    const QPoint thumb(5, window_->height() - (confirms ? 58 : 90));  // below the board, or beside its wood
    auto fingers = QTest::touchEvent(window_, screen);
    fingers.press(0, thumb, window_).commit();
    // With confirmation a stone has to be chosen first, or the second finger would find no panel
    // to press.
    if (confirms) Click(InWindow(5, 5));
    const QPoint at = confirms ? confirm : InWindow(3, 15).toPoint();
    fingers.stationary(0).press(1, at, window_).commit();
    fingers.stationary(0).release(1, at, window_).commit();
    // The first pass plays one stone directly and the second confirms another, so the count goes
    // from 1 to 2.
    EXPECT_EQ(view_->room.GetTotalRound(), confirms ? 2 : 1);
    fingers.release(0, thumb, window_).commit();
  }
}

// False gives the desktop and true the phone, and the lambda puts that word at the end of each
// test's name.
INSTANTIATE_TEST_SUITE_P(Layouts, BoardWindow, testing::Bool(),
                         [](const auto& info) { return info.param ? "Phone" : "Desktop"; });

}  // namespace

#include "board_window_test.moc"
