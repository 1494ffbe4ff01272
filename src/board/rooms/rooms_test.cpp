/*
 * Plays games, records, try-plays and broadcasts in memory and compares the rooms with boards,
 * counts and codes known beforehand. The tests feed a room confirmed moves as a server would and
 * read the outcome back through its ChessData. PlayRoom also goes through random scripts, with
 * Server holding a second PlayRoom as the reference. RoomManage and the undo hook of LiveRoom
 * belong to the whole process, so the tests that touch them clear up before they end.
 */
#include <gtest/gtest.h>

#include <random>

#include "board/legacy/board_state.h"
#include "board/rooms/room_manage.h"
#include "engine/literals.h"
#include "game/messages/game.pb.h"
#include "live/messages/broadcast.pb.h"
#include "protocol/transit/messages/transit.pb.h"

namespace {

using enum StoneColor;
using enum PutStoneResult;
using enum SetPutType;

constexpr qint64 kBlack = 11, kWhite = 22;
constexpr ChessboardType kMain = ChessboardType::CT_MAIN;

GameUserInfoPtr Player(qint64 uid) {
  auto player = std::make_shared<proto::game::GameUserInfo>();
  player->set_uid(uid);
  return player;
}

GameRule Rule(int size, ChessRule family = ChessRule::CHINA) {
  GameRule rule;
  rule.setBoardSize(size);
  rule.setChessRule(family);
  rule.setAllowRetractCount(3);
  return rule;
}

qint64 ToMove(PlayRoom& room) {
  return room.GetChessData().currStone() == SC_BLACK ? kBlack : kWhite;
}

// The server of a game: plays random legal moves, passes and undos, and keeps the list for a reconnection.
class Server {
 public:
  explicit Server(const GameRule& rule) : rule_(rule) { Begin(truth_); }
  void Begin(PlayRoom& room) { room.BeginGame(Player(kBlack), Player(kWhite), rule_); }
  // The move is judged on the server's own board, not the client's, which may be stepped back or
  // hold an unconfirmed stone. A point refused there is dropped: it reaches neither room nor the
  // list.
  void Move(PlayRoom& client, int x, int y) {
    if (!truth_.GetChessData().boardData().CanMoveAt(x, y)) return;
    Do(client, {StoneAction::ST_SETPIECE, truth_.GetChessData().currStone(), x, y});
  }
  void Pass(PlayRoom& client) {
    Do(client, {StoneAction::ST_SKIPROUND, truth_.GetChessData().currStone(), 0, 0});
  }
  // An undo joins the list as one more action and nothing is cut from it, so a later replay goes
  // through the undone move and then its undo.
  void Undo(PlayRoom& client) {
    Do(client, {StoneAction::ST_RETRACT, truth_.GetChessData().currStone(), 0, 0});
  }
  // Without rebuild the client begins a fresh game and then gets the whole list. With it, the
  // client goes into OnReconn as it stands and the starting over is left to that call.
  void Reconnect(PlayRoom& client, bool rebuild) {
    if (!rebuild) Begin(client);
    client.OnReconn(Player(kBlack), Player(kWhite), rule_, actions_, rebuild);
  }
  std::string State() { return BoardState(truth_.GetChessData().boardData()); }

 private:
  // The action is stored first and then handed as a list of one to both rooms, through the same
  // entry that a reconnection uses. The players are null because the game has already begun.
  void Do(PlayRoom& client, const SetPieceAction& action) {
    actions_.push_back(action);
    for (PlayRoom* room : {&truth_, &client}) room->OnReconn(nullptr, nullptr, rule_, {action}, false);
  }

