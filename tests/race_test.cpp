// Two clients, one in each layout, race through problems.
#include <gtest/gtest.h>

#include <QRegularExpression>
#include <QTemporaryDir>

#include "board/problems/grinder_room.h"
#include "engine/literals.h"
#include "service/problems/test_answer_tree.h"
#include "service/problems_versus/battle_server.h"
#include "tests/driven_client.h"

namespace {

// Plays whole problem races through two driven clients against one service held by the test
// itself. The clients are steered by presses and by waits on their views, while questions, time
// left and card counts are read straight from the server's room. No solution is written down here:
// the moves come from the answer tree in each question's chessbook, and the same chessbook is
// replayed to predict the board a client must show. Most steps therefore wait for the server to
// change and then for the views to follow.
const QString kRace = u"UIGamingLAD."_s, kEnd = kRace + u"gamingEnd."_s, kRoom = u"UIFriendlyInvite."_s;

class Race : public testing::Test {
 protected:
  // The account also names the client's folder, so a racer launched again finds what the earlier
  // client saved. The client is null until Launch has run.
  struct Racer {
    QString account, layout;
    std::unique_ptr<DrivenClient> client = {};
    DrivenClient* operator->() const { return client.get(); }
  };

  void SetUp() override {
    ASSERT_TRUE(service_.Listen());
    for (Racer* racer : {&moon_, &snow_}) Launch(*racer);
    for (Racer* racer : {&moon_, &snow_}) (*racer)->SignIn(racer->account);
    for (Racer* racer : {&moon_, &snow_}) (*racer)->Wait("UIMainPage");
  }
  void Launch(Racer& racer, const QStringList& more = {}) {
    // The old client must be gone first. Otherwise make_unique would start the new one in the same
    // folder while the old one still ran.
    racer.client.reset();
    racer.client = std::make_unique<DrivenClient>(service_, folder_.filePath(racer.account),
                                                  QStringList{"--layout", racer.layout} + more);
  }
  void Look(const QString& name) {
    for (Racer* racer : {&moon_, &snow_}) (*racer)->Look(name);
  }

  // --- The server's view of it ---
  qint64 Uid(const Racer& racer) { return service_.players().FindByOpenId(racer.account)->uid; }
  // The room is looked up through moon with each call, so moon must be in a race whenever this is
  // used.
  BattleRoom& Room() { return *BattleServer::Of(service_).RoomOf(Uid(moon_)); }
  // Returns a copy. To notice a change, call it again and compare, as Solve and Fail do with idx.
  ldvs::Question Question(const Racer& racer) { return Room().QuestionOf(Uid(racer)).question(); }
  int Cards(const Racer& racer, int kind) { return SkillCards(service_).Count(Uid(racer), kind); }
  // Answers in the racer's name without the client. The index is read anew for each report,
  // because an accepted answer moves the racer on.
  void Report(const Racer& racer, ldvs::AnswerResultType result, int times) {
    for (int i = 0; i < times; ++i) {
      ldvs::QuestionAnswerStatus answer;
      answer.set_idx(Question(racer).idx());
      answer.set_answer_result(result);
      ASSERT_EQ(Room().Report(Uid(racer), answer), 0);
    }
  }
  // The stones of the racer's problem after some moves.
  QString Stones(const Racer& racer, const QList<QPoint>& moves = {}) {
    const GrinderRoom problem(QString::fromStdString(Question(racer).chessbook()));
    // The colour is asked for before each move, so the stones alternate as the problem's own rules
    // have it.
    for (const QPoint& move : moves)
      problem.ladRoom->Play(std::make_shared<SetPiece>(move.x(), move.y(), problem.GetCurStoneColor()));
    return problem.ladRoom->GetChessData().boardData().GetCurBoardCellData();
  }

