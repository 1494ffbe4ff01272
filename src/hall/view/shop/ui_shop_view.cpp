/*
 * Drives the two tabs of the shop, a shelf of items priced in diamonds and the player's backpack.
 * Showing the page copies the shelf, turns it into rows and asks for the balance and the purchase
 * limits. The backpack is requested whenever its tab is shown, and filled when Backpack reports a
 * change. Presses come back as row numbers, so the two item vectors must stay in step with the
 * rows on screen. A press on the shelf leads to the exchange dialog, one in the backpack to the
 * view that uses the item.
 */
#include "hall/view/shop/ui_shop_view.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/msgs.h"
#include "hall/shop/buy_vesp_coins_or_props_command.h"
#include "hall/shop/shop_item_list.h"
#include "state/user_info_data.h"
#include "ui/ui_manager.h"

namespace {

constexpr int kHighestChangeableGrade = 23;  // sixth dan

// Grade 23 may still change, 24 may not. On the shelf a false only brings up a question; in the
// backpack it refuses.
bool MayChangeGrade() {
  return UserInfoData::Inst().Self->grade_old <= kHighestChangeableGrade;
}

// By the catalogue's icon name, which for an item is its id.
QString ItemPicture(const QString& icon) {
  // Avatars are tried before the table. A name that is no number is asked about as 0 here, then
  // looked up by its text; what neither knows gets the gift picture.
  if (const auto avatar = Backpack::AvatarOf(icon.toInt())) return u"DefaultAvatar/avatar_%1"_s.arg(*avatar);
  static const QHash<QString, QString> sprites = {{u"1"_s, u"edit"_s},
                                                  {u"2"_s, u"trophy"_s},
                                                  {u"26"_s, u"Badges/vip_jin"_s},
                                                  {u"27"_s, u"Badges/vip_baijin"_s},
                                                  {u"101"_s, u"coin"_s},
                                                  {u"102"_s, u"coin"_s},
                                                  {u"103"_s, u"coin"_s}};
  return sprites.value(icon, u"gift"_s);
}

// Each row carries the price for all three kinds of buyer, whoever is signed in. The gold card
// leaves the platinum price empty.
QVariantMap ShelfRow(const ItemInfo& item) {
  const auto price = [&](int memberType) {
    return u"<color=#cd5b1a>%1</color>钻石"_s.arg(item.ShelfPrice(memberType));
  };
  return {{u"TextName"_s, item.strName},
          {u"TextBuy"_s, u"兑换"_s},
          {u"ImageProp"_s, ItemPicture(item.strIconURL)},
          {u"TextPriceNormal"_s, price(NoMember)},
          {u"TextPriceGold"_s, price(GoldMember)},
          {u"TextPricePlatinum"_s, item.IsGoldCard() ? QString() : price(PlatinumMember)}};
}

// The item's config must be set. An invalidTime of zero means no expiry, and the date stays blank.
QVariantMap BackpackRow(const PropItemData& item) {
  return {{u"TextName"_s, item.config->ItemName},
          {u"TextDes"_s, item.config->ItemDes},
          {u"ImageProp"_s, ItemPicture(item.config->Icon)},
          {u"TextCount"_s, u"数量: <color=#9C6853>%1</color>"_s.arg(item.num)},
          {u"TextDate"_s,
           item.invalidTime ? u"期限剩: <color=#9C6853>%1</color>天"_s.arg(item.DaysLeft()) : QString()}};
}

// Keeps the order, so row 3 is items[3]; the press handlers count on that.
template <class Item>
void FillShopRows(UIRows* list, const std::vector<Item>& items, QVariantMap (*row)(const Item&)) {
  std::vector<QVariantMap> rows;
  std::ranges::transform(items, std::back_inserter(rows), row);
  list->Fill(rows);
}

}  // namespace

