#pragma once

#include <QtGlobal>

#include "engine/singleton.h"
#include "game/messages/game.pb.h"

// Where the running game lives and which one it is. Values stay until the
// next game overwrites them.
class GameSvrMgr : public SingletonBase<GameSvrMgr> {
 public:
  int Server_type = 0, Server_id = 0, Room_id = 0;
  quint64 Chess_id = 0;   // the game's record
  qint64 createTime = 0;  // of the room

  void SetGameInfo(int serverType, int serverId, int roomId) {
    Server_type = serverType;
    Server_id = serverId;
    Room_id = roomId;
  }
  void SetChessID(quint64 id) { Chess_id = id; }
  void SetCreateTime(qint64 time) { createTime = time; }
  int GameSvrType() const { return Server_type; }
  int GameSvrId() const { return Server_id; }
  int GameSvrRoomId() const { return Room_id; }
  quint64 GameChessId() const { return Chess_id; }
  qint64 GameCreateTime() const { return createTime; }
  proto::game::RoomKey GetRoomKey() const;
};
