#include "analysis/analysis_services.h"

#include "analysis/kairo_mgr_service.h"
#include "analysis/messages/kairo.pb.h"
#include "net/messages/constcfg.pb.h"

void StartAnalysisServices() {
  using namespace proto::kairo;
  FgwNetEvents& events = FgwNetEvents::Inst();
  events.SetHandler(ConstCfg::SVR_TYPE_KAIRO,
                    [](const FgwReply& reply) { KairoMgrService::Inst().Process(reply); });
  // What the player has, and what names its record. An analysis often takes longer than a request may, and an
  // explanation comes in parts, of which only the first counts as the answer.
  events.WelcomeLate(
      ConstCfg::SVR_TYPE_KAIRO,
      {MTID_SC_GETCONFIG, MTID_SC_TASKCONFIG, MTID_SC_JIFEN_QUERY, MTID_SC_CHECK_KAIRO_REDPOINTS,
       MTID_SC_CURVERECORD, MTID_SC_VIEW_ESSENCE_RECORD_RESP, MTID_SC_MENUMOBILE, MTID_SC_QUERYKAIROSUMMARY,
       MTID_SC_WINRATE, MTID_SC_RECOMMEND, MTID_SC_RECOMMENDPOS, MTID_SC_ESSENCE_DATA});
}
