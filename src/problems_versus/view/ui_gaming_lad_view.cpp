/*
 * Drives the battle screen: it opens one problem after another, draws ranks, countdown and cards,
 * and hands over to the result panel. Events arrive through the Handlers table, and the state of
 * the race lives in GrinderQuestionData, from which Init redraws the screen. A reported answer
 * comes back as OnAnswerStatus, and after a pause Init opens the next problem. openIndex_ names
 * the problem that takes stones, or is -1, and outcome_ holds a verdict not yet sent. Delayed
 * steps are named timers, so that later events can call them off.
 */
#include "problems_versus/view/ui_gaming_lad_view.h"

#include <cmath>

#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "game/talk.h"
#include "net/gateway/fgw_net_events.h"
#include "platform/profile.h"
#include "problems_versus/battle/grinder_question_game_svr_service.h"
#include "problems_versus/battle/grinder_qustion_game_svr_command.h"
#include "problems_versus/skills/skill_manager_data.h"
#include "problems_versus/view/battle_ranks.h"
#include "ui/kit/sounds/share_sounds.h"
#include "ui/tips/tidy_up.h"

namespace {

// Each delayed step has its own key because events cancel them selectively: Init drops the answer
// pause and the reload but leaves a hand-over alone.
const QString kAnswerPause = u"answer pause"_s, kReload = u"reload"_s, kHandOver = u"hand over"_s;
const QString kReenter = u"re-enter"_s, kConnectFailed = u"connect failed"_s;

GrinderQuestionData& Race() {
  return GrinderQuestionData::Inst();
}

}  // namespace

// --- life ---

void UIGamingLADView::Create() {
  gamingEnd->SetShown(false);
  int id = 0;
  for (UIButton* button : SkillButtons()) {
    // Card ids start at 1 and follow the order of SkillButtons(), which must therefore match the
    // enum. The click handler copies id, so each button keeps its own number.
    const QString name = QString::fromStdString(proto::game_skill::EnSkillType_Name(++id));
    button->SetText(LanguageManager::Inst().GetText(u"Skill_"_s + name));
    button->SetHint(LanguageManager::Inst().GetText(u"Skill_Des_"_s + name));
    button->OnClick(this, [this, id] { UseSkill(id); });
  }
  UIProblemBoardBase::Create();
}

// Built once and shared by all instances, so the entries take the view as an argument instead of
// capturing one. The positions and types read from args must agree with what the sender of the
// event puts there.
const std::vector<std::pair<eEventType, UIGamingLADView::Handler>>& UIGamingLADView::Handlers() {
  using enum eEventType;
  using View = UIGamingLADView;
  static const std::vector<std::pair<eEventType, Handler>> kHandlers = {
      {GRINDER_QUESTION_GAMING_INIT_MARTIX_BOARD, [](View& view, const Args&) { view.Init(); }},
      {GRINDER_QUESTION_GAMING_UPDATE_PLAYER_RANK_LIST, [](View& view, const Args&) { view.DrawRanks(); }},
      {GRINDER_QUESTION_GAMING_INIT_COUNTDOWNBAR,
       [](View& view, const Args& args) { view.SetCountdown(Arg<double>(args, 0)); }},
      {GRINDER_QUESTION_GAMING_UPDATE_SET_LEFT_TIMER,
       [](View& view, const Args& args) { view.SetCountdown(Arg<int>(args, 0)); }},
      {GRINDER_QUESTION_GAMING_INIT_SKILLBTNSTATE, [](View& view, const Args&) { view.RefreshSkills(); }},
      {GRINDER_QUESTION_GAMING_UPDATE_ANSWER_STATUS,
       [](View& view, const Args& args) {
         view.OnAnswerStatus(Arg<int>(args, 0), Arg<int>(args, 1), Arg<QString>(args, 2));
       }},
      {GRINDER_QUESTION_GAMING_SHOW_GAME_RESULT_INFO,
       [](View& view, const Args& args) { view.OnGameResult(Arg<QString>(args, 2)); }},
      {LDVS_SERVICE_DOWN_NOTIFY,
       [](View& view, const Args& args) {
         if (const auto notify = Arg<std::shared_ptr<const ldvs::ServiceDownNotify>>(args, 0))
           view.OnServiceDown(notify->max_recover_time_s());
       }},
      {LDVS_ENTER_ROOM_REQUEST, [](View& view, const Args&) { view.OnRoomPreparing(); }},
      {LDVS_GAME_START_NOTIFY, [](View& view, const Args&) { view.OnRestart(); }},
      {PXUI_SHAREBOARD_DELAY_REFRESH,
       [](View& view, const Args& args) { view.OnDelayRefresh(Arg<int>(args, 1)); }},
      {AUTO_PUTSTONE_RIGHT, [](View& view, const Args&) { view.AutoPutStone(); }},
      {OnQueryGameSvrMgrLock, [](View& view, const Args& args) { view.OnLockQueried(Arg<int>(args, 0)); }},
  };
  return kHandlers;
}

