/*
 * Sends the follow requests and turns their replies into changes of FriendDataManager and into
 * events. A request whose reply needs more than its message id carries an Asked as context, which
 * comes back with the reply. FriendRspService::Process reads it: lists are told apart by it, and
 * an add or delete that failed on the way goes to LookWhetherMade, which asks for the list until a
 * deadline and lets SettleDoubt compare. The remaining replies go through the ReplyTable to the
 * handler of their message id.
 */
#include "players/friends/friend_svr.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "foundation/msgs.h"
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

// Travels with a request: two screens may ask for the list at once.
struct Asked {
  // Stays None for an add or a delete, whose replies are recognised by their message id.
  FollowStateReqType list = FollowStateReqType::None;
  qint64 uid = 0;  // whom the player wants to follow, or no longer
  bool follow = false;
  // Zero until the first look at the list, then the deadline that all further tries share.
  double lookUntil = 0;  // time of the frame loop
};

// Runs for real replies and for the one that SettleDoubt makes up. A result other than the three
// codes below ends without a tip or an event.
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

// A change without an answer may have been made all the same. The list tells, once there is a link again.
void LookWhetherMade(Asked change) {
  constexpr double kPatience = 12;  // a server that is slow, but answers, should be heard
  FrameLoop& loop = FrameLoop::Inst();
  // Set on the first pass alone, so that retries cannot push it back. At loop time 100 it becomes
  // 112; a retry at 105 has 7 seconds left, and one at 112 reports the failure.
  if (change.lookUntil == 0) change.lookUntil = loop.Time() + kPatience;
  const double left = change.lookUntil - loop.Time();
  if (left <= 0) return TellFailure();
  change.list = FollowStateReqType::Doubt;
  // The time left is the time-out of the request, so the last look cannot outlast the deadline. If
  // this request fails too, Process comes back here with the same Asked.
  if (ChannelMgr::Inst().FGWChannelIsConnected())
    return FriendReqCommand::Inst().SendMsgToGameSvr(friends::MTID_FETCH_FOLLOW_LIST,
                                                     OwnRequest<friends::FetchFollowUidListStateRequest>(),
                                                     std::make_shared<Asked>(change), left);
  // Without a link it tries again in half a second. The uid is captured because somebody else may
  // have signed in by then, whose list says nothing about this change.
  loop.After(&FriendDataManager::Inst(), 0.5, [change, self = UserInfoData::Inst().Self->uid] {
    if (self == UserInfoData::Inst().Self->uid) LookWhetherMade(change);
  });
}

// The change was made if the list agrees with what was wanted: after an unfollow of player 5, a
// list that still holds 5 means failure.
void SettleDoubt(const friends::FetchFollowUidListStateResponse& reply, const Asked& change) {
  const auto& followed = reply.follow();
  const bool isFollowed =
      std::ranges::find(followed, change.uid, &friends::FollowStateUser::uid) != followed.end();
  if (reply.result() != 0 || isFollowed != change.follow) return TellFailure();
  // The result stays unset and reads as 0, so the ordinary handlers take their success path and
  // listeners hear the same events as after a normal reply.
  friends::AddFollowResponse added;
  added.mutable_follow_user()->set_follow_uid(change.uid);
  friends::DeleteFollowResponse deleted;
  deleted.set_uid(change.uid);
  isFollowed ? OnFollowReply(added) : OnUnfollowReply(deleted);
}

void OnFollowList(const friends::FetchFollowUidListStateResponse& reply, FollowStateReqType type) {
  if (reply.result() != 0) return;
  if (type == FollowStateReqType::ConcernRoomList)
    Msgs::Inst().Fire(u"MTID_FETCH_FOLLOW_LIST"_s,
                      MakeArgs(std::make_shared<const friends::FetchFollowUidListStateResponse>(reply)));
  if (type != FollowStateReqType::ConcernList) return;
  FriendDataManager& store = FriendDataManager::Inst();
  FriendDataManager::States states(reply.follow().begin(), reply.follow().end());
  // IsStateListChanged has to stand first because it also sorts the new states; with the flag in
  // front, a forced list would be stored unsorted.
  if (!store.IsStateListChanged(states) && !store.IsForceReq) return;
  store.FollowStateList = std::move(states);
  store.IsForceReq = false;
  store.ReqUserInfoList();
}

