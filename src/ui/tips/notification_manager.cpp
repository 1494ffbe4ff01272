/*
 * Moves named popups between a stack and a cache. Add takes a popup out of the cache, puts it on
 * top of the stack and shows it; Remove hides it and then either caches it or deletes it along
 * with its resource. A popup has to come in through push first, as Add finds just what the manager
 * already holds and otherwise logs an error and returns null.
 */
#include "ui/tips/notification_manager.h"

#include <algorithm>

#include "engine/literals.h"
#include "foundation/log.h"
#include "ui/kit/assets/asset_manger.h"

static const QString kPathRoot = u"NotificationPrefabs/"_s;

bool NotificationManager::FindIn(const Popups& list, const QString& key, int* index) {
  const auto place =
      std::find_if(list.begin(), list.end(), [&](const auto& p) { return p->NotificationName() == key; });
  const bool found = place != list.end();
  if (index) *index = found ? static_cast<int>(place - list.begin()) : -1;
  return found;
}

NotificationManager::Popup NotificationManager::TakeFrom(Popups& list, const QString& key) {
  int index;
  if (!FindIn(list, key, &index)) return nullptr;
  const Popup popup = list[index];
  list.erase(list.begin() + index);
  return popup;
}

NotificationManager::Popup NotificationManager::load(const QString& key) {
  Log::Error("NotificationManager Error: " + kPathRoot + key + " not exits");
  return nullptr;
}

bool NotificationManager::CanJumpScene() const {
  return std::ranges::none_of(notificationList_, [](const Popup& popup) {
    return getTransformParent(popup->NotificationName()) == DialogLevel::Bomb;
  });
}

NotificationManager::Popup NotificationManager::Add(const QString& type, bool) {
  // A popup already on the stack goes to the cache here, so that the next line can take it back
  // and put it on top.
  Remove(type);
  const Popup popup = TakeFrom(cacheList_, type);
  if (!popup) return load(type);
  push(popup);
  popup->OnReset();
  popup->OnShow();
  return popup;
}

bool NotificationManager::Remove(const QString& name, bool isDestroy) {
  int index;
  if (!find(name, &index)) return false;
  notificationList_[index]->OnHide();
  // Looked up by name again, because OnHide may have changed the list and made the index stale.
  const Popup popup = TakeFrom(notificationList_, name);
  if (!popup) return true;
  if (isDestroy) {
    popup->OnDelete();
    ResourceManager::Inst().Remove(kPathRoot + name);
  } else {
    cacheList_.push_back(popup);
  }
  return true;
}

void NotificationManager::Clear() {
  for (Popups* list : {&notificationList_, &cacheList_}) {
    // The list is emptied before the callbacks run, so OnDelete no longer finds these popups in
    // it.
    for (const Popup& popup : std::exchange(*list, {})) {
      popup->OnDelete();
      ResourceManager::Inst().Remove(kPathRoot + popup->NotificationName());
    }
  }
}
