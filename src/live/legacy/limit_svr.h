#pragma once

#include <google/protobuf/message_lite.h>

#include <QByteArray>

#include "engine/singleton.h"

// The server that says how often a feature of a broadcast may still be used. No screen asks it.
class LimitSvrCommand : public SingletonBase<LimitSvrCommand> {
 public:
  void CheckLimitRequest();  // about variations
  void SendMsgToGameSvr(int messageId, const google::protobuf::MessageLite& request);
  void SendMsgToGameSvr(int messageId);
};

// Tells the player of a refusal.
class LimitSvrService : public SingletonBase<LimitSvrService> {
 public:
  void Process(int result, int messageId, const QByteArray& body);
};
