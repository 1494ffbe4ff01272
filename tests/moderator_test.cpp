// A moderator on the desktop looks after a player on the phone.
#include <gtest/gtest.h>

#include <QImage>
#include <QTemporaryDir>

#include "engine/storage/files.h"
#include "service/game/game_server.h"

#include "tests/driven_client.h"

namespace {

// Drives two clients, a moderator on the desktop and Moon on a phone, against a service that runs
// inside the test, and checks what each client shows and what the service keeps. A test presses
// widgets by path, then waits for the text or state that should follow, because answers arrive
// later. The service is also read directly, for instance to learn whose move it is or whether
// money has changed. BeginGame has to run before Play, Stones, OpenChat or CallIntoGame, which
// rely on its game.
const QString kPlayersChat = u"UICallGMByUser.chat."_s, kDesksChat = u"UICallGM.chat."_s;

class Moderating : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(service_.Listen());

    moderator_.SignIn("moderator");
    moon_->SignIn("moon");
    for (DrivenClient* client : {&moderator_, moon_.get()}) client->Wait("UIMainPage");
    moderator_.PressDoor("BtnGM");
  }
  std::unique_ptr<DrivenClient> Phone(const QString& device) {
    return std::make_unique<DrivenClient>(service_, folder_.filePath(device),
                                          QStringList{"--layout", "phone"});
  }
  Player& Moon() { return *service_.players().FindByOpenId("moon"); }

  // Moon and snow play two stones, without which the game would end by itself.
  void BeginGame() {
    snow_ = Phone("snow");
    snow_->SignIn("snow");
    snow_->Wait("UIMainPage");
    for (DrivenClient* client : {moon_.get(), snow_.get()}) client->AskForGame();
    for (DrivenClient* client : {moon_.get(), snow_.get()}) client->Wait("UIGamingNormal.visible", "true");
    game_ = GameServer::Of(service_).RoomOf(Moon().uid);
    for (int i = 0; i < 2; ++i) Play();
  }
  // Notes the number of stones, lets the side to move place one and waits for the number to grow.
  // Each number has its own point, so none is used twice: 0 gives (2, 2), 1 gives (6, 2), 2 gives
  // (2, 3) and 3 gives (6, 3). ASSERT_TRUE leaves just this helper, so a test that must stop wraps
  // the call in ASSERT_NO_FATAL_FAILURE.
  void Play() {
    const int before = game_->Stones();
    DrivenClient& mover = *(game_->ToMove().uid == Moon().uid ? moon_ : snow_);
    ASSERT_TRUE(mover.PutStoneUntil("UIGamingNormal", 2 + 4 * (before % 2), 2 + before / 2,
                                    [&] { return game_->Stones() > before; }));
  }
  QString Stones() const {
    BoardData board;
    game_->Position().Replay(&board);
    return board.GetCurBoardCellData();
  }
  void OpenChat() {  // on phones it lies over the board
    moon_->Press("UIGamingNormal.togSheet");
    moon_->Wait("UIGamingNormal.togSheet.isOn", "true");
  }
  // Moon calls a moderator, who comes.
  void CallIntoGame() {
    moon_->PressFunction("UIGamingNormal", "呼叫网管");
    moon_->Press("UICallGMInGame.togReasons[1]");
    moon_->Type("UICallGMInGame.inputExtraReason", "他一直不落子");
    moon_->Look("call");
    moon_->Press("UICallGMInGame.btnConfirm");
    moon_->AnswerTip("您已成功举报.*");
    moderator_.Ask({"show", "UIGMPanel"});
    moderator_.Wait("UIGMPanel.control.complaints[0].Supplement", ".*他一直不落子");
    moderator_.Look("complaints");
    moderator_.PressRow("UIGMPanel.control.complaints", "Name", Moon().name);
    moderator_.Wait("UIGMLiveView.visible", "true");
  }

  // On a page of the panel; his profile opens, and is closed again.
  void FindMoon(int page, const QString& search) {
    moderator_.Press(u"UIGMPanel.pages.toggles[%1]"_s.arg(page));
    moderator_.Type("UIGMPanel." + search + ".NicknameInput", Moon().name);
    moderator_.Press("UIGMPanel." + search + ".SearchBtn");
    moderator_.Wait("UIUserInfo.textNick.text", Moon().name);
    moderator_.Close("UIUserInfo");
  }

  // The order of these members matters: the service and the clients take paths from the folder,
  // and the clients take the service, so each comes after what it uses. Destruction runs
  // backwards, so the clients go before the service and the folder goes last.
  QTemporaryDir folder_;
  Service service_{ServiceOptions{0, 0, 0, folder_.filePath("service"), 0}};
  DrivenClient moderator_{service_, folder_.filePath("moderator"), {"--layout", "desktop"}};
  std::unique_ptr<DrivenClient> moon_ = Phone("moon"), snow_;
  std::shared_ptr<GameRoom> game_;
};

