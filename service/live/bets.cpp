// No room of this service takes bets, and nothing in a broadcast is limited. Who asks is told so.

#include "live/messages/limit_svr.pb.h"
#include "net/messages/constcfg.pb.h"
#include "protocol/transit/messages/legacyvespra.pb.h"
#include "protocol/transit/messages/transit.pb.h"
#include "service/handlers.h"

namespace {

// The answer has the id after the request's.
template <class Response>
void RefuseBets(Service& service, int messageId) {
  constexpr int kNotABettingRoom = -1105;
  service.OnTransit(messageId, [&service, messageId](const TransitCall& call) {
    Response response;
    response.set_error_code(kNotABettingRoom);
    service.ReplyTransit(call, messageId + 1, response);
  });
}

}  // namespace

void AddBets(Service& service) {
  RefuseBets<proto::BetResponse>(service, LegacyVespra::MTID_CS_MOBILE_BET);
  RefuseBets<proto::BetSummary2Response>(service, LegacyVespra::MTID_CS_BET_SUMMARY2);
  RefuseBets<proto::RoomBetStageDetailResponse>(service, LegacyVespra::MTID_CS_BET_STAGEDETAIL);
  RefuseBets<proto::BetRatioResponse>(service, LegacyVespra::MTID_CS_BET_RATIO);
  RefuseBets<proto::BetStagePersonalInfoResponse>(service, LegacyVespra::MTID_CS_BET_PERSONALINFO);
  RefuseBets<proto::MyRoomBetInfoResponse>(service, LegacyVespra::MTID_CS_MY_ROOM_BET_INFO);
  service.OnTransit(LegacyVespra::MIID_CS_MOBILE_BET_FEE_CONFIG,
                    [](const TransitCall&) {});  // it has no answer

  service.On<limit_svr::CheckLimitRequest, limit_svr::CheckLimitResponse>(
      ConstCfg::SVR_TYPE_LIMIT_SVR, limit_svr::CHECK_LIMIT_REQUEST,
      [](const Call&, const auto&, auto& response) { response.set_result(0); });
}
