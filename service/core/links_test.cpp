// The client's two links against the real service, over real sockets. A millisecond of the test is a sixtieth
// of a second for the client.
#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QTemporaryDir>
#include <QThread>

#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "live/legacy/betting.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/fgw_net_events.h"
#include "net/messages/fgw.pb.h"
#include "net/net_hooks.h"
#include "net/transit/heart_beat_service.h"
#include "net/transit/net_rr_manager.h"
#include "net/transit/network_manager.h"
#include "protocol/transit/messages/legacyvespra.pb.h"
#include "protocol/transit/messages/transit.pb.h"
#include "service/handlers.h"

namespace {

constexpr int kServer = ConstCfg::GAME_SVR_MGR, kMessage = 5;

// Each test gets its own service with a fresh folder, and a client session signed in as kUid. What
// the client announces collects in events_ and logout_, and what arrives for kServer, time-outs
// included, in replies_.
class LinksTest : public testing::Test {
 protected:
  // The service has to listen before its ports are read. The sign comes from the service's own
  // players, so that logins succeed until a test replaces it.
  void SetUp() override {
    service_ = std::make_unique<Service>(ServiceOptions{0, 0, 0, folder_.path()});
    ASSERT_TRUE(service_->Listen());
    sign_ = service_->players().NewSign(kUid);
    Session::Inst().SignIn(kUid, {}, sign_);
    GameConfigMgr::Inst().FgwServerIP = "127.0.0.1";
    GameConfigMgr::Inst().FgwServerPort = service_->GatewayPort();
    GameUrlConfigManager::Inst().TransitServerIP = "127.0.0.1";
    GameUrlConfigManager::Inst().TransitServerPort = service_->TransitPort();

    const auto count = [this](const QString& name) { return [this, name](const Args&) { events_ << name; }; };
    Msgs::Inst().Reg(eEventType::OnFGWChannelConnected, &owner_, count("back"));
    Msgs::Inst().Reg(eEventType::OnFGWChannelDisConnected, &owner_, count("lost"));
    // A log-out resets the channel while the channel is still at work, so these tests also cover a
    // reset from within its own callback.
    Msgs::Inst().Reg("GAME_LOGOUT", &owner_, [this](const Args& args) {
      logout_ = Arg<QString>(args, 0);
      ChannelMgr::Inst().Reset();  // as the login does, from inside the channel's own step
    });
    FgwNetEvents::Inst().SetHandler(kServer, [this](const FgwReply& reply) { replies_.push_back(reply); });
  }
  // The sink may refer to a local variable of the test that has just ended, so it is removed here,
  // which also happens after a failed assertion.
  void TearDown() override {
    Log::SetSink(nullptr);
    Services::DropAll();
  }

  // Socket events come before the tick, so that the tick can work on whatever has arrived by then.
  static void Step() {
    QCoreApplication::processEvents();
    QThread::msleep(1);
    FrameLoop::Inst().Tick();
  }
  // The seconds are the client's: Run(8) makes 480 steps, which take about half a second of real
  // time or somewhat more.
  static void Run(double seconds) {
    for (int i = 0; i < seconds * FrameLoop::kTicksPerSecond; ++i) Step();
  }
  // The condition is checked before each step and once more at the end, so one that already holds
  // costs no step, and one that comes true in the last step still counts.
  static bool Until(const std::function<bool()>& holds, double seconds = 20) {
    for (int i = 0; i < seconds * FrameLoop::kTicksPerSecond && !holds(); ++i) Step();
    return holds();
  }
  static bool IsConnected() { return ChannelMgr::Inst().FGWChannelIsConnected(); }
  static bool LogIn() {
    NetworkManager::Inst().StartConnectFgwServer();
    return Until(IsConnected);
  }
  // The content of the request doesn't matter to the tests; the context is what tells one request
  // from another when the reply comes.
  static void Ask(RequestContext context = nullptr) {
    ChannelMgr::Inst().SendFGWChannelMsg(kMessage, FGW::UpdateSessionResponse(), kServer,
                                         ChannelMgr::kAnyServer, ChannelMgr::kTimeOut, std::move(context));
  }

