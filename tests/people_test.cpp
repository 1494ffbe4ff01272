// Two players follow each other, invite each other and make their profiles their own.
#include <gtest/gtest.h>

#include <QDir>
#include <QImage>
#include <QPainter>
#include <QRegularExpression>
#include <QTemporaryDir>

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "service/game/game_server.h"
#include "tests/driven_client.h"

namespace {

// Runs its tests once for each layout, which is given to a player whose pages are tested. Restart
// replaces the service while its folder stays, so what is checked afterwards has been stored and
// not just held in memory. Clients belong to the service they were started with, so tests keep
// them in inner scopes that end before a restart. Start signs an account in the first time and
// later relies on what the client's folder remembers. Account reaches a player on the service's
// side, to set up a case or check its outcome, and has to be asked again after a restart.
class People : public testing::TestWithParam<const char*> {
 protected:
  void SetUp() override { Restart(); }
  void Restart(double houseAfter = 0) {
    // The old service must be gone before the new one opens the same folder; the assignment alone
    // would build the second while the first still exists.
    service_.reset();
    service_ = std::make_unique<Service>(ServiceOptions{0, 0, 0, folder_.filePath("service"), houseAfter});
    ASSERT_TRUE(service_->Listen());
  }
  std::unique_ptr<DrivenClient> Start(const QString& account, const char* layout,
                                      const QStringList& more = {}) {
    // Read before the client is made, since the folder exists from then on and every account would
    // look known.
    const bool isKnown = QDir(folder_.filePath(account)).exists();
    auto client = std::make_unique<DrivenClient>(*service_, folder_.filePath(account),
                                                 QStringList{"--layout", layout} + more);
    if (!isKnown) client->SignIn(account);
    client->Wait("UIMainPage");
    client->WaitGone("UILogin");
    return client;
  }
  Player& Account(const char* account) { return *service_->players().FindByOpenId(account); }

