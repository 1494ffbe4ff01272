/*
 * Plays games against the AI through UIAIGamingCtrl and Msgs, with the test gateway in the
 * server's place. Clicks go in as VC_ events, the request is read back from the gateway, and an
 * answer built from it goes in by Reply. Ticks of FrameLoop stand for the pauses. What the tests
 * check are the stones in the room, the number of questions and the CV_ events.
 */
#include "game/ai/ai_server.h"
#include "game/ai/ui_ai_gaming_ctrl.h"
#include "game/board_redresh_data_dto.h"
#include "game/game_end_dto.h"
#include "game/test_session.h"

using namespace proto::ai_svr;

namespace {

constexpr int kAsk = AI_SVR_GET_NEXT_MOVE;

class AiGame : public SessionTest {
 protected:
  void SetUp() override {
    SessionTest::SetUp();
    Msgs::Inst().Register(AIGameMsgID::CV_REFRESH_BOADR, &owner,
                          [this](const BoardRedreshDataDto&) { ++drawn; });
    Msgs::Inst().Register(AIGameMsgID::CV_SET_GAMERESULT, &owner,
                          [this](const GameEndDto& end) { ended = end; });
    view.BeginLife();
  }
  void Begin(const AIGameInitDto& game) { ctrl->Init(MakeArgs(game)); }
  static void Place(int x, int y, int color = 1) {
    Msgs::Inst().Send(AIGameMsgID::VC_SET_PIECE, x, y, color);
  }
  GetNextMoveRequest Asked() const { return gateway->Last<GetNextMoveRequest>(kAsk); }
  // The AI's answer to its last question.
  GetNextMoveResponse Move(int x, int y) const {
    // Colour and round are copied from the latest request, so the controller takes the reply as
    // its own. A reply kept in a variable stays tied to the question that was open when it was
    // built.
    GetNextMoveResponse reply;
    reply.set_ret(0);
    reply.set_pos_x(x);
    reply.set_pos_y(y);
    reply.set_color(Asked().next_color());
    reply.set_round(Asked().round());
    return reply;
  }
  void Answer(const GetNextMoveResponse& reply) { gateway->Reply(ConstCfg::AI_SVR, kAsk, reply); }
  int Stones() const { return ctrl->Room()->GetMainTotalRound(); }

