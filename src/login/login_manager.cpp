#include "login/login_manager.h"

#include <utility>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/storage/persisted_keys.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/settings/app_data.h"
#include "foundation/tools/utility_tools.h"
#include "http/cgi/cgi_maker.h"
#include "http/core/http_request.h"
#include "login/download_config_service.h"
#include "login/ferrix_manager.h"
#include "login/login_event.h"
#include "login/login_hooks.h"
#include "login/update/game_halt_manager.h"
#include "net/gateway/channel_mgr.h"
#include "net/native/nexa_service.h"
#include "net/transit/network_manager.h"
#include "platform/account_sdk/method_ids.h"
#include "platform/profile.h"
#include "state/user_info_data.h"
#include "telemetry/quality_report_control.h"
#include "ui/kit/assets/asset_manger.h"
#include "ui/shell/screen_resolution.h"
#include "ui/tips/talk.h"
#include "ui/ui_manager.h"

using enum NEXAMessage::VantaToNEXA;
using TARN::TARNErrorCode;

namespace {

constexpr int kNetworkFailure = -101;
const QString kWait = u"step"_s;

void ReportLogin(QualityReportEnum::EventId event) {
  QualityReportControl::SetQualityReportInfo(QualityReportEnum::QualityyEventType::Login, event);
}

// What fits the field, with its closing zero.
void SetCutText(NativeRecord& record, std::string_view field, const QString& text) {
  QByteArray bytes = text.toUtf8();
  bytes.truncate(record.Type().Find(field)->elements - 1);
  record.SetBytes(field, bytes);
}

// Comes unasked, at any step.
bool IsWakeUp(const AccountService::LoginCallBackDTO& result) {
  return result.methodId == TARN::TARN_ACCOUNT_WAKEUP;
}

// A step of the log-out: the others follow whatever happens to it.
template <class F>
void Step(F action) {
  try {
    action();
  } catch (const std::exception& failure) {
    Log::Error("LoginView LogOut exception: " + QString::fromUtf8(failure.what()));
  }
}

}  // namespace

void LoginManager::Init() {
  RegEvent();
}

void LoginManager::RegEvent() {
  Log::Debug(MT::Login, u"Controller注册事件"_s);
  Msgs& msgs = Msgs::Inst();
  msgs.Reg(LoginEvent::GAME_LOGIN, this, &LoginManager::BeginLogin);
  msgs.Reg(LoginEvent::GAME_LOGOUT, this, qOverload<const Args&>(&LoginManager::LogOut));
  msgs.Reg(LoginEvent::GAME_LOGIN_FINISH, this, &LoginManager::LoginFinish);
  msgs.Reg(LoginEvent::CGI_LOGIN, this, &LoginManager::RequestKOBAPlayerLogin);
  msgs.Reg(LoginEvent::AUTO_LOGIN, this, &LoginManager::AutoLogin);
}

void LoginManager::UnRegEvent() {
  Log::Debug(MT::Login, u"Controller取消注册事件"_s);
  for (const QString& event : {LoginEvent::GAME_LOGIN, LoginEvent::GAME_LOGOUT, LoginEvent::GAME_LOGIN_FINISH,
                               LoginEvent::CGI_LOGIN, LoginEvent::AUTO_LOGIN})
    Msgs::Inst().UnReg(event, this);
}

// --- Steps and their limits ---

void LoginManager::SetProgress(double progress) {
  Msgs::Inst().Fire(LoginEvent::SET_LOGIN_PROGRESS, MakeArgs(progress));
}

void LoginManager::Fail(const QString& message) {
  EndStep();
  if (!message.isEmpty()) InfoTip(message);
  SetProgress(0);
}

int LoginManager::BeginStep(double seconds, std::function<void()> onTimeout) {
  FrameLoop::Inst().After(this, seconds, std::move(onTimeout), kWait);
  return ++step_;
}

