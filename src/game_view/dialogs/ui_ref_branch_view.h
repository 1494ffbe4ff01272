#pragma once

#include <memory>

#include "protocol/transit/messages/transit.pb.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Asks for a few words before a tried variation is posted to the room. Opened with
// MakeArgs(QPointer<UIBase>(view)), whose view is an IBookPlayer.
class UIRefBranchView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIInput, inputDesc)
  UI_PART(UIButton, btnSend)
  UI_PART(UIButton, btnCancel)

 public:
  using UIBase::UIBase;
  static constexpr int characterLimiter = 150;

  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  void Send();

  QPointer<UIBase> player_;
  std::shared_ptr<proto::SetPieceBranch> tempBranch_;
};
