/*
 * Connects the gateway, the network hooks and the login service to the telemetry code. Lost
 * connections are only counted here and leave with the next basics report, while login results
 * become steps of the login's trace.
 */
#include "telemetry/telemetry_services.h"

#include "engine/literals.h"
#include "net/gateway/fgw_net_events.h"
#include "net/messages/constcfg.pb.h"
#include "net/native/nexa_service.h"
#include "net/net_hooks.h"
#include "telemetry/qelog_svr_command.h"
#include "telemetry/quality_outbox.h"
#include "telemetry/quality_report_control.h"
#include "telemetry/quality_report_model.h"

void StartTelemetryServices() {
  FgwNetEvents::Inst().SetHandler(ConstCfg::QeLogSvr, [](const FgwReply& reply) {
    QelogSvr::Process(reply.result, reply.messageId, reply.body);
  });

  NetHooks::Inst().connectionLostTraced = [] { ++QualityReportModel::Inst().OfflineGameCount; };
  // Success adds a step and leaves the trace open for the steps that follow; any other code ends
  // the trace and sends it.
  NetHooks::Inst().loginTraced = [](int opCode, const QString& failure) {
    if (opCode != 0)
      return QualityReportControl::ReportLoginFailure(QualityReportEnum::LoginFGWEnd, opCode, failure,
                                                      u"0"_s);
    QualityReportControl::SetQualityReportInfo(QualityReportControl::Phase::Login,
                                               QualityReportEnum::LoginFGWEnd);
  };

  Dispatcher& adapter = *NEXAService::Inst().dispatcher;
  QObject* const owner = &QualityOutbox::Inst();
  // No code comes with this failure, so it is reported with 0 and the text alone tells what
  // happened.
  adapter.Add(NEXADuty::TraceLoginFailed, owner, [](const QVariant& text) {
    QualityReportControl::ReportLoginFailure(QualityReportEnum::LoginNEXALoginEnd, 0, text.toString(),
                                             u"RspGameLoginFailed"_s);
  });
  // The number replaces the count that the hook above adds to.
  adapter.Add(NEXADuty::CountOffline, owner,
              [](const QVariant& count) { QualityReportModel::Inst().OfflineGameCount = count.toInt(); });
  adapter.Add(NEXADuty::ReportOffline, owner,
              [](const QVariant&) { QualityReportControl::ReportOfflineCout(); });
}
