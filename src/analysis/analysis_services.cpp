#include "analysis/analysis_services.h"

#include "analysis/kairo_mgr_service.h"
#include "net/gateway/fgw_net_events.h"
#include "net/messages/constcfg.pb.h"

void StartAnalysisServices() {
  FgwNetEvents::Inst().SetHandler(ConstCfg::SVR_TYPE_KAIRO, [](const FgwReply& reply) {
    KairoMgrService::Inst().Process(reply.result, reply.messageId, reply.body);
  });
}
