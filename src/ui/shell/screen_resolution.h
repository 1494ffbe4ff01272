#pragma once

#include <QObject>
#include <QPointer>
#include <QRect>
#include <QWindow>

#include "engine/singleton.h"

// What the client does with its own window. Nothing happens while there is none, and on phones.
class ScreenResolution : public QObject, public SingletonBase<ScreenResolution> {
  Q_OBJECT

 public:
  // The window's place when it is neither maximised nor full screen, on a screen of this size.
  static QRect DefaultRect(const QSize& screen, int taskBarHeight);

  void SetWindow(QWindow* window);
  void SetStartInitialWindows();
  void SetWindowsTitleStatus(bool bShow);  // the system's own title bar
  int GetTaskBarHeight() const;
  int GetTaskBarWidth() const;
  void SetMinWindows();
  void SetMaxWindows();
  void SetFullWindows();
  void SetRestoreWindows();
  void SetNormalWindows();  // the size and place that it had before it was maximised or filled the screen
  void SetDefultWindows();
  void MoveWindow(int x, int y, int width, int height);
  void SetSize(const QSize& size);  // in its place, neither maximised nor full screen
  QRect GetWindowPos() const;

  void ComeToFront();

  // Leaves moving or resizing the window to the system, where it does that; false: move it yourself.
  bool MoveBySystem();
  void ResizeBySystem(Qt::Edges edges);

  bool IsMaxWindows() const { return isMax_; }
  bool IsFullWindow() const { return isFull_; }

 signals:
  void maximised(bool on);  // also when the system did it

 private:
  bool Manages() const;
  void ReleasePointer();

  QPointer<QWindow> window_;
  bool isMax_ = false, isFull_ = false;
};
