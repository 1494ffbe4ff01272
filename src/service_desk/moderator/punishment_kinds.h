#pragma once

#include <QStringList>

#include <array>

#include "service_desk/moderator/gm_commands.h"

// The five punishments, in the order of the menus.
struct PunishmentKind {
  QString word;
  QString question, undoQuestion;  // %1: the player's name
  QStringList durations, reasons;  // a single reason is fixed
  proto::gm::GmPunishType notice;  // with which rooms are told; GPT_UNKNOWN: they aren't
  void (PCGMCommand::*give)(const QString& reason, int seconds, qint64 uid, PCGMCommand::Room);
  void (PCGMCommand::*lift)(qint64 uid);
};
const std::array<PunishmentKind, 5>& PunishmentKinds();
int PunishmentSeconds(const QString& duration);
