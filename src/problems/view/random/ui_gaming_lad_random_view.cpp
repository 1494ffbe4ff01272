/*
 * Plays one random problem at a time on top of the shared exercise screen. The service holds the
 * current question and the game state; the view copies the question when it is set, but reads the
 * tries left and the answer from the service each time. Whether the problem is being played or
 * reviewed is therefore worked out on demand and not stored. Verdicts in play go to the service,
 * and its kAnswered message decides what happens next. The moves are saved on the device as they
 * change, so that opening the screen again on the same problem can take them up.
 */
#include "problems/view/random/ui_gaming_lad_random_view.h"

#include "engine/literals.h"
#include "foundation/msgs.h"
#include "problems/problem_texts.h"
#include "problems/random/lad_do_one_random_service.h"
#include "problems/random/random_record.h"
#include "ui/ui_manager.h"

namespace ld_random = proto::game_ld_random;

// A reference into the service: when AnswerWrong lowers the tries, the shared state changes, not a
// copy.
static ld_random::GameState& RandomState() {
  return LadDoOneRandomService::Inst().CurState;
}

QString UIGamingLadRandomView::PageName() const {
  return u"做一题"_s;
}

// Also when the server has gone on to a problem that never got here: this one counts no more.
bool UIGamingLadRandomView::IsReviewMode() const {
  return eid != LadDoOneRandomService::Inst().CurQuestion.eid() || RandomState().retry() <= 0 ||
         RandomState().answer() == ld_random::ANSWER_RIGHT;
}

void UIGamingLadRandomView::Create() {
  btnRecord->OnClick(this, [] { UIManager::Inst().ShowUI(UIType::UILadRandomRecord); });
  UILadDoExerciseBase::Create();
}

void UIGamingLadRandomView::RegEvents() {
  UILadDoExerciseBase::RegEvents();
  Msgs& msgs = Msgs::Inst();
  // Init(args) is the base class's overload, which the using-declaration in the header keeps
  // visible beside the override without arguments.
  msgs.Reg(LadDoOneRandomService::kRefreshed, this, [this](const Args& args) { Init(args); });
  msgs.Reg(LadDoOneRandomService::kAnswered, this, &UIGamingLadRandomView::OnAnswerRsp);
  msgs.Reg(LadDoOneRandomService::kRecords, this, [this](const Args&) { SetTodayRecord(); });
}

// --- Starting ---

void UIGamingLadRandomView::OnShow(const Args& args, bool isResume) {
  // Set only while the base class opens the screen, so that SetQuestionData and Init can tell
  // opening from a question that arrives later.
  isOnShow = true;
  UILadDoExerciseBase::OnShow(args, isResume);
  isOnShow = false;
}

void UIGamingLadRandomView::SetQuestionData(const Args& args) {
  UILadDoExerciseBase::SetQuestionData(args);
  // A copy, so that eid stays that of the problem on the screen when the service moves on;
  // IsReviewMode compares the two.
  questionInfo = LadDoOneRandomService::Inst().CurQuestion;
  chessbookInfo = QString::fromStdString(questionInfo.chessbook());
  eid = questionInfo.eid();
  if (isOnShow) LoadLocalQuestionInfo();
}

void UIGamingLadRandomView::Init() {
  if (isOnShow && IsReviewMode()) {  // it was concluded before the screen opened
    SwitchMode();
    // SwitchMode has just shown Bottom, since this is review mode, so hiding it has to come
    // second.
    Bottom->Hide();
    return RefreshNext();
  }
  UILadDoExerciseBase::Init();
  if (!IsReviewMode() && !historyPieceList.empty()) RePlayToHand(0);
  SwitchMode();
}

void UIGamingLadRandomView::RefreshNext() {
  LadDoOneRandomService::Inst().RefreshQuestion();
}

// --- The moves kept on the device ---

void UIGamingLadRandomView::LoadLocalQuestionInfo() {
  // A record of another problem is ignored, as is a missing one; historyPieceList then stays as it
  // was.
  if (const auto record = RandomRecord::Load(); record && record->eid == eid)
    historyPieceList = record->historyPieceList;
}

void UIGamingLadRandomView::SaveCurQuestionHistory() const {
  RandomRecord{eid, historyPieceList}.Save();
}

