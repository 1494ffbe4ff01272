#pragma once

#include <functional>

#include "chat/lost_lines.h"
#include "chat/messages/privatechat.pb.h"

// Goes along with a request, so that its answer is filed under the partner, whoever is current by then, and a
// line that is lost can be given back.
struct PrivateRequest {
  qint64 partner = 0;
  qint64 below = 0;                        // a history's page begins below this message; 0: with the newest
  qint64 newest = 0;                       // message that was known when a page was asked for
  LostLines::Line line{};                  // that is sent, or looked for in the history
  bool isRepeated = false;                 // the line was sent before
  std::function<void()> repeat = nullptr;  // asks once more, where that does no harm
};

// The requests to the private-chat server.
class PrivateChatCommand {
 public:
  static constexpr int kPage = 50;

  static void SendChatRequest(const proto::privatechat::SendChatRequest& request);
  // Of a line without an answer only that may have been lost. So it is looked for before it is sent again.
  static void LookForLine(PrivateRequest request);
  static void SendAgain(PrivateRequest request);
  static void GetChatUserRequest();
  static void GetChatRequest(qint64 below = 0);  // the current partner's history
  static void AlreadyReadRequest(const proto::privatechat::AlreadyReadRequest& request);
  static void DelChatRequest(const proto::privatechat::DelChatRequest& request);
  static void LoginChatRequest();
  static void DelAllSelfChatRequest();
  static void GetUnreadCountRequest();
};
