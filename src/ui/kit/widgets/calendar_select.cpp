/*
 * Keeps one chosen day, hour and minute and draws the grids, texts and field from them. Init sets
 * the month, builds its day cells and then calls Choose, which stores the choice and lights its
 * cells. Pressing a cell goes straight to Choose, as the month stays; turning the month or year
 * and picking the present time go through Init. Until Init has run there is no month, and so no
 * valid time to read.
 */
#include "ui/kit/widgets/calendar_select.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/literals.h"
#include "foundation/log.h"

static QString TwoDigits(int number) {
  return QString::number(number).rightJustified(2, '0');
}

// Each cell's index is the number it shows, so a pressed or scrolled index serves directly as the
// hour or minute.
static void FillNumbers(UIRows* rows, int count) {
  std::vector<QVariantMap> cells;
  for (int i = 0; i < count; ++i) cells.push_back({{"text", TwoDigits(i)}, {"on", false}});
  rows->Fill(cells);
}

static void LightOnly(UIRows* rows, int index) {
  for (int i = 0; i < rows->Count(); ++i) rows->SetValue(i, "on", i == index);
}

CalendarSelect::CalendarSelect(QObject* parent) : QObject(parent) {
  PrevMonthButton->OnClick(this, [this] { Turn(-1); });
  NextMonthButton->OnClick(this, [this] { Turn(1); });
  PrevYearButton->OnClick(this, [this] { Turn(-12); });
  NextYearButton->OnClick(this, [this] { Turn(12); });
  OnConfirmButton->OnClick(this, &CalendarSelect::OnConfirm);
  OnSelectNowButton->OnClick(this, [this] { SelectTime(Clock::Inst().Now()); });
  SelectDayButton->OnClick(this, [this] { SelectDayPanel->Show(); });
  SelectTimeButton->OnClick(this, [this] {
    SelectTimePanel->Show();
    hours->ScrollTo(hour_, true);
    minutes->ScrollTo(minute_, true);
  });
  days->OnPress(this, [this](int index) {
    // With 3 cells before the 1st, index 3 is day 1 and index 10 is day 8. Cells of other months
    // are not interactable, so the day stays within the month.
    if (days->Value(index, "interactable").toBool()) Choose(index - DaysBefore() + 1, hour_, minute_);
  });
  hours->OnPress(this, [this](int index) { Choose(day_, index, minute_); });
  minutes->OnPress(this, [this](int index) { Choose(day_, hour_, index); });
  TimeParent->Hide();
  SelectTimePanel->Hide();
  FillNumbers(hours, 24);
  FillNumbers(minutes, 60);
}

int CalendarSelect::DaysBefore() const {
  // Qt numbers Monday 1 to Sunday 7. The remainder makes Sunday 0, so a month that starts on a
  // Wednesday has 3 cells before it.
  return month_.dayOfWeek() % 7;
}

QDateTime CalendarSelect::CurrentSelectedTime() const {
  return QDateTime(month_.addDays(day_ - 1), QTime(hour_, minute_), Clock::Inst().Zone());
}

void CalendarSelect::InitShowTime(const QDateTime& showTime) {
  const QDateTime time = showTime.isValid() ? showTime : Clock::Inst().Now();
  Init(time.date().year(), time.date().month(), time.date().day(), time.time().hour(), time.time().minute());
}

void CalendarSelect::SelectTime(const QDateTime& time) {
  InitShowTime(time);
}

void CalendarSelect::Init(int year, int month, int day, int hour, int minute) {
  const QDate first(year, month, 1);
  if (!first.isValid()) return;
  month_ = first;
  yearText->SetText(u"%1年"_s.arg(year));
  monthText->SetText(u"%1月"_s.arg(month));
  ShowText->SetText(u"%1年%2月"_s.arg(year).arg(month));
  FillDays();
  // A day carried over from a longer month is cut to this one's length: 31 becomes 30 in April.
  // This comes after FillDays, whose new cells are all unlit.
  Choose(std::clamp(day, 1, month_.daysInMonth()), std::clamp(hour, 0, 23), std::clamp(minute, 0, 59));
}

void CalendarSelect::FillDays() {
  const QDate today = Clock::Inst().Now().date();
  const int before = DaysBefore(), length = month_.daysInMonth();
  // Fills the last week up to Saturday. A 30-day month from a Wednesday ends on a Thursday (4),
  // which leaves 2 cells: 3 + 30 + 2 = 35, five whole weeks.
  const int after = 6 - month_.addDays(length - 1).dayOfWeek() % 7;
  std::vector<QVariantMap> cells;
  for (int i = -before; i < length + after; ++i) {
    const QDate date = month_.addDays(i);
    const bool inMonth = i >= 0 && i < length;
    // Blanked days keep their cell, or the weekday columns would shift.
    cells.push_back({{"text", inMonth || !onlyCurrentMonthDays_ ? QString::number(date.day()) : QString()},
                     {"interactable", inMonth && (historyDaysInteractable_ || date >= today)},
                     {"on", false}});
  }
  days->Fill(cells);
}

void CalendarSelect::Choose(int day, int hour, int minute) {
  day_ = day, hour_ = hour, minute_ = minute;
  LightOnly(days, DaysBefore() + day - 1);
  LightOnly(hours, hour);
  LightOnly(minutes, minute);
  dayText->SetText(u"%1日"_s.arg(day));
  timeText->SetText(TwoDigits(hour) + ":" + TwoDigits(minute));
  inputField->SetText(CurrentSelectedTime().toString("yyyy-MM-dd HH:mm"));
}

void CalendarSelect::Turn(int months) {
  const QDate to = month_.addMonths(months);
  Init(to.year(), to.month(), day_, hour_, minute_);
}

void CalendarSelect::OnConfirm() {
  Log::Info(u">>>> "_s + CurrentSelectedTime().toString(Qt::ISODate));
  for (UIPart* panel : {TimeParent, SelectDayPanel, SelectTimePanel}) panel->Hide();
  Q_EMIT endEdited(CurrentSelectedTime());
}

void CalendarSelect::OnSelect() {
  TimeParent->Show();
  SelectDayPanel->Show();
  SelectTimePanel->Hide();
}
