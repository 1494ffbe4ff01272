#pragma once

#include "engine/literals.h"
#include "platform/account_sdk/native/account_stand_in.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

using AccountQuestionPtr = std::shared_ptr<const AccountStandIn::Question>;
Q_DECLARE_METATYPE(AccountQuestionPtr)

// Asks for an account of this device: one that was used before, or a name. Closing it is a "no".
class UIAccountChooserView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, textTitle)
  UI_PART(UIRows, accounts)
  UI_PART(UIInput, inputName)
  UI_PART(UIButton, btnEnter)

 public:
  inline static const QString kType = u"UIAccountChooser"_s;
  using UIBase::UIBase;
  void Create() override;
  void OnShow(const Args& args, bool isResume) override;
  void OnHide() override;

 private:
  void Choose(const QString& name);
  void Answer(const QString& name);

  AccountQuestionPtr question_;
};
