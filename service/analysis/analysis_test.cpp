/*
 * Checks the AI service in two ways: the smoothing of leads is called directly with made-up
 * figures, and the other tests use a listening service with one connected player. Requests go
 * through Ask, which sends a message and waits for its answer, so a test reads as a plain
 * sequence. Each test gets its own service and its own temporary folder, so no balance, purchase
 * or game carries over from one to the next.
 */
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "analysis/messages/kairo.pb.h"
#include "service/analysis/points.h"
#include "service/analysis/test_lost_group.h"
#include "service/game/estimates.h"
#include "service/records/pro_games.h"
#include "service/records/record_store.h"
#include "service/test_player.h"

using namespace proto::kairo;

namespace {

class AiService : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(service_.Listen());
    ASSERT_TRUE(moon_.Connect());
  }

  template <class Response>
  Response Ask(int id, const google::protobuf::MessageLite& request) {
    moon_.Send(ConstCfg::SVR_TYPE_KAIRO, id, request);
    const auto response = moon_.Next<Response>(ConstCfg::SVR_TYPE_KAIRO, id + 1, 90'000);
    // An errcode that was set to 0 differs from one that was left out, so a response that doesn't
    // say how it went fails here.
    EXPECT_TRUE(response.has_errcode()) << id;
    return response;
  }
  qint64 KeepShortGame() {
    GameRecord game = GameWithALostGroup();
    // Four stones, with a pass by Black put in as the third move: five moves, but four positions
    // that get a figure.
    game.moves.resize(4);
    game.moves.insert(game.moves.begin() + 2, GoMove::Pass(StoneColor::SC_BLACK));
    game.black.uid = moon_.uid;
    return RecordStore(service_).Add(game);
  }
  CurveResp Curve(qint64 id) {
    CurveReq request;
    request.set_qipu_id(id);
    return Ask<CurveResp>(MTID_CS_WINRATE, request);
  }
  RecommendResp Recommend(qint64 id, int hand) {
    RecommendReq request;
    request.set_qipu_id(id);
    request.set_hand(hand);
    return Ask<RecommendResp>(MTID_CS_RECOMMEND, request);
  }
  AnalysisPoints Points() { return AnalysisPoints::Of(service_); }

  // The order matters. Members are built from top to bottom and destroyed in reverse, so the
  // folder exists before the service takes its path and goes after the service and the player.
  QTemporaryDir folder_;
  Service service_{ServiceOptions{0, 0, 0, folder_.path()}};
  TestPlayer moon_{service_, service_.players().FindByOpenId("moon")->uid};
};

TEST(Smoothing, LeavesALastingChangeAtItsMoveAndNothingElse) {
  std::vector<double> leads;
  std::vector<StoneColor> toMove;
  for (int i = 0; i < 24; ++i) {
    toMove.push_back(i % 2 ? StoneColor::SC_BLACK : StoneColor::SC_WHITE);
    // The zigzag of 6 either way makes a swing of 12 for each move, and half of it taken from the
    // side to move leaves 0. The 40 at index 5 stands alone, so the median drops it; the -30 from
    // index 14 on lasts and has to stay, without spreading to index 13.
    leads.push_back((i % 2 ? 6 : -6) + (i == 5 ? 40 : 0) + (i >= 14 ? -30 : 0));
  }
  const std::vector<double> smoothed = Estimates::Smoothed(leads, toMove);
  for (int i = 0; i < 24; ++i) EXPECT_NEAR(smoothed[i], i >= 14 ? -30 : 0, 0.01) << i;
}

