#pragma once

#include "game/messages/game.pb.h"
#include "service/handlers.h"

// Who watches a room is among its members, whether or not he looks at their list.
void ListAsWatcher(Service& service, const proto::game::RoomKey& room, qint64 uid, bool watching);
