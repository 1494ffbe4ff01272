/*
 * Downloads a package into a file and resumes it by that file's length. StartDownload opens the
 * file and asks for the total size; OnSize compares the two and ends the download or lets
 * BeginRead fetch the missing bytes, which OnHead checks and OnBlock writes. When the stall timer,
 * renewed by each block, runs out, the sequence starts again while retries are left. request_
 * names the current request; callbacks of any other are ignored, and ReleaseConnect clears it
 * before each new start or outcome.
 */
#include "http/legacy/http_download_helper.h"

#include <QDir>
#include <QPointer>
#include <QUrl>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/tools/utility_tools.h"
#include "http/downloads/byte_range.h"
#include "platform/device.h"

namespace {
// What the player can tell the support.
const char kSizeFailed[] = "（0xFDF0）", kFileFailed[] = "（0xFDFD）", kNotStarted[] = "（0xFDFE）",
           kNoAnswer[] = "（0xFDFA）", kReadFailed[] = "（0xFDFB）", kIncomplete[] = "（0xFDFF）",
           kStalled[] = "（超时了）";
}  // namespace

void HttpDownloadHelper::DownloadApkAsyn(const QString& path, const QString& folder) {
  Log::Info("HttpDownloadHelper-- apkPath: " + path);
  Log::Info("HttpDownloadHelper-- fileCache: " + folder);
  apkPath = path;
  fileCache = folder;
  // Set here and not in StartDownload, which OnStalled uses as well: there the retries would never
  // run out.
  _TimeOverTime = _TimeOverTimeCount;
  StartDownload();
}

void HttpDownloadHelper::StartDownload() {
  ReleaseConnect();
  const QString fileName = apkPath.section('/', -1);
  Log::Info("HttpDownloadHelper fileName: " + fileName);
  fileFullName = fileCache + fileName;
  Log::Info("HttpDownloadHelper fileFullName: " + fileFullName);
  QDir().mkpath(fileCache);
  fs.setFileName(fileFullName);
  Log::Info(fs.exists() ? "------- 文件流的长度： " + QString::number(fs.size())
                        : "create file, fileFullName:  " + fileFullName);
  // ReadWrite creates a missing file but keeps the bytes of an existing one, and the download goes
  // on behind them.
  if (!fs.open(QIODevice::ReadWrite) || !fs.seek(fs.size())) {
    Log::Info("HttpDownloadHelper E: " + fs.errorString());
    return Fail(kFileFailed);
  }
  curSize = fs.size();
  if (!QUrl(apkPath).scheme().startsWith(u"http")) return Fail(kNotStarted);

  GetApkSize(apkPath, [this](qint64 size) { OnSize(size); });
  // Sent after the request is set, so that a listener that cancels has something to abort.
  Q_EMIT DownloadCurSize(curSize);
}

void HttpDownloadHelper::GetApkSize(const QString& url, std::function<void(qint64)> done) {
  const auto size = std::make_shared<qint64>(0);
  const WebRequestPtr request = RangeRequest(url, 0);
  request->SetHead([size](const WebRequest& answer) {
    // The range from 0 covers the whole file, so its length is the total, with status 200 or 206
    // alike. On failure 0 stays.
    if (answer.ResponseCode() < 400) *size = ContentLength(answer);
    return false;
  });
  Track(request, [size, done = std::move(done)](const WebRequest&) { done(*size); });
}

void HttpDownloadHelper::Track(const WebRequestPtr& request, std::function<void(const WebRequest&)> ended) {
  request_ = request;
  request->Send([guard = QPointer(this), ended = std::move(ended)](const WebRequestPtr& done) {
    if (guard && guard->request_ == done) ended(*done);
  });
}

void HttpDownloadHelper::OnSize(qint64 size) {
  totalSize = std::max<qint64>(size, 0);
  const WebRequestPtr current = request_;
  Q_EMIT DownloadPackageTotalSize(totalSize);
  if (request_ != current) return;  // cancelled or started anew by a listener
  if (totalSize > 0 && curSize < totalSize) return BeginRead();
  ReleaseConnect();
  if (totalSize == 0) return Fail(kSizeFailed);
  if (curSize == totalSize) {
    Log::Info("安装文件全部下载，文件流关闭");
    return Q_EMIT DownloadSuccessEvent();
  }
  Log::Info("安装文件大于下载量，删除文件流");
  QFile::remove(fileFullName);  // longer than the package: of another one
  Fail(kSizeFailed);
}

