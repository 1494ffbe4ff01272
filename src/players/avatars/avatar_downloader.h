#pragma once

#include <QImage>
#include <QObject>

#include "engine/singleton.h"

// A head that was tapped, in full size.
struct TappedHead {
  bool isSelf = false, isGM = false;  // the signed-in player's own; they are a moderator
  int avatarid = 0;
  qint64 uid = 0;
  int md5 = 0;  // version of the uploaded picture
};

// Fetches the full picture of a head and opens the head viewer with it.
class AvatarDownloader : public QObject, public SingletonBase<AvatarDownloader> {
  Q_OBJECT
 public:
  void OnAvatarClick(const TappedHead& head);

 private:
  void GetUrl(const TappedHead& head);
  void DownloadPicture(const QString& imageUrl, const TappedHead& head);
  void ShowHead(const TappedHead& head, const QImage& picture);
};