  GameRule rule_;
  PlayRoom truth_;
  Vector<SetPieceAction> actions_;
};

// Mixes local clicks, stepping back and forth, server actions and reconnections. Odd seeds play on
// 5x5, even ones on 9x9, and seeds divisible by five take CHIZI: seed 5 is CHIZI on 5x5, seed 10
// on 9x9. std::mt19937 gives the same numbers everywhere, so the seed and step named in a failure
// can be played again.
TEST(PlayRoom, FollowsTheServerThroughAnyScript) {
  for (unsigned seed = 1; seed <= 40; ++seed) {
    std::mt19937 random(seed);
    const auto pick = [&](int below) { return static_cast<int>(random() % below); };
    const GameRule rule = Rule(seed % 2 ? 5 : 9, seed % 5 ? ChessRule::CHINA : ChessRule::CHIZI);
    Server server(rule);
    PlayRoom room;
    server.Begin(room);
    for (int step = 0; step < 300; ++step) {
      const int x = pick(rule.boardSize()), y = pick(rule.boardSize());
      switch (pick(10)) {
        case 0:
        case 1:
        case 2:
          // pick(3) is drawn only after a successful click and is zero about one time in three.
          // The stone then stays unconfirmed, and the steps that follow have to cope with it.
          if (room.ClickChessboard(x, y, ToMove(room)) == PUTSTONE_SUCCESS && pick(3))
            server.Move(room, x, y);
          break;
        case 3:
        case 4:
          server.Move(room, x, y);
          break;
        case 5:
          server.Pass(room);
          break;
        case 6:
          if (pick(4) == 0) server.Undo(room);
          break;
        case 7:
          room.BackwardLocal(1 + pick(4));
          break;
        case 8:
          room.ForwardLocal(pick(4));
          break;
        case 9:
          if (pick(5) == 0) server.Reconnect(room, pick(2));
          break;
      }
      // The client may differ from the server at this point, so its board is compared with a
      // replay of its own data. ASSERT stops at the first difference, since later steps would only
      // build on it.
      ASSERT_EQ(BoardState(room.GetChessData().boardData()), ReplayedState(room.GetChessData()))
          << "seed " << seed << " step " << step;
    }
    // A full reconnection has to wipe out whatever was done locally, so now the two boards must
    // agree. Seeds divisible by three test the rebuild, the others the fresh start.
    server.Reconnect(room, seed % 3 == 0);
    ASSERT_EQ(BoardState(room.GetChessData().boardData()), server.State()) << "seed " << seed;
  }
}

TEST(PlayRoom, AsksBeforeEveryAction) {
  PlayRoom room;
  room.BeginGame(Player(kBlack), Player(kWhite), Rule(9));
  room.Game().ResetPlayerData(0);
  EXPECT_EQ(room.CanSetPutLocal(kBlack, kMain), SPT_CHESS);
  EXPECT_EQ(room.CanSetPutLocal(kWhite, kMain), SPT_INVALID);
  EXPECT_EQ(room.CanSkipRoundLocal(kWhite, kMain), SPT_INVALID_SKIP_ROUND);
  EXPECT_EQ(room.CanRetractLocal(kBlack, kMain), SPT_INVALID);

  EXPECT_EQ(room.ClickChessboard(9, 0, kBlack), PUTSTONE_INVALID);
  EXPECT_EQ(room.ClickChessboard(2, 2, kBlack), PUTSTONE_SUCCESS);
  // The stone at 2,2 still waits for the server. Until SetPieceRemote confirms it, a second click
  // and giving up are both refused.
  EXPECT_EQ(room.ClickChessboard(3, 3, kBlack), PUTSTONE_INVALID);
  EXPECT_EQ(room.CanGiveUpLocal(kBlack), SPT_INVALID);
  room.SetPieceRemote(ChessUtil::GetServerSetPiece(2, 2, SC_BLACK), kBlack);
  EXPECT_EQ(room.CanGiveUpLocal(kBlack), SPT_CHESS);
  room.SetPieceRemote(ChessUtil::GetServerSetPiece(3, 3, SC_WHITE), kWhite);
  EXPECT_EQ(room.CanRetractLocal(kBlack, kMain), SPT_CHESS);
  EXPECT_EQ(room.CanRetractLocal(kWhite, kMain), SPT_INVALID_RETRACT);

  // A refused move hands the turn over all the same.
  room.SetPieceRemote(ChessUtil::GetServerSetPiece(3, 3, SC_BLACK), kBlack);
  // Point 3,3 already holds White's stone, so Black's move adds no round and the count stays at 2.
  EXPECT_EQ(room.GetMainTotalRound(), 2);
  EXPECT_EQ(room.CanSetPutLocal(kWhite, kMain), SPT_CHESS);

  room.setCalcStep(CalcSteps::CalcStep_ManualEdit);
  EXPECT_EQ(room.CanSetPutLocal(0, kMain), SPT_CLEARDEAD);
}

TEST(PlayRoom, ReplayReturnsToTheGame) {
  PlayRoom room;
  room.BeginGame(Player(kBlack), Player(kWhite), Rule(9));
  for (int i = 0; i < 4; ++i)
    room.SetPieceRemote(ChessUtil::GetServerSetPiece(i, 0, i % 2 ? SC_WHITE : SC_BLACK));
  const std::string end = BoardState(room.GetChessData().boardData());
  room.Game().SetStatus(GameStatus::GS_REPLAY);
  room.Game()._operatorId = kBlack;
  room.GetBoardOpStatus()._active = true;
  EXPECT_EQ(room.viewType(), RoomViewType::RVT_REPLAY);
  // From four moves the room goes back to round 3, and a stone is tried there. It doesn't enter
  // the main count, which stays 3 until the end of the try brings back all 4.
  room.GotoRoundRemote(3);
  EXPECT_EQ(room.ClickChessboard(8, 8, kBlack), PUTSTONE_SUCCESS);
  EXPECT_EQ(room.GetMainTotalRound(), 3);
  room.EndExplainTryRemote(kBlack);
  EXPECT_EQ(room.GetMainTotalRound(), 4);
  room.EndReplayRemote(kBlack);
  room.ForwardLocal(0);
  EXPECT_EQ(BoardState(room.GetChessData().boardData()), end);
}

TEST(Room, TriesOnACopy) {
  ChessbookRoom room;
  ChessData record;
  record.preFromProto(9, 0, nullptr, 0, ChessRule::CHIZI);
  record.postFromProto(0);
  StoneColor stone;
  int taken;
  for (int i = 0; i < 6; ++i) record.PutStone(i, 0, stone, taken);
  for (int i = 0; i < 2; ++i) {
    auto chat = std::make_shared<SetPieceBranch>();
    chat->PutStone(8, 8 - i, SC_WHITE);
    chat->currStone = SC_BLACK;
    record.AddBranch(4, chat, BRANCH_CHAT, 2);
  }
  room.SetChessbookData(nullptr, &record);
  const std::string before = BoardState(room.GetChessData().boardData());

  room.StartTry(TryType::None, 4, 0);
  EXPECT_EQ(room.CanRetractLocal(0, kMain), SPT_CHESSBOOK);
  EXPECT_EQ(room.PutStoneLocal(0, 8, stone, taken), PUTSTONE_SUCCESS);
  EXPECT_EQ(room.Room::GetTotalRound(), 4);
  EXPECT_EQ(room.GetChessData().boardData().GetCell(4, 4).stone,
            SC_WHITE);  // the capture-go start went along
  EXPECT_EQ(room.GetCurChessData().boardData().GetCell(4, 4).stone, SC_WHITE);
  int start;
  EXPECT_EQ(room.GetTryBranch(start)->size(), 1);
  EXPECT_EQ(start, 4);
  room.EndTry();

  // Variations are counted from zero, so index 1 is the second one, with its stone at 8,7 and not
  // 8,8. The stone tried after it makes the total 2.
  room.StartTry(TryType::Chat, 4, 1);
  EXPECT_EQ(room.GetCurChessData().boardData().GetCell(8, 7).stone, SC_WHITE);
  EXPECT_EQ(room.PutStoneLocal(0, 8, stone, taken), PUTSTONE_SUCCESS);
  EXPECT_EQ(room.Room::GetTotalRound(), 2);
  SetPieceBranch advice;  // for the variation's first move, which it goes on from
  advice.PutStone(1, 8, SC_BLACK);
  // Rounds go on through the variation: its stone at 8,7 is round 4, the tried one at 0,8 round 5.
  // Advice for round 5 thus keeps the first and takes the place of the second. It is started with
  // the variation still open.
  advice._branchRound = 5;
  room.StartTry(advice, 3);
  EXPECT_EQ(room.GetCurChessData().boardData().GetCell(8, 7).stone, SC_WHITE);
  EXPECT_EQ(room.GetCurChessData().boardData().GetCell(1, 8).stone, SC_BLACK);
  EXPECT_EQ(room.GetCurChessData().boardData().GetCell(0, 8).stone, SC_NONE);
  room.EndTry();

  SetPieceBranch own;
  own.PutStone(7, 7, SC_BLACK);
  // Round 4 means that the branch takes the place of the fourth move. That is the record's stone
  // at 3,0 (i = 3), so the point has to be empty, whichever kind is passed.
  own._branchRound = 4;
  for (const int kind : {0, 3}) {
    room.StartTry(own, kind);
    EXPECT_EQ(room.GetBoardOpStatus()._startRound, 4);
    EXPECT_EQ(room.GetCurChessData().boardData().GetCell(7, 7).stone, SC_BLACK) << kind;
    EXPECT_EQ(room.GetCurChessData().boardData().GetCell(3, 0).stone, SC_NONE) << kind;
    room.EndTry();
  }
  EXPECT_EQ(BoardState(room.GetChessData().boardData()), before);
}

TEST(RefBookRoom, WorksOnItsOwnVariation) {
  PlayRoom played;
  played.BeginGame(Player(kBlack), Player(kWhite), Rule(9));
  for (int i = 0; i < 4; ++i)
    played.SetPieceRemote(ChessUtil::GetServerSetPiece(i, 0, i % 2 ? SC_WHITE : SC_BLACK));
  played.GetBoardOpStatus()._startRound = 3;
  RefBookRoom room;
  ASSERT_TRUE(room.CreateNewBranch(played));
  EXPECT_EQ(room.GetBranchRound(), 3);
  EXPECT_TRUE(room.CanPutStone(5, 5));
  int correct = 0, start;
  EXPECT_EQ(room.PutStone(5, 5, SC_NONE, correct), PUTSTONE_SUCCESS);
  EXPECT_EQ(room.GetResearchBranch(start)->size(), 3);
  room.Backward(1);
  EXPECT_EQ(room.GetChessData().boardData().GetCell(5, 5).stone, SC_NONE);
  room.Forward(1);
  room.GetBoardOpStatus().setExplainTypeIndex(3);  // black stones only
  // SC_NONE leaves the colour to the room, and in this mode two stones in a row have to come out
  // black instead of alternating.
  for (int i = 0; i < 2; ++i) EXPECT_EQ(room.PutStone(i, 8, SC_NONE, correct), PUTSTONE_SUCCESS);
  EXPECT_EQ(room.GetChessData().boardData().GetCell(0, 8).stone, SC_BLACK);
  EXPECT_EQ(room.GetChessData().boardData().GetCell(1, 8).stone, SC_BLACK);
  EXPECT_EQ(played.GetMainTotalRound(), 4);
}

TEST(LiveRoom, AppliesTheBroadcast) {
  LiveRoom room;
  GameRule flagged = Rule(9, ChessRule::JAPAN);
  flagged.setChineseRule(true);
  room.BeginGame(Player(kBlack), Player(kWhite), Player(33), flagged, 5, 76);
  EXPECT_TRUE(room.GetChessData().boardData().chineseRule());
  room.BeginGame(Player(kBlack), Player(kWhite), Player(33), Rule(9, ChessRule::CHIZI), 5, 77);
  EXPECT_EQ(room.GetChessData().boardData().GetCell(4, 4).stone, SC_WHITE);
  EXPECT_EQ(room.CanSetPutLocal(33, kMain), SPT_BOARDCAST);
  EXPECT_EQ(room.CanSetPutLocal(kBlack, kMain), SPT_INVALID);
  EXPECT_FALSE(room.CanSkipRoundLive());
  room.SetPieceRemote(0, 0, SC_WHITE);
  room.SetPieceRemote(1, 0, SC_BLACK);
  room.SetPieceRemote(2, 0, SC_WHITE);
  EXPECT_TRUE(room.CanSkipRoundLive());
  room.OnSkipRound(kBlack);
  EXPECT_FALSE(room.CanSkipRoundLive());

  // Setup stones that come later stay through a step back.
  const SetPieces setup = {std::make_shared<SetPiece>(8, 8, SC_BLACK)};
  room.GetChessData().boardData().SetInitStone(setup);
  room.BackwardLocal(1);
  EXPECT_EQ(room.GetChessData().boardData().GetCell(8, 8).stone, SC_BLACK);
  room.ForwardLocal(0);

  // With the hook, one undo brings the count down to 1; without it, the next takes a single move,
  // from 1 to 0. The hook is static and so shared by all live rooms: left set, it would reach into
  // later tests.
  LiveRoom::undoTakesTwoMoves = [] { return true; };
  room.OnRetractConfirm(kBlack, true);
  EXPECT_EQ(room.GetMainTotalRound(), 1);
  LiveRoom::undoTakesTwoMoves = nullptr;
  room.OnRetractConfirm(kBlack, true);
  EXPECT_EQ(room.GetMainTotalRound(), 0);
}

TEST(OperateArray, SurvivesItsTextForm) {
  OperateArray list;
  for (int i = 0; i < 3; ++i) list.PutOperate({EMOperateType::OT_SETPIECE, i, 3, 15, SC_BLACK});
  proto::game::RoomKey key, readKey;
  key.set_server_type(31000);
  key.set_server_id(2);
  key.set_room_id(3);
  key.set_create_time(5000000000);
  const QString text = list.ToJsonString(7, key);
  EXPECT_TRUE(text.startsWith(
      u"{\"uid\":7,\"roomid\":3,\"serverid\":2,\"servertype\":31000,\"createtime\":5000000000,"
      u"\"localseq\":3,\"operatecount\":3,\"0\":{\"type\":\"1\",\"branchround\":\"0\","
      u"\"set_piece\":\"1507\"}"_s))
      << text.toStdString();
  OperateArray read;
  int64_t uid;
  ASSERT_TRUE(read.FromJson(text, uid, readKey));
  EXPECT_EQ(uid, 7);
  EXPECT_EQ(readKey.SerializeAsString(), key.SerializeAsString());
  EXPECT_EQ(read.GetLocalSeq(), 3);
  // The argument is the number of operations already known: 3 - 1 leaves 2, and 3 - 3 leaves none.
  EXPECT_EQ(read.GetDifArray(1).size(), 2);
  EXPECT_EQ(read.GetDifArray(3).size(), 0);
  EXPECT_EQ(read.at(2), list.at(2));
  // The list still holds three operations when the first bad text is read, so a failed read must
  // also empty it. The last text claims two billion operations but has none, so the count can't be
  // taken at its word.
  for (const char* bad : {"", "[]", "{\"uid\":1}",
                          "{\"uid\":7,\"roomid\":3,\"serverid\":2,\"servertype\":1,"
                          "\"createtime\":5,\"localseq\":0,\"operatecount\":2000000000}"}) {
    EXPECT_FALSE(read.FromJson(QString::fromUtf8(bad), uid, readKey)) << bad;
    EXPECT_TRUE(read.empty());
  }
}

TEST(RoomManage, KeepsRoomsByKey) {
  RoomManage& rooms = RoomManage::Inst();
  EXPECT_FALSE(rooms.IsPlayerInNormalGame());
  rooms.PlayRoomInst()->GetGameTime().SetGameState(RoomGameStatus::RGS_PLAY);
  EXPECT_TRUE(rooms.IsPlayerInNormalGame());
  rooms.RemovePlayRoomInst();
  EXPECT_FALSE(rooms.IsPlayerInNormalGame());

  proto::game::RoomKey key;
  key.set_room_id(4);
  const auto live = rooms.GetLiveRoom(key);
  EXPECT_EQ(rooms.GetLiveRoom(proto::game::RoomKey(key)), live);
  rooms.RemoveLiveRoom(key);
  // The old pointer still owns the removed room, so the new room can't get the same address and
  // the comparison means something.
  EXPECT_NE(rooms.GetLiveRoom(key), live);

  // An unknown id gives a new room that isn't stored: two calls, two rooms. GetBookRoom does keep
  // its room, and once it has, the other arguments don't matter and may be null.
  EXPECT_NE(rooms.GetChessbookRoom(u"9"_s), rooms.GetChessbookRoom(u"9"_s));
  auto book = std::make_shared<PCChessBook>();
  book->gameType = PCChessBookType::BS;
  book->white_uid = kWhite;
  const auto stored = rooms.GetBookRoom(u"9"_s, std::make_shared<Game>(), nullptr, book);
  EXPECT_EQ(stored->Game().rule().GameType(), GameType::GT_MATCH);
  EXPECT_EQ(stored->Game().GetPlayerColor(kWhite), SC_WHITE);
  EXPECT_EQ(rooms.GetBookRoom(u"9"_s, nullptr, nullptr, nullptr), stored);
  Services::DropAll();
}

TEST(Game, GradesKomiAndResults) {
  const struct {
    GradeSection section;
    int value, code;
  } grades[] = {{GradeSection::GS_K, 25, 0},   {GradeSection::GS_K, 1, 17},
                {GradeSection::GS_D, 9, 26},   {GradeSection::GS_P, 9, 108},
                {GradeSection::GS_P, 20, 117}, {GradeSection::GS_UNGRADED, 1, -8}};
  for (const auto& g : grades) {
    const Grade grade(g.section, g.value);
    EXPECT_EQ(static_cast<int>(grade), g.code);
    EXPECT_EQ(grade.GetSection(), g.section);
    // The value isn't compared by itself, because values can share a code: from 25 to 1 in GS_K is
    // 24 steps, yet the codes only go from 0 to 17. Section and value must lead back to the same
    // grade.
    EXPECT_EQ(Grade(grade.GetSection(), grade.GetValue()), grade);
  }
  EXPECT_FLOAT_EQ(Game::GetKomi(0, ChessRule::CHINA), 3.75f);
  EXPECT_FLOAT_EQ(Game::GetKomi(1, ChessRule::CHINA), 0);
  EXPECT_FLOAT_EQ(Game::GetKomi(4, ChessRule::CHINA), 2);
  // The tip takes hundredths: 650 reads as 6.5.
  EXPECT_EQ(Game::GetKomiTip(650, ChessRule::JAPAN), u"黑贴6.5目"_s);
  EXPECT_EQ(Game::GetKomiTip(0, ChessRule::CHINA), u"无贴子"_s);
  EXPECT_EQ(Game::GetKomiTip(375, ChessRule::UNKOWN), u"无贴目"_s);

  Game game;
  game.SetResult(SC_BLACK, 50, 1, {});
  game.SetStatus(GameStatus::GS_MIDGAME);
  StoneColor winner;
  int points;
  EXPECT_FALSE(game.GetResult(winner, points));
  game.SetStatus(GameStatus::GS_END);
  EXPECT_TRUE(game.GetResult(winner, points));
  EXPECT_TRUE(game.IsChinaShuZiEnd());
  game.SetResult(SC_BLACK, 50, 3, {});
  EXPECT_FALSE(game.IsChinaShuZiEnd());
}

TEST(GameRule, ReadsTheWire) {
  proto::GameRule record;
  EXPECT_FALSE(GameRule::TransProtoGameRuleToLFGameRule(record));
  record.set_boardsize(13);
  record.set_player_assign(1);
  record.set_game_type(2);
  EXPECT_EQ(GameRule::TransProtoGameRuleToLFGameRule(record)->komi(), 0);
  EXPECT_FALSE(GameRule::TransProtoGameRuleToLFGameRule(record)->allowDraw());
  // A zero that was set isn't the same as a field left out: the same record gave komi 0 before
  // these two calls and gives 650 after them.
  record.set_handicap(0);
  record.set_komi(0);
  EXPECT_EQ(GameRule::TransProtoGameRuleToLFGameRule(record)->komi(), 650);
}

}  // namespace
