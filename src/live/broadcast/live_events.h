#pragma once

#include <QString>

#include "foundation/event_types.h"
#include "foundation/tools/common_tool.h"

// The events of a broadcast room. Each is fired under its name followed by the room's key:
//   Msgs::Inst().Reg(RoomEvent(LiveMsgID::CV_REFRESH_TIMER, key), this, …);
namespace LiveMsgID {

// From the server, each with its shared message.
inline constexpr char SC_GET_ROOM_INFO[] = "SC_GET_ROOM_INFO";        // GetRoomInfoResponse
inline constexpr char SC_OPERATION_NOTIFY[] = "SC_OPERATION_NOTIFY";  // OperationNotify
inline constexpr char SC_RESET_NOTIFY[] = "SC_RESET_NOTIFY";          // AllOperationNotify
inline constexpr char SC_ENV_INFO_NOTIFY[] = "SC_ENV_INFO_NOTIFY";    // EnvInfoNotify
inline constexpr char CLOSE_NOTIFY[] = "CLOSE_NOTIFY";                // RoomKey
inline constexpr char GET_WINRATE[] = "GET_WINRATE";                  // GetWinRateResponse

// From a LiveControllerBase to its view.
inline constexpr char CV_GAME_INIT[] = "CV_GAME_INIT";          // the shared GameRule, black, white
inline constexpr char CV_REFRESH_BOADR[] = "CV_REFRESH_BOADR";  // BoardRedreshDataDto, on the typed table
inline constexpr char CV_REFRESH_GAMEINFO[] = "CV_REFRESH_GAMEINFO";
inline constexpr char CV_REFRESH_TIMER[] = "CV_REFRESH_TIMER";
inline constexpr char CV_SET_LIVE_RESULT[] = "CV_SET_LIVE_RESULT";  // LiveResult

}  // namespace LiveMsgID

inline QString RoomEvent(const char* name, const proto::game::RoomKey& room) {
  return QString::fromLatin1(name) + CommonTool::GetRoomKeyString(room);
}
inline QString RoomEvent(eEventType event, const proto::game::RoomKey& room) {
  return EventName(event) + CommonTool::GetRoomKeyString(room);
}
