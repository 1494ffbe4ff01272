#pragma once

#include <functional>

#include "engine/singleton.h"
#include "state/user.h"
#include "ui/elements/quick_menu.h"

// What players' profiles and invitations ask of features that rest on them. src/client fills it; the button
// of an action that is left out stays hidden.
struct PlayersHooks : SingletonBase<PlayersHooks> {
  // For moderators
  std::function<void(qint64 uid)> askPermission;  // sets IsGM and Role of the player's record
  std::function<void(qint64 uid, int avatar)> changeHeadOf;
  std::function<void(qint64 uid, const QString& text)> changeSignatureOf;
  std::function<void(QuickMenu* menu, const QString& uid, QPointF at)> showModeratorMenu;
};
