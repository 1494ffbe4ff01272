#pragma once

#include "engine/singleton.h"
#include "net/gateway/fgw_net_events.h"

// Raises each reply of the AI service on the bus, under the name of its id and with its body; but for those
// that KairoMgrCommand::Ask waits for.
class KairoMgrService : public SingletonBase<KairoMgrService> {
 public:
  void Process(const FgwReply& reply);
};
