/*
 * Shows the three lists of the player's library in one grid, a tab for each. Choosing a tab sets
 * curType and requests the list from its start; the update event for that type then makes
 * ShowList() fill the grid from GrinderQuestionBankData, which holds the problems. Presses on a
 * row look its problem up again by curType and index, then open it or change its favourite mark.
 * Timers and late replies are matched against the tab now chosen.
 */
#include "problems/view/library/ui_my_lad_lib_view.h"

#include <algorithm>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/tools/common_tool.h"
#include "game/talk.h"
#include "problems/library/game_ldvs_record_service.h"
#include "problems/library/on_answer_card_service.h"
#include "problems/problem_texts.h"
#include "problems/waiting.h"
#include "ui/shell/pc_screen_manager.h"
#include "ui/shell/ui_pc_window_manager.h"

namespace ldvs_record = proto::game_ldvs_record;

static QString LibraryListName(int type) {
  return QString::fromStdString(ldvs_record::ExerciseListType_Name(type));
}

void UIMyLADLibView::Create() {
  // The order of the tabs is fixed by the list types: tab index + 1 is the type, so tab 0 shows
  // type 1.
  for (const QString& name : {u"做过的题"_s, u"答错的题"_s, u"我的收藏"_s}) toggleSwitchPage->AddTab(name);
  toggleSwitchPage->InitActions([this](int index) { OnTabChosen(index); });
  loopView->SetNumPerColOrRow(2);
  loopView->SetDragDataAction(200, nullptr, [this] {
    if (!GrinderQuestionBankData::Inst().NoOlderData) FetchMore();
  });
  loopView->OnPress(this, [this](int index, const QString& what) {
    what == u"collect" ? OnCollectToggled(index) : Open(index);
  });
  UIBase::Create();
}

void UIMyLADLibView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageMyLib);
}

void UIMyLADLibView::RegEvents() {
  UIBase::RegEvents();
  Msgs& msgs = Msgs::Inst();
  msgs.Reg(eEventType::GRINGDER_STUDY_LIST_UPDATE_BY_TYPE, this, &UIMyLADLibView::OnListUpdate);
  msgs.Reg(eEventType::AnswerCardCount, this, [this](const Args&) { ShowCardCount(); });
  // An answer given on another screen can change the list of wrong answers, so that list is drawn
  // again and more rows are requested.
  msgs.Reg(GameLdvsRecordService::kAnswered, this, [this](const Args&) {
    if (curType != ldvs_record::TYPE_WRONG_EXERCISE) return;
    ShowList();
    FetchMore();
  });
}

void UIMyLADLibView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  // A resumed view keeps its tab. Otherwise the type is forced into the valid range: 0 becomes 1,
  // which is tab 0, and a type past the last becomes the last.
  if (!isResume) curType = std::clamp<int>(Arg<int>(args, 0, curType), 1, ldvs_record::ExerciseListType_MAX);
  Log::Debug(u"curType="_s + LibraryListName(curType));
  ShowCardCount();
  OnAnswerCardCommand::Inst().OnSendTaskStatusList();
  toggleSwitchPage->ToToggle(curType - 1, 0.1);
}

void UIMyLADLibView::RefreshPanel(const Args& args) {
  UIBase::RefreshPanel(args);
  OnAnswerCardCommand::Inst().OnSendTaskStatusList();
}

void UIMyLADLibView::OnScreenSizeChanged(bool) {
  const PCScreenType screen = PCScreenManager::Inst().ScreenType();
  if (IsPhone()) return;
  // Phones returned above and keep the two per row set in Create().
  loopView->SetNumPerColOrRow(screen == PCScreenType::NORMAL || screen == PCScreenType::SPECIAL ? 5 : 3);
}

void UIMyLADLibView::ShowCardCount() {
  textRemainCount->SetText(
      GameText("My_Lib_Remain", MakeArgs(GrinderQuestionBankData::Inst().AnswerCardCount)));
}

// --- The list ---

void UIMyLADLibView::OnTabChosen(int index) {
  // Choosing the same tab again keeps its rows until the new ones come; rows of another list must
  // not stay under the new tab.
  if (curType != index + 1) loopView->Clear();
  curType = index + 1;
  isAddData = false;
  loopView->SetLoading(true);
  // If no list comes in time, the loading sign gives way to an error text. OnListUpdate() cancels
  // this timer by its name.
  FrameLoop::Inst().After(
      this, kProblemPatience,
      [this] {
        loopView->SetLoading(false);
        loopView->SetEmptyText(u"题库暂时打不开，请稍后再试"_s);
      },
      u"NoPage"_s);
  GameLdvsRecordCommand::Inst().FetchQuestionRequest(curType, 0);
}

