/*
 * Takes the shop server's answers and passes them to whatever keeps or shows the state.
 * BuyVespCoinsOrPropsProcess gives the message id and the body to a table that is built once, and
 * the table leads to one of the handlers above it. These end the open purchase, store the
 * diamonds, update the limits in the catalogue, show a tip, fire an event or just log.
 * RefreshAfterPurchase goes the other way and asks for what a purchase changes.
 */
#include "hall/shop/buy_vesp_coins_or_props_service.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "hall/shop/buy_vesp_coins_or_props_command.h"
#include "hall/shop/purchase.h"
#include "hall/shop/shop_item_list.h"
#include "net/gateway/reply_table.h"
#include "players/profile/profile_service.h"
#include "state/user_info_data.h"
#include "ui/ui_manager.h"

namespace shop = proto::shop;

namespace {

void OnBuyGoods(const shop::BuyGoodsResponse& reply) {
  constexpr int kNoResult = -1;
  Log::Info(MT::Shop, u"MTID_BUY_GOODS BuyGoodsResponse rsp:result "_s + ResultText(reply));
  // A missing field would read as its default value, so an answer without a result is passed on as
  // -1 and can't be taken for one that has it.
  Purchase::Inst().End(reply.has_result() ? reply.result() : kNoResult,
                       QString::fromStdString(reply.reason_desc()));
}

// A failed answer leaves the old diamonds in place but fires the event too, so a view that waits
// for it hears an end either way.
void OnBalance(const shop::GetBalanceResponse& reply) {
  if (Succeeded(reply)) UserInfoData::Inst().Self->diamond = reply.coin();
  Msgs::Inst().Fire(eEventType::USER_GOLD_DIAMOND_UPDATE);
  Log::Info(MT::Shop,
            u"BuyVespCoinsOrPropsProcess MTID_GET_BALANCE  Result:%1,UID:%2,coin:%3"_s.arg(ResultText(reply))
                .arg(reply.uid())
                .arg(reply.coin()));
}

void OnUseItem(const shop::PlayerUseItemResponse& reply) {
  UIManager::Inst().ShowCommonTipSmall(Succeeded(reply) ? u"使用成功"_s : u"使用失败"_s);
}

void OnTreePlanted(const shop::UseAppOnlineTreeResponse& reply) {
  Log::Info(MT::GOLDFARM, u"MTID_USE_APP_ONLINE_TREE UseAppOnlineTreeResponse  "_s + ResultText(reply));
}

void OnTreeBought(const shop::BuyAndUseAppOnlineTreeResponse& reply) {
  Log::Info(MT::Shop, u"MTID_BUY_AND_USE_APP_ONLINE_TREE BuyGoodsResponse rsp:result "_s + ResultText(reply));
  // The listeners get a shared copy, because `reply` is a reference that need not outlive this
  // call, while a listener may hold on to the answer.
  Msgs::Inst().Fire(eEventType::Shop_BuyAndUseAppOnlineTreeResponse,
                    MakeArgs(std::make_shared<const shop::BuyAndUseAppOnlineTreeResponse>(reply)));
}

void OnShopItemList(const shop::FetchMyItemListResponse& reply) {
  Msgs::Inst().Fire(eEventType::MTID_FETCH_MY_ITEM_LIST,
                    MakeArgs(std::make_shared<const shop::FetchMyItemListResponse>(reply)));
  Log::Info(MT::GOLDFARM, u"MTID_FETCH_MY_ITEM_LIST FetchMyItemListResponse  "_s + ResultText(reply));
}

PacketLimit LimitOf(const shop::PacketPayLimit& limit) {
  return {limit.item_id(), limit.count_limit(), limit.pay_count()};
}

void OnPayLimits(const shop::PacketPayLimitResponse& reply) {
  const auto read = [](const auto& entries) {
    std::vector<PacketLimit> limits;
    std::ranges::transform(entries, std::back_inserter(limits), LimitOf);
    return limits;
  };
  // The number tells the two lists apart: 1 is the month and 0 the day. Both are passed on even
  // when empty.
  ShopItemList::Inst().LimitList(1, read(reply.limit_month()));
  ShopItemList::Inst().LimitList(0, read(reply.limit_day()));
}

void OnPayLimitChanged(const shop::PacketPayLimitInfoNotify& notice) {
  ShopItemList& catalogue = ShopItemList::Inst();
  // The notice may carry one limit or both. An absent one must be skipped, as reading it would
  // give an empty limit for item 0. The flag is true for the day here, as is the 0 in LimitList.
  if (notice.has_limit_month())
    catalogue.LimitItem(false, LimitOf(notice.limit_month()), notice.limit_month().item_id());
  if (notice.has_limit_day())
    catalogue.LimitItem(true, LimitOf(notice.limit_day()), notice.limit_day().item_id());
}

ReplyTable ShopReplies() {
  ReplyTable table;
  table.On(shop::MTID_BUY_GOODS, OnBuyGoods);
  // Silence doesn't tell whether the order was carried out, so the purchase is not ended as failed
  // here; the balance is asked for instead.
  table.OnTimeOut(shop::MTID_BUY_GOODS, [] { Purchase::Inst().AskForBalance(); });
  table.On(shop::MTID_GET_BALANCE, OnBalance);
  // This answer calls for no action. The plus turns the lambda into a plain function pointer, the
  // form in which the named handlers are passed.
  table.On(
      shop::MTID_COST_DIAMOND, +[] {});
  table.On(shop::MTID_USE_ITEM, OnUseItem);
  table.On(shop::MTID_USE_APP_ONLINE_TREE, OnTreePlanted);
  table.On(shop::MTID_BUY_AND_USE_APP_ONLINE_TREE, OnTreeBought);
  table.On(shop::MTID_FETCH_MY_ITEM_LIST, OnShopItemList);
  table.On(shop::MTID_PACKET_PAY_LIMIT, OnPayLimits);
  table.On(shop::MTID_PACKET_PAY_LIMIT_INFO_NOTIFY, OnPayLimitChanged);
  return table;
}

}  // namespace

