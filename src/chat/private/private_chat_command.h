#pragma once

#include <QString>

#include "chat/messages/privatechat.pb.h"

// Goes along with a request, so that its answer is filed under the partner, whoever is current by then, and a
// line that is lost can be given back.
struct PrivateRequest {
  qint64 partner = 0;
  QString text;
  qint64 after = 0;  // the last message with him by then
};

// The requests to the private-chat server.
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
