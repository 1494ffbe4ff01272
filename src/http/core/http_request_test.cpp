/*
 * Runs HttpRequest, and the WebRequest beneath it, against a TestServer that records what it was
 * asked and answers as each test tells it. Replies come later than the calls, so the tests wait
 * with Until before they check anything. The HttpRequest tests also collect the log, to prove that
 * secrets stay out of it. Every test that sends something ends with Services::DropAll, so no
 * service carries over into the next one. Two small tests at the side cover WireUrl and IPManager.
 */
#include "http/core/http_request.h"

#include <gtest/gtest.h>

#include <optional>

#include "engine/singleton.h"
#include "foundation/log.h"
#include "http/core/ip_manager.h"
#include "http/core/test_server.h"

namespace {

class HttpRequestTest : public testing::Test {
 protected:
  void SetUp() override {
    Log::SetLevel(0);
    // The sink appends to a member of this fixture, so it must not stay installed longer than the
    // fixture lives.
    Log::SetSink([this](int length, const char* record) {
      log += QByteArray(record, length);
      return 0;
    });
  }
  void TearDown() override {
    // Removed before the services are dropped and the fixture dies; a later log line would
    // otherwise write into a dead `log`.
    Log::SetSink({});
    Services::DropAll();
  }

  TestServer server;
  QByteArray log;
};

TEST_F(HttpRequestTest, EachTypeHasItsOwnShape) {
  using R = HttpRequest;
  // A null Json and an empty map look alike in a query but not in a JSON body. The members of
  // `map` are not in alphabetical order, so the expected texts also show that their order is kept.
  const Json none, empty = Json::MakeMap(),
                   map = Json::MakeMap({{"b", "x y&"}, {"a", 1}, {"token", "s3cret"}});
  struct Case {
    R::RequestType type;
    Json params;
    const char *target, *body, *contentType, *referer;  // null: not sent
  } cases[] = {
      {R::Get, none, "/p", "", nullptr, nullptr},
      {R::Get, empty, "/p", "", nullptr, nullptr},
      {R::Get, map, "/p?b=x+y%26&a=1&token=s3cret", "", nullptr, nullptr},
      {R::PostUrlencoded, map, "/p", "b=x%20y%26&a=1&token=s3cret",
       "application/x-www-form-urlencoded;charset=utf-8", "http://r/"},
      {R::PostJson, none, "/p", "null", "application/json;charset=utf-8", "http://r/"},
      {R::PostJson, map, "/p", R"({"b":"x y&","a":1,"token":"s3cret"})", "application/json;charset=utf-8",
       "http://r/"},
      {R::Post, none, "/p", "null", nullptr, nullptr},
      {R::Post, empty, "/p", "{}", nullptr, nullptr},
      {R::Post, map, "/p", R"({"b":"x y&","a":1,"token":"s3cret"})", nullptr, nullptr},
  };
  // The reply contains the same secret as the parameters, so the check of the log at the end
  // covers both directions.
  server.answer = [](const auto&) { return TestServer::Answer{.body = R"({"sign":"s3cret"})"}; };
  for (const Case& c : cases) {
    SCOPED_TRACE(std::string(c.body) + c.target);
    // Cleared for each case, so that the count of 1 and requests[0] below refer to this case
    // alone.
    server.requests.clear();
    std::optional<QString> reply;
    R::Inst().Request(
        c.type, server.Url("/p"), c.params, nullptr, [&](const QString& text) { reply = text; }, "http://r/");
    EXPECT_FALSE(reply) << "called back inside the call";
    ASSERT_TRUE(Until([&] { return reply.has_value(); }));
    EXPECT_EQ(*reply, R"({"sign":"s3cret"})");
    ASSERT_EQ(server.requests.size(), 1u);
    const auto& request = server.requests[0];
    EXPECT_EQ(request.method, c.type == R::Get ? "GET" : "POST");
    EXPECT_EQ(request.target, c.target);
    EXPECT_EQ(request.body, c.body);
    EXPECT_EQ(request.Header("Content-Type"), QByteArray(c.contentType));
    // A null and an empty QByteArray compare equal, so the line above can't tell a missing header
    // from an empty one; this one does.
    EXPECT_EQ(request.Header("Content-Type").isNull(), !c.contentType);
    EXPECT_EQ(request.Header("Referer"), QByteArray(c.referer));
  }
  EXPECT_TRUE(log.contains("Http Request url"));
  EXPECT_FALSE(log.contains("s3cret"));
}

// Four ways to fail: an error status with a body, a refused connection, an empty address and a
// scheme other than HTTP. Each must still call back, and the body "gone" of the 404 must not get
// through.
TEST_F(HttpRequestTest, FailuresGiveNoText) {
  server.answer = [](const auto&) { return TestServer::Answer{.status = 404, .body = "gone"}; };
  // The address is taken while the server still listens, and closing it then leaves a port where
  // nobody answers.
  TestServer closed;
  const QString refused = closed.Url("/?token=s3cret");
  closed.close();
  for (const QString& url :
       {server.Url("/?token=s3cret"), refused, QString(), QString("file:///etc/hostname")}) {
    std::optional<QString> reply;
    HttpRequest::Inst().Request(HttpRequest::Get, url, {}, nullptr,
                                [&](const QString& text) { reply = text; });
    ASSERT_TRUE(Until([&] { return reply.has_value(); })) << url.toStdString();
    // isNull and not isEmpty, because an empty text is what a successful reply without a body
    // gives.
    EXPECT_TRUE(reply->isNull());
  }
  EXPECT_FALSE(log.contains("s3cret"));
}

TEST_F(HttpRequestTest, ACallbackDiesWithItsOwner) {
  auto owner = std::make_unique<QObject>();
  bool called = false, other = false;
  HttpRequest::Inst().Request(HttpRequest::Get, server.Url(), {}, owner.get(),
                              [&](const QString&) { called = true; });
  // The owner goes while the request is still under way, so the reply finds its guard empty.
  owner.reset();
  server.answer = [](const auto&) { return TestServer::Answer{.delayMs = 50}; };
  // This request has no owner and serves as a clock: once its delayed reply is in, the first one
  // has had its time to arrive, and `called` must still be false.
  HttpRequest::Inst().Request(HttpRequest::Get, server.Url(), {}, nullptr, [&](const QString& text) {
    other = true;
    EXPECT_FALSE(text.isNull());  // an empty body is no failure
  });
  ASSERT_TRUE(Until([&] { return other; }));
  EXPECT_FALSE(called);
}

TEST_F(HttpRequestTest, FormFamily) {
  std::vector<Args> results;
  const auto keep = [&](const Args& args) { results.push_back(args); };
  // Waits for the total number of results so far. The calls therefore run one after another, and
  // results[i] belongs to server.requests[i].
  const auto run = [&](int count) { return Until([&] { return results.size() == size_t(count); }); };
  server.answer = [](const auto& request) {
    return TestServer::Answer{.status = request.target == "/404" ? 404 : 200,
                              .body = request.target == "/list" ? "[1]" : R"({"result":7})"};
  };
  auto& http = HttpRequest::Inst();
  http.RequestJsonInfo(server.Url("/a"), nullptr, keep, {{"name", "林 a"}, {"uid", "5"}});
  ASSERT_TRUE(run(1));
  EXPECT_EQ(server.requests[0].method, "POST");
  // The three UTF-8 bytes of the Chinese character are escaped with small hex digits, and a blank
  // in a form is "%20", not "+".
  EXPECT_EQ(server.requests[0].body, "name=%e6%9e%97%20a&uid=5");
  EXPECT_EQ(server.requests[0].Header("Content-Type"), "application/x-www-form-urlencoded");
  EXPECT_FALSE(server.requests[0].Header("Referer").isEmpty());
  EXPECT_EQ(Arg<Json>(results[0], 0)["result"].ToInt(), 7);
  EXPECT_EQ(Arg<int>(results[0], 1, -9), 0);

  http.RequestJsonInfo(server.Url("/list"), nullptr, keep);
  ASSERT_TRUE(run(2));
  EXPECT_EQ(server.requests[1].method, "GET");
  // "[1]" is valid JSON but no object, so the Json is null; the two arguments still mark the
  // exchange as a success.
  EXPECT_TRUE(Arg<Json>(results[1], 0).IsNull());
  EXPECT_EQ(results[1].size(), 2);

  http.Request(server.Url("/a"), nullptr, keep);
  ASSERT_TRUE(run(3));
  EXPECT_EQ(Arg<WebRequestPtr>(results[2], 0)->Text(), R"({"result":7})");
  EXPECT_EQ(Arg<int>(results[2], 1), -1);

  http.RequestJsonInfo(server.Url("/404"), nullptr, keep);
  ASSERT_TRUE(run(4));
  // A single argument means failure. The request in it stays readable, so a caller can still get
  // at the status code.
  ASSERT_EQ(results[3].size(), 1);
  EXPECT_EQ(Arg<WebRequestPtr>(results[3], 0)->ResponseCode(), 404);
}

// Escapes that are already there keep their case, since "%2b" must not turn into "%2B" on the way.
// A "%" without two hex digits behind it is itself escaped, so "%9" becomes "%259", and raw
// characters are escaped with capital digits.
TEST(WireUrl, KeepsWhatWasBuilt) {
  const std::pair<const char*, const char*> cases[] = {
      {"http://h/a?x=%2b%2F&y=%e5%bc%a0", "http://h/a?x=%2b%2F&y=%e5%bc%a0"},
      {"http://h/a?n=%9&x=%2b", "http://h/a?n=%259&x=%2b"},  // one odd escape doesn't spoil the others
      {"http://h/a?n=林 b\"", "http://h/a?n=%E6%9E%97%20b%22"},
  };
  for (const auto& [url, wire] : cases) EXPECT_EQ(WebRequest::WireUrl(QString::fromUtf8(url)), wire);
}

// Needs a machine with some IPv4 address; the loopback is enough, because GetIP doesn't filter
// interfaces. A colon would betray an IPv6 address.
TEST(IPManager, FindsAnAddress) {
  EXPECT_FALSE(IPManager::GetIP(ADDRESSFAM::IPv4).isEmpty());
  EXPECT_FALSE(IPManager::GetIP(ADDRESSFAM::IPv4).contains(':'));
}

}  // namespace

