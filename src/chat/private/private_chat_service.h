#pragma once

#include "net/gateway/fgw_net_events.h"

// Hands the private-chat server's messages to PrivateChatMsg.
struct PrivateChatService {
  static void PrivateChatServiceProcess(const FgwReply& reply);
};
