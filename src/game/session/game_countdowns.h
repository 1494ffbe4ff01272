#pragma once

#include <map>

#include "game/messages/game.pb.h"

// Both players' clocks as the server last counted them, by uid.
using GameCountdowns = std::map<qint64, proto::game::GameCountdownNotify>;
