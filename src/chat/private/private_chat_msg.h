#pragma once

#include <QtGlobal>

#include "chat/messages/privatechat.pb.h"

struct PrivateRequest;

// Applies what the private-chat server says to ShortMessageData, and tells the screens. `asked` is the
// request that is answered; an empty one when the answer came after its time.
struct PrivateChatMsg {
  static void SendRsp(const proto::privatechat::SendChatResponse& reply, const PrivateRequest& asked);
  static void NotifyRsp(const proto::privatechat::ChatNotify& notify);
  static void GetChatUserListRsp(const proto::privatechat::GetChatUserResponse& reply,
                                 const PrivateRequest& asked);
  static void GetChatOneRsp(const proto::privatechat::GetChatResponse& reply, const PrivateRequest& asked);
  static void AlreadyReadRsp(const proto::privatechat::AlreadyReadResponse& reply);
  static void DelChatRsp(const proto::privatechat::DelChatResponse& reply, const PrivateRequest& asked);
  static void LoginChatRsp(const proto::privatechat::LoginChatResponse& reply);
  static void DelAllSelfChatRsp(const proto::privatechat::DelAllSelfChatResponse& reply);
  static void GetUnreadCountRsp(const proto::privatechat::GetUnreadCountResponse& reply);
};
