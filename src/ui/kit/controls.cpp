/*
 * Turns presses, typing and drags into state and signals for the control objects. What a person
 * does is checked for Usable and then takes the same setters as the program's own changes. A
 * toggle or slider setter ignores an unchanged value, stores a new one, tells the template and
 * then, unless silent, the listeners. A listener may delete the control, so one that has a second
 * signal to send watches itself through a QPointer.
 */
#include "ui/kit/controls.h"

#include <QMetaMethod>

#include <algorithm>
#include <cmath>

#include "engine/frame_loop.h"
#include "platform/profile.h"

static constexpr double kDoubleClickSeconds = 0.5;

void UIButton::Press() {
  if (!Usable() || Busy()) return;
  const PersonsAct act;
  const QPointer<UIButton> self = this;
  Q_EMIT clicked();
  // Phones have no right button, so the menu follows the click here; elsewhere PressRight asks for
  // it.
  if (self && AppRoot::IsMobilePlat()) Q_EMIT menuAsked();
}

void UIButton::Await(double seconds) {
  SetBusy(true);
  FrameLoop::Inst().After(
      this, seconds, [this] { SetBusy(false); }, "busy");
}

void UIButton::PressRight() {
  if (!Usable()) return;
  const QPointer<UIButton> self = this;
  Q_EMIT rightClicked();
  if (self && !AppRoot::IsMobilePlat()) Q_EMIT menuAsked();
}

// Cuts the press signals alone; property signals, which a template may be bound to, stay
// connected.
void UIButton::RemoveAllListeners() {
  for (auto signal : {&UIButton::clicked, &UIButton::rightClicked, &UIButton::doubleClicked,
                      &UIButton::longPressed, &UIButton::menuAsked})
    disconnect(this, signal, nullptr, nullptr);
}

bool UIButton::HearsLongPress() const {
  return Usable() && isSignalConnected(QMetaMethod::fromSignal(&UIButton::longPressed));
}

void UIButton::Tap() {
  if (!OpenDoubleClick()) return Press();
  ++taps_;
  FrameLoop::Inst().After(
      this, kDoubleClickSeconds,
      [this] {
        // Reset before reporting, since a listener may delete the button. One tap is a press and
        // two are a double click; three or more do nothing. Usable is checked only now, so a
        // button that was hidden meanwhile stays quiet.
        const int taps = std::exchange(taps_, 0);
        if (taps == 1)
          Press();
        else if (taps == 2)
          PressTwice();
      },
      "tap");
}

// --- UIToggle ---

UIToggle::~UIToggle() {
  // The group holds plain pointers, so a toggle must leave its list before it dies.
  SetGroup(nullptr);
}

void UIToggle::SetGroup(UIToggleGroup* group) {
  if (group_ == group) return;
  if (group_) std::erase(group_->toggles_, this);
  group_ = group;
  if (!group) return;
  // Asked before joining, or the toggle would find itself. A toggle that is on gives way to one
  // already on in the group, and being behind it in the list it isn't taken for the active one
  // that Set refuses to switch off.
  const bool wasOn = isOn_ && group->ActiveToggle();
  group->toggles_.push_back(this);
  if (wasOn) SetIsOnSilently(false);
}

void UIToggle::Set(bool on, bool report) {
  if (isOn_ == on) return;
  const QPointer<UIToggle> self = this;
  if (group_) {
    UIToggle* active = group_->ActiveToggle();
    if (!on && active == this && !group_->allowSwitchOff_) return;
    // Set before the other toggle reports, so that its listeners already see this one on.
    isOn_ = on;
    if (on && active) {
      active->isOn_ = false;
      Q_EMIT active->isOnChanged();
      if (report) Q_EMIT active->valueChanged(false);
      if (!self) return;
    }
  }
  isOn_ = on;
  Q_EMIT isOnChanged();
  if (self && report) Q_EMIT valueChanged(on);
}

void UIToggle::Press() {
  if (!Usable()) return;
  const PersonsAct act;
  SetIsOn(!isOn_);
}

void UIToggle::RemoveAllListeners() {
  disconnect(this, &UIToggle::valueChanged, nullptr, nullptr);
}

UIToggle* UIToggleGroup::ActiveToggle() const {
  const auto on =
      std::find_if(toggles_.begin(), toggles_.end(), [](UIToggle* toggle) { return toggle->IsOn(); });
  return on == toggles_.end() ? nullptr : *on;
}

void UIToggleGroup::SetAllTogglesOff(bool report) {
  // Lifted for the moment, because Set would refuse to switch the active toggle off.
  const bool allowed = std::exchange(allowSwitchOff_, true);
  if (UIToggle* active = ActiveToggle()) active->Set(false, report);
  allowSwitchOff_ = allowed;
}

// --- UIInput ---

UIInput::UIInput(QObject* parent) : UIPart(parent) {
  connect(this, &UIPart::textChanged, this, [this] {
    // While silent_ is set, textChanged still goes out but valueChanged doesn't.
    if (!silent_) Q_EMIT valueChanged(Text());
  });
}

void UIInput::SetTextSilently(const QString& text) {
  silent_ = true;
  SetText(text);
  silent_ = false;
}

QString UIInput::Accepted(QString text) const {
  if (DigitsOnly()) text.removeIf([](QChar unit) { return unit < u'0' || unit > u'9'; });
  // Never leaves half of a surrogate pair. With a limit of 3, "ab" and an emoji are 4 units and
  // the third is a high surrogate, so only "ab" stays.
  if (const int limit = CharacterLimit(); limit > 0 && text.size() > limit)
    text.truncate(text[limit - 1].isHighSurrogate() ? limit - 1 : limit);
  return text;
}

void UIInput::Type(const QString& text) {
  if (!Usable() || ReadOnly()) return;
  typed_ = true;
  SetText(Accepted(text));
}

void UIInput::EndEdit() {
  if (std::exchange(typed_, false)) Q_EMIT endEdited(Text());
}

void UIInput::Submit() {
  if (!Usable()) return;
  const PersonsAct act;
  // Cleared because endEdited is sent below; the focus going away afterwards must not report it
  // again.
  typed_ = false;
  const QPointer<UIInput> self = this;
  Q_EMIT submitted(Text());
  if (self) Q_EMIT endEdited(Text());
}

void UIInput::RemoveAllListeners() {
  for (auto signal : {&UIInput::valueChanged, &UIInput::submitted, &UIInput::endEdited})
    disconnect(this, signal, nullptr, nullptr);
}

// --- UISlider ---

UISlider::UISlider(QObject* parent) : UIPart(parent) {
  // Runs after each bound, so SetRange may pass through a minimum above the maximum. From 0..1 to
  // 5..10, a value of 0.5 becomes 5 at the first step and stays 5 at the second.
  const auto keepInRange = [this] { SetValueSilently(value_); };
  connect(this, &UISlider::minValueChanged, this, keepInRange);
  connect(this, &UISlider::maxValueChanged, this, keepInRange);
}

void UISlider::Set(double value, bool report) {
  if (std::isnan(value)) return;
  if (WholeNumbers()) value = std::round(value);
  // The minimum wins when the bounds are crossed, where std::clamp would be undefined. Rounding
  // comes first, so a bound of 2.5 can still be the result with whole numbers.
  value = std::max(MinValue(), std::min(value, MaxValue()));
  if (value == value_) return;
  value_ = value;
  const QPointer<UISlider> self = this;
  Q_EMIT valueShown();
  if (self && report) Q_EMIT valueChanged(value);
}
