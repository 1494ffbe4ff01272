#include "problems_versus/matching/lad_svr_command.h"

#include "game/session/answers.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "problems_versus/matching/lad_invite_data.h"

namespace {

void SendToMatchServer(int messageId, const google::protobuf::MessageLite& request) {
  constexpr double kTimeOut = 9;  // the ring of the invitation's form lasts a little longer
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::SVR_TYPE_GAME_MATCH,
                                       ChannelMgr::kAnyServer, kTimeOut);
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

void LADSvrCommand::QueryStatuesRequest() {
  SendToMatchServer(gms::GMS_QUERY_STATUES_REQUEST, gms::QueryStatuesRequest());
}

void LADSvrCommand::FecthGameConfig() {
  SendToMatchServer(gms::GMS_FETCH_FIELD_CFG_REQUEST, gms::FetchFieldCfgRequest());
}

void LADSvrCommand::AutoMatchRequest(int id) {
  gms::StartAutoMatchRequest request;
  request.set_field_id(id);
  isMatching_ = true;
  SendToMatchServer(gms::GMS_START_AUTO_MATCH_REQUEST, request);
}

void LADSvrCommand::CancelAutoMatchRequest() {
  isMatching_ = false;
  WithdrawRace(gms::GMS_STOP_AUTO_MATCH_REQUEST, gms::StopAutoMatchRequest(), [this] { return isMatching_; });
}

void LADSvrCommand::CreateInviteRoomRequest() {
  gms::CreateInviteRoomRequest request;
  *request.mutable_rule() = LADInviteData::Inst().GetLADInviteRule();
  SendToMatchServer(gms::GMS_CREATE_INVITE_ROOM_REQUEST, request);
}

void LADSvrCommand::EnterInviteRoomRequest() {
  SendToMatchServer(gms::GMS_ENTER_INVITE_ROOM_REQUEST, OfRoom<gms::EnterInviteRoomRequest>());
}

void LADSvrCommand::ExitInviteRoomRequest() {
  const LADInviteData& room = LADInviteData::Inst();
  const auto isBack = [&room, left = room.RoomKey] { return room.IsInInviteRoom && room.RoomKey == left; };
  WithdrawRace(gms::GMS_QUIT_INVITE_ROOM_REQUEST, OfRoom<gms::QuitInviteRoomRequest>(), isBack);
}

void LADSvrCommand::StartInviteRoomRequest() {
  SendToMatchServer(gms::GMS_START_INVITE_ROOM_REQUEST, OfRoom<gms::StartInviteRoomRequest>());
}
