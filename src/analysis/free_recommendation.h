#pragma once

#include <QObject>

#include <functional>
#include <optional>

#include "analysis/messages/kairo.pb.h"

// Asks the AI how to go on from any position. A refusal and a silence are told to the player here. An answer
// that comes after the wait has ended is still handed on, since it is paid for, unless something else was
// asked.
//
//   if (advisor_.MayAsk()) advisor_.Ask(…);
class FreeRecommendation : public QObject {
  Q_OBJECT

 public:
  using Request = proto::kairo::Man_RecommendReq;
  using Reply = proto::kairo::Man_RecommendResp;

  // About round `hand` of a record, which the service knows by `id`.
  static Request About(proto::kairo::ClientManRecommendType type, const QString& sgf, int hand, qint64 id);

  bool MayAsk() const;  // otherwise the player is told to wait
  void Ask(const Request& request, std::function<void(const Reply&)> granted);
  void Forget();  // the answer is no longer wanted
  bool IsWaiting() const { return isWaiting_; }
  static void TellBusy();
  static void TellPurchase();

  // Positions outside a reviewed record share one allowance; when it is used up, the next one buys another.
  static void TakeAllowance(const Reply& reply);
  static QString AllowanceText();  // used and in all: "3/20"

 signals:
  void waitingChanged(bool isWaiting);

 private:
  void SetWaiting(bool isWaiting);
  void StopWaiting();
  void OnReply(const std::optional<Reply>& reply, const std::function<void(const Reply&)>& granted);

  int question_ = 0;  // the last one; only that is answered
  bool isWaiting_ = false;
};
