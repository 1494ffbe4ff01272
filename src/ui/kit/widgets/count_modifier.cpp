/*
 * Steps a number by a fixed amount with two buttons, and after each change redraws it and switches
 * off a button whose limit is reached.
 */
#include "ui/kit/widgets/count_modifier.h"

#include "foundation/language/language_manager.h"

CountModifier::CountModifier(QObject* parent) : QObject(parent) {
  btnPlus->OnClick(this, [this] { Step(1); });
  btnMinus->OnClick(this, [this] { Step(-1); });
  Show();
}

void CountModifier::Init(double defaultValue, double delta) {
  value_ = defaultValue;
  delta_ = delta;
  Show();
}

void CountModifier::SetLimitValue(double max, double min, bool limitMax, bool limitMin) {
  max_ = std::max(max, min);
  min_ = min;
  limitMax_ = limitMax;
  limitMin_ = limitMin;
  value_ = min;
  Show();
}

void CountModifier::Step(int direction) {
  const bool limited = direction > 0 ? limitMax_ : limitMin_;
  const double limit = direction > 0 ? max_ : min_;
  // The sign lets one test serve both ways: stepping down from 3 with limit 0 gives -3, not
  // reached; at 0 it gives 0, reached.
  const auto reached = [&] { return limited && (value_ - limit) * direction >= 0; };
  if (reached()) return;
  value_ += direction * delta_;
  // From 9 by 2 with a maximum of 10, this gives 10; uncorrected, 11 stays.
  if (correctLimit_ && reached()) value_ = limit;
  Show();
  // The copy stays alive even if the action calls SetAction.
  if (const auto action = action_) action();
}

QString CountModifier::GetValueStr(const QString& format) {
  format_ = format;
  return FillPlaceholders("{0:" + format_ + "}", {value_});
}

void CountModifier::Show() {
  textCurValue->SetText(GetValueStr(format_));
  btnPlus->SetInteractable(!limitMax_ || value_ < max_);
  btnMinus->SetInteractable(!limitMin_ || value_ > min_);
}
