#pragma once

#include <QObject>

#include "engine/args.h"
#include "engine/singleton.h"
#include "login/account_service.h"
#include "platform/adapter/native_record.h"
#include "platform/adapter/nexa_payloads.h"

// Takes the player from the platform account to the main page and back. It is driven by LoginEvent alone:
// platform login, login web service, configuration, registration where there is none yet, links, main page.
// Every step that waits for an answer has a limit, and whatever fails ends with a message on a login page
// that works.
class LoginManager : public QObject, public SingletonBase<LoginManager> {
  Q_OBJECT

 public:
  void Init();
  void RegEvent();
  void UnRegEvent();

  void AutoLogin(const Args& args = {});
  void BeginLogin(const Args& args);
  void LoginCallBack(int code, const QString& extraJson, bool isAutoLogin);
  void RequestKOBAPlayerLogin(const Args& args = {});
  void FetchCommonCallBack(bool finished);
  void RunRegisteredUserLoginEvents();
  void LoginFinish(const Args& args = {});
  void LoadMainScene();
  void LogOut(const QString& message, bool forceLogout = false);
  void LogOut(const Args& args);

  void OnNotifySelfInfo(const NativeRecord& info);  // from the adapter: gender and head picture
  void OnWakeUpNotice(const QString& extraJson);
  void ExitGame();
  static int GetClientVersion();  // "1.2.3" is 1002003

  // Seconds that a step may take before the login gives up.
  struct Limits {
    double platform = 15;    // an automatic platform login; a person may take as long as they like
    double sdkDialog = 120;  // what the SDK has to settle with the person
    double webService = 10;
    double configuration = 10;
    double connection = 20;  // both links, up to the presence server's answer
  };
  Limits limits;

 private:
  void LoginNEXA(const LoginInfo& info);
  void LoginBrisaGameKOBACgi(const LoginInfo& info);
  void OnWebLoginReply(const QString& reply);
  bool ResponseKOBAPlayerLoginByType(const NEXAMessage::MsgCGICheckRegisterInfo& reply);
  void ReWriterNexaOpendID();
  void RequestKOBACheckUserName();
  void ResponseKOBACheckUserName(const Args& args);
  void UpLoadUserName();
  void OnUserExitEvent();

  void AskForAccountSwitch();
  // Back to the login page. The account stays remembered: a server out of reach says nothing against it.
  void LeaveSession(const QString& message, bool forceLogout = false);

  void SetProgress(double progress);
  void Fail(const QString& message);  // the message, and the login page's buttons again
  // A step that waits: gives its number. An answer counts only while step_ is still that number.
  int BeginStep(double seconds, std::function<void()> onTimeout);
  void EndStep();

  int step_ = 0;
};
