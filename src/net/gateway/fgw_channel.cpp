/*
 * Runs the connection as a state machine and matches answers to requests. InitChannel() has to
 * come first; from then on Update() drives the link, the heartbeat, the time-outs and the states,
 * in that order. SendMsg() numbers and registers each request before it goes to the link, and
 * Dispatch() uses that number to find the request of an answer. Answers and time-outs meet in
 * onSortingFgwMessage(), which keeps the gateway's own messages here and hands the rest to
 * FgwNetEvents.
 */
#include "net/gateway/fgw_channel.h"

#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/gaps.h"
#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "net/gateway/fgw_net_events.h"
#include "net/messages/constcfg.pb.h"
#include "platform/profile.h"
#include "protocol/transit/messages/legacyvespra.pb.h"

namespace {

constexpr double kHeartBeatEvery = 6;

// Indexed by the value of the status, so the names must keep the order of ChannelStatus, and a new
// status needs its name at the same place.
const char* Name(ChannelStatus status) {
  static const char* const names[] = {"Idel",      "ConnectingLink", "ConnectingChannel",
                                      "Connected", "Disconnected",   "IsDisable"};
  return names[static_cast<int>(status)];
}

}  // namespace

FGWChannel::FGWChannel() {
  DefineStates();
  fsm_.Set(ChannelStatus::Idel);
}

void FGWChannel::DefineStates() {
  // The callback is looked up when the state is entered, so it may be set long after construction.
  // It is called through a copy, which stays alive if the callback replaces OnChannelStatusChanged
  // while it runs.
  const auto report = [this](ChannelStatus status) {
    return [this, status] {
      if (const auto notify = OnChannelStatusChanged) notify(ChannelType::FGW, status);
    };
  };
  const auto define = [this](ChannelStatus status, const QString& name,
                             StateMachine<ChannelStatus>::Rules rules) {
    // The state's own enter is copied into the new lambda before the assignment overwrites it. It
    // is called unchecked, so a state defined through this helper must bring one; Idel has none
    // and is defined directly.
    rules.enter = [name, enter = rules.enter] {
      Log::Debug(MT::FGW, u"OnEnter %1..."_s.arg(name));
      enter();
    };
    rules.leave = [name] { Log::Debug(MT::FGW, u"OnLeave %1..."_s.arg(name)); };
    fsm_.Define(status, std::move(rules));
  };
  fsm_.Define(ChannelStatus::Idel, {.leave = [] { Log::Debug(MT::FGW, u"Idel..."_s); }});
  // The channel sets link callbacks for a loss and for messages only, so it learns of a finished
  // connect by asking.
  const auto logInWhenLinked = [this] {
    if (link_->isConnected()) GoToStatus(ChannelStatus::ConnectingChannel);
  };
  // The expiry bounds the attempt: without it, a host that never answers would keep the channel in
  // this state.
  define(ChannelStatus::ConnectingLink, u"ConnectingLink"_s,
         {.enter = [this] { ConnectLink(); },
          .stay = logInWhenLinked,
          .expiry = 1,
          .next = ChannelStatus::Disconnected});
  // A login without an answer is ended by its own time-out, in OnLoginReply(). The expiry is for
  // attempts that nothing else ends: a session token that can't be read, a reply that can't be
  // decoded, a refusal, or a reply with a stale id.
  define(ChannelStatus::ConnectingChannel, u"ConnectingChannel"_s,
         {.enter = [this] { LoginChannel(); }, .expiry = 5, .next = ChannelStatus::Disconnected});
  define(ChannelStatus::Connected, u"Connected"_s, {.enter = report(ChannelStatus::Connected)});
  define(ChannelStatus::Disconnected, u"DisConnected"_s, {.enter = report(ChannelStatus::Disconnected)});
  // Reset() drops the link, and without one both Update() and SendMsg() return at once. That is
  // what keeps the channel silent until InitChannel() makes a new link.
  define(ChannelStatus::IsDisable, u"IsDisable"_s, {.enter = [this] { Reset(); }});
}

void FGWChannel::GoToStatus(ChannelStatus status) {
  Log::Info(MT::FGW, u"FGWChannel GoToState: %1   FGWChannel HashCode :%2"_s.arg(QLatin1String(Name(status)))
                         .arg(qHash(this)));
  fsm_.Set(status);
}

