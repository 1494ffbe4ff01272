#pragma once

#include <google/protobuf/message_lite.h>

#include <QObject>

#include <memory>
#include <vector>

#include "engine/singleton.h"
#include "net/gateway/fgw_net_events.h"

// What the player has done with a problem and its server only books: an answer, or a favourite mark. A report
// without a reply is sent again, with the next link or when its account signs in again, until the server has
// taken it. The servers take each as often as it comes; those about one problem go out one after the other,
// since the last of them counts.
class ProblemReports : public QObject, public SingletonBase<ProblemReports> {
 public:
  struct Report {
    int serverType = 0, messageId = 0;
    qint64 eid = 0;
    bool isYes = false;  // right, or liked
    std::shared_ptr<const google::protobuf::MessageLite> request;
    qint64 uid = 0;
    bool isOnItsWay = false;
  };

  void Init();

  template <class Request>
  void Give(int serverType, int messageId, const Request& request, bool isYes) {
    Add({serverType, messageId, request.eid(), isYes, std::make_shared<Request>(request)});
  }

  // Hears each reply of the servers that take reports, which brings its Report as the context: the report is
  // done with, or is sent again after a time-out. False for the latter: nobody else needs to hear of it.
  bool Settle(const FgwReply& reply);

 private:
  using ReportPtr = std::shared_ptr<Report>;

  void Add(Report report);
  void SendOpen();

  std::vector<ReportPtr> open_;
};
