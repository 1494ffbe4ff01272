/*
 * Leads a FrameSocket through the states of ConnectStatus and holds back frames sent while it
 * connects. Each change of state passes through NetWorkChanged, which signals only the flips
 * between connected and not. Close and the loss of a live connection both finish in End, while a
 * failed attempt stops at NCError without a Closed signal.
 */
#include "net/transit/net_connection.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "protocol/transit/messages/legacyvespra.pb.h"

NetConnection::NetConnection(const QString& tag) : tag_(tag) {
  connect(&socket_, &FrameSocket::Connected, this, [this] {
    NetWorkChanged(ConnectStatus::NCConnected);
    // The queue is emptied before the first send, so a frame can't go out twice.
    for (const NetMessage& message : std::exchange(outgoing_, {})) socket_.Send(message);
  });
  connect(&socket_, &FrameSocket::Closed, this, [this](const QString& error) {
    if (isConnected()) {
      End(error, !error.isEmpty());
    } else {
      Log::Info(MT::FGW, u"%1 Connect error %2"_s.arg(tag_, error));
      NetWorkChanged(ConnectStatus::NCError);
    }
  });
}

void NetConnection::Connect(const QString& host, int port) {
  address_ = QHostAddress(host);
  port_ = port;
  if (address_.isNull()) {
    Log::Info(MT::FGW, u"%1: not an address: %2"_s.arg(tag_, host));
    NetWorkChanged(ConnectStatus::NCError);
    return;
  }
  ConnectStored();
}

void NetConnection::OnReceiveFGWMessage() {
  for (NetMessage frame; TakeFrame(&frame);) emit OnChannelReceiveMessage(frame);
}

void NetConnection::Clear() {
  socket_.Clear();
  outgoing_.clear();
}

void NetConnection::ReConnect() {
  Clear();
  if (!address_.isNull()) ConnectStored();
}

void NetConnection::ConnectStored() {
  NetWorkChanged(ConnectStatus::NCConnecting_TCP);
  socket_.Connect(address_, port_);
}

bool NetConnection::CanReConnect() const {
  const bool lost = status_ == ConnectStatus::NCClosed || status_ == ConnectStatus::NCError;
  return lost && !address_.isNull();
}

void NetConnection::End(const QString& reason, bool hasFailed) {
  // Makes a second end harmless: Closed is emitted once per connection, even if a listener calls
  // Close while this runs.
  if (status_ == ConnectStatus::NCClosing || status_ == ConnectStatus::NCClosed) return;
  NetWorkChanged(ConnectStatus::NCClosing);
  socket_.Close();
  outgoing_.clear();
  NetWorkChanged(ConnectStatus::NCClosed);
  // Comes last, when the state is NCClosed, so that a listener may reconnect right away.
  emit Closed(reason, hasFailed);
}

void NetConnection::SendNetMessage(const NetMessage& message) {
  if (isConnected()) {
    socket_.Send(message);
  } else if (status_ == ConnectStatus::NCConnecting_TCP) {
    outgoing_.push_back(message);
  }
}

void NetConnection::sendHeartBeat() {
  if (isConnected()) SendNetMessage(NetMessage(LegacyVespra::MTID_CS_KEEPALIVE_MSG));
}

void NetConnection::NetWorkChanged(ConnectStatus status) {
  // Compared before status_ changes. Connected to closing is a flip; closing to closed isn't.
  const bool flips = isConnected() != (status == ConnectStatus::NCConnected);
  status_ = status;
  if (flips) emit NetWorkStateChanged(status);
}
