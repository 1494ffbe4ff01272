/*
 * Ties a view's LifeCycle state to its visibility, its panels, the message bus and what it paints.
 * BeginLife starts hidden and then sets the wished activity, SetActive passes a change on to the
 * panels, and EndLife deactivates and ends them before the view itself. Create sets up panels,
 * handlers and tab settings in that order; Destroy drops the handlers. Closing is left to
 * UIManager, which also sets the mask that updatePaintNode draws under the view's children.
 */
#include "ui/ui_base.h"

#include <QGuiApplication>
#include <QQuickWindow>
#include <QSGRectangleNode>
#include <QStyleHints>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/storage/resources.h"
#include "foundation/msgs.h"
#include "foundation/settings/xml_setting.h"
#include "platform/profile.h"
#include "ui/kit/sounds/share_sounds.h"
#include "ui/kit/theme/game_setting_data.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_controller_base.h"
#include "ui/ui_manager.h"

namespace {
const QString kScaleChanged = u"PCScreenScaleChanged"_s;
const QString kSetBackground = u"SetBackground"_s;
}  // namespace

UIBase::UIBase(QQuickItem* parent) : QQuickItem(parent) {
  // UIManager::Fill divides the size by the scale, so a scaled view covers its canvas only if it
  // shrinks or grows from the top left corner; Qt's default is the centre.
  setTransformOrigin(TopLeft);
  setFlag(ItemIsFocusScope);
}
UIBase::~UIBase() = default;

bool UIBase::IsPhone() const {
  return !AppRoot::IsPCUI();
}

// --- Life ---

void UIBase::BeginLife(bool active) {
  if (IsAlive()) return;
  // Items are visible from birth; without this, SetActive(true) would take the view for one
  // already shown and skip Settle and the move aside.
  setVisible(false);
  LifeCycle::BeginLife(false);
  SetActive(active);
}

void UIBase::Settle() {
  settled_.setRemainingTime(QGuiApplication::styleHints()->mouseDoubleClickInterval());
}

void UIBase::SetActive(bool active) {
  if (active && !isVisible()) {
    Settle();
    // Controls ask at once whether the pointer is on them, and these aren't in their places yet.
    const double place = x(), aside = -1e6;
    setX(aside);
    setVisible(true);
    setX(place);
  }
  setVisible(active);
  LifeCycle::SetActive(active);
  // Panels come parents first, so a nested one reads its parent's new state.
  for (UIControllerBase* panel : Controllers()) panel->SetActive(panel->IsShown() && panel->ParentIsActive());
}

void UIBase::EndLife() {
  if (!IsAlive()) return;
  SetActive(false);
  for (UIControllerBase* panel : Controllers()) panel->EndLife();
  LifeCycle::EndLife();
}

std::vector<UIControllerBase*> UIBase::Controllers() const {
  const auto found = findChildren<UIControllerBase*>();
  return {found.begin(), found.end()};
}

void UIBase::Create() {
  // Must run first: the loop below starts only the panels that exist by now. They start inactive,
  // and the view's SetActive wakes those that are switched on.
  InitController();
  for (UIControllerBase* panel : Controllers()) panel->BeginLife(false);
  RegEvents();
  if (!IsPhone()) {
    InitPCPageInfo();
  } else if (canvasType == CanvasType::CanvasGameLogicPopup) {
    setScale(scaleAtPortrait);
  }
}

void UIBase::Destroy() {
  UnRegEvents();
}

// --- Events ---

void UIBase::RegEvents() {
  auto& msgs = Msgs::Inst();
  msgs.Reg(eEventType::SHOW_VNUI_PAGE, this, &UIBase::OnSetActivePage);
  msgs.Register(kScaleChanged, this, &UIBase::OnScreenSizeChanged);
  msgs.Reg(eEventType::OnFGWChannelDisConnected, this, &UIBase::OnFGWReconnectDisconect);
  msgs.Reg(eEventType::OnFGWChannelConnected, this, &UIBase::OnFGWReconnectSuccess);
  msgs.Reg(eEventType::SETTING_ITEM_CHANGED, kSetBackground, this, &UIBase::OnBackGroundChanged);
}

