#pragma once

#include <memory>
#include <optional>
#include <vector>

// The requests that wait for an answer, oldest first.
class PendingRequests {
 public:
  struct Request {
    int messageId, serverType;
    double timeLeft;  // seconds
    std::shared_ptr<void> context;
    int number = 0;  // the send counter that its answer brings back
    bool isAbandoned = false;
  };

  void Add(Request request) { list_.push_back(std::move(request)); }
  std::optional<Request> Take(int number);  // removes the one that went out with it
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
