// A real client watches games of the local service. Their players are scripted, so that games are quick; that
// a player's own screen goes over to the broadcast is part of the whole game's test.
#include <gtest/gtest.h>

#include <QElapsedTimer>
#include <QTemporaryDir>

#include "engine/literals.h"
#include "service/game/game_server.h"
#include "service/live/broadcasts.h"
#include "service/records/pro_games.h"
#include "tests/driven_client.h"

namespace {

// kLive ends with a dot and takes a member's name directly; kRooms doesn't, so that an index can
// follow it.
const QString kLive = u"UIGamingLive."_s, kRooms = u"UIMainPage.viewList.loopView"_s;

// A game between two accounts that have no client.
class ScriptedGame {
 public:
  // Both accounts must exist in the service, as their records are used unchecked. Each seat is
  // made ready and returned to the room here, since no client does it for them.
  ScriptedGame(Service& service, const char* black, const char* white, int size = 13) {
    const auto uid = [&](const char* account) { return service.players().FindByOpenId(account)->uid; };
    proto::game::GameRule rule;
    rule.set_boardsize(size);
    rule.set_black_uid(uid(black));
    rule.set_playing_type(2);
    rule.set_chess_rule(1);
    rule.set_komi(375);
    rule.set_jushi_time(1200);
    rule.set_dumiao_time(30);
    rule.set_dumiao_num(3);
    rule.set_offline_timeout_time(600);
    rule.set_allow_retract(true);
    room = GameServer::Of(service).Open({0, {uid(black), uid(white)}, rule, proto::game::IT_MANUAL, {}});
    for (GameRoom::Seat& seat : room->Seats()) room->Ready(seat);
    for (GameRoom::Seat& seat : room->Seats()) room->Return(seat);
    room->Flush();
  }

  // Black fills the board from the top, white from the bottom.
  void Play(int moves = 1) {
    // Stones() has BS_MAX characters a row also for smaller boards, so the padding is cut off
    // first. On a board of 13, index 15 is then x 2, y 1. A free point must be left, or the search
    // gives -1.
    const int size = room->GetSetup().rule.boardsize();
    for (; moves > 0; --moves) {
      GameRoom::Seat& seat = room->ToMove();
      const QString stones = Stones();
      QString cells;
      for (int y = 0; y < size; ++y) cells += stones.mid(y * BS_MAX, size);
      const qsizetype point =
          seat.color == StoneColor::SC_BLACK ? cells.indexOf('0') : cells.lastIndexOf('0');
      proto::game::SetPieceRequest move;
      move.set_x(static_cast<int>(point % size));
      move.set_y(static_cast<int>(point / size));
      move.set_color(static_cast<proto::game::StoneColor>(seat.color));
      Do(room->Move(seat, move));
    }
  }
  void Pass() { Do(room->Pass(room->ToMove(), {})); }
  void TakeBack() {
    proto::game::UndoSetPieceAnswerRequest yes;
    yes.set_accept(true);
    // The player to move asks, so that his own last move goes along with the other's answer to it.
    Do(room->AskTakeBack(room->ToMove(), {}));
    Do(room->AnswerTakeBack(room->Other(room->ToMove()), yes));
  }
  void Resign() { Do(room->Resign(room->ToMove(), {})); }
  QString Stones() const {
    // Replayed from the room's position into the text that the client shows as chessBoard.stones,
    // so the two can be compared directly.
    BoardData board;
    room->Position().Replay(&board);
    return board.GetCurBoardCellData();
  }

  std::shared_ptr<GameRoom> room;

