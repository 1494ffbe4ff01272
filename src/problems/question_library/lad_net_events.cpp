/*
 * Takes the messages of the question-library server and keeps the reward tiers it offers. Dispatch
 * finds the handler by message id, and the set-up reply then replaces the tiers held in
 * Ques_lib_cfg.
 */
#include "problems/question_library/lad_net_events.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "net/gateway/reply_table.h"
#include "problems/messages/problems.pb.h"

void Ques_lib_cfg::SetDefaults() {
  rewardcfgList = {{5, 3'000'000}, {10, 5'000'000}, {20, 10'000'000}, {50, 20'000'000}, {100, 30'000'000}};
}

static void OnQuestionLibrarySetUp(const proto::LdqInitResp& reply) {
  if (reply.errcode() != 0) return Log::Info(u"MID_SC_LDQ_INIT: errcode %1"_s.arg(reply.errcode()));
  // Without a config the tiers stay as they are; a config with no tiers empties them.
  if (!reply.has_qlcfg()) return;
  std::vector<Rewardcfg>& tiers = Ques_lib_cfg::Inst().rewardcfgList;
  tiers.clear();
  for (const proto::Rewardcfg& tier : reply.qlcfg().rewardcfg())
    tiers.push_back({tier.personcount(), tier.money()});
}

static void OnExerciseAdded(const proto::AddExamResponse& reply) {
  Log::Info(u"MID_SC_ADD_EXERCISE: errcode %1"_s.arg(reply.errcode()));
}

void LADNetEvents::Dispatch(int messageId, const QByteArray& body) {
  // Built at the first message and shared by later ones.
  static const ReplyTable table = [] {
    ReplyTable replies;
    replies.On(proto::MID_SC_LDQ_INIT, OnQuestionLibrarySetUp);
    replies.On(proto::MID_SC_ADD_EXERCISE, OnExerciseAdded);
    return replies;
  }();
  table.Handle(0, messageId, body);
}
