/*
 * Feeds the session with messages as the server would send them and checks the board, the clocks,
 * events, tips and requests that follow. Rule, Start and Environment build valid messages, which a
 * test then changes in the one point it is about. PlayLive starts a game and sends its moves with
 * rising state numbers, so after kCapture the number is 3. Position puts the game's state into one
 * string, by which a played game and a rebuilt one are compared. The tests let time pass by
 * ticking FrameLoop, while `gateway` records what was sent and lets requests go unanswered.
 */
#include "engine/literals.h"
#include "game/messages/game_clocks.pb.h"
#include "game/messages/game_rematch.pb.h"
#include "game/messages/game_result.pb.h"
#include "game/messages/game_takeback.pb.h"
#include "game/messages/kobachess.pb.h"
#include "game/session/game_result_data.h"
#include "game/session/player_mgr.h"
#include "game/test_session.h"
#include "net/messages/error.pb.h"
#include "state/game_svr_mgr.h"

using namespace proto::game;

namespace {

using ServerRule = proto::game::GameRule;

// For a pass y means nothing and is not sent.
struct Step {
  int color, x, y;  // x -1: a pass
};
using Steps = std::vector<Step>;

// One more than a signed 64-bit integer can hold, so the tests use ids from the upper unsigned
// range.
constexpr quint64 kGame = 1ull << 63;

// The moves of every game here: black takes a stone at 0,0 with the last one.
const Steps kCapture = {{1, 1, 0}, {2, 0, 0}, {1, 0, 1}};

ServerRule Rule(int size = 9, int handicap = 0) {
  ServerRule rule;
  rule.set_boardsize(size);
  rule.set_playing_type(1);
  rule.set_handicap(handicap);
  rule.set_komi(375);
  rule.set_chess_rule(1);
  rule.set_black_uid(1);
  rule.set_jushi_time(600);
  rule.set_dumiao_time(30);
  rule.set_dumiao_num(3);
  rule.set_allow_retract(true);
  rule.set_max_retract_num(5);
  rule.set_offline_timeout_time(120);
  return rule;
}

// The uid doubles as the colour: player 1, the user, has black and player 2 white. Play relies on
// this when it uses a step's colour as a uid.
template <class M>
void AddPlayers(M* message) {
  for (const int uid : {1, 2}) {
    GameUserInfo* user = message->add_game_users();
    user->set_uid(uid);
    user->set_stone_color(uid);
  }
}

StartSetPieceNotify Start(const ServerRule& rule = Rule()) {
  StartSetPieceNotify notify;
  // Has to be set even though it is 0, because an absent result does not count as success.
  notify.set_result(0);
  *notify.mutable_rule() = rule;
  notify.set_chess_id(kGame);
  notify.set_server_type(31000);
  notify.set_room_id(7);
  AddPlayers(&notify);
  return notify;
}

// The game as the server would describe it after these steps. State 3 is a game in progress; other
// tests pass 2 and 4.
FetchGameEnvResponse Environment(const Steps& steps, const ServerRule& rule = Rule(), int state = 3) {
  FetchGameEnvResponse env;
  env.set_result(0);
  *env.mutable_game_rule() = rule;
  AddPlayers(&env);
  for (const Step& step : steps) {
    StoneMove* move = env.add_stone_moves();
    move->set_flag(step.x < 0 ? E_PASS : E_NOMAL_MOVE);
    move->set_color(static_cast<proto::game::StoneColor>(step.color));
    // A pass carries no point.
    if (step.x < 0) continue;
    move->set_x(step.x);
    move->set_y(step.y);
  }
  // One number per step, the same as PlayLive counts, so that both ways lead to the same Position.
  env.mutable_check_syn()->set_syn_seq_id(static_cast<int>(steps.size()));
  env.set_game_state(state);
  return env;
}

// Fills in every field, since a clock that has only some of them is not taken over.
void SetClock(GameCountdownNotify* clock, qint64 uid, int main, int period = 30) {
  clock->set_uid(uid);
  clock->set_remaining_jushi_time(main);
  clock->set_remaining_dumiao_time(period);
  clock->set_remaining_dumiao_num(3);
  clock->set_remaining_offline_time(120);
}

// The board, the side to move and the number of the state, in one line to compare.
std::string Position() {
  ChessData& record = OurRoom().GetChessData();
  const QString state =
      u" to move %1, after %2 moves and %3 passes, seq %4"_s.arg(static_cast<int>(record.currStone()))
          .arg(OurRoom().GetMainTotalRound())
          .arg(record.boardData().getCurrentRound())
          .arg(OurClocks().GetCheckSyn().Seq);
  return (record.boardData().GetCurBoardCellData() + state).toStdString();
}

class GameSession : public SessionTest {
 protected:
  // A stone names its player by colour, a pass by the uid in its countdown. Either carries the
  // number that the game has after it.
  void Play(const Step& step, int seq) {
    if (step.x < 0) {
      SkipSetPieceNotify notify;
      notify.mutable_countdown()->set_uid(step.color);
      notify.mutable_check_syn()->set_syn_seq_id(seq);
      return FromGame(GC_SKIP_SET_PIECE_NOTIFY, notify);
    }
    SetPieceNotify notify;
    notify.set_x(step.x);
    notify.set_y(step.y);
    notify.set_color(static_cast<proto::game::StoneColor>(step.color));
    SetClock(notify.mutable_countdown(), step.color, 500);
    notify.mutable_check_syn()->set_syn_seq_id(seq);
    FromGame(GC_SET_PIECE_NOTIFY, notify);
  }
  // The first step gets number 1; without steps this is just the start of a game.
  void PlayLive(const Steps& steps, const ServerRule& rule = Rule()) {
    FromGame(GC_START_SET_PIECE_NOTIFY, Start(rule));
    int seq = 0;
    for (const Step& step : steps) Play(step, ++seq);
  }
};

TEST_F(GameSession, AStartBuildsTheRoomAndOpensTheScreen) {
  Heard heard({"NOTFIY_GAME_START", "CloseXuZhan"});
  // A leftover of an earlier game, which the start has to clear.
  GameResultData::Inst().PlayerGameResult.GoldChanged = 50;
  ServerRule rule = Rule();
  rule.set_playing_type(3);
  FromGame(GC_START_SET_PIECE_NOTIFY, Start(rule));
  EXPECT_EQ(heard.Take(), QStringList({"NOTFIY_GAME_START", "CloseXuZhan"}));
  EXPECT_TRUE(UIManager::Inst().GetExistUIView(UIType::UIGamingNormal));
  EXPECT_EQ(GameSvrMgr::Inst().Chess_id, kGame);
  // The rule sent allows 5 take-backs, yet the room of this match grants 3.
  EXPECT_EQ(OurRoom().Game().rule().allowRetractCount(), 3);
  EXPECT_EQ(OurRoom().Game().rule().GameType(), GameType::GT_MATCH);
  EXPECT_EQ(OurClocks().GetGameState(), RoomGameStatus::RGS_PLAY);
  EXPECT_EQ(OurClocks().GetCurLeftTime(2), 600);
  EXPECT_EQ(GameResultData::Inst().PlayerGameResult.GoldChanged, 0) << "of the game before";
}

TEST_F(GameSession, OnlyAGameWhosePlaceIsKnownOpens) {
  // The unknown server, 0, comes first, while no game screen is open yet.
  for (const int server : {0, 31000}) {
    GameSvrMgr::Inst().SetGameInfo(server, 1, 7);
    FromGame(GC_FETCH_GAME_ENV_REQUEST, Environment(kCapture));
    EXPECT_EQ(UIManager::Inst().GetExistUIView(UIType::UIGamingNormal) != nullptr, server != 0);
  }
}

TEST_F(GameSession, OpenColoursKeepThePlayersOwn) {
  // -1 is nobody's uid and 0 leaves the field out; both keep the colours from AddPlayers. Only 2,
  // a real player, swaps them.
  for (const int black : {-1, 0, 2}) {
    ServerRule rule = Rule();
    black ? rule.set_black_uid(black) : rule.clear_black_uid();
    FromGame(GC_START_SET_PIECE_NOTIFY, Start(rule));
    EXPECT_EQ(PlayerMgr::Inst().BlackUserInfo()->uid(), black == 2 ? 2 : 1);
    EXPECT_EQ(PlayerMgr::Inst().WhiteUserInfo()->uid(), black == 2 ? 1 : 2);
  }
}

TEST_F(GameSession, ARefusedStartTellsWhereTheOtherGameRuns) {
  // `server` without a value and uid 0 leave their field out of the message. That matters for
  // 10104: a server type sent as 0 brings a tip, an absent one brings none.
  struct Case {
    int result;
    std::optional<int> server;
    qint64 uid;
    const char* tip;
  };
  for (const Case& c :
       {Case{107003, 10000, kMe, "您在PC端游戏中，请先将其退出后再来登录"}, Case{107003, 10000, 9, ""},
        Case{10104, 0, kMe, "匹配时遇到异常"}, Case{10104, std::nullopt, kMe, ""},
        Case{5, std::nullopt, 0, " 开始对局失败！错误: 5"}}) {
    StartSetPieceNotify notify;
    notify.set_result(c.result);
    // mutable_game_lock creates the part it returns, so it is called only if a field is wanted.
    if (c.server) notify.mutable_game_lock()->set_server_type(*c.server);
    if (c.uid) notify.mutable_game_lock()->set_uid(c.uid);
    FromGame(GC_START_SET_PIECE_NOTIFY, notify);
    EXPECT_EQ(LastTip(), c.tip);
    // Otherwise the next case would read this tip where it expects none.
    UIManager::Inst().HideAllCommonTip();
  }
}

TEST_F(GameSession, ARebuiltGameEqualsTheOneThatWasPlayed) {
  Steps passInside = kCapture;
  // Gives black 1,0, white's pass, black 5,5, white 0,0, black 0,1. The extra black stone makes it
  // white's turn again, so the rest still fits.
  passInside.insert(passInside.begin() + 1, {Step{2, -1, 0}, Step{1, 5, 5}});
  Steps ownPass = kCapture, bothPass = kCapture;
  ownPass.push_back({2, 4, 4});
  ownPass.push_back({1, -1, 0});
  bothPass.push_back({2, -1, 0});
  bothPass.push_back({1, -1, 0});
  Steps opponentsPass = kCapture;
  opponentsPass.push_back({2, -1, 0});
  const Steps handicap = {{2, 4, 4}, {1, 1, 1}};

  for (const Steps& steps : {kCapture, passInside, ownPass, opponentsPass, bothPass, handicap}) {
    // Only the handicap game begins with white, so the first colour picks it out.
    const ServerRule rule = Rule(9, steps.front().color == 2 ? 2 : 0);
    PlayLive(steps, rule);
    const std::string played = Position();
    for (const bool reconnect : {false, true}) {
      // An empty game in between makes sure that an equal position comes from the environment and
      // is not left over.
      FromGame(GC_START_SET_PIECE_NOTIFY, Start());
      if (reconnect) {
        ReconnectGameResponse reply;
        reply.set_result(0);
        *reply.mutable_game_env() = Environment(steps, rule);
        FromGame(GC_RECONNECT_GAME_REQUEST, reply);
      } else {
        FromGame(GC_FETCH_GAME_ENV_REQUEST, Environment(steps, rule));
      }
      EXPECT_EQ(Position(), played);
      EXPECT_EQ(OurClocks().GetGameState(), RoomGameStatus::RGS_PLAY);
    }
    // The next take-back has the same effect too.
    OurRoom().OnRetractConfirm(kMe, true);
    const std::string rebuilt = Position();
    PlayLive(steps, rule);
    OurRoom().OnRetractConfirm(kMe, true);
    EXPECT_EQ(Position(), rebuilt);
  }
}

TEST_F(GameSession, TheEnvironmentsStateDecidesHowItGoesOn) {
  Heard heard({"OnEnableGameTimer", "OnDisableGameTimer", "NOTFIY_GAME_END_RESULT",
               "GC_OPPONENT_OFFLINE_NOTIFY_OFFLINE", "OnGameSvrConnected"});
  // State 2 without a result neither goes on nor ends: no event is fired and no timer runs.
  FromGame(GC_FETCH_GAME_ENV_REQUEST, Environment(kCapture, Rule(), 2));
  EXPECT_TRUE(heard.Take().isEmpty());
  EXPECT_FALSE(OurClocks().IsTimerActiver());

  // State 4 goes on like a running game, but also asks whether the service is ready again.
  auto env = Environment(kCapture, Rule(), 4);
  env.mutable_game_users(1)->set_is_offline(true);
  FromGame(GC_FETCH_GAME_ENV_REQUEST, env);
  EXPECT_EQ(OurClocks().GetGameState(), RoomGameStatus::RGS_PLAY);
  EXPECT_EQ(gateway->Count(GC_GAME_RECOVER_READY), 1);
  EXPECT_EQ(heard.Take(), QStringList({"OnGameSvrConnected", "OnEnableGameTimer"}));
  // The offline notice is not fired with the environment itself; it comes within the next 0.4
  // seconds of ticks.
  FrameLoop::Inst().TickSeconds(0.4);
  EXPECT_EQ(heard.Take(), QStringList({"GC_OPPONENT_OFFLINE_NOTIFY_OFFLINE 2"}));
  EXPECT_TRUE(OurClocks().HasPlayerOffline());

  env = Environment(kCapture, Rule(), 2);
  // The end time is what sets this apart from the silent first case, which had state 2 as well.
  env.mutable_game_result()->set_game_end_time(1);
  env.mutable_game_result()->set_winner(1);
  env.mutable_game_result()->set_points(250);
  env.mutable_game_result()->set_reason(1);
  FromGame(GC_FETCH_GAME_ENV_REQUEST, env);
  EXPECT_EQ(heard.Take(), QStringList({"OnDisableGameTimer"}));
  EXPECT_EQ(LastTip(), "重连成功，对局结束");
  // The result is announced only once the tip has been confirmed.
  AnswerTip(true);
  EXPECT_EQ(heard.Take(), QStringList({"NOTFIY_GAME_END_RESULT 1 250 1 "}));
}

TEST_F(GameSession, ABrokenEnvironmentLeavesTheGameAndIsAskedForAgain) {
  PlayLive(kCapture);
  const std::string before = Position();
  std::vector<FetchGameEnvResponse> broken(7, Environment({{1, 1, 0}, {2, 2, 0}}));
  // 9 would show up in Position if a refused environment left even its number behind.
  for (auto& env : broken) env.mutable_check_syn()->set_syn_seq_id(9);
  broken[0].mutable_stone_moves(1)->set_x(31);
  broken[1].mutable_stone_moves(1)->set_y(-1);
  broken[2].mutable_stone_moves(1)->set_x(1);  // occupied
  broken[3].mutable_game_rule()->set_boardsize(0);
  broken[4].mutable_game_rule()->set_boardsize(300);
  broken[5].mutable_game_users(0)->clear_stone_color();  // nobody has black
  broken[6].mutable_game_rule()->clear_black_uid();
  for (const auto& env : broken) {
    FromGame(GC_FETCH_GAME_ENV_REQUEST, env);
    EXPECT_EQ(Position(), before);
    EXPECT_EQ(PlayerMgr::Inst().BlackUserInfo()->uid(), 1);
    gateway->sent.clear();
    HeartBeatResponse beat;
    // The numbers agree, so the request can only come from the failed rebuild, which is remembered
    // until this heartbeat.
    beat.mutable_check_syn()->set_syn_seq_id(3);  // as known here
    FromGame(GC_HEART_BEAT_REQUEST, beat);
    EXPECT_EQ(gateway->Ids(), std::vector<int>{GC_FETCH_GAME_ENV_REQUEST});
  }
}

TEST_F(GameSession, EveryDisagreementAsksForTheWholeGameOnce) {
  PlayLive(kCapture);
  // Counts the fetches that a single message causes; what was sent before it is dropped.
  const auto asked = [this](int id, const google::protobuf::MessageLite& message) {
    gateway->sent.clear();
    FromGame(id, message);
    return gateway->Count(GC_FETCH_GAME_ENV_REQUEST);
  };
  HeartBeatResponse beat;
  EXPECT_EQ(asked(GC_HEART_BEAT_REQUEST, beat), 0) << "without a number it says nothing";
  beat.mutable_check_syn()->set_syn_seq_id(3);
  EXPECT_EQ(asked(GC_HEART_BEAT_REQUEST, beat), 0);
  beat.mutable_check_syn()->set_syn_seq_id(4);
  EXPECT_EQ(asked(GC_HEART_BEAT_REQUEST, beat), 1);

  SetPieceResponse move;
  EXPECT_EQ(asked(GC_SET_PIECE_REQUEST, move), 1) << "an absent result is no success";
  move.set_result(0);
  EXPECT_EQ(asked(GC_SET_PIECE_REQUEST, move), 0);

  const std::string before = Position();
  gateway->sent.clear();
  // A point beyond the board, a negative one, an occupied one and a stone without colour.
  for (const Step& hostile : {Step{2, 31, 0}, Step{2, -5, 0}, Step{2, 1, 0}, Step{3, 4, 4}}) {
    SetPieceNotify notify;
    notify.set_x(hostile.x);
    notify.set_y(hostile.y);
    // 3 only marks the last case in the list; it is sent as colour 0.
    notify.set_color(static_cast<proto::game::StoneColor>(hostile.color == 3 ? 0 : hostile.color));
    // 4 is the number due next, so only the stone can be at fault.
    notify.mutable_check_syn()->set_syn_seq_id(4);
    FromGame(GC_SET_PIECE_NOTIFY, notify);
    EXPECT_EQ(Position(), before);
  }
  SkipSetPieceNotify pass;
  pass.mutable_countdown()->set_uid(1);  // it is white's turn
  pass.mutable_check_syn()->set_syn_seq_id(4);
  FromGame(GC_SKIP_SET_PIECE_NOTIFY, pass);
  EXPECT_EQ(Position(), before);
  // Four stones and one pass ask once each, 4 + 1 = 5.
  EXPECT_EQ(gateway->Count(GC_FETCH_GAME_ENV_REQUEST), 5);
}

TEST_F(GameSession, LoggingOutEndsTheHeartbeats) {
  PlayLive(kCapture);
  Session::Inst().LogOut();
  gateway->sent.clear();
  // 600 ticks are ten seconds, at 60 ticks a second.
  FrameLoop::Inst().Tick(600);
  EXPECT_EQ(gateway->Count(GC_HEART_BEAT_REQUEST), 0);
  EXPECT_TRUE(PlayerMgr::Inst().game_users.empty());
}

// Every request that nobody answers, and what follows. None leaves the clocks standing.
TEST_F(GameSession, UnansweredRequests) {
  PlayLive(kCapture);
  struct Case {
    int id;
    QStringList events;
  };
  const QString on = "OnEnableGameTimer";
  const Case cases[] = {
      {GC_READY_REQUEST, {}},
      {GC_FETCH_GAME_COUNTDOWN_REQUEST, {}},
      {GC_HEART_BEAT_REQUEST, {}},
      {GC_FORCE_CALCULATE_REQUEST, {on}},
      {GC_AI_JUDGE_REQUEST, {on, "eGC_AI_JUDGE_REQUEST"}},
      {GC_AI_JUDGE_DEBUG_REQUEST, {}},
      {GC_JUDGMENT_FORMS_REQUEST, {}},
      {GC_CONTINUE_GAME_REQUEST, {"GC_CONTINUE_GAME_REQUEST"}},
      {GC_CONTINUE_GAME_ANSWER_REQUEST, {"CloseXuZhan"}},
      {GC_CONTINUE_GAME_CANCEL, {}},
      {GC_RECONNECT_GAME_REQUEST, {}},
      {GC_GAME_RECOVER_READY, {"On_GameSvr_Recover_Ready"}},
      {GC_FETCH_GAME_ENV_REQUEST, {}},
  };
  QStringList keys{on, "OnDisableGameTimer", "eGC_AI_JUDGE_REQUEST", "CloseXuZhan",
                   "On_GameSvr_Recover_Ready"};
  // Listening under each request's own name as well catches an event that a case does not expect.
  for (const Case& c : cases)
    keys += QString::fromStdString(GoGameMessageID_Name(static_cast<GoGameMessageID>(c.id)));
  Heard heard(keys);
  const std::string before = Position();
  for (const Case& c : cases) {
    SCOPED_TRACE(c.id);
    gateway->sent.clear();
    gateway->TimeOut(ConstCfg::GAME_SVR, c.id);
    EXPECT_EQ(heard.Take(), c.events);
    EXPECT_EQ(LastTip(), "");
    EXPECT_TRUE(gateway->sent.empty());
  }
  EXPECT_EQ(Position(), before);
}

// After silence the game is looked at before anything is said or done again.
TEST_F(GameSession, WhatNobodyAnsweredIsDoneAgainWhereTheGameLacksIt) {
  GameSvrCommand& command = GameSvrCommand::Inst();
  // The id marks the environment as that of the game being played.
  const auto gameAfter = [](const Steps& steps) {
    FetchGameEnvResponse env = Environment(steps);
    env.set_chess_id(kGame);
    return env;
  };
  Steps moved = kCapture;
  moved.push_back({2, 4, 4});
  const struct {
    int id;
    std::function<void()> ask;
  } cases[] = {
      {GC_SET_PIECE_REQUEST, [&] { command.GameSetPieceRequest(4, 4, 2); }},
      {GC_SKIP_SET_PIECE_REQUEST, [&] { command.GameSkipSetPieceRequest(); }},
      {GC_UNDO_SET_PIECE_REQ_REQUEST, [&] { command.GameUndoSetPieceRequest(); }},
      {GC_CALCULATE_REQUEST, [&] { command.CalculateRequest(); }},
      {GC_DRAW_REQUEST, [&] { command.DrawRequest(); }},
      {GC_UNDO_SET_PIECE_ANSWER_REQUEST, [&] { command.UndoSetPieceAnswerRequest(true); }},
      {GC_DRAW_ANSWER_REQUEST, [&] { command.AnswerDrawRequset(false); }},
      {GC_GIVE_UP_REQUEST, [&] { command.Resign(); }},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.id);
    PlayLive(kCapture);
    gateway->sent.clear();
    c.ask();
    AnswerNothing(c.id);
    // Silence does not repeat the request at once; the game is fetched first.
    EXPECT_EQ(gateway->Ids(), std::vector<int>({c.id, GC_FETCH_GAME_ENV_REQUEST}));
    // The first environment shows the game unchanged, so the request goes out a second time. The
    // same environment again must not send a third, since the second is still open.
    FromGame(GC_FETCH_GAME_ENV_REQUEST, gameAfter(kCapture));
    FromGame(GC_FETCH_GAME_ENV_REQUEST, gameAfter(kCapture));
    EXPECT_EQ(gateway->Count(c.id), 2);
    EXPECT_TRUE(GameRequests::Inst().IsOpen(c.id));

    AnswerNothing(c.id);
    FromGame(GC_FETCH_GAME_ENV_REQUEST, gameAfter(moved));
    // Here the game has moved on by a stone, which makes the old request pointless. Only resigning
    // is wanted in any position, hence 3.
    EXPECT_EQ(gateway->Count(c.id), c.id == GC_GIVE_UP_REQUEST ? 3 : 2);

    // After the end even silence opens nothing again and brings no tip.
    SetGameEndNotify end;
    end.set_result(0);
    FromGame(GC_SET_GAME_END_NOTIFY, end);
    AnswerNothing(c.id);
    EXPECT_FALSE(GameRequests::Inst().IsOpen(c.id));
    EXPECT_EQ(LastTip(), "");
  }
}

