#pragma once

#include <google/protobuf/message_lite.h>

#include "engine/singleton.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/fgw_net_events.h"

// What a list of followed players is asked for. Doubt: whether a change was made that had no answer.
enum class FollowStateReqType { None = 0, ConcernList = 1, ConcernRoomList = 2, Doubt = 3 };

// Requests to the server that knows who follows whom, and who is there.
class FriendReqCommand : public SingletonBase<FriendReqCommand> {
 public:
  void AddFollow(qint64 uid);
  void UpdateFollow();
  void DeleteFollow(qint64 uid);
  void FetchFollowStateList(FollowStateReqType type);
  void FetchFollowRoom(qint64 uid);
  void FetchSinglePlayerState(qint64 uid);
  void FriendHeartbeat();

  void SendMsgToGameSvr(int msgID, const google::protobuf::MessageLite& request,
                        RequestContext context = nullptr, double timeOut = ChannelMgr::kTimeOut);
};

// Its answers fill FriendDataManager, and are told by events:
//   "MTID_SC_ADD_FRIEND", "MTID_SC_DELETE_FRIEND"   uid, whether he is followed now
//   "MTID_FETCH_FOLLOW_LIST"     the shared FetchFollowUidListStateResponse, for ConcernRoomList
//   "MTID_FETCH_FOLLOW_ROOM"     the shared RoomBriefInfo, empty when there is no game to watch
//   "MTID_FETCH_PLAYER_STATUS"   state, uid
class FriendRspService : public SingletonBase<FriendRspService> {
 public:
  void Process(const FgwReply& reply);
};
