#pragma once

#include <QDateTime>
#include <QHash>
#include <QImage>
#include <QObject>

#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "engine/singleton.h"
#include "http/core/web_request.h"
#include "http/pictures/picture_target.h"

struct User;
namespace proto::game {
class GameUserInfo;
}

// Puts players' heads and other pictures into image controls: built-in heads from the resources, everything
// else from memory, from the folder of kept pictures, or from the web. The call returns at once, and a
// control shows only what it was asked for last, so rows of a list may be used again for other players.
//   ImageLoader::GetSingleton().SetPlayerHead(user, imgHead);
class ImageLoader : public QObject, public SingletonBase<ImageLoader> {
 public:
  using PictureCallBack = std::function<void(const QImage&)>;

  static ImageLoader& GetSingleton() { return Inst(); }

  // By avatar id: -1 the player's own picture, 0 and above a built-in head, which plays on `pHead` when that
  // is given and the id has frames. Absent and other ids change nothing.
  void SetPlayerHead(const User& player, PictureTarget headImg, IDynamicHead* pHead = nullptr);
  void SetPlayerHead(const proto::game::GameUserInfo& player, PictureTarget headImg,
                     IDynamicHead* pHead = nullptr);
  void SetPlayerHead(std::optional<int> avatar, const QString& avatarUrl, PictureTarget headImg);
  void LoadDefaultAvatar(int avatarID, PictureTarget image);  // the default head for any id but 1 to 49
  void LoadDefaultTexture(PictureTarget image);

  // An empty address shows the default head, and so does one that has no picture. forceDownload passes over
  // the kept file, but not over a picture that is in memory.
  void SetAsyncImage(const QString& url, PictureTarget image, bool forceDownload = false);
  void SetAsyncImage(const QString& url, RawImageTarget image);
  // Whether there is no kept picture of the address, or one older than `time`.
  bool HasNewModification(const QString& url, const QDateTime& time) const;

  // The two ways in which SetAsyncImage gets a picture: from the web, and from the kept file.
  void DownloadImage(const QString& url, PictureTarget image);
  void DownloadImage(const QString& url, RawImageTarget image);
  void LoadLocalImage(const QString& url, PictureTarget image);
  void LoadLocalImage(const QString& url, RawImageTarget image);
  void DownloadImage(const QString& url);  // only keeps it for later
  // Calls back with the picture, or with the default head. The first callback of a `componetHash` serves all
  // its later calls too, until its owner is gone.
  void DownloadImage(const QString& url, const QString& componetHash, QObject* owner, PictureCallBack cb);
  void SaveDownloadImageToFile(const QString& url, const QByteArray& bytes) const;  // when they are a picture
  QImage LoadTextureByIO(const QString& url);  // the kept picture, read at once; else the default head

  static QString Path();                                 // the folder of kept pictures, with "/" at its end
  static QString CacheKey(const QString& url);           // the same in every run
  static QImage DecodePicture(const QByteArray& bytes);  // null when it is no picture
  static bool IsGrayscaleTexture(const QImage& picture);
  static std::vector<QImage> ReadSpriteAsList(const QString& directory);

 private:
  struct CallBackEntry {
    QPointer<QObject> owner;
    PictureCallBack callback;
  };

  void SetHead(int avatar, const QString& key, PictureTarget headImg, IDynamicHead* pHead);
  const std::vector<QImage>& DynamicFrames(int avatar);
  // Both call back with a null picture when it can't be had.
  void Fetch(const QString& url, PictureCallBack got);
  void ReadKept(const QString& url, PictureCallBack got);
  // Show what comes, or the default head, if the control has been asked for nothing else meanwhile.
  PictureCallBack Shown(const PictureTarget& image);
  PictureCallBack KeptAndShown(const QString& url, const PictureTarget& image);
  void SaveDownloadImageToFile(const QString& url, const QImage& picture) const;
  quint64 NewOrder(const PictureTarget& image);
  const QImage& Placeholder();

  QImage placeholder_;
  QHash<QString, QImage> vnuiHeadCacheDict;
  std::map<QString, CallBackEntry> downLoadCallBack;
  std::map<int, std::vector<QImage>> dynamicCacheDict;
  QHash<QObject*, quint64> orders_;  // each waiting control's latest request
  quint64 order_ = 0;
};
