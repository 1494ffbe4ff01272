/*
 * Keeps the list of open pages and the one in front. OpenPage resumes a page with the same type
 * and sub id or, if the limits allow, lists a new one and tells the window by message to make its
 * tab. ResumePage binds an existing view to its page again. RemovePage drops a page and brings the
 * last remaining one forward if the closed one was running. Pages are shown again through
 * UIManager, so the list can change while such a call runs.
 */
#include "ui/shell/ui_pc_window_manager.h"

#include <algorithm>

#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "foundation/msgs.h"
#include "ui/shell/shell_hooks.h"
#include "ui/shell/ui_page_tab_item.h"
#include "ui/ui_manager.h"

// --- UIPCPage ---

QString UIPCPage::ShownTitle() const {
  // The condition covers both tests: an empty title without fixInfo stays empty.
  return pageTitle.isEmpty() && fixInfo ? fixInfo->defaultName : pageTitle;
}

void UIPCPage::ResetPageName(const QString& newTitle) {
  pageTitle = newTitle;
  if (tabItem) tabItem->SetTitle(newTitle);
}

void UIPCPage::SetTabItem(UIPageTabItem* item) {
  tabItem = item;
}

// --- UIPCWindowManager ---

UIPCWindowManager::UIPCWindowManager(QObject* parent) : QObject(parent) {}

UIPCPagePtr UIPCWindowManager::FindPage(const UIPCPage& like) const {
  const auto page =
      std::find_if(pageList_.begin(), pageList_.end(), [&](const auto& p) { return p->EqualsPage(like); });
  return page == pageList_.end() ? nullptr : *page;
}

bool UIPCWindowManager::OpenPage(UIBase* view, const QString& pageName, const QString& subId,
                                 const Args& onShowArgs) {
  // A view without fixInfo is no tab: it may show, but it is not listed.
  if (!view->fixInfo) return true;
  const auto page = std::make_shared<UIPCPage>(view->selfUIType, view->fixInfo, pageName, subId, onShowArgs);
  Msgs::Inst().Fire(eEventType::UpdateShareBtn, MakeArgs(page));
  if (const UIPCPagePtr open = FindPage(*page)) {
    ResumePage(open);
    return true;
  }
  if (!CanOpenNewPage(*page)) return false;
  currentPage_ = page;
  pageList_.push_back(page);
  Msgs::Inst().Fire(eEventType::PAGE_ITEM_ON_INIT, MakeArgs(page));
  view->pcPage = page;
  page->tab = view;
  page->Status = PageStatus::Run;
  // Comes last, so that the view finds pcPage, tab and Status already set.
  view->OnOpenTab();
  return true;
}

void UIPCWindowManager::ResumePage(const UIPCPagePtr& page) {
  currentPage_ = page;
  UIBase* view = UIManager::Inst().GetExistUIView(page->pageUIType, page->pageSubId);
  if (!view) return;
  view->pcPage = page;
  // Has to be set before SetIsOn(true) below, or OnToggle would take the page for a background one
  // and call ShowUI again.
  page->Status = PageStatus::Run;
  Msgs::Inst().Fire(eEventType::PAGE_ITEM_ON_RESUME, MakeArgs(page));
  page->tab = view;
  view->OnResumeTab();
  if (page->tabItem) page->tabItem->togTab->SetIsOn(true);
}

bool UIPCWindowManager::CanOpenNewPage(const UIPCPage& page) {
  const bool isOpen = std::any_of(pageList_.begin(), pageList_.end(),
                                  [&](const auto& open) { return open->pageUIType == page.pageUIType; });
  // Without allowRepeat one page per view type is the limit, whatever its sub id. OpenPage has
  // already resumed an exact match, so only a different sub id is refused here.
  if (isOpen && !page.fixInfo->allowRepeat) return false;
  // One's own game begins when the other side is ready, and its clock runs.
  const bool isOwnGame =
      QStringList{UIType::UIGamingNormal, UIType::UIGamingLAD, UIType::UIGamingAI}.contains(page.pageUIType);
  return isOwnGame || CheckPageCount();
}

bool UIPCWindowManager::CheckPageCount() {
  // With 20 pages listed the 21st still opens; with 21 the next is refused, and the tip names 20.
  if (pageList_.size() < kMaxPageCount || ShellHooks::Inst().isModerator()) return true;
  auto& texts = LanguageManager::Inst();
  // The main page always stays open, so that it doesn't count for the user.
  UIManager::Inst().ShowCommonTipSmall({.content = texts.GetText("PCPageMaxTip", MakeArgs(kMaxPageCount - 1)),
                                        .contentCommit = u"CommonTip_Btn_3"_s,
                                        .cancelStyle = TipData::ButtonStyle::Highlight});
  return false;
}

void UIPCWindowManager::RemovePage(const UIPCPagePtr& page) {
  // Erasing first keeps ResumeLastPage from choosing the page that closes, and a second call for
  // the same page ends here.
  if (!page || !std::erase(pageList_, page)) return;
  if (currentPage_ && currentPage_->EqualsPage(*page)) currentPage_ = nullptr;
  if (page->Status == PageStatus::Run) ResumeLastPage();
  Msgs::Inst().Fire(eEventType::PAGE_ITEM_ON_CLOSE, MakeArgs(page));
}

static void ShowAgain(const UIPCPagePtr& page) {
  UIManager::Inst().ShowUI(page->pageUIType, page->showArgs, page->pageTitle, page->pageSubId, true);
}

void UIPCWindowManager::ResumeLastPage() {
  // Passes a copy, because ShowAgain takes a reference and a change to pageList_ during ShowUI
  // could leave back() dangling.
  if (!pageList_.empty()) ShowAgain(UIPCPagePtr(pageList_.back()));
}

void UIPCWindowManager::UncoverCurrentPage() {
  if (currentPage_) ShowAgain(UIPCPagePtr(currentPage_));
}
