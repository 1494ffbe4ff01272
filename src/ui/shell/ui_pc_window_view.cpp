/*
 * Runs the frame around the tabbed pages. Messages from the window manager make and recycle tabs,
 * and changes in their number or in the row's width go through ResetAllTabSize, so that all tabs
 * share one width. Hover messages from the tabs reach ShowDetailName, which may wait on the frame
 * loop before MoveDetailTo fills and places the box. Title clicks and pointer positions are only
 * stored when QML reports them; Update works them off frame by frame.
 */
#include "ui/shell/ui_pc_window_view.h"

#include <algorithm>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/msgs.h"
#include "platform/profile.h"
#include "ui/shell/background_style.h"
#include "ui/shell/screen_resolution.h"
#include "ui/shell/shell_hooks.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

namespace {
constexpr int kLongestDrag = 150;  // frames
// In seconds: the time in which clicks are gathered, the rest on a tab before the hover box opens,
// and how long after leaving a tab the next one still opens it at once.
constexpr double kDoubleClick = 0.5, kHoverWait = 1, kHoverMemory = 0.3;
constexpr int kPlainTitle = 10;      // display characters that a tab shows in full
constexpr double kPlainWidth = 130;  // when it is at least so wide
const QString kTabName = u"ItemTog"_s;
const QString kHover = u"hover"_s;
const QString kFullName = u"ShowTabFullName"_s;
}  // namespace

UIPCWindowView::UIPCWindowView(QQuickItem* parent)
    : UIBase(parent),
      itemPool(new GameObjectPool(
          kTabName, [] { return new UIPageTabItem; }, this)),
      toggleGroup_(new UIToggleGroup(this)) {
  canvasType = CanvasType::CanvasWindow_PC;
  detailName->Hide();
  ShowHomeTab(false);
  btnShare->Hide();
}

void UIPCWindowView::Create() {
  UIBase::Create();
  btnMinimize->OnClick(this, [] { ScreenResolution::Inst().SetMinWindows(); });
  btnClose->OnClick(this, &UIPCWindowView::AskToQuit);
  btnSetting->OnClick(this, [] {
    const UIBase* page = UIManager::Inst().GetCurrentActiveUI();
    const SettingType type = page ? page->settingType : SettingType::All;
    UIManager::Inst().ShowUI(UIType::UISetting, MakeArgs(static_cast<int>(type)));
  });
  btnFeedback->OnClick(this, [] { UIManager::Inst().ShowUI(UIType::UIFeedback); });
  btnShare->OnClick(this, [] { Msgs::Inst().Fire(eEventType::SHARE_VIEW_GET_SHARE_URL); });
  togBig->OnChange(this, [](bool on) {
    auto& window = ScreenResolution::Inst();
    on ? window.SetMaxWindows() : window.SetNormalWindows();
  });
  // Silent, so that taking over the window's state doesn't run the handler above and resize the
  // window. The connection below does the same for later changes.
  togBig->SetIsOnSilently(ScreenResolution::Inst().IsMaxWindows());
  connect(&ScreenResolution::Inst(), &ScreenResolution::maximised, togBig, &UIToggle::SetIsOnSilently);
}

void UIPCWindowView::Start() {
  isPermanent = true;
}

void UIPCWindowView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  isPermanent = true;
  windowButtons->SetVisible(!AppRoot::IsMobilePlat());
  deviceState->SetVisible(AppRoot::IsMobilePlat());
  deviceState->Refresh();
}

void UIPCWindowView::RegEvents() {
  UIBase::RegEvents();
  auto& msgs = Msgs::Inst();
  msgs.Reg(eEventType::PAGE_ITEM_ON_INIT, this, &UIPCWindowView::OnPageInit);
  msgs.Reg(eEventType::PAGE_ITEM_ON_CLOSE, this, &UIPCWindowView::OnPageClose);
  msgs.Reg(eEventType::UpdateShareBtn, this, &UIPCWindowView::OnShareBtn);
  msgs.Reg(kFullName, this, &UIPCWindowView::OnShowFullName);
  msgs.Reg(eEventType::GameImmerseMode, this, &UIPCWindowView::OnImmerse);
  msgs.Reg(eEventType::SHOW_VNUI_PAGE, this, &BackgroundStyleSender::OnPageShown);
  msgs.Reg(eEventType::SETTING_ITEM_CHANGED, u"SetBackground"_s, this,
           [](const Args&) { BackgroundStyleSender::SendForCurrentPage(); });
}

void UIPCWindowView::OnEnable() {
  UIManager::Inst().SetTopInset(stripHeight_);
  BackgroundStyleSender::SendForCurrentPage();
}

void UIPCWindowView::OnDisable() {
  UIManager::Inst().SetTopInset(0);
}

void UIPCWindowView::SetStripHeight(double height) {
  stripHeight_ = height;
  // While the frame is inactive the height is only stored; OnEnable applies it later.
  if (IsActiveNow()) UIManager::Inst().SetTopInset(height);
}

