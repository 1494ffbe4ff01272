/*
 * Passes push registration, tags, accounts and local notifications to the SDK, and its reports
 * back to the game. The requests return nothing; what comes of them can only be learned through
 * the two events, so handlers should be in place first. A channel text leads every request, and no
 * channel or account is remembered here, so a caller must name the same one again to undo a step.
 */
#pragma once

#include "platform/account_sdk/native/native_libraries.h"
#include "platform/account_sdk/orbx/delivery.h"
#include "platform/account_sdk/orbx/orbx_service_records.h"

namespace Nimbo::ORBX {

// Push messages and notifications that the device shows by itself.
class ORBXPush {
 public:
  using Text = const QString&;
  // Gets the results that have only the common fields; those with a type and a notification text
  // go to PushNotificationEvent.
  inline static ResultEvent<ORBXBaseRet> PushBaseRetEvent;
  inline static ResultEvent<ORBXPushRet> PushNotificationEvent;

  static void RegisterPush(Text channel, Text account) {
    OrbxBridgeAdapter().Call({"registerPushAdapter", "RegisterPush", "RegisterPush channel=%1 account=%2"},
                             channel, account);
  }
  static void UnregisterPush(Text channel) {
    OrbxBridgeAdapter().Call({"unregisterPushAdapter", "UnregisterPush", "UnregisterPush channel=%1"},
                             channel);
  }
  static void SetTag(Text channel, Text tag) {
    OrbxBridgeAdapter().Call({"setTagAdapter", "SetTag", "SetTag channel=%1 tag=%2"}, channel, tag);
  }
  static void DeleteTag(Text channel, Text tag) {
    OrbxBridgeAdapter().Call({"deleteTagAdapter", "DeleteTag", "DeleteTag channel=%1 tag=%2"}, channel, tag);
  }
  // Hands on the pointer itself, without a copy and without taking ownership. A notification that
  // was just constructed already carries category "msg" and importance 3; its other numbers are 0
  // and its other texts empty.
  static void AddLocalNotification(Text channel, const ORBXLocalNotification* localNotification) {
    OrbxBridgeAdapter().Call({"addLocalNotificationAdapter", "AddLocalNotification",
                              "AddLocalNotification channel=%1 localNotificationJson=%2"},
                             channel, localNotification);
  }
  static void ClearLocalNotifications(Text channel) {
    OrbxBridgeAdapter().Call(
        {"clearLocalNotificationsAdapter", "ClearLocalNotifications", "ClearLocalNotifications channel=%1"},
        channel);
  }
  static void SetAccount(Text channel, Text account) {
    OrbxBridgeAdapter().Call({"setAccountAdapter", "SetAccount", "SetAccount channel=%1 account=%2"}, channel,
                             account);
  }
  static void DeleteAccount(Text channel, Text account) {
    OrbxBridgeAdapter().Call({"deleteAccountAdapter", "DeleteAccount", "DeleteAccount channel=%1 account=%2"},
                             channel, account);
  }

  static void OnPushBaseRet(Text json) {
    Deliver("OnPushBaseRet json= ", "No callback for PushBaseRetEvent !", PushBaseRetEvent, json);
  }
  static void OnPushRet(Text json) {
    Deliver("OnPushRet json= ", "No callback for PushNotificationEvent !", PushNotificationEvent, json);
  }
};

}  // namespace Nimbo::ORBX
