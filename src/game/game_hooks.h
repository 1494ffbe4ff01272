#pragma once

#include <QString>

#include <functional>
#include <optional>
#include <utility>
#include <vector>

#include "engine/singleton.h"
#include "engine/slot.h"
#include "game/messages/game.pb.h"

namespace NEXAMessage {
struct MsgCGIInvite;
}

// What the game session asks of the features that rest on it.
struct GameHooks : SingletonBase<GameHooks> {
  // Problem battles
  Slot<void(int roomId, int serverId)> enterVersusRoom{"GameHooks::enterVersusRoom"};
  Slot<bool()> isInVersusInviteRoom{"GameHooks::isInVersusInviteRoom"};
  Slot<void(const NEXAMessage::MsgCGIInvite&)> openVersusInvite{
      "GameHooks::openVersusInvite"};  // from a link

  // Heartbeats of other features' servers
  Slot<void(const proto::game::RoomKey&)> beatBroadcast{"GameHooks::beatBroadcast"};
  Slot<void(const proto::game::RoomKey&)> beatObserver{"GameHooks::beatObserver"};
};
