#pragma once

#include <QByteArray>

namespace google::protobuf {
class MessageLite;
}
namespace UploadSvr {
class DownloadVideoRequest;
class UploadVideoRequest;
}  // namespace UploadSvr

// The requests to the media server, one for each packet. MediaManager decides when they leave.
struct VideoMgrCommand {
  static void SendMedioResources(const UploadSvr::UploadVideoRequest& request);
  static void SendDownpMessage(const UploadSvr::DownloadVideoRequest& request);
  static void SendMsgToStatesSvr(int messageId, const google::protobuf::MessageLite& request, int timeOut);
};

// Hands its answers to MediaManager.
struct VideoMgrService {
  static void Process(int result, int messageId, const QByteArray& body);
};
