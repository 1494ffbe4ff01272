// Takes the clients' reports about themselves and keeps the latest in the table `reports`. One that comes
// again, because its answer was lost, is kept once.
#include <QCryptographicHash>
#include <QDateTime>

#include "engine/literals.h"
#include "service/core/store.h"
#include "service/handlers.h"
#include "telemetry/messages/qelog.pb.h"

namespace {

// The digest covers both the kind and the text, so the same text under two kinds gives two rows.
// With `mayRepeat` it stays NULL, which a UNIQUE column takes any number of times, so equal texts
// each get a row.
void KeepReport(Store& store, const QString& kind, const QByteArray& text, bool mayRepeat = false) {
  constexpr int kMostReports = 10'000;
  const QVariant digest =
      mayRepeat ? QVariant() : QCryptographicHash::hash(kind.toUtf8() + text, QCryptographicHash::Sha256);
  store.Run("INSERT OR IGNORE INTO reports VALUES (NULL, ?, ?, ?, ?)",
            {QDateTime::currentSecsSinceEpoch(), kind, QString::fromUtf8(text), digest});
  // Leaves the newest 10,000 rows of all kinds together: with 10,005 as the highest id, rows 1 to
  // 5 go. A digest goes with its row, so a repeat is recognised only that long.
  store.Run("DELETE FROM reports WHERE id <= (SELECT MAX(id) FROM reports) - ?", {kMostReports});
}

// Tells only whether the report had the right form: a repeat that the table ignores gets 0 as
// well.
Json ReportReply(bool isReadable) {
  return Json::MakeMap({{"result", isReadable ? 0 : 1}});
}

}  // namespace

void AddReports(Service& service) {
  Store& store = service.store();
  // KeepReport fills the columns by position, so their order here must match its INSERT.
  store.Define("reports (id INTEGER PRIMARY KEY, time INTEGER, kind TEXT, text TEXT, digest BLOB UNIQUE)");
  service.Web(u"/cgi-bin/CommonMobileCGI/GameQualityReport"_s, [&](const WebRequest& request) {
    Json report = request.ToJson();
    // The key is taken out before the text is written, so it is neither stored nor part of the
    // digest.
    const bool isReadable = report["logs"].IsList() && report.Remove(u"reportkey"_s);
    if (isReadable) KeepReport(store, u"quality"_s, report.Write(true));
    return ReportReply(isReadable);
  });
  // The handlers run after the loop has ended, so each needs its own copy of the kind.
  for (const QString& kind : {u"ReportOffline"_s, u"ReportGameBegin"_s})
    service.Web(u"/stats/"_s + kind, [&store, kind](const WebRequest& request) {
      const Json records = request.ToJson()["records"];
      // Each record has its own digest, so a batch sent again adds only the records not yet kept.
      for (const Json& record : records.Items()) KeepReport(store, kind, record.Write());
      return ReportReply(records.IsList());
    });
  service.Web(u"/stats/ReportClick"_s, [&](const WebRequest& request) {
    const Json click = request.ToJson();
    if (click.IsMap()) KeepReport(store, u"ReportClick"_s, click.Write(), true);
    return ReportReply(click.IsMap());
  });

  using proto::qelog::ReportSnsFlowRequest, proto::qelog::ReportSnsFlowResponse;
  service.On<ReportSnsFlowRequest, ReportSnsFlowResponse>(
      ConstCfg::QeLogSvr, proto::qelog::QELOGSVR_REPORT_SNS_FLOW,
      [&](const Call& call, const ReportSnsFlowRequest& request, ReportSnsFlowResponse& response) {
        const auto& flow = request.qelog_data();
        const Json reserves =
            Json::MakeList({flow.reserve_1().c_str(), flow.reserve_2().c_str(), flow.reserve_3().c_str()});
        // The uid comes from the call, not from the request's data.
        const Json record = Json::MakeMap({{"uid", call.uid},
                                           {"type", flow.sns_type()},
                                           {"sub_type", flow.sns_sub_type()},
                                           {"reserves", reserves}});
        KeepReport(store, u"flow"_s, record.Write(), true);
        response.set_result(0);
      });
}
