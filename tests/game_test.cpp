// Two clients and the service play a game through, with everything that can come between. After each step
// both boards must show what the server has.
#include <gtest/gtest.h>

#include <QPoint>
#include <QTemporaryDir>

#include "engine/literals.h"
#include "service/game/game_server.h"
#include "service/game/member_lists.h"
#include "tests/driven_client.h"

namespace {

const QString kGame = u"UIGamingNormal."_s;
// Black starts and the colours alternate: black gets (2,1), (1,2), (2,3) and (3,2), white (3,1),
// (4,2) and (3,3). White's last move at (2,2) fills the last liberty of (3,2).
const QPoint kKo[] = {{2, 1}, {3, 1}, {1, 2}, {4, 2}, {2, 3}, {3, 3}, {3, 2}, {2, 2}};  // white takes it

// The service runs inside the test process, so a test reads the server's state directly and
// compares it with what the two client processes show. Which of them gets black isn't assumed: the
// tests ask ToMove.
class WholeGame : public testing::Test {
 protected:
  // Hides the service's own Player within the fixture; that one has to be written ::Player here.
  // Each account has a folder of its own, so the two clients share no stored data.
  struct Player {
    Player(const Service& service, const QString& folder, const QString& account, const char* layout)
        : account(account), client(service, folder + QLatin1Char('/') + account, {"--layout", layout}) {}
    QString account;
    DrivenClient client;
  };

  void SetUp() override {
    ASSERT_TRUE(service_.Listen());
    for (Player* player : {&moon_, &snow_}) player->client.SignIn(player->account);
    for (Player* player : {&moon_, &snow_}) player->client.Wait("UIMainPage");
  }

  // --- The server's view of it ---
  std::shared_ptr<GameRoom> Room() { return GameServer::Of(service_).RoomOf(Uid(moon_)); }
  qint64 Uid(const Player& player) { return service_.players().FindByOpenId(player.account)->uid; }
  Player& ToMove() { return Room()->ToMove().uid == Uid(moon_) ? moon_ : snow_; }
  Player& Other(const Player& player) { return &player == &moon_ ? snow_ : moon_; }
  QString Stones() {
    BoardData board;
    Room()->Position().Replay(&board);
    return board.GetCurBoardCellData();
  }
  void ExpectSameBoards() {
    // The server's board is the pattern that each client must come to; one that doesn't in time
    // makes Wait throw.
    for (Player* player : {&moon_, &snow_}) player->client.Wait(kGame + "chessBoard.stones", Stones());
  }

  // --- What the players do ---
  void Match(const QString& hall = "btn9_13Match", const QString& field = "9路5分钟场") {
    // Both must have asked before either is waited for, as they are to be each other's opponents.
    for (Player* player : {&moon_, &snow_}) player->client.AskForGame(hall, field);
    for (Player* player : {&moon_, &snow_}) player->client.Wait(kGame + "visible", "true");
    ExpectSameBoards();
  }
  // The server's word has reached the screen: nothing covers the board, and it is this player's turn.
  void AwaitTurn(Player& player) {
    player.client.WaitGone("tip");
    player.client.Wait(kGame + "_playerInfo.left.curPlayer.visible", "true");
  }
  // Whoever is to move.
  void Play(int x, int y) {
    // Taken from the server's state at this moment, so a caller that has just changed the turn
    // must first wait until the server has it.
    Player& mover = ToMove();
    AwaitTurn(mover);
    const int before = Room()->Sequence();
    const auto isDone = [&] { return Room()->Sequence() > before; };
    mover.client.PutStoneUntil("UIGamingNormal", x, y, isDone);
    // Fails when no tap counted in time, and also when the repeated taps of PutStoneUntil made
    // more than one move.
    ASSERT_EQ(Room()->Sequence(), before + 1) << x << ' ' << y;
    ExpectSameBoards();
  }
  void Ask(Player& player, const QString& function) {
    AwaitTurn(player);
    player.client.PressFunction("UIGamingNormal", function);
    player.client.Press("tip.buttonCommit");
  }
  void Answer(Player& player, const QString& question, bool yes) {
    player.client.AnswerTip(question, yes ? "buttonCommit" : "buttonCancel");
  }

