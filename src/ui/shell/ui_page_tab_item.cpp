/*
 * Ties one tab's controls to a UIPCPage. Init hands it the page; from then on the close button
 * hides that page's view, and switching the tab on shows the view again through UIManager.
 * ClearItemInfo lets the page go, after which close clicks, toggles and right-clicks do nothing
 * until the next Init.
 */
#include "ui/shell/ui_page_tab_item.h"

#include "engine/literals.h"
#include "foundation/msgs.h"
#include "ui/ui_manager.h"

UIPageTabItem::UIPageTabItem(QObject* parent) : PoolElement(parent) {
  btnClose->OnClick(this, &UIPageTabItem::OnCloseClick);
  togTab->OnChange(this, &UIPageTabItem::OnToggle);
}

void UIPageTabItem::Init(const UIPCPagePtr& page, UIToggleGroup* group, bool isOn) {
  connectPage_ = page;
  needShowFullName_ = false;
  togTab->SetGroup(group);
  btnClose->SetVisible(page->fixInfo && page->fixInfo->allowClose);
  togTab->SetIsOn(isOn);
  SetTitle(page->ShownTitle());
}

void UIPageTabItem::ClearItemInfo() {
  SetTitle({});
  togTab->SetGroup(nullptr);
  // Silent, since connectPage_ is still set here and OnToggle(false) would mark the page as
  // BackGround.
  togTab->SetIsOnSilently(false);
  connectPage_ = nullptr;
}

void UIPageTabItem::OnCloseClick() {
  if (!connectPage_) return;
  // Holds its own reference: hiding the view can lead to ClearItemInfo, which empties connectPage_
  // while HideUI still runs.
  const UIPCPagePtr page = connectPage_;
  Msgs::Inst().Fire(eEventType::UpdateShareBtn);
  UIManager::Inst().HideUI(page->pageUIType, page->fixInfo && page->fixInfo->destroyGoOnClose, true,
                           page->pageSubId);
}

void UIPageTabItem::OnToggle(bool on) {
  if (!connectPage_) return;
  const UIPCPagePtr page = connectPage_;
  if (!on) {
    page->Status = PageStatus::BackGround;
    return;
  }
  // Init and ResumePage switch the tab on for a page that is already Run; without this check
  // ShowUI would be called again from there.
  if (page->Status != PageStatus::BackGround) return;
  Msgs::Inst().Fire(eEventType::UpdateShareBtn, MakeArgs(page));
  UIManager::Inst().ShowUI(page->pageUIType, page->showArgs, page->pageTitle, page->pageSubId, true);
  if (needShowFullName_) Msgs::Inst().Fire(u"ShowTabFullName"_s, MakeArgs(QPointer(this), false));
}

void UIPageTabItem::ShowFullName(bool show) {
  needShowFullName_ = show;
  Msgs::Inst().Fire(u"ShowTabFullName"_s, MakeArgs(QPointer(this), show));
}

void UIPageTabItem::PointerExit() {
  ShowFullName(false);
  if (auto* manager = UIManager::Inst().UiWindowManager()) manager->CurSelectTabItem = nullptr;
}

void UIPageTabItem::RightClick() {
  if (!connectPage_) return;
  qInfo().noquote() << "右键点击了" +
                           (connectPage_->fixInfo ? connectPage_->fixInfo->defaultName : QString());
  if (auto* manager = UIManager::Inst().UiWindowManager()) manager->CurSelectTabItem = this;
}
