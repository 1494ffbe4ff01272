#pragma once

#include "game/invitations/invite_data.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// One of the four places of an invite room.
class InviteSlot : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIImage, imageHead)  // hidden while the place is free
  UI_PART(UIText, textName)
  UI_PART(UIText, textGrade)

 public:
  using QObject::QObject;
};

// Where the host of a battle and the friends who have come wait for its start; closing it leaves the room.
// Opened with (LADGame, level, time). With (InnerGame) alone it only asks through which messenger an
// invitation to a game of Go shall travel.
class UIFriendlyInviteView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, textTitle)
  UI_PART(UIButton, ParloInvite)
  UI_PART(UIButton, SennetInvite)
  UI_PART(UIPart, LADobj)
  UI_PART(UIText, LADTitle)
  UI_PART(UIRows, itemPlayer)
  UI_PART(UIButton, btnCancel)
  UI_PART(UIButton, btnBegin)
  UI_PART(UIButton, btnCancelOther)

 public:
  using UIBase::UIBase;

  void Create() override;
  void RegEvents() override;
  void InitPCPageInfo() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void OnHide() override;

 protected:
  void OnApplicationPause(bool paused) override;

 private:
  using Kind = InviteData::FriendInvitType;

  void Refresh(const Args& args = {});
  void CountDown();
  void OnBegin();
  void OnCancel();
  void Invite(const QString& platform);
  void AskStatus();

  Kind friendInvitType = Kind::None;
  int StartGameTimeLeft = 0;  // seconds
  bool IsOverTime = false;
  QString titleLevel;
};
