#pragma once

#include "game/invitations/invite_data.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Asks whether to accept an invitation to a game. Silence and leaving refuse it. Arguments: the InviteNotice
// and the inviter's record, which may be null.
class UIInvitedConfirmView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIImage, imgHead)
  UI_PART(UIText, textName)
  UI_PART(UIText, textGrade)
  UI_PART(UIRows, conditionPool)
  UI_PART(UIButton, btnRefuse)
  UI_PART(UIButton, btnAccept)
  UI_PART(UIToggle, togAutoRefuse)

 public:
  using UIBase::UIBase;
  void Create() override;
  void RegEvents() override;
  void OnKeyEsc() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

  void OnAccept();
  void OnBtnRefuse();

 protected:
  void OnApplicationPause(bool paused) override;

 private:
  void SetInvitedPlayerInfo();
  void SetConditions();
  void ShowWaitTime(int seconds);
  void UpdateRefuseTimer();
  void OnRefuse();
  void ShowCancelNotfiy(const Args& args);

  InviteNotice inviteConfirmNotify_;
  UserPtr inviteUser_;
  int curWaitTime_ = 0;
  qint64 starStamp_ = 0;
};
