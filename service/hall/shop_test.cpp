/*
 * Plays a fixed series of purchases through a connected player and compares the result and the
 * remaining diamonds after each one. It then starts a second service on the same folder and checks
 * that balance, coins, membership, items and the day's count were kept. The rows build on each
 * other, so their order matters.
 */
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "hall/messages/shop.pb.h"
#include "service/test_player.h"

namespace {

namespace shop = proto::shop;

TEST(Shop, RefusedPurchasesCostNothingAndTheOthersSurviveARestart) {
  const QTemporaryDir folder;
  const ServiceOptions options{0, 0, 0, folder.path()};
  const char *const coins = "369020001", *const card = "369010001", *const gold = "369030011",
                    *const platinum = "369030012";
  // Here left is the running balance. A card costs 60 at first and 60 * 9 / 10 = 54 once the gold
  // membership is bought, which takes 390 to 336.
  const struct {
    const char* key;
    int count, result, left;
  } purchases[] = {
      {"1", 1, 1, 600},     {coins, 0, 1, 600}, {coins, -5, 1, 600},     {gold, INT_MAX, 1, 600},
      {gold, 5, 1004, 600}, {card, 3, 1, 600},  {card, 1, 0, 540},       {gold, 1, 0, 390},
      {card, 1, 0, 336},    {card, 1, 1, 336},  {platinum, 1, 207, 336}, {coins, 3, 0, 309},
  };
  qint64 uid = 0;
  {
    // This block ends the first service before the second one opens the same folder.
    Service service(options);
    ASSERT_TRUE(service.Listen());
    Player newcomer;
    newcomer.diamonds = 600;
    TestPlayer player(service, uid = service.players().Add(newcomer).uid);
    ASSERT_TRUE(player.Connect());
    for (const auto& [key, count, result, left] : purchases) {
      shop::BuyGoodsRequest request;
      // The purchase must still be charged to the signed-in player, whose balance is checked
      // below.
      request.set_uid(10001);  // somebody else's
      request.set_key(key);
      request.set_count(count);
      EXPECT_EQ(
          player.Ask<shop::BuyGoodsResponse>(ConstCfg::SVR_TYPE_SHOP, shop::MTID_BUY_GOODS, request).result(),
          result)
          << key << " x " << count;
      EXPECT_EQ(service.players().Find(uid)->diamonds, left) << key << " x " << count;
    }
  }
  Service service(options);
  ASSERT_TRUE(service.Listen());
  const Player& kept = *service.players().Find(uid);
  EXPECT_EQ(kept.diamonds, 309);
  EXPECT_EQ(kept.money, 30000);
  EXPECT_EQ(kept.memberType, 1);
  EXPECT_EQ(service.players().ItemCount(uid, 1), 2);
  TestPlayer player(service, uid);
  ASSERT_TRUE(player.Connect());
  shop::PacketPayLimitRequest request;
  request.set_item_id(1);
  const auto limits =
      player.Ask<shop::PacketPayLimitResponse>(ConstCfg::SVR_TYPE_SHOP, shop::MTID_PACKET_PAY_LIMIT, request);
  ASSERT_EQ(limits.limit_day_size(), 1);
  // Two cards were bought; the refused attempts are not counted.
  EXPECT_EQ(limits.limit_day(0).pay_count(), 2);
}

}  // namespace
