/*
 * Keeps the views on stacked canvases under one root item and decides which is seen, has the
 * keyboard and dims the rest. GetUI finds or makes a view, PutOn places it, ShowUI activates,
 * raises and announces it. HideUI may ask the user first; ConfirmHideUI then runs the hooks,
 * uncovers what lay below and may pass the view to RemoveUI, where Bury parks it until the tick
 * ends. uiDicts_ holds views by type and sub-id, tipViewList_ the tips, and child order tells
 * which is on top. Hooks may close views, so their registration is checked again after such calls.
 */
#include "ui/ui_manager.h"

#include <QDir>
#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickWindow>

#include <malloc.h>

#include <array>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "platform/device.h"
#include "platform/profile.h"
#include "ui/kit/widgets/escape_key.h"
#include "ui/shell/key_guard.h"
#include "ui/shell/press_guard.h"
#include "ui/shell/screen_resolution.h"
#include "ui/shell/ui_device_state_view.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/shell/ui_pc_window_view.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_controller_base.h"

namespace {
// Lowest first.
constexpr std::array kCanvases{CanvasType::CanvasLogin, CanvasType::CanvasGameLogicPage,
                               CanvasType::CanvasWindow_PC, CanvasType::CanvasGameLogicPopup,
                               CanvasType::CanvasFloatTip};
constexpr double kMask = 0.6;
constexpr double kTidyAfter = 1;  // seconds after the last view was removed

bool IsPopupCanvas(CanvasType type) {
  return type == CanvasType::CanvasGameLogicPopup || type == CanvasType::CanvasFloatTip;
}

// The last child is painted on top, and MakeLast and MakeFirst keep that order. The view found may
// be inactive, so callers who need a visible one check IsActiveNow themselves.
UIBase* TopView(const QQuickItem* canvas) {
  const auto views = canvas->childItems();
  return views.isEmpty() ? nullptr : qobject_cast<UIBase*>(views.last());
}

// Compiling a screen with a board takes many times as long as opening it, and it opens on a server's word.
// So that is done in the background while the page that leads to it is looked at.
void CompileAhead(QQmlEngine* engine, const QUrl& templateUrl, QObject* owner) {
  constexpr double kAfterFirstPicture = 0.5;
  FrameLoop::Inst().After(owner, kAfterFirstPicture, [engine = QPointer(engine), templateUrl, owner] {
    // Nothing is created from this component. As a child of the page it lives as long as the page
    // does and keeps the compiled type in the engine's cache, where FromTemplate finds it.
    if (engine) new QQmlComponent(engine, templateUrl, QQmlComponent::Asynchronous, owner);
  });
}

// The screen with a board that a page leads to; empty for most.
QString BoardScreenAfter(const QString& uiType) {
  const std::pair<QString, QString> ways[] = {
      {UIType::UIMainPage, UIType::UIGamingLive},
      {UIType::UIGameChoice, UIType::UIGamingLADRandom},
      {UIType::UILadBankList, UIType::UIGamingLADBank},
      {UIType::UIMyLADLib, UIType::UIGamingLADStudy},
      {UIType::UILadPassthroughMainPage, UIType::UIGamingLadPassthrough}};
  for (const auto& [page, screen] : ways)
    if (page == uiType) return screen;
  return {};
}

void MakeLast(QQuickItem* view) {
  const auto siblings = view->parentItem()->childItems();
  // An item can't be stacked after itself, so one that is last already is left alone.
  if (siblings.last() != view) view->stackAfter(siblings.last());
}

void MakeFirst(QQuickItem* view) {
  const auto siblings = view->parentItem()->childItems();
  if (siblings.first() != view) view->stackBefore(siblings.first());
}

// The keyboard goes to the view on top.
void Focus(UIBase* view) {
  // A view has no window until the root item is placed in one, and can't take the keyboard before
  // that.
  if (view && view->window()) view->forceActiveFocus();
}

// But a popup that comes by itself leaves it to whoever is writing on the page below.
void FocusNew(UIBase* view) {
  const QQuickItem* focused = view->window() ? view->window()->activeFocusItem() : nullptr;
  const bool isWriting = KeyGuard::IsWriting(focused) &&
                         UIManager::Inst().GetCanvas(CanvasType::CanvasGameLogicPage)->isAncestorOf(focused);
  // The keyboard stays where it is only if all three hold: someone is writing on a page, no act of
  // a person is open, and the new view lies on a popup canvas. A new page takes it in any case.
  if (!isWriting || PersonsAct::IsOpen() || !IsPopupCanvas(view->canvasType)) Focus(view);
}

void Fill(UIBase* view) {
  // A view at scale 0.8 on a canvas of 400 by 800 becomes 500 by 1000 and is drawn at 400 by 800
  // again.
  view->setSize(view->parentItem()->size() / view->scale());
}

// Runs a removed view's last hooks at the end of the tick: the call that removed it may come from the view
// itself.
struct Remains : QObject {
  explicit Remains(UIBase* v) : view(v) {}
  ~Remains() override {
    if (!view) return;
    // Has to come before the delete: in the base destructors the overrides of the derived view can
    // no longer be reached.
    view->EndLife();
    delete view.data();
  }
  QPointer<UIBase> view;
};
}  // namespace

