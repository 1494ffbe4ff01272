// From the main page into a game, by clicks alone, against the real local service. PICTURES=folder keeps what
// was seen.
#include <gtest/gtest.h>

#include <QDesktopServices>
#include <QGuiApplication>
#include <QMouseEvent>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QQuickWindow>
#include <QUrlQuery>
#include <QtQml/QQmlExtensionPlugin>

#include <algorithm>
#include <set>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/tools/utility_tools.h"
#include "game_view/ai/ui_ai_setting_view.h"
#include "hall/hall_services.h"
#include "hall/legacy/mission_command.h"
#include "hall/legacy/on_task_svr_command.h"
#include "hall/shop/buy_vesp_coins_or_props_command.h"
#include "hall/view/ui_main_page_base.h"
#include "http/core/test_server.h"
#include "login/login_event.h"
#include "login/view/ui_login_view.h"
#include "net/gateway/fgw_net_events.h"
#include "platform/profile.h"
#include "players/with_service/client_with_service.h"
#include "service_desk/service_desk_services.h"
#include "state/user_info_data.h"
#include "ui/shell/press_guard.h"
#include "ui/ui_manager.h"
#include "ui/ui_root.h"

// Statically linked QML modules must be named in the program, or the linker may drop their plugins
// and the views fail to load their types.
Q_IMPORT_QML_PLUGIN(Client_KitPlugin)
Q_IMPORT_QML_PLUGIN(Client_UiPlugin)
Q_IMPORT_QML_PLUGIN(Client_CommonPlugin)
Q_IMPORT_QML_PLUGIN(Client_LoginPlugin)
Q_IMPORT_QML_PLUGIN(Client_PlayersPlugin)
Q_IMPORT_QML_PLUGIN(Client_GamePlugin)
Q_IMPORT_QML_PLUGIN(Client_GameViewPlugin)
Q_IMPORT_QML_PLUGIN(Client_HallPlugin)

class Browser : public QObject {  // stands for the user's
  Q_OBJECT
 public:
  // Qt calls the handler by its name, so Open must stay invokable and keep its spelling. Only the
  // http scheme is caught.
  Browser() { QDesktopServices::setUrlHandler("http", this, "Open"); }
  // Gives http back to the system, so the handler lasts no longer than the test that made it.
  ~Browser() override { QDesktopServices::unsetUrlHandler("http"); }
  Q_INVOKABLE void Open(const QUrl& url) { page = url; }
  QUrl page;
};

namespace {

// Runs the client against the service in both layouts: the parameter is true for the phone and
// false for the desktop. Tests sign in, then act through Click, which needs the part to be really
// on screen.
class HallRoad : public ClientWithService<testing::TestWithParam<bool>> {
 protected:
  void SetUp() override {
    // Set before anything else starts, so that the services and views created below already see
    // the right platform.
    AppRoot::SetProfile(GetParam() ? PlatformProfile::Phone() : PlatformProfile::Desktop());
    // A fatal failure in the base only leaves the base's SetUp; the macro makes this one stop too.
    ASSERT_NO_FATAL_FAILURE(ClientWithService::SetUp());
    StartServiceDeskServices();  // tells who moderates
    StartHallServices();
    ASSERT_TRUE(UiRoot::Show(GetParam() ? QSize(375, 667) : QSize(1280, 800)));
    // A plain UIBase is enough here for UIModifyName, which these tests don't examine.
    UIManager::Inst().RegisterView<UIBase>(UIType::UIModifyName);
  }
  void TearDown() override {
    UiRoot::Close();
    ClientWithService::TearDown();
    // The profile outlives the fixture, so it is put back for whatever runs next.
    AppRoot::SetProfile(PlatformProfile::Desktop());
  }

  UIMainPageBase* SignIn(const QString& account) {
    BeginSignIn(account);
    const auto page = [] { return UIManager::Inst().GetExistUIView<UIMainPageBase>(UIType::UIMainPage); };
    // The page can exist before the player's data does; a won count other than "0" shows that the
    // data has come. Accounts used here therefore need at least one win to end the wait early.
    Until([&] { return page() && page()->textWon->Text() != "0"; });
    return page();
  }

