/*
 * Sends requests about places and embedded views over the bridge and hands the reported JSON to
 * typed events. The requests for places return nothing, so a caller adds its handler before it
 * asks. Views go by number: creating one returns the number that the later calls need to place,
 * fill, show or remove it. Neither class keeps a request or a number, so the caller has to.
 */
#pragma once

#include "platform/account_sdk/native/native_libraries.h"
#include "platform/account_sdk/orbx/delivery.h"
#include "platform/account_sdk/orbx/orbx_service_records.h"

namespace Nimbo::ORBX {

// Where the player is, and who is near.
class ORBXLBS {
 public:
  // Each of the four kinds of result has its own event, so a handler added to one is not called
  // for the others.
  inline static ResultEvent<ORBXLBSLocationRet> LBSLocationRetEvent;
  inline static ResultEvent<ORBXLBSRelationRet> LBSRelationRetEvent;
  inline static ResultEvent<ORBXLBSIPInfoRet> LBSIPInfoRetEvent;
  inline static ResultEvent<ORBXBaseRet> LBSRetEvent;

  static void GetLocation() {
    OrbxBridgeAdapter().Call({"getLocationAdapter", "getLocationAdapter", "GetLocation"});
  }
  static void ClearLocation() {
    OrbxBridgeAdapter().Call({"clearLocationAdapter", "ClearLocation", "ClearLocation "});
  }
  static void GetNearby() { OrbxBridgeAdapter().Call({"getNearbyAdapter", "GetNearby", "GetNearby "}); }
  static void GetIPInfo() {
    OrbxBridgeAdapter().Call({"getIPInfoAdapter", "GetIPInfo", "GetIPInfo jsonJsParam="});
  }

  // The event fixes the record type. Paired with another event, this JSON would be read by the
  // wrong keys.
  static void OnLBSLocationRet(const QString& json) {
    Deliver("OnLBSLocationRet  json= ", "No callback for OnLBSLocationRet !", LBSLocationRetEvent, json);
  }
  static void OnLBSBaseRet(const QString& json) {
    Deliver("OnLBSBaseRet  json= ", "No callback for OnLBSBaseRet !", LBSRetEvent, json);
  }
  static void OnLBSRelationRet(const QString& json) {
    Deliver("OnLBSRelationRet  json= ", "No callback for OnLBSRelationRet !", LBSRelationRetEvent, json);
  }
  static void OnLBSIPInfoRet(const QString& json) {
    Deliver("OnLBSIPInfoRet  json= ", "No callback for OnLBSIPInfoRet !", LBSIPInfoRetEvent, json);
  }
};

// Views that the library embeds in the window, by number.
class ORBXPxView {
 public:
  // All views share this event, so a handler has to compare ViewId to find out which one reported.
  inline static ResultEvent<ORBXPxViewRet> PxViewRetEvent;

  // The -1 differs from the 0 that ViewId holds in a result whose JSON has no "viewId".
  static int CreatePxView() { return OrbxBridgeAdapter().Ask(-1, {"createViewAdapter", "CreatePxView"}); }
  static void SetPosition(int viewId, int left, int top) {
    OrbxBridgeAdapter().Call({"setPositionAdapter", "SetPosition"}, viewId, left, top);
  }
  static void SetSize(int viewId, int width, int height) {
    OrbxBridgeAdapter().Call({"setSizeAdapter", "SetSize"}, viewId, width, height);
  }
  static void AddView(int viewId) { OrbxBridgeAdapter().Call({"addViewAdapter", "AddView"}, viewId); }
  static void LoadUrl(int viewId, const QString& url) {
    OrbxBridgeAdapter().Call({"loadUrlAdapter", "LoadUrl"}, viewId, url);
  }
  static void SetVisibility(int viewId, bool visible) {
    OrbxBridgeAdapter().Call({"setVisibilityAdapter", "SetVisibility"}, viewId, visible);
  }
  static bool IsVisible(int viewId) {
    return OrbxBridgeAdapter().Ask(false, {"isVisibleAdapter", "IsVisible"}, viewId);
  }
  static void RemoveView(int viewId) {
    OrbxBridgeAdapter().Call({"removeViewAdapter", "RemoveView"}, viewId);
  }

  static void OnPxViewRet(const QString& json) {
    Deliver("OnPxViewRet  json= ", "No callback for PxViewRetEvent !", PxViewRetEvent, json);
  }
};

}  // namespace Nimbo::ORBX
