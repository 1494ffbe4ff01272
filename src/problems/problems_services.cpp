#include "problems/problems_services.h"

#include "foundation/session.h"
#include "net/gateway/fgw_net_events.h"
#include "net/messages/constcfg.pb.h"
#include "problems/bank/lad_bank_service.h"
#include "problems/library/game_ldvs_record_service.h"
#include "problems/library/grinder_question_bank_data.h"
#include "problems/library/lad_choice_data.h"
#include "problems/library/on_answer_card_service.h"
#include "problems/question_library/lad_net_events.h"
#include "problems/random/lad_do_one_random_service.h"
#include "problems/stages/lad_passthrough_service.h"

static void ForgetPlayersProblems() {
  GrinderQuestionBankData::Inst().Clear();
  LADChoiceData::Inst().mAnsweredNum = LADChoiceData::Inst().mChampionNum = 0;
  LadBankService::Inst().Clear();
  LadDoOneRandomService::Inst().ClearData();
  *LadPassthroughData::CurTerm() = {};
}

void StartProblemsServices() {
  FgwNetEvents& replies = FgwNetEvents::Inst();
  replies.SetHandler(ConstCfg::SVR_TYPE_GAME_LDVS_RECORD, [](const FgwReply& reply) {
    GameLdvsRecordService::Inst().GameLdvsRecordServiceProcess(reply.result, reply.messageId, reply.body,
                                                               reply.context);
  });
  replies.SetHandler(ConstCfg::SVR_TYPE_ANSWER_CARD, [](const FgwReply& reply) {
    OnAnswerCardService::Inst().OnAnswerCardServiceProcess(reply.result, reply.messageId, reply.body);
  });
  replies.SetHandler(ConstCfg::GAME_LD_BANK_SVR, [](const FgwReply& reply) {
    LadBankService::Inst().Process(reply.result, reply.messageId, reply.body);
  });
  replies.SetHandler(ConstCfg::GAME_LD_RANDOM_SVR, [](const FgwReply& reply) {
    LadDoOneRandomService::Inst().Process(reply.result, reply.messageId, reply.body);
  });
  replies.SetHandler(ConstCfg::GAME_PASSTHOUGH_SVR, [](const FgwReply& reply) {
    LadPassthroughService::Inst().Process(reply.result, reply.messageId, reply.body);
  });
  replies.SetHandler(ConstCfg::SVR_TYPE_LD_SVR, [](const FgwReply& reply) {
    LADNetEvents::Inst().Dispatch(reply.messageId, reply.body);
  });
  QObject::connect(&Session::Inst(), &Session::LoggedOut, &LadBankService::Inst(), ForgetPlayersProblems);
}
