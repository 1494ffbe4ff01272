/*
 * Counts frames to decide when each kind of heartbeat is due, and sends it through the command
 * object or hook responsible. Update runs the regular schedule, while a restored gateway
 * connection triggers the watched rooms and the game-server manager at once. The watched rooms are
 * kept in one list without duplicates, compared by the text of their keys.
 */
#include "game/room/heartbeat_manager.h"

#include <algorithm>

#include "board/rooms/room_manage.h"
#include "chat/room/chat_manage.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/msgs.h"
#include "foundation/settings/app_data.h"
#include "foundation/tools/common_tool.h"
#include "game/game_hooks.h"
#include "game/manager/game_svr_mgr_command.h"
#include "game/room/member_list_req_command.h"
#include "game/session/game_svr_command.h"
#include "net/gateway/channel_mgr.h"
#include "players/friends/friend_svr.h"
#include "state/game_svr_mgr.h"

// True on multiples of the given number, so 600 hits frames 600, 1200 and so on. Zero must not get
// here, as the modulo would be undefined.
static bool IsTime(int frames) {
  return FrameLoop::Inst().FrameCount() % frames == 0;
}

static auto SameRoom(const proto::game::RoomKey& roomKey) {
  return [text = CommonTool::GetRoomKeyString(roomKey)](const proto::game::RoomKey& other) {
    return CommonTool::GetRoomKeyString(other) == text;
  };
}

void HeartbeatManager::AddRoomKey(const RoomKey& roomKey) {
  if (std::none_of(liveRoomKeys_.begin(), liveRoomKeys_.end(), SameRoom(roomKey)))
    liveRoomKeys_.push_back(roomKey);
}

void HeartbeatManager::RemoveRoomKey(const RoomKey& roomKey) {
  std::erase_if(liveRoomKeys_, SameRoom(roomKey));
}

void HeartbeatManager::Create() {
  Msgs::Inst().Reg(eEventType::OnFGWChannelConnected, this, &HeartbeatManager::OnFGWReconnectSuccess);
}

// The servers may have missed us while the link was down.
void HeartbeatManager::HeartbeatImmediately() {
  LiveHeartbeat();
  GameSvrMgrCommand::Inst().SendHearBeatToGameSvrMgr();
}

void HeartbeatManager::Update() {
  if (IsTime(600)) LiveHeartbeat();
  UpdateGameHeartbeat();
  if (IsTime(3600)) GameSvrMgrCommand::Inst().SendHearBeatToGameSvrMgr();
  if (IsTime(3600)) FriendReqCommand::Inst().FriendHeartbeat();
  if (IsTime(300)) ChatManage::Inst().HeartBeat();
}

void HeartbeatManager::LiveHeartbeat() {
  if (!AppData::Inst().IsNewBroardCastUser || liveRoomKeys_.empty()) return;
  // The loop runs over a copy, so a hook that adds or removes a room can't invalidate it.
  const std::vector<RoomKey> rooms = liveRoomKeys_;
  for (const RoomKey& room : rooms) {
    GameHooks::Inst().beatBroadcast(room);
    GameHooks::Inst().beatObserver(room);
  }
  MemberListReqCommand::Inst().HeartBeatMemberList(rooms);
}

void HeartbeatManager::UpdateGameHeartbeat() {
  if (!ChannelMgr::Inst().FGWChannelIsConnected()) return;
  const int configured = GameConfigMgr::Inst().GameSvrHeartBeatGapFrame;
  // Zero or a negative setting falls back to 60, which also keeps zero out of IsTime.
  const int gap = configured > 0 ? configured : 60;
  if (IsTime(gap)) {
    const auto room = RoomManage::Inst().PlayRoomInst();
    if (room->GetGameTime().GetGameState() != RoomGameStatus::RGS_PLAY) return;
    GameSvrCommand::Inst().HeartBeatRequest();
    // Multiples of ten gaps are also multiples of the gap, so nesting this check loses no beat:
    // with 60 it is due every 600 frames.
    if (IsTime(10 * gap) && room->GetRoomKey())
      MemberListReqCommand::Inst().HeartBeatMemberList({*room->GetRoomKey()});
  }
  if (IsTime(240)) GameHooks::Inst().beatObserver(GameSvrMgr::Inst().GetRoomKey());
}