  static void OpenFollowList(DrivenClient& client) {
    client.PressDoor("BtnConcern");
    // Without this wait a count of 0 could also mean that the list is still on its way.
    client.Wait("UIConcern.loopView.loading", "false");
  }
  static void OpenOwnProfile(DrivenClient& client) {
    client.Press("UIMainPage.btnPlayerHead");
    client.Wait("UIUserInfo");
  }
  QTemporaryDir folder_;
  std::unique_ptr<Service> service_;
};

TEST_P(People, FollowInviteAndSeeTheOtherPlay) {
  const QString state = "UIConcern.loopView[0].item.textState.text";
  {
    const auto moon = Start("moon", GetParam()), snow = Start("snow", "desktop");
    OpenFollowList(*moon);
    EXPECT_EQ(moon->Get("UIConcern.loopView.count"), "0");
    moon->Close("UIConcern");

    for (DrivenClient* client : {moon.get(), snow.get()}) {  // they meet in a game
      client->AskForGame();
    }
    moon->Wait("UIGamingNormal.visible", "true");
    moon->Press("UIGamingNormal._playerInfo.right.btnHead");
    moon->Wait("UIUserInfo.textState.text", "对局中");
    moon->Press("UIUserInfo.btnConcern");
    moon->AnswerTip("关注成功");
    moon->Wait("UIUserInfo.btnConcern.text", "取消关注");
  }
  // Both clients are gone here, so snow starts out offline, and the follow must come from the
  // store. With 0.2 the house joins a player who waits, which the later game needs because moon
  // doesn't ask for one.
  Restart(0.2);
  const auto moon = Start("moon", GetParam());
  OpenFollowList(*moon);
  moon->Wait("UIConcern.loopView[0].item.textName.text", "听雪");
  EXPECT_EQ(moon->Get(state), "离线");

  const auto snow = Start("snow", "desktop");
  moon->Press("UIConcern.loopView[0].item.btn");
  moon->Wait(state, "在线");
  moon->Press("UIUserInfo.btnInviteGame");
  moon->Press("UIInviteGame.btnSend");
  snow->Wait("UIInvitedConfirm.textName.text", "山间明月");
  snow->Press("UIInvitedConfirm.btnRefuse");
  moon->WaitGone("UIInviteGame");
  moon->Press("tip.buttonCommit");
  moon->Close("UIUserInfo");
  moon->Close("UIConcern");

  snow->AskForGame();  // the house sits down
  snow->Wait("UIGamingNormal.visible", "true", 30);
  OpenFollowList(*moon);
  moon->Wait(state, "对局中");
  moon->Press("UIConcern.loopView[0].item.btn");
  moon->Wait("UIUserInfo.btnWatch.text", ".*听雪.*");
  moon->Press("UIUserInfo.btnConcern");
  moon->Wait("UIConcern.loopView.count", "0");
}

TEST_P(People, APhotographBecomesTheHeadThatOthersSee) {
  QImage photo(1200, 800, QImage::Format_RGB32);
  photo.fill(Qt::darkCyan);
  QPainter(&photo).fillRect(600, 0, 600, 800, Qt::darkYellow);
  ASSERT_TRUE(photo.save(folder_.filePath("photo.jpg")));
  WriteFileSafely(folder_.filePath("text.png"), "no picture");
  // One bit per pixel keeps this cheap: 8000 x 8000 pixels take 8 MB in memory, and blank they
  // make a small PNG. It has to be refused for its dimensions.
  QImage huge(8000, 8000, QImage::Format_Mono);
  huge.fill(0);
  ASSERT_TRUE(huge.save(folder_.filePath("huge.png")));
  {
    const auto moon = Start("moon", GetParam());
    const auto choose = [&](const char* file) {
      moon->Ask({"choose", folder_.filePath(file)});
      moon->Ask({"do", "UIModifyHead.poolHead", "Press", "9", ""});
    };
    const auto openChooser = [&] {
      moon->Press("UIUserInfo.btnHead");
      moon->Press("UIHeadShow.btnChange");
    };
    OpenOwnProfile(*moon);
    openChooser();
    moon->Ask({"do", "UIModifyHead.poolHead", "Press", "4", ""});
    moon->Press("UIModifyHead.btnConfirm");
    moon->AnswerTip("更改头像成功");

    openChooser();
    choose("text.png");
    moon->AnswerTip("无法读取.*");
    choose("huge.png");
    moon->AnswerTip("图片太大.*");
    // Entry 4 of the pool, counted from 0, is head 5, and it must still be in place after the two
    // refused files.
    EXPECT_EQ(Account("moon").avatar, 5);
    choose("photo.jpg");
    moon->Press("UIHeadProcessing.btnTurnRright");
    moon->Ask({"do", "UIHeadProcessing.sliderImg", "Drag", "0.3"});
    moon->Press("UIHeadProcessing.btnConfirm");
    moon->AnswerTip("头像更换成功");
    moon->Wait("UIHeadShow");
  }
  Restart();
  // The follower comes first: snow follows moon and so finds moon in the list.
  service_->store().Run("INSERT INTO follows VALUES (?, ?)", {Account("snow").uid, Account("moon").uid});
  const auto snow = Start("snow", "desktop");
  OpenFollowList(*snow);
  snow->Wait("UIConcern.loopView.count", "1");
  snow->Press("UIConcern.loopView[0].item.btn");
  snow->Wait("UIUserInfo");
  snow->Press("UIUserInfo.btnHead");
  snow->Wait("UIHeadShow.btnChange.visible", "false");
  snow->Ask({"choose", folder_.filePath("seen.jpg")});
  snow->Ask({"do", "UIHeadShow.editImageArea", "PressRight"});
  snow->PressRow("UIHeadShow.QMenu.items", "name", "保存");
  snow->AnswerTip("保存成功");
  const QImage seen(folder_.filePath("seen.jpg"));
  ASSERT_EQ(seen.size(), QSize(500, 500));
  // Dark cyan has red 0 and dark yellow 128, and JPEG may shift both slightly, hence the margins.
  // A quarter turn to the right moves the left, cyan half to the top.
  EXPECT_LT(seen.pixelColor(250, 50).red(), 30) << "turned: the left half is on top";
  EXPECT_GT(seen.pixelColor(250, 450).red(), 100);
}

TEST_P(People, EditsOfTheOwnProfile) {
  Account("snow").name = "官方听雪";  // from before the word was reserved
  {
    const auto snow = Start("snow", GetParam());
    snow->Wait("UIModifyName");
    // The name belongs to moon's account, which exists though no client is running for it.
    snow->Type("UIModifyName.inputName", "山间明月");
    snow->Wait("UIModifyName.textTip.text", "该昵称已被使用");
    snow->Type("UIModifyName.inputName", "踏雪");
    snow->Wait("UIModifyName.textTip.text", "用户名可用");
    snow->Press("UIModifyName.btnConfirm");
    snow->Wait("UIMainPage.textPlayerName.text", "踏雪");

    OpenOwnProfile(*snow);
    snow->Press("UIUserInfo.imgGender");
    snow->Press("UIModifyGender.togFemale");
    snow->Press("UIModifyGender.btnConfirm");
    snow->AnswerTip("更改成功");
    snow->Wait("UIUserInfo.imgGender.text", "女");

    snow->Press("UIUserInfo.btnSignatrue");
    snow->Type("UISignatrue.inputDes", QString(21, u'棋'));
    snow->Press("UISignatrue.btnSure");
    snow->AnswerTip("输入的字数已超限.*");
    // The literal holds one backslash, which is dropped on the way: 落子无悔 is what is shown and
    // stored.
    snow->Type("UISignatrue.inputDes", "落子\\无悔");
    snow->Press("UISignatrue.btnSure");
    snow->AnswerTip("签名修改成功");
    snow->Wait("UIUserInfo.btnSignatrue.text", "落子无悔");
  }
  Restart();
  EXPECT_EQ(Account("snow").name, "踏雪");
  EXPECT_EQ(Account("snow").gender, 1);
  EXPECT_EQ(Account("snow").signature, "落子无悔");
}

TEST_P(People, CardsAndHeadsFromTheBackpack) {
  constexpr int kRenameCard = 1, kGradeCard = 2, kHead = 4;
  const qint64 uid = Account("snow").uid;
  int grade = 0;
  for (const int item : {kRenameCard, kGradeCard, kHead}) service_->players().AddItems(uid, item, 1);
  {
    const auto snow = Start("snow", GetParam());
    snow->PressDoor("BtnExchange");
    snow->Press("UIShop.switchPage.toggles[1]");
    // The wait makes sure that the item used before is gone, so that the first entry is the next
    // one: 3 in the backpack, then 2, then 1.
    const auto useFirstOf = [&](const char* count) {
      snow->Wait("UIShop.backpackView.count", count);
      snow->Ask({"do", "UIShop.backpackView", "Press", "0", ""});
    };
    useFirstOf("3");
    snow->Type("UIModifyName.inputName", "寻梅");
    snow->Wait("UIModifyName.textTip.text", "用户名可用");
    snow->Press("UIModifyName.btnConfirm");
    snow->AnswerTip(".*成功");

    useFirstOf("2");
    snow->Wait("UIModifyGrade");
    snow->Ask({"wheel", "UIModifyGrade.loopView", "30"});  // to its end, the third dan
    snow->Ask({"drag", "UIModifyGrade.loopView", "0", "90"});
    snow->Press("UIModifyGrade.btnConfirm");
    snow->Wait("tip.textContent.text", "您所选的段位为[\\s\\S]*");
    // The test doesn't fix where the wheel stops after the drag, so it reads the grade from the
    // question. Kyu count down from 18 and dan count up from 17: 1级 is 17, 1段 is 18 and 3段 is 20.
    const auto told = QRegularExpression("(\\d+)(级|段)").match(snow->Get("tip.textContent.text"));
    const int number = told.captured(1).toInt();
    grade = told.captured(2) == "段" ? 17 + number : 18 - number;
    snow->Press("tip.buttonCommit");
    snow->AnswerTip("修改段位成功");

    useFirstOf("1");
    snow->Wait("UIPropHead");
    snow->Press("UIPropHead.btnUse");
    snow->AnswerTip("修改头像成功");
    snow->WaitGone("UIPropHead");
  }
  Restart();
  EXPECT_EQ(Account("snow").name, "寻梅");
  EXPECT_EQ(Account("snow").grade, grade);
  EXPECT_GT(grade, 5);
  // The end of the wheel, 3段, is 20, so a smaller grade shows that the drag moved it back.
  EXPECT_LT(grade, 20);
  EXPECT_EQ(Account("snow").avatar, 10);
  EXPECT_EQ(service_->players().ItemCount(uid, kRenameCard), 0);
}

TEST_P(People, AnInvitationTravelsInALink) {
  const auto moon = Start("moon", "phone");  // only phones share
  moon->Press("UIMainPage.btnFriend");
  moon->Press("UIFriendlyInvite.ParloInvite");
  moon->Press("UIInviteGame.btnSend");
  QString shared;
  // The text may reach the clipboard some time after the press, so it is polled. A timeout leaves
  // it empty, and the next line reports that.
  Until([&] { return !(shared = moon->Ask({"clipboard"})).isEmpty(); });
  ASSERT_TRUE(shared.contains("邀你来战")) << qPrintable(shared);

  // Takes everything from "http" to the end, so the link has to be the last part of the text.
  const QStringList link{shared.mid(shared.indexOf("http"))};
  auto snow = Start("snow", GetParam(), link);  // her first start of all
  snow->Wait("UIInvitedConfirm.textName.text", "山间明月");
  snow->Press("UIInvitedConfirm.btnAccept");
  for (DrivenClient* client : {moon.get(), snow.get()}) client->Wait("UIGamingNormal.visible", "true");

  // Another link is refused while she plays, also when it starts the client that brings her back into the
  // game.
  const QString refused = "正在对局中，无法接受对局邀请";
  DrivenClient(*service_, folder_.filePath("snow"), link)
      .WaitForEnd();  // it leaves the link to the one that runs
  snow->AnswerTip(refused);
  // Killed instead of quitting, so her game is still going on when the next client starts on the
  // same folder.
  snow->Kill();
  snow = Start("snow", GetParam(), link);
  snow->AnswerTip(refused);
  snow->Wait("UIGamingNormal.visible", "true");
}

// Adds the layout to the test's name, so a failure tells which of the two it was.
INSTANTIATE_TEST_SUITE_P(Layouts, People, testing::Values("desktop", "phone"),
                         [](const auto& info) { return std::string(info.param); });

}  // namespace
