#include "analysis/kairo_mgr_service.h"

#include <algorithm>

#include "analysis/kairo_mgr_command.h"
#include "engine/gaps.h"
#include "engine/literals.h"
#include "foundation/log.h"

// Every request times out in the end, since its reply has another id: a failure says nothing.
void KairoMgrService::Process(int result, int messageId, const QByteArray& body) {
  using namespace proto::kairo;
  static constexpr KairoMessageID kDispatched[] = {MTID_SC_GETCONFIG,
                                                   MTID_SC_WINRATE,
                                                   MTID_SC_RECOMMEND,
                                                   MTID_SC_RECOMMENDPOS,
                                                   MTID_SC_CURVETIMESREQ,
                                                   MTID_SC_MENUMOBILE,
                                                   MTID_SC_JIFEN_EXCHANGE,
                                                   MTID_SC_JIFEN_QUERY,
                                                   MTID_SC_TASKCONFIG,
                                                   MTID_SC_FETCHSCORE,
                                                   MTID_SC_CURVERECORD,
                                                   MTID_SC_GOSHAREREQ,
                                                   MTID_SC_CHECK_KAIRO_REDPOINTS,
                                                   MTID_SC_FULLINVITERREQ,
                                                   MTID_SC_QUERYKAIROSUMMARY,
                                                   MTID_SC_ESSENCE_MENU,
                                                   MTID_SC_ESSENCE_DATA,
                                                   MTID_SC_ESSENCE_SEARCHRESP,
                                                   MTID_SC_ESSENCE_PRAISE_RESP,
                                                   MTID_SC_ESSENCE_CATEGORY_RESP,
                                                   MTID_SC_VIEW_ESSENCE_RECORD_RESP,
                                                   MTID_CS_FETCHSALLSCORE_RESP,
                                                   MTID_SC_MAN_RECOMMEND,
                                                   MTID_SC_KAIRO_SCORE_EXCHANGE_TIMES_NOTIFY};
  if (result != 0) return;
  Log::Info(u"<color=green>KairoMgrService msgID: %1 result: %2</color>"_s.arg(messageId).arg(result));
  const auto id = std::ranges::find(kDispatched, messageId);
  if (id == std::end(kDispatched)) return gaps::NoHandler(u"message %1"_s.arg(messageId));
  Msgs::Inst().Send(KairoMgrCommand::Key(*id), body);
}
