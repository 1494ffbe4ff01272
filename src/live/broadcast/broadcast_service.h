#pragma once

#include <QByteArray>

#include <memory>

#include "engine/singleton.h"
#include "game/messages/game.pb.h"
#include "net/gateway/request_context.h"
#include "ui/shell/awaited_page.h"

// A wish to see a room. Its look-up and its entry carry it, and their answers bring it back.
struct RoomVisit {
  RoomVisit(proto::game::RoomKey key, bool pressed) : room(std::move(key)), isPressed(pressed) {}

  proto::game::RoomKey room;
  bool isPressed;  // somebody waits for it, and hears when it can't be seen
  AwaitedPage page;
  int attempts = 3;
};

// Turns what the broadcast servers send into events (live_events.h), and opens a room's screen once the room
// is entered. Besides those of a room it fires, each with the shared message:
//   LIVE_SVR_GET_SVR_INFO_BY_SHARE_INFO   GetBroadCastSvrInfoByShareResponse
//   NEW_HALL_ROOMLIST_NETWORK_RSP         FetchRoomResult
//   "GET_ROOM_LIST_BY_UID"                whether it succeeded, and then the GetRoomListByUidResponse
class BroadcastService : public SingletonBase<BroadcastService> {
 public:
  using Context = RequestContext;  // of requests about a visit: a RoomVisit
  void BroadcastSvrMgrProcess(int result, int msgID, const QByteArray& bytes, const Context& visit = {});
  void BroadcastSvrProcess(int result, int msgID, const QByteArray& bytes, const Context& visit = {});
  void BroadcastWinRateProcess(int result, int msgID, const QByteArray& bytes);
  static void TellCannotEnter();

  // Each holds for the next answer only.
  bool IsGMEnterLive = false;  // for a moderator: a room that was looked up is not entered
  bool IsGMView = false;       // for a moderator: an entered room opens UIGMLiveView

  std::shared_ptr<RoomVisit> answeredVisit;  // while the answer to one of its requests is handled
};
