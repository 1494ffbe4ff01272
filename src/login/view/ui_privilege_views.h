#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Say what a player gains who starts the client from the messenger's or the chat app's game centre.
class UIStartPrivilegeView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, textTitle)
  UI_PART(UIText, textParlo)
  UI_PART(UIText, textGold)
  UI_PART(UIButton, btnConfirm)

 public:
  using UIBase::UIBase;
  void Create() override {
    UIBase::Create();
    btnConfirm->OnClick(this, [this] { Close(); });
  }
};

class UISennetPrivilegeView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIButton, btnConfirm)

 public:
  using UIBase::UIBase;
  void Create() override {
    UIBase::Create();
    btnConfirm->OnClick(this, [this] { Close(); });
  }
};
