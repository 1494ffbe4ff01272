#pragma once

#include <optional>
#include <vector>

#include "engine/singleton.h"
#include "engine/text/xml.h"
#include "hall/shop/item_info.h"

// The shop's catalogue, and the signed-in player's limits as the shop server told them last.
class ShopItemList : public SingletonBase<ShopItemList> {
 public:
  enum Source { FromFile = 0, FromText = 1 };
  static ShopItemList& GetInstance() { return Inst(); }

  // The first entry that can't be read ends the load: what was read stays, and so do the lists not reached.
  void LoadShopConfig(const QString& pathText, int type, const QByteArray& localConfig = {});
  void LoadShopConfigFromLocal();
  void RemoveAll() { goodList.clear(); }

  const ItemInfo* GetShopItemByItemID(int id) const;
  static int GetCurPropPrice(int type, const ItemInfo& info);

  // An item's limit, after `packetLimit` has taken its place. None for an item without one: nothing is added.
  std::optional<PacketLimit> LimitItem(bool isDay, const std::optional<PacketLimit>& packetLimit, int itemId);
  std::vector<PacketLimit>& LimitList(int isMonth, std::optional<std::vector<PacketLimit>> packetLimits = {});

  // An attribute as a number: `fallback` when it is absent, none when it is no number of this width.
  static std::optional<int> GetAttributeValue(std::optional<int> fallback, const XmlElement& node,
                                              const char* attribute);
  static std::optional<qint64> GetAttributeValue(qint64 fallback, const XmlElement& node,
                                                 const char* attribute);
  static QString GetAttributeValue(const QString& fallback, const XmlElement& node, const char* attribute);

  std::vector<ItemInfo> goodList;                // packages of coins
  std::vector<ItemInfo> GoodsShelvesConfigList;  // what the exchange page offers
  std::vector<PacketLimit> PacketPayLimitListDay, PacketPayLimitListMonth;
};
