#pragma once

#include <QObject>
#include <QPointer>

#include <map>

#include "engine/literals.h"
#include "engine/singleton.h"
#include "engine/text/json.h"
#include "net/codec/frame_socket.h"

// A message of the old protocol: a name and an object. On the wire: the length of all that follows and that
// of the name (2 bytes each, little-endian), the name, the object as JSON.
struct MsgBase {
  QString protoName = u"null"_s;
  Json content = Json::MakeMap();

  static QByteArray Encode(const MsgBase& message);  // empty when it is too long
  static QByteArray EncodeName(const MsgBase& message);
  static QString DecodeName(const QByteArray& bytes, int offset,
                            int* count);  // count: the bytes that it took
  static MsgBase Decode(const QString& name, const QByteArray& bytes, int offset, int count);
};

// The old protocol receives the gateway's frames.
using NetMsg = NetMessage;
using NetMsgDecoder = NetMessageDecoder;

// The connection of the old protocol, which no screen uses any more. It sends named messages and receives the
// gateway's kind of frames, which it only counts.
class NetManager : public QObject, public SingletonBase<NetManager> {
 public:
  static constexpr int MAX_MESSAGE_FIRE = 10;
  enum class NetEvent { ConnectSucc = 1, ConnectFail, Close };
  using EventListener = std::function<void(const QString& error)>;
  using MsgListener = std::function<void(const MsgBase& message)>;

  void Connect(const QString& ip, int port);
  void Close();       // what was sent still goes out
  void FroceClose();  // and what was received is forgotten
  void Send(const MsgBase& message) { SendViaSocket(MsgBase::Encode(message)); }
  void SendViaSocket(const QByteArray& bytes) { socket_.SendBytes(bytes); }
  void SendNetMessage(int type, const QByteArray& bytes, quint8 flag) {
    socket_.Send(NetMessage(type, bytes, flag));
  }
  bool SockIsNotNullOrConnected() const { return socket_.IsOpen(); }
  int Update() { return MsgUpdate(); }
  int MsgUpdate();  // takes the frames that are waiting, ten at most; gives their number

  // Each ends with its owner.
  void AddEventListener(NetEvent event, QObject* owner, EventListener listener);
  void AddMsgListener(const QString& name, QObject* owner, MsgListener listener);
  void RemoveEventListener(NetEvent event, const QObject* owner);
  void RemoveMsgListener(const QString& name, const QObject* owner);
  void FireEvent(NetEvent event, const QString& error = {});
  void FireMsg(const QString& name, const MsgBase& message);

 private:
  friend class SingletonBase<NetManager>;
  NetManager();

  FrameSocket socket_;
  bool isConnecting_ = false;
  std::multimap<NetEvent, std::pair<QPointer<QObject>, EventListener>> eventListeners_;
  std::multimap<QString, std::pair<QPointer<QObject>, MsgListener>> msgListeners_;
};
