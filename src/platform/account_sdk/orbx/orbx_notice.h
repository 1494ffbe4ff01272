/*
 * Asks the SDK's service for announcements over the bridge and passes the JSON that it reports to
 * the listeners of one shared event.
 */
#pragma once

#include "platform/account_sdk/native/native_libraries.h"
#include "platform/account_sdk/orbx/delivery.h"
#include "platform/account_sdk/orbx/orbx_service_records.h"

namespace Nimbo::ORBX {

// Announcements kept by the SDK's own service.
class ORBXNotice {
 public:
  using Text = const QString&;
  // One event for the whole program. A handler removed during a delivery may still get that
  // result, because the delivery goes on with the list it began with.
  inline static ResultEvent<ORBXNoticeRet> NoticeRetEvent;

  static QString LoadNoticeData(Text noticeGroup, Text language, int region, Text partition, Text extraJson) {
    return OrbxBridgeAdapter().Ask(
        QString(),
        {"loadNoticeDataAdapter", "LoadNoticeData",
         "LoadNoticeData noticeGroup=%1 language=%2 region=%3 partition=%4 extraJson=%5"},
        noticeGroup, language, region, partition, extraJson);
  }
  static void OnNoticeRet(Text json) {
    Deliver("OnNoticeRet  json= ", "No callback for NoticeRetEvent !", NoticeRetEvent, json);
  }
};

}  // namespace Nimbo::ORBX
