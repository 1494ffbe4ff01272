// Whole games between two players who speak the protocol over real sockets. Each keeps his board as the
// client does, from the notices alone.
#include <gtest/gtest.h>

#include <QFile>
#include <QRandomGenerator>
#include <QTemporaryDir>

#include <signal.h>

#include "board/rooms/play_room.h"
#include "engine/literals.h"
#include "game/messages/ai_svr.pb.h"
#include "game/messages/game_result.pb.h"
#include "net/messages/error.pb.h"
#include "service/analysis/test_lost_group.h"
#include "service/game/estimates.h"
#include "service/game/game_server.h"
#include "service/game/house_player.h"
#include "service/problems_versus/battle_server.h"
#include "service/records/record_store.h"
#include "service/test_player.h"

using namespace proto::game;
using namespace proto::error;
using namespace KOBAChess;
using PlayerInfo = std::shared_ptr<GameUserInfo>;

namespace {

// Numbers of two servers: requests and notices within a game go through kGame, while searches,
// invitations and the entering of a room go through kManager.
constexpr int kGame = ConstCfg::GAME_SVR, kManager = ConstCfg::GAME_SVR_MGR;
constexpr int kSmallField = 16369;  // 9 lines, one minute, three periods of 20 seconds

// A player as the tests see him. A request changes nothing on his own board. That follows only
// with the notice, which also brings the sequence number that his next request must carry. Start
// has to come first, since room is null until then, and it comes again for a rematch.
class Gamer : public TestPlayer {
 public:
  using TestPlayer::TestPlayer;

  template <class Notice>
  Notice Hear(int id) {
    return Next<Notice>(kGame, id);
  }
  template <class Request>
  int Tell(int id, Request request) {
    // The answer is read as the same small message whatever was asked, so one helper serves all
    // requests whose result is a bare number. An answer without a result becomes -1, which can't
    // be taken for the 0 of success.
    const auto answer =
        Ask<GameSvrRoomMsgResponse>(kGame, id, request);  // every answer begins with its result
    return answer.has_result() ? answer.result() : -1;
  }
  // For requests in which the test has no field to fill. GiveUpRequest serves as the empty body,
  // and only the id says what is meant.
  int Tell(int id) { return Tell(id, GiveUpRequest()); }

  void Start() {
    start = Hear<StartSetPieceNotify>(GC_START_SET_PIECE_NOTIFY);
    // An ASSERT leaves just this function, not the test that called it. After a failure here the
    // room is not replaced, so whatever the test does next works on the old one or on none.
    ASSERT_TRUE(start.has_result() && start.result() == 0);
    ASSERT_EQ(start.game_users_size(), 2);
    ::GameRule rule;
    rule.setBoardSize(start.rule().boardsize());
    rule.setHandicap(start.rule().handicap());
    rule.setKomi(start.rule().komi());
    rule.setChessRule(static_cast<::ChessRule>(start.rule().chess_rule()));
    std::array<PlayerInfo, 2> players;
    // Index 0 is for black and 1 for white, as BeginGame is given them below. The order of the
    // users in the message doesn't matter.
    for (const GameUserInfo& info : start.game_users())
      players[info.uid() == start.rule().black_uid() ? 0 : 1] = std::make_shared<GameUserInfo>(info);
    room = std::make_unique<PlayRoom>();
    room->BeginGame(players[0], players[1], rule);
    // Numbers begin anew with each game. A rematch that kept the last number of the game before
    // would send its first move with a wrong one.
    sequence = 0;
  }
  bool IsBlack() const { return start.rule().black_uid() == uid; }
  const BoardData& Board() const { return room->GetChessData().boardData(); }

  int Play(int x, int y) {
    SetPieceRequest request;
    request.set_x(x);
    request.set_y(y);
    // The colour is his own even when it isn't his turn, so a test can send a move out of turn and
    // see it refused.
    request.set_color(IsBlack() ? BLACK : WHITE);
    // The number of the last notice heard, not of the last request sent. Who sends twice without
    // hearing the notice in between sends the same number twice, which is how the tests imitate a
    // lost answer.
    request.mutable_check_syn()->set_syn_seq_id(sequence);
    return Tell(GC_SET_PIECE_REQUEST, request);
  }
  int Pass() {
    SkipSetPieceRequest request;
    request.mutable_check_syn()->set_syn_seq_id(sequence);
    return Tell(GC_SKIP_SET_PIECE_REQUEST, request);
  }
  int AskTakeBack() {
    UndoSetPieceRequest request;
    request.mutable_check_syn()->set_syn_seq_id(sequence);
    return Tell(GC_UNDO_SET_PIECE_REQ_REQUEST, request);
  }
  // The same yes or no for several questions: Answer is the message type and id the request that
  // carries it. The tests use it for taking back, for draws and for rematches.
  template <class Answer>
  int Say(int id, bool accept) {
    Answer answer;
    answer.set_accept(accept);
    return Tell(id, answer);
  }
  // A count asks twice: CPT_START is whether to count at all, CPT_RESULT whether the outcome is
  // accepted. The answer must name the question that it belongs to.
  int AnswerCount(bool accept, CalculateProcessType type) {
    CalculateAnswerRequest answer;
    answer.set_accept(accept);
    answer.set_type(type);
    return Tell(GC_CALCULATE_ANSWER_REQUEST, answer);
  }

  // Puts the announced stone on his own board and takes over the new number. The mover has to hear
  // his own move as well. If one of the two misses a notice, his board and his number stay behind,
  // and ToMove, which reads the board of one_, may name the wrong player.
  SetPieceNotify HearMove() {
    const auto notice = Hear<SetPieceNotify>(GC_SET_PIECE_NOTIFY);
    // The colours of the protocol and of the board are two enumerations. The cast relies on their
    // having the same values.
    room->SetPieceRemote(
        ChessUtil::GetServerSetPiece(notice.x(), notice.y(), static_cast<::StoneColor>(notice.color())));
    sequence = notice.check_syn().syn_seq_id();
    return notice;
  }
  void HearPass() {
    const auto notice = Hear<SkipSetPieceNotify>(GC_SKIP_SET_PIECE_NOTIFY);
    room->onSkipRound(notice.countdown().uid());
    sequence = notice.check_syn().syn_seq_id();
  }
  void HearTakeBack() {
    const auto notice = Hear<UndoSetPieceNotify>(GC_UNDO_SET_PIECE_NOTIFY);
    // The client's own code works out which stones go from the uid of who takes back. The notice
    // isn't asked for a list of moves, so this also tests that client and server agree on it.
    room->OnRetractConfirm(notice.undoer(), true);
    sequence = notice.check_syn().syn_seq_id();
  }
  // The board that a client builds from the server's description of the game.
  std::pair<std::string, int> Rebuilt() {
    // Fetches the whole game as a client does that has lost its board, and replays it from the
    // first stone. The result is a pair of cells and sequence number, so that one comparison
    // covers both.
    const auto environment = Ask<FetchGameEnvResponse>(kGame, GC_FETCH_GAME_ENV_REQUEST, GiveUpRequest());
    GoPosition position;
    position.size = environment.game_rule().boardsize();
    // Black begins unless the stones say otherwise. Each one that counts as a move gives the turn
    // to the other colour, a pass too.
    position.next = ::StoneColor::SC_BLACK;
    for (const StoneMove& stone : environment.stone_moves()) {
      const auto color = static_cast<::StoneColor>(stone.color());
      position.moves.push_back(stone.flag() == E_PASS ? GoMove::Pass(color)
                                                      : GoMove{stone.x(), stone.y(), color});
      // Four handicap stones are all black, and after them white is next. With a handicap of one
      // or less a stone flagged as handicap doesn't change whose turn it is.
      if (stone.flag() != E_HANDICAP || environment.game_rule().handicap() > 1)
        position.next = ChessUtil::GetOpponentStone(color);
    }
    BoardData board;
    EXPECT_TRUE(position.Replay(&board));
    // Whose turn it is doesn't show in the cells, so it is compared here with the board that was
    // kept from the notices.
    EXPECT_EQ(position.next, room->GetChessData().currStone());
    return {board.GetCurBoardCellData().toStdString(), environment.check_syn().syn_seq_id()};
  }

