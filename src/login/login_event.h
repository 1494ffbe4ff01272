#pragma once

#include <QString>

// The events of Msgs that drive the login from start-up to the main page and back. Anybody may end the
// session:
//   Msgs::Inst().Fire(LoginEvent::GAME_LOGOUT);                          // or MakeArgs(message[, force])
struct LoginEvent {
  inline static const QString GAME_LOGIN = QStringLiteral("GAME_LOGIN");  // an AccountService::LoginType
  inline static const QString GAME_LOGOUT =
      QStringLiteral("GAME_LOGOUT");  // nothing, a message, a message and "force"
  inline static const QString GAME_LOGIN_FINISH =
      QStringLiteral("GAME_LOGIN_FINISH");                              // presence is signed in
  inline static const QString CGI_LOGIN = QStringLiteral("CGI_LOGIN");  // ask the login web service (again)
  inline static const QString AUTO_LOGIN = QStringLiteral("AUTO_LOGIN");
  inline static const QString SET_LOGIN_PROGRESS = QStringLiteral("SET_LOGIN_PROGRESS");  // a double, 0 to 1
};
