#include <QUrlQuery>

#include "engine/literals.h"
#include "engine/text/json.h"
#include "foundation/endpoints.h"
#include "game/test_session.h"
#include "hall/settings/account_linking.h"
#include "hall/settings/feedback.h"
#include "http/core/test_server.h"
#include "platform/adapter/nexa_adapter.h"
#include "platform/adapter/nexa_stand_in.h"

namespace {

using AccountAndFeedback = SessionTest;

TEST_F(AccountAndFeedback, NoValueLeavesItsPlaceInTheCancellationAddress) {
  // The values hold what could break an address: & and # would split the query, and {1} looks like
  // a placeholder.
  Session::Inst().info = {.OpenId = "a&gameid=1#{1}", .accessToken = "x+y/="};
  const QUrlQuery query{QUrl(AccountLinking::CancellationPage())};
  // One parameter for each of the 17 values; an unencoded "&gameid=1" in the openid would add
  // another.
  EXPECT_EQ(query.queryItems().size(), 17);
  EXPECT_EQ(query.queryItemValue("openid", QUrl::FullyDecoded), "a&gameid=1#{1}");
  EXPECT_EQ(query.queryItemValue("access_token", QUrl::FullyDecoded), "x+y/=");
  EXPECT_EQ(query.queryItemValue("gameid"), "369");
}

TEST_F(AccountAndFeedback, WithoutAnAnswerTheStateTellsWhetherTheAccountIsLinked) {
  // A quv_uid of "0" reads as linked, so it fulfils a bind, and "7" fulfils an unbind. A bind that
  // finds "7" is not done, and an empty state leaves the outcome unknown.
  const struct {
    AccountLinking::BindQUVOpType operation;
    const char* state;
    int code;
  } cases[] = {
      {AccountLinking::BIND_QUV_OP_TYPE_BIND, R"({"op_code": 0, "quv_uid": "0"})", 0},
      {AccountLinking::BIND_QUV_OP_TYPE_BIND, R"({"op_code": 0, "quv_uid": "7"})", AccountLinking::kNotDone},
      {AccountLinking::BIND_QUV_OP_TYPE_UNBIND, R"({"op_code": 0, "quv_uid": "7"})", 0},
      {AccountLinking::BIND_QUV_OP_TYPE_UNBIND, "", AccountLinking::kNoAnswer},
  };
  TestServer server;
  Endpoints::Set(Endpoint::AdaptorHost, server.Url(""));
  for (const auto& [operation, state, code] : cases) {
    server.answer = [state = state](const TestServer::Request& request) {
      // Only the question for the state gets the row's text. The operation itself gets an empty
      // body, which forces the fallback under test.
      return TestServer::Answer{.body = request.target.contains("Fetch") ? state : ""};
    };
    std::optional<int> heard;
    AccountLinking::Operate(operation, u"旧雨"_s, u"秘密"_s, &server, [&](int result) { heard = result; });
    EXPECT_TRUE(Until([&] { return heard.has_value(); }));
    // An optional without a value equals no int, so a callback that never came fails here too.
    EXPECT_EQ(heard, code);
  }
  Endpoints::Reset();
}

TEST_F(AccountAndFeedback, BothRecordsStayReadable) {
  std::vector<Json> posted;
  NexaStandIn::Reset();
  NexaStandIn::SetWebExchange(
      [&](const QString&, const QByteArray& body, bool, auto) { posted.push_back(Json::Parse(body)); });
  // The limit is counted in UTF-8 bytes: 341 characters of 3 bytes and one of 1 make 1024, which
  // is accepted, and one more is refused. The quotation marks are 1024 bytes too, but each doubles
  // when escaped in JSON.
  const QString full = QString(341, u'棋') + '!', growing(1024, '"');
  EXPECT_FALSE(Feedback::SendFeedback(full + '!'));
  EXPECT_TRUE(Feedback::SendFeedback(full));
  EXPECT_TRUE(Feedback::SendFeedback(growing));
  UpdateFrame();
  // The exchange refers to the local `posted`, so it is removed before that goes out of scope.
  NexaStandIn::Reset();
  // An assertion, since the indexes below would otherwise run past the end. Each accepted feedback
  // is posted twice.
  ASSERT_EQ(posted.size(), 4u);
  EXPECT_EQ(posted[0]["content"].ToText(), full);
  EXPECT_EQ(posted[1]["content"].ToText(), full);
  // The first record of the long text may be cut, but must still parse and keep more than 700
  // characters.
  EXPECT_GT(posted[2]["content"].ToText().size(), 700);
  EXPECT_EQ(posted[3]["content"].ToText(), growing);
}

}  // namespace
