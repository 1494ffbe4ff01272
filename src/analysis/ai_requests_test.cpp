#include <gtest/gtest.h>

#include "analysis/analysis_services.h"
#include "analysis/free_recommendation.h"
#include "analysis/kairo_task_and_score_data.h"
#include "analysis/kairo_task_and_score_net_manager.h"
#include "foundation/msgs.h"
#include "net/gateway/fake_gateway.h"
#include "net/messages/constcfg.pb.h"

using namespace proto::kairo;

namespace {

class AiRequests : public testing::Test {
 protected:
  void SetUp() override { StartAnalysisServices(); }
  void TearDown() override { Services::DropAll(); }
  void Reply(int id, const google::protobuf::MessageLite& message) {
    gateway_.Reply(ConstCfg::SVR_TYPE_KAIRO, id, message);
  }

  FakeGateway gateway_;
};

TEST_F(AiRequests, APageNeverGetsTheAnswerToAnothersQuestion) {
  FreeRecommendation::Request request;
  request.set_hand(6);
  FreeRecommendation::Reply answer;
  answer.set_errcode(0);
  answer.set_hand(6);
  QStringList heard;
  FreeRecommendation first, second;

  ASSERT_TRUE(FreeRecommendation::MayAsk());
  first.Ask(request, [&](const auto&) { heard += "first"; });
  EXPECT_FALSE(FreeRecommendation::MayAsk());
  first.Forget();  // its page is closed, but the answer will come
  EXPECT_FALSE(FreeRecommendation::MayAsk());
  Reply(MTID_SC_MAN_RECOMMEND, answer);

  ASSERT_TRUE(FreeRecommendation::MayAsk());
  second.Ask(request, [&](const auto&) { heard += "second"; });
  Reply(MTID_SC_MAN_RECOMMEND, answer);
  EXPECT_EQ(heard, QStringList{"second"});

  second.Ask(request, {});
  Msgs::Inst().Fire(eEventType::OnFGWChannelConnected);  // the answer went with the old link
  EXPECT_FALSE(second.IsWaiting());
  EXPECT_TRUE(FreeRecommendation::MayAsk());
}

TEST_F(AiRequests, TheUsesAreThoseOfTheLastAnswer) {
  auto& manager = KairoTaskAndScoreNetManager::Inst();
  for (const int uses : {0, 2}) {
    manager.ClickTypeXiangqing();
    QueryCurveRecordResp reply;
    reply.set_errcode(0);
    for (int i = 0; i < uses; ++i) reply.add_timestamp(i);
    for (const int id : {MTID_SC_CURVERECORD, MTID_SC_VIEW_ESSENCE_RECORD_RESP}) Reply(id, reply);
    for (const auto& [kind, times] : KairoTaskAndScoreData::Inst().useDetailDic)
      EXPECT_EQ(std::ssize(times), uses);
  }
}

}  // namespace
