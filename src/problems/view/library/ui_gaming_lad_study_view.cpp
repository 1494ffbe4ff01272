/*
 * Replays the problems of one library list. SetQuestionData() takes the list's type from the
 * arguments and the problem from the library's curDoingQuestion. SwitchQuestion() has the library
 * move to a neighbour and then runs Init() again with the same type, and AnswerRight() reports a
 * solved problem by its eid.
 */
#include "problems/view/library/ui_gaming_lad_study_view.h"

#include "engine/literals.h"
#include "foundation/msgs.h"
#include "problems/library/game_ldvs_record_service.h"
#include "problems/library/grinder_question_bank_data.h"
#include "problems/problem_texts.h"
#include "ui/ui_type.h"

void UIGamingLADStudyView::RegEvents() {
  UILadDoExerciseBase::RegEvents();
  Msgs::Inst().Reg(eEventType::GRINDER_QUESTION_STUDYING_TIP_NOTIFY, this,
                   [this](const Args& args) { OnAnswerRsp(args); });
}

QString UIGamingLADStudyView::PageName() const {
  // Types 1 to 3 pick a suffix; value() gives an empty string for 0 or a type out of range, which
  // leaves the bare page name.
  return UIPageName::pageLAD + QStringList{{}, u"-已答"_s, u"-错题"_s, u"-收藏"_s}.value(curType);
}

void UIGamingLADStudyView::SetQuestionData(const Args& args) {
  UILadDoExerciseBase::SetQuestionData(args);
  GrinderQuestionBankData& library = GrinderQuestionBankData::Inst();
  curType = Arg<int>(args, 0, curType);
  questionInfo = library.curDoingQuestion;
  chessbookInfo = QString::fromStdString(questionInfo.chessbook());
  eid = questionInfo.eid();
  if (curType == proto::game_ldvs_record::TYPE_FAVORITE_EXERCISE) library.SetCurDoingFavoriteIndex(eid);
}

void UIGamingLADStudyView::SetTitle() {
  UILadDoExerciseBase::SetTitle();
  Text_Title->SetText(QStringList{{}, u"做过的题"_s, u"答错的题"_s, u"我的收藏"_s}.value(curType));
  Text_QuestionInfo->Show();
  Text_QuestionInfo->SetText(ProblemTexts::Info(questionInfo.level_desc(), questionInfo.knowledge_desc()));
}

void UIGamingLADStudyView::SetTopButtons() {
  TopBtns->Show();
  SetPreAndNextBtnState();
}

void UIGamingLADStudyView::SetPreAndNextBtnState() {
  GrinderQuestionBankData& library = GrinderQuestionBankData::Inst();
  // Both checks run before the flags are read, since the flags belong to the library and not to
  // this view.
  library.CheckIsFirstQues(curType);
  library.CheckIsLastQues(curType);
  BtnPreQuestion->SetInteractable(!library.CurDoingIsFirst);
  BtnNextQuestion->SetInteractable(!library.CurDoingIsLast);
}

void UIGamingLADStudyView::SwitchQuestion(bool previous) {
  if (isCheckAnwser) return;
  GrinderQuestionBankData& library = GrinderQuestionBankData::Inst();
  const bool found =
      previous ? library.SetPreviewQuestionInfo(curType) : library.SetNextQuestionInfo(curType);
  // Without a neighbour the problem stays as it is and just the two buttons are brought up to
  // date.
  found ? Init(MakeArgs(curType)) : SetPreAndNextBtnState();
}

void UIGamingLADStudyView::AnswerRight() {
  UILadDoExerciseBase::AnswerRight();
  GameLdvsRecordCommand::Inst().DoQuestionResultRequest(true, eid);
}
