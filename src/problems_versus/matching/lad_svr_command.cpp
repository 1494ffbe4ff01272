#include "problems_versus/matching/lad_svr_command.h"

#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "problems/waiting.h"
#include "problems_versus/matching/lad_invite_data.h"

namespace {

void SendToMatchServer(int messageId, const google::protobuf::MessageLite& request,
                       std::shared_ptr<void> context = nullptr) {
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::SVR_TYPE_GAME_MATCH,
                                       ChannelMgr::kAnyServer, kProblemPatience, std::move(context));
}

template <class Request>
void SendRoomKey(int messageId, const QString& key = LADInviteData::Inst().RoomKey) {
  Request request;
  request.set_match_key(key.toStdString());
  SendToMatchServer(messageId, request, std::make_shared<QString>(key));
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
  ExitInviteRoomRequest(LADInviteData::Inst().RoomKey);
}

void LADSvrCommand::ExitInviteRoomRequest(const QString& key) {
  SendRoomKey<gms::QuitInviteRoomRequest>(gms::GMS_QUIT_INVITE_ROOM_REQUEST, key);
}

void LADSvrCommand::StartInviteRoomRequest() {
  SendRoomKey<gms::StartInviteRoomRequest>(gms::GMS_START_INVITE_ROOM_REQUEST);
}
