/*
 * Leads each connection of the transit link through its stages: selecting a lobby registers it, a
 * sign-in ties it to a player, and from then on logical messages go to the handler of their id.
 * Messages travel both ways inside a TransitProtocol envelope. The stage is kept by connection
 * handle and forgotten when the connection closes.
 */
#include "service/core/transit.h"

#include <QTimer>

#include "protocol/transit/messages/legacyvespra.pb.h"
#include "protocol/transit/messages/transit.pb.h"

void Transit::OnFrame(qint64 handle, const NetMessage& frame) {
  // The selection itself is no envelope, so the next line ends its handling. Envelopes from a
  // connection that hasn't registered are ignored.
  if (frame.msgTypeID() == LegacyVespra::MTID_CS_SELECT_LOBBY_REQUEST) registered_.insert(handle);
  if (frame.msgTypeID() != LegacyVespra::MTID_CS_TRANSITSERVER_PACKET || !registered_.count(handle)) return;
  const auto envelope = frame.getProto<proto::TransitProtocol>();
  if (!envelope || !envelope->has_main_buffer()) return;
  const int id = envelope->main_buffer().msgid();
  const QByteArray body = QByteArray::fromStdString(envelope->main_buffer().protocol());
  // Stands before the sign-in, so that a sign-in can be dropped for a trial as well.
  if (How().Drops(0, id)) return;
  if (id == LegacyVespra::MTID_CS_LOGIN_BEFORE_BET) return LogIn(handle, body);

  const auto player = signedIn_.find(handle);
  const auto handler = handlers_.find(id);
  if (player == signedIn_.end() || handler == handlers_.end()) {
    qInfo("nobody answers transit %d%s", id, player == signedIn_.end() ? " before the sign-in" : "");
    return;
  }
  if (!service_.players().BanOf(player->second).isEmpty()) return;  // since he signed in
  // SendLogical() counts what it sends. An unchanged count after the handler means no answer yet;
  // a delayed one is noted here too.
  const qint64 before = sent_;
  handler->second({player->second, handle, id, body});
  if (sent_ == before) qInfo("nobody answers transit %d at once", id);
}

void Transit::OnClosed(qint64 handle) {
  signedIn_.erase(handle);
  registered_.erase(handle);
}

void Transit::LogIn(qint64 handle, const QByteArray& body) {
  const auto request = NetMessage::DecodeProto<proto::MobileLoginBeforeBetRequest>(body);
  if (!request) return;
  const qint64 uid = service_.players().UidOfSession(QByteArray::fromStdString(request->ciphertext()));
  // An unknown or banned session gives 0. Without the check for uid, a request with a muid of 0
  // would match it.
  const bool good = uid && uid == request->muid();
  // A refused sign-in leaves an earlier one on this connection in place.
  if (good) signedIn_[handle] = uid;
  proto::MobileLoginBeforeBetResponse response;
  response.set_uid(request->muid());
  response.set_result(good ? 0 : 1);
  SendLogical(handle, LegacyVespra::MTID_SC_LOGIN_BEFORE_BET, NetMessage::EncodeProto(response));
}

void Transit::Reply(const TransitCall& call, int logicalId, const QByteArray& body) {
  // Unlike a dropped message, a lost one has been handled; just its answer stays away.
  if (How().Loses(0, call.messageId)) return;
  // Handle and body are copied, as the call may be gone when the timer fires.
  const auto send = [=, this, handle = call.handle] { SendLogical(handle, logicalId, body); };
  How().lateMs ? QTimer::singleShot(How().lateMs, Qt::PreciseTimer, this, send) : send();
}

void Transit::SendLogical(qint64 handle, int logicalId, const QByteArray& body) {
  ++sent_;
  proto::TransitProtocol envelope;
  envelope.mutable_main_buffer()->set_msgid(logicalId);
  envelope.mutable_main_buffer()->set_protocol(body.toStdString());
  SendInTime(handle,
             NetMessage(LegacyVespra::MTID_SC_SEND_TO_TRANSIT_CLIENT, NetMessage::EncodeProto(envelope)));
}
