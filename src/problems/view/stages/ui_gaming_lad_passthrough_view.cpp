/*
 * Plays the current stage of the running term. Its problems, finished list and wrong answers left
 * belong to LadPassthroughData and are read there each time, so a change made by the service shows
 * without copying. A verdict goes through Send to the service and comes back either as kAnswered,
 * which leads to the next problem, the rewards or a tip, or as AnswerRefused, which takes the
 * finished mark back.
 */
#include "problems/view/stages/ui_gaming_lad_passthrough_view.h"

#include <algorithm>
#include <utility>

#include "engine/literals.h"
#include "game/talk.h"
#include "problems/stages/lad_passthrough_service.h"
#include "problems/waiting.h"
#include "ui/tips/tidy_up.h"

namespace {

const QString kNoWrongAnswersLeft = u"今天答错次数已达上限，无法继续闯关，请明天继续"_s;

// Needs a running term, since the pointer is dereferenced as it is.
LadPassthroughData& RunningTerm() {
  return *LadPassthroughData::CurTerm();
}

}  // namespace

int UIGamingLadPassthroughView::Stage() const {
  return RunningTerm().gameStage;
}
const std::vector<UIStageProblemsBase::Question>& UIGamingLadPassthroughView::Questions() const {
  return RunningTerm().CurQuestions();
}
const std::vector<int>& UIGamingLadPassthroughView::FinishedList() const {
  return RunningTerm().Finished;
}
QString UIGamingLadPassthroughView::PageName() const {
  return u"第%1关"_s.arg(Stage());
}

void UIGamingLadPassthroughView::Create() {
  // Init makes this button clickable only while the board is locked, so a click asks whether there
  // are wrong answers left again.
  btnChessBoard->OnClick(this, &UIGamingLadPassthroughView::AskForWrongAnswersLeft);
  UIStageProblemsBase::Create();
}

void UIGamingLadPassthroughView::RegEvents() {
  UIStageProblemsBase::RegEvents();
  Msgs::Inst().Reg(LadPassthroughService::kAnswered, this, &UIGamingLadPassthroughView::OnAnswerRsp);
  connect(&LadPassthroughService::Inst(), &LadPassthroughService::AnswerRefused, this,
          &UIGamingLadPassthroughView::OnAnswerRefused);
  connect(&LadPassthroughService::Inst(), &LadPassthroughService::TermInfoCame, this,
          &UIGamingLadPassthroughView::OnTermInfo);
  // The term's page announces the next one.
  connect(&LadPassthroughService::Inst(), &LadPassthroughService::TermEnded, this, [this] { Close(); });
}

// The first problem not yet done behind the last one that is, or else from the start.
int UIGamingLadPassthroughView::InitButtonSelectedFront() const {
  const std::vector<Question>& questions = Questions();
  const auto done = [this](const Question& question) { return IsDone(question); };
  // The search runs backwards, and base() points just behind the problem found. With 0 and 2 done
  // of five this gives 3; with none done it gives 0. With 0 and 4 done it is the end, so the
  // search from the start gives 1. If all are done the result is 0.
  auto next = std::find_if(questions.rbegin(), questions.rend(), done).base();
  if (next == questions.end()) next = std::ranges::find_if_not(questions, done);
  return next == questions.end() ? 0 : static_cast<int>(next - questions.begin());
}

// --- Playing ---

void UIGamingLadPassthroughView::Init() {
  UIStageProblemsBase::Init();
  BtnLookTry->SetInteractable(true);
  // A finished problem stays playable without wrong answers left, as it costs none. This follows
  // the base class's Init so that the lock has the last word.
  const bool locked = RunningTerm().RetryTimes <= 0 && !IsDone(questionInfo);
  if (locked) chessBoard->SetBoardCanClick(false);
  btnChessBoard->SetInteractable(locked);
}

void UIGamingLadPassthroughView::SetBottomText() {
  Text_DesBottom->Show();
  Text_DesBottom->SetText(u"今天还剩<b>%1</b>次答错机会"_s.arg(RunningTerm().RetryTimes));
}

// A page that was open overnight doesn't know of the new day.
void UIGamingLadPassthroughView::AskForWrongAnswersLeft() {
  // Marks the coming TermInfoCame as the answer to this click; others only refresh the text.
  asksForWrongAnswersLeft_ = true;
  AwaitProblemServer();
  LadPassthroughService::Inst().GetInfo();
}

void UIGamingLadPassthroughView::OnTermInfo() {
  SetBottomText();
  // Reading the flag also clears it, so one click is answered once.
  if (!std::exchange(asksForWrongAnswersLeft_, false)) return;
  EndWaiting();
  if (RunningTerm().RetryTimes <= 0) return InfoTip(kNoWrongAnswersLeft);
  // With wrong answers left again, Init unlocks the board.
  Init();
}

bool UIGamingLadPassthroughView::ShowConfirmDrop() {
  // True only while an answer counts: not in a try, on a finished problem or with no wrong answers
  // left.
  return RunningTerm().RetryTimes > 0 && !IsDone(questionInfo) && !isTry;
}

