#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Tells the player that a game changed the grade. Opened with MakeArgs(int steps), above 0 for a promotion.
class UIGameUpDownGradeView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIImage, imageHead)
  UI_PART(UIText, textName)
  UI_PART(UIText, textGrade)  // "3段"
  UI_VALUE(bool, isUp, IsUp, true)

 public:
  using UIBase::UIBase;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void Destroy() override;
};
