/*
 * Sends the text of the field as feedback and tells how it went. The send button is blocked from
 * the click until the result event arrives, or until the input has been turned down. The text is
 * cleared only on success.
 */
#include "hall/view/settings/ui_feedback_view.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "hall/settings/feedback.h"
#include "ui/ui_manager.h"

void UIFeedbackView::Create() {
  UIBase::Create();
  btnSend->OnClick(this, &UIFeedbackView::OnBtnSendClick);
  Msgs::Inst().Reg(QLatin1String(Feedback::kResultEvent), this, &UIFeedbackView::SendCallback);
}

void UIFeedbackView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  inputAdvice->Focus();
}

void UIFeedbackView::OnBtnSendClick() {
  const auto allow = Guarded(this, [this] { btnSend->SetInteractable(true); });
  btnSend->SetInteractable(false);
  if (inputAdvice->Text().isEmpty()) {
    UIManager::Inst().ShowFloatOnTip(u"反馈文本不能为空"_s);
    // An empty text frees the button after three seconds, which also spaces out the floating tips.
    FrameLoop::Inst().After(this, 3, allow);
  } else if (!Feedback::SendFeedback(inputAdvice->Text())) {
    UIManager::Inst().ShowCommonTipSmall(u"内容超出字数限制~"_s);
    allow();
  }
}

void UIFeedbackView::SendCallback(const Args& args) {
  // An event without a code counts as a failure, since -1 stands in for it.
  const bool arrived = Arg<int>(args, 0, -1) == 0;
  if (arrived) inputAdvice->SetText({});
  btnSend->SetInteractable(true);
  Log::Info(u"反馈完成"_s);
  UIManager::Inst().ShowCommonTipSmall(arrived ? u"反馈成功~"_s : u"反馈失败~"_s);
}
