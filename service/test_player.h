/*
 * Signs a player in over a local socket and exchanges protobuf messages with the service behind
 * it. Outgoing bodies are wrapped in a gateway packet and then in a frame; incoming frames are
 * unpacked into one inbox, where messages wait until they are asked for by server type and id.
 * Waiting runs the Qt event loop on the calling thread, so whatever else lives on that thread goes
 * on working meanwhile.
 */
#pragma once

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QThread>

#include <deque>

#include "net/codec/fgw_packet.h"
#include "net/codec/frame_socket.h"
#include "net/messages/fgw.pb.h"
#include "protocol/transit/messages/legacyvespra.pb.h"
#include "service/handlers.h"

// For tests: a player who speaks to a service through the gateway, without the client. Several fit into one
// process.
class TestPlayer {
 public:
  TestPlayer(Service& service, qint64 uid) : uid(uid), service_(service) {}
  const qint64 uid;

  // The condition is tested once more at the end, because the last round of events may have
  // fulfilled it just as the time ran out. It is thus called again after it has held, and must
  // bear that.
  static bool Until(const std::function<bool()>& holds, int ms = 10000) {
    QElapsedTimer timer;
    timer.start();
    while (!holds() && timer.elapsed() < ms) {
      QCoreApplication::processEvents();
      QThread::usleep(200);
    }
    return holds();
  }

  bool SignIn() {  // without waiting for what comes of it
    socket_.Connect(QHostAddress::LocalHost, service_.GatewayPort());
    if (!Until([this] { return socket_.IsOpen(); })) return false;
    FGW::LoginRequest login;
    // The sign is made as base64 text, while the login message carries the bytes themselves.
    login.set_session(QByteArray::fromBase64(service_.players().NewSign(uid).toLatin1()).toStdString());
    Send(ConstCfg::SVR_TYPE_FGW, FGW::MID_LOGIN_REQUEST, login);
    return true;
  }
  bool Connect() {
    if (!SignIn()) return false;
    const auto answer = Next<FGW::LoginResponse>(ConstCfg::SVR_TYPE_FGW, FGW::MID_LOGIN_REQUEST);
    // When no answer came, Next gives an empty message whose op_code would read as 0 too; only
    // has_op_code() tells that from success.
    return answer.has_op_code() && answer.op_code() == 0;
  }
  void Disconnect() {
    socket_.Close();
    // Closing the socket takes effect in the service only once it has handled the event, so this
    // waits until the player counts as offline, or the time is up.
    Until([&] { return !service_.IsOnline(uid); });
  }

  void Send(int serverType, int messageId, const google::protobuf::MessageLite& body) {
    FgwPacket packet;
    packet.head.set_message_id(static_cast<quint32>(messageId));
    packet.head.set_server_type(static_cast<quint32>(serverType));
    packet.body = NetMessage::EncodeProto(body);
    socket_.Send(NetMessage(LegacyVespra::MTID_CS_GATEWAYSERVER_PACKET, packet.Pack()));
  }
  // The next message of that kind, which is then forgotten; empty when none comes in time.
  template <class Message>
  Message Next(int serverType, int messageId, int ms = 10000) {
    const auto isIt = [&](const FgwPacket& packet) {
      return static_cast<int>(packet.head.server_type()) == serverType &&
             static_cast<int>(packet.head.message_id()) == messageId;
    };
    const auto find = [&] { return std::find_if(inbox_.begin(), inbox_.end(), isIt); };
    // Events only bring bytes to the socket; Read has to move them to the inbox before each
    // search.
    if (!Until([&] { return Read(), find() != inbox_.end(); }, ms)) return {};
    // Searched anew, since a push into the deque invalidates iterators from before.
    const auto found = find();
    const auto message = NetMessage::DecodeProto<Message>(found->body);
    inbox_.erase(found);
    // A body that can't be decoded has left the inbox too, and looks to the caller like no answer.
    return message.value_or(Message());
  }
  // Next takes the oldest match, so a message of this kind still in the inbox would pass for the
  // answer.
  template <class Response>
  Response Ask(int serverType, int messageId, const google::protobuf::MessageLite& body) {
    Send(serverType, messageId, body);
    return Next<Response>(serverType, messageId);
  }
  // Neither waits nor runs the event loop, and leaves the message in the inbox for Next.
  bool Has(int serverType, int messageId) {
    Read();
    return std::any_of(inbox_.begin(), inbox_.end(), [&](const FgwPacket& packet) {
      return static_cast<int>(packet.head.server_type()) == serverType &&
             static_cast<int>(packet.head.message_id()) == messageId;
    });
  }

 private:
  void Read() {
    for (NetMessage frame; socket_.TakeFrame(&frame);)
      if (auto packet = FgwPacket::Unpack(frame.rawProto())) inbox_.push_back(std::move(*packet));
  }

  Service& service_;
  FrameSocket socket_;
  std::deque<FgwPacket> inbox_;
};