UIManager::UIManager()
    : root_(new PressGuard),
      grave_(new QQuickItem(root_)),
      floatOnTip_(new FloatOnTips(this)),
      goRing_(new CommonLoadRing(this)) {
  grave_->setVisible(false);
  for (const CanvasType type : kCanvases) {
    // Created in the order of kCanvases, so each canvas lies above those before it, and all of
    // them above the grave. root_ owns them.
    auto* canvas = canvasDict_[type] = new QQuickItem(root_);
    canvas->setObjectName(QMetaEnum::fromType<CanvasType>().valueToKey(static_cast<int>(type)));
    // Views are sized by hand and not by anchors, so every change of the canvas has to be passed
    // on to them.
    const auto fill = [canvas] {
      for (QQuickItem* item : canvas->childItems())
        if (auto* view = qobject_cast<UIBase*>(item)) Fill(view);
    };
    connect(canvas, &QQuickItem::widthChanged, this, fill);
    connect(canvas, &QQuickItem::heightChanged, this, fill);
  }
  connect(root_, &QQuickItem::widthChanged, this, &UIManager::LayCanvases);
  connect(root_, &QQuickItem::heightChanged, this, &UIManager::LayCanvases);
}

UIManager::~UIManager() {
  // Takes canvases and remaining views along without running EndLife; BeforeDrop has to end them
  // before.
  delete root_;
}

void UIManager::BeforeDrop() {
  EndLife();
  DestroyAllViews();
}

void UIManager::DestroyAllViews() {
  std::vector<QPointer<UIBase>> views;
  // The grave is one of these layers, so removed views that still wait for the end of the tick are
  // ended here too; their Remains then hold a null pointer.
  for (const QQuickItem* layer : root_->childItems())
    for (QQuickItem* item : layer->childItems()) views.push_back(qobject_cast<UIBase*>(item));
  // Emptied before the hooks run, so that a hook which hides a view by its type finds none.
  uiDicts_.clear();
  tipViewList_.clear();
  for (const auto& view : views) {
    if (!view) continue;
    view->EndLife();
    delete view.data();
  }
}

void UIManager::Init() {
  UIType::Init(AppRoot::IsPCUI(), AppRoot::IsMobilePlat());
  RegisterView<UICommonTipView>(UIType::UICommonTip);
  RegisterView<UIPCWindowView>(UIType::UIPCWindow);
  RegisterView<UIDeviceStateView>(UIType::UIDeviceState);
  BeginLife();
  if (!AppRoot::IsPCUI()) return;
  // Set only in the tabbed layout; elsewhere in this class a null pointer stands for the phone
  // layout. ShowUI below already asks for it, so it must be set first.
  uiWindowManager_ = new UIPCWindowManager(this);
  ShowUI(UIType::UIPCWindow);
}

