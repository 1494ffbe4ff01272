/*
 * Checks immersive mode in two steps: first the geometry alone, then a whole view. The geometry
 * tests call ImmerseLayout::Of and feed one of its strips to ImmersePlacing, without any item on a
 * screen. The ImmerseMode fixture builds a view with a board place and a players' panel; its tests
 * enter the mode, then drive it by messages, presses and taps, and look at where the items went
 * and what was announced. The fade test moves time on by hand with FrameLoop ticks.
 */
#include <gtest/gtest.h>

#include "engine/frame_loop.h"
#include "engine/singleton.h"
#include "foundation/msgs.h"
#include "foundation/settings/xml_setting.h"
#include "game_view/frame/ui_gaming_view_base.h"
#include "platform/profile.h"
#include "ui/ui_manager.h"

namespace {

TEST(ImmerseLayout, PutsTheBoardBesideItsPanels) {
  struct Case {
    QSizeF screen;
    double reserved1, reserved2;
    double scale, side;
    QPointF board;
    double edge1, edge2;
    QRectF strip1, strip2;  // centre and size
  };
  // Positions count from the screen's centre with y upwards, and side 1 is the left or the top. In
  // the first case 1920 - 1080 leaves 420 on either side, enough for the reserved 400, so the
  // board stays in the middle. In the second 600 is reserved: the board moves 600 - 420 = 180 to
  // the left, and the other strip keeps 840 - 600 = 240.
  const Case cases[] = {
      {{1920, 1080}, 0, 400, 1, 1080, {0, 0}, -540, 540, {-750, 0, 420, 1080}, {750, 0, 420, 1080}},
      {{1920, 1080}, 0, 600, 1, 1080, {-180, 0}, -720, 360, {-840, 0, 240, 1080}, {660, 0, 600, 1080}},
      {{1920, 1080}, 600, 0, 1, 1080, {180, 0}, -360, 720, {-660, 0, 600, 1080}, {840, 0, 240, 1080}},
      {{1080, 1920}, 200, 300, 1, 1080, {0, 0}, 540, -540, {0, 750, 1080, 420}, {0, -750, 1080, 420}},
      {{1080, 1920}, 0, 600, 1, 1080, {0, 180}, 720, -360, {0, 840, 1080, 240}, {0, -660, 1080, 600}},
  };
  for (const Case& c : cases) {
    const auto layout = ImmerseLayout::Of(c.screen, c.reserved1, c.reserved2, false);
    EXPECT_EQ(layout.scale, c.scale);
    EXPECT_EQ(layout.boardSide, c.side);
    EXPECT_EQ(layout.boardCentre, c.board);
    EXPECT_EQ(layout.edge1, c.edge1);
    EXPECT_EQ(layout.edge2, c.edge2);
    EXPECT_EQ(QRectF(layout.strip1.centre, layout.strip1.size), c.strip1);
    EXPECT_EQ(QRectF(layout.strip2.centre, layout.strip2.size), c.strip2);
  }
  // The scale is 1440 / 1080 = 4 / 3, which turns the reserved 900 into 1200.
  const auto large = ImmerseLayout::Of({2560, 1440}, 0, 900, false);
  EXPECT_NEAR(large.scale, 4 / 3.0, 1e-9);
  EXPECT_NEAR(large.strip2.size.width(), 1200, 1e-9) << "the reserved size grows, too";
  // Half of 1081 counts as 540, and the strip is (1081 - 1000) / 2 = 40.5 wide, so the edge lies
  // at -499.5 and not at -500.
  EXPECT_EQ(ImmerseLayout::Of({1081, 1000}, 0, 0, false).edge1, 40.5 - 540) << "half of an odd width is cut";
}

TEST(ImmersePlacing, FitsAPanelIntoItsStrip) {
  const QSizeF screen(1920, 1080);
  const auto layout = ImmerseLayout::Of(screen, 0, 400, false);
  ImmersePlacing placing;
  // The result counts from the strip's top left corner with y downwards. Across, the panel is
  // centred in the 420 wide strip, at 210; down, it keeps its height on the screen, 1080 / 2 - 300
  // = 240.
  EXPECT_EQ(placing.In(layout, layout.strip2, screen, {600, 100}, {0, -300}).centre, QPointF(210, 240));
  placing.limitMaxWidth = true;
  // 420 / 600 = 0.7 makes the panel just as wide as the strip.
  EXPECT_DOUBLE_EQ(placing.In(layout, layout.strip2, screen, {600, 100}, {}).scale, 0.7);
  placing = {.customPos = true, .xSpace = 10, .ySpace = 20};
  // The spaces are margins from the corner to the panel's edge, so half the size is added: 10 +
  // 100 and 20 + 50.
  EXPECT_EQ(placing.In(layout, layout.strip2, screen, {200, 100}, {}).centre, QPointF(110, 70));
  // Only 420 - 415 = 5 is left over, which replaces the wanted 10.
  EXPECT_EQ(placing.In(layout, layout.strip2, screen, {415, 100}, {}).centre.x(), 5 + 207.5)
      << "no room for the space";
}

class ImmerseMode : public testing::Test {
 protected:
  // The items are children of the view, which deletes them. BeginLife comes last, so the view
  // starts with its board place and panel filled.
  void SetUp() override {
    view.setSize({1280, 756});
    boardPlace = new MovablePanel(&view);
    boardPlace->setPosition({20, 16});
    boardPlace->setSize({720, 720});
    boardPlace->SetPanel(board = new QQuickItem(boardPlace));
    view.chessBoard->place = boardPlace;
    players = new ImmerseUITransConfig(&view);
    players->setPosition({760, 16});
    players->setSize({500, 92});
    players->limitMaxWidth = true;
    players->SetPanel(panel = new QQuickItem(players));
    view.BeginLife();
  }
  void TearDown() override {
    view.EndLife();
    Services::DropAll();
  }
  static QRectF PlaceOf(QQuickItem* item) { return {item->position(), item->size()}; }
  // The sizes are those of the places in SetUp, so this holds only while a test leaves boardPlace
  // and players as they were.
  void ExpectAtHome() {
    EXPECT_EQ(board->parentItem(), boardPlace);
    EXPECT_EQ(PlaceOf(board), QRectF(0, 0, 720, 720));
    EXPECT_EQ(panel->parentItem(), players);
    EXPECT_EQ(PlaceOf(panel), QRectF(0, 0, 500, 92));
    EXPECT_EQ(panel->scale(), 1);
  }

