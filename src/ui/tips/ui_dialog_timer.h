#pragma once

#include <functional>

#include "engine/singleton.h"
#include "ui/kit/controls.h"

// The small notices that go by themselves, drawn above the popups: those of UIDialogTimer and UIDialogTip.
class TimedDialogs : public QObject, public SingletonBase<TimedDialogs> {
  Q_OBJECT

 public:
  UIRows* const rows = new UIRows(this);
};

// A notice that counts down, or a ring to wait by; an event or a button ends it early. One is open at a time.
class UIDialogTimer : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by Show()")
  UI_PART(UIButton, ConfirmBtn)
  UI_PART(UIButton, CancelBtn)
  UI_PART(UIButton, CloseBtn)
  UI_PART(UIText, TipText)
  UI_PART(UIText, TimerText)
  UI_VALUE(bool, ring, Ring, false)
  Q_PROPERTY(bool isDialog READ IsDialog CONSTANT)

 public:
  enum class DialogType { OKCANCEL, OK, OKCANCELTIMER, Ring, Tip, YESNO, YESNOTIMER, YESNOSTOPTIMER };
  enum class eClickType { Unkown = -1, OK = 1, CANCEL, CLOSE, Back, TIMEOUT };
  using Callback = std::function<void(eClickType)>;

  // Shows frontStr, the seconds left of targetTimeLen and backStr; closes as cancelled after `timer` seconds.
  static UIDialogTimer* Show(const QString& eventKey, const QString& frontStr, double targetTimeLen,
                             const QString& backStr, double timer, DialogType type = DialogType::Tip,
                             Callback dele = {});
  static UIDialogTimer* WaitRing(const QString& eventKey, double targetTimeLen = 6, double timer = 6);
  static void CloseDialog();

  void SetTipText(const QString& eventStr, const QString& a, const QString& b, double targetTime,
                  double destorySelfTime);
  void ShowTimer(int timer);  // a second count-down, which ends as cancelled
  void SetUIDialogType(DialogType type);
  void ShowTimerText(const QString& text = {});  // without one: the seconds left
  void ShowTimerImg(const QString& text) { TimerText->Show(), ShowTimerText(text); }
  void ShowTipText();
  void Destory();
  bool IsDialog() const { return true; }

 private:
  UIDialogTimer(DialogType type, Callback callback);
  void Open();
  void End(eClickType how);
  void DestorySelfTimer();
  void UpdageTargetTimer();

  inline static QPointer<UIDialogTimer> dialog_;
  Callback callback_;
  QString eventKey_, frontStr_, backStr_;
  double desotrySelfTimeLen_ = 4, targetLeftTimeLen_ = 0;
  int timeOut_ = -1;
};

// The same with buttons to press.
struct UIDialogTimerOnBtn {
  static UIDialogTimer* Show(const QString& eventKey, const QString& frontStr, double targetTimeLen,
                             const QString& backStr, double timer, UIDialogTimer::Callback dele = {}) {
    return UIDialogTimer::Show(eventKey, frontStr, targetTimeLen, backStr, timer,
                               UIDialogTimer::DialogType::OKCANCELTIMER, std::move(dele));
  }
};

// A line of text that goes after a moment.
class UIDialogTip : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by Show()")
  UI_PART(UIText, TipText)
  UI_VALUE(bool, ring, Ring, false)
  Q_PROPERTY(bool isDialog READ IsDialog CONSTANT)

 public:
  enum class UIDialogTipType { OK, OK_TIMER };
  enum class ClickType { Unkown = -1, OK = 1, CANCEL, CLOSE, Back, TIMEOUT, CheckRefuse, UnCheckRefuse };
  using Callback = std::function<void(ClickType)>;

  // With isturn, the callback hears of the end.
  static UIDialogTip* Show(const QString& text, double timer = 1.6, bool isturn = false,
                           Callback TipEndcallBack = {}, UIDialogTipType style = UIDialogTipType::OK);
  void ShowTipText(const QString& text) { TipText->SetText(text); }
  void SetTimer(double timer);  // seconds from now
  void SetIsTurnType(bool isturn) { isTurn_ = isturn; }
  void SetStype(UIDialogTipType style) { SetRing(style == UIDialogTipType::OK_TIMER); }
  void DestorySelf();
  bool IsDialog() const { return false; }

 private:
  UIDialogTip() = default;
  bool isTurn_ = false;
  Callback callback_;
};