// --- Templates ---

void UIManager::RegisterView(const QString& uiType, const QUrl& templateUrl) {
  templates_[uiType] = templateUrl;
}
void UIManager::RegisterView(const QString& uiType, Factory factory) {
  factories_[uiType] = std::move(factory);
}

// Each template is registered under its file name without the ending, so UIAbc.qml becomes
// "UIAbc". try_emplace keeps a URL that was registered by hand before. From now on MakeView
// prefers a template to a factory.
void UIManager::SetEngine(QQmlEngine* engine) {
  engine_ = engine;
  const QDir modules(u":/qml/Client"_s);
  for (const QString& module : modules.entryList(QDir::Dirs))
    for (const QFileInfo& file : QDir(modules.filePath(module)).entryInfoList({u"UI*.qml"_s}))
      templates_.try_emplace(file.completeBaseName(), u"qrc"_s + file.filePath());
  if (!GetExistUIView(UIType::UIPCWindow)) return;
  RemoveUI(UIType::UIPCWindow);  // it was made without its template
  ShowUI(UIType::UIPCWindow);
}

UIBase* UIManager::FromTemplate(const QString& uiType) {
  QQmlComponent component(engine_, templates_[uiType]);
  QObject* object = component.beginCreate(engine_->rootContext());
  auto* view = qobject_cast<UIBase*>(object);
  if (view) PutOn(view);  // so that the template's bindings see its size from the start
  // Whatever beginCreate returned must be completed, even an object that isn't a view and is
  // deleted just below.
  if (object) component.completeCreate();
  for (const QQmlError& error : component.errors()) qWarning().noquote() << error.toString();
  if (!view) delete object;
  return view;
}

UIBase* UIManager::MakeView(const QString& uiType) {
  UIBase* view = nullptr;
  // A template that fails to load doesn't fall back to the factory; the result is the warning and
  // null.
  if (engine_ && templates_.contains(uiType)) {
    view = FromTemplate(uiType);
  } else if (const auto factory = factories_.find(uiType); factory != factories_.end()) {
    view = factory->second();
  }
  if (!view) {
    qWarning().noquote() << "没有找到指定的UI:" + uiType;
    return nullptr;
  }
  view->selfUIType = uiType;
  // The second time for a view from a template: if canvasType got its value only in
  // completeCreate, this moves the view to the right canvas.
  PutOn(view);
  // Starts hidden. ShowUI or ShowCommonTip activates it once it is in place.
  view->BeginLife(false);
  Fill(view);  // Create() may have scaled it
  if (const auto next = templates_.find(BoardScreenAfter(uiType)); engine_ && next != templates_.end())
    CompileAhead(engine_, next->second, view);
  return view;
}

void UIManager::PutOn(UIBase* view) {
  QQuickItem* canvas = canvasDict_.at(view->canvasType);
  if (view->parentItem() != canvas) view->setParentItem(canvas);
  // The canvas owns the view as a QObject as well, and goes on owning it after Bury has moved the
  // item to the grave.
  view->setParent(canvas);
  if (view->canvasType == CanvasType::CanvasGameLogicPopup) {
    // Together with mousePressEvent this stops presses at the popup, also where it has no control.
    // Pages don't get it.
    view->setAcceptedMouseButtons(Qt::AllButtons);
    view->setAcceptHoverEvents(true);
  }
  Fill(view);
}

// --- Showing ---

UIBase* UIManager::GetExistUIView(const QString& uiType, const QString& subId) const {
  const auto type = uiDicts_.find(uiType);
  if (type == uiDicts_.end()) return nullptr;
  const auto view = type->second.find(subId);
  return view == type->second.end() ? nullptr : view->second;
}

bool UIManager::IsRegistered(const UIBase* view) const {
  // Compares the pointer, not just the key: a removed view is not registered even when a successor
  // has taken its place.
  return GetExistUIView(view->selfUIType, view->subKey) == view;
}

