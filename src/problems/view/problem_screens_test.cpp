/*
 * Tests the problem screens from outside: taps, button presses and server replies go in, and the
 * tests look at stones, texts, tips and the requests that were sent. The Open helpers feed the
 * reply a screen needs and leave that screen in view, so one of them has to run before Play(). The
 * tests move the time on themselves through FrameLoop, which lets them stop between a move and its
 * verdict. Counts are taken over gateway->sent, which is cleared where counting should begin.
 */
#include "engine/literals.h"
#include "foundation/settings/xml_setting.h"
#include "problems/library/grinder_question_bank_data.h"
#include "problems/messages/answer_card.pb.h"
#include "problems/random/lad_do_one_random_service.h"
#include "problems/random/random_record.h"
#include "problems/stages/lad_passthrough_service.h"
#include "problems/test_problems.h"
#include "problems/view/bank/ui_gaming_lad_bank_view.h"
#include "problems/view/bank/ui_lad_bank_list_view.h"
#include "problems/view/board/ui_lad_answer_card_comfirm.h"
#include "problems/view/random/ui_gaming_lad_random_view.h"
#include "problems/view/stages/ui_gaming_lad_passthrough_view.h"
#include "problems/view/terms/ui_lad_passthrough_main_page_view.h"
#include "ui/tips/ui_common_tip_view.h"

namespace {

using namespace proto::answer_card;
using namespace proto::game_ld_bank;
using namespace proto::game_ld_random;
namespace stage = proto::game_ld_passthough;

// Registers the screens and keeps the one opened last in view. For a stage, stageView points to
// the same screen under its own type.
class ProblemScreens : public ProblemsTest {
 protected:
  void SetUp() override {
    ProblemsTest::SetUp();
    // Play() taps a point once, and that one tap has to place the stone.
    XmlSetting::Inst().m_PutStoneConfirmLad = false;
    ui().RegisterView<UIGamingLadBankView>(UIType::UIGamingLADBank);
    ui().RegisterView<UILadBankListView>(UIType::UILadBankList);
    ui().RegisterView<UIGamingLadRandomView>(UIType::UIGamingLADRandom);
    ui().RegisterView<UIGamingLadPassthroughView>(UIType::UIGamingLadPassthrough);
    ui().RegisterView<UILadPassthroughMainPageView>(UIType::UILadPassthroughMainPage);
    ui().RegisterView<UILADAnswerCardComfirm>(UILADAnswerCardComfirm::kType);
  }
  static UIManager& ui() { return UIManager::Inst(); }

  // The reply opens the screen and view is looked up afterwards, so it is null when the reply
  // opened none.
  void OpenBankProblem(const char* sgf = kProblem) {
    LadBankService::Inst().GetQuestionDetail(7);
    auto reply = Success<GameLdBankGetQuestionResponse>();
    reply.set_sgf(sgf);
    Answer(GAME_LD_BANK_QUESTION, reply);
    view = ui().GetExistUIView<UILadDoExerciseBase>(UIType::UIGamingLADBank);
  }
  // Here the reply comes first and the screen is opened on it. It is problem 9 with two tries, and
  // the requests made so far are forgotten, so counts begin at 0.
  void OpenRandomProblem(const char* sgf = kProblem) {
    auto reply = Success<GameLdRandomOpenResponse>();
    reply.mutable_question()->set_eid(9);
    reply.mutable_question()->set_chessbook(sgf);
    reply.mutable_state()->set_retry(2);
    gateway->Reply(ConstCfg::GAME_LD_RANDOM_SVR, GAME_LD_RANDOM_OPEN, reply);
    view = ui().ShowUI<UILadDoExerciseBase>(UIType::UIGamingLADRandom);
    gateway->sent.clear();
  }
  // Can be sent again at any moment to play the part of news from the server, such as a new term
  // or fewer wrong answers left.
  void SendTerm(int term, int wrongAnswersLeft = 3) {
    auto reply = Success<stage::GetInfoResponse>();
    reply.set_term(term);
    reply.set_total_stage(30);
    reply.set_cur_stage(1);
    reply.set_is_enroll(true);
    reply.set_retry_times(wrongAnswersLeft);
    gateway->Reply(ConstCfg::GAME_PASSTHOUGH_SVR, stage::GAME_PASSTOUGH_GET_INFO, reply);
  }
  void OpenStage(const std::vector<int>& finished, int problems = 5) {
    auto reply = Success<stage::GetQuestionResponse>();
    // The problems arrive last first, 4 down to 0 for five of them, so a stage that went by
    // arrival instead of by index would open on the wrong one.
    for (int index = problems - 1; index >= 0; --index) {
      stage::Question& question = *reply.add_questions();
      question.set_index(index);
      question.set_chessbook(kProblem);
    }
    reply.mutable_finished()->Add(finished.begin(), finished.end());
    gateway->Reply(ConstCfg::GAME_PASSTHOUGH_SVR, stage::GAME_PASSTOUGH_GET_QUESTIONS, reply);
    view = stageView = ui().GetExistUIView<UIGamingLadPassthroughView>(UIType::UIGamingLadPassthrough);
  }

