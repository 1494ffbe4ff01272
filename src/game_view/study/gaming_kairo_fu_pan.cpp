/*
 * Runs a paid review of a stored record, from the request to the marks shown for each position. A
 * click starts a request that is repeated until a matching reply arrives or the patience runs out,
 * and SetModuleInfo then puts the review data on the chart. From there the slider drives the
 * panel: its value sets curHand, and the text, the button and the board marks are derived from
 * that. A change of the chart's picture redraws the points and the largest drop, since both follow
 * the colour shown. SetBookPlayer and SetBookInfo belong before the review is used: the chart
 * buttons need the player, and asking needs the record's header.
 */
#include "game_view/study/gaming_kairo_fu_pan.h"

#include "analysis/free_recommendation.h"
#include "analysis/kairo_mgr_command.h"
#include "analysis/kairo_task_and_score_net_manager.h"
#include "analysis/review.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "foundation/tools/common_tool.h"
#include "game_view/study/chess_change_map.h"

// Keys of the two timers, by which StopWaiting cancels them.
static const QString kWait = u"wait"_s, kAskAgain = u"ask again"_s;

GamingKairoFuPan::GamingKairoFuPan(QObject* parent) : UIControllerBase(parent) {
  btnFuPan->OnClick(this, &GamingKairoFuPan::OnFuPanClick);
  btnHelp->OnClick(this, [] { KairoTaskAndScoreNetManager::Inst().ShowKairoRuleDes(); });
  btnKairoRecommend->OnClick(this,
                             [this] { Msgs::Inst().Fire(u"FuPan_KaiRoTuiJian%1"_s.arg(fuPanData->id)); });
  // To the position before it: the AI then advises who made the mistake, not his opponent.
  btnLargestDrop->OnClick(this, [this] { chartWinRate->BookPlayer()->ChangeSliderValue(LargestDropMove()); });
  // The slider runs one ahead of the position: a point at position 50 sets it to 51, and
  // OnSliderChanged turns that back into curHand 50.
  fuPanPointPool->OnPress(this, [this](int index) {
    chartWinRate->BookPlayer()->ChangeSliderValue(fuPanPointPool->Value(index, u"position"_s).toInt() + 1);
  });
  // Hidden until there is data. SetTuiJianDes and ShowLargestDrop bring the two buttons back, and
  // both are reached with fuPanData set, so the click handler above can use its id unchecked.
  for (UIPart* part : std::initializer_list<UIPart*>{goFuPanShow, btnKairoRecommend, btnLargestDrop})
    part->Hide();
  connect(chartWinRate, &GamingChartBase::pictureChanged, this, [this] {
    DrawAllFuPanPoint();
    ShowLargestDrop();
  });
}

void GamingKairoFuPan::RegEvent() {
  Msgs::Inst().Reg(eEventType::KAIRO_TASKANDSCORE_RefreshTaskList, this, &GamingKairoFuPan::ShowPoints);
  Msgs::Inst().Reg(eEventType::OnFGWChannelConnected, this, [this](const Args&) {
    if (Requesting()) SendRequest();  // the answer went with the old link
  });
}

void GamingKairoFuPan::SetBookPlayer(ChessBookPlayer* bar) {
  chartWinRate->SetBookPlayer(bar);
  bar->AddSliderAction(this, &GamingKairoFuPan::OnSliderChanged);
}

// The chart must have its data before OnSliderChanged runs, for the texts read the curve's colour
// from it. That call is made by hand because new data need not move the slider. Without review
// data only the button that asks for it is shown.
void GamingKairoFuPan::SetModuleInfo(std::shared_ptr<KaiRoFuPanData> data, int maxHand) {
  fuPanData = std::move(data);
  if (fuPanData->HasFuPanData()) {
    chartWinRate->SetHandInfo(maxHand);
    chartWinRate->SetChartInfo(fuPanData);
    SetKairoUseNum();
    OnSliderChanged(static_cast<int>(chartWinRate->GetSliderValue()));
  }
  ShowFuPan(fuPanData->HasFuPanData());
}

// --- Asking for the review ---

void GamingKairoFuPan::ShowFuPan(bool show) {
  // Exactly one of the two is visible: the review or the button that asks for it. A failed request
  // therefore leads back to the button.
  goFuPanShow->SetVisible(show);
  btnFuPan->SetVisible(!show);
  btnFuPan->SetText(LanguageManager::Inst().GetText(u"KairoTuJian_FuPan"_s, MakeArgs(KairoData::Price())));
  ShowPoints();
}

void GamingKairoFuPan::ShowPoints(const Args&) {
  textScore->SetText(QString::number(KairoData::Inst().kairoScore));
}

// SendRequest dereferences both the data and the header, so a click without either does nothing. A
// click during a request is ignored too, or a second set of timers would be started.
void GamingKairoFuPan::OnFuPanClick() {
  if (fuPanData && bookInfo && !Requesting()) AskForReview();
}

