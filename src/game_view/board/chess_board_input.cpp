// How the board takes moves. On phones a stone is placed by press, drag and release, three rows above the
// finger, so that the finger doesn't hide it; on the desktop by a click, with a ghost stone under the
// pointer. Either way the player may want to confirm each stone first.
#include <QGuiApplication>
#include <QLineF>
#include <QStyleHints>

#include <algorithm>

#include "board/rooms/room.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/settings/xml_setting.h"
#include "game_view/board/chess_board_base.h"
#include "platform/profile.h"

namespace {
constexpr int kFingerRows = 3;
constexpr double kFingerSlip = 12;       // at least, where the lines are close
constexpr double kHoverPause = 1;        // seconds after a stone in which no ghost shows
constexpr double kBanShown = 1;          // after a stone that the rules refuse
constexpr double kRegionAfterUp = 0.05;  // a tap's release still counts as on the board

// The values of the setting that says where to confirm.
enum ConfirmSwitch { kFollowButton = 0, kBottomPanel = 3 };
}  // namespace

void ChessBoardBase::ResetInputState() {
  noOtherSheild_ = true;
  // A press that was under way is forgotten, so its later release can't play a stone on the new
  // position.
  clickFromBoard_ = pointerDown_ = false;
  HideAllTipUI();
}

void ChessBoardBase::OnDisable() {
  ResetInputState();
}

void ChessBoardBase::SetIsTry(bool on) {
  isTry_ = on;
  HideAllTipUI();
}

// --- Pointer ---

void ChessBoardBase::Act(Edge edge, const QPointF& position) {
  // The position and the held state last until the next event, so that Update can go on working
  // with them.
  pointer_ = position;
  edge_ = edge;
  if (edge != Edge::None) pointerDown_ = edge == Edge::Down;
  CheckDrop();
  // An edge is good for one check. If it stayed set, Update would find the same press again in
  // each frame and could play more than one stone.
  edge_ = Edge::None;
}

void ChessBoardBase::PointerDown(const QPointF& position) {
  // The release of the previous tap may still have its timer running, which would mark the pointer
  // as gone in the middle of this press.
  FrameLoop::Inst().Cancel(this, u"LeaveRegion"_s);
  isInBoardRegion_ = pointerInside_ = true;
  // Stored before the signal, so that listeners already find the new position.
  pointer_ = position;
  emit pointerPressed();
  Act(Edge::Down, position);
}

void ChessBoardBase::PointerMove(const QPointF& position) {
  isInBoardRegion_ = pointerInside_ = true;
  Act(Edge::None, position);
}

void ChessBoardBase::PointerUp(const QPointF& position) {
  FrameLoop::Inst().After(
      this, kRegionAfterUp, [this] { isInBoardRegion_ = false; }, u"LeaveRegion"_s);
  Act(Edge::Up, position);
}

void ChessBoardBase::PointerUpElsewhere() {
  // While clickFromBoard_ is set, the press began on the board and its own release will settle the
  // preview.
  if (confirmLines->Visible() && !clickFromBoard_) HideAllTipUI();
}

void ChessBoardBase::PointerLeave() {
  isInBoardRegion_ = pointerInside_ = false;
  // Only the ghost goes. A stone that waits for confirmation stays, since the pointer has to leave
  // the board to reach the panel.
  HideDropTip();
}

// It may have slipped onto the next point. Before a stone was played nothing is doubled: the turn may have
// come between two presses.
bool ChessBoardBase::IsDouble(const QPointF& position) const {
  // Qt gives milliseconds: with 400, a press 0.3 seconds after the stone and a third of a cell
  // away is a double, and one 0.5 seconds after it is not. The start value of playedTime_ lies far
  // enough back that no press is a double before the first stone.
  const double interval = QGuiApplication::styleHints()->mouseDoubleClickInterval() / 1000.0;
  return FrameLoop::Inst().Time() - playedTime_ < interval &&
         QLineF(position, playedAt_).length() < PieceSize() / 2;
}

void ChessBoardBase::Tap(int x, int y) {
  // Press and release share one position, so on a phone the stone lands on the point itself and
  // not three rows above.
  const QPointF position = geometry_.PositionOf(x, y);
  PointerDown(position);
  PointerUp(position);
}

void ChessBoardBase::SetCovered(bool covered) {
  noOtherSheild_ = !covered;
  // CheckDrop does nothing while the board is covered, so the ghost would otherwise stay where it
  // was.
  if (covered) HideDropTip();
}

// Between events the pointer may still matter: the turn comes to the player while the button is held, or the
// pause after a stone ends.
void ChessBoardBase::Update() {
  if (pointerInside_) CheckDrop();
}

