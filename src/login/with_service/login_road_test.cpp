// The login from its page to the main page and back, against the real local service.
#include <gtest/gtest.h>

#include <QDirIterator>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QTemporaryDir>

#include "engine/clock.h"
#include "engine/storage/files.h"
#include "engine/storage/persisted_keys.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/settings/app_data.h"
#include "http/core/test_server.h"
#include "login/download_config_service.h"
#include "login/login_event.h"
#include "login/login_hooks.h"
#include "login/login_manager.h"
#include "login/login_services.h"
#include "login/update/game_halt_manager.h"
#include "login/update/version_control_mgr.h"
#include "login/view/ui_login_view.h"
#include "login/view/ui_user_service_view.h"
#include "net/gateway/channel_mgr.h"
#include "net/native/nexa_service.h"
#include "net/net_hooks.h"
#include "platform/account_sdk/native/account_stand_in.h"
#include "service/core/sign_in_key.h"
#include "service/handlers.h"
#include "state/user_info_data.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

namespace {

const QString kLoginPath = "/cgi-bin/CommonMobileCGI/KOBAPlayerLoginByOpenParlo";
QStringList lines;  // everything that went to the console or the log

class LoginRoad : public testing::Test {
 protected:
  void SetUp() override {
    lines.clear();
    qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString& line) { lines += line; });
    ASSERT_TRUE(service_.Listen());
    StartClient();
  }
  void TearDown() override {
    StopClient();
    qInstallMessageHandler(nullptr);
  }

  void StartClient() {
    SetDataFolder(folder_.path() + "/client");
    PersistedKeys::Reload();
    ASSERT_TRUE(Endpoints::Load(service_.ClientConfiguration()));
    Log::SetSink([](int length, const char* record) {
      lines += QString::fromUtf8(record + 8, qstrnlen(record + 8, length - 8));
      return 0;
    });
    AccountStandIn::SetChooser([this](const AccountStandIn::Question& question) { question.done(account_); });
    UserInfoData::Inst();
    NEXAService::Inst().CallInitNEXA();
    StartLoginServices();
    NetHooks::Inst().SetAfterLogin(AfterLogin::PresenceLogin,
                                   [] { Msgs::Inst().Fire(LoginEvent::GAME_LOGIN_FINISH); });
    auto& ui = UIManager::Inst();
    ui.RegisterView<UILoginView>(UIType::UILogin);
    ui.RegisterView<UIUserServiceView>(UIType::UIUserService);
    for (const QString& type : {UIType::UIMainPage, UIType::UIRegister, UIType::UIModifyName})
      ui.RegisterView<UIBase>(type);
    Msgs::Inst().Reg(LoginEvent::SET_LOGIN_PROGRESS, &owner_,
                     [this](const Args& args) { progress_.push_back(Arg<double>(args, 0)); });
    VersionControlMgr::Inst().CheckVersionUpdate();
    ASSERT_TRUE(Until([&] { return Page(); }));
  }
  void StopClient() {
    AccountStandIn::SetChooser(nullptr);
    Log::SetSink(nullptr);
    Endpoints::Reset();
    Services::DropAll();
  }

  static UILoginView* Page() { return UIManager::Inst().GetExistUIView<UILoginView>(UIType::UILogin); }
  static bool PageWorks() {
    return Page() && Page()->btnParloLogin->Visible() && !Page()->imgProgressGo->Visible();
  }
  static bool IsIn() {
    return UIManager::Inst().GetExistUIView(UIType::UIMainPage) && AppData::Inst().InGameSuccess;
  }
  static QString Tip() {  // of the latest message that is open
    for (UICommonTipView* tip : UIManager::Inst().CommonTips())
      if (tip->IsUsing) return tip->textContent->Text();
    return {};
  }

  void Press(UIButton* const UILoginView::*button) {
    ASSERT_TRUE(Until(PageWorks));
    progress_.clear();
    (Page()->*button)->Press();
    auto* consent = UIManager::Inst().GetExistUIView<UIUserServiceView>(UIType::UIUserService);
    ASSERT_TRUE(consent);
    consent->btnAgree->Press();
  }
  void SignIn(const QString& account) {
    account_ = account;
    Press(&UILoginView::btnParloLogin);
  }

  QTemporaryDir folder_;
  Service service_{ServiceOptions{0, 0, 0, folder_.path() + "/service", 5, true}};
  QObject owner_;
  QString account_;
  std::vector<double> progress_;
};

}  // namespace

