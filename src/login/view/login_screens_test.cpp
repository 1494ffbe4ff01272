#include <gtest/gtest.h>

#include <QtQml/qqmlextensionplugin.h>
#include <QTemporaryDir>

#include "engine/frame_loop.h"
#include "engine/storage/files.h"
#include "engine/storage/persisted_keys.h"
#include "foundation/endpoints.h"
#include "foundation/msgs.h"
#include "http/core/test_server.h"
#include "login/login_event.h"
#include "login/view/login_screens.h"
#include "login/view/ui_account_chooser_view.h"
#include "login/view/ui_login_view.h"
#include "login/view/ui_user_service_view.h"
#include "login/view/ui_version_check_view.h"
#include "platform/profile.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"
#include "ui/ui_root.h"

Q_IMPORT_QML_PLUGIN(Client_KitPlugin)
Q_IMPORT_QML_PLUGIN(Client_UiPlugin)
Q_IMPORT_QML_PLUGIN(Client_CommonPlugin)
Q_IMPORT_QML_PLUGIN(Client_LoginPlugin)

namespace {

class LoginScreens : public testing::Test {
 protected:
  void SetUp() override {
    SetDataFolder(folder_.path());
    // The keys are read again after the folder has changed, or values of an earlier test would
    // remain.
    PersistedKeys::Reload();
  }
  void TearDown() override {
    // The UI goes first, while the services that its views use still exist.
    UiRoot::Close();
    AccountStandIn::SetChooser(nullptr);
    AccountStandIn::SetShareNotice(nullptr);
    AppRoot::SetProfile(PlatformProfile::Desktop());
    Services::DropAll();
  }
  static VersionAnswerPtr Offer(int type, const QString& url, const QString& text = {}) {
    FetchVersionUpdateResponse answer;
    answer.update_type = type;
    answer.install_url = url;
    answer.update_content = text;
    return std::make_shared<const FetchVersionUpdateResponse>(answer);
  }
  // The text of the newest tip, or an empty string when there is none or it is no longer in use.
  // Tests therefore clear the tips before they expect the same text again.
  static QString Tip() {
    const auto& tips = UIManager::Inst().CommonTips();
    return tips.empty() || !tips.back()->IsUsing ? QString() : tips.back()->textContent->Text();
  }

  QTemporaryDir folder_;
  QObject owner_;
};

// The channel is fixed to Parlo and forgetting a name does nothing; tests choose only the
// remembered names and what happens with the answer.
AccountStandIn::Question Ask(QStringList names, std::function<void(const QString&)> done) {
  return {"Parlo", std::move(names), std::move(done), [](const QString&) {}};
}

// Searches the item tree depth first for the item whose "part" property is the given control, and
// returns its rectangle in scene coordinates. A null rectangle means that it wasn't found.
QRectF PlaceOf(const UIPart* part, const QQuickItem* item) {
  if (item->property("part").value<UIPart*>() == part) return item->mapRectToScene(item->boundingRect());
  for (const QQuickItem* child : item->childItems())
    if (const QRectF place = PlaceOf(part, child); !place.isNull()) return place;
  return {};
}

}  // namespace

// With PICTURES=FOLDER the pictures stay, to be looked at.
TEST_F(LoginScreens, AreDrawnInBothLayouts) {
  const QString folder = qEnvironmentVariable("PICTURES", folder_.path());
  for (const bool phone : {false, true}) {
    AppRoot::SetProfile(phone ? PlatformProfile::Phone() : PlatformProfile::Desktop());
    ASSERT_TRUE(UiRoot::Show(phone ? QSize() : QSize(1280, 800)));
    // Fetched anew in each round, because the round before ended with Services::DropAll().
    auto& ui = UIManager::Inst();
    const auto shoot = [&](const char* name) {
      const QString file = folder + '/' + name + (phone ? "_phone.png" : "_desktop.png");
      EXPECT_TRUE(UiRoot::SavePicture(file));
    };
    auto* login = ui.ShowUI<UILoginView>(UIType::UILogin);
    ASSERT_TRUE(login);
    FrameLoop::Inst().Tick();  // the buttons wait for the automatic login
    shoot("login");
    login->btnParloLogin->Press();
    // Pressing a login button must lead to the consent page, not straight into a login.
    ASSERT_TRUE(ui.GetExistUIView(UIType::UIUserService));
    shoot("consent");
    ui.HideUI(UIType::UIUserService);
    const auto question =
        std::make_shared<const AccountStandIn::Question>(Ask({"black", "天元一子"}, [](auto&) {}));
    EXPECT_TRUE(ui.ShowUI(UIAccountChooserView::kType, MakeArgs(AccountQuestionPtr(question))));
    shoot("account");
    ui.HideUI(UIAccountChooserView::kType);
    Msgs::Inst().Fire(LoginEvent::SET_LOGIN_PROGRESS, MakeArgs(0.5));
    shoot("progress");
    auto* update = ui.ShowUI<UIVersionCheckView>(
        UIType::UIVersionCheck,
        MakeArgs(Offer(1, "", "1. 观战时可以试下\\n2. 读秒声音更清楚\\n3. 修复若干问题")));
    ASSERT_TRUE(update);
    shoot("version");
    update->btnUpdate->Press();
    FrameLoop::Inst().TickSeconds(0.6);  // the offer names no package
    EXPECT_TRUE(update->goUpdateFail->Visible());
    shoot("version_failed");
    ui.HideUI(UIType::UIVersionCheck);
    for (const QString& type : {UIType::UIStartPrivilege, UIType::UISennetPrivilege})
      EXPECT_TRUE(ui.ShowUI(type));
    shoot("privilege");
    // The second layout needs a new root and new services, since the profile is set before the
    // root is shown.
    UiRoot::Close();
    Services::DropAll();
  }
}