 private:
  void Do(int result) {
    // A failed ASSERT leaves only this function: the failure is recorded, but the calling test
    // goes on.
    ASSERT_EQ(result, 0);
    room->Flush();
  }
};

class Watching : public testing::TestWithParam<const char*> {
 protected:
  void SetUp() override {
    // The service must listen before the client is made, because the client is set up from it.
    ASSERT_TRUE(service_.Listen());
    client_.emplace(service_, folder_.filePath("client"), QStringList{"--layout", GetParam()});
    client_->SignIn("moon");
    client_->Wait(kRooms + ".loading", "false");
    // Until the login screen is gone, presses meant for the main page could come too early.
    client_->WaitGone("UILogin");
  }
  void ChooseList(int tab) {
    client_->Press(u"UIMainPage.viewList.switcher.toggles[%1]"_s.arg(tab));
    // Waits for the first row, so the chosen list must have at least one.
    client_->Wait(kRooms + "[0].title");
  }
  void Enter(int row) {
    client_->Ask({"do", kRooms, "Press", QString::number(row), ""});
    client_->Wait(kLive + "visible", "true");
  }
  void ExpectBoard(const QString& stones, double seconds = 15) {
    // The stones are digits only, so the text serves as its own pattern.
    client_->Wait(kLive + "chessBoard.stones", stones, seconds);
  }
  void ExpectTurn(ScriptedGame& game) {  // white is on the left
    // Checked for both colours: when black is to move, the left mark must be hidden.
    const bool isWhite = game.room->ToMove().color == StoneColor::SC_WHITE;
    client_->Wait(kLive + "_playerInfo.left.curPlayer.visible", isWhite ? "true" : "false");
  }