// "/silent" sends 2 of its 6 bytes and then hangs, which only the silence limit can end. "/long"
// sends 2000 bytes against a size limit of 1000. Both must finish as network errors instead of
// waiting or passing on a partial body.
TEST(WebLimits, SilenceAndSizeEndAnExchange) {
  TestServer server;
  server.answer = [](const TestServer::Request& request) {
    if (request.target == "/silent")
      return TestServer::Answer{.body = "abcdef", .breakAfter = 2, .hang = true};
    return TestServer::Answer{.body = QByteArray(2000, 'x')};
  };
  for (const char* path : {"/silent", "/long"}) {
    const WebRequestPtr request = WebRequest::Get(server.Url(path));
    request->SetSilenceLimit(2);
    request->SetSizeLimit(1000);
    request->Send(nullptr);
    EXPECT_TRUE(Until([&] { return request->IsDone(); })) << path;
    EXPECT_TRUE(request->IsNetworkError()) << path;
  }
  Services::DropAll();
}

// The answer is turned down once at its head and once at its data, by a function that returns
// false.
TEST(WebLimits, AnAnswerThatIsRefusedWholeIsAFailure) {
  TestServer server;
  server.answer = [](const TestServer::Request&) {
    return TestServer::Answer{.body = QByteArray(1000, 'x')};
  };
  for (const bool atHead : {true, false}) {
    const WebRequestPtr request = WebRequest::Get(server.Url());
    if (atHead)
      request->SetHead([](const WebRequest&) { return false; });
    else
      request->SetSink([](const QByteArray&) { return false; });
    request->Send(nullptr);
    EXPECT_TRUE(Until([&] { return request->IsDone(); }));
    EXPECT_TRUE(request->IsNetworkError()) << atHead;
    // HttpRequest recognises a failure by a non-empty Error() alone, so a refusal without a text
    // would pass there as a success.
    EXPECT_FALSE(request->Error().isEmpty()) << atHead;
  }
  Services::DropAll();
}

TEST(WebRequest, TheSignStaysWithTheServerThatWasAsked) {
  TestServer asked, other;
  asked.answer = [&](const TestServer::Request& request) {
    // "/here" ends the chain; with a redirect of its own it would lead back to itself for ever.
    if (request.target == "/here") return TestServer::Answer{};
    const QString place = request.target == "/away" ? other.Url() : asked.Url("/here");
    return TestServer::Answer{.status = 302, .headers = "Location: " + place.toLatin1() + "\r\n"};
  };
  for (const char* path : {"/away", "/near"}) {
    const WebRequestPtr request = WebRequest::Get(asked.Url(path));
    request->SetHeader("Authorization", "Bearer sign");
    request->Send(nullptr);
    EXPECT_TRUE(Until([&] { return request->IsDone(); }));
  }
  EXPECT_TRUE(other.requests.empty());
  // "/near" comes last in the loop, so the last request recorded is the one its redirect led to.
  EXPECT_EQ(asked.requests.back().target, "/here") << "within the server a redirect is followed";
  Services::DropAll();
}
