// Heartbeats and reports that nobody needs here. Without an answer the client would note a time-out for each.
// Stands first among the features, so that one that does need them takes its place.
#include "net/messages/fgw.pb.h"
#include "service/handlers.h"

void AddSinks(Service& service) {
  const struct { int serverType, messageId; } sinks[] = {{ConstCfg::QeLogSvr, 1001}};
  for (const auto& [serverType, messageId] : sinks)
    service.OnCall(serverType, messageId,
                   [&service](const Call& call) { service.Reply(call, FGW::UpdateSessionResponse()); });
}
