#pragma once

#include <QObject>

#include "engine/singleton.h"
#include "players/messages/user_info_panel_svr.pb.h"

// The server that keeps whether a player hides the own game record.
class UserInfoPanelSvrCommand : public SingletonBase<UserInfoPanelSvrCommand> {
 public:
  enum Source { MainScene = 1, Settings = 2 };
  void GetPlayerPersonalRequest(int source);
  void SetPrivacyConfigRequest(const user_info_panel_svr::SetPrivacyConfigRequest& request);
  void SetPrivacyConfigRequest(bool hideGameRecord);
  void SendMsgToUserInfoPanelSvr(int messageId, const google::protobuf::MessageLite& request);
};

// Its answers: hide_game_record of Self follows, and SET_ACHIEVE_SHOW tells the new value (bool).
// SET_RECORD_SHOW means that the player is to be asked.
class UserInfoPanelSvr : public SingletonBase<UserInfoPanelSvr> {
 public:
  void UserInfoPanelSvrServiceProcess(int result, int messageId, const QByteArray& body);
};
