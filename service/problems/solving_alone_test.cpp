/*
 * Plays through the service as a client would, with a real connection and a clock that the test
 * moves. The fixture keeps the store in a temporary folder, so Restart brings up a new service on
 * the same data, and what survives it must have been stored. The tests cover the cards and coins
 * for viewing answers, the figures of random problems, and a stage that is failed, passed, and
 * then left behind with its term.
 */
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "engine/clock.h"
#include "problems/messages/answer_card.pb.h"
#include "problems/messages/game_ld_passthough.pb.h"
#include "problems/messages/game_ld_random.pb.h"
#include "service/test_player.h"

namespace {

using namespace proto::answer_card;
using namespace proto::game_ld_random;
namespace stage = proto::game_ld_passthough;

class SolvingAlone : public testing::Test {
 protected:
  void SetUp() override {
    // The clock reads now_ at each call, so PassDays works on a running service. It is set before
    // the service starts, since the first term is reckoned from the current day.
    Clock::Inst().SetNow([this] { return now_; });
    Restart();
  }
  // The lambda holds the fixture, so it must leave the clock before the fixture is gone.
  void TearDown() override { Clock::Inst().SetNow({}); }

  void Restart() {
    // The player was made with a reference to the service and so goes first.
    player.reset();
    service.reset();
    service.emplace(ServiceOptions{0, 0, 0, folder_.path()});
    ASSERT_TRUE(service->Listen());
    player.emplace(*service, service->players().FindByOpenId(QStringLiteral("pine"))->uid);
    ASSERT_TRUE(player->Connect());
  }
  void PassDays(int days) { now_ += days * 86'400'000LL; }
  // Refers into the running service: ask again after a Restart, and copy the number to compare it
  // later.
  qint64& Coins() { return service->players().Find(player->uid)->money; }

  stage::GetInfoResponse Standing() {
    return player->Ask<stage::GetInfoResponse>(ConstCfg::GAME_PASSTHOUGH_SVR, stage::GAME_PASSTOUGH_GET_INFO,
                                               stage::GetInfoRequest());
  }
  stage::GetQuestionResponse Problems(int id, int term, int number) {
    stage::GetQuestionRequest request;
    request.set_term(term);
    request.set_stage(number);
    return player->Ask<stage::GetQuestionResponse>(ConstCfg::GAME_PASSTHOUGH_SVR, id, request);
  }
  stage::AnswerResponse Answer(int number, int index, bool right) {
    stage::AnswerRequest request;
    // A new store starts in term 2, and the tests use a new store each.
    request.set_term(2);
    request.set_stage(number);
    request.set_index(index);
    request.set_is_right(right);
    return player->Ask<stage::AnswerResponse>(ConstCfg::GAME_PASSTHOUGH_SVR, stage::GAME_PASSTOUGH_ANSWER,
                                              request);
  }

