/*
 * Sends the stage requests and routes what comes back through Process. Verdicts on answers go
 * straight to OnAnswer; other replies go through the table of StageReplies, whose handlers run
 * only on success and then fill the running term, send events or show a screen. Answers pass
 * through answers_, which calls back into SendAnswer and LookHowItStands. Such a look is a request
 * for the term's info marked with kLook, and OnLooked judges from the retries left whether a wrong
 * answer had been counted.
 */
#include "problems/stages/lad_passthrough_service.h"

#include <algorithm>

#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/tools/common_tool.h"
#include "game/talk.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/reply_table.h"
#include "net/messages/constcfg.pb.h"
#include "problems/waiting.h"
#include "ui/shell/awaited_page.h"

namespace ld_stages = proto::game_ld_passthough;

namespace {

const RequestContext kLook = std::make_shared<int>();  // the context of a look after a silence

// What a press asks for, and the reply opens.
bool OpensSomething(int id) {
  return id == ld_stages::GAME_PASSTOUGH_GET_STAGE_INFO || id == ld_stages::GAME_PASSTOUGH_GET_QUESTIONS ||
         id == ld_stages::GAME_PASSTOUGH_GET_HISTORY_STAGE_INFO ||
         id == ld_stages::GAME_PASSTOUGH_GET_HISTORY_QUESTIONS;
}

void SendToStageServer(int id, const google::protobuf::MessageLite& request,
                       RequestContext context = nullptr) {
  // Each such request gets an AwaitedPage of its own in place of the caller's context; Process
  // asks it whether the reply may still open something.
  if (OpensSomething(id)) context = std::make_shared<AwaitedPage>();
  ChannelMgr::Inst().SendFGWChannelMsg(id, request, ConstCfg::GAME_PASSTHOUGH_SVR, ChannelMgr::kAnyServer,
                                       kProblemPatience, std::move(context));
}

template <class Request>
Request ForStage(int term, int stage) {
  Request request;
  request.set_term(term);
  request.set_stage(stage);
  return request;
}

void OnStageRequestFailed(int id, const QString& result) {
  Log::Error(QString::fromStdString(ld_stages::GameLdPassThoughMessageID_Name(id)) + u": result : "_s +
             result);
}

// What the server refuses, it sees otherwise than an open page: a new term may have begun meanwhile.
void OnStageRequestRefused(int id, int result) {
  // Requests for history are not listed, so a refusal of one is only logged and does not fetch the
  // running term again.
  constexpr int kOfRunningTerm[] = {ld_stages::GAME_PASSTOUGH_GET_STAGE_INFO,
                                    ld_stages::GAME_PASSTOUGH_GET_QUESTIONS,
                                    ld_stages::GAME_PASSTOUGH_ANSWER};
  if (result == ConstCfg::NEC_LD_PASSTHOUGH_FAILED_TOO_MUCH) LadPassthroughData::CurTerm()->RetryTimes = 0;
  if (std::ranges::count(kOfRunningTerm, id) > 0) {
    // Emitted before the info is requested, so listeners hear of the end before a reply can bring
    // the next term.
    if (result == ConstCfg::NEC_LD_PASSTHOUGH_TERM_ERROR) emit LadPassthroughService::Inst().TermEnded();
    LadPassthroughService::Inst().GetInfo();
  }
  OnStageRequestFailed(id, QString::number(result));
}

// Only a reply that succeeded reaches its handler.
template <int id, auto handler, class Reply>
void IfStageReplySucceeded(const Reply& reply) {
  if (Succeeded(reply)) return handler(reply);
  // A reply that carries no result at all is logged as a plain failure, without the refresh that a
  // refusal may cause.
  reply.has_result() ? OnStageRequestRefused(id, reply.result()) : OnStageRequestFailed(id, {});
}
template <int id, auto handler>
void AddStageReply(ReplyTable& table) {
  // The handler is passed as a function pointer only so that Reply can be deduced from its
  // signature; an entry therefore names just the id and the handler.
  [&]<class Reply>(void (*)(const Reply&)) {
    table.On(id, &IfStageReplySucceeded<id, handler, Reply>);
  }(handler);
  table.OnTimeOut(id, [] { OnStageRequestFailed(id, {}); });
}

void OnTermInfo(const ld_stages::GetInfoResponse& reply) {
  const LadTermPtr term = LadPassthroughData::CurTerm();
  // Kept before the number is overwritten, both for IsNewTerm and for the second event below.
  // Going from 7 to 8 is a new term; going from 0 to 8 is only the first info to arrive.
  const int heldBefore = term->Term;
  term->IsNewTerm = heldBefore != 0 && heldBefore != reply.term();
  term->Term = reply.term();
  term->StartTime = CommonTool::UnixToDataTime(reply.start_time());
  term->EndTime = CommonTool::UnixToDataTime(reply.end_time());
  term->TotalStage = reply.total_stage();
  term->CurStage = reply.cur_stage();
  term->PassStage = reply.pass_stage();
  term->PlayerCount = reply.player_count();
  term->Rank = reply.rank();
  term->IsEnRoll = reply.is_enroll();
  term->StartStage = reply.start_stage();
  term->RetryTimes = reply.retry_times();
  // The new number goes first. A page still listening under the old one moves to the new number on
  // the second event; in the reverse order it would then hear this one too and refresh twice.
  Msgs::Inst().Send(EventName(LadPassthroughMsg::SC_REFRESHDATA, term->Term), term);
  // An open page still listens under the number that it knew.
  if (heldBefore != term->Term)
    Msgs::Inst().Send(EventName(LadPassthroughMsg::SC_REFRESHDATA, heldBefore), term);
  emit LadPassthroughService::Inst().TermInfoCame();
}

void OnStageInfo(const ld_stages::GetStageInfoResponse& reply) {
  // Named by the reply's term, so the event reaches the listeners of that term; replies for
  // running and for past terms both come through here.
  Msgs::Inst().Send(EventName(LadPassthroughMsg::SC_GET_STAGEINFO, reply.term()), reply);
}

bool HasProblems(const ld_stages::GetQuestionResponse& reply) {
  if (reply.questions().empty()) InfoTip(u"这一关的题目还没有准备好，请稍后再试"_s);
  return !reply.questions().empty();
}

void OnStageProblems(const ld_stages::GetQuestionResponse& reply) {
  if (!HasProblems(reply)) return;
  // The screen is shown without arguments, so the running term's data is filled first. Term and
  // stage come from the reply, not from what a page shows by now.
  LadPassthroughData& term = *LadPassthroughData::CurTerm();
  term.AddQuestions({reply.questions().begin(), reply.questions().end()});
  term.gameTerm = reply.term();
  term.gameStage = reply.stage();
  term.Finished = {reply.finished().begin(), reply.finished().end()};
  UIManager::Inst().ShowUI(UIType::UIGamingLadPassthrough);
}

void OnPastStageProblems(const ld_stages::GetQuestionResponse& reply) {
  // The reply itself goes to the screen as an argument, and the running term's data stays
  // untouched.
  if (HasProblems(reply)) UIManager::Inst().ShowUI(UIType::UIGamingLadPassthroughHistory, Shared(reply));
}

void OnStageHistory(const ld_stages::GetHistoryResponse& reply) {
  Msgs::Inst().Send(EventName(LadPassthroughMsg::SC_GET_HISTORY), reply);
}

void OnStageHelp(const ld_stages::GetHelpResponse& reply) {
  // An empty reply leaves the help already held in place.
  if (reply.help().empty()) return;
  QStringList& help = LadPassthroughData::Help();
  help.clear();
  // Entry 0 is skipped: a reply of four entries gives three lines.
  for (int i = 1; i < reply.help_size(); ++i) help.append(QString::fromStdString(reply.help(i)));  // no title
}

ReplyTable StageReplies() {
  // GAME_PASSTOUGH_ANSWER has no entry, because Process handles it before it consults the table.
  ReplyTable table;
  AddStageReply<ld_stages::GAME_PASSTOUGH_GET_INFO, OnTermInfo>(table);
  AddStageReply<ld_stages::GAME_PASSTOUGH_GET_STAGE_INFO, OnStageInfo>(table);
  AddStageReply<ld_stages::GAME_PASSTOUGH_GET_QUESTIONS, OnStageProblems>(table);
  AddStageReply<ld_stages::GAME_PASSTOUGH_GET_HISTORY, OnStageHistory>(table);
  AddStageReply<ld_stages::GAME_PASSTOUGH_GET_HISTORY_STAGE_INFO, OnStageInfo>(table);
  AddStageReply<ld_stages::GAME_PASSTOUGH_GET_HISTORY_QUESTIONS, OnPastStageProblems>(table);
  AddStageReply<ld_stages::GAME_PASSTOUGH_GET_HELP, OnStageHelp>(table);
  return table;
}

}  // namespace

