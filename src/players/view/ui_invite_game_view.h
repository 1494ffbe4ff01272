#pragma once

#include "game/invitations/invite_data.h"
#include "game/messages/room.pb.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Invites to a game by rules of one's choice, then waits for the answer. Arguments: the FriendInvitType and,
// for a game with a player, their record.
class UIInviteGameView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, textTitle)
  UI_PART(UIPart, goInviteSet)
  UI_PART(UIPart, goInviteWait)
  UI_PART(UIPart, goRules)     // the choices for a game of Go …
  UI_PART(UIPart, goLADRules)  // … and for a battle with problems
  UI_PART(UIButton, btnSend)
  UI_PART(UIDropDown, dpLADLevel)
  UI_PART(UIDropDown, dpLADTime)
  UI_PART(UIDropDown, dpMode)
  UI_PART(UIDropDown, dpRoad)
  UI_PART(UIDropDown, dpType)
  UI_PART(UIDropDown, dpTime)
  UI_PART(UIDropDown, dpReadTime)
  UI_PART(UIDropDown, dpReadCount)
  UI_PART(UIDropDown, dpColor)
  UI_PART(UIDropDown, dpRangZi)
  UI_PART(UIButton, btnCancel)
  UI_PART(UIText, textTimer)
  UI_PART(UIPart, goPlayer)
  UI_PART(UIText, textName)
  UI_PART(UIText, textGrade)
  UI_PART(UIImage, imgHead)
  UI_PART(UIButton, btnClose)

 public:
  using UIBase::UIBase;
  void Create() override;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

  void OnSendInvite();
  void OnBtnClose();
  void OnCancelInvite(bool isOvertime);

  bool IsWaiting() const { return goInviteWait->Visible(); }

 protected:
  void OnDisable() override;
  void OnApplicationPause(bool paused) override;

 private:
  using Choose = std::function<void(int index)>;
  // What is chosen, as the game's rule wants it.
  struct InviteInfo {
    int road = 19;
    int mode = 0;  // 1: flying knife on nine roads
    int type = 2;  // 1 rated, 2 friendly
    int jueshiTime = 10, readTime = 30, readCount = 3;
    int color = 0;  // 0 by nigiri, 1 the inviter is black, 2 the invited player is
    int rangZi = 0;
  };

  void Offer(UIDropDown* list, const QStringList& texts, Choose choose);
  void InitDropDown();
  void InitLADDropDown();
  void CheckDropDownEnableState();
  void SetInviteState(bool waiting);
  void ShowInvited();
  void SendInnerGameInvite(const QString& platform);
  proto::room::ClientNegotiationInfo Negotiation() const;
  proto::game::GameRule Rule() const;
  void SetWaitingTimer(int seconds);
  void UpdateWaitingTimer();
  void ShowWaitTime(int seconds);
  void OpenWaiting(const Args& args);
  void ShowCancelNotfiy(const Args& args);

  InviteData::FriendInvitType friendInvitType_ = InviteData::FriendInvitType::None;
  UserPtr curInvitedUser_ = std::make_shared<User>();
  InviteInfo cur_;
  int ladLevel_ = 0, ladTime_ = 0;
  int curWaitTime_ = 0, maxWaitTime_ = 0;
  qint64 starStamp_ = 0;
};
