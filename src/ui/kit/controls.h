#pragma once

#include <QImage>
#include <QPointer>
#include <QStringList>

#include <functional>

#include "ui/kit/ui_part.h"
#include "ui/kit/ui_rows.h"

// The control objects: what a view's class holds and its template draws. A callback is given with its owner
// and ends with it; it may delete the control, the view or itself:
//   btnSend->OnClick(this, &UIChatView::OnSendClick);
//   togSound->OnChange(this, [this](bool on) { … });
// Setters report a change as a person's own change is reported; the setter beside each, ending in Silently,
// does not. Press(), Type(), Submit(), Select(), Drag() do what a person does: nothing when the control is
// hidden or inert.

// A button, or anything else that is pressed: a head, a tile, a name.
class UIButton : public UIPart {
  Q_OBJECT
  QML_ELEMENT
  UI_VALUE(bool, selected, Selected, false)  // drawn as the chosen one
  UI_VALUE(bool, redPoint, RedPoint, false)  // something new waits behind it
  UI_VALUE(bool, hovered, Hovered, false)    // follows the pointer
  UI_VALUE(QString, note, Note, {})          // a small second text, such as a count or a price
  UI_VALUE(bool, busy, Busy, false)          // what it asked for is under way: it takes no press (Await)
  // Tells double clicks apart: a single one is then reported only after half a second.
  UI_VALUE(bool, openDoubleClick, OpenDoubleClick, false)

 public:
  using UIPart::UIPart;
  UI_HEAR(OnClick, clicked)
  UI_HEAR(OnRightClick, rightClicked)
  UI_HEAR(OnDoubleClick, doubleClicked)
  UI_HEAR(OnLongPress, longPressed)
  // The right button, or a tap where there is none (phones).
  UI_HEAR(OnMenu, menuAsked)
  void RemoveAllListeners();

  // For a press that asks a server: no other counts until SetBusy(false), or until the time is up.
  void Await(double seconds);

  Q_INVOKABLE void Press();
  // One press of the pointer; with OpenDoubleClick a second one makes it a double click.
  Q_INVOKABLE void Tap();
  Q_INVOKABLE bool HearsLongPress() const;
  Q_INVOKABLE void PressRight();
  Q_INVOKABLE void PressTwice() {
    if (Usable()) Q_EMIT doubleClicked();
  }
  Q_INVOKABLE void PressLong() {
    if (Usable()) Q_EMIT longPressed();
  }

 Q_SIGNALS:
  void clicked();
  void rightClicked();
  void doubleClicked();
  void longPressed();
  void menuAsked();

 private:
  int taps_ = 0;
};

class UIText : public UIPart {
  Q_OBJECT
  QML_ELEMENT
  UI_VALUE(int, fontSize, FontSize, 0)  // 0: as the template has it
  UI_VALUE(bool, bold, Bold, false)
  UI_VALUE(bool, rich, Rich, false)  // the text holds our own tags (colour, bold, link …)

 public:
  using UIPart::UIPart;
  UI_HEAR(OnLink, linkActivated)

 Q_SIGNALS:
  void linkActivated(const QString& link);
};

class UIToggleGroup;

class UIToggle : public UIPart {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isOn READ IsOn WRITE SetIsOn NOTIFY isOnChanged)
  UI_VALUE(bool, redPoint, RedPoint, false)

 public:
  using UIPart::UIPart;
  ~UIToggle() override;
  bool IsOn() const { return isOn_; }
  void SetIsOn(bool on) { Set(on, true); }
  void SetIsOnSilently(bool on) { Set(on, false); }
  void SetGroup(UIToggleGroup* group);  // none: leaves its group
  UIToggleGroup* Group() const { return group_; }
  UI_HEAR(OnChange, valueChanged)
  void RemoveAllListeners();

  Q_INVOKABLE void Press();

 Q_SIGNALS:
  void isOnChanged();            // for the template
  void valueChanged(bool isOn);  // for listeners

 private:
  friend class UIToggleGroup;
  void Set(bool on, bool report);
  bool isOn_ = false;
  QPointer<UIToggleGroup> group_;
};

