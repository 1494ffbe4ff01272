/*
 * Registers the handler that passes the video record service's gateway replies, with result, id
 * and body, to their processor.
 */
#include "records/records_services.h"

#include "net/gateway/fgw_net_events.h"
#include "net/messages/constcfg.pb.h"
#include "records/keeping/video_smart_record_chess.h"

void StartRecordsServices() {
  FgwNetEvents::Inst().SetHandler(ConstCfg::SVR_TYPE_VIDEO_SMART_RECORD_CHESS_SVR, [](const FgwReply& reply) {
    VideoSmartRecordChessNetEvent::Process(reply.result, reply.messageId, reply.body);
  });
}
