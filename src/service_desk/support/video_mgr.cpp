/*
 * Carries the media requests of the support chat to the media server and its answers back to
 * MediaManager. Uploads and downloads leave through the same SendMsgToStatesSvr and differ there
 * only in message id and timeout. Their answers come together again in Process, which tells them
 * apart by that id and decodes each with its own type.
 */
#include "service_desk/support/video_mgr.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "net/codec/net_message.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/fgw_net_events.h"
#include "service_desk/messages/uploadsvr.pb.h"
#include "service_desk/support/media_manager.h"

void VideoMgrCommand::SendMedioResources(const UploadSvr::UploadVideoRequest& request) {
  Log::Info(MT::Chat, u"SendMedioResources"_s);
  SendMsgToStatesSvr(UploadSvr::MTID_UPLOAD_VIDEO, request, 6);
}

void VideoMgrCommand::SendDownpMessage(const UploadSvr::DownloadVideoRequest& request) {
  Log::Info(MT::Chat, u"SendDownpMessage MTID_DOWNLOAD_VIDEO msgid:1001 %1   %2   %3"_s.arg(
                          QString::fromStdString(request.server_file_name()),
                          QString::number(request.session_id()), QString::number(request.package_index())));
  SendMsgToStatesSvr(UploadSvr::MTID_DOWNLOAD_VIDEO, request, 9);
}

void VideoMgrCommand::SendMsgToStatesSvr(int messageId, const google::protobuf::MessageLite& request,
                                         int timeOut) {
  // The request may go to whichever media server the channel picks, as no particular one is named.
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, FgwNetEvents::MediaServer, ChannelMgr::kAnyServer,
                                       timeOut);
}

// A request that timed out is sent again by its own timer, which also covers one that a reconnection dropped.
void VideoMgrService::Process(int result, int messageId, const QByteArray& body) {
  const QString arrival = u"msgID: %1 result: %2"_s.arg(messageId).arg(result);
  // A failed result ends here: the body isn't decoded, and MediaManager isn't told of the failure
  // from this place.
  if (result != 0) return Log::Error(MT::Chat, u"video: VideoMgrService ServiceProcess "_s + arrival);
  Log::Info(MT::Chat, u"video: ideoMgrService ServiceProcess  "_s + arrival);
  if (messageId == UploadSvr::MTID_UPLOAD_VIDEO) {
    // A body that can't be decoded gives an empty reply, and then MediaManager isn't called at
    // all.
    if (const auto reply = NetMessage::DecodeProto<UploadSvr::UploadVideoResponse>(body))
      MediaManager::Inst().UploadMediaRsp(*reply);
  } else if (messageId == UploadSvr::MTID_DOWNLOAD_VIDEO) {
    if (const auto reply = NetMessage::DecodeProto<UploadSvr::DownloadVideoResponse>(body))
      MediaManager::Inst().DownloadMediaRsp(*reply);
  }
}
