/*
 * Drives the telemetry services from the first step to the request that reaches a local server.
 * Each test sets the clock through `now` and chooses the server's answer, then waits for the day's
 * log or the file of stored reports to show that the outbox is done. The files lie in a temporary
 * folder, so the tests share no reports. The last test replaces the gateway instead and looks at a
 * message sent there.
 */
#include <gtest/gtest.h>

#include <QDir>
#include <QTemporaryDir>

#include "engine/clock.h"
#include "engine/storage/files.h"
#include "foundation/endpoints.h"
#include "foundation/session.h"
#include "foundation/tools/utility_tools.h"
#include "http/core/ip_manager.h"
#include "http/core/test_server.h"
#include "net/gateway/fake_gateway.h"
#include "net/net_hooks.h"
#include "platform/device.h"
#include "state/user.h"
#include "telemetry/messages/qelog.pb.h"
#include "telemetry/qelog_svr_command.h"
#include "telemetry/quality_report_control.h"
#include "telemetry/telemetry_services.h"

namespace {

using enum QualityReportEnum::QualityyEventType;
const char kKey[] = "0123456789abcdef0123456789abcdef";

// Signs in player 7 and starts the services with a server that accepts reports. A test that needs
// another answer calls Answer again before its steps.
class QualityReport : public testing::Test {
 protected:
  void SetUp() override {
    SetDataFolder(folder.path());
    Clock::Inst().SetNow([this] { return now; });
    Endpoints::Set(Endpoint::CasualCgiHost, server.Url(""));
    Endpoints::Set(Endpoint::QualityReportKey, kKey);
    Session::Inst().SignIn(7, {.OpenId = "moon@home"}, "sign");
    Answer(R"({"result":0})");
    StartTelemetryServices();
  }
  // The clock's function refers to this fixture, so it must be taken back before the fixture goes.
  void TearDown() override {
    Services::DropAll();
    Endpoints::Reset();
    Clock::Inst().SetNow({});
  }
  // Replaces the answer for all requests from now on; the body is copied into the function.
  void Answer(const QByteArray& body) {
    server.answer = [body](const auto&) { return TestServer::Answer{.body = body}; };
  }
  static void Step(QualityReportControl::Phase phase, int event, bool starts = false, bool ends = false) {
    QualityReportControl::SetQualityReportInfo(phase, event, 0, {}, {}, {}, starts, ends);
  }
  QString Path(const QString& name) const { return folder.filePath("QualityReportLog/" + name); }
  // The file is named after the day of the clock that the test sets, not the real one.
  QByteArray DayLog() const {
    return ReadWholeFile(Path(Clock::Inst().Now().toString("yyyy-MM-dd") + ".log"));
  }
  QByteArray Stored() const { return ReadWholeFile(Path("FailBaseReport.log")); }

  QTemporaryDir folder;
  TestServer server;
  qint64 now = 1700000000000;
};

// The login opens at …000 and fails at …040 through the same hook that the gateway uses. Both
// steps must carry the trace id of the end, "369:7:1700000000040:2". The whole body is compared as
// text, so the order of the members counts too.
TEST_F(QualityReport, AFailedLoginArrivesCharacterForCharacter) {
  Step(Login, QualityReportEnum::LoginEventStar, true);
  now += 40;
  NetHooks::Inst().loginTraced(3, "login fgw server failed3");
  ASSERT_TRUE(Until([&] { return !DayLog().isEmpty(); }));

  // Address and network differ between machines, so they are asked for in the same way as the
  // report does.
  const QString where = R"("clientIP":")" + IPManager::GetIP(ADDRESSFAM::IPv4) + R"(","netType":")" +
                        QualityReportControl::GetNetType() + '"';
  const QString expected =
      QString(
          R"({"reporter":{"deviceId":"%1","uin":7,"openId":"moon@home","accountType":2,"clientType":%2,)"
          R"("gameId":369,"appID":"1000002"},"logs":[)"
          R"({"eventType":2,"eventID":1,"clientTime":1700000000000,"timeCost":0,%3,"code":0,"codeMsg":"",)"
          R"("clientVersion":"%4","traceInfo":{"traceID":"369:7:1700000000040:2","spanID":"1",)"
          R"("parentSpanID":"0","eventInfo":"\u767b\u9646\u5f00\u59cb"}},)"
          R"({"eventType":2,"eventID":7,"clientTime":1700000000040,"timeCost":40,%3,"code":3,)"
          R"("codeMsg":"login fgw server failed3","clientVersion":"%4",)"
          R"("arguments":{"resultId":"0","lastSubtype":"1","loginCostTime":"40"},)"
          R"("traceInfo":{"traceID":"369:7:1700000000040:2","spanID":"2","parentSpanID":"1",)"
          R"("eventInfo":"\u767b\u9646\u63a5\u5165\u670dFGW\u7ed3\u675f"}}],"reportkey":"%5"})")
          .arg(Device::UniqueId(), QString::number(User::clientType()), where, UtilityTools::CurVersion(),
               kKey);
  ASSERT_EQ(server.requests.size(), 1u);
  EXPECT_EQ(server.requests[0].target, "/cgi-bin/CommonMobileCGI/GameQualityReport");
  EXPECT_EQ(server.requests[0].body.toStdString(), expected.toStdString());
  // The request carries the key and the open id, but neither may get into the log on disk.
  EXPECT_FALSE(DayLog().contains(kKey));
  EXPECT_FALSE(DayLog().contains("moon@home"));
}

