/*
 * Queues reports in open_ and keeps each there until a reply with result 0 settles it. Adding a
 * report, a change of the online state and a settled reply all lead to SendOpen, which picks what
 * may go out now.
 */
#include "problems/problem_reports.h"

#include <algorithm>
#include <set>

#include "engine/frame_loop.h"
#include "foundation/session.h"
#include "problems/waiting.h"

void ProblemReports::Init() {
  // Not OnFGWChannelConnected, which a new sign-in over a sound link doesn't fire.
  connect(&ChannelMgr::Inst(), &ChannelMgr::OnlineStateChanged, this,
          [this] { FrameLoop::Inst().NextTick(this, [this] { SendOpen(); }); });
  connect(&Session::Inst(), &Session::LoggedOut, this, [this] {  // which drops requests in silence
    for (const ReportPtr& report : open_) report->isOnItsWay = false;
  });
}

void ProblemReports::Add(Report report) {
  // Ties the report to this account; under another one it stays in the queue unsent.
  report.uid = Session::Inst().uid;
  open_.push_back(std::make_shared<Report>(std::move(report)));
  SendOpen();
}

void ProblemReports::SendOpen() {
  if (!ChannelMgr::Inst().FGWChannelIsConnected()) return;
  std::set<qint64> problems;
  for (const ReportPtr& report : open_) {
    // Only the oldest open report of a problem may go, even if it is already on its way. With
    // reports for problems 7, 7 and 9, the first and third are sent; the second waits until the
    // first is erased.
    const bool isNext = report->uid == Session::Inst().uid && problems.insert(report->eid).second;
    if (!isNext || std::exchange(report->isOnItsWay, true)) continue;
    ChannelMgr::Inst().SendFGWChannelMsg(report->messageId, *report->request, report->serverType,
                                         ChannelMgr::kAnyServer, kProblemPatience, report);
  }
}

bool ProblemReports::Settle(const FgwReply& reply) {
  const auto report =
      std::ranges::find_if(open_, [&](const ReportPtr& open) { return open == reply.context; });
  // Not a reply to an open report, so the caller should handle it as usual.
  if (!reply.context || report == open_.end()) return true;
  const bool isFinal = reply.result == 0;
  isFinal ? void(open_.erase(report)) : void((*report)->isOnItsWay = false);
  FrameLoop::Inst().NextTick(this, [this] { SendOpen(); });
  return isFinal;
}