TEST(Smoothing, ALeadIsSettledWhenEnoughMoreAreKnown) {
  std::vector<double> leads;
  std::vector<StoneColor> toMove;
  for (int i = 0; i < 80; ++i) {
    toMove.push_back(i % 2 ? StoneColor::SC_BLACK : StoneColor::SC_WHITE);
    leads.push_back(i * i * 37 % 61);
  }
  const std::vector<double> all = Estimates::Smoothed(leads, toMove);
  for (size_t known = Estimates::kSteadiedBy + 1; known < leads.size(); ++known) {
    // With `known` leads, the one at settled - 1 has exactly kSteadiedBy after it. Its smoothed
    // value must already equal the one from the whole game. The full toMove may be passed because
    // Smoothed reads no more of it than there are leads.
    const size_t settled = known - Estimates::kSteadiedBy;
    EXPECT_EQ(Estimates::Smoothed({leads.begin(), leads.begin() + known}, toMove)[settled - 1],
              all[settled - 1]);
  }
}

TEST(Smoothing, ALossIsLaidOnTheMoveThatMadeIt) {
  using enum StoneColor;
  constexpr double kAny = 1000;
  // These are the sides to move after each stone, so Black played those at indexes 0, 2 and 4. A
  // falling lead is Black's loss: first seen at index 3, it belongs to index 2, or to index 0 when
  // the move at 2 cost nothing. White's stone at index 1 is passed over.
  const std::vector<StoneColor> toMove{SC_WHITE, SC_BLACK, SC_WHITE, SC_BLACK, SC_WHITE, SC_BLACK};
  const auto attributed = [&](const std::vector<double>& costs) {
    return Estimates::Attributed({0, 0, 0, -10, -10, -10}, toMove, costs);
  };
  // White's move shows what black's before it has lost, or an earlier one when that was the engine's own.
  EXPECT_EQ(attributed({kAny, kAny, kAny, kAny, kAny, kAny}),
            std::vector<double>({0, 0, -10, -10, -10, -10}));
  EXPECT_EQ(attributed({kAny, kAny, 0, kAny, kAny, kAny}),
            std::vector<double>({-10, -10, -10, -10, -10, -10}));
}

TEST_F(AiService, AReviewAndItsRecommendationsArePaidForOnce) {
  const qint64 id = KeepShortGame();
  EXPECT_EQ(Recommend(id, 2).errcode(), REC_FIRSTCURVE);
  EXPECT_EQ(Curve(id + 1).errcode(), QIPU_NOTFIND);
  // The second round asks for the same again. The curve then reports one used recommendation, and
  // neither that count nor the balance moves any further.
  for (int time = 0; time < 2; ++time) {
    const auto curve = Curve(id);
    EXPECT_EQ(curve.winrate_size(), 4) << "a pass has no figure";
    EXPECT_EQ(curve.rec_usetimes(), time);
    const RecommendResp advice = Recommend(id, 2);
    EXPECT_EQ(Json::Parse(QByteArray::fromStdString(advice.result()))["refpiclist"].At(0)["c"].ToInt(), 2);
    EXPECT_EQ(advice.rec_usetimes(), 1);
    EXPECT_EQ(Points().Balance(moon_.uid), 95);
  }
  // The kept game has five moves, so 6 lies past its end.
  EXPECT_EQ(Recommend(id, 6).errcode(), CLIENT_ERROR);

  while (Points().AllowanceOf(moon_.uid, id).left > 0) Points().SpendRecommendation(moon_.uid, id);
  // 95 less 91 leaves 4, which buys neither a recommendation nor a review. One point more makes 5,
  // and the purchase takes all of it; 19 recommendations are left after the first of the new ones
  // is used.
  Points().Add(moon_.uid, -91);
  EXPECT_EQ(Recommend(id, 3).errcode(), USER_ZEROCOUNT);
  EXPECT_EQ(Curve(KeepShortGame()).errcode(), USER_ZEROCOUNT);
  Points().Add(moon_.uid, 1);
  EXPECT_EQ(Recommend(id, 3).rec_lefttimes(), 19);
  EXPECT_EQ(Points().Balance(moon_.uid), 0);
}