  static constexpr qint64 kUid = 10001;
  QTemporaryDir folder_;
  std::unique_ptr<Service> service_;
  QString sign_, logout_;
  QStringList events_;
  std::vector<FgwReply> replies_;
  QObject owner_;
};

// The code serves as a mark by which a test recognises which reply it got.
FGW::UpdateSessionResponse Answer(int code) {
  FGW::UpdateSessionResponse response;
  response.set_op_code(code);
  return response;
}

}  // namespace

// With stale, the gateway answers each login with a session id one too low. The client must
// neither count as connected nor run its after-login steps on such a reply, and must still get in
// once the replies fit again.
TEST_F(LinksTest, OnlyTheReplyToThisAttemptSignsIn) {
  QStringList steps;
  for (const auto step : {AfterLogin::OnlineState, AfterLogin::PresenceLogin, AfterLogin::VersusStatus})
    NetHooks::Inst().SetAfterLogin(step,
                                   [&steps, step] { steps << QString::number(static_cast<int>(step)); });
  service_->Misbehave("stale");
  NetworkManager::Inst().StartConnectFgwServer();
  Run(8);
  EXPECT_FALSE(IsConnected());
  EXPECT_TRUE(steps.isEmpty());
  service_->Misbehave({});
  EXPECT_TRUE(Until(IsConnected));
  EXPECT_EQ(steps, (QStringList{"0", "3", "6"}));  // in the order of the login, not of registration
}

TEST_F(LinksTest, ARequestIsAnsweredOnceInTheNextStep) {
  // A 7 shows that the call arrived under the signed-in player, an 8 that it came under another
  // uid.
  service_->OnCall(kServer, kMessage,
                   [this](const Call& call) { service_->Reply(call, Answer(call.uid == kUid ? 7 : 8)); });
  ASSERT_TRUE(LogIn());
  const auto context = std::make_shared<int>(1);
  Ask(context);
  // Processing events without a tick lets the answer reach the client's socket but not its
  // handler.
  for (int i = 0; i < 50; ++i) {  // the answer arrives, but no step has passed yet
    QCoreApplication::processEvents();
    QThread::msleep(1);
  }
  EXPECT_TRUE(replies_.empty());
  FrameLoop::Inst().Tick();
  ASSERT_EQ(replies_.size(), 1u);
  EXPECT_EQ(replies_[0].result, 0);
  EXPECT_EQ(replies_[0].context, context);
  EXPECT_EQ(NetMessage::DecodeProto<FGW::UpdateSessionResponse>(replies_[0].body)->op_code(), 7);
  // This is longer than a request waits, so a time-out reported in addition to the answer would
  // show up as a second reply.
  Run(8);
  EXPECT_EQ(replies_.size(), 1u);
}