void UIMyLADLibView::FetchMore() {
  GrinderQuestionBankData::Inst().FetchMoreQuestionData(curType);
}

void UIMyLADLibView::OnListUpdate(const Args& args) {
  Log::Debug(u"type="_s + LibraryListName(Arg<int>(args, 0)));
  // A list that arrives after the player left its tab is ignored here. Otherwise it would cancel
  // the timeout of the list still awaited.
  if (Arg<int>(args, 0) != curType) return;
  FrameLoop::Inst().Cancel(this, u"NoPage"_s);
  loopView->SetLoading(false);
  ShowList();
  // The exchange returns the old value and leaves true behind: the first update after a tab was
  // chosen scrolls to the top, while later ones, such as older rows, keep the place.
  if (!std::exchange(isAddData, true) && !loopView->Empty()) loopView->MoveContentTo(0, 0);
}

void UIMyLADLibView::ShowList() {
  loopView->SetEmptyText(QStringList{
      {}, u"还没有做过题，去做一题吧"_s, u"没有答错的题"_s, u"还没有收藏题目，点题目下的星星就能收藏"_s}
                             .value(curType));
  // Just the number of rows is given here; FillItem() is called for a row when the view needs it.
  loopView->FillOnDemand(static_cast<int>(GrinderQuestionBankData::Inst().ListOf(curType)->size()),
                         [this](int index, QVariantMap& row) { FillItem(index, row); });
}

void UIMyLADLibView::FillItem(int index, QVariantMap& row) const {
  const auto* question = GrinderQuestionBankData::Inst().GetQuesInfoByTypeIndex(curType, index);
  if (!question) return;
  // Favourites show when they were liked, the other lists when the problem was last done. A time
  // of 0 is shown as an empty text.
  const qint64 time =
      curType == ldvs_record::TYPE_FAVORITE_EXERCISE ? question->favorite_time() : question->last_did_time();
  row = {{u"eid"_s, QString::number(question->eid())},
         {u"info"_s, ProblemTexts::Info(question->level_desc(), question->knowledge_desc())},
         {u"TextTime"_s, time > 0 ? ToolTimeHelper::GetYMDHMTime(time) : QString()},
         {u"url"_s, QString::fromStdString(question->thumbnail_url())},
         {u"changedAt"_s, static_cast<double>(question->last_did_time())},
         {u"ToggleCollect"_s, question->is_favorite()}};
}

void UIMyLADLibView::Open(int index) {
  GrinderQuestionBankData& library = GrinderQuestionBankData::Inst();
  const auto* question = library.GetQuesInfoByTypeIndex(curType, index);
  if (!question) return;
  // The study view reads the problem from here while it opens, so it has to be set before
  // ShowUI(), which passes nothing but the type.
  library.curDoingQuestion = *question;
  UIManager::Inst().ShowUI(UIType::UIGamingLADStudy, MakeArgs(curType));
}

// --- Favourites ---

void UIMyLADLibView::OnCollectToggled(int index) {
  const auto* question = GrinderQuestionBankData::Inst().GetQuesInfoByTypeIndex(curType, index);
  if (!question) return;
  // Holds a copy of the question, since the player may confirm much later, when the list behind
  // the pointer has changed.
  const FavoriateInfo change{*question, index, static_cast<int>(question->eid()), curType};
  // Liking takes effect at once; taking a like back has to be confirmed.
  if (!question->is_favorite()) return ChangeFavorite(change);
  UIManager::Inst().ShowCommonTipSmall(
      {.type = TipData::TipType::CommitCancel,
       .content = GameText("My_Lib_Cancel_Like"),
       .actionCommit = Guarded(this, [this, change] { ChangeFavorite(change); })});
}

// Turns round the state that the copied question had when it was pressed. The local lists are
// changed without waiting for the server's reply, so the star follows at once; the list of
// favourites is also fetched again from its start, as its rows themselves change.
void UIMyLADLibView::ChangeFavorite(const FavoriateInfo& change) {
  const bool favorite = !change.info.is_favorite();
  GameLdvsRecordCommand& command = GameLdvsRecordCommand::Inst();
  command.CollectQuestion(change.info.eid(), favorite ? ldvs_record::FAVORITE : ldvs_record::UNFAVORITE);
  GrinderQuestionBankData::Inst().UpdateQuestionListByEidStatus(change.info.eid(), favorite);
  ShowList();
  if (change.listType == ldvs_record::TYPE_FAVORITE_EXERCISE)
    command.FetchQuestionRequest(change.listType, 0);
}
