#include "problems/view/board/problem_thumbnail.h"

#include <QDateTime>

#include "http/pictures/image_loader.h"

// Past the loader's memory, which would end up holding the whole bank.
void ProblemThumbnail::Load(const QString& url, double changedAt) {
  if (url == url_) return;
  url_ = url;
  SetPicture({});
  delete order_;
  if (url.isEmpty()) return;
  order_ = new UIImage(this);
  connect(order_, &UIImage::pictureChanged, this, [this] { SetPicture(order_->Picture()); });
  ImageLoader& loader = ImageLoader::GetSingleton();
  const RawImageTarget target(order_.data());
  if (loader.HasNewModification(url, QDateTime::fromSecsSinceEpoch(static_cast<qint64>(changedAt))))
    loader.DownloadImage(url, target);
  else
    loader.LoadLocalImage(url, target);
}
