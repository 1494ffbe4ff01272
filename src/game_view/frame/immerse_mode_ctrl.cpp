/*
 * Switches a game screen to a mode where the board takes the window and the panels stand in two
 * strips beside it, and back. EnterImmerseMode changes the window, then UIMatchScreen collects the
 * panels, computes an ImmerseLayout and moves everything; ExitImmerseMode takes it back. A new
 * size while the mode is on runs both with isEnter false, which leaves the window alone and only
 * lays out again. changing_ keeps the two from running inside each other. Update watches the size
 * and times the exit button.
 */
#include "game_view/frame/immerse_mode_ctrl.h"

#include <algorithm>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "foundation/settings/xml_setting.h"
#include "game_view/frame/ui_gaming_view_base.h"
#include "platform/profile.h"
#include "ui/shell/screen_resolution.h"
#include "ui/ui_manager.h"

namespace {
const QString kConfirmMode = u"GameImmerseMode_ComfirmMode"_s;
const QString kUseJudge = u"SetUseJudgeImmerse"_s;

// Every panel below an item that takes part in the layout.
void Collect(QQuickItem* item, std::vector<QPointer<ImmerseUITransConfig>>* found) {
  for (QQuickItem* child : item->childItems()) {
    // Weak pointers, because a panel may be destroyed while the mode is on; RecoverUI passes over
    // those.
    if (auto* panel = qobject_cast<ImmerseUITransConfig*>(child)) found->push_back(panel);
    Collect(child, found);
  }
}
}  // namespace

ImmerseModeCtrl::ImmerseModeCtrl(QObject* parent)
    : UIControllerBase(parent), remainRegion1_(new QQuickItem), remainRegion2_(new QQuickItem) {
  btnExitImmerse->Hide();
  curScoreView->SetShown(false);
}

ImmerseModeCtrl::~ImmerseModeCtrl() {
  // The panels in the strips belong to their places.
  for (QQuickItem* region : {remainRegion1_, remainRegion2_}) {
    // childItems returns a list of its own, so taking panels out doesn't disturb the loop.
    for (QQuickItem* panel : region->childItems()) panel->setParentItem(nullptr);
    delete region;
  }
}

UIGamingViewBase* ImmerseModeCtrl::GamingView() const {
  // The cast is unchecked: the view that owns this controller has to be a UIGamingViewBase.
  return static_cast<UIGamingViewBase*>(View());
}
QSizeF ImmerseModeCtrl::ScreenSize() const {
  return GamingView()->size();
}

// An item without a parent in the scene isn't drawn, so the strips need their layer before panels
// move into them.
void ImmerseModeCtrl::SetLayer(QQuickItem* layer) {
  layer_ = layer;
  remainRegion1_->setParentItem(layer);
  remainRegion2_->setParentItem(layer);
}

// --- Life ---

void ImmerseModeCtrl::Create() {
  UIControllerBase::Create();
  btnExitImmerse->OnClick(this, [this] { ExitImmerseMode(true); });
  togPosJudge->OnChange(this, [this](bool on) { OnPosJudge(on); });
  const ChessBoardBase* board = GamingView()->chessBoard;
  connect(board, &ChessBoardBase::pointerPressed, this, [this] {
    if (on_) OnClickRegion();
  });
  connect(board, &ChessBoardBase::trendShownChanged, this, &ImmerseModeCtrl::OnTrendStateChange);
}

// Whatever has come in front needs the window as it was.
void ImmerseModeCtrl::OnDisable() {
  ExitImmerseMode(true);
}

void ImmerseModeCtrl::RegEvent() {
  auto& msgs = Msgs::Inst();
  msgs.Reg(eEventType::SETTING_ITEM_CHANGED, kUseJudge, this,
           &ImmerseModeCtrl::OnImmersePosJudgeSettingChanged);
  msgs.Reg(kConfirmMode, this, &ImmerseModeCtrl::OnConfirmModeShow);
  msgs.Register(EventName(eEventType::PCScreenScaleChanged), this, &ImmerseModeCtrl::OnScreenSizeChanged);
}

void ImmerseModeCtrl::Update() {
  if (!on_) return;
  // Compared on each update, so a resize is noticed even when no message announces it.
  if (ScreenSize() != laidOut_) OnScreenSizeChanged(false);
  // Once the wait is over the fade starts at 0. A negative fade_ means that none is running.
  if (isBtnShow_ && !timer_.Ticking(FrameLoop::kStep)) {
    isBtnShow_ = false;
    fade_ = 0;
  }
  if (fade_ < 0) return;
  fade_ += FrameLoop::kStep;
  // fade_ counts the seconds since the fade began: halfway through hideInterval the opacity is
  // 0.5.
  btnExitImmerse->SetOpacity(std::max(0.0, 1 - fade_ / hideInterval));
  if (fade_ < hideInterval) return;
  btnExitImmerse->Hide();
  fade_ = -1;
}

