#pragma once

#include <vector>

#include "players/messages/userinfo.pb.h"
#include "ui/kit/controls.h"
#include "ui/kit/lists/ui_loop_view_plus.h"
#include "ui/ui_base.h"

// One followed player of the list.
class ConcernItem : public QObject {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIImage, imgHead)
  UI_PART(UIImage, imgHonor)
  UI_PART(UIText, textName)
  UI_PART(UIText, textGrade)
  UI_PART(UIText, textState)
  UI_PART(UIButton, btn)

 public:
  using QObject::QObject;
  void SetFriendItem(const proto::userinfo::UserSimpleInfo& player);
  void SetState(int state);

 private:
  void OnUserStateChanged(const Args& args);

  qint64 uid_ = 0;
};

// The players whom one follows, and whether they are there. A row holds its ConcernItem as `item`.
class UIConcernView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UILoopViewPlus, loopView)

 public:
  using UIBase::UIBase;
  void InitPCPageInfo() override;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void OnHide() override;
  void RefreshPanel(const Args& args = {}) override;
  void OnScreenSizeChanged(bool isInitShow = false) override;

 private:
  void GetFriendsList();
  void ShowFirendList(const Args& args);
  void SetFriendItem(int index, QVariantMap& row);

  std::vector<proto::userinfo::UserSimpleInfo> shown_;  // the store's own list is empty during a fetch
  std::vector<ConcernItem*> items_;
};
