#pragma once

#include <QByteArray>
#include <QObject>
#include <QString>

#include <functional>
#include <map>
#include <vector>

#include "engine/singleton.h"

// A finished fetch; without bytes when it failed.
struct DownloadInfo {
  QByteArray m_Data;
  QString m_Error;  // empty on success
  QString m_Url;    // as it was asked for, whatever redirects followed
};

// Fetches each address once, however many callers wait for it.
class DownloadManager : public QObject, public SingletonBase<DownloadManager> {
 public:
  using DownloadCallbackDelegate = std::function<void(const DownloadInfo&)>;

  static DownloadManager& GetInstance() { return Inst(); }

  // False, and the callback forgotten, when all downloaders are busy with other addresses. It is silent
  // once its owner is gone.
  bool Download(const QString& url, DownloadCallbackDelegate callback, QObject* owner = nullptr);

 private:
  static constexpr size_t kMaxDownloaders = 21;

  std::map<QString, std::vector<DownloadCallbackDelegate>>
      m_DownloadCallbackMap;  // the addresses being fetched
};
