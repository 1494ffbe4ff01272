#pragma once

#include <functional>
#include <optional>
#include <string>

#include "service/handlers.h"

// The one place where a line is taken or refused, in rooms and in private.
class ChatGate {
 public:
  struct Mute {
    qint64 until = 0;  // seconds since 1970
    QString reason;
  };
  static constexpr size_t kMostBytes = 16000;  // of a line: a moderator can write 4000 characters

  static ChatGate& Of(Service& service) { return service.State<ChatGate>(); }

  // Who keeps the punishments says who is muted now:
  //   ChatGate::Of(service).muteOf = [&](qint64 uid) -> std::optional<ChatGate::Mute> { … };
  std::function<std::optional<Mute>(qint64 uid)> muteOf;
  std::optional<Mute> MuteOf(qint64 uid) const { return muteOf ? muteOf(uid) : std::nullopt; }

  // 0, or the code with which the line is refused; `ifMalformed` is the server's own for one that no client
  // sends.
  int Refusal(qint64 uid, const std::string& content, int ifMalformed) const;
};
