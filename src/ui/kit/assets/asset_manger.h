#pragma once

#include <QHash>
#include <QImage>
#include <QStringList>
#include <QTimer>
#include <QUrl>

#include <memory>
#include <typeindex>

#include "engine/singleton.h"

// What ships inside the application, by kind. Each is found by a path without extension.
struct Sprite {
  QString path;  // for UIImage::SetSprite
  QUrl url;
};
struct AudioClip {
  QString path;
  QUrl url;
  double seconds = 0;
};
struct ViewTemplate {
  QUrl url;
};
struct TextAsset {
  QByteArray text;
};
// The pictures of one folder, by name.
struct SpriteAtlas {
  QString path;
  QStringList names;
  QString GetSprite(const QString& name) const {
    return names.contains(name) ? path + "/" + name : QString();
  }
};

// Loads an asset; none when there is no such one of this kind.
template <class T>
std::shared_ptr<T> LoadAsset(const QString& path);
template <>
std::shared_ptr<Sprite> LoadAsset(const QString& path);
template <>
std::shared_ptr<QImage> LoadAsset(const QString& path);
template <>
std::shared_ptr<AudioClip> LoadAsset(const QString& path);
template <>
std::shared_ptr<ViewTemplate> LoadAsset(const QString& path);
template <>
std::shared_ptr<TextAsset> LoadAsset(const QString& path);
template <>
std::shared_ptr<SpriteAtlas> LoadAsset(const QString& path);

// Loaded assets by path alone: the kind first loaded under a path decides what the entry holds, and a request
// for another kind gives nothing. What wasn't found is looked for again at the next request.
class AssetCache {
 public:
  template <class T>
  std::shared_ptr<T> Get(const QString& path) {
    Entry& entry = entries_[path];
    if (!entry.asset) entry = {typeid(T), LoadAsset<T>(path)};
    return entry.type == typeid(T) ? std::static_pointer_cast<T>(entry.asset) : nullptr;
  }
  bool Contains(const QString& path) const { return entries_.contains(path); }
  bool Remove(const QString& path) { return entries_.remove(path); }
  void Clear() { entries_.clear(); }

 private:
  struct Entry {
    std::type_index type = typeid(void);
    std::shared_ptr<void> asset;
  };
  QHash<QString, Entry> entries_;
};

// The asset cache of the application, for the whole run. A missing asset is reported once.
class AssetManger : public SingletonBase<AssetManger> {
 public:
  template <class T>
  std::shared_ptr<T> LoadSelectPrefab(const QString& path) {
    const bool first = !cache_.Contains(path);
    auto asset = cache_.Get<T>(path);
    if (first && !asset) ReportMissing(path);
    return asset;
  }
  template <class T>
  static void TestLoad(const QString& path) {  // loads it soon, and keeps nothing
    QTimer::singleShot(0, [path] { LoadAsset<T>(path); });
  }
  int UnLoadSelectPrefab(const QString& path) { return cache_.Remove(path) ? 0 : -1; }  // -1: wasn't cached

 private:
  static void ReportMissing(const QString& path);
  AssetCache cache_;
};

// A smaller cache that is emptied at log-out.
class ResourceManager : public SingletonBase<ResourceManager> {
 public:
  template <class T>
  std::shared_ptr<T> ResourceLoad(const QString& path) {
    return cache_.Get<T>(path);
  }
  void Remove(const QString& path) { cache_.Remove(path); }
  void Clear() { cache_.Clear(); }

 private:
  AssetCache cache_;
};