  QTemporaryDir folder_;
  // Must not fall on a Sunday: the stage test passes one day and expects to be in the same term
  // still.
  qint64 now_ = 1'800'000'000'000;
  std::optional<Service> service;
  std::optional<TestPlayer> player;
};

TEST_F(SolvingAlone, AnswersCostTheDaysCardsAndThenCoins) {
  const auto look = [this](int eid) {
    ViewAnswerRequest request;
    request.set_eid(eid);
    return player->Ask<ViewAnswerResponse>(ConstCfg::SVR_TYPE_ANSWER_CARD, MTID_VIEW_ANSWER, request);
  };
  const qint64 coins = Coins();
  // Problem 2 comes twice but takes one card, so the three cards of the day are used up without a
  // coin.
  for (const int eid : {1, 2, 2, 3}) EXPECT_EQ(look(eid).result(), 0);
  EXPECT_EQ(Coins(), coins);
  Restart();
  EXPECT_EQ(look(4).card(0).card_count(), 0);
  EXPECT_EQ(Coins(), coins - 100);
  // One coin less than an answer costs.
  Coins() = 99;
  EXPECT_NE(look(5).result(), 0);
  EXPECT_EQ(look(4).result(), 0) << "it is paid for";
  PassDays(1);
  // A new day brings three cards again, and this look takes the first.
  EXPECT_EQ(look(5).card(0).card_count(), 2);
}

TEST_F(SolvingAlone, ARandomProblemCountsOnceOnItsDay) {
  const auto answer = [this](bool right) {
    GameLdRandomAnswerRequest request;
    request.set_is_correct(right);
    return player->Ask<GameLdRandomAnswerResponse>(ConstCfg::GAME_LD_RANDOM_SVR, GAME_LD_RANDOM_ANSWER,
                                                   request);
  };
  // Counts on two tries for a new player; the restart shows that the one left is stored.
  EXPECT_EQ(answer(false).retry(), 1);
  Restart();
  EXPECT_EQ(answer(false).retry(), 0);
  // The problem is over, so even a right answer is refused and must not change the figures.
  EXPECT_NE(answer(true).result(), 0);
  player->Ask<GameLdRandomRefreshResponse>(ConstCfg::GAME_LD_RANDOM_SVR, GAME_LD_RANDOM_REFRESH,
                                           GameLdRandomRefreshRequest());
  answer(true);
  PassDays(1);
  GameLdRandomRecordRequest request;
  request.set_count(128);
  const auto days =
      player->Ask<GameLdRandomRecordResponse>(ConstCfg::GAME_LD_RANDOM_SVR, GAME_LD_RANDOM_RECORD, request);
  ASSERT_EQ(days.records_size(), 2);
  // The new day comes first although nothing has been solved on it.
  EXPECT_EQ(days.records(0).total(), 0);
  // The two wrong answers were one problem and the right one after the refresh was another: 1 of 2
  // is 50 percent.
  EXPECT_EQ(days.records(1).total(), 2);
  EXPECT_EQ(days.records(1).correct_rate(), 50);
}

TEST_F(SolvingAlone, AStagePaysOnceAndItsTermBecomesAPastOne) {
  const int first = Standing().start_stage();
  // This must not enrol him; the request after it does, and answers are refused until then.
  EXPECT_EQ(Problems(stage::GAME_PASSTOUGH_GET_QUESTIONS, 2, first + 1).result(),
            ConstCfg::NEC_LD_PASSTHOUGH_STAGE_LOCKED);
  EXPECT_EQ(Problems(stage::GAME_PASSTOUGH_GET_QUESTIONS, 2, first).questions_size(), 5);
  // Four of five are not enough to pass.
  for (int index = 0; index < 4; ++index) EXPECT_FALSE(Answer(first, index, true).passed());
  while (Answer(first, 4, false).retry_times() > 0) continue;
  Restart();
  // The misses are stored too, and with none left a right answer is refused as well.
  EXPECT_EQ(Answer(first, 4, true).result(), ConstCfg::NEC_LD_PASSTHOUGH_FAILED_TOO_MUCH);

  PassDays(1);
  const qint64 coins = Coins();
  // The misses are forgotten overnight but the four solved problems are not, so one answer passes
  // the stage.
  const stage::AnswerResponse verdict = Answer(first, 4, true);
  EXPECT_TRUE(verdict.passed());
  EXPECT_GT(verdict.money(), 0);
  // Equal bytes mean equal coins, rank and tries left; the check of the coins further down shows
  // that they were paid once.
  EXPECT_EQ(Answer(first, 4, true).SerializeAsString(), verdict.SerializeAsString())
      << "the same answer once more";
  Restart();
  EXPECT_EQ(Coins(), coins + verdict.money());
  EXPECT_EQ(Standing().cur_stage(), first + 1);

  // Term 3 is running now, where he has not joined, and answers for term 2 are refused.
  PassDays(7);
  EXPECT_FALSE(Standing().is_enroll());
  EXPECT_EQ(Answer(first + 1, 0, true).result(), ConstCfg::NEC_LD_PASSTHOUGH_TERM_ERROR);
  EXPECT_EQ(Problems(stage::GAME_PASSTOUGH_GET_HISTORY_QUESTIONS, 2, first).finished_size(), 5);
}

}  // namespace