  // Searches depth first for the visible item whose "part" property is this part. The part must
  // not be null, because an item without the property also yields null.
  static const QQuickItem* Drawn(const QQuickItem* item, const QObject* part) {
    if (item->isVisible() && item->property("part").value<QObject*>() == part) return item;
    for (const QQuickItem* child : item->childItems())
      if (const QQuickItem* found = Drawn(child, part)) return found;
    return nullptr;
  }
  void Click(const UIPart* part) {
    Keep("before_click");
    QQuickWindow* window = UiRoot::Window();
    const QQuickItem* item = Drawn(window->contentItem(), part);
    ASSERT_TRUE(item) << "it can't be seen";
    // Waits until PressGuard accepts the item, so that the press isn't sent too early.
    ASSERT_TRUE(Until([item] { return PressGuard::Takes(item); }));
    const QPointF at = item->mapToScene(item->boundingRect().center());
    for (const auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
      // The last button argument is what is held after the event: left for the press, none for the
      // release.
      QMouseEvent event(type, at, window->mapToGlobal(at), Qt::LeftButton,
                        type == QEvent::MouseButtonPress ? Qt::LeftButton : Qt::NoButton, Qt::NoModifier);
      // Delivered synchronously, so what the click handler does directly is done when Click
      // returns. That is why a test can ask for the next view straight away.
      QCoreApplication::sendEvent(window, &event);
    }
    ++clicks_;
  }
  void Keep(const QString& name) {
    // The picture is taken even when PICTURES is unset; only saving depends on it. Before the
    // second click on the phone the file is road_phone_1_before_click.png.
    const QImage picture = UiRoot::Picture();
    if (const QString folder = qEnvironmentVariable("PICTURES"); !folder.isEmpty())
      picture.save(
          u"%1/road_%2_%3_%4.png"_s.arg(folder, GetParam() ? "phone" : "desktop").arg(clicks_).arg(name));
  }

