/*
 * Drives the presence and privacy code from outside: hooks that the services filled in are run, a
 * fake gateway records what is sent, and made-up replies are fed back. The fixture signs in player
 * 77 and counts GAME_LOGIN_FINISH. The tests then check which server a message went to, what it
 * carried, and which events a reply caused.
 */
#include <gtest/gtest.h>

#include "foundation/config/outside_facts.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "login/login_event.h"
#include "net/gateway/fake_gateway.h"
#include "net/messages/constcfg.pb.h"
#include "net/net_hooks.h"
#include "players/messages/online_state.pb.h"
#include "players/messages/states.pb.h"
#include "players/messages/user_info_panel_svr.pb.h"
#include "players/players_services.h"
#include "players/profile/user_info_panel_svr.h"
#include "state/user_info_data.h"

namespace {

using namespace proto::online_state;

class PresenceTest : public testing::Test {
 protected:
  void SetUp() override {
    // Made before SignIn, so that the player data exists when the session gets its uid.
    UserInfoData::Inst();
    Session::Inst().SignIn(77, {.OpenId = "open", .AccountType = 1, .accessToken = "key"}, "sign");
    StartPlayersServices();
    Msgs::Inst().Reg(LoginEvent::GAME_LOGIN_FINISH, &owner_, [this](const Args&) { ++finished_; });
  }
  // The channelId function that a test puts in would otherwise stay for the next one.
  void TearDown() override {
    OutsideFacts::Inst() = {};
    Services::DropAll();
  }

  static void Run(AfterLogin step) { NetHooks::Inst().afterLogin[static_cast<size_t>(step)](); }
  // Searches from the newest message back, so a repeated request shows its latest target. The -2
  // for nothing sent can't be mistaken for the 0 or 7 that the tests expect.
  int ServerOf(int messageId) const {
    for (auto sent = gateway_.sent.rbegin(); sent != gateway_.sent.rend(); ++sent)
      if (sent->serverType == ConstCfg::ONLINE_STATE_SVR && sent->messageId == messageId)
        return sent->serverId;
    return -2;
  }
  // `result` is the gateway's verdict and is separate from the result encoded in `body`; a test
  // can fail either one.
  static void Answer(int messageId, const QByteArray& body, int serverId, int result = 0) {
    FgwNetEvents::Inst().onReceiveFgwMessage({.result = result,
                                              .serverType = ConstCfg::ONLINE_STATE_SVR,
                                              .messageId = messageId,
                                              .serverId = serverId,
                                              .body = body,
                                              .context = {}});
  }

  FakeGateway gateway_;
  QObject owner_;
  int finished_ = 0;
};

QByteArray LoginAnswer(int result) {
  LoginResponse response;
  response.set_result(result);
  return NetMessage::EncodeProto(response);
}

TEST_F(PresenceTest, OnlyConsentEndsTheLoginAndNamesTheServer) {
  Run(AfterLogin::PresenceLogin);
  EXPECT_EQ(ServerOf(LOGIN_REQUEST), 0);
  const auto request = gateway_.Last<LoginRequest>(LOGIN_REQUEST);
  EXPECT_EQ(request.open_id() + request.open_key(), "openkey");
  EXPECT_TRUE(request.user_state().has_mac_addr());

  // Three ways of not agreeing: the server refuses with 3, the body holds no result, and the
  // gateway times out.
  Answer(LOGIN_REQUEST, LoginAnswer(3), 5);
  Answer(LOGIN_REQUEST, {}, 5);
  Answer(LOGIN_REQUEST, {}, 0, FgwNetEvents::OverTime);
  EXPECT_EQ(finished_, 0);
  NetHooks::Inst().reportPresence();
  // Still 0, although server 5 has answered twice: a refusal must not name the server.
  EXPECT_EQ(ServerOf(STATE_REPORT_REQUEST), 0);

  Answer(LOGIN_REQUEST, LoginAnswer(0), 7);
  EXPECT_EQ(finished_, 1);
  NetHooks::Inst().reportPresence();
  // The second login must go to server 7, which accepted the first, and no longer to 0.
  Run(AfterLogin::PresenceLogin);  // after a reconnection
  EXPECT_EQ(ServerOf(STATE_REPORT_REQUEST), 7);
  EXPECT_EQ(ServerOf(LOGIN_REQUEST), 7);
}

TEST_F(PresenceTest, TheReportSaysWhoAndWhere) {
  UserInfoData::Inst().Self->grade_old = 20;
  // The channel goes through toInt(): "shop" is no number and is reported as 0, "50000001" as
  // itself. The field must be present in both cases.
  for (const char* channel : {"shop", "", "50000001"}) {
    OutsideFacts::Inst().channelId = [channel] { return QString::fromLatin1(channel); };
    Run(AfterLogin::OnlineState);
    const auto report = gateway_.Last<proto::states::ReportOnlineStatesRequest>(3007);
    EXPECT_EQ(report.online_info().uid(), 77);
    EXPECT_EQ(report.qelog_data().level(), 20);
    EXPECT_TRUE(report.qelog_data().has_login_channel());
    EXPECT_EQ(report.qelog_data().login_channel(), QString::fromLatin1(channel).toInt());
  }
}

TEST_F(PresenceTest, RecordPrivacyFollowsTheServer) {
  using namespace user_info_panel_svr;
  QStringList events;
  // Both listeners write to one list, so the final comparison checks the order of the events as
  // well as their number.
  Msgs::Inst().Reg(eEventType::SET_ACHIEVE_SHOW, &owner_,
                   [&](const Args& args) { events << (Arg<bool>(args, 0) ? "hidden" : "shown"); });
  Msgs::Inst().Reg(eEventType::SET_RECORD_SHOW, &owner_, [&](const Args&) { events << "ask"; });
  const auto answer = [&](int id, const google::protobuf::MessageLite& body) {
    gateway_.Reply(ConstCfg::SVR_TYPE_USER_INFO_PANEL_SVR, id, body);
  };

  // This reply causes "shown". The next, with both fields true, causes "hidden" and "ask".
  GetPrivacyConfigResponse got;  // every field absent
  answer(MTID_GET_PRIVACY_CONFIG, got);
  EXPECT_FALSE(UserInfoData::Inst().Self->hide_game_record);
  got.set_hide_game_record(true);
  got.set_hide_game_record_prompt(true);
  answer(MTID_GET_PRIVACY_CONFIG, got);
  // The refusal and the timeout each fire the event again with the value still held, true, which
  // gives the last two "hidden".
  SetPrivacyConfigResponse refused;
  refused.set_result(4);
  answer(MTID_SET_PRIVACY_CONFIG, refused);
  gateway_.TimeOut(ConstCfg::SVR_TYPE_USER_INFO_PANEL_SVR, MTID_SET_PRIVACY_CONFIG);
  EXPECT_TRUE(UserInfoData::Inst().Self->hide_game_record);
  // What wasn't taken puts the switch back, each time.
  EXPECT_EQ(events, (QStringList{"shown", "hidden", "ask", "hidden", "hidden"}));
}

}  // namespace
