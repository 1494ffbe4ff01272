/*
 * Drives the exchange dialog through its buttons and supplies the answers by hand: limits through
 * ShopItemList, results and balances through Purchase. Each test starts from Open, with an item
 * for 15 diamonds and a balance of 100. The checks read the texts and tips a person would see and
 * count the requests in the gateway. A purchase under way is kept outside the dialog, so it
 * outlives the dialog that began it.
 */
#include "game/test_session.h"
#include "hall/messages/shop.pb.h"
#include "hall/shop/buy_vesp_coins_or_props_service.h"
#include "hall/shop/purchase.h"
#include "hall/shop/shop_item_list.h"
#include "hall/view/shop/ui_exchange_view.h"

namespace {

class ExchangeDialog : public SessionTest {
 protected:
  UIExchangeVIew* Open() {
    ItemInfo item;
    item.strParloProductID = "369010001", item.strIconURL = "1", item.nPrice = 15;
    UserInfoData::Inst().Self->diamond = 100;
    UIManager::Inst().RegisterView<UIExchangeVIew>(UIType::UIExchange);
    return UIManager::Inst().ShowUI<UIExchangeVIew>(UIType::UIExchange, MakeArgs(item, "edit"));
  }
};

TEST_F(ExchangeDialog, TheTighterLimitDecides) {
  using Limits = std::vector<PacketLimit>;
  // In a limit the second number is the maximum and the third what is used: {1, 9, 6} leaves 3.
  // When month and day leave the same, as 9 - 6 and 5 - 2 do, the day's text is expected; when
  // both are used up, the month's is.
  const struct {
    Limits month, day;
    int most;
    const char* text;
  } cases[] = {
      {{}, {{1, 1, 0}}, 10, ""},
      {{{1, 9, 6}}, {{1, 5, 0}}, 3, "每月最多兑换9个，本次还能兑换3个"},
      {{{1, 9, 6}}, {{1, 5, 2}}, 3, "每日最多兑换5个，本次还能兑换3个"},
      {{{1, 9, 5}}, {}, 4, "每月最多兑换9个，本次还能兑换4个"},
      {{{1, 9, 9}}, {{1, 5, 5}}, 1, "本月兑换已达到上限"},
      {{{1, 9, 5}}, {{1, 5, 5}}, 1, "今日兑换已到上限"},
  };
  for (const auto& [month, day, most, text] : cases) {
    ShopItemList::Inst().LimitList(1, month);
    ShopItemList::Inst().LimitList(0, day);
    UIExchangeVIew* view = Open();
    // Nine presses from 1 would reach 10, so a lower count shows where the limit stopped it.
    for (int i = 1; i < 10; ++i) view->countModifier->btnPlus->Press();
    EXPECT_EQ(view->textNumLimit->Text(), text);
    EXPECT_EQ(view->textTotalPrice->Text(), QString("钻石总价：%1").arg(15 * most)) << text;
    // Ten items cost 150, more than the balance of 100, and disable the button; four cost 60 and
    // leave it enabled.
    EXPECT_EQ(view->btnExchange->Interactable(), 15 * most <= 100) << text;
  }
}

TEST_F(ExchangeDialog, EachResultHasItsTip) {
  // Some codes have a fixed tip that wins over the server's reason, as 207 does over "x". For code
  // 5 the reason is the tip, and without one a general text carries the number. 1018 is silent
  // and, like 501004, leaves the dialog open.
  const struct {
    int result;
    const char *reason, *tip;
    bool closes;
  } cases[] = {
      {0, "", "兑换成功", true},
      {207, "x", "无法中途更换会员种类,只能续费或等到期后另行兑换。", true},
      {501004, "", "您的钻石不足", false},
      {1018, "x", "", false},
      {5, "售罄", "售罄", true},
      {5, "", "系统繁忙,兑换失败(5)", true},
  };
  for (const auto& [result, reason, tip, closes] : cases) {
    gateway->sent.clear();
    UIExchangeVIew* view = Open();
    view->btnExchange->Press();
    // The second press comes before any result and must not send a second order.
    view->btnExchange->Press();
    EXPECT_EQ(gateway->Count(proto::shop::MTID_BUY_GOODS), 1);
    Purchase::Inst().End(result, reason);
    EXPECT_EQ(LastTip(), tip);
    if (*tip) AnswerTip(true);
    EXPECT_EQ(!UIManager::Inst().GetExistUIView(UIType::UIExchange), closes) << result;
    FrameLoop::Inst().Tick();
  }
}

// The balance was 100 when one item for 15 was asked for.
TEST_F(ExchangeDialog, WithoutAnAnswerTheBalanceTells) {
  const struct {
    int balance;
    // 85 is 100 less the price, so the purchase went through; 100 means nothing was taken; 70 fits
    // neither, so the person is asked to check.
    const char* tip;
  } cases[] = {{85, "兑换成功"}, {100, "兑换没有成功，请重试"}, {70, "没有收到兑换结果，请先核对钻石和背包"}};
  const auto balanceComes = [&](int result, int balance) {
    proto::shop::GetBalanceResponse reply;
    reply.set_result(0);
    reply.set_coin(balance);
    Purchase::Inst().OnBalance({.result = result, .body = NetMessage::EncodeProto(reply)});
  };
  for (const auto& [balance, tip] : cases) {
    UIExchangeVIew* view = Open();
    view->btnExchange->Press();
    gateway->sent.clear();
    // The order itself times out, and the dialog asks for the balance instead of ordering again.
    BuyVespCoinsOrPropsService::Inst().BuyVespCoinsOrPropsProcess(FgwNetEvents::OverTime,
                                                                  proto::shop::MTID_BUY_GOODS, {});
    EXPECT_EQ(gateway->Count(proto::shop::MTID_GET_BALANCE), 1);
    // This first balance request times out as well. It is repeated about a second later, and a
    // press in between sends no new order.
    balanceComes(FgwNetEvents::OverTime, 0);
    EXPECT_EQ(LastTip(), "") << "what waits for an answer would lie under the result";
    view->btnExchange->Press();
    FrameLoop::Inst().TickSeconds(1.1);
    EXPECT_EQ(gateway->Count(proto::shop::MTID_GET_BALANCE), 2);
    EXPECT_EQ(gateway->Count(proto::shop::MTID_BUY_GOODS), 0);
    balanceComes(0, balance);
    EXPECT_EQ(LastTip(), tip);
    EXPECT_EQ(UIManager::Inst().FloatTips()->ItemPool()->ActiveCount(), 0) << "the result is covered";
    AnswerTip(true);
    FrameLoop::Inst().Tick();
  }
}

// The first dialog closes with its order unanswered. The second one cannot order until that result
// is in, and the result, when it comes, neither shows a tip nor closes the second dialog.
TEST_F(ExchangeDialog, OnlyItsOwnResultCounts) {
  UIExchangeVIew* card = Open();
  card->btnExchange->Press();
  card->Close();
  FrameLoop::Inst().Tick();
  UIExchangeVIew* membership = Open();
  membership->btnExchange->Press();
  EXPECT_EQ(gateway->Count(proto::shop::MTID_BUY_GOODS), 1);
  EXPECT_EQ(LastTip(), "上一次兑换还没有结果，请稍后再试");
  AnswerTip(true);
  Purchase::Inst().End(0, {});
  EXPECT_EQ(LastTip(), "");
  EXPECT_TRUE(UIManager::Inst().GetExistUIView(UIType::UIExchange));
}

}  // namespace
