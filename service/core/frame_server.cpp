/*
 * Accepts loopback connections, gives each a new handle and hands its frames to the subclass.
 * Delayed sends and closings look the handle up in links_ again, so what comes too late for a
 * closed connection is dropped. Misbehave sets faults on purpose: refusal, restart, delay and
 * split frames.
 */
#include "service/core/frame_server.h"

#include <QTimer>

bool FrameServer::Listen(int port) {
  // Listen runs again after a restart; a second connection would call Accept twice.
  connect(&server_, &QTcpServer::newConnection, this, &FrameServer::Accept, Qt::UniqueConnection);
  if (!server_.listen(QHostAddress::LocalHost, static_cast<quint16>(port))) {
    qCritical("port %d: %s", port, qPrintable(server_.errorString()));
    return false;
  }
  port_ = server_.serverPort();
  return true;
}

void FrameServer::Misbehave(const Misbehaviour& how) {
  how_ = how;
  const bool restart = how_.restartSeconds > 0;
  if (how_.refuse || restart) server_.close();
  if (restart) {
    // Drop erases from links_, so the handles are copied first.
    std::vector<qint64> handles;
    for (const auto& [handle, link] : links_) handles.push_back(handle);
    for (const qint64 handle : handles) Drop(handle);
    QTimer::singleShot(static_cast<int>(how_.restartSeconds * 1000), this, [this] {
      // Judged when the time is up, as the settings may have changed meanwhile.
      if (!how_.refuse && !server_.isListening()) Listen(port_);
    });
  } else if (!how_.refuse && !server_.isListening() && port_) {
    Listen(port_);
  }
}

void FrameServer::Accept() {
  while (QTcpSocket* socket = server_.nextPendingConnection()) {
    const qint64 handle = ++lastHandle_;
    auto* link = new FrameSocket(socket, this);
    links_[handle] = link;
    connect(link, &FrameSocket::FramesArrived, this, [this, handle, link] {
      // OnFrame may drop this very connection, hence the look-up before each frame.
      for (NetMessage frame; links_.count(handle) && link->TakeFrame(&frame);) OnFrame(handle, frame);
    });
    connect(link, &FrameSocket::Closed, this, [this, handle] { Drop(handle); });
  }
}

void FrameServer::SendInTime(qint64 handle, const NetMessage& frame) {
  if (!how_.delayMs) return Send(handle, frame);
  QTimer::singleShot(how_.delayMs, Qt::PreciseTimer, this, [this, handle, frame] { Send(handle, frame); });
}

void FrameServer::Send(qint64 handle, const NetMessage& frame) {
  const auto found = links_.find(handle);
  if (found == links_.end()) return;
  FrameSocket* link = found->second;
  const QByteArray bytes = frame.toBytes();
  if (!how_.split) return link->SendBytes(bytes);
  // Flushed byte by byte, so the reader has to assemble frames from pieces.
  for (const char byte : bytes) {
    link->SendBytes(QByteArray(1, byte));
    link->Flush();
  }
}

void FrameServer::Drop(qint64 handle) {
  const auto found = links_.find(handle);
  if (found == links_.end()) return;
  FrameSocket* link = found->second;
  // Erased before closing, so a Closed signal finds nothing and OnClosed runs once.
  links_.erase(found);
  link->Close();
  link->deleteLater();
  OnClosed(handle);
}
