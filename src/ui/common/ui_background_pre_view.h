#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// One of the backgrounds that a player can choose, in its full size:
//   ShowUI(UIType::UIBackgroundPre, MakeArgs(name))
class UIBackgroundPreView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIImage, imageBg)
  UI_PART(UIButton, btnUse)

 public:
  using UIBase::UIBase;
  void InitPCPageInfo() override;
  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  QString name_;
};
