/*
 * Holds what the transfers and the chat need to know about media files: their kind and size
 * limits, how they are cut into packets and joined again, and where the server's files lie on this
 * device. A download ends in Keep, which writes the joined packets to the place that PlaceOf gives
 * and notes it in the dictionary; GetLocalPath later finds the file there. PlaceOf decides which
 * server names may become paths, and an empty string is its refusal.
 */
#include "service_desk/support/video_help.h"

#include <QCryptographicHash>
#include <QDir>
#include <QFileInfo>
#include <QRegularExpression>
#include <QtEndian>

#include "engine/literals.h"
#include "engine/singleton.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "foundation/log.h"
#include "ui/ui_manager.h"

namespace {

struct MediaPaths : SingletonBase<MediaPaths> {
  // Kept in memory only. After a restart GetLocalPath fills it again from the files in the folder.
  QHash<QString, QString> pathDictionary;  // where each of the server's files lies here
};

}  // namespace

QString FileData::ToJson() const {
  return QString::fromUtf8(Json::MakeMap({{"type", type},
                                          {"LocalPath", LocalPath},
                                          {"ServerPath", ServerPath},
                                          {"md5", md5},
                                          {"Pack_count", Pack_count}})
                               .Write());
}

FileData FileData::FromJson(const QString& text) {
  const Json file = Json::Parse(text.toUtf8());
  // Filled by position, so the order here must follow the order of FileData's fields, and the keys
  // those in ToJson.
  return {file["type"].ToInt(), file["LocalPath"].ToText(), file["ServerPath"].ToText(), file["md5"].ToText(),
          file["Pack_count"].ToInt()};
}

// Goes by the ending alone, in upper or lower case, so "A.MP4" is a video whatever it contains.
// IsPlayable looks at the content.
MediaKind VideoHelp::ClassFile(const QString& path) {
  const QString ending = QFileInfo(path).suffix().toLower();
  const bool isVideo = ending == u"mp4" || ending == u"avi" || ending == u"mov",
             isPicture = ending == u"jpg" || ending == u"png" || ending == u"gif";
  Log::Info(MT::Chat, isVideo     ? u"这是一个视频文件"_s
                      : isPicture ? u"这是一个图片文件"_s
                                  : u"未知文件类型"_s);
  return isVideo ? kVideoMedia : isPicture ? kPictureMedia : kNoMedia;
}

// True means that the file may be taken; otherwise the player has been shown why not. The first
// test that fits decides, so an unknown kind or an empty file is refused before its size is
// compared.
bool VideoHelp::IsFileExceedMaxSize(int kind, qint64 size) {
  const QString refusal = kind == kNoMedia || size == 0 ? u"请选择 jpg、png、gif 图片或 mp4、avi、mov 视频"_s
                          : kind == kPictureMedia && size > maxImageSize ? u"请选择大小不超过1M的图片"_s
                          : size > maxVideoSize ? u"请选择大小不超过100M的视频文件"_s
                                                : QString();
  if (!refusal.isEmpty()) UIManager::Inst().ShowCommonTipSmall({.content = refusal});
  return refusal.isEmpty();
}

VideoHelp::Packets VideoHelp::SplitUpdoadReq(const QString& path) {
  return GetFileSplitPackage(ReadWholeFile(path), packageSize);
}

// Numbers the packets from 1, as the transfers count them. With a size of 4, ten bytes give
// packets 1 and 2 with four bytes each and 3 with two. No bytes give no packets, which an upload
// takes as a failure. The size must be above 0, or the loop would not end.
VideoHelp::Packets VideoHelp::GetFileSplitPackage(const QByteArray& bytes, qint64 size) {
  Packets packets;
  for (int index = 0; index * size < bytes.size(); ++index)
    packets[index + 1] = bytes.mid(index * size, size);
  return packets;
}

// Gives the file back only because the packets are walked in the order of their index.
QByteArray VideoHelp::FilePackageCombine(const Packets& packets) {
  QByteArray bytes;
  for (const auto& [index, packet] : packets) bytes += packet;
  return bytes;
}

bool VideoHelp::Test(const QString& sample) {
  const Packets packets = SplitUpdoadReq(sample);
  for (const auto& [index, packet] : packets)
    Log::Info(u"视频分包index=%1,视频大小=%2"_s.arg(index).arg(packet.size()));
  return !packets.empty() && FilePackageCombine(packets) == ReadWholeFile(sample);
}

QString VideoHelp::localVideoFolder() {
  return DataFolder() + u"/GMVideo"_s;
}

QString VideoHelp::PlaceOf(const QString& serverFileName) {
  // The whole name must fit: 1 to 200 characters without slashes, backslashes or control
  // characters, and no dot at the start. So "..", "../x" and "a/b" are refused, and what passes
  // lies directly in the video folder.
  static const QRegularExpression kPlainName(
      QRegularExpression::anchoredPattern(uR"([^./\\\x00-\x1f][^/\\\x00-\x1f]{0,199})"_s));
  return kPlainName.match(serverFileName).hasMatch() ? localVideoFolder() + u'/' + serverFileName : QString();
}