// Two timers run side by side: one gives up after 90, the other repeats the request every 20. With
// no answer and no reconnection, requests go out at 0, 20, 40, 60 and 80 before the wait ends.
void GamingKairoFuPan::AskForReview() {
  constexpr double kPatience = 90;  // a long game on a slow service
  const auto giveUp = [this] {
    StopWaiting();
    FreeRecommendation::TellBusy();
  };
  SetRequesting(true);
  FrameLoop::Inst().After(this, kPatience, giveUp, kWait);
  SendRequest();
}

// An answer may be lost. It is paid for, and asking again is free.
void GamingKairoFuPan::SendRequest() {
  using namespace proto::kairo;
  // The next attempt is set up before this one is sent, so a lost request or reply still leads to
  // another.
  FrameLoop::Inst().After(
      this, 20, [this] { SendRequest(); }, kAskAgain);
  KairoMgrCommand::Inst().Request(MTID_CS_WINRATE, CurveRequest(fuPanData->id, GetFuPanType(*bookInfo)),
                                  MTID_SC_WINRATE, this, &GamingKairoFuPan::OnFupanWinRateRsp);
}

// Both timers have to go. If the repeating one were left after giving up or after an answer, it
// would set itself up again each time and keep sending.
void GamingKairoFuPan::StopWaiting() {
  SetRequesting(false);
  for (const QString& step : {kWait, kAskAgain}) FrameLoop::Inst().Cancel(this, step);
}

// A reply that cannot be read, names no record or names another one is dropped, and the wait goes
// on. The last case can arise when SetModuleInfo has changed the record meanwhile. A matching
// reply ends the wait even if it carries an error code.
void GamingKairoFuPan::OnFupanWinRateRsp(const QByteArray& body) {
  const auto reply = KairoReply<proto::kairo::CurveResp>(body);
  if (!reply || !reply->has_qipu_id() || reply->qipu_id() != fuPanData->id) return;
  StopWaiting();
  KairoTaskAndScoreNetManager::Inst().KaiRoJiFenQueryReq();
  ShowFuPan(reply->errcode() == 0);
}

// --- The chart ---

void GamingKairoFuPan::SetKairoUseNum() {
  if (fuPanData) btnKairoRecommend->SetText(RecommendationCountText(*fuPanData));
}

// Of the side whose curve is shown: at first that of the player who looks back at his game.
void GamingKairoFuPan::ShowLargestDrop() {
  if (!fuPanData) return;
  const Miserab drop = LargestDrop(*fuPanData, chartWinRate->ShowColor()).value_or(Miserab());
  btnLargestDrop->SetVisible(drop.Round > 0);
  // Set before ShowTuijian, because SetSJPoint compares the move on view with this value. Without
  // a drop, the default Miserab stands in and the button stays hidden.
  SetLargestDropMove(drop.Round);
  btnLargestDrop->SetHint(u"%1方胜率 %2%"_s.arg(drop.isW ? u"白"_s : u"黑"_s, PercentText(drop.Rate)));
  ShowTuijian();
}

// The points lie on the curve that is shown.
void GamingKairoFuPan::DrawAllFuPanPoint() {
  // Rebuilds every point, since a change of colour changes all heights. The "position" entry is
  // what the press handler in the constructor reads back.
  if (!fuPanData) return;
  std::vector<QVariantMap> points;
  for (const auto& [position, recommendation] : fuPanData->fuPanHandDict)
    points.push_back(
        {{u"position"_s, position},
         {u"x"_s, chartWinRate->ShareOf(position)},
         {u"y"_s, GetCurColorWinRate(position, chartWinRate->ShowColor(), fuPanData->jingJieDict)}});
  fuPanPointPool->Fill(points);
}

// The new recommendation may be for the position on view, so the marks on the board are renewed
// along with the points.
void GamingKairoFuPan::DrawAFuPanPoint(int) {
  DrawAllFuPanPoint();
  SetSJPoint();
}

// --- The position on view ---

void GamingKairoFuPan::OnSliderChanged(int value) {
  // Slider value 51 means 50 moves on the board, and the move under discussion is then the 51st.
  curHand = value - 1;
  ShowTuijian();
}

void GamingKairoFuPan::ShowTuijian() {
  if (!fuPanData || !fuPanData->HasFuPanData()) return;
  SetTuiJianDes(Recommendation());
  SetSJPoint();
}

// The pointer leads into fuPanHandDict, so use it at once and don't keep it across a change of the
// data. An entry without a line counts as no recommendation, which lets callers read the line's
// first move.
const HandState* GamingKairoFuPan::Recommendation() const {
  if (!fuPanData || !fuPanData->mainBranch) return nullptr;
  const auto found = fuPanData->fuPanHandDict.find(curHand);
  return found != fuPanData->fuPanHandDict.end() && found->second.branch ? &found->second : nullptr;
}

// The move that follows the position on view. The branch counts from 0, so with curHand 50 the
// entry [50] is the 51st move. Null at the end of the game; fuPanData must be set.
SetPiecePtr GamingKairoFuPan::MovePlayed() const {
  const SetPieceBranchPtr& game = fuPanData->mainBranch;
  return game && curHand < game->size() ? (*game)[curHand] : nullptr;
}

