#include "problems_versus/matching/lad_svr_command.h"

#include "foundation/session.h"
#include "game/session/answers.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "problems_versus/battle/grinder_question_data.h"
#include "problems_versus/matching/lad_invite_data.h"

namespace {

void SendToMatchServer(int messageId, const google::protobuf::MessageLite& request,
                       RequestContext context = nullptr) {
  constexpr double kTimeOut = 9;  // the ring of the invitation's form lasts a little longer
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::SVR_TYPE_GAME_MATCH,
                                       ChannelMgr::kAnyServer, kTimeOut, std::move(context));
}

template <class Request>
void WithdrawRace(int messageId, const Request& request, std::function<bool()> isMoot) {
  Answers::Inst().Withdraw(ConstCfg::SVR_TYPE_GAME_MATCH, ChannelMgr::kAnyServer, messageId, request,
                           std::move(isMoot));
}

template <class Request>
Request OfRoom() {
  Request request;
  request.set_match_key(LADInviteData::Inst().RoomKey.toStdString());
  return request;
}

}  // namespace

void LADSvrCommand::QueryStatuesRequest(RequestContext context) {
  SendToMatchServer(gms::GMS_QUERY_STATUES_REQUEST, gms::QueryStatuesRequest(), std::move(context));
}

void LADSvrCommand::FecthGameConfig() {
  SendToMatchServer(gms::GMS_FETCH_FIELD_CFG_REQUEST, gms::FetchFieldCfgRequest());
}

void LADSvrCommand::AutoMatchRequest(int id) {
  gms::StartAutoMatchRequest request;
  request.set_field_id(id);
  withdrawn_.erase(gms::E_MatchType_LDVS_AUTO);
  SendToMatchServer(gms::GMS_START_AUTO_MATCH_REQUEST, request);
}

void LADSvrCommand::CancelAutoMatchRequest() {
  if (Session::Inst().IsSignedIn()) withdrawn_.insert(gms::E_MatchType_LDVS_AUTO);  // else he may come back
  WithdrawRace(gms::GMS_STOP_AUTO_MATCH_REQUEST, gms::StopAutoMatchRequest(),
               [this] { return !HasWithdrawn(gms::E_MatchType_LDVS_AUTO); });
}

// The search and the invite room also end with the race that they have led to.
bool LADSvrCommand::HasWithdrawnFrom(int matchType, int battleRoom) const {
  return HasWithdrawn(matchType) &&
         battleRoom != GrinderQuestionData::Inst().EnterRoomResponse.room_key().room_id();
}

void LADSvrCommand::CreateInviteRoomRequest() {
  withdrawn_.erase(gms::E_MatchType_LDVS_MANUAL);
  gms::CreateInviteRoomRequest request;
  *request.mutable_rule() = LADInviteData::Inst().GetLADInviteRule();
  SendToMatchServer(gms::GMS_CREATE_INVITE_ROOM_REQUEST, request);
}

void LADSvrCommand::EnterInviteRoomRequest() {
  withdrawn_.erase(gms::E_MatchType_LDVS_MANUAL);
  SendToMatchServer(gms::GMS_ENTER_INVITE_ROOM_REQUEST, OfRoom<gms::EnterInviteRoomRequest>());
}

void LADSvrCommand::ExitInviteRoomRequest() {
  const LADInviteData& room = LADInviteData::Inst();
  if (Session::Inst().IsSignedIn() && room.IsInInviteRoom) withdrawn_.insert(gms::E_MatchType_LDVS_MANUAL);
  const auto isBack = [&room, left = room.RoomKey] { return room.IsInInviteRoom && room.RoomKey == left; };
  WithdrawRace(gms::GMS_QUIT_INVITE_ROOM_REQUEST, OfRoom<gms::QuitInviteRoomRequest>(), isBack);
}

void LADSvrCommand::StartInviteRoomRequest() {
  SendToMatchServer(gms::GMS_START_INVITE_ROOM_REQUEST, OfRoom<gms::StartInviteRoomRequest>());
}
