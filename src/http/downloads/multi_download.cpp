/*
 * Asks for the file's size, cuts it into ranges, fetches each into a temporary file and joins
 * those into the target. Start leads to OnSize, which starts Download for the parts; Append stores
 * the blocks, and OnAttemptEnded asks for the rest after a pause, fails the download or hands over
 * to OnPartComplete, whose last call joins the parts. Stop sets ended_ on the way to either
 * outcome, so end callbacks that still come do nothing.
 */
#include "http/downloads/multi_download.h"

#include <QFile>
#include <QFileInfo>
#include <QPointer>
#include <QSaveFile>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/tools/file_manager.h"
#include "http/downloads/byte_range.h"

// An attempt that is silent for so long has failed; the next one follows after a pause.
constexpr double kSilenceSeconds = 5, kPauseSeconds = 0.5;

MultiDownload::MultiDownload(int threahNum, const QString& fileUrl, const QString& savePath, int maxTryTimes,
                             QObject* parent)
    : QObject(parent),
      _threadNum(std::max(1, threahNum)),
      _fileUrl(fileUrl),
      _savePath(savePath),
      _maxTryTimes(maxTryTimes) {}

MultiDownload::~MultiDownload() {
  Stop();
}

void MultiDownload::Start() {
  if (sizeRequest_) return;
  running_.start();
  FrameLoop::Inst().Every(this, 1, [this] { Q_EMIT DownloadCurSize(_downloadSize); });
  // The length is all that is wanted of this answer; it is left before its body.
  const auto size = std::make_shared<qint64>(-1);
  sizeRequest_ = WebRequest::Get(_fileUrl);
  sizeRequest_->SetHeader("Accept-Encoding", "identity");
  sizeRequest_->SetSilenceLimit(kSilenceSeconds);
  // Returning false leaves the body out. Anything but a 200 with a length keeps -1, which OnSize
  // treats as a failure.
  sizeRequest_->SetHead([size](const WebRequest& answer) {
    if (answer.ResponseCode() == 200) *size = ContentLength(answer);
    return false;
  });
  sizeRequest_->Send([guard = QPointer(this), size](const WebRequestPtr&) {
    if (guard && !guard->ended_) guard->OnSize(*size);
  });
}

void MultiDownload::OnSize(qint64 size) {
  if (size <= 0) return Fail(_savePath);
  _fileSize = size;
  // A listener may delete this object, so after the signal the guard is asked before any member is
  // touched.
  const QPointer<MultiDownload> guard(this);
  Q_EMIT DownloadPackageTotalSize(_fileSize);
  if (!guard || ended_) return;

  const QString base =
      FileManager::GetDownloadFilePath("") + QFileInfo(_fileUrl.section('/', -1)).completeBaseName();
  // The last part takes the remainder: 10 bytes in three parts give 3, 3 and 4.
  const qint64 share = _fileSize / static_cast<qint64>(_threadNum);
  // All parts are in the vector before the first request starts, as the sinks keep pointers into
  // it and growing it could move them.
  for (size_t i = 0; i < _threadNum; ++i) {
    const qint64 from = share * static_cast<qint64>(i);
    const qint64 length = i + 1 == _threadNum ? _fileSize - from : share;
    parts_.push_back({base + '_' + QString::number(i + 1) + ".tmp", from, length, 0, 0, {}});
    QFile::remove(parts_.back().path);  // of an earlier run
    Log::Info(u"开始下载分片文件：%1，长度： %2"_s.arg(parts_.back().path, QString::number(length)));
  }
  for (size_t i = 0; guard && !ended_ && i < parts_.size(); ++i) {
    // With fewer bytes than parts the share is 0: 2 bytes in three parts give 0, 0 and 2. An empty
    // part has no range to ask for and counts as complete.
    if (parts_[i].length == 0) {
      OnPartComplete();
    } else {
      Download(i);
    }
  }
}

