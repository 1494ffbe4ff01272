/*
 * A pooled tab that shares ownership of the page it stands for. Pointer calls from QML send the
 * hover out as a message, so the tab needs no link to the window view.
 */
#pragma once

#include "ui/elements/game_object_pool.h"
#include "ui/kit/controls.h"
#include "ui/shell/ui_pc_window_manager.h"

// One tab of the window.
class UIPageTabItem : public PoolElement {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by the window")
  UI_PART(UIText, textTitle)
  UI_PART(UIButton, btnClose)
  UI_PART(UIToggle, togTab)
  UI_VALUE(double, width, Width, 0)

 public:
  explicit UIPageTabItem(QObject* parent = nullptr);

  void Init(const UIPCPagePtr& page, UIToggleGroup* group, bool isOn);
  void SetTitle(const QString& title) { textTitle->SetText(title); }
  void ClearItemInfo() override;
  const UIPCPagePtr& ConnectPage() const { return connectPage_; }

  Q_INVOKABLE void PointerEnter() { ShowFullName(true); }
  Q_INVOKABLE void PointerExit();
  Q_INVOKABLE void RightClick();

 private:
  void OnCloseClick();
  void OnToggle(bool on);
  void ShowFullName(bool show);

  // Null between ClearItemInfo and the next Init.
  UIPCPagePtr connectPage_;
  // True while the pointer is on the tab, so that choosing the tab takes the hover box away.
  bool needShowFullName_ = false;
};
