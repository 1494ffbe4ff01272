#include "ui/shell/screen_resolution.h"

#include <QCoreApplication>
#include <QCursor>
#include <QMouseEvent>
#include <QScreen>
#include <QTimer>

#include "platform/profile.h"

QRect ScreenResolution::DefaultRect(const QSize& screen, int taskBarHeight) {
  const bool large = screen.height() >= 1081 && screen.width() > 1920;
  const int height = large ? 1040 : 728;
  const int width = static_cast<int>((large ? 1.846 : 1.406) * height) + 1;
  return {screen.width() / 2 - width / 2, (screen.height() - taskBarHeight) / 2 - height / 2, width, height};
}

void ScreenResolution::SetWindow(QWindow* window) {
  window_ = window;
  isMax_ = isFull_ = false;
  if (!window) return;
  connect(window, &QWindow::windowStateChanged, this, [this](Qt::WindowState state) {
    // On the way to the full screen some systems report a plain window for a moment.
    if (isFull_ || (state != Qt::WindowMaximized && state != Qt::WindowNoState)) return;
    isMax_ = state == Qt::WindowMaximized;
    emit maximised(isMax_);
  });
}

bool ScreenResolution::Manages() const {
  return window_ && !AppRoot::IsMobilePlat();
}

void ScreenResolution::SetStartInitialWindows() {
  SetWindowsTitleStatus(false);
  SetDefultWindows();
}

void ScreenResolution::SetWindowsTitleStatus(bool bShow) {
  if (Manages()) window_->setFlag(Qt::FramelessWindowHint, !bShow);
}

int ScreenResolution::GetTaskBarHeight() const {
  return window_ ? window_->screen()->geometry().height() - window_->screen()->availableGeometry().height()
                 : 0;
}

int ScreenResolution::GetTaskBarWidth() const {
  return window_ ? window_->screen()->geometry().width() - window_->screen()->availableGeometry().width() : 0;
}

void ScreenResolution::SetMinWindows() {
  if (Manages())
    window_->setWindowStates(window_->windowStates() | Qt::WindowMinimized);  // it comes back as it was
}

void ScreenResolution::SetMaxWindows() {
  if (!Manages()) return;
  isMax_ = true;
  isFull_ = false;
  window_->showMaximized();
}

void ScreenResolution::SetFullWindows() {
  if (!Manages()) return;
  isFull_ = true;
  // It stays maximised below: some systems maximise no window on its way back from the full screen.
  window_->setWindowStates(isMax_ ? Qt::WindowFullScreen | Qt::WindowMaximized : Qt::WindowFullScreen);
}

void ScreenResolution::SetRestoreWindows() {
  isFull_ = false;
  isMax_ ? SetMaxWindows() : SetNormalWindows();
}

void ScreenResolution::SetNormalWindows() {
  if (!Manages()) return;
  isMax_ = isFull_ = false;
  if (window_->isVisible()) window_->showNormal();
}

void ScreenResolution::SetDefultWindows() {
  if (!Manages()) return;
  SetNormalWindows();
  const QScreen* screen = window_->screen();
  const QRect free = screen->availableGeometry();
  QRect rect = DefaultRect(screen->size(), GetTaskBarHeight()).translated(screen->geometry().topLeft());
  rect.moveTopLeft({std::max(rect.x(), free.x()), std::max(rect.y(), free.y())});
  window_->setGeometry(rect & free);
  // Not every system tells how much room its panels leave, but each knows it when it maximises a window.
  if (!free.contains(rect)) window_->setWindowState(Qt::WindowMaximized);
}

void ScreenResolution::MoveWindow(int x, int y, int width, int height) {
  if (Manages()) window_->setGeometry(x, y, width, height);
}

void ScreenResolution::SetSize(const QSize& size) {
  if (!Manages()) return;
  isMax_ = isFull_ = false;
  window_->showNormal();
  window_->resize(size);
}

QRect ScreenResolution::GetWindowPos() const {
  return Manages() ? window_->geometry() : QRect();
}

void ScreenResolution::ComeToFront() {
  if (!window_) return;
  window_->setWindowStates(window_->windowStates() & ~Qt::WindowMinimized);
  window_->raise();
  window_->requestActivate();
}

bool ScreenResolution::MoveBySystem() {
  if (!Manages() || !window_->startSystemMove()) return false;
  ReleasePointer();
  return true;
}

void ScreenResolution::ResizeBySystem(Qt::Edges edges) {
  if (Manages() && !isMax_ && !isFull_ && window_->startSystemResize(edges)) ReleasePointer();
}

// Some systems keep the release of the button to themselves. What was pressed would go on waiting for it, and
// not notice the next press.
void ScreenResolution::ReleasePointer() {
  QTimer::singleShot(0, window_, [window = window_.data()] {
    const QPointF place = QCursor::pos();
    QMouseEvent release(QEvent::MouseButtonRelease, window->mapFromGlobal(place), place, Qt::LeftButton,
                        Qt::NoButton, Qt::NoModifier);
    QCoreApplication::sendEvent(window, &release);
  });
}
