#pragma once

#include <QString>

#include <map>

#include "engine/singleton.h"
#include "foundation/tools/common_tool.h"

struct RoomBrocastSeq {
  void Init() { BrocastSeq = 0; }
  int BrocastSeq = 0;  // the number of the last operation taken; 0: none yet
  int followers = 0;   // they share the client's place in the room
};

// How far the client has followed each broadcast room. The heartbeats report it.
class RoomBrocastSeqMgr : public SingletonBase<RoomBrocastSeqMgr> {
 public:
  RoomBrocastSeq& GetRoomBrocastSeq(const QString& strRoomKey) { return rooms_[strRoomKey]; }
  RoomBrocastSeq& GetRoomBrocastSeq(const proto::game::RoomKey& roomKey) {
    return GetRoomBrocastSeq(CommonTool::GetRoomKeyString(roomKey));
  }

 private:
  std::map<QString, RoomBrocastSeq> rooms_;
};
