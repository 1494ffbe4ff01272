#pragma once

#include <QByteArray>

#include "engine/singleton.h"

// What the shop server says: it keeps `diamond` of the player's record and the catalogue's limits up to date,
// and fires the shop's events. A request without an answer fires none.
class BuyVespCoinsOrPropsService : public SingletonBase<BuyVespCoinsOrPropsService> {
 public:
  void BuyVespCoinsOrPropsProcess(int result, int messageId, const QByteArray& body);
  static void RefreshAfterPurchase();  // asks for all that a purchase may have changed
};
