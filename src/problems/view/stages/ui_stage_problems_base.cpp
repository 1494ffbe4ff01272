/*
 * Keeps one problem of a stage selected and copies it into the inherited fields that describe the
 * current problem. The derived screens supply the list of problems and the finished ones;
 * everything here is worked out from those two. Opening the screen only takes the problem, while a
 * press on a button or the step to the next one also calls Init afterwards.
 */
#include "problems/view/stages/ui_stage_problems_base.h"

#include <algorithm>

#include "engine/literals.h"
#include "foundation/settings/xml_setting.h"
#include "problems/problem_texts.h"

void UIStageProblemsBase::Create() {
  btnList->OnPress(this, [this](int place, const QString&) {
    if (btnList->Value(place, u"usable"_s).toBool()) Select(place);
  });
  UILadDoExerciseBase::Create();
}

// The finished list holds the problems' own index values, not their places among the buttons.
bool UIStageProblemsBase::IsDone(const Question& question) const {
  return std::ranges::count(FinishedList(), question.index()) > 0;
}

void UIStageProblemsBase::SetQuestionData(const Args&) {
  Take(InitButtonSelectedFront());
}

void UIStageProblemsBase::Take(int place) {
  historyPieceList.clear();
  // A place outside the list falls back to the first problem: with five problems, both -1 and 5
  // give 0. An empty list leaves a default Question.
  place_ = place >= 0 && place < std::ssize(Questions()) ? place : 0;
  questionInfo = Questions().empty() ? Question() : Questions()[place_];
  chessbookInfo = QString::fromStdString(questionInfo.chessbook());
  eid = questionInfo.eid();
  ShowButtons();
}

void UIStageProblemsBase::Select(int place) {
  Take(place);
  Init();
}

bool UIStageProblemsBase::HasNextQuestion() const {
  // The bounds check must stay first, since it keeps the last problem from reading past the end.
  return place_ + 1 < std::ssize(Questions()) && CanSelect(Questions()[place_ + 1]);
}

void UIStageProblemsBase::ShowButtons() {
  std::vector<QVariantMap> rows;
  // While a row is being built, rows holds only the earlier ones, so its size is the place of this
  // problem: 2 for the third.
  for (const Question& question : Questions())
    rows.push_back({{u"Text"_s, u"第%1题"_s.arg(qint64(question.index()) + 1)},
                    {u"Image_Finish"_s, IsDone(question)},
                    {u"Image_Select"_s, std::ssize(rows) == place_},
                    {u"usable"_s, CanSelect(question)}});
  btnList->Fill(rows);
}

void UIStageProblemsBase::SetTopButtons() {
  TopBtns->Show();
  BtnPreQuestion->Hide();
  BtnNextQuestion->Hide();
}

// Difficulty and answer are told only of a problem that is done.
void UIStageProblemsBase::SetTitle() {
  UILadDoExerciseBase::SetTitle();
  Text_Title->SetText(u"第%1关"_s.arg(Stage()));
  const bool done = IsDone(questionInfo);
  QString info = done ? ProblemTexts::Level(questionInfo.level()) + u"   "_s : QString();
  if (XmlSetting::Inst().m_LadShowType) info += QString::fromStdString(questionInfo.knowledge_desc());
  Text_QuestionInfo->Show();
  Text_QuestionInfo->SetText(info + u"  黑先"_s);
  BtnLookAnswer->SetInteractable(done);
  BtnLookReAnswer->SetVisible(done);
}
