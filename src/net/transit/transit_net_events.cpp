#include "net/transit/transit_net_events.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/vuz_log.h"
#include "net/net_hooks.h"
#include "net/transit/network_manager.h"
#include "protocol/transit/messages/legacyvespra.pb.h"
#include "protocol/transit/messages/transit.pb.h"

QString MsgTypeName(int id) {
  const std::string& name = LegacyVespra::MsgTypeID_Name(static_cast<LegacyVespra::MsgTypeID>(id));
  return name.empty() ? QString::number(id) : QString::fromStdString(name);
}

void TransitNetEvents::LogUnreadable(const google::protobuf::MessageLite& wanted) {
  Log::Error(MT::FGW, u"upPack error\n"_s + QString::fromStdString(wanted.GetTypeName()));
}

void TransitNetEvents::Dispatch(const NetMessage& frame) {
  Log::Info(
      MT::FGW,
      u"Receive From Transit Server: %1,%2"_s.arg(MsgTypeName(frame.msgTypeID())).arg(frame.msgTypeID()));
  switch (frame.msgTypeID()) {
    case LegacyVespra::MTID_SC_SEND_TO_TRANSIT_CLIENT:
      if (const auto envelope = frame.getProto<proto::TransitProtocol>();
          envelope && envelope->has_main_buffer())
        onReceiveTransitProtocol(*envelope);
      break;
    // The old lobby's notices, which nothing here shows any more.
    case LegacyVespra::MTID_SC_LOGIN_MESSAGE_SERVER:
    case LegacyVespra::MTID_SC_BROADCAST_CHATMESSAGE:
    case LegacyVespra::MTID_SC_BROADCAST_REF_BRANCH:
    case LegacyVespra::MTID_SC_SEND_DATA_RESPOND:
    case LegacyVespra::MTID_SC_GM_PUNISH_BROADCAST_RESPOND:
    case LegacyVespra::MTID_SC_GET_ALL_PEOPLE_NUMBER:
    case LegacyVespra::MTID_SC_GET_ROOMS_PEOPLE_NUMBER:
    case LegacyVespra::MTID_SC_GATEWAYSERVER_PACKET:
      break;
    default:
      qCritical("(MsgTypeID)message.msgTypeID(): %s", qUtf8Printable(MsgTypeName(frame.msgTypeID())));
  }
}

void TransitNetEvents::onReceiveTransitProtocol(const proto::TransitProtocol& envelope) {
  const int id = envelope.main_buffer().msgid();
  const QByteArray body = QByteArray::fromStdString(envelope.main_buffer().protocol());
  const QString name = MsgTypeName(id);
  Log::Info(MT::FGW, u"onReceiveTransitProtocol: %1,%2"_s.arg(name).arg(id));

  if (id == LegacyVespra::MTID_SC_LOGIN_BEFORE_BET) {
    const auto login = upPack<proto::MobileLoginBeforeBetResponse>(body);
    if (login && login->result() == 0) NetworkManager::Inst().OnTransitLogin();
  }
  NetHooks::Inst().transitMessage(id, body);

  if (!Msgs::Inst().EventContainKey(name)) return;
  NetHooks::Inst().closeMessageBox();
  Msgs::Inst().Send(name, body);
  VuzLog::ShowLog("message come =" + name);
}
