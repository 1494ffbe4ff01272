#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// The list of system notices. It changes nothing itself: what the server confirms comes back through the
// store.
class UISystemMsgListView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIRows, itemPool)  // title, text, time, unread
  UI_PART(UIText, textCountTip)
  UI_PART(UIButton, btnReadAll)
  UI_PART(UIButton, btnDeleteRead)

 public:
  static constexpr int maxNoticeCount = 30;
  using UIBase::UIBase;

  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  void SetNoticeList();
  void OnItemClick(int index);
  static void OnReadAll();
  static void OnDeleteAllRead();
};
