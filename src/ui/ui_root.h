#pragma once

#include <QImage>
#include <QSize>

class QQmlApplicationEngine;
class QQuickWindow;

// The window of the client: tab strip, pages, popups, tips and the load ring. Set the layout in AppRoot
// first.
class UiRoot {
 public:
  // Opens the window (or gives the one that is open). An empty size is the layout's own: 1280 x 800, on
  // phones 375 x 667.
  static QQuickWindow* Show(QSize size = {});
  // Instead of it, where another client has the data folder: a small window that says so.
  static void ShowAlreadyOpen();
  static void Close();  // before the application ends
  static QQuickWindow* Window();
  static QQmlApplicationEngine* Engine();

  // Fills the window with every shared control, tip and dialog, for looking at.
  static void ShowGallery();

  // What the window shows now, painted anew.
  static QImage Picture();
  static bool SavePicture(const QString& file) { return Picture().save(file); }
};
