#pragma once

#include <functional>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "net/gateway/channel_mgr.h"
#include "ui/tips/failure.h"

// Seconds that a reply of a problem server may take. A slow one is worth waiting for: who has given up asks
// for the next problem, or answers again, while the server is still busy with the first.
constexpr double kProblemPatience = 10;

// For a press that waits for such a reply; the ring shows when it is slow, and keeps the player from going on
// to something else. Whoever hears the reply, or its time-out, ends it.
inline void AwaitProblemServer() {
  constexpr double kSlow = 0.7;
  FrameLoop::Inst().After(
      &UIManager::Inst(), kSlow,
      [] { UIManager::Inst().ShowLoadRing(kProblemPatience, [] { TellFailure(); }); },
      u"slow problem server"_s);
}
inline void EndWaiting() {
  FrameLoop::Inst().Cancel(&UIManager::Inst(), u"slow problem server"_s);
  UIManager::Inst().HideLoadRing();
}

// Runs as soon as there is a link, but never at once: for what is asked again after a time-out.
inline void OnceLinked(QObject* owner, std::function<void()> action) {
  FrameLoop::Inst().After(owner, 0.2, [owner, action] {
    ChannelMgr::Inst().FGWChannelIsConnected() ? action() : OnceLinked(owner, action);
  });
}
