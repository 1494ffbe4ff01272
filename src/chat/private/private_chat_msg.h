#pragma once

#include <QtGlobal>

#include "chat/messages/privatechat.pb.h"

// Applies what the private-chat server says to ShortMessageData, and tells the screens. `asked` is the
// partner of the request that is answered; 0 when the answer came after its time.
struct PrivateChatMsg {
  static void SendRsp(const proto::privatechat::SendChatResponse& reply);
  static void NotifyRsp(const proto::privatechat::ChatNotify& notify);
  static void GetChatUserListRsp(const proto::privatechat::GetChatUserResponse& reply);
  static void GetChatOneRsp(const proto::privatechat::GetChatResponse& reply, qint64 asked);
  static void AlreadyReadRsp(const proto::privatechat::AlreadyReadResponse& reply);
  static void DelChatRsp(const proto::privatechat::DelChatResponse& reply, qint64 asked);
  static void LoginChatRsp(const proto::privatechat::LoginChatResponse& reply);
  static void DelAllSelfChatRsp(const proto::privatechat::DelAllSelfChatResponse& reply);
  static void GetUnreadCountRsp(const proto::privatechat::GetUnreadCountResponse& reply);
};
