#pragma once

#include <QTcpServer>

#include <unordered_map>

#include "net/codec/frame_socket.h"
#include "service/core/misbehaviour.h"

// A loopback server whose connections carry frames, each known by a handle.
class FrameServer : public QObject {
 public:
  bool Listen(int port);  // 0: any free one
  int Port() const { return port_; }
  void Misbehave(const Misbehaviour& how);

 protected:
  virtual void OnFrame(qint64 handle, const NetMessage& frame) = 0;
  virtual void OnClosed(qint64 handle) = 0;

  void Send(qint64 handle, const NetMessage& frame);
  void SendInTime(qint64 handle, const NetMessage& frame);  // as late as answers are told to be
  void Drop(qint64 handle);  // closes the connection, once what was sent is out
  const Misbehaviour& How() const { return how_; }

 private:
  void Accept();

  QTcpServer server_;
  int port_ = 0;
  Misbehaviour how_;
  std::unordered_map<qint64, FrameSocket*> links_;
  qint64 lastHandle_ = 0;
};
