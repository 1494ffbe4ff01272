/*
 * Sends the chat manager server a count request for the room key that stands for everybody, and
 * returns without waiting for the number.
 */
#include "game/room/misc_commands.h"

#include "chat/messages/chat_mgr.pb.h"
#include "foundation/tools/common_tool.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"

void MiscCommands::RequestGetAllPeopleNumber() {
  proto::chat_mgr::GetCountPlayerByRoomKeyRequest request;
  *request.mutable_room_key() = CommonTool::GetRoomKey(0, 0, 0, 0);  // all zeros: everybody
  ChannelMgr::Inst().SendFGWChannelMsg(proto::chat_mgr::GET_COUNT_PLAYER_BY_ROOM_KEY, request,
                                       ConstCfg::CHAT_SVR_MGR);
}
