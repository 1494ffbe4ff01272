/*
 * Takes a move back in the recording room and, when asked, passes the protobuf reply on to the
 * dispatcher's listeners as a plain struct.
 */
#include "net/native/legacy/nexa_live_process.h"

#include "board/rooms/live_room.h"
#include "board/rooms/room_manage.h"
#include "net/native/nexa_service.h"
#include "protocol/transit/messages/legacyvespra.pb.h"
#include "protocol/transit/messages/transit.pb.h"

void NEXALiveProcess::OnUndoSetPieceResponse(const proto::UndoSetPieceResponse& reply, bool dispatch) {
  // Happens whatever the flag says, and even without a uid, where uid() gives the field's default.
  RoomManage::Inst().GetCurRecordBookRoom()->OnRetractConfirm(reply.uid(), true);
  if (!dispatch || !reply.has_uid()) return;
  // Filled by position, so the order here matters.
  const UnDoSetPieceResponse undone{reply.error_code(), static_cast<int32_t>(reply.uid()),
                                    reply.room_no(),    static_cast<int32_t>(reply.undoer()),
                                    reply.step(),       reply.from_source(),
                                    reply.next_move()};
  NEXAService::Inst().dispatcher->Dispatch(LegacyVespra::MTID_SC_UNDO_SET_PIECE_OTHER,
                                           QVariant::fromValue(undone));
}