  // The last start notice. Colours are read from it, so they change with a rematch as soon as
  // Start has heard the new one.
  StartSetPieceNotify start;
  std::unique_ptr<PlayRoom> room;
  int sequence = 0;
};

// A whole service in the test's own process with two connected players. Tests begin a game with
// Match, Invite or BeginFriendly, then move with Play and Pass, which keep both boards up to date.
// Time for the clocks is given by Advance.
class GameTest : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(service_.Listen());
    ASSERT_TRUE(one_.Connect());
    ASSERT_TRUE(two_.Connect());
  }

  // The result tells that the search was accepted, not that an opponent was found. For the first
  // of two players it is 0 while he still waits.
  static int AskMatch(Gamer& player, int field) {
    proto::room::AutoInviteRequest request;
    request.set_field_id(field);
    const auto answer =
        player.Ask<proto::room::AutoInviteResponse>(kManager, proto::room::RM_AUTO_INVITE_REQUEST, request);
    return answer.has_result() ? answer.result() : -1;
  }
  // Waits until he is given a room, then says that he is ready. The game doesn't begin before both
  // have done so.
  void Enter(Gamer& player) {
    const auto room = player.Next<proto::room::EnterRoomNotify>(kManager, proto::room::RM_ENTER_ROOM_NOTIFY);
    ASSERT_TRUE(room.has_result());
    EXPECT_EQ(player.Tell(GC_READY_REQUEST), 0);
  }
  void Begin() {
    // Both must enter before either can hear the start. With Start for one_ ahead of Enter for
    // two_ the test would wait for a notice that depends on its own next step.
    Enter(one_);
    Enter(two_);
    one_.Start();
    two_.Start();
  }
  // By way of the search. The test doesn't know who gets black, so after it the players are best
  // named by Black, White, ToMove and Waiting.
  void Match(int field = kSmallField) {
    ASSERT_EQ(AskMatch(one_, field), 0);
    ASSERT_EQ(AskMatch(two_, field), 0);
    Begin();
  }
  // A game by invitation, the inviter with black.
  void Invite(proto::game::GameRule rule) {
    Accept(two_, Invited(one_, two_, rule));
    Begin();
  }
  // The number of an invitation that has arrived.
  static qint64 Invited(Gamer& inviter, Gamer& invitee,
                        proto::game::GameRule rule = Rule(E_ChineseRule, 375, 9)) {
    // The rule is a copy, and the colours are filled in here: the inviter has black, whatever the
    // caller put there.
    rule.set_black_uid(inviter.uid);
    rule.set_white_uid(invitee.uid);
    proto::room::InvitePlayerRequest request;
    request.set_invitee_uid(invitee.uid);
    *request.mutable_rule() = rule;
    const auto invited = inviter.Ask<proto::room::InvitePlayerResponse>(
        kManager, proto::room::RM_INVITE_PLAYER_REQUEST, request);
    EXPECT_EQ(invited.result(), 0);
    // Waits until the question has reached the invitee, so that a test can go on to answer or
    // withdraw without a race. Both sides must have been told the same number.
    const auto question =
        invitee.Next<proto::room::GameRuleConfirmNotify>(kManager, proto::room::GC_GAME_RULE_CONFIRM_NOTIFY);
    EXPECT_EQ(question.requester_uid(), inviter.uid);
    EXPECT_EQ(question.session_id(), invited.session_id());
    return question.session_id();
  }
  // Sends without waiting for the reply. Accept waits for it, which is no use where something else
  // has to happen before the server can reply.
  static void SendAnswer(Gamer& invitee, qint64 session) {
    proto::room::GameRuleAnswerRequest answer;
    answer.set_accept(true);
    answer.set_session_id(session);
    invitee.Send(kManager, proto::room::GC_GAME_RULE_ANSWER_REQUEST, answer);
  }
  static int Accept(Gamer& invitee, qint64 session) {
    SendAnswer(invitee, session);
    // The reply comes under the id of the request itself.
    return invitee
        .Next<proto::room::GameRuleAnswerResponse>(kManager, proto::room::GC_GAME_RULE_ANSWER_REQUEST)
        .result();
  }
  void BeginFriendly() {  // moves can be taken back
    // Only the time differs from Rule: 60 seconds and then three periods of 20, short enough for a
    // test to let them run out.
    proto::game::GameRule rule = Rule(E_ChineseRule, 375);
    rule.set_jushi_time(60);
    rule.set_dumiao_time(20);
    Invite(rule);
  }
  // Komi is in hundredths. 375 are 3.75 stones by Chinese rules, 650 are 6.5 points by Japanese
  // ones. Times are in seconds: ten minutes and three periods of 30.
  static proto::game::GameRule Rule(int chessRule, int komi, int boardSize = 9) {
    proto::game::GameRule rule;
    rule.set_boardsize(boardSize);
    rule.set_jushi_time(600);
    rule.set_dumiao_time(30);
    rule.set_dumiao_num(3);
    rule.set_chess_rule(chessRule);
    rule.set_komi(komi);
    return rule;
  }

  Gamer& Black() { return one_.IsBlack() ? one_ : two_; }
  Gamer& White() { return one_.IsBlack() ? two_ : one_; }
  // Taken from the board of one_, not from the server. It is right only while one_ has heard all
  // the notices. The result changes with each move, so tests that need the same player later keep
  // the reference.
  Gamer& ToMove() {
    return one_.room->GetChessData().currStone() == ::StoneColor::SC_BLACK ? Black() : White();
  }
  Gamer& Waiting() { return &ToMove() == &one_ ? two_ : one_; }
  void Play(int x, int y) {
    // An ASSERT ends only this helper. PlayRandomly therefore looks at HasFatalFailure before it
    // goes on.
    ASSERT_EQ(ToMove().Play(x, y), 0) << x << "," << y;
    one_.HearMove();
    two_.HearMove();
  }
  void Pass() {
    ASSERT_EQ(ToMove().Pass(), 0);
    one_.HearPass();
    two_.HearPass();
  }
  // No colours are given: the moves alternate, beginning with whoever is to move. A pair that is
  // meant for one colour must stand in the right place of the list.
  void PlayAll(std::initializer_list<std::pair<int, int>> moves) {
    for (const auto& [x, y] : moves) Play(x, y);
  }
  void PlayRandomly(int moves) {
    // The number is an upper limit. The loop ends early when the simple player finds nothing but a
    // pass, or when a move has failed.
    for (int i = 0; i < moves && !HasFatalFailure(); ++i) {
      BoardData board = one_.Board();
      const GoMove move = plain_go::Move(board);
      if (move.IsPass()) return;
      Play(move.x, move.y);
    }
  }
  // Four boards have to be the same: one kept from the notices by each player, and one rebuilt for
  // each from the server's description. The rebuilt ones must also carry the number that one_ has
  // reached.
  void ExpectSameBoards() {
    const std::string board = one_.Board().GetCurBoardCellData().toStdString();
    EXPECT_EQ(two_.Board().GetCurBoardCellData().toStdString(), board);
    for (Gamer* player : {&one_, &two_}) EXPECT_EQ(player->Rebuilt(), std::make_pair(board, one_.sequence));
  }
  // Both players get the end first and then the result. The winner is 0 if there is none, and
  // points are hundredths, 0 where nothing was counted.
  void ExpectEnd(int winner, int reason, int points) {
    for (Gamer* player : {&one_, &two_}) {
      const auto end = player->Hear<SetGameEndNotify>(GC_SET_GAME_END_NOTIFY);
      EXPECT_EQ(end.winner(), winner);
      const auto result = player->Hear<SetGameResultNotify>(GC_SET_GAME_RESULT_NOTIFY);
      ASSERT_TRUE(result.has_result() && result.result() == 0);
      EXPECT_EQ(result.winner(), winner);
      EXPECT_EQ(result.reason(), reason);
      EXPECT_EQ(result.points(), points);
      EXPECT_EQ(result.new_game_infos_size(), 2);
      EXPECT_EQ(result.old_extended_user_info_size(), 2);
    }
  }
  Json Post(const QString& path, const Json& body) {
    QTcpSocket socket;
    socket.connectToHost(QHostAddress::LocalHost, static_cast<quint16>(service_.WebPort()));
    const QByteArray text = body.Write();
    // The least that makes an HTTP request: one line, the length, an empty line and the body.
    socket.write("POST " + path.toLatin1() +
                 " HTTP/1.1\r\nContent-Length: " + QByteArray::number(text.size()) + "\r\n\r\n" + text);
    QByteArray answer;
    // No length is read from the reply. It is taken to be complete when its last byte closes the
    // JSON object. The lambda collects what has arrived at each look and then tests the end.
    TestPlayer::Until([&] { return answer += socket.readAll(), answer.endsWith('}'); });
    return Json::Parse(answer.mid(answer.indexOf("\r\n\r\n") + 4));
  }
  // What is asked for a game against the program.
  Json JudgePoints(const QString& cells, int boardSize, int blackCapture = 0, qint64 game = 1,
                   int komi = 650) {
    // The board travels as 361 cells in rows of 19 whatever its size. Komi is in hundredths here,
    // while JudgeStones sends it as text such as "7.5".
    const Json question = Json::MakeMap({{"boardsize", boardSize},
                                         {"komi", komi},
                                         {"blackcapture", blackCapture},
                                         {"whitecapture", 0},
                                         {"statusstring", cells}});
    return Post(u"/cgi/BroadcastPositionalJudgement"_qs,
                Json::MakeMap({{"uid", one_.uid},
                               {"token", service_.players().NewSign(one_.uid)},
                               {"chess_id", QString::number(game)},
                               {"pos_judge_req", question}}))["pos_judge_rsp"];
  }
  // What is asked about a finished game.
  Json JudgeStones(const QString& cells) {
    return Post(u"/fcgi-bin/PosJudge/PositionalJudgement.exe"_qs, Json::MakeMap({{"uid", one_.uid},
                                                                                 {"chess_rule", 1},
                                                                                 {"cur_stone_color", 1},
                                                                                 {"status", cells},
                                                                                 {"board_size", 9},
                                                                                 {"komi", "7.5"}}));
  }
  void Advance(double seconds, double step = 1) {
    // The clocks are moved by hand, so minutes of play pass in an instant. Small steps let the
    // server notice what falls due on the way, which one big step would not show.
    for (double at = 0; at < seconds; at += step) games_.Advance(step);
  }

  // The order of these members matters. They are destroyed from the last to the first: the players
  // leave before the service ends, and the service ends before its folder is removed.
  QTemporaryDir folder_;
  // The last option is 0 here. Tests about the house make a service of their own with a small
  // value above it.
  Service service_{ServiceOptions{0, 0, 0, folder_.path(), 0}};
  GameServer& games_ = GameServer::Of(service_);
  Gamer one_{service_, 10001}, two_{service_, 10002};
};

}  // namespace

TEST_F(GameTest, MovesPassesAndTakeBacksKeepAllBoardsEqual) {
  BeginFriendly();
  EXPECT_EQ(one_.start.rule().boardsize(), 9);
  EXPECT_EQ(one_.start.rule().black_uid(), two_.start.rule().black_uid());
  EXPECT_EQ(AskMatch(one_, kSmallField), NEC_PLAYER_ALREADY_IN_GAME);

  // Black stands on 1,0, 0,1 and 1,2, white on 2,0, 3,1 and 2,2. White's 1,1 has one liberty left,
  // and black's 2,1 takes it. The black stone now has its only liberty at 1,1, so white may not
  // take back at once.
  PlayAll({{1, 0}, {2, 0}, {0, 1}, {3, 1}, {1, 2}, {2, 2}, {8, 8}, {1, 1}, {2, 1}});  // black takes a ko
  EXPECT_EQ(one_.Board().blackTaken(), 1);
  for (const auto& [x, y] : {std::pair{1, 1}, {2, 0}, {9, 0}, {-1, 3}, {31, 31}})  // the ko, a stone, outside
    EXPECT_EQ(ToMove().Play(x, y), NEC_CHECK_SYC_ERROR) << x << "," << y;
  EXPECT_EQ(Waiting().Play(5, 5), NEC_CHECK_SYC_ERROR);  // not his turn
  ExpectSameBoards();

  ASSERT_EQ(ToMove().AskTakeBack(), 0);
  // The one who has asked can't move until his question is answered, even though it is his turn.
  EXPECT_EQ(ToMove().Play(5, 5), NEC_CHECK_SYC_ERROR);  // first the answer
  Waiting().Hear<UndoSetPieceConfirmNotify>(GC_UNDO_SET_PIECE_REQ_NOTIFY);
  EXPECT_EQ(Waiting().Say<UndoSetPieceAnswerRequest>(GC_UNDO_SET_PIECE_ANSWER_REQUEST, false), 0);
  EXPECT_FALSE(ToMove().Hear<UndoSetPieceAnswerRequest>(GC_UNDO_SET_PIECE_ANSWER_NOTIFY).accept());
  // After a no the clocks go on, and the players are told so with the times as they stand.
  EXPECT_TRUE(ToMove().Hear<ResumeCountdownNotify>(GC_RESUME_COUNTDOWN_NOTIFY).has_countdown());
  ASSERT_EQ(ToMove().AskTakeBack(), 0);
  EXPECT_EQ(Waiting().Say<UndoSetPieceAnswerRequest>(GC_UNDO_SET_PIECE_ANSWER_REQUEST, true), 0);
  EXPECT_TRUE(ToMove().Hear<UndoSetPieceAnswerRequest>(GC_UNDO_SET_PIECE_ANSWER_NOTIFY).accept());
  one_.HearTakeBack();
  two_.HearTakeBack();
  // The prisoner is back on the board, so the count of taken stones has to return to zero with it.
  EXPECT_EQ(one_.Board().blackTaken(), 0);
  ExpectSameBoards();

  Pass();
  ExpectSameBoards();
  Play(4, 4);
  PlayRandomly(80);
  ExpectSameBoards();
  Pass();
  EXPECT_EQ(ToMove().AskTakeBack(), 0);  // the last pass and the move before it
  EXPECT_EQ(Waiting().Say<UndoSetPieceAnswerRequest>(GC_UNDO_SET_PIECE_ANSWER_REQUEST, true), 0);
  one_.HearTakeBack();
  two_.HearTakeBack();
  ExpectSameBoards();
}

