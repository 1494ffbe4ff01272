/*
 * Wraps the SDK's small helpers: most calls go straight over the bridge, some with a direct
 * answer. Longer results arrive later as JSON and reach the game through two events, one for links
 * and one for free-flow data, so handlers should be added before the request. GetConfig is the
 * exception in form: it fetches a text through CallEntry, logs it itself and converts it to the
 * type of the caller's default.
 */
#pragma once

#include <QtDebug>

#include "engine/literals.h"
#include "platform/account_sdk/native/native_libraries.h"
#include "platform/account_sdk/orbx/delivery.h"
#include "platform/account_sdk/orbx/orbx_service_records.h"

namespace Nimbo::ORBX {

// Small services of the SDK: installed apps, the distribution channel, configuration values, links.
class ORBXTools {
 public:
  using Text = const QString&;
  inline static ResultEvent<ORBXToolsRet> ToolsRetEvent;
  inline static ResultEvent<ORBXToolsFreeFlowRet> ToolsFreeFlowRetEvent;

  // The text has a place for the channel only; extra is passed on but not shown in it.
  // GetFreeFlowInfo does the same.
  static bool IsAppInstalled(Text channel, Text extra) {
    return OrbxBridgeAdapter().Ask(
        false, {"isAppInstalledAdapter", "IsAppInstalled", "IsAppInstalled channel=%1"}, channel, extra);
  }
  static void OpenDeepLink(Text link) {
    OrbxBridgeAdapter().Call({"openDeepLinkAdapter", "OpenDeepLink", "OpenDeepLink link=%1"}, link);
  }
  // The bool is only the direct answer. A link has its place in ORBXToolsRet::Link, which
  // ToolsRetEvent delivers.
  static bool ConvertShortUrl(Text url, Text typeMark) {
    return OrbxBridgeAdapter().Ask(
        false, {"convertShortUrlAdapter", "ConvertShortUrl", "ConvertShortUrl url=%1 typeMark=%2"}, url,
        typeMark);
  }
  static bool GetFreeFlowInfo(Text key, Text extra) {
    return OrbxBridgeAdapter().Ask(
        false, {"getFreeFlowInfoAdapter", "getFreeFlowInfo", "getFreeFlowInfo key=%1"}, key, extra);
  }
  static void OpenIlvarWebView(Text jsonStr) {
    OrbxBridgeAdapter().Call({"openIlvarWebViewAdapter", "OpenIlvarWebView", "OpenIlvarWebView"}, jsonStr);
  }
  static void ReportIlvar(Text serialNumber) {
    OrbxBridgeAdapter().Call({"reportIlvarAdapter", "ReportIlvar", "ReportIlvar"}, serialNumber);
  }
  static void ShowRatingAlert() {
    OrbxBridgeAdapter().Call({"showRatingAlertAdapter", "ShowRatingAlert", "ShowRatingAlert"});
  }
  static QString GetConfigChannel() {
    // Kept in a local so that the answer itself can be logged before it is returned.
    const QString channel = OrbxBridgeAdapter().Ask(u""_s, {"getConfigChannelAdapter", "GetConfigChannel"});
    ORBXLog::Log(u"GetConfigChannel ="_s + channel);
    return channel;
  }
  static bool UpdateConfig(const Json& configsDic) {
    return OrbxBridgeAdapter().Ask(false, {"updateConfigAdapter", "UpdateConfig", "UpdateConfig config = %1"},
                                   QString::fromUtf8(configsDic.Write(true)));
  }
  static void SetLanguage(Text lang) {
    OrbxBridgeAdapter().Call({"setLanguageAdapter", "Set language", "Set language, lang = %1"}, lang);
  }
  static void SetRegion(Text country, Text province, Text city) {
    OrbxBridgeAdapter().Call(
        {"setRegionAdapter", "Set region", "Set region, country = %1, province = %2, city = %3"}, country,
        province, city);
  }

  // A value of the SDK's configuration: text, bool ("1" is on) or number. Throws SdkFailure when it is no T.
  template <class T>
  static T GetConfig(Text key, const T& defValue) {
    // T comes from defValue: 5 asks for an int, true for a bool. A bare string literal would make
    // T an array, which cannot be returned, so pass a QString.
    const QString text = OrbxBridgeAdapter().CallEntry<QString>("getConfigAdapter", key);
    qInfo().noquote() << "GetConfig key=" + key + " string val=" + text;
    // Has to come before the bool case: with a default of true, an empty text gives true, but the
    // comparison below would give false.
    if (text.isEmpty()) return defValue;
    if constexpr (std::is_same_v<T, bool>) {
      // Only the exact text "1" is on; "true" gives false and does not throw.
      return text == u"1";
    } else {
      // Not initialised for a number, so Convert must either set it or throw.
      T value;
      sdk::Convert(Json(text), &value);
      return value;
    }
  }

  static void OnToolsRet(Text json) {
    Deliver("OnToolsRet  json= ", "No callback for OnToolsRet !", ToolsRetEvent, json);
  }
  static void OnToolsFreeFlowRet(Text json) {
    Deliver("OnToolsFreeFlowRet  json= ", "No callback for OnToolsFreeFlowRet !", ToolsFreeFlowRetEvent,
            json);
  }
};

}  // namespace Nimbo::ORBX
