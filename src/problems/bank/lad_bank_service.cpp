/*
 * Keeps a window of consecutive bank pages on the client, together with the filter that decides
 * what is in them. Requests leave through SendMsgToGameSvr or, for answers, ProblemReports;
 * replies and time-outs come back through Process, which matches question and filter replies to
 * the request still awaited and leaves the rest to a table. A confirmed filter empties the window
 * and asks for a reload, and browse replies then fill it or extend it at either end. PlayState
 * moves to another problem only once that problem's reply has been accepted.
 */
#include "problems/bank/lad_bank_service.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "game/talk.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/reply_table.h"
#include "net/messages/constcfg.pb.h"
#include "problems/problem_reports.h"
#include "problems/waiting.h"
#include "ui/tips/reply_ring.h"

namespace ld_bank = proto::game_ld_bank;

// Leaves room to count pages on from any start that a server names.
static int BankPlace(qint64 place) {
  // A start of -5 becomes 0 and one of 3000000000 becomes 1073741823, so adding a page of 120 to
  // the result still fits in an int.
  return static_cast<int>(std::clamp<qint64>(place, 0, std::numeric_limits<int>::max() / 2));
}

// The dictionaries are rebuilt after the categories are emptied, which empties them too. With
// asked_ and filter_ gone, Process drops question and filter replies that are still under way, and
// a late SendFilter sends nothing.
void LadBankService::Clear() {
  bankCatagoriesList.clear();
  FilterParams.reset();
  PlayState.Clear();
  questionBriefsList.clear();
  CurSGF.clear();
  InitQuestionRelatedDict();
  CurSelectQuestionCount = CurBrowseStartIndex = 0;
  CurReqMinStart = CurReqMaxStart = -1;
  reloading_ = ringShown_ = false;
  asked_.reset();
  filter_.reset();
  FrameLoop::Inst().CancelAll(this);
}

// --- Counts ---

void LadBankService::InitQuestionRelatedDict() {
  questionNumDicts.clear();
  questionNameDicts.clear();
  for (const ld_bank::QuestionCategory& category : bankCatagoriesList) {
    for (const ld_bank::QuestionSubCategory& sub : category.subcategories()) {
      // An id that turns up under a second category keeps its first entry, so its problems are not
      // counted twice.
      questionNumDicts.try_emplace(sub.id(), sub.nums().begin(), sub.nums().end());
      questionNameDicts.try_emplace(sub.id(), QString::fromStdString(sub.name()));
    }
  }
}

// Adds up the problems at the given levels in the given sub-categories. If sub-category 5 has 30
// problems at level 1 and 12 at level 2, levels {1, 2} with category {5} give 42. Unknown ids and
// levels add nothing, and an empty list on either side gives 0. A category listed twice counts
// once, as the loop runs over the dictionary, but a repeated level would count twice.
int LadBankService::CountOf(const std::vector<int>& levels, const std::vector<int>& categories) const {
  qint64 count = 0;
  for (const auto& [id, nums] : questionNumDicts) {
    if (std::ranges::find(categories, id) == categories.end()) continue;
    for (const int level : levels)
      if (const auto found = std::ranges::find(nums, level, &ld_bank::QuestionNum::level);
          found != nums.end())
        count += found->num();
  }
  return BankPlace(count);
}

void LadBankService::SetCurSelectCount() {
  // Without a filter from the server both lists are empty, so the count is 0 and HasLaterPage() is
  // false.
  const ld_bank::FilterParams filter = FilterParams.value_or(ld_bank::FilterParams());
  CurSelectQuestionCount = CountOf({filter.levels().begin(), filter.levels().end()},
                                   {filter.categories().begin(), filter.categories().end()});
}

// --- Requests ---

void LadBankService::SendMsgToGameSvr(int messageId, const google::protobuf::MessageLite& request,
                                      RequestContext context) {
  // The context comes back to Process with the reply, which is how an outdated reply is told from
  // the one awaited.
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::GAME_LD_BANK_SVR, ChannelMgr::kAnyServer,
                                       kProblemPatience, std::move(context));
}

