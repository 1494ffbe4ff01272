#pragma once

#include <QString>

#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "engine/singleton.h"
#include "live/messages/broadcast_svr_mgr.pb.h"

struct RoomVisit;

// Requests to the broadcast manager, which knows all rooms, and to the servers that hold them. To watch a
// room of which only the key is known: GetBroadcastSvrInofBySharInfo(key); its screen opens by itself. For a
// press, WatchRoom(key) also tells when the room is gone.
class BroadcastCommand : public SingletonBase<BroadcastCommand> {
 public:
  using RoomKey = proto::game::RoomKey;
  using Request = google::protobuf::MessageLite;

  // --- the manager ---
  void GetHomeRoomListRequest(int startIndex, int count);
  void GetRoomListByTypeRequest(int roomType, int startIndex, int count);
  void GetRoomListByUidList(const std::vector<qint64>& uidList);
  void GET_OB_PLAYER_COUNT(const std::optional<RoomKey>& req = {});  // none: of CurBrocastRoomKey
  void GetBroadCastSvrInfoRequest(const proto::broadcast_svr_mgr::GetBroadCastSvrInfoRequest& request);
  void GetBroadcastSvrInofBySharInfo(const RoomKey& roomKey, const QString& tag = {});
  void WatchRoom(const RoomKey& roomKey);

  // --- a room: each request goes to the server on which that room was entered ---
  void SetBroadcastSvrTagert(int SvrType, int SvrID) { target_ = {SvrType, SvrID}; }  // of the next one
  void EnterBroadcastRequest(const RoomKey& roomKey) {
    EnterBroadcastRequest(roomKey, target_.type, target_.id);
  }
  void EnterBroadcastRequest(const RoomKey& roomKey, int svrType, int svrID);
  void EnterAgain(const std::shared_ptr<RoomVisit>& visit);
  void EnterBroadcastRoom(const proto::broadcast_svr_mgr::GetBroadCastSvrInfoByShareResponse& info,
                          bool isGM);
  void LeaveRoomRequest(const RoomKey& roomKey);
  void GetRoomInfoRequest(const RoomKey& roomKey);
  void HeartBeatRequest(int seq, const RoomKey& roomKey);

  void GetWinRateRequest(const RoomKey& roomKey, int start, int stop);

  void SendMsgToBroadcstSvrMgr(int msgID, const Request& request);
  void SendMsgToBroadcstSvr(int msgID, const Request& request, const RoomKey& roomKey,
                            std::shared_ptr<RoomVisit> visit = nullptr);
  void SendMsgToSvr(int msgID, const Request& request, int svrType, int svrID,
                    std::shared_ptr<RoomVisit> visit = nullptr);

  std::optional<RoomKey> CurBrocastRoomKey;  // the room whose details came last

 private:
  struct Server {
    int type = 0, id = 0;
  };
  void LookUp(const RoomKey& roomKey, const QString& tag, bool isPressed);

  Server target_;
  std::map<QString, Server> serverOfRoom_;
};
