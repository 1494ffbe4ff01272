#include "http/cgi/cgi_maker.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "engine/clock.h"
#include "engine/storage/files.h"
#include "engine/storage/persisted_keys.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "http/core/test_server.h"
#include "platform/adapter/nexa_adapter.h"
#include "platform/adapter/nexa_ids.h"
#include "platform/adapter/nexa_records.h"
#include "platform/adapter/nexa_stand_in.h"
#include "state/player_login_data_mgr.h"
#include "state/user_info_data.h"

namespace {

using namespace NEXAMessage;

class CgiMakerTest : public testing::Test {
 protected:
  void SetUp() override {
    SetDataFolder(folder.path());
    Log::SetLevel(0);
    Log::SetSink([this](int length, const char* record) {
      log += QByteArray(record, length);
      return 0;
    });
    for (Endpoint host : {Endpoint::WebServiceHost, Endpoint::CasualCgiHost, Endpoint::AccountHost,
                          Endpoint::RecordsHost, Endpoint::TestWebServiceHost})
      Endpoints::Set(host, server.Url(""));
    CGIMaker::SetReplyHandler([this](int id, const QString& reply) { replies.emplace_back(id, reply); });
    LoginInfo login;
    login.OpenId = "open1";
    login.OpenKey = "k3y";
    Session::Inst().SignIn(77, login, "s+ig/n=");
    UserInfoData::Inst().Self->uid = 77;
    server.answer = [this](const TestServer::Request&) { return TestServer::Answer{.body = body}; };
  }
  void TearDown() override {
    CGIMaker::SetReplyHandler({});
    Log::SetSink({});
    Services::DropAll();
    Endpoints::Reset();
  }
  bool Replied(size_t count) {
    return Until([&] { return replies.size() == count; });
  }

