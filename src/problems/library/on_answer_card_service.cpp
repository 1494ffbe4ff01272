/*
 * Sends the requests about answer cards and looks at answers, and turns the replies into library
 * figures and events. Each request for a look carries a new token as its context, and the reply
 * must bring back the latest one to be handled. Requests for the card count carry none and so pass
 * that test. The reply table then picks the handler by message id.
 */
#include "problems/library/on_answer_card_service.h"

#include <algorithm>
#include <limits>

#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "game/talk.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/reply_table.h"
#include "net/messages/constcfg.pb.h"
#include "problems/library/grinder_question_bank_data.h"
#include "problems/messages/answer_card.pb.h"
#include "problems/waiting.h"
#include "ui/tips/failure.h"

namespace answer_card = proto::answer_card;

namespace {

void OnAnswerCards(const answer_card::FetchAllAnswerCardResponse& reply) {
  Log::Info(u"OnAnswerCardServiceResponse respone result: "_s + ResultText(reply));
  // A failed reply is still used if it brings cards or a price.
  if (!Succeeded(reply) && reply.card().empty() && !reply.has_cost_money()) return;  // it tells nothing
  // The sum is 64 bits wide, so that adding several card counts can't overflow before the clamp
  // brings it into the range of an int. Stacks of 3 and 2 cards give 5.
  qint64 count = 0;
  for (const answer_card::AnswerCard& card : reply.card()) count += card.card_count();
  GrinderQuestionBankData& library = GrinderQuestionBankData::Inst();
  library.AnswerCardCount = static_cast<int>(std::clamp<qint64>(count, 0, std::numeric_limits<int>::max()));
  library.AnswerCardCost = reply.cost_money();
  // Fired after both figures are stored, so that listeners read the new ones.
  Fire(eEventType::AnswerCardCount);
}

void OnAnswerType(const answer_card::FetchAnswerTypeResponse& reply) {
  if (!Succeeded(reply))
    return Log::Error(u"FetchAnswerTypeResponse error, errorcode:"_s + ResultText(reply));
  Msgs::Inst().Send(EventName(eEventType::GRINDER_QUESTION_CHECK_SEE_ANSWER_COST), reply.type());
  Log::Info(u"FetchAnswerTypeResponse ShowAnswer"_s);
}

void OnAnswerPaid(const answer_card::ViewAnswerResponse& reply) {
  Log::Info(u"OnAnswerCardServiceResponse respone result: "_s + ResultText(reply));
  // Goes out for a refused payment as well, so receivers must check the reply's result before they
  // show an answer.
  Fire(eEventType::GRINDER_QUESTION_GAMING_SEE_ANSWER, Shared(reply));
  Succeeded(reply) ? Log::Info(u"ViewAnswerResponse ShowAnswer"_s)
                   : Log::Error(u"ViewAnswerResponse error, errorcode:"_s + ResultText(reply));
}

ReplyTable AnswerCardReplies() {
  ReplyTable table;
  table.On(answer_card::MTID_FETCH_ALL_ANSWER_CARD, OnAnswerCards);
  table.On(answer_card::MTID_FETCH_ANSWER_TYPE, OnAnswerType);
  table.OnTimeOut(answer_card::MTID_FETCH_ANSWER_TYPE, [] { TellFailure(); });
  table.On(answer_card::MTID_VIEW_ANSWER, OnAnswerPaid);
  table.OnTimeOut(answer_card::MTID_VIEW_ANSWER, [] { TellFailure(); });
  table.On(answer_card::MTID_ANSWER_CARD_NOTIFY, [] {});  // the screens that show the count ask for it
  return table;
}

}  // namespace

void OnAnswerCardCommand::SendMsgToTaskSvr(int messageId, const google::protobuf::MessageLite& request,
                                           const RequestContext& context) {
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::SVR_TYPE_ANSWER_CARD,
                                       ChannelMgr::kAnyServer, kProblemPatience, context);
}

void OnAnswerCardCommand::SendForLook(int messageId, const google::protobuf::MessageLite& request) {
  // Only the pointer's identity matters, not the number in it. Replacing it makes the reply to any
  // earlier look stale, whether that was a check of the cost or a payment.
  last_ = std::make_shared<int>();
  AwaitProblemServer();
  SendMsgToTaskSvr(messageId, request, last_);
}

void OnAnswerCardCommand::OnSendTaskStatusList() {
  SendMsgToTaskSvr(answer_card::MTID_FETCH_ALL_ANSWER_CARD, answer_card::FetchAllAnswerCardRequest());
}

void OnAnswerCardCommand::CheckIsNeedCost(qint64 eid) {
  answer_card::FetchAnswerTypeRequest request;
  request.set_uid(Session::Inst().uid);
  request.set_eid(eid);
  SendForLook(answer_card::MTID_FETCH_ANSWER_TYPE, request);
}

void OnAnswerCardCommand::OnSendViewAnswer(int eid) {
  answer_card::ViewAnswerRequest request;
  request.set_eid(eid);
  SendForLook(answer_card::MTID_VIEW_ANSWER, request);
}

void OnAnswerCardService::OnAnswerCardServiceProcess(int result, int messageId, const QByteArray& body,
                                                     const RequestContext& context) {
  // Built once, at the first reply, and used for all later ones.
  static const ReplyTable table = AnswerCardReplies();
  // The first arg fills both places marked %1, so the message id appears twice and the result goes
  // to %2.
  result == 0
      ? Log::Info(u"OnAnswerCardService  msgID: %1 result: 0"_s.arg(messageId))
      : Log::Error(u"OnAnswerCardService msgID: %1 proto: %1 result: %2"_s.arg(messageId).arg(result));
  // A stale reply must leave here, before EndWaiting, or it would end the wait for the newer
  // request.
  if (!OnAnswerCardCommand::Inst().IsLast(context)) return;
  // Replies without a context belong to no look, so they must not end a wait that a look has
  // begun.
  if (context) EndWaiting();
  table.Handle(result, messageId, body);
}
