/*
 * Runs the dialog in which one shop item is exchanged for diamonds. Opening it fills in the item,
 * finds how many the monthly and daily limits still allow, and prices the chosen count; a change
 * of the count or of the balance prices it again. Pressing the button sends the request and marks
 * the button busy. The answer arrives as a broadcast message, and the busy button is how the
 * dialog knows that it is meant. An outcome then ends in a tip, in nothing at all, or in a further
 * wait when the answer is late.
 */
#include "hall/view/shop/ui_exchange_view.h"

#include "chat/notices/system_notify_command.h"
#include "engine/literals.h"
#include "engine/storage/resources.h"
#include "foundation/msgs.h"
#include "hall/shop/backpack.h"
#include "hall/shop/buy_vesp_coins_or_props_command.h"
#include "hall/shop/purchase.h"
#include "hall/shop/shop_item_list.h"
#include "http/pictures/image_loader.h"
#include "login/login_event.h"
#include "state/user_info_data.h"
#include "ui/tips/failure.h"
#include "ui/tips/tidy_up.h"
#include "ui/ui_manager.h"

namespace {
// The payment service's own codes come with 500000 added.
enum ExchangeResult {
  kExchanged = 0,
  kOtherMembership = 207,
  kTooFewDiamonds = 1004,
  kPaymentTooFewDiamonds = 501004,
  kNothingToTell = 1018,
  kPaymentNothingToTell = 501018,
  // Silence is handled as one more result. Its value has to differ from the codes above, as all of
  // them are cases of one switch.
  kExchangeTimedOut = Purchase::kNoAnswer,
};
}  // namespace

void UIExchangeVIew::Create() {
  UIBase::Create();
  countModifier->SetAction([this] { ShowTotal(); });
  btnExchange->OnClick(this, &UIExchangeVIew::Exchange);
  Msgs::Inst().Reg(eEventType::USER_GOLD_DIAMOND_UPDATE, this, [this](const Args&) { ShowTotal(); });
  // The code comes first and the text second; the sender has to keep this order.
  Msgs::Inst().Reg(eEventType::Shop_BuyGoodsResponse, this,
                   [this](const Args& args) { OnResult(Arg<int>(args, 0), Arg<QString>(args, 1)); });
}

void UIExchangeVIew::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  itemInfo = Arg<ItemInfo>(args, 0);
  imgPropIcon->SetSprite(Arg<QString>(args, 1));
  if (const auto avatar = Backpack::AvatarOf(itemInfo.ShopSvrItemID)) {
    const QString frames = u"GIFIcons/avatar_%1"_s.arg(*avatar);  // only some heads move
    if (!Resources::List(frames, ResourceType::Picture).isEmpty())
      headIcon_->SetFrames(ImageLoader::ReadSpriteAsList(frames));
  }
  textName->SetText(itemInfo.strName);
  textDes->SetText(itemInfo.strDescribe);
  const auto most = GetCurMaxBuy();
  // Without a limit the 1 is a filler, and the false beside it says so. A limit that is used up
  // comes as 0, which is still a limit.
  countModifier->SetLimitValue(static_cast<double>(most.value_or(1)), 1, most.has_value());
  ShowTotal();
}

// The tighter limit wins: with 5 left this month and 3 left today the answer is 3, with the daily
// text. A tie is told as the daily one. An icon name that is no number, or an item without a
// monthly entry, counts as unlimited, even if a daily entry exists.
std::optional<qint64> UIExchangeVIew::GetCurMaxBuy() {
  bool isId = false;
  const int id = itemInfo.strIconURL.toInt(&isId);
  const auto month = ShopItemList::Inst().LimitItem(false, {}, id),
             day = ShopItemList::Inst().LimitItem(true, {}, id);
  // Passes the count through while setting the text, so no way out leaves the text of an earlier
  // item standing.
  const auto allow = [this](std::optional<qint64> count, const QString& text) {
    return textNumLimit->SetText(text), count;
  };
  if (!isId || !month) return allow({}, {});
  if (month->GetRemainCount() < 1) return allow(0, u"本月兑换已达到上限"_s);
  if (day && day->GetRemainCount() < 1) return allow(0, u"今日兑换已到上限"_s);
  const bool byMonth = !day || day->GetRemainCount() > month->GetRemainCount();
  const PacketLimit& limit = byMonth ? *month : *day;
  const QString text =
      byMonth ? u"每月最多兑换%1个，本次还能兑换%2个"_s : u"每日最多兑换%1个，本次还能兑换%2个"_s;
  return allow(limit.GetRemainCount(), text.arg(limit.count_limit).arg(limit.GetRemainCount()));
}

