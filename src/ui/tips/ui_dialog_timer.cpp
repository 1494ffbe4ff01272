/*
 * Shows small timed notices as rows of TimedDialogs and takes them away again. UIDialogTimer keeps
 * one dialog open at a time and ticks it once a second; time, event and buttons all go through
 * End, which reports how it ended and then calls Destory. UIDialogTip is a plain text with a
 * single timer, and several can be open together. Both leave through Dismiss, which stops their
 * timers and removes the row.
 */
#include "ui/tips/ui_dialog_timer.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/msgs.h"

namespace {
// Gone from the screen at once, deleted after the running call.
void Dismiss(QObject* dialog) {
  UIRows* rows = TimedDialogs::Inst().rows;
  FrameLoop::Inst().CancelAll(dialog);
  // The index is negative once the row is gone, so dismissing the same object twice does nothing
  // more.
  const int row = rows->IndexOf(dialog);
  if (row >= 0) rows->Remove(row);
}

QString Whole(double seconds) {
  // The cast cuts off the fraction: 4.9 shows as 4.
  return QString::number(static_cast<int>(seconds));
}
}  // namespace

// --- UIDialogTimer ---

UIDialogTimer::UIDialogTimer(DialogType type, Callback callback) : callback_(std::move(callback)) {
  ConfirmBtn->OnClick(this, [this] { End(eClickType::OK); });
  CancelBtn->OnClick(this, [this] { End(eClickType::CANCEL); });
  CloseBtn->OnClick(this, [this] { End(eClickType::CLOSE); });
  SetUIDialogType(type);
  TimerText->Hide();
}

void UIDialogTimer::SetUIDialogType(DialogType type) {
  SetRing(type == DialogType::Ring);
  // Ring and Tip have no buttons and end by time or event; OK lacks just the cancel button.
  const bool buttons = type != DialogType::Ring && type != DialogType::Tip;
  ConfirmBtn->SetVisible(buttons);
  CancelBtn->SetVisible(buttons && type != DialogType::OK);
  CloseBtn->SetVisible(buttons);
}

UIDialogTimer* UIDialogTimer::Show(const QString& eventKey, const QString& frontStr, double targetTimeLen,
                                   const QString& backStr, double timer, DialogType type, Callback dele) {
  // The earlier dialog goes without its callback being called, because CloseDialog uses Destory
  // and not End.
  CloseDialog();
  dialog_ = new UIDialogTimer(type, std::move(dele));
  // Has to come before Open, which registers the event key and counts the first second. With a
  // timer of 0 that first tick already ends the dialog, and Show returns null.
  dialog_->SetTipText(eventKey, frontStr, backStr, targetTimeLen, timer);
  dialog_->Open();
  return dialog_;
}

UIDialogTimer* UIDialogTimer::WaitRing(const QString& eventKey, double targetTimeLen, double timer) {
  return Show(eventKey, {}, targetTimeLen, {}, timer, DialogType::Ring);
}

void UIDialogTimer::CloseDialog() {
  if (dialog_) dialog_->Destory();
}

void UIDialogTimer::SetTipText(const QString& eventStr, const QString& a, const QString& b, double targetTime,
                               double destorySelfTime) {
  eventKey_ = eventStr;
  frontStr_ = a;
  backStr_ = b;
  targetLeftTimeLen_ = targetTime;
  desotrySelfTimeLen_ = destorySelfTime;
  if (targetTime < destorySelfTime)
    qWarning("SetTipText desotrySelfTimeLen is Larget than targetLeftTimeLen");
}

void UIDialogTimer::Open() {
  if (!eventKey_.isEmpty())
    Msgs::Inst().Reg(eventKey_, this, [this](const Args&) { End(eClickType::CLOSE); });
  TimedDialogs::Inst().rows->Add(this);
  auto& loop = FrameLoop::Inst();
  loop.Every(
      this, 1, [this] { DestorySelfTimer(); }, u"DestorySelfTimer"_s);
  loop.Every(
      this, 1, [this] { UpdageTargetTimer(); }, u"UpdageTargetTimer"_s);
  // The first tick comes at once and the others a second apart. A timer of 5 drops to 4 here and
  // to 0 after four seconds, and the fifth second finds 0 and ends the dialog.
  DestorySelfTimer();
  UpdageTargetTimer();
}

void UIDialogTimer::DestorySelfTimer() {
  if (desotrySelfTimeLen_ > 0)
    --desotrySelfTimeLen_;
  else
    End(eClickType::CANCEL);
}

void UIDialogTimer::UpdageTargetTimer() {
  // Reaching 0 stops the number but doesn't close the dialog; that is up to DestorySelfTimer. A
  // target of 0 returns here before any text is set.
  if (targetLeftTimeLen_ <= 0) return;
  --targetLeftTimeLen_;
  ShowTipText();
  ShowTimerText();
}

void UIDialogTimer::ShowTipText() {
  if (!Ring()) TipText->SetText(frontStr_ + Whole(targetLeftTimeLen_) + backStr_);
}

void UIDialogTimer::ShowTimerText(const QString& text) {
  TimerText->SetText(text.isEmpty() ? Whole(targetLeftTimeLen_) : text);
}

void UIDialogTimer::ShowTimer(int timer) {
  TimerText->SetVisible(timer >= 1);
  // A timer of 1 makes the label visible without a countdown. With 3 it shows 2 after one second
  // and 1 after two, and ends as cancelled after three.
  if (timer < 2) return;
  timeOut_ = timer;
  const auto count = [this] {
    if (--timeOut_ >= 1)
      ShowTimerImg(QString::number(timeOut_));
    else
      End(eClickType::CANCEL);
  };
  FrameLoop::Inst().Every(this, 1, count, u"UpdateTimer"_s);
}

void UIDialogTimer::End(eClickType how) {
  // The callback may delete this dialog, so the pointer is checked before it is used again.
  const QPointer<UIDialogTimer> self = this;
  // Taken out before the call, so it runs at most once even if the callback ends the dialog again.
  if (const auto callback = std::exchange(callback_, {})) callback(how);
  if (self) Destory();
}

void UIDialogTimer::Destory() {
  // A callback may have opened another dialog by now; dialog_ then points to that one and must be
  // left alone.
  if (dialog_ == this) dialog_ = nullptr;
  // Emptying the key keeps a second call from unregistering again.
  if (!eventKey_.isEmpty()) Msgs::Inst().UnReg(std::exchange(eventKey_, {}), this);
  Dismiss(this);
}

// --- UIDialogTip ---

UIDialogTip* UIDialogTip::Show(const QString& text, double timer, bool isturn, Callback TipEndcallBack,
                               UIDialogTipType style) {
  auto* tip = new UIDialogTip;
  tip->ShowTipText(text);
  tip->SetStype(style);
  tip->SetIsTurnType(isturn);
  tip->SetTimer(timer);
  tip->callback_ = std::move(TipEndcallBack);
  TimedDialogs::Inst().rows->Add(tip);
  return tip;
}

void UIDialogTip::SetTimer(double timer) {
  FrameLoop::Inst().After(
      this, timer, [this] { DestorySelf(); }, u"DestorySelf"_s);
}

void UIDialogTip::DestorySelf() {
  // Moved to a local first, then the notice leaves the screen, so the callback can open another
  // without the old one still in the rows. Reading isTurn_ after Dismiss works because deletion
  // waits for the running call to end.
  const auto callback = std::exchange(callback_, {});
  Dismiss(this);
  if (isTurn_ && callback) callback(ClickType::Unkown);
}