  // The order matters: members are destroyed in reverse, so the clients end first, then the
  // service, and the folder with their files goes last.
  QTemporaryDir folder_;
  Service service_{ServiceOptions{0, 0, 0, folder_.path() + "/service", 0}};
  Player moon_{service_, folder_.path(), "moon", "desktop"}, snow_{service_, folder_.path(), "snow", "phone"};
};

TEST_F(WholeGame, AndItsRematch) {
  Match();
  const bool moonIsBlack = &ToMove() == &moon_;
  for (const QPoint& point : kKo) Play(point.x(), point.y());
  EXPECT_EQ(Stones().count('1'), 3) << "the last black stone is captured";

  Player &black = ToMove(), &white = Other(black);
  const int beforeKo = Room()->Sequence();
  // Black taps the point of the ko for a second. Taking back at once would repeat the position, so
  // the sequence must stay where it is.
  EXPECT_FALSE(Until(
      [&] {
        black.client.PutStone("UIGamingNormal", 3, 2);
        return Room()->Sequence() != beforeKo;
      },
      1));
  ExpectSameBoards();

  // Black plays elsewhere and white passes, so retaking at (3,2) no longer repeats a position. It
  // captures the white stone at (2,2) and leaves three of white's four.
  Play(7, 7);
  Ask(white, "停一手");
  EXPECT_TRUE(Until([&] { return &ToMove() == &black; }));
  black.client.Wait(kGame + "_playerInfo.imgCurMover.text", "对方停一手.*");
  Play(3, 2);  // now the ko may be taken
  EXPECT_EQ(Stones().count('2'), 3);

  const QString position = Stones();
  // The offer must reach black although his settings cover the board, and his refusal must leave
  // the stones as they were.
  black.client.Ask({"show", "UISetting"});
  Ask(white, "和棋");
  Answer(black, ".*和棋.*", false);
  black.client.Wait("window.shown", "UIGamingNormal(_PC)? UISetting");  // where he was
  black.client.Close("UISetting");
  EXPECT_TRUE(Until([&] { return Room()->Open() == GameRoom::Question::None; }));
  EXPECT_EQ(Stones(), position);
  Play(7, 1);

  // Territory, for who asks alone.
  black.client.PressFunction("UIGamingNormal", "形势判断");
  black.client.Wait(kGame + "_curScoreView.textBlackScore.text");
  Play(6, 7);

  // Each connection breaks once. The client itself notices it by a heartbeat without an answer. The board
  // goes on filling the window.
  for (Player* player : {&moon_, &snow_}) player->client.PressFunction("UIGamingNormal", "沉浸模式");
  // Kept for the comparison after the cuts: neither they nor the moves in between may change how
  // the window is shown.
  const QString screen = moon_.client.Get("window.visibility");
  for (Player* player : {&moon_, &snow_}) {
    service_.CutOff(Uid(*player));
    Other(*player).client.Wait(kGame + "_timer.right.textOfflineTimer.visible", "true");
    // Online again and no longer offline in the seat are two states on the server; the next player
    // is cut off only when both hold.
    EXPECT_TRUE(Until([&] { return service_.IsOnline(Uid(*player)); }));
    EXPECT_TRUE(Until([&] { return !Room()->SeatOf(Uid(*player))->isOffline; }));
    ExpectSameBoards();
  }
  Play(7, 2);
  Play(6, 6);
  EXPECT_EQ(moon_.client.Get("window.visibility"), screen);
  for (Player* player : {&moon_, &snow_}) {
    player->client.Do({"do", "window.state", "PressEsc"});
    player->client.Wait(kGame + "_immerseMode.isOn", "false");
  }

  GameServer::Of(service_).GoDown(1);
  EXPECT_TRUE(Until([&] { return Room()->State() == proto::room::RGS_RECOVER; }));
  EXPECT_TRUE(Until([&] { return Room()->State() == proto::room::RGS_PLAY; }, 20));
  Play(7, 3);

  Player& asked = Other(ToMove());  // who looks at something else is shown the board
  for (const char* elsewhere : {"UIConcern", "UISetting"}) asked.client.Ask({"show", elsewhere});
  Ask(ToMove(), "申请数子");
  asked.client.Wait("window.shown", "UIGamingNormal(_PC)? UICommonTip");
  Answer(asked, ".*申请数子.*", true);
  for (Player* player : {&moon_, &snow_}) Answer(*player, ".*胜.*", true);
  int winners = 0;
  for (Player* player : {&moon_, &snow_}) {
    player->client.Wait("UIGamingEnd.visible", "true");
    // Counts the players who see themselves win. Either may win here, but not both and not
    // neither.
    winners += player->client.Get("UIGamingEnd.imageResultWin.visible") == u"true";
  }
  EXPECT_EQ(winners, 1);

  moon_.client.Press("UIGamingEnd.rematch.btnContinue");
  Answer(snow_, "对方邀请续战，是否同意？", true);
  // The empty board tells the new game from the finished one.
  EXPECT_TRUE(Until([&] { return Room()->IsRunning() && Room()->Stones() == 0; }));
  // The rematch swaps the colours, so moon moves first now exactly if she didn't before.
  EXPECT_EQ(&ToMove() == &moon_, !moonIsBlack);
  ExpectSameBoards();
  for (Player* player : {&moon_, &snow_}) player->client.WaitGone("UIGamingEnd");
  Play(4, 4);

  // Logging out in the middle leaves nothing behind.
  moon_.client.Ask({"fire", "GAME_LOGOUT"});
  moon_.client.Wait("UILogin.btnXJLogin.visible", "true");
  EXPECT_EQ(moon_.client.Views(), QStringList({"UILogin_PC", "UIPCWindow_PC"}));
  for (Player* player : {&moon_, &snow_}) player->client.Quit();
}

// All links break while somebody says yes: it counts as soon as they are back.
TEST_F(WholeGame, AYesOutlivesABrokenLink) {
  // All the questions must be on the screens before the links go, or a player might not get his.
  // The yes is then pressed right after the break.
  const auto agree = [&](std::initializer_list<Player*> players, const QString& question) {
    for (Player* player : players) player->client.Wait("tip.textContent.text", question);
    service_.Misbehave("restart=2");
    for (Player* player : players) player->client.Press("tip.buttonCommit");
  };
  // After a break a control may be unusable for a while; with patience a press waits for it where
  // it would otherwise be refused.
  for (Player* player : {&moon_, &snow_}) player->client.SetPatience(30);
  // Written straight into the store, and before the list is opened, so that snow is there as its
  // first entry.
  service_.store().Run("INSERT INTO follows VALUES (?, ?)", {Uid(moon_), Uid(snow_)});
  moon_.client.PressDoor("BtnConcern");
  moon_.client.Press("UIConcern.loopView[0].item.btn");
  moon_.client.Press("UIUserInfo.btnInviteGame");
  moon_.client.Do({"do", "UIInviteGame.dpRoad", "Select", "0"});
  moon_.client.Press("UIInviteGame.btnSend");
  snow_.client.Wait("UIInvitedConfirm.textName.text", "山间明月");
  service_.Misbehave("restart=2");
  snow_.client.Press("UIInvitedConfirm.btnAccept");
  for (Player* player : {&moon_, &snow_}) player->client.Wait(kGame + "visible", "true");

  for (int i = 0; i < 3; ++i) Play(2 + i, 2);
  Ask(ToMove(), "悔棋");
  agree({&Other(ToMove())}, ".*悔棋.*");
  // Three stones lie there and white asks. His stone at (3,2) goes, and with it black's later one
  // at (4,2), which leaves the one at (2,2).
  EXPECT_TRUE(Until([&] { return Room()->Stones() == 1; }, 30));
  ExpectSameBoards();

  // The sides alternate from (0,4) to (4,4) and then from (0,5) to (4,5), clear of the stone at
  // (2,2).
  for (int i = 0; i < 10; ++i) Play(i % 5, 4 + i / 5);
  Ask(ToMove(), "申请数子");
  agree({&Other(ToMove())}, ".*申请数子.*");
  agree({&moon_, &snow_}, "数子结果.*");
  for (Player* player : {&moon_, &snow_}) player->client.Wait("UIGamingEnd.visible", "true");

  moon_.client.Press("UIGamingEnd.rematch.btnContinue");
  agree({&snow_}, "对方邀请续战，是否同意？");
  EXPECT_TRUE(Until([&] { return Room()->IsRunning(); }, 30));
  for (int i = 0; i < 10; ++i) Play(i % 5, 4 + i / 5);
  Ask(ToMove(), "和棋");
  // Read before the yes, since afterwards the draw could be in the number already.
  const int draws = service_.players().Find(Uid(moon_))->drawn;
  agree({&Other(ToMove())}, ".*和棋.*");
  EXPECT_TRUE(Until([&] { return service_.players().Find(Uid(moon_))->drawn > draws; }, 30));
}

TEST_F(WholeGame, ItsListOfWatchersOutgrowsThePage) {
  Match();
  moon_.client.Ask({"size", "1024", "728"});
  snow_.client.Press(kGame + "togSheet");
  for (Player* player : {&moon_, &snow_}) {
    player->client.Press(kGame + "_toggleSwitchPage.toggles[1]");
    player->client.Wait(kGame + "_memberList.mLoopListView.count", "2");
  }
  int people = 2;
  // Watchers are listed on the server one by one, without clients of their own, and both pages
  // must show each new count before the next comes. The count starts at 2 for the players, who are
  // skipped here.
  for (const auto& [uid, watcher] : service_.players().All()) {
    if (Room()->SeatOf(uid)) continue;
    ListAsWatcher(service_, Room()->Key(), uid, true);
    ++people;
    for (Player* player : {&moon_, &snow_})
      player->client.Wait(kGame + "_memberList.mLoopListView.count", QString::number(people));
  }
  EXPECT_GT(people, 10);
  for (Player* player : {&moon_, &snow_}) player->client.Look("game_watchers");
  snow_.client.Ask({"do", "window.state", "PressEsc"});  // back to the board
  Play(2, 2);
}

TEST_F(WholeGame, TwoWallsAreWonByTheLargerSide) {
  Match();
  Player &black = ToMove(), &white = Other(black);
  // Black's stones fill column 3 and white's column 2. Black then has columns 3 to 8, 6 x 9 = 54
  // points, and white columns 0 to 2, 27 points, so the result is far from close.
  for (int y = 0; y < 9; ++y)
    for (const int x : {3, 2}) Play(x, y);
  for (Player* player : {&black, &white}) {
    const int before = Room()->Sequence();
    Ask(*player, "停一手");
    EXPECT_TRUE(Until([&] { return Room()->Sequence() > before; }));
  }
  for (Player* player : {&black, &white}) Answer(*player, "数子结果：黑胜.*", true);
  black.client.Wait("UIGamingEnd.imageResultWin.visible", "true");
  white.client.Wait("UIGamingEnd.imageResultLose.visible", "true");
}

TEST_F(WholeGame, ARatedWinPromotesAndTheRematchSurvivesACut) {
  ::Player& snow = *service_.players().Find(Uid(snow_));
  snow.grade = 3;  // seven wins of twelve games raise it
  // Nine games with six wins, so the win that follows makes seven in ten games.
  snow.recent = "000111111";
  // Signing in anew lets the client take up the record that was just changed on the server.
  snow_.client.Ask({"fire", "GAME_LOGOUT"});
  snow_.client.SignIn(snow_.account);
  snow_.client.Wait("UIMainPage.textPlayerGrade.text", "15级");
  const int wins = snow_.client.Get("UIMainPage.textWon.text").toInt();
  snow_.client.Press("UIMainPage.btnMatch");
  snow_.client.Wait("UIGameChoice.textWin1.text", "1");
  snow_.client.Close("UIGameChoice");

  Match("btnMatch", "20分钟场");
  moon_.client.Press(kGame + "_toggleSwitchPage.toggles[1]");
  for (const int row : {0, 1})
    moon_.client.Wait(kGame + QString("_memberList.mLoopListView[%1].stone").arg(row), row == 0 ? "2" : "1");
  // The first player's stones fall on y = 3 and the other's on y = 15, as in (0,3), (1,15), (2,3),
  // so the two sides don't touch.
  for (int i = 0; i < 10; ++i) Play(i, i % 2 ? 15 : 3);
  {
    // Lives until the end of the block, where its destructor ends the process; the count of
    // members then falls from 3 to 2.
    DrivenClient watcher(service_, folder_.filePath("watcher"), {"--layout", "desktop"});
    watcher.SignIn("pine");
    watcher.Wait("UIMainPage.viewList.loopView[0].title");
    watcher.WaitGone("UILogin");
    watcher.Ask({"do", "UIMainPage.viewList.loopView", "Press", "0", ""});
    watcher.Wait("UIGamingLive.chessBoard.stones", moon_.client.Get(kGame + "chessBoard.stones"));
    moon_.client.Wait(kGame + "_memberList.curMemberCount", "3");
  }
  moon_.client.Wait(kGame + "_memberList.curMemberCount", "2");
  moon_.client.PressFunction("UIGamingNormal", "认输");
  moon_.client.Press("tip.buttonCommit");
  snow_.client.Wait("UIGameUpDownGrade.textGrade.text", "14级");
  snow_.client.Close("UIGameUpDownGrade");

  moon_.client.Wait("UIGamingEnd.visible", "true");
  moon_.client.Press("UIGamingEnd.rematch.btnContinue");
  snow_.client.Wait("tip.textContent.text", "对方邀请续战，是否同意？");
  // Snow says yes just after moon's link is cut, so the new game has to reach moon's client once
  // it is back.
  service_.CutOff(Uid(moon_));
  snow_.client.Press("tip.buttonCommit");
  // The same as WaitGone, but with 45 seconds instead of 30.
  moon_.client.Wait("UIGamingEnd", "", 45);
  Play(3, 3);
  Play(15, 15);

  snow_.client.PressFunction("UIGamingNormal", "认输");  // so early that it doesn't count
  snow_.client.Press("tip.buttonCommit");
  snow_.client.Wait("UIGamingEnd.visible", "true");
  snow_.client.Press("UIGamingEnd.btnConfirm");
  snow_.client.WaitGone("UIGamingNormal");  // the broadcast takes its place
  snow_.client.Wait("UIGamingLive.visible", "true");
  snow_.client.Close("UIGamingLive");
  snow_.client.Wait("UIMainPage.visible", "true");
  snow_.client.WaitGone("UIGamingLive");
  snow_.client.Wait("UIMainPage.textPlayerGrade.text", "14级");
  // One more than at the start: the first game's win counts, and the rematch adds nothing.
  snow_.client.Wait("UIMainPage.textWon.text", QString::number(wins + 1));

  GameServer::Of(service_).Advance(3600);  // nobody needs the room any more
  moon_.client.Press("UIGamingEnd.rematch.btnContinue");
  moon_.client.AnswerTip("房间不存在了");
  // The pattern must match as a whole, so it holds only if "31000:" occurs nowhere in the text.
  moon_.client.Wait("window.awaited", "(?!.*31000:).*");  // it isn't asked for again
}

}  // namespace
