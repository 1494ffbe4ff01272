#pragma once

#include <array>

#include "ui/ui_manager.h"

// Made when a page is asked for that a server's answer will open. Has the player begun a game or a race of
// his own meanwhile, the page would cover it, and his clock run unseen:
//
//   [book, asked = AwaitedPage()] { if (asked.MayOpen()) UIManager::Inst().ShowUI(…); }
class AwaitedPage {
  using Plays = std::array<bool, 3>;

 public:
  static bool IsPlaying() { return RunningPlays() != Plays(); }
  bool MayOpen() const {
    const Plays now = RunningPlays();
    for (size_t i = 0; i < now.size(); ++i)
      if (now[i] && !before_[i]) return false;
    return true;
  }

 private:
  static Plays RunningPlays() {
    const auto isRunning = [](const QString& type) {
      UIBase* page = UIManager::Inst().GetExistUIView(type);
      CloseQuestion question;
      return page && page->NeedTipWhenClose(question);  // leaving it would cost the player something
    };
    return {isRunning(UIType::UIGamingNormal), isRunning(UIType::UIGamingLAD), isRunning(UIType::UIGamingAI)};
  }

  Plays before_ = RunningPlays();
};
