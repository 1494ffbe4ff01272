#pragma once

#include <QImage>

#include "ui/elements/quick_menu.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// A player's head in full size, to be zoomed, saved and, by its owner or a moderator, changed.
class UIHeadShow : public UIBase {
  Q_OBJECT
  QML_NAMED_ELEMENT(UIHeadShowView)
  UI_PART(UIImage, editImage)
  UI_PART(UIButton, editImageArea)
  UI_PART(UIButton, btnChange)
  UI_PART(QuickMenu, QMenu)
  UI_VALUE(double, newScale, NewScale, 1)

 public:
  using UIBase::UIBase;
  static void ShowHead(qint64 uid, const QImage& texture, int avatarid, bool isSelf, bool isGM);
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

  Q_INVOKABLE void Wheel(double notches);
  Q_INVOKABLE void Pinch(double factor);
  void Save();

 private:
  void ChangeHead();
  void SetRightQuickMenu();
  void SaveToGallery(const QString& name);

  qint64 playerUid_ = 0;
  int avatarid_ = 0;
};
