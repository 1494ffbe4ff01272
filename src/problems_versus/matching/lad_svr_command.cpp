#include "problems_versus/matching/lad_svr_command.h"

#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "problems_versus/matching/lad_invite_data.h"

namespace {

void SendToMatchServer(int messageId, const google::protobuf::MessageLite& request) {
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::SVR_TYPE_GAME_MATCH);
}

template <class Request>
void SendRoomKey(int messageId) {
  Request request;
  request.set_match_key(LADInviteData::Inst().RoomKey.toStdString());
  SendToMatchServer(messageId, request);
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
  SendToMatchServer(gms::GMS_START_AUTO_MATCH_REQUEST, request);
}

void LADSvrCommand::CancelAutoMatchRequest() {
  SendToMatchServer(gms::GMS_STOP_AUTO_MATCH_REQUEST, gms::StopAutoMatchRequest());
}

void LADSvrCommand::CreateInviteRoomRequest() {
  gms::CreateInviteRoomRequest request;
  *request.mutable_rule() = LADInviteData::Inst().GetLADInviteRule();
  SendToMatchServer(gms::GMS_CREATE_INVITE_ROOM_REQUEST, request);
}

void LADSvrCommand::EnterInviteRoomRequest() {
  SendRoomKey<gms::EnterInviteRoomRequest>(gms::GMS_ENTER_INVITE_ROOM_REQUEST);
}

void LADSvrCommand::ExitInviteRoomRequest() {
  SendRoomKey<gms::QuitInviteRoomRequest>(gms::GMS_QUIT_INVITE_ROOM_REQUEST);
}

void LADSvrCommand::StartInviteRoomRequest() {
  SendRoomKey<gms::StartInviteRoomRequest>(gms::GMS_START_INVITE_ROOM_REQUEST);
}