void OnFollowedRoom(const friends::FetchFollowRoomResponse& reply) {
  if (reply.result() != 0) return;
  // The room is copied into a shared object, which listeners can keep after the reply is gone.
  Msgs::Inst().Fire(u"MTID_FETCH_FOLLOW_ROOM"_s,
                    MakeArgs(std::make_shared<const proto::broadcast::RoomBriefInfo>(reply.room_infos())));
}

void OnPlayerStatus(const friends::FetchPlayerStatusResponse& reply) {
  if (reply.result() != 0) return;
  Msgs::Inst().Fire(u"MTID_FETCH_PLAYER_STATUS"_s, MakeArgs(reply.status(), qint64(reply.uid())));
}

// MTID_FETCH_FOLLOW_LIST has no entry: its meaning depends on the context, so Process deals with
// it before it turns to the table.
ReplyTable FriendReplies() {
  ReplyTable table;
  table.On(friends::MTID_ADD_FOLLOW, OnFollowReply);
  table.On(friends::MTID_DELETE_FOLLOW, OnUnfollowReply);
  table.On(friends::MTID_FETCH_FOLLOW_ROOM, OnFollowedRoom);
  table.On(friends::MTID_FETCH_PLAYER_STATUS, OnPlayerStatus);
  for (const int id : {friends::MTID_UPDATE_FOLLOW, friends::MTID_FRIEND_HEARTBEAT})
    table.On(id, [] {});  // nobody waits
  return table;
}

}  // namespace

void FriendReqCommand::AddFollow(qint64 uid) {
  auto request = OwnRequest<friends::AddFollowRequest>();
  request.mutable_follow_user()->set_follow_uid(uid);
  SendMsgToGameSvr(friends::MTID_ADD_FOLLOW, request,
                   std::make_shared<Asked>(Asked{.uid = uid, .follow = true}));
}

// Carries no Asked, so a failure starts no look at the list.
void FriendReqCommand::UpdateFollow() {
  SendMsgToGameSvr(friends::MTID_UPDATE_FOLLOW, OwnRequest<friends::UpdateFollowRequest>());
}

void FriendReqCommand::DeleteFollow(qint64 uid) {
  auto request = OwnRequest<friends::DeleteFollowRequest>();
  request.set_follow_uid(uid);
  SendMsgToGameSvr(friends::MTID_DELETE_FOLLOW, request,
                   std::make_shared<Asked>(Asked{.uid = uid, .follow = false}));
}

// The request is the same for all types; the type travels in the context alone.
void FriendReqCommand::FetchFollowStateList(FollowStateReqType type) {
  SendMsgToGameSvr(friends::MTID_FETCH_FOLLOW_LIST, OwnRequest<friends::FetchFollowUidListStateRequest>(),
                   std::make_shared<Asked>(Asked{.list = type}));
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
                                        RequestContext context, double timeOut) {
  ChannelMgr::Inst().SendFGWChannelMsg(msgID, request, ConstCfg::SVR_TYPE_FRIEND_SVR, ChannelMgr::kAnyServer,
                                       timeOut, std::move(context));
}

// reply.result is about the exchange, such as a time-out, while the result inside the body is the
// server's verdict and is read by the handlers.
void FriendRspService::Process(const FgwReply& reply) {
  static const ReplyTable table = FriendReplies();
  // Nobody waits for the heartbeat: a ring that shows then is somebody else's.
  if (reply.messageId != friends::MTID_FRIEND_HEARTBEAT) UIManager::Inst().HideLoadRing();
  const auto asked = reply.context.As<Asked>();
  if (reply.messageId != friends::MTID_FETCH_FOLLOW_LIST) {
    if (reply.result != 0 && asked) return LookWhetherMade(*asked);
    return table.Handle(reply.result, reply.messageId, reply.body);
  }
  const bool isDoubt = asked && asked->list == FollowStateReqType::Doubt;
  // A plain list that failed is dropped without a word; a look in doubt goes on until its
  // deadline.
  if (reply.result != 0) return isDoubt ? LookWhetherMade(*asked) : void();
  const auto list = NetMessage::DecodeProto<friends::FetchFollowUidListStateResponse>(reply.body);
  if (!list) return;
  if (isDoubt) return SettleDoubt(*list, *asked);
  // An Asked names one type. A late reply without one no longer tells who asked, so it serves
  // both; a reply that is neither is ignored.
  for (const auto type : {FollowStateReqType::ConcernList, FollowStateReqType::ConcernRoomList})
    if (asked ? asked->list == type : reply.isLate) OnFollowList(*list, type);
}