void VideoHelp::CheckOrCreateVideoFolder() {
  const QDir folder(localVideoFolder());
  if (folder.exists()) return Log::Info(MT::Chat, u"Folder already exists: "_s + folder.path());
  if (folder.mkpath(u"."_s)) Log::Info(MT::Chat, u"Created folder: "_s + folder.path());
}

void VideoHelp::AddPathMapping(const QString& serverFileName, const QString& localPath) {
  auto& paths = MediaPaths::Inst().pathDictionary;
  // The first entry stays. GetLocalPath comes here each time it finds a file in the folder, so a
  // repeat is ordinary and only logged.
  if (paths.contains(serverFileName))
    return Log::Warn(MT::Chat, u"Server file name already exists in the mapping: "_s + serverFileName);
  paths.insert(serverFileName, localPath);
  Log::Info(MT::Chat, u"Path mapping added: %1 -> %2"_s.arg(serverFileName, localPath));
}

QString VideoHelp::Keep(const QString& serverFileName, const Packets& packets) {
  const QString path = PlaceOf(serverFileName);
  // The mapping is added only once the file is written, so a failed write leaves no entry that
  // leads nowhere.
  if (path.isEmpty() || !WriteFileSafely(path, FilePackageCombine(packets))) return {};
  Log::Info(MT::Chat, u"Video'%1' saved at '%2'."_s.arg(serverFileName, path));
  AddPathMapping(serverFileName, path);
  return path;
}

QString VideoHelp::GetLocalPath(const QString& serverFileName) {
  CheckOrCreateVideoFolder();
  // The folder is asked before the dictionary, which is empty after a restart. A refused name
  // gives an empty place, which is no file.
  if (const QString place = PlaceOf(serverFileName); QFileInfo(place).isFile()) {
    AddPathMapping(serverFileName, place);
    return place;
  }
  const QString mapped = MediaPaths::Inst().pathDictionary.value(serverFileName);
  // The file may have been deleted since it was noted, so the entry alone is not enough.
  if (QFileInfo(mapped).isFile()) return mapped;
  Log::Info(MT::Chat, u"Server file name not found in the mapping: "_s + serverFileName);
  return {};
}

QString VideoHelp::GetServerFileName(const QString& localPath) {
  // Searches the dictionary by value, entry by entry, and gives an empty name when the path isn't
  // there.
  const QString name = MediaPaths::Inst().pathDictionary.key(localPath);
  if (name.isEmpty()) Log::Warn(MT::Chat, u"Local path not found in the mapping: "_s + localPath);
  return name;
}

qint64 VideoHelp::GetFileSize(const QString& path) {
  return QFileInfo(path).size();
}

QString VideoHelp::GetFormattedFileSize(qint64 size) {
  QStringList units = {u"B"_s, u"KB"_s, u"MB"_s, u"GB"_s, u"TB"_s};
  double value = static_cast<double>(size);
  // Each division drops the unit in front, so the first one left fits the value: 1536 becomes "1.5
  // KB". TB is never dropped, and larger values simply grow.
  for (; value >= 1024 && units.size() > 1; units.removeFirst()) value /= 1024;
  return QString::number(std::round(value * 100) / 100, 'g', 12) + u' ' + units.first();
}

QByteArray VideoHelp::GetFileContentBase64(const QString& path) {
  return ReadWholeFile(path).toBase64();
}

QString VideoHelp::CalculateMD5(const QByteArray& bytes) {
  return QString::fromLatin1(QCryptographicHash::hash(bytes, QCryptographicHash::Md5).toHex());
}

QString VideoHelp::CalculateMD5(const QString& path) {
  return CalculateMD5(ReadWholeFile(path));
}

bool VideoHelp::IsImage(const QByteArray& bytes) {
  return bytes.startsWith("\x89PNG") || bytes.startsWith("\xff\xd8\xff\xe0");
}

bool VideoHelp::IsVideo(const QByteArray& bytes) {
  // The length is given because the pattern begins with zero bytes, which would end an ordinary C
  // string at once.
  return bytes.startsWith("RIFF") || bytes.startsWith(QByteArrayView("\0\0\0\x1c", 4));
}

bool VideoHelp::IsPlayable(const QString& path) {
  static const QByteArrayList kFirstBoxes = {"ftyp", "moov", "mdat", "free", "skip", "wide", "pnot"};
  QFile file(path);
  if (!file.open(QFile::ReadOnly)) return false;
  // Twelve bytes hold both forms: a box's size in the first four and its name in the next four, or
  // RIFF at the start and the kind of content in the last four.
  const QByteArray head = file.read(12);
  if (head.size() < 12) return false;
  // A text can have a box's name in the right place. Its first letters make no size that fits: a box's is its
  // length, 0 up to the file's end, or 1 where a longer number follows.
  const auto size = qFromBigEndian<quint32>(head.constData());
  // The smallest ordinary size is 8, as it counts the size and the name themselves. So 2 to 7 fit
  // no box, nor does a size beyond the end of the file.
  const bool isBox = size <= 1 || (size >= 8 && size <= file.size());
  return (isBox && kFirstBoxes.contains(head.mid(4, 4))) ||
         (head.startsWith("RIFF") && head.endsWith("AVI "));
}
