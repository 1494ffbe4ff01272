#pragma once

#include <QString>

#include "engine/singleton.h"
#include "platform/adapter/nexa_payloads.h"
#include "problems_versus/messages/game_match.pb.h"

namespace gms = proto::game_match;

// A private room for a battle: the rule that its host chooses, the room as the server reports it, and the
// invitation that travels through the messengers. The last room's values stay when it ends.
class LADInviteData : public SingletonBase<LADInviteData> {
 public:
  enum Role : int { Nobody = 0, Host = 1, Guest = 2 };

  QString UIViewPageId;  // of the room's view, which sets it
  QString RoomKey;
  int HostOrGuest = Nobody;
  QString HostName;
  bool IsInInviteRoom = false;
  int InviteSession = 0;
  google::protobuf::RepeatedPtrField<gms::UserInfo> RoomPlayerInfoList;
  int RoomLeftTime = 300;  // seconds, as last reported
  proto::game_ldvs::GameRule rule;
  int curLevel = proto::game_ldvs::E_Algorithm_Duanwei;
  int curTime = 60;  // seconds for a question
  QString strLevel, strTime;
  NEXAMessage::MsgCGIInvite cgimsg;  // the last invitation received

  void SetLADInviteRule(const proto::game_ldvs::GameRule& reported);
  const proto::game_ldvs::GameRule& GetLADInviteRule();  // for a new room
  static int GetCurLevel(int lev);
  void SetLADInviteInfo(const gms::InviteRoomInfo& roomInfo, int seconds);

  bool IsViewOnTop() const;
  void TurnToInviteView();
  static void CloseView();
  void CancelResponse();  // tells a guest that the host has closed the room

  QString MakeLADInviteUrl() const;
  QString GetInviteJson(int version) const;
  QString GetInviteUrlEncode() const;
  void OpenLADInviteTip(const NEXAMessage::MsgCGIInvite& msg);  // accepts it
};