void FGWChannel::InitChannel(const QString& host, int port, const QString& tag) {
  host_ = host;
  port_ = port;
  // Closed explicitly, because letting go of link_ may not end the old link: Update() holds a
  // second reference while it runs.
  if (link_) link_->Close();
  link_ =
      std::make_shared<TCPLink>(u"%1 TCPLink %2%3 %4"_s.arg(tag, host).arg(port).arg(Clock::Inst().NowMs()));
  link_->OnDisconnected = [this] { GoToStatus(ChannelStatus::Disconnected); };
  link_->OnChannelReceiveMessage = [this](const NetMessage& frame) { Dispatch(frame); };
  Log::Info(MT::FGW, u"Channel RegisteCallBack "_s + link_->Tag());
  Log::Info(MT::FGW, u"Channel SetConnectTargetInfo "_s + link_->Tag());
  // The step through Idel makes the next line a real change of state even if the channel was in
  // ConnectingLink already. Host, port and link must be set by now, since entering ConnectingLink
  // runs ConnectLink().
  GoToStatus(ChannelStatus::Idel);
  GoToStatus(ChannelStatus::ConnectingLink);
}

void FGWChannel::ConnectLink() {
  ClearChannelSendPackage();
  givenUp_.clear();  // their answers went with the old link
  if (host_.isEmpty() && port_ == 0) {
    Log::Error(MT::FGW, u"ConnectTCP error , _host is null, use SetBaseInfo method"_s);
    return;
  }
  Log::Info(MT::FGW, u"ConnectTCP _host:%1 _port: %2"_s.arg(host_).arg(port_));
  link_->ConnectLink(host_, port_);
}

void FGWChannel::Reset() {
  host_.clear();
  port_ = 0;
  // link_ is null before Close() runs, so anything called back from there already finds the
  // channel without a link.
  if (const auto link = std::exchange(link_, nullptr)) link->Close();
}

void FGWChannel::CloseLinkConnection() {
  Log::Info(MT::FGW, u"FGWChannel DisconnectLink"_s);
  if (link_) link_->CloseTCPLink();
}

void FGWChannel::DisableConnectChannel() {
  GoToStatus(ChannelStatus::IsDisable);
}

void FGWChannel::ClearChannelSendPackage() {
  pending_.Abandon(ConstCfg::SVR_TYPE_FGW);
  trips_.Clear();
}

void FGWChannel::QuickRecovery() {
  // Has to come before the heartbeat below, which would otherwise be abandoned together with the
  // old requests.
  ClearChannelSendPackage();
  if (Status() != ChannelStatus::Connected)
    return Log::Info(MT::FGW, u"FGWChannel  CurrentState is not connected, QuickRecovery"_s);
  Log::Info(MT::FGW, u"FGWChannel CurrentState is connected,  QuickRecovery QickHeartBeatRequest "_s);
  // One second instead of the configured limit: if the connection died during the suspension, the
  // time-out soon reaches OnHeartBeatLost(), which goes to Disconnected.
  HeartBeatRequest(1);
}

void FGWChannel::Update(double seconds) {
  if (!link_) return;
  const auto link = link_;  // a callback may replace it while it runs
  link->Update();
  sinceHeartBeat_ += seconds;
  // The time runs on in every state, but only Connected sends. The limit must be exceeded: with
  // steps of 2 seconds nothing goes out at 6, the heartbeat goes out at 8, and the surplus is not
  // carried over.
  if (sinceHeartBeat_ > kHeartBeatEvery) {
    sinceHeartBeat_ = 0;
    if (Status() == ChannelStatus::Connected)
      HeartBeatRequest(GameConfigMgr::Inst().FgwChannelHeartBeatOutOfTime);
  }
  // Comes after the link's update, so that an answer delivered in this step is matched before its
  // request can expire.
  AnswerExpired(seconds);
  // Asked again, because a callback above may have reset the channel; its states must then stay as
  // they are.
  if (link_) fsm_.Process(FrameLoop::Inst().Time());
}

void FGWChannel::SendMsg(int messageId, const google::protobuf::MessageLite* body, int serverType,
                         std::optional<int> serverId, double timeOut, RequestContext context) {
  if (!link_) return;
  Log::Info(MT::FGW, u"SendNewFgwMessage: msgID: %1, serverType:  %2  serverID: %3  "_s.arg(messageId)
                         .arg(serverType)
                         .arg(serverId ? QString::number(*serverId) : QString()));
  FgwPacket packet;
  packet.head.set_message_id(static_cast<quint32>(messageId));
  packet.head.set_uid(Session::Inst().uid);
  packet.head.set_account_type(static_cast<quint32>(Session::Inst().info.AccountType));
  packet.head.set_client_type(static_cast<quint32>(AppRoot::ClientTypeNumber()));
  packet.head.set_server_type(static_cast<quint32>(serverType));
  // Message id and server type can't tell two open requests of the same kind apart, so each gets a
  // number. The count runs on over a new InitChannel(), so a number from an old link is not given
  // out again.
  const int number = sendCount_++;
  packet.head.add_transport(std::to_string(number));
  if (serverId) packet.head.set_server_id(static_cast<quint32>(*serverId));
  if (body) packet.body = NetMessage::EncodeProto(*body);

  const QByteArray payload = packet.Pack();
  if (payload.isEmpty()) return;
  // Registered whether the link is up or not: who asks always gets an answer.
  pending_.Add({messageId, serverType, timeOut, std::move(context), number});
  // Every request travels in this one link message type; its own message id is in the packet's
  // head. Dispatch() expects the same wrapping on the way back.
  link_->SendNetMessage(NetMessage(LegacyVespra::MTID_CS_GATEWAYSERVER_PACKET, payload));
}

