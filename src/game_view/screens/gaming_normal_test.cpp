/*
 * Drives the screen of a normal game from both ends: as the player, by taps, buttons and answers
 * to questions, and as the server, by messages and link events. The fixture has a game running
 * before each test, and waiting is done by ticking the frame loop. The checks look at the tip
 * shown, the requests counted at the gateway, and whether board and clocks run. A request can hold
 * up the game until an answer, a refusal or silence ends it, and that state is followed across
 * lost links and rematches.
 */
#include "foundation/config/game_url_config_manager.h"
#include "foundation/settings/xml_setting.h"
#include "foundation/tools/utility_tools.h"
#include "game/messages/game_clocks.pb.h"
#include "game/messages/game_counting.pb.h"
#include "game/messages/game_judgement.pb.h"
#include "game/messages/game_rematch.pb.h"
#include "game/messages/game_result.pb.h"
#include "game/messages/game_takeback.pb.h"
#include "game/messages/kobachess.pb.h"
#include "game_view/screens/test_game.h"
#include "login/login_event.h"
#include "net/messages/error.pb.h"

using namespace proto::game;

namespace {

class GamingNormal : public TestGame {
 protected:
  void SetUp() override {
    TestGame::SetUp();
    StartGame({});
    FrameLoop::Inst().TickSeconds(1);
  }
  void Link(bool up) { Fire(up ? eEventType::OnFGWChannelConnected : eEventType::OnFGWChannelDisConnected); }
  template <class M>
  void Answer(int id, int result) {
    M reply;
    reply.set_result(result);
    FromGame(id, reply);
  }
};

// --- Lost connections ---

TEST_F(GamingNormal, AsksForALoginFifteenSecondsAfterTheLastLoss) {
  // The wait starts anew with each loss: lost at 0 s and again at 10 s, nothing is asked at 24 s,
  // and the question is up at 25.1 s.
  Link(false);
  EXPECT_FALSE(Screen().chessBoard->BoardCanClick());
  FrameLoop::Inst().TickSeconds(10);
  Link(false);
  FrameLoop::Inst().TickSeconds(14);
  EXPECT_EQ(LastTip(), "");
  FrameLoop::Inst().TickSeconds(1.1);
  EXPECT_EQ(LastTip(), "网络不佳，是否重新登录？");

  // The question disappears by itself here, and that must not count as an answer that logs the
  // player out.
  Heard heard({LoginEvent::GAME_LOGOUT});
  gateway->sent.clear();
  Link(true);
  EXPECT_EQ(LastTip(), "") << "the question is out of date";
  EXPECT_EQ(gateway->Count(GC_RECONNECT_GAME_REQUEST), 1);
  EXPECT_EQ(gateway->Count(GC_FETCH_GAME_ENV_REQUEST), 1);
  EXPECT_TRUE(Screen().chessBoard->BoardCanClick());
  EXPECT_TRUE(heard.events.isEmpty());

  // A link that is back after 5 s cancels the wait, so nothing comes up even 20 s later.
  Link(false);
  FrameLoop::Inst().TickSeconds(5);
  Link(true);
  FrameLoop::Inst().TickSeconds(20);
  EXPECT_EQ(LastTip(), "");
}

// The game as the server describes it after a reconnection.
FetchGameEnvResponse Described(int createTime, int black, int knives = 0) {
  // The room id stays 7 and the creation time tells the games apart: 1 is the running one, 2 its
  // rematch. The user whose uid equals black gets stone 1, the other 2, and both get the same
  // number of knives.
  FetchGameEnvResponse env;
  env.set_result(0);
  env.set_game_state(static_cast<int>(RoomGameStatus::RGS_PLAY));
  env.set_server_type(ConstCfg::GAME_SVR);
  env.set_room_id(7);
  env.set_room_create_time(createTime);
  env.mutable_game_rule()->set_boardsize(19);
  env.mutable_game_rule()->set_black_uid(black);
  for (const int uid : {1, 2}) {
    GameUserInfo* user = env.add_game_users();
    user->set_uid(uid);
    user->set_stone_color(uid == black ? 1 : 2);
    user->set_fly_cutter_left_num(knives);
  }
  return env;
}

TEST_F(GamingNormal, FollowsAGameThatIsDescribedAnew) {
  const auto canDraw = [] { return Screen()._funcBtns->GetFuncBtnGo(GamingFuncType::Draw)->Interactable(); };
  // An accepted offer uses up one of the draws. When the same game is described again, the button
  // works but drawCount stays at 2; the rematch further down sets it back to 3.
  Answer<DrawResponse>(GC_DRAW_REQUEST, 0);
  Link(false);
  FrameLoop::Inst().TickSeconds(16);
  Screen().RefreshPanel();  // its tab is shown again meanwhile
  Link(true);
  FromGame(GC_FETCH_GAME_ENV_REQUEST, Described(1, kMe, 1));
  EXPECT_TRUE(canDraw());
  EXPECT_EQ(Screen()._playerInfo->left->textFeiDaoCount->Text(), "1");
  EXPECT_EQ(Screen().drawCount, 2);

  DrawConfirmNotify offer;
  offer.set_requester_uid(kOther);
  FromGame(GC_DRAW_CONFIRM_NOTIFY, offer);
  Answer<SetGameResultNotify>(GC_SET_GAME_RESULT_NOTIFY, 0);
  EXPECT_EQ(LastTip(), "") << "the offer goes with the game";
  EXPECT_EQ(gateway->Count(GC_DRAW_ANSWER_REQUEST), 0);
  gateway->sent.clear();
  Screen().RefreshPanel();
  EXPECT_EQ(gateway->Count(GC_HEART_BEAT_REQUEST), 0) << "its room may be gone";

  // A new creation time means a new game: the end view goes, and as the opponent is black now, the
  // player on the left has stone 2.
  FromGame(GC_FETCH_GAME_ENV_REQUEST, Described(2, kOther));  // the rematch, whose start was missed
  EXPECT_FALSE(UIManager::Inst().GetExistUIView(UIType::UIGamingEnd));
  EXPECT_EQ(Screen()._playerInfo->left->Stone(), 2);
  EXPECT_TRUE(canDraw());
  EXPECT_EQ(Screen().drawCount, 3);
}

TEST_F(GamingNormal, WaitsForTheGameServer) {
  // This notice and the reply below carry a point in time and not a duration, hence the time stamp
  // plus 60 or 30 s.
  const auto down = [this] {
    ServiceDownNotify notify;
    notify.set_max_wait_time_s(UtilityTools::GetTimeStamp() + 60);
    FromGame(GC_GAME_SERVICE_DOWN_NOTIFY, notify);
  };
  const auto ready = [this] {
    RecoverReadyResponse reply;
    reply.set_result(0);
    reply.set_recover_time_s(UtilityTools::GetTimeStamp() + 30);
    FromGame(GC_GAME_RECOVER_READY, reply);
  };
  down();
  EXPECT_EQ(LastTip(), "已断开与服务器的链接，正在恢复……");
  EXPECT_FALSE(Screen()._timer->timerIsActive);
  EXPECT_EQ(gateway->Count(GC_GAME_RECOVER_READY), 1);
  ready();
  EXPECT_TRUE(LastTip().startsWith("服务已恢复，所有对局用户都回来后，将恢复棋局。\n"))
      << LastTip().toStdString();
  FromGame(GC_GAME_RECOVER_NOTIFY, RecoverReadyResponse());
  EXPECT_EQ(LastTip(), "");
  EXPECT_TRUE(Screen()._timer->timerIsActive);

  // Here the notice that the game goes on overtakes the reply. The late reply must not bring the
  // waiting tip back, as the notice that took it away has already come.
  down();
  FromGame(GC_GAME_RECOVER_NOTIFY, RecoverReadyResponse());
  ready();
  EXPECT_EQ(LastTip(), "") << "the game already goes on";
  EXPECT_FALSE(Screen().IsServerDown);
}

TEST_F(GamingNormal, TheEndViewKnowsWhy) {
  struct Case {
    int reason;
    const char* sent;
    const char* shown;
  };
  // For a game that was too short the server's text replaces the built-in one, which is shown when
  // the server sends none. For an agreed draw the server's text is ignored.
  for (const Case& c : {Case{KOBAChess::EER_INVALIDGAME_ROUNDNUM_TOO_SMALL, "", "本局不足 10 手，不计入战绩"},
                        Case{KOBAChess::EER_INVALIDGAME_ROUNDNUM_TOO_SMALL, "太短了", "太短了"},
                        Case{KOBAChess::EER_DRAW_AGREE, "多余的话", "双方同意和棋"}}) {
    StartGame({});
    SetGameResultNotify end;
    end.set_result(0);
    end.set_winner(0);
    end.set_reason(c.reason);
    end.set_desc(c.sent);
    FromGame(GC_SET_GAME_RESULT_NOTIFY, end);
    auto* view = UIManager::Inst().GetExistUIView<UIGamingEnd>(UIType::UIGamingEnd);
    ASSERT_TRUE(view);
    EXPECT_EQ(view->textReason->Text(), c.shown);
    EXPECT_TRUE(Screen().IsGameEnd());
    // Requests from earlier rounds may be in the count, so the difference is checked: two presses,
    // one request.
    const int asked = gateway->Count(GC_CONTINUE_GAME_REQUEST);
    view->rematch->btnContinue->Press();
    view->rematch->btnContinue->Press();
    EXPECT_EQ(gateway->Count(GC_CONTINUE_GAME_REQUEST), asked + 1);
    EXPECT_FALSE(view->rematch->btnContinue->Interactable());
  }
}

TEST_F(GamingNormal, LeavingARunningGameGivesItUp) {
  UIManager::Inst().HideUI(&Screen());
  EXPECT_EQ(gateway->Count(GC_GIVE_UP_REQUEST), 0);
  AnswerTip(true);
  EXPECT_EQ(gateway->Count(GC_GIVE_UP_REQUEST), 1);
  EXPECT_TRUE(Screen().IsGameEnd());
}

// The no to the login question must not be taken as leave to go: hiding the screen still asks, and
// the give-up is sent though the link has not come back.
TEST_F(GamingNormal, LeavingIsAskedAboutHoweverLongTheLinkIsLost) {
  Link(false);
  FrameLoop::Inst().TickSeconds(16);
  AnswerTip(false);  // he goes on waiting
  UIManager::Inst().HideUI(&Screen());
  EXPECT_EQ(LastTip(), "对局还没有结束，不满 10 手离开，本局无效。确定要离开吗？");
  AnswerTip(true);
  EXPECT_EQ(gateway->Count(GC_GIVE_UP_REQUEST), 1);
}

TEST_F(GamingNormal, AGameThatTheServerHasLostIsOver) {
  OpponentOfflineNotify offline;
  offline.set_offline_uid(kOther);
  offline.set_countdown_time(170);
  const int lines = Screen()._GamingChat->mLoopListView->Count();
  for (int i = 0; i < 2; ++i) FromGame(GC_OPPONENT_OFFLINE_NOTIFY, offline);
  EXPECT_EQ(Screen()._GamingChat->mLoopListView->Count(), lines + 1) << "told once";
  // This error ends the game without a result: surrendering turns into leaving, the opponent's
  // offline countdown goes, and closing needs no question any more.
  GameRoomOpErrorCode lost;
  lost.set_error_code(proto::error::NEC_ROOM_NOT_EXIST);
  FromGame(GS_OP_ERROR, lost);
  const auto button = [](GamingFuncType type) { return Screen()._funcBtns->GetFuncBtnGo(type); };
  EXPECT_EQ(button(GamingFuncType::Surrender)->Text(), "离开");
  EXPECT_FALSE(button(GamingFuncType::Draw)->Interactable());
  EXPECT_FALSE(Screen()._timer->right->textOfflineTimer->Visible());
  FrameLoop::Inst().TickSeconds(2);
  EXPECT_FALSE(Screen()._playerInfo->imgCurMover->Visible());
  EXPECT_EQ(Screen()._playerInfo->imgResult->MID->Text(), "房间不存在了");
  CloseQuestion question;
  EXPECT_FALSE(Screen().NeedTipWhenClose(question));
}

// --- Moves ---

TEST_F(GamingNormal, OneMoveATurn) {
  // With the confirmation off, a tap sends the move at once, so each tap that is let through shows
  // in the count.
  XmlSetting::Inst().m_PutStoneConfirmPlayer = false;
  qint64 now = 1000000;
  Clock::Inst().SetNow([&now] { return now; });
  Screen().chessBoard->Tap(3, 3);
  now += 3000;
  Screen().chessBoard->Tap(15, 15);
  EXPECT_EQ(gateway->Count(GC_SET_PIECE_REQUEST), 1) << "the first is still on its way";
  // Play stands for the server's word on a move: dd is (3, 3), the first tap, now accepted. After
  // the opponent's pp, which is (15, 15), it is the player's turn again.
  Play("dd");
  now += 1000;
  Screen().chessBoard->Tap(15, 15);
  EXPECT_EQ(gateway->Count(GC_SET_PIECE_REQUEST), 1) << "the opponent's turn";
  Play("pp");
  Screen().chessBoard->Tap(15, 3);
  EXPECT_EQ(gateway->Count(GC_SET_PIECE_REQUEST), 2);
  EXPECT_EQ(gateway->Last<SetPieceRequest>(GC_SET_PIECE_REQUEST).x(), 15);
  Play("pddp");
  // An hour back makes the time since the last move negative, and that must not hold up the next
  // one.
  now -= 3600 * 1000;
  Screen().chessBoard->Tap(9, 9);
  EXPECT_EQ(gateway->Count(GC_SET_PIECE_REQUEST), 3) << "the clock was set back";
}

// --- Requests ---

TEST_F(GamingNormal, AJudgementIsShownOnlyOnTheBoardThatWasJudged) {
  JudgmentFormsResultNotify judgement;
  judgement.set_result(0);
  judgement.set_china_position_judge(std::string(361, '1'));
  // In the second round a move falls between request and result, so the result no longer fits the
  // board and a floating tip asks for a new judgement.
  for (const bool hasMoved : {false, true}) {
    Screen().chessBoard->OnTrendJudgeRequest();
    if (hasMoved) Play("dd");
    FromGame(GC_JUDGMENT_FORMS_RESULT_NOTIFY, judgement);
    EXPECT_EQ(Screen().chessBoard->TrendIsShow(), !hasMoved);
    EXPECT_EQ(FloatTip().contains("请重新判断形势"), hasMoved);
    Screen().chessBoard->HideAllTrend();
  }
}

// A press, the player's yes, the message, the server's answer: after each, board and clocks run again.
TEST_F(GamingNormal, Requests) {
  using F = GamingFuncType;
  using Reply = std::function<void()>;
  struct Case {
    F button;
    const char* question;  // empty: none is asked, and nothing is sent
    int message;
    Reply reply;
    const char* said;  // a tip or a floating one
  };
  // The pointer is null and is not read; it is there to let the lambda deduce the reply's type M.
  const auto answer = [this]<class M>(M*, int id, int result) {
    return [=, this] { Answer<M>(id, result); };
  };
  const auto pass = [&](int result) {
    return answer((SkipSetPieceResponse*)nullptr, GC_SKIP_SET_PIECE_REQUEST, result);
  };
  const auto undo = [&](int result) {
    return answer((UndoSetPieceResponse*)nullptr, GC_UNDO_SET_PIECE_REQ_REQUEST, result);
  };
  const auto draw = [&](int result) { return answer((DrawResponse*)nullptr, GC_DRAW_REQUEST, result); };
  const auto judge = [&](int result) {
    return answer((AiJudgeResponse*)nullptr, GC_AI_JUDGE_REQUEST, result);
  };
  // The request is left unanswered, and after 8 s the screen must have given up waiting by itself.
  const auto silence = [this](int id) {
    return [=, this] {
      AnswerNothing(id);
      FrameLoop::Inst().TickSeconds(8);
    };
  };
  const auto refused = [this](auto accepted, int id) {
    return [=, this] {
      accepted();
      EXPECT_FALSE(Screen().chessBoard->BoardCanClick()) << "the opponent thinks about it";
      UndoSetPieceAnswerRequest no;  // every refusal has this form
      no.set_accept(false);
      FromGame(id, no);
    };
  };
  const char* const passing = "确定这一手不下，让对手继续吗？";
  const char* const takingBack = "确定要向对手申请悔棋吗？";
  const char* const drawing = "确定要向对手提出和棋吗？";
  const char* const judging = "AI会判断局面，胜负明显时直接终局。确定要申请吗？";
  // The rows share one game and no move is made between them, so their order matters. An accepted
  // undo or draw request uses up the right to ask on this move, and the row after it gets a
  // floating tip instead of a question. The failed requests before it do not use it up.
  for (const Case& c : std::vector<Case>{
           {F::PauseOneHand, passing, GC_SKIP_SET_PIECE_REQUEST, pass(109021), "每局最多停 3 手"},
           {F::PauseOneHand, passing, GC_SKIP_SET_PIECE_REQUEST, pass(109072), "现在还不能停一手"},
           {F::PauseOneHand, passing, GC_SKIP_SET_PIECE_REQUEST, silence(GC_SKIP_SET_PIECE_REQUEST), ""},
           {F::Regret, takingBack, GC_UNDO_SET_PIECE_REQ_REQUEST, undo(109035), "现在不能悔棋"},
           {F::Regret, takingBack, GC_UNDO_SET_PIECE_REQ_REQUEST,
            refused(undo(0), GC_UNDO_SET_PIECE_ANSWER_NOTIFY), "对手不同意悔棋，请继续对局"},
           {F::Regret, "", 0, {}, "这一手已经申请过悔棋了，请落子后再试"},
           {F::Draw, drawing, GC_DRAW_REQUEST, draw(109070), "手数太少，现在还不能提出和棋"},
           {F::Draw, drawing, GC_DRAW_REQUEST, refused(draw(0), GC_DRAW_ANSWER_NOTIFY),
            "对手不同意和棋，请继续对局"},
           {F::Draw, "", 0, {}, "这一手已经申请过和棋了，请落子后再试"},
           {F::ApplyCount, "确定要向对手申请数子吗？", GC_CALCULATE_REQUEST, silence(GC_CALCULATE_REQUEST),
            ""},
           {F::SmartJudge, "", 0, {}, "90 手以后才能申请AI判决"},
       }) {
    SCOPED_TRACE(c.said);
    // A tip left over from one row would be read as the outcome of the next.
    UIManager::Inst().HideAllCommonTip();
    UIManager::Inst().HideAllFloatOnTip();
    gateway->sent.clear();
    Screen()._funcBtns->GetFuncBtnGo(c.button)->Press();
    if (*c.question) {
      EXPECT_EQ(LastTip(), c.question);
      AnswerTip(true);
      EXPECT_EQ(gateway->Count(c.message), 1);
      c.reply();
    }
    const QString said = LastTip().isEmpty() ? FloatTip() : LastTip();
    EXPECT_EQ(said, c.said);
    EXPECT_TRUE(Screen().chessBoard->BoardCanClick());
    EXPECT_TRUE(Screen()._timer->timerIsActive);
  }

  // The AI's judgement has its own count of refusals.
  Play("ddpp");
  // The limit is lowered to 1, so that the two moves just played are enough to ask for a
  // judgement.
  GameUrlConfigManager::GetInstance().AIJudge19LuRoundLimit = 1;
  for (const auto& [result, text] :
       {std::pair{109039, "双方差距还不明显，请继续对局。还可申请 2 次"},
        std::pair{5, "AI判决失败，错误码：5"}, std::pair{109038, "本局的AI判决次数已用完"}}) {
    UIManager::Inst().HideAllCommonTip();
    Screen()._funcBtns->GetFuncBtnGo(F::SmartJudge)->Press();
    ASSERT_EQ(LastTip(), judging);
    AnswerTip(true);
    EXPECT_FALSE(Screen()._timer->timerIsActive);
    judge(result)();
    EXPECT_EQ(LastTip(), text);
    EXPECT_TRUE(Screen()._timer->timerIsActive);
  }
}

TEST_F(GamingNormal, TheCountIsAQuestionOfBothRules) {
  struct Case {
    bool isChina;
    int handicap;
    double black;  // stones, or points
    const char* white;
    const char* text;
  };
  // With isChina, black's stones are compared with 361 / 2 + 3.75 = 184.25, plus half the
  // handicap: 188.5 is 4.25 more, 184.25 is a draw, and with a handicap of 2 the mark is 185.25,
  // so black lacks 1. Otherwise it is black - white - 6.5: 60 - 50 leaves 3.5, and 60.5 - 60.5
  // leaves -6.5, a win for white.
  for (const Case& c : {Case{true, 0, 188.5, "", "数子结果：黑胜4又1/4子，是否同意？"},
                        Case{true, 0, 184.25, "", "数子结果：和棋，是否同意？"},
                        Case{true, 2, 184.25, "", "数子结果：白胜1子，是否同意？"},
                        Case{false, 0, 60, "50", "点目结果：黑胜3.5目，是否同意？"},
                        Case{false, 0, 60.5, "60.5", "点目结果：白胜6.5目，是否同意？"}}) {
    // The komi is given in hundredths: 375 is 3.75 stones and 650 is 6.5 points.
    StartGame({.isChina = c.isChina, .handicap = c.handicap, .komi = c.isChina ? 375 : 650});
    CalculateConfirmNotify count;
    count.set_result(0);
    count.set_type(CPT_RESULT);
    count.set_black_shuzi(static_cast<float>(c.black));
    count.mutable_calculate_result()->set_black_points(std::to_string(c.black));
    count.mutable_calculate_result()->set_white_points(c.white);
    count.mutable_calculate_result()->set_komi("650");
    count.mutable_calculate_result()->set_judge_status(std::string(361, '1'));
    count.set_china_position_judge(std::string(361, '1'));
    FromGame(GC_CALCULATE_CONFIRM_NOTIFY, count);
    EXPECT_EQ(LastTip(), c.text);
    Fire(eEventType::OnRefreshRemoteBoard);  // as after a lost link
    EXPECT_TRUE(Screen().chessBoard->TrendIsShow());
    EXPECT_FALSE(Screen()._timer->timerIsActive);
    // The question stays open for 15 s and then sends a no. The refresh after that must not bring
    // the count back, whereas the one before, with the question still open, had to keep it.
    FrameLoop::Inst().TickSeconds(15.1);
    Fire(eEventType::OnRefreshRemoteBoard);
    EXPECT_FALSE(Screen().chessBoard->TrendIsShow());
    EXPECT_EQ(LastTip(), "") << "silence refuses";
    EXPECT_FALSE(gateway->Last<CalculateAnswerRequest>(GC_CALCULATE_ANSWER_REQUEST).accept());
    EXPECT_TRUE(Screen()._timer->timerIsActive);
    EXPECT_TRUE(Screen().chessBoard->BoardCanClick());

    const auto line = [] {
      FrameLoop::Inst().TickSeconds(0.2);
      return Screen()._playerInfo->imgCurMover->Text();
    };
    // The same count once more, this time accepted. The clocks stay stopped until the opponent has
    // answered too, and his refusal lets the game go on.
    FromGame(GC_CALCULATE_CONFIRM_NOTIFY, count);
    AnswerTip(true);
    EXPECT_EQ(line(), "等待对方答复");
    EXPECT_FALSE(Screen()._timer->timerIsActive) << "it stands at the server, too";
    CalculateAnswerNotify refusal;
    refusal.set_type(CPT_RESULT);
    refusal.set_accept(false);
    FromGame(GC_CALCULATE_ANSWER_NOTIFY, refusal);
    EXPECT_TRUE(line().endsWith("落子"));
    EXPECT_TRUE(Screen()._timer->timerIsActive);
  }
}

}  // namespace
