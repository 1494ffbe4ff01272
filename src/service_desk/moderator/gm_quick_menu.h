#pragma once

#include <QPointF>

#include "players/profile/profile_service.h"
#include "service_desk/moderator/gm_events.h"

class QuickMenu;

// Whom a moderator's menu is about, and where he was met.
struct GMQuickMenuDto {
  std::optional<proto::game::RoomKey> RoomKey;
  QString Reason;  // the line that was pressed
  QString UID;
};

// A moderator's ways to his tools from any screen. For anybody else nothing happens. `at` is the pointer, as
// a point of the menu's panel.
class GMQuickMenu {
 public:
  static void ShowGMQuickMenu(QuickMenu* menu, const GMQuickMenuDto& target, QPointF at);
  static void ShowCopyChessBookID(const QString& chessBookId, QuickMenu* menu, QPointF at);

  // Both look the player up first.
  static void PunishPlayer(int kind, const GMQuickMenuDto& target, DstEnum by = DstEnum::uid);
  static void OpenPanel(const QString& player, DstEnum by = DstEnum::uid);  // to edit him
  static void ReadPanelAgain(qint64 uid);  // a failure is only mentioned, as nobody has pressed anything
};
