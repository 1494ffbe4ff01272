#pragma once

#include <google/protobuf/message_lite.h>

#include <QString>

#include "engine/singleton.h"

// Tells the states server that the player is here, and on what device. Nobody reads its answers.
class StatesSvrCommand : public SingletonBase<StatesSvrCommand> {
 public:
  void ReportPlayerStates();           // after each gateway login, and once a day from the live list
  void ReportPlayerStatesHeartBeat();  // every 30 seconds while the main page is there
  void SendMsgToStatesSvr(int messageId, const google::protobuf::MessageLite& request);
  void SendMsgToStatesSvr(int messageId);

  static QString NetworkKind();  // "None", "DataNet" or "WIFI"
};