void ChessBoardBase::CheckDrop() {
  if (!boardView_ || !boardView_->IsActiving() || !noOtherSheild_) return;
  if (!boardView_->NowCanDropPiece()) {
    // The turn went away during the press: the release ends it without a stone and removes its
    // preview. A preview that no press holds is left alone here.
    if (edge_ == Edge::Up && std::exchange(clickFromBoard_, false)) HideAllTipUI();
    return HideDropTip();
  }
  if (AppRoot::IsMobilePlat())
    CheckMobile();
  else
    CheckDesktop();
}

void ChessBoardBase::CheckMobile() {
  QPoint point;
  // The hit area reaches three rows below the board. On 19 lines a finger in row 21 can thus still
  // aim at row 18, the lowest.
  const bool hit = MobileRaycastHit(&point);
  if (edge_ == Edge::Down && hit) {
    // Those extra rows are only for dragging; a press that starts there chooses nothing.
    if (point.y() >= picture_.size) return;
    target_ = pressedPoint_ = point;
    pressedAt_ = pointer_;
    clickFromBoard_ = true;
    DropPieceMover(point.x(), point.y(), false);
  }
  // Act clears pointerDown_ before a release is checked, so lifting the finger skips this block
  // and keeps the last target.
  if (pointerDown_ && hit && clickFromBoard_) {
    // A finger that stays in its row points at the stone itself; in another row, at the one three rows
    // higher. One that only slips over a border hasn't left its point.
    const QPointF way = pointer_ - pressedAt_;
    // With cells of 19 the limit is 12, with cells of 40 it is 20. Each direction is judged by
    // itself.
    const double slip = std::max(PieceSize() / 2, kFingerSlip);
    if (std::abs(way.x()) <= slip) point.setX(pressedPoint_.x());
    if (std::abs(way.y()) <= slip) point.setY(pressedPoint_.y());
    // Once the target has jumped up, returning to the first row doesn't bring it back: pressed at
    // (9, 9), a finger in row 10 aims at (9, 7), and back in row 9 at (9, 6).
    const bool isInRow = point.y() == pressedPoint_.y() && target_.y() == point.y();
    if (isInRow && point == target_) return;
    // Near the top the target stops at row 0, so the rows 0 to 3 all aim there.
    target_ = isInRow ? point : QPoint(point.x(), std::max(point.y() - kFingerRows, 0));
    DropPieceMover(target_.x(), target_.y(), true);
    if (NeedConfirmDrop()) ShowConfirmModule(target_.x(), target_.y(), false);
  }
  if (edge_ != Edge::Up) return;
  // A release off the board, or one whose press didn't begin on it, cancels whatever is previewed.
  // With confirmation the button beside the stone appears only at this point, not during the drag.
  if (clickFromBoard_ && hit) {
    if (NeedConfirmDrop())
      ShowConfirmModule(target_.x(), target_.y(), true);
    else
      RealDropPiece(target_.x(), target_.y(), ColorToMove());
  } else {
    HideAllTipUI();
  }
  HideFinger();
  clickFromBoard_ = false;
}

// Without confirmation the press itself plays. With it, the press sets a preview that follows the
// pointer while the button is held, and the confirm button plays the stone.
void ChessBoardBase::CheckDesktop() {
  const bool confirm = NeedConfirmDrop();
  QPoint point;
  const bool legal = RaycastHit(&point);
  if (edge_ == Edge::Down && !legal) {
    // RaycastHit fills in the point even when it may not be played, and the second call makes sure
    // there was one. The mark appears only if the rules refuse the point.
    if (RaycastHit() && !CanPutStone(point.x(), point.y())) Refuse(point);
  } else if (edge_ == Edge::Down && !confirm) {
    RealDropPiece(point.x(), point.y(), ColorToMove());
  } else if (pointerDown_ && confirm && legal) {
    // Update comes here in each frame while the button is held, so the preview is rebuilt only for
    // a new point.
    const bool moved = point != target_ || !confirmLines->Visible();
    clickFromBoard_ |= edge_ == Edge::Down;
    target_ = point;
    if (moved) DropPieceMover(point.x(), point.y(), false);
    ShowConfirmModule(point.x(), point.y(), true);
  } else if (edge_ == Edge::Up) {
    // A preview can appear without a press that counted, when the turn comes while the button is
    // already down. Such a one goes with the release; one that was pressed for stays to be
    // confirmed.
    if (!clickFromBoard_) HideLine(), HideConfirmModule();
    clickFromBoard_ = false;
  }
  if (!confirm) RefreshDropTipState();
}

// --- Where the pointer is ---

