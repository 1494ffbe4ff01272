/*
 * Tests the race's page and the matching that leads to it, with the services running against a
 * gateway that the tests control. A test speaks for the server through replies and time-outs, acts
 * for the player with stones and buttons, and moves the clock with Pass. It then checks which
 * requests went out and what the page shows. Enter leads into a race, sets `view` and empties the
 * list of sent requests, so later counts start from the last entry.
 */
#include "game/game_hooks.h"
#include "game/invitations/invite_link.h"
#include "problems/test_problems.h"
#include "problems_versus/battle/grinder_question_data.h"
#include "problems_versus/matching/lad_invite_data.h"
#include "problems_versus/matching/lad_svr_command.h"
#include "problems_versus/messages/game_skill.pb.h"
#include "problems_versus/problems_versus_services.h"
#include "problems_versus/view/ui_friendly_invite_view.h"
#include "problems_versus/view/ui_gaming_lad_view.h"
#include "problems_versus/view/ui_lad_get_skill_view.h"
#include "ui/tips/float_on_tips.h"

namespace {

// `view` stays null until Enter has run, so Play and the other helpers that use it need a race
// first.
class BattleScreen : public ProblemsTest {
 protected:
  static constexpr int kRoom = 7, kReport = ldvs::LDVS_REPORT_ANSWER_RESULT_REQUEST;

  void SetUp() override {
    ProblemsTest::SetUp();
    StartProblemsVersusServices();
    UIManager::Inst().RegisterView<UIGamingLADView>(UIType::UIGamingLAD);
    UIManager::Inst().RegisterView<UIFriendlyInviteView>(UIType::UIFriendlyInvite);
    // Stands in for a match result, which would store the room's id before the race is entered.
    GrinderQuestionData::Inst().RoomID = kRoom;
  }