TEST_F(GameTest, AFlyingKnifeSkipsATurnAndCostsATicket) {
  // The balances of one_ and two_, read from the service at the time of the call.
  const auto money = [&] {
    return std::pair(service_.players().Find(one_.uid)->money, service_.players().Find(two_.uid)->money);
  };
  const auto before = money();
  Match(28369);
  // In this kind of game nobody may pass while knives are still to come.
  EXPECT_EQ(ToMove().Pass(), NEC_NO_SKIP_ROUND_BEFORE_FLY_CUTTER_ZERO);
  const auto room = games_.RoomOf(one_.uid);
  int knives = 0;
  for (int i = 0; i < 24; ++i) {
    PlayRandomly(1);
    // PlayRandomly has heard the move. If the server's number is already higher, something has
    // followed it: a knife, announced like a pass. Both must hear it, or their boards would have
    // the wrong colour to move.
    if (one_.sequence == room->Sequence()) continue;
    ++knives;
    one_.HearPass();
    two_.HearPass();
    // After the second knife passing is allowed. A real pass straight after the skipped turn would
    // make two in a row and open a count if the knife counted as a pass.
    if (knives < 2) continue;
    Pass();
    EXPECT_EQ(room->Open(), GameRoom::Question::None) << "the skipped turn was nobody's pass";
  }
  EXPECT_EQ(knives, 2);  // one for each
  ExpectSameBoards();
  EXPECT_EQ(money(), before) << "a game that is lost with the service costs nothing";
  EXPECT_EQ(Black().Tell(GC_GIVE_UP_REQUEST), 0);
  ExpectEnd(WHITE, EER_OPP_RESIGN, 0);
  // The winner gets 1000 from the loser, and both pay 100. If one_ has white he ends 900 up and
  // two_ 1100 down, and the other way round if one_ has black.
  const qint64 stake = White().uid == one_.uid ? 1000 : -1000;
  EXPECT_EQ(money(), std::pair(before.first - 100 + stake, before.second - 100 - stake));
}

TEST_F(GameTest, InvitationsAreRefusedWithdrawnOrImpossible) {
  // Invited can't be used here, as it expects success and waits for the invitee's notice, which a
  // refused invitation doesn't bring.
  const auto invite = [&](qint64 invitee, int size) {
    proto::room::InvitePlayerRequest request;
    request.set_invitee_uid(invitee);
    *request.mutable_rule() = Rule(E_ChineseRule, 375);
    request.mutable_rule()->set_boardsize(size);
    return one_.Ask<proto::room::InvitePlayerResponse>(kManager, proto::room::RM_INVITE_PLAYER_REQUEST,
                                                       request);
  };
  // No player 10003 is connected in this test, so the invitation fails at once instead of waiting
  // for him.
  EXPECT_EQ(invite(10003, 9).result(), NEC_INVITE_TARGET_OFFLINE);
  EXPECT_EQ(invite(two_.uid, 31).result(), NEC_INVALID_INVITE_GAME_RULE);

  proto::room::GameRuleAnswerRequest no;
  no.set_accept(false);
  no.set_session_id(invite(two_.uid, 9).session_id());
  two_.Ask<proto::room::GameRuleAnswerResponse>(kManager, proto::room::GC_GAME_RULE_ANSWER_REQUEST, no);
  EXPECT_EQ(
      one_.Next<proto::room::InvitePlayerNotify>(kManager, proto::room::RM_INVITE_PLAYER_NOTIFY).result(),
      NEC_INVITE_DENIED);

  proto::room::InvitePlayerCancelRequest cancel;
  cancel.set_session_id(invite(two_.uid, 9).session_id());
  one_.Ask<proto::room::InvitePlayerCancelResponse>(kManager, proto::room::RM_INVITE_PLAYER_CANCEL_REQUEST,
                                                    cancel);
  EXPECT_EQ(
      two_.Next<proto::room::InvitePlayerCancelNotify>(kManager, proto::room::RM_INVITE_PLAYER_CANCEL_NOTIFY)
          .session_id(),
      cancel.session_id());
  // The same message again, now with a yes, to an invitation that has been withdrawn in the
  // meantime. The invitee's answer may cross the withdrawal on its way, so he must be told that
  // there is no game.
  no.set_accept(true);
  no.set_session_id(cancel.session_id());
  EXPECT_EQ(
      two_.Ask<proto::room::GameRuleAnswerResponse>(kManager, proto::room::GC_GAME_RULE_ANSWER_REQUEST, no)
          .result(),
      NEC_MAKE_RULE_FAILED);
}

TEST_F(GameTest, AnInvitationCanBeWithdrawnUntilItsGameIsEntered) {
  // Without a number the field is left out, which withdraws whatever the inviter has open. With
  // one, only that invitation is meant.
  const auto withdraw = [this](qint64 session = 0) {
    proto::room::InvitePlayerCancelRequest request;
    if (session) request.set_session_id(session);
    one_.Ask<proto::room::InvitePlayerCancelResponse>(kManager, proto::room::RM_INVITE_PLAYER_CANCEL_REQUEST,
                                                      request);
  };
  EXPECT_EQ(Accept(two_, Invited(one_, two_)), 0);
  // Only the invitee has entered. The inviter has not, so he can still withdraw, and both are free
  // again.
  Enter(two_);
  withdraw();
  EXPECT_FALSE(games_.IsPlaying(one_.uid) || games_.IsPlaying(two_.uid));

  // one_ has invited two_ but then accepted an invitation from him. The game belongs to that
  // second one, so neither the old number nor a withdrawal without a number may end it.
  const qint64 earlier = Invited(one_, two_);
  EXPECT_EQ(Accept(one_, Invited(two_, one_)), 0);
  for (const qint64 session : {earlier, qint64(0)}) withdraw(session);
  EXPECT_TRUE(games_.IsPlaying(one_.uid)) << "he has followed another's";
  // Nobody has entered that game. After a minute its players must be free again, or the next
  // invitation couldn't succeed.
  games_.Advance(60);

  const qint64 last = Invited(one_, two_);
  EXPECT_EQ(Accept(two_, last), 0);
  withdraw(earlier);
  EXPECT_TRUE(games_.IsPlaying(one_.uid)) << "said again, as its answer was lost";
  withdraw(last);
  EXPECT_FALSE(games_.IsPlaying(one_.uid));
  // The invitee accepted and then learns only on entering that the room is gone. An error has to
  // come back to his request.
  two_.Send(kGame, GC_READY_REQUEST, GiveUpRequest());
  EXPECT_EQ(two_.Hear<GameRoomOpErrorCode>(GS_OP_ERROR).error_code(), NEC_ROOM_NOT_EXIST)
      << "or he would wait in silence";

  EXPECT_EQ(Accept(two_, Invited(one_, two_)), 0);
  // This time it is the inviter himself who has entered. That binds him, and his withdrawal no
  // longer has an effect.
  Enter(one_);
  withdraw();
  EXPECT_TRUE(games_.IsPlaying(one_.uid) && games_.IsPlaying(two_.uid));
}

TEST_F(GameTest, ASearchCanBeEndedUntilBothHaveEnteredTheGame) {
  const auto leave = [this] {
    one_.Ask<proto::room::AutoInviteCancelResponse>(kManager, proto::room::RM_AUTO_INVITE_CANCEL_REQUEST,
                                                    proto::room::AutoInviteCancelRequest());
  };
  ASSERT_EQ(AskMatch(two_, kSmallField), 0);
  ASSERT_EQ(AskMatch(one_, kSmallField), 0);
  Enter(one_);
  // two_ has not entered yet, so the pair is dissolved. He stays in the search while one_ leaves
  // it.
  leave();
  EXPECT_FALSE(games_.IsPlaying(one_.uid) || games_.IsPlaying(two_.uid));
  // In the first round one_ searches again and is paired with two_, who is still waiting. In the
  // second he already has that game, and the same request must lead him into it once more instead
  // of being refused.
  for (const char* why : {"the other one has gone on looking", "asked again after a broken link"}) {
    ASSERT_EQ(AskMatch(one_, kSmallField), 0) << why;
    EXPECT_TRUE(games_.IsPlaying(one_.uid) && games_.IsPlaying(two_.uid)) << why;
    Enter(one_);
  }
  // two_ has been given a room and hasn't entered it for six seconds. After that he no longer
  // counts as waiting, so the next search of one_ finds nobody.
  Advance(6);
  leave();
  ASSERT_EQ(AskMatch(one_, kSmallField), 0);
  EXPECT_FALSE(games_.IsPlaying(one_.uid)) << "the other's client sleeps";

  ASSERT_EQ(AskMatch(two_, kSmallField), 0);
  Begin();
  // With both in the room the game is running, and a late request to end the search changes
  // nothing.
  leave();
  EXPECT_TRUE(games_.RoomOf(one_.uid)->IsRunning());
}

TEST_F(GameTest, SittingDownEndsTheInvitationsOfBothPlayers) {
  Gamer inviter(service_, 10003), invitee(service_, 10004);
  ASSERT_TRUE(inviter.Connect() && invitee.Connect());
  // Four invitations are open: one to one_ from outside, one from him to an outsider, and one each
  // way between the two who will play. The outsiders must be told of the end. The two players get
  // no message, since they are sitting down together.
  Invited(inviter, one_);
  const qint64 withdrawn = Invited(one_, invitee);
  Invited(one_, two_);
  Invited(two_, one_);
  Match();
  EXPECT_EQ(
      inviter.Next<proto::room::InvitePlayerNotify>(kManager, proto::room::RM_INVITE_PLAYER_NOTIFY).result(),
      NEC_INVITE_DENIED);
  EXPECT_EQ(
      invitee
          .Next<proto::room::InvitePlayerCancelNotify>(kManager, proto::room::RM_INVITE_PLAYER_CANCEL_NOTIFY)
          .session_id(),
      withdrawn);
  // The outsider's yes may already be on its way when he hears of the withdrawal. It must not
  // begin a second game for one_.
  EXPECT_EQ(Accept(invitee, withdrawn), NEC_MAKE_RULE_FAILED);
  for (Gamer* player : {&one_, &two_}) {
    EXPECT_FALSE(player->Has(kManager, proto::room::RM_INVITE_PLAYER_NOTIFY)) << "a tip over the game";
    EXPECT_FALSE(player->Has(kManager, proto::room::RM_INVITE_PLAYER_CANCEL_NOTIFY));
  }
}

TEST_F(GameTest, ASecondInvitationEndsTheWaitForTheFirst) {
  Gamer other(service_, 10003);
  ASSERT_TRUE(other.Connect());
  Invited(one_, two_);
  // two_ follows another player, so one_ must not be left waiting for an answer that won't come.
  EXPECT_EQ(Accept(two_, Invited(other, two_)), 0);
  EXPECT_EQ(
      one_.Next<proto::room::InvitePlayerNotify>(kManager, proto::room::RM_INVITE_PLAYER_NOTIFY).result(),
      NEC_INVITE_DENIED);
}

