/*
 * Drives UIManager through a whole screen life (show, cover, hide, delete) and checks the order in
 * which views and panels hear of it. Each test runs once in the tabbed and once in the phone
 * layout, and phone() gives the expected value where the two differ. Views are probes made by
 * registered factories, since no window or template is there. Their hooks append to one shared
 * log, which Take() hands over and empties. Hidden views are deleted only at a later FrameLoop
 * tick, so tests that look for the deletion have to tick first.
 */
#include "ui/ui_manager.h"

#include <gmock/gmock.h>

#include "engine/frame_loop.h"
#include "foundation/msgs.h"
#include "platform/profile.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_controller_base.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

QStringList calls;  // of all probes, in order

// Logs under its object name, so panels of one view can be told apart. The panel called "bad" logs
// before it throws, which proves that its OnShow was reached.
class ProbePanel : public UIControllerBase {
 public:
  using UIControllerBase::UIControllerBase;
  void Init(const Args&) override { calls << objectName() + " Init"; }
  void OnShow(const Args&) override {
    calls << objectName() + " OnShow";
    if (objectName() == "bad") throw std::runtime_error("no data");
  }
  int updates = 0;
  void Update() override { ++updates; }
};

class Probe : public UIBase {
 public:
  explicit Probe(CanvasType canvas = CanvasType::CanvasGameLogicPage) { canvasType = canvas; }
  ~Probe() override { calls << selfUIType + " deleted"; }
  // Only pages get a fixInfo and so open as tabs in the tabbed layout. Popups stay without one.
  void InitPCPageInfo() override {
    if (canvasType == CanvasType::CanvasGameLogicPage)
      fixInfo = std::make_shared<PCPageFixInfo>(true, true, true, "页签");
  }
  void OnShow(const Args& args = {}, bool resume = false) override {
    UIBase::OnShow(args, resume);
    calls << selfUIType + " OnShow";
    if (onShow) onShow();
  }
  void RefreshPanel(const Args& args) override {
    UIBase::RefreshPanel(args);
    calls << selfUIType + " Refresh";
  }
  void OnHide() override { calls << selfUIType + " OnHide"; }
  // Copies the prepared question out in any case. The returned flag decides whether it is asked.
  bool NeedTipWhenClose(CloseQuestion& question) override {
    question = this->question;
    return asks;
  }
  void Destroy() override {
    UIBase::Destroy();
    calls << selfUIType + " Destroy";
  }
  bool asks = false;
  CloseQuestion question;
  std::function<void()> onShow;
};

class Screens : public testing::TestWithParam<bool> {
 protected:
  // The profile has to be set before the first ui(), because the manager fixes the layout's view
  // names when it wakes. The log is cleared last: it is global, so lines from the test before
  // would otherwise lead this one's.
  void SetUp() override {
    AppRoot::SetProfile(GetParam() ? PlatformProfile::Phone() : PlatformProfile::Desktop());
    for (const char* page : {"A", "B"}) ui().RegisterView(page, [] { return new Probe; });
    for (const char* popup : {"P", "Q"})
      ui().RegisterView(popup, [] { return new Probe(CanvasType::CanvasGameLogicPopup); });
    calls.clear();
  }
  // The services are dropped before the profile is put back, so they go under the layout they ran
  // in.
  void TearDown() override {
    Services::DropAll();
    AppRoot::SetProfile(PlatformProfile::Desktop());
  }
  static UIManager& ui() { return UIManager::Inst(); }
  // A static_cast, because Probe has no Q_OBJECT and the ShowUI<T> form needs one for its
  // qobject_cast. It holds as long as every type shown here is made as a Probe; a null result
  // stays null.
  static Probe* Show(const char* type, const char* subId = "-1") {
    return static_cast<Probe*>(ui().ShowUI(type, Args(), {}, subId));
  }
  static QStringList Take() { return std::exchange(calls, {}); }
  bool phone() const { return GetParam(); }
};
INSTANTIATE_TEST_SUITE_P(Layouts, Screens, testing::Bool(),
                         [](const auto& info) { return info.param ? "Phone" : "Tabbed"; });

