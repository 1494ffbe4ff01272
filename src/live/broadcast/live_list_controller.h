#pragma once

#include <QObject>

#include <map>
#include <vector>

#include "engine/args.h"
#include "live/messages/broadcast_svr_mgr.pb.h"

using BroadcastRoomList = std::vector<proto::broadcast_svr_mgr::SortedRoomBriefInfo>;

// A room in which followed players are.
struct SortConcernLiveRoom {
  int concernCount = 0;
  proto::broadcast_svr_mgr::BroadCastRoomBriefInfo roomInfo;

  // Positive: this one is shown first. Two running games in different phases are equal whatever else is true
  // of them, so this is no order that std::sort may be given.
  int CompareTo(const SortConcernLiveRoom& other) const;
};

// Fetches and keeps the lists of rooms, one for each room type, and enters a room from them.
class LiveListController : public QObject {
  Q_OBJECT

 public:
  static constexpr int kHome = 0, kFollowed = 3;  // in place of a room type
  static constexpr int kRooms = 50;               // in a list

  explicit LiveListController(QObject* parent);

  void RequestRoomList(int roomtype, int startIndex, int count, bool isConcern);
  const BroadcastRoomList& GetRoomlistByType(int type) { return lists_[type]; }
  void OnItemClick(int tab, int index);

 signals:
  void listArrived(int roomType);

 private:
  void OnRequestRoomList(const Args& args);
  void OnConcernRoomKeyRsp(const Args& args);
  void OnRspConcernRoomList(const Args& args);
  void ListFollowedRooms();

  std::map<int, BroadcastRoomList> lists_;
  std::map<QString, SortConcernLiveRoom> cacheRoomDict_;  // of the running fetch
  int batchesLeft_ = 0;
  bool isIncomplete_ = false;
};
