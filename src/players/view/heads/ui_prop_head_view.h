#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// A head from the backpack, to be put on. Arguments: its PropItemData and the path of its picture.
class UIPropHeadView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIImage, imgPropIcon)
  UI_PART(UIText, textName)
  UI_PART(UIText, textDes)
  UI_PART(UIText, textDate)
  UI_PART(UIButton, btnUse)

 public:
  using UIBase::UIBase;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  int itemId_ = 0;
};
