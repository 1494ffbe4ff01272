#include "net/transit/transit_commands.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "net/transit/network_manager.h"
#include "net/transit/transit_net_events.h"
#include "protocol/transit/messages/legacyvespra.pb.h"
#include "protocol/transit/messages/transit.pb.h"
#include "state/user_info_data.h"

qint64 TransitCommands::getUid() {
  return Session::Inst().uid;
}

QByteArray TransitCommands::getCiphertext() {
  return QByteArray::fromBase64(Session::Inst().sign.toLatin1());
}

QString TransitCommands::getLocalName() {
  return UserInfoData::Inst().Self->userName;
}

QString TransitCommands::getForeignName() {
  return UserInfoData::Inst().Self->englishname;
}

int TransitCommands::getClientType() {
  return UserInfoData::Inst().Self->ClientType;
}

int TransitCommands::getUserGrade() {
  return UserInfoData::Inst().Self->grade_old;
}

int TransitCommands::getUserVipFlag() {
  return UserInfoData::Inst().Self->member_type;
}

int TransitCommands::getOccupation() {
  return UserInfoData::Inst().Self->occupation;
}

int TransitCommands::getCountry() {
  return UserInfoData::Inst().Self->country;
}

void TransitCommands::Send(int frameType, const google::protobuf::MessageLite& message) {
  if (NetConnection* link = NetworkManager::Inst().TransitConnection())
    link->SendNetMessage(NetMessage(frameType, NetMessage::EncodeProto(message)));
}

void TransitCommands::sendLogicalPackage(int logicalId, const google::protobuf::MessageLite& message) {
  Log::Info(MT::FGW, u"sendLogicalPackage: %1, %2"_s.arg(MsgTypeName(logicalId)).arg(logicalId));
  proto::TransitProtocol envelope;
  envelope.mutable_main_buffer()->set_msgid(logicalId);
  envelope.mutable_main_buffer()->set_protocol(message.SerializePartialAsString());
  Send(LegacyVespra::MTID_CS_TRANSITSERVER_PACKET, envelope);
}

void TransitCommands::SelectLobbyRequest() {
  proto::RegisterTransitServer request;
  request.set_transitsvrid(1);
  Send(LegacyVespra::MTID_CS_SELECT_LOBBY_REQUEST, request);
}

void TransitCommands::LoginBeforeBet() {
  proto::MobileLoginBeforeBetRequest request;
  request.set_muid(getUid());
  request.set_ciphertext(getCiphertext().toStdString());
  Log::Info(MT::FGW, u"LoginBeforeBet muid:%1"_s.arg(getUid()));
  sendLogicalPackage(LegacyVespra::MTID_CS_LOGIN_BEFORE_BET, request);
}