void LadBankService::GetBankOpenInfo() {
  ld_bank::GameLdBankOpenRequest request;
  request.set_report(true);
  SendMsgToGameSvr(ld_bank::GAME_LD_BANK_OPEN, request);
}

// The filter counts once the server has taken it: a refused one leaves the window as it is.
void LadBankService::SetBankFilter(const std::vector<int>& levels, const std::vector<int>& categories,
                                   int order) {
  // Each choice gets an object of its own, because Process compares the pointers: a reply to an
  // earlier choice no longer matches and is dropped.
  filter_ = std::make_shared<ld_bank::GameLdBankFilterRequest>();
  ld_bank::FilterParams& filter = *filter_->mutable_filters();
  filter.mutable_levels()->Add(levels.begin(), levels.end());
  filter.mutable_categories()->Add(categories.begin(), categories.end());
  filter.set_order(order);
  toldOfFilter_ = false;
  SendFilter();
}

void LadBankService::SendFilter() {
  // The request serves as its own context, so a repeat still matches filter_ in Process. Once the
  // filter is answered or cleared, there is nothing to send.
  if (filter_) SendMsgToGameSvr(ld_bank::GAME_LD_BANK_FILTER, *filter_, filter_);
}

// The server may have taken it, and count by it already.
void LadBankService::OnFilterUnanswered() {
  // The flag is set by the first time-out of a choice, so later ones repeat the request without
  // telling the player again.
  if (!std::exchange(toldOfFilter_, true)) TellFailure(u"网络不太顺畅，筛选稍后生效~"_s);
  OnceLinked(this, [this] { SendFilter(); });
}

// With 300 problems the pages start at 0, 120 and 240. While the last page held starts at 120, 240
// < 300 promises another; at 240, 360 < 300 fails. The test for -1 keeps an empty window from
// promising one.
bool LadBankService::HasLaterPage() const {
  return CurReqMaxStart >= 0 && CurReqMaxStart + quesCountPerPage < CurSelectQuestionCount;
}

void LadBankService::GetQuestionsSummary(int direction, int firstVisible, int) {
  // The first visible row must be exactly 0, so a caller that leaves out the argument (-1) never
  // gets the previous page.
  if (direction == kPrevious && (firstVisible != 0 || !HasEarlierPage())) return;
  if (direction == kNext && !HasLaterPage()) return;
  CurReqDir = direction;
  reloading_ = direction == kReload;
  // The floor of 0 keeps a window that starts at 50 from asking for place -70. TakePage works out
  // the same two neighbouring places to recognise the page, so both must change together. A reload
  // starts from the place in PlayState.
  CurBrowseStartIndex = direction == kPrevious ? std::max(CurReqMinStart - quesCountPerPage, 0)
                        : direction == kNext   ? CurReqMaxStart + quesCountPerPage
                                               : BankPlace(PlayState.start());
  ld_bank::GameLdBankBrowseRequest request;
  request.set_start(CurBrowseStartIndex);
  request.set_count(quesCountPerPage);
  SendMsgToGameSvr(ld_bank::GAME_LD_BANK_BROWSE, request);
}

void LadBankService::GetQuestionDetail(qint64 eid) {
  // Choosing the problem that is already on its way sends nothing; choosing another one replaces
  // asked_, and the earlier reply is then ignored.
  if (asked_ && asked_->state.eid() == eid) return;
  // The new place is written to a copy, so PlayState stays on the current problem if the request
  // fails.
  asked_ = std::make_shared<AwaitedProblem>(AwaitedProblem{PlayState});
  asked_->state.set_eid(eid);
  // The whole-number division finds the page that holds the problem. In a window from 120, index
  // 250 gives 250 / 120 = 2, and so the start 120 + 240 = 360. A problem outside the window keeps
  // the start from PlayState.
  if (const int index = IndexOf(eid); index >= 0)
    asked_->state.set_start(CurReqMinStart + index / quesCountPerPage * quesCountPerPage);
  ld_bank::GameLdBankGetQuestionRequest request;
  request.set_eid(eid);
  request.set_start(asked_->state.start());
  request.set_count(quesCountPerPage);
  AwaitProblemServer();
  SendMsgToGameSvr(ld_bank::GAME_LD_BANK_QUESTION, request, asked_);
}

