#pragma once

#include <QString>

#include <functional>

#include "engine/singleton.h"
#include "game/messages/game.pb.h"

// What the main page asks of the features behind its doors. src/client fills it with them; a door whose own
// hook is missing stays hidden.
struct HallHooks : SingletonBase<HallHooks> {
  using Action = std::function<void()>;

  Action fetchSupportSessions;  // each time the page comes to the front

  // Who is a moderator: PC_UI_SHOW_GM_ENTRANCE answers. ModeratorPermission does until the moderators' tools
  // do.
  std::function<void(qint64 uid)> askPermission;

  // Doors that are no views
  Action fetchRecordRooms;
  std::function<void(const proto::game::RoomKey& room)> enterRecordRoom;

  static void Do(const Action& action) {
    if (action) action();
  }
};
