#pragma once

#include <QString>

#include <functional>
#include <memory>

class QuickMenu;
namespace proto::game {
class RoomKey;
}

// What the game screens ask of features that rest on them. src/client fills it; left out, names stay as given
// and nothing is reported.
struct GameViewHooks {
  using NickReceiver = std::function<void(const QString&)>;
  std::function<void(qint64 uid, NickReceiver receiver, const QString& fallback)> playerNick =
      [](qint64, const NickReceiver& receiver, const QString& fallback) { receiver(fallback); };

  // What these do is left out while they are empty.
  std::function<void(QuickMenu* menu, qint64 uid, const std::shared_ptr<proto::game::RoomKey>& room)>
      moderatorMenu;

  static GameViewHooks& Inst() {
    static GameViewHooks hooks;
    return hooks;
  }
};
