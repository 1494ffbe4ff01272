/*
 * Packs named messages into length-prefixed bytes and runs the socket that carries them. Connect
 * and Close keep isConnecting_ in step with the socket, whose signals end an attempt. Frames that
 * arrive are taken from the socket by MsgUpdate and counted, while listeners hear only what goes
 * through FireEvent and FireMsg.
 */
#include "app/legacy/net_manager.h"

#include <QtEndian>

namespace {

QByteArray Length(qsizetype length) {
  QByteArray bytes(2, Qt::Uninitialized);
  qToLittleEndian(static_cast<quint16>(length), bytes.data());
  return bytes;
}

// A listener may add others or drop its owner.
template <class Listeners, class Key, class Value>
void Tell(const Listeners& listeners, const Key& key, const Value& value) {
  const auto [begin, end] = listeners.equal_range(key);
  // The copy keeps the loop valid when a listener changes the map. One that is removed meanwhile
  // is still called this once, unless its owner is gone.
  const std::vector<typename Listeners::value_type> heard(begin, end);
  for (const auto& [name, listener] : heard)
    if (listener.first) listener.second(value);
}

}  // namespace

QByteArray MsgBase::EncodeName(const MsgBase& message) {
  const QByteArray name = message.protoName.toUtf8();
  return Length(name.size()) + name;
}

QByteArray MsgBase::Encode(const MsgBase& message) {
  const QByteArray bytes = EncodeName(message) + message.content.Write();
  // The first length covers the name's length field but not itself. Above 65535 it would wrap in
  // its two bytes, so nothing is encoded.
  return bytes.size() > 0xFFFF ? QByteArray() : Length(bytes.size()) + bytes;
}

QString MsgBase::DecodeName(const QByteArray& bytes, int offset, int* count) {
  *count = 0;
  // A count of 0 means that the bytes do not suffice; an empty name gives 2.
  if (offset < 0 || offset + 2 > bytes.size()) return {};
  const int length = qFromLittleEndian<quint16>(bytes.constData() + offset);
  if (offset + 2 + length > bytes.size()) return {};
  *count = length + 2;
  return QString::fromUtf8(bytes.mid(offset + 2, length));
}

MsgBase MsgBase::Decode(const QString& name, const QByteArray& bytes, int offset, int count) {
  return {name, Json::Parse(bytes.mid(offset, count))};
}

NetManager::NetManager() {
  connect(&socket_, &FrameSocket::Connected, this, [this] {
    isConnecting_ = false;
    FireEvent(NetEvent::ConnectSucc);
  });
  connect(&socket_, &FrameSocket::Closed, this, [this](const QString& error) {
    // Only an attempt that was still running is logged as failed. Close clears the flag first, so
    // its own closing stays silent.
    if (std::exchange(isConnecting_, false)) qInfo("Socket Connect fail %s", qUtf8Printable(error));
  });
}

void NetManager::Connect(const QString& ip, int port) {
  if (socket_.IsOpen()) return qInfo("Connect fail, already connected!");
  if (isConnecting_) return qInfo("Connect fail, isConnecting");
  socket_.Clear();
  // Set before the socket starts, so that an immediate failure still counts as one of this
  // attempt.
  isConnecting_ = true;
  socket_.Connect(QHostAddress(ip), port);
}

void NetManager::Close() {
  isConnecting_ = false;
  socket_.Close();
  FireEvent(NetEvent::Close);
}

void NetManager::FroceClose() {
  socket_.Clear();
  Close();
}

int NetManager::MsgUpdate() {
  int taken = 0;
  // The limit is tested before TakeFrame: the other way round an eleventh frame would be taken and
  // lost.
  for (NetMessage frame; taken < MAX_MESSAGE_FIRE && socket_.TakeFrame(&frame);) ++taken;
  return taken;
}

void NetManager::AddEventListener(NetEvent event, QObject* owner, EventListener listener) {
  eventListeners_.insert({event, {owner, std::move(listener)}});
}
void NetManager::AddMsgListener(const QString& name, QObject* owner, MsgListener listener) {
  msgListeners_.insert({name, {owner, std::move(listener)}});
}
void NetManager::RemoveEventListener(NetEvent event, const QObject* owner) {
  // Drops all that this owner registered for the event, not just one listener.
  std::erase_if(eventListeners_,
                [&](const auto& entry) { return entry.first == event && entry.second.first == owner; });
}
void NetManager::RemoveMsgListener(const QString& name, const QObject* owner) {
  std::erase_if(msgListeners_,
                [&](const auto& entry) { return entry.first == name && entry.second.first == owner; });
}
void NetManager::FireEvent(NetEvent event, const QString& error) {
  Tell(eventListeners_, event, error);
}
void NetManager::FireMsg(const QString& name, const MsgBase& message) {
  Tell(msgListeners_, name, message);
}
