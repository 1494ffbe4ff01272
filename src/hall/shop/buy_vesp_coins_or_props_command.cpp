/*
 * Fills in the requests to the shop server and sends them through SendMsgToGameSvrMgr to the
 * gateway channel. The payer's identity is read from the session anew for each request that
 * carries it. A purchase by BuyGoods passes the gold card check, the check for an open purchase
 * and the making of the request before Purchase is begun and the message sent. The calls don't
 * wait: what the server answers reaches the program elsewhere, by message id.
 */
#include "hall/shop/buy_vesp_coins_or_props_command.h"

#include "engine/literals.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "hall/shop/purchase.h"
#include "net/messages/constcfg.pb.h"
#include "platform/device.h"
#include "platform/profile.h"
#include "state/user_info_data.h"
#include "ui/ui_manager.h"

namespace shop = proto::shop;

namespace {

// Who pays, and how the shop server is to read the account's id and key.
template <class Request>
void SetShopIdentity(Request& request) {
  constexpr int kChatApp = 1, kMessenger = 2;
  const auto setting = [](Endpoint name) { return Endpoints::Text(name).toStdString(); };
  const LoginInfo& account = Session::Inst().info;
  // Request may be any message that has all of these setters; the balance and the purchase
  // requests use it. It is a template because generated messages share no base class with them.
  request.set_uid(Session::Inst().uid);
  request.set_openid(account.LoginOpenId.toStdString());
  request.set_openkey(account.OpenKey.toStdString());
  request.set_pf(account.Pf.toStdString());
  request.set_pfkey(account.PfKey.toStdString());
  request.set_zoneid("1");
  request.set_appid(setting(Endpoint::DiamondAppId));
  request.set_pb_version(Device::Version().toStdString());
  // These two account types name their session; for another type both fields stay unset. On a PC
  // the messenger's session type differs, while its id is the same.
  if (account.AccountType == kChatApp) {
    request.set_session_id(setting(Endpoint::XJShopSessionId));
    request.set_session_type(setting(Endpoint::XJShopSessionType));
  } else if (account.AccountType == kMessenger) {
    const bool isPC = AppRoot::ClientType() == GameClientType::PC;
    request.set_session_id(setting(Endpoint::ParloShopSessionId));
    request.set_session_type(
        setting(isPC ? Endpoint::ParloPCShopSessionType : Endpoint::ParloShopSessionType));
  }
}

}  // namespace

// The common way out for the requests of this class. The server type selects the shop, and no
// particular server of that type is named.
void BuyVespCoinsOrPropsCommand::SendMsgToGameSvrMgr(int messageId,
                                                     const google::protobuf::MessageLite& request,
                                                     double timeOut, RequestContext context) {
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::SVR_TYPE_SHOP, ChannelMgr::kAnyServer,
                                       timeOut, std::move(context));
}

void BuyVespCoinsOrPropsCommand::SendMsgToGameSvrMgr(int messageId) {
  SendMsgToGameSvrMgr(messageId, shop::FetchMyItemListRequest());  // an empty message has no bytes
}

void BuyVespCoinsOrPropsCommand::ReqQueryDiamnd(double timeOut, RequestContext context) {
  shop::GetBalanceRequest request;
  SetShopIdentity(request);
  request.set_parlo_appid("");
  SendMsgToGameSvrMgr(shop::MTID_GET_BALANCE, request, timeOut, std::move(context));
  Log::Info(u"ReqQueryDiamnd msgID: %1 uid: %2"_s.arg(shop::MTID_GET_BALANCE).arg(request.uid()));
}

void BuyVespCoinsOrPropsCommand::GetPacketPayLimit(int itemID) {
  shop::PacketPayLimitRequest request;
  request.set_uid(Session::Inst().uid);
  // Left unset for 0 or less, which asks for the limits of all items.
  if (itemID > 0) request.set_item_id(itemID);
  SendMsgToGameSvrMgr(shop::MTID_PACKET_PAY_LIMIT, request);
}

// Shows the tip itself when it refuses, so a caller needs no message of its own and should ask
// once per attempt.
bool BuyVespCoinsOrPropsCommand::RefusesGoldCard(const ItemInfo& item) {
  const bool refused = item.IsGoldCard() && UserInfoData::Inst().Self->Viptype() == PlatinumMember;
  if (refused) UIManager::Inst().ShowCommonTipSmall(u"白金会员不能购买金卡"_s);
  return refused;
}

