// A game against the computer, from the main page to its result.
#include <gtest/gtest.h>

#include <QPoint>
#include <QTemporaryDir>

#include "tests/driven_client.h"

namespace {

// The match runs on one real service and one client kept in a temporary folder. Each step waits
// for what the screen shows before the next is taken, because the computer's moves and the score
// arrive in their own time.
TEST(AiGame, IsPlayedToTheEnd) {
  QTemporaryDir folder;
  Service service(ServiceOptions{0, 0, 0, folder.path() + "/service"});
  ASSERT_TRUE(service.Listen());
  DrivenClient client(service, folder.path() + "/client");
  client.SignIn("moon");
  client.Wait("UIMainPage");
  client.Press("UIMainPage.btnAI");
  client.Wait("UIAISetting");
  client.Press("UIAISetting.togRoadList[0]");   // 9 lines
  client.Press("UIAISetting.togColorList[1]");  // black
  client.Press("UIAISetting.btnStart");
  client.Wait("UIGamingAI.visible", "true");

  // With no stone on the board white's lead is just the komi, so the estimate and the komi label
  // must give the same 6.5.
  client.PressFunction("UIGamingAI", "形势判断");
  client.Wait("UIGamingAI._curScoreView.textSummary.text", "白领先 6.5 目");
  EXPECT_EQ(client.Get("UIGamingAI._playerInfo.textKomi.text"), "黑贴6.5目");
  client.PressFunction("UIGamingAI", "关闭形势");

  const auto stones = [&] { return client.Get("UIGamingAI.chessBoard.stones"); };
  const auto hasEach = [&](int count) {
    // Equal counts mean that the computer has answered and the player is to move again. This holds
    // as long as nothing is captured.
    return stones().count('1') == count && stones().count('2') == count;
  };
  const QPoint points[] = {{2, 2}, {6, 6}, {6, 2}};
  // Counts the stones that landed, not the points tried, since a point may be skipped.
  int moves = 0;
  for (const QPoint& point : points) {
    // The stones are one text, row after row of 19: the point (6, 2) is at 2 * 19 + 6 = 44.
    if (stones()[point.y() * 19 + point.x()] != '0') continue;  // the computer was first
    // A tap may come to nothing, so it is repeated until one more '1' is on the board.
    EXPECT_TRUE(Until([&] {
      client.PutStone("UIGamingAI", point.x(), point.y());
      return stones().count('1') > moves;
    }));
    ++moves;
    ASSERT_TRUE(Until([&] { return hasEach(moves); })) << qPrintable(stones());
  }
  client.PressFunction("UIGamingAI", "悔棋");
  // Taking back removes the player's stone and the answer to it: after 3 moves, 2 stones of each
  // remain.
  EXPECT_TRUE(Until([&] { return hasEach(moves - 1); }));
  client.PressFunction("UIGamingAI", "认输");
  client.Press("tip.buttonCommit");
  client.Wait("UIGamingAI._endNormal.imageResultLose.visible", "true");

  client.Press("UIPCWindow.btnClose");
  client.AnswerTip("是否退出应用？");
  client.WaitForEnd();
}

}  // namespace