TEST_F(GameSession, OnlyWhatThePlayerWantedLastIsDoneAgain) {
  GameSvrCommand& command = GameSvrCommand::Inst();
  const auto comesBack = [&] {
    FetchGameEnvResponse env = Environment(kCapture);
    env.set_chess_id(kGame);
    gateway->sent.clear();
    FromGame(GC_FETCH_GAME_ENV_REQUEST, env);
  };
  PlayLive(kCapture);
  // Three wishes go unanswered one after another; the game that comes back revives only the last.
  command.DrawRequest();
  AnswerNothing(GC_DRAW_REQUEST);
  command.GameSkipSetPieceRequest();
  AnswerNothing(GC_SKIP_SET_PIECE_REQUEST);
  command.GameSetPieceRequest(4, 4, 2);
  AnswerNothing(GC_SET_PIECE_REQUEST);
  comesBack();
  EXPECT_EQ(gateway->Ids(), std::vector<int>{GC_SET_PIECE_REQUEST}) << "he has put a stone after all";

  PlayLive(kCapture);
  Heard heard({"GC_DRAW_REQUEST"});
  command.DrawRequest();
  command.GameSetPieceRequest(4, 4, 2);
  // The draw request is still open although a stone was tried after it, so its reply has to be
  // heard.
  DrawResponse taken;
  taken.set_result(0);
  Answer(GC_DRAW_REQUEST, taken);
  EXPECT_EQ(heard.Take().size(), 1) << "he must know why the server won't take his stone";

  // A yes belongs to its question, not to the next one.
  PlayLive(kCapture);
  // For both questions a yes stays unanswered, the question is asked anew, and the environment
  // that follows must not send the old yes.
  for (const auto& [question, answer] :
       {std::pair(GC_UNDO_SET_PIECE_REQ_NOTIFY, GC_UNDO_SET_PIECE_ANSWER_REQUEST),
        {GC_DRAW_CONFIRM_NOTIFY, GC_DRAW_ANSWER_REQUEST}}) {
    answer == GC_DRAW_ANSWER_REQUEST ? command.AnswerDrawRequset(true)
                                     : command.UndoSetPieceAnswerRequest(true);
    AnswerNothing(answer);
    // OnTakeBackAsked takes no message, so an empty draw question serves for both.
    FromGame(question, DrawConfirmNotify());
    comesBack();
    EXPECT_EQ(gateway->Count(answer), 0) << answer;
  }
}

