#pragma once

#include <QString>

#include <algorithm>

#include "engine/literals.h"

// What `User::Viptype()` tells.
enum MemberType { NoMember, GoldMember, PlatinumMember };

// The purchase of one item: its prices, how many are wanted, and whether the player can pay.
class ShopModel {
 public:
  enum class CurrencyUnit { Gold, Diamond, Money };
  enum class ErrorCode { Success, GoldIsNotEnough, DiamondIsNotEnough, BuyTooMuchPropsThanTheLimit };
  struct PropInfo {
    int PropID = 0, ShopSvrItemID = 0;
    QString PropIcon = {};
    int PropPrice = 0, isDirectShowPrice = 0, VipGoldPrice = 0, VipPlatinumPrice = 0;
    int QuantitativeRestriction = 0;
    ShopModel::CurrencyUnit CurrencyUnit = ShopModel::CurrencyUnit::Gold;
  };
  inline static const QString goldUnit = u"金币"_s, diamondUnit = u"钻石"_s;

  int InitPropInfo(const PropInfo& info) { return propinfo_ = info, 0; }
  int PropNum() const { return propNum_; }
  void SetPropNum(int num) { propNum_ = std::max(num, 1); }

  static int GetCurPropPrice(int type, const PropInfo& info);
  static QString GetTotalPrice(qint64 price, int num, CurrencyUnit unit);  // "30钻石"; empty for real money
  QString GetCurPriceStr(qint64 num) const { return GetTotalPrice(num, 1, propinfo_.CurrencyUnit); }
  ErrorCode CheckPreBuyCompliance(int num, qint64 playerGoldNum, qint64 playerDiamondNum) const;

 private:
  PropInfo propinfo_;
  int propNum_ = 1;
};

struct LoadShopCommand {
  static void Load(int showType);  // opens the shop, and remembers which page is wanted
};
