/*
 * Changes the session first and emits afterwards, so directly connected slots see the new state.
 */
#include "foundation/session.h"

void Session::SignIn(quint32 id, const LoginInfo& account, const QString& sessionSign) {
  uid = id;
  info = account;
  sign = sessionSign;
  emit SignedIn();
}

void Session::LogOut() {
  uid = 0;
  info = {};
  sign.clear();
  szWebsKey.clear();
  emit LoggedOut();
}