bool ChessBoardBase::CheckBoardCanClick() const {
  return boardView_ && boardCanClick_ && boardView_->IsActiving();
}
bool ChessBoardBase::CanPlayNow() const {
  return CheckBoardCanClick() && boardView_->NowCanDropPiece();
}

std::optional<QPoint> ChessBoardBase::PointUnderPointer(int extraRows) const {
  // After the pointer has left, its last position is still stored but no longer counts.
  return pointerInside_ ? geometry_.PointAt(pointer_, extraRows) : std::nullopt;
}

bool ChessBoardBase::MobileRaycastHit(QPoint* point) {
  if (!CheckBoardCanClick() || !noOtherSheild_) return false;
  const auto hit = PointUnderPointer(kFingerRows);
  if (hit) *point = *hit;
  return hit.has_value();
}

bool ChessBoardBase::RaycastHit() {
  return CheckBoardCanClick() && noOtherSheild_ && PointUnderPointer();
}

bool ChessBoardBase::RaycastHit(QPoint* point) {
  const auto hit = RaycastHit() ? PointUnderPointer() : std::nullopt;
  // The mark for a refused point goes as soon as the pointer is elsewhere, without waiting for its
  // timer.
  if (!hit || *hit != goBanDrop->Point()) HideBanDrop();
  if (!hit) return false;
  *point = *hit;
  // A stone of the game has a round of 0 or more and blocks its point. Try mode accepts any point
  // here, and RealDropPiece still asks the screen.
  return isTry_ || (rounds_[hit->y() * BS_MAX + hit->x()] < 0 && CanPutStone(hit->x(), hit->y()));
}

StoneColor ChessBoardBase::ColorToMove() const {
  Room* room = CurRoom();
  return room ? room->GetCurChessData().boardData().GetCurrStone() : StoneColor::SC_BLACK;
}

// --- Preview ---

void ChessBoardBase::DropPieceMover(int x, int y, bool needShowFinger) {
  ShowMobileDropTip(x, y, ColorToMove(), needShowFinger);
}

void ChessBoardBase::ShowMobileDropTip(int x, int y, StoneColor color, bool needShowFinger) {
  // Despite the name this serves the desktop and the arrow keys too.
  confirmLines->ShowAt(x, y);
  linesCross->SetVisible(NeedConfirmDrop());
  const bool legal = CanPutStone(x, y);
  goCurDropPiece->ShowAt(x, y, color);
  // The ghost is placed even where no stone may go, so its point stays current. There it is
  // hidden, both confirm buttons are locked and the ban mark shows instead.
  goCurDropPiece->SetVisible(legal);
  btnConfirmBoard->SetInteractable(legal);
  bottomConfirmGo->btnConfirm->SetInteractable(legal);
  legal ? HideBanDrop() : ShowBanMark({x, y});
  fingerRect->ShowAt(x, y);
  fingerRect->SetVisible(needShowFinger);
}