  // The rest is added to the time left as well: a rest of 2500 ms gives 62500 ms, of which the
  // full 60 seconds remain once it is over.
  static ldvs::QuestionInfo Question(int index, const char* sgf = kProblem, int rest = 0) {
    ldvs::QuestionInfo info;
    info.mutable_question()->set_idx(index);
    info.mutable_question()->set_chessbook(sgf);
    info.mutable_question_time()->set_punish_time_ms(rest);
    info.mutable_question_time()->set_time_left_ms(60'000 + rest);
    return info;
  }
  void From(int id, const google::protobuf::MessageLite& message) {
    gateway->Reply(ConstCfg::SVR_TYPE_GAME_LDVS, id, message);
  }
  // Enters at the fourth of eight questions, as indexes start at 0, with all four kinds of card
  // allowed. The view is looked up after the reply, because the reply is what opens it.
  void Enter(const char* sgf = kProblem, int index = 3) {
    ldvs::EnterRoomResponse reply;
    *reply.mutable_question_info() = Question(index, sgf);
    reply.set_question_count(8);
    for (int kind = 1; kind <= 4; ++kind) {
      ldvs::RoomSkillCard* card = reply.add_card();
      card->set_skill_type(kind);
      card->set_is_valid_count(true);
    }
    From(ldvs::LDVS_ENTER_ROOM_REQUEST, reply);
    view = UIManager::Inst().GetExistUIView<UIGamingLADView>(UIType::UIGamingLAD);
    gateway->sent.clear();
  }
  // Leaves exactly one agreement among the sent requests, which the tests of the rematch count
  // from.
  void AgreeToARematch() {
    Enter();
    ldvs::GameOverNotify over;
    over.set_room_id(kRoom);
    From(ldvs::LDVS_GAME_OVER_NOTIFY, over);
    Pass(3.5);
    view->gamingEnd->togContinue->Press();
  }
  void Restart() {
    ldvs::GameStartNotify start;
    *start.mutable_question_info() = Question(0);
    From(ldvs::LDVS_GAME_START_NOTIFY, start);
  }
  // As the board hands a stone over.
  void Play(const QPoint& point) {
    // A stone on a closed board is dropped without a word, so tests can play on after the end to
    // prove that it changes nothing.
    if (view->chessBoard->BoardCanClick()) view->DoDropPiece(point.x(), point.y(), StoneColor::SC_BLACK);
  }
  static QString FloatTip() {  // the one on show
    for (const PoolElement* tip : UIManager::Inst().FloatTips()->ItemPool()->Elements())
      if (tip->IsActive()) return static_cast<const FloatOnTipItem*>(tip)->Text();
    return {};
  }
  static void Pass(double seconds) { FrameLoop::Inst().TickSeconds(seconds); }
  ldvs::QuestionAnswerStatus Reported() {
    return gateway->Last<ldvs::ReportAnswerResultRequest>(kReport).answer_result();
  }

  UIGamingLADView* view = nullptr;
};

// Most cases play a further stone after the deciding one, to show that it neither sends a second
// report nor changes the first. The expected outcomes are 1 for right and 2 for wrong. In the case
// with the occupied point, that stone is no mistake and the problem can still be solved.
TEST_F(BattleScreen, ReportsEachOutcomeOnce) {
  const std::pair<QList<QPoint>, int> cases[] = {
      {{kSolves, kOffTree}, 1}, {{kSolvesByReply, kOffTree}, 1},        {{kIsRefuted, kSolves}, 2},
      {{kOffTree, kSolves}, 2}, {{kOccupied, kGoesOn, kThenSolves}, 1}, {{kGoesOn, kOffTree}, 2},
  };
  for (const auto& [stones, outcome] : cases) {
    Enter();
    for (const QPoint& stone : stones) Play(stone);
    // Gives time for the reports that are held back while the opponent's reply is shown.
    Pass(2);
    EXPECT_EQ(gateway->Count(kReport), 1);
    EXPECT_EQ(Reported().answer_result(), outcome);
    EXPECT_EQ(Reported().idx(), 3);
    EXPECT_TRUE(Reported().has_eid());
    // Answers the report, for an open one would be repeated at the next entry.
    From(kReport, ldvs::ReportAnswerResultResponse());
  }
}

// The report on a refuted stone is held back for a moment, and the time-out arrives within it. The
// old report must not follow later, and the next stone must count for question 4.
TEST_F(BattleScreen, ATimeOutDropsTheReportThatWasStillToCome) {
  Enter();
  Play(kIsRefuted);
  ldvs::AnswerTimeoutNotify notify;
  notify.set_room_id(kRoom);
  *notify.mutable_next_question() = Question(4);
  From(ldvs::LDVS_ANSWER_TIMEOUT_NOTIFY, notify);
  Pass(2);
  EXPECT_EQ(gateway->Count(kReport), 0);
  Play(kSolves);
  EXPECT_EQ(Reported().idx(), 4);
}

TEST_F(BattleScreen, AReportThatTheLinkLostIsRepeatedWhileItsQuestionStands) {
  for (const bool stands : {true, false}) {
    Enter();
    Play(kSolves);
    // Entering again stands for a link that was cut and restored. Index 3 means that the server
    // has not had the report, so it stays open and the board stays shut; index 4 means that the
    // race has moved on and the report is dropped.
    Enter(kProblem, stands ? 3 : 4);
    EXPECT_EQ(view->chessBoard->BoardCanClick(), !stands);
    EXPECT_EQ(GrinderQuestionData::Inst().openReport.has_value(), stands);
    auto reply = Success<ldvs::ReportAnswerResultResponse>();
    reply.mutable_answer_result()->set_answer_result(ldvs::E_ART_CORRECT);
    *reply.mutable_next_question() = Question(4);
    // Only the repeated report is still waiting for an answer; in the other round question 4 is
    // already on the board.
    if (stands) From(kReport, reply);
    Pass(1.5);
    Play(kSolves);
    EXPECT_EQ(Reported().idx(), 4);
  }
}

TEST_F(BattleScreen, ACardInTheRestBringsTheFailedQuestionBack) {
  constexpr int kCard = ldvs::LDVS_FENG_HUANG_NIE_PAN;
  for (const bool undone : {false, true}) {
    Enter();
    // The card has nothing to undo before a question has failed.
    EXPECT_FALSE(view->btnSkillFeng->Interactable());
    Play(kOffTree);
    auto reply = Success<ldvs::ReportAnswerResultResponse>();
    reply.mutable_answer_result()->set_answer_result(ldvs::E_ART_WRONG);
    *reply.mutable_next_question() = Question(4, kProblem, 2500);
    From(kReport, reply);
    Pass(3);
    if (undone) {
      view->btnSkillFeng->Press();
      // By now 4.5 seconds have passed since the mistake, longer than the 4.05 after which the
      // other round shows the next question. The open request alone holds it back, and a second
      // press must not send another.
      Pass(1.5);
      view->btnSkillFeng->Press();
      EXPECT_EQ(gateway->Count(kCard), 1);
      EXPECT_EQ(gateway->Last<ldvs::FengHuangNiePanRequest>(kCard).exercise_idx().exercise_idx(), 3);
      EXPECT_FALSE(view->chessBoard->BoardCanClick()) << "the next question is not to be begun";
      ldvs::FengHuangNiePanResponse card;
      card.mutable_room_key()->set_room_id(kRoom);
      *card.mutable_question_info() = Question(3);
      From(kCard, card);
    }
    Pass(1.05);
    // Titles count from 1: the question brought back has index 3 and reads as the fourth, the next
    // one as the fifth. Both start with their full 60 seconds.
    EXPECT_TRUE(view->textTitle->Text().startsWith(undone ? u"第4/" : u"第5/"));
    EXPECT_EQ(view->textTimer->Text(), u"60秒");
  }
}

// The card is played while the report of the mistake is still held back. The report has to go out
// first, or the server would have no failed question to undo.
TEST_F(BattleScreen, AMistakeIsReportedBeforeTheCardThatUndoesIt) {
  Enter();
  Play(kIsRefuted);
  view->btnSkillFeng->Press();
  Pass(1);
  EXPECT_EQ(gateway->Ids(), (std::vector<int>{kReport, ldvs::LDVS_FENG_HUANG_NIE_PAN}));
  auto reply = Success<ldvs::ReportAnswerResultResponse>();
  reply.mutable_answer_result()->set_answer_result(ldvs::E_ART_WRONG);
  *reply.mutable_next_question() = Question(4, kProblem, 3000);
  From(kReport, reply);
  Pass(5);
  EXPECT_FALSE(view->chessBoard->BoardCanClick()) << "the card's answer is still on its way";
  // Without an answer it is unknown whether the card took effect, so the room is entered again to
  // learn which question stands.
  gateway->TimeOut(ConstCfg::SVR_TYPE_GAME_LDVS, ldvs::LDVS_FENG_HUANG_NIE_PAN);
  EXPECT_EQ(gateway->Count(ldvs::LDVS_ENTER_ROOM_REQUEST), 1)
      << "only the room knows what is to be solved now";
}

// Closing the page and confirming marks the room as left, so the hook answers with an exit.
// Signing out clears that mark through ForgetBattles, and the same hook enters the room.
TEST_F(BattleScreen, OnlyWhoLeftARaceByHimselfIsNotLedBackIntoIt) {
  for (const bool signsOut : {true, false}) {
    Enter();
    if (signsOut) Session::Inst().LogOut();
    view->Close();
    if (!signsOut) AnswerTip(true);
    if (signsOut) Session::Inst().SignIn(kMe, {}, "sign");
    // Drops what leaving or signing in has sent, so that the first id is the hook's own request.
    gateway->sent.clear();
    GameHooks::Inst().enterVersusRoom(kRoom, 1);
    EXPECT_EQ(gateway->Ids().front(),
              int{signsOut ? ldvs::LDVS_ENTER_ROOM_REQUEST : ldvs::LDVS_EXIT_ROOM_REQUEST});
  }
}

// The wait for a reply counts against the next question: 60 seconds less the 8.5 of waiting leave
// 51.5, shown as 52. The last 1.05 seconds only pass the pause before that question begins.
TEST_F(BattleScreen, ASlowReplyGivesNoTimeAway) {
  Enter();
  Play(kSolves);
  Pass(8.5);
  auto reply = Success<ldvs::ReportAnswerResultResponse>();
  reply.mutable_answer_result()->set_answer_result(ldvs::E_ART_CORRECT);
  *reply.mutable_next_question() = Question(4);
  Answer(kReport, reply);
  Pass(1.05);
  EXPECT_EQ(view->textTimer->Text(), u"52秒");
}

// The first stone follows the solution without ending it. The card must carry on from that
// position, and the finished problem is reported as right.
TEST_F(BattleScreen, TheHelpingCardPlaysOnFromWhereThePlayerIs) {
  Enter();
  Play(kGoesOn);
  ldvs::QiShenFuTiResponse reply;
  reply.mutable_room_key()->set_room_id(kRoom);
  From(ldvs::LDVS_QI_SHEN_FU_TI, reply);
  Pass(1.5);
  EXPECT_EQ(Reported().answer_result(), ldvs::E_ART_CORRECT);
}

// Neither problem text can be played as a problem. Agreeing to the tip sends a report all the
// same, so that the race can go on.
TEST_F(BattleScreen, ABrokenProblemCanBeSkipped) {
  for (const char* sgf : {"", "(;SZ[9]AB[aa](;B[bb]))"}) {
    Enter(sgf);
    Pass(0.1);
    AnswerTip(true);
    EXPECT_EQ(gateway->Count(kReport), 1) << sgf;
    From(kReport, ldvs::ReportAnswerResultResponse());
  }
}

// The page keeps asking to enter while the service is down. A deadline 10 seconds ahead allows
// three attempts although 20 seconds pass, one already gone allows none, and a successful entry
// ends them long before its deadline of 60.
TEST_F(BattleScreen, KnocksUntilTheDeadlineOrTheFirstEntry) {
  const struct {
    int deadline;
    bool answered;
    int attempts;
  } cases[] = {{10, false, 3}, {-5, false, 0}, {60, true, 0}};
  for (const auto& [deadline, answered, attempts] : cases) {
    Enter();
    ldvs::ServiceDownNotify notify;
    // The deadline is a point in time in seconds, not a length, hence the clock's present value in
    // the sum.
    notify.set_max_recover_time_s(static_cast<int>(Clock::Inst().NowSeconds()) + deadline);
    From(ldvs::LDVS_SERVICE_DOWN_NOTIFY, notify);
    if (answered) Enter();
    Pass(20);
    EXPECT_EQ(gateway->Count(ldvs::LDVS_ENTER_ROOM_REQUEST), attempts) << deadline;
  }
}

// If nothing starts, the countdown runs out within 31 seconds and takes the agreement back with a
// second request. If the race restarts, the first request stays the only one and the board is
// open.
TEST_F(BattleScreen, TheRematchsCountdownWithdrawsOnlyWhileItIsShown) {
  for (const bool restarts : {false, true}) {
    AgreeToARematch();
    if (restarts) Restart();
    Pass(31);
    EXPECT_EQ(gateway->Count(ldvs::LDVS_AGREE_RESTART_REQUEST), restarts ? 1 : 2);
    EXPECT_EQ(view->chessBoard->BoardCanClick(), restarts);
  }
}

TEST_F(BattleScreen, ARematchIsSeenAtOnceAndNeverRunsBesideAGame) {
  for (const bool plays : {false, true}) {
    AgreeToARematch();
    UIManager::Inst().ShowUI(UIType::UIFriendlyInvite);
    ASSERT_NE(UIManager::Inst().GetCurrentActivePageId(), view->PageId());
    if (plays) {
      // Another game has begun, so the room is left once. After that the countdown may not take
      // the agreement back as well, even though its time runs out.
      Msgs::Inst().Fire(eEventType::NOTFIY_GAME_START);
      Pass(31);
      EXPECT_EQ(gateway->Count(ldvs::LDVS_EXIT_ROOM_REQUEST), 1);
      EXPECT_EQ(gateway->Count(ldvs::LDVS_AGREE_RESTART_REQUEST), 1) << "the closed room would answer";
    } else {
      UIManager::Inst().ShowLoadRing();  // of something that he has asked for meanwhile
      // The restart brings the race's page in front of the invite view and takes away the load
      // ring, which belongs to another request.
      Restart();
      EXPECT_EQ(UIManager::Inst().GetCurrentActivePageId(), view->PageId());
      EXPECT_FALSE(UIManager::Inst().LoadRing()->IsShown()) << "it would keep him from playing";
    }
  }
}

// The room closes either at once, behind another page, or after 5 seconds, when the player has
// already agreed to go on. Only the player who has the page in front gets a dialog, but in both
// rounds the button goes dead, its text loses any countdown and no agreement is sent.
TEST_F(BattleScreen, NobodyIsAskedForARematchInAClosedRoom) {
  UIManager::Inst().RegisterView<UIBase>(UIType::UISetting);
  for (const double closesAfter : {0.0, 5.0}) {
    const bool isInFront = closesAfter > 0;
    Enter();
    ldvs::GameOverNotify over;
    over.set_room_id(kRoom);
    From(ldvs::LDVS_GAME_OVER_NOTIFY, over);
    Pass(closesAfter);
    if (closesAfter > 3) view->gamingEnd->togContinue->Press();
    // Clears the player's own agreement, so that the count below shows only what the closing
    // itself sends.
    gateway->sent.clear();
    if (!isInFront) UIManager::Inst().ShowUI(UIType::UISetting);
    ldvs::RoomCloseNotify close;
    close.set_room_id(kRoom);
    From(ldvs::LDVS_ROOM_CLOSE_NOTIFY, close);
    EXPECT_EQ(!UIManager::Inst().CommonTips().empty(), isInFront);
    Pass(5);
    EXPECT_FALSE(view->gamingEnd->togContinue->Interactable());
    EXPECT_EQ(view->gamingEnd->textXuZhan->Text(), u"续战");
    EXPECT_EQ(gateway->Count(ldvs::LDVS_AGREE_RESTART_REQUEST), 0);
  }
}

// The same prize reaches the player in two ways. On the race's page he gets the dialog; once that
// page is closed, the result is told at once in a floating tip and the card follows in another.
TEST_F(BattleScreen, OnlyWhoIsStillThereGetsADialogWithHisPrize) {
  UIManager::Inst().RegisterView<UILADGetSkillView>(UIType::UILADGetSkill);
  for (const bool stays : {true, false}) {
    Enter();
    GrinderQuestionData::Inst().GamingIsEnd = true;  // he has answered all
    if (!stays) view->Close();
    proto::game_skill::SkillCardNotify card;
    card.set_skill_type(1);
    // A change of 1 is the smallest that counts as a gift.
    card.set_change_skill_count(1);
    gateway->Reply(ConstCfg::SVR_TYPE_GAME_SKILL, proto::game_skill::MTID_SKILL_CARD_NOTIFY, card);
    ldvs::GameOverNotify over;
    over.set_room_id(kRoom);
    over.set_rank(1);
    over.set_money_add(3600);
    From(ldvs::LDVS_GAME_OVER_NOTIFY, over);
    EXPECT_EQ(FloatTip() == u"死活题对战结束：第 1 名，+3600 金币", !stays);
    // Just past the three seconds for which OnCardsChanged holds the news back.
    Pass(3.2);
    UIBase* dialog = UIManager::Inst().GetExistUIView(UIType::UILADGetSkill);
    EXPECT_EQ(dialog != nullptr, stays);
    EXPECT_EQ(FloatTip().startsWith(u"获得技能卡："), !stays);
    // Closed so that the next round does not find this dialog still there.
    if (dialog) dialog->Close();
  }
}

// The user owns the room, so his countdown starts the race. The 5999 ms are cut to 5 whole seconds
// on the button, and the 10 seconds passed below outlast them.
TEST_F(BattleScreen, AnInviteRoomStartsByItselfAndOutlastsAStatusQuery) {
  auto status = Success<gms::QueryStatuesResponse>();
  status.mutable_match_status()->set_match_type(gms::E_MatchType_LDVS_MANUAL);
  status.mutable_match_status()->set_time_out_ms(5999);
  gms::InviteRoomInfo& room = *status.mutable_match_status()->mutable_room_info();
  room.set_status(gms::E_MRS_Matching);
  room.set_owner_uid(kMe);
  for (const int uid : {kMe, kOther}) room.add_players()->set_uid(uid);
  // The second status finds the view open and may only refresh it; opening it anew would close the
  // old one and leave the room.
  for (int i = 0; i < 2; ++i)
    gateway->Reply(ConstCfg::SVR_TYPE_GAME_MATCH, gms::GMS_QUERY_STATUES_REQUEST, status);
  EXPECT_EQ(
      UIManager::Inst().GetExistUIView<UIFriendlyInviteView>(UIType::UIFriendlyInvite)->btnBegin->Text(),
      u"开始比赛(5)");
  Pass(10);
  EXPECT_EQ(gateway->Count(gms::GMS_START_INVITE_ROOM_REQUEST), 1);
  EXPECT_EQ(gateway->Count(gms::GMS_QUIT_INVITE_ROOM_REQUEST), 0);
}

TEST_F(BattleScreen, WhatIsSaidOfAnInviteRoomHasAnEnd) {
  const auto query = [this](const gms::QueryStatuesResponse& status) {
    Answer(gms::GMS_QUERY_STATUES_REQUEST, status);
  };
  // A successful answer without a match status: the server knows of no room, unlike a failed
  // query, which tells nothing.
  const auto none = Success<gms::QueryStatuesResponse>();
  LADSvrCommand::Inst().CreateInviteRoomRequest();
  gateway->TimeOut(ConstCfg::SVR_TYPE_GAME_MATCH, gms::GMS_CREATE_INVITE_ROOM_REQUEST);
  EXPECT_EQ(FloatTip(), "网络不太顺畅，正在确认房间~");
  // Lets the delayed query go out, as it does again after the failed one below.
  Pass(0.3);
  gateway->Answer(ConstCfg::SVR_TYPE_GAME_MATCH, gms::GMS_QUERY_STATUES_REQUEST, none,
                  FgwNetEvents::OverTime);
  EXPECT_EQ(FloatTip(), "网络不太顺畅，正在确认房间~") << "nobody knows yet";
  Pass(0.3);
  query(none);
  EXPECT_EQ(FloatTip(), "没有进入房间，请重试");

  LADSvrCommand::Inst().CreateInviteRoomRequest();
  auto open = none;
  open.mutable_match_status()->set_match_type(gms::E_MatchType_LDVS_MANUAL);
  open.mutable_match_status()->mutable_room_info()->set_status(gms::E_MRS_Matching);
  // Opens the room's view, so that the empty status after it finds a player who is looking at a
  // room that is gone.
  query(open);
  query(none);
  EXPECT_EQ(LastTip(), "房间已关闭。");
  Enter();
  EXPECT_EQ(LastTip(), "") << "it has led to this race";

  gateway->sent.clear();
  LADSvrCommand::Inst().EnterInviteRoomRequest();
  // The player is in a race by now, so the time-out neither warns him nor starts a query.
  gateway->TimeOut(ConstCfg::SVR_TYPE_GAME_MATCH, gms::GMS_ENTER_INVITE_ROOM_REQUEST);
  Pass(0.3);
  EXPECT_EQ(gateway->Count(gms::GMS_QUERY_STATUES_REQUEST), 0) << "nobody waits for the room any more";
}

TEST_F(BattleScreen, WhoHasWithdrawnIsNotLedIntoTheRace) {
  // Sends the result of an automatic match and gives back the id of the last request that it
  // caused, so that the answer is either an entry or an exit.
  const auto led = [&] {
    gms::MatchResultNotify notify;
    notify.set_match_type(gms::E_MatchType_LDVS_AUTO);
    notify.set_room_id(kRoom);
    gateway->sent.clear();
    gateway->Reply(ConstCfg::SVR_TYPE_GAME_MATCH, gms::GMS_MATCH_RESULT_NOTIFY, notify);
    return gateway->sent.back().messageId;
  };
  LADSvrCommand::Inst().AutoMatchRequest(201);
  EXPECT_EQ(led(), ldvs::LDVS_ENTER_ROOM_REQUEST);
  // After this the match comes too late, and the room that the server has made must be left again.
  LADSvrCommand::Inst().CancelAutoMatchRequest();
  EXPECT_EQ(led(), ldvs::LDVS_EXIT_ROOM_REQUEST);

  // The same when he is led back after a cut, or the room's answer was on its way. But with the race itself
  // the search ends too.
  GrinderQuestionData::Inst().leftRoom = 0;
  ldvs::EnterRoomResponse reply;
  reply.set_match_type(gms::E_MatchType_LDVS_AUTO);
  *reply.mutable_question_info() = Question(0);
  reply.mutable_room_key()->set_room_id(kRoom);
  From(ldvs::LDVS_ENTER_ROOM_REQUEST, reply);
  // Counted since led() emptied the list: one exit for the match result, and one for the reply
  // that would have opened the race.
  EXPECT_EQ(gateway->Count(ldvs::LDVS_EXIT_ROOM_REQUEST), 2);
  EXPECT_FALSE(UIManager::Inst().GetExistUIView(UIType::UIGamingLAD));
  // A new search lifts the old withdrawal, or it would spoil each later match.
  LADSvrCommand::Inst().AutoMatchRequest(201);
  EXPECT_EQ(led(), ldvs::LDVS_ENTER_ROOM_REQUEST);
  From(ldvs::LDVS_ENTER_ROOM_REQUEST, reply);
  // Now he is already in the race, so calling the search off must not drive him out when the room
  // answers once more.
  LADSvrCommand::Inst().CancelAutoMatchRequest();
  From(ldvs::LDVS_ENTER_ROOM_REQUEST, reply);
  EXPECT_TRUE(UIManager::Inst().GetExistUIView(UIType::UIGamingLAD));
  EXPECT_EQ(gateway->Count(ldvs::LDVS_EXIT_ROOM_REQUEST), 0);

  // The server hears of it in the end, and the next room has nothing to do with it.
  LADInviteData& room = LADInviteData::Inst();
  room.RoomKey = u"k1"_s;
  room.IsInInviteRoom = true;
  LADSvrCommand::Inst().ExitInviteRoomRequest();
  room.IsInInviteRoom = false;
  auto stillThere = Success<gms::QueryStatuesResponse>();
  stillThere.mutable_match_status()->set_match_type(gms::E_MatchType_LDVS_MANUAL);
  stillThere.mutable_match_status()->mutable_room_info()->set_status(gms::E_MRS_Matching);
  // The server still lists the room that he has just left. Its status must not bring the view
  // back.
  LADSvrCommand::Inst().QueryStatuesRequest();
  Answer(gms::GMS_QUERY_STATUES_REQUEST, stillThere);
  EXPECT_FALSE(UIManager::Inst().GetExistUIView(UIType::UIFriendlyInvite));
  room.RoomKey = u"k2"_s;
  room.IsInInviteRoom = true;
  // By now he is in room k2, while the request to leave k1 times out. It is repeated with the key
  // of k1, so the newer room is not left by mistake.
  Answer(gms::GMS_QUIT_INVITE_ROOM_REQUEST, gms::QuitInviteRoomResponse(), FgwNetEvents::OverTime);
  EXPECT_EQ(gateway->Last<gms::QuitInviteRoomRequest>(gms::GMS_QUIT_INVITE_ROOM_REQUEST).match_key(), "k1");
  EXPECT_EQ(gateway->Count(gms::GMS_QUIT_INVITE_ROOM_REQUEST), 2);
  Answer(gms::GMS_QUIT_INVITE_ROOM_REQUEST, Success<gms::QuitInviteRoomResponse>());
  // The late success concerns k1 only and may not end his stay in k2.
  EXPECT_TRUE(room.IsInInviteRoom);
}

// The signs in the name have a meaning of their own in a link, so they have to be escaped when it
// is built and restored when it is read.
TEST_F(BattleScreen, AnInvitationSurvivesItsLinkAndIsNotForItsSender) {
  LADInviteData& invite = LADInviteData::Inst();
  UserInfoData::Inst().Self->userName = u"甲&乙#丙 +"_s;
  invite.RoomKey = u"k1"_s;
  const auto record = InviteLink::PaserInviteCgi(InviteLink::ExtraOf(invite.MakeLADInviteUrl()));
  ASSERT_TRUE(record);
  EXPECT_EQ(record->nickname, u"甲&乙#丙 +");
  // The sender opens his own link, and no request goes out.
  invite.OpenLADInviteTip(*record);
  EXPECT_TRUE(gateway->sent.empty());
  // With another uid the same record counts as someone else's invitation, and the room is entered
  // by the key from the link.
  UserInfoData::Inst().Self->uid = kOther;
  invite.OpenLADInviteTip(*record);
  EXPECT_EQ(gateway->Count(ldvs::LDVS_EXIT_ROOM_REQUEST), 0) << "a running race is not given up for it";
  EXPECT_EQ(gateway->Last<gms::EnterInviteRoomRequest>(gms::GMS_ENTER_INVITE_ROOM_REQUEST).match_key(), "k1");
}

}  // namespace