// --- In and out ---

void ImmerseModeCtrl::EnterImmerseMode(bool isEnter) {
  if (on_ || changing_) return;
  changing_ = true;
  GamingView()->HideTrend();
  curScoreView->SetShown(false);
  curScoreView->InitModule(scoreInfo_);
  if (isEnter) {
    // Kept until a real exit, so a new layout still knows what the window was before the mode
    // changed it. UIMatchScreen needs that to recognise a tall window.
    if (!originScreenType_) originScreenType_ = PCScreenManager::Inst().ScreenType();
    UIManager::Inst().IsImmerseMode = true;
    if (AppRoot::IsWinOrMac()) ScreenResolution::Inst().SetFullWindows();
    UIManager::Inst().SetCanvasScalers();
  }
  ShowExitButton();
  Msgs::Inst().Fire(eEventType::GameImmerseMode, MakeArgs(true));
  on_ = true;
  togPosJudge->SetVisible(XmlSetting::Inst().m_UseJudgeAtImmerse);
  SetOtherMatchScriptState(false);
  UIMatchScreen();
  // Cleared after UIMatchScreen has stored laidOut_, so that the size the mode has just caused
  // isn't taken for a new one.
  changing_ = false;
  emit isOnChanged();
}

void ImmerseModeCtrl::ExitImmerseMode(bool isEnter) {
  if (!on_ || changing_) return;
  changing_ = true;
  curScoreView->SetShown(false);
  GamingView()->HideTrend();
  // Silently, or OnPosJudge would run in the middle of the exit.
  togPosJudge->SetIsOnSilently(false);
  if (isEnter) {
    originScreenType_.reset();
    UIManager::Inst().IsImmerseMode = false;
    // The two desktop systems have different ways back; on other platforms the window wasn't
    // changed.
    if (AppRoot::IsWindows())
      ScreenResolution::Inst().SetRestoreWindows();
    else if (AppRoot::IsMac())
      ScreenResolution::Inst().SetDefultWindows();
    UIManager::Inst().SetCanvasScalers();
  }
  Msgs::Inst().Fire(eEventType::GameImmerseMode, MakeArgs(false));
  on_ = false;
  RecoverUI();
  // Switched on again only after RecoverUI, the reverse of entering, where they are off before the
  // panels move.
  SetOtherMatchScriptState(true);
  changing_ = false;
  emit isOnChanged();
}

// The mode itself changes the window's size; only a size that the layout wasn't made for counts.
void ImmerseModeCtrl::OnScreenSizeChanged(bool) {
  if (!on_ || changing_ || ScreenSize() == laidOut_) return;
  // The panels go back first, then are collected and laid out for the new size. Window mode and
  // originScreenType_ stay as they are.
  ExitImmerseMode(false);
  EnterImmerseMode(false);
}

void ImmerseModeCtrl::SetOtherMatchScriptState(bool enable) {
  GamingView()->chessBoard->bottomConfirmGo->others.SetEnabled(enable);
}

// --- Layout ---

void ImmerseModeCtrl::UIMatchScreen() {
  uiTransList_.clear();
  Collect(GamingView(), &uiTransList_);
  const QSizeF screen = laidOut_ = ScreenSize();
  const bool landscape = ImmerseLayout::IsLandscape(screen);
  // 1 is left or top, 2 is right or bottom, 0 is neither. A panel whose portraitDir is ToLeft gets
  // 0 in portrait and isn't moved.
  const auto sideOf = [landscape](const ImmerseUITransConfig& panel) {
    const auto dir = landscape ? panel.landscapeDir : panel.portraitDir;
    const auto first = landscape ? ImmerseUITransConfig::ToLeft : ImmerseUITransConfig::ToTop;
    const auto second = landscape ? ImmerseUITransConfig::ToRight : ImmerseUITransConfig::ToBottom;
    return dir == first ? 1 : dir == second ? 2 : 0;
  };
  // Indexed by sideOf. Entry 0 gathers the panels without a side and goes no further.
  double reserved[3] = {};
  for (const auto& panel : uiTransList_) {
    // Such a panel claims no room from the board, but still moves to its strip below.
    if (panel->allowCoverBoard) continue;
    double& room = reserved[sideOf(*panel)];
    const double above = panel->customPos ? panel->ySpace : 0;  // other panels stand there
    // The largest panel decides, not the sum. In portrait a custom panel with ySpace 40 and height
    // 120 asks for 160.
    room = std::max(room, landscape ? panel->Width() : above + panel->Height());
  }
  if (!landscape) reserved[2] += footRoom;
  layout_ = ImmerseLayout::Of(screen, reserved[1], reserved[2], originScreenType_ == PCScreenType::VERTICAL);

  const auto placeOf = [&screen](const QPointF& centre, const QSizeF& size) {  // y grows downwards here
    // Turns a centre counted from the middle of the screen into a top-left corner. On 1920 x 1080,
    // a board of 1080 centred at (80, 0) lands at (500, 0).
    return QRectF(QPointF(screen.width() / 2 + centre.x() - size.width() / 2,
                          screen.height() / 2 - centre.y() - size.height() / 2),
                  size);
  };
  const auto layStrip = [&](QQuickItem* region, const ImmerseLayout::Strip& strip) {
    const QRectF place = placeOf(strip.centre, strip.size);
    region->setPosition(place.topLeft());
    region->setSize(place.size());
  };
  layStrip(remainRegion1_, layout_.strip1);
  layStrip(remainRegion2_, layout_.strip2);

  if (MovablePanel* board = GamingView()->chessBoard->place) {
    const QSizeF side(layout_.boardSide, layout_.boardSide);
    QQuickItem* layer = layer_ ? layer_.data() : GamingView();
    board->MoveTo(layer, placeOf(layout_.boardCentre, side), 1, 0);
  }
  for (const auto& panel : uiTransList_) {
    const int side = sideOf(*panel);
    if (side == 1) panel->EnterImmerseMode(remainRegion1_, layout_.strip1, layout_, screen);
    if (side == 2) panel->EnterImmerseMode(remainRegion2_, layout_.strip2, layout_, screen);
  }
}

