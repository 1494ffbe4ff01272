/*
 * Runs the login's services against a local server and a simulated account platform:
 * configuration, halts, remembered accounts, wake-ups, launch parameters, version answers and
 * shares. The fixture gives each test its own data folder and drops the singletons afterwards, so
 * no test builds on another. Answers that come later are awaited with Until or by ticking the
 * frame loop before the checks.
 */
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "engine/storage/files.h"
#include "engine/storage/persisted_keys.h"
#include "foundation/endpoints.h"
#include "foundation/msgs.h"
#include "foundation/tools/file_manager.h"
#include "http/core/test_server.h"
#include "login/account_service.h"
#include "login/download_config_service.h"
#include "login/login_event.h"
#include "login/nimbo_manager.h"
#include "login/protected_keys.h"
#include "login/update/game_halt_manager.h"
#include "login/update/share_service.h"
#include "login/update/version_control_mgr.h"
#include "platform/account_sdk/native/account_stand_in.h"
#include "platform/account_sdk/native/native_libraries.h"
#include "platform/account_sdk/tarn/union_adapter_api.h"
#include "state/user_info_data.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

namespace {

class LoginServices : public testing::Test {
 protected:
  void SetUp() override {
    // The new folder has to be in place before anything is loaded or written; otherwise a test
    // could see what another one kept.
    SetDataFolder(folder_.path());
    PersistedKeys::Reload();
    Endpoints::Set(Endpoint::WebServiceHost, server_.Url(""));
  }
  void TearDown() override {
    // Chooser and endpoints belong to the process, not to the fixture, so they are put back here.
    // The services go while server_ still stands, since members are destroyed only after TearDown.
    AccountStandIn::SetChooser(nullptr);
    Endpoints::Reset();
    Services::DropAll();
  }
  // The text of the newest tip, or empty when there is none or it is no longer in use.
  static QString Tip() {
    const auto& tips = UIManager::Inst().CommonTips();
    return tips.empty() || !tips.back()->IsUsing ? QString() : tips.back()->textContent->Text();
  }

  QTemporaryDir folder_;
  TestServer server_;
  QObject owner_;
};

QString ConfigFile() {
  return FileManager::GetDownLoadConfigFilePath("CommonInfo.xml");
}

}  // namespace

TEST_F(LoginServices, ConfigurationComesWhenItDiffersAndIsReadBeforeItIsKept) {
  const QByteArray good = "<Root><Log loglevel=\"3\"/></Root>", newer = "<Root><Log loglevel=\"4\"/></Root>";
  const auto md5 = [](const QByteArray& bytes) { return FileMD5Helper::GenerateStringMD5(bytes, false); };
  // A row gives the file on disk and the server's answer, then what the callback gets, what the
  // file holds afterwards and whether the built-in document is in use. In "equal" the server sends
  // the newer text, but its hash matches the file, so the text must be ignored. In "new" the hash
  // differs and the text replaces the file. Broken XML is dropped and the login still goes on; bad
  // Base64 reports false.
  const struct {
    const char* what;
    QByteArray stored;
    QString md5;
    QByteArray sent;  // Base64
    bool goesOn;
    QByteArray kept;
    bool builtIn;
  } cases[] = {
      {"first start", {}, md5(good), good.toBase64(), true, good, false},
      {"nothing at all", {}, "", "", true, {}, true},
      {"equal", good, md5(good), newer.toBase64(), true, good, false},
      {"new", good, md5(newer), newer.toBase64(), true, newer, false},
      {"broken XML", good, "x", QByteArray("<Root>").toBase64(), true, good, false},
      {"no Base64", good, "x", "***", false, good, false},
      {"unreadable copy", "<Ro", md5("<Ro"), "", true, "<Ro", true},
  };
  // It asks by itself when it starts; that must be over.
  DownloadConfigService::Inst();
  ASSERT_TRUE(Until([&] { return server_.requests.size() > 0 && server_.open == 0; }));
  for (const auto& c : cases) {
    // A null array means that no file exists; an empty but non-null one would write an empty file.
    c.stored.isNull() ? QFile::remove(ConfigFile()) : WriteFileSafely(ConfigFile(), c.stored);
    server_.answer = [&](const TestServer::Request&) {
      return TestServer::Answer{
          .body = Json::MakeMap({{"common_info_md5", c.md5}, {"common_info", QString::fromLatin1(c.sent)}})
                      .Write()};
    };
    std::optional<bool> answer;
    DownloadConfigService::Inst().FetchCommonInfoConfig([&](bool finished) { answer = finished; });
    ASSERT_TRUE(Until([&] { return answer.has_value(); })) << c.what;
    EXPECT_EQ(*answer, c.goesOn) << c.what;
    EXPECT_EQ(ReadWholeFile(ConfigFile()), c.kept) << c.what;
    const auto& document = DownloadConfigService::Inst().xmldocument;
    // A document has to be there after each row, also where the callback got false.
    ASSERT_TRUE(document) << c.what;
    // The built-in document is recognised by its QuickWordList, which none of the texts sent here
    // has.
    EXPECT_EQ(document->FindAll("//Root/QuickWordList").empty(), !c.builtIn) << c.what;
  }
}

