#pragma once

#include <QHash>
#include <QImage>
#include <QObject>
#include <QPointer>

#include <algorithm>
#include <functional>
#include <list>

#include "engine/singleton.h"

// One instance that ResourcesMgr made; `id` is its own for the whole run.
struct ResObj {
  int id = 0;
  QString path;
  QPointer<QObject> obj;
};

// Rows that are dear to make (a chat line with its controls), lent by the path of their template and taken
// back by their id. An instance that its user deleted is never lent again.
class ResourcesMgr : public QObject, public SingletonBase<ResourcesMgr> {
 public:
  using Factory = std::function<QObject*()>;
  void SetTemplate(const QString& path, Factory make) { templates_[path] = std::move(make); }

  ResObj GetRes(const QString& path) {
    std::list<ResObj>& free = free_[path];
    free.remove_if([](const ResObj& res) { return !res.obj; });
    if (free.empty()) {
      const Factory make = templates_.value(path);
      free.push_back({nextId_++, path, make ? make() : nullptr});
    }
    inUse_.splice(inUse_.end(), free, free.begin());
    return inUse_.back();
  }
  void Recycle(int number) {
    const auto res =
        std::find_if(inUse_.begin(), inUse_.end(), [number](const ResObj& r) { return r.id == number; });
    if (res != inUse_.end()) TakeBack(res);
  }
  void Recycle() {
    for (auto res = inUse_.begin(); res != inUse_.end();) {
      const auto next = std::next(res);
      if (res->obj) TakeBack(res);
      res = next;
    }
  }

 private:
  void TakeBack(std::list<ResObj>::iterator res) {
    if (res->obj) res->obj->setParent(this);
    std::list<ResObj>& free = free_[res->path];
    free.splice(free.end(), inUse_, res);
  }

  QHash<QString, Factory> templates_;
  QHash<QString, std::list<ResObj>> free_;  // oldest first
  std::list<ResObj> inUse_;                 // in the order in which they were lent
  int nextId_ = 0;
};

// Things by key; the first one under a key stays.
template <class T>
class KeyedCache {
 public:
  void AddTexture2DToPool(const QString& key, const T& value) {
    if (!HasTexture2DInPool(key)) values_.insert(key, value);
  }
  T GetTexture2DFromPool(const QString& key) const { return values_.value(key, placeholder); }
  bool HasTexture2DInPool(const QString& key) const { return values_.contains(key); }

  T placeholder;  // given for a missing key

 protected:
  QHash<QString, T> values_;
};

class ImageCacheMgr : public KeyedCache<QImage>, public SingletonBase<ImageCacheMgr> {};

// Encoded pictures.
class MartixImageCache : public KeyedCache<QByteArray>, public SingletonBase<MartixImageCache> {
 public:
  void ForceGC(int count = 10) {
    if (values_.size() > count) values_.clear();
  }
};
