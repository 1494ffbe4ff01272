#pragma once

#include <QObject>

#include "engine/dispatcher.h"

enum class LoginCommandEvent {
  LoginPlatformCmd = 1,
  LoginByCtLoginCmd = 3,
  LoginLoadingCmd = 4,
  LoginUnitStateCmd = 5,
  LoginInstalledCmd = 6,
  LoginSuccessCmd = 7,
  VersionUpdateCmd = 8,
  GetVersionReqCmd = 9,
  GetVersionRspCmd = 10,
  InitORBXCmd = 100,
};
enum class LoginViewEvent {
  ClickLoginXJ,
  ClickLoginParlo,
  ClickLoginGuest,
  ClickCtLogin,
  GetVersionReqViewEvent,
  OnInitORBX
};
enum class LoginResult { LoginORBXResult, LoginNEXAResult };
enum class LoginFailed {
  eFlag_Local_Invalid = -2,
  LoginORBXTimeOut = 1,
  LoginORBXFailed,
  LoginORBXCanceled,
  LoginNEXAFailedInStageAuth,
  LoginNEXAFailedInStageLotus,
  LoginNEXATimeOut,
  PlatformNotInstall,
  UserDenied,
  eFlag_NeedSelectAccount,
};

struct CtLoginData {
  QString uin, pwd;
};
Q_DECLARE_METATYPE(CtLoginData)
struct DownloadCfgIni {
  int nShuffId = 0;
  QString strFileName;
};
Q_DECLARE_METATYPE(DownloadCfgIni)

// The commands around the native adapter's own sign-in, bound to a context's events. The client signs in
// without them: no context has been made for them yet.
class LoginContext : public QObject {
 public:
  explicit LoginContext(Dispatcher& dispatcher, QObject* parent = nullptr);

  static void DownloadCfgIniCommand(const QVariant& data);  // the adapter fetches a configuration file

 private:
  void MapBindings();
  void EnterMainScene();
  void OnLoginFailed(int stage);

  Dispatcher& dispatcher_;
};