void BuyVespCoinsOrPropsService::BuyVespCoinsOrPropsProcess(int result, int messageId,
                                                            const QByteArray& body) {
  // Built at the first message and kept for the later ones.
  static const ReplyTable table = ShopReplies();
  const QString name = QString::fromStdString(shop::PAY_MSG_ID_Name(messageId));
  Log::Info(u"BuyVespCoinsOrPropsService BuyVespCoinsOrPropsProcess msgID: %1 proto: %2 result : %3"_s
                .arg(messageId)
                .arg(name)
                .arg(result));
  if (messageId == shop::MTID_PACKET_PAY_LIMIT)
    Log::Info(u"PAY_MSG_ID.MTID_PACKET_PAY_LIMIT.result=%1"_s.arg(result));
  // Logs a failure for ids that the table knows, but doesn't stop there: the result goes on to
  // Handle, so what a failure leads to is decided by the table.
  if (result != 0 && table.Knows(messageId))
    Log::Error(MT::Shop,
               u"BuyVespCoinsOrPropsProcess msgID: %1 type: %2 can't reach . error: %3"_s.arg(messageId)
                   .arg(name)
                   .arg(result));
  table.Handle(result, messageId, body);
}

// Asks for the diamonds, for the limits of all items (0) and for the player's own profile. None of
// the three waits for another, so don't count on the order in which the answers arrive.
void BuyVespCoinsOrPropsService::RefreshAfterPurchase() {
  BuyVespCoinsOrPropsCommand::Inst().ReqQueryDiamnd();
  BuyVespCoinsOrPropsCommand::Inst().GetPacketPayLimit(0);
  ProfileService::Inst().RequestUpdateSelfInfo();
}
