// The shop, the settings, sharing and the reports, through the screens of both layouts.
#include <gtest/gtest.h>

#include <QProcess>
#include <QTemporaryDir>
#include <QUrlQuery>

#include "service/core/store.h"
#include "service/game/game_server.h"
#include "tests/driven_client.h"

namespace {

// Each test runs once per layout, with a service and a folder of its own. client_ is optional so
// that Start can put a second client in its place; on the same folder that is a restart of the
// same device.
class Hall : public testing::TestWithParam<const char*> {
 protected:
  void SetUp() override {
    ASSERT_TRUE(service_.Listen());
    // Purchases are limited by the day, so a midnight in the middle of a test would open the limit
    // again.
    StayWithinTheDay();
    Start();
    SignIn("moon");
  }
  void Start() { client_.emplace(service_, folder_.filePath("client"), QStringList{"--layout", GetParam()}); }
  void SignIn(const QString& account) {
    client_->SignIn(account);
    client_->Wait("UIMainPage");
    // Waits for the login to go as well, so that the next press doesn't meet it over the main
    // page.
    client_->WaitGone("UILogin");
  }
  Player& Moon() { return *service_.players().FindByOpenId("moon"); }

  void Choose(const QString& goods) { client_->PressRow("UIShop.diamondView", "TextName", goods, "buy"); }
  // The values are the positions of the toggles, kPrivacy giving toggles[4], so the order here
  // must follow the screen.
  enum SettingsPage { kGeneral, kGame, kWatching, kProblems, kPrivacy };
  void TurnTo(SettingsPage page) { client_->Press(u"UISetting.pageSwitchs.toggles[%1]"_s.arg(page)); }
  void Exchange(const QString& goods, const QString& tip) {
    Choose(goods);
    client_->Press("UIExchange.btnExchange");
    client_->AnswerTip(tip);
  }
  void StartAGame() {
    client_->AskForGame();
    // Only one client asks for a game, so the opponent must come from the service; this may take
    // 40 seconds, not the usual 30.
    client_->Wait("UIGamingNormal.visible", "true", 40);
  }
  QString Picture() {
    const QString file = folder_.filePath("window.png");
    client_->Ask({"picture", file});
    return file;
  }
  QString ScannedLink() {
    QProcess reader;
    // With these options zbarimg prints the bare content of the first code, without its type in
    // front, since the link is compared as it stands. If the program is missing or finds no code,
    // the result is empty and the comparisons fail.
    reader.start("zbarimg", {"--quiet", "--raw", "--oneshot", "-Sbinary", Picture()});
    reader.waitForFinished();
    return QString::fromUtf8(reader.readAllStandardOutput());
  }

