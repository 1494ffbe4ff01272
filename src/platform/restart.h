#pragma once

// What the event loop ends with when the client is to start again, in the same process.
constexpr int kRestart = 1000;