TEST_F(GameSession, AnAnswerThatComesAfterTheMatterIsSettledSaysNothing) {
  PlayLive(kCapture);
  Heard heard({"GC_DRAW_REQUEST", "OnDisableGameTimer"});
  DrawResponse taken;
  taken.set_result(0);
  GameSvrCommand::Inst().DrawRequest();
  DrawAnswerRequest no;
  no.set_accept(false);
  // The opponent's no arrives before the reply to the request and settles it, so the late reply
  // fires nothing.
  FromGame(GC_DRAW_ANSWER_NOTIFY, no);
  Answer(GC_DRAW_REQUEST, taken);
  EXPECT_TRUE(heard.Take().isEmpty());
  // The same reply to a request still open fires both events, which shows that the silence above
  // came from settling.
  GameSvrCommand::Inst().DrawRequest();
  Answer(GC_DRAW_REQUEST, taken);
  EXPECT_EQ(heard.Take().size(), 2);

  // A game as it was before the last move.
  GameSvrCommand::Inst().FetchGameEnvRequset();
  // The fourth move arrives while the environment is under way. The answer knows only three, so it
  // is not taken over and is asked for again, which makes two fetches.
  Play({2, 4, 4}, 4);
  FetchGameEnvResponse old = Environment(kCapture);
  old.set_chess_id(kGame);
  const std::string now = Position();
  Answer(GC_FETCH_GAME_ENV_REQUEST, old);
  EXPECT_EQ(Position(), now);
  EXPECT_EQ(gateway->Count(GC_FETCH_GAME_ENV_REQUEST), 2);
}

