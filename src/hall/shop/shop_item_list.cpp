/*
 * Reads the shop's XML into two lists, coin packages and shelf items, and keeps the player's
 * exchange limits beside them. LoadShopConfig parses the document and hands the entries of its
 * sections to FillShopList, which turns them into ItemInfo one at a time through ReadShopItem. A
 * load doesn't touch the limits; they are read and replaced through LimitItem and LimitList.
 */
#include "hall/shop/shop_item_list.h"

#include <algorithm>
#include <utility>

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "engine/storage/resources.h"
#include "foundation/log.h"
#include "foundation/tools/res_paths.h"

namespace {

std::optional<ItemInfo> ReadShopItem(const XmlElement& element) {
  ItemInfo item;
  int currency = 0;
  const struct {
    const char* name;
    int* field;
    std::optional<int> fallback = {};  // none: it must be there
  } numbers[] = {
      {"nDiscount", &item.nDisCount},
      {"nLabel", &item.nLabel},
      {"nProductNum", &item.nProductNum},
      {"nPriceType", &item.nPriceType},
      {"nOriginalPrice", &item.nOriginalPrice},
      {"nPrice", &item.nPrice},
      {"nCategory", &item.nCategory},
      {"VipGoldPrice", &item.VipGoldPrice, 0},
      {"VipPlatinumPrice", &item.VipPlatinumPrice, 0},
      {"isDirectShowPrice", &item.isDirectShowPrice, 0},
      {"ExtraGold", &item.ExtraGold, 0},
      {"ShopSvrItemID", &item.ShopSvrItemID, 0},
      {"CurrencyUnit", &currency, static_cast<int>(ShopModel::CurrencyUnit::Diamond)},
  };
  // A required number that is missing and one that can't be read both end the entry, since
  // GetAttributeValue gives none for either.
  for (const auto& [name, field, fallback] : numbers) {
    const auto value = ShopItemList::GetAttributeValue(fallback, element, name);
    if (!value) return Log::Error(u"Exception: no number in "_s + QLatin1String(name)), std::nullopt;
    *field = *value;
  }
  item.CurrencyUnit = static_cast<ShopModel::CurrencyUnit>(currency);
  item.strGuestProductID = element.Attribute("strGuestProductID");
  item.strXJProductID = element.Attribute("strXJProductID");
  item.strParloProductID = element.Attribute("strParloProductID");
  item.strName = element.Attribute("name");
  item.proportion = element.Attribute("proportion");
  item.strDescribe = element.Attribute("Desc");
  item.fguiURL = element.Attribute("fguiURL");
  item.strIconURL = element.Attribute("strIconURL");
  // "12345.png" becomes "12345", while a name of up to five characters, such as "b.png", stays
  // whole.
  if (item.strIconURL.size() > 5) item.strIconURL.chop(4);  // ".png"
  return item;
}

// A document without such entries leaves the list as it is.
bool FillShopList(std::vector<ItemInfo>& list, const std::vector<XmlElement>& elements, bool onShelf) {
  // The old entries go before the new ones are read, so a failure below leaves a shorter new list,
  // not the old one.
  if (!elements.empty()) list.clear();
  for (const XmlElement& element : elements) {
    auto item = ReadShopItem(element);
    if (!item) return false;
    item->isShangcheng = onShelf;
    // Numbered by place, from gold1 on; the name read from the document is overwritten.
    if (!onShelf) item->strIconURL = u"gold%1"_s.arg(list.size() + 1);
    list.push_back(std::move(*item));
  }
  return true;
}

}  // namespace

void ShopItemList::LoadShopConfig(const QString& pathText, int type, const QByteArray& localConfig) {
  if (type != FromFile && type != FromText) return;
  if (type == FromText && localConfig.isNull())
    return Log::Error(u"GameConfig init error localConfig is null"_s);
  XmlDocument document;
  if (!XmlDocument::Parse(type == FromFile ? ReadWholeFile(pathText) : localConfig, &document))
    return Log::Error(u"Exception: the shop's configuration is no XML"_s);
  // A bad coin package ends the load here, and the shelf keeps its earlier entries.
  if (!FillShopList(goodList, document.FindAll("//BuyBeanPageData/item"), false)) return;
  std::vector<XmlElement> shelf = document.FindAll("//ShopBagListItem/item");
  // Both sections go in as one vector, because FillShopList clears the list on each call that has
  // entries. Bag items come first, whatever the order in the document.
  std::ranges::copy(document.FindAll("//ShopListItem/item"), std::back_inserter(shelf));
  FillShopList(GoodsShelvesConfigList, shelf, true);
}

void ShopItemList::LoadShopConfigFromLocal() {
  Log::Info(u"ReadShopConfigFromLocal.xml is load"_s);
  LoadShopConfig({}, FromText, Resources::ReadText(GameResPath::ShopConfigXml));
  Log::Info(u"ReadShopConfigFromLocal. "_s);
}

std::optional<int> ShopItemList::GetAttributeValue(std::optional<int> fallback, const XmlElement& node,
                                                   const char* attribute) {
  if (!node.HasAttribute(attribute)) return fallback;
  const auto number = node.Number(attribute);
  // 2147483648 can be read as a 64-bit number but doesn't fit an int, so it counts as unreadable
  // instead of wrapping.
  if (!number || !std::in_range<int>(*number)) return {};
  return static_cast<int>(*number);
}

std::optional<qint64> ShopItemList::GetAttributeValue(qint64 fallback, const XmlElement& node,
                                                      const char* attribute) {
  if (!node.HasAttribute(attribute)) return fallback;
  return node.Number(attribute);
}

QString ShopItemList::GetAttributeValue(const QString& fallback, const XmlElement& node,
                                        const char* attribute) {
  return node.HasAttribute(attribute) ? node.Attribute(attribute) : fallback;
}

// The pointer goes into GoodsShelvesConfigList, so use it only until a load refills the shelf.
// Entries without a ShopSvrItemID have 0, and of several with the same id the first is found.
const ItemInfo* ShopItemList::GetShopItemByItemID(int id) const {
  const auto found = std::ranges::find(GoodsShelvesConfigList, id, &ItemInfo::ShopSvrItemID);
  return found == GoodsShelvesConfigList.end() ? nullptr : &*found;
}

int ShopItemList::GetCurPropPrice(int type, const ItemInfo& info) {
  return ShopModel::GetCurPropPrice(type, {.PropPrice = info.nPrice,
                                           .VipGoldPrice = info.VipGoldPrice,
                                           .VipPlatinumPrice = info.VipPlatinumPrice});
}

std::optional<PacketLimit> ShopItemList::LimitItem(bool isDay, const std::optional<PacketLimit>& packetLimit,
                                                   int itemId) {
  std::vector<PacketLimit>& limits = LimitList(isDay ? 0 : 1);
  const auto found = std::ranges::find(limits, itemId, &PacketLimit::item_id);
  if (found == limits.end()) return {};
  // The whole record is replaced, its item_id too, so the new one must carry the same id to be
  // found again.
  if (packetLimit) *found = *packetLimit;
  return *found;
}

// Only 1 picks the month; any other number means the day. A vector passed in replaces the list
// even when it is empty, and the reference returned is to the stored list, not to a copy.
std::vector<PacketLimit>& ShopItemList::LimitList(int isMonth,
                                                  std::optional<std::vector<PacketLimit>> packetLimits) {
  std::vector<PacketLimit>& limits = isMonth == 1 ? PacketPayLimitListMonth : PacketPayLimitListDay;
  if (packetLimits) limits = std::move(*packetLimits);
  return limits;
}
