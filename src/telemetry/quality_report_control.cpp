/*
 * Gathers the steps of each open phase in QualityReportModel and hands the finished trace to
 * QualityOutbox. SetQualityReportInfo takes every step; a login failure and the basics report go
 * through it as well. Steps are held as protobuf messages and become JSON only when the phase
 * ends. The reporter is read from the session at that moment too, so a login report names the
 * player who has signed in meanwhile.
 */
#include "telemetry/quality_report_control.h"

#include <QNetworkInterface>

#include <algorithm>

#include "engine/clock.h"
#include "engine/literals.h"
#include "engine/text/json.h"
#include "foundation/config/game_define.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "foundation/tools/utility_tools.h"
#include "http/core/ip_manager.h"
#include "net/gateway/channel_mgr.h"
#include "platform/device.h"
#include "state/user.h"
#include "telemetry/quality_outbox.h"
#include "telemetry/quality_report_model.h"

using JXGameQualityReport::LogsInfo;
using JXGameQualityReport::ReporterInfo;

namespace {

using QualityPhase = QualityReportControl::Phase;
using QualityTrace = QualityReportModel::Trace;

// Joins game id, player, time and phase number: "369:7:1700000000040:2" is game 369, player 7 and
// the Login phase.
QString NewTraceId(QualityPhase phase) {
  return u"%1:%2:%3:%4"_s.arg(GameDefine::GameId)
      .arg(Session::Inst().uid)
      .arg(Clock::Inst().NowMs())
      .arg(static_cast<int>(phase));
}

// The assignment replaces a trace that is still open, and its steps are lost. Both times begin at
// the same moment, so the first step is measured from the opening.
void InitializationQualityRepor(QualityPhase phase) {
  const qint64 now = Clock::Inst().NowMs();
  QualityReportModel::Inst().traces[phase] = {NewTraceId(phase), now, now};
}

// Must run before the step is added to the trace, because the spans are counted from the steps
// already there. The first step gets span 1 with parent 0, the second span 2 with parent 1.
void SetTraceInfo(JXGameQualityReport::TraceInfo& info, const QualityTrace& trace, const QString& eventInfo) {
  info.set_traceid(trace.traceId.toStdString());
  info.set_spanid(std::to_string(trace.logs.size() + 1));
  info.set_parentspanid(std::to_string(trace.logs.size()));
  info.set_eventinfo(eventInfo.toStdString());
}

// `since` is the moment that the step's cost is measured from. The cost comes from the log's own
// client time rather than a second look at the clock, so the two always agree: 1700000000040 since
// 1700000000000 gives 40.
LogsInfo SetLogsInfo(QualityPhase phase, int eventId, qint64 since, int code, const QString& codeMsg,
                     const QualityReportControl::Arguments& arguments) {
  LogsInfo log;
  log.set_eventtype(static_cast<int>(phase));
  log.set_eventid(eventId);
  log.set_clienttime(Clock::Inst().NowMs());
  log.set_timecost(log.clienttime() - since);
  log.set_clientip(IPManager::GetIP(ADDRESSFAM::IPv4).toStdString());
  log.set_nettype(QualityReportControl::GetNetType().toStdString());
  log.set_code(code);
  log.set_codemsg(codeMsg.toStdString());
  log.set_clientversion(UtilityTools::CurVersion().toStdString());
  for (const auto& [key, value] : arguments) {
    LogsInfo::ArgumentsEntry& entry = *log.add_arguments();
    entry.set_key(key.toStdString());
    entry.set_value(value.toStdString());
  }
  return log;
}

// The app id follows the account type: type 2 gets ParloAppId, any other type XJAppId.
ReporterInfo SetReporterInfo() {
  constexpr int kMessengerAccount = 2;
  const Session& session = Session::Inst();
  const bool isMessenger = session.info.AccountType == kMessengerAccount;
  ReporterInfo reporter;
  reporter.set_deviceid(Device::UniqueId().toStdString());
  reporter.set_uin(session.uid);
  reporter.set_openid(session.info.OpenId.toStdString());
  reporter.set_accounttype(session.info.AccountType);
  reporter.set_clienttype(User::clientType());
  reporter.set_gameid(GameDefine::GameId);
  reporter.set_appid((isMessenger ? GameDefine::ParloAppId() : GameDefine::XJAppId()).toStdString());
  return reporter;
}

// The service reads the members in this order.
Json ToJson(const ReporterInfo& reporter) {
  return Json::MakeMap({{"deviceId", reporter.deviceid().c_str()},
                        {"uin", reporter.uin()},
                        {"openId", reporter.openid().c_str()},
                        {"accountType", reporter.accounttype()},
                        {"clientType", reporter.clienttype()},
                        {"gameId", reporter.gameid()},
                        {"appID", reporter.appid().c_str()}});
}

// The trace id comes from the caller and not from the log, which still holds the one made at the
// opening. That way all steps of a report carry the same id.
Json ToJson(const LogsInfo& log, const QString& traceId) {
  Json entry = Json::MakeMap({{"eventType", log.eventtype()},
                              {"eventID", log.eventid()},
                              {"clientTime", log.clienttime()},
                              {"timeCost", log.timecost()},
                              {"clientIP", log.clientip().c_str()},
                              {"netType", log.nettype().c_str()},
                              {"code", log.code()},
                              {"codeMsg", log.codemsg().c_str()},
                              {"clientVersion", log.clientversion().c_str()}});
  Json arguments;
  for (const auto& argument : log.arguments())
    arguments.Set(QString::fromStdString(argument.key()), argument.value().c_str());
  // Stays null until the first argument is set, so a step without arguments has no "arguments"
  // member at all. With arguments, the member stands before "traceInfo".
  if (!arguments.IsNull()) entry.Set(u"arguments"_s, arguments);
  return entry.Set(u"traceInfo"_s, Json::MakeMap({{"traceID", traceId},
                                                  {"spanID", log.traceinfo().spanid().c_str()},
                                                  {"parentSpanID", log.traceinfo().parentspanid().c_str()},
                                                  {"eventInfo", log.traceinfo().eventinfo().c_str()}}));
}

// The id is made anew: when a login's trace was opened, nobody was signed in.
void SendQualityReport(QualityPhase phase, const QualityTrace& trace, const QString& eventInfo) {
  const QString traceId = NewTraceId(phase);
  Json logs = Json::MakeList();
  for (const LogsInfo& log : trace.logs) logs.Append(ToJson(log, traceId));
  QualityOutbox::Inst().Send(
      {.body = Json::MakeMap({{"reporter", ToJson(SetReporterInfo())}, {"logs", logs}}),
       .eventInfo = eventInfo,
       .isBasics = phase == QualityPhase::Basics});
}

}  // namespace

