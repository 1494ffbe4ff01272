#include "platform/account_sdk/native/account_stand_in.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QImage>
#include <QUuid>

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "platform/account_sdk/method_ids.h"
#include "platform/account_sdk/native/native_libraries.h"
#include "platform/account_sdk/orbx/orbx_log.h"
#include "platform/device.h"
#include "platform/web_address.h"

using namespace Nimbo::ORBX;

namespace {

using CallBack = char* (*)(int32_t, const char*);

struct Account {
  QString channel, name;
  bool operator==(const Account& other) const { return channel == other.channel && name == other.name; }
};

struct State {
  CallBack callBack = nullptr;
  std::function<void(const AccountStandIn::Question&)> chooser;
  std::function<void(const QString&)> shareNotice;
  Json login;              // the result of the running login; null when signed out
  Account launched;        // the account of the last wake-up
  bool signedOut = false;  // for the rest of the run, also where that can't be written down
  int question = 0;        // answers to older questions don't count
};
State& Self() {
  static State state;
  return state;
}

int AccountType(const QString& channel) {
  return channel == QLatin1String(ORBXChannel::Sennet)  ? 1
         : channel == QLatin1String(ORBXChannel::Parlo) ? 2
                                                        : 3;
}

// --- Remembered accounts ---

QString AccountFile() {
  return DataFolder() + u"/Accounts.json"_s;
}

std::vector<Account> Remembered() {
  std::vector<Account> accounts;
  const Json stored = Json::Parse(ReadWholeFile(AccountFile()))["accounts"];
  for (const Json& item : stored.Items())
    accounts.push_back({item["channel"].ToText(), item["name"].ToText()});
  return accounts;
}

void Remember(const std::vector<Account>& accounts, bool signInAgain) {
  Json list = Json::MakeList();
  for (const Account& account : accounts)
    list.Append(Json::MakeMap({{"channel", account.channel}, {"name", account.name}}));
  WriteFileSafely(AccountFile(), Json::MakeMap({{"accounts", list}, {"signInAgain", signInAgain}}).Write());
}

bool SignsInAgain() {
  return Json::Parse(ReadWholeFile(AccountFile()))["signInAgain"].ToBool();
}

// --- Results ---

Json Result(int methodId, int code) {
  return Json::MakeMap({{"methodNameID", methodId},
                        {"retCode", code},
                        {"retMsg", ""},
                        {"ret", code},
                        {"msg", ""},
                        {"extraJson", "{}"}});
}

void Report(int methodId, const Json& result) {
  if (!Self().callBack) return;
  std::free(Self().callBack(methodId, result.Write().constData()));
}

void SignIn(int methodId, const Account& account) {
  std::vector<Account> accounts = Remembered();
  std::erase(accounts, account);
  accounts.insert(accounts.begin(), account);
  Remember(accounts, true);
  Self().signedOut = false;
  const bool isGuest = AccountType(account.channel) == 3;
  Json login = Result(methodId, ORBXError::SUCCESS);
  login.Set("openid", isGuest ? u"guest-"_s + account.name : account.name)
      .Set("token", QUuid::createUuid().toString(QUuid::Id128))
      .Set("token_expire_time", 0)
      .Set("user_name", account.name)
      .Set("pf", u"desktop_m_"_s + account.channel.toLower())
      .Set("pfKey", "pfkey")
      .Set("channelid", AccountType(account.channel))
      .Set("channel", account.channel);
  Self().login = login;
  Report(methodId, login);
}

// --- The entries ---

void SetVantaCallback(CallBack callBack) {
  Self().callBack = callBack;
  if (callBack) return;
  Self().login = {}, Self().launched = {};  // the client ends
  Self().signedOut = false;
}

void LoginAdapter(const char* channelName, const char*, const char*, const char*) {
  const QString channel = QString::fromUtf8(channelName);
  const int question = ++Self().question;
  const auto done = [channel, question](const QString& name) {
    if (question != Self().question) return;
    ++Self().question;
    const QString account = name.trimmed();
    if (account.isEmpty()) return Report(ORBX_LOGIN_LOGIN, Result(ORBX_LOGIN_LOGIN, ORBXError::CANCEL));
    SignIn(ORBX_LOGIN_LOGIN, {channel, account});
  };
  if (!Self().chooser) return done({});
  const auto forget = [channel](const QString& name) {
    std::vector<Account> accounts = Remembered();
    std::erase(accounts, Account{channel, name});
    Remember(accounts, false);
  };
  QStringList names;
  for (const Account& account : Remembered())
    if (account.channel == channel) names += account.name;
  Self().chooser({channel, names, done, forget});
}

void AutoLoginAdapter() {
  const std::vector<Account> accounts = Remembered();
  if (accounts.empty() || Self().signedOut || !SignsInAgain())
    return Report(ORBX_LOGIN_AUTOLOGIN, Result(ORBX_LOGIN_AUTOLOGIN, ORBXError::LOGIN_NO_CACHED_DATA));
  SignIn(ORBX_LOGIN_AUTOLOGIN, accounts.front());
}

void LogoutAdapter(const char*, const char*, int32_t) {
  ++Self().question;
  Self().login = {};
  Self().signedOut = true;
  Remember(Remembered(), false);
  Report(ORBX_LOGIN_LOGOUT, Result(ORBX_LOGIN_LOGOUT, ORBXError::SUCCESS));
}

char* GetLoginRetAdapter() {
  return Self().login.IsNull() ? nullptr : ::strdup(Self().login.Write().constData());
}

int32_t SwitchUserAdapter(int32_t useLaunchUser) {
  if (Self().launched.name.isEmpty()) return 0;
  if (useLaunchUser) SignIn(ORBX_LOGIN_SWITCHUSER, Self().launched);
  return 1;
}

int32_t IsAppInstalledAdapter(const char*, const char*) {
  return 1;
}
char* GetConfigAdapter(const char*) {
  return ::strdup("");
}
char* GetConfigChannelAdapter() {
  return ::strdup("50000001");
}
void TakeFlag(int32_t) {}
void TakeText(const char*) {}

// There is no messenger to hand a share to: it goes to the clipboard, to be pasted into one.
void TakeShare(int methodId, const char* request) {
  const Json info = Json::Parse(QByteArray(request));
  QStringList lines;
  for (const char* key : {"title", "desc", "link", "imagePath"})
    if (const QString line = info[key].ToText(); !line.isEmpty()) lines += line;
  const QString text = lines.join(u'\n');
  const QImage picture = QImage::fromData(ReadWholeFile(info["imagePath"].ToText()));  // its file won't last
  if (qGuiApp)
    picture.isNull() ? qGuiApp->clipboard()->setText(text) : qGuiApp->clipboard()->setImage(picture);
  if (Self().shareNotice) Self().shareNotice(text);
  Report(methodId, Result(methodId, ORBXError::SUCCESS));
}
void SendMessageAdapter(const char* info, const char*) {
  TakeShare(ORBX_FRIEND_SEND_MESSAGE, info);
}
void ShareAdapter(const char* info, const char*) {
  TakeShare(ORBX_FRIEND_SHARE, info);
}

// Pages open in the user's browser, which says nothing back. One that can't be opened is reported as closed,
// with an error.
void OpenUrlAdapter(const char* url, int32_t, int32_t, int32_t, const char*, int32_t) {
  const QString address = QString::fromUtf8(url);
  if (!IsSafeAddress(address) || !Device::OpenInBrowser(address))
    Report(ORBX_WEBVIEW_CLOSE, Result(ORBX_WEBVIEW_CLOSE, ORBXError::SYSTEM_ERROR));
}
void CloseAdapter() {
  Report(ORBX_WEBVIEW_CLOSE, Result(ORBX_WEBVIEW_CLOSE, ORBXError::SUCCESS));
}

}  // namespace

