/*
 * Checks the tips, rings, timed dialogs and popups through the singletons that the program itself
 * uses. A test shows something, presses a button, fires an event or lets time pass, and then looks
 * at what is still open and which callbacks ran. Time is simulated: Seconds() ticks the FrameLoop,
 * so the waits are chosen to fall clearly before or after a deadline.
 */
#include <gmock/gmock.h>

#include "engine/frame_loop.h"
#include "foundation/msgs.h"
#include "ui/tips/notification_manager.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/tips/ui_dialog_timer.h"
#include "ui/ui_manager.h"

using testing::ElementsAre;
using enum TipData::TipType;

namespace {

class Tips : public testing::Test {
 protected:
  // The tests share singletons such as UIManager, so what one test leaves open must not reach the
  // next.
  void TearDown() override { Services::DropAll(); }
  static UIManager& ui() { return UIManager::Inst(); }
  // The newest tip is the last in CommonTips(), so this also works while older ones are open.
  static UICommonTipView* Show(const TipData& data) {
    ui().ShowCommonTipSmall(data);
    return ui().CommonTips().back();
  }
  static void Seconds(double seconds) { FrameLoop::Inst().TickSeconds(seconds); }
};

// Close appears for None, which has no other button, and for CommitClose; showBtnClose adds it to
// a type that lacks it.
TEST_F(Tips, ButtonsFollowTheType) {
  const struct {
    TipData::TipType type;
    bool showClose, commit, cancel, close;
  } cases[] = {{None, false, false, false, true},
               {Commit, false, true, false, false},
               {Commit, true, true, false, true},
               {CommitCancel, false, true, true, false},
               {CommitClose, false, true, false, true}};
  for (const auto& c : cases) {
    auto* tip = Show({.type = c.type, .showBtnClose = c.showClose});
    EXPECT_EQ(tip->buttonCommit->Visible(), c.commit);
    EXPECT_EQ(tip->buttonCancel->Visible(), c.cancel);
    EXPECT_EQ(tip->buttonClose->Visible(), c.close);
  }
}

TEST_F(Tips, KeysTakeOnlyWhatDoesNoHarm) {
  int done = 0;
  const auto act = [&done] { ++done; };
  // A case names the button that Enter may take, whether Esc closes the tip, and how often the
  // action then runs. In the fourth, Enter gets nothing because the button has an action, yet Esc
  // presses it, as its label reads like the usual cancel button.
  const struct {
    TipData data;
    UIButton* const UICommonTipView::*enter;
    bool escapes;
    int does;
  } cases[] = {{{}, &UICommonTipView::buttonCommit, true, 0},
               {{.actionCommit = act}, nullptr, false, 0},
               {{.actionCommit = TidyUp{act}}, &UICommonTipView::buttonCommit, true, 1},
               {{.contentCommit = "取消", .actionCommit = act}, nullptr, true, 1},
               {{.showBtnClose = true, .actionCommit = act}, &UICommonTipView::buttonClose, true, 0},
               {{.type = CommitCancel, .actionCommit = act}, &UICommonTipView::buttonCancel, true, 0}};
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    done = 0;
    auto* tip = Show(c.data);
    EXPECT_EQ(tip->SafeAnswer(), c.enter ? tip->*c.enter : nullptr);
    // Lets OnKeyEsc act at once instead of waiting until IsSettled().
    tip->SetAsked(true);
    tip->OnKeyEsc();
    EXPECT_EQ(ui().CommonTips().empty(), c.escapes);
    EXPECT_EQ(done, c.does);
    // Clears away a tip that Esc left open, or the next case would find CommonTips() filled.
    ui().HideAllCommonTip();
  }
}

// A tip opened from within a toggle's handler counts as asked for, so Esc works on it without the
// waiting time.
TEST_F(Tips, AQuestionOfASettingWasAskedFor) {
  UIToggle toggle;
  toggle.OnChange(&toggle, [](bool) { Show({.type = CommitCancel}); });
  toggle.Press();
  EXPECT_TRUE(ui().CommonTips().back()->Asked());
}

TEST_F(Tips, ACountDownEndsAsCancelled) {
  int cancelled = 0;
  auto* tip = Show({.type = CommitCancel, .actionCancel = [&] { ++cancelled; }, .timer = 3});
  EXPECT_EQ(tip->textTimer->Text(), "3 秒后取消");
  // 3 - 1.2 leaves 1.8 seconds, which is rounded to 2; another 1.9 seconds take it past the end.
  Seconds(1.2);
  EXPECT_EQ(tip->textTimer->Text(), "2 秒后取消");
  Seconds(1.9);
  EXPECT_EQ(cancelled, 1);
  EXPECT_TRUE(ui().CommonTips().empty());

  Show({.type = Commit, .actionCancel = [&] { ++cancelled; }, .timer = 1});
  Seconds(1.1);
  EXPECT_EQ(cancelled, 1) << "only a tip with a cancel button has that action";
  EXPECT_TRUE(ui().CommonTips().empty());
}

// Both tips with the event go, and the third, which names none, stays.
TEST_F(Tips, OneEventClosesAllThatWaitForIt) {
  Show({.closeEvent = "over"});
  Show({.closeEvent = "over"});
  Show({});
  Msgs::Inst().Fire(QString("over"));
  EXPECT_EQ(ui().CommonTips().size(), 1u);
}

// The action hides its own tip while OnBtnCommitClick is still running, and that method then hides
// the same tip once more. The new tip has to survive this.
TEST_F(Tips, AnActionMayCloseItsOwnTipAndOpenAnother) {
  Show({.actionCommit = [] {
    ui().HideAllCommonTip();
    ui().ShowCommonTipSmall("next");
  }})->buttonCommit->Press();
  Seconds(0.1);
  ASSERT_EQ(ui().CommonTips().size(), 1u);
  EXPECT_EQ(ui().CommonTips()[0]->textContent->Text(), "next");
}