void LoginManager::EndStep() {
  FrameLoop::Inst().Cancel(this, kWait);
  ++step_;
}

// --- Platform account ---

void LoginManager::AutoLogin(const Args&) {
  SetProgress(0.2);
  const int step = BeginStep(limits.platform, [this] { LoginCallBack(kNetworkFailure, {}, true); });
  AccountService::Inst().AutoLogin([this, step](const AccountService::LoginCallBackDTO& result) {
    if (step == step_ || IsWakeUp(result)) LoginCallBack(result.code, result.extraJson, true);
  });
}

void LoginManager::BeginLogin(const Args& args) {
  EndStep();  // the person chooses an account: no limit
  AccountService::Inst().LoginORBX(Arg<AccountService::LoginType>(args, 0),
                                   [this, step = step_](const AccountService::LoginCallBackDTO& result) {
                                     if (step == step_ || IsWakeUp(result))
                                       LoginCallBack(result.code, result.extraJson, false);
                                   });
}

void LoginManager::LoginCallBack(int code, const QString&, bool isAutoLogin) {
  const QString number = QString::number(code);
  switch (code) {
    case TARNErrorCode::SUCCESS:
    case TARNErrorCode::LOGIN_ACCOUNT_REFRESH:
      return RequestKOBAPlayerLogin();
    case TARNErrorCode::CANCEL:
      return Fail(u"您已取消登录"_s);
    case TARNErrorCode::NEED_REALNAME:
    case TARNErrorCode::LOGIN_URL_USER_LOGIN:  // the SDK goes on with the person and reports again
      FrameLoop::Inst().After(
          this, limits.sdkDialog, [this] { Fail(u"登录失败，请重新登录"_s); }, kWait);
      return;
    case TARNErrorCode::REALNAME_FAIL:
      return Fail(u"登录失败，错误码：21"_s);
    case TARNErrorCode::LOGIN_NEED_SELECT_ACCOUNT:
      return AskForAccountSwitch();
    case AccountService::kNotFromGameHall:
      EndStep();
      return UIManager::Inst().ShowCommonTipSmall(
          {.content = u"请您从Parlo游戏大厅开启科翎围棋！"_s, .actionCommit = [this] { ExitGame(); }});
    case kNetworkFailure:
      return Fail(u"网络异常，请检查网络状态。错误码："_s + number);
    default:
      return Fail(isAutoLogin ? QString() : u"登录失败，请重新登录。错误码："_s + number);
  }
}

void LoginManager::AskForAccountSwitch() {
  EndStep();
  UIManager::Inst().ShowCommonTipSmall(
      {.type = TipData::TipType::CommitCancel,
       .content = u"此账号与当前游戏登录的账号不一致，是否切换账号"_s,
       .cancelStyle = TipData::ButtonStyle::Highlight,
       .actionCommit = Guarded(this,
                               [this] {
                                 LogOut(QString());
                                 AccountService::Inst().SwitchUser(true);
                                 AutoLogin({});  // waits for the other account
                               }),
       .actionCancel = Guarded(this, [] { AccountService::Inst().SwitchUser(false); })});
}

// --- Login web service ---

void LoginManager::RequestKOBAPlayerLogin(const Args&) {
  SetProgress(0.5);
  const LoginInfo info = AccountService::GetLoginInfo();
  LoginNEXA(info);
  LoginBrisaGameKOBACgi(info);
}

void LoginManager::LoginNEXA(const LoginInfo& info) {
  NativeRecord request(NEXAMessage::U2TMsgSetLoginInfo);
  request.Set("cmdId", static_cast<int>(SetLoginInfo)).Set("loginType", info.AccountType);
  SetCutText(request, "appId",
             Endpoints::Text(info.AccountType == 2 ? Endpoint::ParloAppId : Endpoint::XJAppId));
  SetCutText(request, "openId", info.OpenId);
  SetCutText(request, "accessToken", info.accessToken);
  SetCutText(request, "pf", info.Pf);
  SetCutText(request, "pfKey", info.PfKey);
  NEXAService::Inst().OnNEXAMessage(request);
}

