#pragma once

#include <QDateTime>

#include "ui/kit/controls.h"

// Picks a day and a time of day. The field shows the choice as "yyyy-MM-dd HH:mm", which is also how searches
// read it. AppCalendar draws it. Times are the device's local time.
class CalendarSelect : public QObject {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIInput, inputField)
  UI_PART(UIText, yearText)
  UI_PART(UIText, monthText)
  UI_PART(UIText, dayText)
  UI_PART(UIText, timeText)
  UI_PART(UIText, ShowText)
  UI_PART(UIButton, PrevMonthButton)
  UI_PART(UIButton, NextMonthButton)
  UI_PART(UIButton, PrevYearButton)
  UI_PART(UIButton, NextYearButton)
  UI_PART(UIButton, OnConfirmButton)
  UI_PART(UIButton, OnSelectNowButton)
  UI_PART(UIButton, SelectDayButton)
  UI_PART(UIButton, SelectTimeButton)
  UI_PART(UIPart, SelectDayPanel)
  UI_PART(UIPart, SelectTimePanel)
  UI_PART(UIPart, TimeParent)
  UI_PART(UIRows, days)   // whole weeks from Sunday: text ("" for an empty cell), interactable, on
  UI_PART(UIRows, hours)  // text, on
  UI_PART(UIRows, minutes)

 public:
  explicit CalendarSelect(QObject* parent = nullptr);

  void InitShowTime(const QDateTime& showTime = {});  // without one: now
  void Init(int year, int month, int day, int hour, int minute);
  void SelectTime(const QDateTime& time);
  Q_INVOKABLE void OnSelect();  // opens it
  QDateTime CurrentSelectedTime() const;

  void SetOnlyCurrentMonthDays(bool only) { onlyCurrentMonthDays_ = only; }
  void SetHistoryDaysInteractable(bool interactable) { historyDaysInteractable_ = interactable; }
  UI_HEAR(OnEndEdit, endEdited)

 Q_SIGNALS:
  void endEdited(const QDateTime& time);  // confirmed

 private:
  void Turn(int months);
  void FillDays();
  void Choose(int day, int hour, int minute);
  void OnConfirm();
  int DaysBefore() const;  // cells of the first week that belong to the month before

  QDate month_;  // its first day
  int day_ = 1, hour_ = 0, minute_ = 0;
  bool onlyCurrentMonthDays_ = true, historyDaysInteractable_ = false;
};