  // --- What the players do ---
  void OpenProblemHall(Racer& racer) {
    racer->Wait("UIMainPage.btnLAD.visible", "true");
    racer->Press("UIMainPage.btnLAD");
  }
  // Numbers count from 1 and idx from 0, so question 2 has idx 1. The expected stones are worked
  // out only after the title has appeared, from the question the server holds at that time; the
  // server must already be on the question awaited.
  void AwaitQuestion(Racer& racer, int number) {
    racer->Wait(kRace + "textTitle.text", u"第%1/8题 .*黑先.*"_s.arg(number));
    racer->Wait(kRace + "chessBoard.stones", Stones(racer));
  }
  void Put(Racer& racer, const QPoint& point) {
    const QString before = racer->Get(kRace + "chessBoard.stones");
    ASSERT_TRUE(racer->PutStoneUntil("UIGamingLAD", point.x(), point.y(),
                                     [&] { return racer->Get(kRace + "chessBoard.stones") != before; }));
  }
  // The index is taken before the first stone, since the last one may already bring the next
  // question.
  void Solve(Racer& racer, const char* firstMoveBy = nullptr) {
    const int index = Question(racer).idx();
    PlaySolution(racer, firstMoveBy);
    ASSERT_TRUE(Until([&] { return Question(racer).idx() != index; }));
  }
  // Walks down the answer tree: the first child is the racer's move, the client's board tells
  // which reply came, and the first child of that reply is the next move. It ends at a move marked
  // right and does not wait for the server.
  void PlaySolution(Racer& racer, const char* firstMoveBy = nullptr) {
    const TestAnswerTree tree = TestAnswerTree::Of(Question(racer).chessbook());
    QList<QPoint> moves;
    for (const TestAnswerTree* move = &tree.next.front();;) {
      // The button stands in for the first move only. Its point is still added to moves, because
      // the boards predicted below must contain that stone.
      firstMoveBy&& moves.empty() ? racer->Press(kRace + firstMoveBy) : Put(racer, move->point);
      moves << move->point;
      if (move->markedRight) break;
      QStringList outcomes;
      // One board is predicted for each possible reply, and the wait accepts any of them. If the
      // second one shows, indexOf gives 1 and the walk goes on from next[1].
      for (const TestAnswerTree& reply : move->next) outcomes << Stones(racer, moves + QList{reply.point});
      racer->Wait(kRace + "chessBoard.stones", outcomes.join('|'));
      const TestAnswerTree& reply = move->next[outcomes.indexOf(racer->Get(kRace + "chessBoard.stones"))];
      moves << reply.point;
      move = &reply.next.front();
    }
  }
  void Fail(Racer& racer) {
    const int index = Question(racer).idx();
    // The first child of the tree is played as the solution, the last one as the mistake, so a
    // problem needs at least two first moves.
    Put(racer, TestAnswerTree::Of(Question(racer).chessbook()).next.back().point);
    ASSERT_TRUE(Until([&] { return Question(racer).idx() != index; }));
  }
  // A press within a second of the last one counts for nothing.
  void PlayCard(Racer& racer, const char* button, int kind) {
    const int before = Cards(racer, kind);
    // Only a falling count on the server proves that the card was played. After 0.9 seconds
    // without that the button is pressed again, so the racer must own such a card.
    ASSERT_TRUE(Until([&] {
      racer->Press(kRace + button);
      return Until([&] { return Cards(racer, kind) < before; }, 0.9);
    }));
  }
  QString SharedLink(Racer& racer) {
    QString link;
    Until([&] {
      link = QRegularExpression(u"http\\S+"_s).match(racer->Ask({"clipboard"})).captured();
      return !link.isEmpty();
    });
    return link;
  }
  // There is one mark for each of the eight questions: 1 solved, 2 failed, 3 out of time, 4 being
  // played, 0 still to come. Both clients must agree on them, but only the racer's own marks the
  // row as self.
  void ExpectRow(int place, const Racer& racer, const char* marks) {
    const QString row = kRace + u"playerRankPool[%1]."_s.arg(place);
    for (Racer* viewer : {&moon_, &snow_}) {
      (*viewer)->Wait(row + "isSelf", viewer == &racer ? "true" : "false");
      (*viewer)->Wait(row + "AnswerDetail", marks);
    }
  }

