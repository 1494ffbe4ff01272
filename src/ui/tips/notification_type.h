/*
 * Turns one table of popups into string constants. RANKED_NOTIFICATIONS hands its rows to a macro
 * X that is defined just before the use and undefined after it, so the names here and the
 * priorities in NotificationManager come from the same rows. Moving a row changes its priority
 * value.
 */
#pragma once

#include <QString>

#include "engine/literals.h"

// The popups that have a priority, in its order, with their names.
#define RANKED_NOTIFICATIONS(X)                 \
  X(VersionPromptView, "VersionPromptView")     \
  X(Register, "register")                       \
  X(ChangeUserName, "ChangeUserName")           \
  X(LogoutBox, "LogoutBox")                     \
  X(ClientExeBox, "ClientExeBox")               \
  X(RealNameAuth, "RealNameAuth")               \
  X(ConfirmSelect, "ConfirmSelect")             \
  X(UserExitPanel, "UserExitPanel")             \
  X(FriendInviteListBox, "FriendInviteListBox") \
  X(BetResult, "BetResult")                     \
  X(GuessTip, "GuessTip")                       \
  X(OnlyOneBox, "OnlyOneBox")                   \
  X(UIMessageBox, "UIMessageBox")               \
  X(OnlineFriendsBox, "OnlineFriendsBox")       \
  X(nCombatMatching, "nCombatMatching")         \
  X(SharePicBG, "SharePicBG")                   \
  X(RedPacketAnimation, "RedPacketAnimationPanel")

// The names of NotificationManager's popups.
struct NotificationType {
// The value is the second column, which can differ from the constant's name: Register holds
// "register".
#define X(name, text) inline static const QString name = QString::fromLatin1(text);
  RANKED_NOTIFICATIONS(X)
#undef X
  inline static const QString PCnCombatMatching = u"PCnCombatMatching"_s;
  // Like the constant above it, this one stands outside the table and so has no
  // NotificationPriority.
  inline static const QString StandShowView = u"StandShowView"_s;
};
