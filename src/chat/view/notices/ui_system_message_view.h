#pragma once

#include "chat/messages/system_notice.pb.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// One system notice in full; it is opened with the proto::system_notice::Notice.
class UISystemMessageView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, textTitle)
  UI_PART(UIText, textContent)
  UI_PART(UIButton, btnDelete)

 public:
  using UIBase::UIBase;
  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  void OnDelete();

  proto::system_notice::Notice curNotice;
};
