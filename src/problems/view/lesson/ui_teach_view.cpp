/*
 * Leads the player through a lesson, one step at a time. ShowGuideStep() loads a step from the
 * shared LADEngine, copies it to step_ and fills the texts, buttons, stones and marks from it. On
 * a question, OnBoardPressed() locks the input and compares the label at the pressed point with
 * the step's answer; timers then lead on to the next step or show the same one again. The engine's
 * m_CurrentLAD is the place in the lesson, and teachStageFinishDict remembers which steps are
 * done.
 */
#include "problems/view/lesson/ui_teach_view.h"

#include <algorithm>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "game/talk.h"
#include "http/cgi/cgi_maker.h"
#include "net/native/nexa_service.h"
#include "ui/shell/ui_pc_window_manager.h"

namespace {

constexpr double kLessonFade = 0.2;  // of the teacher's moods and the two marks, in the template

LADEngine& Lesson() {
  return LADEngine::GetInstance();
}

QString LessonText(const QString& key) {
  return LanguageManager::Inst().GetText(key);
}

}  // namespace

void PushGuideProgressReqCommand::Execute() {
  NEXAService::Inst().OnNEXAMessage(CGIMaker::GuideLearnMake());
  Log::Info(u"向服务器发送教学完成"_s);
}

void UITeachView::Create() {
  UIBase::Create();
  btnPre->OnClick(this, &UITeachView::OnPreClick);
  btnNext->OnClick(this, &UITeachView::OnNextClick);
  btnRetry->OnClick(this, &UITeachView::OnRetryClick);
  btnNPC->OnClick(this, &UITeachView::OnNPCClick);
  connect(chessBoard, &ChessBoardBase::pointerPressed, this, &UITeachView::OnBoardPressed);
  markRight->Hide();
  markWrong->Hide();
  NPCStateChange(Mood::Normal);
  chessBoard->InitBoard(ModuleUsage::None, this);
  Lesson().InitEngineWithQuickBoot();
  ShowGuideStep(0);
}

void UITeachView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageTeach);
}

bool UITeachView::NeedTipWhenClose(CloseQuestion& question) {
  question.content = GameText("PCPageTab_Close_2");
  return !IsPhone();
}

bool UITeachView::IsActiving() {
  return IsActiveNow() && UIManager::Inst().GetCurrentActivePageId() == PageId();
}

// --- Steps ---

void UITeachView::ShowGuideStep(int index) {
  // The index has to be set before the step is loaded, and step_ is copied after both.
  Lesson().SetCurrentLADIndex(index);
  Lesson().GetCurrentLAD();
  step_ = Lesson();
  // An entry that exists is left alone, so a question once answered stays done when the player
  // comes back to it. A step that asks nothing counts as done at once.
  teachStageFinishDict.try_emplace(index, step_.m_LADType != LADType::LAD_AQ);
  // Indices start at 0: with a highest index of 11 there are 12 steps, and index 2 is shown as
  // step 3 with a progress of 3 / 12 = 0.25.
  const int steps = Lesson().GetMAXLADIndex() + 1;
  textStep->SetText(GameText("Teach_Step_Start", MakeArgs(index + 1, steps)));
  textContent->SetText(LessonText(step_.m_comment));
  SetProgress(static_cast<double>(index + 1) / steps);
  SetBtnsState();
  Log::Info(u"setpieceList.arraylist.Count=%1"_s.arg(step_.m_listSetPiece.size()));
  chessBoard->RefreshBoardPieces(step_.m_listSetPiece);
  chessBoard->SetBoardCanClick(true);
  DrawReferencePoint();
}

void UITeachView::SetBtnsState() {
  const int index = Lesson().m_CurrentLAD;
  btnPre->SetInteractable(index > 0);
  btnRetry->SetInteractable(step_.m_LADType == LADType::LAD_AQ);
  btnNext->SetInteractable(!Lesson().IsStepOverMax() && teachStageFinishDict[index]);
}

// Rebuilds the marks from the step and from the stones now on the board, so it has to run after
// the stones are placed. It also fills textAnswerDict, which OnBoardPressed() reads.
void UITeachView::DrawReferencePoint() {
  using enum ReferencePointType;
  textAnswerDict.clear();
  std::vector<QVariantMap> rows;
  for (const ReferencePoint& mark : step_.m_listReferencePoint) {
    const bool isLabel = mark.type == RPT_ALPHABET || mark.type == RPT_NUMBER;
    // Has() comes first because At() is asked for the same point below.
    if (!chessBoard->Picture().Has(mark.x, mark.y) ||
        !(isLabel || mark.type == RPT_TRIANGLE || mark.type == RPT_X))
      continue;
    const QString label = isLabel ? QString(QChar(mark.character)) : QString();
    if (isLabel) textAnswerDict[ChessBoardBase::GetPosKey(mark.x, mark.y)] = label;
    if (label == u" ") continue;  // it names the answer without giving it away
    rows.push_back({{u"column"_s, mark.x},
                    {u"row"_s, mark.y},
                    {u"text"_s, label},
                    {u"sprite"_s, isLabel              ? QString()
                                  : mark.type == RPT_X ? u"close"_s
                                                       : u"triangle"_s},
                    {u"stone"_s, static_cast<int>(chessBoard->Picture().At(mark.x, mark.y).stone)}});
  }
  marks->Fill(rows);
}

