#pragma once

#include <QString>

#include <memory>

#include "chat/messages/chat.pb.h"
#include "chat/messages/chat_mgr.pb.h"
#include "net/gateway/request_context.h"

namespace proto {
class SetPieceBranch;
}

// Goes along with a line, so that one that is lost can be given back.
struct SentLine {
  proto::game::RoomKey room;
  QString text;
  std::shared_ptr<const proto::SetPieceBranch> variation = nullptr;  // in place of a text
  int id = 0;                                                        // as LostLines knows it
  bool isRepeated = false;
};

// The requests to the chat manager and to the chat servers. Screens go through ChatManage.
class NewGameChatCommands {
 public:
  using RoomKey = proto::game::RoomKey;
  using ChatSvrInfo = proto::chat_mgr::ChatSvrInfo;

  static void GetChatSvrInfoByRoomKeyReq(const RoomKey& roomKey);
  static void GetMuteInfoReq();

  static void EnterRoomReq(const RoomKey& roomKey, const ChatSvrInfo& svrInfo);
  static void LeaveRoomReq(const RoomKey& roomKey, const ChatSvrInfo& svrInfo);
  static void HeartBeatReq(int localSeq, const ChatSvrInfo& svrInfo);
  static void SendMessageReq(const QString& content, const RoomKey& roomKey, const ChatSvrInfo& svrInfo,
                             int chatType, bool isRepeated = false);
  static void SendRefBanchReq(const proto::SetPieceBranch& branch, const RoomKey& roomKey,
                              const ChatSvrInfo& svrInfo, int chatType, bool isRepeated = false);

  static proto::chat::SetPieceBranch GetSetPieceBranch(const proto::SetPieceBranch& branch);

 private:
  static void SendNewFgwMessage(int msgId, const google::protobuf::MessageLite& request, int svrType,
                                int svrId, RequestContext context = nullptr);
  static void SendLine(const proto::chat::SendMessageRequest& request, const ChatSvrInfo& svrInfo,
                       SentLine line);
};
