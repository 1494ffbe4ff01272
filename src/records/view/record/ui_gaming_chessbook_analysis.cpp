// What the screen of a stored record asks of the AI service. Every open screen hears every reply, and takes
// those of its own record.

#include "analysis/free_recommendation.h"
#include "analysis/kairo_data.h"
#include "analysis/kairo_mgr_command.h"
#include "analysis/review.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "records/view/record/ui_gaming_chessbook_view.h"
#include "state/user_info_data.h"
#include "ui/common/ui_rule_des_normal_view.h"
#include "ui/tips/failure.h"
#include "ui/tips/tidy_up.h"

namespace kairo = proto::kairo;

// The answers that were on their way went with the old link. What was paid for is free to ask again.
void UIGamingChessbookView::OnFGWReconnectSuccess(const Args& args) {
  // Three kinds of question are asked again, each judged by its own sign of being unanswered: the
  // explaining flag, a room without review data, and the hands left in openHands_. The walk over
  // openHands_ takes a copy, because AskForRecommendation inserts into the same set.
  UIBookPlayerViewBase::OnFGWReconnectSuccess(args);
  if (!curBookRoom) return;
  if (Explaining()) AskForExplanation();
  const bool isReviewed = curBookRoom->fuPanData->HasFuPanData();
  if (!isReviewed && !kairoFupan->Requesting() && CanBeReviewed(*curBookRoom)) AskForSummary();
  for (const int hand : std::set(openHands_)) AskForRecommendation(hand);
}

// --- The review ---

void UIGamingChessbookView::SetKairoFuPan() {
  // The panel is set up before the curve is there, so a room that already carries its review shows
  // it at once and nothing is sent. Without one, AskForSummary starts the chain: summary, then
  // curve, then the recommendations named in the summary.
  SetFuPan();
  if (!curBookRoom->fuPanData->HasFuPanData()) AskForSummary();
}

// The request goes out with the record's id, which OnSummaryRsp compares with its own record,
// because other screens hear the same reply.
void UIGamingChessbookView::AskForSummary() {
  auto request = KairoMgrCommand::OwnRequest<kairo::KairoSummaryReq>();
  request.set_qipu_id(Book().id);
  KairoMgrCommand::Inst().Request(kairo::MTID_CS_QUERYKAIROSUMMARY, request, kairo::MTID_SC_QUERYKAIROSUMMARY,
                                  this, &UIGamingChessbookView::OnSummaryRsp);
}

void UIGamingChessbookView::SetFuPan() {
  kairoFupan->SetBookInfo(curBookRoom->chessbook);
  // One more than the total rounds, since the position before the first stone counts as well: a
  // game of 200 rounds has 201 hands.
  kairoFupan->SetModuleInfo(curBookRoom->fuPanData, curBookRoom->GetTotalRound() + 1);
  kairoFupan->tuiJianPointPool->SetVisible(!isTry);
  gamingTry->SetUI();
}

// The side from whose view the curve and the advice are read. White is taken only when the user
// played White in a game that isn't JiPu; in all other cases, someone else's game included, it is
// Black. The curve and each recommendation have to use the same side, or their figures wouldn't
// agree.
StoneColor UIGamingChessbookView::CurveColor() const {
  const bool asWhite =
      Book().gameType != PCChessBookType::JiPu && Book().white_uid == KairoMgrCommand::OwnUid();
  return asWhite ? StoneColor::SC_WHITE : StoneColor::SC_BLACK;
}

void UIGamingChessbookView::OnSummaryRsp(const QByteArray& body) {
  const auto reply = KairoSuccess<kairo::KairoSummaryResp>(body);
  // Without an existing curve the chain ends here, and isEixtCurve stays false, so a curve asked
  // for later counts as the first one.
  if (!reply || reply->qipu_id() != Book().id || reply->existcurve() != 1) return;
  isEixtCurve = true;
  // Held back until the curve is stored. OnFupanWinRateRsp then fetches these recommendations and
  // empties the list.
  advisedHands_.assign(reply->hand().begin(), reply->hand().end());
  // No handler is passed along, because RegEvents has already registered OnFupanWinRateRsp for
  // every curve reply.
  KairoMgrCommand::Inst().Request(kairo::MTID_CS_WINRATE, CurveRequest(Book().id, Book().fuPanType));
}

