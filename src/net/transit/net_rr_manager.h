#pragma once

#include <QPointer>

#include <memory>
#include <optional>
#include <set>
#include <vector>

#include "engine/singleton.h"
#include "net/gateway/channel_mgr.h"
#include "net/transit/transit_net_events.h"

namespace google::protobuf {
class MessageLite;
}

// Request and reply over the transit link. Who asks gets exactly one answer while he lives: the reply, or
// nothing when none came in time or the link broke. Only a log-out drops requests in silence. What is asked
// while there is no link goes out as soon as the player is signed in on it.
//
//   NetRRManager::Request<proto::UseItemResponse>(
//       MTID_CS_MOBILE_USE_ITEM, MTID_SC_MOBILE_USE_ITEM, request, this,
//       [this](const std::optional<proto::UseItemResponse>& reply) { … });
//
// Replies are told apart by their id only: the oldest request that waits for one gets it. So that none is
// taken for the answer to a later question, the link is made anew when one doesn't come in time. What was
// asked may have been done all the same: look how things stand before you ask again.
class NetRRManager : public QObject, public SingletonBase<NetRRManager> {
 public:
  template <class Reply>
  using Answer = std::function<void(const std::optional<Reply>& reply)>;

  template <class Reply>
  static void Request(int requestId, int responseId, const google::protobuf::MessageLite& request,
                      QObject* owner, Answer<Reply> answer, bool showRing = false) {
    Inst().Ask(requestId, responseId, request, owner, showRing, [answer](const QByteArray* body) {
      answer(body ? TransitNetEvents::upPack<Reply>(*body) : std::nullopt);
    });
  }

  // For the link's owner.
  void SetSignedIn(bool isSignedIn);
  void Forget();

 private:
  static constexpr double kLongestPatience = 24;  // seconds
  using BytesAnswer = std::function<void(const QByteArray* body)>;
  struct Open {
    int responseId;
    std::function<void()> send;  // none once it has gone out
    QPointer<QObject> owner;
    BytesAnswer answer;
  };

  void Ask(int requestId, int responseId, const google::protobuf::MessageLite& request, QObject* owner,
           bool showRing, BytesAnswer answer);
  void OnReply(int responseId, const QByteArray& body);
  void OnSilence(const std::shared_ptr<Open>& request);
  void End(const std::shared_ptr<Open>& request, const QByteArray* body);

  std::vector<std::shared_ptr<Open>> open_;  // the oldest first
  std::set<int> heard_;                      // the replies that it listens to
  bool isSignedIn_ = false;
  double patience_ = ChannelMgr::kTimeOut;  // grows with each silence, or a slow server would never be heard
};