TEST_F(Moderating, ACallLeadsToTheGameWhereOneIsMutedAndWhichIsJudged) {
  ASSERT_NO_FATAL_FAILURE(BeginGame());
  CallIntoGame();
  const QString log = u"UIGMLiveView._GamingChat.mLoopListView"_s;
  const auto logHas = [&](const QString& words) {
    // Reads from the last row up: a count of 3 visits rows 2, 1 and 0, and an empty log visits
    // none.
    for (int row = moderator_.Get(log + ".count").toInt(); row-- > 0;)
      if (moderator_.Get(log + u"[%1].text"_s.arg(row)).contains(words)) return true;
    return false;
  };
  EXPECT_TRUE(Until([&] { return logHas("他一直不落子"); }));
  moderator_.Look("room");

  const QString heads = u"UIGMLiveView._playerInfo."_s, talk = u"UIGamingNormal._GamingChat."_s;
  // Moon may sit on either side, so the side is read off the page before a head is pressed.
  const bool isLeft = moderator_.Get(heads + "left.textName.text").contains(Moon().name);
  moderator_.Ask({"do", heads + (isLeft ? "left" : "right") + ".btnHead", "PressRight"});
  moderator_.PressRow(heads + "QMenu.items", "name", "禁言");
  moderator_.Wait("UIGMPanel.punished.NicknameInput.text", Moon().name);
  moderator_.Press("UIGMPanel.MakeSureBtn");
  moderator_.AnswerTip("确认禁言.*");
  moderator_.AnswerTip("操作成功");
  OpenChat();
  moon_->Say(talk, "还能说吗");
  moon_->AnswerTip("您已被封言至.*刷屏");
  FindMoon(2, "pardoned");
  moderator_.Press("UIGMPanel.UnMakePlayerBtn");
  moderator_.AnswerTip("确认解除.*");
  moderator_.AnswerTip("操作成功");
  Until([] { return false; }, 2.5);  // the pause that is kept between two lines
  moon_->Say(talk, "谢谢网管");
  EXPECT_TRUE(Until([&] { return logHas("谢谢网管"); }));

  moderator_.Close("UIGMPanel");
  moderator_.Wait("UIGMLiveView.visible", "true");
  moderator_.PressFunction("UIGMLiveView", "判定胜负");
  moderator_.Press("UIJudgeWinner.togWhite");
  moderator_.Look("judge");
  moderator_.Press("UIJudgeWinner.btnConfirm");
  moderator_.AnswerTip("确定判.*（白）胜吗？");
  // White can be Moon or snow, so the win pictures are counted: 1 is right, while 0 or 2 would
  // mean that both lost or both won.
  int winners = 0;
  for (DrivenClient* client : {moon_.get(), snow_.get()}) {
    client->Wait("UIGamingEnd.visible", "true");
    winners += client->Get("UIGamingEnd.imageResultWin.visible") == u"true";
  }
  EXPECT_EQ(winners, 1);
  moon_->Look("judged");
  moderator_.Look("room-judged");
}

