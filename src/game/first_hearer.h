#pragma once

#include "net/gateway/fgw_net_events.h"

// Goes out with a request as its context, and hears its answer or time-out before the service does. False:
// that settles it, and the service needn't hear of it.
using FirstHearer = std::function<bool(const FgwReply&)>;

inline std::shared_ptr<void> HeardBy(FirstHearer hearer) {
  return std::make_shared<FirstHearer>(std::move(hearer));
}
inline bool IsForService(const FgwReply& reply) {
  const auto hearer = std::static_pointer_cast<FirstHearer>(reply.context);
  return !hearer || (*hearer)(reply);
}