// That low where the screen is small, or scaled.
TEST_F(LoginScreens, ALowPhoneWindowHasRoomForEveryWayIn) {
  AppRoot::SetProfile(PlatformProfile::Phone());
  ASSERT_TRUE(UiRoot::Show({375, 480}));
  auto* login = UIManager::Inst().ShowUI<UILoginView>(UIType::UILogin);
  ASSERT_TRUE(login);
  UiRoot::Picture();  // lays everything out
  const QRectF last = PlaceOf(login->btnGuestLogin, login), foot = PlaceOf(login->btnTwelveTip, login);
  // A button that isn't found yields an empty rectangle with its bottom at 0, which could pass the
  // next check unnoticed.
  EXPECT_GT(last.height(), 0);
  EXPECT_LE(last.bottom(), foot.top());
  EXPECT_LE(foot.bottom(), 480);
}

TEST_F(LoginScreens, TheLoginPageShowsButtonsOrProgress) {
  UIManager::Inst().RegisterView<UILoginView>(UIType::UILogin);
  auto* page = UIManager::Inst().ShowUI<UILoginView>(UIType::UILogin);
  const struct {
    double progress;
    const char* text;
  } cases[] = {{0.2, "20%"}, {0.5, "50%"}, {0.75, "75%"}, {0.9, "90%"}, {1, "100%"}, {0, "100%"}};
  // The order of the rows matters: progress 0 hides the bar but leaves its text alone, so the last
  // row still finds the "100%" of the row before.
  for (const auto& c : cases) {
    Msgs::Inst().Fire(LoginEvent::SET_LOGIN_PROGRESS, MakeArgs(c.progress));
    EXPECT_EQ(page->textProgressFill->Text(), c.text);
    EXPECT_EQ(page->imgProgressGo->Visible(), c.progress != 0);
    EXPECT_EQ(page->btnXJLogin->Visible(), c.progress == 0);
    // The key holds 1 while a login runs and 0 once progress is back at 0. The default -1 would
    // match neither, so a key that was never written fails the check.
    EXPECT_EQ(PersistedKeys::GetInt("PrivateServiceRead", -1), c.progress != 0);
  }
}

TEST_F(LoginScreens, TheAccountDialogAnswersOnce) {
  UIManager::Inst().RegisterView<UIAccountChooserView>(UIAccountChooserView::kType);
  const struct {
    std::function<void(UIAccountChooserView&)> act;
    QString answer;
  } cases[] = {{[](auto& view) { view.accounts->Press(1, "use"); }, "b"},
               {[](auto& view) { view.inputName->Type(" c "), view.btnEnter->Press(); }, " c "},
               {[](auto& view) { view.inputName->Submit("  "), view.Close(); }, ""}};
  // The three rows are a remembered account, a typed name and a blank name followed by closing.
  // The typed name arrives with its spaces, and the blank one is ignored, so that the empty answer
  // comes from closing.
  for (const auto& c : cases) {
    QStringList answers;
    const auto question = std::make_shared<const AccountStandIn::Question>(
        Ask({"a", "b"}, [&](const QString& name) { answers += name; }));
    auto* view = UIManager::Inst().ShowUI<UIAccountChooserView>(UIAccountChooserView::kType,
                                                                MakeArgs(AccountQuestionPtr(question)));
    c.act(*view);
    // Comparing the whole list also catches a second answer, which hiding the view after a choice
    // could otherwise give.
    EXPECT_EQ(answers, QStringList{c.answer});
    EXPECT_FALSE(UIManager::Inst().GetExistUIView(UIAccountChooserView::kType));
  }
}

