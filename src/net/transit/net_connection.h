#pragma once

#include <deque>

#include "net/codec/frame_socket.h"

enum class ConnectStatus { NCConnecting_TCP = 0, NCConnected = 1, NCClosing = 2, NCClosed = 3, NCError = 4 };

// The transit link's connection. Frames sent while it connects go out once it is connected; in any other
// state they are dropped. It doesn't reconnect by itself.
class NetConnection : public QObject {
  Q_OBJECT

 public:
  explicit NetConnection(const QString& tag);

  void Connect(const QString& host, int port);  // host: a numeric address; anything else ends in NCError
  void ReConnect();                             // after a Clear()
  void Close(const QString& reason = {}) { End(reason, false); }
  void SendNetMessage(const NetMessage& message);
  void sendHeartBeat();
  bool TakeFrame(NetMessage* message) { return socket_.TakeFrame(message); }
  void OnReceiveFGWMessage();  // hands all that waits to OnChannelReceiveMessage
  void Clear();                // forgets all that waits in either direction

  qint64 BytesReceived() const { return socket_.BytesReceived(); }
  qint64 BytesSent() const { return socket_.BytesSent(); }
  ConnectStatus Status() const { return status_; }
  bool isConnected() const { return status_ == ConnectStatus::NCConnected; }
  bool CanReConnect() const;  // lost or failed, with an address to go back to
  const QString& Tag() const { return tag_; }

 signals:
  void OnChannelReceiveMessage(const NetMessage& message);
  void NetWorkStateChanged(ConnectStatus status);      // only when it becomes connected or stops being so
  void Closed(const QString& reason, bool hasFailed);  // without a reason: the peer closed it

 private:
  void End(const QString& reason, bool hasFailed);
  void ConnectStored();
  void NetWorkChanged(ConnectStatus status);

  QString tag_;
  QHostAddress address_;
  int port_ = 0;
  FrameSocket socket_;
  std::deque<NetMessage> outgoing_;  // until connected
  ConnectStatus status_ = ConnectStatus::NCConnecting_TCP;
};
