#include "service_desk/support/video_help.h"

#include <QCryptographicHash>
#include <QFileInfo>
#include <QRegularExpression>

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "foundation/log.h"
#include "ui/ui_manager.h"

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
  return {file["type"].ToInt(), file["LocalPath"].ToText(), file["ServerPath"].ToText(), file["md5"].ToText(),
          file["Pack_count"].ToInt()};
}

MediaKind VideoHelp::ClassFile(const QString& path) {
  const QString ending = QFileInfo(path).suffix().toLower();
  if (ending == u"mp4" || ending == u"avi" || ending == u"mov") return kVideoMedia;
  return ending == u"jpg" || ending == u"png" || ending == u"gif" ? kPictureMedia : kNoMedia;
}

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

VideoHelp::Packets VideoHelp::GetFileSplitPackage(const QByteArray& bytes, qint64 size) {
  Packets packets;
  for (int index = 0; index * size < bytes.size(); ++index)
    packets[index + 1] = bytes.mid(index * size, size);
  return packets;
}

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
  static const QRegularExpression kPlainName(
      QRegularExpression::anchoredPattern(uR"([^./\\\x00-\x1f][^/\\\x00-\x1f]{0,199})"_s));
  return kPlainName.match(serverFileName).hasMatch() ? localVideoFolder() + u'/' + serverFileName : QString();
}

QString VideoHelp::GetLocalPath(const QString& serverFileName) {
  const QString place = PlaceOf(serverFileName);
  return QFileInfo(place).isFile() ? place : QString();
}

QString VideoHelp::GetServerFileName(const QString& localPath) {
  const QString name = QFileInfo(localPath).fileName();
  return GetLocalPath(name) == localPath ? name : QString();
}

qint64 VideoHelp::GetFileSize(const QString& path) {
  return QFileInfo(path).size();
}

QString VideoHelp::GetFormattedFileSize(qint64 size) {
  QStringList units = {u"B"_s, u"KB"_s, u"MB"_s, u"GB"_s, u"TB"_s};
  double value = static_cast<double>(size);
  for (; value >= 1024 && units.size() > 1; units.removeFirst()) value /= 1024;
  return QString::number(std::round(value * 100) / 100, 'g', 12) + u' ' + units.first();
}

QByteArray VideoHelp::GetFileContentBase64(const QString& path) {
  return ReadWholeFile(path).toBase64();
}

QString VideoHelp::CalculateMD5(const QByteArray& bytes) {
  return QString::fromLatin1(QCryptographicHash::hash(bytes, QCryptographicHash::Md5).toHex());
}

bool VideoHelp::IsImage(const QByteArray& bytes) {
  return bytes.startsWith("\x89PNG") || bytes.startsWith("\xff\xd8\xff\xe0");
}

bool VideoHelp::IsVideo(const QByteArray& bytes) {
  return bytes.startsWith("RIFF") || bytes.startsWith(QByteArrayView("\0\0\0\x1c", 4));
}
