#pragma once

#include "ui/kit/controls.h"
#include "ui/kit/lists/ui_loop_view_plus.h"
#include "ui/ui_base.h"

// A new grade for an item, chosen on a wheel.
class UIModifyGradeView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UILoopViewPlus, loopView)
  UI_PART(UIButton, btnConfirm)

 public:
  using UIBase::UIBase;
  void RegEvents() override;
  // The wheel is turned by so many rows. The row after that stands in the band, and is the chosen one.
  Q_INVOKABLE void OnLoopViewEndDrag(double rows);

 private:
  void OnBtnConfirmClick();
  void OnUsed(int errorCode);

  int curSelect_ = -1;
};
