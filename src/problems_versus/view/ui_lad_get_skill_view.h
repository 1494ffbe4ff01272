#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Tells the player that he has been given a skill card. Opened with a SkillAddInfo.
class UILADGetSkillView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, textName)
  UI_PART(UIText, textDes)
  UI_PART(UIButton, btnConfirm)
  UI_VALUE(int, skill, Skill, 0)

 public:
  using UIBase::UIBase;
  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
};