TEST_F(GameSession, AResultIsToldOnceAndNotDuringTheNextGame) {
  PlayLive(kCapture);
  FetchGameEnvResponse over = Environment(kCapture, Rule(), 2);
  over.set_chess_id(kGame);
  over.mutable_game_result()->set_game_end_time(1);
  FromGame(GC_FETCH_GAME_ENV_REQUEST, over);
  EXPECT_EQ(LastTip(), "重连成功，对局结束");
  StartSetPieceNotify next = Start();
  next.set_chess_id(kGame + 1);
  // The start of another game removes the tip about the last one.
  FromGame(GC_START_SET_PIECE_NOTIFY, next);
  EXPECT_EQ(LastTip(), "");

  SetGameResultNotify result;
  result.set_result(0);
  FromGame(GC_SET_GAME_RESULT_NOTIFY, result);
  // The environment now describes the game whose result has just arrived, so it must not tell it
  // again.
  over.set_chess_id(kGame + 1);
  FromGame(GC_FETCH_GAME_ENV_REQUEST, over);
  EXPECT_EQ(LastTip(), "");
}

TEST_F(GameSession, TheStartOfAGameClosesPopups) {
  UIManager::Inst().RegisterView(UIType::UIShop, [] {
    auto* shop = new UIBase;
    // The start closes the view because of this canvas type.
    shop->canvasType = CanvasType::CanvasGameLogicPopup;
    return shop;
  });
  UIManager::Inst().ShowUI(UIType::UIShop);
  PlayLive({});
  EXPECT_FALSE(UIManager::Inst().GetExistUIView(UIType::UIShop));
}

