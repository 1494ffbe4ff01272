/*
 * Stands in for the network on both sides of the client. Requests are caught by the sendInstead
 * hook of ChannelMgr and kept in sending order; replies go straight into FgwNetEvents, past any
 * link, packet head or list of pending requests. So a request stays open until the test answers it
 * or calls TimeOut().
 */
#pragma once

#include <QString>

#include <algorithm>
#include <vector>

#include "net/codec/net_message.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/fgw_net_events.h"

// For tests: takes what the client sends in place of the gateway, and speaks for the servers behind it.
class FakeGateway {
 public:
  struct Sent {
    int messageId, serverType, serverId;
    double timeOut;
    QByteArray body;
    RequestContext context;
  };
  std::vector<Sent> sent;

  FakeGateway() {
    // The hook holds a bare this, so the object must stay where it was built for as long as the
    // hook is set; the destructor takes it out.
    ChannelMgr::Inst().sendInstead = [this](int messageId, const google::protobuf::MessageLite& body,
                                            int serverType, int serverId, double timeOut,
                                            RequestContext context) {
      sent.push_back(
          {messageId, serverType, serverId, timeOut, NetMessage::EncodeProto(body), std::move(context)});
    };
  }
  ~FakeGateway() {
    if (ChannelMgr::HasInst()) ChannelMgr::Inst().sendInstead = nullptr;
  }

  void Reply(int serverType, int messageId, const google::protobuf::MessageLite& message) {
    Deliver(serverType, messageId, 0, NetMessage::EncodeProto(message));
  }
  void Reply(int serverType, int messageId) { Deliver(serverType, messageId, 0, {}); }
  // To the last request of that kind, whose context comes back with it; or its time-out.
  void Answer(int serverType, int messageId, const google::protobuf::MessageLite& message, int result = 0) {
    // Looks from the newest request back, by message id alone; serverType only goes into the
    // reply. After requests 7, 9, 7 an answer to 7 gets the context of the third. Nothing is taken
    // out of sent, so a second answer finds the same request again.
    const auto asked =
        std::find_if(sent.rbegin(), sent.rend(), [&](auto& s) { return s.messageId == messageId; });
    FgwNetEvents::Inst().onReceiveFgwMessage({.result = result,
                                              .serverType = serverType,
                                              .messageId = messageId,
                                              .body = NetMessage::EncodeProto(message),
                                              .context = asked == sent.rend() ? nullptr : asked->context});
  }
  // The reply to a request that has timed out before.
  void ReplyLate(int serverType, int messageId, const google::protobuf::MessageLite& message) {
    // Sent without a context and marked isLate, as FGWChannel does for a request it has given up.
    // It reaches a handler only if WelcomeLate() has named its server type and id.
    Deliver(serverType, messageId, 0, NetMessage::EncodeProto(message), true);
  }
  // Brings no context along; to time out a request with its context, pass OverTime as the result
  // to Answer().
  void TimeOut(int serverType, int messageId) { Deliver(serverType, messageId, FgwNetEvents::OverTime, {}); }

  int Count(int messageId) const {
    return static_cast<int>(
        std::count_if(sent.begin(), sent.end(), [&](auto& s) { return s.messageId == messageId; }));
  }
  // The last request with the id; an empty message when there was none.
  template <class M>
  M Last(int messageId) const {
    // The newest match decides: if its body can't be decoded as M, the result is an empty M, and
    // older requests are not tried.
    for (auto s = sent.rbegin(); s != sent.rend(); ++s)
      if (s->messageId == messageId) return NetMessage::DecodeProto<M>(s->body).value_or(M());
    return {};
  }
  std::vector<int> Ids() const {
    std::vector<int> ids;
    for (const Sent& s : sent) ids.push_back(s.messageId);
    return ids;
  }

 private:
  static void Deliver(int serverType, int messageId, int result, const QByteArray& body,
                      bool isLate = false) {
    FgwNetEvents::Inst().onReceiveFgwMessage({.result = result,
                                              .serverType = serverType,
                                              .messageId = messageId,
                                              .body = body,
                                              .context = {},
                                              .isLate = isLate});
  }
};
