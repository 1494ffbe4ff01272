#pragma once

#include <google/protobuf/message_lite.h>

#include <QByteArray>

#include "engine/singleton.h"
#include "net/gateway/request_context.h"

// The requests to the server that settles a look at a problem's answer: free, for a card or for coins. The
// replies don't name their problem, so only the one to the last request counts.
class OnAnswerCardCommand : public SingletonBase<OnAnswerCardCommand> {
 public:
  void OnSendTaskStatusList();  // the player's cards, and the price in coins
  void CheckIsNeedCost(
      qint64 eid);                 // GRINDER_QUESTION_CHECK_SEE_ANSWER_COST answers, with an EnViewAnswerType
  void OnSendViewAnswer(int eid);  // pays; GRINDER_QUESTION_GAMING_SEE_ANSWER answers, with the reply

  bool IsLast(const RequestContext& context) const { return !context || context == last_; }

 private:
  void SendMsgToTaskSvr(int messageId, const google::protobuf::MessageLite& request,
                        const RequestContext& context = {});
  void SendForLook(int messageId, const google::protobuf::MessageLite& request);

  RequestContext last_;
};

class OnAnswerCardService : public SingletonBase<OnAnswerCardService> {
 public:
  void OnAnswerCardServiceProcess(int result, int messageId, const QByteArray& body,
                                  const RequestContext& context = {});
};