static QString LoginAddress(int accountType) {
  const QString base = Endpoints::Text(Endpoint::AccountHost);
  if (accountType == 1) return base + u"/cgi-bin/CommonMobileCGI/KOBAPlayerLoginBySennet"_s;
  if (accountType == 2) return base + u"/cgi-bin/CommonMobileCGI/KOBAPlayerLoginByOpenParlo"_s;
  return base;
}

void LoginManager::LoginBrisaGameKOBACgi(const LoginInfo& info) {
  const QString failed = u"登录失败，请重新登录"_s;
  const QString openId = UtilityTools::RSAEncrypt(info.OpenId),
                token = UtilityTools::RSAEncrypt(info.accessToken);
  if (openId.isEmpty() || token.isEmpty())
    return Fail(failed);  // never an empty field in place of a credential
  const QString url = LoginAddress(info.AccountType);
  Log::Info(MT::Login, u"RequestKOBAPlayerLoginByType url: %1 accounttype: %2 clienttype: %3"_s.arg(url)
                           .arg(info.AccountType)
                           .arg(info.ClientType));
  const Json request = Json::MakeMap({{"a1", openId},
                                      {"a2", token},
                                      {"accounttype", info.AccountType},
                                      {"clienttype", info.ClientType},
                                      {"rsatype", 1},
                                      {"version", 1},
                                      {"client_ver", GetClientVersion()}});
  const int step = BeginStep(limits.webService, [this, failed] { Fail(failed); });
  HttpRequest::Inst().Request(HttpRequest::PostJson, url, request, this, [this, step](const QString& reply) {
    if (step == step_) OnWebLoginReply(reply);
  });
}

void LoginManager::OnWebLoginReply(const QString& text) {
  EndStep();
  // Without a result it is no answer of the service; reading it as success would lead to a registration.
  if (text.isNull()) {
    Fail(u"无法连接服务器，请检查网络，或确认本地服务已经启动"_s);
  } else if (!CGIMaker::ReadObject(text).Has("result")) {
    Fail(u"登录失败，请重新登录"_s);
  } else {
    NEXAMessage::MsgCGICheckRegisterInfo reply;
    CGIMaker::PaserCheckRegisterInfo(text, reply);
    if (ResponseKOBAPlayerLoginByType(reply)) {
      NEXAService::Inst().SendCommand(OnGetWebSkey);
      ReWriterNexaOpendID();
    }
  }
  ReportLogin(QualityReportEnum::LoginGetTokenEnd);
}

bool LoginManager::ResponseKOBAPlayerLoginByType(const NEXAMessage::MsgCGICheckRegisterInfo& reply) {
  Log::Info(MT::Login, u"ResponseKOBAPlayerLoginByType rsp.ret : %1"_s.arg(reply.ret));
  if (reply.ret != 0) {
    Log::Error(MT::Login, u"ResponseKOBAPlayerLoginByOpenParlo error:%1"_s.arg(reply.ret));
    LogOut(u"登录过期，请重新登录：cgi error code :%1"_s.arg(reply.ret));
    return false;
  }
  User& self = *UserInfoData::Inst().Self;
  self.registertime = reply.registertime;
  self.uid = reply.uid;
  self.gameuin = reply.gameuin;
  self.userName = reply.name;
  self.gender = static_cast<quint8>(reply.gender);
  self.country = reply.country;
  GameHaltManager::Inst().uid = reply.uid;

  LoginInfo info = AccountService::GetLoginInfo();
  if (info.AccountType == 1) AccountService::SetAccountOpenID(reply.openid);
  self.AccountType = info.AccountType;
  self.ClientType = info.ClientType;
  Session::Inst().SignIn(reply.uid, info, reply.sign);

  LoginHooks::Inst().requestUpdateSelfInfo();
  FerrixManager::Inst().Start();
  FerrixManager::Inst().SetUserId(reply.openid);
  LoginHooks::Inst().updateSelfIPRequest();
  SetProgress(0.75);

  const int step = BeginStep(limits.configuration, [this] { FetchCommonCallBack(false); });
  DownloadConfigService::Inst().FetchCommonInfoConfig([this, step](bool finished) {
    if (step == step_) FetchCommonCallBack(finished);
  });
  return true;
}

