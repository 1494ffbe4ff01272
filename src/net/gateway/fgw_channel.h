#pragma once

#include <google/protobuf/message_lite.h>

#include <functional>
#include <memory>
#include <optional>

#include "engine/state_machine.h"
#include "net/codec/fgw_packet.h"
#include "net/gateway/channel_types.h"
#include "net/gateway/fgw_net_events.h"
#include "net/gateway/pending_requests.h"
#include "net/gateway/round_trips.h"
#include "net/gateway/tcp_link.h"
#include "net/messages/fgw.pb.h"

// The client's session with the gateway: a link, a login with the session token, a heartbeat every 6 seconds,
// and an answer for every request, made here when none comes in time. It runs inside Update() and may be
// restarted, disabled or let go by any callback; who calls Update() keeps it alive meanwhile.
class FGWChannel {
 public:
  FGWChannel();

  std::function<void(ChannelType, ChannelStatus)> OnChannelStatusChanged;  // Connected and Disconnected only

  void InitChannel(const QString& host, int port, const QString& tag);  // a new attempt, from any state
  void Update(double seconds);
  void SendMsg(int messageId, const google::protobuf::MessageLite* body, int serverType,
               std::optional<int> serverId, double timeOut, RequestContext context = nullptr);
  void UpdateSessionRequest();     // after the session token was renewed
  void ClearChannelSendPackage();  // answers all open requests with the next step, as timed out
  void Forget(int messageId, int serverType) { pending_.RemoveAll(messageId, serverType); }
  void QuickRecovery();  // back from suspension: is the connection still there?
  void DisableConnectChannel();
  void DisConnectChannel() { GoToStatus(ChannelStatus::Disconnected); }
  void CloseLinkConnection();
  void Reset();

  ChannelStatus Status() const { return fsm_.Current(); }
  bool IsConnected() const { return Status() == ChannelStatus::Connected && link_ && link_->isConnected(); }
  LinkStatus GetLinkCurState() const { return link_ ? link_->TCP_Status() : LinkStatus::LinkIdel; }
  ChannelStatus channelState() const {  // of the link alone, signed in or not
    return GetLinkCurState() == LinkStatus::Connected ? ChannelStatus::Connected
                                                      : ChannelStatus::Disconnected;
  }
  double GetSendMsgListLeftTimeByMsgID(int serverType, int messageId) const {
    return pending_.TimeLeft(messageId, serverType);
  }
  const PendingRequests& Pending() const { return pending_; }
  const RoundTrips& Trips() const { return trips_; }

 private:
  using Body = const QByteArray&;

  void DefineStates();
  void GoToStatus(ChannelStatus status);
  void ConnectLink();
  void Dispatch(const NetMessage& frame);
  void AnswerExpired(double seconds);
  void onSortingFgwMessage(const FgwReply& reply);

  // The gateway's own messages
  void LoginChannel();
  void LoginRequest();
  void HeartBeatRequest(double timeOut);
  void Process(int result, int messageId, Body body);
  void OnLoginReply(int result, Body body);
  void OnLoginSuccess(const FGW::LoginResponse& response);
  void OnHeartBeatReply(int result, Body body);
  void OnHeartBeatLost(int result);
  void OnKickOutNotify(Body body);
  void OnOperatorKickOut(Body body);
  bool IsThisConnection(const FGW::KickOutNotify& notice) const;
  void LogOut(const QString& text);

  StateMachine<ChannelStatus> fsm_;
  std::shared_ptr<TCPLink> link_;
  QString host_;
  int port_ = 0;
  int sendCount_ = 0;  // goes out with every header, and comes back with its answer
  PendingRequests pending_;
  std::set<int> givenUp_;  // by that counter
  RoundTrips trips_;
  double sinceHeartBeat_ = 0;
  std::optional<FGW::LoginResponse> loginRsp_;  // the accepted one of this connection
  qint64 loginId_ = 0, loginCount_ = 0;
};
