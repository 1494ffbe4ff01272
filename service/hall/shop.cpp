// The shop: diamonds, the catalogue's limits, purchases, and the backpack. The catalogue is the file that the
// client ships with; prices are taken from it, never from a request.
#include <QDateTime>
#include <QFile>

#include <algorithm>
#include <limits>

#include "engine/literals.h"
#include "engine/text/xml.h"
#include "hall/messages/shop.pb.h"
#include "protocol/transit/messages/legacyvespra.pb.h"
#include "protocol/transit/messages/transit.pb.h"
#include "service/core/membership.h"
#include "service/core/store.h"
#include "service/handlers.h"

namespace {

namespace shop = proto::shop;

constexpr int kOtherMembership = 207, kPurchaseRefused = 1;
// Keeps the products and sums below small: even the highest int price times 1000 and 10 fits
// easily in 64 bits.
constexpr int kMostAtOnce = 1000;

struct Goods {
  QString key;
  int limitId = 0;  // under which the client looks for its limits
  int item = 0;     // 0: coins
  qint64 price = 0;
  qint64 amount = 0;             // coins, days of a membership, or items
  int perDay = 0, perMonth = 0;  // 0: any number

  // Gives the numbers that MembershipOf is compared with, and 0 for goods that are no membership.
  int MemberType() const {
    return item == shop::ITEM_UMT_GOLD ? 1 : item == shop::ITEM_UMT_WHITE_GOLD ? 2 : 0;
  }
};

// Read once, on the first call, and shared by all purchases afterwards. Buy keeps an iterator into
// it, so the vector must not change.
const std::vector<Goods>& Shelf() {
  static const std::vector<Goods> shelf = [] {
    QFile file(u":/service/shop_config.xml"_s);
    XmlDocument document;
    if (file.open(QIODevice::ReadOnly)) XmlDocument::Parse(file.readAll(), &document);
    std::vector<Goods> goods;
    for (const XmlElement& entry : document.FindAll("//ShopBagListItem/item")) {
      // A missing or unreadable number becomes 0, which for the two limits means that there is
      // none.
      const auto number = [&](const char* name) { return static_cast<int>(entry.Number(name).value_or(0)); };
      // The values fill the fields of Goods by position, so both orders must change together.
      goods.push_back({entry.Attribute("strParloProductID"), number("strIconURL"), number("ShopSvrItemID"),
                       number("nPrice"), number("nProductNum"), number("DayLimit"), number("MonthLimit")});
    }
    return goods;
  }();
  return shelf;
}

// Holds nothing but a reference to the service, so each handler can have its own copy and all
// still work on the same players and purchases.
class Shop {
 public:
  explicit Shop(Service& service) : service_(service) {}

  // Makes all its checks before it changes anything, so a refusal leaves diamonds, goods and the
  // record of purchases as they were. The uid is the caller's, not the one in the request.
  void Buy(qint64 uid, const shop::BuyGoodsRequest& request, shop::BuyGoodsResponse& response) const {
    const auto refuse = [&](int result, const char* reason = "") {
      response.set_result(result);
      response.set_reason_desc(reason);
    };
    Player* player = service_.players().Find(uid);
    const auto goods = std::ranges::find(Shelf(), QString::fromStdString(request.key()), &Goods::key);
    if (!player || goods == Shelf().end()) return refuse(kPurchaseRefused, "该商品已下架");
    const int count = request.count();
    // Must come before the arithmetic: adding a count of INT_MAX to earlier purchases would
    // overflow, and a negative count would give a negative cost.
    if (count < 1 || count > kMostAtOnce) return refuse(kPurchaseRefused, "兑换数量不正确");
    // A limit of 0 means none. With a limit of 2 and 1 already bought, one more gives 2 > 2, which
    // is allowed, while two more give 3 > 2 and are refused.
    const auto exceeds = [&](const shop::PacketPayLimit& limit) {
      return limit.count_limit() > 0 && limit.pay_count() + count > limit.count_limit();
    };
    if (exceeds(MonthLimit(uid, *goods))) return refuse(kPurchaseRefused, "本月兑换已达到上限");
    if (exceeds(DayLimit(uid, *goods))) return refuse(kPurchaseRefused, "今日兑换已到上限");
    const int member = MembershipOf(*player);
    // Deliver replaces the type and adds to the remaining days, so buying the other type now would
    // turn the days left into days of that type.
    if (member != 0 && goods->MemberType() != 0 && goods->MemberType() != member)
      return refuse(kOtherMembership);
    // Members of type 1 pay nine tenths and those of type 2 eight. Dividing last keeps the
    // fraction until the end, then rounds down: 3 at a price of 5 cost 5 * 3 * 9 / 10 = 13. The
    // rate is that from before the purchase, so a membership does not cheapen itself.
    const qint64 cost = goods->price * count * (member == 2 ? 8 : member == 1 ? 9 : 10) / 10;
    if (cost > player->diamonds) return refuse(shop::EC_DIAMOND_NOT_ENOUGH_RET);

    player->diamonds -= cost;
    Deliver(*player, *goods, goods->amount * count);
    service_.players().Save(*player);
    // The limits are counted from these rows, so a purchase without one would not count.
    service_.store().Run("INSERT INTO purchases VALUES (?, ?, ?, ?, ?)",
                         {uid, goods->key, count, cost, QDateTime::currentSecsSinceEpoch()});
    response.set_result(0);
    response.set_key(request.key());
    response.set_count(count);
  }