TEST_F(LoginServices, AHaltIsReadFromTheConfiguration) {
  GameHaltManager& halt = GameHaltManager::Inst();
  // One manager reads all the rows, so their order matters. In the third the later element wins,
  // 60 over 50. In the last "soon" is no number, and 60 and "c" must survive from the row before.
  const struct {
    const char* xml;
    bool isHalt;
    qint64 time;
    const char* notice;
  } cases[] = {
      {"<Root><Announcement ID=\"1\" Message=\"a\"/></Root>", false, 0, ""},
      {"<Root><Logout Time=\"1\" Message=\"b\"/></Root>", false, 0, ""},
      {"<Root><Logout Time=\"50\" Message=\"b\"/><Logout Time=\"60\" Message=\"c\"/></Root>", true, 60, "c"},
      {"<Root><Logout Time=\"soon\" Message=\"d\"/></Root>", true, 60, "c"},
  };
  for (const auto& c : cases) {
    XmlDocument document;
    ASSERT_TRUE(XmlDocument::Parse(c.xml, &document));
    halt.Init(document);
    halt.InitNotify();
    EXPECT_EQ(halt.IsHalt, c.isHalt) << c.xml;
    EXPECT_EQ(halt.haltTime, c.time) << c.xml;
    EXPECT_EQ(halt.haltNotify, c.notice) << c.xml;
  }
}

TEST_F(LoginServices, TheAccountIsRememberedUntilTheLogOut) {
  AccountStandIn::SetChooser([](const AccountStandIn::Question& question) { question.done("moon"); });
  // Has to be written before NimboManager::Inst(), because the start of the account service is
  // what moves the token to ProtectedKeys.
  PersistedKeys::SetString("AccountService_accessToken", "old");  // from a version that kept it in the clear
  NimboManager::Inst();
  EXPECT_FALSE(PersistedKeys::HasKey("AccountService_accessToken"));
  EXPECT_EQ(ProtectedKeys::GetString("AccountService_accessToken"), "old");

  int code = -1, answers = 0;
  const auto callback = [&](const AccountService::LoginCallBackDTO& result) {
    code = result.code, ++answers;
  };
  // Must not make the service listen twice: the single login below has to give exactly one answer.
  AccountService::Inst().Init();  // a second time
  AccountService::Inst().LoginORBX(AccountService::LoginType::Sennet, callback);
  ASSERT_TRUE(Until([&] { return answers > 0; }));
  EXPECT_EQ(code, 0);
  EXPECT_EQ(answers, 1);
  const LoginInfo info = AccountService::GetLoginInfo();
  EXPECT_EQ(info.OpenId, "moon");
  EXPECT_EQ(info.AccountType, 1);
  // The remembered account must hold the same token as the running session.
  EXPECT_EQ(AccountService::Inst().GetLocalLoginInfo().accessToken, info.accessToken);

  AccountService::Inst().LogoutORBX();
  EXPECT_EQ(AccountService::Inst().GetLocalLoginInfo().OpenId, "");
  // The type goes back to 2 from the 1 that the login had set, so nothing of the account is left.
  EXPECT_EQ(AccountService::Inst().GetLocalLoginInfo().AccountType, 2);
  AccountService::Inst().AutoLogin(callback);
  // The code 1001 is what the automatic login reports when no account is remembered.
  EXPECT_TRUE(Until([&] { return code == 1001; }));
}

