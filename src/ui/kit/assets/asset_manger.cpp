/*
 * Loads each kind of asset by its path, for AssetCache and for direct calls of LoadAsset. A
 * Sprite, a ViewTemplate and an AudioClip hold a URL that is resolved here, not the content, while
 * a QImage and a TextAsset hold what was read. Each loader answers a missing asset with nullptr,
 * which AssetCache takes as not loaded and tries again.
 */
#include "ui/kit/assets/asset_manger.h"

#include <QDebug>
#include <QFile>
#include <QtEndian>

#include "engine/storage/resources.h"

static QUrl UrlOf(const QString& path, ResourceType type) {
  return QUrl(Resources::Url(path, type));
}

template <>
std::shared_ptr<Sprite> LoadAsset(const QString& path) {
  const QUrl url = UrlOf(path, ResourceType::Picture);
  return url.isEmpty() ? nullptr : std::make_shared<Sprite>(Sprite{path, url});
}

template <>
std::shared_ptr<QImage> LoadAsset(const QString& path) {
  // A path that isn't found and a file that can't be decoded both end as a null image, so both
  // give nullptr.
  const QImage image(Resources::File(path, ResourceType::Picture));
  return image.isNull() ? nullptr : std::make_shared<QImage>(image);
}

template <>
std::shared_ptr<ViewTemplate> LoadAsset(const QString& path) {
  const QUrl url = UrlOf(path, ResourceType::View);
  return url.isEmpty() ? nullptr : std::make_shared<ViewTemplate>(ViewTemplate{url});
}

template <>
std::shared_ptr<TextAsset> LoadAsset(const QString& path) {
  // The file is looked up first, so that a text that exists gives an asset even when it has no
  // bytes.
  if (Resources::File(path, ResourceType::Text).isEmpty()) return nullptr;
  return std::make_shared<TextAsset>(TextAsset{Resources::ReadText(path)});
}

template <>
std::shared_ptr<SpriteAtlas> LoadAsset(const QString& path) {
  const QStringList names = Resources::List(path, ResourceType::Picture);
  return names.isEmpty() ? nullptr : std::make_shared<SpriteAtlas>(SpriteAtlas{path, names});
}

// Of a wave file: the bytes of its data over the bytes of a second. Our clips have the plain 44-byte head.
static double SecondsOf(const QString& file) {
  QFile wave(file);
  if (!wave.open(QFile::ReadOnly)) return 0;
  const QByteArray head = wave.read(44);
  if (head.size() < 44 || !head.startsWith("RIFF")) return 0;
  // Byte 28 of the head holds the byte rate, little-endian. At 176400 bytes a second, a file of
  // 352844 bytes lasts (352844 - 44) / 176400 = 2 seconds.
  const quint32 bytesPerSecond = qFromLittleEndian<quint32>(head.constData() + 28);
  return bytesPerSecond ? double(wave.size() - 44) / bytesPerSecond : 0;
}

template <>
std::shared_ptr<AudioClip> LoadAsset(const QString& path) {
  const QUrl url = UrlOf(path, ResourceType::Sound);
  if (url.isEmpty()) return nullptr;
  // A clip whose length can't be read still loads, with 0 seconds.
  return std::make_shared<AudioClip>(
      AudioClip{path, url, SecondsOf(Resources::File(path, ResourceType::Sound))});
}

void AssetManger::ReportMissing(const QString& path) {
  qCritical().noquote() << "获取的资源" + path + "不存在";
}
