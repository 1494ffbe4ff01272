/*
 * Works out prices, tells whether the player can pay for the item in propinfo_, and opens the
 * shop's window.
 */
#include "hall/shop/shop_model.h"

#include "foundation/settings/app_data.h"
#include "ui/ui_manager.h"

int ShopModel::GetCurPropPrice(int type, const PropInfo& info) {
  return type == PlatinumMember ? info.VipPlatinumPrice
         : type == GoldMember   ? info.VipGoldPrice
                                : info.PropPrice;
}

QString ShopModel::GetTotalPrice(qint64 price, int num, CurrencyUnit unit) {
  if (unit == CurrencyUnit::Money) return {};
  return QString::number(price * num) + (unit == CurrencyUnit::Gold ? goldUnit : diamondUnit);
}

ShopModel::ErrorCode ShopModel::CheckPreBuyCompliance(int num, qint64 playerGoldNum,
                                                      qint64 playerDiamondNum) const {
  // Widened before multiplying: 65536 at a price of 65536 is 4294967296, which an int can't hold.
  const qint64 total = qint64(propinfo_.PropPrice) * num;
  if (propinfo_.CurrencyUnit == CurrencyUnit::Diamond && playerDiamondNum < total)
    return ErrorCode::DiamondIsNotEnough;
  if (propinfo_.CurrencyUnit == CurrencyUnit::Gold && playerGoldNum < total)
    return ErrorCode::GoldIsNotEnough;
  // Money is compared with neither balance, so it ends here too.
  return ErrorCode::Success;
}

void LoadShopCommand::Load(int showType) {
  // Set before ShowUI, so that the wanted page is known when the window opens; a window that
  // exists is not shown again.
  AppData::Inst().m_ShowMallView = showType;
  if (!UIManager::Inst().GetExistUIView(UIType::UIShop)) UIManager::Inst().ShowUI(UIType::UIShop);
}
