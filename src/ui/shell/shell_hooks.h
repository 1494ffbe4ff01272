#pragma once

#include "engine/singleton.h"
#include "engine/slot.h"

// What the window asks of the code that rests on it.
struct ShellHooks : SingletonBase<ShellHooks> {
  Slot<bool()> isModerator{"ShellHooks::isModerator"};  // of the signed-in player: no limit on tabs
  Slot<bool()> isPlayerInNormalGame{"ShellHooks::isPlayerInNormalGame"};  // closing then asks about the game
  Slot<int()> heartBeatLag{"ShellHooks::heartBeatLag"};  // the gateway's last round trip, in milliseconds
};
