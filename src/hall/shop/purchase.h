#pragma once

#include <QObject>

#include "engine/singleton.h"

struct FgwReply;

// The purchase that is under way; there is one at a time. Without an answer it may have been made all the
// same: then the balance tells, and until it has, nothing else can be bought, or the player might pay twice.
class Purchase : public QObject, public SingletonBase<Purchase> {
  Q_OBJECT

 public:
  // Results beside the server's own.
  static constexpr int kNoAnswer = -404;  // nothing is known yet; the result follows
  static constexpr int kUnconfirmed = -405;

  bool IsOpen() const { return isOpen_; }
  void Begin(qint64 price);
  void End(int result, const QString& reason);  // Shop_BuyGoodsResponse tells it
  void AskForBalance();
  void OnBalance(const FgwReply& reply);  // the answer to that
  void Forget();                          // at a log-out

 private:
  bool isOpen_ = false, isSilenceTold_ = false;
  qint64 balance_ = 0, price_ = 0;  // the balance before it
};