UIBase* UIManager::GetUI(const QString& uiType, const QString& subId) {
  if (UIBase* view = GetExistUIView(uiType, subId)) return view;
  UIBase* view = MakeView(uiType);
  if (!view) return nullptr;
  // Set after MakeView has run Create, so Create can't rely on the sub-id, nor find the view in
  // uiDicts_.
  view->subKey = subId;
  return uiDicts_[uiType][subId] = view;
}

UIBase* UIManager::ShowUI(const QString& uiType, const Args& args, const QString& tabName,
                          const QString& subId, bool isResume) {
  if (!uiWindowManager_) {  // phones: a type is open once
    // Collected first, because HideUI erases from the map that is being walked through, and its
    // hooks may close further views.
    std::vector<QPointer<UIBase>> others;
    if (const auto type = uiDicts_.find(uiType); type != uiDicts_.end())
      for (const auto& [sub, view] : type->second)
        if (sub != subId) others.push_back(view);
    for (const auto& view : others)
      if (view && IsRegistered(view)) HideUI(view, true, false, {}, false, true);
  }

  const bool isNew = !GetExistUIView(uiType, subId);
  const QPointer<UIBase> view = GetUI(uiType, subId);
  if (!view) {
    qWarning("未找到指定的UI对象");
    return nullptr;
  }
  if (uiWindowManager_ && !uiWindowManager_->OpenPage(view, tabName, subId, args)) {
    // A refused request leaves a view that existed before as it was and returns it; only one made
    // for this call is removed again.
    if (!isNew) return view;
    RemoveUI(uiType, subId);  // made for a request that was refused
    return nullptr;
  }

  view->SetActive(true);
  MakeLast(view);
  if (view->canvasType == CanvasType::CanvasGameLogicPage) {
    // One page is active at a time. Popups, by contrast, leave the views below them active.
    for (QQuickItem* item : canvasDict_[view->canvasType]->childItems())
      if (auto* other = qobject_cast<UIBase*>(item); other && other != view) other->SetActive(false);
  } else if (view->canvasType == CanvasType::CanvasGameLogicPopup) {
    // Needs the view active and last already, since the mask goes to the topmost active popup.
    ResetAllPopupMask();
  }

  // Resuming a view, as when its tab is chosen again, only refreshes it: its panels get no Init
  // and neither they nor the view get OnShow.
  if (isResume) {
    view->RefreshPanel(args);
  } else {
    view->Settle();  // one that is open already may now mean somebody else
    // Panels go first, so the view's OnShow finds them filled.
    ShowControllers(view, args);
    view->OnShow(args, false);
  }
  // RemoveUI leaves the object alive until the tick ends, so it can still be asked here.
  if (!IsRegistered(view)) return nullptr;  // it closed itself while it was shown
  FocusNew(view);
  if (uiWindowManager_) view->OnScreenSizeChanged(!isResume);
  view->ResetTabName();
  view->UpdateTabShareBtn();
  const Args shown = MakeArgs(view);
  Msgs::Inst().Fire(eEventType::SHOW_VNUI_PAGE, shown);
  // The handlers of the event before may have destroyed the view, hence the check.
  if (view && IsPopupCanvas(view->canvasType)) Msgs::Inst().Fire(eEventType::SHOW_VNUI_POPUP, shown);
  return view;
}

UIBase* UIManager::ShowUI(const QString& showType, const QString& hideType, const Args& args,
                          const QString& tabName, const QString& subId, bool isResume) {
  // Shown before the other is hidden, so that hiding a page finds the new one on top and doesn't
  // uncover an older page in between. The other one is closed even if this returns null.
  UIBase* view = ShowUI(showType, args, tabName, subId, isResume);
  HideUI(hideType, true, false, kSubId, {}, true);
  return view;
}

