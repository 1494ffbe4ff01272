/*
 * Posts quality reports and keeps the unanswered ones: basic reports in a file that outlasts the
 * program, others in memory. Any answer to a new report starts SendAgain, which works through the
 * kept ones one at a time, memory first and then the file, until one stays unanswered or none is
 * left. Reports that the server accepts are also written to a log file for the day.
 */
#include "telemetry/quality_outbox.h"

#include <QFile>
#include <QSaveFile>

#include "engine/clock.h"
#include "engine/literals.h"
#include "engine/storage/files.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/secrets.h"
#include "foundation/tools/file_manager.h"
#include "http/cgi/cgi_maker.h"
#include "http/core/http_request.h"
#include "telemetry/quality_report_enum.h"

namespace {

// When this many wait, a newly failed report is dropped and the older ones stay.
constexpr size_t kMostWaitingReports = 200;
constexpr auto kOwnerOnly = QFile::ReadOwner | QFile::WriteOwner;  // reports name the account and the device
constexpr char kReportEnd[] = "@\n";                               // a report's JSON has no line break

QString ReportFile(const QString& name) {
  return FileManager::GetFilePath(QLatin1String(FileManager::s_QualityReportLog)) + name;
}
QString FailBaseReportFile() {
  return ReportFile(u"FailBaseReport.log"_s);
}

void AppendToReportFile(const QString& path, const QByteArray& bytes) {
  QFile file(path);
  // The write is buffered, so the flush is needed to see an error such as a full disk here.
  if (!file.open(QIODevice::Append, kOwnerOnly) || file.write(bytes) != bytes.size() || !file.flush())
    Log::Error(u"QualityReportControl can't write "_s + path);
}

void SetLog(const QualityOutbox::Report& report) {
  const QDateTime now = Clock::Inst().Now();
  const QString lines = now.toString(u"yyyy/M/d H:mm:ss"_s) + report.eventInfo + u'\n' +
                        MaskSecrets(QString::fromLatin1(report.body.Write(true))) + u'\n';
  AppendToReportFile(ReportFile(now.toString(u"yyyy-MM-dd"_s) + u".log"_s), lines.toUtf8());
}

void SaveFailBaseReport(const Json& body) {
  AppendToReportFile(FailBaseReportFile(), body.Write(true) + kReportEnd);
}

// The oldest stored report, and all that stands behind it. Null when there is none; what a crash left half
// written is passed over.
std::pair<Json, QByteArray> OldestStoredReport() {
  QByteArray rest = ReadWholeFile(FailBaseReportFile());
  // From {"a":1}@ and {"b":2}@ on two lines, the first pass gives {"a":1} and leaves the second
  // line as the rest.
  for (qsizetype end; (end = rest.indexOf(kReportEnd)) >= 0;) {
    const Json body = Json::Parse(rest.left(end));
    rest.remove(0, end + qstrlen(kReportEnd));
    if (body.IsMap()) return {body, rest};
  }
  return {};
}

bool DropOldestStoredReport() {
  // Reads the file anew, because reports may have been appended while the oldest was on its way.
  const QByteArray rest = OldestStoredReport().second;
  if (rest.isEmpty()) return QFile::remove(FailBaseReportFile());
  QSaveFile file(FailBaseReportFile());  // takes over the permissions of the file that it replaces
  return file.open(QIODevice::WriteOnly) && file.write(rest) == rest.size() && file.commit();
}

}  // namespace

void QualityOutbox::Send(const Report& report) {
  // The report is captured by value, since the answer comes after the caller's reference may be
  // gone.
  Post(report, [this, report](bool answered) {
    if (answered) return SendAgain();
    if (report.isBasics) return SaveFailBaseReport(report.body);
    if (waiting_.size() < kMostWaitingReports) waiting_.push_back(report);
  });
}

void QualityOutbox::SendAgain() {
  // Two passes at once would send the same front report twice and then remove two.
  if (sendingAgain_) return;
  const bool fromFile = waiting_.empty();
  const QString offline =
      QualityReportEnum::Description(QualityReportEnum::QualityyEventType::Basics, QualityReportEnum::Crash);
  // The file holds only bodies, so a stored report gets this fixed description for the log.
  const Report report = fromFile ? Report{OldestStoredReport().first, offline, true} : waiting_.front();
  if (report.body.IsNull()) return;
  sendingAgain_ = true;
  // fromFile is remembered from the start, as waiting_ may have gained reports since. They join at
  // the back, so the front is still the one that was sent.
  Post(report, [this, fromFile](bool answered) {
    sendingAgain_ = false;
    if (!answered) return;
    if (!fromFile) waiting_.pop_front();
    // If the stored report can't be removed, the chain stops here; otherwise it would post the
    // same report over and over.
    if (!fromFile || DropOldestStoredReport()) SendAgain();
  });
}

void QualityOutbox::Post(const Report& report, std::function<void(bool answered)> done) {
  // The key goes into a copy, which keeps it out of the stored and logged report.
  Json body = report.body.Clone();
  body.Set(u"reportkey"_s, Endpoints::Text(Endpoint::QualityReportKey));
  const auto onReply = [report, done = std::move(done)](const QString& text) {
    const Json reply = CGIMaker::ReadObject(text);
    if (!reply.IsMap()) return done(false);  // such as the error page of a proxy
    // A refusal by the server still counts as answered: it is logged as an error and the report
    // isn't sent again.
    if (const int result = CGIMaker::GetJsonInt(reply, u"result"_s); result != 0)
      Log::Error(u"QualityReportControl Request Result%1"_s.arg(result));
    else
      SetLog(report);
    done(true);
  };
  HttpRequest::Inst().PostRequest(CGIMaker::GameQualityReport(), QString::fromLatin1(body.Write(true)), this,
                                  onReply);
}
