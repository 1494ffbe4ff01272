#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// A new nickname. The argument says why: 0 the present one is not allowed, 1 an item is used for it.
class UIModifyNameView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIImage, imgHead)
  UI_PART(UIInput, inputName)
  UI_PART(UIText, textLimit)
  UI_PART(UIText, textTip)
  UI_PART(UIToggle, togTipMark)  // on: the name can be had
  UI_PART(UIButton, btnRandom)
  UI_PART(UIButton, btnConfirm)
  UI_VALUE(int, nameChangeType, NameChangeType, 0)

 public:
  using UIBase::UIBase;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  QString Name() const;
  void ShowCounter();
  void SetNickNameTip(const QString& text, bool warning);
  bool NickNameCheck();
  void OnInputChanged();
  void OnBtnRandomClick();
  void OnBtnComfirmClick();
  void ChangeCallBack(int errorCode);
  void Confirm(const Args& reply);

  QString sentName_;
};