void LadBankService::SetQuesAnswer(qint64 eid, bool correct) {
  ld_bank::GameLdBankAnswerRequest request;
  request.set_eid(eid);
  request.set_is_correct(correct);
  ProblemReports::Inst().Give(ConstCfg::GAME_LD_BANK_SVR, ld_bank::GAME_LD_BANK_ANSWER, request, correct);
}

// --- Neighbours ---

int LadBankService::IndexOf(qint64 eid) const {
  const auto found = std::ranges::find(questionBriefsList, eid, &Brief::eid);
  return found == questionBriefsList.end() ? -1 : static_cast<int>(found - questionBriefsList.begin());
}

// A problem that isn't in the window counts as the first, so there is no stepping back from it.
bool LadBankService::CurQuestionIsFirst() const {
  const int index = CurQuestionIndex();
  return index < 0 || (index == 0 && !HasEarlierPage());
}

// A problem that isn't in the window has index -1, which equals the last place only when the
// window is empty. Otherwise the next step from it leads to the first brief held.
bool LadBankService::CurQuestionIsLast() const {
  return CurQuestionIndex() + 1 == std::ssize(questionBriefsList) && !HasLaterPage();
}

void LadBankService::SwitchCurQuestion(bool previous) {
  if (previous ? CurQuestionIsFirst() : CurQuestionIsLast()) return;
  // After the test above, a neighbour outside the window means that there is a further page on
  // that side, so the page is asked for instead of a problem.
  const int neighbour = CurQuestionIndex() + (previous ? -1 : 1);
  if (neighbour < 0 || neighbour >= std::ssize(questionBriefsList))
    return WaitForPage(previous ? kPrevious : kNext);
  GetQuestionDetail(questionBriefsList[neighbour].eid());
}

void LadBankService::WaitForPage(int direction) {
  ringShown_ = true;
  // The ring may last one longer than the request's own patience, so that the reply or the
  // time-out normally takes it down first.
  UIManager::Inst().ShowLoadRing(kProblemPatience + 1, EndRingInSilence);
  // The 0 stands for a first row in sight, without which a request for the previous page would be
  // turned away.
  GetQuestionsSummary(direction, 0);
}

// --- Replies ---

void LadBankService::OnOpen(const ld_bank::GameLdBankOpenResponse& reply) {
  if (!Succeeded(reply)) return;
  LadBankService& bank = Inst();
  bank.bankCatagoriesList = {reply.categories().begin(), reply.categories().end()};
  bank.FilterParams = reply.filters();
  bank.PlayState = reply.state();
  bank.PlayState.set_count(quesCountPerPage);
  // The count reads the dictionaries and the filter, so it comes after both, and Opened() comes
  // last so that its listeners find everything in place.
  bank.InitQuestionRelatedDict();
  bank.SetCurSelectCount();
  emit bank.Opened();
}

void LadBankService::OnFilter(const ld_bank::GameLdBankFilterResponse& reply) {
  // Any answer settles the choice, a refusal too, so it is not sent again.
  filter_.reset();
  if (!Succeeded(reply)) return InfoTip(u"筛选失败! errorCode:"_s + ResultText(reply));
  questionBriefsList.clear();
  // The old place belongs to the old filter. With the start at 0, the reload below asks for the
  // first page of the new selection.
  PlayState.set_eid(0);
  PlayState.set_start(0);
  PlayState.set_count(quesCountPerPage);
  FilterParams = reply.filters();
  CurReqMinStart = CurReqMaxStart = -1;
  SetCurSelectCount();
  GetQuestionsSummary(kReload);
  Msgs::Inst().Fire(kFiltered, Shared(reply));
}

void LadBankService::OnBrowse(const ld_bank::GameLdBankBrowseResponse& reply) {
  LadBankService& bank = Inst();
  // This comes before the checks, so that a refused or empty reply takes the ring down as well.
  if (std::exchange(bank.ringShown_, false)) UIManager::Inst().HideLoadRing();
  if (!Succeeded(reply) || reply.question_briefs().empty()) return;
  bank.TakePage(reply.has_start() ? BankPlace(reply.start()) : bank.CurBrowseStartIndex,
                {reply.question_briefs().begin(), reply.question_briefs().end()});
}

