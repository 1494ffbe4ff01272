#pragma once

#include "net/transit/net_rr_manager.h"
#include "protocol/transit/messages/legacyvespra.pb.h"
#include "protocol/transit/messages/transit.pb.h"
#include "state/user_info_data.h"

// Uses one item of the backpack. The handler gets the bytes of every UseItemResponse while its view lives.
template <class View>
void UseItem(int itemId, proto::MobileUseItemRequest request, View* view,
             void (View::*handler)(const QByteArray&)) {
  request.set_uid(UserInfoData::Inst().Self->uid);
  request.set_item_id(itemId);
  request.set_item_num(1);
  NetRRManager::Request(LegacyVespra::MTID_CS_MOBILE_USE_ITEM, LegacyVespra::MTID_SC_MOBILE_USE_ITEM, request,
                        view, handler, false);
}
