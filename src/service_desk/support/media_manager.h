#pragma once

#include <QObject>

#include <deque>

#include "engine/singleton.h"
#include "service_desk/support/video_help.h"

namespace UploadSvr {
class DownloadVideoResponse;
class UploadVideoResponse;
}  // namespace UploadSvr

// Carries the support chat's files to and from the media server, packet by packet, with one request out in
// each direction. A packet without an answer is asked for again in its place, a few times; answers to
// anything but the request that is out are dropped. So a file arrives whole, or its failure is told.
class MediaManager : public QObject, public SingletonBase<MediaManager> {
 public:
  static constexpr double timespan = 10;  // seconds until a request counts as lost
  static constexpr int kTries = 4;
  // An event, followed by the file's path: how much of it is stored, from 0 to 1, or kFailed.
  inline static const QString kUploadProgress = QStringLiteral("MediaUpLoadProcess");
  static constexpr double kFailed = -1;

  void Init();
  // Once it is stored, the message that announces it is sent, whether or not the chat is still open. `stored`
  // gets what that message says, `done` whether it was sent.
  using Done = std::function<void(bool isSent)>;
  using Stored = std::function<void(const FileData& file)>;
  void UploadMediaReq(
      const QString& path, qint64 session, Done done = [](bool) {}, Stored stored = [](const FileData&) {});
  // Under the file's name, MediaDownLoadProcess tells how far it is (0 to 1) and Refesh_ChatVieoPlayer where
  // it lies; with an empty path, that it can't be had.
  void DownLoadMediaReq(const QString& serverFileName, int packetCount, qint64 session);

  void UploadMediaRsp(const UploadSvr::UploadVideoResponse& reply);
  void DownloadMediaRsp(const UploadSvr::DownloadVideoResponse& reply);

 private:
  struct Transfer {
    qint64 session = 0;
    FileData header;
    QString path, md5;  // of an upload
    Done done;
    Stored stored;
    VideoHelp::Packets packets;
    int index = 1, tries = 0;  // of the request that is out
  };

  void CheckUpLoadQue();
  void EndUpload(const QString& failure);
  void CheckDownLoadQue();
  void EndDownload(const QString& path);

  std::deque<Transfer> _UploadQueue, _DownLoadQueue;  // the first of each is under way
};
