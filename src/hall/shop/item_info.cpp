/*
 * Works out what an entry costs a member and whether it is a membership card. Both prices start
 * from ListedPrice and apply TenthsPaid to it, but round differently.
 */
#include "hall/shop/item_info.h"

namespace {

constexpr quint32 kFirstMembership = 369030010, kLastMembership = 369030013;
constexpr quint32 kGoldMonth = 369030011, kGoldYear = 369030013;

qint64 ListedPrice(const ItemInfo& item, int memberType) {
  if (!item.bIsDirectShowPrice()) return item.nPrice;
  return memberType == PlatinumMember ? item.VipPlatinumPrice
         : memberType == GoldMember   ? item.VipGoldPrice
                                      : item.nPrice;
}
int TenthsPaid(const ItemInfo& item, int memberType) {
  // ListedPrice has then already picked the member's own price.
  if (item.bIsDirectShowPrice()) return 10;
  return memberType == PlatinumMember ? 8 : memberType == GoldMember ? 9 : 10;
}

}  // namespace

std::optional<quint32> ItemInfo::ProductId() const {
  bool isNumber = false;
  const quint32 id = strParloProductID.toUInt(&isNumber);
  return isNumber ? std::optional(id) : std::nullopt;
}

bool ItemInfo::IsMembership() const {
  // An empty optional compares less than any number, so a key that is no number fails the first
  // test.
  return ProductId() >= kFirstMembership && ProductId() <= kLastMembership;
}

bool ItemInfo::IsGoldCard() const {
  return ProductId() == kGoldMonth || ProductId() == kGoldYear;
}

qint64 ItemInfo::ShelfPrice(int memberType) const {
  // Adding 5 rounds halves up: 15 for a gold member is (135 + 5) / 10 = 14, where TotalPrice gives
  // 13.
  return (ListedPrice(*this, memberType) * TenthsPaid(*this, memberType) + 5) / 10;
}

// Dividing first keeps the largest price times the largest count inside 64 bits.
qint64 ItemInfo::TotalPrice(int memberType, int count) const {
  const qint64 listed = ListedPrice(*this, memberType) * count, tenths = TenthsPaid(*this, memberType);
  return listed / 10 * tenths + listed % 10 * tenths / 10;
}
