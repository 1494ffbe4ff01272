/*
 * Receives gateway packets from clients, answers the gateway's own messages (login, session
 * update, heartbeat) and passes others to the handler registered for their server type and message
 * id. A packet becomes a Call, which a handler gives back to Reply so that the answer finds its
 * connection and request. signedIn_ is the shared state: LogIn fills it, OnClosed erases from it,
 * and IsOnline, Push, KickOut and CutOff search it. SignedOff is emitted when a player's last
 * connection has gone, so signedIn_ must be updated before IsOnline is asked.
 */
#include "service/core/gateway.h"

#include <QDateTime>
#include <QTimer>

#include "net/codec/fgw_packet.h"
#include "net/messages/fgw.pb.h"
#include "protocol/transit/messages/legacyvespra.pb.h"

namespace {

constexpr int kServerId = 1;
constexpr int kSignedInElsewhere = 51001, kUnknownSession = 51002;

}  // namespace

void Gateway::OnFrame(qint64 handle, const NetMessage& frame) {
  if (frame.msgTypeID() != LegacyVespra::MTID_CS_GATEWAYSERVER_PACKET) return;
  const auto packet = FgwPacket::Unpack(frame.rawProto());
  if (!packet) return;
  const Common::FGWHead& head = packet->head;
  const auto player = signedIn_.find(handle);
  // The first transport entry is the number that Reply sends back with the answer; it is empty
  // when none came. uid is 0 until this connection has logged in.
  const Call call{static_cast<int>(head.server_type()),
                  static_cast<int>(head.message_id()),
                  static_cast<int>(head.server_id()),
                  player == signedIn_.end() ? 0 : player->second,
                  static_cast<int>(head.client_type()),
                  static_cast<int>(head.account_type()),
                  handle,
                  packet->body,
                  head.transport_size() ? QByteArray::fromStdString(head.transport(0)) : QByteArray()};
  // Dropping comes first, so logins and heartbeats can go unanswered too. The gateway's own
  // messages come before the uid check, because a first login arrives with uid 0.
  if (How().Drops(call.serverType, call.messageId)) return;
  if (call.serverType == ConstCfg::SVR_TYPE_FGW) return OnOwnMessage(call);
  if (!call.uid) return;  // features serve players who are signed in, nobody else

  const auto handler = handlers_.find({call.serverType, call.messageId});
  if (handler == handlers_.end()) {
    qInfo("%lld: nobody answers %d:%d", call.uid, call.serverType, call.messageId);
    return;
  }
  qInfo("%lld: %d:%d", call.uid, call.serverType, call.messageId);
  handler->second(call);
}

void Gateway::OnOwnMessage(const Call& call) {
  switch (call.messageId) {
    case FGW::MID_LOGIN_REQUEST:
      return LogIn(call);
    case FGW::MID_UPDATE_SESSION_REQUEST: {
      FGW::UpdateSessionResponse response;
      response.set_op_code(0);
      return Reply(call, call.messageId, NetMessage::EncodeProto(response));
    }
    case FGW::MID_HEART_BEAT_REQUEST: {
      const auto request = NetMessage::DecodeProto<FGW::HeartBeatRequest>(call.body);
      if (!request) return;
      FGW::HeartBeatResponse response;
      response.set_client_time(request->client_time());
      // Milliseconds times 1000: the server's time goes out in microseconds.
      response.set_server_time(QDateTime::currentMSecsSinceEpoch() * 1000);
      return Reply(call, call.messageId, NetMessage::EncodeProto(response));
    }
  }
}

