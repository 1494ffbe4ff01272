/*
 * Signs the player in through the account SDK and keeps the account's ids and token in memory and
 * in local storage. Requests go out through the SDK, and their results come back through two
 * events that Init subscribes to, so Init has to run before a login. Login results are saved on
 * success and then handed to the one registered callback. A wake-up is parked in wakeResult_, from
 * where it can answer an automatic login, until a receiver takes its data. While the player
 * switches to the launching account, automatic logins only register their callback.
 */
#include "login/account_service.h"

#include <QMetaEnum>

#include "engine/literals.h"
#include "engine/storage/persisted_keys.h"
#include "engine/text/json.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/settings/app_data.h"
#include "login/nimbo_manager.h"
#include "login/protected_keys.h"
#include "platform/account_sdk/method_ids.h"
#include "platform/account_sdk/tarn/union_adapter_api.h"
#include "platform/device.h"
#include "platform/profile.h"
#include "state/user_info_data.h"

using TARN::TARNErrorCode;
using TARN::UnionAdapterAPI;

namespace {

// These strings name values that outlive a run; with another spelling, what is already stored
// would no longer be found.
const QString kLoginOpenId = u"AccountService_loginopenId"_s;
const QString kOpenId = u"AccountService_openId"_s;
const QString kAccessToken = u"AccountService_accessToken"_s;
const QString kAccountType = u"AccountService_AccountType"_s;

// How the account platform calls this client.
QString PlatformText(int accountType, int clientType) {
  constexpr int kMac = 267;
  // Account type 1 with client type 267 gives "desktop_m_xj-", the registration text and
  // "-iap-2002-". Every account type other than 1 counts as parlo, also 0 and 3.
  return u"desktop_m_%1-%2-%3-2002-"_s.arg(accountType == 1 ? u"xj"_s : u"parlo"_s,
                                           Endpoints::Text(Endpoint::PlatformRegistration),
                                           clientType == kMac ? u"iap"_s : u"android"_s);
}

// An older version kept the token in the plain settings.
QString StoredToken() {
  if (PersistedKeys::HasKey(kAccessToken)) {
    // The protected copy is written before the plain one is deleted, so an interruption between
    // the two leaves a token that the next call moves again.
    ProtectedKeys::SetString(kAccessToken, PersistedKeys::GetString(kAccessToken));
    PersistedKeys::DeleteKey(kAccessToken);
  }
  return ProtectedKeys::GetString(kAccessToken);
}

}  // namespace

void AccountService::Init() {
  auto& sdk = UnionAdapterAPI::GetAccountService();
  // Removing first keeps a second Init from subscribing twice, which would report each result
  // twice.
  sdk.LoginResultEvents.Remove(this);
  sdk.LoginResultEvents.Add(this, [this](const TARN::TARNLoginResult& result) { OnLoginRetEvent(result); });
  sdk.LoginBaseResultEvents.Remove(this);
  sdk.LoginBaseResultEvents.Add(this,
                                [this](const TARN::TARNBaseResult& result) { OnLoginBaseRetEvent(result); });

  // Until the SDK has an account of its own, GetLoginInfo answers with these values from the
  // earlier run.
  const LoginInfo stored = GetLocalLoginInfo();
  loginOpenId_ = stored.LoginOpenId;
  openId_ = stored.OpenId;
  accessToken_ = stored.accessToken;
  UserInfoData::Inst().Self->AccountType = stored.AccountType;
}

AccountService::~AccountService() {
  // The handlers hold a plain pointer to this object, so they must not outlive it.
  auto& sdk = UnionAdapterAPI::GetAccountService();
  sdk.LoginResultEvents.Remove(this);
  sdk.LoginBaseResultEvents.Remove(this);
}

// --- Signing in and out ---

void AccountService::TellDevice() {
  Nimbo::ORBX::ORBXSensitive::SetCouldCollectSensitiveInfo(true);
  const Json device = Json::MakeMap({{"Model", Device::Model()}});
  Nimbo::ORBX::ORBXSensitive::SetSensitiveInfo(QString::fromUtf8(device.Write()));
}

