#pragma once

#include <QObject>

#include <map>
#include <optional>
#include <vector>

#include "engine/singleton.h"
#include "players/messages/friends.pb.h"
#include "players/messages/userinfo.pb.h"

// Which requests of one fetch have been answered.
struct BatchReqByIndex {
  explicit BatchReqByIndex(int count = 1) : reqCount(std::max(count, 1)) { InitDict(); }
  void InitDict();
  void OnRsp(int index);
  bool IsAllRsp() const;

  int reqCount;
  std::map<int, bool> rspIndexDict;
};

// The players whom the signed-in player follows: their states, and their records in the order in which they
// are shown. WEventType::ShowFriendList is fired, under its name, when the records have changed; with `true`
// when a list should stay where it is scrolled to.
class FriendDataManager : public QObject, public SingletonBase<FriendDataManager> {
 public:
  using States = std::vector<proto::friends::FollowStateUser>;
  using Record = proto::userinfo::UserSimpleInfo;
  static constexpr int batchUnit = 100;  // players in one request
  static constexpr int kSingle = -1;     // the index of a request that belongs to no fetch

  void Init();

  States FollowStateList;   // the highest state first
  bool IsForceReq = false;  // the next list is taken even if its players and their order are the same
  // Their `occupation` is the rank of the certification, not its code.
  const std::vector<Record>& FriendInfoList() const { return friendInfoList_; }
  std::optional<int> StateOf(qint64 uid) const;

  bool IsStateListChanged(States& newList) const;  // sorts the new list too
  void SortFollowStateList();
  void SortUserInfoList();
  void ReqUserInfoList();
  void ReqUserInfo(qint64 uid);
  void SetUserInfoList(const google::protobuf::RepeatedPtrField<Record>& userList, int index);
  void AddFriend(qint64 uid, int state);
  void DelFriend(qint64 uid);
  static void ChangeOccupation(Record& record);

 private:
  std::vector<Record> friendInfoList_;
  BatchReqByIndex batch_;
};
