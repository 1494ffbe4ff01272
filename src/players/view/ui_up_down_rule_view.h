#pragma once

#include "state/user.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Explains how many games must be won or lost for the player's grade to change. Argument: the player's
// record.
class UIUpDownRuleView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, textCurGrade)
  UI_PART(UIText, textExplain)
  UI_PART(UIText, textUp1)
  UI_PART(UIText, textUp2)
  UI_PART(UIText, textDown1)
  UI_PART(UIText, textDown2)

 public:
  using UIBase::UIBase;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  void SetUpOrDownTxt(const User& user);
};
