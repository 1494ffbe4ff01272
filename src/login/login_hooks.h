#pragma once

#include "engine/singleton.h"
#include "engine/slot.h"

// What the login asks of the features that rest on it. Stores that only have to forget the player at log-out
// hear Session::LoggedOut instead.
struct LoginHooks : SingletonBase<LoginHooks> {
  Slot<void()> requestUpdateSelfInfo{"LoginHooks::requestUpdateSelfInfo"};  // the player's own profile
  Slot<void()> updateSelfIPRequest{"LoginHooks::updateSelfIPRequest"};      // tells where the player is
  Slot<void()> updateSelfInfo{"LoginHooks::updateSelfInfo"};                // the personal page's data
  Slot<void(int source)> getPlayerPersonalRequest{"LoginHooks::getPlayerPersonalRequest"};
  Slot<void()> initGameSvrMgr{"LoginHooks::initGameSvrMgr"};                  // signs in at the game manager
  Slot<void(const QString& extraJson)> gameInvite{"LoginHooks::gameInvite"};  // came with a wake-up
  // The shop's goods: from the downloaded file, or (without a path) from the built-in copy.
  Slot<void(const QString& path)> loadShopConfig{"LoginHooks::loadShopConfig"};
  Slot<void()> keepPlayTime{"LoginHooks::keepPlayTime"};  // starts the reminders of the time played
};
