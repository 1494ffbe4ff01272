/*
 * Sends the betting requests of the older protocol and hands their replies on. Requests take the
 * user, and mostly the room, from shared state (LiveInfo, RoomManage, UserInfoData), so that state
 * must be set before a request is made. Replies enter at BetNetEvents::Dispatch, which picks the
 * type by message number; PublishBetReply decodes the body and passes it to the dispatcher's
 * listeners. The reply to the login before betting is handled here instead, and a refusal leaves
 * the transit server.
 */
#include "live/legacy/betting.h"

#include "board/rooms/room_manage.h"
#include "engine/gaps.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "live/broadcast/live_info_mgr.h"
#include "net/transit/network_manager.h"
#include "net/transit/transit_net_events.h"
#include "protocol/transit/messages/legacyvespra.pb.h"
#include "protocol/transit/messages/transit.pb.h"
#include "state/user_info_data.h"

// --- requests ---

int BetCommands::getServerId() {
  return LiveInfo::PCSrvID();
}

// This is -1 until a room of the older protocols has been set.
int BetCommands::getRoomId() {
  return LiveInfo::PCRoomID;
}

// Needs a current record-book room, whose game supplies the number.
qint64 BetCommands::getGameNo() {
  return RoomManage::Inst().GetCurRecordBookRoom()->Game().GetGameNo();
}

// Fills the fields that the requests about one stage share. The caller adds the rest, or sends it
// as it is.
template <class Request>
Request BetCommands::AboutStage(int stage) {
  Request request;
  request.set_uid(getUid());
  request.set_room_no(getRoomId());
  request.set_stage(stage);
  return request;
}

void BetCommands::MakeBet(qint64 bet_uid, int amount, int stage) {
  const User& self = *UserInfoData::Inst().Self;
  auto request = AboutStage<proto::MobileBetRequest>(stage);
  request.set_bettor_name(self.userName.toStdString());
  request.set_client_type(self.ClientType);
  request.set_game_no(getGameNo());
  request.set_bet_uid(bet_uid);
  request.set_amount(amount);
  request.set_ciphertext(getCiphertext().toStdString());
  // QString::arg replaces the lowest marker left, so the name, marked %8, is filled in last
  // although it stands second in the text. A name that contains something like %3 is thus never
  // taken for a marker.
  Log::Info(
      MT::Live,
      u"MakeBet uid:%1, bettor_name:%8, client_type:%2, room_no:%3, game_no:%4, bet_uid:%5, amount:%6, stage:%7"_s
          .arg(self.uid)
          .arg(self.ClientType)
          .arg(request.room_no())
          .arg(request.game_no())
          .arg(bet_uid)
          .arg(amount)
          .arg(stage)
          .arg(self.userName));
  sendLogicalPackage(LegacyVespra::MTID_CS_MOBILE_BET, request);
}

void BetCommands::GetServerMoney() {
  Log::Info(MT::Live, u"GetServerMoney"_s);
  proto::GetBetFeeConfigRequest request;
  request.set_uid(getUid());
  sendLogicalPackage(LegacyVespra::MIID_CS_MOBILE_BET_FEE_CONFIG, request);
}

// Shares its request type with the ratio and the personal info, and the message number tells them
// apart. Of these three, this one alone carries the ciphertext.
void BetCommands::requestBetSummary2(int stage) {
  auto request = AboutStage<proto::GetBetInfoRequest>(stage);
  request.set_ciphertext(getCiphertext().toStdString());
  Log::Info(MT::Live, u"roomid =%1stage=%2"_s.arg(request.room_no()).arg(stage));
  sendLogicalPackage(LegacyVespra::MTID_CS_BET_SUMMARY2, request);
}

void BetCommands::requestBetStageDetail(int stage, int start_pos, int request_count) {
  auto request = AboutStage<proto::GetBetStageDetailInfoRequest>(stage);
  request.set_start_pos(start_pos);
  request.set_request_count(request_count);
  sendLogicalPackage(LegacyVespra::MTID_CS_BET_STAGEDETAIL, request);
}

void BetCommands::requestBetRatio(int stage) {
  sendLogicalPackage(LegacyVespra::MTID_CS_BET_RATIO, AboutStage<proto::GetBetInfoRequest>(stage));
}

void BetCommands::requestBetPersonalInfo(int stage) {
  sendLogicalPackage(LegacyVespra::MTID_CS_BET_PERSONALINFO, AboutStage<proto::GetBetInfoRequest>(stage));
}

