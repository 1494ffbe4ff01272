#include "net/gateway/pending_requests.h"

#include <algorithm>

std::shared_ptr<void> PendingRequests::Take(int messageId, int serverType) {
  const auto found = std::find_if(list_.begin(), list_.end(), [&](const Request& request) {
    return request.messageId == messageId && request.serverType == serverType;
  });
  if (found == list_.end()) return nullptr;
  auto context = std::move(found->context);
  list_.erase(found);
  return context;
}

void PendingRequests::RemoveAll(int messageId, int serverType) {
  std::erase_if(list_, [&](const Request& request) {
    return request.messageId == messageId && request.serverType == serverType;
  });
}

std::vector<PendingRequests::Request> PendingRequests::TakeExpired(double seconds) {
  for (Request& request : list_) request.timeLeft -= seconds;
  const auto expired = std::stable_partition(list_.begin(), list_.end(),
                                             [](const Request& request) { return request.timeLeft >= 0; });
  std::vector<Request> taken(std::make_move_iterator(expired), std::make_move_iterator(list_.end()));
  list_.erase(expired, list_.end());
  return taken;
}

void PendingRequests::Abandon(int ownServerType) {
  std::erase_if(list_, [&](const Request& request) { return request.serverType == ownServerType; });
  for (Request& request : list_) {
    request.timeLeft = -1;
    request.isAbandoned = true;
  }
}
