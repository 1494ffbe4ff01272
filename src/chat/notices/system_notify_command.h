#pragma once

#include <QtGlobal>

#include <memory>
#include <vector>

namespace google::protobuf {
class MessageLite;
}

// The requests to the system-notice server. SystemNoticesData changes when one is confirmed.
class SystemNotifyCommand {
 public:
  using Ids = std::vector<qint64>;

  static void GetSystemNoticeFlatListRequest();
  static void ReportReadSystemNoticeRequest(const Ids& ids);
  static void DelSystemNotice(const Ids& ids);

 private:
  // A confirmation names no notices: `ids` come back with it.
  static void SendMsgToGameSvr(int msgID, const google::protobuf::MessageLite& request, const Ids& ids = {});
};
