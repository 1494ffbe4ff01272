#include "game_view/board/chess_board_item.h"

#include <QGuiApplication>
#include <QPainter>
#include <QQuickWindow>
#include <QStyleHints>

#include "engine/frame_loop.h"

ChessBoardItem::ChessBoardItem(QQuickItem* parent) : QQuickPaintedItem(parent) {
  setAcceptedMouseButtons(Qt::LeftButton);
  setAcceptHoverEvents(true);
  setFlag(ItemIsFocusScope, false);
  setActiveFocusOnTab(true);
}

void ChessBoardItem::SetPart(ChessBoardBase* board) {
  if (board == board_) return;
  if (board_) disconnect(board_, nullptr, this, nullptr);
  board_ = board;
  if (board_) connect(board_, &ChessBoardBase::pictureChanged, this, [this] { update(); });
  TellArea();
  update();
  emit partChanged();
}

void ChessBoardItem::paint(QPainter* painter) {
  if (!board_) return;
  painter->resetTransform();  // the pictures are made for the screen's own pixels
  painter_.Draw(painter, board_->Geometry(), board_->Picture());
}

void ChessBoardItem::TellArea() {
  if (board_ && !size().isEmpty())
    board_->SetArea(size(), window() ? window()->effectiveDevicePixelRatio() : 1);
}

void ChessBoardItem::geometryChange(const QRectF& now, const QRectF& old) {
  QQuickPaintedItem::geometryChange(now, old);
  if (now.size() != old.size()) TellArea();
}

void ChessBoardItem::itemChange(ItemChange change, const ItemChangeData& data) {
  if (change == ItemSceneChange) {
    if (window_) window_->removeEventFilter(this);
    window_ = data.window;
    if (window_) window_->installEventFilter(this);
  }
  if (change == ItemSceneChange || change == ItemDevicePixelRatioHasChanged) TellArea();
  QQuickPaintedItem::itemChange(change, data);
}

// --- Input ---

void ChessBoardItem::mousePressEvent(QMouseEvent* event) {
  if (!board_) return event->ignore();
  const double now = FrameLoop::Inst().Time();
  if (BringsToFront())  // and so does its double
    deafUntil_ = now + QGuiApplication::styleHints()->mouseDoubleClickInterval() / 1000.0;
  if (now < deafUntil_) return;
  // Qt takes one finger only for a mouse, and that shall not be a thumb that rests on the wood.
  const bool isFinger = event->pointerType() == QPointingDevice::PointerType::Finger;
  if (isFinger && !board_->Geometry().PointAt(event->position())) return event->ignore();
  if (board_->IsDouble(event->position())) return;
  pressed_ = true;
  forceActiveFocus(Qt::MouseFocusReason);  // Enter confirms the stone
  setKeepMouseGrab(true);                  // a list around the board must not take the drag
  board_->PointerDown(event->position());
}

void ChessBoardItem::mouseMoveEvent(QMouseEvent* event) {
  if (board_) board_->PointerMove(event->position());
}

void ChessBoardItem::mouseReleaseEvent(QMouseEvent* event) {
  if (std::exchange(pressed_, false) && board_) board_->PointerUp(event->position());
}

// Two quick presses are two: the opponent's stone may have come between them.
void ChessBoardItem::mouseDoubleClickEvent(QMouseEvent*) {}

void ChessBoardItem::mouseUngrabEvent() {
  if (!std::exchange(pressed_, false) || !board_) return;
  board_->PointerUp({-1e6, -1e6});
}

void ChessBoardItem::hoverEnterEvent(QHoverEvent* event) {
  hoverMoveEvent(event);
}
void ChessBoardItem::hoverMoveEvent(QHoverEvent* event) {
  if (board_) board_->PointerMove(event->position());
}
void ChessBoardItem::hoverLeaveEvent(QHoverEvent*) {
  if (board_ && !pressed_) board_->PointerLeave();
}

void ChessBoardItem::wheelEvent(QWheelEvent* event) {
  if (board_ && board_->RaycastHit())
    emit board_->wheelTurned(event->angleDelta().y() / 120.0);
  else
    event->ignore();
}

void ChessBoardItem::keyPressEvent(QKeyEvent* event) {
  using Dir = ChessBoardBase::MoveDir;
  if (!board_ || !board_->CanPlayNow()) return event->ignore();
  // Who tries moves steps through them by the arrows, but for a stone that waits to be confirmed.
  if (board_->IsTry() && !board_->confirmLines->Visible()) return event->ignore();
  switch (event->key()) {
    case Qt::Key_Left:
      return board_->DropTipMoveKeyDown(Dir::Left);
    case Qt::Key_Right:
      return board_->DropTipMoveKeyDown(Dir::Right);
    case Qt::Key_Up:
      return board_->DropTipMoveKeyDown(Dir::Up);
    case Qt::Key_Down:
      return board_->DropTipMoveKeyDown(Dir::Down);
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Space:
      if (board_->confirmLines->Visible()) return board_->BtnConfirmClick();
      [[fallthrough]];
    default:
      event->ignore();
  }
}

// Whether a press was only meant for the window. The system may tell of either first, the press or that the
// window is in front.
bool ChessBoardItem::BringsToFront() const {
  constexpr double kSameClick = 0.1;
  return !window_->isActive() || FrameLoop::Inst().Time() - inFrontSince_ < kSameClick;
}

// A press anywhere else drops a stone that waits for confirmation; the panel that confirms it is no such
// place. And a second finger on the board means no stone at all.
bool ChessBoardItem::eventFilter(QObject*, QEvent* event) {
  if (event->type() == QEvent::FocusIn) inFrontSince_ = FrameLoop::Inst().Time();
  if (!board_ || !event->isPointerEvent()) return false;
  auto* pointer = static_cast<QPointerEvent*>(event);
  const auto holds = [pointer](const QQuickItem* item, int finger) {
    const QPointF at = pointer->point(finger).position();  // its scene is still the whole screen here
    return item && item->contains(item->mapFromScene(at));
  };
  int fingers = 0;
  bool isElsewhere = false;
  for (int i = 0; i < pointer->pointCount(); ++i) {
    const QEventPoint& point = pointer->point(i);
    fingers += board_->Geometry().PointAt(mapFromScene(point.position())).has_value();
    isElsewhere |=
        point.state() == QEventPoint::Released && !holds(this, i) && !holds(board_->bottomConfirmGo->item, i);
  }
  if (pressed_ && fingers > 1) mouseUngrabEvent();
  if (!pressed_ && isElsewhere && board_->confirmLines->Visible()) board_->PointerUpElsewhere();
  return false;
}
