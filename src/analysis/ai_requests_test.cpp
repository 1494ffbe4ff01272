/*
 * Checks how the analysis code treats answers from the AI service, with a fake gateway in place of
 * the network. A test lets the code ask or feeds it a reply directly, then looks at what was
 * heard, shown or stored. The services are started before each test and dropped after it, so
 * nothing learned from one answer reaches the next test.
 */
#include <gtest/gtest.h>

#include "analysis/analysis_services.h"
#include "analysis/free_recommendation.h"
#include "analysis/kairo_data.h"
#include "analysis/kairo_task_and_score_data.h"
#include "analysis/kairo_task_and_score_net_manager.h"
#include "engine/frame_loop.h"
#include "net/gateway/fake_gateway.h"
#include "net/messages/constcfg.pb.h"
#include "ui/ui_manager.h"

using namespace proto::kairo;

namespace {

// The gateway is a member, so it exists before SetUp starts the services and outlives their end in
// TearDown.
class AiRequests : public testing::Test {
 protected:
  void SetUp() override { StartAnalysisServices(); }
  void TearDown() override { Services::DropAll(); }
  void Reply(int id, const google::protobuf::MessageLite& message) {
    gateway_.Reply(ConstCfg::SVR_TYPE_KAIRO, id, message);
  }

  FakeGateway gateway_;
};

// An answer doesn't say what it is about.
TEST_F(AiRequests, EachQuestionHasItsOwnAnswerAndOnlyTheLastOneOfAPageCounts) {
  QStringList heard;
  // Hands back the context the request was sent with. As the reply itself names no question, this
  // context is what ties an answer to it.
  const auto ask = [&](FreeRecommendation& page, const char* question) {
    page.Ask({}, [&heard, question](const auto&) { heard += question; });
    return gateway_.sent.back().context;
  };
  const auto answer = [](const RequestContext& question, int result = 0) {
    FreeRecommendation::Reply reply;
    reply.set_errcode(0);
    FgwNetEvents::Inst().onReceiveFgwMessage({.result = result,
                                              .serverType = ConstCfg::SVR_TYPE_KAIRO,
                                              .messageId = MTID_SC_MAN_RECOMMEND,
                                              .body = NetMessage::EncodeProto(reply),
                                              .context = question});
  };
  FreeRecommendation page, other;
  const auto first = ask(page, "first"), others = ask(other, "other's");
  EXPECT_FALSE(page.MayAsk());
  // While the question is open the page may not ask again; 13 seconds later it may, though no
  // answer has come.
  FrameLoop::Inst().TickSeconds(13);
  EXPECT_TRUE(page.MayAsk());
  answer(others);
  // The wait is over, but no newer question has replaced this one, so its answer is still heard.
  answer(first);
  EXPECT_EQ(heard, QStringList({"other's", "first"})) << "late, but paid for";

  const auto second = ask(page, "second");
  FrameLoop::Inst().TickSeconds(13);
  const auto third = ask(page, "third");
  // The third question has replaced the second, so this answer is neither heard nor ends the wait
  // for the third.
  answer(second);
  EXPECT_FALSE(page.MayAsk());
  answer(third);
  const auto forgotten = ask(page, "forgotten");
  // After this the page has no question left, and the answer that follows must go unheard.
  page.Forget();
  answer(forgotten);
  EXPECT_EQ(heard.mid(2), QStringList{"third"});

  // A timeout lets the page ask again at once, without the 13 seconds, but its callback isn't
  // called: `heard` stays at "other's", "first" and "third".
  answer(ask(page, "lost with the link"), FgwNetEvents::OverTime);
  EXPECT_TRUE(page.MayAsk());
  EXPECT_EQ(heard.size(), 3);
}

TEST_F(AiRequests, OnlyWhatWasBoughtIsToldAsBought) {
  UIManager& ui = UIManager::Inst();
  // Left and used add up to 20, 20, 20, 40 and 40. Only the fourth answer raises the sum, so only
  // there is a tip expected.
  const struct {
    int left, used;
    bool isBought;
  } answers[] = {{19, 1, false},  // the first since the start: what was left before isn't known
                 {0, 20, false},
                 {0, 20, false},  // asked again, which is free
                 {19, 21, true},
                 {18, 22, false}};
  for (const auto& answer : answers) {
    FreeRecommendation::Reply reply;
    reply.set_rec_lefttimes(answer.left);
    reply.set_rec_usetimes(answer.used);
    // Clears the tips of the round before, so that an active one can only come from this answer.
    ui.HideAllFloatOnTip();
    FreeRecommendation::TakeAllowance(reply);
    const auto& tips = ui.FloatTips()->ItemPool()->Elements();
    const auto inUse = [](const PoolElement* tip) { return tip->IsActive(); };
    EXPECT_EQ(std::ranges::any_of(tips, inUse), answer.isBought) << answer.used;
  }
}

TEST_F(AiRequests, TheUsesAreThoseOfTheLastAnswer) {
  auto& manager = KairoTaskAndScoreNetManager::Inst();
  for (const int uses : {0, 2}) {
    manager.ClickTypeXiangqing();
    QueryCurveRecordResp reply;
    reply.set_errcode(0);
    for (int i = 0; i < uses; ++i) reply.add_timestamp(i);
    // The same reply goes in under both ids; afterwards each list must hold as many times as it
    // carried, first 0 and then 2.
    for (const int id : {MTID_SC_CURVERECORD, MTID_SC_VIEW_ESSENCE_RECORD_RESP}) Reply(id, reply);
    for (const auto& [kind, times] : KairoTaskAndScoreData::Inst().useDetailDic)
      EXPECT_EQ(std::ssize(times), uses);
  }
}

}  // namespace