void LoginManager::ReWriterNexaOpendID() {
  const LoginInfo info = AccountService::GetLoginInfo();
  NativeRecord request(NEXAMessage::U2TMsgSetLoginInfo);
  request.Set("cmdId", NEXAMessage::kRewriteOpenId);
  SetCutText(request, "openId", info.OpenId);
  SetCutText(request, "accessToken", info.accessToken);
  NEXAService::Inst().OnNEXAMessage(request);
}

// --- From the configuration to the main page ---

void LoginManager::FetchCommonCallBack(bool finished) {
  EndStep();
  if (!finished) return LeaveSession(u"登录过期，请重新登录：cfg error "_s);
  if (UserInfoData::Inst().Self->registertime >= 1) return RunRegisteredUserLoginEvents();
  if (!UIManager::Inst().ShowUI(UIType::UIRegister)) LogOut(u"登录失败，请重新登录"_s);
}

void LoginManager::RunRegisteredUserLoginEvents() {
  Log::Info(MT::Login, u"loginView RunRegisteredUserLoginEvents start"_s);
  SetProgress(0.9);
  BeginStep(limits.connection, [this] { LeaveSession(u"连接服务器超时，请检查网络后重新登录"_s); });
  NetworkManager::Inst().StartConnectTransitServer();
  NetworkManager::Inst().StartConnectFgwServer();
  RequestKOBACheckUserName();
  UpLoadUserName();
  CGIMaker::CheckCanModifySelfDuan();
  LoginHooks::Inst().updateSelfInfo();
  // After a forced change of name the links are up already, and nobody reports the end of the login again.
  if (AppData::Inst().InGameSuccess && ChannelMgr::Inst().FGWChannelIsConnected()) LoginFinish();
}

void LoginManager::RequestKOBACheckUserName() {
  const User& self = *UserInfoData::Inst().Self;
  HttpRequest::Inst().RequestJsonInfo(
      GameUrlConfigManager::Inst().CGI_QPRootUrl + u"/cgi-bin/CommonMobileCGI/KOBACheckUserName"_s, this,
      [this](const Args& reply) { ResponseKOBACheckUserName(reply); },
      {{"name", self.userName}, {"uid", QString::number(self.uid)}, {"checktype", "1"}});
}

void LoginManager::ResponseKOBACheckUserName(const Args& args) {
  if (args.size() < 2 || !Session::Inst().IsSignedIn()) return;
  const Json reply = Arg<Json>(args, 0);
  if (!reply.IsMap()) return;
  const int result = CGIMaker::GetJsonInt(reply, "result");
  Log::Info(MT::Login, u"CheckUserNameCanChange  result %1"_s.arg(result));
  if (result >= -14 && result <= -11) UIManager::Inst().ShowUI(UIType::UIModifyName, MakeArgs(0));
}

void LoginManager::UpLoadUserName() {
  NativeRecord request(NEXAMessage::U2TUploadRegisterUserName);
  request.Set("cmdId", static_cast<int>(CS_NEXA_Upload_Register_UserName));
  request.SetBytes("registerUserName", UserInfoData::Inst().Self->userName.toUtf8().left(128));
  NEXAService::Inst().OnNEXAMessage(request);
}

void LoginManager::LoginFinish(const Args&) {
  if (!Session::Inst().IsSignedIn()) return;  // an answer from before a log-out
  EndStep();
  SetProgress(1);
  LoadMainScene();
}

