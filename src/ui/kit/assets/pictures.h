#pragma once

#include <QColor>
#include <QImage>
#include <QSize>

#include <future>

// Finds and draws the pictures of the client. A name is an icon ("back"), a resource path
// ("DefaultAvatar/avatar_3") or a URL of a resource or local file.
class Pictures {
 public:
  enum Fit { Inside, Cover, Stretch };

  struct Look {
    QSize size;  // pixels; empty: the picture's own
    Fit fit = Inside;
    QColor tint;  // icons are drawn in it; other pictures keep their colours unless `tintAll`
    bool tintAll = false;
    bool round = false;  // cut to a circle
    double radius = 0;   // or with round corners, pixels
  };

  static QString File(const QString& name);  // empty when there is none
  static bool IsIcon(const QString& name) { return !name.contains(u'/') && !name.contains(u':'); }
  static QImage Draw(const QString& name, const Look& look);  // kept for the next time
  static QImage Draw(const QImage& picture, const Look& look);
  // On another thread, for a picture that takes long and is needed later. The caller keeps it.
  static std::future<QImage> DrawAhead(const QString& name, const Look& look);
  static QSize SizeOf(const QString& name);
};