void MultiDownload::Download(size_t index) {
  Part& part = parts_[index];
  // Both ends are inclusive: a part from 100000 with 100000 bytes, 100 of them stored, asks for
  // 100100-199999.
  const qint64 from = part.from + part.completed, to = part.from + part.length - 1;
  const auto n = [](qint64 number) { return QString::number(number); };
  const QString range = u"%1，下载片段位置： %2-%3"_s.arg(part.path, n(from), n(to)),
                wanted = n(to - from + 1);
  Log::Info(u"开始下载分片文件：%1，下载长度：%2-%3"_s.arg(range, wanted, n(part.length)));
  part.request = RangeRequest(_fileUrl, from, to);
  part.request->SetSilenceLimit(kSilenceSeconds);
  part.request->SetHead([from, to](const WebRequest& answer) { return IsRangeAnswer(answer, from, to); });
  part.request->SetSink([this, &part](const QByteArray& block) { return Append(&part, block); });
  part.request->Send([guard = QPointer(this), index, range, wanted](const WebRequestPtr& done) {
    if (!guard || guard->ended_) return;
    if (!done->Error().isEmpty()) Log::Warning("下载异常： " + done->Error());
    const qint64 missing = guard->parts_[index].length - guard->parts_[index].completed;
    Log::Info(u"%1 结束下载分片文件：%2，本次需完成长度：%3，未完成长度：%4"_s.arg(
        missing ? u"False"_s : u"True"_s, range, wanted, QString::number(missing)));
    guard->OnAttemptEnded(index);
  });
}

bool MultiDownload::Append(Part* part, const QByteArray& block) {
  _downloadSize += block.size();
  if (part->completed + block.size() > part->length) return false;
  QFile file(part->path);
  // Flushed so that a failed write shows before the block is counted.
  if (!file.open(QIODevice::Append) || file.write(block) != block.size() || !file.flush()) {
    file.resize(part->completed);  // so that the next attempt goes on behind what was counted
    return false;
  }
  part->completed += block.size();
  return true;
}

void MultiDownload::OnAttemptEnded(size_t index) {
  Part& part = parts_[index];
  // An attempt that ends short counts as a try even if it made progress. With a limit of 2 the
  // values 0, 1 and 2 allow another attempt, and the fourth such end fails the download.
  if (part.completed == part.length) {
    OnPartComplete();
  } else if (part.tries++ > _maxTryTimes) {
    Fail(part.path);
  } else {
    Log::Info(u"未下载完的文件：%1，未完成部分大小： %2"_s.arg(
        part.path, QString::number(part.length - part.completed)));
    FrameLoop::Inst().After(this, kPauseSeconds, [this, index] { Download(index); });
  }
}

void MultiDownload::OnPartComplete() {
  if (++_threadCompleteNum < _threadNum) return;
  if (!Complete()) return Fail(_savePath);
  // Stopping comes first and the signal last, as a listener may delete this object.
  Stop();
  Log::Info(u"耗时 ： %1"_s.arg(running_.elapsed() / 1000.0));
  Q_EMIT DownloadSuccessEvent();
}

bool MultiDownload::Complete() {
  // QSaveFile puts the target in place only on commit, so an early return leaves no half-joined
  // file there.
  QSaveFile target(_savePath);
  if (!target.open(QIODevice::WriteOnly)) return false;
  for (const Part& part : parts_) {
    if (part.length == 0) continue;
    Log::Info(u"文件名 ："_s + part.path);
    QFile file(part.path);
    if (!file.open(QIODevice::ReadOnly)) return false;
    while (!file.atEnd()) {
      const QByteArray block = file.read(1 << 20);
      // An empty block before the end is a read error; without this check the loop could go on for
      // ever.
      if (block.isEmpty() || target.write(block) != block.size()) return false;
    }
  }
  Log::Info(u"记录尺寸 ：%1 实际尺寸： %2"_s.arg(_fileSize).arg(target.size()));
  if (target.size() != _fileSize || !target.commit()) return false;
  for (const Part& part : parts_) QFile::remove(part.path);
  return true;
}

void MultiDownload::Fail(const QString& reason) {
  Stop();
  Q_EMIT DownloadFailedEvent(reason + "下载失败");
}

void MultiDownload::Stop() {
  // Set before the aborts, so that an end callback they may set off finds the download ended.
  ended_ = true;
  FrameLoop::Inst().CancelAll(this);
  if (sizeRequest_) sizeRequest_->Abort();
  for (Part& part : parts_)
    if (part.request) part.request->Abort();
}
