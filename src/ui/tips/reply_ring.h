#pragma once

#include "engine/literals.h"
#include "ui/ui_manager.h"

// The ring for a press that waits for a server, whose reply hides it. It tells of the silence itself: while
// the link is being made anew a request is forgotten, and not even timed out.
inline void ShowRingUntilReply() {
  UIManager::Inst().ShowLoadRing(5, [] { UIManager::Inst().ShowFloatOnTip(u"网络错误，请稍后重试"_s); });
}
