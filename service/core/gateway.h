#pragma once

#include <map>

#include "service/core/frame_server.h"
#include "service/handlers.h"

// The gateway: signs players in, keeps their heartbeats, and hands every other request to its feature.
class Gateway : public FrameServer {
 public:
  explicit Gateway(Service& service) : service_(service) {}

  using Handler = std::function<void(const Call&)>;
  void SetHandler(int serverType, int messageId, Handler handler) {
    handlers_[{serverType, messageId}] = std::move(handler);
  }

  void Reply(const Call& call, int messageId, const QByteArray& body);
  void Push(qint64 uid, int serverType, int messageId, int serverId,
            const QByteArray& body);  // uid 0: to all
  void KickOut(qint64 uid, int opCode, const QString& reason);
  void CutOff(qint64 uid);
  bool IsOnline(qint64 uid) const;

 protected:
  void OnFrame(qint64 handle, const NetMessage& frame) override;
  void OnClosed(qint64 handle) override;

 private:
  void OnOwnMessage(const Call& call);
  void LogIn(const Call& call);
  void SendKickOut(qint64 handle, int opCode, const QString& reason);
  void SendPacket(qint64 handle, int serverType, int messageId, int serverId, const QByteArray& body,
                  const QByteArray& number = {});

  Service& service_;
  std::map<std::pair<int, int>, Handler> handlers_;
  std::map<qint64, qint64> signedIn_;      // connection -> player
  std::map<qint64, QByteArray> sessions_;  // of each player, the last
};