  UIGamingViewBase view;
  MovablePanel* boardPlace;
  ImmerseUITransConfig* players;
  QQuickItem *board, *panel;
};

TEST_F(ImmerseMode, LeavingPutsEverythingBack) {
  std::vector<bool> told;
  Msgs::Inst().Reg(eEventType::GameImmerseMode, &view,
                   [&](const Args& args) { told.push_back(Arg<bool>(args, 0)); });
  view._immerseMode->EnterImmerseMode(true);
  // 1280 - 756 leaves 524 beside the board; with 500 for the players, 24 remain on the left.
  EXPECT_EQ(PlaceOf(board), QRectF(24, 0, 756, 756)) << "pushed away from the players, who get their 500";
  EXPECT_NE(panel->parentItem(), players);
  EXPECT_TRUE(UIManager::Inst().IsImmerseMode);
  view._immerseMode->EnterImmerseMode(true);  // twice changes nothing

  // The new size must be set before the message, since the layout is worked out from the size
  // found then.
  view.setSize({1920, 1080});  // the window has gone full screen by now
  Msgs::Inst().Send("PCScreenScaleChanged", true);
  EXPECT_EQ(board->size(), QSizeF(1080, 1080));
  const auto events = told.size();
  Msgs::Inst().Send("PCScreenScaleChanged", true);
  EXPECT_EQ(told.size(), events) << "no change, no new layout";

  view._immerseMode->btnExitImmerse->Press();
  ExpectAtHome();
  EXPECT_FALSE(UIManager::Inst().IsImmerseMode);
  view._immerseMode->EnterImmerseMode(true);
  view.SetActive(false);  // another page came
  ExpectAtHome();
  EXPECT_FALSE(UIManager::Inst().IsImmerseMode);
  EXPECT_EQ(told.front(), true);
  EXPECT_EQ(told.back(), false);
  // Once the mode is off, a change of the window must not pull the panels out again.
  Msgs::Inst().Send("PCScreenScaleChanged", true);
  ExpectAtHome();
}

TEST_F(ImmerseMode, TheExitButtonFadesAndReturnsWithATap) {
  ImmerseModeCtrl& mode = *view._immerseMode;
  mode.EnterImmerseMode(true);
  // The button stays for 3 seconds and then fades for 0.5: at 2.9 it is still opaque, at 3.6 it is
  // gone.
  FrameLoop::Inst().TickSeconds(2.9);
  EXPECT_EQ(mode.btnExitImmerse->Opacity(), 1);
  FrameLoop::Inst().TickSeconds(0.7);
  EXPECT_FALSE(mode.btnExitImmerse->Visible());
  view.chessBoard->Tap(3, 3);
  EXPECT_FALSE(mode.btnExitImmerse->Visible()) << "a tap on the board is a move";
  FrameLoop::Inst().TickSeconds(0.1);
  mode.OnClickRegion();
  EXPECT_TRUE(mode.btnExitImmerse->Visible());
  EXPECT_EQ(mode.btnExitImmerse->Opacity(), 1);
}

TEST_F(ImmerseMode, JudgementFollowsItsSetting) {
  ImmerseModeCtrl& mode = *view._immerseMode;
  XmlSetting::Inst().m_UseJudgeAtImmerse = false;
  mode.EnterImmerseMode(true);
  EXPECT_FALSE(mode.togPosJudge->Visible());
  view.chessBoard->ShowAllTrend();
  // The setting is stored before the change is announced, so a listener sees true in both the
  // setting and the argument. The judgement shown until then has to go.
  XmlSetting::Inst().m_UseJudgeAtImmerse = true;
  Msgs::Inst().Fire(eEventType::SETTING_ITEM_CHANGED, "SetUseJudgeImmerse", MakeArgs(true));
  EXPECT_TRUE(mode.togPosJudge->Visible());
  EXPECT_FALSE(view.chessBoard->TrendIsShow());
}

}  // namespace
