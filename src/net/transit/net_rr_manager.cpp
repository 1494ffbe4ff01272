#include "net/transit/net_rr_manager.h"

#include <algorithm>
#include <utility>

#include "engine/frame_loop.h"
#include "foundation/msgs.h"
#include "net/gateway/channel_mgr.h"
#include "net/net_hooks.h"
#include "net/transit/transit_commands.h"

void NetRRManager::Ask(int requestId, int responseId, const google::protobuf::MessageLite& request,
                       QObject* owner, bool showRing, BytesAnswer answer) {
  if (showRing) NetHooks::Inst().showLoadRing(5);
  if (heard_.insert(responseId).second)
    Msgs::Inst().Register(MsgTypeName(responseId), this,
                          [this, responseId](const QByteArray& body) { OnReply(responseId, body); });

  const std::shared_ptr<google::protobuf::MessageLite> message(request.New());
  message->CheckTypeAndMergeFrom(request);
  const auto send = [requestId, message] { TransitCommands::sendLogicalPackage(requestId, *message); };
  open_.push_back(std::make_shared<Open>(Open{responseId, send, owner, std::move(answer)}));
  FrameLoop::Inst().After(this, ChannelMgr::kTimeOut, [this, asked = open_.back()] { End(asked, nullptr); });
  if (isSignedIn_) std::exchange(open_.back()->send, nullptr)();
}

void NetRRManager::SetSignedIn(bool isSignedIn) {
  isSignedIn_ = isSignedIn;
  for (const auto& request : std::vector(open_)) {
    if (isSignedIn && request->send) std::exchange(request->send, nullptr)();
    if (!isSignedIn && !request->send) End(request, nullptr);
  }
}

void NetRRManager::Forget() {
  open_.clear();
  isSignedIn_ = false;
}

void NetRRManager::OnReply(int responseId, const QByteArray& body) {
  const auto asked = std::ranges::find(open_, responseId, &Open::responseId);
  if (asked != open_.end()) End(std::shared_ptr(*asked), &body);
}

void NetRRManager::End(const std::shared_ptr<Open>& request, const QByteArray* body) {
  if (std::erase(open_, request) > 0 && request->owner) request->answer(body);
}