  // The usual half second is enough for the opponent's reply and the verdict; tests that want to
  // step in before them wait 0.1 s.
  void Play(const QPoint& point, double wait = 0.5) {
    view->chessBoard->Tap(point.x(), point.y());
    FrameLoop::Inst().TickSeconds(wait);
  }
  int Stones() const {  // beside the problem's own two
    const auto& points = view->chessBoard->Picture().points;
    return static_cast<int>(
               std::ranges::count_if(points, [](auto& at) { return ChessUtil::IsStone(at.stone); })) -
           2;
  }
  // Searches from the end of the list, so of several open tips the last one is found. Gives null
  // when none is open.
  static UICommonTipView* OpenTip() {
    const auto& tips = ui().CommonTips();
    const auto open = std::find_if(tips.rbegin(), tips.rend(), [](auto* tip) { return tip->IsUsing; });
    return open == tips.rend() ? nullptr : *open;
  }
  void SendPrice(int type) {
    auto reply = Success<FetchAnswerTypeResponse>();
    reply.set_type(type);
    gateway->Reply(ConstCfg::SVR_TYPE_ANSWER_CARD, MTID_FETCH_ANSWER_TYPE, reply);
  }

  UILadDoExerciseBase* view = nullptr;
  UIGamingLadPassthroughView* stageView = nullptr;
};

TEST_F(ProblemScreens, ReportsOneVerdictAfterItsPause) {
  // The last number counts the player's stone and the reply to it: kSolvesByReply and kIsRefuted
  // are answered on the board and end with 2, the other two with 1.
  const std::tuple<QPoint, bool, int> cases[] = {
      {kSolves, true, 1}, {kSolvesByReply, true, 2}, {kIsRefuted, false, 2}, {kOffTree, false, 1}};
  for (const auto& [move, right, stones] : cases) {
    OpenBankProblem();
    gateway->sent.clear();
    Play(move, 0.1);
    EXPECT_EQ(Stones(), 1);
    // After 0.1 s the reply has not been played yet. A move that is not in the tree is reported at
    // once, while the other three still wait for their pause.
    EXPECT_EQ(gateway->Count(GAME_LD_BANK_ANSWER), move == kOffTree);
    Play(kGoesOn);  // the board is locked
    EXPECT_EQ(Stones(), stones);
    EXPECT_EQ(gateway->Count(GAME_LD_BANK_ANSWER), 1);
    EXPECT_EQ(gateway->Last<GameLdBankAnswerRequest>(GAME_LD_BANK_ANSWER).is_correct(), right);
    EXPECT_EQ(view->Text_Verdict->Text() == u"回答正确"_s, right);
    Answer(GAME_LD_BANK_ANSWER, Success<GameLdBankAnswerResponse>());
  }
}

// Two verdicts are cut off while they wait, one by starting the problem again and one by closing
// the screen. A second later neither may have been sent.
TEST_F(ProblemScreens, AVerdictDiesWithItsProblem) {
  OpenBankProblem();
  Play(kIsRefuted, 0.1);
  view->BtnLookReAnswer->Press();
  Play(kSolves, 0.1);
  view->Close();
  FrameLoop::Inst().TickSeconds(1);
  EXPECT_EQ(gateway->Count(GAME_LD_BANK_ANSWER), 0);
}

// The stones tell the story: kGoesOn and its reply make 2, kOffTree makes 3, and one step back
// leaves 2. Trying then adds kOffTree and kSolves without replies, which makes 4, and ending it
// empties the board.
TEST_F(ProblemScreens, TakesBackTriesAndGoesOn) {
  OpenBankProblem();
  Play(kGoesOn);
  Play(kOffTree);
  view->BtnPreStep->Press();
  EXPECT_EQ(Stones(), 2);
  view->BtnLookTry->Press();
  view->BtnLast->Press();
  EXPECT_EQ(Stones(), 2) << "trying begins where the player is, and doesn't give the answer away";
  Play(kOffTree);
  Play(kSolves);
  EXPECT_EQ(Stones(), 4);
  view->BtnEndTry->Press();
  EXPECT_EQ(Stones(), 0);
  // The one report comes from the kOffTree played before trying began; moves made while trying are
  // not reported.
  EXPECT_EQ(gateway->Count(GAME_LD_BANK_ANSWER), 1);
}

// Two screens are open when the price arrives, but the bank screen asked for it. The first round
// goes through the question and fails for lack of gold, the second succeeds.
TEST_F(ProblemScreens, OnlyTheScreenThatAskedPaysForAnAnswer) {
  OpenRandomProblem();
  OpenBankProblem();
  view->BtnLookAnswer->Press();
  SendPrice(EVAT_GOLD);
  EXPECT_EQ(gateway->Count(MTID_VIEW_ANSWER), 0);
  auto* question = ui().GetExistUIView<UILADAnswerCardComfirm>(UILADAnswerCardComfirm::kType);
  // Pressed before the commit, this spares the player the same question the next time.
  question->toggleRemain->Press();
  question->buttonCommit->Press();
  gateway->Reply(ConstCfg::SVR_TYPE_ANSWER_CARD, MTID_VIEW_ANSWER);
  EXPECT_EQ(OpenTip()->textContent->Text(), "金币不足");
  OpenTip()->buttonCommit->Press();

  gateway->sent.clear();
  view->BtnLookAnswer->Press();
  SendPrice(EVAT_GOLD);
  // No question comes between this time, so the price alone leads to the request, and to a single
  // one although two screens are open.
  EXPECT_EQ(gateway->Count(MTID_VIEW_ANSWER), 1);
  // 7 is the bank's problem; the random one would be 9.
  EXPECT_EQ(gateway->Last<ViewAnswerRequest>(MTID_VIEW_ANSWER).eid(), 7);
  gateway->Reply(ConstCfg::SVR_TYPE_ANSWER_CARD, MTID_VIEW_ANSWER, Success<ViewAnswerResponse>());
  EXPECT_EQ(Stones(), 1);
  view->BtnFirst->Press();
  EXPECT_EQ(Stones(), 0);
}

// The records are an empty one, plain text, a variation without 正解, and one marked 正解 that begins
// with White. A random problem offers to fetch another, while the bank's screen closes.
TEST_F(ProblemScreens, ABrokenProblemGetsATipAndAWayOn) {
  for (const char* sgf :
       {"", "no problem", "(;SZ[9]AB[aa](;B[bb];W[cc]))", "(;SZ[9]AB[aa](;W[bb]C[正解]))"}) {
    OpenRandomProblem(sgf);
    ASSERT_TRUE(OpenTip()) << sgf;
    OpenTip()->buttonCommit->Press();
    EXPECT_EQ(gateway->Count(GAME_LD_RANDOM_REFRESH), 1);
    EXPECT_TRUE(view->TopBtns->Visible()) << "in case that request is lost";
    Answer(GAME_LD_RANDOM_REFRESH, GameLdRandomRefreshResponse());

    OpenBankProblem(sgf);  // it has no neighbour
    OpenTip()->buttonCommit->Press();
    EXPECT_FALSE(ui().GetExistUIView(UIType::UIGamingLADBank));
  }
  // A stage without problems opens no screen at all, but the player is still told.
  OpenStage({}, 0);
  EXPECT_FALSE(view);
  EXPECT_TRUE(OpenTip());
}

// A stored move is replayed if its record has the eid of the problem shown and the move leaves the
// problem open: kGoesOn on problem 9 gives the move and its reply, 2 stones. A record of problem 8
// is ignored, and so are moves that would end the problem, since replaying them would give a
// verdict.
TEST_F(ProblemScreens, StoredMovesAreReplayedButNeverReported) {
  const std::tuple<qint64, QPoint, int> cases[] = {
      {9, kGoesOn, 2}, {8, kGoesOn, 0}, {9, kIsRefuted, 0}, {9, kSolves, 0}, {9, kOffTree, 0}};
  for (const auto& [eid, move, stones] : cases) {
    // Saved before the screen opens, because the stored moves are looked for at that time.
    RandomRecord{eid, {{move.x(), move.y(), StoneColor::SC_BLACK}}}.Save();
    OpenRandomProblem();
    FrameLoop::Inst().TickSeconds(1);
    EXPECT_EQ(Stones(), stones);
    EXPECT_EQ(LadDoOneRandomService::Inst().CurState.answer(), ANSWER_NONE);
  }
}

TEST_F(ProblemScreens, ARandomProblemShowsWhyTheTryWasWrong) {
  OpenRandomProblem();
  Play(kIsRefuted);
  auto reply = Success<GameLdRandomAnswerResponse>();
  reply.set_retry(1);
  gateway->Reply(ConstCfg::GAME_LD_RANDOM_SVR, GAME_LD_RANDOM_ANSWER, reply);
  // Both the wrong move and its refutation are still to be seen 1.8 s after the reply; 0.4 s later
  // the board is empty for the next try.
  FrameLoop::Inst().TickSeconds(1.8);
  EXPECT_EQ(Stones(), 2);
  FrameLoop::Inst().TickSeconds(0.4);
  EXPECT_EQ(Stones(), 0);
  Play(kSolves);
  // One request for each of the two tries.
  EXPECT_EQ(gateway->Count(GAME_LD_RANDOM_ANSWER), 2);
}

// When an answer gets no proper reply, the client asks for the problem's state and compares the
// tries left with what it knew.
TEST_F(ProblemScreens, ARandomAnswerWithoutAReplyIsRepeatedOnlyWhenItGotLost) {
  for (const bool arrived : {true, false}) {
    OpenRandomProblem();
    Play(kIsRefuted);
    AnswerNothing(GAME_LD_RANDOM_ANSWER);
    FrameLoop::Inst().TickSeconds(0.5);
    auto state = Success<GameLdRandomOpenResponse>();
    state.mutable_question()->set_eid(9);
    // The problem began with two tries. If 1 is left, the answer did arrive and is not sent again;
    // if 2 are left, it was lost and goes out a second time.
    state.mutable_state()->set_retry(arrived ? 1 : 2);
    Answer(GAME_LD_RANDOM_OPEN, state);
    EXPECT_EQ(gateway->Count(GAME_LD_RANDOM_ANSWER), arrived ? 1 : 2);
    if (!arrived) {
      auto reply = Success<GameLdRandomAnswerResponse>();
      reply.set_retry(1);
      Answer(GAME_LD_RANDOM_ANSWER, reply);
    }
    FrameLoop::Inst().TickSeconds(2.2);
    EXPECT_EQ(Stones(), 0) << "the next try";
    view->Close();
  }
}

// The first, wrong answer is still without a reply when the screen is opened again and the problem
// solved. Moving on to another problem has to wait until both answers are settled.
TEST_F(ProblemScreens, ARandomProblemStaysSolvedWhileItsFirstAnswerIsInDoubt) {
  OpenRandomProblem();
  Play(kIsRefuted);
  view->Close();
  view = ui().ShowUI<UILadDoExerciseBase>(UIType::UIGamingLADRandom);
  Play(kSolves);
  view->BtnNextQuestion->Press();
  EXPECT_EQ(gateway->Count(GAME_LD_RANDOM_REFRESH), 0) << "it would overtake the second answer";

  AnswerNothing(GAME_LD_RANDOM_ANSWER);
  FrameLoop::Inst().TickSeconds(0.5);
  auto state = Success<GameLdRandomOpenResponse>();
  state.mutable_question()->set_eid(9);
  // One try left says that the first answer arrived. The second one can follow now, which makes
  // two in all.
  state.mutable_state()->set_retry(1);
  state.mutable_state()->set_answer(ANSWER_WRONG);
  Answer(GAME_LD_RANDOM_OPEN, state);
  FrameLoop::Inst().Tick(2);
  EXPECT_EQ(gateway->Count(GAME_LD_RANDOM_ANSWER), 2);
  // The state just received still says wrong, but it is older than the solution on this screen and
  // must not undo it.
  EXPECT_TRUE(view->TopBtns->Visible());
  Answer(GAME_LD_RANDOM_ANSWER, Success<GameLdRandomAnswerResponse>());
  // The press on the next button was remembered and is carried out once the second answer has its
  // reply.
  EXPECT_EQ(gateway->Count(GAME_LD_RANDOM_REFRESH), 1);
}

// Both tries are used up before the first reply comes. That reply says one try is left, as it
// knows nothing of the second answer, and the screen must not offer a new try because of it.
TEST_F(ProblemScreens, ARandomProblemStaysFailedWhileItsFirstAnswerIsLate) {
  OpenRandomProblem();
  Play(kIsRefuted);
  view->Close();
  view = ui().ShowUI<UILadDoExerciseBase>(UIType::UIGamingLADRandom);
  Play(kIsRefuted);
  for (const int left : {1, 0}) {
    auto reply = Success<GameLdRandomAnswerResponse>();
    reply.set_retry(left);
    Answer(GAME_LD_RANDOM_ANSWER, reply);
    EXPECT_TRUE(view->TopBtns->Visible()) << "there is no third try";
    FrameLoop::Inst().TickSeconds(2.2);
    EXPECT_EQ(view->Text_DesBottom->Text(), "本题未通过(题目编号: 9)");
  }
}

// Levels and categories limit each other: choosing in one hides what has no problems in the other.
TEST_F(ProblemScreens, TheTwoTreesOfTheFilterSteerEachOther) {
  OpenBank(false);
  LadBankFilter& filter = *ui().ShowUI<UILadBankListView>(UIType::UILadBankList)->bankFilter;
  // Shorthands for the parts of the filter: a level by its key, a category's grid by index, and an
  // entry of the first grid, where entry 0 stands for all of them.
  const auto level = [&](int key) { return filter.hardFilter->pool->Object<FilterItem>(key); };
  const auto grid = [&](int index) { return filter.cataDetailPool->Object<FilterGrid>(index); };
  const auto sub = [&](int index) { return grid(0)->pool->Object<FilterItem>(index); };
  filter.btnConfirm->Press();
  EXPECT_EQ(OpenTip()->textContent->Text(), "请选择题目难度和题目分类");
  EXPECT_FALSE(level(4)->Visible()) << "the bank has no such problems";

  level(1)->Press();
  EXPECT_FALSE(grid(1)->Visible());
  EXPECT_FALSE(sub(2)->Visible());
  // The first level left just one entry to choose, so choosing it also selects entry 0; in return,
  // level 3 disappears.
  sub(1)->Press();
  EXPECT_TRUE(sub(0)->Selected()) << "all that is offered";
  EXPECT_FALSE(level(3)->Visible());
  level(0)->Press();
  EXPECT_EQ(filter.GetQuestionHardsDes(), "入门、10级");
  EXPECT_EQ(filter.GetQuestionCount(), 257);
  EXPECT_FALSE(sub(0)->Selected()) << "one more is offered now";
  filter.togOrders->Object<UIToggle>(2)->Press();
  filter.btnConfirm->Press();
  // Levels are sent as key + 1, so the pressed 1 and 0 become 2 and 1, and the order toggle at
  // index 2 becomes 3. Entry 1 is sent as category 1.
  EXPECT_EQ(gateway->Last<GameLdBankFilterRequest>(GAME_LD_BANK_FILTER).filters().ShortDebugString(),
            "levels: 1 levels: 2 categories: 1 order: 3");

  filter.btnReset->Press();
  EXPECT_EQ(filter.GetQuestionCataDes(), " ");
  EXPECT_TRUE(level(3)->Visible() && grid(1)->Visible());
}

// The cases fit a search that begins after the highest finished index and wraps round: {3} goes on
// to 4 although 0 is open, {0, 1, 4} wraps past 0 and 1 to 2, and a finished stage opens on 0.
TEST_F(ProblemScreens, AStageOpensOnTheNextProblemToDo) {
  const std::pair<std::vector<int>, int> cases[] = {{{}, 0},        {{0, 1}, 2}, {{0, 1, 4}, 2},
                                                    {{2, 3, 4}, 0}, {{3}, 4},    {{0, 1, 2, 3, 4}, 0}};
  for (const auto& [finished, first] : cases) {
    OpenStage(finished);
    EXPECT_EQ(stageView->btnList->IndexOf(u"Image_Select"_s, true), first);
  }
}

// A right answer without a verdict is simply sent again, while a wrong one costs a chance, so the
// client first asks for the term's state to learn whether it was counted.
TEST_F(ProblemScreens, AStageAnswerWithoutAVerdictCountsOnce) {
  const struct {
    bool right, arrived;
    int sent;
  } cases[] = {{true, true, 2}, {false, true, 1}, {false, false, 2}};
  for (const auto& [right, arrived, sent] : cases) {
    SendTerm(3, 3);
    OpenStage({});
    gateway->sent.clear();
    Play(right ? kSolves : kOffTree);
    AnswerNothing(stage::GAME_PASSTOUGH_ANSWER);
    EXPECT_EQ(view->Text_Verdict->Text() == u"回答正确"_s, right) << "the client knows it by itself";
    EXPECT_FALSE(OpenTip());
    FrameLoop::Inst().TickSeconds(0.5);
    if (!right) {
      auto info = Success<stage::GetInfoResponse>();
      info.set_term(3);
      // There were 3 chances before the mistake. 2 left means the answer arrived, so one request
      // is enough; 3 left means it was lost and is sent again.
      info.set_retry_times(arrived ? 2 : 3);
      Answer(stage::GAME_PASSTOUGH_GET_INFO, info);
    }
    EXPECT_EQ(gateway->Count(stage::GAME_PASSTOUGH_ANSWER), sent);
    if (sent > 1) {
      auto verdict = Success<stage::AnswerResponse>();
      verdict.set_retry_times(right ? 3 : 2);
      Answer(stage::GAME_PASSTOUGH_ANSWER, verdict);
    }
    // However the answer went, one mistake costs exactly one chance: 3 become 2.
    EXPECT_EQ(LadPassthroughData::CurTerm()->RetryTimes, right ? 3 : 2);
    // The tip has to go before the next case, which expects none to be open.
    if (right) OpenTip()->buttonCommit->Press();
  }
}

TEST_F(ProblemScreens, AVerdictIsToldOnlyWhoStillWaitsForIt) {
  ui().RegisterView<OwnGame>(UIType::UIGamingNormal);
  // What happens between the move and its verdict: nothing, a change to stage 2, or another screen
  // on top.
  const std::function<void()> meanwhile[] = {[] {}, [] { LadPassthroughData::CurTerm()->gameStage = 2; },
                                             [] { ui().ShowUI(UIType::UIGamingNormal); }};
  for (const auto& happens : meanwhile) {
    SendTerm(3);
    OpenStage({});
    Play(kSolves);
    happens();
    Answer(stage::GAME_PASSTOUGH_ANSWER, Success<stage::AnswerResponse>());
    // The address equals the start of the array for the first case alone, so a tip is expected
    // there and not in the other two.
    EXPECT_EQ(OpenTip() != nullptr, &happens == meanwhile);
    if (UICommonTipView* tip = OpenTip()) tip->buttonCommit->Press();
  }
}

TEST_F(ProblemScreens, AStageOfATermThatHasEndedClosesAndThePageGoesOn) {
  SendTerm(3);
  LadPassthroughMainPageController::LoadTermInfo(LadPassthroughData::CurTerm());
  // The page was opened for term 3 and is looked up under that key. The pointer is kept, since the
  // same page is expected to show the next term later on.
  auto* page = ui().GetExistUIView<UILadPassthroughMainPageView>(UIType::UILadPassthroughMainPage, u"3"_s);
  OpenStage({});
  Play(kSolves);
  // Cleared so that the count below holds just the requests that the refusal sets off.
  gateway->sent.clear();
  stage::AnswerResponse refusal;
  refusal.set_result(ConstCfg::NEC_LD_PASSTHOUGH_TERM_ERROR);
  gateway->Reply(ConstCfg::GAME_PASSTHOUGH_SVR, stage::GAME_PASSTOUGH_ANSWER, refusal);
  EXPECT_FALSE(ui().GetExistUIView(UIType::UIGamingLadPassthrough));
  EXPECT_FALSE(OpenTip()) << "doing it again would be of no use";
  EXPECT_GE(gateway->Count(stage::GAME_PASSTOUGH_GET_INFO), 1);
  // Answers the question for the term that the refusal led to.
  SendTerm(4);
  EXPECT_EQ(page->_Term->Text(), "第4期");
}

// No chance is left and problem 0 is done, so the stage opens on problem 1 with its board closed
// to play.
TEST_F(ProblemScreens, WithoutWrongAnswersLeftOnlyWhatIsDoneCanBePlayed) {
  SendTerm(3, 0);
  OpenStage({0});
  gateway->sent.clear();
  Play(kSolves);
  EXPECT_EQ(Stones(), 0);
  // btnChessBoard takes the presses while play is barred. It asks the server again first, so the
  // tip appears when the reply confirms that nothing is left.
  stageView->btnChessBoard->Press();
  EXPECT_FALSE(OpenTip());
  SendTerm(3, 0);
  OpenTip()->buttonCommit->Press();
  stageView->btnChessBoard->Press();
  // This time the reply brings 5 new chances and the board opens without a tip.
  SendTerm(3, 5);
  EXPECT_FALSE(stageView->btnChessBoard->Usable()) << "it is another day";
  SendTerm(3, 0);
  EXPECT_EQ(view->Text_DesBottom->Text(), u"今天还剩<b>0</b>次答错机会"_s) << "used up on another device";
  stageView->btnList->Press(1);
  EXPECT_TRUE(stageView->btnChessBoard->Usable());
  // Problem 0 is already finished, so it can be played again freely: the stone lands, and even a
  // wrong move sends no answer.
  stageView->btnList->Press(0);
  Play(kOffTree);
  EXPECT_EQ(Stones(), 1);
  EXPECT_EQ(gateway->Count(stage::GAME_PASSTOUGH_ANSWER), 0);
}

// Mistakes whose verdicts are still on the way already count. With 2 chances left, problems 0 and
// 1 can be failed; on problem 2 the board is barred although no reply has come.
TEST_F(ProblemScreens, NoMoreMistakesThanAreLeftCanBeMadeBeforeTheirVerdictsCome) {
  SendTerm(3, 2);
  OpenStage({});
  for (const int problem : {0, 1, 2}) {
    stageView->btnList->Press(problem);
    EXPECT_EQ(stageView->btnChessBoard->Usable(), problem == 2);
    Play(kOffTree);
  }
  // The text follows the client's own count as well: 2 - 2 = 0.
  EXPECT_EQ(view->Text_DesBottom->Text(), u"今天还剩<b>0</b>次答错机会"_s);
}

// The term goes from 3 straight to 5. The page opened for term 3 shows the new one and announces
// it, and its start button asks for the problems of term 5.
TEST_F(ProblemScreens, AnOpenPageFollowsATermThatJumps) {
  SendTerm(3);
  LadPassthroughMainPageController::LoadTermInfo(LadPassthroughData::CurTerm());
  auto* page = ui().GetExistUIView<UILadPassthroughMainPageView>(UIType::UILadPassthroughMainPage, u"3"_s);
  SendTerm(5);
  EXPECT_EQ(page->_Term->Text(), "第5期");
  EXPECT_EQ(OpenTip()->textContent->Text(), "第5期闯关关卡已生成，欢迎挑战。");
  page->_StartButton->Press();
  EXPECT_EQ(gateway->Last<stage::GetQuestionRequest>(stage::GAME_PASSTOUGH_GET_QUESTIONS).term(), 5);
}

}  // namespace
