#pragma once

#include <QByteArray>
#include <QString>

#include <map>

enum MediaKind { kNoMedia = 0, kVideoMedia = 1, kPictureMedia = 2 };

// What a message says of its picture or video. It may come from another player: nothing in it is trusted.
struct FileData {
  int type = kNoMedia;
  QString LocalPath, ServerPath, md5;
  int Pack_count = 0;

  QString ToJson() const;
  static FileData FromJson(const QString& text);
};

// The files of the support chat: their kinds and limits, their packets, and where the downloaded ones lie.
class VideoHelp {
 public:
  using Packets = std::map<int, QByteArray>;  // from 1
  static constexpr qint64 maxImageSize = 1'024'000, maxVideoSize = 102'400'000, packageSize = 102'400;
  static constexpr int kMostPackets = maxVideoSize / packageSize;

  static MediaKind ClassFile(const QString& path);  // by its ending
  // True when it may be sent; else the player is told why not.
  static bool IsFileExceedMaxSize(int kind, qint64 size);

  static Packets SplitUpdoadReq(const QString& path);
  static Packets GetFileSplitPackage(const QByteArray& bytes, qint64 size);
  static QByteArray FilePackageCombine(const Packets& packets);
  static bool Test(const QString& sample);  // whether the file comes through splitting and joining whole

  static QString localVideoFolder();
  static void CheckOrCreateVideoFolder();
  static QString Keep(const QString& serverFileName,
                      const Packets& packets);  // where it lies now; empty on failure
  static void AddPathMapping(const QString& serverFileName, const QString& localPath);  // the first one stays
  static QString PlaceOf(const QString& serverFileName);       // empty for anything but one plain file name
  static QString GetLocalPath(const QString& serverFileName);  // empty unless the file is there
  static QString GetServerFileName(const QString& localPath);  // empty for a file that wasn't downloaded

  static qint64 GetFileSize(const QString& path);
  static QString GetFormattedFileSize(qint64 size);
  static QByteArray GetFileContentBase64(const QString& path);
  static QString CalculateMD5(const QByteArray& bytes);
  static QString CalculateMD5(const QString& path);
  static bool IsImage(const QByteArray& bytes);  // by its first bytes
  static bool IsVideo(const QByteArray& bytes);
  // Whether its first bytes are those of a video. A media player also opens lists of addresses, whatever they
  // are called, and asks for what they name.
  static bool IsPlayable(const QString& path);
};
