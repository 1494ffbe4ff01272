/*
 * Fetches lists of broadcast rooms, keeps them by room type and enters a room picked from one.
 * Ordinary lists arrive ready from the server through OnRequestRoomList. The list of followed
 * players' rooms is put together here: the followed uids are asked for in batches, the answers
 * gather in cacheRoomDict_, and ListFollowedRooms ranks them once the last batch is answered. Both
 * ways end in lists_ and the listArrived signal, and OnItemClick reads the same lists.
 */
#include "live/broadcast/live_list_controller.h"

#include <algorithm>

#include "board/rooms/room_manage.h"
#include "engine/clock.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/tools/common_tool.h"
#include "http/cgi/cgi_maker.h"
#include "live/broadcast/broadcast_command.h"
#include "live/broadcast/broadcast_service.h"
#include "live/broadcast/live_info_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "players/friends/friend_svr.h"
#include "players/messages/friends.pb.h"
#include "state/user_info_data.h"
#include "ui/tips/reply_ring.h"
#include "ui/ui_manager.h"

using proto::broadcast::RoomBriefInfo;
using proto::broadcast::UserInfo;

namespace {

// Looks at the first two players at most. A missing one counts as 0, so a room without players
// yields 0.
int BestOfPlayers(const RoomBriefInfo& room, int32_t (UserInfo::*value)() const) {
  const auto of = [&](int i) { return i < room.game_users_size() ? (room.game_users(i).*value)() : 0; };
  return std::max(of(0), of(1));
}

// Gives 1, 0 or -1. For tuples the first element that differs decides, so their order of elements
// is the order of importance.
template <class T>
int SignOfOrder(const T& a, const T& b) {
  return (a > b) - (a < b);
}

}  // namespace

int SortConcernLiveRoom::CompareTo(const SortConcernLiveRoom& other) const {
  const RoomBriefInfo &own = roomInfo.room_info(), &others = other.roomInfo.room_info();
  const auto isRunning = [](const RoomBriefInfo& room) {
    return room.state() < proto::broadcast::STATE_OVER;
  };
  // Watchers count in full tens, so small differences don't matter: 49 and 45 both give 4, while
  // 50 gives 5.
  const auto interest = [&](int followed, const RoomBriefInfo& room) {
    return std::tuple(followed, (qint64(room.ob_count()) + room.pc_ob_count()) / 10, isRunning(room));
  };
  // Attestation 1 becomes (true, -1), 3 becomes (true, -3) and 0 becomes (false, 0), which ranks
  // them 1, 3, 0. Grade and then the later creation time decide between equals.
  const auto players = [](const RoomBriefInfo& room) {
    const qint64 attestation = BestOfPlayers(room, &UserInfo::attestation);  // the lower the better; 0: none
    return std::tuple(attestation != 0, -attestation, BestOfPlayers(room, &UserInfo::grade),
                      room.create_time());
  };
  if (const int order = SignOfOrder(interest(concernCount, own), interest(other.concernCount, others)))
    return order;
  // A tie on interest means that both rooms run or neither does, so testing one of them is enough.
  return isRunning(own) && own.state() != others.state() ? 0 : SignOfOrder(players(own), players(others));
}

LiveListController::LiveListController(QObject* parent) : QObject(parent) {
  Msgs& bus = Msgs::Inst();
  bus.Reg(eEventType::NEW_HALL_ROOMLIST_NETWORK_RSP, this, &LiveListController::OnRequestRoomList);
  bus.Reg(u"MTID_FETCH_FOLLOW_LIST"_s, this, &LiveListController::OnConcernRoomKeyRsp);
  bus.Reg(u"GET_ROOM_LIST_BY_UID"_s, this, &LiveListController::OnRspConcernRoomList);
}

void LiveListController::RequestRoomList(int roomtype, int startIndex, int count, bool isConcern) {
  // The followed list is always fetched whole: room type, start and count play no part in it.
  if (isConcern) return FriendReqCommand::Inst().FetchFollowStateList(FollowStateReqType::ConcernRoomList);
  if (count < 1) count = kRooms;
  if (roomtype == kHome) return BroadcastCommand::Inst().GetHomeRoomListRequest(startIndex, count);
  BroadcastCommand::Inst().GetRoomListByTypeRequest(roomtype, startIndex, count);
}

void LiveListController::OnRequestRoomList(const Args& args) {
  const auto result = Arg<std::shared_ptr<const proto::broadcast_svr_mgr::FetchRoomResult>>(args, 0);
  if (!result) return;
  // The whole list of this type is replaced, so a page fetched from a later startIndex takes the
  // place of the one before and is not appended.
  lists_[result->room_type()].assign(result->sort_rooms().begin(), result->sort_rooms().end());
  Log::Info(MT::Live, u"刷新观战列表 result.Count=%1"_s.arg(result->sort_rooms_size()));
  emit listArrived(result->room_type());
}

// --- the rooms of followed players ---