  // The order of these members matters: the service's folder lies in folder_, and the client talks
  // to the service. They end in reverse, the client first and the folder last.
  QTemporaryDir folder_;
  Service service_{ServiceOptions{0, 0, 0, folder_.filePath("service"), 0}};
  std::optional<DrivenClient> client_;
};

TEST_P(Watching, AGameFromItsThirtiethMoveToItsEnd) {
  ScriptedGame game(service_, "black", "white");
  // Played before anyone watches, so the client has to catch up with all thirty moves when it
  // enters.
  game.Play(30);
  ChooseList(2);
  EXPECT_EQ(client_->Get(kRooms + "[0].right.name"), "黑白之间");
  Enter(0);
  ExpectBoard(game.Stones());
  // The main time is 1200 seconds, that is 20 minutes, so a clock that has started shows 19 and
  // some seconds.
  client_->Wait(kLive + "_timer.right.textTimer.text", "19 : [0-5]\\d");

  game.Play(2);
  game.TakeBack();
  game.Play(1);
  ExpectBoard(game.Stones());
  game.Pass();
  ExpectTurn(game);
  game.Play(1);
  // Both are undone, so the same player is to move as before the pass.
  game.TakeBack();  // a stone and a pass
  ExpectBoard(game.Stones());
  ExpectTurn(game);
  game.Play(2);
  ExpectBoard(game.Stones());
  client_->Look("live_game");

  // Looking back, also through a broken stream.
  const QString earlier = game.Stones();
  game.Play(1);
  ExpectBoard(game.Stones());
  client_->Press(kLive + "_chessBookPlayer.btnPrevious");
  // Set before the moves, so that it strikes what is broadcast next. The slider must still count
  // all three moves, while the board stays where the watcher looked back to.
  Broadcasts::Of(service_).nextMishap = Broadcasts::Mishap::Lost;
  game.Play(3);
  client_->Wait(kLive + "_chessBookPlayer.sliderPlayer.maxValue", QString::number(game.room->Stones() + 1));
  ExpectBoard(earlier);
  client_->Press(kLive + "btnToNewest");
  ExpectBoard(game.Stones());

  // Trying.
  const QString beforeTry = game.Stones();
  // The point is still free: the stones lie in the top and bottom rows of the board.
  client_->PutStone("UIGamingLive", 6, 6);
  // With 19 characters a row, x 6 and y 6 are character 6 * 19 + 6 = 120, also on this board of
  // 13. Either colour will do.
  client_->Wait(kLive + "chessBoard.stones", ".{120}[12].*");
  const QString tried = client_->Get(kLive + "chessBoard.stones");
  Broadcasts::Of(service_).nextMishap = Broadcasts::Mishap::Lost;
  // Moves that arrive during a try must not touch the tried board. Ending the try leads back to
  // the position before it, not to the newest one, which is why btnToNewest has to show up.
  game.Play(2);
  client_->Wait(kLive + "_gamingTry.shown", "true");
  client_->Look("live_try");
  ExpectBoard(tried);
  client_->Press(kLive + "_chessBookPlayer.btnEndTry");
  ExpectBoard(beforeTry);
  client_->Wait(kLive + "btnToNewest.visible", "true");
  client_->Press(kLive + "btnToNewest");
  ExpectBoard(game.Stones());

  client_->Press(kLive + "_toggleSwitchPage.toggles[3]");
  client_->Wait(kLive + "_memberList.curMemberCount", "3");
  game.Resign();
  client_->Wait("UIGamingEnd.textWatcherResult.text", ".胜");
  client_->Press("UIGamingEnd.btnConfirm");
  client_->Press(kLive + "_toggleSwitchPage.toggles[2]");
  client_->Look("live_end");
  Broadcasts::Of(service_).Close(game.room->Key());
  const QString lines = kLive + "_GamingChat.mLoopListView";
  EXPECT_TRUE(Until([&] {
    // The count is read anew at each attempt, since the line about the closed room may be added
    // behind others.
    const int last = client_->Get(lines + ".count").toInt() - 1;
    return client_->Get(lines + u"[%1].text"_s.arg(last)).contains("房间已关闭");
  }));
}

TEST_P(Watching, TheBoardComesRightAfterEveryMishap) {
  ScriptedGame game(service_, "black", "white", 19);
  // Black lays 150 stones from the top and white 149 from the bottom, which leaves 62 of the 361
  // points free between them.
  game.Play(299);
  Broadcasts& server = Broadcasts::Of(service_);
  ChooseList(2);
  QElapsedTimer timer;
  for (const bool isFirst : {true, false}) {  // the first time the screen is loaded too
    if (!isFirst) client_->Close("UIGamingLive");
    timer.start();
    Enter(0);
    ExpectBoard(game.Stones());
    // The restart also sets the clock for what follows: after the second entry it begins the
    // measure from a move to its stone.
    printf("from the press to a room of 300 operations: %lld ms\n", timer.restart());
  }
  game.Play();
  ExpectBoard(game.Stones());
  printf("from a move to its stone: %lld ms\n", timer.elapsed());

  for (const auto mishap :
       {Broadcasts::Mishap::Lost, Broadcasts::Mishap::Doubled, Broadcasts::Mishap::Spoilt}) {
    // For each mishap the client must end up with the very board of the room, whatever it missed
    // or got twice.
    server.nextMishap = mishap;
    game.Play(2);
    ExpectBoard(game.Stones());
  }
  service_.CutOff(service_.players().FindByOpenId("moon")->uid);
  game.Play(2);
  // Longer than the usual 15 seconds, as the client has to connect again first.
  ExpectBoard(game.Stones(), 40);
  client_->Wait(kLive + "_GamingChat.mLoopListView[0].text", ".*网络断开.*");
  server.Restart();
  game.Play(2);
  ExpectBoard(game.Stones(), 40);  // with the next heartbeat
  game.Play();
  ExpectBoard(game.Stones());

  client_->Close("UIGamingLive");
  // Leaving the screen must also end the watching in the service, which learns of it a moment
  // later.
  EXPECT_TRUE(Until([&] { return !server.Find(game.room->Key())->IsWatched(); }));
}

TEST_P(Watching, AFollowedPlayersGameAndAReplay) {
  ScriptedGame game(service_, "snow", "pine");
  game.Play(6);
  // Written straight into the store, as no client of moon's follows anyone here. After six moves
  // black is to move, so the followed player is snow.
  service_.store().Run("INSERT INTO follows VALUES (?, ?)",
                       {service_.players().FindByOpenId("moon")->uid, game.room->ToMove().uid});
  ChooseList(3);
  EXPECT_EQ(client_->Get(kRooms + ".count"), "1");
  ChooseList(0);
  client_->Look("live_list");
  client_->PressDoor("BtnConcern");
  client_->Wait("UIConcern.loopView.count", "1");
  client_->Press("UIConcern.loopView[0].item.btn");
  client_->Wait("UIUserInfo.btnWatch.visible", "true");
  client_->Press("UIUserInfo.btnWatch");
  ExpectBoard(game.Stones());
  // What comes before this has been checked already; only the replay needs these games.
  if (pro_games::All().empty()) GTEST_SKIP() << "the professional games are not installed";

  // On the desktop the room stays open while the main page is shown; on the phone both screens are
  // closed to get back there.
  const bool hasTabs = GetParam() == u"desktop"_s;
  if (hasTabs) client_->Ask({"show", "UIMainPage"});
  for (const char* view : {"UIGamingLive", "UIConcern"})
    if (!hasTabs) client_->Close(view);
  ChooseList(1);
  Enter(0);
  client_->Wait(kLive + "_playerInfo.textGameTitle.text", "回放.*");
  // Matches 11 to 99 and any three digits, so that the drag to 11 below stays within the slider.
  client_->Wait(kLive + "_chessBookPlayer.sliderPlayer.maxValue", "1[1-9]|[2-9]\\d|\\d{3}");
  client_->Ask({"do", kLive + "_chessBookPlayer.sliderPlayer", "Drag", "11"});
  // The estimate may take much longer than a screen does, hence the 50 seconds.
  client_->Wait(kLive + "_narrate.textContent.text", ".*AI 估计.*", 50);
  client_->Look("live_replay");
  client_->Press(kLive + "_toggleSwitchPage.toggles[1]");
  client_->Wait(kLive + "_winRateChart.textDes.text", ".*\\d%.*");
  client_->Look("live_curve");

  // The first tab has followed its room all the while.
  EXPECT_EQ(Broadcasts::Of(service_).Find(game.room->Key())->IsWatched(), hasTabs);
  if (!hasTabs) return;
  game.Play(2);
  // Closing the replay brings back the first room, which must show the two moves played while it
  // was hidden.
  client_->Close("UIGamingLive");
  ExpectBoard(game.Stones());
}

TEST_P(Watching, AVariationIsPostedThoughTheLinkBreaks) {
  ScriptedGame game(service_, "black", "white");
  game.Play(30);
  ChooseList(2);
  Enter(0);
  ExpectBoard(game.Stones());
  const QString send = kLive + "_chessBookPlayer.btnSendTrend";
  // The tap is repeated until the try has begun, which shows in the button for sending it.
  client_->PutStoneUntil("UIGamingLive", 6, 6, [&] { return client_->Is(send + ".visible", "true"); });
  client_->Press(send);
  client_->Type("UIRefBranch.inputDesc", "这样如何");
  // Set before the press, so that the posting itself gets lost and the client can't know whether
  // it arrived.
  service_.Misbehave("drop");
  client_->Press("UIRefBranch.btnSend");
  service_.Misbehave("restart=1");
  client_->Wait("tip.textContent.text", "网络错误，变化图可能没有发出.*");
  const qint64 uid = service_.players().FindByOpenId("moon")->uid;
  // Confirming the tip sends the variation again, so the client must be back online first.
  ASSERT_TRUE(Until([&] { return service_.IsOnline(uid); }));
  client_->Press("tip.buttonCommit");
  const QString lines = kLive + "_GamingChat.mLoopListView";
  client_->Wait(lines + "[-1].text", "这样如何");

  // Who looks back, and at the variation, is led to his place again.
  if (client_->Is(kLive + "_gamingTry.shown", "true")) client_->Press(kLive + "_chessBookPlayer.btnEndTry");
  // Three moves back, so that the remembered place differs from the newest one; otherwise a jump
  // to the end would go unnoticed.
  for (int i = 0; i < 3; ++i) client_->Press(kLive + "_chessBookPlayer.btnPrevious");
  const QString place = client_->Get(kLive + "_chessBookPlayer.sliderPlayer.value");
  client_->PressRow(lines, "text", "这样如何", "trend");
  client_->Wait(kLive + "_gamingTry.shown", "true");
  client_->Press(kLive + "_chessBookPlayer.btnEndTry");
  client_->Wait(kLive + "_chessBookPlayer.sliderPlayer.value", place);
}

INSTANTIATE_TEST_SUITE_P(Layouts, Watching, testing::Values("desktop", "phone"),
                         [](const auto& info) { return std::string(info.param); });

}  // namespace