void UIShopView::Create() {
  UIBase::Create();
  switchPage->AddTab(u"兑换"_s);
  switchPage->AddTab(u"背包"_s);
  switchPage->InitActions([this](int page) { ShowPage(page); });
  btnVipDes->OnClick(this, [] { UIManager::Inst().ShowUI(UIType::UIVIPDescribeView); });
  // Any word other than "describe" is taken as the wish to exchange.
  diamondView->OnPress(this, [this](int index, const QString& what) {
    const ItemInfo& item = exchangeItemList[index];
    what == u"describe" ? UIManager::Inst().ShowCommonTipSmall(item.strDescribe) : OnExchangeItemClick(item);
  });
  backpackView->OnPress(this, [this](int index) { UseItem(allBuyItemDatas[index]); });

  // The answer to a request comes by this signal too, so other changes of the backpack redraw the
  // list in the same way.
  connect(&Backpack::Inst(), &Backpack::Changed, this, &UIShopView::ShowBackpack);
  Msgs::Inst().Reg(eEventType::USER_GOLD_DIAMOND_UPDATE, this, [this](const Args&) { RefreshDiamond(); });
}

void UIShopView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  BuyVespCoinsOrPropsCommand::Inst().ReqQueryDiamnd();
  BuyVespCoinsOrPropsCommand::Inst().GetPacketPayLimit(0);
  // A copy, taken before the rows are made, keeps row numbers valid even if the shared list
  // changes later.
  exchangeItemList = ShopItemList::Inst().GoodsShelvesConfigList;
  FillShopRows(diamondView, exchangeItemList, ShelfRow);
  switchPage->SetDefaultTogOn(ExchangePage);
  RefreshDiamond();
}

void UIShopView::ShowPage(int page) {
  diamondView->SetVisible(page == ExchangePage);
  backpackView->SetVisible(page == BackpackPage);
  if (page == BackpackPage) ReqAllBuyItem();
}

void UIShopView::RefreshDiamond() {
  const User& self = *UserInfoData::Inst().Self;
  textGold->SetText(UIHelper::FormatMoneyWithSuffix(self.vespMoney, false));
  textDiamond->SetText(UIHelper::FormatMoneyWithSuffix(self.diamond, false));
}

void UIShopView::OnExchangeItemClick(const ItemInfo& item) {
  if (!item.ProductId() || BuyVespCoinsOrPropsCommand::RefusesGoldCard(item)) return;
  // Holds its own copy of the item, as the question below may be answered after the shelf has been
  // replaced.
  const auto open = [item] {
    UIManager::Inst().ShowUI(UIType::UIExchange, MakeArgs(item, ItemPicture(item.strIconURL)));
  };
  // The item is known by its shelf name alone; under another name it would open without the
  // question.
  if (item.strName != u"修改段位" || MayChangeGrade()) return open();
  UIManager::Inst().ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                                        .content = u"该道具仅供6D及以下用户使用，是否继续购买？"_s,
                                        .actionCommit = open});
}

// --- The backpack ---

void UIShopView::ReqAllBuyItem() {
  // The loading state and the timer are set up before the request, so that ShowBackpack can end
  // both however soon the answer comes.
  backpackView->SetLoading(true);
  backpackView->SetEmptyText({});
  FrameLoop::Inst().After(
      this, 5,
      [this] {
        backpackView->SetLoading(false);
        backpackView->SetEmptyText(u"连接超时，请检查您的网络。"_s);
      },
      u"backpack"_s);
  Backpack::Inst().Request();
}

void UIShopView::ShowBackpack() {
  // Otherwise the timer would still fire and put the network message into a list that was
  // answered. An answer after the timeout is shown as well.
  FrameLoop::Inst().Cancel(this, u"backpack"_s);
  backpackView->SetLoading(false);
  backpackView->SetEmptyText(u"背包里还没有道具，去兑换一件吧"_s);
  allBuyItemDatas = Backpack::Inst().Items();
  FillShopRows(backpackView, allBuyItemDatas, BackpackRow);
}

void UIShopView::UseItem(const PropItemData& item) {
  UIManager& ui = UIManager::Inst();
  const int id = item.config->ItemID;
  // The count is checked before the kind, so an item that is used up opens no view. Whatever is
  // neither a rename card nor a grade card goes to UIPropHead.
  if (item.num < 1)
    ui.ShowCommonTipSmall(u"道具数量不足，请购买后使用"_s);
  else if (id == Backpack::kRenameCard)
    ui.ShowUI(UIType::UIModifyName, MakeArgs(1));
  else if (id != Backpack::kGradeCard)
    ui.ShowUI(UIType::UIPropHead, MakeArgs(item, ItemPicture(item.config->Icon)));
  else if (MayChangeGrade())
    ui.ShowUI(UIType::UIModifyGrade);
  else
    ui.ShowCommonTipSmall(u"该道具仅供6D及以下用户使用"_s);
}
