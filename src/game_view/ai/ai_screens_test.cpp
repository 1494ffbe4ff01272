/*
 * Plays through the settings page and the game screen of an AI game, with a gateway and a web
 * server that the test itself answers for. A test either presses its way in from the settings or
 * opens the game screen directly with an AIGameInitDto. The AI's moves are then sent as
 * SC_NEXT_MOVE, and Count sets what the counting service will say. Counts arrive over HTTP, so
 * their tips are awaited with Until, while states set in Update need a tick before they are read.
 */
#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "game_view/ai/ui_ai_gaming_view_pc.h"
#include "game_view/ai/ui_ai_setting_view.h"
#include "game_view/screens/test_game.h"
#include "http/core/test_server.h"

namespace {

class AIScreens : public TestGame {
 protected:
  void SetUp() override {
    TestGame::SetUp();
    UIManager::Inst().RegisterView<UIAISettingView>(UIType::UIAISetting);
    UIManager::Inst().RegisterView<UIAIGamingView_PC>(UIType::UIGamingAI);
    // Both URLs lead to the test's own server, so a count is answered by what Count has set up.
    GameUrlConfigManager::GetInstance().HttpWebMainUrl = web.Url("");
    GameUrlConfigManager::GetInstance().ChinaPosJudgeUrl = web.Url("/count");
  }
  // Null while there is no game screen. The first test relies on that to show that a cancelled
  // game was not opened.
  static UIAIGamingView_PC* Game() {
    return UIManager::Inst().GetExistUIView<UIAIGamingView_PC>(UIType::UIGamingAI);
  }
  // The numbers are captured by value because the answer is given long after this call has
  // returned. Any target other than /count gets an empty default answer.
  void Count(int black, int white) {
    web.answer = [=](const TestServer::Request& request) {
      if (request.target != "/count") return TestServer::Answer{};
      return TestServer::Answer{.body =
                                    uR"({"ret":0,"komi":"6.5","black_points":"%1","white_points":"%2",)"
                                    R"("judge_status":"%3"})"_s.arg(black)
                                        .arg(white)
                                        .arg(QString(361, u'1'))
                                        .toUtf8()};
    };
  }
  TestServer web;
};

TEST_F(AIScreens, TheChoicesStartTheGame) {
  auto* setting = UIManager::Inst().ShowUI<UIAISettingView>(UIType::UIAISetting);
  EXPECT_FALSE(setting->dpCondition->Interactable()) << "a random colour is an even game";
  setting->togColorList[1]->Press();
  setting->dpCondition->Select(9);
  // Going back to the random colour must also undo the nine stones chosen above, not just lock the
  // drop-down.
  setting->togColorList[0]->Press();
  EXPECT_EQ(setting->dpCondition->GetCurContent(), "分先");
  setting->togColorList[1]->Press();
  setting->dpCondition->Select(9);
  setting->togRoadList[2]->Press();
  setting->togHardList[1]->Press();
  setting->btnStart->Press();
  // The drop-down's index is the handicap itself, colour toggle 1 is player_color 1, and
  // difficulty toggle 1 becomes level 2 * 1 = 2.
  const auto request = gateway->Last<proto::ai_svr::AIGameInitRequest>(proto::ai_svr::AI_SVR_INIT);
  EXPECT_EQ(request.handicap(), 9);
  EXPECT_EQ(request.player_color(), 1);
  EXPECT_EQ(request.ai_level(), 2);

  proto::ai_svr::AIGameInitResponse reply;
  reply.set_err_code(5);
  gateway->Reply(ConstCfg::AI_SVR, proto::ai_svr::AI_SVR_INIT, reply);
  EXPECT_EQ(LastTip(), "对局建立失败,错误码：5");
  // A refused game leaves the settings page open, so the same button can start the next attempts.
  AnswerTip(true);
  EXPECT_EQ(LastTip(), "");
  setting->btnStart->Press();
  gateway->TimeOut(ConstCfg::AI_SVR, proto::ai_svr::AI_SVR_INIT);
  EXPECT_EQ(LastTip(), "") << "nobody waits for an answer that won't come";
  reply.set_err_code(0);
  setting->btnStart->Press();
  // The tip shown while waiting has cancel as its commit button, so answering true gives the game
  // up. The successful reply that follows must then be ignored.
  AnswerTip(true);
  gateway->Reply(ConstCfg::AI_SVR, proto::ai_svr::AI_SVR_INIT, reply);
  EXPECT_FALSE(Game()) << "it was cancelled";
  setting->btnStart->Press();
  gateway->Reply(ConstCfg::AI_SVR, proto::ai_svr::AI_SVR_INIT, reply);
  EXPECT_EQ(LastTip(), "");
  EXPECT_FALSE(UIManager::Inst().GetExistUIView(UIType::UIAISetting));
  ASSERT_TRUE(Game());
  EXPECT_FALSE(Game()->NowCanDropPiece()) << "white begins a handicap game";
  // Update sets the buttons, so a frame has to pass. Regret follows the user's turn, while
  // Surrender is not touched there.
  FrameLoop::Inst().Tick();
  EXPECT_FALSE(Game()->_funcBtns->GetFuncBtnGo(GamingFuncType::Regret)->Interactable());
  EXPECT_TRUE(Game()->_funcBtns->GetFuncBtnGo(GamingFuncType::Surrender)->Interactable());
}

TEST_F(AIScreens, TheBoardShowsTheHandicapAndTheAnswer) {
  AIGameInitDto game;
  game.board_size = 13;
  game.handicap = 2;
  UIManager::Inst().ShowUI(UIType::UIGamingAI, MakeArgs(game));
  const BoardPicture& board = Game()->chessBoard->Picture();
  // The second handicap stone lies on a star point: on 13 lines these are 3 and 13 - 1 - 3 = 9
  // from the edge.
  EXPECT_EQ(board.At(9, 3).stone, StoneColor::SC_BLACK);

  proto::ai_svr::GetNextMoveResponse answer;
  answer.set_ret(0);
  answer.set_pos_x(10);
  answer.set_pos_y(6);
  Msgs::Inst().Send(AIGameMsgID::SC_NEXT_MOVE, answer);
  FrameLoop::Inst().Tick();
  // The handicap stone has to survive the redraw that the AI's move brings.
  EXPECT_EQ(board.At(9, 3).stone, StoneColor::SC_BLACK);
  EXPECT_EQ(board.At(10, 6).stone, StoneColor::SC_WHITE);
}

TEST_F(AIScreens, AnOnlineGameLeavesItsClockAlone) {
  UIManager::Inst().ShowUI(UIType::UIGamingAI, MakeArgs(AIGameInitDto{}));
  StartGame({.mainTime = 600});
  Play("dd");
  Clocks(500, 500);
  // The online game has 600 of main time and clocks set to 500, so a value above 3000 cannot have
  // come from it.
  EXPECT_GT(Game()->GetCurRoom()->GetGameTime().GetCurLeftTime(1), 3000);
}

TEST_F(AIScreens, TwoPassesLeadToTheCount) {
  UIManager::Inst().ShowUI(UIType::UIGamingAI, MakeArgs(AIGameInitDto{}));
  Count(60, 50);
  const auto answer = [](bool pass) {
    proto::ai_svr::GetNextMoveResponse move;
    move.set_ret(0);
    move.set_flag(pass);
    move.set_pos_x(4);
    Msgs::Inst().Send(AIGameMsgID::SC_NEXT_MOVE, move);
  };
  const auto isAsked = [] { return !LastTip().isEmpty(); };
  Msgs::Inst().Send(AIGameMsgID::VC_SET_PIECE, 2, 2, 1);
  FrameLoop::Inst().TickSeconds(2.1);
  // The AI passes after a stone of the user, which makes one pass and not two in a row.
  answer(true);
  EXPECT_FALSE(Until(isAsked, 0.2)) << "the user may still want to move";
  // Now the user passes first, so the AI's next pass is the second in a row and brings up the
  // count.
  Game()->OnPauseOnHand();
  answer(true);
  ASSERT_TRUE(Until(isAsked));
  AnswerTip(false);
  EXPECT_TRUE(Game()->NowCanDropPiece()) << "who refuses plays on";
}

TEST_F(AIScreens, ACountCanBeAskedForWhileTheAIThinks) {
  UIManager::Inst().ShowUI(UIType::UIGamingAI, MakeArgs(AIGameInitDto{}));
  Count(60, 50);
  Msgs::Inst().Send(AIGameMsgID::VC_SET_PIECE, 2, 2, 1);
  FrameLoop::Inst().TickSeconds(2.1);
  Game()->_funcBtns->GetFuncBtnGo(GamingFuncType::ApplyCount)->Press();
  proto::ai_svr::GetNextMoveResponse move;
  move.set_ret(0);
  move.set_pos_x(4);
  // The count was asked for in the AI's turn and finds the user's turn when it is offered. The
  // screen then counts the new position, and the tip awaited below comes from that second request.
  Msgs::Inst().Send(AIGameMsgID::SC_NEXT_MOVE, move);  // sooner than the count
  EXPECT_TRUE(Until([] { return !LastTip().isEmpty(); }));
}

TEST_F(AIScreens, TheCountDoesNotLieOverAnotherGame) {
  UIManager::Inst().ShowUI(UIType::UIGamingAI, MakeArgs(AIGameInitDto{}));
  Count(60, 50);
  Game()->_funcBtns->GetFuncBtnGo(GamingFuncType::ApplyCount)->Press();
  StartGame({.mainTime = 600});
  // The answer has half a second to arrive. It must stay in offerCount_ as long as the other
  // game's page is in front.
  EXPECT_FALSE(Until([] { return !LastTip().isEmpty(); }, 0.5));
}

TEST_F(AIScreens, LeavingAGameThatIsNotKeptIsAskedAbout) {
  UIManager::Inst().ShowUI(UIType::UIGamingAI, MakeArgs(AIGameInitDto{}));
  CloseQuestion question;
  EXPECT_FALSE(Game()->NeedTipWhenClose(question)) << "nothing is lost yet";
  // One stone is enough to make the game worth asking about, as the main line then has a round.
  Msgs::Inst().Send(AIGameMsgID::VC_SET_PIECE, 2, 2, 1);
  UIManager::Inst().HideUI(UIType::UIGamingAI);
  EXPECT_EQ(LastTip(), "对局还没有结束，离开后不会保留");
  AnswerTip(false);
  // Refusal comes first: it must send no request and leave the running game in place, so that the
  // second round meets the same question.
  for (const bool isGivenUp : {false, true}) {  // for a new one
    UIManager::Inst().ShowUI<UIAISettingView>(UIType::UIAISetting)->btnStart->Press();
    EXPECT_EQ(LastTip(), "对局还没有结束，离开后不会保留");
    AnswerTip(isGivenUp);
    EXPECT_EQ(gateway->Count(proto::ai_svr::AI_SVR_INIT), isGivenUp ? 1 : 0);
  }
  Msgs::Inst().Fire(AIGameMsgID::VC_SURRENDER);
  EXPECT_FALSE(Game()->NeedTipWhenClose(question));
}

TEST_F(AIScreens, CountingEndsTheGameWhenTheUserAgrees) {
  struct Case {
    int black, white;
    const char* text;
    int winner;
  };
  // With a komi of 6.5, 60 - 50 - 6.5 = 3.5 for black, and 50 - 50 - 6.5 = -6.5, which is 6.5 for
  // white.
  for (const Case& c : {Case{60, 50, "点目结果：黑胜3.5目，是否同意？", 1},
                        Case{50, 50, "点目结果：白胜6.5目，是否同意？", 2}}) {
    UIManager::Inst().ShowUI(UIType::UIGamingAI, MakeArgs(AIGameInitDto{}));
    Count(c.black, c.white);
    // Refusing first keeps the game running, so the same count can be asked for again and
    // accepted.
    for (const bool yes : {false, true}) {
      Game()->_funcBtns->GetFuncBtnGo(GamingFuncType::ApplyCount)->Press();
      ASSERT_TRUE(Until([] { return !LastTip().isEmpty(); }));
      EXPECT_EQ(LastTip(), c.text);
      EXPECT_TRUE(Game()->chessBoard->TrendIsShow());
      AnswerTip(yes);
      EXPECT_EQ(Game()->_endNormal->IsShown(), yes);
    }
    EXPECT_EQ(Game()->_endNormal->imageResultWin->Visible(), c.winner == 1);
    EXPECT_TRUE(Until([] { return Game()->chessBoard->TrendIsShow(); })) << "the final territory";
    Game()->_endNormal->btnContinueGame->Press();
    EXPECT_FALSE(Game()->_endNormal->IsShown());
    EXPECT_FALSE(Game()->chessBoard->TrendIsShow());
    UIManager::Inst().HideUI(UIType::UIGamingAI);
    // Hidden pages are deleted at the end of the tick, so the next case starts with a fresh
    // screen.
    FrameLoop::Inst().Tick();
  }
}

}  // namespace