TEST_F(GameSession, ALostYesIsGivenAgainWhileItsQuestionMayBeOpen) {
  Heard heard({"CloseXuZhan"});
  const auto yes = [] { GameSvrCommand::Inst().OnXuZhanInvitedRequest(true); };
  constexpr int kId = GC_CONTINUE_GAME_ANSWER_REQUEST;
  yes();
  // Silence shortly after the answer sends the same yes again without closing anything.
  AnswerNothing(kId);
  EXPECT_EQ(gateway->Count(kId), 2);
  EXPECT_TRUE(gateway->Last<ContinueGameAnswerRequest>(kId).accept());
  EXPECT_TRUE(heard.Take().isEmpty());
  ContinueGameAnswerResponse refused;
  // A refusal closes the question but shows no network tip, since an answer did come.
  refused.set_result(1);
  Answer(kId, refused);
  EXPECT_EQ(heard.Take().size(), 1);
  EXPECT_EQ(LastTip(), "") << "the opponent has changed his mind, and the network works";

  yes();
  // After 31 seconds the yes is no longer repeated: the count goes from 2 to 3 by the new answer
  // alone, the tip appears and the question closes.
  FrameLoop::Inst().TickSeconds(31);
  AnswerNothing(kId);
  EXPECT_EQ(gateway->Count(kId), 3);
  EXPECT_EQ(LastTip(), "网络连接超时，请稍后再试。");
  EXPECT_EQ(heard.Take().size(), 1);

  UIManager::Inst().HideAllCommonTip();
  yes();
  // The start settles the answer, so the same silence now brings no tip.
  PlayLive({});
  FrameLoop::Inst().TickSeconds(31);
  AnswerNothing(kId);
  EXPECT_EQ(LastTip(), "") << "the game has begun, whatever became of the answer";
}