// Follows the number that links an answer to its request: through a time-out, several answers to
// one request, late answers that are welcome, and answers without a number.
TEST_F(LinksTest, AReplyBelongsToItsOwnRequestAlsoWhenThatWasGivenUp) {
  std::vector<Call> calls;
  service_->OnCall(kServer, kMessage, [&](const Call& call) { calls.push_back(call); });
  ASSERT_TRUE(LogIn());
  const auto first = std::make_shared<int>(1), second = std::make_shared<int>(2);
  Ask(first);
  Run(3);
  Ask(second);
  // The first request is now 6.2 seconds old and has timed out; the second is 3.2 seconds old and
  // still waits.
  Run(3.2);
  ASSERT_EQ(replies_.size(), 1u);
  EXPECT_EQ(replies_[0].result, FgwNetEvents::OverTime);
  EXPECT_EQ(replies_[0].messageId, kMessage);
  EXPECT_EQ(replies_[0].context, first);
  ASSERT_EQ(calls.size(), 2u);
  // The late answer carries the first request's number, so it must not settle the second, although
  // both have the same message id.
  service_->Reply(calls[0], Answer(1));
  Run(1);
  EXPECT_EQ(replies_.size(), 1u) << "it came too late, and the second request still waits";
  service_->Reply(calls[1], Answer(2));
  service_->Reply(calls[1], Answer(3));
  Run(10);
  ASSERT_EQ(replies_.size(), 3u) << "an answer may have several parts";
  EXPECT_EQ(replies_[1].result, 0);
  EXPECT_EQ(replies_[1].context, second);
  // Removes the second part, so that the late answer below becomes replies_[2].
  replies_.pop_back();

  // From here on late answers of this kind are delivered, but marked as late and without context,
  // since their request was already settled by the time-out.
  FgwNetEvents::Inst().WelcomeLate(kServer, {kMessage});
  service_->Reply(calls[0], Answer(1));
  Run(1);
  ASSERT_EQ(replies_.size(), 3u);
  EXPECT_TRUE(replies_[2].isLate);
  EXPECT_EQ(replies_[2].context, nullptr);

  Ask(first);
  Ask(second);
  Run(1);
  ASSERT_EQ(calls.size(), 4u);
  for (size_t i : {2, 3}) calls[i].number.clear();  // a server that doesn't bring it back
  // Without a number the answer goes to the request that has waited longest: calls[3] belongs to
  // the second, yet the reply comes with the context of the first.
  service_->Reply(calls[3], Answer(4));
  Run(1);
  ASSERT_EQ(replies_.size(), 4u);
  EXPECT_EQ(replies_[3].context, first);
}

// A matching number isn't enough; the message id has to fit too. The context also keeps its type
// and gives nothing when asked for another one.
TEST_F(LinksTest, ARequestIsOnlySettledByAnAnswerOfItsOwnKind) {
  std::vector<Call> calls;
  service_->OnCall(kServer, kMessage, [&](const Call& call) { calls.push_back(call); });
  ASSERT_TRUE(LogIn());
  Ask(std::make_shared<int>(1));
  Run(1);
  ASSERT_EQ(calls.size(), 1u);
  // The copy keeps the request's number but has message id 6 instead of 5, so it is delivered
  // without context and leaves the request waiting for the real answer.
  Call other = calls[0];
  ++other.messageId;
  service_->Reply(other, Answer(1));
  service_->Reply(calls[0], Answer(1));
  Run(1);
  ASSERT_EQ(replies_.size(), 2u);
  EXPECT_FALSE(replies_[0].context);
  EXPECT_FALSE(replies_[1].context.As<double>()) << "nor is it read as something else";
  ASSERT_TRUE(replies_[1].context.As<int>());
  EXPECT_EQ(*replies_[1].context.As<int>(), 1);
}