void Gateway::LogIn(const Call& call) {
  const auto request = NetMessage::DecodeProto<FGW::LoginRequest>(call.body);
  if (!request) return;
  const QByteArray session = QByteArray::fromStdString(request->session());
  // UidOfSession gives 0 for a banned player as well as for an unknown session, so the ban is
  // looked up separately: a banned player gets a kick-out notice instead of a login response.
  const qint64 uid = service_.players().UidOfSession(session);
  if (const QString ban = service_.players().BanOfSession(session); !ban.isEmpty())
    return SendKickOut(call.handle, ConstCfg::EC_ACCOUNT_PLAYER_LOGIN_FORBID, ban);
  FGW::LoginResponse response;
  response.set_op_code(uid ? 0 : kUnknownSession);
  response.set_fgw_server_type(ConstCfg::SVR_TYPE_FGW);
  response.set_fgw_server_id(kServerId);
  response.set_fgw_handle(call.handle);
  // One less than the id the client sent makes this look like the response to its previous
  // attempt.
  response.set_client_session_id(request->client_session_id() - (How().stale ? 1 : 0));
  Reply(call, call.messageId, NetMessage::EncodeProto(response));
  qInfo("gateway login: %lld", uid);
  if (!uid) return;

  std::vector<qint64> others;
  for (const auto& [handle, player] : signedIn_)
    if (player == uid && handle != call.handle) others.push_back(handle);
  // The new connection is entered before the old ones are dropped, so that OnClosed for an old one
  // still finds the player online and emits no SignedOff. If this connection belonged to another
  // player, that one is signed off here, unless still online elsewhere.
  const qint64 before = std::exchange(signedIn_[call.handle], uid);
  if (before && !IsOnline(before)) emit service_.SignedOff(before);
  // The notice has to go out before Drop takes away the connection it travels on.
  for (const qint64 handle : others) {
    SendKickOut(handle, kSignedInElsewhere, {});
    Drop(handle);
  }
  // Logging in again with the same session, as after a broken link, emits no SignedIn; a different
  // session does.
  if (std::exchange(sessions_[uid], session) != session) emit service_.SignedIn(uid);
}

void Gateway::OnClosed(qint64 handle) {
  const auto found = signedIn_.find(handle);
  if (found == signedIn_.end()) return;
  const qint64 uid = found->second;
  signedIn_.erase(found);
  if (!IsOnline(uid)) emit service_.SignedOff(uid);
}

bool Gateway::IsOnline(qint64 uid) const {
  return std::any_of(signedIn_.begin(), signedIn_.end(),
                     [uid](const auto& entry) { return entry.second == uid; });
}

void Gateway::KickOut(qint64 uid, int opCode, const QString& reason) {
  const auto players = signedIn_;
  for (const auto& [handle, player] : players)
    if (player == uid) SendKickOut(handle, opCode, reason);
}

void Gateway::CutOff(qint64 uid) {
  const auto players = signedIn_;
  for (const auto& [handle, player] : players)
    if (player == uid) Drop(handle);
}

void Gateway::SendKickOut(qint64 handle, int opCode, const QString& reason) {
  FGW::KickOutNotify notice;
  notice.set_op_code(opCode);
  notice.set_fgw_server_type(ConstCfg::SVR_TYPE_FGW);
  notice.set_fgw_server_id(kServerId);
  notice.set_fgw_handle(handle);
  notice.set_reason_phrase(reason.toStdString());
  SendPacket(handle, ConstCfg::SVR_TYPE_FGW, FGW::MID_KICKOUT_NOTIFY, kServerId,
             NetMessage::EncodeProto(notice));
}

// The request's number goes back with an answer, never with a notice. For the AI service 6 answers
// request 5, since 6 - 1 == 5.
void Gateway::Reply(const Call& call, int messageId, const QByteArray& body) {
  // Under another id it is a notice, and the answer is still open. Only the AI service answers under the next
  // one.
  const bool isAnswer = messageId - (call.serverType == ConstCfg::SVR_TYPE_KAIRO) == call.messageId;
  // Holds copies of the call and the body, because with lateMs it runs after the caller has
  // returned.
  const auto send = [=, this] {
    SendPacket(call.handle, call.serverType, messageId, call.serverId ? call.serverId : kServerId, body,
               isAnswer ? call.number : QByteArray());
  };
  // Notices and the gateway's own answers are neither lost nor late.
  if (!isAnswer || call.serverType == ConstCfg::SVR_TYPE_FGW) return send();
  if (How().Loses(call.serverType, call.messageId)) return;
  How().lateMs ? QTimer::singleShot(How().lateMs, Qt::PreciseTimer, this, send) : send();
}

void Gateway::Push(qint64 uid, int serverType, int messageId, int serverId, const QByteArray& body) {
  const auto players = signedIn_;  // sending may find a connection broken
  for (const auto& [handle, player] : players)
    if (!uid || player == uid) SendPacket(handle, serverType, messageId, serverId, body);
}

void Gateway::SendPacket(qint64 handle, int serverType, int messageId, int serverId, const QByteArray& body,
                         const QByteArray& number) {
  FgwPacket packet;
  packet.head.set_message_id(static_cast<quint32>(messageId));
  packet.head.set_server_type(static_cast<quint32>(serverType));
  packet.head.set_server_id(static_cast<quint32>(serverId));
  if (!number.isEmpty()) packet.head.add_transport(number.toStdString());
  packet.body = body;
  SendInTime(handle, NetMessage(LegacyVespra::MTID_SC_GATEWAYSERVER_PACKET, packet.Pack()));
}
