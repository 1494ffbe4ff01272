#pragma once

#include <QObject>

#include "engine/singleton.h"

// The account as requests name it.
struct LoginInfo {
  QString LoginOpenId{}, OpenId{}, OpenKey{};
  int AccountType = 2;  // 1 chat app, 2 messenger
  int ClientType = 64;
  QString Pf{}, PfKey{}, PayToken{}, accessToken{};

  int AdaterAccountType() const { return AccountType; }
};

// Who is signed in. The login fills it; every link and request reads it. Stores that belong to a signed-in
// player connect to LoggedOut and empty themselves.
class Session : public QObject, public SingletonBase<Session> {
  Q_OBJECT
 public:
  quint32 uid = 0;  // 0 while nobody is signed in
  LoginInfo info;
  QString sign;       // the web services' session sign, Base64
  QString szWebsKey;  // the native adapter's web session key

  bool IsSignedIn() const { return uid != 0; }
  void SignIn(quint32 id, const LoginInfo& account, const QString& sessionSign);
  void LogOut();  // empties the session, then tells everybody

 signals:
  void SignedIn();
  void LoggedOut();
};