TEST_F(GameSession, AWithdrawalIsRepeatedUntilItIsHeardOrTheNextRequestStands) {
  GameSvrCommand& command = GameSvrCommand::Inst();
  command.XuZhanRequest();
  command.CancelXuZhanRequest();
  // Unlike a yes, a withdrawal is still repeated after this time.
  FrameLoop::Inst().TickSeconds(31);
  // Each silence sends one more, so the counts checked are 1, 2 and 3, and the last round leaves
  // 4.
  for (int sent = 1; sent < 4; ++sent) {
    EXPECT_EQ(gateway->Count(GC_CONTINUE_GAME_CANCEL), sent);
    AnswerNothing(GC_CONTINUE_GAME_CANCEL);
  }
  // A new request replaces the withdrawal. Repeating it would cancel what the player now wants, so
  // the count stays at 4.
  command.XuZhanRequest();
  AnswerNothing(GC_CONTINUE_GAME_CANCEL);
  EXPECT_EQ(gateway->Count(GC_CONTINUE_GAME_CANCEL), 4);
}

TEST_F(GameSession, AMoveInByoyomiShowsTheFullPeriodAgain) {
  PlayLive({});
  // With the main time at 0, a rest of 3 seconds is shown as the rule's full 30, but a rest of 0
  // stays 0. The number also serves as the column, so the stones fall on different points.
  for (const int reported : {3, 0}) {
    SetPieceNotify notify;
    notify.set_x(reported);
    notify.set_y(5);
    notify.set_color(BLACK);
    SetClock(notify.mutable_countdown(), 1, 0, reported);
    FromGame(GC_SET_PIECE_NOTIFY, notify);
    EXPECT_EQ(OurClocks().GetCurLeftTime(1), reported ? 30 : 0);
  }
  SetPieceNotify notify;
  notify.set_x(8);
  notify.set_y(8);
  notify.set_color(WHITE);
  // The other times are missing, so white keeps the 600 from the start and does not drop to 1.
  notify.mutable_countdown()->set_remaining_jushi_time(1);
  FromGame(GC_SET_PIECE_NOTIFY, notify);
  EXPECT_EQ(OurClocks().GetCurLeftTime(2), 600) << "half a clock is none";
}