// One panel's failure doesn't keep the others from showing.
void UIManager::ShowControllers(UIBase* view, const Args& args) {
  // Init or OnShow of one panel may delete another, which a plain pointer wouldn't show.
  std::vector<QPointer<UIControllerBase>> panels;
  for (UIControllerBase* panel : view->Controllers()) panels.emplace_back(panel);
  for (const auto& panel : panels) {
    if (!panel) continue;
    panel->BeginLife(view->IsActiveNow() && panel->IsShown());  // one made after the view
    // A panel that is switched off is passed over, and SetShown doesn't make up for it: its Init
    // waits for the next ShowUI that isn't a resume.
    if (!panel->IsActiveNow()) continue;
    try {
      panel->Init(args);
      if (panel) panel->OnShow(args);
    } catch (const std::exception& failure) {
      qWarning().noquote() << panel->objectName() + " Controller Init fail" << failure.what();
    }
  }
}

// --- Hiding ---

void UIManager::HideUI(const QString& uiType, bool remove, bool useUISelfHideAction, const QString& subId,
                       Action hideAct, bool forceClose) {
  if (UIBase* view = GetExistUIView(uiType, subId))
    HideUI(view, remove, useUISelfHideAction, std::move(hideAct), false, forceClose);
}

void UIManager::HideUI(UIBase* ui, bool remove, bool useUISelfHideAction, Action hideAct, bool isAllExceptOne,
                       bool forceClose) {
  if (!ui) {
    qWarning("没有获取到指定的UI");
    return;
  }
  CloseQuestion question;
  if (forceClose || !ui->NeedTipWhenClose(question)) {
    ConfirmHideUI(ui, remove, useUISelfHideAction, hideAct, isAllExceptOne, true);
    return;
  }
  // The answer may come long after, when the view is gone or removed; the QPointer covers the
  // first case, the check in ConfirmHideUI the second.
  const auto hide = [=, this, view = QPointer<UIBase>(ui), real = question.realClose] {
    if (view) ConfirmHideUI(view, remove, useUISelfHideAction, hideAct, isAllExceptOne, real);
  };
  ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                      .content = question.content,
                      .cancelStyle = TipData::ButtonStyle::Highlight,
                      .actionCommit = hide,
                      .closeEvent = question.autoCloseEvent});
}

void UIManager::ConfirmHideUI(UIBase* ui, bool remove, bool useUISelfHideAction, const Action& hideAct,
                              bool isAllExceptOne, bool realHide) {
  if (!IsRegistered(ui)) return;
  const QPointer<UIBase> view = ui;
  // Kept aside because the view may not outlive its hooks.
  const CanvasType canvas = ui->canvasType;
  ui->OnHide();
  if (view && useUISelfHideAction && view->hideAction) Action(view->hideAction)();  // may replace itself
  if (hideAct) hideAct();
  // With realHide false only the hooks have run, and the view stays open.
  if (!realHide || !view || !IsRegistered(view)) return;  // an action may have closed it

  view->SetActive(false);
  // Sent to the bottom, so the view shown before it comes up: hiding C in the order A, B, C gives
  // C, A, B, with B on top.
  MakeFirst(view);
  // The view lets go of its tab before RemovePage runs, so nothing called from there finds the old
  // tab in it.
  if (uiWindowManager_ && view->fixInfo) uiWindowManager_->RemovePage(std::exchange(view->pcPage, nullptr));
  // On phones the page below comes up. In the tabbed layout RemovePage deals with pages that have
  // a tab; one without a tab gives way to the current tab if no page is active. When all but one
  // are being closed this is left out, or each closing would bring up a page that is about to go
  // as well.
  if (canvas == CanvasType::CanvasGameLogicPage && !isAllExceptOne) {
    if (!uiWindowManager_)
      UncoverPageBelow(view->PageId());
    else if (!view->fixInfo && !GetCurLogicCanvasActiveUI())
      uiWindowManager_->UncoverCurrentPage();
  }
  // Also hands the keyboard to the view that is in front now.
  RefreshShareBtn();
  if (IsPopupCanvas(canvas)) Msgs::Inst().Fire(eEventType::HIDE_VNUI_POPUP, MakeArgs(view));
  ResetAllPopupMask();
  // Handlers of the events above may have removed it already. Without remove the view stays
  // registered and hidden, and the next ShowUI takes it up again.
  if (remove && view && IsRegistered(view)) RemoveUI(view->selfUIType, view->subKey);
}

