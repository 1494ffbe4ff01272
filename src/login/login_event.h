#pragma once

#include <QString>

#include "engine/literals.h"

// The events of Msgs that drive the login from start-up to the main page and back. Anybody may end the
// session:
//   Msgs::Inst().Fire(LoginEvent::GAME_LOGOUT);                          // or MakeArgs(message[, force])
struct LoginEvent {
  inline static const QString GAME_LOGIN = u"GAME_LOGIN"_s;    // an AccountService::LoginType
  inline static const QString GAME_LOGOUT = u"GAME_LOGOUT"_s;  // nothing, a message, a message and "force"
  inline static const QString GAME_LOGIN_FINISH = u"GAME_LOGIN_FINISH"_s;  // presence is signed in
  inline static const QString CGI_LOGIN = u"CGI_LOGIN"_s;  // ask the login web service (again)
  inline static const QString AUTO_LOGIN = u"AUTO_LOGIN"_s;
  inline static const QString SET_LOGIN_PROGRESS = u"SET_LOGIN_PROGRESS"_s;  // a double, 0 to 1
};
