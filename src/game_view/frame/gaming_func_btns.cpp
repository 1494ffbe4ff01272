/*
 * Builds a row of function buttons from a list of types and passes each press to the matching
 * operation of the screen. InitFunc has to come first: it stores the screen, makes the buttons and
 * sizes wanted_, which runs parallel to them by position. Whether a button is seen depends on that
 * wish and on its place: first row, or overflow while the toggle is on or the UI is the PC's.
 * ShowOverflow works this out anew whenever a wish, the column count or the toggle changes.
 */
#include "game_view/frame/gaming_func_btns.h"

#include <QGuiApplication>
#include <QPointerEvent>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "platform/profile.h"
#include "ui/tips/reply_ring.h"
#include "ui/ui_manager.h"

namespace {

using Operation = void (IGamingFuncButtons::*)();
// Indexed by the value of GamingFuncType. None takes the null at 0, which Click keeps out by
// starting at 1.
constexpr Operation kOperations[] = {
    nullptr,
    &IGamingFuncButtons::OnSurrender,
    &IGamingFuncButtons::OnApplyCount,
    &IGamingFuncButtons::OnSmartJudge,
    &IGamingFuncButtons::OnTrendJudge,
    &IGamingFuncButtons::OnDraw,
    &IGamingFuncButtons::OnRegret,
    &IGamingFuncButtons::OnPauseOnHand,
    &IGamingFuncButtons::OnForceCount,
    &IGamingFuncButtons::OnCallGM,
    &IGamingFuncButtons::OnShieldInfo,
    &IGamingFuncButtons::OnDeletePiece,
    &IGamingFuncButtons::OnJudgeWinner,
    &IGamingFuncButtons::OnModifyGameInfo,
    &IGamingFuncButtons::OnImmerseMode,
};
// ImmerseMode is 14, so 15 entries are required. Only the number is checked: two swapped entries
// would still compile.
static_assert(std::size(kOperations) == static_cast<size_t>(GamingFuncType::ImmerseMode) + 1,
              "every function needs its operation, in the order of GamingFuncType");

enum Style { kOverflow = 1, kNormal = 2, kSwitchedOn = 3 };

// Draw is 5, for example, and gets the key Gaming_Func_5.
QString LabelKey(GamingFuncType type) {
  return u"Gaming_Func_%1"_s.arg(static_cast<int>(type));
}

}  // namespace

GamingFuncBtns::GamingFuncBtns(QObject* parent) : UIControllerBase(parent) {
  togManage->Hide();
  togManage->OnChange(this, [this] {
    FrameLoop::Inst().Cancel(this, u"HideFuncBtns"_s);  // an earlier press must not close what this one opens
    ShowOverflow();
  });
}

void GamingFuncBtns::InitFunc(const std::vector<GamingFuncType>& typeList, IGamingFuncButtons* view) {
  gamingView_ = view;
  // One entry for each button, all wanted at first. ShowOverflow reads this by position, so it
  // must be as long as the row.
  wanted_.assign(typeList.size(), true);
  std::vector<QObject*> rows;
  for (const GamingFuncType type : typeList) {
    auto* button = new GamingFuncButton(type, this);
    button->SetText(LanguageManager::Inst().GetText(LabelKey(type)));
    button->OnClick(this, [this, type] { Click(type); });
    rows.push_back(button);
  }
  buttons->Fill(rows);
  for (int i = 0; i < buttons->Count(); ++i)
    buttons->Object<GamingFuncButton>(i)->SetStyle(i < columns_ ? kNormal : kOverflow);
  ShowOverflow();
}

void GamingFuncBtns::Click(GamingFuncType type) {
  const auto index = static_cast<size_t>(type);
  if (!gamingView_ || index < 1 || index >= std::size(kOperations)) return;
  // The overflow closes before the operation runs, whatever the operation then does with the
  // buttons.
  HideFuncBtns();
  if (type == GamingFuncType::ApplyCount) ShowRingUntilReply();
  (gamingView_->*kOperations[index])();
}