// Only the points are compared. A missing recommendation or a missing next move counts as
// disagreement.
bool GamingKairoFuPan::Agrees() const {
  const HandState* advice = Recommendation();
  const SetPiecePtr played = MovePlayed();
  if (!advice || !played) return false;
  const SetPiece& best = *(*advice->branch)[0];
  return played->x == best.x && played->y == best.y;
}

// Either the recommendation's text is shown or the button to ask for one, in which case the chart
// writes its own description. At position 0 the button is visible but cannot be pressed.
void GamingKairoFuPan::SetTuiJianDes(bool hasRecommendation) {
  btnKairoRecommend->SetVisible(!hasRecommendation);
  btnKairoRecommend->SetInteractable(curHand > 0);
  textHandDes->SetVisible(hasRecommendation);
  hasRecommendation ? SetDesText() : chartWinRate->SetDesText();
}

// The move played is worth what the position after it is.
void GamingKairoFuPan::SetDesText() {
  const HandState* advice = Recommendation();
  if (!advice) return;
  const StoneColor color = chartWinRate->ShowColor();
  const SetPiece& best = *(*advice->branch)[0];
  // The advice gives its win rate for the side to move, while the text speaks for the curve's
  // side. If White is to move with 0.40 and Black's curve is shown, the text says 60% for Black.
  const bool same = best.side == color;
  const QString pass = AdviceMarks::IsPass(best) ? u"推荐停一手。"_s : QString();
  // In handicap games the lead is left out, and the win rate stands alone.
  const auto lead = [this](const QString& text) {
    return bookInfo && bookInfo->handicap != 0 ? QString() : text;
  };
  // Both leads end at the same figure, or the better move would seem to lose more.
  const Args recommended = MakeArgs(PercentText(same ? advice->winRate : 1 - advice->winRate) + u'%',
                                    lead(CommonTool::GetTryKaiRoScore(same, advice->score)));
  const FiguresByMove& figures = fuPanData->jingJieDict;
  const Args played = MakeArgs(PercentText(GetCurColorWinRate(curHand + 1, color, figures)) + u'%',
                               lead(u"(%1目)"_s.arg(GetCurColorScore2Str(curHand + 1, color, figures))));
  const LanguageManager& texts = LanguageManager::Inst();
  // When the move played is the recommended one, a single figure is enough. It is given for the
  // player who moved, whatever colour the curve shows.
  if (Agrees()) {
    const StoneColor mover = MovePlayed()->side;
    const QString key = mover == StoneColor::SC_WHITE ? u"Kairo_Rec_White_S_J"_s : u"Kairo_Rec_Black_S_J"_s;
    return textHandDes->SetText(pass + texts.GetText(key) +
                                PercentText(GetCurColorWinRate(curHand + 1, mover, figures)) + u'%' +
                                lead(u"(%1目)"_s.arg(GetCurColorScore2Str(curHand + 1, mover, figures))));
  }
  // Both are of the curve's side, as the chart below; a mistake of the other side raises them.
  textHandDes->SetText(pass + (color == StoneColor::SC_WHITE ? u"白方"_s : u"黑方"_s) +
                       (MovePlayed() ? texts.GetText(u"KairoTuiJian_SJ"_s, played + recommended)
                                     : texts.GetText(u"KairoTuiJian_J"_s, recommended)));
}

// Starts from an empty pool on each call, so it may be repeated without doubling marks.
void GamingKairoFuPan::SetSJPoint() {
  tuiJianPointPool->RecycleAllGo();
  const HandState* advice = Recommendation();
  const SetPiecePtr played = MovePlayed();
  if (!advice) {  // the largest mistake is marked all the same
    // If the largest drop is move 51, this applies at curHand 50, the position from which that
    // move was played.
    if (played && curHand + 1 == LargestDropMove()) PlaceMovePlayed(*played);
    return;
  }
  const SetPiece& best = *(*advice->branch)[0];
  const bool agrees = Agrees();
  tuiJianPointPool->Place(best, agrees ? AdviceMarks::Both : AdviceMarks::Recommended,
                          [this] { OpendBranch(); });
  // On agreement the one mark already stands for both moves. If the recommendation left no mark in
  // the pool, the move played gets none either.
  if (played && !agrees && !tuiJianPointPool->Empty()) PlaceMovePlayed(*played);
}

void GamingKairoFuPan::PlaceMovePlayed(const SetPiece& move) {
  tuiJianPointPool->Place(move, AdviceMarks::Played, [this] { chartWinRate->BookPlayer()->ChangeHand(1); });
}

// The line starts with the move after the position on view: with 50 moves on the board it is
// opened from round 51.
void GamingKairoFuPan::OpendBranch() {
  tuiJianPointPool->RecycleAllGo();
  if (const HandState* advice = Recommendation())
    ChessChangeMap::OpenAiLine(fuPanData->id, advice->branch, curHand + 1, advice->winRate, advice->score);
}
