#pragma once

#include <QtQmlIntegration/qqmlintegration.h>
#include <QObject>

#include <type_traits>

// A value of a control object: getter Name(), setter SetName(), signal nameChanged(), property `name`.
#define UI_VALUE(Type, name, Name, initial)                            \
  Q_PROPERTY(Type name READ Name WRITE Set##Name NOTIFY name##Changed) \
 public:                                                               \
  Type const& Name() const {                                           \
    return name##_;                                                    \
  }                                                                    \
  void Set##Name(Type const& value) {                                  \
    if (name##_ == value) return;                                      \
    name##_ = value;                                                   \
    Q_EMIT name##Changed();                                            \
  }                                                                    \
  Q_SIGNAL void name##Changed();                                       \
                                                                       \
 private:                                                              \
  Type name##_ = initial;

// Gives a view or a row the control object `name`, as a member and as a constant property for its template:
//   class UIChatView : public UIBase {
//     Q_OBJECT
//     QML_ELEMENT
//     UI_PART(UIButton, btnSend)
//   public: …
#define UI_PART(Type, name)                   \
  Q_PROPERTY(Type* name MEMBER name CONSTANT) \
 public:                                      \
  Type* const name = new Type(this);          \
                                              \
 private:

// The operation by which others hear a signal: `name(owner, action)`; the action ends with its owner.
#define UI_HEAR(name, signal)                                                                      \
  template <class Owner, class F>                                                                  \
  void name(Owner* owner, F&& action) {                                                            \
    connect(this, &std::remove_pointer_t<decltype(this)>::signal, owner, std::forward<F>(action)); \
  }

// Stands while what a person presses or submits is being handled: a popup that opens meanwhile was asked for.
class PersonsAct {
 public:
  PersonsAct() { ++open_; }
  ~PersonsAct() { --open_; }
  PersonsAct(const PersonsAct&) = delete;
  static bool IsOpen() { return open_ > 0; }

 private:
  static inline int open_ = 0;
};

// What every control object has. By itself it is a part of a screen that is only shown, hidden or named:
// `AppPanel { part: view.panelRules }`.
class UIPart : public QObject {
  Q_OBJECT
  QML_ELEMENT
  UI_VALUE(bool, visible, Visible, true)
  UI_VALUE(bool, interactable, Interactable, true)
  UI_VALUE(QString, text, Text, {})
  UI_VALUE(QString, color, Color, {})    // a role of Theme or "#rrggbb"; empty: as the template has it
  UI_VALUE(QString, sprite, Sprite, {})  // an icon name ("back"), a resource path ("Shop/coin") or a URL
  UI_VALUE(double, opacity, Opacity, 1)
  UI_VALUE(QString, hint, Hint, {})  // shown when the pointer rests on it, and read out

 public:
  explicit UIPart(QObject* parent = nullptr) : QObject(parent) {}
  void Show() { SetVisible(true); }
  void Hide() { SetVisible(false); }

  // Whether a person could use it now.
  bool Usable() const { return Visible() && Interactable(); }
};
