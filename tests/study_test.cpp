// Two players finish a game, and each of them studies its record: one on a desktop, one on a phone.
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include <optional>

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "service/analysis/test_lost_group.h"
#include "service/game/game_server.h"
#include "tests/driven_client.h"

namespace {

// Lets two clients play a prepared game to a resignation and then takes each of them through its
// record: analysis, trying out moves, collecting, saving and searching. The games, reviews and
// accounts live in one temporary folder, so a second StartAll brings up a new service and new
// clients that know only what was stored. Moves are checked against the server's room, everything
// after the game through the clients' views. GNU Go does the analysis, which is why some waits are
// long.
const QString kRecord = u"UIGamingChessbook."_s, kReview = kRecord + "kairoFupan.",
              kBar = kRecord + "bookPlayer.";
const QString kLibrary = u"UIChessBook."_s, kHub = u"UIKairo."_s, kSearch = u"UISearchPanel."_s;
constexpr double kThinking = 55;  // seconds that GNU Go may need on a busy machine

// The client is optional so that StartAll can end it and make another in its place. The arrow
// needs a started client.
struct Student {
  QString account, layout;
  std::optional<DrivenClient> client = {};

  DrivenClient* operator->() { return &*client; }
  // The board comes as one character per point, with 0 for an empty one, so the rest are stones of
  // either colour.
  qsizetype Stones() {
    const QString points = client->Get(kRecord + "chessBoard.stones");
    return points.size() - points.count('0');
  }
  void PressRow(const QString& list, int index, const QString& what = {}) {
    client->Ask({"do", list, "Press", QString::number(index), what});
  }
  // Waits as long as an analysis may take, since some of these tips appear only when the work is
  // done. The text is a pattern.
  void CloseTip(const QString& text) {
    client->Wait("tip.textContent.text", text, kThinking);
    client->Press("tip.buttonCommit");
  }
  void OpenDoor(const QString& door) {
    // The doors are on the main page, which may be hidden behind a record or the library at this
    // time.
    client->Ask({"show", "UIMainPage"});
    client->PressDoor(door);
  }
  void OpenPage(int tab, const QString& count) {
    client->Press(kLibrary + u"switchPage.toggles[%1]"_s.arg(tab));
    client->Wait(kLibrary + "loopView.count", count, kThinking);
  }
};

class Study : public testing::Test {
 protected:
  void StartAll() {
    // Clients go before their service. The emplace below then destroys the old service before it
    // builds the new one, so the two never hold the same store at once.
    for (Student& student : students_) student.client.reset();
    service_.emplace(ServiceOptions{0, 0, 0, folder_.filePath("service"), 0});
    ASSERT_TRUE(service_->Listen());
    for (Student& student : students_)
      student.client.emplace(*service_, folder_.filePath(student.account),
                             QStringList{"--layout", student.layout});
  }
  void SignIn() {
    for (Student& student : students_) student->SignIn(student.account);
    for (Student& student : students_) student->Wait("UIMainPage");
  }
  qint64 Uid(const Student& student) { return service_->players().FindByOpenId(student.account)->uid; }

  void PlayAndResign(const GameRecord& game) {
    for (Student& student : students_) student->AskForGame("btnMatch", "5分钟场");
    for (Student& student : students_) student->Wait("UIGamingNormal.visible", "true");
    const auto room = GameServer::Of(*service_).RoomOf(Uid(students_[0]));
    // The comparison gives 0 when the first student is to move and 1 otherwise. It is made anew at
    // each call, as the turn passes with every stone.
    const auto mover = [&]() -> Student& { return students_[room->ToMove().uid != Uid(students_[0])]; };
    for (const auto& move : game.moves) {
      const int before = room->Sequence();
      // A tap counts once the room's sequence has grown, not when the client shows a stone.
      const auto isDone = [&] { return room->Sequence() > before; };
      ASSERT_TRUE(mover()->PutStoneUntil("UIGamingNormal", move.x, move.y, isDone));
    }
    // Whoever is to move after the last recorded move resigns, so the record itself decides who
    // loses.
    Student& loser = mover();
    loser->PressFunction("UIGamingNormal", "认输");
    loser->Press("tip.buttonCommit");
    for (Student& student : students_) {
      student->Wait("UIGamingEnd.visible", "true");
      student->Press("UIGamingEnd.btnConfirm");
    }
  }

  void Review(Student& student) {
    student->Press(kReview + "btnFuPan");
    student->Wait("tip.textContent.text", ".*胜率曲线申请成功.*", kThinking);
    student->Press("tip.buttonClose");
    EXPECT_EQ(student->Get(kReview + "chartWinRate.empty"), "false");
    student->Press(kReview + "chartWinRate.togBlack");  // the loser's side
    student->Press(kReview + "btnLargestDrop");
    // The board stands just before the mistake: if that were move 20, 19 stones would be on it.
    EXPECT_EQ(student.Stones(), kLosingMove - 1);
    EXPECT_EQ(student->Get(kReview + "tuiJianPointPool.count"), "1") << "the mistake is marked";
    student->Look("review");

    student->Press(kReview + "btnKairoRecommend");
    // The recommended point joins the marked mistake, which makes two.
    student->Wait(kReview + "tuiJianPointPool.count", "2", kThinking);
    student->Look("advice");
    const QString position = student->Get(kRecord + "chessBoard.stones");
    student.PressRow(kReview + "tuiJianPointPool", 0);
    student->Look("line");
    const qsizetype line = student.Stones();
    // Pressing the point plays out its line. From one stone short of the losing move, the line
    // must add at least two.
    EXPECT_GT(line, kLosingMove);
    student->Press(kBar + "btnPrevious");
    EXPECT_EQ(student.Stones(), line - 1);
    student->Press(kBar + "btnEndTry");

    student->PutStone("UIGamingChessbook", 6, 11);
    // Points are numbered row by row, so (6, 11) is 11 * 19 + 6 = 215. The loser, black, is to
    // move here, hence the 1.
    EXPECT_EQ(student->Get(kRecord + "chessBoard.stones")[11 * 19 + 6], '1');
    student->Press(kBar + "btnEndTry");
    // Ending a try must bring back exactly the position from before, with nothing of the try left
    // in the record.
    EXPECT_EQ(student->Get(kRecord + "chessBoard.stones"), position);
  }