TEST_F(LoginServices, ASignOutCountsWhereItCannotBeWrittenDown) {
  AccountStandIn::SetChooser([](const AccountStandIn::Question& question) { question.done("moon"); });
  NimboManager::Inst();
  int code = -1;
  const auto callback = [&](const AccountService::LoginCallBackDTO& result) { code = result.code; };
  AccountService::Inst().LoginORBX(AccountService::LoginType::Sennet, callback);
  ASSERT_TRUE(Until([&] { return code == 0; }));
  const QString accounts = DataFolder() + "/Accounts.json";
  // Taken while the account is still signed in; writing it back after the logout makes the disk
  // claim that "moon" never left.
  const QByteArray stored = ReadWholeFile(accounts);
  AccountService::Inst().LogoutORBX();
  ASSERT_TRUE(WriteFileSafely(accounts, stored));  // as if nothing had reached the disk
  AccountService::Inst().AutoLogin(callback);
  // The automatic login must refuse all the same, so the sign-out has to count without this file.
  EXPECT_TRUE(Until([&] { return code == 1001; }));
}

TEST_F(LoginServices, AWakeUpWaitsForTheMainPage) {
  NimboManager::Inst();
  AccountService& accounts = AccountService::Inst();
  QString taken;
  int code = -1;
  // Comes before a notice is set, so the service has to hold the JSON and hand it over within
  // SetWakeupNotice; nothing ticks between that call and the check.
  AccountStandIn::WakeUp("Parlo", "moon", 0, "{\"room\":1}");
  FrameLoop::Inst().Tick(3);
  accounts.SetWakeupNotice([&](const QString& json) { taken = json; });
  EXPECT_EQ(taken, "{\"room\":1}");

  accounts.AutoLogin([&](const auto& result) { code = result.code; });
  FrameLoop::Inst().Tick(3);
  // The callback given to AutoLogin must hear this wake-up's code, 1013, and the account "snow"
  // has to be kept for the switch below.
  AccountStandIn::WakeUp("Parlo", "snow", 1013, "{\"room\":2}");
  FrameLoop::Inst().Tick(3);
  EXPECT_EQ(code, 1013);
  accounts.LogoutORBX();
  accounts.SwitchUser(true);
  // This test sets no chooser, so the name "snow" can only come from the second wake-up.
  accounts.AutoLogin([&](const auto& result) { code = result.code; });
  EXPECT_TRUE(Until([&] { return code == 0; })) << "the switch's own result signs in";
  EXPECT_EQ(AccountService::GetLoginInfo().OpenId, "snow");
}

TEST_F(LoginServices, TheGameHallStartsTheClientWithAnAccount) {
  AccountService& accounts = AccountService::Inst();
  EXPECT_EQ(accounts.SetParloSupportLogin("goclient"), -1001);
  // Returning 0 doesn't mean that somebody is signed in: this line with three values is accepted,
  // yet OpenId stays empty. From the four values below, the first becomes OpenId and the second
  // OpenKey.
  EXPECT_EQ(accounts.SetParloSupportLogin("goclient ID=7 LAUNCHPARA=a,b,c"), 0);
  EXPECT_EQ(AccountService::GetLoginInfo().OpenId, "");
  EXPECT_EQ(accounts.SetParloSupportLogin("goclient -popupwindow LAUNCHPARA=a,b,c,9000"), 0);
  EXPECT_EQ(AccountService::GetLoginInfo().OpenId, "a");
  EXPECT_EQ(AccountService::GetLoginInfo().OpenKey, "b");
}

