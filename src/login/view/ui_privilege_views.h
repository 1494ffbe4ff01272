#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Say what a player gains who starts the client from the chat app's or the messenger's game centre.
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

class UIStartPrivilegeView : public UISennetPrivilegeView {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, textTitle)
  UI_PART(UIText, textParlo)
  UI_PART(UIText, textGold)

 public:
  using UISennetPrivilegeView::UISennetPrivilegeView;
};