// A page is placed by where it starts, so that one asked for twice, or overtaken, does no harm.
void LadBankService::TakePage(int start, std::vector<Brief> briefs) {
  const int count = static_cast<int>(briefs.size());
  if (reloading_) {
    // While a reload is awaited, a page for another place belongs to the old window and is
    // dropped; the wait goes on.
    if (start != CurBrowseStartIndex) return;
    reloading_ = false;
    questionBriefsList = std::move(briefs);
    CurReqMinStart = CurReqMaxStart = start;
    return Msgs::Inst().Fire(kBrowsed, MakeArgs(false, 0));
  }
  // For a window whose pages start at 120 and 240, a page at 0 goes in front, one at 360 goes
  // behind, and a repeat of 120 or 240 is dropped. HasEarlierPage() is needed because the floor of
  // 0 would otherwise let a repeated first page in again.
  if (HasEarlierPage() && start == std::max(CurReqMinStart - quesCountPerPage, 0)) {
    CurReqDir = kPrevious;
    CurReqMinStart = start;
    questionBriefsList.insert(questionBriefsList.begin(), briefs.begin(), briefs.end());
  } else if (CurReqMaxStart >= 0 && start == CurReqMaxStart + quesCountPerPage) {
    CurReqDir = kNext;
    CurReqMaxStart = start;
    questionBriefsList.insert(questionBriefsList.end(), briefs.begin(), briefs.end());
  } else {
    return;
  }
  Msgs::Inst().Fire(kBrowsed, MakeArgs(true, count));
}

void LadBankService::OnQuestion(const ld_bank::GameLdBankGetQuestionResponse& reply) {
  // Taken out before anything can return, so that the same problem can be asked for again after a
  // failure.
  const auto asked = std::exchange(asked_, nullptr);
  EndWaiting();
  if (!asked->page.MayOpen()) return;
  if (!Succeeded(reply)) return InfoTip(u"没有取到这道题，请再试一次~"_s);
  // The place and the record are set before the screen is shown, and only on success.
  PlayState = asked->state;
  CurSGF = QString::fromStdString(reply.sgf());
  UIManager::Inst().ShowUI(UIType::UIGamingLADBank);
}

void LadBankService::Process(int result, int messageId, const QByteArray& body,
                             const RequestContext& context) {
  if (messageId == ld_bank::GAME_LD_BANK_QUESTION) {
    if (!asked_ || context != asked_) return;  // the player has chosen another since
    using Reply = ld_bank::GameLdBankGetQuestionResponse;
    // A time-out is passed on as an empty reply, so that OnQuestion still ends the waiting and
    // releases asked_.
    return OnQuestion(result == 0 ? NetMessage::DecodeProto<Reply>(body).value_or(Reply()) : Reply());
  }
  if (messageId == ld_bank::GAME_LD_BANK_FILTER) {
    if (!filter_ || context != filter_) return;
    using Reply = ld_bank::GameLdBankFilterResponse;
    // A time-out keeps filter_ for the repeat, whereas a reply that did arrive goes to OnFilter,
    // which releases it.
    return result == 0 ? OnFilter(NetMessage::DecodeProto<Reply>(body).value_or(Reply()))
                       : OnFilterUnanswered();
  }
  static const ReplyTable table = [] {
    ReplyTable replies;
    replies.On(ld_bank::GAME_LD_BANK_OPEN, OnOpen);
    replies.On(ld_bank::GAME_LD_BANK_BROWSE, OnBrowse);
    // A page that never comes leaves the window as it is; only a ring put up by WaitForPage has to
    // be ended.
    replies.OnTimeOut(ld_bank::GAME_LD_BANK_BROWSE, [] {
      if (std::exchange(Inst().ringShown_, false)) EndRingInSilence();
    });
    replies.On(ld_bank::GAME_LD_BANK_ANSWER, [] {});  // the screen has given its verdict already
    return replies;
  }();
  table.Handle(result, messageId, body);
}
