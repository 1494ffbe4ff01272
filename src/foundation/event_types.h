#pragma once

#include <QString>

// Events of the loose table of Msgs (Reg, Fire).
enum class eEventType : int {
#define X(name, value) name = value,
#include "foundation/events.def"
#undef X
};

// Events of its typed table (Register, Send).
enum class WEventType : int {
#define X(name, value) name = value,
#include "foundation/wevents.def"
#undef X
};

// The member's name, or its number in digits when it has none. Members that share a value share the first's
// name.
QString EventName(eEventType event);
QString EventName(WEventType event);
