#pragma once

#include <functional>

#include "engine/literals.h"
#include "ui/kit/controls.h"

// A number with a minus and a plus button. AppCount draws it.
class CountModifier : public QObject {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIButton, btnPlus)
  UI_PART(UIButton, btnMinus)
  UI_PART(UIText, textCurValue)

 public:
  explicit CountModifier(QObject* parent = nullptr);

  void Init(double defaultValue = 0, double delta = 1);
  // The value becomes `min`.
  void SetLimitValue(double max, double min, bool limitMax = true, bool limitMin = true);
  void SetCorrectLimit(bool correct) { correctLimit_ = correct; }  // a step past a limit lands on it
  // Runs after each change by a button.
  void SetAction(std::function<void()> action) { action_ = std::move(action); }

  double Value() const { return value_; }
  int GetIntValue() const { return static_cast<int>(value_); }
  QString GetValueStr(const QString& format);  // such as "0.0"; from then on the shown form too

 private:
  void Step(int direction);
  void Show();

  double value_ = 0, delta_ = 1, max_ = 0, min_ = 0;
  bool limitMax_ = true, limitMin_ = true, correctLimit_ = false;
  QString format_ = u"0"_s;
  std::function<void()> action_;
};
