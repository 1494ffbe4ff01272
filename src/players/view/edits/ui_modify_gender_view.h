#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// The gender on the own profile. The argument is the present one: 0 male, anything else female.
class UIModifyGenderView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIToggle, togMale)
  UI_PART(UIToggle, togFemale)
  UI_PART(UIButton, btnConfirm)

 public:
  using UIBase::UIBase;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  void OnBtnComfirmClick();
};