  int clicks_ = 0;
};

TEST_P(HallRoad, LeadsIntoAGameAgainstTheAIInThreeClicks) {
  UIMainPageBase* page = SignIn("moon");
  ASSERT_TRUE(page);
  EXPECT_EQ(page->textPlayerName->Text(), "山间明月");
  EXPECT_EQ(page->textWon->Text(), "540");
  EXPECT_TRUE(Until([&] { return page->FindFuncBtn("BtnNews")->RedPoint(); })) << "news wait";

  auto& ui = UIManager::Inst();
  Click(page->btnAI);
  auto* setting = ui.GetExistUIView<UIAISettingView>(UIType::UIAISetting);
  ASSERT_TRUE(setting);
  Click(setting->btnStart);
  EXPECT_TRUE(Until([&] { return ui.GetExistUIView(UIType::UIGamingAI); }));
  // Signing in isn't counted, so the two Click calls above make 2.
  EXPECT_LE(clicks_, 3);
  // The condition never holds, so this simply lets the client run on for the given limit before
  // the picture is taken.
  Until([] { return false; }, 1);
  Keep("game");
}

TEST_P(HallRoad, NewsAreReadInTheBrowser) {
  Browser browser;
  UIMainPageBase* page = SignIn("moon");
  ASSERT_TRUE(page);
  HallDoor* news = page->FindFuncBtn("BtnNews");
  ASSERT_TRUE(Until([&] { return news->RedPoint(); }));
  // The button may be folded away in the menu, and Click fails on a part that can't be seen.
  if (!news->Visible()) Click(page->toggleMore);
  Click(news);
  const QUrlQuery query(browser.page);
  const Session& session = Session::Inst();
  EXPECT_EQ(query.queryItemValue("secretkey", QUrl::FullyDecoded), session.sign);
  // The digest covers the uid followed directly by the address's own t: uid 12 and t 34 give the
  // MD5 of "1234".
  EXPECT_EQ(query.queryItemValue("knit"),
            UtilityTools::MD5_32(QString::number(session.uid) + query.queryItemValue("t")));
  QNetworkAccessManager network;
  QNetworkReply* const shown = network.get(QNetworkRequest(browser.page));
  // Waits for two separate things: the page fetched here, and the point that goes out once
  // MarkRead is answered.
  EXPECT_TRUE(Until([&] { return shown->isFinished() && !news->RedPoint(); }));
  EXPECT_TRUE(QString::fromUtf8(shown->readAll()).contains("欢迎来到本地服务"));
}

// No screen sends these; they are there for the callers to come.
TEST_P(HallRoad, TheServiceAnswersAllRequestsOfShopAndTasks) {
  ASSERT_TRUE(SignIn("moon"));
  // A reference into the local service's own player, so later changes show without asking; the
  // next line copies the starting amounts for comparison.
  const Player& account = *service_.players().FindByOpenId("moon");
  const qint64 coins = account.money, diamonds = account.diamonds;
  MissionCommand::Inst().FetchKOBACheckLoginAwardUrl();
  EXPECT_TRUE(Until([&] { return account.money == coins + 1000; }));

  std::set<int> answered;
  for (const int server : {ConstCfg::SVR_TYPE_SHOP, ConstCfg::SVR_TYPE_TASK})
    FgwNetEvents::Inst().SetHandler(server, [&](const FgwReply& reply) {
      // Only successful replies count; a refused request leaves its id out and the wait below
      // fails.
      if (reply.result == 0) answered.insert(reply.messageId);
    });
  const ItemInfo item{.strParloProductID = u"1"_s};
  auto& shop = BuyVespCoinsOrPropsCommand::Inst();
  auto& tasks = OnTaskSvrCommand::Inst();
  shop.ReqCostDiomand(item);
  shop.UseItemFromStore();
  tasks.ConsumePropSendMsgToShopSvr(80);
  shop.BuyAndUseShopItem(item, 1);
  shop.RequestShopSvrPackageItems();
  tasks.OnSendTaskStatusList(27);
  tasks.OnAdWatchClearLoseRecord();
  tasks.OnSendAnswerTaskCard();
  const std::set<int> asked{1003, 1004, 1006, 1007, 1008, 1015, 1023, 2001};
  // The comparison needs sorted ranges, which std::set provides. Further ids in answered do no
  // harm.
  EXPECT_TRUE(Until([&] { return std::ranges::includes(answered, asked); }))
      << testing::PrintToString(answered);
  EXPECT_EQ(account.diamonds, diamonds - 1);
}

TEST_P(HallRoad, TheNextAccountIsAskedAnew) {
  // A QPointer turns null when the page is destroyed, which is what the wait after logout looks
  // for.
  const QPointer<UIMainPageBase> page = SignIn("moderator");
  ASSERT_TRUE(page);
  // Must hold first, or the last check, that the next player is no moderator, would prove nothing
  // about the change of account.
  EXPECT_TRUE(Until([] { return UserInfoData::Inst().Self->IsGM; }));

  Msgs::Inst().Fire(LoginEvent::GAME_LOGOUT);
  EXPECT_TRUE(Until([&] { return !page; })) << "the hall ends with its player, without a question";
  ASSERT_TRUE(Until([] {  // the buttons come once the automatic sign-in has had its go
    const auto* login = UIManager::Inst().GetExistUIView<UILoginView>(UIType::UILogin);
    return login && login->btnXJLogin->Visible();
  }));
  ASSERT_TRUE(SignIn("moon"));
  EXPECT_EQ(UserInfoData::Inst().Self->userName, "山间明月");
  EXPECT_FALSE(UserInfoData::Inst().Self->IsGM);
}

INSTANTIATE_TEST_SUITE_P(Layouts, HallRoad, testing::Bool(),
                         [](const auto& layout) { return layout.param ? "Phone" : "Desktop"; });

}  // namespace

#include "hall_road_test.moc"