TEST_F(GameTest, NobodyIsDrawnOutOfARace) {
  Match();
  one_.Tell(GC_GIVE_UP_REQUEST);
  // one_ has two things open towards two_ when the race begins: the question for a rematch and an
  // invitation. Both must end without a game.
  ASSERT_EQ(one_.Tell(GC_CONTINUE_GAME_REQUEST), 0);
  const qint64 earlier = Invited(one_, two_);
  ldvs::GameRule race;
  race.set_question_num(2);
  race.set_each_time_s(60);
  // From here two_ is in a race. The question for the rematch is answered with a no on his behalf.
  BattleServer::Of(service_).Open({0, 1, race, {two_.uid, 10003}, {}});
  EXPECT_FALSE(one_.Hear<ContinueGameResultNotify>(GC_CONTINUE_GAME_RESULT_NOTIFY).accept());
  EXPECT_EQ(one_.Tell(GC_CONTINUE_GAME_REQUEST), NEC_INVITE_TARGET_IN_GAME);
  EXPECT_NE(two_.Tell(GC_CONTINUE_GAME_REQUEST), 0);
  EXPECT_EQ(Accept(two_, earlier), NEC_MAKE_RULE_FAILED);
  proto::room::InvitePlayerRequest request;
  request.set_invitee_uid(two_.uid);
  *request.mutable_rule() = Rule(E_ChineseRule, 375);
  // The request is captured by reference, so a change of the invitee between two calls takes
  // effect. The codes differ by who is busy: first the one who is invited, then the one who
  // invites.
  const auto invite = [&](Gamer& player) {
    return player
        .Ask<proto::room::InvitePlayerResponse>(kManager, proto::room::RM_INVITE_PLAYER_REQUEST, request)
        .result();
  };
  EXPECT_EQ(invite(one_), NEC_INVITE_TARGET_IN_GAME);
  request.set_invitee_uid(one_.uid);
  EXPECT_EQ(invite(two_), NEC_INVITE_IN_GAME);
  // A race isn't a game on this server. The refusals above therefore can't come from IsPlaying
  // alone.
  EXPECT_FALSE(games_.IsPlaying(two_.uid));
}

TEST_F(GameTest, TheHouseLeavesAloneWhoHasBegunARace) {
  QTemporaryDir folder;
  // This service offers the house as an opponent after a short wait, unlike service_.
  Service service{ServiceOptions{0, 0, 0, folder.path(), 0.2}};
  ASSERT_TRUE(service.Listen());
  Gamer player(service, 10003);
  ASSERT_TRUE(player.Connect());
  ASSERT_EQ(AskMatch(player, kSmallField), 0);
  ldvs::GameRule race;
  race.set_question_num(2);
  race.set_each_time_s(60);
  BattleServer::Of(service).Open({0, 1, race, {player.uid}, {10004}});
  // Until has to run out here. The test passes only if the player isn't given a game at any time
  // during the wait.
  EXPECT_FALSE(TestPlayer::Until([&] { return GameServer::Of(service).IsPlaying(player.uid); }, 500));
}

TEST_F(GameTest, AnInviterMayLoseHisLinkForAMomentButNotForGood) {
  const qint64 lost = Invited(one_, two_);
  one_.Disconnect();
  // Accept waits for the reply while one_ stays away, and in the end the server gives up and
  // refuses.
  EXPECT_EQ(Accept(two_, lost), NEC_MAKE_RULE_FAILED);
  ASSERT_TRUE(one_.Connect());
  const qint64 kept = Invited(one_, two_);
  one_.Disconnect();
  // The yes is sent without waiting, so that one_ can come back while the server still holds it.
  // An Accept at this place would wait for the very thing that the next line brings.
  SendAnswer(two_, kept);
  ASSERT_TRUE(one_.Connect());
  Begin();
}

TEST_F(GameTest, CrossedInvitationsBeginOneGame) {
  const qint64 first = Invited(one_, two_), second = Invited(two_, one_);
  EXPECT_EQ(Accept(two_, first), 0);
  EXPECT_EQ(Accept(one_, second), 0);
  // The first yes said once more. It is answered with success again and must not open a second
  // room.
  EXPECT_EQ(Accept(two_, first), 0) << "the reply may have been lost";
  Begin();
}

// Each answer may come twice, and a question waits for who has lost his link.
TEST_F(GameTest, ABrokenLinkIsNoRefusal) {
  Match();
  PlayRandomly(12);
  // References are kept because the roles are those of this moment. ToMove would still be right
  // here, as no move follows, but asker and asked say who has to do what.
  Gamer &asker = ToMove(), &asked = Waiting();
  asked.Disconnect();
  ASSERT_EQ(asker.Tell(GC_CALCULATE_REQUEST), 0);
  // Longer than the 15 seconds after which an unanswered take-back is refused in
  // TimeRunsOutPeriodByPeriod. The question may not run out while the one who is asked has no
  // link.
  Advance(25);
  EXPECT_FALSE(asker.Has(kGame, GC_CALCULATE_ANSWER_NOTIFY));
  ASSERT_TRUE(asked.Connect());
  // Fetching the game is what a returning client does first. After it the open question must reach
  // him.
  asked.Rebuilt();
  EXPECT_EQ(asked.Hear<CalculateConfirmNotify>(GC_CALCULATE_CONFIRM_NOTIFY).type(), CPT_START);
  for (int i = 0; i < 2; ++i) EXPECT_EQ(asked.AnswerCount(true, CPT_START), 0);
  for (Gamer* player : {&asker, &asked})
    EXPECT_EQ(player->Hear<CalculateConfirmNotify>(GC_CALCULATE_CONFIRM_NOTIFY).type(), CPT_RESULT);
  for (int i = 0; i < 2; ++i) EXPECT_EQ(asked.AnswerCount(true, CPT_RESULT), 0);
  // Now the other one is away, and at the second question: asked has agreed to the outcome, and
  // asker's word is still missing.
  asker.Disconnect();
  Advance(25);
  ASSERT_TRUE(asker.Connect());
  for (int i = 0; i < 2; ++i) EXPECT_EQ(asker.AnswerCount(true, CPT_RESULT), 0);
  EXPECT_EQ(asker.Hear<SetGameEndNotify>(GC_SET_GAME_END_NOTIFY).reason(), EER_CALCULATE_END);

  ASSERT_EQ(asker.Tell(GC_CONTINUE_GAME_REQUEST), 0);
  for (int i = 0; i < 2; ++i)
    EXPECT_EQ(asked.Say<ContinueGameAnswerRequest>(GC_CONTINUE_GAME_ANSWER_REQUEST, true), 0);
  // A new game without a stone has taken the place of the finished one, and the second yes has
  // done no harm to it.
  EXPECT_EQ(games_.RoomOf(one_.uid)->Stones(), 0);
}

TEST_F(GameTest, AClientThatIsStartedAnewIsAskedAgain) {
  Match();
  PlayRandomly(12);
  Gamer &asker = ToMove(), &asked = Waiting();
  ASSERT_EQ(asker.Tell(GC_CALCULATE_REQUEST), 0);
  asked.Disconnect();
  // The same player on a second device: both clients have one uid. Whichever fetches the game must
  // be asked, and an answer from the new device counts.
  Gamer otherDevice(service_, asked.uid);
  for (Gamer* client : {&asked, &otherDevice}) {
    ASSERT_TRUE(client->Connect());
    client->Ask<FetchGameEnvResponse>(kGame, GC_FETCH_GAME_ENV_REQUEST, GiveUpRequest());
    EXPECT_EQ(client->Hear<CalculateConfirmNotify>(GC_CALCULATE_CONFIRM_NOTIFY).type(), CPT_START);
  }
  EXPECT_EQ(otherDevice.AnswerCount(true, CPT_START), 0);
  EXPECT_EQ(asker.Hear<CalculateConfirmNotify>(GC_CALCULATE_CONFIRM_NOTIFY).type(), CPT_RESULT);
}

// Who has lost his link can't say at once that he has changed his mind.
TEST_F(GameTest, ARematchWaitsForTheWordOfWhoAskedForIt) {
  Match();
  ASSERT_EQ(one_.Tell(GC_GIVE_UP_REQUEST), 0);
  // The withdrawn rematch comes first, as it leaves the finished room as it was, and the same can
  // be tried again with the opposite end.
  for (const bool isWithdrawn : {true, false}) {
    ASSERT_EQ(one_.Tell(GC_CONTINUE_GAME_REQUEST), 0);
    one_.Disconnect();
    EXPECT_EQ(two_.Say<ContinueGameAnswerRequest>(GC_CONTINUE_GAME_ANSWER_REQUEST, true), 0);
    Advance(5);
    ASSERT_TRUE(one_.Connect());
    // He has been back for one second. The opponent has long said yes, but the game must wait a
    // little longer so that a withdrawal made during the break can still arrive.
    Advance(1);
    EXPECT_FALSE(games_.RoomOf(one_.uid)->IsRunning());
    if (isWithdrawn) {
      EXPECT_EQ(one_.Tell(GC_CONTINUE_GAME_CANCEL), 0);
      EXPECT_EQ(two_.Hear<ContinueGameCancelNotify>(GC_CONTINUE_GAME_CANCEL_NOTIFY).cancel_uid(), one_.uid);
    }
    // With the second above this makes five since his return. By then the rematch has begun unless
    // he has withdrawn it.
    Advance(4);
    EXPECT_EQ(games_.RoomOf(one_.uid)->IsRunning(), !isWithdrawn);
  }
}

TEST_F(GameTest, ARefusalReachesWhoWasAway) {
  Match();
  PlayRandomly(12);
  Gamer &asker = ToMove(), &asked = Waiting();
  // A draw is refused early in a game, so twelve moves are played before it is asked for.
  ASSERT_EQ(asker.Tell(GC_DRAW_REQUEST), 0);
  asker.Disconnect();
  Advance(1);
  // The refusal is given while the asker has no link. It has to be kept for him and told when he
  // returns, or he would go on waiting for an answer.
  EXPECT_EQ(asked.Say<DrawAnswerRequest>(GC_DRAW_ANSWER_REQUEST, false), 0);
  ASSERT_TRUE(asker.Connect());
  asker.Rebuilt();
  EXPECT_FALSE(asker.Hear<DrawAnswerRequest>(GC_DRAW_ANSWER_NOTIFY).accept());
}

TEST_F(GameTest, AHandicapGameBeginsWithWhite) {
  proto::game::GameRule rule = Rule(E_ChineseRule, 0);
  rule.set_handicap(4);
  Invite(rule);
  // The server puts the four stones on the board itself. They come with the start and aren't moves
  // of black, so two_, the invitee with white, is to move.
  EXPECT_EQ(one_.start.stone_moves_size(), 4);
  EXPECT_EQ(&ToMove(), &two_);
  Play(4, 4);
  Play(4, 5);
  ExpectSameBoards();
}