void LadPassthroughService::GetInfo() {
  SendToStageServer(ld_stages::GAME_PASSTOUGH_GET_INFO, ld_stages::GetInfoRequest());
}

void LadPassthroughService::GetStageInfo(int term, int stage) {
  // Begins the wait that Process ends with EndWaiting when the reply or its failure arrives; the
  // three requests below do the same.
  AwaitProblemServer();
  SendToStageServer(ld_stages::GAME_PASSTOUGH_GET_STAGE_INFO,
                    ForStage<ld_stages::GetStageInfoRequest>(term, stage));
}

void LadPassthroughService::GetHistoryStageInfo(int term, int stage) {
  AwaitProblemServer();
  SendToStageServer(ld_stages::GAME_PASSTOUGH_GET_HISTORY_STAGE_INFO,
                    ForStage<ld_stages::GetStageInfoRequest>(term, stage));
}

void LadPassthroughService::GetQuestion(int term, int stage) {
  AwaitProblemServer();
  SendToStageServer(ld_stages::GAME_PASSTOUGH_GET_QUESTIONS,
                    ForStage<ld_stages::GetQuestionRequest>(term, stage));
}

void LadPassthroughService::GetHistoryQuestion(int term, int stage) {
  AwaitProblemServer();
  SendToStageServer(ld_stages::GAME_PASSTOUGH_GET_HISTORY_QUESTIONS,
                    ForStage<ld_stages::GetQuestionRequest>(term, stage));
}

