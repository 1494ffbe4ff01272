/*
 * Drives races end to end: players connect to a service that runs in the test, send the requests a
 * client would, and read the replies and notifications that come back. Most tests open a race
 * straight on the battle server, keep its room key for the requests, and move time on by hand, so
 * that no countdown is waited for. The last ones go through the match server instead, where a race
 * comes from waiting on the field or from an invite room. Notifications are read in the order they
 * came, so a check also says what was not sent before it.
 */
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "net/messages/error.pb.h"
#include "problems_versus/messages/game_match.pb.h"
#include "service/game/game_server.h"
#include "service/problems_versus/battle_server.h"
#include "service/test_player.h"

namespace {

using namespace proto::game_ldvs;
using namespace proto::error;
namespace gms = proto::game_match;
constexpr int kRoomServer = ConstCfg::SVR_TYPE_GAME_LDVS, kMatchServer = ConstCfg::SVR_TYPE_GAME_MATCH;

// The order of the members matters: the service stores in the folder, and the players are added to
// the service while they are being initialized. Moving service_ below them would use it before it
// exists.
class Battles : public testing::Test {
 protected:
  void SetUp() override {
    // A fatal failure here keeps the test body from running, so the tests may take connected
    // players for granted.
    ASSERT_TRUE(service_.Listen());
    for (TestPlayer* player : {&ann_, &bob_, &eve_}) ASSERT_TRUE(player->Connect());
  }
  qint64 NewPlayer(const QString& name) {
    Player player;
    player.openId = player.name = name;
    return service_.players().Add(player).uid;
  }
  BattleServer& Server() { return BattleServer::Of(service_); }
  // Goes second by second instead of in one jump, so what falls due along the way happens in its
  // turn.
  void Pass(int seconds) {
    for (int i = 0; i < seconds; ++i) Server().Advance(1);
  }

  // Ann and bob race without a house, and eve stays outside. Each call overwrites key_, so Report,
  // Card and whatever else reads it speak of the race opened last.
  void Open(int questions) {
    GameRule rule;
    rule.set_question_num(questions);
    rule.set_each_time_s(60);
    rule.set_algorithm(E_Algorithm_Jiwei);
    key_ = Server().Open({0, 1, rule, {ann_.uid, bob_.uid}, {}}).Key();
  }
  ReportAnswerResultResponse Report(TestPlayer& player, int index, AnswerResultType result) {
    ReportAnswerResultRequest request;
    request.set_room_id(key_.room_id());
    request.mutable_answer_result()->set_idx(index);
    request.mutable_answer_result()->set_answer_result(result);
    return player.Ask<ReportAnswerResultResponse>(kRoomServer, LDVS_REPORT_ANSWER_RESULT_REQUEST, request);
  }
  // The cards' requests look alike, and so do the replies that bring a question.
  YiHuaJieMuResponse Card(TestPlayer& player, int messageId, int index) {
    YiHuaJieMuRequest request;
    *request.mutable_room_key() = key_;
    request.mutable_exercise_idx()->set_exercise_idx(index);
    return player.Ask<YiHuaJieMuResponse>(kRoomServer, messageId, request);
  }
  // An enter request is sent for starting and quitting too; the message id picks the handler. This
  // relies on match_key having the same field number and type in all three requests.
  template <class Response>
  Response AboutRoom(TestPlayer& player, int messageId, const std::string& key) {
    gms::EnterInviteRoomRequest request;
    request.set_match_key(key);
    return player.Ask<Response>(kMatchServer, messageId, request);
  }

