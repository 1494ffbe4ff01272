#pragma once

#include <QDateTime>

#include "service/core/players.h"

// 0 none, 1 gold, 2 platinum. One that has ended stays in the player's record.
inline int MembershipOf(const Player& player) {
  return player.memberUntil > QDateTime::currentSecsSinceEpoch() ? player.memberType : 0;
}
