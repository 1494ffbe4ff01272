#pragma once

#include <QString>

#include <functional>

#include "engine/singleton.h"

// What the login asks of other features. src/client fills it at start-up; whatever is left out does nothing.
// Stores that only have to forget the player at log-out hear Session::LoggedOut instead.
struct LoginHooks : SingletonBase<LoginHooks> {
  using Action = std::function<void()>;

  Action requestUpdateSelfInfo = [] {};  // the player's own profile
  Action updateSelfIPRequest = [] {};    // tells where the player is
  Action updateSelfInfo = [] {};         // the personal page's data
  std::function<void(int)> getPlayerPersonalRequest = [](int) {};
  Action initGameSvrMgr = [] {};  // signs in at the game manager
  std::function<void(const QString& extraJson)> gameInvite = [](const QString&) {};  // came with a wake-up
  // The shop's goods: from the downloaded file, or (without a path) from the built-in copy.
  std::function<void(const QString& path)> loadShopConfig = [](const QString&) {};
  Action keepPlayTime = [] {};  // starts the reminders of the time played
};
