#pragma once

#include <QByteArray>

#include "engine/singleton.h"

// What the shop server says: it keeps `diamond` of the player's record and the catalogue's limits up to date,
// and fires the shop's events. A request without an answer fires none.
class BuyVespCoinsOrPropsService : public SingletonBase<BuyVespCoinsOrPropsService> {
 public:
  void BuyVespCoinsOrPropsProcess(int result, int messageId, const QByteArray& body);
  static constexpr int kNoAnswer =
      -404;  // the result of a purchase when its answer is lost: it may have been made
  static void RefreshAfterPurchase();  // asks for all that a purchase may have changed
};
