#pragma once

// Keeps the screen from dimming and sleeping for as long as the client runs. A game has long pauses without a
// key or a move of the pointer. Call it once there is a window; it returns at once.
void StayAwake();
