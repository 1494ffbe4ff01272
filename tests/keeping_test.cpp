// Keeping the record of a real game, by hand and by camera.
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "platform/board_reader/picture.h"
#include "platform/board_reader/tools/scene.h"
#include "service/live/broadcasts.h"
#include "service/records/record_store.h"
#include "tests/driven_client.h"

namespace {

// One service and one client at a time, both with their data in a temporary folder. Since folder
// and service outlive a client, a test can end it and start another, on the same folder or a new
// one, to see what was kept and where.
class Keeping : public testing::Test {
 protected:
  void Start(const QString& layout) {
    client_.reset();
    // The same folder each time, so a second start goes on as the same device.
    client_.emplace(service_, folder_.filePath("client"), QStringList{"--layout", layout});
  }
  // Stops at the filled setup page without confirming, so that a test can still change the names,
  // the handicap or the camera.
  void OpenSetup(const QString& layout) {
    ASSERT_TRUE(service_.Listen());
    Start(layout);
    client_->SignIn("moon");
    client_->Wait("UIMainPage");
    client_->PressDoor("BtnJiPu");
    FillSetup();
  }
  // The count is of black's stones; the question that follows has to match the given pattern,
  // which holds the result worked out from it.
  void JudgeByCount(const QString& blackStones, const QString& question) {
    client_->PressFunction(u"UIGamingRecordBook"_s, u"判定胜负"_s);
    client_->Ask({"do", "UIJudgeWinner.dropType", "Select", "1"});
    client_->Type("UIJudgeWinner.inputCount", blackStones);
    client_->Press("UIJudgeWinner.btnConfirm");
    client_->AnswerTip(question);
  }
  void FillSetup() {
    client_->Wait("UIRecordSetting");
    client_->Type("UIRecordSetting.inputGameName", "周末练习赛");
    client_->Type("UIRecordSetting.inputBlackName", "小林");
    client_->Type("UIRecordSetting.inputWhiteName", "老周");
  }
  // Each change of the scene needs another call: it paints the picture anew and hands it to the
  // client's camera.
  void Film(const board_reader::Scene& scene) {
    board_reader::ToImage(Paint(scene).picture).save(folder_.filePath("frame.png"));
    client_->Ask({"camera", folder_.filePath("frame.png")});
  }
  // The board is a string of 361 digits, row by row: 0 for an empty point, 1 for black, 2 for
  // white. Passes don't show in it.
  int Stones(const QString& view) { return 361 - client_->Get(view + ".chessBoard.stones").count(u'0'); }
  // Asks again until the moves have arrived, as they come from the client on their own. It looks
  // at the first broadcast listed, so a game has to be there.
  bool ServerHas(int moves) {
    return Until([&] { return Broadcasts::Of(service_).Listed().at(0)->Stones() == moves; });
  }

