/*
 * Talks to the server of random problems and keeps its replies in public fields, firing events
 * when pages have something to redraw. An answer goes from SetAnswerResult through answers_ to
 * SendAnswer, and its reply takes it out again in OnAnswer. After a silence the problem is opened
 * once more as a look, and OnOpen judges from the server's state whether the answer had arrived.
 * RefreshQuestion waits for unsent answers, and Process has to see silences as well as replies,
 * since both release what is waiting.
 */
#include "problems/random/lad_do_one_random_service.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/literals.h"
#include "foundation/tools/common_tool.h"
#include "game/talk.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/reply_table.h"
#include "net/messages/constcfg.pb.h"
#include "problems/waiting.h"
#include "ui/tips/failure.h"

namespace ld_random = proto::game_ld_random;

namespace {

LadDoOneRandomService& RandomProblems() {
  return LadDoOneRandomService::Inst();
}

// The contexts of requests.
struct LookAfterSilence {};
// Travels with a request for records, so that its reply is read by what that request wanted, even
// if another was sent meanwhile.
struct WantedDays {
  bool todayOnly;
};

void SendToRandomServer(int id, const google::protobuf::MessageLite& request,
                        RequestContext context = nullptr) {
  ChannelMgr::Inst().SendFGWChannelMsg(id, request, ConstCfg::GAME_LD_RANDOM_SVR, ChannelMgr::kAnyServer,
                                       kProblemPatience, std::move(context));
}

// A body that can't be decoded becomes an empty message, so the handlers need no case for it.
template <class Reply>
Reply ReadRandomReply(const QByteArray& body) {
  return NetMessage::DecodeProto<Reply>(body).value_or(Reply());
}

void OnRandomRecords(const ld_random::GameLdRandomRecordResponse& reply) {
  if (!Succeeded(reply) || reply.records().empty()) return;
  LadDoOneRandomService& random = RandomProblems();
  const ld_random::Record& first = reply.records(0);
  // The first record may be of an earlier day when nothing was played today. Such figures must not
  // pass for today's.
  const bool isToday = ToolTimeHelper::IsSameDay(first.time(), Clock::Inst().NowSeconds());
  if (!random.isTodayRecord) {
    // Today's record is kept in CurState, so the list starts behind it: of today, yesterday and
    // the day before, the last two are added. A day already in the list, known by its time, is not
    // added again.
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

// Sets the kept and the shown settings together, after which no choice counts as open.
void ShowConfig(const ld_random::GameLdRandomGetConfigResponse& reply) {
  RandomProblems().KeptConfig = reply;
  RandomProblems().LevelHard = reply.level();
  RandomProblems().MaxRetryCount = reply.max_retry();
  Msgs::Inst().Fire(LadDoOneRandomService::kConfig, Shared(reply));
}

void OnRandomConfig(const ld_random::GameLdRandomGetConfigResponse& reply) {
  const LadDoOneRandomService& random = RandomProblems();
  // SetLdRandomConfig changes only the shown values, so a difference from the kept ones means that
  // a choice still awaits its reply. With 3 tries kept and 5 chosen, a reply that says 3 is
  // ignored.
  const bool isChoosing =
      random.MaxRetryCount != random.KeptConfig.max_retry() || random.LevelHard != random.KeptConfig.level();
  if (Succeeded(reply) && !isChoosing) ShowConfig(reply);  // asked before the choice, it would undo that
}

void OnRandomConfigLost() {
  TellFailure();
  // Going back to the kept values must come before asking again: while the two differ,
  // OnRandomConfig would drop the reply.
  ShowConfig(RandomProblems().KeptConfig);
  RandomProblems().GetLdRandomConfig();  // only the answer may have been lost
}

void OnRandomConfigSet(const ld_random::GameLdRandomSetConfigResponse& reply) {
  if (!Succeeded(reply)) return OnRandomConfigLost();
  // From here the shown and kept values agree, which ends the choice.
  RandomProblems().KeptConfig.set_level(RandomProblems().LevelHard);
  RandomProblems().KeptConfig.set_max_retry(RandomProblems().MaxRetryCount);
}

ReplyTable RandomReplies() {
  ReplyTable table;
  table.On(ld_random::GAME_LD_RANDOM_RECORD, OnRandomRecords);
  table.On(ld_random::GAME_LD_RANDOM_GET_CONFIG, OnRandomConfig);
  table.On(ld_random::GAME_LD_RANDOM_SET_CONFIG, OnRandomConfigSet);
  table.OnTimeOut(ld_random::GAME_LD_RANDOM_SET_CONFIG, OnRandomConfigLost);
  return table;
}

}  // namespace

// The waiting answers go too, as they belong to the problem and figures being cleared.
void LadDoOneRandomService::ClearData() {
  LevelHard = MaxRetryCount = 0;
  KeptConfig.Clear();
  CurQuestion.Clear();
  CurState.Clear();
  recordsList.clear();
  isTodayRecord = wantsNext_ = isNextOnItsWay_ = false;
  answers_.Clear();
}

void LadDoOneRandomService::GetCurrrentQuestion() {
  SendOpen(false);
}

void LadDoOneRandomService::SendOpen(bool isLook) {
  ld_random::GameLdRandomOpenRequest request;
  request.set_report(true);
  SendToRandomServer(ld_random::GAME_LD_RANDOM_OPEN, request,
                     isLook ? std::make_shared<LookAfterSilence>() : nullptr);
}

// What was asked before an answer knows nothing of it.
void LadDoOneRandomService::OnOpen(const ld_random::GameLdRandomOpenResponse& reply, bool isLook) {
  // A refused look can't tell what became of the answers, so they are dropped; a refused plain
  // opening changes nothing.
  if (reply.result() != 0) return isLook ? answers_.Clear() : void();
  if (!isLook) {
    // CurState already shows the player's answer, and this reply may be older than it.
    if (!answers_.Empty()) return;
    CurQuestion = reply.question();
    CurState = reply.state();
    return;
  }
  // Decides whether the answer had arrived. If the server is at another problem, it had. A right
  // answer shows in the state, and a wrong one by fewer tries left: given with 3 left, it was
  // taken if the server now says 2 and not if it still says 3.
  const auto taken = answers_.OnLooked([&](const Answer& answer) {
    if (reply.question().eid() != answer.problem) return true;
    return answer.isRight ? reply.state().answer() == ld_random::ANSWER_RIGHT
                          : reply.state().retry() < answer.tries;
  });
  if (!taken) return;
  // With another answer to come, it isn't the last word.
  if (answers_.Empty() && reply.question().eid() == CurQuestion.eid()) CurState = reply.state();
  OnAnswerTaken(*taken);
}

// --- The answer ---

void LadDoOneRandomService::SetAnswerResult(bool right) {
  CurState.set_answer(right ? ld_random::ANSWER_RIGHT : ld_random::ANSWER_WRONG);
  // Shown at once, before the server agrees. The tries noted here are those left before this
  // answer, which OnOpen compares with the server's count.
  answers_.Give({.problem = CurQuestion.eid(), .isRight = right, .tries = CurState.retry()});
}

void LadDoOneRandomService::SendAnswer(const Answer& answer) {
  ld_random::GameLdRandomAnswerRequest request;
  // Says right or wrong but not for which problem, so an answer has to leave before the next
  // problem is asked for.
  request.set_is_correct(answer.isRight);
  SendToRandomServer(ld_random::GAME_LD_RANDOM_ANSWER, request);
}

void LadDoOneRandomService::OnAnswer(const ld_random::GameLdRandomAnswerResponse& reply) {
  // Taken out first, so that Empty() below tells whether further answers are waiting.
  const auto answer = answers_.Take();
  if (reply.result() != 0) {
    InfoTip(u"提交答案失败! errorCode:"_s + ResultText(reply));
  } else {
    // The tries are copied only when no later answer will change them and the reply concerns the
    // problem on the board. Otherwise the count of an earlier problem would show on the current
    // one.
    if (answers_.Empty() && (!answer || answer->problem == CurQuestion.eid()))
      CurState.set_retry(reply.retry());
    GetGameRecord(0, true);
  }
  if (answer) OnAnswerTaken(*answer);
}

// Refused or not, the locked board must go on.
void LadDoOneRandomService::OnAnswerTaken(const Answer& answer) {
  if (answer.problem == CurQuestion.eid()) Msgs::Inst().Fire(kAnswered);
  // The wish is cleared before the call, because RefreshQuestion sets it anew if it has to wait
  // again.
  if (answers_.Empty() && std::exchange(wantsNext_, false)) RefreshQuestion();
}

// --- The next problem ---

void LadDoOneRandomService::RefreshQuestion() {
  // With an answer unsent, the wish is only noted, and OnAnswerTaken comes back here once the last
  // answer is settled.
  wantsNext_ = answers_.HasUnsent();
  if (wantsNext_) return TellFailure(u"网络不太顺畅，答案提交后进入下一题~"_s);
  // A second press while the request is out sends nothing. Process resets the flag on a reply and
  // on a silence.
  if (std::exchange(isNextOnItsWay_, true)) return;
  AwaitProblemServer();
  SendToRandomServer(ld_random::GAME_LD_RANDOM_REFRESH, ld_random::GameLdRandomRefreshRequest());
}

void LadDoOneRandomService::OnRefresh(const ld_random::GameLdRandomRefreshResponse& reply) {
  if (!Succeeded(reply)) return;
  CurQuestion = reply.question();
  // Only the tries and the answer start anew; today's figures in CurState carry on.
  CurState.set_retry(reply.retry());
  CurState.set_answer(ld_random::ANSWER_NONE);
  Msgs::Inst().Fire(kRefreshed);
}

// --- Figures and settings ---

void LadDoOneRandomService::GetGameRecord(int start, bool todayOnly) {
  constexpr int kDaysAPage = 128;
  isTodayRecord = todayOnly;
  ld_random::GameLdRandomRecordRequest request;
  request.set_start(start);
  request.set_count(todayOnly ? 1 : kDaysAPage);
  SendToRandomServer(ld_random::GAME_LD_RANDOM_RECORD, request, std::make_shared<WantedDays>(todayOnly));
}

void LadDoOneRandomService::GetLdRandomConfig() {
  SendToRandomServer(ld_random::GAME_LD_RANDOM_GET_CONFIG, ld_random::GameLdRandomGetConfigRequest());
}

void LadDoOneRandomService::SetLdRandomConfig(int tries, int level) {
  // Shown before the server has agreed, while KeptConfig holds the old values to return to on
  // failure.
  MaxRetryCount = tries;
  LevelHard = level;
  ld_random::GameLdRandomSetConfigRequest request;
  request.set_max_retry(tries);
  request.set_level(level);
  SendToRandomServer(ld_random::GAME_LD_RANDOM_SET_CONFIG, request);
}

void LadDoOneRandomService::Process(int result, int messageId, const QByteArray& body,
                                    const RequestContext& context) {
  static const ReplyTable table = RandomReplies();
  const bool isLook = context.As<LookAfterSilence>() != nullptr;
  switch (messageId) {
    case ld_random::GAME_LD_RANDOM_OPEN:
      if (result == 0) return OnOpen(ReadRandomReply<ld_random::GameLdRandomOpenResponse>(body), isLook);
      return isLook ? answers_.OnSilence() : void();
    case ld_random::GAME_LD_RANDOM_ANSWER:
      if (result == 0) return OnAnswer(ReadRandomReply<ld_random::GameLdRandomAnswerResponse>(body));
      TellFailure(u"网络不太顺畅，答案稍后重新提交~"_s);
      return answers_.OnSilence();
    case ld_random::GAME_LD_RANDOM_REFRESH:
      // Done before the result is looked at; otherwise a silence would leave the wait showing and
      // block each later request for a problem.
      isNextOnItsWay_ = false;
      EndWaiting();
      if (result == 0) return OnRefresh(ReadRandomReply<ld_random::GameLdRandomRefreshResponse>(body));
      return InfoTip(u"网络不太顺畅，没有取到下一题，请再试一次~"_s);
    case ld_random::GAME_LD_RANDOM_RECORD:
      // Unlike the cases above, this one goes on to the table, where OnRandomRecords reads the
      // flag set here.
      if (const auto days = context.As<WantedDays>()) isTodayRecord = days->todayOnly;
  }
  table.Handle(result, messageId, body);
}