void HttpDownloadHelper::BeginRead() {
  Log::Info("安装文件小于全部下载量");
  writeError_.clear();
  const WebRequestPtr request = RangeRequest(apkPath, curSize);
  // Compares a plain pointer, as a WebRequestPtr held in the request's own callbacks could keep it
  // alive.
  const auto current = [this, raw = request.get()] { return request_.get() == raw; };
  request->SetHead([this, current](const WebRequest& answer) { return current() && OnHead(answer); });
  request->SetSink([this, current](const QByteArray& block) { return current() && OnBlock(block); });
  Log::Info("HttpDownloadHelper BeginGetResponse Start");
  Track(request, [this](const WebRequest& done) { OnEnd(done); });
  Log::Info("HttpDownloadHelper BeginGetResponse End");
}

bool HttpDownloadHelper::OnHead(const WebRequest& answer) {
  Log::Info("HttpDownloadHelper RespCallback 0");
  // With 3000 bytes on disk a 200 empties the file first, while a 206 must begin at 3000. With an
  // empty file a 200 fits as it is.
  if (answer.ResponseCode() == 200 && curSize > 0) {  // ranges are ignored: the whole package comes again
    fs.resize(0);
    curSize = 0;
  } else if (answer.ResponseCode() != 200 && !IsRangeAnswer(answer, curSize)) {
    return false;
  }
  Log::Info("HttpDownloadHelper RespCallback EndGetResponse");
  WatchForStall();
  return true;
}

void HttpDownloadHelper::WatchForStall() {
  FrameLoop::Inst().After(
      this, DefaultTimeout, [this] { OnStalled(); }, "stall");
}

bool HttpDownloadHelper::OnBlock(const QByteArray& block) {
  // Progress gives all retries back, so only stalls in a row use them up.
  _TimeOverTime = _TimeOverTimeCount;
  WatchForStall();
  // Flushed so that a full disk shows before the block is counted.
  if (!fs.seek(curSize) || fs.write(block) != block.size() || !fs.flush()) {
    // Of a block that fits only in part the file itself reports no error.
    writeError_ = fs.error() == QFileDevice::NoError ? u"磁盘空间不足"_s : fs.errorString();
    return false;
  }
  curSize += block.size();
  const WebRequestPtr current = request_;
  Q_EMIT DownloadCurSize(curSize);
  // False ends this request when a listener has cancelled or started anew.
  return request_ == current;
}

void HttpDownloadHelper::OnEnd(const WebRequest& answer) {
  // Read before ReleaseConnect cancels the timer: OnHead starts it on accepting an answer, so no
  // timer means that none was accepted.
  const bool begun = FrameLoop::Inst().IsPending(this, "stall");
  ReleaseConnect();
  if (!begun) return Fail(kNoAnswer);
  if (!writeError_.isEmpty()) return Fail(kReadFailed + writeError_);
  if (!answer.Error().isEmpty()) return Fail(kReadFailed + answer.Error());
  if (curSize != totalSize) return Fail(kIncomplete);
  Q_EMIT DownloadSuccessEvent();
}

void HttpDownloadHelper::OnStalled() {
  ReleaseConnect();
  if (_TimeOverTime <= 0) return Fail(kStalled);
  --_TimeOverTime;
  // Asks for the size again and goes on from the bytes on disk.
  StartDownload();
}

void HttpDownloadHelper::ReleaseConnect() {
  FrameLoop::Inst().Cancel(this, "stall");
  // Cleared before the abort, so that a callback it may set off is no longer current.
  const WebRequestPtr request = std::exchange(request_, nullptr);
  if (request) request->Abort();
  fs.close();
}

void HttpDownloadHelper::Fail(const QString& reason) {
  // Released first, so that a listener may start the next download from inside the signal.
  ReleaseConnect();
  Q_EMIT DownloadFailedEvent(reason);
}

void HttpDownloadHelper::Install_apk(const QString& downloadAPKUrl) {
  Log::Info("HttpDownloadHelper Install_apk");
  if (apkPath.isEmpty()) return;
  const QString path = fileCache + apkPath.section('/', -1);
  Log::RLog(MT::Login, path);
  // When InstallApp returns false, the browser opens the given address, or the download host if
  // that is empty.
  if (UtilityTools::InstallApp(path)) return;
  Device::OpenInBrowser(downloadAPKUrl.isEmpty() ? Endpoints::Text(Endpoint::DownloadHost) : downloadAPKUrl);
}
