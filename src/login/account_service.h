#pragma once

#include <QObject>

#include <functional>
#include <memory>
#include <optional>

#include "engine/singleton.h"
#include "foundation/session.h"
#include "platform/account_sdk/tarn/tarn_records.h"

// The account on the messenger or chat platform: signs in through the account SDK, remembers the account
// between runs, and keeps a wake-up (another app started this one for an invitation) until the main page can
// take it. The session's own values (sign, web key) are in Session.
class AccountService : public QObject, public SingletonBase<AccountService> {
  Q_OBJECT

 public:
  // The numbers are the account types that servers know.
  enum class LoginType { None = 0, Sennet = 1, Parlo = 2, Guest = 3 };
  Q_ENUM(LoginType)

  struct LoginCallBackDTO {
    int code = 0, methodId = 0;
    QString extraJson;
  };
  using LoginCallBack = std::function<void(const LoginCallBackDTO&)>;
  using WakeUpCallBack = std::function<void(const QString& extraJson)>;

  void Init();  // calling it again is harmless
  ~AccountService() override;

  // The result comes back through the callback; a later call replaces an open one.
  void AutoLogin(LoginCallBack callback);
  void LoginORBX(LoginType type, LoginCallBack callback);
  void LogoutORBX();
  void SwitchUser(bool useLaunchUser);  // whether to take the account that started the app
  void ForgetCallBack() { loginCallEvent_ = nullptr; }

  static LoginInfo GetLoginInfo();  // the account as requests name it, now
  LoginInfo GetLocalLoginInfo() const;
  static void SetAccountOpenID(const QString& openId);
  static void SetAccountWebsKey(const QString& key) { Session::Inst().szWebsKey = key; }
  static bool IsUserQRCodeLogin(LoginType type);

  void SetWakeupNotice(WakeUpCallBack receiver);
  void OnWakeupNotice(const QString& extraJson);

  // Reads the parameters with which the messenger's game hall starts the client. Only for a start from there:
  // -1001 when there are none.
  int SetParloSupportLogin(const QString& commandLine);

  static constexpr int kNotFromGameHall = -1001;

 private:
  void OnLoginRetEvent(const TARN::TARNLoginResult& result);
  void OnLoginBaseRetEvent(const TARN::TARNBaseResult& result);
  void CallBackResult(int code, int methodId, const QString& extraJson);
  void HandleDiffAccount();
  void TellDevice();
  void SaveAccountInfoToLocal();
  void ClearLocalAccountInfo();
  void PassWakeUpOn();

  QString loginOpenId_, openId_, accessToken_;  // of the last login, also of an earlier run
  LoginCallBack loginCallEvent_;
  WakeUpCallBack wakeupCallEvent_;
  bool isSwitching_ = false;                        // automatic logins wait for the switch's own result
  std::optional<TARN::TARNBaseResult> wakeResult_;  // a wake-up that nobody has taken
};
