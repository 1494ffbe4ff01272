#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// The line that a player writes about himself; a moderator changes another's. Arguments: the text, the uid.
class UISignatrueView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIInput, inputDes)
  UI_PART(UIButton, btnSure)
  UI_PART(UIButton, btnCancel)

 public:
  using UIBase::UIBase;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  void BlockEnter(QString text);
  void OnBtnSureClick();

  qint64 uid_ = 0;
};