void UIManager::UncoverPageBelow(const QString& hiddenPageId) {
  UIBase* below = TopView(canvasDict_[CanvasType::CanvasGameLogicPage]);
  // A page that is alone on its canvas is still on top after MakeFirst; comparing the ids keeps it
  // from being shown again at once.
  if (!below || below->PageId() == hiddenPageId) return;
  below->SetActive(true);
  below->RefreshPanel({});
}

void UIManager::HideAllUIExcept(const QString& remainPageId, bool removeOther, bool forceClose) {
  std::vector<QPointer<UIBase>> others;
  QPointer<UIBase> shown;  // the one that stays, when it is to be seen
  for (const auto& [type, subViews] : uiDicts_) {
    for (const auto& [subId, view] : subViews) {
      if (view->PageId() == remainPageId)
        shown = view->IsActiveNow() ? view : nullptr;
      else if (!view->isPermanent)
        others.push_back(view);
    }
  }
  for (const auto& view : others)
    if (view && IsRegistered(view)) HideUI(view, removeOther, false, {}, true, forceClose);
  if (shown) shown->SetActive(true);  // closing a tab resumed another, which covered it
  RefreshShareBtn();
}

void UIManager::RemoveUI(const QString& uiType, const QString& subId) {
  qInfo().noquote() << "RemoveUI:" + uiType;
  const auto type = uiDicts_.find(uiType);
  if (type == uiDicts_.end()) {
    qWarning("没有找到指定的UI");
    return;
  }
  const auto view = type->second.find(subId);
  if (view == type->second.end()) return;
  UIBase* removed = view->second;
  // Erased before the burial, so a ShowUI for the same key in this tick makes a new view and
  // doesn't pick up the dying one.
  type->second.erase(view);
  Bury(removed);
}

// It lives until the tick ends, but hears nothing more: what comes now is meant for its successor.
void UIManager::Bury(UIBase* view) {
  // Needed for tips, which get here without passing through ConfirmHideUI.
  view->SetActive(false);
  Msgs::Inst().RemoveWithin(view);
  FrameLoop::Inst().CancelAll(view);
  // Delayed calls belong to the object that asked for them, so those of the panels are cancelled
  // one by one.
  for (UIControllerBase* panel : view->Controllers()) FrameLoop::Inst().CancelAll(panel);
  // Off its canvas, the view no longer counts in TopView or for the mask. HideCommonTip also takes
  // this parent as the sign that a tip is closed.
  view->setParentItem(grave_);
  FrameLoop::Inst().DestroyLater(new Remains(view));
  // A screen leaves many holes in the heap, which the C library would keep for good.
  FrameLoop::Inst().After(
      this, kTidyAfter, [] { malloc_trim(0); }, u"tidy"_s);
}

void UIManager::RefreshShareBtn() {
  Focus(InFront());
  if (UIBase* view = GetCurrentActiveUI()) {
    view->UpdateTabShareBtn();
  } else {
    // Sent without a page when no registered view is in front.
    Msgs::Inst().Fire(eEventType::UpdateShareBtn);
  }
}

// --- What is on top ---

UIBase* UIManager::InFront() const {
  // Popups come before pages. If the last popup is inactive the page is taken; login, tab strip
  // and float tips are never in front in this sense.
  for (const CanvasType type : {CanvasType::CanvasGameLogicPopup, CanvasType::CanvasGameLogicPage}) {
    UIBase* top = TopView(canvasDict_.at(type));
    if (top && top->IsActiveNow()) return top;
  }
  return nullptr;
}

QString UIManager::GetCurrentActivePageId() const {
  const UIBase* view = InFront();
  return view ? view->PageId() : QString();
}

