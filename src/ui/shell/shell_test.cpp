/*
 * Tests the tab window, the sorting of window sizes, the window's own place and state, and the
 * signal bars. The Window fixture registers pages that write their calls to a log, opens them
 * through UIManager, and compares tabs, pages and the current view with each other. Where
 * something needs time, the test ticks FrameLoop itself. The services are shared by the whole
 * process, so tests that leave state in them end with Services::DropAll().
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <random>

#include "engine/frame_loop.h"
#include "foundation/msgs.h"
#include "ui/shell/device_state.h"
#include "ui/shell/pc_screen_manager.h"
#include "ui/shell/screen_resolution.h"
#include "ui/shell/shell_hooks.h"
#include "ui/shell/ui_pc_window_view.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

using testing::ElementsAre;

namespace {

// Writes down which callbacks it gets and in what order. The log belongs to the fixture, whose
// members are still there while TearDown runs.
class Page : public UIBase {
 public:
  Page(const PCPageFixInfo& info, QStringList* log) : info_(info), log_(log) {}
  // Each page gets its own copy, so a change to one page's info doesn't reach the others of its
  // type.
  void InitPCPageInfo() override { fixInfo = std::make_shared<PCPageFixInfo>(info_); }
  void RefreshPanel(const Args& args) override {
    UIBase::RefreshPanel(args);
    *log_ << subKey + " refreshed with " + Arg<QString>(args, 0);
  }
  void OnOpenTab() override { *log_ << subKey + " opened"; }
  void OnResumeTab() override { *log_ << subKey + " resumed"; }
  // A test chooses the answer by the sub id under which it opens the page.
  bool IsShareBtnShow() override { return subKey == "shares"; }

 private:
  PCPageFixInfo info_;
  QStringList* log_;
};

class Window : public testing::Test {
 protected:
  void SetUp() override {
    // The inner lambda holds info by value, since the reference is dead by the time a page is
    // made.
    const auto page = [this](const PCPageFixInfo& info) {
      return [this, info] { return new Page(info, &log); };
    };
    ui().RegisterView(UIType::UIMainPage, page({false, false, true, "主页"}));
    // Live and Single differ only in the second flag. With it a type can be open under several sub
    // ids, without it a second one is refused.
    ui().RegisterView("Live", page({true, true, true, "观战"}));
    ui().RegisterView("Single", page({true, false, true, "棋谱"}));
    window = ui().GetExistUIView<UIPCWindowView>(UIType::UIPCWindow);
    window->SetRowWidth(1000);
  }
  void TearDown() override { Services::DropAll(); }
  static UIManager& ui() { return UIManager::Inst(); }
  // The argument carries the sub id, so the log shows whose arguments a page was refreshed with.
  UIBase* Open(const QString& subId, const QString& title = {}, const char* type = "Live") {
    return ui().ShowUI(type, MakeArgs("args of " + subId), title, subId);
  }
  QStringList Titles() const {
    QStringList titles;
    for (const auto* tab : window->Tabs()) titles << tab->textTitle->Text();
    return titles;
  }
  // The lit tab, the view on show and the page that runs are one, and there is exactly one of each.
  void ExpectOnShow(const QString& subId) {
    // Everything lit and everything running is collected, not just looked up, so that a second lit
    // tab or running page fails the check as well as a missing one.
    QStringList lit, running;
    for (const auto* tab : window->Tabs())
      if (tab->togTab->IsOn()) lit << tab->ConnectPage()->pageSubId;
    // The home tab is not among Tabs(). It counts as "-1", the sub id of the main page.
    if (window->homeTab->IsActive() && window->homeTab->togTab->IsOn()) lit << "-1";
    for (const auto& page : ui().UiWindowManager()->PageList())
      if (page->Status == PageStatus::Run) running << page->pageSubId;
    EXPECT_THAT(lit, ElementsAre(subId));
    EXPECT_THAT(running, ElementsAre(subId));
    // This ends only the helper, not the test that called it, and keeps the next line from using a
    // null view.
    ASSERT_TRUE(ui().GetCurLogicCanvasActiveUI());
    EXPECT_EQ(ui().GetCurLogicCanvasActiveUI()->subKey, subId);
  }

  QStringList log;
  UIPCWindowView* window = nullptr;
};

TEST_F(Window, AnOpenPageIsResumedWithItsFirstTitleAndArguments) {
  ui().ShowUI(UIType::UIMainPage);
  Open("1", "第一局");
  Open("2");
  EXPECT_EQ(Titles(), QStringList({"第一局", "观战"}));
  // Drops what opening wrote, so that only the effect of the press is compared.
  log.clear();
  window->Tabs()[0]->togTab->Press();
  ExpectOnShow("1");
  EXPECT_THAT(log, ElementsAre("1 resumed", "1 refreshed with args of 1"));
  // Opening a page again shows it but leaves its title alone; only ResetPageName changes that.
  Open("2", "另一个名字");
  EXPECT_EQ(Titles(), QStringList({"第一局", "观战"}));
  ExpectOnShow("2");
  ui().GetExistUIView("Live", "2")->pcPage->ResetPageName("林 对 石");
  EXPECT_EQ(Titles()[1], "林 对 石");
}

// Closing 2 in the background leaves 1 on show. Closing 1 then brings 3, and closing 3 leaves only
// the home tab, which has no close button.
TEST_F(Window, ClosingTheShownTabBringsTheLastOne) {
  ui().ShowUI(UIType::UIMainPage);
  for (const char* id : {"1", "2", "3"}) Open(id);
  window->Tabs()[0]->togTab->Press();
  window->Tabs()[1]->btnClose->Press();  // in the background
  ExpectOnShow("1");
  window->Tabs()[0]->btnClose->Press();
  ExpectOnShow("3");
  window->Tabs()[0]->btnClose->Press();
  ExpectOnShow("-1");
  EXPECT_FALSE(window->homeTab->btnClose->Visible());
}

TEST_F(Window, TwentyTabsInAnyOrder) {
  ui().ShowUI(UIType::UIMainPage);
  // The fixed seed gives the same presses in each run, so a failure can be repeated.
  std::mt19937 random(7);
  for (int round = 0; round < 3; ++round) {
    for (int i = 0; i < 19; ++i) Open(QString::number(i));
    for (int i = 0; i < 60; ++i) {
      auto* tab = window->Tabs()[random() % 19];
      tab->togTab->Press();
      ExpectOnShow(tab->ConnectPage()->pageSubId);
    }
    while (!window->Tabs().empty()) {
      // The row as it was before the press, to compare the sizes afterwards.
      const auto tabs = window->Tabs();
      tabs[random() % tabs.size()]->btnClose->Press();
      // A frame passes after only about a third of the closings, so tabs are also closed right
      // after each other with no frame between.
      if (random() % 3 == 0) FrameLoop::Inst().Tick();
      ASSERT_EQ(window->Tabs().size(), tabs.size() - 1);
      // The expected id comes from the current view itself. This checks that tab, page and view
      // agree, not which tab comes next.
      ExpectOnShow(ui().GetCurLogicCanvasActiveUI()->subKey);
    }
    ExpectOnShow("-1");
  }
}

TEST_F(Window, TheTwentySecondPageIsRefusedWithoutATraceAndNothingElseIs) {
  ui().RegisterView<UIBase>("Plain");
  ui().RegisterView(UIType::UIGamingNormal, [this] { return new Page({true, false, true, "对局"}, &log); });
  ui().ShowUI(UIType::UIMainPage);
  // With the main page these make 21, so the next one is the twenty-second.
  for (int i = 0; i < 20; ++i) Open(QString::number(i));
  EXPECT_EQ(Open("20"), nullptr);
  // The refusal must leave no view behind, only one tip that names the number 20.
  EXPECT_FALSE(ui().GetExistUIView("Live", "20"));
  ASSERT_EQ(ui().CommonTips().size(), 1u);
  EXPECT_TRUE(ui().CommonTips()[0]->textContent->Text().contains("20"));

  window->Tabs()[3]->togTab->Press();
  ExpectOnShow("3");
  EXPECT_TRUE(ui().ShowUI("Plain"));
  ui().HideUI("Plain");
  EXPECT_TRUE(ui().ShowUI(UIType::UIGamingNormal));  // one's own game has begun
  // Still the one tip from before: neither the plain page nor the game was refused.
  EXPECT_EQ(ui().CommonTips().size(), 1u);
  ui().HideUI(UIType::UIGamingNormal);
  // With the game hidden and one tab closed there is room for the page that was refused above.
  window->Tabs()[3]->btnClose->Press();
  EXPECT_TRUE(Open("20"));
  ExpectOnShow("20");
}

TEST_F(Window, APageThatDoesNotRepeatIsRefusedUnderAnotherSubId) {
  Open("1", {}, "Single");
  EXPECT_EQ(Open("2", {}, "Single"), nullptr);
  EXPECT_FALSE(ui().GetExistUIView("Single", "2"));
  ExpectOnShow("1");
}

TEST_F(Window, APageWithoutATabUncoversTheCurrentOne) {
  ui().RegisterView<UIBase>("Plain");
  Open("1");
  Open("2");
  // Tab 1 is pressed so that the page on show is not the one opened last; otherwise the test
  // couldn't tell which of them comes back.
  window->Tabs()[0]->togTab->Press();
  ui().ShowUI("Plain");
  ui().HideUI("Plain");
  ExpectOnShow("1");
}

TEST_F(Window, TheShareButtonFollowsThePageOnShow) {
  ui().RegisterView<UIBase>(UIType::UIShare);
  Open("shares");
  EXPECT_TRUE(window->btnShare->Visible());
  // "plain" is a sub id of a Live page here, not the type "Plain" of other tests.
  Open("plain");
  EXPECT_FALSE(window->btnShare->Visible());
  window->Tabs()[0]->togTab->Press();
  EXPECT_TRUE(window->btnShare->Visible());
}

TEST_F(Window, LongTitlesShowInFullWhenThePointerRests) {
  Open("1", "短");
  Open("2", "一个很长很长的页签标题");
  const auto tabs = window->Tabs();
  auto& loop = FrameLoop::Inst();
  // The short title gets more than the full waiting time, so it is its length that keeps the
  // detail away. For the long one the delay must end between 0.9 and 1.1 seconds.
  tabs[0]->PointerEnter();
  loop.TickSeconds(1.1);
  EXPECT_FALSE(window->detailName->Visible());
  tabs[0]->PointerExit();
  tabs[1]->PointerEnter();
  loop.TickSeconds(0.9);
  EXPECT_FALSE(window->detailName->Visible());
  loop.TickSeconds(0.2);
  EXPECT_TRUE(window->detailName->Visible());
  EXPECT_EQ(window->detailName->Text(), "一个很长很长的页签标题");
  tabs[1]->PointerExit();
  EXPECT_FALSE(window->detailName->Visible());
}

TEST_F(Window, TwoClicksOnTheTitleMaximiseOnce) {
  const auto click = [&](int times) {
    while (times-- > 0) window->ClickTitle();
    // Lets the time for a double click run out, so that clicks of one call don't pair with those
    // of the next.
    FrameLoop::Inst().TickSeconds(0.6);
    return window->togBig->IsOn();
  };
  EXPECT_FALSE(click(1));
  // The third click must not undo what the first two did.
  EXPECT_TRUE(click(3));
  EXPECT_FALSE(click(2));
}

TEST_F(Window, TheButtonFollowsWhatTheSystemDoesToTheWindow) {
  QWindow native;
  // ScreenResolution hears of state changes through the signal of this window, so it must know the
  // window before the state is set.
  ScreenResolution::Inst().SetWindow(&native);
  for (const bool maximised : {true, false}) {
    native.setWindowState(maximised ? Qt::WindowMaximized : Qt::WindowNoState);
    EXPECT_EQ(window->togBig->IsOn(), maximised);
  }
}

TEST_F(Window, ClosingTheWindowAsksFirst) {
  window->btnClose->Press();
  ASSERT_EQ(ui().CommonTips().size(), 1u);
  EXPECT_EQ(ui().CommonTips()[0]->textContent->Text(), "是否退出应用？");
}

TEST_F(Window, ImmersionHidesTheStripAndGivesItsRoomToThePage) {
  ui().Root()->setSize({1280, 800});
  window->SetStripHeight(44);
  const UIBase* page = Open("1");
  // 800 less the strip of 44 is 756; in immersion the page has all 800.
  EXPECT_EQ(page->height(), 756);
  Msgs::Inst().Fire(eEventType::GameImmerseMode, MakeArgs(true));
  EXPECT_EQ(page->height(), 800);
  Msgs::Inst().Fire(eEventType::GameImmerseMode, MakeArgs(false));
  EXPECT_EQ(page->height(), 756);
}

TEST(TabWidth, SharesTheRow) {
  // Five tabs of 196 take 980 of the 1000. Three could have over 300 each but stop at 220, and
  // fourteen would get about 42 but keep 112.
  EXPECT_EQ(UIPCWindowView::TabWidth(1000, 5, 4), 196);
  EXPECT_EQ(UIPCWindowView::TabWidth(1000, 3, 4), 220);
  EXPECT_EQ(UIPCWindowView::TabWidth(600, 14, 4), 112);  // and then the row is scrolled
}

TEST(ScreenType, FollowsTheShapeOfTheWindow) {
  using enum PCScreenType;
  // The cases lie on both sides of the limits: 1440 x 1080 is SPECIAL only by its width, and 1000
  // x 1000 is still VERTICAL because a ratio of exactly 1 counts as that.
  const struct {
    int width, height;
    PCScreenType type;
    double scaler;
  } cases[] = {{1920, 1000, NORMAL, 0.9615}, {2560, 1080, NORMAL, 0.7788}, {1920, 1080, SPECIAL, 1.0385},
               {1366, 768, SPECIAL, 1.038},  {1440, 1080, SPECIAL, 1.2},   {1024, 768, SMALL, 1.2},
               {1280, 1024, SMALL, 1.2},     {1080, 1920, VERTICAL, 1.2},  {1000, 1000, VERTICAL, 1.2}};
  for (const auto& c : cases) {
    EXPECT_EQ(PCScreenManager::TypeOf(c.width, c.height), c.type) << c.width << " x " << c.height;
    EXPECT_NEAR(PCScreenManager::ScalerOf(c.width, c.height), c.scaler, 0.0005);
  }
}

TEST(ScreenType, AChangeIsToldOnceInTwoSteps) {
  QObject owner;
  QStringList heard;
  // The handler copies event, since the loop variable is gone when the message comes.
  for (const char* event : {"PCScreenScaleChangedPre", "PCScreenScaleChanged"})
    Msgs::Inst().Register(event, &owner, [&, event](bool) { heard << event; });
  PCScreenManager::Inst().SetScreenSize({1024, 768});
  // Long enough for several checks of the same size, of which only the first may send.
  FrameLoop::Inst().TickSeconds(1);
  EXPECT_THAT(heard, ElementsAre("PCScreenScaleChangedPre", "PCScreenScaleChanged"));
  EXPECT_EQ(PCScreenManager::Inst().ScreenType(), PCScreenType::SMALL);
  Services::DropAll();
}

TEST(WindowPlace, DependsOnTheScreen) {
  // A height of 1080 is just too little for the large window. So y is (1080 - 40) / 2 - 364 = 156,
  // and x is 960 - 512 = 448.
  EXPECT_EQ(ScreenResolution::DefaultRect({1920, 1080}, 40), QRect(448, 156, 1024, 728));
  EXPECT_EQ(ScreenResolution::DefaultRect({2560, 1440}, 40), QRect(320, 180, 1920, 1040));
}

TEST(WindowPlace, OnASmallScreenTheWindowIsMaximisedAlsoAfterFullScreen) {
  QWindow native;
  ScreenResolution& window = ScreenResolution::Inst();
  window.SetWindow(&native);
  const QRect free = native.screen()->availableGeometry();
  // The default window is at least 1024 wide. Only a narrower screen makes it too big and leads to
  // the maximised state tested here.
  ASSERT_LT(free.width(), 1024);
  window.SetStartInitialWindows();
  EXPECT_TRUE(free.contains(native.geometry()));
  EXPECT_TRUE(window.IsMaxWindows());
  window.SetFullWindows();
  EXPECT_TRUE(native.windowStates() & Qt::WindowMaximized);
  // While full screen is on, this report must not clear the maximised state, or the restore below
  // would give a plain window.
  native.setWindowState(Qt::WindowNoState);  // as some systems report on the way there
  window.SetRestoreWindows();
  EXPECT_EQ(native.windowState(), Qt::WindowMaximized);
  Services::DropAll();
}

TEST(SignalBars, FollowTheLag) {
  // The limits belong to the worse side: 99 has four bars, 100 only three, and 4000 none.
  const std::pair<int, int> cases[] = {{99, 4}, {100, 3}, {3999, 1}, {4000, 0}};
  for (const auto& [lag, bars] : cases) EXPECT_EQ(DeviceState::BarsOf(lag), bars) << lag;
  Services::DropAll();
}

}  // namespace
