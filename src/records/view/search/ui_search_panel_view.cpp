/*
 * Shows the record search: an input, and one tab with a list for each kind of result. Search hands
 * the text to control and clears the old rows; each arrived signal then brings ShowResults, which
 * refills that list, shows or hides its tab and decides which tab is open. UpdateResultArea
 * chooses between the waiting state, the results and the empty message. The rows keep the order of
 * control->DicTypeData, and OnRowPress relies on that to find the data behind a row.
 */
#include "records/view/search/ui_search_panel_view.h"

#include "engine/literals.h"
#include "players/profile/player_nick_manager.h"
#include "players/profile/profile_service.h"
#include "records/library/pc_chess_book_manager.h"
#include "records/view/library/record_row.h"
#include "records/view/library/ui_chess_book_list_base.h"
#include "service_desk/moderator/gm_quick_menu.h"
#include "ui/shell/press_guard.h"
#include "ui/shell/ui_pc_window_manager.h"

static constexpr GListType kAllSearchLists[] = {RecentManual, SearchedPlayer, MatchManual, PlayerManual};

UISearchPanelView::UISearchPanelView(QQuickItem* parent) : UIBase(parent) {
  // Added in the order of GListType, because the tab's index is compared with the list below. A
  // tab stays hidden until its list has rows.
  for (const QString& title : {u"最近对局"_s, u"棋手"_s, u"比赛棋谱"_s, u"记谱"_s})
    toggleSwitch->AddTab(title)->Hide();
  toggleSwitch->InitActions([this](int index) {
    for (const GListType list : kAllSearchLists) List(list)->SetVisible(list == index);
  });
  for (const GListType list : kAllSearchLists) {
    List(list)->SetVisible(false);
    List(list)->OnPress(this,
                        [this, list](int index, const QString& what) { OnRowPress(list, index, what); });
  }
  // Only these two lists are continued by FetchMore, so only they react to dragging.
  for (const GListType list : {RecentManual, PlayerManual})
    List(list)->SetDragDataAction(UIChessBookListBase::kDragTime, nullptr,
                                  [this, list] { control->FetchMore(list); });
  connect(control, &UISearchControl::arrived, this, &UISearchPanelView::ShowResults);

  SearchButton->OnClick(this, &UISearchPanelView::Search);
  SearchInput->OnSubmit(this, &UISearchPanelView::Search);
  SearchInput->OnChange(this, [this] {
    SearchButton->Show();
    CancelButton->Hide();
    EmptyResult->Hide();
  });
  CancelButton->OnClick(this, [this] { SearchInput->SetText({}), SearchInput->Focus(); });
  CancelButton->Hide();
}

// The array has to follow the order of GListType, which serves as its index.
UILoopViewPlus* UISearchPanelView::List(GListType list) const {
  return std::array{RecentManualList, ChessPlayerList, MatchManualList, PlayerManualList}[list];
}

void UISearchPanelView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, u"页签"_s);
}

void UISearchPanelView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  if (const QString text = Arg<QString>(args, 0); !text.isEmpty()) {
    SearchInput->SetText(text);
    // Called after the input is filled, since Search reads its text from there.
    Search();
  }
  SearchInput->Focus();
  UpdateResultArea();
}

void UISearchPanelView::OnScreenSizeChanged(bool) {
  if (IsPhone()) return;
  for (const GListType list : {RecentManual, MatchManual, PlayerManual})
    List(list)->SetNumPerColOrRow(UIChessBookListBase::RecordsInARow());
}

void UISearchPanelView::Search() {
  // A search during a running one is dropped, as control can't tell the replies of two texts
  // apart.
  if (control->IsSearching()) return;
  const QString text = SearchInput->Text().trimmed();
  if (pcPage) pcPage->ResetPageName(UISearchControl::TabName(text));
  SearchButton->SetVisible(text.isEmpty());
  CancelButton->SetVisible(!text.isEmpty());
  control->Search(text);
  // The data is empty now, so this clears the old rows and tabs before the first reply comes.
  for (const GListType list : kAllSearchLists) ShowResults(list, true);
}

void UISearchPanelView::ShowResults(GListType list, bool isFirstPage) {
  const auto none = std::end(kAllSearchLists);
  const auto firstFilled = [this] {
    return std::ranges::find_if(kAllSearchLists, [this](GListType kind) { return !List(kind)->Empty(); });
  };
  // The lists come one after the other; a later one doesn't take away the tab that the player has gone to.
  const auto shown =
      std::ranges::find_if(kAllSearchLists, [this](GListType kind) { return List(kind)->Visible(); });
  // Judged before the list is refilled. If match records came first and their tab is open, recent
  // games arriving later take over; if the player has moved on to a tab further right, that one
  // counts as chosen.
  const bool chosen = shown != none && shown != firstFilled();

  std::vector<QVariantMap> rows;
  // All pages so far are filled in again, not just the new one, so a row's index stays its index
  // in DicTypeData.
  for (const Json& found : control->DicTypeData[list]) rows.push_back(Row(list, found));
  List(list)->Fill(rows);
  toggleSwitch->Toggle(list)->SetVisible(!rows.empty());
  // Asked again after the refill, since the chosen list may have just become empty; then the first
  // filled one opens instead.
  const bool stays = chosen && !List(*shown)->Empty();
  if (isFirstPage && !stays && firstFilled() != none) toggleSwitch->SetDefaultTogOn(*firstFilled());
  UpdateResultArea();
}

void UISearchPanelView::UpdateResultArea() {
  const bool found =
      std::ranges::any_of(kAllSearchLists, [this](GListType list) { return !List(list)->Empty(); });
  // The waiting state ends with the first rows, though other lists may still be on their way.
  SetSearching(control->IsSearching() && !found);
  DetailPanel->SetVisible(found);
  EmptyResult->SetText(control->HasFailed() ? u"搜索失败，请稍后重试"_s : u"没有找到，换个词试试"_s);
  // The message waits until no request is out, and doesn't appear for an empty search text.
  EmptyResult->SetVisible(!found && !Searching() && !control->SearchText().isEmpty());
}

QVariantMap UISearchPanelView::Row(GListType list, const Json& found) {
  if (list != SearchedPlayer)
    return RecordRow(*GetChessBookByDic(found, false), found["blacknick"].ToText() == control->SearchText());
  // The name kept in nickNameDict for this uid wins, then the username, and the English name only
  // if that is empty.
  const QString name = found["username"].ToText();
  return {{u"uid"_s, found["uid"].ToText()},
          {u"name"_s, PlayerNickManager::Inst().nickNameDict.value(
                          found["uid"].ToLong(), name.isEmpty() ? found["englishname"].ToText() : name)}};
}

void UISearchPanelView::OnRowPress(GListType list, int index, const QString& what) {
  // An index outside the rows throws here instead of reading past the end.
  const Json found = control->DicTypeData[list].at(index);
  if (list == SearchedPlayer)
    return ProfileService::Inst().ShowUserInfoPanel(found["uid"].ToText(), DstEnum::uid);
  if (what == u"menu")
    return GMQuickMenu::ShowCopyChessBookID(found["chessid"].ToText(), vipQMenu,
                                            mapFromScene(PressGuard::LastPlace()));
  PCChessBookManager::Inst().OpenChessBook(GetChessBookByDic(found, true), false);
}
