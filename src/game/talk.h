#pragma once

#include "engine/literals.h"
#include "foundation/msgs.h"
#include "game/messages/game.pb.h"
#include "ui/tips/talk.h"
#include "ui/tips/ui_dialog_timer.h"

// How the session speaks to the screens: by events.

inline void Fire(eEventType event, const Args& args = {}) {
  Msgs::Inst().Fire(event, args);
}
// What the game server's own messages are told under.
inline QString EventName(proto::game::GoGameMessageID message) {
  return QString::fromStdString(proto::game::GoGameMessageID_Name(message));
}
inline void Fire(proto::game::GoGameMessageID message, const Args& args = {}) {
  Msgs::Inst().Fire(EventName(message), args);
}
template <class M>
Args Shared(const M& message) {
  return MakeArgs(std::shared_ptr<const M>(std::make_shared<M>(message)));
}