void UIPCWindowView::OnImmerse(const Args& args) {
  // True hides the whole frame, false brings it back.
  SetActive(!Arg<bool>(args, 0));
}

void UIPCWindowView::OnShareBtn(const Args& args) {
  // A message without a page, such as the one from a tab's close button, hides the share button.
  const auto page = args.isEmpty() ? nullptr : Arg<UIPCPagePtr>(args, 0);
  btnShare->SetVisible(page && page->showShareBtn && UIManager::Inst().HasView(UIType::UIShare));
}

// NeedTipWhenClose fills in the question when the AI game has one. Its text then comes first,
// joined to the given one by a comma; otherwise the given text is returned alone.
QString UIPCWindowView::QuestionOfLeaving(const QString& leave) {
  UIBase* game = UIManager::Inst().GetExistUIView(UIType::UIGamingAI);
  CloseQuestion question;
  return game && game->NeedTipWhenClose(question) ? question.content + u"，"_s + leave : leave;
}

void UIPCWindowView::AskToQuit() {
  static QPointer<UICommonTipView> question;  // one at a time
  auto& ui = UIManager::Inst();
  ui.HideCommonTip(question);
  // Counted after the former question is hidden. In either branch a larger count afterwards, say 2
  // instead of 1, means that the last tip is the new question; otherwise none is remembered.
  const size_t before = ui.CommonTips().size();
  if (ShellHooks::Inst().isPlayerInNormalGame()) {  // the game itself asks whether to give up
    ui.ShowUI(UIType::UIGamingNormal, Args(), {}, UIManager::kSubId, true);
    ui.HideUI(UIType::UIGamingNormal);
  } else {
    ui.ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                           .content = QuestionOfLeaving(u"是否退出应用？"_s),
                           .actionCommit = [] { AppRoot::QuitApp(); }});
  }
  question = ui.CommonTips().size() > before ? ui.CommonTips().back() : nullptr;
}

// --- Tabs ---

double UIPCWindowView::TabWidth(double contentWidth, int tabs, double spacing) {
  // In a row 1000 wide with spacing 4, 5 tabs get 200 - 4 = 196 each. 3 tabs are held at 220, and
  // 10 at 112, where they need more than the row has. Without tabs the maximum is returned and
  // nothing is divided by zero.
  return tabs > 0 ? std::clamp(contentWidth / tabs - spacing, kMinTabWidth, kMaxTabWidth) : kMaxTabWidth;
}

// Keeps the pool's order and leaves idle elements out. MoveDetailTo uses a tab's index in this
// list as its place in the row.
std::vector<UIPageTabItem*> UIPCWindowView::Tabs() const {
  std::vector<UIPageTabItem*> tabs;
  for (PoolElement* element : itemPool->Elements())
    if (element->IsActive()) tabs.push_back(static_cast<UIPageTabItem*>(element));
  return tabs;
}

void UIPCWindowView::ShowHomeTab(bool show) {
  homeTab->SetActive(show);
  // The two buttons take turns: settings with the home tab, feedback without it, each only if its
  // view exists.
  btnSetting->SetVisible(show && UIManager::Inst().HasView(UIType::UISetting));
  btnFeedback->SetVisible(!show && UIManager::Inst().HasView(UIType::UIFeedback));
}

void UIPCWindowView::OnPageInit(const Args& args) {
  const auto page = Arg<UIPCPagePtr>(args, 0);
  if (!page) return;
  UIPageTabItem* tab = homeTab;
  if (page->pageUIType == UIType::UIMainPage) {
    ShowHomeTab(true);
  } else {
    tab = itemPool->Get<UIPageTabItem>();
    // A reused element may stand anywhere in the pool, so it goes to the end to appear as the
    // newest tab.
    itemPool->SetAsLast(tab);
    ResetAllTabSize();
  }
  page->tabItem = tab;
  // Switching it on doesn't show the view a second time: a new page starts as Run, so OnToggle
  // returns early.
  tab->Init(page, toggleGroup_, true);
  ShowDetailName(tab, false);
}

void UIPCWindowView::OnPageClose(const Args& args) {
  const auto page = Arg<UIPCPagePtr>(args, 0);
  if (!page) return;
  if (page->pageUIType == UIType::UIMainPage) {
    // The home tab doesn't come from itemPool, so it has to let its page go here instead of being
    // recycled.
    homeTab->ClearItemInfo();
    ShowHomeTab(false);
    btnShare->Hide();
  } else if (page->tabItem) {
    itemPool->RecycleGameObj(page->tabItem, kTabName);
    ResetAllTabSize();
  }
}

void UIPCWindowView::OnScreenSizeChanged(bool isInitShow) {
  ResetAllTabSize();
}

void UIPCWindowView::SetRowWidth(double width) {
  rowWidth_ = width;
  ResetAllTabSize();
}

void UIPCWindowView::ResetAllTabSize() {
  const double width = TabWidth(rowWidth_, itemPool->ActiveCount(), kTabSpacing);
  // Idle elements get the width too, though only active ones are counted for it.
  for (PoolElement* element : itemPool->Elements()) static_cast<UIPageTabItem*>(element)->SetWidth(width);
}

