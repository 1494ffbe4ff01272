#pragma once

#include <QByteArray>

// Asks the moderator server whether a player is a moderator. The event PC_UI_SHOW_GM_ENTRANCE brings the
// answer: bool isModerator, int role, qint64 uid.
struct ModeratorPermission {
  static void Ask(qint64 uid);
  static void OnReply(int result, int messageId, const QByteArray& body);
};
