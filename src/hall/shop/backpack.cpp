#include "hall/shop/backpack.h"

#include <map>

#include "engine/clock.h"
#include "foundation/session.h"
#include "net/transit/net_rr_manager.h"
#include "protocol/transit/messages/legacyvespra.pb.h"
#include "protocol/transit/messages/transit.pb.h"

bool PropItemData::IsExpired() const {
  return invalidTime != 0 && invalidTime <= Clock::Inst().NowSeconds();
}

qint64 PropItemData::DaysLeft() const {
  constexpr int kSecondsOfDay = 86400;
  return IsExpired() || invalidTime == 0 ? 0 : (invalidTime - Clock::Inst().NowSeconds()) / kSecondsOfDay;
}

void Backpack::Request(bool showRing) {
  proto::MobileGetItemRequestpb request;
  request.set_uid(Session::Inst().uid);
  NetRRManager::Request(LegacyVespra::MTID_CS_MOBILE_GET_ITEM_LIST,
                        LegacyVespra::MTID_SC_MOBILE_GET_ITEM_LIST, request, this,
                        &Backpack::GetBackPackCallback, showRing);
}

void Backpack::GetBackPackCallback(const QByteArray& body) {
  const auto reply = TransitNetEvents::upPack<proto::MobileGetItemResponsepb>(body);
  if (!reply) return;
  items_.clear();
  for (const proto::MobileItemInfo& info : reply->itemlist()) {
    PropItemData item{.num = info.item_num(), .invalidTime = info.item_invalid_time()};
    item.SetConfig(info.item_id());
    if (item.config && item.num > 0 && !item.IsExpired()) items_.push_back(item);
  }
  emit Changed();
}

void Backpack::Clear() {
  items_.clear();
  emit Changed();
}

int Backpack::Count(int itemId) const {
  for (const PropItemData& item : items_)
    if (item.config->ItemID == itemId) return item.num;
  return 0;
}

std::optional<int> Backpack::AvatarOf(int itemId) {
  static const std::map<int, int> propHeadDict = {{4, 10},  {5, 11},  {6, 12},  {7, 13},  {8, 14},
                                                  {9, 15},  {10, 16}, {11, 17}, {12, 18}, {13, 19},
                                                  {14, 20}, {22, 27}, {23, 28}, {41, 36}, {43, 38}};
  const auto found = propHeadDict.find(itemId);
  return found == propHeadDict.end() ? std::nullopt : std::optional(found->second);
}