void FGWChannel::Dispatch(const NetMessage& frame) {
  if (frame.msgTypeID() != LegacyVespra::MTID_SC_GATEWAYSERVER_PACKET) {
    Log::Error(MT::FGW,
               u"error FgwNetEvents Dispatch From Fgw Server: %1, %1 case unhandle"_s.arg(frame.msgTypeID()));
    return;
  }
  const auto packet = FgwPacket::Unpack(frame.rawProto());
  // The request of a packet that can't be read stays registered and ends with OverTime.
  if (!packet) return;
  const Common::FGWHead& head = packet->head;
  const int serverType = static_cast<int>(head.server_type());
  // These answer under the next id: 12301 with 12302.
  const bool hasNextId = serverType == ConstCfg::SVR_TYPE_KAIRO || serverType == ConstCfg::SVR_TYPE_LD_SVR;
  // hasNextId counts as 1 or 0, so for these two servers the reply 12302 looks for the request
  // 12301. The service still sees the id as it came: 12302 with an answer, but 12301 with a
  // time-out, which AnswerExpired() takes from the request.
  const int askedId = static_cast<int>(head.message_id()) - hasNextId;
  std::optional<PendingRequests::Request> asked;
  bool isLate = false;
  if (head.transport_size() > 0) {
    const int number = QByteArray::fromStdString(head.transport(0)).toInt();
    asked = pending_.Take(number, askedId, serverType);  // none for the further parts of a long answer
    // The number stays in the set after the first late reply, since a long answer may have further
    // parts that must be marked as well. Only ConnectLink() empties it.
    isLate = givenUp_.contains(number);
  } else if (head.has_message_id() && head.has_server_type()) {
    // Without a number only the kind is known, so the oldest open request of that kind gets the
    // answer. Such a reply can't be recognised as late.
    asked = pending_.TakeOldest(askedId, serverType);
  }
  // Passed on even if no request was found: notices and the further parts of an answer arrive with
  // a null context.
  onSortingFgwMessage({.serverType = serverType,
                       .messageId = static_cast<int>(head.message_id()),
                       .serverId = static_cast<int>(head.server_id()),
                       .body = packet->body,
                       .context = asked ? std::move(asked->context) : nullptr,
                       .isLate = isLate});
}

void FGWChannel::AnswerExpired(double seconds) {
  for (auto& request : pending_.TakeExpired(seconds)) {
    givenUp_.insert(request.number);
    // An abandoned request was given up by the channel itself and says nothing about the server,
    // so it isn't reported as unanswered.
    if (!request.isAbandoned) gaps::NoAnswer(u"%1:%2"_s.arg(request.serverType).arg(request.messageId));
    Log::Info(MT::FGW, u"UpdatePackageListTimer OverTime message_id: %1 serverType: %2 serverID: "_s
                           .arg(request.messageId)
                           .arg(request.serverType));
    onSortingFgwMessage({.result = FgwNetEvents::OverTime,
                         .serverType = request.serverType,
                         .messageId = request.messageId,
                         .context = std::move(request.context)});
  }
}

void FGWChannel::onSortingFgwMessage(const FgwReply& reply) {
  if (reply.result != 0) {
    Log::Info(MT::FGW, u"onSortingFgwMessage result: %1 gamesvrType: %2 msgid: %3"_s.arg(reply.result)
                           .arg(reply.serverType)
                           .arg(reply.messageId));
  }
  // Time-outs take this way too; that is how a lost login or heartbeat gets to its handler. The
  // try below doesn't cover the gateway's own messages.
  if (reply.serverType == ConstCfg::SVR_TYPE_FGW) {
    Process(reply.result, reply.messageId, reply.body);
    return;
  }
  try {  // one feature's failure must not cost the others their messages
    FgwNetEvents::Inst().onReceiveFgwMessage(reply);
  } catch (const std::exception& error) {
    Log::Error(MT::FGW, u"onSortingFgwMessage SvrType exception: "_s + QString::fromUtf8(error.what()));
  }
}
