/*
 * Gathers pages of broadcast rooms into one list for each room type. A page is laid down room by
 * room from its start index, and readers get a copy of the list.
 */
#include "live/legacy/broadcast_model.h"

#include "engine/literals.h"
#include "foundation/log.h"

int BroadcastModel::AddToBroadCastRoomList(int roomType, qint64 index,
                                           const BroadcastRoomList::value_type& room) {
  if (lists_.try_emplace(roomType, 1, room).second) return kNewList;
  BroadcastRoomList& list = lists_[roomType];
  // A list never has holes: with 3 rooms, index 2 replaces, 3 appends and 4 is refused.
  if (index < 0 || index > std::ssize(list)) {
    Log::Error(MT::Live, u"AddToBroadCastRoomList exception: no place %1"_s.arg(index));
    return kBeyondEnd;
  }
  (index == std::ssize(list) ? list.emplace_back() : list[index]) = room;
  return kPlaced;
}

int BroadcastModel::AddToBroadCastRoomList(const proto::broadcast_svr_mgr::FetchRoomResult& page) {
  qint64 index = page.start_index();
  for (const auto& room : page.sort_rooms()) AddToBroadCastRoomList(page.room_type(), index++, room);
  return kPlaced;
}

BroadcastRoomList BroadcastModel::GetBoardCastListByType(int roomType) const {
  const auto list = lists_.find(roomType);
  return list == lists_.end() ? BroadcastRoomList() : list->second;
}