void UITeachView::OnPreClick() {
  ShowGuideStep(Lesson().m_CurrentLAD - 1);
}

void UITeachView::OnNextClick() {
  if (btnNext->Interactable()) ShowGuideStep(Lesson().m_CurrentLAD + 1);
}

void UITeachView::OnRetryClick() {
  ShowGuideStep(Lesson().m_CurrentLAD);
}

void UITeachView::OnNPCClick() {
  InfoTip(GameText("Teach_Intro"));
}

// --- Answers ---

void UITeachView::OnBoardPressed() {
  QPoint point;
  if (step_.m_LADType != LADType::LAD_AQ || !chessBoard->RaycastHit(&point)) return;
  const QString key = ChessBoardBase::GetPosKey(point.x(), point.y());
  Log::Info(u"posStr:"_s + key);
  // Locked until a step is shown again. The timers below read the engine's current step when they
  // fire, so leaving the step before that would make them act on another one.
  chessBoard->SetBoardCanClick(false);
  for (UIButton* button : {btnPre, btnRetry, btnNext}) button->SetInteractable(false);
  chessBoard->DropAPiece(std::make_shared<SetPiece>(point.x(), point.y(), step_.m_sente));
  DrawReferencePoint();  // a label may lie on the new stone
  // The answer "all" takes every point. Otherwise the label must equal the answer: "A" is right on
  // the point labelled A, while a point without a label gives an empty string.
  const bool right = step_.m_answer == u"all" || step_.m_answer == textAnswerDict.value(key);
  right ? OnRightAnswer() : OnWrongAnswer(point);
}

void UITeachView::OnRightAnswer() {
  Log::Info(u"回答正确"_s);
  teachStageFinishDict[Lesson().m_CurrentLAD] = true;
  NPCStateChange(Mood::Pleased);
  // The mark appears after 0.5 s and Flash() hides it 0.2 + 0.6 s later, at 1.3 s, before the
  // lesson moves on at 1.5 s.
  FrameLoop::Inst().After(this, 0.5, [this] { ShowRightAnim(); });
  FrameLoop::Inst().After(this, 1.5, [this] {
    // OnBoardPressed() disabled btnNext and OnNextClick() does nothing while it is disabled, so
    // the buttons have to be set first.
    SetBtnsState();
    Lesson().IsStepOverMax() ? CheckTeachOver() : OnNextClick();
  });
}

void UITeachView::OnWrongAnswer(const QPoint& point) {
  NPCStateChange(Mood::Sad);
  const auto& reasons = step_.m_listExplainPoint;
  const auto reason = std::find_if(reasons.begin(), reasons.end(),
                                   [&](const ExplainPoint& at) { return QPoint(at.x, at.y) == point; });
  // A reason written for this very point is told instead of the wrong mark.
  reason == reasons.end() ? ShowWrongAnim() : InfoTip(LessonText(reason->context));
  FrameLoop::Inst().After(this, 1.5, [this] { OnRetryClick(); });
}

void UITeachView::CheckTeachOver() {
  UIManager::Inst().ShowCommonTipSmall(
      {.title = u"CommonTip_Title_4"_s, .content = GameText("Teach_Finish")});
  PushGuideProgressReqCommand().Execute();
}

// A mood other than Normal sets a timer back to Normal after 0.2 + 1.2 = 1.4 s, just before an
// answer's next step at 1.5 s.
void UITeachView::NPCStateChange(Mood mood) {
  btnNPC->SetSprite(mood == Mood::Normal    ? u"Faces/0"_s
                    : mood == Mood::Pleased ? u"Faces/1"_s
                                            : u"Faces/19"_s);
  if (mood == Mood::Normal) return;
  FrameLoop::Inst().After(
      this, kLessonFade + 1.2, [this] { NPCStateChange(Mood::Normal); }, u"Mood"_s);
}

void UITeachView::Flash(UIPart* mark) {
  mark->Show();
  FrameLoop::Inst().After(mark, kLessonFade + 0.6, [mark] { mark->Hide(); });
}
