#pragma once

#include "chat/messages/privatechat.pb.h"

// The requests to the private-chat server. One that concerns a partner carries his uid along, so that its
// answer is filed under him, whoever is current by then.
class PrivateChatCommand {
 public:
  static void SendChatRequest(const proto::privatechat::SendChatRequest& request);
  static void GetChatUserRequest();
  static void GetChatRequest();  // the current partner's history
  static void AlreadyReadRequest(const proto::privatechat::AlreadyReadRequest& request);
  static void DelChatRequest(const proto::privatechat::DelChatRequest& request);
  static void LoginChatRequest();
  static void DelAllSelfChatRequest();
  static void GetUnreadCountRequest();
};