TEST_P(Screens, HidingAPageUncoversAndRefreshesTheOneBelow) {
  Probe* a = Show("A");
  Probe* b = Show("B");
  EXPECT_FALSE(a->IsActiveNow());
  EXPECT_TRUE(b->isActive);
  EXPECT_THAT(Take(), ElementsAre("A OnShow", "B OnShow"));

  ui().HideUI("B");
  EXPECT_TRUE(a->IsActiveNow());
  EXPECT_TRUE(a->isActive);
  EXPECT_THAT(Take(), ElementsAre("B OnHide", "A Refresh"));
  EXPECT_EQ(ui().GetCurrentActiveUI(), a);
  // Hiding has only run OnHide so far. Destroy and the destructor follow in the tick, so pointers
  // to B hold until here.
  FrameLoop::Inst().Tick();
  EXPECT_THAT(Take(), ElementsAre("B Destroy", "B deleted"));
}

// A page id is type, "^" and sub id, so the second view is "A^2". On phones opening it removes
// "A^1", as both are of type A.
TEST_P(Screens, SubIdsAreSeparateViewsButPhonesKeepOne) {
  Show("A", "1");
  Show("A", "2");
  EXPECT_EQ(ui().GetExistUIView("A", "1") == nullptr, phone());
  EXPECT_EQ(ui().GetCurrentActivePageId(), "A^2");
}

TEST_P(Screens, AHiddenViewThatIsKeptIsShownAgain) {
  Probe* p = Show("P");
  // With remove false the view stays registered, so the next Show gives back the same object
  // instead of calling the factory.
  ui().HideUI("P", false);
  EXPECT_FALSE(p->IsActiveNow());
  EXPECT_EQ(Show("P"), p);
  EXPECT_TRUE(p->IsActiveNow());
}

TEST_P(Screens, TheClosingQuestionDecides) {
  Probe* a = Show("A");
  a->asks = true;
  // The fields are the text, the message that withdraws the question, and whether a yes really
  // closes the view. With false, a yes runs hideAction and leaves the view open.
  a->question = {"认输并退出？", "GAME_OVER", false};
  int actions = 0;
  a->hideAction = [&] { ++actions; };

  ui().HideUI(a, true, true);
  ASSERT_EQ(ui().CommonTips().size(), 1u);
  EXPECT_EQ(ui().CommonTips()[0]->textContent->Text(), "认输并退出？");
  ui().CommonTips()[0]->buttonCancel->Press();
  EXPECT_EQ(actions, 0);

  ui().HideUI(a, true, true);
  Msgs::Inst().Fire(QString("GAME_OVER"));  // closes the question as cancelled
  EXPECT_THAT(ui().CommonTips(), IsEmpty());
  EXPECT_EQ(actions, 0);

  ui().HideUI(a, true, true);
  ui().CommonTips()[0]->buttonCommit->Press();
  EXPECT_EQ(actions, 1);
  EXPECT_TRUE(a->IsActiveNow()) << "realClose false runs the hooks and leaves the view open";

  // asks is still true here, so an ordinary HideUI would open another tip. The last argument,
  // forceClose, goes past the question.
  ui().HideUI("A", true, false, "-1", {}, true);
  EXPECT_FALSE(ui().GetExistUIView("A"));
}

// Covers re-entry from both ends: Shy hides itself inside its own OnShow, so ShowUI has no view to
// return, and B's hideAction hides B while it is already being hidden. The log is emptied in
// between, and a count of 1 shows that B was not deleted twice.
TEST_P(Screens, AViewMayCloseItselfWhileItIsShownOrHidden) {
  ui().RegisterView("Shy", [] {
    auto* view = new Probe;
    view->onShow = [view] { UIManager::Inst().HideUI(view); };
    return view;
  });
  Show("A");
  EXPECT_EQ(Show("Shy"), nullptr);
  EXPECT_EQ(ui().GetCurrentActivePageId(), "A^-1");

  Probe* b = Show("B");
  b->hideAction = [b] { UIManager::Inst().HideUI(b, true); };
  Take();
  ui().HideUI(b, true, true);
  FrameLoop::Inst().Tick();
  EXPECT_EQ(Take().count("B deleted"), 1);
  EXPECT_EQ(ui().GetCurrentActivePageId(), "A^-1");
}

// The dimming of 0.6 moves to whatever is on top: from P to Q, from Q to the tip, and back to P
// once both have gone.
TEST_P(Screens, OnlyTheTopPopupDims) {
  Show("A");
  Probe *p = Show("P"), *q = Show("Q");
  EXPECT_EQ(p->Mask(), 0);
  EXPECT_EQ(q->Mask(), 0.6);
  ui().ShowCommonTipSmall("text");
  EXPECT_EQ(q->Mask(), 0);
  EXPECT_EQ(ui().GetCurrentActiveUI(), nullptr) << "a tip is on top";
  ui().HideAllCommonTip();
  ui().HideUI("Q");
  EXPECT_EQ(p->Mask(), 0.6);
}