void LoginManager::LoadMainScene() {
  try {
    ReportLogin(QualityReportEnum::LoginMainSceneStar);
    auto& ui = UIManager::Inst();
    if (!ui.GetExistUIView(UIType::UIMainPage)) {  // else a game may fill the screen, and goes on
      if (auto& window = ScreenResolution::Inst(); window.IsFullWindow()) window.SetRestoreWindows();
      ui.ShowUI(UIType::UIMainPage, UIPageName::pageMain);
    }
    ui.HideUI(UIType::UILogin, true, false);
    PersistedKeys::SetString(QString::number(UserInfoData::Inst().Self->uid), u"in"_s);
    LoginHooks::Inst().initGameSvrMgr();
    LoginHooks::Inst().getPlayerPersonalRequest(1);
    AccountService::Inst().SetWakeupNotice(
        [](const QString& extraJson) { Inst().OnWakeUpNotice(extraJson); });
    // A link that was made anew enters once more, but no new evening begins with it.
    if (!std::exchange(AppData::Inst().InGameSuccess, true) && AppData::Inst().clientExe)
      LoginHooks::Inst().keepPlayTime();
  } catch (const std::exception& failure) {
    Log::Error(MT::Login, u"LoadMainScene异常，原因："_s + QString::fromUtf8(failure.what()));
  }
  Log::Debug(MT::Login, u"LoadMainScene End"_s);
}

// --- Log-out ---

void LoginManager::LogOut(const Args& args) {
  LogOut(args.isEmpty() ? QString() : Arg<QString>(args, 0), args.size() > 1 && Arg<bool>(args, 1));
}

void LoginManager::LogOut(const QString& message, bool forceLogout) {
  Step([] { AccountService::Inst().LogoutORBX(); });
  LeaveSession(message, forceLogout);
}

void LoginManager::LeaveSession(const QString& message, bool forceLogout) {
  EndStep();
  SetProgress(0);
  Log::Info(MT::Login, u" LoginView LogOut!"_s);
  Step([] { ChannelMgr::Inst().Reset(); });
  Step([] { NetworkManager::Inst().Reset(); });
  Step([] {
    AppData::Inst().Reset();
    AppData::Inst().InGameSuccess = false;
  });
  Step([this] { OnUserExitEvent(); });
  Step([] { AccountService::Inst().SetWakeupNotice(nullptr); });  // it waits for the next main page
  Step([] { Session::Inst().LogOut(); });
  Step([] { ResourceManager::Inst().Clear(); });
  UIManager::Inst().ShowUI(UIType::UILogin, MakeArgs(true, forceLogout));
  if (!message.isEmpty()) InfoTip(message);
}

void LoginManager::OnUserExitEvent() {
  Log::Debug(MT::Login, u"ReSet"_s);
  NEXAService::Inst().ReSetNEXA();
}

// --- The rest ---

void LoginManager::OnNotifySelfInfo(const NativeRecord& info) {
  User& self = *UserInfoData::Inst().Self;
  self.NEXAGender = static_cast<quint8>(info.Int("gender"));
  self.NEXAHeaderUrl = info.Text("headPicUrl");
  Log::Info(u"LoginManager OnNotifySelfInfo gender: %1 headPicUrl: %2"_s.arg(self.NEXAGender)
                .arg(self.NEXAHeaderUrl));
}

void LoginManager::OnWakeUpNotice(const QString& extraJson) {
  LoginHooks::Inst().gameInvite(extraJson);
}
void LoginManager::ExitGame() {
  AppRoot::QuitApp();
}

int LoginManager::GetClientVersion() {
  const QStringList parts = UtilityTools::CurVersion().split(u'.');
  return parts.value(0).toInt() * 1000000 + parts.value(1).toInt() * 1000 + parts.value(2).toInt();
}
