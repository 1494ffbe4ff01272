/*
 * Tries the kept file first and the network second, when the file is out of date or does not
 * decode. Both ways go through ShowWhenMade, which makes the picture on a worker and shows it back
 * on the pool's own thread, if the control still exists and still wants that url.
 */
#include "problems/view/board/problem_thumbnail.h"

#include <QCoreApplication>
#include <QDateTime>
#include <QThreadPool>

#include "engine/storage/files.h"
#include "http/pictures/image_loader.h"

// Not the global pool: Qt's painting waits for that one, and these threads wait for the disk.
static QThreadPool& ThumbnailWorkers() {
  // The application owns the pool and deletes it; the QPointer then turns null instead of
  // dangling.
  static QPointer<QThreadPool> workers;
  if (!workers) {
    workers = new QThreadPool(QCoreApplication::instance());
    workers->setMaxThreadCount(2);
  }
  return *workers;
}

static QString KeptThumbnail(const QString& url) {
  return ImageLoader::Path() + ImageLoader::CacheKey(url);
}

// Past the loader's memory, which would end up holding the whole bank.
void ProblemThumbnail::Load(const QString& url, double changedAt) {
  if (url == url_) return;
  url_ = url;
  SetPicture({});
  if (url.isEmpty()) return;
  const QDateTime changed = QDateTime::fromSecsSinceEpoch(static_cast<qint64>(changedAt));
  if (ImageLoader::GetSingleton().HasNewModification(url, changed)) return Download();
  ShowWhenMade([path = KeptThumbnail(url)] { return ImageLoader::DecodePicture(ReadWholeFile(path)); },
               [this] { Download(); });
}

void ProblemThumbnail::Download() {
  WebRequest::Get(url_)->Send([self = QPointer(this), url = url_](const WebRequestPtr& request) {
    if (!self || self->url_ != url || !request->Error().isEmpty()) return;
    // No fallback is passed here, so bytes that do not decode leave the picture empty and are not
    // fetched again. They are not kept on disk either.
    self->ShowWhenMade([path = KeptThumbnail(url), bytes = request->Data()] {
      const QImage picture = ImageLoader::DecodePicture(bytes);
      if (!picture.isNull()) WriteFileSafely(path, bytes);
      return picture;
    });
  });
}

void ProblemThumbnail::ShowWhenMade(std::function<QImage()> make, std::function<void()> failed) {
  QThreadPool* workers = &ThumbnailWorkers();
  const auto show = [self = QPointer(this), url = url_, failed = std::move(failed)](const QImage& picture) {
    if (!self || self->url_ != url) return;
    if (picture.isNull() && failed) return failed();
    self->SetPicture(picture);
  };
  workers->start([workers, make = std::move(make), show] {
    // The capture runs make() on the worker; only the finished picture crosses over.
    QMetaObject::invokeMethod(workers, [show, picture = make()] { show(picture); });
  });
}