void UIGamingChessbookView::OnFupanWinRateRsp(const QByteArray& body) {
  const auto reply = KairoReply<kairo::CurveResp>(body);
  // The handler is registered before a room is shown, so the room itself has to be tested before
  // Book() reads through it.
  if (!reply || !curBookRoom || reply->qipu_id() != Book().id || !CanBeReviewed(*curBookRoom)) return;
  KaiRoFuPanData& review = *curBookRoom->fuPanData;
  if (review.HasFuPanData()) return;  // a slow service is asked again, and answers twice
  if (reply->errcode() != 0) return ShowCurveStatusTip(reply->errcode());
  SetFupanRateData(review, {reply->winrate().begin(), reply->winrate().end()},
                   {reply->score_ary().begin(), reply->score_ary().end()}, CurveColor(), MainLine());
  review.recRemainCount = reply->rec_lefttimes();
  review.recUsedCount = reply->rec_usetimes();
  SetFuPan();
  for (const int hand : std::exchange(advisedHands_, {})) AskForRecommendation(hand);
  // The old value decides and true is left behind. After a summary that found a curve it was true
  // already, and no tip appears; for a curve newly made it was false, and the player is told once
  // what can be asked for now.
  if (std::exchange(isEixtCurve, true)) return;

  UIManager::Inst().ShowCommonTipSmall(
      {.content =
           u"澄弈胜率曲线申请成功。现在可申请澄弈推荐招法，每局最多可申请%1次"_s.arg(review.GetTotalCount()),
       .showBtnClose = true,
       .actionCommit = [] {
         const std::vector<QStringList>& rules = KairoData::Inst().kairoExplain;
         if (!rules.empty()) UIRuleDesNormalView::ShowUI(rules.front(), false, u"澄弈复盘/推荐说明"_s);
       }});
}

void UIGamingChessbookView::OnFuPanTuiJianReq(const Args&) {
  // The event carries the record's id, but a second screen may show the same record, so only the
  // active one asks. Rounds 0 and 1 are refused.
  if (!IsActiveNow() || ViewRound() < 2) return;
  constexpr double kWait = 12;
  UIManager::Inst().ShowLoadRing(kWait, FreeRecommendation::TellBusy);
  AskForRecommendation(ViewRound());
}

// The hand stays in openHands_ until a reply names it, which is how a reconnect knows what to ask
// again. A hand asked for twice is kept once.
void UIGamingChessbookView::AskForRecommendation(int hand) {
  openHands_.insert(hand);
  auto request = KairoMgrCommand::OwnRequest<kairo::RecommendReq>();
  request.set_qipu_id(Book().id);
  request.set_hand(hand);
  request.set_ciphertext(KairoMgrCommand::Ticket());
  request.set_clienttype(User::clientType());
  KairoMgrCommand::Inst().Request(kairo::MTID_CS_RECOMMEND, request, kairo::MTID_SC_RECOMMEND, this,
                                  &UIGamingChessbookView::OnRecommendRsp);
}

void UIGamingChessbookView::OnRecommendRsp(const QByteArray& body) {
  const auto reply = KairoReply<kairo::RecommendResp>(body);
  if (!reply || reply->qipu_id() != Book().id) return;
  // A reply with an error code closes the hand too, so a reconnect repeats only the hands that got
  // no reply.
  openHands_.erase(reply->hand());
  UIManager::Inst().HideLoadRing();
  KaiRoFuPanData& review = *curBookRoom->fuPanData;
  // Taken before the error checks, so that the count on the panel is right even when the reply
  // brings no advice.
  if (reply->has_rec_lefttimes()) TakeAllowance(review, reply->rec_lefttimes(), reply->rec_usetimes());
  kairoFupan->SetKairoUseNum();
  if (reply->errcode() == kairo::REC_FETCHING) return UIManager::Inst().ShowCommonTipSmall(u"正在拉取数据"_s);
  if (reply->errcode() != 0) return ShowCurveStatusTip(reply->errcode());

  // The hand is checked before it becomes an index. In a game of 200 rounds hands 1 to 201 pass
  // and are stored at 0 to 200, while 0 and 202 end in the failure tip.
  const HandState advice = ParseData(QString::fromStdString(reply->result()), CurveColor());
  if (!advice.branch || reply->hand() < 1 || reply->hand() > curBookRoom->GetTotalRound() + 1)
    return TellFailure(u"系统繁忙，请稍后重试"_s);
  AddFuPanHand(review, reply->hand() - 1, advice);
  kairoFupan->DrawAFuPanPoint(reply->hand() - 1);
  kairoFupan->ShowTuijian();
  kairoFupan->tuiJianPointPool->SetVisible(!isTry);
}