TEST_F(Moderating, AGameThatIsAlsoWatchedGoesOnWhenEitherPageIsClosed) {
  ASSERT_NO_FATAL_FAILURE(BeginGame());
  const auto watch = [this] {
    const QString rooms = u"UIMainPage.viewList."_s;
    moderator_.Ask({"show", "UIMainPage"});
    moderator_.Press(rooms + "switcher.toggles[2]");
    moderator_.Wait(rooms + "loopView[0].title");
    moderator_.Ask({"do", rooms + "loopView", "Press", "0", ""});
    moderator_.Wait("UIGamingLive.visible", "true");
  };
  watch();
  for (const QString closed : {"UIGMLiveView", "UIGamingLive"}) {
    const QString kept = closed == u"UIGMLiveView" ? u"UIGamingLive"_s : u"UIGMLiveView"_s;
    CallIntoGame();
    // In the first round the moderator's page was opened after the watching page, and it is the
    // one closed. Watching again here makes the watching page the later one in the second round,
    // so each round closes the page opened last.
    if (closed == u"UIGamingLive") watch();
    for (const QString& page : {closed, kept}) moderator_.Wait(page + ".chessBoard.stones", Stones());
    moderator_.Close(closed);
    ASSERT_NO_FATAL_FAILURE(Play());
    moderator_.Wait(kept + ".chessBoard.stones", Stones());
    OpenChat();
    // The name of the closed page makes the words differ between rounds, so the search below can't
    // be satisfied by the line from the round before.
    moon_->Say("UIGamingNormal._GamingChat.", "看得到吗" + closed);
    moon_->Ask({"do", "window.state", "PressEsc"});
    EXPECT_TRUE(Until([&] {
      const QString lines = kept + "._GamingChat.mLoopListView";
      for (int row = moderator_.Get(lines + ".count").toInt(); row-- > 0;)
        if (moderator_.Get(lines + u"[%1].text"_s.arg(row)).contains(closed)) return true;
      return false;
    }));
  }
}

TEST_F(Moderating, ABanHoldsUntilItIsLiftedAndIsLogged) {
  FindMoon(1, "punished");
  moderator_.Ask({"do", "UIGMPanel.MakeTpye", "Select", "1"});
  moderator_.Look("punish");
  moderator_.Press("UIGMPanel.MakeSureBtn");
  moderator_.AnswerTip("确认封号.*");
  moderator_.AnswerTip("操作成功");
  moon_->AnswerTip("您已被网管封号至.*恶意刷屏");
  // The first tip came to a player who was signed in. Signing in anew must bring one too, which
  // shows that the ban is kept and does more than end a session.
  moon_->SignIn("moon");
  moon_->Look("banned");
  moon_->AnswerTip("您已被网管封号至.*");

  FindMoon(2, "pardoned");
  moderator_.Ask({"do", "UIGMPanel.UnMakeTpye", "Select", "1"});
  moderator_.Press("UIGMPanel.UnMakePlayerBtn");
  moderator_.AnswerTip("确认解除.*");
  moderator_.AnswerTip("操作成功");
  moon_->SignIn("moon");
  moon_->Wait("UIMainPage");

  moderator_.Press("UIGMPanel.pages.toggles[4]");
  moderator_.Type("UIGMPanel.User_UIDInput", QString::number(Moon().uid));
  moderator_.Press("UIGMPanel.RecordBtn");
  moderator_.Wait("UIGMPanel.Num.text", "1");
  // No length was picked on the page, so the entry names the preset one, ten minutes.
  EXPECT_TRUE(moderator_.Get("UIGMPanel.RecordList[0].text").contains(u"封号10分钟"));
  moderator_.Look("log");
}

