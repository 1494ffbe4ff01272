#pragma once

#include <QByteArray>

#include "engine/singleton.h"
#include "game/messages/game.pb.h"

// Tells the server that counts watchers in which rooms the player is. The heartbeat alone is enough for it.
class ObserverServerCommand : public SingletonBase<ObserverServerCommand> {
 public:
  void UserEnterRoomRequest(const proto::game::RoomKey& roomKey);
  void UserLeaveRoomRequest(const proto::game::RoomKey& roomKey);
  void USER_ROOM_HEARTBEAT(const proto::game::RoomKey& roomKey);
  void SendMsgToGameSvrMgr(int msgID);  // without a body
};

// Its answers are only logged.
class ObserverServerService : public SingletonBase<ObserverServerService> {
 public:
  void ObserverSvrProcess(int result, int msgID, const QByteArray& bytes);
};