  QObject owner;
  UIBase view;
  UIAIGamingCtrl* ctrl = new UIAIGamingCtrl(&view);
  int drawn = 0;
  GameEndDto ended;
};

TEST_F(AiGame, WhoeverMayMoveFirst) {
  struct Case {
    int size, handicap, color, stones, asked;
  };
  // color is the user's, stones the handicap stones in the question, asked the questions right
  // after Init. Black opens at handicap 0 and 1; with four stones down White does, so the AI is
  // asked when the user is black.
  for (const Case& c : {Case{9, 0, 1, 0, 0}, Case{9, 0, 2, 0, 1}, Case{9, 1, 2, 0, 1}, Case{19, 4, 1, 4, 1},
                        Case{19, 4, 2, 0, 0}}) {
    UIBase screen;
    auto* game = new UIAIGamingCtrl(&screen);
    screen.BeginLife();
    // Otherwise Asked() would read the question of the case before.
    gateway->sent.clear();
    game->Init(
        MakeArgs(AIGameInitDto{.board_size = c.size, .handicap = c.handicap, .player_color = c.color}));
    EXPECT_EQ(gateway->Count(kAsk), c.asked) << c.handicap << c.color;
    EXPECT_EQ(Asked().set_pieces_size(), c.stones);
    EXPECT_EQ(Asked().next_color(), c.asked ? 3 - c.color : 0);
    screen.EndLife();
  }
}

TEST_F(AiGame, MovesPassesAndTakingBack) {
  Heard heard({AIGameMsgID::CV_STOP_ONE_PIECE});
  Begin({});
  Place(2, 2);
  Place(2, 2);  // not our turn any more
  EXPECT_EQ(gateway->Count(kAsk), 0) << "the AI takes its time";
  // Passes the two seconds that SetPiece waits before asking.
  FrameLoop::Inst().TickSeconds(2.1);
  EXPECT_EQ(Asked().set_pieces_size(), 1);
  Answer(Move(3, 3));
  EXPECT_EQ(drawn, 2);
  Answer(Move(4, 4));  // nobody asked
  EXPECT_EQ(Stones(), 2);

  // A pass is sent on at once, so no tick is needed.
  Msgs::Inst().Fire(AIGameMsgID::VC_STOP_ONE_PIECE);
  EXPECT_EQ(Asked().set_pieces_size(), 2) << "a pass is no stone";
  GetNextMoveResponse pass = Move(0, 0);
  pass.set_flag(1);
  Answer(pass);
  EXPECT_EQ(heard.Take().size(), 1);
  const int asked = gateway->Count(kAsk);
  // No time has passed since the first pass, so this counts as its second click although it is the
  // user's turn again.
  Msgs::Inst().Fire(AIGameMsgID::VC_STOP_ONE_PIECE);
  EXPECT_EQ(gateway->Count(kAsk), asked) << "a double click, which the AI has answered in the middle";
  const auto clickTwice = [] {
    Msgs::Inst().Fire(AIGameMsgID::VC_REGRET);
    Msgs::Inst().Fire(AIGameMsgID::VC_REGRET);
    // Longer than the 250 ms of OnRegret, so the next pair counts as a new click.
    FrameLoop::Inst().TickSeconds(0.3);
  };
  clickTwice();  // both passes
  EXPECT_EQ(Stones(), 2);
  // Now the stones at 2,2 and 3,3 go.
  clickTwice();
  EXPECT_EQ(Stones(), 0);
  clickTwice();  // nothing left to take back
  Place(5, 5);
  FrameLoop::Inst().TickSeconds(2.1);
  // One stone in the question shows that the controller's own list was emptied along with the
  // board.
  EXPECT_EQ(Asked().set_pieces_size(), 1);
  EXPECT_EQ(Asked().set_pieces(0).x(), 5);
}

TEST_F(AiGame, TakingBackAPassLeavesTheUserToMove) {
  const auto passAndTakeBack = [this] {
    Msgs::Inst().Fire(AIGameMsgID::VC_STOP_ONE_PIECE);
    Answer(Move(3, 3));
    Msgs::Inst().Fire(AIGameMsgID::VC_REGRET);
  };
  Begin({});
  passAndTakeBack();
  EXPECT_EQ(Stones(), 0);
  Place(2, 2);
  FrameLoop::Inst().TickSeconds(2.1);
  GetNextMoveResponse pass = Move(0, 0);
  pass.set_flag(1);
  Answer(pass);
  // What remains is the user's stone and the AI's pass. By the stones alone the AI would be next,
  // so the Place below works only if taking back also sets the turn.
  passAndTakeBack();
  EXPECT_EQ(Stones(), 1);
  Place(4, 4);
  EXPECT_EQ(Stones(), 2);

  Begin({.board_size = 19});  // another choice on the main page
  EXPECT_EQ(ctrl->Room()->Game().rule().boardSize(), 19);
}

TEST_F(AiGame, FailedAnswersAreAskedForAgainWithPauses) {
  Begin({.player_color = 2});
  int asked = gateway->Count(kAsk);
  GetNextMoveResponse error;
  error.set_ret(1);
  double pause = 1;
  // A refusal, an empty message and two points off the board. The pauses before asking again are
  // 1, 2, 4 and 8 seconds.
  for (const auto& bad : {error, GetNextMoveResponse(), Move(31, 0), Move(-1, 2)}) {
    Answer(bad);
    EXPECT_EQ(gateway->Count(kAsk), asked) << "not at once";
    FrameLoop::Inst().TickSeconds(pause + 0.1);
    EXPECT_EQ(gateway->Count(kAsk), ++asked);
    pause *= 2;
  }
  Answer(Move(3, 3));
  EXPECT_EQ(Stones(), 1);
  // Longer than the longest pause of 30 seconds, so a repeat left over would show up.
  FrameLoop::Inst().TickSeconds(60);
  EXPECT_EQ(gateway->Count(kAsk), asked);
}

TEST_F(AiGame, ALateSecondAnswerIsNotTheNextMove) {
  Begin({.player_color = 2});
  // Carries the round of the first question. When it is delivered, two more stones lie on the
  // board, which is beyond the one round of slack in Belongs.
  const GetNextMoveResponse late = Move(6, 6);
  gateway->TimeOut(ConstCfg::AI_SVR, kAsk);
  FrameLoop::Inst().TickSeconds(1.1);
  Answer(Move(3, 3));
  Place(2, 2, 2);
  FrameLoop::Inst().TickSeconds(2.1);
  Answer(late);
  EXPECT_EQ(Stones(), 2);
  EXPECT_TRUE(ctrl->IsWaittingAI());
  Answer(Move(4, 4));
  EXPECT_EQ(Stones(), 3);
}

TEST_F(AiGame, AnAnswerToAFinishedGameIsLost) {
  // A wished colour keeps the user white after VC_CONTINIU; with type 0 it would be drawn again
  // and the answer below might meet no question.
  Begin({.type = 2, .player_color = 2});
  const GetNextMoveResponse reply = Move(3, 3);
  Msgs::Inst().Fire(AIGameMsgID::VC_SURRENDER);
  EXPECT_EQ(ended.winnerColor, 1);
  EXPECT_EQ(ended.reason, KOBAChess::EER_OPP_RESIGN);
  EXPECT_EQ(ended.leftPlayer->uid(), kMe);
  Answer(reply);
  EXPECT_EQ(Stones(), 0);

  Msgs::Inst().Fire(AIGameMsgID::VC_CONTINIU);
  Answer(Move(3, 3));
  Place(2, 2, 2);
  Msgs::Inst().Fire(AIGameMsgID::VC_DRAW);
  AnswerTip(true);
  EXPECT_EQ(ended.winnerColor, 0);
  const int asked = gateway->Count(kAsk);
  // Outlasts the two seconds started by the Place above; ending the game must have cancelled that
  // question.
  FrameLoop::Inst().TickSeconds(5);
  EXPECT_EQ(gateway->Count(kAsk), asked) << "the call that was on its way";
  // A new connection repeats a question only while one is open.
  Msgs::Inst().Fire(eEventType::OnFGWChannelConnected);
  EXPECT_EQ(gateway->Count(kAsk), asked);
}

}  // namespace