void AccountService::AutoLogin(LoginCallBack callback) {
  // Stored before any return: while a switch is running, its result goes to this newest callback.
  loginCallEvent_ = std::move(callback);
  if (isSwitching_) return;
  // A wake-up without an account signs nobody in: its data waits until the player has chosen one.
  const bool hasAccount = !GetLocalLoginInfo().OpenId.isEmpty();
  // A parked wake-up answers in place of the SDK if it failed, or if it succeeded and an account
  // is stored. It stays parked, since only OnWakeupNotice clears it.
  if (wakeResult_ && (wakeResult_->RetCode != TARNErrorCode::SUCCESS || hasAccount))
    return CallBackResult(wakeResult_->RetCode, 0, wakeResult_->ExtraJson);
  TellDevice();
  UnionAdapterAPI::GetAccountService().AutoLogin();
}

void AccountService::LoginORBX(LoginType type, LoginCallBack callback) {
  loginCallEvent_ = std::move(callback);
  TellDevice();
  // The channel is the enumerator's own name, such as "Sennet", so renaming an enumerator changes
  // what the SDK receives.
  const QString channel =
      QString::fromLatin1(QMetaEnum::fromType<LoginType>().valueToKey(static_cast<int>(type)));
  const QString extraJson = IsUserQRCodeLogin(type) ? u"{\"QRCode\":true}"_s : u"{}"_s;
  UnionAdapterAPI::GetAccountService().Login(channel, QString(""), QString(""), extraJson);
}

bool AccountService::IsUserQRCodeLogin(LoginType type) {
  return type == LoginType::Sennet && !NimboCommon::IsXJInstalled();
}

void AccountService::SwitchUser(bool useLaunchUser) {
  // With the launching account, the wake-up waits for the switch's result and the flag is set
  // before the SDK is called. Otherwise the current account stays, and the data can go to the
  // receiver at once.
  if (useLaunchUser)
    isSwitching_ = true;
  else
    PassWakeUpOn();
  UnionAdapterAPI::GetAccountService().SwitchUser(useLaunchUser);
}

void AccountService::LogoutORBX() {
  isSwitching_ = false;
  wakeupCallEvent_ = nullptr;  // what comes from now on waits for the next main page
  ClearLocalAccountInfo();
  UnionAdapterAPI::GetAccountService().Logout(QString(""), QString(""), false);
}

// --- Results ---

void AccountService::OnLoginRetEvent(const TARN::TARNLoginResult& result) {
  // The switch is done: the wake-up's data is for this account, and nobody is asked again.
  if (std::exchange(isSwitching_, false) && wakeResult_) wakeResult_->RetCode = result.RetCode;
  // After a successful switch this also stores the account, so the next AutoLogin can answer from
  // the parked wake-up.
  CallBackResult(result.RetCode, 0, result.ExtraJson);
}

void AccountService::CallBackResult(int code, int methodId, const QString& extraJson) {
  // Saving comes first, so the callback already finds the new account in storage. It is called
  // through a copy, because it may replace or forget loginCallEvent_ while it runs.
  if (code == TARNErrorCode::SUCCESS) SaveAccountInfoToLocal();
  if (const auto callback = loginCallEvent_) callback({code, methodId, extraJson});
}

void AccountService::OnLoginBaseRetEvent(const TARN::TARNBaseResult& result) {
  if (result.MethodId != TARN::TARN_ACCOUNT_WAKEUP) return;
  wakeResult_ = result;
  HandleDiffAccount();
}

void AccountService::HandleDiffAccount() {
  // Codes that need no choice of account pass the data on. The three login codes go to the login
  // callback, marked with the wake-up's method id. Any other code calls nobody, and the parked
  // result answers the next AutoLogin.
  switch (wakeResult_->RetCode) {
    case TARNErrorCode::SUCCESS:
    case TARNErrorCode::LOGIN_ACCOUNT_REFRESH:
      return PassWakeUpOn();
    case TARNErrorCode::LOGIN_URL_USER_LOGIN:
    case TARNErrorCode::LOGIN_NEED_LOGIN:
    case TARNErrorCode::LOGIN_NEED_SELECT_ACCOUNT:
      return CallBackResult(wakeResult_->RetCode, TARN::TARN_ACCOUNT_WAKEUP, wakeResult_->ExtraJson);
  }
}

void AccountService::PassWakeUpOn() {
  // Data and receiver may arrive in either order; whichever comes second triggers the delivery.
  if (!wakeResult_ || !wakeupCallEvent_) return;
  // The copy is needed: OnWakeupNotice resets wakeResult_, and a reference into it would dangle
  // before the receiver reads it.
  OnWakeupNotice(QString(wakeResult_->ExtraJson));
}

void AccountService::SetWakeupNotice(WakeUpCallBack receiver) {
  wakeupCallEvent_ = std::move(receiver);
  PassWakeUpOn();
}