TEST_F(GameTest, TheCountIsAgreedOnByBoth) {
  // Two walls, with a row more for black.
  const auto build = [&] {
    // Black moves first and gets row 4, white row 5. That leaves black 5 rows or 45 points and
    // white 4 rows or 36. The three further stones each keep the sides alive and don't change the
    // area.
    for (int x = 0; x < 9; ++x) {
      Play(x, 4);
      Play(x, 5);
    }
    PlayAll({{1, 2}, {1, 7}, {4, 2}, {4, 7}, {7, 2}, {7, 7}});
  };
  // Chinese: 45 stones less half the board, 40.5, less 3.75 make 0.75, so 75. Japanese: each side
  // has 9 + 3 stones on the board, so 45 - 12 = 33 points against 36 - 12 = 24, and less 6.5 that
  // makes 2.5, so 250.
  const struct {
    int rule, komi, winner, points;
  } cases[] = {{E_ChineseRule, 375, BLACK, 45 * 100 - 4050 - 375},
               {E_JanpaneseRule, 650, BLACK, 33 * 100 - 2400 - 650}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.rule);
    Invite(Rule(c.rule, c.komi));
    build();
    ASSERT_EQ(ToMove().Tell(GC_CALCULATE_REQUEST), 0);
    EXPECT_EQ(Waiting().Hear<CalculateConfirmNotify>(GC_CALCULATE_CONFIRM_NOTIFY).type(), CPT_START);
    EXPECT_EQ(Waiting().AnswerCount(true, CPT_START), 0);
    EXPECT_TRUE(ToMove().Hear<CalculateAnswerNotify>(GC_CALCULATE_ANSWER_NOTIFY).accept());
    // In the first round two_ refuses the outcome, both are told, and the game goes on. In the
    // second, which two passes have opened, both agree and it ends.
    for (const bool agreed : {false, true}) {
      for (Gamer* player : {&one_, &two_}) {
        const auto count = player->Hear<CalculateConfirmNotify>(GC_CALCULATE_CONFIRM_NOTIFY);
        EXPECT_EQ(count.type(), CPT_RESULT);
        EXPECT_EQ(count.win_color(), c.winner);
        if (c.rule == E_ChineseRule) {
          // The owners cover 19 times 19 cells, though the board has 9 lines.
          EXPECT_EQ(count.china_position_judge().size(), 361u);
          EXPECT_EQ(count.black_shuzi(), 45);
        } else {
          EXPECT_EQ(count.calculate_result().black_points(), "33");
          EXPECT_EQ(count.calculate_result().white_points(), "24");
        }
      }
      EXPECT_EQ(one_.AnswerCount(true, CPT_RESULT), 0);
      EXPECT_EQ(two_.AnswerCount(agreed, CPT_RESULT), 0);
      if (agreed) break;
      EXPECT_FALSE(one_.Hear<CalculateAnswerNotify>(GC_CALCULATE_ANSWER_NOTIFY).accept());
      EXPECT_FALSE(two_.Hear<CalculateAnswerNotify>(GC_CALCULATE_ANSWER_NOTIFY).accept());
      Pass();
      Pass();  // two passes count as well
    }
    ExpectEnd(c.winner, EER_CALCULATE_END, c.points);
  }
}

TEST_F(GameTest, WhoRefusesACountPlaysOnAlone) {
  Match();
  PlayRandomly(12);
  // The roles are fixed before the two passes. After these content is to move again.
  Gamer &content = ToMove(), &refuser = Waiting();
  Pass();
  Pass();
  for (Gamer* player : {&one_, &two_}) player->Hear<CalculateConfirmNotify>(GC_CALCULATE_CONFIRM_NOTIFY);
  EXPECT_EQ(refuser.AnswerCount(false, CPT_RESULT), 0);
  const auto room = games_.RoomOf(one_.uid);
  // content passes each time while the refuser plays. With the two single passes before and after
  // the loop he passes six times, twice the limit that holds for the refuser below.
  for (int i = 0; i < 4; ++i) {
    ASSERT_EQ(&ToMove(), &content);
    Pass();
    EXPECT_EQ(room->Open(), GameRoom::Question::None) << "a count needs two new passes";
    PlayRandomly(1);
  }
  Pass();
  // The number of passes used is set on the server directly, which saves playing until the three
  // are gone. The refuser is to move, so the refusal can only come from the limit.
  room->SeatOf(refuser.uid)->passes = 3;
  EXPECT_EQ(refuser.Pass(), NEC_SKIPONEROUND_TIME_IS_OVERLIMIT);
}

TEST_F(GameTest, WhatIsSaidAgainAfterALostAnswerIsDoneOnce) {
  Match();
  PlayRandomly(12);
  Gamer &first = ToMove(), &second = Waiting();
  EXPECT_EQ(first.Pass(), 0);
  // No notice has been heard in between, so the second pass carries the same number as the first.
  // It must be answered with success and not be done as another pass.
  EXPECT_EQ(first.Pass(), 0);
  for (Gamer* player : {&one_, &two_}) player->HearPass();
  for (int i = 0; i < 2; ++i) EXPECT_EQ(second.Tell(GC_CALCULATE_REQUEST), 0);
  EXPECT_EQ(first.AnswerCount(false, CPT_START), 0);
  // The second one comes when the game is already over, and still gets a 0, since its sender can't
  // know that the first has arrived.
  for (int i = 0; i < 2; ++i) EXPECT_EQ(first.Tell(GC_GIVE_UP_REQUEST), 0);
  for (int i = 0; i < 2; ++i) EXPECT_EQ(second.Tell(GC_CONTINUE_GAME_REQUEST), 0);
  for (int i = 0; i < 2; ++i) EXPECT_EQ(second.Tell(GC_CONTINUE_GAME_CANCEL), 0);
  // This takes the one notice that is expected. The two checks after it fail if the repeated
  // question or the repeated pass was announced a second time.
  first.Hear<ContinueGameConfirmNotify>(GC_CONTINUE_GAME_CONFIRM_NOTIFY);
  EXPECT_FALSE(first.Has(kGame, GC_CONTINUE_GAME_CONFIRM_NOTIFY));
  EXPECT_FALSE(first.Has(kGame, GC_SKIP_SET_PIECE_NOTIFY));
}

TEST_F(GameTest, AGameWithAHandicapIsJudgedAsItIsCounted) {
  for (const int handicap : {1, 4}) {
    SCOPED_TRACE(handicap);
    proto::game::GameRule rule = Rule(E_ChineseRule, 0);
    rule.set_handicap(handicap);
    Invite(rule);
    // With a handicap of four white begins, otherwise black. Dividing by two gives each column to
    // one black and one white stone, and the row is chosen by colour, so the walls are the same in
    // both cases.
    for (int move = 0; move < 18; ++move) Play(move / 2, ToMove().IsBlack() ? 4 : 5);
    for (const int x : {1, 1, 4, 4, 7, 7}) Play(x, ToMove().IsBlack() ? 1 : 7);
    ASSERT_EQ(one_.Tell(GC_JUDGMENT_FORMS_REQUEST), 0);
    const auto judge = one_.Hear<JudgmentFormsResultNotify>(GC_JUDGMENT_FORMS_RESULT_NOTIFY).judge();
    Pass();
    Pass();
    const auto count = one_.Hear<CalculateConfirmNotify>(GC_CALCULATE_CONFIRM_NOTIFY);
    two_.Hear<CalculateConfirmNotify>(GC_CALCULATE_CONFIRM_NOTIFY);
    // The count gives a winner and an amount. Here it becomes a signed number, positive for black,
    // so it can be compared with the difference in the judgement.
    const double stones = count.win_color() == BLACK ? count.win_count() : -count.win_count();
    // The client shows the one in points, the other in stones.
    EXPECT_NEAR(std::stod(judge.black_points()) - std::stod(judge.white_points()) + judge.black_capture() -
                    judge.white_capture() - 2 * std::stod(judge.komi()),
                2 * stones, 0.01);
    // Black has 45 of 81, which is 4.5 above half. Four handicap stones cost him half their
    // number, 2, which leaves 2.5. The difference in points is twice as large: 9 and 5.
    EXPECT_NEAR(stones, handicap == 1 ? 4.5 : 2.5, 0.01);
    for (Gamer* player : {&one_, &two_}) EXPECT_EQ(player->AnswerCount(true, CPT_RESULT), 0);
    ExpectEnd(BLACK, EER_CALCULATE_END, qRound(stones * 100));
  }
}

// Black has the larger side, and far from his wall nothing there is near a stone.
TEST_F(GameTest, LargeOpenSidesBelongToWhoWalledThemOff) {
  for (const auto& [size, wall] : {std::pair{9, 3}, {13, 5}, {19, 8}}) {
    SCOPED_TRACE(size);
    Invite(Rule(E_ChineseRule, 375, size));
    for (int y = 0; y < size; ++y) PlayAll({{wall, y}, {wall - 1, y}});
    // On 9 lines with the wall on column 3 black has 6 columns, 54 points of area. Without the 9
    // stones of the wall 45 are left. White has columns 0 to 2, one of them his wall, so 2 times 9
    // = 18.
    const int area = (size - wall) * size;
    const Json points = JudgePoints(one_.Board().GetCurBoardCellData(), size);
    EXPECT_EQ(points["BlackPoints"].ToText().toInt(), area - size);
    EXPECT_EQ(points["WhitePoints"].ToText().toInt(), (wall - 1) * size);
    Pass();
    Pass();
    for (Gamer* player : {&one_, &two_}) {
      const auto count = player->Hear<CalculateConfirmNotify>(GC_CALCULATE_CONFIRM_NOTIFY);
      EXPECT_EQ(count.win_color(), BLACK);
      EXPECT_EQ(count.black_shuzi(), area);
    }
    // A refusal by white sends the game on. The passes were two, so black is to move again.
    EXPECT_EQ(White().AnswerCount(false, CPT_RESULT), 0);
    Play(size - 1, 0);
    // The program is asked to end the game for the side that is to move. White is behind and is
    // turned away. After his move at 0,0 black asks the same, and the game ends in his favour.
    EXPECT_EQ(White().Tell(GC_AI_JUDGE_REQUEST), 109041) << "white is behind";
    Play(0, 0);
    EXPECT_EQ(Black().Tell(GC_AI_JUDGE_REQUEST), 0);
    ExpectEnd(BLACK, EER_AI_JUDGE, 0);
  }
}

TEST_F(GameTest, NoVerdictWhileTheBorderIsOpen) {
  Invite(Rule(E_ChineseRule, 375));
  // The walls reach down to the fifth of nine rows. Below them the sides aren't divided yet, so
  // even black, who has more room, gets no verdict.
  for (int y = 0; y < 5; ++y) PlayAll({{3, y}, {2, y}});
  EXPECT_EQ(Black().Tell(GC_AI_JUDGE_REQUEST), 109040);
  Play(3, 5);  // the game goes on
}

