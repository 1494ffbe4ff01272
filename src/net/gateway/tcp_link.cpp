/*
 * Drives one socket through a state machine that moves on in Update(). The socket's signals only
 * leave a note in reported_; Update() turns it into a state, then checks the time limit, then
 * hands out the frames. Entering Connecting opens the socket, and entering Connected or
 * DisConnected calls the owner's listener.
 */
#include "net/gateway/tcp_link.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/log.h"

namespace {
constexpr double kConnectTime = 0.9;
}

TCPLink::TCPLink(const QString& tag) : tag_(tag) {
  connect(&socket_, &FrameSocket::Connected, this, [this] { reported_ = LinkStatus::Connected; });
  connect(&socket_, &FrameSocket::Closed, this, [this] { reported_ = LinkStatus::LinkIdel; });

  const auto note = [](const char* line) {
    return [line] { Log::Debug(MT::FGW, QString::fromLatin1(line)); };
  };
  // Holds the listener by reference, because the owner can set it only after this constructor has
  // run; a copy made here would stay empty.
  const auto tell = [](const char* line, const auto& listener) {
    return [line, &listener] {
      Log::Debug(MT::FGW, QString::fromLatin1(line));
      if (listener) listener();
    };
  };
  fsm_.Define(LinkStatus::LinkIdel, {.leave = note("Idel...")});
  fsm_.Define(LinkStatus::Connecting, {.enter = [this] { OpenSocket(); },
                                       .leave = note("LinkState Connecting..."),
                                       .expiry = kConnectTime,
                                       .next = LinkStatus::DisConnected});
  fsm_.Define(LinkStatus::Connected, {.enter = tell("OnEnter LinkState Connected...", OnConnected),
                                      .leave = note("OnLeave LinkState Connected...")});
  fsm_.Define(LinkStatus::DisConnected, {.enter = tell("OnEnter LinkState DisConnected...", OnDisconnected),
                                         .leave = note("OnLeave LinkState DisConnected...")});
  fsm_.Set(LinkStatus::LinkIdel);
}

double TCPLink::Now() const {
  return FrameLoop::Inst().Time();
}

void TCPLink::ConnectLink(const QString& host, int port) {
  host_ = host;
  port_ = port;
  Log::Debug(MT::FGW, u"TCPLink Connect host: %1 port: %2"_s.arg(host).arg(port));
  fsm_.Set(LinkStatus::Connecting);
}

void TCPLink::OpenSocket() {
  Log::Debug(MT::FGW, u"Connect(_host, _port)..."_s);
  // Drops the previous attempt's socket and its note, so that neither counts for the new attempt.
  Close();
  const QHostAddress address(host_);
  if (address.protocol() == QAbstractSocket::IPv4Protocol) {
    socket_.Connect(address, port_);
  } else {
    // Only noted, as this runs while Connecting is being entered. The next Update() goes to
    // LinkIdel, and OnDisconnected is not called.
    reported_ = LinkStatus::LinkIdel;
  }
}

void TCPLink::Update() {
  // The channel holds this link while it runs, but any callback may close it.
  if (const auto reported = std::exchange(reported_, {}); reported && *reported != fsm_.Current()) {
    // A connect that comes after its time is over must not revive a link that was given up.
    if (*reported != LinkStatus::Connected || fsm_.Current() == LinkStatus::Connecting) fsm_.Set(*reported);
  }
  // Comes after the note, so a connect reported in the very step in which the time runs out still
  // counts.
  fsm_.Process(Now());
  for (NetMessage message; socket_.TakeFrame(&message);)
    if (OnChannelReceiveMessage) OnChannelReceiveMessage(message);
}

void TCPLink::SendNetMessage(const NetMessage& message) {
  if (isConnected()) socket_.Send(message);
}

// Leaves the state as it is, which OpenSocket() needs because it calls this while Connecting.
void TCPLink::Close() {
  if (isConnected()) Log::Info(MT::FGW, tag_ + u": socket shutdown"_s);
  reported_.reset();
  socket_.Close();
  socket_.Clear();
}

void TCPLink::CloseTCPLink() {
  Close();
  // Noted after Close(), which clears the note. Until the next Update() TCP_Status() still gives
  // the old state.
  reported_ = LinkStatus::LinkIdel;
}
