#include "live/legacy/live_event_commands.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "net/native/nexa_service.h"

void LiveRoomLeaveReqCommand(const LiveShowKey& show) {
  Log::Info(MT::Live, u"send leave liveRoom"_s);
  NativeRecord key(NEXAMessage::TShowKey);
  key.Set("iGameID", show.iGameID).Set("iShowType", show.iShowType).Set("iShowID", show.iShowID);
  NativeRecord request(NEXAMessage::U2TMsgLeaveBroadcastPara);
  request.Set("cmdId", static_cast<int>(NEXAMessage::VantaToNEXA::LeaveBroadcast))
      .SetPart("stShowKey", key)
      .Set("iVersion", 1);
  NEXAService::Inst().OnNEXAMessage(request);
}
