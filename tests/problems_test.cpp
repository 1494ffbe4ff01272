// Problems solved alone, from the main page, in both layouts.
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "service/problems/problem_set.h"
#include "tests/driven_client.h"
#include "tests/problem_solver.h"

namespace {

class Problems : public testing::TestWithParam<const char*> {
 protected:
  void SetUp() override {
    ASSERT_TRUE(service.Listen());
    StayWithinTheDay();
    StartClient();
    client->SignIn("pine");
    client->Wait("UIMainPage.visible", "true");
  }
  void TearDown() override {
    if (!HasFailure()) client->Quit();
  }
  void StartClient() {
    client.emplace(service, folder.path() + "/client", QStringList{"--layout", GetParam()});
  }

  bool IsOpen(const QString& view) { return client->Get(view + ".visible") == "true"; }
  void PressAt(const QString& list, int index, const QString& what = "open") {
    client->Ask({"do", list, "Press", QString::number(index), what});
  }

  // The random problem's door stays shut until the problem has come.
  void Enter(const QString& door, const QString& view) {
    client->Press("UIMainPage.btnLAD");
    client->Wait("UIGameChoice.visible", "true");
    client->Look("hall");
    ASSERT_TRUE(Until([&] {
      if (IsOpen("UIGameChoice")) client->PressRow("UIGameChoice.fields", "title", door);
      return IsOpen(view);
    }));
  }

  bool HasStone(const QString& view, const QPoint& point) {
    return client->Get(view + ".chessBoard.stones")[point.y() * 19 + point.x()] != '0';
  }
  static TestAnswerTree TreeOf(qint64 eid) { return TestAnswerTree::Of(ProblemSet::Find(eid)->sgf); }
  TestAnswerTree TreeOnBoard(const QString& view) { return TreeOf(client->Get(view + ".eid").toLongLong()); }

