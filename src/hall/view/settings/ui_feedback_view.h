#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// A text for the makers. It stays in its field until it has arrived.
class UIFeedbackView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIInput, inputAdvice)
  UI_PART(UIButton, btnSend)

 public:
  using UIBase::UIBase;
  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  void OnBtnSendClick();
  void SendCallback(const Args& args);
};