// Carries neither room nor stage, just the user.
void BetCommands::requestMyRoomBetInfo() {
  proto::MyRoomBetInfoRequest request;
  request.set_uid(getUid());
  sendLogicalPackage(LegacyVespra::MTID_CS_MY_ROOM_BET_INFO, request);
}

// --- replies ---

namespace {

// Each X(name, value) line of the included list becomes a case that returns the name as text. Two
// entries with one value would not compile, and an unlisted code comes back as its digits.
QString BetErrorName(int code) {
  switch (code) {
#define X(name, value) \
  case value:          \
    return QStringLiteral(#name);
#include "live/legacy/bet_errors.def"
#undef X
  }
  return QString::number(code);
}

// A body that can't be decoded is dropped here, and the listeners hear nothing of it.
template <class Reply>
void PublishBetReply(int messageId, const QByteArray& body) {
  const auto reply = TransitNetEvents::upPack<Reply>(body);
  if (!reply) return;
  // Has to be decided at compile time: with a plain if, every reply type would need the fields
  // that are logged here.
  if constexpr (std::is_same_v<Reply, proto::BetResponse>)
    Log::Info(MT::Live,
              u"BetResponse Error code: %1,%2 roomid:%3 uid:%4 "_s.arg(BetErrorName(reply->error_code()))
                  .arg(reply->error_code())
                  .arg(reply->room_no())
                  .arg(reply->uid()));
  // Without a dispatcher the reply is dropped. The listeners share one constant copy, which lives
  // as long as one of them holds it.
  if (BetNetEvents::dispatcher)
    BetNetEvents::dispatcher->Dispatch(static_cast<LegacyVespra::MsgTypeID>(messageId),
                                       QVariant::fromValue(std::make_shared<const Reply>(*reply)));
}

// A result of 0 is success. An undecodable body is ignored like a success, and any other result
// leaves the transit server.
void OnLoginBeforeBet(const QByteArray& body) {
  const auto reply = TransitNetEvents::upPack<proto::MobileLoginBeforeBetResponse>(body);
  if (!reply || reply->result() == 0) return;
  Log::Error(u"Invalid ciphertext, LoginBeforeBet failed, MTID_SC_LOGIN_BEFORE_BET result:%1"_s.arg(
      reply->result()));
  NetworkManager::Inst().ExitTransitServer(true);
}

}  // namespace

// The message number goes along with the decoded reply, since listeners are told apart by it.
void BetNetEvents::Dispatch(int messageId, const QByteArray& body) {
  switch (messageId) {
    case LegacyVespra::MTID_SC_CLIENT_CONFIG_PARA_NOTIFICATION:
      TransitNetEvents::upPack<proto::ClientConfigParaNotification>(body);  // it changes nothing here
      return;
    case LegacyVespra::MTID_SC_LOGIN_BEFORE_BET:
      return OnLoginBeforeBet(body);
    case LegacyVespra::MTID_SC_MY_ROOM_BET_INFO:
      Log::Warn(MT::Live, u"LegacyVespra.MsgTypeID.MTID_SC_MY_ROOM_BET_INFO"_s);
      return PublishBetReply<proto::MyRoomBetInfoResponse>(messageId, body);
    case LegacyVespra::MTID_SC_BET_RESULT:
      return PublishBetReply<proto::MyBetResultResponse>(messageId, body);
    case LegacyVespra::MTID_SC_BET_SUMMARY2:
      return PublishBetReply<proto::BetSummary2Response>(messageId, body);
    case LegacyVespra::MTID_SC_BET_STAGEDETAIL:
      return PublishBetReply<proto::RoomBetStageDetailResponse>(messageId, body);
    case LegacyVespra::MTID_SC_BET_RATIO:
      return PublishBetReply<proto::BetRatioResponse>(messageId, body);
    case LegacyVespra::MTID_SC_BET_PERSONALINFO:
      return PublishBetReply<proto::BetStagePersonalInfoResponse>(messageId, body);
    case LegacyVespra::MTID_SC_MOBILE_BET:
      return PublishBetReply<proto::BetResponse>(messageId, body);
    default:  // the other messages of this link are events
      // Reported as unhandled only if no event is registered under the message's name either.
      if (!Msgs::Inst().EventContainKey(MsgTypeName(messageId))) gaps::NoHandler(MsgTypeName(messageId));
  }
}
