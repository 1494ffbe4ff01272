#pragma once

#include <QObject>

#include <functional>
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

namespace proto {
class MobileGetItemResponsepb;
class MobileUseItemRequest;
}  // namespace proto
class UIButton;

// The signed-in player's items that can be used, as the server listed them last.
class Backpack : public QObject, public SingletonBase<Backpack> {
  Q_OBJECT

 public:
  enum ItemId { kRenameCard = 1, kGradeCard = 2 };

  void Request();  // Changed() follows; it asks until it is answered

  // Uses one item for a view that has its `button` pressed: `used` hears the server's code, 0 for success.
  // Where no answer comes, the next list shows whether the item was taken all the same, or his own head
  // whether it is on. Until that is known the button stays busy and nothing else can be used, or a second
  // item would go for one change.
  void Use(int itemId, proto::MobileUseItemRequest request, UIButton* button,
           std::function<void(int errorCode)> used);

  void Clear();
  const std::vector<PropItemData>& Items() const { return items_; }
  int Count(int itemId) const;

  static std::optional<int> AvatarOf(int itemId);  // the built-in head that an item puts on

 signals:
  void Changed();

 private:
  void GetBackPackCallback(const proto::MobileGetItemResponsepb& reply);

  std::vector<PropItemData> items_;
  bool isAsking_ = false, isUsing_ = false;
  std::function<void()> doubt_;  // what the next list settles
};