// --- Answers ---

void LadPassthroughService::AnswerRequest(int term, int stage, int index, bool right) {
  // Given before the count goes down, so that an answer sent at once notes the retries as they
  // stood before it: with 3 left, tries becomes 3 and RetryTimes then drops to 2.
  answers_.Give({.term = term, .stage = stage, .problem = index, .isRight = right});
  if (!right) --curTerm_->RetryTimes;  // whenever its verdict comes: no more may be made than are left
}

void LadPassthroughService::SendAnswer(Answer& answer) {
  // Zero means not noted yet. An answer sent again keeps its first count, with which OnLooked
  // compares.
  if (answer.tries == 0) answer.tries = curTerm_->RetryTimes;
  auto request = ForStage<ld_stages::AnswerRequest>(answer.term, answer.stage);
  request.set_index(static_cast<int>(answer.problem));
  request.set_is_right(answer.isRight);
  SendToStageServer(ld_stages::GAME_PASSTOUGH_ANSWER, request);
}

// A right answer may come again, and gets its verdict then.
void LadPassthroughService::LookHowItStands() {
  // No request is needed for a right answer: the retries left would not show whether it arrived,
  // so the test given here says no to every answer.
  if (answers_.IsRight()) return void(answers_.OnLooked([](const Answer&) { return false; }));
  // The kLook context is what lets Process tell this reply from that to an ordinary GetInfo.
  SendToStageServer(ld_stages::GAME_PASSTOUGH_GET_INFO, ld_stages::GetInfoRequest(), kLook);
}