void UIGamingLADView::RegEvents() {
  UIProblemBoardBase::RegEvents();
  for (const auto& entry : Handlers())
    Msgs::Inst().Reg(entry.first, this,
                     [this, handler = entry.second](const Args& args) { handler(*this, args); });
}

void UIGamingLADView::OnShow(const Args& args, bool isResume) {
  UIProblemBoardBase::OnShow(args, isResume);
  FrameLoop::Inst().Cancel(this, kReenter);  // every entry that succeeds shows the screen
  // Both values are set before ShowBattle, because Init uses them for the ranks and the time bar.
  questionCount = Race().EnterRoomResponse.question_count();
  eachQuestionTime = Race().EnterRoomResponse.game_rule().each_time_s();
  ShowBattle();
}

void UIGamingLADView::OnHide() {
  UIProblemBoardBase::OnHide();
  // A report left over from this battle would make Init keep the first problem of the next one
  // locked.
  Race().openReport.reset();
  if (Session::Inst().IsSignedIn()) Race().leftRoom = Race().RoomID;  // who signs out may come back
  GrinderQustionGameSvrCommand::Inst().ExitRoomRequest(Race().RoomID, 0);
}

bool UIGamingLADView::NeedTipWhenClose(CloseQuestion& question) {
  question.content = u"强行退出将影响排名，确定退出当前对战吗？"_s;
  return !Race().GamingIsEnd;
}

bool UIGamingLADView::IsShareBtnShow() {
  return AppRoot::IsMobilePlat();
}

// --- the race ---

void UIGamingLADView::ShowBattle() {
  // A hand-over still waiting from the last battle would cover the new one with the old result.
  FrameLoop::Inst().Cancel(this, kHandOver);
  gamingEnd->SetShown(false);
  chessBoard->SetShown(true);
  LADGO->Show();
  Init();
}

void UIGamingLADView::Init() {
  // Either step would run Init once more, and the answer pause would first move on to the next
  // question, past the one opened here.
  for (const QString& step : {kAnswerPause, kReload}) FrameLoop::Inst().Cancel(this, step);
  canUseSkill = true;
  IsInGame = !Race().GamingIsEnd;
  // Opens the problem only in a running battle with no report under way. With CurIndex 4 and
  // openReport set the result is -1, so a reload does not let the same problem be answered twice.
  openIndex_ = IsInGame && !Race().openReport ? Race().CurIndex : -1;
  outcome_.reset();
  LoadSGFInfo(QString::fromStdString(Race().CurQuestion.question().chessbook()));
  SetUpBoard();
  chessBoard->HideAllTipUI();
  chessBoard->HideLastRoundMark();
  DrawRanks();
  const QString comment = curLADRoom->GetCurrentComment();
  textTitle->SetText(IsInGame ? Race().GetCurTitleText() + (comment.isEmpty() ? u"黑先"_s : comment)
                              : GameText("LAD_Result_Wait"));
  textTimer->SetVisible(IsInGame);
  SetCountdown(IsInGame ? Race().GetQuestionTime() : 0);
  // Has to precede RefreshSkills, where a Wrong left from the last problem would count in favour
  // of the first card.
  Race().SetCurIndexAnswerResult(GrinderQuestionData::AnswerStatus::UnDo);
  RefreshSkills();
  if (openIndex_ < 0) return chessBoard->SetBoardCanClick(false);
  // Not at once: an entry loads its problem twice.
  if (!ProblemJudge::CanBeSolved(*curLADRoom)) Later(0, [this] { OfferToSkip(); });
}

void UIGamingLADView::DrawRanks() {
  FillBattleRanks(*playerRankPool, Race().PlayerStatusList, questionCount, false);
}

// Keeps the time left together with the moment it was set. Update subtracts what has passed since
// and stores both anew: 10 seconds set a quarter of a second ago become 9.75. The countdown thus
// follows the clock and not the number of frames, and it stops at zero.
void UIGamingLADView::SetCountdown(double seconds) {
  remainTime = std::max(seconds, 0.0);
  countedAt_ = FrameLoop::Inst().Time();
  DrawCountdown();
}