void UIGamingLadPassthroughView::DoDropPiece(int x, int y, StoneColor color) {
  // AnswerRight, AnswerWrong and Init give the button back.
  if (!IsDone(questionInfo)) BtnLookTry->SetInteractable(false);  // until the verdict
  UIStageProblemsBase::DoDropPiece(x, y, color);
}

void UIGamingLadPassthroughView::OnStartTry() {
  // Otherwise a click during a try could ask the server for the term; the next Init decides on the
  // button anew.
  btnChessBoard->SetInteractable(false);
  UIStageProblemsBase::OnStartTry();
}

// --- Answers ---

void UIGamingLadPassthroughView::Send(int stage, bool right) {
  BtnPreStep->Show();
  // Renewed before the request, because OnAnswerRsp asks it whether tips and pages may still open.
  awaited_ = AwaitedPage();
  LadPassthroughService::Inst().AnswerRequest(RunningTerm().gameTerm, stage, questionInfo.index(), right);
  SetBottomText();
}

void UIGamingLadPassthroughView::AnswerRight() {
  BtnLookReAnswer->Show();
  BtnLookAnswer->SetInteractable(true);
  BtnLookTry->SetInteractable(true);
  // A problem solved again is judged on the screen but not sent.
  if (IsDone(questionInfo)) return UIStageProblemsBase::AnswerRight();
  // Marked before the server has agreed; OnAnswerRefused removes it if it doesn't.
  RunningTerm().Finished.push_back(questionInfo.index());
  Text_Verdict->Show();  // at once: what follows from it is the server's to say
  Text_Verdict->SetText(GameText("LAD_Result_Right"));
  Send(RunningTerm().gameStage, true);
}

void UIGamingLadPassthroughView::AnswerWrong() {
  BtnLookReAnswer->Show();
  BtnLookTry->SetInteractable(true);
  if (RunningTerm().RetryTimes <= 0 || IsDone(questionInfo)) return UIStageProblemsBase::AnswerWrong();
  SetWrong();
  Send(RunningTerm().CurStage, false);
}

// The arguments are the reply, the stage, the index and whether the answer was right.
void UIGamingLadPassthroughView::OnAnswerRsp(const Args& args) {
  const auto reply = Arg<std::shared_ptr<const proto::game_ld_passthough::AnswerResponse>>(args, 0);
  const bool isRight = Arg<bool>(args, 3);
  SetBottomText();
  // Title and buttons are refreshed even if nothing may open any more.
  if (isRight) SetTitle(), ShowButtons();
  if (!awaited_.MayOpen()) return;
  // Asked before isRight, so that the answer that completes a stage leads to OnStagePassed and not
  // to the offer of a next problem.
  if (reply && reply->passed()) return OnStagePassed(args);
  isRight ? OnSolved(Arg<int>(args, 1), Arg<int>(args, 2)) : OnMissed();
}

void UIGamingLadPassthroughView::OnStagePassed(const Args& args) {
  // After the last stage there is no reward page: with 10 stages, passing 9 shows the rewards and
  // passing 10 closes the page.
  if (RunningTerm().TotalStage == Arg<int>(args, 1)) {
    Toast(u"恭喜你，已全部通关！"_s);
    Close();
  } else {
    UIManager::Inst().ShowUI(UIType::UILadPassthroughRewards, args);
  }
}

void UIGamingLadPassthroughView::OnSolved(int stage, int index) {
  if (stage != Stage() || index != questionInfo.index()) return;  // the player has gone on by himself
  UIManager::Inst().ShowCommonTipSmall(
      {.type = TipData::TipType::CommitClose,
       .content = u"恭喜你，答对了!"_s,
       .contentCommit = u"下一题"_s,
       .actionCommit = Guarded(this, [this] { Select(InitButtonSelectedFront()); })});
}

void UIGamingLadPassthroughView::OnMissed() {
  const int left = RunningTerm().RetryTimes;
  // With none left the tip carries the closing of the page; otherwise the player stays and sees
  // the number.
  if (left <= 0) return InfoTip(kNoWrongAnswersLeft, TidyUp{Guarded(this, [this] { Close(); })});
  UIManager::Inst().ShowFloatOnTip(u"很遗憾，答错了。今天还剩%1次答错机会"_s.arg(left),
                                   FloatOnTips::BackStyle::Gray);
}

void UIGamingLadPassthroughView::OnAnswerRefused(int stage, int index) {
  // An index means something only within its stage, so a refusal for another stage must not touch
  // this list.
  if (stage != Stage()) return;
  // Does nothing for a refused wrong answer, whose index was not added. It comes before
  // ShowButtons so that the buttons are drawn from the corrected list.
  std::erase(RunningTerm().Finished, index);
  ShowButtons();
  // Only the problem still on the screen starts again; one the player has left just loses its
  // mark.
  if (index == questionInfo.index()) OnReAnswer();
  InfoTip(RunningTerm().RetryTimes <= 0 ? kNoWrongAnswersLeft : u"答案没有提交成功，请再做一次"_s);
}