TEST_F(LoginRoad, LeadsToTheMainPageAndStaysOpenForTheNextStart) {
  const QString token = [&] {
    SignIn("black");
    EXPECT_TRUE(Until(IsIn));
    return AccountService::GetLoginInfo().accessToken;
  }();
  EXPECT_EQ(progress_, (std::vector<double>{0.5, 0.75, 0.9, 1}));
  EXPECT_FALSE(Page());
  EXPECT_EQ(UserInfoData::Inst().Self->userName, "黑白之间");
  EXPECT_EQ(PersistedKeys::GetString(QString::number(Session::Inst().uid)), "in");

  // The service saw the steps in their order.
  QStringList seen;
  for (const QString& line : lines)
    for (const QString& path : {QString("/cgi/FetchVersionUpdate"), kLoginPath, QString("/gray/FetchCfg"),
                                QString("KOBACheckUserName")})
      if (line.startsWith("P") && line.endsWith(path) &&
          (path != u"/gray/FetchCfg" || seen.contains(kLoginPath)))
        seen += path;
  EXPECT_EQ(seen,
            (QStringList{"/cgi/FetchVersionUpdate", kLoginPath, "/gray/FetchCfg", "KOBACheckUserName"}));

  // Neither the log nor any file of the client holds what opens the account.
  ASSERT_EQ(token.size(), 32);
  const QString sign = Session::Inst().sign;
  for (const QString& line : lines)
    for (const QString& secret : {token, sign}) EXPECT_FALSE(line.contains(secret)) << qPrintable(line);
  for (QDirIterator file(DataFolder(), QDir::Files, QDirIterator::Subdirectories); file.hasNext();) {
    const QByteArray content = ReadWholeFile(file.next());
    EXPECT_FALSE(content.contains(token.toUtf8()) || content.contains(sign.toUtf8()))
        << qPrintable(file.filePath());
  }

  StopClient();
  progress_.clear();
  StartClient();  // nobody presses anything
  EXPECT_TRUE(Until(IsIn));
  EXPECT_EQ(progress_.front(), 0.2);

  Msgs::Inst().Fire(LoginEvent::GAME_LOGOUT, MakeArgs(QString("再见"), true));
  EXPECT_EQ(Tip(), "再见");
  EXPECT_FALSE(Session::Inst().IsSignedIn());
  EXPECT_FALSE(UIManager::Inst().GetExistUIView(UIType::UIMainPage));
  EXPECT_TRUE(Until(PageWorks)) << "the log-out is not followed by an automatic login";
}

TEST_F(LoginRoad, SendsTheAccountUnderTheServicesKey) {
  QString openId, token;
  service_.Web(kLoginPath, [&](const WebRequest& request) {
    const Json json = request.ToJson();
    openId = service_.signInKey().Decrypt(json["a1"].ToText()).value_or("");
    token = service_.signInKey().Decrypt(json["a2"].ToText()).value_or("");
    QStringList keys;
    for (const auto& [key, value] : json.GetMembers()) keys += key;
    EXPECT_EQ(keys.join(' '), "a1 a2 accounttype clienttype rsatype version client_ver");
    return Json::MakeMap({{"result", 9}});
  });
  SignIn("天元");
  EXPECT_TRUE(Until([&] { return Tip() == "登录过期，请重新登录：cgi error code :9"; }));
  EXPECT_EQ(openId, "天元");
  EXPECT_EQ(token.size(), 32);
}

TEST_F(LoginRoad, ANewPlayerRegistersFirst) {
  for (const auto button : {&UILoginView::btnXJLogin, &UILoginView::btnGuestLogin}) {
    account_ = "newcomer";
    Press(button);
    EXPECT_TRUE(Until([] { return UIManager::Inst().GetExistUIView(UIType::UIRegister); }));
    EXPECT_FALSE(IsIn());
    Player* player = service_.players().Find(Session::Inst().uid);
    ASSERT_TRUE(player);
    player->name = "新手" + player->openId.left(2);
    player->registerTime = 1700000000;
    UIManager::Inst().HideUI(UIType::UIRegister);
    Msgs::Inst().Fire(LoginEvent::CGI_LOGIN);
    EXPECT_TRUE(Until(IsIn));
    Msgs::Inst().Fire(LoginEvent::GAME_LOGOUT);
  }
}

TEST_F(LoginRoad, EveryFailureEndsInItsMessageAndAPageThatWorks) {
  LoginManager::Inst().limits = {.webService = 0.5, .configuration = 0.5, .connection = 1};
  const auto text = [](const char* reply) {
    return [reply](const WebRequest&) { return WebReply(reply, "text/plain"); };
  };
  const auto silence = [](const WebRequest&, const auto&) {};
  const QString config = "/gray/FetchCfg", failed = "登录失败，请重新登录";
  const struct {
    std::function<void()> trouble;
    QString message;
  } cases[] = {
      {[&] { service_.Misbehave("drop"); }, "连接服务器超时，请检查网络后重新登录"},
      {[&] { service_.WebLater(config, silence); }, "登录过期，请重新登录：cfg error "},
      {[&] { service_.Web(config, text("no json")); }, "登录过期，请重新登录：cfg error "},
      {[&] { service_.Web(kLoginPath, text("{\"result\":-3}")); },
       "登录过期，请重新登录：cgi error code :-3"},
      {[&] { service_.Web(kLoginPath, text("<html>")); }, failed},
      {[&] { service_.Web(kLoginPath, [](const WebRequest&) { return WebReply::Status(500); }); },
       "无法连接服务器，请检查网络，或确认本地服务已经启动"},
      {[&] { service_.WebLater(kLoginPath, silence); }, failed},
      {[&] { account_.clear(); }, "您已取消登录"},
  };
  for (const auto& c : cases) {
    account_ = "white";
    c.trouble();
    Press(&UILoginView::btnParloLogin);
    EXPECT_TRUE(Until([&] { return Tip() == c.message; }))
        << qPrintable(c.message) << " but " << qPrintable(Tip());
    EXPECT_TRUE(Until(PageWorks)) << qPrintable(c.message);
    EXPECT_FALSE(IsIn());
    EXPECT_EQ(AccountService::Inst().GetLocalLoginInfo().OpenId.isEmpty(), c.message.contains("cgi error"))
        << "only a server that refuses the account makes it forgotten: " << qPrintable(c.message);
    UIManager::Inst().HideAllCommonTip();
  }
}

