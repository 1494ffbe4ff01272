/*
 * Follows one purchase from Begin to End, and settles by the balance what the shop server left
 * unanswered. OnBalance compares a later balance with what Begin noted, and either asks again or
 * calls End, which fires the result and has the shop's data refreshed.
 */
#include "hall/shop/purchase.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "hall/shop/buy_vesp_coins_or_props_command.h"
#include "hall/shop/buy_vesp_coins_or_props_service.h"
#include "net/gateway/fgw_net_events.h"
#include "net/gateway/reply_table.h"
#include "state/user_info_data.h"

void Purchase::Begin(qint64 price) {
  isOpen_ = true;
  isSilenceTold_ = false;
  balance_ = UserInfoData::Inst().Self->diamond;
  price_ = price;
}

void Purchase::End(int result, const QString& reason) {
  // The next purchase may begin before the new balance is here.
  if (std::exchange(isOpen_, false) && result == 0) UserInfoData::Inst().Self->diamond = balance_ - price_;
  Msgs::Inst().Fire(eEventType::Shop_BuyGoodsResponse, MakeArgs(result, reason));
  BuyVespCoinsOrPropsService::RefreshAfterPurchase();
}

void Purchase::AskForBalance() {
  constexpr double kPatience = 12;  // a server that is slow, but answers, should be heard
  BuyVespCoinsOrPropsCommand::Inst().ReqQueryDiamnd(kPatience, std::make_shared<bool>());
}

void Purchase::OnBalance(const FgwReply& reply) {
  // A balance that comes after End or Forget must not settle anything.
  if (!isOpen_) return;
  const auto balance = NetMessage::DecodeProto<proto::shop::GetBalanceResponse>(reply.body);
  if (reply.result != 0 || !balance || !Succeeded(*balance)) {
    // The player hears of the silence once per purchase, however often the question is repeated.
    if (!std::exchange(isSilenceTold_, true))
      Msgs::Inst().Fire(eEventType::Shop_BuyGoodsResponse, MakeArgs(kNoAnswer, QString()));
    return FrameLoop::Inst().After(
        this, 1, [this] { AskForBalance(); }, u"balance"_s);
  }
  // With 100 before and a price of 30, a balance of 70 means bought, 100 means not bought, and
  // anything else leaves it open.
  if (balance->coin() == balance_ - price_) return End(0, {});
  End(kUnconfirmed,
      balance->coin() == balance_ ? u"兑换没有成功，请重试"_s : u"没有收到兑换结果，请先核对钻石和背包"_s);
}

void Purchase::Forget() {
  isOpen_ = false;
  // A question still waiting would otherwise go out after the log-out.
  FrameLoop::Inst().Cancel(this, u"balance"_s);
}