TEST_F(GameSession, ATakeBackQuestionRefusesByItself) {
  PlayLive(kCapture);
  Heard heard(
      {"OnDisableGameTimer", "OnEnableGameTimer", "GC_UNDO_SET_PIECE_NOTIFY", "OnRefreshRemoteBoard"});
  FromGame(GC_UNDO_SET_PIECE_REQ_NOTIFY, UndoSetPieceConfirmNotify());
  EXPECT_EQ(heard.Take(), QStringList({"OnDisableGameTimer"}));
  // 9 seconds are within the question's 10, and the 1.5 that follow go past them.
  FrameLoop::Inst().TickSeconds(9);
  EXPECT_EQ(gateway->Count(GC_UNDO_SET_PIECE_ANSWER_REQUEST), 0);
  FrameLoop::Inst().TickSeconds(1.5);
  ASSERT_EQ(gateway->Count(GC_UNDO_SET_PIECE_ANSWER_REQUEST), 1);
  EXPECT_FALSE(gateway->Last<UndoSetPieceAnswerRequest>(GC_UNDO_SET_PIECE_ANSWER_REQUEST).accept());

  UndoSetPieceNotify done;
  done.set_undoer(1);
  done.mutable_check_syn()->set_syn_seq_id(4);
  FromGame(GC_UNDO_SET_PIECE_NOTIFY, done);
  // The order of OnTakeBack: the board is refreshed before the timer starts and the request is
  // reported as done.
  EXPECT_EQ(heard.Take(),
            QStringList({"OnRefreshRemoteBoard", "OnEnableGameTimer", "GC_UNDO_SET_PIECE_NOTIFY"}));
  EXPECT_EQ(OurRoom().GetMainTotalRound(), 1);
  EXPECT_EQ(OurClocks().GetCheckSyn().Seq, 4);
}

TEST_F(GameSession, ACountIsAskedAnsweredAndRejected) {
  PlayLive(kCapture);
  Heard heard({"OnDisableGameTimer", "OnEnableGameTimer", "GC_CALCULATE_REQUEST",
               "GC_CALCULATE_CONFIRM_NOTIFY", "GC_CALCULATE_ANSWER_NOTIFY", "CPT_RESULT"});
  CalculateResponse refused;
  // A refused count has to start the timer again, or the clocks would stand still.
  refused.set_result(proto::error::NEC_HAS_FLY_CUTTER_NOT_TRIGGER);
  FromGame(GC_CALCULATE_REQUEST, refused);
  EXPECT_EQ(heard.Take(), QStringList({"GC_CALCULATE_REQUEST", "OnEnableGameTimer"}));

  CalculateConfirmNotify ask;
  ask.set_result(0);
  // The question about starting a count is put as a tip and fires no confirm event, while
  // CPT_RESULT below goes to the screen as an event.
  ask.set_type(CPT_START);
  FromGame(GC_CALCULATE_CONFIRM_NOTIFY, ask);
  EXPECT_TRUE(LastTip().contains(GameSvrService::GetMuZiTip()));
  AnswerTip(true);
  const auto answer = gateway->Last<CalculateAnswerRequest>(GC_CALCULATE_ANSWER_REQUEST);
  EXPECT_TRUE(answer.accept() && answer.type() == CPT_START);
  EXPECT_EQ(heard.Take(), QStringList({"OnDisableGameTimer"}));

  ask.set_type(CPT_RESULT);
  FromGame(GC_CALCULATE_CONFIRM_NOTIFY, ask);
  CalculateAnswerNotify no;
  no.set_accept(false);
  no.set_type(CPT_RESULT);
  FromGame(GC_CALCULATE_ANSWER_NOTIFY, no);
  EXPECT_EQ(heard.Take(), QStringList({"GC_CALCULATE_CONFIRM_NOTIFY", "CPT_RESULT", "OnEnableGameTimer"}));
}

