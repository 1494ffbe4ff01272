#pragma once

#include <google/protobuf/message_lite.h>

#include "engine/singleton.h"
#include "net/gateway/fgw_net_events.h"

// Signs the player in at the online-state server after every gateway login; its consent ends the login.
class OnlineSvrCommand : public SingletonBase<OnlineSvrCommand> {
 public:
  void Online_state_LoginRequest();
  void Online_state_ReportRequest();
  void SendMsgToGameSvr(int messageId, const google::protobuf::MessageLite& request);
  void SendMsgToGameSvr(int messageId);  // without a body, to any of them

  int OnLineSvrId = 0;  // the server that took the last login; all later messages go to it
};

// Fires LoginEvent::GAME_LOGIN_FINISH when the server has let the player in.
class OnlineSvrService : public SingletonBase<OnlineSvrService> {
 public:
  void OnlineSvrServiceProcess(const FgwReply& reply);
};
