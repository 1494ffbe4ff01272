#pragma once

#include <google/protobuf/message_lite.h>

#include <QByteArray>

#include <vector>

#include "engine/singleton.h"

// Requests to the server that keeps every player's base record.
class UserInfoSvrCommand : public SingletonBase<UserInfoSvrCommand> {
 public:
  void ReqPersonInfo(qint64 uid);
  void UpdateAvatarRequest(qint64 uid, int avatar_id);                    // a built-in head; the first is 1
  void FetchUserInfoList(const std::vector<qint64>& uidList, int index);  // the answer repeats the index
  void FetchUserState(qint64 uid);

  void SendMsgToUserInfoSvr(int msgid, const google::protobuf::MessageLite& request);
  void SendMsgToUserInfoSvr(int msgid);
  void SendMsgToUserListMgr(int msgID, const google::protobuf::MessageLite& request);
};

// Its answers go to UserInfoData and FriendDataManager; a changed head sends UPDATE_HEAD_IMAGE.
class UserInfoSvrService : public SingletonBase<UserInfoSvrService> {
 public:
  void Process(int result, int msgID, const QByteArray& body);
};