TEST_F(Moderating, APlayerIsEditedFromHisProfile) {
  const qint64 money = Moon().money;
  moderator_.EditPlayer(Moon());
  moderator_.Type("UIGMAlterPlayerInfo._Input_UserName", "新的名字");
  moderator_.Type("UIGMAlterPlayerInfo._Input_Gold", QString::number(money + 500));
  moderator_.Look("edit");
  moderator_.Press("UIGMAlterPlayerInfo._Button_Save");
  moderator_.Look("edit-question");
  moderator_.AnswerTip("(?s).*新的名字.*");
  moderator_.AnswerTip("操作成功");
  EXPECT_EQ(Moon().name, "新的名字");
  EXPECT_EQ(Moon().money, money + 500);
  moon_->Wait("UIMainPage.textPlayerName.text", "新的名字");
}

TEST_F(Moderating, CoinsAreGivenOnceThoughTheAnswerIsLost) {
  const qint64 money = Moon().money;
  const QString gold = u"UIGMAlterPlayerInfo._Input_Gold"_s, given = QString::number(money + 500);
  moderator_.EditPlayer(Moon());
  moderator_.Type(gold, given);
  moderator_.Press("UIGMAlterPlayerInfo._Button_Save");
  // Set while the question is still open, so that the save sent by confirming it is the one whose
  // answer is held back. The coins are then on the account before the client reports that it got
  // no result.
  service_.Misbehave("delay=7000");
  moderator_.AnswerTip("确定要修改.*");
  ASSERT_TRUE(Until([&] { return Moon().money == money + 500; }));
  service_.Misbehave("");
  moderator_.Wait("tip.textContent.text", "没有收到修改结果.*");
  moderator_.Look("edit-unsure");
  moderator_.AnswerTip("没有收到修改结果.*");
  moderator_.Wait("UIGMAlterPlayerInfo._Button_Save.interactable", "true");
  EXPECT_EQ(moderator_.Get(gold + ".text"), given);
  // Saving the same amount again brings no question, and the balance stays at money + 500 instead
  // of growing to money + 1000.
  moderator_.Type(gold, given);
  moderator_.Press("UIGMAlterPlayerInfo._Button_Save");
  moderator_.WaitGone("tip");
  EXPECT_EQ(Moon().money, money + 500);
}

TEST_F(Moderating, WhatIsWrittenWhileTheLinkIsCutComesLater) {
  const QString talk = kPlayersChat + "mLoopListView", desk = kDesksChat + "mLoopListView";
  moon_->PressDoor("BtnCallGM");
  moon_->Say(kPlayersChat, "在吗");
  moderator_.Close("UIGMPanel");
  moderator_.PressDoor("BtnCallGM");
  moderator_.Wait(kDesksChat + "sessions[0].unread", "1");
  moderator_.Ask({"do", kDesksChat + "sessions", "Press", "0", ""});
  moderator_.Wait(desk + "[0].text", "在吗");

  // Refusing comes before the cut, otherwise Moon's client could connect again at once and the
  // next line would get through.
  service_.Misbehave("refuse");
  service_.CutOff(Moon().uid);
  moderator_.Say(kDesksChat, "在的");
  moon_->Say(kPlayersChat, "没有回应");
  moon_->Wait(talk + "[1].failed", "true");
  moon_->Wait(kPlayersChat + "inputField.text", "没有回应");  // to be sent again
  moon_->Look("support-cut");
  service_.Misbehave("");
  // The answer was written before Moon's failed line but arrives after it, so the rows read 在吗,
  // 没有回应, 在的.
  moon_->Wait(talk + "[2].text", "在的");

  moon_->Wait("window.told", ".*网管服务没有响应.*");
  moon_->Close("UICallGMByUser");
  moon_->PressDoor("BtnCallGM");
  moon_->Wait(talk + ".count", "3");
  EXPECT_EQ(moon_->Get(talk + "[1].failed"), "true");
  moon_->Wait(kPlayersChat + "btnEarlier.visible", "false");  // one page holds them all
  // Counted again once the stored lines have come, because lines that were already shown must not
  // be added twice.
  EXPECT_EQ(moon_->Get(talk + ".count"), "3");

  service_.Misbehave("refuse");
  service_.CutOff(service_.players().FindByOpenId("moderator")->uid);
  // Written straight into the store while the moderator is cut off, so the line has to be fetched
  // after the link is back. The desk holds 在吗 and 在的, since Moon's failed line didn't arrive, and
  // this one must follow as row 2. The account of snow exists although no client has signed in to
  // it here.
  service_.store().Run("INSERT INTO support_messages VALUES (?, 3, ?, ?, 1, 0, 0)",  // another moderator's
                       {Moon().uid, service_.players().FindByOpenId("snow")->uid, u"我来看看"_s});
  service_.Misbehave("");
  moderator_.Wait(desk + "[2].text", "我来看看");
}