// --- The hover box with a tab's full title ---

void UIPCWindowView::OnShowFullName(const Args& args) {
  ShowDetailName(Arg<QPointer<UIPageTabItem>>(args, 0), Arg<bool>(args, 1));
}

// Opens the hover box after a second on a tab. Once it has been open, detailNameIsShow_ stays true
// for 0.3 seconds after the pointer leaves, and a tab reached within that time gets its box at
// once. Later the full second is needed again.
void UIPCWindowView::ShowDetailName(UIPageTabItem* tab, bool show) {
  inTabRegion_ = show;
  auto& loop = FrameLoop::Inst();
  if (!show) {
    detailName->Hide();
    loop.After(
        this, kHoverMemory, [this] { detailNameIsShow_ = false; }, kHover);
  } else if (detailNameIsShow_) {  // the pointer came from the next tab
    // Stops the pending reset, which would otherwise clear the flag while the pointer is on this
    // tab.
    loop.Cancel(this, kHover);
    MoveDetailTo(tab);
  } else {
    // Holds the tab weakly, as it may be destroyed before the wait is over.
    loop.After(
        this, kHoverWait, [this, tab = QPointer(tab)] { MoveDetailTo(tab); }, kHover);
  }
}

void UIPCWindowView::MoveDetailTo(UIPageTabItem* tab) {
  // During the wait the pointer may have left, or the tab may have lost its page.
  if (!inTabRegion_ || !tab || !tab->ConnectPage()) return;
  const QString title = tab->ConnectPage()->ShownTitle();
  detailName->SetText(title);
  const auto tabs = Tabs();
  const auto place = std::find(tabs.begin(), tabs.end(), tab) - tabs.begin();
  // The middle of the tab: at index 2, with width 196 and spacing 4, it is 2.5 * 200 = 500. The
  // home tab isn't in the list and gets the index after the last one, but its box is kept hidden
  // below.
  SetDetailX((place + 0.5) * (tab->Width() + kTabSpacing));
  // Eight tabs in a row of 1000 are 121 wide, so there even a short title gets its box.
  const bool needed = UIHelper::TrueLength(title) > kPlainTitle || tab->Width() < kPlainWidth;
  detailName->SetVisible(needed && tab != homeTab);
  // Not cleared here, so that passing a tab that needs no box keeps the next one quick.
  detailNameIsShow_ = detailNameIsShow_ || detailName->Visible();
}

// --- The title bar ---

void UIPCWindowView::Update() {
  CountClicks();
  DragWindow();
}

// The first click starts a clock of half a second, and the clicks are judged only when it runs
// out. Two or more switch togBig once; a single one is dropped.
void UIPCWindowView::CountClicks() {
  if (clickTimes_ < 1) return;
  clickIntervalTime_ += FrameLoop::kStep;
  if (clickIntervalTime_ < kDoubleClick) return;
  // Not silent, because the handler set in Create does the resizing.
  if (clickTimes_ >= 2) togBig->SetIsOn(!togBig->IsOn());
  clickTimes_ = 0;
  clickIntervalTime_ = 0;
}

void UIPCWindowView::BeginDrag(QPointF pointer) {
  auto& window = ScreenResolution::Inst();
  // The view moves the window itself only on a desktop, while it isn't maximised, and when the
  // system hasn't taken over the move.
  if (AppRoot::IsMobilePlat() || togBig->IsOn() || window.MoveBySystem()) return;
  inTouchMove_ = true;
  initialRect_ = window.GetWindowPos();
  // Both start equal, so that nothing moves until Drag reports another place.
  initialClickPos_ = pointer_ = pointer;
  limitFrameCount_ = kLongestDrag;
}

void UIPCWindowView::EndDrag() {
  inTouchMove_ = false;
  limitFrameCount_ = 0;
}

// The pointer's place is relative to the window, so that moving the window brings it back to where the drag
// began.
void UIPCWindowView::DragWindow() {
  if (!inTouchMove_ || togBig->IsOn()) return;
  auto& window = ScreenResolution::Inst();
  // Pressed at (100, 10) with the pointer now at (130, 15), the window moves by (30, 5). Resetting
  // pointer_ afterwards keeps a frame without a new Drag from adding the same step again.
  initialRect_.translate((pointer_ - initialClickPos_).toPoint());
  pointer_ = initialClickPos_;
  // Only the place comes from initialRect_; the size is read anew, so a change of size during the
  // drag is kept.
  const QRect now = window.GetWindowPos();
  window.MoveWindow(initialRect_.x(), initialRect_.y(), now.width(), now.height());
  // Each frame of dragging uses up one count, and Drag doesn't renew it. From 150 the drag ends by
  // itself in the 151st frame, even if EndDrag is never called.
  if (limitFrameCount_ < 1)
    EndDrag();
  else
    --limitFrameCount_;
}
