/*
 * Runs the problem services against a gateway that records what they send. A test calls a service,
 * looks at the request in the gateway, hands back a reply or a silence, and then checks the state
 * that is left. The services are singletons reached through Inst(), so each test sets up the lists
 * and current problems it relies on. The order of steps inside a test matters, since many cases
 * concern replies that come late, twice or not at all.
 */
#include "engine/literals.h"
#include "engine/storage/files.h"
#include "foundation/tools/file_manager.h"
#include "problems/library/game_ldvs_record_service.h"
#include "problems/library/grinder_question_bank_data.h"
#include "problems/messages/problems.pb.h"
#include "problems/problem_judge.h"
#include "problems/problem_texts.h"
#include "problems/question_library/lad_net_events.h"
#include "problems/random/random_record.h"
#include "problems/stages/lad_passthrough_service.h"
#include "problems/test_problems.h"

namespace {

using namespace proto::game_ldvs_record;
using namespace proto::game_ld_bank;

TEST_F(ProblemsTest, JudgesEachKindOfStone) {
  using enum ESiHuoQiPutStoneResult;
  // Each case is a series of moves and the result of the last one. A stone that solves as a first
  // move is not found in the branch once kGoesOn has been played, while an occupied point changes
  // nothing, so kSolves still finishes after it.
  const std::pair<std::vector<QPoint>, ESiHuoQiPutStoneResult> cases[] = {
      {{kSolves}, PUTSTONE_SUCCESS_FINISHED},
      {{kSolvesByReply}, PUTSTONE_SUCCESS_WHITE_FINISHED},
      {{kIsRefuted}, PUTSTONE_FAIL_FINISHED},
      {{kGoesOn}, PUTSTONE_SUCCESS_GO_NEXT_ROUND},
      {{kGoesOn, kThenSolves}, PUTSTONE_SUCCESS_FINISHED},
      {{kGoesOn, kSolves}, PUTSTONE_NOT_FIND_STONE_IN_BRANCH},
      {{kOccupied}, PUTSTONE_OCCUPIED},
      {{{9, 0}}, PUTSTONE_OCCUPIED},
      {{kOccupied, kSolves}, PUTSTONE_SUCCESS_FINISHED}};
  for (const auto& [moves, expected] : cases) {
    // A fresh room for each case keeps the stones of one case out of the next.
    GrinderRoom room(QString::fromUtf8(kProblem));
    ESiHuoQiPutStoneResult result{};
    // Judge takes y before x, so the point {9, 0} is passed as 0, 9.
    for (const QPoint& move : moves)
      result = ProblemJudge::Judge(room, move.y(), move.x(), StoneColor::SC_BLACK);
    // Comparing names instead of numbers makes a failed case readable.
    EXPECT_EQ(ProblemJudge::NameOf(result), ProblemJudge::NameOf(expected));
  }
}

// The place is written up to 999, and from 1000 on the share of all players: 1000 of 5000 is 20%,
// and 1234 of 5000 is 24.68%, rounded to 24.7%. A total of 0 must not lead to a division and gives
// 0%.
TEST_F(ProblemsTest, WritesRanksAsPlacesOrShares) {
  EXPECT_EQ(ProblemTexts::Rank(999, 5000), "第999名");
  EXPECT_EQ(ProblemTexts::Rank(1000, 5000), "前20%");
  EXPECT_EQ(ProblemTexts::Rank(1234, 5000), "前24.7%");
  EXPECT_EQ(ProblemTexts::Rank(1234, 0), "前0%");
}

class Library : public ProblemsTest {
 protected:
  GrinderQuestionBankData& data() { return GrinderQuestionBankData::Inst(); }
  // Answers with `count` wrong-list problems whose ids run on from firstId, so SendPage(2, 21, 20)
  // brings problems 21 to 40.
  void SendPage(int page, int firstId, int count) {
    GetExerciseByTypeResponse reply;
    reply.set_type(TYPE_WRONG_EXERCISE);
    reply.set_page(page);
    for (int i = 0; i < count; ++i) reply.add_question()->set_eid(firstId + i);
    gateway->Reply(ConstCfg::SVR_TYPE_GAME_LDVS_RECORD, LDVS_GET_EXERCISE_BY_TYPE, reply);
  }
  // Asks for more and reads the page number from the latest request of that kind.
  int NextPage() {
    data().FetchMoreQuestionData(TYPE_WRONG_EXERCISE);
    return gateway->Last<GetExerciseByTypeRequest>(LDVS_GET_EXERCISE_BY_TYPE).page();
  }
};

TEST_F(Library, GrowsByPagesAndLosesNoProblemThatMovesUp) {
  EXPECT_EQ(NextPage(), 1);
  // A reply marked page 0 counts as the first page, so the next one asked for is 2.
  SendPage(0, 1, 20);
  EXPECT_EQ(NextPage(), 2);
  SendPage(2, 21, 20);
  // With 5 gone, 39 problems are left and those behind it move up by one: page 2 now holds 22 to
  // 41. Going straight to page 3 would miss 41.
  data().DeleteQuestionInfoByEidFromWrongList(5);
  EXPECT_EQ(NextPage(), 2) << "problem 41 is the last of page 2 now";
  // 19 of these 20 are already in the list and must not be doubled; only 41 is new, which makes
  // 40.
  SendPage(2, 22, 20);
  EXPECT_EQ(data().WrongQuestionList.size(), 40u);
  EXPECT_EQ(data().WrongQuestionList.back().eid(), 41);
  // A page with 19 problems instead of 20 is taken as the last.
  SendPage(3, 42, 19);
  EXPECT_TRUE(data().NoOlderData);
  // Page 1 starts the list afresh instead of adding to it, and an empty page 1 leaves it empty.
  SendPage(1, 1, 20);
  EXPECT_EQ(data().WrongQuestionList.size(), 20u);
  SendPage(1, 1, 0);
  EXPECT_TRUE(data().WrongQuestionList.empty());
}

TEST_F(Library, WalksOnFromWhereASolvedProblemStood) {
  // Page 1 restores problems 1 to 5 for each direction. Problem 3 is on the board and leaves the
  // list when its answer is booked, so the walk has to go by the place where it stood: forward to
  // 4, back to 2.
  for (const bool forward : {true, false}) {
    SendPage(1, 1, 5);
    data().curDoingQuestion = data().WrongQuestionList[2];
    GameLdvsRecordCommand::Inst().DoQuestionResultRequest(true, 3);
    Answer(LDVS_ANSWER, Success<AnswerResponse>());
    forward ? data().SetNextQuestionInfo(TYPE_WRONG_EXERCISE)
            : data().SetPreviewQuestionInfo(TYPE_WRONG_EXERCISE);
    EXPECT_EQ(data().curDoingQuestion.eid(), forward ? 4 : 2);
  }
  // After the backward round the list is 1, 2, 4, 5 and the board shows 2. Reporting 5 must remove
  // 5, which leaves 4 at the end.
  GameLdvsRecordCommand::Inst().DoQuestionResultRequest(true, 5);
  Answer(LDVS_ANSWER, Success<AnswerResponse>());
  EXPECT_EQ(data().WrongQuestionList.back().eid(), 4) << "the one reported goes, not the one on the board";

  SendPage(1, 1, 6);
  data().curDoingQuestion = data().WrongQuestionList[2];
  // Three reports are under way with no reply yet when 1, 2 and 3 are deleted. The place of
  // problem 3 then has to shift with each deletion in front of it, or the next problem would not
  // be 4.
  for (const int eid : {1, 2, 3}) GameLdvsRecordCommand::Inst().DoQuestionResultRequest(true, eid);
  for (const int eid : {1, 2, 3}) data().DeleteQuestionInfoByEidFromWrongList(eid);
  data().SetNextQuestionInfo(TYPE_WRONG_EXERCISE);
  EXPECT_EQ(data().curDoingQuestion.eid(), 4) << "all solved before the first was booked";
}

TEST_F(Library, TakesBackAFavouriteThatTheServerRefuses) {
  SendPage(1, 1, 1);
  GameLdvsRecordCommand::Inst().CollectQuestion(1, FAVORITE);
  // The mark is set before the server has spoken. The reply below is not a Success, so the mark
  // has to be taken back.
  data().UpdateQuestionListByEidStatus(1, true);
  Answer(LDVS_FAVORITE, FavoriteExerciseResponse());
  EXPECT_FALSE(data().WrongQuestionList[0].is_favorite());
}

TEST_F(Library, WhatIsSolvedWithoutALinkIsReportedLaterAndOnlyByItsAccount) {
  // Lets a tenth of a second pass, then empties the gateway's list and writes each bank answer as
  // its problem and 0 or 1. Because the list is emptied, each call shows only what was sent since
  // the one before.
  const auto sent = [&] {
    FrameLoop::Inst().TickSeconds(0.1);
    QStringList lines;
    for (const auto& request : std::exchange(gateway->sent, {})) {
      if (request.serverType != ConstCfg::GAME_LD_BANK_SVR) continue;
      const auto answer = NetMessage::DecodeProto<GameLdBankAnswerRequest>(request.body);
      lines << u"%1 %2"_s.arg(answer->eid()).arg(answer->is_correct());
    }
    return lines.join(u", "_s);
  };
  LadBankService& bank = LadBankService::Inst();
  for (const auto& [eid, right] : {std::pair{1, false}, {1, true}, {2, true}}) bank.SetQuesAnswer(eid, right);
  // A copy, since sent() empties the list. Its context is needed twice below, for the silence and
  // for the late reply.
  const auto first = gateway->sent.front();
  EXPECT_EQ(sent(), "1 0, 2 1") << "what counts is the last answer to a problem";
  // Passes a reply to the given request through the network event, with that request's own
  // context, so that the service can tell which answer it settles.
  const auto hear = [](const auto& request, int result) {
    const auto body = NetMessage::EncodeProto(Success<GameLdBankAnswerResponse>());
    FgwNetEvents::Inst().onReceiveFgwMessage({.result = result,
                                              .serverType = request.serverType,
                                              .messageId = request.messageId,
                                              .body = body,
                                              .context = request.context});
  };
  // A silence makes the wrong answer to problem 1 go out again; the right one follows only when
  // the first has been accepted.
  hear(first, FgwNetEvents::OverTime);
  EXPECT_EQ(sent(), "1 0");
  hear(first, 0);
  EXPECT_EQ(sent(), "1 1");

  // Signs in as another account and announces the connection, upon which unsettled answers may be
  // sent again.
  const auto signIn = [](int uid) {
    Session::Inst().LogOut();
    Session::Inst().SignIn(uid, {}, "sign");
    emit ChannelMgr::Inst().OnlineStateChanged(ChannelType::FGW, ChannelStatus::Connected);
  };
  // Neither \"1 1\" nor \"2 1\" has been accepted yet. They must stay back under the other account
  // and go out once their own returns.
  signIn(kOther);
  EXPECT_EQ(sent(), "");
  signIn(kMe);
  EXPECT_EQ(sent(), "1 1, 2 1");
}

TEST_F(Library, IsForgottenAtLogOut) {
  SendPage(1, 1, 1);
  OpenBank(true);
  data().AnswerCardCostCheck = true;
  Session::Inst().LogOut();
  EXPECT_TRUE(data().WrongQuestionList.empty());
  EXPECT_FALSE(data().AnswerCardCostCheck);
  EXPECT_FALSE(LadBankService::Inst().FilterParams);
}

TEST_F(ProblemsTest, BankWindowGrowsAtBothEnds) {
  LadBankService& bank = LadBankService::Inst();
  const auto asked = [&] { return gateway->Last<GameLdBankBrowseRequest>(GAME_LD_BANK_BROWSE).start(); };
  OpenBank(true, 120);
  // The first page loaded starts at 120, in the middle of the bank, so the list can grow towards
  // both ends.
  bank.GetQuestionsSummary(LadBankService::kReload);
  SendBankPage(asked());
  const auto arrives = [&] { Answer(GAME_LD_BANK_QUESTION, Success<GameLdBankGetQuestionResponse>()); };
  bank.GetQuestionDetail(121);
  arrives();
  // Problem 121 is the first one loaded. Stepping back from it finds nothing in front, so the page
  // from 0 is asked for.
  bank.SwitchCurQuestion(true);
  EXPECT_EQ(asked(), 0);
  bank.GetQuestionsSummary(LadBankService::kNext);
  for (const int start : {0, 240, 240}) SendBankPage(start);  // two were on their way, and one comes twice
  ASSERT_EQ(bank.questionBriefsList.size(), 250u);
  // The pages from 0, 120 and 240 must join into problems 1 to 250 in order, with the second copy
  // of the last page ignored.
  for (int place = 0; place < 250; ++place) ASSERT_EQ(bank.questionBriefsList[place].eid(), place + 1);

  bank.SwitchCurQuestion(true);
  const auto request = gateway->Last<GameLdBankGetQuestionRequest>(GAME_LD_BANK_QUESTION);
  EXPECT_EQ(request.eid(), 120);
  // The start sent along is that of the page holding problem 120, not that of the page loaded
  // first.
  EXPECT_EQ(request.start(), 0);
  arrives();
  gateway->sent.clear();
  // Both ends of the bank are loaded, so neither direction has anything to ask for.
  bank.GetQuestionsSummary(LadBankService::kNext);
  bank.GetQuestionsSummary(LadBankService::kPrevious, 0);
  EXPECT_TRUE(gateway->sent.empty());
  bank.GetQuestionDetail(250);
  arrives();
  EXPECT_TRUE(bank.CurQuestionIsLast());
}

TEST_F(ProblemsTest, ABankProblemThatGetsLostIsNotSkipped) {
  LadBankService& bank = LadBankService::Inst();
  OpenBank(true);
  bank.GetQuestionsSummary(LadBankService::kReload);
  SendBankPage(0);
  // The second press comes while the first problem is still on its way and must not send another
  // request or move on to problem 2.
  for (int press = 0; press < 2; ++press) bank.SwitchCurQuestion(false);
  EXPECT_EQ(gateway->Count(GAME_LD_BANK_QUESTION), 1);
  AnswerNothing(GAME_LD_BANK_QUESTION);
  EXPECT_EQ(bank.CurQuestionIndex(), -1) << "the board still has what it had";
  bank.SwitchCurQuestion(false);
  EXPECT_EQ(gateway->Last<GameLdBankGetQuestionRequest>(GAME_LD_BANK_QUESTION).eid(), 1);

  // Copied now because its context belongs to the request for problem 1, which the request for 5
  // overtakes.
  const auto overtaken = gateway->sent.back();
  bank.GetQuestionDetail(5);
  bank.Process(0, GAME_LD_BANK_QUESTION, NetMessage::EncodeProto(Success<GameLdBankGetQuestionResponse>()),
               overtaken.context);
  EXPECT_EQ(bank.CurQuestionIndex(), -1) << "it belongs to another problem";
  Answer(GAME_LD_BANK_QUESTION, Success<GameLdBankGetQuestionResponse>());
  EXPECT_EQ(bank.PlayState.eid(), 5);
}

TEST_F(ProblemsTest, AFilterWithoutAReplyIsSentUntilItCounts) {
  LadBankService& bank = LadBankService::Inst();
  bank.SetBankFilter({1}, {1}, 0);
  // The first silence shows a tip, which is gone after the five seconds; the second shows none.
  // Each wait also sends the filter again, making three requests with the first.
  for (const int tips : {1, 0}) {
    AnswerNothing(GAME_LD_BANK_FILTER);
    EXPECT_EQ(UIManager::Inst().FloatTips()->ItemPool()->ActiveCount(), tips) << "it is told once";
    FrameLoop::Inst().TickSeconds(5);
  }
  EXPECT_EQ(gateway->Count(GAME_LD_BANK_FILTER), 3);
  Answer(GAME_LD_BANK_FILTER, Success<GameLdBankFilterResponse>());
  EXPECT_TRUE(bank.FilterParams);
}

TEST_F(ProblemsTest, AProblemThatWasAskedForBeforeOnesGameBeganStaysAway) {
  namespace stages = proto::game_ld_passthough;
  UIManager& ui = UIManager::Inst();
  ui.RegisterView<OwnGame>(UIType::UIGamingNormal);
  auto ofStage = Success<stages::GetQuestionResponse>();
  ofStage.add_questions();
  const struct {
    std::function<void()> ask, answer;
    QString page;
  } problems[] = {
      {[] { LadBankService::Inst().GetQuestionDetail(7); },
       [&] { Answer(GAME_LD_BANK_QUESTION, Success<GameLdBankGetQuestionResponse>()); },
       UIType::UIGamingLADBank},
      {[] { LadPassthroughService::Inst().GetQuestion(1, 1); },
       [&] { Answer(stages::GAME_PASSTOUGH_GET_QUESTIONS, ofStage); }, UIType::UIGamingLadPassthrough},
  };
  for (const auto& problem : problems) {
    ui.RegisterView<UIBase>(problem.page);
    // The round with a game comes first, because the other one opens the page and would leave it
    // there to be found.
    for (const bool begins : {true, false}) {
      problem.ask();
      if (begins) ui.ShowUI(UIType::UIGamingNormal);
      problem.answer();
      EXPECT_EQ(ui.GetExistUIView(problem.page) != nullptr, !begins) << problem.page.toStdString();
      ui.RemoveUI(UIType::UIGamingNormal);
    }
  }
}

TEST_F(ProblemsTest, ADoubledReplySettlesNoFurtherAnswer) {
  std::vector<qint64> sent;
  CountedAnswers answers([&](const CountedAnswers::Answer& answer) { sent.push_back(answer.problem); },
                         [] {});
  // The first answer goes out at once and the second waits. A second Take in the same frame finds
  // nothing sent to settle, so the doubled reply can't use up answer 2, which goes out with the
  // next tick.
  for (const int problem : {1, 2}) answers.Give({.problem = problem});
  EXPECT_TRUE(answers.Take());
  EXPECT_FALSE(answers.Take());
  FrameLoop::Inst().Tick();
  EXPECT_EQ(sent, (std::vector<qint64>{1, 2}));
}

TEST_F(ProblemsTest, StoredMovesThatCannotBeReadCountAsNone) {
  // An id above the 32-bit range shows that neither saving nor loading cuts it down.
  const RandomRecord record{5'000'000'000, {{3, 0, StoneColor::SC_BLACK}}};
  record.Save();
  EXPECT_EQ(RandomRecord::Load()->eid, record.eid);
  EXPECT_EQ(RandomRecord::Load()->historyPieceList, record.historyPieceList);
  // Broken JSON, a record without moves, and a move at x 19, one past the last line of the board.
  for (const char* text :
       {"{", R"({"eid":1})", R"({"eid":1,"historyPieceList":[{"x":19,"y":0,"color":1}]})"}) {
    WriteFileSafely(FileManager::GetConfigPath() + u"LadRandomCurQuestion.json"_s, text);
    EXPECT_FALSE(RandomRecord::Load()) << text;
  }
}

TEST_F(ProblemsTest, RewardTiersAreReplacedAndKeepLargeAmounts) {
  proto::LdqInitResp reply;
  reply.set_errcode(0);
  reply.mutable_qlcfg()->add_rewardcfg()->set_money(5'000'000'000);
  // The same reply comes twice and one tier must remain, so the list is replaced, not extended.
  for (int i = 0; i < 2; ++i) gateway->Reply(ConstCfg::SVR_TYPE_LD_SVR, proto::MID_SC_LDQ_INIT, reply);
  ASSERT_EQ(Ques_lib_cfg::Inst().rewardcfgList.size(), 1u);
  EXPECT_EQ(Ques_lib_cfg::Inst().rewardcfgList[0].money, 5'000'000'000);
}

}  // namespace