  QTemporaryDir folder_;
  Service service_{ServiceOptions{0, 0, 0, folder_.path(), 0.01}};
  TestPlayer ann_{service_, NewPlayer("ann")}, bob_{service_, NewPlayer("bob")},
      eve_{service_, NewPlayer("eve")};
  RoomKey key_;
};

// Ann gets one wrong and one right, and bob lets the first question run out and gets the second
// right. With one right answer each, ann is first because hers came about a minute sooner.
TEST_F(Battles, EachQuestionCountsOnceAndOnlyFromItsPlayer) {
  Open(2);
  EXPECT_EQ(Report(eve_, 0, E_ART_CORRECT).result(), NEC_LDVS_NO_SUCH_ROOM);
  EXPECT_EQ(Report(ann_, 0, E_ART_WRONG).next_question().question_time().punish_time_ms(), 3000);
  // The wrong answer has already moved ann on to question 1, so a second report for 0 can't mend
  // it.
  EXPECT_EQ(Report(ann_, 0, E_ART_CORRECT).result(), NEC_LDVS_EXERCISE_IDX_NOT_EQUAL);
  // An empty board stands for "no more questions"; after it even a report with the next index is
  // refused.
  EXPECT_TRUE(Report(ann_, 1, E_ART_CORRECT).next_question().question().chessbook().empty());
  EXPECT_EQ(Report(ann_, 2, E_ART_CORRECT).result(), NEC_LDVS_NOT_IN_PLAYING_STATE);

  // A question lasts 60 s, so 62 s are enough for bob's first to run out but not his second.
  Pass(62);
  EXPECT_EQ(bob_.Next<AnswerTimeoutNotify>(kRoomServer, LDVS_ANSWER_TIMEOUT_NOTIFY)
                .next_question()
                .question()
                .idx(),
            1);
  Report(bob_, 1, E_ART_CORRECT);
  Pass(2);
  const auto faster = ann_.Next<GameOverNotify>(kRoomServer, LDVS_GAME_OVER_NOTIFY);
  EXPECT_EQ(faster.rank(), 1);
  EXPECT_EQ(bob_.Next<GameOverNotify>(kRoomServer, LDVS_GAME_OVER_NOTIFY).rank(), 2);
  EXPECT_GT(faster.money_add(), 0);
  // Holds only because a new player starts without money.
  EXPECT_EQ(service_.players().Find(ann_.uid)->money, faster.money_add());

  Pass(40);  // nobody agrees to another
  EXPECT_EQ(ann_.Next<RoomCloseNotify>(kRoomServer, LDVS_ROOM_CLOSE_NOTIFY).room_id(), key_.room_id());
}

// In the first race ann has two right against one, and leaving afterwards costs her neither rank
// nor money. In the second she leaves with a question open.
TEST_F(Battles, WhoHasAnsweredAllKeepsHisPlaceWhetherHeStaysOrNot) {
  Open(2);
  // Reads key_ when it is called, so the same lambda serves the second race.
  const auto leave = [&](TestPlayer& player) {
    ExitRoomRequest request;
    request.set_room_id(key_.room_id());
    player.Ask<ExitRoomResponse>(kRoomServer, LDVS_EXIT_ROOM_REQUEST, request);
  };
  for (const int index : {0, 1}) Report(ann_, index, E_ART_CORRECT);
  leave(ann_);
  Report(bob_, 0, E_ART_CORRECT);
  Report(bob_, 1, E_ART_WRONG);
  Pass(5);
  EXPECT_EQ(ann_.Next<GameOverNotify>(kRoomServer, LDVS_GAME_OVER_NOTIFY).rank(), 1);
  EXPECT_EQ(bob_.Next<GameOverNotify>(kRoomServer, LDVS_GAME_OVER_NOTIFY).rank(), 2);
  EXPECT_GT(service_.players().Find(ann_.uid)->money, service_.players().Find(bob_.uid)->money);
  Pass(5);
  EXPECT_EQ(bob_.Next<RoomCloseNotify>(kRoomServer, LDVS_ROOM_CLOSE_NOTIFY).room_id(), key_.room_id())
      << "nobody is there for another";

  Open(2);
  // Both end with one right answer, and ann's came first, so only her leaving can put bob ahead.
  Report(ann_, 0, E_ART_CORRECT);
  leave(ann_);
  Report(bob_, 0, E_ART_WRONG);
  Report(bob_, 1, E_ART_CORRECT);
  Pass(5);
  EXPECT_EQ(bob_.Next<GameOverNotify>(kRoomServer, LDVS_GAME_OVER_NOTIFY).rank(), 1) << "ann gave up";
}

// Of two players both come second: the first place stays empty rather than going to whoever was
// wrong sooner.
TEST_F(Battles, NobodyWinsWithoutARightAnswer) {
  Open(1);
  for (TestPlayer* player : {&ann_, &bob_}) Report(*player, 0, E_ART_WRONG);
  Pass(5);
  for (TestPlayer* player : {&ann_, &bob_}) {
    const auto over = player->Next<GameOverNotify>(kRoomServer, LDVS_GAME_OVER_NOTIFY);
    EXPECT_EQ(over.rank(), 2);
    EXPECT_EQ(over.money_add(), 0);
  }
}

// Bob is right after 3 s and ann after 6 s. Then ann errs at once and bob 5 s later, so bob
// finishes last and still wins: only the time of right answers may break the tie.
TEST_F(Battles, AMistakeLiftsNobody) {
  Open(2);
  for (TestPlayer* player : {&bob_, &ann_}) {
    Pass(3);
    Report(*player, 0, E_ART_CORRECT);
  }
  for (TestPlayer* player : {&ann_, &bob_}) {
    Report(*player, 1, E_ART_WRONG);
    Pass(5);
  }
  EXPECT_EQ(bob_.Next<GameOverNotify>(kRoomServer, LDVS_GAME_OVER_NOTIFY).rank(), 1);
  EXPECT_EQ(ann_.Next<GameOverNotify>(kRoomServer, LDVS_GAME_OVER_NOTIFY).rank(), 2);
}

// Eight questions of 60 s would hold ann up for 480 s if each of bob's had to run out. The race
// must be over after 80 s, yet after the first 10 s bob must still have his question.
TEST_F(Battles, WhoHasGoneKeepsTheOthersWaitingOnlyShortly) {
  Open(8);
  Server().RoomOf(bob_.uid)->LoseTouch(bob_.uid);
  for (int index = 0; index < 8; ++index) Report(ann_, index, E_ART_CORRECT);
  Pass(10);
  EXPECT_EQ(Server().RoomOf(bob_.uid)->QuestionOf(bob_.uid).question().idx(), 0)
      << "he may be back in a moment";
  Pass(70);
  EXPECT_EQ(ann_.Next<GameOverNotify>(kRoomServer, LDVS_GAME_OVER_NOTIFY).rank(), 1);
}

// The counterpart of the test before: nobody has finished, so the one who is gone keeps nearly the
// whole 60 s.
TEST_F(Battles, WhoHasGoneKeepsHisTimeWhileNobodyWaitsForHim) {
  GameRule rule;
  rule.set_question_num(8);
  rule.set_each_time_s(60);
  // Opened without the helper, which takes no house. This leaves key_ unset, so Report and Card
  // can't be used here.
  Server().Open({0, 1, rule, {ann_.uid}, {eve_.uid}});  // eve stands for the house
  Server().RoomOf(ann_.uid)->LoseTouch(ann_.uid);
  Pass(58);
  EXPECT_EQ(Server().RoomOf(ann_.uid)->QuestionOf(ann_.uid).question().idx(), 0);
}

TEST_F(Battles, InTheRestOnlyTheCardThatUndoesTheMistakeIsOffered) {
  Open(2);
  // Takes the next unread status on each call, so the calls must follow the events in order.
  const auto offered = [&] {
    QList<int> kinds;
    const auto notify = ann_.Next<GameSkillStatusNotify>(kRoomServer, LDVS_SKILL_STATUS_NOTIFY);
    for (const auto& card : notify.card())
      if (card.is_valid_count()) kinds.append(card.skill_type());
    return kinds;
  };
  Report(ann_, 0, E_ART_WRONG);
  EXPECT_EQ(offered(), QList<int>{proto::game_skill::EST_FengHuangNiePan});
  // A mistake costs a rest of 3 s; after 4 s it is over and all four kinds can be played again.
  Pass(4);
  EXPECT_EQ(offered().size(), 4);
}

// Everybody starts with three cards of a kind. Ann plays two and is refused the third, which
// leaves 1. Bob plays one that works and two that are refused, which leaves 2 of the one kind and
// all 3 of the other.
TEST_F(Battles, ACardIsSpentOnlyWhenItWorks) {
  Open(2);
  const SkillCards cards(service_);
  const qint64 first = Server().RoomOf(ann_.uid)->QuestionOf(ann_.uid).question().eid();
  EXPECT_NE(Card(ann_, LDVS_YI_HUA_JIE_MU, 0).question_info().question().eid(), first);
  // The exchange is ann's alone; bob keeps the question that both began with.
  EXPECT_EQ(Server().RoomOf(bob_.uid)->QuestionOf(bob_.uid).question().eid(), first);
  EXPECT_EQ(Card(ann_, LDVS_YI_HUA_JIE_MU, 0).result(), 0);
  EXPECT_EQ(Card(ann_, LDVS_YI_HUA_JIE_MU, 0).result(), NEC_LDVS_ANSWER_CARD_NOT_ENOUGH) << "two a battle";
  EXPECT_EQ(cards.Count(ann_.uid, proto::game_skill::EST_YiHuaJieMu), 1);

  Report(bob_, 0, E_ART_WRONG);
  // Bob's mistake has moved him on to question 1, so a card for 0 is refused, except the one that
  // takes the mistake back and brings the same question again.
  EXPECT_EQ(Card(bob_, LDVS_DOU_ZHUAN_XING_YI, 0).result(), NEC_LDVS_EXERCISE_IDX_NOT_EQUAL);
  EXPECT_EQ(Card(bob_, LDVS_FENG_HUANG_NIE_PAN, 0).question_info().question().eid(), first);
  Report(bob_, 0, E_ART_WRONG);
  Pass(10);
  EXPECT_EQ(Card(bob_, LDVS_FENG_HUANG_NIE_PAN, 0).result(), NEC_LDVS_EXERCISE_IDX_NOT_EQUAL)
      << "the rest is over";
  EXPECT_EQ(cards.Count(bob_.uid, proto::game_skill::EST_FengHuangNiePan), 2);
  EXPECT_EQ(cards.Count(bob_.uid, proto::game_skill::EST_DouZhuanXingYi), 3);
}

TEST_F(Battles, WhoWaitsAloneRacesTheHouse) {
  gms::StartAutoMatchRequest request;
  request.set_field_id(201);
  ann_.Ask<gms::StartAutoMatchResponse>(kMatchServer, gms::GMS_START_AUTO_MATCH_REQUEST, request);
  const auto match = ann_.Next<gms::MatchResultNotify>(kMatchServer, gms::GMS_MATCH_RESULT_NOTIFY);
  // Ann and the three house players that the matcher adds at most.
  ASSERT_EQ(match.players_size(), 4);
  // Stopping after the match has been made must not take her out of the race, which the refused
  // start below shows.
  ann_.Ask<gms::StopAutoMatchResponse>(kMatchServer, gms::GMS_STOP_AUTO_MATCH_REQUEST,
                                       gms::StopAutoMatchRequest());
  EXPECT_EQ(ann_.Ask<gms::StartAutoMatchResponse>(kMatchServer, gms::GMS_START_AUTO_MATCH_REQUEST, request)
                .result(),
            ConstCfg::NEC_GMS_PLAYER_IS_GAMING);

  // Enough races that chance can't hide either kind of answer.
  std::map<int, int> answers;
  for (int race = 0; race < 5; ++race) {
    BattleRoom& room = *Server().RoomOf(ann_.uid);
    while (room.IsRunning()) Pass(1);
    const auto over = ann_.Next<GameOverNotify>(kRoomServer, LDVS_GAME_OVER_NOTIFY);
    // The comparison adds 1 for a house player's answer and 0 for ann's, so only the house is
    // tallied.
    for (const PlayerStatus& player : over.player_status())
      for (const auto& answer : player.answered_status())
        answers[answer.answer_result()] += player.uid() != ann_.uid;
    // Agreeing starts the next race in the same room, so the loop finds ann's room again without
    // another match.
    room.Agree(ann_.uid, true);
    Pass(10);
    ASSERT_TRUE(room.IsRunning()) << "the house agrees";
  }
  EXPECT_GT(answers[E_ART_CORRECT], 0);
  EXPECT_GT(answers[E_ART_WRONG], 0);
}

// The first wish has no time per question, which reads as 0 and is below the least of 5 s. The
// later steps follow one room from its opening to the owner's leaving, which closes it for the
// guest and for whoever comes after.
TEST_F(Battles, AnInviteRoomIsItsOwners) {
  gms::CreateInviteRoomRequest create;
  create.mutable_rule()->set_algorithm(E_Algorithm_Rumen);
  const auto open = [&] {
    return ann_.Ask<gms::CreateInviteRoomResponse>(kMatchServer, gms::GMS_CREATE_INVITE_ROOM_REQUEST, create);
  };
  EXPECT_EQ(open().result(), ConstCfg::NEC_GMS_PARAM_ERR);
  create.mutable_rule()->set_each_time_s(15);
  const std::string key = open().match_status().room_info().match_key();
  const auto start = [&](TestPlayer& player) {
    return AboutRoom<gms::StartInviteRoomResponse>(player, gms::GMS_START_INVITE_ROOM_REQUEST, key).result();
  };
  const auto enter = [&](TestPlayer& player) {
    return AboutRoom<gms::EnterInviteRoomResponse>(player, gms::GMS_ENTER_INVITE_ROOM_REQUEST, key).result();
  };
  EXPECT_EQ(start(ann_), ConstCfg::NEC_GMS_PLAYER_COUNT_NOT_ENOUGH);
  EXPECT_EQ(enter(bob_), 0);
  EXPECT_EQ(start(bob_), ConstCfg::NEC_GMS_IS_NOT_ROOM_OWNER);
  AboutRoom<gms::QuitInviteRoomResponse>(ann_, gms::GMS_QUIT_INVITE_ROOM_REQUEST, key);
  // Who enters isn't notified of his own coming, so the first thing bob hears is the cancellation.
  const auto notify =
      bob_.Next<gms::MatchStatusChangeNotify>(kMatchServer, gms::GMS_MATCH_STATUS_CHANGE_NOTIFY);
  EXPECT_EQ(notify.match_status().room_info().status(), gms::E_MRS_Cancel);
  EXPECT_EQ(enter(eve_), ConstCfg::NEC_GMS_MATCH_ROOM_NOT_EXIST);
}

TEST_F(Battles, AnInviteRoomClosesForWhoPlaysElsewhere) {
  gms::CreateInviteRoomRequest create;
  create.mutable_rule()->set_algorithm(E_Algorithm_Rumen);
  create.mutable_rule()->set_each_time_s(15);
  const std::string key =
      ann_.Ask<gms::CreateInviteRoomResponse>(kMatchServer, gms::GMS_CREATE_INVITE_ROOM_REQUEST, create)
          .match_status()
          .room_info()
          .match_key();
  // Eve has to enter first: she is then told of bob's coming, while bob, as the last, is told of
  // nobody.
  for (TestPlayer* guest : {&eve_, &bob_})
    AboutRoom<gms::EnterInviteRoomResponse>(*guest, gms::GMS_ENTER_INVITE_ROOM_REQUEST, key);
  // Puts eve into an ordinary game, so she counts as busy when ann starts. Ann and bob are still
  // two, which is enough.
  GameServer::Of(service_).Open({0, {eve_.uid, NewPlayer("dan")}});
  EXPECT_EQ(AboutRoom<gms::StartInviteRoomResponse>(ann_, gms::GMS_START_INVITE_ROOM_REQUEST, key).result(),
            0);
  const auto state = [](TestPlayer& player) {
    return player.Next<gms::MatchStatusChangeNotify>(kMatchServer, gms::GMS_MATCH_STATUS_CHANGE_NOTIFY)
        .match_status()
        .room_info()
        .status();
  };
  EXPECT_EQ(state(eve_), gms::E_MRS_Matching) << "when the other guest came";
  EXPECT_EQ(state(eve_), gms::E_MRS_Cancel);
  // Bob goes on to the race, so he must not be told that the room was cancelled.
  EXPECT_FALSE(bob_.Has(kMatchServer, gms::GMS_MATCH_STATUS_CHANGE_NOTIFY));
}

}  // namespace
