#pragma once

#include <QByteArray>

#include "engine/singleton.h"

// Turns what the broadcast servers send into events (live_events.h), and opens a room's screen once the room
// is entered. Besides those of a room it fires, each with the shared message:
//   LIVE_SVR_GET_SVR_INFO_BY_SHARE_INFO   GetBroadCastSvrInfoByShareResponse
//   NEW_HALL_ROOMLIST_NETWORK_RSP         FetchRoomResult
//   "GET_ROOM_LIST_BY_UID"                whether it succeeded, and then the GetRoomListByUidResponse
class BroadcastService : public SingletonBase<BroadcastService> {
 public:
  void BroadcastSvrMgrProcess(int result, int msgID, const QByteArray& bytes);
  void BroadcastSvrProcess(int result, int msgID, const QByteArray& bytes);
  void BroadcastWinRateProcess(int result, int msgID, const QByteArray& bytes);
  static void TellCannotEnter();

  // Each holds for the next answer only.
  bool IsGMEnterLive = false;  // for a moderator: a room that was looked up is not entered
  bool IsGMView = false;       // for a moderator: an entered room opens UIGMLiveView
  bool IsPressed = false;      // somebody waits for the room, and hears when it is gone
};
