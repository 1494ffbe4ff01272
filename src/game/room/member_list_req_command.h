#pragma once

#include <google/protobuf/message_lite.h>

#include <vector>

#include "engine/singleton.h"
#include "game/messages/game.pb.h"

// Who is in a room: asks the member-list server. See MemberListRspService for the answers.
class MemberListReqCommand : public SingletonBase<MemberListReqCommand> {
 public:
  using RoomKey = proto::game::RoomKey;
  void SubMemberOnEnter(const RoomKey& roomKey);
  void UnsubMemberOnExit(const RoomKey& roomKey);
  void HeartBeatMemberList(const std::vector<RoomKey>& roomKeys);
  void FetchRoomMemberList(const RoomKey& roomKey, int page, int sortType);  // pages from 1, eight orders
  void SendMsgToGameSvr(int messageId, const google::protobuf::MessageLite& request);
};
