#pragma once

#include "service/handlers.h"

constexpr int kFreeHeads = 9;  // of the built-in ones; the others are items

// Where the player's uploaded head is served; empty while he wears a built-in one.
QString HeadAddress(Service& service, const Player& player);
// How many he has uploaded. It is part of the address, because clients keep the picture of an address for
// ever.
int HeadVersion(Service& service, qint64 uid);