void LadPassthroughService::OnAnswer(const ld_stages::AnswerResponse& reply) {
  const auto answer = answers_.Take();
  if (Succeeded(reply)) {
    // The server's count replaces the local one, which AnswerRequest had lowered in advance. This
    // happens even if no answer was waiting.
    curTerm_->RetryTimes = reply.retry_times();
    if (answer) TellVerdict(reply, *answer);
  } else {
    const bool isTermOver = reply.result() == ConstCfg::NEC_LD_PASSTHOUGH_TERM_ERROR;
    // The remaining answers belong to the term that has ended, so they are dropped before the
    // refusal is announced and new info is requested. AnswerRefused is then not emitted.
    if (isTermOver) answers_.Clear();
    OnStageRequestRefused(ld_stages::GAME_PASSTOUGH_ANSWER, reply.result());
    if (answer && !isTermOver) emit AnswerRefused(answer->stage, static_cast<int>(answer->problem));
  }
}

void LadPassthroughService::OnLooked() {
  // RetryTimes has just been refreshed from the server. A wrong answer noted with tries 3 was
  // counted if 2 are left now, and was not if there are still 3.
  const auto missed = answers_.OnLooked(
      [this](const Answer& answer) { return !answer.isRight && curTerm_->RetryTimes < answer.tries; });
  if (!missed) return;
  // Stands in for the verdict that never came. Its passed field stays unset, so TellVerdict does
  // not ask for the info again.
  ld_stages::AnswerResponse verdict;
  verdict.set_retry_times(curTerm_->RetryTimes);
  TellVerdict(verdict, *missed);
}

void LadPassthroughService::TellVerdict(const ld_stages::AnswerResponse& reply, const Answer& answer) {
  const int index = static_cast<int>(answer.problem);
  Msgs::Inst().Fire(kAnswered, Shared(reply) + MakeArgs(int{answer.stage}, index, bool{answer.isRight}));
  // A passed stage changes the term's progress, so CurStage, PassStage and the rest are fetched
  // anew.
  if (reply.passed()) GetInfo();
}

void LadPassthroughService::Clear() {
  // The running term is reset in place: curTerm_ itself is constant, and whoever shares the
  // pointer sees the cleared values.
  answers_.Clear();
  *curTerm_ = {};
}

// --- The rest ---

void LadPassthroughService::GetHistory(int start, int count) {
  ld_stages::GetHistoryRequest request;
  request.set_start(start);
  request.set_count(count);
  SendToStageServer(ld_stages::GAME_PASSTOUGH_GET_HISTORY, request);
}

void LadPassthroughService::GetHelp() {
  SendToStageServer(ld_stages::GAME_PASSTOUGH_GET_HELP, ld_stages::GetHelpRequest());
}

void LadPassthroughService::Process(int result, int messageId, const QByteArray& body,
                                    const RequestContext& context) {
  // Built at the first reply and kept for the rest.
  static const ReplyTable table = StageReplies();
  const bool isLook = context == kLook;
  if (messageId == ld_stages::GAME_PASSTOUGH_ANSWER) {
    // A nonzero result means that no verdict came, so nothing is decoded and answers_ decides what
    // follows.
    if (result != 0) return answers_.OnSilence();
    const auto reply = NetMessage::DecodeProto<ld_stages::AnswerResponse>(body);
    // A body that cannot be decoded becomes an empty response, so that OnAnswer still takes the
    // waiting answer.
    return OnAnswer(reply.value_or(ld_stages::AnswerResponse()));
  }
  if (OpensSomething(messageId)) {
    EndWaiting();
    // The wait has ended by now in either case. If the page may no longer open, the reply is
    // dropped whole, without a message even if it failed.
    if (const auto page = context.As<AwaitedPage>(); page && !page->MayOpen()) return;
    if (result != 0) TellFailure();
  }
  table.Handle(result, messageId, body);
  // Has to follow the table, whose OnTermInfo writes the RetryTimes that OnLooked compares.
  if (isLook) result == 0 ? OnLooked() : answers_.OnSilence();
}
