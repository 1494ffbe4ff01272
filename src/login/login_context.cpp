#include "login/login_context.h"

#include "foundation/log.h"
#include "foundation/settings/app_data.h"
#include "login/login_hooks.h"
#include "login/nimbo_manager.h"
#include "net/native/nexa_service.h"
#include "state/player_login_data_mgr.h"

using NEXAMessage::VantaToNEXA;

namespace {

// Bytes of a text, cut to the field.
void SetCut(NativeRecord& record, std::string_view field, const QByteArray& bytes) {
  record.SetBytes(field, bytes.left(record.Type().Find(field)->elements));
}

void SignInWithNumber(const QVariant& data) {
  Log::Info("onCtLoginHanlder_Called");
  const auto account = data.value<CtLoginData>();
  NativeRecord request(NEXAMessage::U2TMsgCtLogin);
  request.Set("cmdId", static_cast<int>(VantaToNEXA::CtLogin));
  SetCut(request, "uin", account.uin.toLatin1());
  SetCut(request, "pwd", account.pwd.toLatin1());
  NEXAService::Inst().OnNEXAMessage(request);
}

}  // namespace

LoginContext::LoginContext(Dispatcher& dispatcher, QObject* parent)
    : QObject(parent), dispatcher_(dispatcher) {
  MapBindings();
}

void LoginContext::MapBindings() {
  using enum LoginCommandEvent;
  using enum NEXAMessageEvnet;
  dispatcher_.Add(InitORBXCmd, this, [](const QVariant&) {
    Log::Info("InitLoginCommand Execute  ");
    NimboCommon::IsParloInstalled();
  });
  dispatcher_.Add(LoginByCtLoginCmd, this, SignInWithNumber);
  dispatcher_.Add(GetVersionReqCmd, this,
                  [](const QVariant&) { NEXAService::Inst().SendCommand(VantaToNEXA::ReqVersion); });
  dispatcher_.Add(OnNEXALoginSuccess, this, [this](const QVariant&) { EnterMainScene(); });
  dispatcher_.Add(OnNEXALoginFailed, this, [this](const QVariant& record) {
    OnLoginFailed(static_cast<int>(record.value<NativeRecord>().Int("failedStage")));
  });
  dispatcher_.Add(OnloginLoadingInfo, this,
                  [this](const QVariant& data) { dispatcher_.Dispatch(LoginLoadingCmd, data); });
  dispatcher_.Add(OnGetLoginInfoSuccess, this,
                  [this](const QVariant&) { dispatcher_.Dispatch(LoginSuccessCmd, 33); });
  dispatcher_.Add(OnNEXAGetVersion, this,
                  [this](const QVariant& data) { dispatcher_.Dispatch(GetVersionRspCmd, data); });
}

void LoginContext::EnterMainScene() {
  dispatcher_.Dispatch(LoginCommandEvent::LoginUnitStateCmd,
                       static_cast<int>(PlayerLoginDataMgr::Inst().GetLoginType()));
  if (!AppData::Inst().clientExe) return;
  AppData::Inst().InGameSuccess = true;
  LoginHooks::Inst().keepPlayTime();
}

void LoginContext::OnLoginFailed(int stage) {
  const auto tell = [this](LoginFailed reason) {
    dispatcher_.Dispatch(LoginResult::LoginNEXAResult, static_cast<int>(reason));
  };
  if (stage == 1) tell(LoginFailed::LoginNEXAFailedInStageAuth);
  if (stage == 2) tell(LoginFailed::LoginNEXAFailedInStageLotus);
  tell(LoginFailed::LoginNEXAFailedInStageLotus);
}

void LoginContext::DownloadCfgIniCommand(const QVariant& data) {
  const auto file = data.value<DownloadCfgIni>();
  Log::Info("DownloadCfgIniCommand filename: " + file.strFileName);
  NativeRecord request(NEXAMessage::U2TMsgDownloadCfgReq);
  request.Set("cmdId", static_cast<int>(VantaToNEXA::ReqDownloadCfgIni)).Set("nShuffId", file.nShuffId);
  SetCut(request, "strFileName", file.strFileName.toLocal8Bit());
  NEXAService::Inst().OnNEXAMessage(request);
}
