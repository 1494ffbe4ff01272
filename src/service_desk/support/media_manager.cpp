/*
 * Moves files in numbered packets through two queues that work alike, one for each direction. The
 * front transfer sends the request for its current index and sets a timer. A matching answer
 * raises the index, while the timer runs the same function again and so repeats the request. A
 * transfer that is finished or has failed leaves its queue, and the next one starts. Progress and
 * results go out as Msgs events, and a stored upload goes on to the SupportOutbox, which sends the
 * message about it.
 */
#include "service_desk/support/media_manager.h"

#include <QDir>
#include <QFileInfo>

#include "engine/frame_loop.h"
#include "engine/storage/files.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "service_desk/messages/uploadsvr.pb.h"
#include "service_desk/support/support_outbox.h"
#include "service_desk/support/video_mgr.h"
#include "ui/ui_manager.h"

namespace {

// Separate names, so that cancelling the timer of one direction leaves the other's running.
const QString kUploadTimer = u"upload"_s, kDownloadTimer = u"download"_s;
const QString kUploadFailed = u"上传失败，请稍后重试"_s;

}  // namespace

void MediaManager::Init() {
  // The transfers dropped here get no call of done. Answers that still come find an empty queue
  // and are ignored.
  connect(&Session::Inst(), &Session::LoggedOut, this, [this] {
    FrameLoop::Inst().CancelAll(this);
    _UploadQueue.clear();
    _DownLoadQueue.clear();
    QDir(VideoHelp::localVideoFolder()).removeRecursively();  // they are not the next player's to see
  });
}

// --- Up ---

void MediaManager::UploadMediaReq(const QString& path, qint64 session, Done done, Stored stored) {
  if (!QFileInfo::exists(path)) Log::Warn(MT::Chat, path + u" No Exists"_s);
  Transfer upload{.session = session,
                  .path = path,
                  .done = done,
                  .stored = std::move(stored),
                  .packets = VideoHelp::SplitUpdoadReq(path)};
  // This fails before the file is queued, so done runs before the caller gets control back.
  if (upload.packets.empty()) {
    UIManager::Inst().ShowCommonTipSmall({.content = kUploadFailed});
    return done(false);
  }
  // Taken from the packets and not from the file, so it fits what is sent even if the file changes
  // meanwhile. UploadMediaRsp also uses it to tell this file's answers from another's.
  upload.md5 = VideoHelp::CalculateMD5(VideoHelp::FilePackageCombine(upload.packets));
  upload.header = {.type = VideoHelp::ClassFile(path),
                   .LocalPath = QFileInfo(path).fileName(),
                   .Pack_count = static_cast<int>(upload.packets.size())};
  _UploadQueue.push_back(std::move(upload));

  // Only a file that is alone starts here. One that has to wait is started by EndUpload.
  if (_UploadQueue.size() == 1) CheckUpLoadQue();
}

void MediaManager::CheckUpLoadQue() {
  if (_UploadQueue.empty()) return FrameLoop::Inst().Cancel(this, kUploadTimer);
  Transfer& upload = _UploadQueue.front();
  // Counts the requests for one packet. With kTries at 4, four go out 10 seconds apart, and the
  // fifth call ends the upload 40 seconds after the first.
  if (++upload.tries > kTries) return EndUpload(kUploadFailed);
  const QByteArray& packet = upload.packets[upload.index];
  UploadSvr::UploadVideoRequest request;
  request.set_session_id(upload.session);
  request.set_client_file_name(upload.header.ToJson().toStdString());
  request.set_client_file_md5(upload.md5.toStdString());
  UploadSvr::VideoData& data = *request.mutable_video_data();
  data.set_package_count(upload.header.Pack_count);
  data.set_package_index(upload.index);
  data.set_file_content(packet.toStdString());
  data.set_file_ext(QFileInfo(upload.header.LocalPath).suffix().toLower().toStdString());
  data.set_md5(VideoHelp::CalculateMD5(packet).toStdString());
  FrameLoop::Inst().After(
      this, timespan, [this] { CheckUpLoadQue(); }, kUploadTimer);
  VideoMgrCommand::SendMedioResources(request);
  // Counts only the packets before this one: of two, the first request tells 0 and the second 0.5.
  // The 1 comes from EndUpload.
  Msgs::Inst().Fire(kUploadProgress + upload.path,
                    MakeArgs(double(upload.index - 1) / upload.header.Pack_count));
}

void MediaManager::UploadMediaRsp(const UploadSvr::UploadVideoResponse& reply) {
  using namespace UploadSvr;
  if (_UploadQueue.empty()) return;
  // Checked before the index, as the limit concerns the waiting files as well. They fail from the
  // back without a tip, then EndUpload fails the front one and shows a single tip.
  if (reply.result() == UEC_UPLOAD_COUNT_OVERFLOW) {
    while (_UploadQueue.size() > 1) {
      Msgs::Inst().Fire(kUploadProgress + _UploadQueue.back().path, MakeArgs(kFailed));
      _UploadQueue.back().done(false);
      _UploadQueue.pop_back();
    }
    return EndUpload(u"上传失败：超过今日文件上传次数限制"_s);
  }
  Transfer& upload = _UploadQueue.front();
  const bool isOfAnotherFile =
      reply.has_client_file_md5() && reply.client_file_md5() != upload.md5.toStdString();
  // A late second answer to an earlier packet has a lower index and ends here, or it would push
  // the upload on by one packet too many.
  if (isOfAnotherFile || reply.package_index() != upload.index) return;
  // UEC_RETRANSMISSION moves on as success does, so a packet that was sent twice doesn't fail the
  // file.
  if (reply.result() != UEC_SUCCESS && reply.result() != UEC_RETRANSMISSION) return EndUpload(kUploadFailed);
  // Indexes start at 1, so the last packet's index equals Pack_count. Each new packet gets its
  // full number of tries.
  if (upload.index < upload.header.Pack_count) {
    ++upload.index;
    upload.tries = 0;
    return CheckUpLoadQue();
  }
  upload.header.ServerPath = QString::fromStdString(reply.server_file_name());
  // Without the server's name for it the message could not say which file it means.
  if (upload.header.ServerPath.isEmpty()) return EndUpload(kUploadFailed);
  // Comes before the message is sent, so that its owner already holds the same content when the
  // message is answered or listed.
  upload.stored(upload.header);
  SupportOutbox::Inst().Send(upload.session, upload.header.ToJson(), upload.header.type, upload.done);
  EndUpload({});
}