TEST_F(LoginServices, WithoutAnUpdateTheLoginPageOpens) {
  // Plain UIBase views are enough for both pages, as only their being open is checked.
  UIManager::Inst().RegisterView<UIBase>(UIType::UILogin);
  UIManager::Inst().RegisterView<UIBase>(UIType::UIVersionCheck);
  auto& versions = VersionControlMgr::Inst();
  // The service expects the address in Base64 and has to decode it, as the check on install_url
  // shows.
  const QString offer = QString::fromLatin1(QByteArray("http://x/p.apk").toBase64());
  versions.OnResponeVersionControlInfo(
      0, "{\"update_type\":1,\"in_review\":1,\"install_url\":\"" + offer + "\"}");
  EXPECT_TRUE(UIManager::Inst().GetExistUIView(UIType::UIVersionCheck));
  EXPECT_FALSE(UIManager::Inst().GetExistUIView(UIType::UILogin));
  EXPECT_TRUE(versions.ThisVersionInReview);
  EXPECT_EQ(versions.VersionControlInfo.install_url, "http://x/p.apk");
  // An answer that isn't JSON must not hold the player up: the login page opens, and the review
  // flag of the answer before is taken back.
  versions.OnResponeVersionControlInfo(0, "nothing");
  EXPECT_TRUE(UIManager::Inst().GetExistUIView(UIType::UILogin));
  EXPECT_FALSE(versions.ThisVersionInReview);
}

TEST_F(LoginServices, SharesGoToThePlatformAndTheirAnswersBack) {
  struct Sent {
    QString entry, json, channel;
  };
  // The exported functions are lambdas without captures, turned into plain function pointers by
  // the +, so they can reach only a static list. It outlives the test and is therefore cleared
  // first.
  static std::vector<Sent> sent;
  NativeLibrary& sdk = OrbxBridgeAdapter();
  NimboManager::Inst();
  sent.clear();
  sdk.Export(
      "sendMessageAdapter", +[](const char* json, const char* channel) {
        sent.push_back({"message", json, channel});
      });
  sdk.Export(
      "shareAdapter", +[](const char* json, const char* channel) {
        sent.push_back({"share", json, channel});
      });

  ShareService& share = ShareService::Inst();
  const ShareData link{"t", "d", "http://x"};
  share.SendToMessage(link, "Sennet");
  share.SendToZone(link, "Parlo");
  share.SendToIMG("/p.png", "Parlo", false);
  share.SendToGameInvite("t", "c", "l", "{\"a\":1}", "Parlo");
  share.SendToGameInvite("t", "c", "l", "{\"a\":1}", "Sennet");
  const auto field = [](size_t i, const char* key) {
    return Json::Parse(sent[i].json.toUtf8())[key].ToText();
  };
  ASSERT_EQ(sent.size(), 5u);
  EXPECT_EQ(sent[0].entry + " " + sent[1].entry + " " + sent[2].entry, "message share share");
  // The link brings no game data of its own, so the message carries the default text.
  EXPECT_EQ(field(0, "extraJson"), "{\"isFriendInGame\":false,\"game_data\":\"游戏自定义数据\"}");
  // Four types of five digits joined together: 10001 for the link, 10002 for the picture, 10003
  // for the invitation to Parlo and 10001 for the one to Sennet.
  EXPECT_EQ(field(1, "type") + field(2, "type") + field(3, "type") + field(4, "type"),
            "10001100021000310001");
  EXPECT_FALSE(Json::Parse(sent[3].json.toUtf8()).Has("extraJson"));
  // Sennet gets the invitation's JSON as a string inside extraJson, hence the escaped quotes;
  // Parlo's invitation has no such field.
  EXPECT_EQ(field(4, "extraJson"), "{\"isFriendInGame\":false,\"game_data\":\"{\\\"a\\\":1}\"}");

  int code = -1;
  // No platform has this name, so a tip appears and the callback must not be kept. The answer with
  // code 3 below then leaves code at -1 and shows only in a tip.
  share.SendToMessage(link, "Nobody", [&](int result) { code = result; });
  EXPECT_EQ(Tip(), "未检测到可分享平台");
  auto& answers = TARN::UnionAdapterAPI::GetFriendService().FriendBaseEvents;
  TARN::TARNBaseResult result;
  result.RetCode = 3;
  answers(result);
  EXPECT_EQ(code, -1) << "a share that never went out hears nothing";
  EXPECT_EQ(Tip(), "分享失败，错误码：  3");
  // This share does go out, so the next answer, 1013, belongs to its callback.
  share.SendToMessage(link, "Parlo", [&](int given) { code = given; });
  result.RetCode = 1013;
  answers(result);
  EXPECT_EQ(code, 1013);
}