// The second start discards steps 1 and 2 of the first. From there step 4 comes after 10 ms, step
// 5 after 5 more, and the end 1 ms later costs 16, counted from the second start.
TEST_F(QualityReport, OnlyNewStepsOfAnOpenPhaseCount) {
  Step(Matching, 100, false, true);  // closed
  Step(Matching, 1, true);
  Step(Matching, 2);
  Step(Matching, 1, true);  // begins anew
  now += 10;
  Step(Matching, 4);
  Step(Matching, 4, false, true);  // repeated: it ends nothing
  now += 5;
  Step(Matching, 5);
  now += 1;
  Step(Matching, 100, false, true);
  ASSERT_TRUE(Until([&] { return !DayLog().isEmpty(); }));
  ASSERT_EQ(server.requests.size(), 1u);
  QStringList steps;
  const Json logs = Json::Parse(server.requests[0].body)["logs"];
  for (const Json& log : logs.Items()) steps += log["eventID"].ToText() + ':' + log["timeCost"].ToText();
  EXPECT_EQ(steps.join(' '), "1:0 4:10 5:5 100:16");
}

// A page of HTML doesn't count as an answer, so the Opening report waits in memory and the two
// basics reports in the file.
TEST_F(QualityReport, WhatADeadServiceMissedArrivesOnceWhenItIsBack) {
  Answer("<html>Bad Gateway</html>");
  Step(Opening, 100, true, true);
  // `losses` serves twice: as the number of lost connections in this round and as the number of
  // reports stored so far. It works because the rounds are 1 and 2.
  for (int losses : {1, 2}) {
    for (int i = 0; i < losses; ++i) NetHooks::Inst().connectionLostTraced();
    QualityReportControl::ReportOfflineCout();
    ASSERT_TRUE(Until([&] { return Stored().count("@\n") == losses; }));
  }
  EXPECT_TRUE(DayLog().isEmpty());
  EXPECT_FALSE(Stored().contains(kKey));
  EXPECT_FALSE(QFile::permissions(Path("FailBaseReport.log")) & (QFile::ReadGroup | QFile::ReadOther));

  server.requests.clear();
  Answer("{}");
  QualityReportControl::ReportOfflineCout();
  Step(Room, 100, true, true);  // a second answer must not start a second round
  // Five reports are due: the two stored ones, the Opening one and the two sent just now. The log
  // has ten line breaks once all are written.
  ASSERT_TRUE(Until([&] { return DayLog().count('\n') == 10; }));
  QStringList arrived;
  for (const auto& request : server.requests) {
    const Json report = Json::Parse(request.body), log = report["logs"].At(0);
    EXPECT_EQ(report["reportkey"].ToText(), kKey);
    arrived += log["eventType"].ToText() + ':' + log["arguments"]["offlineGameCount"].ToText();
  }
  // The order of arrival isn't part of the check. Each entry is phase and losses; Room (3) and
  // Opening (6) have no losses to tell.
  arrived.sort();
  EXPECT_EQ(arrived.join(' '), "1:0 1:1 1:2 3: 6:");
  EXPECT_FALSE(QFile::exists(Path("FailBaseReport.log")));
}

// The fake gateway keeps what was sent, so the flow is read back by its message id, 1001. The has_
// checks ask whether a field was set, not what it holds.
TEST_F(QualityReport, AFlowHasOnlyTheTextsThatAreGiven) {
  FakeGateway gateway;
  QelogSvrCommand::ReportSnsFlowParams(QelogSvrCommand::EPORTED_LADBANK, 1, QString());
  const auto flow = gateway.Last<proto::qelog::ReportSnsFlowRequest>(1001).qelog_data();
  EXPECT_EQ(gateway.sent.at(0).serverType, 30024);
  EXPECT_EQ(flow.uin(), 7);
  EXPECT_TRUE(flow.has_reserve_1());
  EXPECT_FALSE(flow.has_reserve_2());
}

}  // namespace