TEST_F(GameSession, TheResultEndsTheGameWhateverTheListsHold) {
  Heard heard({"NOTFIY_GAME_END_RESULT"});
  PlayLive(kCapture);
  SetGameResultNotify result;
  result.set_result(0);
  result.set_winner(1);
  result.set_points(350);
  result.set_reason(1);
  // 100 goes to the old list and 130 to the new one, which makes the change of 30 expected below.
  for (const int money : {100, 130}) {
    auto* info = money == 100 ? result.add_old_game_infos() : result.add_new_game_infos();
    info->set_uid(1);
    info->set_money(money);
    info->set_grade(20);
  }
  // Records without a counterpart must neither stop the handler nor yield a change.
  result.add_new_game_infos()->set_uid(2);          // without an old record
  result.add_new_extended_user_info()->set_uid(1);  // likewise
  FromGame(GC_SET_GAME_RESULT_NOTIFY, result);
  EXPECT_EQ(heard.Take(), QStringList({"NOTFIY_GAME_END_RESULT 1 350 1 "}));
  EXPECT_EQ(GameResultData::Inst().PlayerGameResult.GoldChanged, 30);
  EXPECT_EQ(UserInfoData::Inst().Self->vespMoney, 130);
  EXPECT_EQ(PlayerMgr::Inst().SelfUserInfo()->grade(), 20);
  EXPECT_FALSE(OurClocks().IsTimerActiver());

  // No players, no points and a game too short to count: the end is still announced.
  SetGameResultNotify bare;
  bare.set_result(0);
  bare.set_reason(KOBAChess::EER_INVALIDGAME_ROUNDNUM_TOO_SMALL);
  FromGame(GC_SET_GAME_RESULT_NOTIFY, bare);
  EXPECT_EQ(heard.Take().size(), 1);
}

TEST_F(GameSession, AnOutageIsAskedAboutOnceASecond) {
  PlayLive(kCapture);
  // Five calls in a row send one request. After 1.1 seconds the second goes out without another
  // call.
  for (int i = 0; i < 5; ++i) GameSvrCommand::Inst().RecoverReadyRequest();
  EXPECT_EQ(gateway->Count(GC_GAME_RECOVER_READY), 1);
  FrameLoop::Inst().TickSeconds(1.1);
  EXPECT_EQ(gateway->Count(GC_GAME_RECOVER_READY), 2);
}

TEST_F(GameSession, PresenceAndClocksOfStrangersCountAsWhites) {
  PlayLive({});
  GameCountdownNotify clock;
  // 99 is neither player, so its 77 seconds go to white.
  SetClock(&clock, 99, 77);
  FromGame(GC_GAME_COUNTDOWN_NOTIFY, clock);
  EXPECT_EQ(OurClocks().GetCurLeftTime(2), 77);
  OpponentOfflineNotify offline;
  offline.set_offline_uid(2);
  offline.set_countdown_time(50);
  FromGame(GC_OPPONENT_OFFLINE_NOTIFY, offline);
  EXPECT_EQ(OurClocks().GetCurOfflineTime(2), 50);
  // The offline countdown of 50 leaves the playing time at 77.
  EXPECT_EQ(OurClocks().GetCurLeftTime(2), 77);
}

// The clocks of a whole hour, by ticks that come in bursts as after a stall.
TEST_F(GameSession, AnHourOnTheClock) {
  ServerRule rule = Rule();
  rule.set_jushi_time(3000);
  rule.set_dumiao_time(1000);
  PlayLive({}, rule);
  // The room is registered with the timer manager, so that ticks reach its clocks.
  GameTimerManager::Inst().AddRoom("game", &OurRoom());
  // An hour is 3600 * 60 = 216000 ticks. The bursts run 1, 2, 4, 3 and start over, ten ticks a
  // round, so the hour ends exactly.
  for (int done = 0; done < 3600 * 60;) {
    const int burst = std::min(3600 * 60 - done, 1 + done % 5);
    FrameLoop::Inst().Tick(burst);
    done += burst;
  }
  // 3600 - 3000 = 600 seconds fall into the period, and 1000 - 600 = 400 remain. White, who never
  // had the turn, still has all 3000.
  EXPECT_NEAR(OurClocks().GetCurLeftTime(1), 400, 1) << "the main time is used up, and 600 s of the period";
  EXPECT_EQ(OurClocks().GetCurLeftTime(2), 3000);
}

TEST_F(GameSession, ALostRoomIsToldOnce) {
  FromGame(GC_START_SET_PIECE_NOTIFY, Start(Rule()));
  GameRoomOpErrorCode refusal;
  refusal.set_error_code(proto::error::NEC_ROOM_NOT_EXIST);
  for (int i = 0; i < 2; ++i) FromGame(GS_OP_ERROR, refusal);
  EXPECT_EQ(OurClocks().GetGameState(), RoomGameStatus::RGS_READY);
  EXPECT_EQ(LastTip(), "房间不存在了");
  // Closing one tip leaves none, so the second refusal did not put another behind it.
  AnswerTip(true);
  EXPECT_EQ(LastTip(), "");
}

}  // namespace