// Only makes the request: BuyGoods sends it as it is, and BuyAndUseShopItem puts it inside another
// one.
std::optional<shop::BuyGoodsRequest> BuyVespCoinsOrPropsCommand::GetBuyGoodsRequest(const ItemInfo& item,
                                                                                    int count) {
  const auto product = item.ProductId();
  // The comma operator writes the log first and then returns the empty optional.
  if (!product) return Log::Error(MT::Shop, u"no product id: "_s + item.strParloProductID), std::nullopt;
  shop::BuyGoodsRequest request;
  SetShopIdentity(request);
  request.set_key(item.strParloProductID.toStdString());
  request.set_count(count);
  // Both texts are joined by asterisks. An item named Card with the description Gold gives
  // "Card*Gold"; with key 101 and price 50 the next line gives "101*50*1". That last 1 is fixed,
  // as the number bought travels in the count field.
  request.set_payitem(QString(item.strName + u'*' + item.strDescribe).toStdString());
  request.set_goodsmeta(u"%1*%2*1"_s.arg(item.strParloProductID).arg(item.nPrice).toStdString());
  request.set_pay_token("");
  request.set_id(*product);
  // Without a network the address is empty and the field stays unset.
  if (const QString address = GetIP(); !address.isEmpty()) request.set_userip(address.toStdString());
  request.set_username(UserInfoData::Inst().Self->userName.toStdString());
  request.set_client_type(AppRoot::ClientTypeNumber());
  Log::Info(MT::Shop, u"GetBuyGoodsRequest id: %1 count: %2"_s.arg(*product).arg(count));
  return request;
}

bool BuyVespCoinsOrPropsCommand::BuyGoods(const ItemInfo& item, int count) {
  if (RefusesGoldCard(item)) return false;
  // One purchase at a time: while the last one has no known result, a new order could buy the same
  // thing twice.
  if (Purchase::Inst().IsOpen()) {
    UIManager::Inst().ShowCommonTipSmall(u"上一次兑换还没有结果，请稍后再试"_s);
    return false;
  }
  // Made before Purchase is begun, so that an item without a product id returns here and leaves no
  // purchase open.
  const auto request = GetBuyGoodsRequest(item, count);
  if (!request) return false;
  // Begun before the message goes out, so the purchase is already open when an answer ends it. It
  // is given the total price for the player's membership and this count.
  Purchase::Inst().Begin(item.TotalPrice(UserInfoData::Inst().Self->Viptype(), count));
  SendMsgToGameSvrMgr(shop::MTID_BUY_GOODS, *request);
  Log::Info(MT::Shop, u"BuyGoods MTID_BUY_GOODS  request"_s);
  return true;
}

// The order and the use travel in one message, so the server gets both or neither. Purchase isn't
// begun here: the answer has its own message id and is passed on as an event.
void BuyVespCoinsOrPropsCommand::BuyAndUseShopItem(const ItemInfo& item, int count) {
  const auto purchase = GetBuyGoodsRequest(item, count);
  if (!purchase) return;
  shop::BuyAndUseAppOnlineTreeRequest request;
  request.set_uid(Session::Inst().uid);
  // The item is named twice: by its id on the shop server for the use, and by its product id
  // inside the purchase.
  request.set_item_id(item.ShopSvrItemID);
  *request.mutable_buy_goods() = *purchase;
  SendMsgToGameSvrMgr(shop::MTID_BUY_AND_USE_APP_ONLINE_TREE, request);
}

void BuyVespCoinsOrPropsCommand::ReqCostDiomand(const ItemInfo& item) {
  shop::CostDiamondRequest request;
  request.set_count(1);
  Log::Info(u"ReqCostDiomand id: "_s + item.strParloProductID);
  SendMsgToGameSvrMgr(shop::MTID_COST_DIAMOND, request);
}

void BuyVespCoinsOrPropsCommand::UseItemFromStore() {
  shop::PlayerUseItemRequest request;
  request.set_item_idx(1);
  request.set_item_count(1);
  SendMsgToGameSvrMgr(shop::MTID_USE_ITEM, request);
}

// The answer is not stored by its handler, which passes the whole list to the listeners of the
// MTID_FETCH_MY_ITEM_LIST event.
void BuyVespCoinsOrPropsCommand::RequestShopSvrPackageItems() {
  shop::FetchMyItemListRequest request;
  request.set_uid(Session::Inst().uid);
  SendMsgToGameSvrMgr(shop::MTID_FETCH_MY_ITEM_LIST, request);
}

QString BuyVespCoinsOrPropsCommand::GetIP() {
  return Device::IpAddress();
}