// Covers three kinds of trouble: a server that falls silent, a restart, and requests made while
// the link is down. Each loss must give one "lost", and each recovery one "back".
TEST_F(LinksTest, ALossIsAnnouncedOnceAndFollowedByOneReconnection) {
  ASSERT_TRUE(LogIn());
  EXPECT_TRUE(events_.isEmpty());     // the first connection is no news
  service_->Misbehave("drop=20001");  // neither heartbeats nor logins are answered
  EXPECT_TRUE(Until([&] { return !events_.isEmpty(); }));
  // Asked while the link is down, this request has to end as timed out rather than vanish.
  Ask();
  EXPECT_FALSE(IsConnected());
  EXPECT_TRUE(Until([&] { return !replies_.empty(); }, 5.5));
  // Time enough for more attempts, none of which is answered; they must add neither a second
  // "lost" nor a second reply.
  Run(15);
  EXPECT_EQ(events_, QStringList{"lost"});
  ASSERT_EQ(replies_.size(), 1u);  // with the next attempt, not when its own time is up
  EXPECT_EQ(replies_[0].result, FgwNetEvents::OverTime);
  EXPECT_EQ(replies_[0].messageId, kMessage);
  service_->Misbehave({});
  EXPECT_TRUE(Until(IsConnected));
  Run(15);
  EXPECT_EQ(events_, (QStringList{"lost", "back"}));
  service_->Misbehave("restart=0.3");
  // The restart adds one more "lost" and "back" to the two events that are there.
  EXPECT_TRUE(Until([&] { return events_.size() == 4; }));
  EXPECT_TRUE(IsConnected());

  service_->OnCall(kServer, kMessage, [this](const Call& call) { service_->Reply(call, Answer(1)); });
  service_->Misbehave("restart=0.3");
  EXPECT_TRUE(Until([] { return !IsConnected(); }));
  replies_.clear();
  size_t asked = 0;
  // One request per step until the link stands again; the limit of 1000 only keeps a failing test
  // from running forever.
  for (; asked < 1000 && !IsConnected(); ++asked) Ask(), Step();
  // Half a second is much shorter than a request waits, so the numbers match only if no request is
  // still open and none was reported twice.
  Run(0.5);
  EXPECT_EQ(replies_.size(), asked) << "what was asked before the link stood doesn't wait for its time";
}

// Waking sends a heartbeat at once, and its missing answer shows that the link is dead, well
// before the usual rhythm would.
TEST_F(LinksTest, ADeadLinkIsFoundASecondAfterWaking) {
  ASSERT_TRUE(LogIn());
  FrameLoop::Inst().SetApplicationPaused(true);
  // Set while the client is paused, so that the heartbeat sent on waking is already the one
  // without an answer.
  service_->Misbehave("drop=20001");
  FrameLoop::Inst().SetApplicationPaused(false);
  EXPECT_TRUE(Until([&] { return events_.contains("lost"); }, 1.5));
}

// The clock goes back 5 seconds between a heartbeat and its answer. The difference would be about
// -5000 ms, and the lag has to stay at 0 instead.
TEST_F(LinksTest, AClockSetBackMeasuresNoDelay) {
  ASSERT_TRUE(LogIn());
  bool answered = false;
  // The hook is called with the server's time, which shows that the heartbeat's answer has been
  // handled.
  NetHooks::Inst().serverTime = [&](auto) { answered = true; };
  const qint64 now = Clock::Inst().NowMs();
  FrameLoop::Inst().SetApplicationPaused(true);
  FrameLoop::Inst().SetApplicationPaused(false);  // a heartbeat goes out
  Clock::Inst().SetNow([now] { return now - 5000; });
  EXPECT_TRUE(Until([&] { return answered; }, 1));
  Clock::Inst().SetNow({});
  EXPECT_EQ(HeartBeatService::Inst().HeartBeatLag, 0);
}

