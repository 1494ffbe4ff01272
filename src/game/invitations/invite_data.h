#pragma once

#include <QObject>

#include "engine/args.h"
#include "engine/singleton.h"
#include "game/first_hearer.h"
#include "game/invitations/invite_link.h"
#include "game/messages/room.pb.h"
#include "state/user.h"

using InviteNotice = std::shared_ptr<const proto::room::GameRuleConfirmNotify>;

// The friendly-game invitations on their way: the one that this player sent last, and those that come in,
// whichever way (Notify_Invite_Gaming_Or_Watching).
class InviteData : public QObject, public SingletonBase<InviteData> {
  Q_OBJECT
 public:
  enum class FriendInvitType { None = 0, XJPlat = 1, ParloPlat = 2, LADGame = 3, InnerGame = 10 };
  Q_ENUM(FriendInvitType)
  void Init();

  static constexpr qint64 kPlatformShare =
      1;                     // the invitation is shared on a platform once it has its number
  qint64 InviteSession = 0;  // the last invitation's number; 0 until the server has given it
  bool isWithdrawn = false;  // the last one, until the server has heard it
  bool hasAccepted = false;  // another's since the last one was sent
  QString platform;          // "Sennet" or "Parlo"
  proto::room::GameRuleConfirmNotify confirmNotInfo;  // the last invitation sent

  void Begin(const QString& sharePlatform);  // a new one leaves now; empty: to a player in the game
  FirstHearer HearerOfAnswer();              // to the one that leaves now
  void Withdraw();                           // at once, or as soon as its number is known
  // The other may have said yes before the server heard of the withdrawal.
  bool IsCalledInVain() const { return isWithdrawn && !hasAccepted; }

  // --- by link, through a messenger ---
  void SendPlatInvt();  // only phones have a messenger
  QString MakeShareDesc() const;
  QString NewInviterFriendURLMaker() const;
  QString GetInviteJson(int version) const;
  QString GetInviteUrlEncode() const { return InviteLink::Encoded(GetInviteJson(InviteLink::kGameVersion)); }

  void GameInvite(const QString& extraJson);  // the client was woken by one
  void ClassInvite(const QString& extraJson);
  void OpenInviteTip(const InviteLink::Record& record);
  InviteLink::Record cgimsg;  // the last one that came

  // Opens the question UIInvitedConfirm with the notice and the inviter's record (null when it can't be had).
  // An inviter who was refused for today is answered without a question.
  void ShowFriendGameInviteTip(const InviteNotice& notice);
  static void ShowPanel(const InviteNotice& notice, const UserPtr& inviter);

 private:
  void OnInvitation(const Args& args);

  int sent_ = 0;        // invitations so far
  bool waits_ = false;  // for the number of the last one
};
