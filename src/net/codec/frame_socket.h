#pragma once

#include <QHostAddress>
#include <QTcpSocket>

#include <deque>
#include <functional>

#include "net/codec/net_message.h"

// A TCP connection that carries frames, on the event loop. What arrives waits in a queue until TakeFrame(),
// also when the peer has closed meanwhile. Every Connect() works on a new socket, and only the newest one is
// heard.
class FrameSocket : public QObject {
  Q_OBJECT

 public:
  explicit FrameSocket(QObject* parent = nullptr) : QObject(parent) {}
  FrameSocket(QTcpSocket* accepted, QObject* parent);
  ~FrameSocket() override { Close(); }

  void Connect(const QHostAddress& address, int port);
  bool IsOpen() const { return socket_ && socket_->state() == QAbstractSocket::ConnectedState; }
  void Send(const NetMessage& message) { SendBytes(message.toBytes()); }
  void SendBytes(const QByteArray& bytes);
  void Flush();  // hands over to the system now what would wait for the event loop
  bool TakeFrame(NetMessage* message);
  void Clear();  // forgets what was received
  void Close();  // drops the socket; nothing is reported

  qint64 BytesReceived() const { return received_; }
  qint64 BytesSent() const { return sent_; }

 signals:
  void Connected();
  void FramesArrived();
  void Closed(
      const QString& error);  // the connect failed, or the peer or an error ended the connection; once

 private:
  void Take(QTcpSocket* socket);
  void Read();
  void OnClosed(const QString& error);

  QTcpSocket* socket_ = nullptr;
  NetMessageDecoder decoder_;
  std::deque<NetMessage> incoming_;
  qint64 received_ = 0, sent_ = 0;
};
