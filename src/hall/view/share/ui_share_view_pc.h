#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// A link to scan or to copy. Opened with its title and the link.
class UIShareViewPC : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, titleText)
  UI_PART(UIText, linkText)
  UI_PART(UIImage, imgQRCode)  // hidden for a link that no code can hold
  UI_PART(UIButton, btnCopy)
  UI_PART(UIText, textCopeFinish)
  UI_PART(UIButton, btnClose)

 public:
  using UIBase::UIBase;
  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

  static void InitComponet();
  static QString MakeLiveH5ShareType(int showType);
};