  // The service's path is made from this folder, so it has to be declared first. Destruction runs
  // the other way: clients, service, folder.
  QTemporaryDir folder_;
  Service service_{ServiceOptions{0, 0, 0, folder_.path() + "/service", 0}};
  Racer moon_{"moon", "desktop"}, snow_{"snow", "phone"};
};

TEST_F(Race, Matched) {
  for (Racer* racer : {&moon_, &snow_}) {
    OpenProblemHall(*racer);
    (*racer)->PressRow("UIGameChoice.fields", "title", "死活题对战");
  }
  for (Racer* racer : {&moon_, &snow_}) (*racer)->Wait("UIGamingLAD");
  for (Racer* racer : {&moon_, &snow_}) AwaitQuestion(*racer, 1);
  Look("start");

  // A mistake taken back in the rest, and then one that stands.
  Fail(snow_);
  snow_->Press(kRace + "btnSkillFeng");
  // The card leads back to idx 0. AwaitQuestion takes its stones from the server, so the server
  // has to be there first.
  ASSERT_TRUE(Until([&] { return Question(snow_).idx() == 0; }));
  AwaitQuestion(snow_, 1);
  Solve(moon_);
  Fail(snow_);
  ExpectRow(0, moon_, "14000000");
  ExpectRow(1, snow_, "24000000");
  Look("rest");
  AwaitQuestion(snow_, 2);

  // The card exchanges the problem but not its place: eid changes while the title still says
  // question 2.
  const qint64 exchanged = Question(snow_).eid();
  PlayCard(snow_, "btnSkillHua", 3);
  EXPECT_NE(Question(snow_).eid(), exchanged);
  AwaitQuestion(snow_, 2);
  Solve(snow_, "btnSkillShen");
  AwaitQuestion(snow_, 3);
  Solve(snow_);
  ExpectRow(0, snow_, "21140000");
  AwaitQuestion(snow_, 4);

  // One buys time, the other runs out of it.
  const auto left = [&](const Racer& racer) {
    return Room().QuestionOf(Uid(racer)).question_time().time_left_ms() / 1000.0;
  };
  PlayCard(moon_, "btnSkillDou", 4);
  // Leaves snow 15 seconds: with 40 left, the room advances by 25. The later Advance(15) uses them
  // up, while moon has bought more.
  Room().Advance(left(snow_) - 15);
  PlayCard(moon_, "btnSkillDou", 4);
  moon_->Wait(kRace + "btnSkillDou.interactable", "false");
  Room().Advance(15);
  ExpectRow(0, snow_, "21134000");
  AwaitQuestion(snow_, 5);
  ExpectRow(1, moon_, "14000000");

  // A cut link, and the server going down: both times the race goes on where it was.
  service_.CutOff(Uid(snow_));
  // Seeing the mark appear first keeps the next wait from being met by the state before the cut.
  moon_->Wait(kRace + "playerRankPool[0].ImageOffline", "true");
  moon_->Wait(kRace + "playerRankPool[0].ImageOffline", "false", 30);
  BattleServer::Of(service_).GoDown(60);
  ASSERT_TRUE(Until([&] { return Room().State() == ldvs::E_GS_PLAYING; }, 30));
  for (Racer* racer : {&moon_, &snow_}) (*racer)->WaitGone("tip");
  ExpectRow(0, snow_, "21134000");

  // So does what she solved while the link had already failed her.
  AwaitQuestion(snow_, 5);
  service_.Misbehave(
      u"drop=%1:%2"_s.arg(ConstCfg::SVR_TYPE_GAME_LDVS).arg(int{ldvs::LDVS_REPORT_ANSWER_RESULT_REQUEST}));
  // Solve would wait here for a new idx, which cannot come while the report is dropped.
  PlaySolution(snow_);
  // Other requests may stand before or after this one in the list. The link is cut only once the
  // report is known to be unanswered.
  snow_->Wait("window.awaited", u"(.* )?%1:%2( .*)?"_s.arg(ConstCfg::SVR_TYPE_GAME_LDVS)
                                    .arg(int{ldvs::LDVS_REPORT_ANSWER_RESULT_REQUEST}));
  service_.Misbehave("");
  service_.CutOff(Uid(snow_));
  for (int number = 6; number <= 8; ++number) {
    ASSERT_TRUE(Until([&] { return Question(snow_).idx() == number - 1; }, 30));
    AwaitQuestion(snow_, number);
    Solve(snow_);
  }
  snow_->Wait(kRace + "textTitle.text", "请等待其他玩家");
  // Has to be read before moon's reports end the race and the reward is paid.
  const qint64 coins = service_.players().Find(Uid(snow_))->money;
  // Moon has solved only the first question, so seven answers cover questions 2 to 8.
  Report(moon_, ldvs::E_ART_WRONG, 7);

  snow_->Wait(kEnd + "textMyRank.text", "第 1 名");
  moon_->Wait(kEnd + "textMyRank.text", "第 2 名");
  snow_->Wait(kEnd + "textAddCoin.text", u"\\+%1"_s.arg(service_.players().Find(Uid(snow_))->money - coins));
  snow_->Wait("UILADGetSkill.textName.text", ".{4}\\*1");
  Look("gift");
  snow_->Press("UILADGetSkill.btnConfirm");
  moon_->Press(kEnd + "togContinue");
  snow_->Wait(kEnd + "playerRankPool[1].TogContinue", "true");
  Look("end");
  snow_->Press(kEnd + "togContinue");
  for (Racer* racer : {&moon_, &snow_}) (*racer)->Wait(kRace + "LADGO.visible", "true");
  for (Racer* racer : {&moon_, &snow_}) AwaitQuestion(*racer, 1);
  ExpectRow(0, moon_, "40000000");

  snow_->Close("UIGamingLAD");
  snow_->AnswerTip("强行退出.*");
  moon_->Wait(kRace + "playerRankPool[1].ImageOffline", "true");
}

TEST_F(Race, Invited) {
  OpenProblemHall(snow_);
  snow_->PressRow("UIGameChoice.fields", "title", "好友约战");
  snow_->Press("UIInviteGame.btnSend");
  snow_->Wait(kRoom + "LADTitle.text", "段位题-1分钟");
  snow_->Press(kRoom + "btnBegin");
  snow_->AnswerTip("房间人数不足无法开始比赛");
  snow_->Press(kRoom + "SennetInvite");
  const QString link = SharedLink(snow_);

  moon_->Quit();
  // Moon does not sign in again: the account saved in the folder is enough, and the link leads to
  // the room.
  Launch(moon_, {link});
  moon_->Wait(kRoom + "btnCancelOther.visible", "true", 30);
  snow_->Wait(kRoom + "itemPlayer[1].textName.text");
  Look("room");
  moon_->Ask({"show", "UIMainPage"});
  moon_->PressDoor("BtnExchange");
  moon_->Wait("UIShop");
  snow_->Press(kRoom + "btnBegin");
  for (Racer* racer : {&moon_, &snow_}) (*racer)->Wait("UIGamingLAD");
  moon_->WaitGone("UIShop");  // the race can be seen
  for (Racer* racer : {&moon_, &snow_}) AwaitQuestion(*racer, 1);
  Solve(snow_);
  Fail(moon_);

  // Who loses the whole client is led back into the race.
  Launch(moon_);
  moon_->Wait("UIGamingLAD", ".+", 30);
  AwaitQuestion(moon_, 2);
  ExpectRow(1, moon_, "24000000");
  for (Racer* racer : {&moon_, &snow_}) Report(*racer, ldvs::E_ART_CORRECT, 7);
  moon_->Wait(kEnd + "textTitle.text", "段位题对战");
  snow_->Wait(kEnd + "shown", "true");
  snow_->Ask({"fire", "SHARE_VIEW_GET_SHARE_URL"});
  snow_->Wait("UIShare");
  Look("share");
  moon_->Press(kEnd + "btnGoWrong");
  moon_->Wait("UIMyLADLib");
  snow_->Wait("tip.textContent.text", "房间已关闭，这一局不能续战了");
}

}  // namespace