TEST_F(GameTest, DrawsResignationsAndTheRematch) {
  Match();
  EXPECT_EQ(ToMove().Tell(GC_DRAW_REQUEST), NEC_CANNOT_DRAW);  // too early
  PlayRandomly(12);
  ASSERT_EQ(ToMove().Tell(GC_DRAW_REQUEST), 0);
  EXPECT_EQ(Waiting().Hear<DrawConfirmNotify>(GC_DRAW_CONFIRM_NOTIFY).requester_uid(), ToMove().uid);
  EXPECT_EQ(Waiting().Say<DrawAnswerRequest>(GC_DRAW_ANSWER_REQUEST, true), 0);
  EXPECT_TRUE(ToMove().Hear<DrawAnswerRequest>(GC_DRAW_ANSWER_NOTIFY).accept());
  ExpectEnd(0, EER_DRAW_AGREE, 0);

  const qint64 black = Black().uid;
  // The number of the game is kept, since the rematch has to be a game of its own with another
  // one.
  const auto first = one_.start.chess_id();
  ASSERT_EQ(one_.Tell(GC_CONTINUE_GAME_REQUEST), 0);
  two_.Hear<ContinueGameConfirmNotify>(GC_CONTINUE_GAME_CONFIRM_NOTIFY);
  EXPECT_EQ(two_.Say<ContinueGameAnswerRequest>(GC_CONTINUE_GAME_ANSWER_REQUEST, true), 0);
  one_.Start();
  two_.Start();
  // Colours change with the rematch: who had black now has white. Black and White follow this, as
  // Start has read the new notice.
  EXPECT_EQ(White().uid, black);
  EXPECT_NE(one_.start.chess_id(), first);
  PlayRandomly(12);
  ExpectSameBoards();
  // Read after the colours have changed and before the resignation, so that the right player's
  // wins are compared.
  const int won = service_.players().Find(Black().uid)->won;
  EXPECT_EQ(White().Tell(GC_GIVE_UP_REQUEST), 0);
  ExpectEnd(BLACK, EER_OPP_RESIGN, 0);
  EXPECT_EQ(service_.players().Find(Black().uid)->won, won + 1);

  ASSERT_EQ(one_.Tell(GC_CONTINUE_GAME_REQUEST), 0);
  EXPECT_EQ(two_.Say<ContinueGameAnswerRequest>(GC_CONTINUE_GAME_ANSWER_REQUEST, false), 0);
  EXPECT_FALSE(one_.Hear<ContinueGameResultNotify>(GC_CONTINUE_GAME_RESULT_NOTIFY).accept());
  Match();  // a new game with fewer moves than count
  Play(4, 4);
  // One move has been made. A resignation after so few has no winner and isn't a loss.
  EXPECT_EQ(one_.Tell(GC_GIVE_UP_REQUEST), 0);
  ExpectEnd(0, EER_INVALIDGAME_ROUNDNUM_TOO_SMALL, 0);
}

TEST_F(GameTest, TimeRunsOutPeriodByPeriod) {
  BeginFriendly();
  PlayRandomly(10);
  const int mover = ToMove().IsBlack() ? BLACK : WHITE;
  // Exactly the 60 seconds of the main time. Its end isn't announced; only a period that is used
  // up is.
  Advance(60);
  EXPECT_FALSE(one_.Has(kGame, GC_GAME_COUNTDOWN_NOTIFY));
  // The first period of 20 seconds is gone, and two are left.
  Advance(20);
  const auto clock = one_.Hear<GameCountdownNotify>(GC_GAME_COUNTDOWN_NOTIFY);
  EXPECT_EQ(clock.uid(), ToMove().uid);
  EXPECT_EQ(clock.remaining_dumiao_num(), 2);
  // Fifteen of the twenty seconds are used. The move that follows comes in time, so the number of
  // periods stays and the full 20 are there again.
  Advance(15);
  const GoMove move = plain_go::Move(one_.Board());
  ASSERT_EQ(ToMove().Play(move.x, move.y), 0);
  EXPECT_EQ(one_.HearMove().countdown().remaining_dumiao_time(), 20);  // the period begins anew
  two_.HearMove();
  // One move by the opponent, so that the player with two periods left is on the clock again when
  // he asks.
  PlayRandomly(1);
  ASSERT_EQ(ToMove().AskTakeBack(), 0);
  Advance(10);  // clocks rest while a question is open
  EXPECT_EQ(ToMove()
                .Ask<FetchGameCountdownResponse>(kGame, GC_FETCH_GAME_COUNTDOWN_REQUEST, GiveUpRequest())
                .countdowns_size(),
            2);
  // With the ten above this makes 15 seconds without an answer, which count as a no.
  Advance(5);
  EXPECT_FALSE(ToMove().Hear<UndoSetPieceAnswerRequest>(GC_UNDO_SET_PIECE_ANSWER_NOTIFY).accept());
  // Two periods are 40 seconds, so 39 must not end the game. Had the clock run during the
  // question, it would be over by now.
  Advance(39);
  EXPECT_FALSE(one_.Has(kGame, GC_SET_GAME_END_NOTIFY));
  Advance(3);
  // Black is 1 and white 2, so 3 less the mover gives the other colour as the winner.
  ExpectEnd(3 - mover, EER_OPP_OVERTIME, 0);
}

TEST_F(GameTest, OnlyTheVeryFirstMovesAreLimited) {
  Match(27369);  // friendly, with five minutes, of which the first move may take thirty seconds
  PlayAll({{2, 2}, {6, 6}});
  // More than the thirty seconds for a first move. Black has made his, so only his main time runs.
  Advance(35);
  ASSERT_EQ(Black().AskTakeBack(), 0);
  White().Say<UndoSetPieceAnswerRequest>(GC_UNDO_SET_PIECE_ANSWER_REQUEST, true);
  // Both moves are taken back and the board is empty. The limit for the first move must not come
  // back with it, although black has thought for more than 35 seconds.
  Advance(2);
  EXPECT_TRUE(games_.RoomOf(one_.uid)->IsRunning());
  one_.Tell(GC_GIVE_UP_REQUEST);
  ExpectEnd(0, EER_INVALIDGAME_ROUNDNUM_TOO_SMALL, 0);
  EXPECT_EQ(one_.Tell(GC_JUDGMENT_FORMS_REQUEST), 0) << "the final board can be judged";

  const int draws = service_.players().Find(one_.uid)->drawn;
  Match(21369);
  Play(2, 2);
  // Black has moved, white hasn't yet. The game ends without a winner, and the check below sees to
  // it that this isn't entered as a draw.
  Advance(32);
  ExpectEnd(0, EER_FIRST_STONE_TIMEOUT, 0);
  EXPECT_EQ(service_.players().Find(one_.uid)->drawn, draws);
}

TEST_F(GameTest, AConnectionLostAndBackChangesNothing) {
  Match();
  PlayRandomly(11);
  Gamer& gone = ToMove();
  Gamer& here = Waiting();
  // Board and number before the break, from the player who stays. The other must find just this
  // when he returns.
  const auto before = here.Rebuilt();
  gone.Disconnect();
  const auto notice = here.Hear<OpponentOfflineNotify>(GC_OPPONENT_OFFLINE_NOTIFY);
  EXPECT_EQ(notice.offline_uid(), gone.uid);
  EXPECT_EQ(notice.countdown_time(), 180);
  Advance(100);
  ASSERT_TRUE(gone.Connect());
  // On login a player is told that he is bound to a game and on which kind of server, so that his
  // client knows where to go on.
  const auto login = gone.Ask<proto::room::LoginGameSvrMgrResponse>(
      kManager, proto::room::RM_LOGIN_GAME_SVR_MGR_REQUEST, proto::room::LoginGameSvrMgrRequest());
  EXPECT_EQ(login.lock_response().result(), 0);
  EXPECT_EQ(login.lock_response().server_type(), kGame);
  const auto back = gone.Ask<ReconnectGameResponse>(kGame, GC_RECONNECT_GAME_REQUEST, GiveUpRequest());
  EXPECT_EQ(back.game_env().game_state(), proto::room::RGS_PLAY);
  for (const GameUserInfo& user : back.game_env().game_users()) {
    EXPECT_FALSE(user.is_offline());
    // A hundred seconds have passed, more than the whole main time of 60. So much can be left only
    // if the clock rested during the absence.
    EXPECT_GE(user.remaining_jushi_time(), 55);  // the clocks stood still
  }
  EXPECT_EQ(here.Hear<OpponentReconnectNotify>(GC_OPPONENT_RECONNECT_NOTIFY).reconnect_uid(), gone.uid);
  EXPECT_EQ(gone.Rebuilt(), before);
  gone.Disconnect();
  // The 180 seconds are for all absences together. 100 are used, so the second time at most 80
  // remain, and one second more ends the game.
  EXPECT_LE(here.Hear<OpponentOfflineNotify>(GC_OPPONENT_OFFLINE_NOTIFY).countdown_time(), 80);
  Advance(81);
  EXPECT_EQ(here.Hear<SetGameEndNotify>(GC_SET_GAME_END_NOTIFY).reason(), EER_OPP_OFFLINE_TIMEOUT);
}

TEST_F(GameTest, ARestartOfTheServerOnlyInterrupts) {
  Match();
  PlayRandomly(6);
  games_.GoDown(5);
  for (Gamer* player : {&one_, &two_}) {
    EXPECT_GT(player->Hear<ServiceDownNotify>(GC_GAME_SERVICE_DOWN_NOTIFY).max_wait_time_s(), 0);
    // The server is still down: it was announced for five seconds, and none have passed for the
    // game.
    EXPECT_NE(player->Tell(GC_GAME_RECOVER_READY), 0);
  }
  Advance(6);
  EXPECT_EQ(one_.Tell(GC_GAME_RECOVER_READY), 0);
  // Only one_ has said that he is ready. A move made now would reach an opponent who hasn't come
  // back.
  EXPECT_EQ(ToMove().Play(8, 8), NEC_CHECK_SYC_ERROR);  // not before both are back
  EXPECT_EQ(two_.Tell(GC_GAME_RECOVER_READY), 0);
  one_.Hear<GameRecoverNotify>(GC_GAME_RECOVER_NOTIFY);
  EXPECT_EQ(two_.Hear<GameRecoverNotify>(GC_GAME_RECOVER_NOTIFY).countdowns_size(), 2);
  PlayRandomly(6);
  ExpectSameBoards();
}

TEST_F(GameTest, JudgementsNameTheOwners) {
  Match();
  PlayRandomly(8);
  ASSERT_EQ(one_.Tell(GC_JUDGMENT_FORMS_REQUEST), 0);
  const auto judgement = one_.Hear<JudgmentFormsResultNotify>(GC_JUDGMENT_FORMS_RESULT_NOTIFY);
  EXPECT_EQ(judgement.china_position_judge().size(), 361u);
  // The rule's 375 hundredths, shown to the players as a decimal number of stones.
  EXPECT_EQ(judgement.judge().komi(), "3.75");
}

TEST_F(GameTest, WatchersAreToldWhatThePlayersAreTold) {
  BeginFriendly();
  PlayAll({{4, 4}, {2, 2}, {1, 3}, {2, 4}, {2, 3}});
  const qint64 game = static_cast<qint64>(one_.start.chess_id());
  // The question of a watcher comes over HTTP with the number of the running game. It carries the
  // default komi of 650 although this game has 375, and the points must be the players' all the
  // same.
  const Json watched = JudgePoints(one_.Board().GetCurBoardCellData(), 9, 0, game);
  ASSERT_EQ(one_.Tell(GC_JUDGMENT_FORMS_REQUEST), 0);
  const auto played = one_.Hear<JudgmentFormsResultNotify>(GC_JUDGMENT_FORMS_RESULT_NOTIFY).judge();
  EXPECT_EQ(watched["BlackPoints"].ToText().toStdString(), played.black_points());
  EXPECT_EQ(watched["WhitePoints"].ToText().toStdString(), played.white_points());
}