TEST_P(Screens, TheBackKeyClosesTheTopViewOnPhones) {
  Show("A");
  Show("P");
  ui().ShowCommonTipSmall("text");
  // PressEsc only sets a flag, so a tick has to follow before anything can happen.
  const auto escape = [] {
    ui().PressEsc();
    FrameLoop::Inst().Tick();
  };
  // An open tip holds the key back in both layouts, so the tip and P are still there. Without the
  // tip the second press closes P on phones, and A below it stays.
  escape();
  EXPECT_EQ(ui().CommonTips().size(), 1u);
  EXPECT_TRUE(ui().GetExistUIView("P"));
  ui().HideAllCommonTip();
  escape();
  EXPECT_EQ(ui().GetExistUIView("P") == nullptr, phone());
  EXPECT_TRUE(ui().GetExistUIView("A"));
}

TEST_P(Screens, AClosedViewAndItsPanelsHearNothingMore) {
  UIBase* view = Show("P");
  auto* panel = new ProbePanel(view);
  int heard = 0;
  Msgs::Inst().Reg("loose", view, [&](const Args&) { ++heard; });
  Msgs::Inst().Register("typed", panel, [&] { ++heard; });
  FrameLoop::Inst().NextTick(panel, [&] { ++heard; });
  ui().HideUI(view);
  // Both messages go out before the tick, while the hidden view still waits for its deletion.
  // Silence must therefore come from the hiding itself and not from a destructor.
  Msgs::Inst().Fire("loose");
  Msgs::Inst().Send("typed");
  FrameLoop::Inst().Tick();
  EXPECT_EQ(heard, 0);
}

TEST_P(Screens, HideAllExceptSparesOneAndThePermanent) {
  Show("A");
  Show("P")->isPermanent = true;
  Show("B");
  ui().HideAllUIExcept("A^-1", true);
  EXPECT_TRUE(ui().GetExistUIView("A"));
  EXPECT_TRUE(ui().GetExistUIView("P"));
  EXPECT_FALSE(ui().GetExistUIView("B"));
}

// A panel that is switched off gets neither Init nor OnShow. The exception of "bad" is contained,
// so "good" and the view itself still follow.
TEST_P(Screens, PanelsAreShownBeforeTheirViewAndOneFailureStopsNobody) {
  ui().RegisterView("Panels", [] {
    auto* view = new Probe;
    for (const char* name : {"bad", "off", "good"}) (new ProbePanel(view))->setObjectName(name);
    view->findChild<ProbePanel*>("off")->SetShown(false);
    return view;
  });
  Probe* view = Show("Panels");
  EXPECT_THAT(Take(), ElementsAre("bad Init", "bad OnShow", "good Init", "good OnShow", "Panels OnShow"));

  auto* good = view->findChild<ProbePanel*>("good");
  // One tick on top gives one update. The ticking after A covers the view adds none, so the count
  // stays 1.
  FrameLoop::Inst().Tick();
  Show("A");  // covers it
  FrameLoop::Inst().Tick(3);
  EXPECT_EQ(good->updates, 1);
  EXPECT_EQ(view->findChild<ProbePanel*>("off")->updates, 0);
}

TEST_P(Screens, AMissingTemplateGivesNoView) {
  EXPECT_EQ(Show("Nowhere"), nullptr);
  // Hiding an unknown type, or a known one that was never shown, has to pass quietly.
  ui().HideUI("Nowhere");
  ui().HideUI("A");
}

TEST_P(Screens, ViewNamesFollowTheLayout) {
  // Wakes the manager, which fills in the names. They are static and outlive a test, so the texts
  // of the other layout may still be in them.
  ui();
  EXPECT_EQ(UIType::UIMainPage, phone() ? "UIMainPage" : "UIMainPage_PC");
  EXPECT_EQ(UIType::UISearchPage, phone() ? "UISearchPanel" : "UISearchPanel_PC");
  EXPECT_EQ(UIType::UIShop, "UIShop");
  EXPECT_EQ(UIType::UIShare, phone() ? "UIShare" : "UIShare_PC");
}

}  // namespace