// One call can open the phase, add the step and close it again, as the basics report does. The
// order matters: the start comes first so that its own step finds an open trace, and the end comes
// last so that the closing step is part of the report.
void QualityReportControl::SetQualityReportInfo(Phase phase, int eventId, int code, const QString& codeMsg,
                                                const Arguments& arguments, const QString& eventInfo,
                                                bool isStart, bool isEnd) {
  if (isStart) InitializationQualityRepor(phase);
  auto& traces = QualityReportModel::Inst().traces;
  const auto open = traces.find(phase);
  if (open == traces.end()) return;
  QualityTrace& trace = open->second;
  // Looks through the whole trace, not just at the last step. A repeated step returns here even
  // when it is marked as the end, so the phase stays open.
  if (std::ranges::count(trace.logs, eventId, &LogsInfo::eventid) > 0) return;

  const QString text = eventInfo.isEmpty() ? QualityReportEnum::Description(phase, eventId) : eventInfo;
  // An ordinary step costs the time since the step before it, the end the time since the opening.
  // Steps at 0, 10 and 15 ms and an end at 16 ms give 0, 10, 5 and 16.
  const qint64 since = isEnd ? trace.EventStarTime : trace.EventUpTime;
  LogsInfo log = SetLogsInfo(phase, eventId, since, code, codeMsg, arguments);
  SetTraceInfo(*log.mutable_traceinfo(), trace, text);
  // Read before the log is moved into the list. The next step is measured from this very time, so
  // no gap falls between two steps.
  trace.EventUpTime = log.clienttime();
  trace.lastSubtype = eventId;
  trace.logs.push_back(std::move(log));
  if (!isEnd) return;
  SendQualityReport(phase, trace, text);
  // `trace` refers into the map, so it may be erased only after the report has been made from it.
  traces.erase(open);
}

// The login's trace is read before the failing step is added, so lastSubtype names the step that
// came before the failure. A login opened with step 1 that fails 40 ms later reports lastSubtype 1
// and loginCostTime 40. `trace` must not be used after the last call, which can erase it.
void QualityReportControl::ReportLoginFailure(int eventId, int code, const QString& codeMsg,
                                              const QString& resultId) {
  const QualityTrace* trace = QualityReportModel::Inst().Find(Phase::Login);
  if (!trace) return Log::Info(u"QualityReportControl SetQualityReportInfo:the login isn't traced"_s);
  const Arguments arguments = {
      Arguments::SetArguments(u"resultId"_s, resultId),
      Arguments::SetArguments(u"lastSubtype"_s, QString::number(trace->lastSubtype)),
      Arguments::SetArguments(u"loginCostTime"_s,
                              QString::number(Clock::Inst().NowMs() - trace->EventStarTime))};
  SetQualityReportInfo(Phase::Login, eventId, code, codeMsg, arguments, {}, false, true);
}

// Takes the count and sets it to zero in one go, so each loss is reported once: after two losses
// one report says 2 and the next 0. The phase is opened and ended by the same step, and a count of
// zero is sent as well.
void QualityReportControl::ReportOfflineCout() {
  const int count = std::exchange(QualityReportModel::Inst().OfflineGameCount, 0);
  SetQualityReportInfo(Phase::Basics, QualityReportEnum::Crash, 0, {},
                       {Arguments::SetArguments(u"offlineGameCount"_s, QString::number(count))}, {}, true,
                       true);
}

void QualityReportControl::GetJsonFile() {
  QualityOutbox::Inst().SendAgain();
}

// The search doesn't stop at the first match: with several wireless IPv4 addresses the last one
// found is returned.
QString QualityReportControl::GetIP() {
  QString address;
  for (const QNetworkInterface& link : QNetworkInterface::allInterfaces()) {
    if (link.type() != QNetworkInterface::Wifi || !link.flags().testFlag(QNetworkInterface::IsUp)) continue;
    for (const QNetworkAddressEntry& entry : link.addressEntries())
      if (entry.ip().protocol() == QAbstractSocket::IPv4Protocol) address = entry.ip().toString();
  }
  return address;
}

// The work type is the index into the list: 0, 1 or 2. Any other number gives an empty text, since
// value() checks the range.
QString QualityReportControl::GetNetType() {
  return QStringList{u"NotNet"_s, u"4G"_s, u"Wifi"_s}.value(ChannelMgr::GetNetTypeWorkType());
}
