/*
 * Serves a picture from its file if there is one; otherwise fetches it through DownloadManager,
 * keeps the bytes and answers those who asked meanwhile. m_DownloadPhotoFinishCallbackDic holds
 * the waiting callbacks by address until DownloadFinish takes them out.
 */
#include "http/legacy/download_the_pic.h"

#include <QFileInfo>

#include "engine/storage/files.h"
#include "foundation/log.h"
#include "http/core/callbacks.h"
#include "http/legacy/download_manager.h"
#include "http/legacy/image_type.h"
#include "http/pictures/image_loader.h"

using namespace ImageHelper;

namespace {
QImage Decode(const QByteArray& bytes) {
  if (ImageTypeHelper::GetImageType(bytes) != ImageType::Gif) return ImageLoader::DecodePicture(bytes);
  GifReader reader;
  reader.Open(bytes);
  return reader.texture();
}
}  // namespace

QString DownLoadThePic::TheSavePathBase() {
  return DataFolder() + "/OperateActivityPic/";
}

QString DownLoadThePic::GetPictureNameByUrl(const QString& url) {
  // The first two pieces are the scheme and the empty text between the double slash; the rest,
  // such as host, a and b.png, join to hostab.png.
  return url.split('/').mid(2).join("");
}

void DownLoadThePic::DownloadPhoto(const QString& url, PhotoCallBack callback, QObject* owner) {
  if (url.isEmpty() || !callback) return;
  const QString path = GetPhotoLocalPathByPicName(GetPictureNameByUrl(url));
  if (QFileInfo(path).isFile()) {
    const QByteArray bytes = ReadWholeFile(path);
    QImage picture = Decode(bytes);
    // An empty file still counts as kept: it gives a black picture and isn't fetched again.
    if (bytes.isEmpty()) {
      Log::Error("DownloadThePic error model.Length: 0 url: " + url);
      picture = QImage(128, 128, QImage::Format_ARGB32);
      picture.fill(Qt::black);
    }
    return callback(picture);
  }
  auto& waiting = m_DownloadPhotoFinishCallbackDic[url];
  waiting.push_back(TiedTo(owner, std::move(callback)));
  if (waiting.size() > 1) return;
  const bool started = DownloadManager::GetInstance().Download(
      url, [this](const DownloadInfo& info) { DownloadFinish(info); }, this);
  // A refusal has to pass through DownloadFinish too; else the address would stay in the map and
  // later callers would wait for a fetch that never began.
  if (!started) DownloadFinish({.m_Data = {}, .m_Error = "busy", .m_Url = url});
}

void DownLoadThePic::DownloadFinish(const DownloadInfo& info) {
  const auto waiting = m_DownloadPhotoFinishCallbackDic.extract(info.m_Url);
  if (waiting.empty()) return;
  const QImage picture = Decode(info.m_Data);
  // Only bytes that decode are kept, so an error page isn't served from the folder later.
  if (!picture.isNull()) SaveThePic(GetPictureNameByUrl(info.m_Url), info.m_Data);
  for (const PhotoCallBack& callback : waiting.mapped()) callback(picture);
}

void DownLoadThePic::SaveThePic(const QString& name, const QByteArray& data) {
  if (!WriteFileSafely(GetPhotoLocalPathByPicName(name), data)) Log::Error("can't save the picture " + name);
}
