/*
 * Keeps the followed players in two lists: their states, and their full records fetched from the
 * user service. ReqUserInfoList asks for the records in numbered batches, and SetUserInfoList
 * merges each answer, announcing the list once all batches are in. Adding a player fetches one
 * record outside the batches; removing one needs no request. The state list is the authority: a
 * record is taken in only for a player on it.
 */
#include "players/friends/friend_data_manager.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

#include "foundation/display/ui_helper.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "players/friends/user_info_svr.h"

using proto::friends::FollowStateUser;

namespace {

// Highest state first. Being stable, it keeps players of equal state in the order they came in.
void SortByState(FriendDataManager::States& states) {
  std::ranges::stable_sort(states, std::greater(), &FollowStateUser::state);
}

void ShowFriendList(const Args& args = {}) {
  Msgs::Inst().Fire(EventName(WEventType::ShowFriendList), args);
}

}  // namespace

void BatchReqByIndex::InitDict() {
  for (int index = 0; index < reqCount; ++index) rspIndexDict[index] = false;
}

void BatchReqByIndex::OnRsp(int index) {
  // An unknown number is ignored instead of being added as a new entry.
  if (rspIndexDict.contains(index)) rspIndexDict[index] = true;
}

bool BatchReqByIndex::IsAllRsp() const {
  return std::ranges::all_of(rspIndexDict, [](const auto& entry) { return entry.second; });
}

void FriendDataManager::Init() {
  connect(&Session::Inst(), &Session::LoggedOut, this, [this] {
    FollowStateList.clear();
    friendInfoList_.clear();
  });
}

std::optional<int> FriendDataManager::StateOf(qint64 uid) const {
  const auto found = std::ranges::find(FollowStateList, uid, &FollowStateUser::uid);
  return found == FollowStateList.end() ? std::nullopt : std::optional(found->state());
}

// Also sorts the caller's list. Only the order of uids is compared: if states 2, 1 become 3, 1 for
// the same two players, the answer is false.
bool FriendDataManager::IsStateListChanged(States& newList) const {
  SortByState(newList);
  return !std::ranges::equal(newList, FollowStateList, {}, &FollowStateUser::uid, &FollowStateUser::uid);
}

void FriendDataManager::SortFollowStateList() {
  SortByState(FollowStateList);
}

void FriendDataManager::SortUserInfoList() {
  std::unordered_map<qint64, int> states;
  for (const FollowStateUser& player : FollowStateList) states.emplace(player.uid(), player.state());
  std::ranges::sort(friendInfoList_, std::greater(), [&](const Record& record) {
    const auto& info = record.base_info();
    // Compared from left to right, larger first. Inverting the uid turns its order round, so with
    // all else equal the smaller uid leads. A record without a state counts as 0.
    return std::tuple(states[info.uid()], info.occupation(), record.grade(), ~info.uid());
  });
}

void FriendDataManager::ReqUserInfoList() {
  friendInfoList_.clear();
  if (FollowStateList.empty()) return ShowFriendList();  // or a waiting screen would never learn it
  const int players = static_cast<int>(FollowStateList.size());
  // Rounds up: with a batchUnit of 20, 41 players make (41 + 19) / 20 = 3 requests, the last for
  // one player.
  batch_ = BatchReqByIndex((players + batchUnit - 1) / batchUnit);
  for (int index = 0; index < batch_.reqCount; ++index) {
    std::vector<qint64> uids;
    for (int i = index * batchUnit; i < std::min(players, (index + 1) * batchUnit); ++i)
      uids.push_back(FollowStateList[i].uid());
    UserInfoSvrCommand::Inst().FetchUserInfoList(uids, index);
  }
}

void FriendDataManager::ReqUserInfo(qint64 uid) {
  UserInfoSvrCommand::Inst().FetchUserInfoList({uid}, kSingle);
}

void FriendDataManager::SetUserInfoList(const google::protobuf::RepeatedPtrField<Record>& userList,
                                        int index) {
  // Followed players who have no record yet. Erasing a uid as its record is added drops repeats,
  // and players unfollowed while the request was out.
  std::unordered_set<qint64> missing;
  for (const FollowStateUser& player : FollowStateList) missing.insert(player.uid());
  for (const Record& record : friendInfoList_) missing.erase(record.base_info().uid());
  // The occupation is converted on the stored copy as it is added, so no stored record is
  // converted twice.
  for (const Record& record : userList)
    if (missing.erase(record.base_info().uid())) ChangeOccupation(friendInfoList_.emplace_back(record));
  // A single answer belongs to no batch and is announced at once.
  if (index != kSingle) {
    batch_.OnRsp(index);
    if (!batch_.IsAllRsp()) return;
  }
  SortUserInfoList();
  ShowFriendList();
}

// A player already on the list is left as is, state included. The list is announced when the
// record arrives.
void FriendDataManager::AddFriend(qint64 uid, int state) {
  if (StateOf(uid)) return;
  FollowStateUser& player = FollowStateList.emplace_back();
  player.set_uid(uid);
  player.set_state(state);
  SortFollowStateList();
  ReqUserInfo(uid);
}

void FriendDataManager::DelFriend(qint64 uid) {
  std::erase_if(FollowStateList, [uid](const FollowStateUser& player) { return player.uid() == uid; });
  std::erase_if(friendInfoList_, [uid](const Record& record) { return record.base_info().uid() == uid; });
  SortUserInfoList();
  ShowFriendList(MakeArgs(true));
}

// Replaces the received occupation with the value that SortUserInfoList compares. The input is
// overwritten, so call it once per record.
void FriendDataManager::ChangeOccupation(Record& record) {
  record.mutable_base_info()->set_occupation(UIHelper::GetOrderAttType(record.base_info().occupation()));
}
