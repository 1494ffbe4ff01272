/*
 * Turns events of a recorded or watched game into requests: entering a record room and setting its
 * result go through LiveCommands, leaving a broadcast goes as a native record to NEXAService.
 */
#include "live/legacy/live_event_commands.h"

#include "board/rooms/live_room.h"
#include "board/rooms/room_manage.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "live/record_chess/live_commands.h"
#include "net/native/nexa_service.h"

void LiveEnterRoomCommand(const proto::game::RoomKey& recordRoom) {
  LiveCommands::Inst().EnterRoom(Session::Inst().uid, recordRoom);
}

void LiveResultCommand::OnJudgeReq(const RecordResult& result) {
  const qint64 uid = Session::Inst().uid;
  const auto room = RoomManage::Inst().GetCurRecordBookRoom();
  // The key is dereferenced below, so a room without one ends here, as does a player who is not
  // its recorder.
  if (!room->roomKey || !room->Game().IsExplainer(uid)) return;
  LiveCommands::Inst().SetLiveResult(uid, *room->roomKey, result.stoneColor, static_cast<int>(result.points),
                                     result.endType);
}

void LiveRoomLeaveReqCommand(const LiveShowKey& show) {
  Log::Info(MT::Live, u"send leave liveRoom"_s);
  // The show key is a record of its own, and is filled before it is set into the request as a
  // part.
  NativeRecord key(NEXAMessage::TShowKey);
  key.Set("iGameID", show.iGameID).Set("iShowType", show.iShowType).Set("iShowID", show.iShowID);
  NativeRecord request(NEXAMessage::U2TMsgLeaveBroadcastPara);
  request.Set("cmdId", static_cast<int>(NEXAMessage::VantaToNEXA::LeaveBroadcast))
      .SetPart("stShowKey", key)
      .Set("iVersion", 1);
  NEXAService::Inst().OnNEXAMessage(request);
}
