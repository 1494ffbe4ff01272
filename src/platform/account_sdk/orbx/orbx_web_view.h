/*
 * Opens web pages through the SDK, sends them messages and passes on what they report. The opening
 * methods return nothing; a page's messages come in as JSON and go to the one event, so add a
 * handler before opening. No page is tracked here: CallJS and Close name none, and which page they
 * reach is up to the library.
 */
#pragma once

#include "platform/account_sdk/native/native_libraries.h"
#include "platform/account_sdk/orbx/delivery.h"
#include "platform/account_sdk/orbx/orbx_service_records.h"

namespace Nimbo::ORBX {

// Web pages over the client, and what they tell it.
class ORBXWebView {
 public:
  using Text = const QString&;
  using Orientation = ORBXWebViewOrientation;
  // Shared by all pages and all kinds of message; a handler sorts them by MsgType.
  inline static ResultEvent<ORBXWebViewRet> WebViewRetEvent;

  static void OpenUrl(Text url, Orientation screenType, bool isFullScreen, bool isUseURLEcode, Text extraJson,
                      bool isBrowser) {
    // A scoped enum does not turn into a number by itself, so the cast is needed; Landscape goes
    // over as 3.
    const int type = static_cast<int>(screenType);
    OrbxBridgeAdapter().Call(
        {"openUrlAdapter", "OpenUrl",
         "OpenUrl url=%1 screenType=%2 isFullScreen=%3 isUseURLEcode=%4 extraJson=%5 isBrowser=%6"},
        url, type, isFullScreen, isUseURLEcode, extraJson, isBrowser);
  }
  // The first six arguments are all texts, so the compiler will not notice two that are swapped.
  // Keep the order the same in the parameters and in the call.
  static void OpenEvraCenter(Text gameName, Text actChannelId, Text zoneId, Text platformId, Text partitionId,
                             Text roleId, Orientation screenType, Text extraJson) {
    OrbxBridgeAdapter().Call({"openEvraCenterAdapter", "OpenEvraCenter",
                              "OpenEvraCenter gameName=%1 actChannelId=%2 zoneId=%3 platformId=%4 roleId=%6 "
                              "screenType=%7 extraJson=%8"},
                             gameName, actChannelId, zoneId, platformId, partitionId, roleId,
                             static_cast<int>(screenType), extraJson);
  }
  static void OpenGameDataAuthCenter(Text url, Orientation screenType, bool isFullScreen, Text extraJson) {
    OrbxBridgeAdapter().Call({"openGameDataAuthCenterAdapter", "OpenGameDataAuthCenter",
                              "OpenGameDataAuthCenter url=%1 screenType=%2 isFullScreen=%3 extraJson=%4"},
                             url, static_cast<int>(screenType), isFullScreen, extraJson);
  }
  static void OpenDeleteAccountUrl(Text url, Orientation screenType, bool isFullScreen, Text extraJson) {
    OrbxBridgeAdapter().Call({"openDeleteAccountUrlAdapter", "OpenDeleteAccountUrl",
                              "OpenDeleteAccountUrl url=%1 screenType=%2 isFullScreen=%3 extraJson=%4"},
                             url, static_cast<int>(screenType), isFullScreen, extraJson);
  }
  // The one method here that answers directly; it opens nothing and raises no event.
  static QString GetEncodeUrl(Text url) {
    return OrbxBridgeAdapter().Ask(QString(), {"getEncodeUrlAdapter", "GetEncodeUrl", "GetEncodeUrl url=%1"},
                                   url);
  }
  // The JSON is passed on as it is, without a check that it parses.
  static void CallJS(Text jsonJsParam) {
    OrbxBridgeAdapter().Call({"callJSAdapter", "CallJS", "CallJS jsonJsParam=%1"}, jsonJsParam);
  }
  static void Close() { OrbxBridgeAdapter().Call({"closeAdapter", "Close", "Close"}); }

  static void OnWebViewRet(Text json) {
    Deliver("OnWebViewRet  json= ", "No callback for WebViewRetEvent !", WebViewRetEvent, json);
  }
};

}  // namespace Nimbo::ORBX
