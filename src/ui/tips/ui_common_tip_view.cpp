/*
 * Fills a common tip from its TipData and carries out the answer to it. OnShow copies the data to
 * curTipData, sets texts and buttons and starts the countdown; the button handlers, Update and
 * OnHide then work from that copy. A countdown that runs out and a close event both end in
 * OnBtnCancelClick, so they count as a cancel. UIManager does the closing, and the handlers run an
 * action before they ask for it.
 */
#include "ui/tips/ui_common_tip_view.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "foundation/msgs.h"
#include "ui/ui_manager.h"

namespace {
constexpr QSizeF kSmall{566, 360};
constexpr int kCentre = 4098;

QString TextOr(const QString& key, const char* other) {
  return key.isEmpty() ? QString::fromLatin1(other) : LanguageManager::Inst().GetText(key);
}

// The texts' alignment codes: the low bits say the side, those from 256 on the height.
int AlignmentOf(int code) {
  if (code == kCentre) return Qt::AlignCenter;
  // Bits that aren't tested mean the middle: 257 (256 + 1) gives top left, 1028 (1024 + 4) bottom
  // right, and 2 the centre both ways.
  const int side = code & 1 ? Qt::AlignLeft : code & 4 ? Qt::AlignRight : Qt::AlignHCenter;
  const int height = code & 256 ? Qt::AlignTop : code & 1024 ? Qt::AlignBottom : Qt::AlignVCenter;
  return side | height;
}

// A question says which answer it will take.
QString TimeLeft(double seconds, const UIButton& cancel) {
  // The seconds are rounded, so 1.8 shows as 2 and 0.4 as 0.
  return u"%1 秒后%2"_s.arg(QString::number(qRound(seconds)), cancel.Visible() ? cancel.Text() : u"关闭"_s);
}
}  // namespace

UICommonTipView::UICommonTipView(QQuickItem* parent) : UIBase(parent) {
  canvasType = CanvasType::CanvasGameLogicPopup;
}

void UICommonTipView::OnShow(const Args& args, bool reset) {
  UIBase::OnShow(args, reset);
  // Reset before the check for data, so that a countdown from an earlier showing can't go on in a
  // tip without any.
  left_ = -1;
  IsUsing = true;
  if (!HasArg<TipData>(args, 0)) return;
  // Stored first, because ShowButtons asks IsCommitSafe(), which reads curTipData.
  const TipData& tip = curTipData = Arg<TipData>(args, 0);
  if (tip.isSurprise) Surprise();

  SetPopupSize(tip.popupSize == TipData::PopupSize::Small  ? kSmall
               : tip.popupSize == TipData::PopupSize::Else ? tip.PopupSizeElse
                                                           : QSizeF());
  SetOffset(tip.position);
  SetAlignment(AlignmentOf(tip.contentAlignment));
  textContent->SetRich(tip.richContent);
  textContent->SetText(tip.content);
  textTitle->SetText(tip.title.isEmpty() ? QString() : LanguageManager::Inst().GetText(tip.title));
  textTitle->SetVisible(tip.showImagetitle);
  buttonCommit->SetText(TextOr(tip.contentCommit, "Commit"));
  buttonCancel->SetText(TextOr(tip.contentCancel, "Cancel"));
  SetCommitStyle(static_cast<int>(tip.commitStyle));
  SetCancelStyle(static_cast<int>(tip.cancelStyle));
  ShowButtons(tip.type, tip.showBtnClose);

  if (tip.timer > 0) left_ = tip.timer;
  // Has to follow ShowButtons and the cancel button's text, since TimeLeft reads both.
  textTimer->SetText(left_ > 0 ? TimeLeft(left_, *buttonCancel) : QString());
  if (!tip.closeEvent.isEmpty()) {
    qInfo().noquote() << "注册弹窗关闭事件:" + tip.closeEvent;
    Msgs::Inst().Reg(tip.closeEvent, this, &UICommonTipView::OnCloseEvent);
  }
  // Without this, a second OnShow would add the handlers again and one press would run the action
  // twice.
  for (UIButton* button : {buttonCommit, buttonCancel, buttonClose}) button->RemoveAllListeners();
  buttonCommit->OnClick(this, &UICommonTipView::OnBtnCommitClick);
  buttonCancel->OnClick(this, &UICommonTipView::OnBtnCancelClick);
  buttonClose->OnClick(this, &UICommonTipView::OnBtnCloseClick);
}

void UICommonTipView::ShowButtons(TipData::TipType type, bool close) {
  using enum TipData::TipType;
  buttonCommit->SetVisible(type != None);
  buttonCancel->SetVisible(type == CommitCancel);
  buttonClose->SetVisible(close || type == None || type == CommitClose);
  // Cancel comes first. Commit qualifies if it has no action or if its action is a TidyUp itself;
  // a lambda that wraps one isn't recognised, as target<TidyUp>() looks at the exact stored type.
  SetSafeAnswer(buttonCancel->Visible()                     ? buttonCancel
                : buttonCommit->Visible() && IsCommitSafe() ? buttonCommit
                : buttonClose->Visible()                    ? buttonClose
                                                            : nullptr);
}

void UICommonTipView::OnHide() {
  IsUsing = false;
  if (!curTipData.closeEvent.isEmpty())
    Msgs::Inst().UnReg(curTipData.closeEvent, this, &UICommonTipView::OnCloseEvent);
}

// It takes the answer that closes it and does no harm, but not a key that was on its way when it came. A lone
// button that does something, such as signing out, has to be pressed itself.
void UICommonTipView::OnKeyEsc() {
  if (!Asked() && !IsSettled()) return;
  // Close goes before Cancel here, unlike in the safe answer, so Esc on a tip with both buttons
  // doesn't run actionCancel.
  if (buttonClose->Visible()) return buttonClose->Press();
  if (buttonCancel->Visible()) return buttonCancel->Press();
  // Compares the shown words and not the key, so another key with the same text also counts as a
  // cancel.
  const bool cancels = buttonCommit->Text() == LanguageManager::Inst().GetText(u"CommonTip_Btn_1"_s);
  if (curTipData.hideOnCommit && (cancels || IsCommitSafe())) buttonCommit->Press();
}

void UICommonTipView::Update() {
  if (left_ <= 0) return;
  left_ -= FrameLoop::kStep;
  // The small margin absorbs the rounding error of many subtractions, which could otherwise delay
  // the end by a step.
  if (left_ > 1e-6)
    textTimer->SetText(TimeLeft(left_, *buttonCancel));
  else
    OnBtnCancelClick();
}

// An action may close this tip itself; closing it again is harmless.
void UICommonTipView::OnBtnCommitClick() {
  // A copy, because the action may close this tip or change curTipData while it runs; the function
  // and the flags read after it must stay as they were.
  const TipData tip = curTipData;
  if (tip.actionCommit) tip.actionCommit();
  if (tip.hideOnCommit) UIManager::Inst().HideCommonTip(this);
  if (tip.hideAllOnCommit) UIManager::Inst().HideAllCommonTip();
}

void UICommonTipView::OnBtnCancelClick() {
  // Stops the countdown before the action runs, so that Update can't cancel a second time.
  left_ = -1;
  const TipData tip = curTipData;
  if (tip.type == TipData::TipType::CommitCancel && tip.actionCancel) tip.actionCancel();
  UIManager::Inst().HideCommonTip(this);
}

// Runs neither action, even on a tip that has a cancel action.
void UICommonTipView::OnBtnCloseClick() {
  UIManager::Inst().HideCommonTip(this);
}
void UICommonTipView::OnCloseEvent(const Args&) {
  OnBtnCancelClick();
}
