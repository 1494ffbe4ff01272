#pragma once

#include <QString>

#include <map>
#include <memory>
#include <vector>

#include "engine/singleton.h"
#include "ui/tips/notification_type.h"

// A named popup of NotificationManager.
class INotificationBase {
 public:
  virtual ~INotificationBase() = default;
  virtual QString NotificationName() const = 0;
  virtual void OnEscapeKeyBack() = 0;
  virtual void OnInit() {}
  virtual void OnReset() {}
  virtual bool IsShow() const = 0;
  virtual void OnShow() = 0;
  virtual void OnHide() = 0;
  virtual void OnDelete() {
    if (IsShow()) OnHide();
  }
  virtual void OnNetMessage() {}
};

class NotificationBase : public INotificationBase {
 public:
  bool IsShow() const override { return shown_; }
  void OnShow() override { shown_ = true; }
  void OnHide() override { shown_ = false; }

 private:
  bool shown_ = false;
};

// Keeps named popups on a stack, the last one on top; one taken off is kept for reuse. It has no popups of
// its own to load: what the user sees comes from UIManager.
class NotificationManager : public SingletonBase<NotificationManager> {
 public:
  using Popup = std::shared_ptr<INotificationBase>;
  enum class DialogLevel { Scene = -1, Normal, High, Alert, Bomb, ShareUI };
#define X(name, text) name,
  enum class NotificationPriority { RANKED_NOTIFICATIONS(X) };
#undef X

#define X(name, text) {NotificationType::name, NotificationPriority::name},
  const std::map<QString, NotificationPriority> TypePriorityMap = {
      RANKED_NOTIFICATIONS(X)};  // the stack ignores it
#undef X

  Popup Add(const QString& type,
            bool needEscBack = false);  // the popup now on top; none when it can't be had
  bool Remove(const QString& name, bool isDestroy = false);
  void Clear();
  void push(Popup popup) {
    notificationList_.insert(notificationList_.begin(), std::move(popup));
  }
  Popup peek() const {
    return notificationList_.empty() ? nullptr : notificationList_.front();
  }
  bool find(const QString& key, int* index = nullptr) const {
    return FindIn(notificationList_, key, index);
  }
  bool findInCache(const QString& key, int* index = nullptr) const {
    return FindIn(cacheList_, key, index);
  }
  bool IsEmpty() const {
    return notificationList_.empty();
  }
  Popup CurrentNotification() const {
    return peek();
  }
  QString CurrentNotificationName() const {
    return IsEmpty() ? QString() : peek()->NotificationName();
  }
  static DialogLevel getTransformParent(const QString& type) {  // the layer that a popup lies on
    return type == NotificationType::SharePicBG ? DialogLevel::ShareUI : DialogLevel::High;
  }
  bool CanJumpScene() const;  // nothing lies on the layer Bomb
  void OnEscapeKeyUp() const {
    if (const Popup top = peek()) top->OnEscapeKeyBack();
  }

 private:
  using Popups = std::vector<Popup>;
  static bool FindIn(const Popups& list, const QString& key, int* index);
  static Popup load(const QString& key);
  static Popup TakeFrom(Popups& list, const QString& key);

  Popups notificationList_, cacheList_;
};
