#pragma once

#include <memory>
#include <vector>

// The requests that wait for an answer, oldest first.
class PendingRequests {
 public:
  struct Request {
    int messageId, serverType;
    double timeLeft;  // seconds
    std::shared_ptr<void> context;
    bool isAbandoned = false;
  };

  void Add(Request request) { list_.push_back(std::move(request)); }
  std::shared_ptr<void> Take(int messageId, int serverType);  // removes the oldest match; gives its context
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
  std::vector<Request> list_;
};
