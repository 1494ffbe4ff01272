#pragma once

#include "hall/shop/backpack.h"
#include "hall/shop/item_info.h"
#include "ui/kit/widgets/toggle_switch_page.h"
#include "ui/ui_base.h"

// The shelf, whose items are exchanged for diamonds, and the backpack. Rows are pressed with "buy" or
// "describe" on the shelf, and are used in the backpack.
class UIShopView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(ToggleSwitchPage, switchPage)
  UI_PART(UIText, textGold)
  UI_PART(UIText, textDiamond)
  UI_PART(UIButton, btnVipDes)
  UI_PART(UIRows, diamondView)
  UI_PART(UIRows, backpackView)

 public:
  enum Page { ExchangePage, BackpackPage };
  using UIBase::UIBase;

  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  void ShowPage(int page);
  void RefreshDiamond();
  void OnExchangeItemClick(const ItemInfo& item);
  void ReqAllBuyItem();
  void ShowBackpack();
  void UseItem(const PropItemData& item);

  std::vector<ItemInfo> exchangeItemList;
  std::vector<PropItemData> allBuyItemDatas;
};

// What a membership brings; all of it stands in the template.
class UIVIPDescribeView : public UIBase {
  Q_OBJECT
  QML_ELEMENT

 public:
  using UIBase::UIBase;
};
