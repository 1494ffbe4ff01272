/*
 * Connects the servers for problems with the services that handle their replies, and clears the
 * player's data at logout. StartProblemsServices first names the replies that may come late, then
 * starts the reports and sets one handler for each server. For two of the servers, a reply passes
 * through ProblemReports before its service sees it.
 */
#include "problems/problems_services.h"

#include "foundation/session.h"
#include "net/gateway/fgw_net_events.h"
#include "net/messages/constcfg.pb.h"
#include "problems/bank/lad_bank_service.h"
#include "problems/library/game_ldvs_record_service.h"
#include "problems/library/grinder_question_bank_data.h"
#include "problems/library/lad_choice_data.h"
#include "problems/library/on_answer_card_service.h"
#include "problems/messages/answer_card.pb.h"
#include "problems/problem_reports.h"
#include "problems/question_library/lad_net_events.h"
#include "problems/random/lad_do_one_random_service.h"
#include "problems/stages/lad_passthrough_service.h"
#include "problems/waiting.h"

// Runs at logout, so that the next account doesn't see the last one's problems. In LADChoiceData
// only the player's two figures are reset; the lists of fields stay. Open reports aren't touched
// here: they carry their account's uid and wait for it to sign in again.
static void ForgetPlayersProblems() {
  EndWaiting();  // nothing else would, before its time is up
  GrinderQuestionBankData::Inst().Clear();
  LADChoiceData::Inst().mAnsweredNum = LADChoiceData::Inst().mChampionNum = 0;
  LadBankService::Inst().Clear();
  LadDoOneRandomService::Inst().ClearData();
  LadPassthroughService::Inst().Clear();
}

// The player's own figures, lists and settings: still right when they come late, whatever he looks at by
// then.
static void WelcomeLateProblemReplies() {
  FgwNetEvents& replies = FgwNetEvents::Inst();
  namespace record = proto::game_ldvs_record;
  replies.WelcomeLate(ConstCfg::SVR_TYPE_GAME_LDVS_RECORD,
                      {record::LDVS_GET_RECORD, record::LDVS_GET_EXERCISE_BY_TYPE,
                       record::LDVS_GET_REMAIN_VIEW_ANSWER_COUNT});
  // The replies to a look at an answer are left out of this list, as they concern the one problem
  // being studied and not the player's lasting figures.
  replies.WelcomeLate(ConstCfg::SVR_TYPE_ANSWER_CARD, {proto::answer_card::MTID_FETCH_ALL_ANSWER_CARD});
  replies.WelcomeLate(ConstCfg::GAME_LD_BANK_SVR,
                      {proto::game_ld_bank::GAME_LD_BANK_OPEN, proto::game_ld_bank::GAME_LD_BANK_BROWSE});
  replies.WelcomeLate(ConstCfg::GAME_LD_RANDOM_SVR, {proto::game_ld_random::GAME_LD_RANDOM_GET_CONFIG});
  namespace stages = proto::game_ld_passthough;
  replies.WelcomeLate(
      ConstCfg::GAME_PASSTHOUGH_SVR,
      {stages::GAME_PASSTOUGH_GET_INFO, stages::GAME_PASSTOUGH_GET_HISTORY, stages::GAME_PASSTOUGH_GET_HELP});
}

void StartProblemsServices() {
  WelcomeLateProblemReplies();
  ProblemReports::Inst().Init();
  FgwNetEvents& replies = FgwNetEvents::Inst();
  replies.SetHandler(ConstCfg::SVR_TYPE_GAME_LDVS_RECORD, [](const FgwReply& reply) {
    // False means that a report got no final reply and stays queued, so the service must not treat
    // it as done. Replies that belong to no report give true and go on.
    if (!ProblemReports::Inst().Settle(reply)) return;
    GameLdvsRecordService::Inst().GameLdvsRecordServiceProcess(reply.result, reply.messageId, reply.body,
                                                               reply.context);
  });
  // Nothing sent to this server is a report, so its replies go straight to the service, which uses
  // the context to drop stale ones.
  replies.SetHandler(ConstCfg::SVR_TYPE_ANSWER_CARD, [](const FgwReply& reply) {
    OnAnswerCardService::Inst().OnAnswerCardServiceProcess(reply.result, reply.messageId, reply.body,
                                                           reply.context);
  });
  replies.SetHandler(ConstCfg::GAME_LD_BANK_SVR, [](const FgwReply& reply) {
    if (!ProblemReports::Inst().Settle(reply)) return;
    LadBankService::Inst().Process(reply.result, reply.messageId, reply.body, reply.context);
  });
  replies.SetHandler(ConstCfg::GAME_LD_RANDOM_SVR, [](const FgwReply& reply) {
    LadDoOneRandomService::Inst().Process(reply.result, reply.messageId, reply.body, reply.context);
  });
  replies.SetHandler(ConstCfg::GAME_PASSTHOUGH_SVR, [](const FgwReply& reply) {
    LadPassthroughService::Inst().Process(reply.result, reply.messageId, reply.body, reply.context);
  });
  // Passes on only the message id and the body, so listeners there don't learn the result or the
  // context.
  replies.SetHandler(ConstCfg::SVR_TYPE_LD_SVR, [](const FgwReply& reply) {
    LADNetEvents::Inst().Dispatch(reply.messageId, reply.body);
  });
  // LadBankService is the context object here, so the connection lasts as long as it does, though
  // the function clears the other services too.
  QObject::connect(&Session::Inst(), &Session::LoggedOut, &LadBankService::Inst(), ForgetPlayersProblems);
}
