/*
 * Builds the running game's room key from the room values stored last.
 */
#include "state/game_svr_mgr.h"

#include "foundation/tools/common_tool.h"

proto::game::RoomKey GameSvrMgr::GetRoomKey() const {
  return CommonTool::GetRoomKey(Server_type, Server_id, Room_id, createTime);
}