TEST_F(LoginScreens, AnUpdateIsDownloadedOnceAndEndsWithItsView) {
  const struct {
    const char *url, *file;
  } names[] = {{"http://x/a/pkg_v2.apk", "pkg_v2.apk"},
               {"pkg", "pkg"},
               {"http://x/p.apk?a=../b#c", "p.apk"},
               {"http://x/", ""},
               {"http://x/..", ""},
               {"", ""}};
  // The file name is the last part of the path without query or fragment. An address that ends in
  // a slash or in ".." gives no name, so nothing can be written outside the folder by it.
  for (const auto& c : names)
    EXPECT_EQ(UIVersionCheckView::PackageFile(c.url).section('/', -1), c.file) << c.url;

  TestServer server;
  const QByteArray package(200000, 'p');
  int delay = 0, answers = 0;
  // Serves the package in ranges. mid(6) cuts off "bytes=", so "bytes=100-199" gives 100 and 199,
  // while the open "bytes=100-" runs to the last byte, 199999. Without a range the whole package
  // is sent.
  const auto ranged = [&](const TestServer::Request& request) {
    const auto ends = request.Header("Range").mid(6).split('-');
    if (ends.size() < 2) return TestServer::Answer{.body = package};
    const qint64 from = ends[0].toLongLong(),
                 to = ends[1].isEmpty() ? package.size() - 1 : ends[1].toLongLong();
    // The first, third and further odd answers break off about halfway; for bytes 0 to 199999 that
    // is after 99999. The download must therefore resume to complete the file.
    return TestServer::Answer{
        .status = 206,
        .body = package.mid(from, to - from + 1),
        .headers = "Content-Range: bytes " + ends[0] + '-' + QByteArray::number(to) + "/200000\r\n",
        .breakAfter = ++answers % 2 ? (to - from) / 2 : -1,
        .delayMs = delay};
  };
  // Failing answers come first, so that the failure display and the reconnect button are tested
  // before the download succeeds.
  server.answer = [](const TestServer::Request&) { return TestServer::Answer{.status = 500}; };
  auto& ui = UIManager::Inst();
  ui.RegisterView<UIVersionCheckView>(UIType::UIVersionCheck);
  const Args offer = MakeArgs(Offer(2, server.Url("/pkg.apk")));
  auto* view = ui.ShowUI<UIVersionCheckView>(UIType::UIVersionCheck, offer);
  EXPECT_FALSE(view->btnClose->Visible() || view->btnCancel->Visible());
  EXPECT_TRUE(view->btnQuit->Visible());
  view->OnKeyEsc();
  ASSERT_TRUE(ui.GetExistUIView(UIType::UIVersionCheck)) << "a forced update can't be passed by";
  view->btnConfirmUpdate->Press();
  ASSERT_TRUE(Until([&] { return view->goUpdateFail->Visible(); }, 30));
  server.answer = ranged;
  view->btnReconnect->Press();
  view->btnConfirmUpdate->Press();  // not a second download into the same file
  ASSERT_TRUE(Until([] { return Tip() == "您已经下载了最新版本,请确定安装！"; }));
  EXPECT_EQ(ReadWholeFile(UIVersionCheckView::PackageFile("/pkg.apk")), package);
  EXPECT_EQ(view->textProgress->Text().section(' ', -1), "已下载:0.2/0.2MB");
  // The count shows that the next press uses the finished file instead of asking the server again.
  const size_t requests = server.requests.size();
  ui.HideAllCommonTip();
  view->btnConfirmUpdate->Press();
  EXPECT_EQ(Tip(), "您已经下载了最新版本,请确定安装！") << "at once";
  EXPECT_EQ(server.requests.size(), requests);
  ui.HideAllCommonTip();
  ui.HideUI(UIType::UIVersionCheck);

  // The server's handler holds delay by reference, so the new value applies to the answers from
  // here on.
  delay = 300;
  int left = 0;
  Msgs::Inst().Reg(eEventType::HIDE_VERSION_UPDATE_UI_DIALOG, &owner_, [&](const Args&) { ++left; });
  view = ui.ShowUI<UIVersionCheckView>(UIType::UIVersionCheck, MakeArgs(Offer(1, server.Url("/late.apk"))));
  view->btnUpdate->Press();
  // Cancelling only after at least two new requests makes sure that the download is really under
  // way.
  ASSERT_TRUE(Until([&] { return server.requests.size() > requests + 1; }));
  view->btnCancel->Press();
  // The condition never holds, so this merely waits, long enough for a delayed answer to arrive
  // after the view has gone.
  Until([] { return false; }, 0.6);
  EXPECT_EQ(left, 1);
  EXPECT_EQ(Tip(), "");
  EXPECT_FALSE(QFile::exists(UIVersionCheckView::PackageFile("/late.apk")));
}