void LiveListController::OnConcernRoomKeyRsp(const Args& args) {
  constexpr int kBatch = 500;
  const auto reply = Arg<std::shared_ptr<const proto::friends::FetchFollowUidListStateResponse>>(args, 0);
  if (!reply) return;
  // Rounded up: 1200 uids make (1200 + 499) / 500 = 3 batches of 500, 500 and 200, and no uids
  // make none.
  std::vector<std::vector<qint64>> batches((reply->follow_size() + kBatch - 1) / kBatch);
  for (int i = 0; i < reply->follow_size(); ++i) batches[i / kBatch].push_back(reply->follow(i).uid());
  cacheRoomDict_.clear();
  // Set before the first request goes out, because each answer counts it down.
  batchesLeft_ = static_cast<int>(batches.size());
  isIncomplete_ = false;
  // With nobody followed no answer will come to trigger the listing, so the empty list is
  // published at once.
  if (batches.empty()) return ListFollowedRooms();
  for (const auto& uids : batches) BroadcastCommand::Inst().GetRoomListByUidList(uids);
}

void LiveListController::OnRspConcernRoomList(const Args& args) {
  if (const auto reply =
          Arg<std::shared_ptr<const proto::broadcast_svr_mgr::GetRoomListByUidResponse>>(args, 1))
    for (const auto& room : reply->broad_room_info()) {
      // An unknown key creates an entry with count 0. The first sighting therefore stores the
      // room, and a later one, in this batch or another, just raises the count.
      SortConcernLiveRoom& known = cacheRoomDict_[CommonTool::GetRoomKeyString(room.room_info().room_key())];
      if (known.concernCount++ == 0) known.roomInfo = room;
    }
  // A failed batch still counts as answered, so the rooms from the other batches get listed. If a
  // batch failed and no room was found at all, the former list stays and no signal is sent.
  isIncomplete_ |= !Arg<bool>(args, 0);
  // Where an answer is missing, nothing found doesn't mean that nobody plays.
  if (--batchesLeft_ <= 0 && !(isIncomplete_ && cacheRoomDict_.empty())) ListFollowedRooms();
}

void LiveListController::ListFollowedRooms() {
  const qint64 self = UserInfoData::Inst().Self->uid;
  std::vector<const SortConcernLiveRoom*> sorted;
  for (const auto& [key, room] : cacheRoomDict_) {
    const RoomBriefInfo& info = room.roomInfo.room_info();
    // Leaves out rooms on the record server and rooms in which the user plays.
    if (info.room_key().server_type() == ConstCfg::RECORD_CHESS_SVR ||
        std::ranges::any_of(info.game_users(),
                            [self](const UserInfo& player) { return player.uid() == self; }))
      continue;
    const SortConcernLiveRoom* next = &room;
    // Goes in front of the first room it beats and behind those it ties with. Inserting one by one
    // needs no consistent ordering, which CompareTo doesn't give.
    sorted.insert(std::ranges::find_if(sorted, [next](auto* other) { return next->CompareTo(*other) > 0; }),
                  next);
    // Drops the last as soon as there are 51, so the search above stays short however many rooms
    // were found.
    if (std::ssize(sorted) > kRooms) sorted.pop_back();
  }
  BroadcastRoomList& list = lists_[kFollowed];
  list.clear();
  for (const SortConcernLiveRoom* room : sorted) {
    auto& entry = list.emplace_back();
    *entry.mutable_room_info() = room->roomInfo.room_info();
    *entry.mutable_broadcast_svr_info() = room->roomInfo.broadcast_svr_info();
  }
  emit listArrived(kFollowed);
}

// --- entering ---

// The user's own running game is on a page already.
static bool GoToOwnGame(const proto::game::RoomKey& key) {
  UIManager& ui = UIManager::Inst();
  RoomManage& rooms = RoomManage::Inst();
  const RoomKeyPtr own = rooms.PlayRoomInst()->GetRoomKey();
  // The null test has to come first, since the last condition dereferences the key.
  if (!own || !rooms.IsPlayerInNormalGame() || !ui.GetExistUIView(UIType::UIGamingNormal) ||
      CommonTool::GetRoomKeyString(*own) != CommonTool::GetRoomKeyString(key))
    return false;
  ui.ShowUI(UIType::UIGamingNormal, {}, {}, UIManager::kSubId, true);
  return true;
}

void LiveListController::OnItemClick(int tab, int index) {
  // A tab without a list gets an empty one here, and then no index passes.
  if (index < 0 || index >= std::ssize(lists_[tab])) return;
  // A copy, because key refers into it and an arriving answer replaces the elements of the list.
  const auto entry = lists_[tab][index];
  const proto::game::RoomKey& key = entry.room_info().room_key();
  if (GoToOwnGame(key)) return;
  CGIMaker::IsSameDay(Clock::Inst().Now());
  // Cleared so that a value left from before doesn't open the moderator's view for this room.
  BroadcastService::Inst().IsGMView = false;
  // The room's entry is filled before the request to enter. A summary without its server ends
  // here, before the ring is shown or anything is sent.
  if (!LiveInfoMgr::SetLiveInfo(LiveInfoMgr::Inst().GetLiveInfo(key), entry))
    return BroadcastService::TellCannotEnter();
  ShowRingUntilReply();
  // The target is the broadcast server from the entry, not the server in the room key, and it is
  // set before the request is sent.
  BroadcastCommand::Inst().SetBroadcastSvrTagert(entry.broadcast_svr_info().server_type(),
                                                 entry.broadcast_svr_info().server_id());
  BroadcastCommand::Inst().EnterBroadcastRequest(key);
}
