#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// The built-in heads to choose from, and for the own head a way to a photograph. The choice goes out as
// CHANGE_HEAD_IMAGE with its index. Arguments: the player's head id and uid.
class UIModifyHeadView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIRows, poolHead)
  UI_PART(UIButton, btnConfirm)
  UI_VALUE(int, curSelectIndex, CurSelectIndex, -1)

 public:
  static constexpr int kHeads = 9;  // the others come as items

  using UIBase::UIBase;
  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

  void SelectPicFromGallery();
  void GoShowPhoto(const QString& path);
  void GoCancel() { Close(); }
  void LoadPicFromFolder(const QString& path);

 private:
  void OnItemClick(int index);
  void OnConfirm();
};
