#pragma once

#include <functional>

#include "engine/state_machine.h"
#include "net/codec/frame_socket.h"

enum class LinkStatus { LinkIdel = 0, Connecting = 1, Connected = 2, DisConnected = 3 };

// The connection below the gateway channel, made anew for every attempt. What the socket reports takes effect
// in Update(), so the channel hears of it, and of received frames, only inside its own fixed step. A link
// that breaks reports nothing: the channel finds out by its heartbeat. Only a connect that takes too long is
// reported.
class TCPLink : public QObject {
  Q_OBJECT

 public:
  explicit TCPLink(const QString& tag);

  std::function<void()> OnConnected, OnDisconnected;
  std::function<void(const NetMessage&)> OnChannelReceiveMessage;

  void ConnectLink(const QString& host, int port);  // host: a numeric IPv4 address, names are not looked up
  void Update();
  void SendNetMessage(const NetMessage& message);  // dropped while not connected
  void Close();
  void CloseSocket() { socket_.Close(); }  // the state stays, as when the peer closes
  void CloseTCPLink();                     // closes, and rests until the next ConnectLink()
  void DisConnectLink() { CloseTCPLink(); }

  LinkStatus TCP_Status() const { return fsm_.Current(); }
  bool isConnected() const { return TCP_Status() == LinkStatus::Connected && socket_.IsOpen(); }
  const QString& Tag() const { return tag_; }
  qint64 BytesReceived() const { return socket_.BytesReceived(); }
  qint64 BytesSent() const { return socket_.BytesSent(); }

 private:
  void OpenSocket();
  double Now() const;

  QString tag_, host_;
  int port_ = 0;
  FrameSocket socket_;
  StateMachine<LinkStatus> fsm_;
  std::optional<LinkStatus> reported_;  // by the socket, since the last Update()
};
