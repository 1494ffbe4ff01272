#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Asks for consent to the terms, with links to read them. Refusing ends the application. Argument: whether
// this is the first start; the version check then follows in place of the agree action.
class UIUserServiceView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIButton, btnUserAgreement)
  UI_PART(UIButton, btnPrivate_1)
  UI_PART(UIButton, btnPrivate_2)
  UI_PART(UIButton, btnChildPrivate)
  UI_PART(UIButton, btnThirdPartyShare_1)
  UI_PART(UIButton, btnThirdPartyShare_2)
  UI_PART(UIButton, btnAgree)
  UI_PART(UIButton, btnRefuse)

 public:
  using UIBase::UIBase;
  void Create() override;
  void OnShow(const Args& args, bool isResume) override;
  void SetAgreeAction(std::function<void()> action) { agreeAction_ = std::move(action); }

 private:
  void OnBtnAgreeClick();

  std::function<void()> agreeAction_;
  bool isFirstStart_ = false;
};