TEST_F(GameTest, WatchersAreToldWhenTheClocksStand) {
  Match();
  PlayRandomly(12);
  std::vector<int> told;
  // Listens where those who watch are told. Other notices are passed over, so that what is left
  // shows when the clocks stood and when they went on.
  games_.RoomOf(one_.uid)->witnesses.push_back([&](int id, const auto&) {
    if (id == GC_GAME_PAUSE_NOTIFY || id == GC_GAME_RESUME_NOTIFY) told.push_back(id);
  });
  // Three ways in which the clocks come to stand, each ended so that the same game goes on and the
  // next can be tried.
  const std::pair<const char*, std::function<void()>> halts[] = {
      {"count",
       [&] {
         ToMove().Tell(GC_CALCULATE_REQUEST);
         EXPECT_EQ(told.size(), 1u);
         Waiting().AnswerCount(false, CPT_START);
       }},
      {"draw",
       [&] {
         ToMove().Tell(GC_DRAW_REQUEST);
         Waiting().Say<DrawAnswerRequest>(GC_DRAW_ANSWER_REQUEST, false);
       }},
      {"restart",
       [&] {
         games_.GoDown(5);
         Advance(6);
         for (Gamer* player : {&one_, &two_}) player->Tell(GC_GAME_RECOVER_READY);
       }},
  };
  for (const auto& [name, halt] : halts) {
    SCOPED_TRACE(name);
    halt();
    EXPECT_TRUE(TestPlayer::Until([&] { return told.size() == 2; }));
    // Exactly one pause and then one resumption. The exchange also empties the list for the next
    // way.
    EXPECT_EQ(std::exchange(told, {}), (std::vector<int>{GC_GAME_PAUSE_NOTIFY, GC_GAME_RESUME_NOTIFY}));
  }
}

TEST_F(GameTest, PositionsAreJudgedToo) {
  QString cells(361, u'0');
  // A cell is row times 19 plus column, on a board of 9 lines too. Black gets row 4 and white row
  // 5.
  for (int x = 0; x < 9; ++x) cells[4 * 19 + x] = u'1', cells[5 * 19 + x] = u'2';
  const Json points = JudgePoints(cells, 9, 2);
  // Four empty rows of nine are 36, and the two captures make 38. White has three rows, 27. The
  // same board in stones, below, counts black's wall and no captures: 45.
  EXPECT_EQ(points["BlackPoints"].ToText(), "38");
  EXPECT_EQ(points["WhitePoints"].ToText(), "27");
  EXPECT_EQ(points["fKomi"].ToInt(), 650);
  const Json stones = JudgeStones(cells);
  EXPECT_EQ(stones["black_points"].ToText(), "45");
  EXPECT_EQ(stones["komi"].ToText(), "7.5");
}

TEST_F(GameTest, NeitherColourIsFavoured) {
  GoPosition opening;
  for (const auto& [x, y] : {std::pair{15, 3}, {3, 15}, {16, 15}, {3, 3}, {14, 16}, {13, 2}, {2, 5}, {9, 3}})
    opening.moves.push_back(
        {x, y, opening.moves.size() % 2 ? ::StoneColor::SC_WHITE : ::StoneColor::SC_BLACK});
  BoardData board;
  ASSERT_TRUE(opening.Replay(&board));
  QString cells = board.GetCurBoardCellData();
  // Komi is 0, for with a komi the two judgements couldn't mirror each other.
  const Json judged = JudgePoints(cells, 19, 0, 1, 0);
  // Both colours are exchanged in one step per cell. Done one after the other, the second exchange
  // would undo the first.
  for (QChar& cell : cells) cell = cell == u'1' ? u'2' : cell == u'2' ? u'1' : cell;
  const Json swapped = JudgePoints(cells, 19, 0, 1, 0);
  // Otherwise two judgements that say nothing at all would agree as well.
  EXPECT_NE(judged["BlackPoints"].ToText(), "0");
  EXPECT_NEAR(judged["BlackPoints"].ToText().toInt(), swapped["WhitePoints"].ToText().toInt(), 1);
  EXPECT_NEAR(judged["WhitePoints"].ToText().toInt(), swapped["BlackPoints"].ToText().toInt(), 1);
}

TEST_F(GameTest, AGameWithoutKomiIsNotJudgedAsOneWithIt) {
  GoPosition opening;
  // The same position is estimated with a komi of 7.5 first. The question after it has none, so an
  // estimate taken over from the first would be off by about that much, more than the 3 allowed.
  opening.komi = 7.5;
  opening.moves = {{15, 3, ::StoneColor::SC_BLACK}, {3, 15, ::StoneColor::SC_WHITE}};
  bool isTold = false;
  Estimates::Of(service_).Curve(opening, [&](const auto&) { isTold = true; });
  ASSERT_TRUE(TestPlayer::Until([&] { return isTold; }));
  BoardData board;
  ASSERT_TRUE(opening.Replay(&board));
  const Json judged = JudgePoints(board.GetCurBoardCellData(), 19, 0, 1, 0);
  EXPECT_NEAR(judged["BlackPoints"].ToText().toInt(), judged["WhitePoints"].ToText().toInt(), 3);
}

