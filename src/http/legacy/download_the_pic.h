#pragma once

#include <QImage>
#include <QObject>

#include <functional>
#include <map>
#include <vector>

#include "engine/singleton.h"

struct DownloadInfo;

// The pictures of operation activities: fetched once, then served from their folder.
class DownLoadThePic : public QObject, public SingletonBase<DownLoadThePic> {
 public:
  using PhotoCallBack = std::function<void(const QImage&)>;

  // Null when the picture can't be had. A kept picture is delivered inside the call; a fetched one not
  // when the owner is gone.
  void DownloadPhoto(const QString& url, PhotoCallBack callback, QObject* owner = nullptr);

  static QString TheSavePathBase();
  static QString GetPictureNameByUrl(const QString& url);  // the address without its scheme and slashes
  static QString GetPhotoLocalPathByPicName(const QString& name) { return TheSavePathBase() + name; }
  static QString GetFieldIdByUrl(const QString& url) { return url.section('/', -1); }

 private:
  void DownloadFinish(const DownloadInfo& info);
  void SaveThePic(const QString& name, const QByteArray& data);

  std::map<QString, std::vector<PhotoCallBack>> m_DownloadPhotoFinishCallbackDic;
};