TEST_F(Moderating, TheSupportChatCarriesWordsPicturesAndVideos) {
  QImage picture(600, 400, QImage::Format_RGB32);
  for (int i = 0; i < 600 * 400; ++i)
    picture.setPixel(i % 600, i / 600, qRgb(i % 600 / 3, i / 900, i * i % 61));
  ASSERT_TRUE(picture.save(folder_.filePath("shot.png")));
  // A box that players skip makes the small clip three packets long.
  const QByteArray clip = ReadWholeFile(u"" TESTS_FOLDER "/data/clip.mp4"_s) +
                          QByteArray("\0\4\0\10free", 8) + QByteArray(4 << 16, 'x');
  ASSERT_TRUE(WriteFileSafely(folder_.filePath("clip.mp4"), clip));
  moon_->PressDoor("BtnCallGM");
  moon_->Say(kPlayersChat, "我的对局有问题");
  for (const QString& file : {folder_.filePath("shot.png"), folder_.filePath("clip.mp4")}) {
    const qint64 stored = service_.store().Number("SELECT COUNT(*) FROM support_messages");
    moon_->Ask({"choose", file});
    moon_->Press(kPlayersChat + "btnOpenFolder");
    ASSERT_TRUE(Until(
        [&] {
          // Moon's words may not be stored yet when the first file is sent. With stored at 0 the
          // words alone would satisfy a plain comparison, so the floor of 1 asks for a second row.
          // For the video stored is at least 2, so a third row is needed.
          return service_.store().Number("SELECT COUNT(*) FROM support_messages") >
                 std::max<qint64>(1, stored);
        },
        20));
  }

  moderator_.Close("UIGMPanel");
  moderator_.PressDoor("BtnCallGM");
  moderator_.Wait(kDesksChat + "sessions[0].unread", "3");
  moderator_.Ask({"do", kDesksChat + "sessions", "Press", "0", ""});
  moderator_.Wait(kDesksChat + "mLoopListView[1].player.path");
  QImage fetched(moderator_.Get(kDesksChat + "mLoopListView[1].player.path"));
  // A PNG may be loaded in another pixel format, and QImage calls pictures of different formats
  // unequal.
  EXPECT_EQ(fetched.convertToFormat(picture.format()), picture);
  const QString video = kDesksChat + "mLoopListView[2].player.";
  moderator_.Wait(video + "pauseImg.visible", "true");
  EXPECT_TRUE(ReadWholeFile(moderator_.Get(video + "path")) == clip);
  moderator_.Wait(kDesksChat + "mLoopListView[0].title", Moon().name);
  moderator_.Press(video + "BtnSlef");
  moderator_.Wait(video + "isPlaying", "true");
  moderator_.Say(kDesksChat, "收到，正在查看");
  moderator_.Look("desk");
  moon_->Wait(kPlayersChat + "mLoopListView[3].text", "收到，正在查看");
  moon_->Look("support");

  moon_->Quit();
  // Moon has to quit first, because the new client is made before the assignment destroys the old
  // one, and both use the same folder. No sign-in is needed this time, and all 4 lines, three sent
  // and one received, are back.
  moon_ = Phone("moon");
  moon_->Wait("UIMainPage");
  moon_->PressDoor("BtnCallGM");
  moon_->Wait(kPlayersChat + "mLoopListView.count", "4");
}

}  // namespace