TEST_F(GameTest, APositionOfAKnownGameIsJudgedAsItsCurveWillSay) {
  GameRecord game = GameWithALostGroup();
  game.black.uid = one_.uid;
  const qint64 id = RecordStore(service_).Add(game);
  std::map<int, int> judged;
  // Two positions, one before the move that loses the group and one after it, since the lead
  // changes most there.
  for (const int stones : {kLosingMove - 3, kLosingMove}) {
    BoardData board;
    ASSERT_TRUE(game.PositionAfter(stones).Replay(&board));
    const Json points = JudgePoints(board.GetCurBoardCellData(), game.size, board.blackTaken(), id);
    judged[stones] = points["BlackPoints"].ToText().toInt() - points["WhitePoints"].ToText().toInt();
  }
  std::vector<Estimate> curve;
  Estimates::Of(service_).Curve(game.Position(), [&](const std::vector<Estimate>& found) { curve = found; });
  ASSERT_TRUE(TestPlayer::Until([&] { return !curve.empty(); }, 60'000));
  // The judgement leaves komi out and the curve has it in its lead, so 6.5 are taken off here. The
  // estimate after n moves is at n - 1.
  for (const auto& [stones, lead] : judged) EXPECT_NEAR(lead - 6.5, curve[stones - 1].lead, 1) << stones;
}

// Half a stone decides games.
TEST_F(GameTest, FinishedBoardsAreCountedToTheStone) {
  struct Case {
    // The board is one string of 81 characters, row after row, with X for black and O for white.
    // The two results add up to 81, as points that belong to nobody are shared: in the first board
    // the two between go one to each.
    const char *what, *board, *black, *white;
  };
  for (const Case& c : {Case{"a seki: the two points between are nobody's",
                             "XX.OX...."
                             "XXXOX..X."
                             "X.OOX...."
                             "OOOXX...."
                             "XXXXXXXXX"
                             "OOOOOOOOO"
                             "....O...."
                             "....O...."
                             "....O....",
                             "37", "44"},
                        Case{"the last stone below is one of a living group, J6 touches both",
                             "OO......."
                             "XOOO..OO."
                             "XXXXOOXOO"
                             ".XOOXOXX."
                             ".XO.XOXXX"
                             ".XOXXXXOX"
                             ".X.XOOOOO"
                             "...XO...."
                             "...XXO...",
                             "42.5", "38.5"},
                        Case{"a seki of three stones that look like strays",
                             "XXXXXXXXX"
                             "X........"
                             "XXXXX...."
                             "OOOOXXXXX"
                             "OOOOOOOOO"
                             "........."
                             "OOOOOOOOO"
                             "OXXXXXXXO"
                             "OX.OOO.XO",
                             "42", "39"},
                        Case{"a stray group of five, which could live if its owner hadn't passed",
                             "....XO..."
                             "....XO..."
                             "....XO..."
                             "....XO..."
                             ".O..XO..."
                             "OO..XO..."
                             "OO..XO..."
                             "....XO..."
                             "....XO...",
                             "45", "36"},
                        Case{"the engine took the second end of this board for that of another",
                             ".....OX.."
                             ".....OX.."
                             "..X..OX.."
                             ".....OX.."
                             ".....OX.."
                             ".....OX.."
                             ".....OX.."
                             "....XOX.."
                             "..XXXOX..",
                             "27", "54"},
                        Case{"a stray in each half, where the engine sees room to live",
                             "....XO..."
                             "....XO..."
                             "....XO..."
                             "....XO..."
                             "....XO..."
                             "....XO..."
                             ".O..XO..."
                             "....XO..."
                             "....XO.X.",
                             "45", "36"},
                        Case{"an open ko: its last stone stays",
                             "....XO..."
                             "....XO..."
                             "....XO..."
                             "....XO..."
                             "...X.XO.."
                             "....XO..."
                             "....XO..."
                             "....XO..."
                             "....XO...",
                             "46", "35"},
                        Case{"without a stone nothing of the last board is left",
                             "........."
                             "........."
                             "........."
                             "........."
                             "........."
                             "........."
                             "........."
                             "........."
                             ".........",
                             "40.5", "40.5"}}) {
    // The nine rows are spread over rows of 19: character 80, the last, goes to 8 * 19 + 8 = 160.
    QString cells(361, u'0');
    for (int i = 0; i < 81; ++i)
      if (c.board[i] != '.') cells[i / 9 * 19 + i % 9] = c.board[i] == 'X' ? u'1' : u'2';
    const Json count = JudgeStones(cells);
    EXPECT_EQ(count["black_points"].ToText(), c.black) << c.what;
    EXPECT_EQ(count["white_points"].ToText(), c.white) << c.what;
    // Then the engine itself is asked, once for each colour as the last to pass. Who passed last
    // must not change what belongs to whom.
    for (const auto passer : {::StoneColor::SC_BLACK, ::StoneColor::SC_WHITE}) {
      GoPosition game = GoPosition::FromCells(cells, 9, ChessUtil::GetOpponentStone(passer));
      game.moves.push_back(GoMove::Pass(passer));
      BoardData board;
      ASSERT_TRUE(game.Replay(&board));
      // The count comes later through the callback. Zero stands for no answer yet, which works
      // because black has something on each of these boards.
      double black = 0;
      games_.Engine().Count(game, [&](const auto& end) { black = GoScore(board, end->owners).black.area; });
      ASSERT_TRUE(TestPlayer::Until([&] { return black > 0; }));
      EXPECT_EQ(QString::number(black), c.black) << c.what << ", whoever passed last";
    }
  }
}

TEST_F(GameTest, TheHousePlaysWithWhoWaitsAlone) {
  QTemporaryDir folder;
  Service service{ServiceOptions{0, 0, 0, folder.path(), 0.05}};
  ASSERT_TRUE(service.Listen());
  GameServer& games = GameServer::Of(service);
  // The house doesn't take time to think for show, so a whole game fits into a test.
  games.housePace = 0;
  Gamer player(service, 10001);
  ASSERT_TRUE(player.Connect());
  ASSERT_EQ(AskMatch(player, kSmallField), 0);
  Enter(player);
  player.Start();
  const auto own = player.IsBlack() ? ::StoneColor::SC_BLACK : ::StoneColor::SC_WHITE;
  const auto room = games.RoomOf(player.uid);
  ASSERT_TRUE(room);
  // Set on the server, for the seat of the house. The test needs both ways to a count, its request
  // and the two passes.
  room->Other(*room->SeatOf(player.uid)).passes = 3;  // it has none left, and asks for the count
  bool refused = false, agreed = false;
  int moves = 0;
  // The limit keeps a game that doesn't come to an end from running on. The checks after the loop
  // then fail.
  for (; !agreed && moves < 300; ++moves) {
    if (player.room->GetChessData().currStone() != own) {
      ASSERT_TRUE(TestPlayer::Until([&] {
        // No time passes for the clocks, but the server gets a chance to let the house move.
        games.Advance(0);  // it needn't wait for the next tick
        return player.Has(kGame, GC_SET_PIECE_NOTIFY) || player.Has(kGame, GC_SKIP_SET_PIECE_NOTIFY) ||
               player.Has(kGame, GC_CALCULATE_CONFIRM_NOTIFY);
      }));
      if (player.Has(kGame, GC_SET_PIECE_NOTIFY)) player.HearMove();
      if (player.Has(kGame, GC_SKIP_SET_PIECE_NOTIFY)) player.HearPass();
    } else {
      std::optional<GoMove> move;
      // The test's player gets his moves from the same engine, for the position as the server has
      // it. The answer arrives later, so the loop waits for it.
      games.Engine().Move(room->Position(), 5, [&](const GoMove& found) { move = found; });
      ASSERT_TRUE(TestPlayer::Until([&] { return move.has_value(); }));
      if (!move->IsPass()) {
        ASSERT_EQ(player.Play(move->x, move->y), 0);
        player.HearMove();
      } else {
        room->SeatOf(player.uid)->passes = 0;  // the program may want more than a player has
        ASSERT_EQ(player.Pass(), 0);
        player.HearPass();
      }
    }
    if (player.Has(kGame, GC_CALCULATE_CONFIRM_NOTIFY) || room->Open() == GameRoom::Question::Counting) {
      const auto question = player.Hear<CalculateConfirmNotify>(GC_CALCULATE_CONFIRM_NOTIFY);
      // A proposal to count is refused, and a finished count is accepted. The game must therefore
      // go on after the no until two passes have led to a result.
      agreed = question.type() == CPT_RESULT;
      refused |= !agreed;
      EXPECT_EQ(player.AnswerCount(agreed, question.type()), 0);
    }
  }
  EXPECT_TRUE(refused && agreed) << "it goes on after a no";
  EXPECT_EQ(player.Hear<SetGameResultNotify>(GC_SET_GAME_RESULT_NOTIFY).reason(), EER_CALCULATE_END);
  // The house agrees to a rematch by itself; nobody in the test answers for it.
  ASSERT_EQ(player.Tell(GC_CONTINUE_GAME_REQUEST), 0);
  player.Start();
}

TEST_F(GameTest, TheHouseWaitsForWhoReadsAnInvitation) {
  QTemporaryDir folder;
  Service service{ServiceOptions{0, 0, 0, folder.path(), 0.05}};
  ASSERT_TRUE(service.Listen());
  Gamer player(service, 10001), friendly(service, 10002);
  for (Gamer* each : {&player, &friendly}) ASSERT_TRUE(each->Connect());
  proto::room::GameRuleAnswerRequest no;
  no.set_session_id(Invited(friendly, player));
  no.set_accept(false);
  ASSERT_EQ(AskMatch(player, kSmallField), 0);
  const auto isSeated = [&] { return GameServer::Of(service).IsBusy(player.uid); };
  // While his invitation is unanswered the player isn't seated, although the house would have come
  // long ago. After his no, the same condition has to become true.
  EXPECT_FALSE(TestPlayer::Until(isSeated, 200));
  player.Send(kManager, proto::room::GC_GAME_RULE_ANSWER_REQUEST, no);
  EXPECT_TRUE(TestPlayer::Until(isSeated));
}

TEST_F(GameTest, TheProgramAnswersWithLegalMoves) {
  using namespace proto::ai_svr;
  for (const int size : {9, 13, 19})
    for (const int level : {0, 2, 4}) {
      SCOPED_TRACE(testing::Message() << size << " lines, level " << level);
      BoardData board;
      board.Init(size, 0, nullptr, 0, true);
      GetNextMoveRequest request;
      request.set_ai_level(level);
      request.set_broad_size(size);
      // The request holds all stones so far and grows by the move just received, so each question
      // describes the whole position. The test's own board checks that the move is legal and
      // supplies the next colour.
      for (int round = 1; round <= 5; ++round) {
        request.set_next_color(static_cast<int>(board.GetCurrStone()));
        request.set_round(round);
        const auto move = one_.Ask<GetNextMoveResponse>(ConstCfg::AI_SVR, AI_SVR_GET_NEXT_MOVE, request);
        ASSERT_TRUE(move.has_ret() && move.ret() == 0 && move.flag() == 0);
        ASSERT_EQ(move.round(), round);
        ASSERT_EQ(move.color(), request.next_color());
        int taken;
        ASSERT_EQ(board.PutStone(move.pos_x(), move.pos_y(), taken), PutStoneResult::PUTSTONE_SUCCESS);
        SetPieceNotify* stone = request.add_set_pieces();
        stone->set_x(move.pos_x());
        stone->set_y(move.pos_y());
        stone->set_color(static_cast<proto::game::StoneColor>(move.color()));
        board.SetCurrStone(ChessUtil::GetOpponentStone(board.GetCurrStone()));
      }
      *request.add_set_pieces() = request.set_pieces(0);  // a stone on a stone
      // The first stone has been added a second time. Such a position can't be replayed, and the
      // answer must be an error instead of a move.
      const auto refused = one_.Ask<GetNextMoveResponse>(ConstCfg::AI_SVR, AI_SVR_GET_NEXT_MOVE, request);
      EXPECT_EQ(refused.ret(), COMMON_ERROR);
    }
}

namespace {

// Fields that a message may have, with values that no client means.
std::string AbsurdMessage(QRandomGenerator& random, int depth = 0) {
  // Writes the wire format of protobuf by hand. A tag below 16 fits with its type into one byte:
  // 15 << 3 | 2 is 122. About half of the fields are left out, and messages are nested at most two
  // deep.
  std::string bytes;
  for (int tag = 1; tag < 16; ++tag) {
    if (random.bounded(2)) continue;
    if (depth < 2 && random.bounded(3) == 0) {
      // Cut to 127 bytes because the length is written as a single byte, and above that a varint
      // needs two. The cut may fall inside a field, which makes the inner message still odder.
      const std::string inner = AbsurdMessage(random, depth + 1).substr(0, 127);
      bytes += {static_cast<char>(tag << 3 | 2), static_cast<char>(inner.size())};
      bytes += inner;
      continue;
    }
    // Small numbers that could be meant, a player who exists, and the ends of the 32 and 64 bit
    // ranges. 0xffffffff80000000 is how the smallest 32 bit integer is sent.
    const quint64 numbers[] = {0, 1, 2, 9, 19, 10001, 0x7fffffff, 0xffffffff80000000, ~0ull, 1ull << 63};
    bytes += static_cast<char>(tag << 3);
    quint64 number = numbers[random.bounded(10)];
    // Seven bits at a time, the lowest first, with the high bit set as long as more follow. 10001
    // becomes 0x91 and 0x4e: 17 with the high bit, then 78.
    for (; number > 127; number >>= 7) bytes += static_cast<char>(number | 128);
    bytes += static_cast<char>(number);
  }
  return bytes;
}

}  // namespace

TEST_F(GameTest, AbsurdRequestsAreSurvived) {
  Match();
  // A fixed seed, so that a failure comes back with the next run.
  QRandomGenerator random(7);
  // The server, its first id and the id after its last. Together 676 ids, so ten rounds send 6760
  // messages, by the two players in turn.
  const std::tuple<int, int, int> servers[] = {{kGame, 100, 520},
                                               {kManager, 100000, 100150},
                                               {ConstCfg::AI_SVR, 1000, 1010},
                                               {ConstCfg::SVR_TYPE_ROOM_USER_LIST_SVR, 300, 310},
                                               {ConstCfg::SVR_TYPE_KAIRO, 12301, 12387}};
  for (int round = 0; round < 10; ++round)
    for (const auto& [server, first, last] : servers)
      for (int id = first; id < last; ++id) {
        FGW::UpdateSessionResponse carrier;  // keeps fields that it doesn't know
        carrier.ParseFromString(AbsurdMessage(random));
        (id % 2 ? one_ : two_).Send(server, id, carrier);
      }
  // An ordinary question after all that must still get an ordinary answer.
  const auto lock = one_.Ask<proto::room::QueryGameLockResponse>(
      kManager, proto::room::RM_QUERY_GAME_LOCK_REQUEST, proto::room::QueryGameLockRequest());
  EXPECT_TRUE(lock.has_result());
  // An hour of game time, so that whatever the messages have started comes due within the test.
  Advance(3600);
}

namespace {

QByteArray ChildProcesses() {
  // Linux lists the children of a thread here as numbers with spaces between. The process id
  // stands for the main thread. If the file can't be read the result is empty, the same as for no
  // children.
  QFile list(u"/proc/self/task/%1/children"_s.arg(QCoreApplication::applicationPid()));
  return list.open(QIODevice::ReadOnly) ? list.readAll().trimmed() : QByteArray();
}

}  // namespace

TEST_F(GameTest, TheGameGoesOnWhenTheEngineDiesDuringItsCount) {
  if (!games_.Engine().IsInstalled()) GTEST_SKIP() << "gnugo is not installed";
  Match();
  PlayRandomly(12);
  Gamer& asker = ToMove();
  ASSERT_EQ(asker.Tell(GC_CALCULATE_REQUEST), 0);
  EXPECT_EQ(Waiting().AnswerCount(true, CPT_START), 0);
  const QByteArray engines = ChildProcesses();
  // This must stop the test. An empty list splits into one empty piece, which becomes 0, and a
  // kill with 0 goes to the test's own process group.
  ASSERT_FALSE(engines.isEmpty());
  for (const QByteArray& engine : engines.split(' ')) ::kill(engine.toInt(), SIGKILL);
  // The count is given up with a reason of its own, and the players can go on instead of waiting
  // for a result.
  for (Gamer* player : {&one_, &two_})
    EXPECT_EQ(player->Hear<ResumeCountdownNotify>(GC_RESUME_COUNTDOWN_NOTIFY).reason(),
              CALCULATE_HTTP_ABNORMAL);
  // Two passes ask for a count again. That it arrives shows that the server works again after the
  // loss of its engines.
  Pass();
  Pass();
  EXPECT_EQ(asker.Hear<CalculateConfirmNotify>(GC_CALCULATE_CONFIRM_NOTIFY).type(), CPT_RESULT);
}

TEST(GnuGo, LeavesNoProcessBehind) {
  // Compared with a list from before, as other tests in the same run may have left children of
  // their own.
  const QByteArray before = ChildProcesses();
  {
    GnuGo engine;
    if (!engine.IsInstalled()) GTEST_SKIP() << "gnugo is not installed";
    bool played = false;
    engine.Move({}, 5, [&](const GoMove&) { played = true; });
    ASSERT_TRUE(TestPlayer::Until([&] { return played; }));
    // The engine's process stays after its answer, so there is something that the end of the block
    // has to remove.
    EXPECT_NE(ChildProcesses(), before);
    // The question is still open when the engine is destroyed. Its callback must not be called
    // then, and the process has to go all the same.
    engine.Move({}, 5, [&](const GoMove&) { FAIL(); });  // still thinking when the service ends
  }
  EXPECT_EQ(ChildProcesses(), before);
}