  // Comes first because the service's path is made from it; it is also removed last, after client
  // and service have gone.
  QTemporaryDir folder_;
  Service service_{ServiceOptions{0, 0, 0, folder_.filePath("service"), 0}};
  std::optional<DrivenClient> client_;
};

TEST_F(Keeping, ByHandThroughACrashIntoTheLibrary) {
  const QString view = u"UIGamingRecordBook"_s;
  OpenSetup("desktop");
  // The tip has to be answered before the refusal shows; the page stays open for another name.
  client_->Type("UIRecordSetting.inputWhiteName", "网管");
  client_->Press("UIRecordSetting.btnConfirm");
  client_->AnswerTip("请及时记谱.*");
  client_->Wait("UIRecordSetting.TextWhiteNameTip.text", "白方名字不合规");
  client_->Look("setup");
  client_->Type("UIRecordSetting.inputWhiteName", "老周");
  client_->Press("UIRecordSetting.btnConfirm");
  client_->AnswerTip("请及时记谱.*");
  client_->Wait(view + ".visible", "true");
  // Black goes along row 3 and white along row 15, from column 2 to 11, too far apart to capture
  // anything.
  for (int move = 0; move < 10; ++move) client_->PutStone(view, 2 + move, move % 2 ? 15 : 3);
  EXPECT_TRUE(ServerHas(10));

  // Four notches up take the view four moves back, from 10 to 6. The record itself keeps all ten,
  // as the check of the service shows below.
  client_->Ask({"wheel", view + ".chessBoard", "-4"});
  client_->Ask({"key", "Space"});  // the button that confirms a stone was clicked last, and is hidden now
  EXPECT_EQ(Stones(view), 6);
  const QString question = u"这一手以后的棋都会删除.*"_s;
  client_->PutStone(view, 9, 9);  // black's, in place of the last four
  client_->AnswerTip(question, "buttonCancel");
  client_->PressFunction(view, "删除棋子");
  client_->AnswerTip("第 6 手及以后的棋都会删除.*", "buttonCancel");  // the one in view goes too
  EXPECT_EQ(Stones(view), 6);
  EXPECT_TRUE(ServerHas(10));
  // Black's stone becomes the seventh move and white passes. Black's at column 10 and white's at
  // 11 follow, white's is deleted, and white passes instead. Row 9 then reads 110, and six and two
  // make eight stones.
  client_->PutStone(view, 9, 9);
  client_->AnswerTip(question);
  client_->PressFunction(view, "停一手");
  client_->PutStone(view, 10, 9);
  client_->PutStone(view, 11, 9);
  client_->PressFunction(view, "删除棋子");
  client_->PressFunction(view, "停一手");  // white, once more
  const QString stones = client_->Get(view + ".chessBoard.stones");
  EXPECT_EQ(stones.mid(9 * 19 + 9, 3), "110");
  EXPECT_EQ(Stones(view), 8);
  client_->Look("by-hand");

  // Killed, not quit, so the client gets no chance to save anything in parting.
  client_->Kill();
  Start("phone");
  client_->Wait("UIMainPage");
  client_->PressDoor("BtnJiPu");
  client_->Wait(view + ".chessBoard.stones", stones);
  EXPECT_TRUE(ServerHas(8));
  // After white's pass it is black's turn. Had the pass been lost in the crash, this stone would
  // be white and the row 112.
  client_->PutStone(view, 11, 9);
  EXPECT_EQ(client_->Get(view + ".chessBoard.stones").mid(9 * 19 + 9, 3), "111")
      << "the last pass is remembered";
  client_->PressFunction(view, "删除棋子");

  client_->Press(view + ".btnKairoTuiJian");
  client_->Wait(view + ".textKairoVarGraph.text", ".澄弈变化图.>>黑方胜率:.*", 60);
  client_->Look("advised");
  client_->Press(view + ".textKairoVarGraph");
  // Trying adds stones to the board in view; leaving it has to bring back the eight of the record.
  EXPECT_GT(Stones(view), 8);
  client_->Look("trying");
  client_->Press(view + "._chessBookPlayer.btnEndTry");
  EXPECT_EQ(Stones(view), 8);

  client_->PressFunction(view, "修改信息");
  client_->Type("UIRecordSetting.inputBlackName", "大林");
  client_->Press("UIRecordSetting.btnConfirm");
  client_->Wait(view + "._playerInfo.right.textName.text", "大林");
  // Half of the board is 180.5, and black gives 3.75 for moving first: 185 is 0.75 more than
  // 184.25. The record keeps this as 75 hundredths.
  JudgeByCount("185", ".*确定黑胜0.75子吗？");
  client_->Wait(view + ".JiPuMessage[1].text", "胜负已判定.*");
  client_->Look("judged");
  const auto kept = RecordStore(service_).KeptBy(service_.players().FindByOpenId("moon")->uid, {});
  // Must hold before kept[0] is touched, hence an assertion that ends the test.
  ASSERT_EQ(kept.size(), 1u);
  EXPECT_EQ(std::tuple(kept[0].black.name, kept[0].Stones(), kept[0].winner, kept[0].points),
            std::tuple(u"大林"_s, 8, 1, 75));
}

TEST_F(Keeping, AHandicapGameCanBeTiedByCount) {
  const QString view = u"UIGamingRecordBook"_s;
  OpenSetup("desktop");
  client_->Ask({"do", "UIRecordSetting.dpCondition", "Select", "3"});
  client_->Press("UIRecordSetting.btnConfirm");
  client_->AnswerTip("请及时记谱.*");
  client_->PutStone(view, 9, 9);
  // With three handicap stones black gives half of them back: 180.5 and 1.5 make 182, so this
  // count is a tie. It is kept with winner 0 and 0 points.
  JudgeByCount("182", ".*确定和棋吗？");
  client_->Wait(view + ".JiPuMessage[0].text", "胜负已判定.*");
  const auto kept = RecordStore(service_).KeptBy(service_.players().FindByOpenId("moon")->uid, {});
  ASSERT_EQ(kept.size(), 1u);
  EXPECT_EQ(std::pair(kept[0].winner, kept[0].points), std::pair(0, 0));
}

// He goes on with whichever device is at hand.
TEST_F(Keeping, ByTurnsOnTwoDevices) {
  const QString view = u"UIGamingRecordBook"_s;
  OpenSetup("desktop");
  client_->Press("UIRecordSetting.btnConfirm");
  client_->AnswerTip("请及时记谱.*");
  client_->Wait(view + ".visible", "true");
  int moves = 0;
  const auto put = [&] { client_->PutStone(view, 2 + moves, moves % 2 ? 15 : 3), ++moves; };
  // Ends one device in good order, starts the next, and expects all moves so far on its board
  // before two more are put. Quit comes before the fault is lifted, so the old device can't send
  // what it still owes.
  const auto goOnWith = [&](const char* device) {
    SCOPED_TRACE(device);
    client_->Quit();
    service_.Misbehave("");
    client_.emplace(service_, folder_.filePath(device), QStringList{"--layout", "phone"});
    // The first change is the one to a new folder, at two moves. Later starts find the account
    // signed in.
    if (moves == 2) client_->SignIn("moon");
    client_->Wait("UIMainPage");
    client_->PressDoor("BtnJiPu");
    client_->Wait(view + ".visible", "true");
    EXPECT_EQ(Stones(view), moves);
    put(), put();
    EXPECT_TRUE(ServerHas(moves));
  };
  put(), put();
  // Two, then 4, 6, 8 and 10 moves. The order covers going back to a device that is behind, and
  // starting the same one twice.
  for (const char* device : {"other", "client", "client", "other"}) goOnWith(device);

  // The eleventh move stays on the device. It has to show there after the restart, and the service
  // has to have it together with the two that follow.
  service_.Misbehave("drop=30064:1005");
  put();
  goOnWith("other");  // it alone has the last move
}

// Each has moves that the other lacks.
TEST_F(Keeping, OnTwoDevicesAtOnceUntilOneIsChosen) {
  const QString view = u"UIGamingRecordBook"_s,
                question = u"这盘棋在另一台设备上接着记到了第2手，本机记到第%1手.*"_s;
  OpenSetup("desktop");
  client_->Press("UIRecordSetting.btnConfirm");
  client_->AnswerTip("请及时记谱.*");
  client_->Wait(view + ".visible", "true");
  // Kills the client, so an open question stays unanswered. An account is signed in where the
  // device's folder doesn't exist yet.
  const auto goOnWith = [&](const char* device, const char* layout) {
    client_->Kill();
    const bool isNew = !QFile::exists(folder_.filePath(device));
    client_.emplace(service_, folder_.filePath(device), QStringList{"--layout", layout});
    if (isNew) client_->SignIn("moon");
    client_->Wait("UIMainPage");
    client_->PressDoor("BtnJiPu");
    client_->Wait(view + ".visible", "true");
  };
  client_->PutStone(view, 3, 3);
  EXPECT_TRUE(ServerHas(1));
  service_.Misbehave("drop=30064:1005");
  // This device now has three moves, and the service one.
  for (const int x : {4, 5}) client_->PutStone(view, x, 3);
  goOnWith("other", "phone");
  service_.Misbehave("");  // not before the service has read both
  client_->PutStone(view, 9, 9);
  EXPECT_TRUE(ServerHas(2));
  // Matches once 30064: is no longer among what the window awaits, so the kill below doesn't come
  // in between.
  client_->Wait("window.awaited", "(?!.*30064:).*");

  goOnWith("client", "phone");
  // Closing decides nothing: he may go on, and the next stone brings the question again, now with
  // 4 moves.
  client_->AnswerTip(question.arg(3), "buttonClose");
  client_->PutStone(view, 6, 3);
  client_->Wait("tip.textContent.text", question.arg(4));
  EXPECT_TRUE(ServerHas(2)) << "nothing is replaced before he has answered";
  goOnWith("client", "desktop");
  EXPECT_EQ(Stones(view), 4);
  client_->Look("two-records");
  // Confirming takes this device's record: its four moves replace the two, and the other device
  // then shows them as well.
  client_->AnswerTip(question.arg(4));
  EXPECT_TRUE(ServerHas(4));
  goOnWith("other", "phone");
  EXPECT_EQ(Stones(view), 4);
}

// The service has drawn the game by itself meanwhile, and somebody else has kept one on this device.
TEST_F(Keeping, MovesThatTheServiceMissedCompleteTheRecord) {
  const QString view = u"UIGamingRecordBook"_s;
  OpenSetup("desktop");
  // The last number isn't included: put(2, 5) puts the third to the fifth move.
  const auto put = [&](int first, int last) {
    for (int move = first; move < last; ++move) client_->PutStone(view, 2 + move, move % 2 ? 15 : 3);
  };
  const auto start = [&] {
    client_->Press("UIRecordSetting.btnConfirm");
    client_->AnswerTip("请及时记谱.*");
    client_->Wait(view + ".visible", "true");
  };
  start();
  put(0, 2);
  EXPECT_TRUE(ServerHas(2));
  service_.Misbehave("drop=30064:1005");
  put(2, 5);
  // Signs out while three moves are still unsent, without ending the client.
  client_->Ask({"fire", "GAME_LOGOUT"});

  RecordStore records(service_);
  const qint64 moon = service_.players().FindByOpenId("moon")->uid;
  const qint64 drawn = records.Add({.type = GameRecord::KeptByHand, .recorder = moon});
  // Done straight in the store, as if the service had closed the game with a record of its own. No
  // condition is needed, since this is the one game kept so far.
  service_.store().Run("UPDATE kept_games SET uid = NULL, record = ?", {drawn});
  // Another account on the same device: its one move must not mix with the five that wait for the
  // first.
  client_->SignIn("snow");
  client_->Wait("UIMainPage");
  client_->PressDoor("BtnJiPu");
  FillSetup();
  start();
  put(0, 1);

  service_.Misbehave("");
  client_->Ask({"fire", "GAME_LOGOUT"});
  client_->SignIn("moon");
  // Signing in is enough, no page has to be opened. The two moves known before and the three held
  // back make five, in the record that was already drawn.
  EXPECT_TRUE(Until([&] { return records.Find(drawn)->Stones() == 5; }, 60));
}

TEST_F(Keeping, ByCameraUntilRecordAndBoardDiffer) {
  const QString view = u"UIGamingRecordBook_Video"_s, panel = view + u".videoEntry."_s;
  board_reader::Scene scene;
  scene.look = 7;
  scene.position = board_reader::Position(19);
  // Takes the scene by reference, so it shows whatever stones were set since.
  const auto film = [&] { Film(scene); };
  OpenSetup("phone");
  film();
  client_->Press("UIRecordSetting.toggleIsVideo");
  client_->AnswerTip("用摄像头对准棋盘.*");
  client_->Look("setup-phone");
  client_->Press("UIRecordSetting.btnConfirm");
  client_->AnswerTip("首次使用视频记谱免费.*");
  // Without a picture there are no corners to confirm. The button to stop appears once the camera
  // records.
  client_->Wait(panel + "camera.hasPicture", "true");
  client_->Look("corners");
  client_->Press(panel + "ConfirmBtn");
  client_->Wait(panel + "StopDetectBtn.visible", "true", 60);

  scene.position.at(3, 2) = board_reader::Stone::kBlack;
  film();
  EXPECT_TRUE(Until([&] { return Stones(view) == 1; }, 60));
  scene.position.at(15, 16) = board_reader::Stone::kWhite;
  film();
  EXPECT_TRUE(Until([&] { return Stones(view) == 2; }, 60));
  // Column comes before row in the scene, so the stone at (3, 2) is the digit at 2 * 19 + 3, which
  // is 41.
  EXPECT_EQ(client_->Get(view + ".chessBoard.stones").indexOf(u'1'), 2 * 19 + 3)
      << "where the picture has it";
  EXPECT_TRUE(ServerHas(2));
  client_->PutStone(view, 9, 9);
  EXPECT_EQ(Stones(view), 2) << "while the camera records, the board takes no stone";
  client_->Look("by-camera");

  // A turned device delivers pictures of another size, and one that is taken away none at all.
  scene.cell *= 0.8;
  film();
  // Index -1 is the latest message. The recording begins anew for the smaller picture without a
  // press, and the next stone has to be found in it.
  client_->Wait(view + ".JiPuMessage[-1].text", "“视频记谱”已开始.*", 60);
  scene.position.at(3, 16) = board_reader::Stone::kBlack;
  film();
  EXPECT_TRUE(Until([&] { return Stones(view) == 3; }, 60));
  // No such file is ever written, so the camera has no picture. Recording stops then, and doesn't
  // resume by itself when the picture returns.
  client_->Ask({"camera", folder_.filePath("none.png")});
  client_->AnswerTip("摄像头没有画面.*");
  client_->Wait(panel + "StartDetctBtn.visible", "true");
  film();
  client_->Wait(panel + "camera.hasPicture", "true");

  // The camera can't see a pass, so it rests until a stone is put by hand.
  client_->PressFunction(view, "停一手");
  client_->Press(panel + "StartDetctBtn");
  client_->Wait(view + ".JiPuMessage[-1].text", "停一手后需要人工再落一子.*");

  // Only he may cut the record back to an earlier position, from which the camera would go on.
  client_->PutStone(view, 10, 9);
  client_->Press(view + "._chessBookPlayer.btnPrevious");
  client_->Press(panel + "StartDetctBtn");
  client_->AnswerTip("这一手以后的棋都会删除.*", "buttonCancel");
  // Three stones from the camera and one by hand. The view stood one move back, but cancelling has
  // left the record whole.
  EXPECT_TRUE(ServerHas(4));
  client_->Press(view + "._chessBookPlayer.btnNext");

  // A stone by hand that isn't on the real board: the camera won't go on from there.
  client_->PutStone(view, 9, 9);
  // The record has five stones by now, while the scene still shows three.
  client_->Press(panel + "StartDetctBtn");
  client_->Wait("tip.textContent.text", "棋谱和棋盘不一致.*", 60);
}

TEST_F(Keeping, AHandicapGameByCameraFromAnotherSideOfTheTable) {
  const QString view = u"UIGamingRecordBook_Video"_s, panel = view + u".videoEntry."_s;
  board_reader::Scene scene;
  scene.look = 7;
  scene.position = board_reader::Position(19);
  OpenSetup("phone");
  Film(scene);
  // Chosen before the camera is switched on; the three stones are on the record when it starts.
  client_->Ask({"do", "UIRecordSetting.dpCondition", "Select", "3"});
  client_->Press("UIRecordSetting.toggleIsVideo");
  client_->AnswerTip("用摄像头对准棋盘.*");
  client_->Press("UIRecordSetting.btnConfirm");
  client_->AnswerTip("首次使用视频记谱免费.*");
  client_->Wait(panel + "camera.hasPicture", "true");
  const QString record = client_->Get(view + ".chessBoard.stones");
  ASSERT_EQ(record.count('1'), 3);
  // Turns the board by a quarter: a stone of the record in row r and column c lies at column 18 -
  // r and row c of the scene. The camera has to find out the turn from these stones.
  for (int i = 0; i < record.size(); ++i)
    if (record[i] == '1') scene.position.at(18 - i / 19, i % 19) = board_reader::Stone::kBlack;
  Film(scene);
  client_->Press(panel + "ConfirmBtn");
  client_->Wait(panel + "StopDetectBtn.visible", "true", 60);
  scene.position.at(5, 9) = board_reader::Stone::kWhite;
  Film(scene);
  EXPECT_TRUE(Until([&] { return Stones(view) == 4; }, 60));
  // White moves first here. Column 5 of the scene is row 13 of the record, as 18 - 13 is 5, and
  // row 9 is column 9.
  EXPECT_EQ(client_->Get(view + ".chessBoard.stones").indexOf(u'2'), 13 * 19 + 9);
  client_->Look("handicap-by-camera");
}

}  // namespace
