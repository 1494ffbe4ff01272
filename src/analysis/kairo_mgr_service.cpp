/*
 * Routes each answer of the AI service to whoever is waiting for it. An answer with a context goes
 * straight to the callback given to Ask, whether it succeeded or not. Otherwise a failure can at
 * most cause the task list to be loaded again, while a success is looked up in a fixed list of ids
 * and sent over the bus, where handlers registered through Request hear it.
 */
#include "analysis/kairo_mgr_service.h"

#include <algorithm>

#include "analysis/kairo_mgr_command.h"
#include "analysis/kairo_task_and_score_net_manager.h"
#include "engine/gaps.h"
#include "engine/literals.h"
#include "foundation/log.h"

using namespace proto::kairo;

// Points may have been claimed, or an inviter named, though nobody said so: the list of tasks tells.
static void LookAfterSilence(int requestId) {
  // The query sent from here isn't among these three ids, so its own failure can't start a loop.
  if (requestId == MTID_CS_FETCHSCORE || requestId == MTID_CS_FETCHSALLSCORE_REQ ||
      requestId == MTID_CS_FULLINVITERREQ)
    KairoTaskAndScoreNetManager::Inst().GetKairoTaskInfo();
}

void KairoMgrService::Process(const FgwReply& reply) {
  // A reply id must be listed here before Request can deliver it; an unlisted one stops at
  // NoHandler. MTID_CS_FETCHSALLSCORE_RESP belongs here in spite of its CS, being the reply to a
  // claim of all points.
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
  // The context is tested before the result, since the caller of Ask must hear of failures too.
  // The pointer refers to this reply's own body, so a callback that needs it later has to copy it.
  if (reply.context) {
    const auto answered = reply.context.As<KairoMgrCommand::Answered>();
    return (*answered)(reply.result == 0 ? &reply.body : nullptr);
  }
  if (reply.result != 0) return LookAfterSilence(reply.messageId);
  Log::Info(
      u"<color=green>KairoMgrService msgID: %1 result: %2</color>"_s.arg(reply.messageId).arg(reply.result));
  const auto id = std::ranges::find(kDispatched, reply.messageId);
  if (id == std::end(kDispatched)) return gaps::NoHandler(u"message %1"_s.arg(reply.messageId));
  Msgs::Inst().Send(KairoMgrCommand::Key(*id), reply.body);
}
