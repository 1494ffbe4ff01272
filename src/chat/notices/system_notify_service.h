#pragma once

#include "net/gateway/fgw_net_events.h"

// Applies the system-notice server's messages to SystemNoticesData.
struct SystemNotifyService {
  static void SystemNotifyServiceProcess(const FgwReply& reply);
};