// Whether a notice ends the session depends on message id, code and addressee. Under 100, code
// 51001 counts only when it names our connection, while 51008 counts in any case; under 2001, code
// 0 does and 7 doesn't.
TEST_F(LinksTest, KickOutEndsTheSession) {
  const struct {
    int messageId, opCode;
    bool isOurs;
    const char *reason, *text;  // text: none when the notice doesn't concern us
  } cases[] = {
      {100, 0, true, "x", nullptr},
      {100, 51001, false, "x", nullptr},
      {100, 51001, true, "x", "你的账号在另一台设备登录,已被迫下线(51001)."},
      {100, 51008, false, "", "由于违反游戏相关规定，您已被网管踢出。"},
      {100, 51008, false, "x", "x"},
      {2001, 7, true, "x", nullptr},
      {2001, 0, false, "x", "你已被踢出,踢出原因：x"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(testing::Message() << c.messageId << " " << c.opCode << " " << c.isOurs);
    logout_.clear();
    ASSERT_TRUE(LogIn());
    const auto& login = NetworkManager::Inst().FgwloginSucessRsp();
    FGW::KickOutNotify notice;
    notice.set_op_code(c.opCode);
    notice.set_reason_phrase(c.reason);
    notice.set_fgw_server_type(login->fgw_server_type());
    notice.set_fgw_server_id(login->fgw_server_id());
    // A handle one higher names another connection, although the notice itself still arrives on
    // ours.
    notice.set_fgw_handle(login->fgw_handle() + (c.isOurs ? 0 : 1));
    service_->Push(kUid, ConstCfg::SVR_TYPE_FGW, c.messageId, notice);
    // Long enough to show that the client doesn't connect again by itself after a kick-out.
    Run(3);
    // For cases without a text this compares with an empty string, as fromUtf8 makes a null string
    // of a null pointer.
    EXPECT_EQ(logout_, QString::fromUtf8(c.text));
    EXPECT_EQ(IsConnected(), !c.text);
    EXPECT_EQ(service_->IsOnline(kUid), !c.text);  // and it stays away
  }
}

// With split, each frame goes out byte by byte, and the 20 frames follow each other directly. The
// client has to find where one ends and the next begins, and keep their order.
TEST_F(LinksTest, FramesInPiecesArriveWhole) {
  service_->Misbehave("split");
  service_->OnCall(kServer, kMessage, [this](const Call& call) {
    for (int i = 0; i < 20; ++i) service_->Push(call.uid, kServer, kMessage, Answer(i));
  });
  ASSERT_TRUE(LogIn());
  Ask();
  ASSERT_TRUE(Until([&] { return replies_.size() == 20; }));
  for (int i = 0; i < 20; ++i)
    EXPECT_EQ(
        NetMessage::DecodeProto<FGW::UpdateSessionResponse>(replies_[static_cast<size_t>(i)].body)->op_code(),
        i);
}

// A new sign is taken over only from a complete and successful reply, and neither the old nor the
// new one may appear in the log.
TEST_F(LinksTest, TheTokenIsRenewedButNeverLostOrLogged) {
  QByteArray log;
  Log::SetSink([&log](int length, const char* record) {
    log.append(record, length);
    return 0;
  });
  QByteArray reply;
  NetHooks::Inst().webGet = [&](const QString&, const NetHooks::Query&, const NetHooks::Reply& done) {
    done(reply);
  };
  ASSERT_TRUE(LogIn());
  // In turn: nothing, no JSON, no fields, a failure with a sign, success without one, success with
  // an empty one, and a sign without a result. Each must leave the present sign as it was.
  for (const char* bad : {"", "<html>", "{}", R"({"result":1,"sign":"bmV3"})", R"({"result":0})",
                          R"({"result":0,"sign":""})", R"({"sign":"bmV3"})"}) {
    reply = bad;
    ChannelMgr::Inst().UpdateBrisaHTTPSvrToken();
    EXPECT_EQ(Session::Inst().sign, sign_) << bad;
  }
  // A real sign from the service, because the client has to log in with it after the restart
  // below.
  const QString renewed = service_->players().NewSign(kUid);
  reply = R"({"result":0,"sign":")" + renewed.toLatin1() + R"("})";
  ChannelMgr::Inst().UpdateBrisaHTTPSvrToken();
  EXPECT_EQ(Session::Inst().sign, renewed);
  service_->Misbehave("restart=0.1");
  EXPECT_TRUE(Until([&] { return events_ == QStringList({"lost", "back"}); }));  // the new one signs in too
  // Without this the two checks below would also pass if nothing had been logged.
  EXPECT_FALSE(log.isEmpty());
  EXPECT_FALSE(log.contains(sign_.toLatin1()));
  EXPECT_FALSE(log.contains(renewed.toLatin1()));
}

// --- transit link ---

TEST_F(LinksTest, TheTransitLinkSignsInAfterEveryConnect) {
  int logins = 0;
  // Counts replies to the sign-in, refusals included, and passes every message on to the bets' own
  // dispatch.
  NetHooks::Inst().transitMessage = [&](int id, const QByteArray& body) {
    if (id == LegacyVespra::MTID_SC_LOGIN_BEFORE_BET) ++logins;
    BetNetEvents::Dispatch(id, body);
  };
  NetworkManager& manager = NetworkManager::Inst();
  manager.StartConnectTransitServer();
  ASSERT_TRUE(Until([&] { return logins == 1; }, 2));

  service_->Misbehave("restart=0.01");
  EXPECT_TRUE(Until([&] { return logins == 2; }, 3));

  // A paused client doesn't connect again: the count stays at 2 for five seconds and rises to 3
  // only after waking.
  FrameLoop::Inst().SetApplicationPaused(true);
  service_->Misbehave("restart=0.01");
  Run(5);
  EXPECT_EQ(logins, 2);
  FrameLoop::Inst().SetApplicationPaused(false);
  EXPECT_TRUE(Until([&] { return logins == 3; }, 3));

  Session::Inst().sign = "bm9uZQ==";  // from now on refused: 1, 2, 4, 8 … seconds between the attempts
  service_->Misbehave("restart=0.01");
  Run(20);
  // Waits of 1, 2, 4 and 8 seconds put attempts at about 1, 3, 7 and 15 seconds, on top of the
  // three logins before. The bounds leave room for one more or less, but not for an attempt every
  // second.
  EXPECT_GE(logins, 6);
  EXPECT_LE(logins, 9);
  // Must also cancel the attempt that is still waiting for its turn, or the count would rise
  // again.
  manager.Reset();
  logins = 0;
  Run(20);
  EXPECT_EQ(logins, 0);
}

// Each question ends in exactly one callback, with the reply or with nothing, whether the link is
// slow, silent or broken. The exceptions are a destroyed owner and a log-out, after which no
// callback comes.
TEST_F(LinksTest, WhoAsksOnTheTransitLinkGetsOneAnswer) {
  using namespace LegacyVespra;
  std::vector<TransitCall> calls;
  bool isSilent = false;
  const auto reply = [&](const TransitCall& call, int mark) {
    proto::MobileGetItemResponsepb response;
    response.set_uid(mark);
    service_->ReplyTransit(call, MTID_SC_MOBILE_GET_ITEM_LIST, response);
  };
  service_->OnTransit(MTID_CS_MOBILE_GET_ITEM_LIST, [&](const TransitCall& call) {
    calls.push_back(call);
    // The mark is the number of calls received so far, so an answer also shows whether earlier
    // questions reached the service.
    if (!isSilent) reply(call, static_cast<int>(calls.size()));
  });
  constexpr int kNothing = 0;
  std::vector<int> answers;
  const auto ask = [&](QObject* owner) {
    NetRRManager::Request<proto::MobileGetItemResponsepb>(
        MTID_CS_MOBILE_GET_ITEM_LIST, MTID_SC_MOBILE_GET_ITEM_LIST, proto::MobileGetItemRequestpb(), owner,
        [&](const auto& reply) { answers.push_back(reply ? static_cast<int>(reply->uid()) : kNothing); });
  };
  // Takes the answers out while comparing, so each check starts from an empty list, and a second
  // answer to the same question makes it fail.
  const auto answered = [&](int mark, double seconds) {
    return Until([&] { return !answers.empty(); }, seconds) &&
           std::exchange(answers, {}) == std::vector{mark};
  };
  ask(&owner_);  // it waits for the link
  NetworkManager::Inst().StartConnectTransitServer();
  EXPECT_TRUE(answered(1, 3));

  isSilent = true;
  ask(&owner_);
  // The question is given up between 5 and 6.5 seconds after it was asked.
  Run(5);
  EXPECT_TRUE(answers.empty());
  EXPECT_TRUE(answered(kNothing, 1.5));
  ask(&owner_);
  ASSERT_TRUE(Until([&] { return calls.size() == 3; })) << "on a new link";
  // calls[1] is the question given up before and came over the old link; its answer must not pass
  // for the one to calls[2].
  reply(calls[1], 2);
  Run(0.5);
  EXPECT_TRUE(answers.empty()) << "it isn't the answer to the last question";
  reply(calls[2], 3);
  EXPECT_TRUE(answered(3, 1));

  ask(&owner_);
  ASSERT_TRUE(Until([&] { return calls.size() == 4; }));
  service_->Misbehave("restart=0.01");
  // 3 seconds is less than the time a question waits by itself, so it is the broken link that ends
  // it.
  EXPECT_TRUE(answered(kNothing, 3)) << "the link is gone, and its answer with it";
  isSilent = false;
  ask(&owner_);
  EXPECT_TRUE(answered(5, 5));

  service_->Misbehave("drop,restart=0.01");  // not even the sign-in is answered
  Run(3);
  ask(&owner_);
  service_->Misbehave("");
  EXPECT_TRUE(answered(kNothing, 7));
  ask(&owner_);
  // The mark is 6, right after 5, so the question that got nothing never reached the service.
  EXPECT_TRUE(answered(6, 5));

  {
    // The owner is gone before the answer can come, so the callback must not run.
    QObject closed;
    ask(&closed);
  }
  ask(&owner_);
  NetworkManager::Inst().Reset();  // a log-out
  // Longer than a question waits, so a time-out that survived the reset would show up.
  Run(7);
  EXPECT_TRUE(answers.empty());
}

// Six commands must lead to six published answers, and a refusal counts as an answer too.
TEST_F(LinksTest, EveryQuestionAboutBetsIsAnsweredAndPublished) {
  using namespace LegacyVespra;
  bool isSignedIn = false;
  NetHooks::Inst().transitMessage = [&](int id, const QByteArray& body) {
    isSignedIn |= id == MTID_SC_LOGIN_BEFORE_BET;
    BetNetEvents::Dispatch(id, body);
  };
  NetworkManager::Inst().StartConnectTransitServer();
  ASSERT_TRUE(Until([&] { return isSignedIn; }));

  Dispatcher dispatcher;
  BetNetEvents::dispatcher = &dispatcher;
  // The dispatcher is a local variable behind a static pointer, so the pointer has to be cleared
  // however the test ends, also when an assertion returns early.
  const auto unset = qScopeGuard([] { BetNetEvents::dispatcher = nullptr; });
  std::vector<QVariant> answers;
  for (const MsgTypeID id : {MTID_SC_MOBILE_BET, MTID_SC_BET_SUMMARY2, MTID_SC_BET_STAGEDETAIL,
                             MTID_SC_BET_RATIO, MTID_SC_BET_PERSONALINFO, MTID_SC_MY_ROOM_BET_INFO})
    dispatcher.Add(id, &owner_, [&answers](const QVariant& reply) { answers.push_back(reply); });
  BetCommands::MakeBet(7, 100, 1);
  BetCommands::requestBetSummary2(1);
  BetCommands::requestBetStageDetail(1, 0, 10);
  BetCommands::requestBetRatio(1);
  BetCommands::requestBetPersonalInfo(1);
  BetCommands::requestMyRoomBetInfo();
  ASSERT_TRUE(Until([&] { return answers.size() == 6; }));
  // The bet was asked first and its answer is expected first; it is refused, yet published like
  // the others.
  EXPECT_EQ(answers[0].value<std::shared_ptr<const proto::BetResponse>>()->error_code(),
            static_cast<int>(SC_MOBILE_BET_ErrorCode::NEC_SC_BET_NOT_BET_ROOM));
}