void MediaManager::EndUpload(const QString& failure) {
  if (!failure.isEmpty()) UIManager::Inst().ShowCommonTipSmall({.content = failure});
  // Copied, because the entry is gone by the time the event needs it.
  const QString path = _UploadQueue.front().path;
  // After a success the outbox has done and calls it when the message is settled. A call here
  // would tell it twice.
  if (!failure.isEmpty()) _UploadQueue.front().done(false);
  _UploadQueue.pop_front();
  Msgs::Inst().Fire(kUploadProgress + path, MakeArgs(failure.isEmpty() ? 1.0 : kFailed));
  CheckUpLoadQue();
}

// --- Down ---

void MediaManager::DownLoadMediaReq(const QString& serverFileName, int packetCount, qint64 session) {
  // Refused without a request, but still answered: the event with an empty path goes out before
  // this returns.
  if (VideoHelp::PlaceOf(serverFileName).isEmpty() || packetCount < 1 ||
      packetCount > VideoHelp::kMostPackets)
    return Msgs::Inst().Fire(eEventType::Refesh_ChatVieoPlayer, serverFileName, MakeArgs(QString()));
  // A second wish for the same file needs no second transfer, since the event under its name
  // reaches whoever listens for it.
  for (const Transfer& queued : _DownLoadQueue)
    if (queued.header.ServerPath == serverFileName) return;
  _DownLoadQueue.push_back(
      {.session = session, .header = {.ServerPath = serverFileName, .Pack_count = packetCount}});
  if (_DownLoadQueue.size() == 1) CheckDownLoadQue();
}

void MediaManager::CheckDownLoadQue() {
  if (_DownLoadQueue.empty()) return FrameLoop::Inst().Cancel(this, kDownloadTimer);
  Transfer& download = _DownLoadQueue.front();
  if (++download.tries > kTries) return EndDownload({});
  UploadSvr::DownloadVideoRequest request;
  request.set_session_id(download.session);
  request.set_server_file_name(download.header.ServerPath.toStdString());
  request.set_package_index(download.index);
  FrameLoop::Inst().After(
      this, timespan, [this] { CheckDownLoadQue(); }, kDownloadTimer);
  VideoMgrCommand::SendDownpMessage(request);
}

void MediaManager::DownloadMediaRsp(const UploadSvr::DownloadVideoResponse& reply) {
  if (_DownLoadQueue.empty()) return;
  Transfer& download = _DownLoadQueue.front();
  const QString name = download.header.ServerPath;
  if (reply.has_server_file_name() && reply.server_file_name() != name.toStdString()) return;
  const QString arrival = u"UploadSvrMessageID.MTID_DOWNLOAD_VIDEO  "_s;
  if (!reply.has_video_data()) {
    Log::Error(MT::Chat, arrival + u"rsp.video_data Is Null"_s);
    return EndDownload({});
  }
  const UploadSvr::VideoData& data = reply.video_data();
  Log::Info(MT::Chat, arrival + u"result: %1    %2    %3"_s.arg(QString::number(reply.result()), name,
                                                                QString::number(data.package_index())));
  if (data.package_index() != download.index) return;
  // The count must be the one asked for and no packet larger than packageSize, so a download never
  // holds more than Pack_count times packageSize bytes.
  if (data.package_count() != download.header.Pack_count ||
      data.file_content().size() > VideoHelp::packageSize)
    return EndDownload({});
  download.packets[download.index] = QByteArray::fromStdString(data.file_content());
  // Keep gives an empty path when the file can't be written, and EndDownload passes that on as a
  // failure.
  if (download.index == download.header.Pack_count)
    return EndDownload(VideoHelp::Keep(name, download.packets));
  // Uses the index before raising it: after packet 1 of 3 it tells a third, and packet 2 is asked
  // for next.
  const double done = static_cast<double>(download.index++) / download.header.Pack_count;
  download.tries = 0;
  CheckDownLoadQue();
  Msgs::Inst().Fire(eEventType::MediaDownLoadProcess, name, MakeArgs(done));
}

void MediaManager::EndDownload(const QString& path) {
  const QString name = _DownLoadQueue.front().header.ServerPath;
  // Removed before the event, so a listener that asks for the same name again starts a new
  // download and is not taken for a repeat.
  _DownLoadQueue.pop_front();
  CheckDownLoadQue();
  Msgs::Inst().Fire(eEventType::Refesh_ChatVieoPlayer, name, MakeArgs(path));
}
