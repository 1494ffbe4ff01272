#pragma once

#include <functional>

#include "ui/kit/controls.h"

// The small picture of a problem in a list. It loads what `url` names, from the kept file unless that is
// older than `changedAt` (seconds since 1970), and is empty meanwhile: rows are used again for other
// problems. A scrolling grid asks for whole rows at once, so files are read and written on other threads.
class ProblemThumbnail : public UIImage {
  Q_OBJECT
  QML_ELEMENT

 public:
  using UIImage::UIImage;
  Q_INVOKABLE void Load(const QString& url, double changedAt);

 private:
  void Download();
  void ShowWhenMade(std::function<QImage()> make, std::function<void()> failed = {});

  QString url_;
};