  QTemporaryDir folder;
  Service service{ServiceOptions{0, 0, 0, folder.path() + "/service"}};
  std::optional<DrivenClient> client;
};

TEST_P(Problems, TheLessonFromFirstToLastStep) {
  client->PressDoor("BtnTeach");

  const std::map<int, QPoint> answers = {{1, {4, 4}}, {3, {5, 6}}, {6, {4, 5}}, {9, {4, 4}}, {12, {4, 4}}};
  for (int step = 1; step <= 12; ++step) {
    client->Wait("UITeach.textStep.text", u"第 %1 步.*"_s.arg(step));
    client->Look(u"lesson-%1"_s.arg(step));
    if (step == 3) {
      client->PutStone("UITeach", 3, 6);
      client->AnswerTip("多了一口.*");
      client->Wait("UITeach.btnRetry.interactable", "true");
      EXPECT_EQ(client->Get("UITeach.btnNext.interactable"), "false");
    }
    answers.contains(step) ? client->PutStone("UITeach", answers.at(step).x(), answers.at(step).y())
                           : client->Press("UITeach.btnNext");
  }
  client->Wait("tip.textContent.text", "你已经学会了.*");
  client->Look("lesson-end");
}

TEST_P(Problems, AFailedRandomProblemIsLookedUpAndFoundAmongTheWrongOnes) {
  const QString random = "UIGamingLADRandom", study = "UIGamingLADStudy";
  Enter("做一题", random);
  client->Look("random");
  const QString eid = client->Get(random + ".eid"), position = client->Get(random + ".chessBoard.stones");
  const TestAnswerTree tree = TreeOf(eid.toLongLong());
  for (const char* left : {"2", "1"}) {
    client->Wait(random + ".Text_DesBottom.text", u"本题剩余<b>%1</b>.*"_s.arg(left));
    client->Wait(random + ".chessBoard.stones", position);
    client->PutStone(random, 6, 6);
  }
  client->Wait(random + ".Bottom.visible", "true");
  EXPECT_EQ(client->Get(random + ".Text_DesBottom.text"), "本题未通过(题目编号: " + eid + ")");
  client->Wait(random + ".textTodayFinish.text", ".*>1<.*");
  EXPECT_EQ(client->Get(random + ".Text_Verdict.text"), "回答错误，可以试下或看答案");
  client->Look("random-failed");
  client->Press(random + ".BtnLookTry");
  client->PutStone(random, 7, 7);
  client->Ask({"key", "Left"});  // the board, which has the keyboard since that press, leaves it to the moves
  EXPECT_TRUE(Until([&] { return !HasStone(random, {7, 7}); }));
  client->Press(random + ".BtnEndTry");
  client->Press(random + ".BtnLookAnswer");
  client->Wait(random + ".Try.visible", "true");
  EXPECT_FALSE(HasStone(random, {6, 6}));
  client->Look("random-answer");
  client->Press(random + ".btnRecord");
  client->Wait("UILadRandomRecord.loopView.loading", "false");
  client->Look("random-days");
  client->Close("UILadRandomRecord");
  client->Close(random);

  Enter("我的题库", "UIMyLADLib");
  client->Wait("UIMyLADLib.textRemainCount.text", ".*：2");
  client->Wait("UIMyLADLib.loopView[0].eid", eid);
  PressAt("UIMyLADLib.loopView", 0, "collect");
  for (const int tab : {2, 1}) {  // liked, wrong
    client->Press(u"UIMyLADLib.toggleSwitchPage.toggles[%1]"_s.arg(tab));
    client->Wait("UIMyLADLib.loopView[0].eid", eid);
  }
  client->Look("library");
  PressAt("UIMyLADLib.loopView", 0);
  SolveProblem(*client, study, tree);
  client->Wait("UIMyLADLib.loopView.count", "0");
  client->Look("study");
}

TEST_P(Problems, ARestartInTheMiddleCostsNoTry) {
  const QString random = "UIGamingLADRandom";
  const auto rightMove = [](const TestAnswerTree& tree) {
    return std::ranges::find_if(tree.next, &TestAnswerTree::Wins);
  };
  const auto longOne = std::ranges::find_if(ProblemSet::All(), [&](const Problem& problem) {
    const TestAnswerTree tree = TreeOf(problem.id);
    return rightMove(tree)->next.size() == 1;
  });
  ASSERT_TRUE(
      Until([&] { return service.store().Run("UPDATE random_problems SET eid = ?", {longOne->id}) > 0; }));
  const TestAnswerTree tree = TreeOf(longOne->id);
  const auto restart = [&] {
    client->Quit();
    StartClient();
    client->Wait("UIMainPage.visible", "true");
    Enter("做一题", random);
  };

  restart();
  const TestAnswerTree* reply = PlayInProblem(*client, random, *rightMove(tree));
  const QString position = client->Get(random + ".chessBoard.stones");
  restart();
  EXPECT_EQ(client->Get(random + ".chessBoard.stones"), position);
  EXPECT_EQ(client->Get(random + ".Text_DesBottom.text"), "本题剩余<b>2</b>次答题机会");
  SolveProblem(*client, random, *reply);
  client->Wait(random + ".Text_DesBottom.text", "本题已通过.*");
  client->Press(random + ".BtnNextQuestion");
  client->Wait(random + ".Text_DesBottom.text", "本题剩余.*");
  EXPECT_NE(client->Get(random + ".eid").toInt(), longOne->id);
}

TEST_P(Problems, TheBankIsFilteredAndPaged) {
  const QString list = "UILadBankList.loopView", filter = "UILadBankList.bankFilter",
                board = "UIGamingLADBank";
  Enter("专项训练", "UILadBankList");
  client->Wait(filter + ".shown", "true");
  client->Press(filter + ".cataTitleFilter.pool[0]");
  client->Press(filter + ".hardFilter.pool[2]");
  client->Look("bank-filter");
  client->Press(filter + ".btnConfirm");
  client->Wait(list + ".count", "120");
  const auto total = std::ranges::count(ProblemSet::All(), 2, &Problem::grade);
  EXPECT_TRUE(client->Get("UILadBankList.textQuesCount.text").contains(u">%1<"_s.arg(total)));
  client->Look("bank");
  client->Ask({"do", list, "ReachEnd"});
  client->Wait(list + ".count", QString::number(std::min<qint64>(total, 240)));

  PressAt(list, 119);
  client->Wait(board + ".eid", client->Get(list + "[119].eid"));
  SolveProblem(*client, board, TreeOnBoard(board));
  client->Wait(board + ".BtnPreStep.visible", "true");
  client->Look("bank-solved");
  const QString next = client->Get(list + "[120].eid");
  client->Press(board + ".BtnNextQuestion");
  client->Wait(board + ".eid", next);
  client->Close(board);
  client->Close("UILadBankList");

  Enter("专项训练", "UILadBankList");  // where he left off
  client->Wait(list + "[0].eid", next);
  EXPECT_EQ(client->Get(list + "[0].ImageMark"), "true");
  client->Look("bank-again");
  client->Press("UILadBankList.btnEarlier");
  client->Wait(list + "[120].eid", next);
}

TEST_P(Problems, AStageIsPassedAndAPastTermLookedAt) {
  const QString page = "UILadPassthroughMainPage", board = "UIGamingLadPassthrough";
  // The second term is in its fourth day: no Monday begins another one meanwhile.
  service.store().Run("UPDATE stage_calendar SET first_day = strftime('%s', 'now') / 86400 - 10");
  ASSERT_TRUE(Until([&] {
    if (!IsOpen("UIGameChoice")) client->Press("UIMainPage.btnLAD");
    for (int door = 0; door < 6; ++door)
      if (client->Get(u"UIGameChoice.fields[%1].time"_s.arg(door)) == "第2期") return true;
    return false;
  }));
  client->PressRow("UIGameChoice.fields", "title", "死活题闯关");
  client->Wait(page + "._CurStage.text", "未开始");
  client->Look("term");
  client->Press(page + "._StartButton");
  client->Wait(board + ".visible", "true");
  client->Press("tip.buttonCommit");  // a dan player starts further on
  client->PutStone(board, 6, 6);
  client->Wait(board + ".Text_DesBottom.text", ".*>4<.*");
  client->Press(board + ".BtnLookReAnswer");
  const qint64 coins = service.players().FindByOpenId("pine")->money;
  for (int problem = 0; problem < 5; ++problem) {
    client->Wait(u"%1.btnList[%2].Image_Select"_s.arg(board).arg(problem), "true");
    if (problem == 2) client->Look("stage");
    SolveProblem(*client, board, TreeOnBoard(board));
    if (problem == 4) break;
    client->AnswerTip("恭喜你，答对了!");
  }
  client->Wait("UILadPassthroughRewards.textTitle.text", "第2期  第7关");
  EXPECT_EQ(client->Get("UILadPassthroughRewards.textCoin.text"),
            u"x%1"_s.arg(service.players().FindByOpenId("pine")->money - coins));
  client->Look("rewards");
  client->Press("UILadPassthroughRewards.btnContinue");
  client->Wait(board + ".Text_Title.text", "第8关");
  client->Close(board);
  client->Wait(page + "._CurStage.text", "第8关");
  client->Look("term-joined");

  client->Press(page + "._RecordButton");
  client->Wait("UILadPassthroughHistory._list.count", "1");
  client->Look("terms");
  client->Press("UILadPassthroughHistory._list[0]._Button");
  client->Press("UILadPassthroughMainPage.scrollView.stages[2]");
  client->Wait("UILADStageInfo._button.text", "查看关卡");
  client->Look("stage-info");
  client->Press("UILADStageInfo._button");
  client->Wait("UIGamingLadPassthroughHistory.btnList[4].Image_Finish", "true");
  client->Look("past-stage");
}

INSTANTIATE_TEST_SUITE_P(, Problems, testing::Values("desktop", "phone"),
                         [](const auto& info) { return std::string(info.param); });

}  // namespace