// The bar moves with the number, so that a player who thinks costs one picture a second.
void UIGamingLADView::DrawCountdown() {
  // Rounded to the nearest second: 10.6 shows 11, while 10.4 shows 10 and already counts as a
  // hurry.
  const double shown = std::round(remainTime);
  // Without a time per question the bar stays empty instead of dividing by zero.
  sliderTime->SetValue(eachQuestionTime > 0 ? shown / eachQuestionTime : 0);
  textTimer->SetText(u"%1秒"_s.arg(shown));
  SetHurry(IsInGame && shown <= 10);
}

void UIGamingLADView::Update() {
  UIProblemBoardBase::Update();
  const FrameLoop& loop = FrameLoop::Inst();
  // Stands before the test of IsInGame, so the heartbeat goes on while a player who has finished
  // waits for the others. At 60 frames a second it is sent every five seconds.
  if (loop.FrameCount() % 300 == 0) GrinderQustionGameSvrCommand::Inst().HeartBeatRequest();
  if (!IsInGame) return;
  SetCountdown(remainTime - (loop.Time() - countedAt_));
  // Tied to frames, so it comes once a second only at 60 of them. The sound gets the whole
  // seconds, cut and not rounded: 9.7 gives 9.
  if (loop.FrameCount() % 60 == 0 && remainTime >= 1 && remainTime <= 10)
    ShareSounds::Inst().PlayGamingSound(ShareSounds::SoundEffectType::DuMiao, UseSettingMode(),
                                        static_cast<int>(remainTime));
}

void UIGamingLADView::OnAnswerStatus(int verdict, int seconds, const QString& text) {
  const bool rests = seconds > 1 && verdict == GrinderQuestionGameSvrService::NotRight;
  RefreshSkills();
  UIManager::Inst().ShowFloatOnTip(text, rests ? FloatOnTips::BackStyle::Gray : FloatOnTips::BackStyle::Green,
                                   FloatOnTips::Centre, seconds, true, rests);
  CloseProblem();
  // The race is over for this player, so no next question is planned. The screen keeps its waiting
  // title until OnGameResult arrives.
  if (Race().GamingIsEnd) {
    IsInGame = false;
    SetCountdown(0);
    textTimer->Hide();
    return textTitle->SetText(GameText("LAD_Result_Wait"));
  }
  if (Race().openCard == ldvs::LDVS_FENG_HUANG_NIE_PAN) return;  // its answer brings the problem back
  const auto next = [this] {
    Race().InitNextIgnoreHideTimeCurQuestion();
    Init();
  };
  FrameLoop::Inst().After(this, seconds, next, kAnswerPause);
}

// Stones are barred at once and not after the delay, because Init will load the problem afresh and
// they would be lost.
void UIGamingLADView::OnDelayRefresh(int seconds) {
  CloseProblem();
  const auto reload = [this] {
    UIManager::Inst().HideAllFloatOnTip();
    Init();
  };
  FrameLoop::Inst().After(this, seconds, reload, kReload);
}

void UIGamingLADView::OnGameResult(const QString& text) {
  constexpr double kShown = 3;
  UIManager::Inst().ShowFloatOnTip(text, FloatOnTips::BackStyle::Green, FloatOnTips::Centre, kShown, true);
  IsInGame = false;
  CloseProblem();
  // Either step would run Init and redraw the board while the final message is still standing.
  for (const QString& step : {kAnswerPause, kReload}) FrameLoop::Inst().Cancel(this, step);
  // The panel's OnShow starts the rematch countdown, so the three seconds of the message are not
  // taken from it.
  const auto handOver = [this] {
    chessBoard->HideAllTipUI();
    chessBoard->SetShown(false);
    LADGO->Hide();
    gamingEnd->SetShown(true);
    gamingEnd->OnShow(*this);
  };
  FrameLoop::Inst().After(this, kShown, handOver, kHandOver);
}

void UIGamingLADView::OnRestart() {
  // Tells the dialog opened by OnRoomPreparing that the battle did go on. OnServiceDown clears it
  // for the next outage.
  GameReStart = true;
  ShowBattle();
}

// --- cards ---

void UIGamingLADView::RefreshSkills() {
  using enum GrinderQuestionData::AnswerStatus;
  const SkillManagerData& cards = SkillManagerData::Inst();
  const auto status = Race().CurAnswerStatus;
  // The cards can be refreshed before a first problem is loaded, when there is no room yet.
  const bool moved = curLADRoom && !curLADRoom->m_editBranch->empty();
  const bool isOpen = openIndex_ >= 0 && !outcome_;
  // One condition for each card, in the order of the ids. A failure waiting to be sent makes
  // isOpen false and outcome_ equal to false, so with a stone played the first card is offered and
  // the others are not. An empty outcome_ does not equal false.
  const bool makesSense[] = {status == Wrong || (moved && (isOpen || outcome_ == false)), isOpen, isOpen,
                             isOpen};
  int id = 0;
  for (UIButton* button : SkillButtons()) {
    ++id;
    button->SetInteractable(cards.GetIsCanUse(id) && makesSense[id - 1] && !Race().openCard);
    button->SetNote(cards.GetLeftNum(id) > 0 ? QString::number(cards.GetLeftNum(id)) : QString());
  }
}

