#pragma once

#include <optional>
#include <vector>

#include "net/gateway/request_context.h"

// The requests that wait for an answer, oldest first.
class PendingRequests {
 public:
  struct Request {
    int messageId, serverType;
    double timeLeft;  // seconds
    RequestContext context;
    int number = 0;  // the send counter that its answer brings back
    bool isAbandoned = false;
  };

  void Add(Request request) { list_.push_back(std::move(request)); }
  // Removes the one that went out with the number; an answer of another kind doesn't settle it.
  std::optional<Request> Take(int number, int messageId, int serverType);
  std::optional<Request> TakeOldest(int messageId, int serverType);
  void RemoveAll(int messageId, int serverType);
  std::vector<Request> TakeExpired(double seconds);  // lets the time go by; gives those that have none left
  double TimeLeft(int messageId, int serverType) const {  // of the newest match; -1 without one
    double left = -1;
    for (const Request& request : list_)
      if (request.messageId == messageId && request.serverType == serverType) left = request.timeLeft;
    return left;
  }
  // The link that they went out on is given up: all expire with the next step. Those to this server type, the
  // link's own, are forgotten.
  void Abandon(int ownServerType);
  const std::vector<Request>& All() const { return list_; }
  size_t Count() const { return list_.size(); }

 private:
  template <class Matches>
  std::optional<Request> TakeFirst(Matches matches);

  std::vector<Request> list_;
};