UIBase* UIManager::GetCurrentActiveUI() const {
  const QStringList parts = GetCurrentActivePageId().split(u'^');
  // "X^1" gives X and 1, while the empty id gives a single part and so null. A tip in front also
  // gives null, as it has no entry in uiDicts_.
  return parts.size() < 2 ? nullptr : GetExistUIView(parts[0], parts[1]);
}

UIBase* UIManager::GetCurLogicCanvasActiveUI() const {
  UIBase* top = TopView(canvasDict_.at(CanvasType::CanvasGameLogicPage));
  return top && top->IsActiveNow() && IsRegistered(top) ? top : nullptr;
}

QQuickItem* UIManager::GetCanvas(CanvasType type) const {
  const auto canvas = canvasDict_.find(type);
  return canvas == canvasDict_.end() ? nullptr : canvas->second;
}

void UIManager::FixedUpdate() {
  // The press is used up even while the load ring is shown, so it doesn't take effect later when
  // the ring goes.
  if (!std::exchange(escPressed_, false) || goRing_->IsShown()) return;
  UIBase* view = InFront();
  // Something inside the view may take the key first; only if nothing does is the view itself
  // asked.
  if (view && !EscapeKey::PressWithin(view)) view->OnKeyEsc();
}

// --- Tips ---

UICommonTipView* UIManager::FreeTipView() {
  for (UICommonTipView* tip : tipViewList_)
    if (!tip->IsUsing) return tip;
  UIBase* view = MakeView(UIType::UICommonTip);
  auto* tip = qobject_cast<UICommonTipView*>(view);
  if (tip) {
    tipViewList_.push_back(tip);
  } else {
    qWarning("看看吧，还是空的");
    delete view;
  }
  return tip;
}

void UIManager::ShowCommonTip(const TipData& tipData) {
  const QPointer<UICommonTipView> tip = FreeTipView();
  if (!tip) return;
  // Set before the event below: a handler that asks for another tip must not be given this view as
  // a free one.
  tip->IsUsing = true;
  Msgs::Inst().Fire(eEventType::SHOW_VNUI_PAGE, MakeArgs(QPointer<UIBase>(tip)));
  if (!tip) return;
  // Activated and raised before the masks are set, because ResetAllPopupMask passes over inactive
  // popups and dims with the last one.
  tip->SetActive(true);
  MakeLast(tip);
  ResetAllPopupMask();
  tip->SetAsked(PersonsAct::IsOpen());
  tip->OnShow(MakeArgs(tipData));
  FocusNew(tip);
}

void UIManager::ShowCommonTipSmall(TipData tipData) {
  tipData.popupSize = TipData::PopupSize::Small;
  ShowCommonTip(tipData);
}

void UIManager::ShowCommonTipSmall(const QString& content, const QString& title, TipData::TipType type,
                                   const QString& commit, const QString& cancel, bool hideOnCommit,
                                   bool showClose, TipData::ButtonStyle cmtStyle,
                                   TipData::ButtonStyle celStyle, Action cmtAct, Action celAct, bool hideAll,
                                   QPointF pos, double timer, const QString& closeEvent) {
  // Designated initialisers have to keep the order of the fields in TipData, which differs from
  // the order of the parameters.
  ShowCommonTipSmall({.type = type,
                      .title = title,
                      .content = content,
                      .contentCommit = commit,
                      .contentCancel = cancel,
                      .hideOnCommit = hideOnCommit,
                      .showBtnClose = showClose,
                      .commitStyle = cmtStyle,
                      .cancelStyle = celStyle,
                      .actionCommit = std::move(cmtAct),
                      .actionCancel = std::move(celAct),
                      .position = pos,
                      .hideAllOnCommit = hideAll,
                      .timer = timer,
                      .closeEvent = closeEvent});
}