TEST_F(AiService, AReviewedGameIsExplainedWithTheSameFigures) {
  const GoPosition game = pro_games::All().front().PositionAfter(70);
  std::vector<double> reviewed, explained;
  const auto into = [](std::vector<double>& rates) {
    return [&rates](const std::vector<Estimate>& curve) {
      for (const Estimate& estimate : curve) rates.push_back(estimate.winRate);
    };
  };
  Estimates& estimates = Estimates::Of(service_);
  estimates.Curve(game, into(reviewed));
  ASSERT_TRUE(TestPlayer::Until([&] { return !reviewed.empty(); }, 60'000));
  // Estimates kept without moves don't satisfy this request, so the positions are looked at again.
  // The leads must come out exactly equal, or a game would show other figures in its explanation
  // than in its review.
  estimates.CurveWithMoves(game, 0, into(explained));
  ASSERT_TRUE(TestPlayer::Until([&] { return !explained.empty(); }, 60'000));
  EXPECT_EQ(explained, reviewed);
}

TEST_F(AiService, AFreePositionIsTheMainLineUpToTheRoundAskedFor) {
  Man_RecommendReq request;
  // In SGF the first branch is the main line, so the moves are pd, dp, pq and cc; the branch with
  // dd must not be used.
  request.set_reqseq("(;GM[1]FF[4]SZ[19];B[pd];W[dp]\r\n(;B[pq];W[cc])\r\n(;B[dd];W[dd]))");
  request.set_hand(4);
  Ask<Man_RecommendResp>(MTID_CS_MAN_RECOMMEND, request);  // once more, as after a lost answer, is free
  const auto advice = Ask<Man_RecommendResp>(MTID_CS_MAN_RECOMMEND, request);
  const Json line = Json::Parse(QByteArray::fromStdString(advice.result()))["refpiclist"];
  EXPECT_EQ(line.At(0)["c"].ToInt(), 2);
  EXPECT_EQ(line.Size(), Estimates::kLineMoves);

  // The second stone falls on the occupied first point. The refusal uses nothing up, so the count
  // stays at the one use from above.
  request.set_reqseq("(;SZ[19];B[pd];W[pd])");
  EXPECT_EQ(Ask<Man_RecommendResp>(MTID_CS_MAN_RECOMMEND, request).errcode(), CLIENT_ERROR);
  EXPECT_EQ(Points().AllowanceOf(moon_.uid, 0).used, 1);
}

TEST_F(AiService, TasksPayOnceAndOnlyTheCaller) {
  FetchScoreReq claim;
  // The claim names another player all the way through. It is refused at first, before any game is
  // kept, and later pays the player who sent it.
  claim.set_uid(moon_.uid + 1);
  claim.set_type(TASK_PLAYCHESS);
  EXPECT_NE(Ask<FetchScoreResp>(MTID_CS_FETCHSCORE, claim).errcode(), 0);
  for (int game = 0; game < 4; ++game) KeepShortGame();
  EXPECT_EQ(Ask<FetchScoreResp>(MTID_CS_FETCHSCORE, claim).item().addedscore(), 15) << "three a day";
  EXPECT_NE(Ask<FetchScoreResp>(MTID_CS_FETCHSCORE, claim).errcode(), 0);
  // Asked twice, because the query must not add points of its own the second time.
  for (int time = 0; time < 2; ++time)
    EXPECT_EQ(Ask<JiFenQueryResp>(MTID_CS_FETCHSALLSCORE_REQ, JiFenQueryReq()).curscore(), 120);

  FullInviterReq inviter;
  // Naming oneself is refused, the first other player is accepted, and a second inviter is
  // refused. The one success accounts for the step from 120 to 130.
  for (const auto& [uid, code] : {std::pair(moon_.uid, -16), {moon_.uid + 1, 0}, {moon_.uid + 2, -17}}) {
    inviter.set_inviteduid(uid);
    EXPECT_EQ(Ask<FullInviterResp>(MTID_CS_FULLINVITERREQ, inviter).errcode(), code);
  }
  EXPECT_EQ(Points().Balance(moon_.uid), 130);
}

}  // namespace
