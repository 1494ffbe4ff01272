#pragma once

#include <QMetaType>
#include <QString>

#include <optional>

#include "hall/shop/shop_model.h"

// One entry of the shop's catalogue.
struct ItemInfo {
  enum GoodsCatalog { Prop = 0, PeachTree = 4 };

  QString strParloProductID;  // the key under which it is bought, whatever the account
  QString strXJProductID, strGuestProductID;
  int nCategory = 0, nPrice = 0, nOriginalPrice = 0, nPriceType = 0, nProductNum = 0, nLabel = 0,
      nDisCount = 0;
  QString fguiURL;
  QString strIconURL;  // on the shelf also the id under which its limits are kept
  QString strName, strDescribe, proportion;
  int isDirectShowPrice = 0;  // not 0: members pay the two prices below, and no share of nPrice
  bool isShangcheng = false;  // it stands on the shelf
  int VipGoldPrice = 0, VipPlatinumPrice = 0, ExtraGold = 0, ShopSvrItemID = 0;
  ShopModel::CurrencyUnit CurrencyUnit = ShopModel::CurrencyUnit::Diamond;

  std::optional<quint32> ProductId() const;  // none when its key is no number
  bool bIsDirectShowPrice() const { return isDirectShowPrice != 0; }
  bool IsMembership() const;
  bool IsGoldCard() const;

  qint64 ShelfPrice(int memberType) const;             // of one, rounded
  qint64 TotalPrice(int memberType, int count) const;  // what is paid: rounded down
};
Q_DECLARE_METATYPE(ItemInfo)

// How many of an item may be exchanged in a day or a month, and how many were.
struct PacketLimit {
  int item_id = 0, count_limit = 0, pay_count = 0;
  qint64 GetRemainCount() const { return qint64(count_limit) - pay_count; }
};
