/*
 * Wires the hall's singletons to server replies, to login and to logout. StartShop() registers
 * what concerns purchases and the backpack, and StartHallServices() adds tasks and the activity
 * popup. Apart from these registrations nothing is requested here; the lambdas run later, when
 * their event or reply comes.
 */
#include "hall/hall_services.h"

#include "foundation/msgs.h"
#include "foundation/session.h"
#include "hall/main_page/hall_activity_pop_data.h"
#include "hall/messages/shop.pb.h"
#include "hall/shop/backpack.h"
#include "hall/shop/buy_vesp_coins_or_props_service.h"
#include "hall/shop/purchase.h"
#include "hall/shop/shop_item_list.h"
#include "hall/tasks/on_task_svr_service.h"
#include "login/login_hooks.h"
#include "net/gateway/fgw_net_events.h"
#include "net/messages/constcfg.pb.h"
#include "net/net_hooks.h"

static void StartShop() {
  // Both server types share one handler, so a shop reply and a payment reply are processed alike.
  for (const int serverType : {ConstCfg::SVR_TYPE_SHOP, ConstCfg::PAY_SVR})
    FgwNetEvents::Inst().SetHandler(serverType, [](const FgwReply& reply) {
      BuyVespCoinsOrPropsService::Inst().BuyVespCoinsOrPropsProcess(reply.result, reply.messageId,
                                                                    reply.body);
      // A balance reply goes on to Purchase only if it carries a context; one without it ends with
      // the processing above.
      if (reply.messageId == proto::shop::MTID_GET_BALANCE && reply.context)
        Purchase::Inst().OnBalance(reply);
    });
  FgwNetEvents::Inst().WelcomeLate(ConstCfg::SVR_TYPE_SHOP,
                                   {proto::shop::MTID_GET_BALANCE, proto::shop::MTID_PACKET_PAY_LIMIT,
                                    proto::shop::MTID_FETCH_MY_ITEM_LIST});
  // An empty path selects the local configuration, any other path is read as a file.
  LoginHooks::Inst().loadShopConfig = [](const QString& path) {
    if (path.isEmpty()) return ShopItemList::Inst().LoadShopConfigFromLocal();
    ShopItemList::Inst().LoadShopConfig(path, ShopItemList::FromFile);
  };
  // A purchase whose answer was lost with the link shows in the balance.
  Msgs::Inst().Reg(eEventType::OnFGWChannelConnected, &Backpack::Inst(),
                   [](const Args&) { BuyVespCoinsOrPropsService::RefreshAfterPurchase(); });
  // These singletons outlive the session, so what belongs to one account is dropped before another
  // can log in. Backpack is the context object, which ends the connection if it is destroyed.
  QObject::connect(&Session::Inst(), &Session::LoggedOut, &Backpack::Inst(), [] {
    Backpack::Inst().Clear();
    Purchase::Inst().Forget();
    ShopItemList::Inst().PacketPayLimitListDay.clear();
    ShopItemList::Inst().PacketPayLimitListMonth.clear();
  });
}

void StartHallServices() {
  StartShop();
  FgwNetEvents::Inst().SetHandler(ConstCfg::SVR_TYPE_TASK, [](const FgwReply& reply) {
    OnTaskSvrService::Inst().OnTaskSvrServiceProcess(reply.result, reply.messageId, reply.body);
  });
  // The activity list is asked for through the hook, after a login, and not at the time of this
  // call.
  NetHooks::Inst().SetAfterLogin(AfterLogin::ActivityPopup,
                                 [] { HallActivityPopData::Inst().RequestWebUrl(); });
}