void UIGamingLadRandomView::RecordHistory(const RecordSetPiece& move) {
  UILadDoExerciseBase::RecordHistory(move);
  SaveCurQuestionHistory();
}

void UIGamingLadRandomView::OnReAnswer() {
  // The base class goes first, so that the list is saved as the restart leaves it.
  UILadDoExerciseBase::OnReAnswer();
  SaveCurQuestionHistory();
}

// --- Verdicts ---

void UIGamingLadRandomView::AnswerRight() {
  UILadDoExerciseBase::AnswerRight();
  // In review the base class's verdict is all there is: nothing is reported, here or in
  // AnswerWrong.
  if (!IsReviewMode()) {
    LadDoOneRandomService::Inst().SetAnswerResult(true);
    Text_Verdict->Hide();  // that it is solved stands there anyway, with its number
  }
  SetBottomText();
  SetTitle();
  SwitchMode();
}

void UIGamingLadRandomView::AnswerWrong() {
  UILadDoExerciseBase::AnswerWrong();
  if (!IsReviewMode()) {
    LadDoOneRandomService::Inst().SetAnswerResult(false);
    // Lowered here and not in OnAnswerRsp, so the text below shows it already. Going from 1 to 0
    // also turns IsReviewMode true.
    RandomState().set_retry(RandomState().retry() - 1);
  }
  SetBottomText();
  SetTitle();
}

void UIGamingLadRandomView::OnAnswerRsp(const Args&) {
  SetBottomText();
  SetTitle();
  // A right answer or the end of the tries only changes the buttons; a wrong one with tries left
  // starts the problem again.
  if (!isWrong || IsReviewMode()) return SwitchMode();
  // The refutation stays for longer than the verdict, which draws the eye away from it.
  Later(2, [this] { OnReAnswer(); });
}

// --- What is shown ---

void UIGamingLadRandomView::SwitchMode() {
  // Both are derived from the state afresh, so this may be called any number of times.
  Bottom->SetVisible(IsReviewMode());
  TopBtns->SetVisible(IsReviewMode() || isBroken);
}

void UIGamingLadRandomView::InitOtherUI() {
  UILadDoExerciseBase::InitOtherUI();
  SetTodayRecord();
}

void UIGamingLadRandomView::SetTopButtons() {
  TopBtns->Show();
  BtnPreQuestion->Hide();
}

void UIGamingLadRandomView::SetBottomText() {
  Text_DesBottom->Show();
  // In review with an answer that is neither right nor wrong, the former text stays.
  if (!IsReviewMode())
    Text_DesBottom->SetText(u"本题剩余<b>%1</b>次答题机会"_s.arg(RandomState().retry()));
  else if (RandomState().answer() == ld_random::ANSWER_WRONG)
    Text_DesBottom->SetText(u"本题未通过(题目编号: %1)"_s.arg(eid));
  else if (RandomState().answer() == ld_random::ANSWER_RIGHT)
    Text_DesBottom->SetText(u"本题已通过(题目编号: %1)"_s.arg(eid));
}

// The difficulty is told only afterwards.
void UIGamingLadRandomView::SetTitle() {
  UILadDoExerciseBase::SetTitle();
  const std::string level = IsReviewMode() ? questionInfo.level_desc() : std::string();
  Text_QuestionInfo->Show();
  Text_QuestionInfo->SetText(ProblemTexts::Info(level, questionInfo.knowledge_desc()).trimmed());
}

void UIGamingLadRandomView::SetTodayRecord() {
  const ld_random::GameState& today = RandomState();
  // With a total of 0 only textNoRecord is seen; from 1 on it gives way to the four figures.
  textNoRecord->SetVisible(today.total() < 1);
  const auto show = [&](UIText* figure, const QString& name, const QString& value) {
    figure->SetVisible(today.total() >= 1);
    figure->SetText(u"%1\n<color=#CD5B1A>%2</color>"_s.arg(name, value));
  };
  show(textTodayFinish, u"今日完成"_s, QString::number(today.total()));
  show(textTodayRight, u"答对数"_s, QString::number(today.correct()));
  show(textTodayRightRate, u"正确率"_s, QString::number(today.correct_rate()) + u'%');
  show(textTodayAverageHard, u"平均难度"_s, QString::fromStdString(today.avg_level()));
}