// At most one toggle of a group is on. Once one is, it goes off only when another goes on, unless
// AllowSwitchOff. The one that goes off reports first.
class UIToggleGroup : public QObject {
  Q_OBJECT
  QML_ELEMENT

 public:
  explicit UIToggleGroup(QObject* parent = nullptr) : QObject(parent) {}
  void Add(UIToggle* toggle) { toggle->SetGroup(this); }
  void SetAllowSwitchOff(bool allow) { allowSwitchOff_ = allow; }
  void SetAllTogglesOff(bool report = true);
  UIToggle* ActiveToggle() const;  // none when all are off
  const std::vector<UIToggle*>& Toggles() const { return toggles_; }

 private:
  friend class UIToggle;
  bool allowSwitchOff_ = false;
  std::vector<UIToggle*> toggles_;
};

class UIInput : public UIPart {
  Q_OBJECT
  QML_ELEMENT
  UI_VALUE(QString, placeholder, Placeholder, {})
  UI_VALUE(int, characterLimit, CharacterLimit, 0)  // UTF-16 units; 0: none
  UI_VALUE(bool, readOnly, ReadOnly, false)
  UI_VALUE(bool, password, Password, false)
  UI_VALUE(bool, digitsOnly, DigitsOnly, false)
  UI_VALUE(bool, focused, Focused, false)  // follows the keyboard focus

 public:
  explicit UIInput(QObject* parent = nullptr);
  void SetTextSilently(const QString& text);
  UI_HEAR(OnChange, valueChanged)
  UI_HEAR(OnSubmit, submitted)
  UI_HEAR(OnEndEdit, endEdited)
  void RemoveAllListeners();

  void Focus() { Q_EMIT focusRequested(); }
  Q_INVOKABLE void Type(const QString& text);  // the whole new text; cut to what the field accepts
  Q_INVOKABLE void Submit();                   // the enter key
  void Submit(const QString& text) { Type(text), Submit(); }
  Q_INVOKABLE void EndEdit();  // the focus went away; reported when something was typed since
  QString Accepted(QString text) const;

 Q_SIGNALS:
  void valueChanged(const QString& text);
  void submitted(const QString& text);
  void endEdited(const QString& text);  // after submitted, or when the focus goes
  void focusRequested();

 private:
  bool silent_ = false, typed_ = false;
};

class UIImage : public UIPart {
  Q_OBJECT
  QML_ELEMENT
  UI_VALUE(double, fillAmount, FillAmount, 1)  // the part of it that is drawn, from the left or clockwise
  UI_VALUE(QImage, picture, Picture, {})       // drawn in place of the sprite when there is one

 public:
  using UIPart::UIPart;
};

class UISlider : public UIPart {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(double value READ Value WRITE SetValue NOTIFY valueShown)
  UI_VALUE(double, minValue, MinValue, 0)
  UI_VALUE(double, maxValue, MaxValue, 1)
  UI_VALUE(bool, wholeNumbers, WholeNumbers, false)

 public:
  explicit UISlider(QObject* parent = nullptr);
  void SetRange(double min, double max) { SetMinValue(min), SetMaxValue(max); }
  double Value() const { return value_; }
  void SetValue(double value) { Set(value, true); }
  void SetValueSilently(double value) { Set(value, false); }
  UI_HEAR(OnChange, valueChanged)
  UI_HEAR(OnRelease, released)

  Q_INVOKABLE void Drag(double value) {
    if (Usable()) SetValue(value);
  }
  Q_INVOKABLE void Release() { Q_EMIT released(value_); }

 Q_SIGNALS:
  void valueShown();                // for the template
  void valueChanged(double value);  // for listeners
  void released(double value);      // the drag or key press ended

 private:
  void Set(double value, bool report);
  double value_ = 0;
};

// A scrolled area. Positions run from 0 to 1; vertically 1 is the top.
class UIScroll : public UIPart {
  Q_OBJECT
  QML_ELEMENT
  UI_VALUE(double, horizontal, Horizontal, 0)
  UI_VALUE(double, vertical, Vertical, 1)

 public:
  using UIPart::UIPart;
};

#include "ui/kit/ui_drop_down.h"
