#pragma once

// Connects the hall to its servers; src/client calls it after the players' services and before it fills
// HallHooks.
void StartHallServices();
