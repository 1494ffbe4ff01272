/*
 * Works the widgets by the calls and presses a view would make, and compares the state they end
 * in, with nothing drawn. Time is in the tests' hands: the frame loop is ticked explicitly, and
 * the calendar reads a clock that stands still.
 */
#include <gtest/gtest.h>

#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/singleton.h"
#include "ui/kit/legacy/bubble_event_helper.h"
#include "ui/kit/widgets/calendar_select.h"
#include "ui/kit/widgets/count_modifier.h"
#include "ui/kit/widgets/toggle_switch_page.h"

TEST(ToggleSwitchPage, ToToggleRunsTheActionOnceMore) {
  ToggleSwitchPage pages;
  for (const char* name : {"聊天", "观众", "手顺"}) pages.AddTab(name);
  std::vector<int> ran;
  pages.InitActions([&](int index) { ran.push_back(index); });
  pages.ToToggle(1);
  // This run comes from the toggle's own change; the delayed one waits for the loop.
  EXPECT_EQ(ran, (std::vector{1}));
  // Longer than the default delay of 0.1 seconds.
  FrameLoop::Inst().TickSeconds(0.2);
  EXPECT_EQ(ran, (std::vector{1, 1}));
  pages.ToToggle(1, 0);      // already on: only the forced run
  pages.Toggle(1)->Press();  // the current tab again: nothing
  pages.Toggle(2)->Press();
  // There is no such tab, so nothing runs.
  pages.ToToggle(7);
  // Tab 2 is the last, so this stays on it and runs nothing; the step back then adds the final 1.
  pages.OnToggleClickNext();
  pages.OnToggleClickLast();
  EXPECT_EQ(ran, (std::vector{1, 1, 1, 2, 1}));
  Services::DropAll();
}

TEST(ToggleSwitchPage, ShowsThePanelOfTheChosenTab) {
  ToggleSwitchPageTest pages;
  UIToggle a, b;
  UIPart panelA, panelB;
  pages.AddToggles(&a, &panelA);
  pages.AddToggles(&b, &panelB);
  // This class passes a delay of 0, so the panels change without a tick.
  pages.ToToggle(1);
  EXPECT_TRUE(!panelA.Visible() && panelB.Visible());
}

TEST(CountModifier, StepsWithinItsLimits) {
  CountModifier count;
  count.Init(0, 3);
  count.SetLimitValue(10, 8);
  EXPECT_FALSE(count.btnMinus->Interactable());
  // One step of 3 leads from the lower limit 8 to 11, beyond the upper limit 10.
  count.btnPlus->Press();
  EXPECT_EQ(count.GetIntValue(), 11);  // past the limit unless told to correct
  EXPECT_FALSE(count.btnPlus->Interactable());
  count.SetCorrectLimit(true);
  count.SetLimitValue(10, 8);
  count.btnPlus->Press();
  EXPECT_EQ(count.textCurValue->Text(), "10");
  EXPECT_EQ(count.GetValueStr("0.0"), "10.0");
  // The upper limit lies below the lower one here: the lower wins, and no step is left either way.
  count.SetLimitValue(1, 5);
  EXPECT_TRUE(count.GetIntValue() == 5 && !count.btnPlus->Interactable() && !count.btnMinus->Interactable());
}

// Holds the shared clock at 07:05 on 9 May 2024, UTC, so that "today" is the same on every run.
class Calendar : public testing::Test {
 protected:
  void SetUp() override {
    Clock::Inst().SetZone(QTimeZone::utc());
    Clock::Inst().SetNow(
        [] { return QDateTime(QDate(2024, 5, 9), QTime(7, 5), QTimeZone::utc()).toMSecsSinceEpoch(); });
  }
  void TearDown() override {
    // The clock outlives the test, so the fixed time and zone must not stay in it.
    Clock::Inst().SetNow(nullptr);
    Clock::Inst().SetZone({});
  }
  QVariantMap Day(const QString& text) { return calendar_.days->Row(calendar_.days->IndexOf("text", text)); }
  CalendarSelect calendar_;
};

TEST_F(Calendar, OpensOnNowAndOffersFromTodayOn) {
  calendar_.InitShowTime();
  EXPECT_EQ(calendar_.inputField->Text(), "2024-05-09 07:05");
  // The days come in full weeks, whatever weekday the month begins on.
  EXPECT_EQ(calendar_.days->Count() % 7, 0);
  EXPECT_TRUE(Day("9")["on"].toBool() && Day("9")["interactable"].toBool());
  EXPECT_FALSE(Day("8")["interactable"].toBool());
  calendar_.days->Press(calendar_.days->IndexOf("text", "8"));
  calendar_.days->Press(calendar_.days->IndexOf("text", "20"));
  // Hours count from 0, so row 23 is 23 o'clock; the minutes stay.
  calendar_.hours->Press(23);
  EXPECT_EQ(calendar_.inputField->Text(), "2024-05-20 23:05");
}

TEST_F(Calendar, MonthsTurnOverTheYearAndShortenTheDay) {
  calendar_.Init(2023, 12, 31, 7, 5);
  calendar_.NextMonthButton->Press();
  calendar_.NextMonthButton->Press();
  // December 31 goes by way of January 31 to February, which has 29 days in 2024. A year earlier
  // it has 28, so the day shrinks again.
  EXPECT_EQ(calendar_.inputField->Text(), "2024-02-29 07:05");
  calendar_.PrevYearButton->Press();
  EXPECT_EQ(calendar_.inputField->Text(), "2023-02-28 07:05");
}

TEST_F(Calendar, NeighbouringMonthsFillTheWeeks) {
  calendar_.SetOnlyCurrentMonthDays(false);
  calendar_.Init(2029, 3, 1, 0, 0);  // a Thursday, after a February of 28 days
  // Weeks begin on Sunday, so a Thursday leaves four places before the 1st, for February 25 to 28.
  QStringList first;
  for (int i = 0; i < 5; ++i) first += calendar_.days->Value(i, "text").toString();
  EXPECT_EQ(first, (QStringList{"25", "26", "27", "28", "1"}));
  calendar_.Init(2024, 9, 1, 0, 0);  // starts on a Sunday
  EXPECT_EQ(calendar_.days->Value(0, "text"), "1");
}

TEST(BubbleEventHelper, ReachesTheNearestViewAbove) {
  struct View : QObject, EventView {};
  enum class Event { Tap };
  View outer, inner;
  inner.setParent(&outer);
  // Neither is a view, so the search from the button climbs past the panel to the inner view and
  // ends there.
  QObject panel(&inner), button(&panel);
  QString heard;
  outer.dispatcher.Add(Event::Tap, &outer, [&](const QVariant&) { heard += "outer"; });
  inner.dispatcher.Add(Event::Tap, &inner, [&](const QVariant& data) { heard += data.toString(); });
  BubbleEventHelper helper;
  helper.BubbleDispatch(&button, Event::Tap, "inner");
  helper.ClearViewCache();
  // A view that sends is passed over itself: the outer one hears this.
  helper.BubbleDispatch(&inner, Event::Tap);
  EXPECT_EQ(heard, "innerouter");
}
