#include "players/friends/friend_svr.h"

#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "foundation/msgs.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/reply_table.h"
#include "net/messages/constcfg.pb.h"
#include "players/friends/friend_data_manager.h"
#include "state/user_info_data.h"
#include "ui/tips/reply_ring.h"

namespace friends = proto::friends;

namespace {

template <class Request>
Request RequestAbout(qint64 uid) {
  Request request;
  request.set_uid(uid);
  return request;
}

template <class Request>
Request OwnRequest() {
  return RequestAbout<Request>(UserInfoData::Inst().Self->uid);
}

void OnFollowReply(const friends::AddFollowResponse& reply) {
  constexpr int kTooMany = -4, kFailed = -1;
  const auto tip = [](const char* key) {
    UIManager::Inst().ShowCommonTipSmall(LanguageManager::Inst().GetText(key));
  };
  if (reply.result() == kTooMany) return tip("UserInfo_AddFriend_Fail_1");
  if (reply.result() == kFailed) return tip("UserInfo_AddFriend_Fail_2");
  if (reply.result() != 0) return;
  tip("UserInfo_AddFriend_Succ");
  Msgs::Inst().Fire(u"MTID_SC_ADD_FRIEND"_s, MakeArgs(qint64(reply.follow_user().follow_uid()), true));
}

void OnUnfollowReply(const friends::DeleteFollowResponse& reply) {
  if (reply.result() != 0) return;
  FriendDataManager::Inst().DelFriend(reply.uid());  // in the reply, `uid` is the other player
  Msgs::Inst().Fire(u"MTID_SC_DELETE_FRIEND"_s, MakeArgs(qint64(reply.uid()), false));
}

void OnFollowList(const friends::FetchFollowUidListStateResponse& reply, FollowStateReqType type) {
  if (reply.result() != 0) return;
  if (type == FollowStateReqType::ConcernRoomList)
    Msgs::Inst().Fire(u"MTID_FETCH_FOLLOW_LIST"_s,
                      MakeArgs(std::make_shared<const friends::FetchFollowUidListStateResponse>(reply)));
  if (type != FollowStateReqType::ConcernList) return;
  FriendDataManager& store = FriendDataManager::Inst();
  FriendDataManager::States states(reply.follow().begin(), reply.follow().end());
  if (!store.IsStateListChanged(states) && !store.IsForceReq) return;
  store.FollowStateList = std::move(states);
  store.IsForceReq = false;
  store.ReqUserInfoList();
}

void OnFollowedRoom(const friends::FetchFollowRoomResponse& reply) {
  if (reply.result() != 0) return;
  Msgs::Inst().Fire(u"MTID_FETCH_FOLLOW_ROOM"_s,
                    MakeArgs(std::make_shared<const proto::broadcast::RoomBriefInfo>(reply.room_infos())));
}

void OnPlayerStatus(const friends::FetchPlayerStatusResponse& reply) {
  if (reply.result() != 0) return;
  Msgs::Inst().Fire(u"MTID_FETCH_PLAYER_STATUS"_s, MakeArgs(reply.status(), qint64(reply.uid())));
}

ReplyTable FriendReplies() {
  ReplyTable table;
  table.On(friends::MTID_ADD_FOLLOW, OnFollowReply);
  table.On(friends::MTID_DELETE_FOLLOW, OnUnfollowReply);
  table.On(friends::MTID_FETCH_FOLLOW_ROOM, OnFollowedRoom);
  table.On(friends::MTID_FETCH_PLAYER_STATUS, OnPlayerStatus);
  for (const int id : {friends::MTID_ADD_FOLLOW, friends::MTID_DELETE_FOLLOW})
    table.OnTimeOut(id, EndRingInSilence);
  for (const int id : {friends::MTID_UPDATE_FOLLOW, friends::MTID_FRIEND_HEARTBEAT})
    table.On(id, [] {});  // nobody waits
  return table;
}

}  // namespace

void FriendReqCommand::AddFollow(qint64 uid) {
  auto request = OwnRequest<friends::AddFollowRequest>();
  request.mutable_follow_user()->set_follow_uid(uid);
  SendMsgToGameSvr(friends::MTID_ADD_FOLLOW, request);
}

void FriendReqCommand::UpdateFollow() {
  SendMsgToGameSvr(friends::MTID_UPDATE_FOLLOW, OwnRequest<friends::UpdateFollowRequest>());
}

void FriendReqCommand::DeleteFollow(qint64 uid) {
  auto request = OwnRequest<friends::DeleteFollowRequest>();
  request.set_follow_uid(uid);
  SendMsgToGameSvr(friends::MTID_DELETE_FOLLOW, request);
}

// Two screens may ask at once, so the kind travels with the request.
void FriendReqCommand::FetchFollowStateList(FollowStateReqType type) {
  SendMsgToGameSvr(friends::MTID_FETCH_FOLLOW_LIST, OwnRequest<friends::FetchFollowUidListStateRequest>(),
                   std::make_shared<FollowStateReqType>(type));
}

void FriendReqCommand::FetchFollowRoom(qint64 uid) {
  SendMsgToGameSvr(friends::MTID_FETCH_FOLLOW_ROOM, RequestAbout<friends::FetchFollowRoomRequest>(uid));
}

void FriendReqCommand::FetchSinglePlayerState(qint64 uid) {
  SendMsgToGameSvr(friends::MTID_FETCH_PLAYER_STATUS, RequestAbout<friends::FetchPlayerStatusRequest>(uid));
}

void FriendReqCommand::FriendHeartbeat() {
  SendMsgToGameSvr(friends::MTID_FRIEND_HEARTBEAT, OwnRequest<friends::FriendHeartBeatRequest>());
}

void FriendReqCommand::SendMsgToGameSvr(int msgID, const google::protobuf::MessageLite& request,
                                        std::shared_ptr<void> context) {
  ChannelMgr::Inst().SendFGWChannelMsg(msgID, request, ConstCfg::SVR_TYPE_FRIEND_SVR, ChannelMgr::kAnyServer,
                                       ChannelMgr::kTimeOut, std::move(context));
}

void FriendRspService::Process(const FgwReply& reply) {
  static const ReplyTable table = FriendReplies();
  // Nobody waits for the heartbeat: a ring that shows then is somebody else's.
  if (reply.messageId != friends::MTID_FRIEND_HEARTBEAT) UIManager::Inst().HideLoadRing();
  if (reply.messageId != friends::MTID_FETCH_FOLLOW_LIST)
    return table.Handle(reply.result, reply.messageId, reply.body);
  if (reply.result != 0 || !reply.context) return;
  if (const auto list = NetMessage::DecodeProto<friends::FetchFollowUidListStateResponse>(reply.body))
    OnFollowList(*list, *std::static_pointer_cast<FollowStateReqType>(reply.context));
}
