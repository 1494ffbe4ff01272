#pragma once

#include "engine/literals.h"
#include "ui/tips/failure.h"
#include "ui/ui_manager.h"

// For the time-out of a request that somebody waits for.
inline void EndRingInSilence() {
  UIManager::Inst().HideLoadRing();
  TellFailure();
}

// The ring for a press that waits for a server. Whoever hears the answer, or its time-out, ends it: it lasts
// a little longer than an answer may take.
inline void ShowRingUntilReply() {
  UIManager::Inst().ShowLoadRing(7, EndRingInSilence);
}
