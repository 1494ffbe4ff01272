/*
 * Keeps the requests in one vector in the order of sending, so the first match is the one that has
 * waited longest. An answer or a time-out moves a request out to the caller, who then owns it.
 * Abandon only marks what is left, and the next TakeExpired hands it over.
 */
#include "net/gateway/pending_requests.h"

#include <algorithm>

template <class Matches>
std::optional<PendingRequests::Request> PendingRequests::TakeFirst(Matches matches) {
  const auto found = std::ranges::find_if(list_, matches);
  if (found == list_.end()) return {};
  // Moved out before the erase, which shifts the later requests down over its place.
  Request request = std::move(*found);
  list_.erase(found);
  return request;
}

std::optional<PendingRequests::Request> PendingRequests::Take(int number, int messageId, int serverType) {
  return TakeFirst([&](const Request& request) {
    return request.number == number && request.messageId == messageId && request.serverType == serverType;
  });
}

std::optional<PendingRequests::Request> PendingRequests::TakeOldest(int messageId, int serverType) {
  return TakeFirst([&](const Request& request) {
    return request.messageId == messageId && request.serverType == serverType;
  });
}

void PendingRequests::RemoveAll(int messageId, int serverType) {
  std::erase_if(list_, [&](const Request& request) {
    return request.messageId == messageId && request.serverType == serverType;
  });
}

std::vector<PendingRequests::Request> PendingRequests::TakeExpired(double seconds) {
  for (Request& request : list_) request.timeLeft -= seconds;
  // Stable, so those that stay and those taken both keep their order. With exactly 0 left a
  // request still waits: 0.5 less 0.5 stays.
  const auto expired = std::stable_partition(list_.begin(), list_.end(),
                                             [](const Request& request) { return request.timeLeft >= 0; });
  std::vector<Request> taken(std::make_move_iterator(expired), std::make_move_iterator(list_.end()));
  list_.erase(expired, list_.end());
  return taken;
}

void PendingRequests::Abandon(int ownServerType) {
  std::erase_if(list_, [&](const Request& request) { return request.serverType == ownServerType; });
  for (Request& request : list_) {
    // Already below 0, so TakeExpired takes it even after a step of 0 seconds.
    request.timeLeft = -1;
    request.isAbandoned = true;
  }
}
