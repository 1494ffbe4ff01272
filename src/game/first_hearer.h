#pragma once

#include "net/gateway/fgw_net_events.h"

// Goes out with a request as its context, and hears its answer or time-out before the service does. False:
// that settles it, and the service needn't hear of it.
using FirstHearer = std::function<bool(const FgwReply&)>;

inline RequestContext HeardBy(FirstHearer hearer) {
  return std::make_shared<FirstHearer>(std::move(hearer));
}
// Lets that hearer hear. True when the service is to hear, too.
inline bool HearFirst(const FgwReply& reply) {
  const auto hearer = reply.context.As<FirstHearer>();
  return !hearer || (*hearer)(reply);
}
