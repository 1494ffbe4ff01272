/*
 * Keeps the player's items as the last list gave them and uses one item at a time. An answered
 * list request goes through GetBackPackCallback, which replaces the list, runs doubt_ if it is set
 * and emits Changed. Use asks for the list again once its own request has ended; if that had no
 * answer, doubt_ judges by the new list, or by the avatar, whether the item was taken. isAsking_
 * and isUsing_ keep a second request of the same kind from starting meanwhile.
 */
#include "hall/shop/backpack.h"

#include <map>
#include <utility>

#include "engine/clock.h"
#include "engine/literals.h"
#include "foundation/session.h"
#include "net/transit/net_rr_manager.h"
#include "players/profile/profile_service.h"
#include "protocol/transit/messages/legacyvespra.pb.h"
#include "protocol/transit/messages/transit.pb.h"
#include "ui/kit/controls.h"
#include "ui/tips/failure.h"

bool PropItemData::IsExpired() const {
  return invalidTime != 0 && invalidTime <= Clock::Inst().NowSeconds();
}

// Both an expired item and one that never expires give 0, so ask IsExpired or invalidTime to tell
// them apart. With 180000 seconds left it is 2, and with less than a day it is 0.
qint64 PropItemData::DaysLeft() const {
  constexpr int kSecondsOfDay = 86400;
  return IsExpired() || invalidTime == 0 ? 0 : (invalidTime - Clock::Inst().NowSeconds()) / kSecondsOfDay;
}

void Backpack::Request() {
  // Sets the flag and learns its old value in one step. A call made while a request is running
  // adds nothing, as the answer on its way emits Changed for both.
  if (std::exchange(isAsking_, true)) return;
  proto::MobileGetItemRequestpb request;
  request.set_uid(Session::Inst().uid);
  NetRRManager::Request<proto::MobileGetItemResponsepb>(LegacyVespra::MTID_CS_MOBILE_GET_ITEM_LIST,
                                                        LegacyVespra::MTID_SC_MOBILE_GET_ITEM_LIST, request,
                                                        this, [this](const auto& reply) {
                                                          // The flag has to fall before Request is called
                                                          // again, or the repeat would return at once and the
                                                          // list would never come.
                                                          isAsking_ = false;
                                                          reply ? GetBackPackCallback(*reply) : Request();
                                                        });
}

void Backpack::GetBackPackCallback(const proto::MobileGetItemResponsepb& reply) {
  items_.clear();
  for (const proto::MobileItemInfo& info : reply.itemlist()) {
    PropItemData item{.num = info.item_num(), .invalidTime = info.item_invalid_time()};
    item.SetConfig(info.item_id());
    // Count reads config without a test, so an item without one must not get into the list.
    if (item.config && item.num > 0 && !item.IsExpired()) items_.push_back(item);
  }
  // Runs after the list is filled, because the check compares the new count. It is taken out of
  // doubt_ first, so that it runs once and not again with a later list.
  if (const auto settle = std::exchange(doubt_, nullptr)) settle();
  emit Changed();
}

void Backpack::Use(int itemId, proto::MobileUseItemRequest request, UIButton* button,
                   std::function<void(int errorCode)> used) {
  if (std::exchange(isUsing_, true)) return TellFailure(u"上一次使用还没有结果，请稍后再试"_s);
  button->SetBusy(true);
  request.set_uid(Session::Inst().uid);
  request.set_item_id(itemId);
  request.set_item_num(1);
  // The view may be gone before the answer: then the QPointer is null and `used` isn't called, but
  // the flag is freed and the profile refreshed all the same. No code means that the item was not
  // taken, and gives the general failure message.
  const auto end = [this, button = QPointer(button), used](std::optional<int> errorCode) {
    isUsing_ = false;
    ProfileService::Inst().RequestUpdateSelfInfo();
    if (!button) return;
    button->SetBusy(false);
    errorCode ? used(*errorCode) : TellFailure();
  };
  NetRRManager::Request<proto::UseItemResponse>(
      LegacyVespra::MTID_CS_MOBILE_USE_ITEM, LegacyVespra::MTID_SC_MOBILE_USE_ITEM, request, this,
      [=, this, before = Count(itemId)](const auto& reply) {
        if (reply) {
          end(reply->error_code());
        } else {
          TellFailure(u"没有收到答复，正在确认是否已使用…"_s);
          const auto settle = [=](bool isUsed) {
            UIManager::Inst().HideAllFloatOnTip();  // it would cover the result
            end(isUsed ? std::optional(0) : std::nullopt);
          };
          // With 3 of the item before, a new list that shows 2 means it was used, and one that
          // shows 3 that it wasn't. An item that puts on a head is judged by the avatar in freshly
          // fetched user info; if that can't be read, it counts as not used.
          doubt_ = [=, this] {
            const auto head = AvatarOf(itemId);
            if (!head) return settle(Count(itemId) < before);
            // It isn't used up, but worn.
            ProfileService::Inst().GetUserInfo(QString::number(Session::Inst().uid), DstEnum::uid, this,
                                               [=](int, const QString& reply) {
                                                 const UserPtr self = ProfileService::ReadUserInfo(reply);
                                                 settle(self && self->avatarid == *head);
                                               });
          };
        }
        // Comes after doubt_ is set, since the answer to this is what runs it. After a plain
        // answer it brings the new count.
        Request();
      });
}

void Backpack::Clear() {
  items_.clear();
  isAsking_ = isUsing_ = false;
  // Dropped without being run: the check compares with a count from the list that was just
  // emptied.
  doubt_ = nullptr;
  emit Changed();
}

int Backpack::Count(int itemId) const {
  for (const PropItemData& item : items_)
    if (item.config->ItemID == itemId) return item.num;
  return 0;
}

// Item 4 gives head 10. An item that isn't in the table gives nothing, which Use takes to mean
// that its count goes down instead.
std::optional<int> Backpack::AvatarOf(int itemId) {
  static const std::map<int, int> propHeadDict = {{4, 10},  {5, 11},  {6, 12},  {7, 13},  {8, 14},
                                                  {9, 15},  {10, 16}, {11, 17}, {12, 18}, {13, 19},
                                                  {14, 20}, {22, 27}, {23, 28}, {41, 36}, {43, 38}};
  const auto found = propHeadDict.find(itemId);
  return found == propHeadDict.end() ? std::nullopt : std::optional(found->second);
}