  int Spend(qint64 uid, int diamonds) const {  // 0, or why not
    Player* player = service_.players().Find(uid);
    // Without the lower bound a negative amount would add diamonds.
    if (!player || diamonds < 1) return kPurchaseRefused;
    if (diamonds > player->diamonds) return shop::EC_DIAMOND_NOT_ENOUGH_RET;
    player->diamonds -= diamonds;
    service_.players().Save(*player);
    return 0;
  }

  void TellLimits(qint64 uid, int limitId, shop::PacketPayLimitResponse& response) const {
    response.set_result(0);
    for (const Goods& goods : Shelf()) {
      // An id of 0 asks for the limits of the whole shelf. Goods without a limit add no entry.
      if (limitId != 0 && limitId != goods.limitId) continue;
      if (goods.perDay > 0) *response.add_limit_day() = DayLimit(uid, goods);
      if (goods.perMonth > 0) *response.add_limit_month() = MonthLimit(uid, goods);
    }
  }

 private:
  // Expects the amount already multiplied by the count. It changes the player only in memory where
  // coins and memberships are concerned; Buy saves him afterwards.
  void Deliver(Player& player, const Goods& goods, qint64 amount) const {
    constexpr qint64 kDay = 86400;
    if (goods.MemberType() != 0) {
      player.memberType = goods.MemberType();
      // Days are added to a membership that still runs, and an expired one starts from now: with 3
      // days left, 30 more end in 33 days.
      player.memberUntil = std::max(player.memberUntil, QDateTime::currentSecsSinceEpoch()) + amount * kDay;
    } else if (goods.item == 0) {
      player.money += amount;
    } else {
      service_.players().AddItems(player.uid, goods.item, amount);
    }
  }

  shop::PacketPayLimit DayLimit(qint64 uid, const Goods& goods) const {
    return Limit(uid, goods, goods.perDay, QDate::currentDate());
  }
  shop::PacketPayLimit MonthLimit(qint64 uid, const Goods& goods) const {
    const QDate today = QDate::currentDate();
    // Goes back to the first of the month: on the 17th it adds 1 - 17 = -16 days.
    return Limit(uid, goods, goods.perMonth, today.addDays(1 - today.day()));
  }
  // Adds up the pieces bought, not the purchases, from the local midnight that begins the given
  // day. As it reads the store, the count outlasts a restart.
  shop::PacketPayLimit Limit(qint64 uid, const Goods& goods, int most, QDate since) const {
    shop::PacketPayLimit limit;
    limit.set_item_id(goods.limitId);
    limit.set_count_limit(most);
    limit.set_pay_count(static_cast<int>(service_.store().Number(
        "SELECT SUM(count) FROM purchases WHERE uid = ? AND product = ? AND time >= ?",
        {uid, goods.key, since.startOfDay().toSecsSinceEpoch()})));
    return limit;
  }