// --- The explanation ---

void UIGamingChessbookView::SetChartsData() {
  for (GamingChartBase* chart : Charts()) chart->SetHandInfo(curBookRoom->GetTotalRound() + 1);
  // The explanation lives in the room, not in the screen, so a room that was kept draws its charts
  // without asking.
  curBookRoom->kairoData->HasJingJieData() ? SetJingJieChart() : AskForExplanation();
}

void UIGamingChessbookView::AskForExplanation() {
  constexpr double kPatience = 120;
  // The timer may run out after the explanation has come or failed. Explaining() is false by then,
  // and nothing happens.
  const auto giveUp = [this] {
    if (Explaining()) GiveUpExplanation();
  };
  // Parts of an earlier, unfinished answer are dropped, since the new request brings the whole set
  // again.
  tempJingJieData.clear();
  auto request = KairoMgrCommand::OwnRequest<kairo::EssenceDataReq>();
  request.set_qipu(Book().id);
  request.set_type(UserInfoData::Inst().Self->ClientType);
  SetExplaining(true);
  FrameLoop::Inst().After(this, kPatience, giveUp, u"explanation"_s);
  KairoMgrCommand::Inst().Request(kairo::MTID_CS_ESSENCE_DATA, request, kairo::MTID_SC_ESSENCE_DATA, this,
                                  &UIGamingChessbookView::OnJingJieDataRsp);
}

// The list of explained games has asked for the same parts, so they may come twice and mixed.
void UIGamingChessbookView::OnJingJieDataRsp(const QByteArray& body) {
  const auto reply = KairoReply<kairo::EssenceDataResp>(body);
  // Parts that come after the set was completed or given up are ignored, or they would begin a
  // new, incomplete set.
  if (!reply || reply->qipu() != Book().id || !Explaining()) return;
  // This error has a tip of its own and leaves the screen open. The other errors go through
  // GiveUpExplanation, whose tip closes it.
  if (reply->errcode() == static_cast<int>(TaskErrorCode::USER_JIFENLACK)) {
    SetExplaining(false);
    return UIManager::Inst().ShowCommonTipSmall(KairoData::ShowKaiRoErrorCodeTip(reply->errcode()));
  }
  if (reply->errcode() != 0) return GiveUpExplanation();
  if (reply->curr() < 0 || reply->curr() >= reply->total()) return;
  // Keyed by number, so a repeated part replaces itself and the size counts different parts only.
  // With a total of 3 and arrivals 2, 0, 2, 1 the size goes 1, 2, 2, 3, and the text is put
  // together at the last.
  tempJingJieData[reply->curr()] = QByteArray::fromStdString(reply->essencedata());
  if (std::ssize(tempJingJieData) < reply->total()) return;

  QByteArray text;
  // The map yields the parts in rising order, whatever order they came in. They are joined as
  // bytes and parsed only when whole, because a single part need not be valid JSON.
  for (const auto& [number, part] : std::exchange(tempJingJieData, {})) text += part;
  SetExplaining(false);
  SetJingjieData(*curBookRoom->kairoData, ReadJingjieJson(Json::Parse(text)), MainLine());
  SetJingJieChart();
}

void UIGamingChessbookView::GiveUpExplanation() {
  // Cleared before the tip appears, so that parts still arriving are ignored while the player
  // reads it.
  SetExplaining(false);
  UIManager::Inst().ShowCommonTipSmall(
      {.content = u"请求超时，请稍后重试"_s, .actionCommit = TidyUp{Guarded(this, [this] { Close(); })}});
}

void UIGamingChessbookView::SetJingJieChart() {
  kairoRecommend->InitModule(curBookRoom, curBookRoom->kairoData);
  for (GamingChartBase* chart : Charts())
    chart->SetChartInfo(curBookRoom->kairoData, curBookRoom->Game().Winner());
}