void ChessBoardBase::DropTipMoveKeyDown(MoveDir dir) {
  // The steps are indexed by MoveDir, so their order must match Left, Right, Up, Down; y grows
  // downwards.
  static constexpr QPoint kSteps[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
  if (!CanPlayNow()) return HideAllTipUI();
  // Without a preview the first key starts from the middle and still moves: on 19 lines, Left
  // gives (8, 9).
  if (!confirmLines->Visible()) target_ = {picture_.size / 2, picture_.size / 2};
  const QPoint next = target_ + kSteps[static_cast<int>(dir)];
  const int last = picture_.size - 1;
  target_ = {std::clamp(next.x(), 0, last), std::clamp(next.y(), 0, last)};
  DropPieceMover(target_.x(), target_.y(), false);
  if (NeedConfirmDrop()) ShowConfirmModule(target_.x(), target_.y(), true);
}

void ChessBoardBase::HideAllTipUI() {
  HideDropTip();
  HideFinger();
  HideLine();
  HideConfirmModule();
  HideBanDrop();
}

// --- Confirming ---

void ChessBoardBase::InitConfirmModule() {
  // This is read once, during Create, so a screen that doesn't want the buttons connected must say
  // so earlier.
  if (!useConfirmModule_) return;
  btnConfirmBoard->OnClick(this, [this] { BtnConfirmClick(); });
  bottomConfirmGo->btnConfirm->OnClick(this, [this] { BtnConfirmClick(); });
  const std::pair<UIButton*, MoveDir> arrows[] = {{bottomConfirmGo->btnLeft, MoveDir::Left},
                                                  {bottomConfirmGo->btnRight, MoveDir::Right},
                                                  {bottomConfirmGo->btnUp, MoveDir::Up},
                                                  {bottomConfirmGo->btnDown, MoveDir::Down}};
  // Each handler takes its own copy of the direction, as the loop variable is gone by the time of
  // a click.
  for (const auto& [button, dir] : arrows)
    button->OnClick(this, [this, dir = dir] { DropTipMoveKeyDown(dir); });
}

bool ChessBoardBase::NeedConfirmDrop() const {
  if (!boardView_ || !useConfirmModule_) return false;
  const SettingType type = boardView_->UseSettingMode();
  // In the mode All a stone is played without asking, whatever the settings.
  if (type == SettingType::All) return false;
  const XmlSetting& setting = XmlSetting::Inst();
  const auto bySize = [&] {
    // Sizes other than 19, 13 and 9 have no setting of their own and are played without
    // confirmation.
    return picture_.size == BS_19   ? setting.m_PutStoneConfirmPlayer
           : picture_.size == BS_13 ? setting.m_PutStoneConfirmPlayer13
                                    : picture_.size == BS_9 && setting.m_PutStoneConfirmPlayer9;
  };
  const bool wanted = type == SettingType::Live  ? setting.m_PutStoneConfirmTry
                      : type == SettingType::Lad ? setting.m_PutStoneConfirmLad
                                                 : bySize();
  // The screen has the last word and can turn confirmation off, but not on.
  return wanted && boardView_->ShowConfirmDrop();
}

void ChessBoardBase::ShowConfirmModule(int x, int y, bool showFollowBtn) {
  const bool follow = XmlSetting::Inst().m_putStoneSwitch == kFollowButton;
  // Any value but 0 leads to the bottom panel, which is shown already during a drag, unlike the
  // button.
  bottomConfirmGo->SetVisible(!follow);
  confirmPlace->ShowAt(x, y);
  btnConfirmBoard->SetVisible(follow && showFollowBtn);
}

void ChessBoardBase::HideConfirmModule() {
  btnConfirmBoard->Hide();
  bottomConfirmGo->Hide();
  noOtherSheild_ = true;  // the pointer was over a button that is gone
}

void ChessBoardBase::BtnConfirmClick() {
  // The turn may have passed since the stone was chosen.
  if (!confirmLines->Visible() || !CanPlayNow()) return HideAllTipUI();
  // The position may have changed under the preview. Drawing it again locks the buttons and shows
  // the ban mark.
  if (!CanPutStone(target_.x(), target_.y())) return DropPieceMover(target_.x(), target_.y(), false);
  RealDropPiece(target_.x(), target_.y(), ColorToMove());
}

void ChessBoardBase::Refuse(const QPoint& point) {
  ShowBanMark(point);
  FrameLoop::Inst().After(
      this, kBanShown, [this] { HideBanDrop(); }, u"HideBanDrop"_s);
}

void ChessBoardBase::RealDropPiece(int x, int y, StoneColor color) {
  if (!CanPutStone(x, y)) return Refuse({x, y});
  // The stone is drawn before the screen is told, so the player sees it at once; the screen's
  // refresh then sets the true position.
  DropAPiece(x, y, color);
  RefreshDropTipCoolDown();
  // This is the pointer's place and not the stone's, because on a phone the two can be three rows
  // apart and IsDouble compares pointer places.
  playedAt_ = pointer_;
  playedTime_ = FrameLoop::Inst().Time();
  boardView_->HideTrend();
  // The screen may close in answer to the move and take the board with it, so no member may be
  // touched afterwards without this check.
  const QPointer<ChessBoardBase> alive(this);
  boardView_->DoDropPiece(x, y, color);
  if (alive) HideAllTipUI();
}

// --- The ghost stone under the pointer ---

void ChessBoardBase::RefreshDropTipCoolDown() {
  downPointTime_ = FrameLoop::Inst().Time();
}

void ChessBoardBase::RefreshDropTipState() {
  QPoint point;
  // Where no stone may go there is no ghost, and a release there doesn't restart the pause, so
  // over the stone just played it runs from the press.
  if (!RaycastHit(&point) || !CanPutStone(point.x(), point.y())) return HideDropTip();
  if (edge_ == Edge::Up) {
    HideDropTip();
    // A release on a free point at second 5.2 holds the ghost back until 6.2. Until then Update
    // keeps checking, so it appears even if the pointer rests.
    RefreshDropTipCoolDown();
  }
  if (FrameLoop::Inst().Time() - downPointTime_ >= kHoverPause) ShowCubeDropTip(point, ColorToMove());
}

void ChessBoardBase::ShowCubeDropTip(const QPoint& point, StoneColor color) {
  // The point of the last stone gets no ghost, even if that stone has gone again, until one has
  // been shown on another point.
  if (point == lastDrop_) return;
  lastDrop_ = {-1, -1};
  goCurDropTip->ShowAt(point.x(), point.y(), color);
}
