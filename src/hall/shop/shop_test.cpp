/*
 * Checks the shop's catalogue, prices, purchases and item expiry against a test gateway that
 * records requests. Entry and Section build small XML documents for the catalogue; the purchase
 * tests look at the requests, tips and events left behind.
 */
#include "game/test_session.h"
#include "hall/shop/backpack.h"
#include "hall/shop/buy_vesp_coins_or_props_command.h"
#include "hall/shop/buy_vesp_coins_or_props_service.h"
#include "hall/shop/shop_item_list.h"

namespace {

namespace shop = proto::shop;
using ShopClient = SessionTest;

// Without an nDiscount in `more` an entry lacks a required number and can't be read. The price has
// blanks and a plus sign, which the reader has to accept.
QByteArray Entry(const char* name, const char* more = "nDiscount='0'") {
  return QByteArray(
             "<item nLabel='0' nProductNum='1' nPriceType='1' nOriginalPrice='1' nPrice=' +15 ' "
             "nCategory='0' name='") +
         name + "' " + more + "/>";
}
QByteArray Section(const QByteArray& name, const QByteArray& entries) {
  return '<' + name + '>' + entries + "</" + name + '>';
}

TEST_F(ShopClient, TheCatalogueKeepsWhatWasRead) {
  const QByteArray bag = Section("ShopBagListItem", Entry("a", "nDiscount='0' strIconURL='12345.png'"));
  const QByteArray list = Section("ShopListItem", Entry("b", "nDiscount='0' strIconURL='b.png'"));
  const std::pair<QByteArray, const char*> loads[] = {
      {Section("BuyBeanPageData", Entry("g")) + list + bag, "g:gold1 | a:12345 b:b.png"},
      {list, "g:gold1 | b:b.png"},
      {"<broken", "g:gold1 | b:b.png"},
      {Section("ShopBagListItem", Entry("c") + Entry("d", "") + Entry("e")) + list, "g:gold1 | c:"},
      {Section("BuyBeanPageData", Entry("h", "nDiscount='0' CurrencyUnit=''")) + bag, "| c:"},
      {Section("ShopListItem", Entry("f") + Entry("i", "nDiscount='2147483648'")), "| f:"},
  };
  ShopItemList& catalogue = ShopItemList::Inst();
  // The loads build on each other in one catalogue. In the fourth, d has no nDiscount, so only c
  // reaches the shelf. In the fifth, h has an empty CurrencyUnit: the coin list is already
  // cleared, but the load stops before the shelf, so c stays.
  for (const auto& [document, expected] : loads) {
    catalogue.LoadShopConfig({}, ShopItemList::FromText, Section("Root", document));
    QStringList entries;
    for (const ItemInfo& item : catalogue.goodList) entries += item.strName + ':' + item.strIconURL;
    entries += "|";
    for (const ItemInfo& item : catalogue.GoodsShelvesConfigList)
      entries += item.strName + ':' + item.strIconURL;
    EXPECT_EQ(entries.join(' '), expected) << document.data();
  }
}

TEST_F(ShopClient, PricesDoNotOverflow) {
  ItemInfo item;
  item.nPrice = 15;
  // Nine tenths of 15 are 13.5: rounded up on the shelf, cut off when paid.
  EXPECT_EQ(item.ShelfPrice(GoldMember), 14);
  EXPECT_EQ(item.TotalPrice(GoldMember, 1), 13);
  item.nPrice = INT_MAX;
  // INT_MAX squared is 4611686014132420609, and 8 times that would leave 64 bits. Divided first,
  // it is 461168601413242060 * 8, plus 9 * 8 / 10 = 7 for the remainder.
  EXPECT_EQ(item.TotalPrice(PlatinumMember, INT_MAX), 3689348811305936487);
  ShopModel model;
  model.InitPropInfo({.PropPrice = 65536, .CurrencyUnit = ShopModel::CurrencyUnit::Diamond});
  EXPECT_EQ(model.CheckPreBuyCompliance(65536, 0, 100), ShopModel::ErrorCode::DiamondIsNotEnough);
}

TEST_F(ShopClient, AGoldCardIsRefusedOnlyToARunningPlatinumMembership) {
  ItemInfo card;
  card.strParloProductID = "369030011", card.nPrice = 150;
  User& self = *UserInfoData::Inst().Self;
  self.member_type = PlatinumMember, self.member_end_date = Clock::Inst().NowSeconds() + 100;
  EXPECT_FALSE(BuyVespCoinsOrPropsCommand::Inst().BuyGoods(card, 3));
  EXPECT_EQ(LastTip(), "白金会员不能购买金卡");
  EXPECT_TRUE(gateway->sent.empty());

  // The type still says platinum, but the membership ended long ago, so the card may be bought.
  self.member_end_date = 1;
  EXPECT_TRUE(BuyVespCoinsOrPropsCommand::Inst().BuyGoods(card, 3));
  const auto request = gateway->Last<shop::BuyGoodsRequest>(shop::MTID_BUY_GOODS);
  EXPECT_EQ(request.count(), 3);
  // The price in the text is that of one card; the count of 3 travels in its own field.
  EXPECT_EQ(request.goodsmeta(), "369030011*150*1");
  EXPECT_TRUE(request.has_pay_token());
}

TEST_F(ShopClient, NoAnswerIsNoSuccess) {
  Heard heard({"Shop_BuyGoodsResponse", "USER_GOLD_DIAMOND_UPDATE"});
  auto& service = BuyVespCoinsOrPropsService::Inst();
  UserInfoData::Inst().Self->diamond = 9;
  // A time-out leaves open whether the purchase was made, so no result may be fired.
  service.BuyVespCoinsOrPropsProcess(FgwNetEvents::OverTime, shop::MTID_BUY_GOODS, {});
  EXPECT_EQ(heard.Take(), QStringList());
  // Empty bodies carry no result, so the purchase is told as -1 and the balance of 9 is not
  // overwritten.
  service.BuyVespCoinsOrPropsProcess(0, shop::MTID_BUY_GOODS, {});
  service.BuyVespCoinsOrPropsProcess(0, shop::MTID_GET_BALANCE, {});
  EXPECT_EQ(heard.Take(), (QStringList{"Shop_BuyGoodsResponse -1 ", "USER_GOLD_DIAMOND_UPDATE"}));
  EXPECT_EQ(UserInfoData::Inst().Self->diamond, 9);
}

TEST_F(ShopClient, AnItemExpiresByUtcWhateverTheZone) {
  // Shanghai is eight hours ahead of UTC, so an expiry one hour away would look past if local time
  // crept into the comparison.
  Clock::Inst().SetZone(QTimeZone("Asia/Shanghai"));
  const PropItemData item{.invalidTime = Clock::Inst().NowSeconds() + 3600};
  EXPECT_FALSE(item.IsExpired());
  EXPECT_EQ(item.DaysLeft(), 0);
  Clock::Inst().SetZone({});
}

}  // namespace
