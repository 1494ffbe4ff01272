#pragma once

#include <QFile>
#include <QObject>
#include <QString>

#include "engine/singleton.h"
#include "http/core/web_request.h"

// Downloads one package over a single connection and goes on with the part that an earlier run left. A
// transfer that stalls is taken up again, five times in a row at most. Cancelling raises no event.
class HttpDownloadHelper : public QObject, public SingletonBase<HttpDownloadHelper> {
  Q_OBJECT

 public:
  static HttpDownloadHelper& Instance() { return Inst(); }

  void DownloadApkAsyn(const QString& apkPath,
                       const QString& fileCache);  // fileCache: the folder, ending in "/"
  void GetApkSize(const QString& url,
                  std::function<void(qint64)> done);  // 0 on any failure; not during a download
  void CancelDownloadApkAsyn() { ReleaseConnect(); }
  // Opens the package installer, or `downloadAPKUrl` in the browser where there is none.
  void Install_apk(const QString& downloadAPKUrl = {});

 Q_SIGNALS:
  void DownloadPackageTotalSize(qint64 size);
  void DownloadCurSize(qint64 size);  // bytes on disk
  void DownloadSuccessEvent();
  void DownloadFailedEvent(const QString& reason);

 private:
  void StartDownload();
  void OnSize(qint64 size);
  void BeginRead();
  bool OnHead(const WebRequest& answer);
  bool OnBlock(const QByteArray& block);
  void OnEnd(const WebRequest& answer);
  void OnStalled();
  void ReleaseConnect();
  void Fail(const QString& reason);
  void Track(const WebRequestPtr& request, std::function<void(const WebRequest&)> ended);
  void WatchForStall();

  static constexpr int _TimeOverTimeCount = 5;
  static constexpr double DefaultTimeout = 5;
  int _TimeOverTime = _TimeOverTimeCount;
  qint64 totalSize = 0, curSize = 0;
  QString apkPath, fileCache, fileFullName, writeError_;
  QFile fs;
  WebRequestPtr request_;  // the attempt that counts; what an older one still reports is dropped
};
