#pragma once

#include "engine/singleton.h"
#include "live/broadcast/live_list_controller.h"

// Lists of rooms put together from pages. The main page shows one page only, and keeps that itself.
class BroadcastModel : public SingletonBase<BroadcastModel> {
 public:
  static constexpr int kPlaced = 0, kNewList = 100, kBeyondEnd = -1;

  int AddToBroadCastRoomList(int roomType, qint64 index, const BroadcastRoomList::value_type& room);
  int AddToBroadCastRoomList(const proto::broadcast_svr_mgr::FetchRoomResult& page);
  BroadcastRoomList GetBoardCastListByType(int roomType) const;

  proto::broadcast::RoomKey BroadcastRoomKey;

 private:
  std::map<int, BroadcastRoomList> lists_;
};
