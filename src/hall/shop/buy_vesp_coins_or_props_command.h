#pragma once

#include <optional>

#include "engine/singleton.h"
#include "hall/messages/shop.pb.h"
#include "hall/shop/item_info.h"
#include "net/gateway/channel_mgr.h"

// The requests to the shop server, which keeps a player's diamonds, items and limits. None is remembered or
// repeated: a second BuyGoods buys again.
class BuyVespCoinsOrPropsCommand : public SingletonBase<BuyVespCoinsOrPropsCommand> {
 public:
  // USER_GOLD_DIAMOND_UPDATE answers.
  void ReqQueryDiamnd(double timeOut = ChannelMgr::kTimeOut, RequestContext context = nullptr);
  void GetPacketPayLimit(int itemID);  // 0: of all items
  // Shop_BuyGoodsResponse answers. False when nothing was sent, and the player was told why.
  bool BuyGoods(const ItemInfo& item, int count);
  void BuyAndUseShopItem(const ItemInfo& item, int count);
  void ReqCostDiomand(const ItemInfo& item);
  void UseItemFromStore();
  void RequestShopSvrPackageItems();

  static bool RefusesGoldCard(const ItemInfo& item);  // to a platinum member, and tells so
  // None for an item whose key is no number.
  static std::optional<proto::shop::BuyGoodsRequest> GetBuyGoodsRequest(const ItemInfo& item, int count);
  static QString GetIP();  // empty without a network

  static void SendMsgToGameSvrMgr(int messageId, const google::protobuf::MessageLite& request,
                                  double timeOut = ChannelMgr::kTimeOut, RequestContext context = nullptr);
  static void SendMsgToGameSvrMgr(int messageId);  // without a body
};