  QTemporaryDir folder_;
  // Declared between the folder and the students, so at the end the clients go first, then the
  // service, then its files.
  std::optional<Service> service_;
  Student students_[2] = {{"moon", "desktop"}, {"snow", "phone"}};
};

TEST_F(Study, AGameIsReviewedKeptAndFoundAgain) {
  StartAll();
  SignIn();
  const GameRecord game = GameWithALostGroup();
  // A failed assertion inside a helper leaves only that helper; this wrapper makes it end the test
  // as well.
  ASSERT_NO_FATAL_FAILURE(PlayAndResign(game));
  for (Student& student : students_) student->Wait("UIGamingLive.visible", "true");
  // Compared after the restart with the board of the record that the search finds.
  const QString end = students_[0]->Get("UIGamingLive.chessBoard.stones");
  for (Student& student : students_) student->Close("UIGamingLive");

  for (Student& student : students_) {
    SCOPED_TRACE(student.layout.toStdString());
    student.OpenDoor("BtnChessBook");
    student->Wait(kLibrary + "loopView.count", "1");
    student.PressRow(kLibrary + "loopView", 0, "collect");
    student.CloseTip(".*收藏成功.*");
    student->Look("my-games");
    student.PressRow(kLibrary + "loopView", 0, "open");
    student->Wait(kRecord + "visible", "true");
    Review(student);

    if (student.layout != u"desktop") continue;  // phones save no files
    student->Press(kBar + "btnDownLoad");
    student->Type("UIFileDialog.inputName", folder_.filePath("kept"));
    student->Press("UIFileDialog.btnCommit");
    student.CloseTip("保存成功.*");
    // The name was typed without its ending, yet the file has one. Each move is a node of its own,
    // so black's and white's nodes together must equal the moves played.
    const QByteArray sgf = ReadWholeFile(folder_.filePath("kept.sgf"));
    EXPECT_EQ(sgf.count(";B[") + sgf.count(";W["), std::ssize(game.moves));
  }

  // From here on everything has to come from disk; nobody signs in again either.
  for (Student& student : students_) student->Quit();
  StartAll();
  for (Student& student : students_) {
    SCOPED_TRACE(student.layout.toStdString());
    student->Wait("UIMainPage");
    student.OpenDoor("BtnChessBook");
    // The own games come last, because the searches below take their names from that list's first
    // row.
    for (const int tab : {1, 3, 0}) student.OpenPage(tab, "1");  // favourites, opened lately, own games
    student->Type(kLibrary + "inputSearch", student->Get(kLibrary + "loopView[0].left.name"));
    student->Press(kLibrary + "btnSearch");
    student->Wait(kSearch + "RecentManualList.count", "1");
    student->Look("search");
    student.PressRow(kSearch + "RecentManualList", 0, "open");
    student->Wait(kRecord + "chessBoard.stones", end);
    student->Wait(kReview + "fuPanPointPool.count", "1");  // the review and its recommendation are kept

    student.OpenDoor("BtnChessBook");
    student->Wait(kLibrary + "loopView.count", "1");
    // The first search used the player on the left, this one the player on the right, and it goes
    // on to that player's own list of games.
    student->Type(kLibrary + "inputSearch", student->Get(kLibrary + "loopView[0].right.name"));
    student->Press(kLibrary + "btnSearch");
    student->Wait(kSearch + "ChessPlayerList.count", "1");
    student->Wait(kSearch + "toggleSwitch.toggles[0].visible",
                  "true");  // games that come later bring their tab to the front
    student->Press(kSearch + "toggleSwitch.toggles[1]");
    student.PressRow(kSearch + "ChessPlayerList", 0);
    student->Wait("UIUserInfo.btnCheckBook.visible", "true");
    student->Press("UIUserInfo.btnCheckBook");
    student->Wait("UIChessBookOther.loopView.count", "1");
    student->Look("opponent");
  }
}

TEST_F(Study, PointsAreClaimedAndProfessionalGamesAreListed) {
  StartAll();
  SignIn();
  for (Student& student : students_) {
    SCOPED_TRACE(student.layout.toStdString());
    student.OpenDoor("BtnChessBook");
    // The pattern asks for two digits, so between 10 and 99 games.
    student.OpenPage(4, "[1-9]\\d");
    student->Look("professionals");
    student.PressRow(kLibrary + "loopView", 0, "open");
    student->Wait(kRecord + "chessBoard.stones", ".*1.*");
    student->Look("professional");

    student.OpenDoor("BtnKairo");
    student->Wait(kHub + "btnGetAll.interactable", "true");
    student->Look("hub");
    student->Press(kHub + "btnGetAll");
    student.CloseTip(".*积分.*");
    // Once the points are claimed the button is disabled, so they cannot be claimed a second time.
    student->Wait(kHub + "btnGetAll.interactable", "false");
    student->Press(kHub + "btnJingjie");
    student->Wait("UIKairoJingJieList.loopView.count", "[1-9]\\d*");
    student->Look("explained-games");
  }
}

}  // namespace