// If a member pays 180 where others pay 200, the total ends in a slash and the 200 follows it; at
// equal prices both the slash and the second price go. A balance that equals the total is enough.
void UIExchangeVIew::ShowTotal() {
  const User& self = *UserInfoData::Inst().Self;
  const int count = countModifier->GetIntValue();
  const qint64 normal = itemInfo.TotalPrice(NoMember, count),
               total = itemInfo.TotalPrice(self.Viptype(), count);
  textMyDiamond->SetText(u"我的钻石：%1"_s.arg(self.diamond));
  textTotalPrice->SetText(u"钻石总价：%1"_s.arg(total) + (total == normal ? QString() : u"  /  "_s));
  textOriginPrice->SetVisible(total != normal);
  textOriginPrice->SetText(QString::number(normal));
  texteEnoughTip->SetVisible(self.diamond < total);
  btnExchange->SetInteractable(self.diamond >= total);
}

void UIExchangeVIew::Exchange() {
  // On false the button stays free, and no answer is let in.
  if (!BuyVespCoinsOrPropsCommand::Inst().BuyGoods(itemInfo, countModifier->GetIntValue())) return;
  btnExchange->SetBusy(true);
  UIManager::Inst().ShowLoadRing(7);  // until the answer, or the silence that takes its place
}

void UIExchangeVIew::OnResult(int result, const QString& reason) {
  if (!btnExchange->Busy()) return;  // that was another dialog's
  UIManager& ui = UIManager::Inst();
  ui.HideLoadRing();
  ui.HideAllFloatOnTip();  // what was said of the silence would cover the result
  // A timeout keeps the button busy, so that the late result still passes the check above. Any
  // other result frees it, and a second answer is then dropped.
  btnExchange->SetBusy(result == kExchangeTimedOut);
  switch (result) {
    case kExchanged:
      if (!itemInfo.IsMembership()) return End(u"兑换成功"_s);
      return ui.ShowCommonTipSmall(  // a game may be going on behind the shop
          {.type = TipData::TipType::CommitCancel,
           .content = u"兑换成功，需要重新登录才能生效"_s,
           .contentCommit = u"重新登录"_s,
           .contentCancel = u"稍后"_s,
           .actionCommit = [] { Msgs::Inst().Fire(LoginEvent::GAME_LOGOUT); },
           .actionCancel = Guarded(this, [this] { Close(); })});
    case kOtherMembership:
      return End(u"无法中途更换会员种类,只能续费或等到期后另行兑换。"_s);
    case kTooFewDiamonds:
    case kPaymentTooFewDiamonds:
      // The dialog stays open here, so a smaller count can be tried.
      return ui.ShowCommonTipSmall(
          {.type = TipData::TipType::CommitCancel, .content = u"您的%1不足"_s.arg(ShopModel::diamondUnit)});
    case kNothingToTell:
    case kPaymentNothingToTell:
      return;
    case kExchangeTimedOut:  // the result follows, unless the player closes the dialog
      return TellFailure(u"连接超时，请检查您的网络。"_s);
    default:
      return End(reason.isEmpty() ? u"系统繁忙,兑换失败(%1)"_s.arg(result) : reason);
  }
}

// The balance and the profile have been asked for with the result.
void UIExchangeVIew::End(const QString& text) {
  SystemNotifyCommand::GetSystemNoticeFlatListRequest();
  // Success and failure both close the dialog, but through the tip's action and not right here.
  UIManager::Inst().ShowCommonTipSmall(
      {.content = text, .actionCommit = TidyUp{Guarded(this, [this] { Close(); })}});
}
