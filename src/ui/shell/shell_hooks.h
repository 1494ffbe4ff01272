#pragma once

#include <functional>

// What the window asks of the features, which it doesn't know. src/client fills it; unset answers are no,
// none and 0.
struct ShellHooks {
  std::function<bool()> isModerator;           // of the signed-in player: no limit on tabs
  std::function<bool()> isPlayerInNormalGame;  // closing the window then asks about the game
  std::function<int()> heartBeatLag;           // the gateway's last round trip, in milliseconds

  static ShellHooks& Inst();
};