  QTemporaryDir folder_;
  Service service_{ServiceOptions{0, 0, 0, folder_.filePath("service"), 0.2}};
  std::optional<DrivenClient> client_;
};

// The balance goes 600 - 10 for the coins - 60 for a card = 530, - 60 for the second card = 470, -
// 150 for the gold membership = 320. A third card on the same day is refused and costs nothing.
TEST_P(Hall, DiamondsBecomeCoinsACardAndAMembership) {
  const qint64 coins = Moon().money;
  client_->PressDoor("BtnExchange");
  client_->Wait("UIShop.textDiamond.text", "600");
  Exchange("1万金币", "兑换成功");
  EXPECT_EQ(Moon().money, coins + 10000);

  Exchange("改名卡", "兑换成功");
  client_->Wait("UIShop.textDiamond.text", "530");
  service_.Misbehave("delay=7000");  // the purchase is made, but its answer comes too late
  Choose("改名卡");
  client_->Press("UIExchange.btnExchange");
  // While the first purchase is under way the client refuses the button, and Ask turns the refusal
  // into an exception. Otherwise one card could be paid for twice.
  EXPECT_THROW(client_->Press("UIExchange.btnExchange"), std::runtime_error);
  ASSERT_TRUE(Until([&] { return Moon().diamonds == 470; }));
  service_.Misbehave("");
  client_->AnswerTip("兑换成功");  // the balance tells
  client_->Wait("UIShop.textDiamond.text", "470");
  Exchange("改名卡", "今日兑换已到上限");

  // With 470 diamonds left this one is too dear: the hint shows and the button can't be used.
  Choose("白金会员年卡");
  EXPECT_EQ(client_->Get("UIExchange.texteEnoughTip.visible"), "true");
  EXPECT_EQ(client_->Get("UIExchange.btnExchange.interactable"), "false");
  client_->Close("UIExchange");

  client_->Press("UIShop.switchPage.toggles[1]");
  // The number stands between the tags of a rich text, so the pattern takes in the brackets around
  // it. Renaming uses up one card, from 2 to 1.
  client_->Wait("UIShop.backpackView[0].TextCount", ".*>2<.*");
  client_->PressRow("UIShop.backpackView", "TextName", "改名卡");
  client_->Type("UIModifyName.inputName", "新月");
  client_->Press("UIModifyName.btnConfirm");
  client_->AnswerTip("修改昵称成功");
  client_->Wait("UIShop.backpackView[0].TextCount", ".*>1<.*");
  client_->Press("UIShop.switchPage.toggles[0]");
  Exchange("金卡会员月卡", "兑换成功，需要重新登录才能生效");
  // The purchase logs the player out; SignIn starts from the login screen, so the main page must
  // have gone first.
  client_->WaitGone("UIMainPage");
  SignIn("moon");
  client_->Wait("UIMainPage.textDiamond.text", "320");
  client_->Press("UIMainPage.btnPlayerHead");
  client_->Wait("UIUserInfo.imgVip.sprite", ".*vip_jin");
  client_->Quit();
}

TEST_P(Hall, AHeadFromTheBackpackIsPutOn) {
  client_->PressDoor("BtnExchange");
  client_->Wait("UIShop.textDiamond.text", "600");
  Exchange("头像·晨露", "兑换成功");
  client_->Press("UIShop.switchPage.toggles[1]");
  client_->Wait("UIShop.backpackView[0].TextName");
  client_->PressRow("UIShop.backpackView", "TextName", "头像·晨露");
  client_->Press("UIPropHead.btnUse");
  client_->AnswerTip("修改头像成功");
  EXPECT_EQ(Moon().avatar, 10);
  client_->Quit();
}

TEST_P(Hall, SettingsOutlastARestartAndThePlayerDoesNot) {
  client_->PressDoor("BtnSetting");
  client_->Wait("UISetting.togShowMyRecord.isOn", "true");
  TurnTo(kPrivacy);
  client_->Press("UISetting.togShowMyRecord");
  client_->AnswerTip("取消展示战绩信息将无法查看他人战绩信息");
  EXPECT_TRUE(Until([&] { return Moon().hideRecords; }));
  TurnTo(kGeneral);
  client_->Press("UISetting.bgItems[2].tog");
  TurnTo(kGame);
  client_->Ask({"do", "UISetting.tmpDpGameHand", "Select", "6"});
  client_->Quit();

  // No SignIn follows: on the same folder the client must come back into moon's account by itself.
  Start();
  client_->Wait("UIMainPage.textDiamond.text", "600");
  client_->PressDoor("BtnSetting");
  EXPECT_EQ(client_->Get("UISetting.bgItems[2].tog.isOn"), "true");
  EXPECT_EQ(client_->Get("UISetting.tmpDpGameHand.text"), "显示全部");
  client_->Press("UISetting.btnFeedback");
  client_->Type("UIFeedback.inputAdvice", "棋子再大一点");
  client_->Press("UIFeedback.btnSend");
  client_->AnswerTip("反馈成功~");
  EXPECT_TRUE(Until([&] {
    return service_.store().Number("SELECT COUNT(*) FROM feedback WHERE text = ?", {"棋子再大一点"}) == 2;
  }));
  client_->Close("UIFeedback");

  // Different from moon's 600, so that the balance tells whose page is open.
  service_.players().FindByOpenId("snow")->diamonds = 7;
  client_->Press("UISetting.btnChangeAccount");
  client_->AnswerTip("确定退出当前账号吗？");
  client_->WaitGone("UIMainPage");
  client_->WaitGone("UISetting");
  SignIn("snow");
  client_->Wait("UIMainPage.textDiamond.text", "7");
  client_->PressDoor("BtnSetting");
  // Moon switched this off, so "true" shows that it belongs to the player and not to the device.
  client_->Wait("UISetting.togShowMyRecord.isOn", "true");
  client_->Quit();
}

TEST_P(Hall, ALinkedAccountTakesThePlaceOfTheOwn) {
  const QString own = Moon().name;
  const auto openLinking = [&] {
    client_->PressDoor("BtnSetting");
    TurnTo(kPrivacy);
    client_->Press("UISetting.btnConnectAccount");
    client_->Wait("UIConnectAccount");
  };
  // A refused attempt leaves the dialog open, so this can be called again without openLinking.
  const auto link = [&](const QString& name, const QString& tip) {
    client_->Type("UIConnectAccount.inputNickName", name);
    client_->Type("UIConnectAccount.inputPassword", "秘密");
    client_->Press("UIConnectAccount.btnBind");
    client_->AnswerTip(tip);
  };
  openLinking();
  link(service_.players().FindByOpenId("snow")->name, "昵称或密码错误，请重新输入");
  link("網管小明", "昵称或密码错误，请重新输入");  // a new account poses as nobody either
  link("旧雨", "已关联成功.*");
  // Linking and unlinking both lead back to the login. The same account of the device then opens
  // the linked player, or after unlinking its own.
  SignIn("moon");
  client_->Wait("UIMainPage.textPlayerName.text", "旧雨");
  openLinking();
  client_->Press("UIConnectAccount.btnUnbind");
  client_->AnswerTip("已取消关联.*");
  SignIn("moon");
  client_->Wait("UIMainPage.textPlayerName.text", own);
  client_->Quit();
}

TEST_P(Hall, AMatchedGameIsReportedSharedAndFollowsTheSettings) {
  StartAGame();
  // Joins the eventIDs of one eventType from all the quality reports in the order they are read,
  // so the comparisons below check the order too: in phase 3, 6 comes before 5.
  const auto reported = [&](int phase) {
    QStringList steps;
    for (const Store::Row& row : service_.store().Rows("SELECT text FROM reports WHERE kind = 'quality'")) {
      const Json logs = Json::Parse(row.Bytes("text"))["logs"];
      for (const Json& log : logs.Items())
        if (log["eventType"].ToInt() == phase) steps += log["eventID"].ToText();
    }
    return steps.join(' ');
  };
  ASSERT_TRUE(
      Until([&] { return !reported(3).isEmpty() && !reported(5).isEmpty() && !reported(6).isEmpty(); }));
  EXPECT_EQ(reported(3), "1 2 3 4 6 5 7 100");
  EXPECT_EQ(reported(5), "1 4 5 100");
  EXPECT_EQ(reported(6), "1 2 3 100");

  client_->Ask({"fire", "SHARE_VIEW_GET_SHARE_URL"});
  const QString link = ScannedLink();
  EXPECT_EQ(QUrl(link).path(), "/kobashare/index.html");
  EXPECT_EQ(QUrlQuery(QUrl(link)).queryItemValue("boardsize"), "9");
  // The std::string makes this compare the text; two plain char pointers would compare addresses.
  if (GetParam() == std::string("desktop")) {
    EXPECT_EQ(link, client_->Get("UIShare_PC.linkText.text"));
    client_->Close("UIShare_PC");
  } else {
    client_->Press("UIShare.share2Parlo");
    client_->WaitGone("UIShare");
  }

  // Taken before the coordinates are switched, as the measure to compare with.
  const QString cell = client_->Get("UIGamingNormal.chessBoard.cell");
  client_->Ask({"show", "UISetting"});
  TurnTo(kGame);
  client_->Press("UISetting.togGameCoordinate");
  EXPECT_NE(client_->Get("UIGamingNormal.chessBoard.cell"), cell) << "the coordinates take room";
  TurnTo(kGeneral);
  client_->Press("UISetting.togBGM");
  EXPECT_TRUE(client_->Ask({"sounds"}).startsWith("music"));
  client_->Press("UISetting.btnChangeAccount");  // the game asks its own question
  EXPECT_NE(client_->Get("tip.textContent.text"), "确定退出当前账号吗？");
  client_->WaitGone("UISetting");
}

// The layout becomes the end of the test's name. GoogleTest takes only letters, digits and
// underscores there, which binds the name of a further layout too.
INSTANTIATE_TEST_SUITE_P(Layouts, Hall, testing::Values("desktop", "phone"),
                         [](const auto& info) { return std::string(info.param); });

}  // namespace
