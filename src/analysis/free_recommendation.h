#pragma once

#include <QObject>

#include <functional>
#include <optional>

#include "analysis/messages/kairo.pb.h"

// Asks the AI how to go on from any position. An answer doesn't say what it is about, so the whole client has
// one question open at a time. A refusal and a silence are told to the player here. An answer that comes
// after the wait has ended is still handed on, since it is paid for.
//
//   if (FreeRecommendation::MayAsk()) advisor_.Ask(…);
class FreeRecommendation : public QObject {
  Q_OBJECT

 public:
  using Request = proto::kairo::Man_RecommendReq;
  using Reply = proto::kairo::Man_RecommendResp;

  // About round `hand` of a record, which the service knows by `id`.
  static Request About(proto::kairo::ClientManRecommendType type, const QString& sgf, int hand, qint64 id);

  static bool MayAsk();  // otherwise the player is told to wait
  void Ask(const Request& request, std::function<void(const Reply&)> granted);
  void Forget();  // the answer is no longer wanted
  bool IsWaiting() const { return isWaiting_; }
  static void TellBusy();

  // Positions outside a reviewed record share one allowance; when it is used up, the next one buys another.
  static void TakeAllowance(const Reply& reply);
  static QString AllowanceText();  // used and in all: "3/20"

 signals:
  void waitingChanged(bool isWaiting);

 private:
  friend class OpenQuestion;
  void SetWaiting(bool isWaiting);
  void OnSilence();
  void OnReply(const std::optional<Reply>& reply);

  std::function<void(const Reply&)> granted_;
  bool isWaiting_ = false;
};
