#pragma once

#include <QObject>

#include <optional>
#include <vector>

#include "engine/singleton.h"
#include "foundation/config/prop_item_config.h"

// One kind of item that the player owns.
struct PropItemData {
  int num = 0;
  const PropItemConfig* config = nullptr;  // none for an item that this client doesn't know
  bool isSelect = false;
  qint64 invalidTime = 0;  // seconds since 1970 UTC; 0: it never expires

  void SetConfig(int itemId) { config = PropItemConfig::Get(itemId); }
  bool IsExpired() const;
  qint64 DaysLeft() const;  // whole ones
};
Q_DECLARE_METATYPE(PropItemData)

// The signed-in player's items that can be used, as the server listed them last.
class Backpack : public QObject, public SingletonBase<Backpack> {
  Q_OBJECT

 public:
  enum ItemId { kRenameCard = 1, kGradeCard = 2 };

  void Request(bool showRing = false);  // Changed() follows, unless the answer is lost
  void Clear();
  const std::vector<PropItemData>& Items() const { return items_; }
  int Count(int itemId) const;

  static std::optional<int> AvatarOf(int itemId);  // the built-in head that an item puts on

 signals:
  void Changed();

 private:
  void GetBackPackCallback(const QByteArray& body);

  std::vector<PropItemData> items_;
};
