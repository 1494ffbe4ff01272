#pragma once

#include <vector>

#include "service/records/game_record.h"

// The title matches of the package goban-original-games, read where it is installed when they are first asked
// for. There are none without it.
namespace pro_games {

const std::vector<GameRecord>& All();  // the newest first
const GameRecord* Find(qint64 id);     // none when it is no id of theirs
QString FileOf(qint64 id);

}  // namespace pro_games
