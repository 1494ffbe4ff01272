#pragma once

#include <QString>

#include <optional>

class Service;

// What moderators have forbidden a player, until its time is over or it is lifted. The numbers are those of
// the moderators' log.
enum class Forbidden { Chat = 2, SignIn = 3, NewHead = 11, NewSignature = 13, Calling = 15 };

struct Punishment {
  qint64 until = 0;  // seconds since 1970
  QString reason;
};
std::optional<Punishment> PunishmentOf(Service& service, qint64 uid, Forbidden what);