NativeLibrary& OrbxBridgeAdapter() {
  static NativeLibrary library = [] {
    NativeLibrary orbx("ORBXBridgeAdapter", ORBXLog::Log, ORBXLog::LogError);
    orbx.Export("setVantaCallback", SetVantaCallback);
    orbx.Export("loginAdapter", LoginAdapter);
    orbx.Export("autoLoginAdapter", AutoLoginAdapter);
    orbx.Export("logoutAdapter", LogoutAdapter);
    orbx.Export("getLoginRetAdapter", GetLoginRetAdapter);
    orbx.Export("switchUserAdapter", SwitchUserAdapter);
    orbx.Export("isAppInstalledAdapter", IsAppInstalledAdapter);
    orbx.Export("getConfigAdapter", GetConfigAdapter);
    orbx.Export("getConfigChannelAdapter", GetConfigChannelAdapter);
    orbx.Export("setCouldCollectSensitiveInfoAdapter", TakeFlag);
    orbx.Export("setSensitiveInfoAdapter", TakeText);
    orbx.Export("sendMessageAdapter", SendMessageAdapter);
    orbx.Export("shareAdapter", ShareAdapter);
    orbx.Export("openUrlAdapter", OpenUrlAdapter);
    orbx.Export("closeAdapter", CloseAdapter);
    orbx.Export("callJSAdapter", TakeText);
    return orbx;
  }();
  return library;
}

void AccountStandIn::SetChooser(std::function<void(const Question&)> chooser) {
  Self().chooser = std::move(chooser);
}
void AccountStandIn::SetShareNotice(std::function<void(const QString&)> notice) {
  Self().shareNotice = std::move(notice);
}

void AccountStandIn::WakeUp(const QString& channel, const QString& account, int retCode,
                            const QString& extraJson) {
  Self().launched = {channel, account};
  Json result = Result(ORBX_LOGIN_WAKEUP, retCode);
  Report(ORBX_LOGIN_WAKEUP, result.Set("extraJson", extraJson));
}
