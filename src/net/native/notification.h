#pragma once

#include <functional>
#include <span>
#include <utility>
#include <vector>

#include "net/native/nexa_message_event.h"
#include "platform/adapter/native_record.h"
#include "platform/adapter/nexa_ids.h"

// What the bridge does with one kind of notification.
struct Notification {
  using Handler = std::function<void(const NativeRecord& record)>;

  NEXAMessage::NEXAToVanta id;
  const char* name;
  const NativeType* type;  // none: it comes without a record
  Handler handle = {};     // none: it is only logged
  // Labels and fields for the log. The line starts with id and name, unless its first label starts with a
  // letter.
  std::vector<std::pair<const char*, const char*>> logged = {};
};

std::span<const Notification> SessionNotifications();  // login, rooms, games, chat, network
std::span<const Notification> FeatureNotifications();  // shop, records, broadcasts, friends, mail
std::span<const Notification> WebReplies();            // of the web services that the adapter performs

// Tells the listeners of an event, and whoever has the duty.
void Tell(NEXAMessageEvnet event, const QVariant& payload = {});
void Tell(NEXAMessage::NEXAToVanta event, const QVariant& payload);
void Charge(NEXADuty duty, const QVariant& payload = {});
// The handler that only hands the record on.
Notification::Handler Raise(NEXAMessageEvnet event);

// A notification's id and name, for the tables.
#define NOTIFICATION(name) NEXAMessage::NEXAToVanta::name, #name
