#pragma once

#include "ui/kit/controls.h"
#include "ui/kit/ui_rows.h"
#include "ui/ui_base.h"

// A player calls a moderator to the running game: one reason, and words of his own.
class UICallGMInGameView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIRows, togReasons)  // UIToggle
  UI_PART(UIInput, inputExtraReason)
  UI_PART(UIButton, btnConfirm)

 public:
  using UIBase::UIBase;
  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void OnToggleReasons(bool isOn, int index);
  void OnConfirm();

 private:
  UIToggleGroup group_;
  int curIndex = 0;
  bool isTooQuick = false;
};