TEST_F(LoginRoad, CanBeLeftAtEveryStep) {
  for (const double step : {0.5, 0.75, 0.9}) {
    SignIn("white");
    ASSERT_TRUE(Until([&] { return !progress_.empty() && progress_.back() >= step; }));
    Msgs::Inst().Fire(LoginEvent::GAME_LOGOUT);
    progress_.clear();
    Until([] { return false; }, 0.5);  // answers that are still on their way
    EXPECT_TRUE(PageWorks()) << step;
    EXPECT_TRUE(std::all_of(progress_.begin(), progress_.end(), [](double p) { return p == 0 || p == 0.2; }));
    EXPECT_FALSE(IsIn());
  }
  SignIn("white");
  EXPECT_TRUE(Until(IsIn));
}

TEST_F(LoginRoad, WaitsOutAHaltOfTheServers) {
  const auto announce = [&](qint64 time) {
    QNetworkAccessManager network;
    const QString url =
        QString("http://127.0.0.1:%1/control/halt?time=%2&message=维护中").arg(service_.WebPort()).arg(time);
    const std::unique_ptr<QNetworkReply> reply(network.get(QNetworkRequest(QUrl(url))));
    EXPECT_TRUE(Until([&] { return reply->isFinished(); }));
  };
  const qint64 now = Clock::Inst().NowSeconds();
  announce(now - 5);
  SignIn("white");
  EXPECT_TRUE(Until([] { return Tip() == "维护中"; }));
  EXPECT_FALSE(IsIn());
  UIManager::Inst().HideAllCommonTip();
  ASSERT_TRUE(Until(PageWorks));
  Page()->btnParloLogin->Press();
  EXPECT_TRUE(Until([] { return Tip() == "维护中"; })) << "the buttons are blocked";
  EXPECT_FALSE(UIManager::Inst().GetExistUIView(UIType::UIUserService));
  UIManager::Inst().HideAllCommonTip();

  announce(now + 3600);
  Page()->btnParloLogin->Press();
  EXPECT_TRUE(Until([] { return UIManager::Inst().GetExistUIView(UIType::UIUserService); }));
  SignIn("white");
  EXPECT_TRUE(Until(IsIn)) << "a halt in an hour stops nobody";

  int logOuts = 0;
  Msgs::Inst().Reg(LoginEvent::GAME_LOGOUT, &owner_, [&](const Args&) { ++logOuts; });
  Endpoints::Set(Endpoint::SecondGatewayHost, "127.0.0.2");
  NetHooks::Inst().serverTime(now + 3599);
  EXPECT_EQ(logOuts, 0);
  NetHooks::Inst().serverTime(now + 3600);
  NetHooks::Inst().serverTime(now + 3606);
  EXPECT_EQ(logOuts, 1);
  EXPECT_EQ(GameConfigMgr::Inst().FgwServerIP, "127.0.0.2");
  EXPECT_EQ(Tip(), "维护中");
}

TEST_F(LoginRoad, AWakeUpWithAnotherAccountAsksAndSwitches) {
  SignIn("white");
  ASSERT_TRUE(Until(IsIn));
  QStringList invitations;
  LoginHooks::Inst().gameInvite = [&](const QString& json) { invitations += json; };
  AccountStandIn::WakeUp("Sennet", "snow", 1013, R"({"room":7})");
  ASSERT_TRUE(Until([] { return Tip().contains("是否切换账号"); }));
  for (UICommonTipView* tip : UIManager::Inst().CommonTips())
    if (tip->IsUsing) tip->buttonCommit->Press();
  EXPECT_TRUE(Until([] { return IsIn() && UserInfoData::Inst().Self->userName == "听雪"; }));
  EXPECT_EQ(invitations, QStringList(R"({"room":7})"));
}

TEST_F(LoginRoad, GoesOnWhenTheConfigurationCannotBeStored) {
  const QString file = DataFolder() + '/' + DownloadConfigService::file_CommonInfo;
  QFile::remove(file);
  QDir().mkpath(file);  // in its way
  SignIn("white");
  EXPECT_TRUE(Until(IsIn)) << qPrintable(Tip());
}
