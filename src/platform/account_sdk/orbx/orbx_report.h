/*
 * Hands analytics events, the push token and the device facts that the game chooses to tell over
 * to the SDK. Nothing here has a result event: the two methods that answer do so by their return
 * value, and the rest give no sign of success. Neither class keeps state, so the order of calls,
 * such as Init before the first event, is up to the caller.
 */
#pragma once

#include "engine/literals.h"
#include "platform/account_sdk/native/native_libraries.h"

namespace Nimbo::ORBX {

// Analytics events and the push token.
class ORBXReport {
 public:
  using Text = const QString&;
  static bool Init(Text channel) {
    return OrbxBridgeAdapter().Ask(false, {"reportInitAdapter", "Init", "Init channel=%1"}, channel);
  }
  static void ReportEvent(Text eventName, const Json& paramsDic, Text spChannels, bool isRealTime) {
    // An event without parameters is sent as an empty JSON map, not as a JSON null.
    const Json params = paramsDic.IsNull() ? Json::MakeMap() : paramsDic;
    OrbxBridgeAdapter().Call({"reportEventAdapter", "ReportEvent",
                              "ReportEvent eventName=%1 paramsJson=%2 spChannels=%3 isRealTime=%4"},
                             eventName, QString::fromUtf8(params.Write(true)), spChannels, isRealTime);
  }
  // The token is wrapped in native::Secret, unlike the other arguments here, so the bridge can
  // tell it from ordinary text by its type. Keep the wrapper.
  static void SetPushToken(Text pushToken) {
    OrbxBridgeAdapter().Call({"reportSetPushTokenAdapter", "SetPushToken", "SetPushToken pushToken=%1"},
                             native::Secret{pushToken});
  }
  static QString GetInstanceID(Text channel) {
    return OrbxBridgeAdapter().Ask(
        u""_s, {"getInstanceIDAdapter", "GetInstanceID", "GetInstanceID channel = %1"}, channel);
  }
  static void EnablePluginReport(Text channels, bool enable) {
    OrbxBridgeAdapter().Call({"enablePluginReportAdapter", "EnablePluginReport",
                              "Enable channel report with channels: %1 enable: %2"},
                             channels, enable);
  }
};

// What the library may know of the device: it is told, and reads nothing itself.
class ORBXSensitive {
 public:
  using Text = const QString&;
  static void SetCouldCollectSensitiveInfo(bool couldCollect) {
    OrbxBridgeAdapter().Call({"setCouldCollectSensitiveInfoAdapter", "SetCouldCollectSensitiveInfo",
                              "Set could collect sensitive info = %1"},
                             couldCollect);
  }
  static void SetSensitiveInfo(Text jsonInfo) {
    OrbxBridgeAdapter().Call({"setSensitiveInfoAdapter", "SetSensitiveInfo", "Set sensitive info = %1"},
                             jsonInfo);
  }
  // Takes JSON for single switches, where SetCouldCollectSensitiveInfo takes one bool. The text is
  // passed on unparsed, so a mistake in it is not noticed here.
  static void SetCollectSensitiveInfo(Text jsonInfo) {
    OrbxBridgeAdapter().Call({"setCollectSensitiveInfoAdapter", "SetCollectSensitiveInfo",
                              "Set could collect sensitive info single switch = %1"},
                             jsonInfo);
  }
};

}  // namespace Nimbo::ORBX
