#include "problems/random/lad_do_one_random_service.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/literals.h"
#include "foundation/tools/common_tool.h"
#include "game/talk.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/reply_table.h"
#include "net/messages/constcfg.pb.h"
#include "ui/tips/failure.h"

namespace ld_random = proto::game_ld_random;

namespace {

LadDoOneRandomService& RandomProblems() {
  return LadDoOneRandomService::Inst();
}

void SendToRandomServer(int id, const google::protobuf::MessageLite& request) {
  ChannelMgr::Inst().SendFGWChannelMsg(id, request, ConstCfg::GAME_LD_RANDOM_SVR);
}

void OnRandomOpen(const ld_random::GameLdRandomOpenResponse& reply) {
  if (reply.result() != 0) return;
  RandomProblems().CurQuestion = reply.question();
  RandomProblems().CurState = reply.state();
}

void OnRandomAnswer(const ld_random::GameLdRandomAnswerResponse& reply) {
  if (reply.result() != 0) {
    InfoTip(u"提交答案失败! errorCode:"_s + ResultText(reply));
  } else {
    RandomProblems().CurState.set_retry(reply.retry());
    RandomProblems().GetGameRecord(0, true);
  }
  Msgs::Inst().Fire(LadDoOneRandomService::kAnswered);  // refused or not, the locked board must go on
}

void OnRandomAnswerLost() {
  Msgs::Inst().Fire(LadDoOneRandomService::kAnswered);
  InfoTip(u"网络不太顺畅，答案没有提交成功~"_s);
}

void OnRandomRefresh(const ld_random::GameLdRandomRefreshResponse& reply) {
  if (!Succeeded(reply)) return;
  RandomProblems().CurQuestion = reply.question();
  RandomProblems().CurState.set_retry(reply.retry());
  RandomProblems().CurState.set_answer(ld_random::ANSWER_NONE);
  Msgs::Inst().Fire(LadDoOneRandomService::kRefreshed);
}

void OnRandomRecords(const ld_random::GameLdRandomRecordResponse& reply) {
  if (!Succeeded(reply) || reply.records().empty()) return;
  LadDoOneRandomService& random = RandomProblems();
  const ld_random::Record& first = reply.records(0);
  const bool isToday = ToolTimeHelper::IsSameDay(first.time(), Clock::Inst().NowSeconds());
  if (!random.isTodayRecord) {
    for (int i = isToday ? 1 : 0; i < reply.records_size(); ++i)
      if (std::ranges::count(random.recordsList, reply.records(i).time(), &ld_random::Record::time) == 0)
        random.recordsList.push_back(reply.records(i));
  } else if (isToday) {
    random.CurState.set_total(first.total());
    random.CurState.set_correct(first.correct());
    random.CurState.set_correct_rate(first.correct_rate());
    random.CurState.set_avg_level(first.avg_level());
  }
  Msgs::Inst().Fire(LadDoOneRandomService::kRecords, Shared(random.recordsList));
}

void ShowConfig(const ld_random::GameLdRandomGetConfigResponse& reply) {
  RandomProblems().KeptConfig = reply;
  RandomProblems().LevelHard = reply.level();
  RandomProblems().MaxRetryCount = reply.max_retry();
  Msgs::Inst().Fire(LadDoOneRandomService::kConfig, Shared(reply));
}

void OnRandomConfig(const ld_random::GameLdRandomGetConfigResponse& reply) {
  const LadDoOneRandomService& random = RandomProblems();
  const bool isChoosing =
      random.MaxRetryCount != random.KeptConfig.max_retry() || random.LevelHard != random.KeptConfig.level();
  if (Succeeded(reply) && !isChoosing) ShowConfig(reply);  // asked before the choice, it would undo that
}

void OnRandomConfigLost() {
  TellFailure();
  ShowConfig(RandomProblems().KeptConfig);
  RandomProblems().GetLdRandomConfig();  // only the answer may have been lost
}

void OnRandomConfigSet(const ld_random::GameLdRandomSetConfigResponse& reply) {
  if (!Succeeded(reply)) return OnRandomConfigLost();
  RandomProblems().KeptConfig.set_level(RandomProblems().LevelHard);
  RandomProblems().KeptConfig.set_max_retry(RandomProblems().MaxRetryCount);
}

ReplyTable RandomReplies() {
  ReplyTable table;
  table.On(ld_random::GAME_LD_RANDOM_OPEN, OnRandomOpen);
  table.On(ld_random::GAME_LD_RANDOM_ANSWER, OnRandomAnswer);
  table.OnTimeOut(ld_random::GAME_LD_RANDOM_ANSWER, OnRandomAnswerLost);
  table.On(ld_random::GAME_LD_RANDOM_REFRESH, OnRandomRefresh);
  table.OnTimeOut(ld_random::GAME_LD_RANDOM_REFRESH,
                  [] { InfoTip(u"网络不太顺畅，没有取到下一题，请再试一次~"_s); });
  table.On(ld_random::GAME_LD_RANDOM_RECORD, OnRandomRecords);
  table.On(ld_random::GAME_LD_RANDOM_GET_CONFIG, OnRandomConfig);
  table.On(ld_random::GAME_LD_RANDOM_SET_CONFIG, OnRandomConfigSet);
  table.OnTimeOut(ld_random::GAME_LD_RANDOM_SET_CONFIG, OnRandomConfigLost);
  return table;
}

}  // namespace

void LadDoOneRandomService::ClearData() {
  LevelHard = MaxRetryCount = 0;
  KeptConfig.Clear();
  CurQuestion.Clear();
  CurState.Clear();
  recordsList.clear();
  isTodayRecord = false;
}

void LadDoOneRandomService::GetCurrrentQuestion() {
  ld_random::GameLdRandomOpenRequest request;
  request.set_report(true);
  SendToRandomServer(ld_random::GAME_LD_RANDOM_OPEN, request);
}

void LadDoOneRandomService::SetAnswerResult(bool right) {
  CurState.set_answer(right ? ld_random::ANSWER_RIGHT : ld_random::ANSWER_WRONG);
  ld_random::GameLdRandomAnswerRequest request;
  request.set_is_correct(right);
  SendToRandomServer(ld_random::GAME_LD_RANDOM_ANSWER, request);
}

void LadDoOneRandomService::RefreshQuestion() {
  SendToRandomServer(ld_random::GAME_LD_RANDOM_REFRESH, ld_random::GameLdRandomRefreshRequest());
}

void LadDoOneRandomService::GetGameRecord(int start, bool todayOnly) {
  constexpr int kDaysAPage = 128;
  isTodayRecord = todayOnly;
  ld_random::GameLdRandomRecordRequest request;
  request.set_start(start);
  request.set_count(todayOnly ? 1 : kDaysAPage);
  SendToRandomServer(ld_random::GAME_LD_RANDOM_RECORD, request);
}

void LadDoOneRandomService::GetLdRandomConfig() {
  SendToRandomServer(ld_random::GAME_LD_RANDOM_GET_CONFIG, ld_random::GameLdRandomGetConfigRequest());
}

void LadDoOneRandomService::SetLdRandomConfig(int tries, int level) {
  MaxRetryCount = tries;
  LevelHard = level;
  ld_random::GameLdRandomSetConfigRequest request;
  request.set_max_retry(tries);
  request.set_level(level);
  SendToRandomServer(ld_random::GAME_LD_RANDOM_SET_CONFIG, request);
}

void LadDoOneRandomService::Process(int result, int messageId, const QByteArray& body) {
  static const ReplyTable table = RandomReplies();
  table.Handle(result, messageId, body);
}
