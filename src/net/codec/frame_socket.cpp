/*
 * Turns the bytes of a TCP socket into a queue of frames and writes outgoing bytes to it. A fresh
 * and an accepted socket both pass through Take(), which wires the signals; arrivals then go
 * through the decoder into the queue. The decoder and the queue belong to this object, not to the
 * socket: Close() leaves them alone, and only Clear() empties them.
 */
#include "net/codec/frame_socket.h"

#include <QCoreApplication>

#include <QNetworkProxy>

FrameSocket::FrameSocket(QTcpSocket* accepted, QObject* parent) : QObject(parent) {
  Take(accepted);
}

void FrameSocket::Connect(const QHostAddress& address, int port) {
  Close();
  auto* socket = new QTcpSocket;
  socket->setProxy(QNetworkProxy::NoProxy);
  Take(socket);
  socket->connectToHost(address, static_cast<quint16>(port));
}

void FrameSocket::Take(QTcpSocket* socket) {
  socket_ = socket;
  socket->setParent(this);
  connect(socket, &QTcpSocket::connected, this, [this] {
    socket_->setSocketOption(QAbstractSocket::LowDelayOption, 1);  // a move must not wait for the next one
    emit Connected();
  });
  connect(socket, &QTcpSocket::readyRead, this, &FrameSocket::Read);
  connect(socket, &QTcpSocket::bytesWritten, this, [this](qint64 count) { sent_ += count; });
  connect(socket, &QTcpSocket::errorOccurred, this, [this](QAbstractSocket::SocketError error) {
    OnClosed(error == QAbstractSocket::RemoteHostClosedError ? QString() : socket_->errorString());
  });
  // An accepted socket is connected already, so the signal above won't come for it.
  if (IsOpen()) socket->setSocketOption(QAbstractSocket::LowDelayOption, 1);
}

void FrameSocket::SendBytes(const QByteArray& bytes) {
  if (IsOpen() && !bytes.isEmpty()) socket_->write(bytes);
}

void FrameSocket::Flush() {
  if (IsOpen()) socket_->flush();
}

void FrameSocket::Read() {
  const QByteArray bytes = socket_->readAll();
  received_ += bytes.size();
  decoder_.Write(bytes);
  const size_t before = incoming_.size();
  for (NetMessage message; decoder_.Read(&message);) incoming_.push_back(std::move(message));
  // One signal per arrival, however many frames it completed, so a listener has to call
  // TakeFrame() until it returns false.
  if (incoming_.size() > before) emit FramesArrived();
}

bool FrameSocket::TakeFrame(NetMessage* message) {
  if (incoming_.empty()) return false;
  *message = std::move(incoming_.front());
  incoming_.pop_front();
  return true;
}

void FrameSocket::Clear() {
  decoder_.Clear();
  incoming_.clear();
}

void FrameSocket::Close() {
  if (!socket_) return;
  auto* socket = std::exchange(socket_, nullptr);
  // Must come first: abort() can still emit signals, and the handlers in Take() use socket_, which
  // is null by now.
  socket->disconnect(this);
  socket->setParent(QCoreApplication::instance());  // deleted at the latest with it
  // What was written still goes out; a socket that never connected is dropped at once.
  if (socket->state() == QAbstractSocket::ConnectedState && socket->bytesToWrite() > 0) {
    connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
    socket->disconnectFromHost();
  } else {
    socket->abort();
    socket->deleteLater();
  }
}

void FrameSocket::OnClosed(const QString& error) {
  // Close() would throw away bytes not yet read, so the last frames are queued before the end is
  // reported.
  if (socket_->bytesAvailable() > 0) Read();
  Close();
  emit Closed(error);
}
