#pragma once

#include "engine/singleton.h"
#include "engine/slot.h"

// What players' profiles ask of features that rest on them.
struct PlayersHooks : SingletonBase<PlayersHooks> {
  Slot<void(qint64 uid)> askPermission{"PlayersHooks::askPermission"};  // sets IsGM and Role of his record
};