void UIGamingLADView::UseSkill(int id) {
  using Command = GrinderQustionGameSvrCommand;
  // Follows the ids, so card 3 takes the entry at index 2. A new card needs its place here, in
  // makesSense and among SkillButtons().
  constexpr void (Command::*kRequests[])() = {&Command::FengHuangNiePanRequest, &Command::QiShenFuTiRequest,
                                              &Command::YiHuaJieMuRequest, &Command::DouZhuanXingYiRequest};
  if (!canUseSkill) return Log::Info(u"canUseSkillFalse"_s);
  // Keeps a double click from sending two requests. The timer below releases it after a second, or
  // Init does so sooner, whatever the server answers.
  canUseSkill = false;
  if (outcome_) Report(*outcome_);  // a mistake must be known before it can be undone
  (Command::Inst().*kRequests[id - 1])();
  if (id == proto::game_skill::EST_FengHuangNiePan || id == proto::game_skill::EST_YiHuaJieMu) {
    CloseProblem();  // until the card's problem is there
    // The next question planned by OnAnswerStatus would otherwise come up in place of the card's
    // problem.
    FrameLoop::Inst().Cancel(this, kAnswerPause);
  }
  RefreshSkills();
  FrameLoop::Inst().After(
      this, 1, [this] { canUseSkill = true; }, u"skill guard"_s);
}

// --- outages ---

void UIGamingLADView::OnServiceDown(qint64 deadline) {
  constexpr double kInterval = 3;
  // The deadline is a point in time in seconds, not a span. With 10 seconds left, 10 / 3 rounds to
  // three attempts; with 1 second left it rounds to none and is raised to one.
  const double left = static_cast<double>(deadline - Clock::Inst().NowSeconds());
  GameReStart = false;
  FrameLoop::Inst().Cancel(this, kReenter);
  // Tested after the cancelling, so a notice whose deadline has passed still ends the attempts of
  // an earlier one.
  if (left <= 0) return;
  FrameLoop::Inst().Every(
      this, kInterval,
      [] { GrinderQustionGameSvrCommand::Inst().EnterRoomRequest(Race().RoomID, Race().SvrID); }, kReenter,
      std::max(1, static_cast<int>(std::nearbyint(left / kInterval))));
}

void UIGamingLADView::OnRoomPreparing() {
  FrameLoop::Inst().Cancel(this, kReenter);
  // GameReStart is read when the dialog is confirmed and not when it is made, since the battle may
  // have started again meanwhile.
  const auto giveUp = [this] {
    if (!GameReStart) InfoTip(u"其他玩家重连失败，房间已关闭"_s);
  };
  UIManager::Inst().ShowCommonTipSmall({.content = u"正在等待其他玩家准备"_s,
                                        .actionCommit = Guarded(this, giveUp),
                                        .closeEvent = EventName(eEventType::LDVS_GAME_START_NOTIFY)});
}

// Waits a second before it locks the board and shows the failure. If the connection returns within
// that time, OnFGWReconnectSuccess cancels the step and the player sees no dialog.
void UIGamingLADView::OnFGWReconnectDisconect(const Args&) {
  const auto fail = [this] {
    chessBoard->SetBoardCanClick(false);
    UIManager::Inst().ShowCommonTipSmall({.content = u"重连失败，请检查网络连接"_s,
                                          .closeEvent = EventName(eEventType::OnFGWChannelConnected)});
  };
  FrameLoop::Inst().After(this, 1, fail, kConnectFailed);
}

void UIGamingLADView::OnFGWReconnectSuccess(const Args&) {
  FrameLoop::Inst().Cancel(this, kConnectFailed);
}

void UIGamingLADView::OnLockQueried(int code) {
  Log::Info(u"GamingView lockState:  %1"_s.arg(code));
  // These two codes leave the battle as it is; the others are taken as its end.
  if (code == 0 || code == FgwNetEvents::OverTime) return;
  // Who went on from the result to his wrong answers is not to be torn away from them.
  if (gamingEnd->IsShown() && !IsActiveNow()) return;
  Race().GamingIsEnd = true;  // so that leaving asks no question
  InfoTip(u"重连成功，对局结束！"_s, TidyUp{Guarded(this, [this] {
            Close();
            UIManager::Inst().ShowUI(UIType::UIMainPage);
          })});
}
