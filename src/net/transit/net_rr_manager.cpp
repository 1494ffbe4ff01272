/*
 * Pairs requests on the transit link with their replies by response id. Ask sends at once when
 * signed in; otherwise the request waits in open_ for SetSignedIn. Reply, silence and sign-out all
 * finish in End, which answers with the body or with null.
 */
#include "net/transit/net_rr_manager.h"

#include <algorithm>
#include <utility>

#include "engine/frame_loop.h"
#include "foundation/msgs.h"
#include "net/net_hooks.h"
#include "net/transit/network_manager.h"
#include "net/transit/transit_commands.h"

void NetRRManager::Ask(int requestId, int responseId, const google::protobuf::MessageLite& request,
                       QObject* owner, bool showRing, BytesAnswer answer) {
  if (showRing) NetHooks::Inst().showLoadRing(5);
  // One registration per response id, however often it is asked for.
  if (heard_.insert(responseId).second)
    Msgs::Inst().Register(MsgTypeName(responseId), this,
                          [this, responseId](const QByteArray& body) { OnReply(responseId, body); });

  // A copy, since sending may have to wait until long after the caller's request is gone.
  const std::shared_ptr<google::protobuf::MessageLite> message(request.New());
  message->CheckTypeAndMergeFrom(request);
  const auto send = [requestId, message] { TransitCommands::sendLogicalPackage(requestId, *message); };
  open_.push_back(std::make_shared<Open>(Open{responseId, send, owner, std::move(answer)}));
  FrameLoop::Inst().After(this, patience_, [this, asked = open_.back()] { OnSilence(asked); });
  // An empty send marks the request as sent.
  if (isSignedIn_) std::exchange(open_.back()->send, nullptr)();
}

void NetRRManager::SetSignedIn(bool isSignedIn) {
  isSignedIn_ = isSignedIn;
  // Walks a copy, because End removes from open_ and an answer may ask anew.
  for (const auto& request : std::vector(open_)) {
    if (isSignedIn && request->send) std::exchange(request->send, nullptr)();
    if (!isSignedIn && !request->send) End(request, nullptr);
  }
}

void NetRRManager::Forget() {
  open_.clear();
  isSignedIn_ = false;
  patience_ = ChannelMgr::kTimeOut;
}

void NetRRManager::OnReply(int responseId, const QByteArray& body) {
  const auto asked = std::ranges::find_if(open_, [&](const auto& request) {
    return request->responseId == responseId && !request->send;  // a link that broke may have left a reply
  });
  if (asked == open_.end()) return;
  patience_ = ChannelMgr::kTimeOut;
  // Holds its own pointer, as End erases the one in the list.
  End(std::shared_ptr(*asked), &body);
}

void NetRRManager::OnSilence(const std::shared_ptr<Open>& request) {
  if (std::ranges::find(open_, request) == open_.end()) return;
  // Doubles with each silence up to the limit; any matching reply resets it.
  patience_ = std::min(patience_ * 2, kLongestPatience);
  NetworkManager::Inst().RemakeTransitLink();  // which ends all that went out on it
  End(request, nullptr);
}

void NetRRManager::End(const std::shared_ptr<Open>& request, const QByteArray* body) {
  // Erasing first ensures a single answer.
  if (std::erase(open_, request) > 0 && request->owner) request->answer(body);
}