void AccountService::OnWakeupNotice(const QString& extraJson) {
  if (!wakeupCallEvent_) return;
  // Cleared before the receiver runs, so a call back into this class can't deliver the same
  // wake-up twice.
  wakeResult_.reset();
  const WakeUpCallBack receiver = wakeupCallEvent_;
  receiver(extraJson);
}

// --- The account ---

LoginInfo AccountService::GetLoginInfo() {
  const AccountService& self = Inst();
  LoginInfo info;
  info.AccountType = UserInfoData::Inst().Self->AccountType;
  info.ClientType = AppRoot::ClientTypeNumber();
  info.LoginOpenId = self.loginOpenId_;
  info.OpenId = self.openId_;
  info.accessToken = info.OpenKey = self.accessToken_;
  info.Pf = PlatformText(info.AccountType, info.ClientType);
  info.PfKey = u"pfkey"_s;
  info.PayToken = u"pay_token"_s;
  const auto result = UnionAdapterAPI::GetAccountService().GetAccountResult();
  // Without an SDK account the remembered values above stand; with one, its ids, token and type
  // replace them.
  if (!result) return info;
  info.LoginOpenId = info.OpenId = result->OpenId;
  info.accessToken = info.OpenKey = info.PayToken = result->Token;
  info.Pf = result->Pf;
  info.PfKey = result->PfKey;
  info.AccountType = result->ChannelID;
  return info;
}

LoginInfo AccountService::GetLocalLoginInfo() const {
  LoginInfo info;
  info.LoginOpenId = PersistedKeys::GetString(kLoginOpenId);
  info.OpenId = PersistedKeys::GetString(kOpenId);
  // Not a pure read: it may move an old token into the protected store.
  info.accessToken = StoredToken();
  info.AccountType = PersistedKeys::GetInt(kAccountType, info.AccountType);
  return info;
}

void AccountService::SaveAccountInfoToLocal() {
  const LoginInfo info = GetLoginInfo();
  PersistedKeys::SetString(kLoginOpenId, info.LoginOpenId);
  PersistedKeys::SetString(kOpenId, info.OpenId);
  PersistedKeys::SetInt(kAccountType, info.AccountType);
  ProtectedKeys::SetString(kAccessToken, info.accessToken);
}

void AccountService::ClearLocalAccountInfo() {
  // The token's key is deleted from the plain settings too, or StoredToken would bring an old copy
  // back.
  for (const QString& key : {kLoginOpenId, kOpenId, kAccountType, kAccessToken})
    PersistedKeys::DeleteKey(key);
  ProtectedKeys::DeleteKey(kAccessToken);
}

void AccountService::SetAccountOpenID(const QString& openId) {
  Inst().openId_ = openId;
}

int AccountService::SetParloSupportLogin(const QString& commandLine) {
  const auto after = [&](const QString& mark) {
    // The last occurrence counts, and a missing mark gives an empty text.
    const qsizetype at = commandLine.lastIndexOf(mark);
    return at < 0 ? QString() : u""_s + commandLine.mid(at + mark.size());
  };
  const QString launch = after(u"LAUNCHPARA="_s);
  // The launch parameters are masked in the log. When there are none, a line break is searched for
  // instead, because an empty search text would match at every position.
  Log::Info("command line: " + QString(commandLine).replace(launch.isEmpty() ? u"\n"_s : launch, "***"));
  const QString processId = after(u"ID="_s).section(u' ', 0, 0);
  if (!processId.isEmpty()) Log::Info("ProcessID = " + processId);

  QString openId, openKey;
  // Only exactly four parts are accepted: "a,b,c,d" gives id "a" and key "b", and "d" goes to
  // AppData. With any other number both stay empty and replace the account held in memory, while
  // the stored one remains.
  if (const QStringList parts = launch.split(u','); parts.size() == 4) {
    openId = parts[0];
    openKey = parts[1];
    Log::Info("OpenID = " + openId);
    if (AppData::Inst().Init(parts[3].trimmed(), openId)) AppData::Inst().Connect();
  }
  loginOpenId_ = openId_ = openId;
  accessToken_ = openKey;
  // Any one of the three signs is enough, even if the launch parameters could not be split into
  // four.
  const bool started = !processId.isEmpty() || !launch.isEmpty() || commandLine.contains(u"-popupwindow"_s);
  return started ? 0 : kNotFromGameHall;
}
