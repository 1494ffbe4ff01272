#pragma once

#include <QElapsedTimer>
#include <QObject>
#include <QString>

#include <vector>

#include "http/core/web_request.h"

// Downloads one file in several ranges at once, each into a file of its own, and joins them. One object
// serves one download, which ends with exactly one of the two outcome events; deleting the object ends it
// without any.
//   auto* download = new MultiDownload(3, url, FileManager::GetDownloadFilePath(name), 20, this);
//   connect(download, &MultiDownload::DownloadSuccessEvent, …); download->Start();
class MultiDownload : public QObject {
  Q_OBJECT

 public:
  MultiDownload(int threahNum, const QString& fileUrl, const QString& savePath, int maxTryTimes = 20,
                QObject* parent = nullptr);
  ~MultiDownload() override;
  void Start();

 Q_SIGNALS:
  void DownloadPackageTotalSize(qint64 size);
  void DownloadCurSize(qint64 size);  // once a second: bytes received so far
  void DownloadSuccessEvent();
  void DownloadFailedEvent(const QString& reason);

 private:
  struct Part {
    QString path;  // of its temporary file, kept after a failure
    qint64 from = 0, length = 0, completed = 0;
    int tries = 0;
    WebRequestPtr request;
  };

  void OnSize(qint64 size);
  void Download(size_t index);  // one attempt at what is missing of a part
  void OnAttemptEnded(size_t index);
  bool Append(Part* part, const QByteArray& block);
  void OnPartComplete();
  bool Complete();
  void Fail(const QString& reason);
  void Stop();

  const size_t _threadNum;
  const QString _fileUrl, _savePath;
  const int _maxTryTimes;
  qint64 _fileSize = 0, _downloadSize = 0;
  size_t _threadCompleteNum = 0;
  bool ended_ = false;
  WebRequestPtr sizeRequest_;
  std::vector<Part> parts_;
  QElapsedTimer running_;
};