// Searches the row from the front, so of two buttons with the same type the first is found.
GamingFuncButton* GamingFuncBtns::GetFuncBtnGo(GamingFuncType type) const {
  if (buttons->Empty()) Log::Error(u"按钮字典为空"_s);
  for (int i = 0; i < buttons->Count(); ++i)
    if (auto* button = buttons->Object<GamingFuncButton>(i); button && button->type == type) return button;
  return nullptr;
}

// An empty optional leaves that property as it is: {} with false hides the button but doesn't
// touch whether it can be pressed.
void GamingFuncBtns::SetButtonState(GamingFuncType type, std::optional<bool> able,
                                    std::optional<bool> visable) {
  GamingFuncButton* button = GetFuncBtnGo(type);
  if (!button) return;
  if (able) button->SetInteractable(*able);
  if (!visable) return;
  // The wish is stored, not applied directly: a wanted button in the overflow still waits for the
  // toggle.
  wanted_[buttons->IndexOf(button)] = *visable;
  ShowOverflow();
}

void GamingFuncBtns::ChangeBtnShowType(GamingFuncType type, int style) {
  if (GamingFuncButton* button = GetFuncBtnGo(type)) button->SetStyle(style);
}

// ShieldInfo is 10, so cancel leads to the key Gaming_Func_10_Cancel, and false to Gaming_Func_10.
void GamingFuncBtns::SetButtonText(GamingFuncType type, bool cancel) {
  SetButtonText(type, cancel ? LabelKey(type) + u"_Cancel"_s : LabelKey(type));
}

void GamingFuncBtns::SetButtonText(GamingFuncType type, const QString& key) {
  if (GamingFuncButton* button = GetFuncBtnGo(type)) button->SetText(LanguageManager::Inst().GetText(key));
}

void GamingFuncBtns::ShowTrendState(bool shown) {
  ChangeBtnShowType(GamingFuncType::TrendJudge, shown ? kSwitchedOn : kNormal);
  SetButtonText(GamingFuncType::TrendJudge, shown ? u"关闭形势"_s : u"形势判断"_s);
}

// --- What doesn't fit the first row ---

void GamingFuncBtns::SetMaxColumn(int columns) {
  if (columns < 1 || columns == columns_) return;
  for (int i = 0; i < buttons->Count(); ++i) {
    auto* button = buttons->Object<GamingFuncButton>(i);
    // A button that is switched on keeps its style. The others follow their position: with four
    // buttons and columns going from 5 to 2, the last two become overflow.
    if (button->Style() == kNormal || button->Style() == kOverflow)
      button->SetStyle(i < columns ? kNormal : kOverflow);
  }
  columns_ = columns;
  ShowOverflow();
  emit columnsChanged();
}

// Hidden buttons keep their position, so hiding one in the first row doesn't move a later one up
// into it.
void GamingFuncBtns::ShowOverflow() {
  const bool all = AppRoot::IsPCUI() || togManage->IsOn();
  for (int i = 0; i < buttons->Count(); ++i)
    buttons->Object<GamingFuncButton>(i)->SetVisible(wanted_[i] && (i < columns_ || all));
  togManage->SetVisible(!AppRoot::IsPCUI() && buttons->Count() > columns_);
}

// Not while it is down: a slow press on one of the buttons must still reach it.
void GamingFuncBtns::PointerWentUp() {
  // The call is booked under a name, by which a change of the toggle can cancel it.
  if (togManage->IsOn())
    FrameLoop::Inst().After(
        this, 0.3, [this] { HideFuncBtns(); }, u"HideFuncBtns"_s);
}

void GamingFuncBtns::OnEnable() {
  qApp->installEventFilter(this);
}
void GamingFuncBtns::OnDisable() {
  qApp->removeEventFilter(this);
}

bool GamingFuncBtns::eventFilter(QObject* object, QEvent* event) {
  const auto type = event->type();
  // A filter on the application meets the same press again for each object it is delivered to.
  // Counting windows alone handles it once.
  if (!object->isWindowType()) return false;
  // The press that opens them doesn't close them again.
  if (type == QEvent::MouseButtonPress || type == QEvent::TouchBegin) wasOpen_ = togManage->IsOn();
  if ((type == QEvent::MouseButtonRelease || type == QEvent::TouchEnd) && wasOpen_) PointerWentUp();
  // The event is only watched; it goes on to its receiver.
  return false;
}