void UIBase::UnRegEvents() {
  Msgs::Inst().RemoveWithin(this);
}

void UIBase::OnSetActivePage(const Args& args) {
  // Each view with this handler compares itself with the one named, so the flag moves from one to
  // the next. A popup takes it from the page below, which stays active in LifeCycle.
  isActive = Arg<QPointer<UIBase>>(args, 0) == this;
}
void UIBase::OnBackGroundChanged(const Args&) {
  SetBackground();
}

// --- Show ---

void UIBase::OnShow(const Args&, bool) {
  PlayBGMOnEnter();
  SetBackground();
  IphoneAdapt();
  FrameLoop::Inst().After(
      this, 0.1, [this] { ResetTabName(); }, u"ResetTabName"_s);
}

void UIBase::RefreshPanel(const Args&) {
  PlayBGMOnEnter();  // another page may have had its own
  Msgs::Inst().Fire(eEventType::SHOW_VNUI_PAGE, MakeArgs(QPointer<UIBase>(this)));
}

void UIBase::OnKeyEsc() {
  if (IsPhone()) Close();
}

QQuickItem* UIBase::KeyRoom() {
  return canvasType == CanvasType::CanvasGameLogicPopup ? this : nullptr;
}

void UIBase::Close(bool remove, bool useHideAction) {
  UIManager::Inst().HideUI(this, remove, useHideAction);
}

void UIBase::PlayBGMOnEnter() {
  ShareSounds::Inst().PlayBGM(static_cast<ShareSounds::BGMType>(bgmType));
}

void UIBase::SetBackground() {
  if (!useBgChange) return;
  const QUrl picture(Resources::Url(
      VnuiGameResPath::GameBackgroundPath() + XmlSetting::Inst().m_CurrentBackground, ResourceType::Picture));
  // An empty URL keeps the old picture, and an unchanged one emits nothing.
  if (picture.isEmpty() || picture == background_) return;
  background_ = picture;
  emit backgroundChanged();
}

void UIBase::UpdateTabShareBtn() {
  const bool show = IsShareBtnShow();
  // The event goes out even when the value is the same, since another view may have come to the
  // front; the property signals only a change.
  if (pcPage) {
    pcPage->showShareBtn = show;
    Msgs::Inst().Fire(eEventType::UpdateShareBtn, MakeArgs(pcPage));
  }
  if (shareBtnShown_ == show) return;
  shareBtnShown_ = show;
  emit shareBtnShownChanged();
}

void UIBase::ResetMobileName(const QString& name) {
  if (!IsPhone() || name.isEmpty() || name == mobileName_) return;
  mobileName_ = name;
  emit mobileNameChanged();
}

// --- The dimming of what lies below, and its silence ---

void UIBase::SetMask(double opacity) {
  if (mask_ == opacity) return;
  mask_ = opacity;
  // Without the flag Qt doesn't call updatePaintNode. It stays set at 0, so that call can still
  // remove the rectangle.
  setFlag(ItemHasContents);
  update();
}

bool UIBase::contains(const QPointF& point) const {
  const bool isPopup = canvasType == CanvasType::CanvasGameLogicPopup && UIManager::HasInst();
  // With an inset of 40, a popup doesn't contain a point at y 30, so a press there goes on to what
  // lies below.
  return QQuickItem::contains(point) && !(isPopup && point.y() < UIManager::Inst().TopInset());
}

QSGNode* UIBase::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
  if (mask_ <= 0) {
    delete old;
    return nullptr;
  }
  auto* node = old ? static_cast<QSGRectangleNode*>(old) : window()->createRectangleNode();
  node->setRect(boundingRect());
  node->setColor(QColor::fromRgbF(0, 0, 0, static_cast<float>(mask_)));
  return node;
}

void UIBase::mousePressEvent(QMouseEvent* event) {
  event->accept();
}
// Only where presses end too: the tab strip's view lies over the whole window, and must let the wheel
// through.
void UIBase::wheelEvent(QWheelEvent* event) {
  event->setAccepted(acceptedMouseButtons() != Qt::NoButton);
}