  QTemporaryDir folder;
  TestServer server;
  QByteArray body = "{}", log;
  std::vector<std::pair<int, QString>> replies;
};

TEST_F(CgiMakerTest, TheLifeOfANewPlayer) {
  MsgCGICheckRegisterInfo login;
  CGIMaker::PaserCheckRegisterInfo(
      QByteArray(R"({"result":0,"uin":"5","uid":6,"sign":"abcd","englishname":"Li"})"), login);
  EXPECT_EQ(login.uin, 5u);
  EXPECT_EQ(login.sign, "abcd");
  EXPECT_EQ(login.enlishname, "Li");

  body = R"({"result":3,"resultstr":"taken","uin":9})";
  MsgCGIRegisterName name;
  CGIMaker::CheckRegisterName("a&b=1 林", "x#", 1, nullptr,
                              [&](const QString& reply) { CGIMaker::PaserRegisterName(reply, name); });
  ASSERT_TRUE(Until([&] { return name.ret == 3; }));
  EXPECT_EQ(name.uid, 9u);
  EXPECT_EQ(server.requests[0].target,
            "/cgi-bin/CommonMobileCGI/KOBACheckUserName?name=a%26b=1%20%E6%9E%97&englishname=x%23");
  EXPECT_EQ(server.requests[0].body, "null");

  UserInfoData::Inst().Self->NEXAGender = 'F';
  CGIMaker::RegisterPlayerInfo("o", "t0ken", "2", 268, "A%", 3, 4, 5);
  ASSERT_TRUE(Replied(1));
  EXPECT_EQ(replies[0].first, 275);
  EXPECT_EQ(server.requests[1].target,
            "/cgi-bin/CommonMobileCGI/KOBAUpdateBaseInfoByRegister?openid=o&accesstoken=t0ken&accounttype=2"
            "&clienttype=268&name=A%25&faceid=3&uid=4&uin=5&gender=1");

  int fired = 0;
  Msgs::Inst().Reg(eEventType::HALL_SCENE_UPDETE_CHANGE_GRADE_BTN_STATE, &server,
                   [&](const Args&) { ++fired; });
  const auto& canModify = UserInfoData::Inst().Self->CanModifyGrade;
  body = R"({"result":130001})";
  CGIMaker::CheckCanModifySelfDuan();
  ASSERT_TRUE(Until([&] { return fired == 1; }));
  EXPECT_TRUE(canModify);
  EXPECT_EQ(server.requests[2].target, "/cgi/RegisterSelectDan");
  EXPECT_EQ(server.requests[2].body, R"({"uid":"77","token":"s+ig/n=","check_supported":true})");

  const std::tuple<const char*, bool> changes[] = {{R"({"result":0,"left_num":1})", true},
                                                   {R"({"result":0})", false},
                                                   {R"({"result":1,"left_num":1})", false},
                                                   {"", false}};
  for (const auto& [reply, allowed] : changes) {
    body = reply;
    const int before = fired;
    CGIMaker::ModifySelfDuan(20);
    ASSERT_TRUE(Until([&] { return fired == before + 1; }));
    EXPECT_EQ(canModify, allowed) << reply;
  }
  for (const char* secret : {"t0ken", "s+ig/n=", "abcd"}) EXPECT_FALSE(log.contains(secret)) << secret;
}

TEST_F(CgiMakerTest, DirectRequests) {
  struct Case {
    std::function<void()> send;
    int id;
    const char *method, *target;
  } cases[] = {
      {[] { CGIMaker::WWWSearchPlayerChessBookList(2, 30, "~~~"); }, 271, "GET",
       "/newqipu/requestQp?type=2&lastCode=30&GradeLow=0&GradeHigh=0&FindUserName=fn5%2B&uid=0"},
      {[] { CGIMaker::WWWSearchChessBookList(1, 5); }, 271, "GET", "/newqipu/requestqp/type/1/lastCode/5"},
      {[] { CGIMaker::WWWGetFavoriteChessList(7, "o", "k", " ", 1); }, 1301, "GET",
       "/cgi-bin/CommonMobileCGI/KOBA_FavoriteChess?uid=7&opttype=1&openid=o&openkey=k&sign=s%2Big%2Fn%3D"},
      {[] { CGIMaker::WWWGetFavoriteChessList(7, "o", "k", "9", 1); }, 1301, "GET",
       "/cgi-bin/CommonMobileCGI/"
       "KOBA_FavoriteChess?uid=7&opttype=1&openid=o&openkey=k&lastCode=9&sign=s%2Big%2Fn%3D"},
      {[] { CGIMaker::WWWCollectOrClearFavoriteChess(7, "o", "k", "12", "3"); }, 1303, "POST",
       "/cgi-bin/CommonMobileCGI/"
       "KOBA_FavoriteChess?uid=7&opttype=3&openid=o&openkey=k&chessid=12&sign=s%2Big%2Fn%3D"},
      {[] { CGIMaker::WWWDeleteRecord(1, 2, 3, 4, 5, 101, 1234567890123); }, 1302, "POST",
       "/cgi-bin/CommonMobileCGI/KOBA_DeleteChess?uin=1&uid=2&accounttype=3&clienttype=4&gameid=5&srctype=101"
       "&chessid=1234567890123&sign=s%2Big%2Fn%3D"},
      {[] { CGIMaker::WWWFetchPCPlayerInfo(8, "", 64); }, 273, "GET",
       "/brisaapp/cgi-bin/CommonMobileCGI/KOBAFetchBaseInfo?uid=8&accounttype=2&clienttype=64"},
      {[] { CGIMaker::WWWFetchPCPlayerInfo(8, "", 32); }, 273, "GET", "/user/getinfo/uid/8"},
      {[] { CGIMaker::WWWFetchPCPlayerInfo(0, "林", 32); }, 273, "GET", "/user/getinfo/nickname/%E6%9E%97"},
      {[] { CGIMaker::WWWMyBetHistoryRequest("", 2); }, 1201, "GET", "/mobile/myguess2/uid//p/2"},
      {[] { CGIMaker::GetRevDonnerMake(4); }, 691, "POST", "/cgi/MailRecvGold"},
  };
  body = "reply";
  size_t sent = 0;
  for (const Case& c : cases) {
    SCOPED_TRACE(c.target);
    c.send();
    ASSERT_TRUE(Replied(++sent));
    EXPECT_EQ(replies.back(), std::pair(c.id, QString("reply")));
    EXPECT_EQ(server.requests.back().method, c.method);
    EXPECT_EQ(server.requests.back().target, c.target);
  }
  EXPECT_TRUE(server.requests.back().body.startsWith(
      R"({"uid":77,"token":"s+ig/n=","msg_id":4,"jx_cgi_body":{"accesstoken":)"));
  CGIMaker::WWWFetchPCPlayerInfo(0, "", 32);  // nobody: the empty address
  ASSERT_TRUE(Replied(++sent));
  EXPECT_TRUE(replies.back().second.isNull());
}

TEST_F(CgiMakerTest, RelayedRecords) {
  PlayerLoginDataMgr::Inst().SetLoginDataUin(99);
  const NativeRecord guide = CGIMaker::GuideLearnMake();
  const QByteArray bytes(guide.Data().data(), guide.Data().size());
  ASSERT_EQ(bytes.size(), 2064);
  EXPECT_EQ(bytes.left(12), QByteArray("\x04\x01\0\0\x27\x01\0\0\0\0\0\0", 12));
  EXPECT_TRUE(bytes.mid(1036).startsWith(
      "/cgi-bin/CommonMobileCGI/KOBA_ReportNewbie?uin=99&accounttype=2&clienttype=64&gameid="));
  EXPECT_EQ(bytes.right(4), QByteArray(4, '\0'));
  EXPECT_EQ(CGIMaker::Request2PlayerInfoMake("1", "2", "3").Int("httpRequestType"), 1);

  EXPECT_TRUE(CGIMaker::JudgeSituationMake(QString(1000, 'x'), QString(24, 'y')).IsComplete());
  EXPECT_FALSE(CGIMaker::JudgeSituationMake(QString(1000, 'x'), QString(25, 'y')).IsComplete());
  EXPECT_EQ(CGIMaker::JudgeSituationMake("林", "a").Text("cgi"), "?a");
  EXPECT_EQ(CGIMaker::QueryMsgMailReadMake("/a?x=$GroupMsgID$&y=$GroupMsgID$", 5).Text("cgi"), "/a?x=5&y=5");

  const NativeRecord purchase = CGIMaker::BuyItemByDiamondMake("7");
  EXPECT_EQ(purchase.Int("nDataLen"), 1024);
  EXPECT_TRUE(purchase.Text("pData").endsWith("&goodsindex=7&buycount=1"));
  const NativeRecord heads = CGIMaker::GetChessHeaderUrlMake(1, 2, 1, 3, 2);
  EXPECT_EQ(heads.Bytes("pData"), R"(postdata={"uinlist":[{"uin":2,"account":1}, {"uin":3,"account":2}]})");
}

// From the builder through the adapter to the server, and back under the request's id.
TEST_F(CgiMakerTest, ARelayedRequestComesBack) {
  static std::vector<std::pair<int, NativeRecord>> answers;
  answers.clear();
  NexaStandIn::SetWebHost(server.Url(""));
  InitCallBackFunc([](int length, int id, const void* record) {
    answers.emplace_back(id, NativeRecord::Read(T2UMsgCGIRsp, record, length).value_or(NativeRecord()));
  });
  body = R"({"result":0,"resultstr":"done","uin":99})";
  OnNEXAMessage(CGIMaker::GuideLearnMake());
  EXPECT_EQ(OnNEXAMessage(CGIMaker::JudgeSituationMake("/", QString(1024, 'x'))), -1);
  ASSERT_TRUE(Until([] { return UpdateFrame(), !answers.empty(); }));
  EXPECT_EQ(answers[0].first, 295);
  EXPECT_EQ(answers[0].second.Int("nHttpCode"), 200);
  MsgCGIGuide guide;
  CGIMaker::PaserGuideLearnRsp(answers[0].second.Bytes("bData"), guide);
  EXPECT_EQ(guide.uin, 99);
  EXPECT_TRUE(server.requests.at(0).target.startsWith("/cgi-bin/CommonMobileCGI/KOBA_ReportNewbie?uin="));
  EXPECT_EQ(server.requests.size(), 1u);
  InitCallBackFunc(nullptr);
  NexaStandIn::Reset();
}

TEST_F(CgiMakerTest, SupportReport) {
  ApiroSupport report;
  report.createTime = 1700000000;
  report.content = "a \"b\"";
  NativeRecord record = CGIMaker::apiroSupport(report);
  EXPECT_EQ(record.Data().size(), 2584u);
  EXPECT_EQ(record.Int("cmdId"), 1100);
  EXPECT_EQ(record.Int("createTime"), 1700000000);
  EXPECT_EQ(record.Int("nDataLen"), 2048);
  QByteArray text = record.Bytes("pData");
  text.truncate(text.indexOf('\0'));
  EXPECT_TRUE(text.endsWith(R"("SystemVersion":"",)"));
  const Json sent = Json::Parse(text.chopped(1) + '}');
  EXPECT_EQ(sent["content"].ToText(), report.content);
  EXPECT_TRUE(sent["orderId"].IsInt());
  report.content = QString(3000, 'x');
  EXPECT_TRUE(CGIMaker::apiroSupport(report).IsComplete());
}

TEST_F(CgiMakerTest, TextForms) {
  EXPECT_EQ(CGIMaker::UrlEncode("ab\t\n"), "%61%62%9%a");
  const std::pair<const char*, std::optional<QString>> decoded[] = {
      {"%41", "A"}, {"abc", "abc"}, {"%e5%bc%a0", "张"}, {"", ""}, {"%41b", {}}, {"%zz", {}}};
  for (const auto& [text, plain] : decoded) EXPECT_EQ(CGIMaker::UrlDecode(text), plain) << text;
  EXPECT_EQ(CGIMaker::ToBase64StringForUrl("\xfb\xff\xfe!"), "*--*IQ..");
  EXPECT_EQ(CGIMaker::FromUrlToBase64String("*- -."), "+//=");
  EXPECT_EQ(CGIMaker::urlMake("h", {{"uid", "1"}, {"uin", "2"}}), "h?uid=1&uin=2");
  EXPECT_EQ(CGIMaker::urlMake("h", {}), "h");
  EXPECT_EQ(CGIMaker::TryDeserialize("a=1&b&c=2=3&a=4"), (QMap<QString, QString>{{"a", "4"}}));
}

TEST_F(CgiMakerTest, PresenceIsReportedOnceADay) {
  int reports = 0;
  CGIMaker::SetStatesReporter([&] { ++reports; });
  Clock::Inst().SetZone(QTimeZone("Asia/Shanghai"));
  // In minutes from 08:00 there: one minute before midnight, and one after.
  for (int minute : {600, 959, 961, 2100}) {
    Clock::Inst().SetNow([minute] { return (1700006400LL + minute * 60) * 1000; });
    CGIMaker::IsSameDay(Clock::Inst().Now());
  }
  EXPECT_EQ(reports, 2);
  CGIMaker::SetStatesReporter({});
  Clock::Inst().SetNow({});
  Clock::Inst().SetZone({});
}

TEST_F(CgiMakerTest, Profiles) {
  MsgCGIChessPlayerInfo player;
  CGIMaker::PaserChessPlayerInfo(
      QString(R"({"uid":5,"nickname":"a","grade":3,"mark":"","friendly_won":"4","won":1})"), player);
  EXPECT_EQ(player.mark, -1);
  EXPECT_EQ(player.friend_won, 4);
  EXPECT_EQ(player.nickname, "a");
  CGIMaker::PaserChessPlayerInfo(
      QByteArray(
          R"({"clienttype":1,"username":"b","dan":20,"mark":0,"totalwin":8,"totallost":2,"danrecentroundinfo":"1101x0"})"),
      player);
  EXPECT_EQ(player.mark, 0);
  EXPECT_EQ(player.nickname, "b");
  EXPECT_EQ(player.grade, 20);
  EXPECT_EQ(player.promotion_won, 8);
  EXPECT_EQ(player.last_perf, "++-+-");
}

TEST_F(CgiMakerTest, WhatCannotBeReadIsNoSuccess) {
  for (const char* text : {"", "[]", "{}", R"({"result":"x"})", R"({"result":0})"}) {
    DeleteRecordChessRsp deletion;
    CGIMaker::GetDeleteRecordChess(QByteArray(text), deletion);
    EXPECT_NE(deletion.result, 0) << text;
    struct ReportAD report;
    CGIMaker::ReportAD(QByteArray(text), report);
    EXPECT_NE(report.result, 0) << text;
  }
  DeleteRecordChessRsp deletion;
  CGIMaker::GetDeleteRecordChess(QString(R"({"result":0,"chessid":12})"), deletion);
  EXPECT_EQ(deletion.result, 0);
  EXPECT_EQ(deletion.chessid, "12");

  MsgCGIGetChessHeaderUrl heads;
  CGIMaker::PaserGetChessHeaderUrl(
      QString(R"({"CgiResult":0,"uinlist":[{"uin":1,"account":1,"headurl":"u"},{"uin":2}]})"), heads);
  EXPECT_NE(heads.cgiresult, 0);
  CGIMaker::PaserGetChessHeaderUrl(
      QString(R"({"CgiResult":0,"uinlist":[{"uin":1,"account":1,"headurl":"u"}]})"), heads);
  ASSERT_EQ(heads.playerlist.size(), 1u);
  EXPECT_EQ(heads.playerlist[0].headerurl, "u/96");
  MsgPCChessPlayerInfo head;
  CGIMaker::PaserGetPCChessHeaderUrl("1^2", head);
  EXPECT_EQ(head.num, -1);

  server.answer = [](const TestServer::Request&) { return TestServer::Answer{.status = 500}; };
  std::optional<int> registered;
  CGIMaker::RegisterPlayerInfo({}, nullptr, [&](const MsgCGIRegisterPlayerInfo& r) { registered = r.ret; });
  ASSERT_TRUE(Until([&] { return registered.has_value(); }));
  EXPECT_NE(*registered, 0);
}

TEST_F(CgiMakerTest, Ranks) {
  MsgCGIBestRank ranks;
  ranks.myrank = 5;
  CGIMaker::PaserBestRank(QString("[]"), ranks);
  EXPECT_EQ(ranks.myrank, 5);
  const std::tuple<int, int, int, int> cases[] = {
      {1 << 9, 2, 2, 0}, {1 << 7 | 1 << 21, 1, 1, 1}, {1 << 9 | 1 << 7, 3, 2, 0}};
  for (const auto& [privilege, account, vip, center] : cases) {
    const Json reply = Json::MakeMap(
        {{"result", 0},
         {"myvalue", (qint64(1) << 32) + 7},
         {"rankinfo",
          Json::MakeList({Json::MakeMap({{"privilege", privilege}, {"accounttype", account}})})}});
    CGIMaker::PaserBestRank(reply.Write(), ranks);
    EXPECT_EQ(ranks.myvalue, 7);
    ASSERT_EQ(ranks.msginfolist.size(), 1u);
    EXPECT_EQ(ranks.msginfolist[0].vip, vip);
    EXPECT_EQ(ranks.msginfolist[0].gamecenter, center);
  }
  MsgCGIMsgBox box;
  CGIMaker::PaserMsgBox(QString(R"({"MsgInfo":[{"NickName":"%e5%bc%a0"},{"NickName":"%41b"},7]})"), box);
  ASSERT_EQ(box.msginfolist.size(), 3u);
  EXPECT_EQ(box.msginfolist[0].NickName, "张");
  EXPECT_EQ(box.msginfolist[1].NickName, "%41b");
}

TEST_F(CgiMakerTest, Judgement) {
  NativeRecord judgement(T2UMsgJudgement);
  judgement.SetFloat("fKomi", 7.5).SetFloat("fBlackPoints", 180.5).SetFloat("fWhitePoints", 174);
  judgement.SetBytes("szStatusString", "\xff" + ('b' + QByteArray(358, 'x')) + 'z');
  judgement.Set("nTransparentLen", 30000);
  CGIJudgeSituation result;
  CGIMaker::ParerJudgeSituation(judgement, result);
  EXPECT_EQ(result.iWinner, 2);
  EXPECT_EQ(result.iWinnerPoint, 1);
  EXPECT_EQ(result.result[0][1], 'b');
  EXPECT_EQ(result.result[18][18], 'z');
  judgement.SetFloat("fBlackPoints", 181.5).SetBytes("szStatusString", "b");
  CGIMaker::ParerJudgeSituation(judgement, result);
  EXPECT_EQ(result.iWinner, 0);
  EXPECT_EQ(result.result[18][18], '\0');
}

TEST(Bets, MatchInformation) {
  CBetPlayerMatchInfo info;
  info.ParseFrom("7^10*4^+-+--*x^2");
  EXPECT_EQ(std::tuple(info.m_uid, info.m_nWin, info.m_nLose, info.m_nGradeWin, info.m_nGradeLose,
                       info.m_nOtherPlayerWin),
            std::tuple(7, 10, 4, 2, 3, 2));
  info.ParseFrom("1^2^3");
  EXPECT_EQ(info.m_uid, 7);
  info.ParseFrom("7^^" + QString(25, '+') + "*^");
  EXPECT_EQ(info.m_nGradeWin, 20);
  CBetPlayerMatchGameInfo game;
  EXPECT_FALSE(game.ParseFrom("1*2*3*4*5"));
  EXPECT_TRUE(game.ParseFrom("1*2*3*4*5*6*7"));
  EXPECT_EQ(game.m_strCode, "7");
}

}  // namespace