void ImmerseModeCtrl::RecoverUI() {
  for (const auto& panel : uiTransList_)
    if (panel) panel->ExitImmerseMode();
  if (MovablePanel* board = GamingView()->chessBoard->place) board->MoveBack();
}

// --- The exit button, the judgement ---

void ImmerseModeCtrl::ShowExitButton() {
  timer_ = MyTimer(3);
  // Stops a fade already under way; otherwise Update would go on fading the button just shown.
  fade_ = -1;
  isBtnShow_ = true;
  btnExitImmerse->SetOpacity(1);
  btnExitImmerse->Show();
}

void ImmerseModeCtrl::OnClickRegion() {
  // A press on the board renews the wait but doesn't bring back a button that has gone. A press
  // beside the board does.
  if (GamingView()->chessBoard->IsInBoardRegion())
    timer_ = MyTimer(3);
  else
    ShowExitButton();
}

void ImmerseModeCtrl::OnPosJudge(bool isOn) {
  if (isOn)
    GamingView()->OnTrendJudge();
  else
    GamingView()->HideTrend();
  OnTrendStateChange(GamingView()->chessBoard->TrendIsShow());  // the judgement may never come
}

void ImmerseModeCtrl::OnImmersePosJudgeSettingChanged(const Args&) {
  togPosJudge->SetVisible(XmlSetting::Inst().m_UseJudgeAtImmerse);
  // A judgement on show is taken away whichever way the setting changed.
  GamingView()->HideTrend();
}

void ImmerseModeCtrl::OnConfirmModeShow(const Args& args) {
  // True as the argument hides the toggle; false brings it back only if the setting allows it.
  togPosJudge->SetVisible(!Arg<bool>(args, 0) && XmlSetting::Inst().m_UseJudgeAtImmerse);
}

void ImmerseModeCtrl::SetCurScoreViewShow(bool show) {
  // Outside the mode the view stays hidden, even when asked to show.
  curScoreView->SetShown(show && on_);
}

// Beside the board, whose territory it explains: in the wider strip, a little above the middle; above it on
// phones.
QRectF ImmerseModeCtrl::ScoreStrip() const {
  const QQuickItem* strip = ScoreRegion();
  // Whole units: a height of 1085 gives 180, as 1080 does.
  const double up = layout_.landscape ? static_cast<int>(laidOut_.height()) / 6 : 0;
  return QRectF(strip->position(), strip->size()).translated(0, -up);
}

const QQuickItem* ImmerseModeCtrl::ScoreRegion() const {
  // Portrait takes the top strip. In landscape the wider one wins, and side 1 if they are equal.
  const bool first = !layout_.landscape || remainRegion1_->width() >= remainRegion2_->width();
  return first ? remainRegion1_ : remainRegion2_;
}

// Finds the lowest bottom edge among the panels that end in the upper half of the window, or 0
// without one. At a height of 1080, bottoms of 200, 400 and 700 give 400, since 700 lies below
// 540.
double ImmerseModeCtrl::ScoreTop() const {
  double top = 0;
  if (!layout_.landscape) return top;
  for (const QQuickItem* panel : ScoreRegion()->childItems()) {
    // Mapped into the layer, because a panel's own rectangle knows nothing of its position and
    // scale.
    const double bottom = panel->mapRectToItem(layer_, panel->boundingRect()).bottom();
    if (bottom < laidOut_.height() / 2) top = std::max(top, bottom);
  }
  return top;
}