TEST_F(Tips, CommittingMayLeaveItOpenOrCloseAll) {
  Show({.hideOnCommit = false})->buttonCommit->Press();
  EXPECT_EQ(ui().CommonTips().size(), 1u);
  // The tip of the first step is still open here, so an empty list shows that both were closed.
  Show({.hideAllOnCommit = true})->buttonCommit->Press();
  EXPECT_TRUE(ui().CommonTips().empty());
}

// The second tip reuses the item of the first. At 2.5 seconds the first one's end, due at 2, has
// passed and must not have hidden the second, which lasts until 3. The mask went with the first
// text, since the second doesn't ask for one.
TEST_F(Tips, ALateHideSparesTheNextFloatingTip) {
  ui().ShowFloatOnTip("first", FloatOnTips::BackStyle::Green, FloatOnTips::Centre, 2, true, false, {}, true);
  Seconds(1);
  ui().ShowFloatOnTip("second", FloatOnTips::BackStyle::Gray, FloatOnTips::Top, 2, true, true);
  const auto* tip = static_cast<FloatOnTipItem*>(ui().FloatTips()->ItemPool()->Elements().at(0));
  Seconds(1.5);
  EXPECT_TRUE(tip->IsActive());
  EXPECT_EQ(tip->Text(), "second(1)");
  EXPECT_FALSE(ui().FloatTips()->IsMasked());
  Seconds(0.6);
  EXPECT_FALSE(tip->IsActive());
}

// The shorter tip ends at 1 second while the longer one runs until 3, so the mask is still there
// at 1.5 and gone at 3.5.
TEST_F(Tips, TheMaskStaysWhileATipNeedsIt) {
  const auto show = [](double seconds, bool mask) {
    ui().ShowFloatOnTip("x", FloatOnTips::BackStyle::Green, FloatOnTips::Centre, seconds, false, false, {},
                        mask);
  };
  show(3, true);
  show(1, true);
  Seconds(1.5);
  EXPECT_TRUE(ui().FloatTips()->IsMasked());
  Seconds(2);
  EXPECT_FALSE(ui().FloatTips()->IsMasked());
}

// A second call restarts the wait and replaces the callback: the ring, due to end at 2 seconds,
// now ends at 3, and "first" isn't heard.
TEST_F(Tips, TheLoadRingWaitsOnceAnew) {
  QStringList ended;
  ui().ShowLoadRing(2, [&] { ended << "first"; });
  Seconds(1);
  ui().ShowLoadRing(2, [&] { ended << "second"; });
  Seconds(1.5);
  EXPECT_TRUE(ui().LoadRing()->IsShown());
  Seconds(1);
  EXPECT_FALSE(ui().LoadRing()->IsShown());
  EXPECT_THAT(ended, ElementsAre("second"));
  ui().ShowLoadRing(1, [&] { ended << "third"; });
  // Hiding the ring by hand drops its callback, so the list still has one entry after the time is
  // over.
  ui().HideLoadRing();
  Seconds(2);
  EXPECT_EQ(ended.size(), 1);
}

TEST_F(Tips, TimedDialogsCountAndGo) {
  std::vector<int> ends;
  const auto end = [&](UIDialogTimer::eClickType how) { ends.push_back(static_cast<int>(how)); };
  auto* dialog = UIDialogTimer::Show("stop", "维护(", 5, ")", 5, UIDialogTimer::DialogType::Tip, end);
  // Opening the dialog already counts one second down, so 5 shows as 4.
  EXPECT_EQ(dialog->TipText->Text(), "维护(4)");
  Seconds(2);
  EXPECT_EQ(dialog->TipText->Text(), "维护(2)");
  Seconds(3.1);
  // 2 is eClickType::CANCEL, for time that ran out; the 3 further down is CLOSE, for the event.
  EXPECT_THAT(ends, ElementsAre(2));
  EXPECT_TRUE(TimedDialogs::Inst().rows->Empty());

  UIDialogTimer::Show("stop", {}, 5, {}, 5, UIDialogTimer::DialogType::Tip, end);
  Msgs::Inst().Fire(QString("stop"));
  EXPECT_THAT(ends, ElementsAre(2, 3));

  int tips = 0;
  UIDialogTip::Show("x", 1, true, [&](auto) { ++tips; });
  EXPECT_EQ(TimedDialogs::Inst().rows->Count(), 1);
  Seconds(1.1);
  EXPECT_EQ(tips, 1);
  EXPECT_TRUE(TimedDialogs::Inst().rows->Empty());
}

TEST_F(Tips, NotificationsComeBackFromTheCache) {
  struct Popup : NotificationBase {
    QString NotificationName() const override { return "box"; }
    void OnEscapeKeyBack() override { calls << "escape"; }
    void OnReset() override { calls << "reset"; }
    QStringList calls;
  };
  auto& manager = NotificationManager::Inst();
  // Nothing is cached yet, so Add ends in load(), which gives null.
  EXPECT_EQ(manager.Add("box"), nullptr);
  EXPECT_EQ(manager.CurrentNotificationName(), "");
  const auto popup = std::make_shared<Popup>();
  // push() calls neither OnReset nor OnShow, so the one "reset" expected below comes from the
  // second Add.
  manager.push(popup);
  EXPECT_TRUE(manager.Remove("box"));
  EXPECT_TRUE(manager.IsEmpty());
  EXPECT_EQ(manager.Add("box"), popup);
  manager.OnEscapeKeyUp();
  EXPECT_THAT(popup->calls, ElementsAre("reset", "escape"));
  EXPECT_TRUE(popup->IsShow());
}

}  // namespace