void UIManager::HideCommonTip(UICommonTipView* tipView) {
  if (!tipView || tipView->parentItem() == grave_) return;  // its own action may have closed it already
  // Off the list before OnHide, so a tip asked for from there gets a view of its own.
  const bool known = std::erase(tipViewList_, tipView);
  if (!known) qWarning("未记录的tipView……");
  tipView->OnHide();
  if (!PersonsAct::IsOpen() && tipView->KeepClear().isEmpty()) PressGuard::GoneByItself(tipView);
  Bury(tipView);
  // A tip that wasn't on the list is buried all the same, but focus, share button and masks stay
  // as they are.
  if (!known) return;
  RefreshShareBtn();
  ResetAllPopupMask();
}

void UIManager::HideAllCommonTip() {
  // A copy, newest first, since HideCommonTip erases from the list and a tip's hooks may close
  // others.
  std::vector<QPointer<UICommonTipView>> tips(tipViewList_.rbegin(), tipViewList_.rend());
  for (const auto& tip : tips)
    if (tip) HideCommonTip(tip);
}

void UIManager::ShowFloatOnTip(const QString& content, FloatOnTips::BackStyle style, int posType,
                               double showTime, bool hideOtherTip, bool showTimeAtText,
                               const QString& closeEvent, bool backMask) {
  if (hideOtherTip) floatOnTip_->HideAllTips();
  floatOnTip_->ShowATip(style, content, posType, showTime, showTimeAtText, closeEvent, backMask);
}

void UIManager::HideAllFloatOnTip() {
  floatOnTip_->HideAllTips();
}
void UIManager::ShowLoadRing(double maxTime, Action act) {
  goRing_->ShowLoadRing(maxTime, std::move(act));
}
void UIManager::HideLoadRing() {
  goRing_->HideLoadRing();
}

// --- Layout ---

void UIManager::SetTopInset(double height) {
  topInset_ = height;
  LayCanvases();
}

void UIManager::SetCanvasScalers() {
  LayCanvases();
}

void UIManager::LayCanvases() {
  for (const auto& [type, canvas] : canvasDict_) {
    const bool page = type == CanvasType::CanvasLogin || type == CanvasType::CanvasGameLogicPage;
    // With a root of 1280 by 800 and an inset of 40, pages start at y 40 and are 760 high, while
    // popups start at 0 and take all 800, so their mask covers the strip too. Immersive mode gives
    // pages the full height. The height stops at 0 when the window is lower than the inset.
    const double top = page && !IsImmerseMode ? topInset_ : 0;
    canvas->setY(top);
    canvas->setSize({root_->width(), std::max(0.0, root_->height() - top)});
  }
}

void UIManager::ResetAllPopupMask() {
  UIBase* top = nullptr;
  for (QQuickItem* item : canvasDict_[CanvasType::CanvasGameLogicPopup]->childItems()) {
    auto* view = qobject_cast<UIBase*>(item);
    if (!view || !view->IsActiveNow()) continue;
    // Cleared on every active popup, so that one mask remains: two of 0.6 would let only 0.16 of
    // the light through.
    view->SetMask(0);
    top = view;
  }
  if (auto* frame = GetExistUIView<UIPCWindowView>(UIType::UIPCWindow)) frame->SetCovered(top != nullptr);
  if (!top) return;
  const QVariant own = top->property("dimming");  // of a popup that wants more to be seen beside it
  // A template that declares no such property yields an invalid value and gets the default; a
  // declared 0 counts and means no dimming.
  top->SetMask(own.isValid() ? own.toDouble() : kMask);
}

void UIManager::SetIOSBackGroundVisable(bool Visable) {
  // The manager keeps no record of the value, so whoever connects later doesn't learn it.
  emit backgroundShownChanged(Visable);
}

// --- Buttons that any window may offer ---

void UIManager::OnBtn4_3Click() {
  ScreenResolution::Inst().SetSize({1024, 768});
}
void UIManager::OnBtn16_9Click() {
  ScreenResolution::Inst().SetSize({1920, 1080});
}
void UIManager::OnSimChineseClick() {
  Msgs::Inst().Fire(eEventType::ChangeLanguageType, {Device::ChineseSimplified});
}
void UIManager::OnTraChineseClick() {
  Msgs::Inst().Fire(eEventType::ChangeLanguageType, {Device::ChineseTraditional});
}
