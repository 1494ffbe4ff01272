#pragma once

#include "engine/singleton.h"
#include "engine/slot.h"
#include "game/messages/game.pb.h"

namespace proto {
class SetPieceBranch;
}

// What the chats ask of the features that rest on them.
struct ChatSlots : SingletonBase<ChatSlots> {
  using RoomKey = proto::game::RoomKey;

  Slot<void(const QString& text)> complainOfAdvertisement{"ChatSlots::complainOfAdvertisement"};

  // A link to a room was pressed: its broadcast is looked up, and opens.
  Slot<void(const RoomKey& room)> watchRoom{"ChatSlots::watchRoom"};

  // A shared variation was pressed: the room's screen shows it on its board.
  Slot<void(const proto::SetPieceBranch& branch, const RoomKey& room, int number)> openVariation{
      "ChatSlots::openVariation"};
};