  Service& service_;
};

// The messages hold 32 bits while the counts here have 64. A larger one is shown as 2147483647
// instead of wrapping round to a negative number.
int Within32Bits(qint64 count) {
  return static_cast<int>(std::min<qint64>(count, std::numeric_limits<int>::max()));
}

// The same items are answered to two kinds of request, so a change to one list usually belongs in
// the other too.
void AddBackpack(Service& service) {
  service.OnTransit(LegacyVespra::MTID_CS_MOBILE_GET_ITEM_LIST, [&](const TransitCall& call) {
    proto::MobileGetItemResponsepb response;
    response.set_uid(call.uid);
    for (const auto& [item, count] : service.players().Items(call.uid)) {
      proto::MobileItemInfo& entry = *response.add_itemlist();
      entry.set_item_id(item);
      entry.set_item_num(Within32Bits(count));
    }
    service.ReplyTransit(call, LegacyVespra::MTID_SC_MOBILE_GET_ITEM_LIST, response);
  });
  service.On<shop::FetchMyItemListRequest, shop::FetchMyItemListResponse>(
      ConstCfg::SVR_TYPE_SHOP, shop::MTID_FETCH_MY_ITEM_LIST,
      [&](const Call& call, const auto&, shop::FetchMyItemListResponse& response) {
        response.set_result(0);
        for (const auto& [item, count] : service.players().Items(call.uid)) {
          shop::MyItem& entry = *response.add_item_list();
          entry.set_item_id(item);
          entry.set_item_count(Within32Bits(count));
        }
      });
}

// Each item here is used through a request of its own, which says to what end; and the shelf holds no trees.
void AddRefusedUses(Service& service) {
  service.On<shop::PlayerUseItemRequest, shop::PlayerUseItemResponse>(
      ConstCfg::SVR_TYPE_SHOP, shop::MTID_USE_ITEM,
      [&](const Call& call, const auto& request, auto& response) {
        const bool owned = service.players().ItemCount(call.uid, static_cast<int>(request.item_idx())) > 0;
        // Refused in both cases; only the text depends on whether the player has the item.
        response.set_result(kPurchaseRefused);
        response.set_item_idx(request.item_idx());
        response.set_message(owned ? "请在背包中使用" : "道具数量不足");
      });
  // Generic in its request, so one handler serves both messages that carry an item_id.
  const auto refuseTree = [](const Call&, const auto& request, auto& response) {
    response.set_result(kPurchaseRefused);
    response.set_item_id(request.item_id());
    response.set_reason_desc("本地服务不出售果树");
  };
  service.On<shop::UseAppOnlineTreeRequest, shop::UseAppOnlineTreeResponse>(
      ConstCfg::SVR_TYPE_SHOP, shop::MTID_USE_APP_ONLINE_TREE, refuseTree);
  service.On<shop::BuyAndUseAppOnlineTreeRequest, shop::BuyAndUseAppOnlineTreeResponse>(
      ConstCfg::SVR_TYPE_SHOP, shop::MTID_BUY_AND_USE_APP_ONLINE_TREE, refuseTree);
}

}  // namespace

void AddShop(Service& service) {
  // Buy inserts by position, so the columns must keep this order.
  service.store().Define("purchases (uid INTEGER, product TEXT, count INTEGER, cost INTEGER, time INTEGER)");
  // The handlers below take copies of this local object, which are const inside them, so the
  // methods they call must be const as well.
  const Shop counter(service);
  service.On<shop::GetBalanceRequest, shop::GetBalanceResponse>(
      ConstCfg::SVR_TYPE_SHOP, shop::MTID_GET_BALANCE,
      [&](const Call& call, const auto&, shop::GetBalanceResponse& response) {
        const Player* player = service.players().Find(call.uid);
        response.set_result(player ? 0 : kPurchaseRefused);
        response.set_uid(call.uid);
        // The field named coin carries diamonds; the player's coins are in money.
        if (player) response.set_coin(Within32Bits(player->diamonds));
      });
  service.On<shop::PacketPayLimitRequest, shop::PacketPayLimitResponse>(
      ConstCfg::SVR_TYPE_SHOP, shop::MTID_PACKET_PAY_LIMIT,
      [counter](const Call& call, const auto& request, auto& response) {
        counter.TellLimits(call.uid, request.item_id(), response);
      });
  service.On<shop::BuyGoodsRequest, shop::BuyGoodsResponse>(
      ConstCfg::SVR_TYPE_SHOP, shop::MTID_BUY_GOODS,
      [counter](const Call& call, const auto& request, auto& response) {
        counter.Buy(call.uid, request, response);
      });
  service.On<shop::CostDiamondRequest, shop::CostDiamondResponse>(
      ConstCfg::SVR_TYPE_SHOP, shop::MTID_COST_DIAMOND,
      [counter](const Call& call, const auto& request, auto& response) {
        response.set_result(counter.Spend(call.uid, request.count()));
        response.set_uid(call.uid);
        response.set_count(request.count());
      });
  AddBackpack(service);
  AddRefusedUses(service);
}
