/*
 * Opens a window for a test, inspects what is drawn in it and reports template faults when it
 * closes. Open() puts a message handler in place that gathers warnings, Look() may then be called
 * for any number of pictures, and Close() restores the handler and fails the test if something was
 * gathered. Each Open() needs its Close(), or the handler stays installed for later tests.
 */
#pragma once

#include <gtest/gtest.h>

#include <QDir>
#include <QQuickWindow>

#include "ui/ui_manager.h"
#include "ui/ui_root.h"

// Draws views in a window of their own, and checks what a picture can be checked for: no fault in a template,
// no text beyond the window. With PICTURES=folder in the environment the pictures are kept.
class TestPictures {
 public:
  static bool AreKept() { return qEnvironmentVariableIsSet("PICTURES"); }

  // A size with a positive width and height wins over `phone`; the default QSize is empty, so the
  // choice falls to 375x667 or 1280x800.
  void Open(bool phone, QSize size = {}) {
    Warnings().clear();
    previous_ = qInstallMessageHandler([](QtMsgType type, const QMessageLogContext&, const QString& text) {
      // Messages that don't name a .qml file are swallowed while the window is open; they don't
      // reach the previous handler.
      if (type < QtWarningMsg || !text.contains(QLatin1String(".qml"))) return;
      Warnings() << text;
      fprintf(stderr, "%s\n", qPrintable(text));
    });
    ASSERT_TRUE(UiRoot::Show(!size.isEmpty() ? size : phone ? QSize(375, 667) : QSize(1280, 800)));
  }
  void Close() {
    // The window goes first, so that faults raised while it is torn down are still gathered.
    UiRoot::Close();
    qInstallMessageHandler(previous_);
    EXPECT_TRUE(Warnings().isEmpty()) << Warnings().join('\n').toStdString();
  }
  void Look(const QString& name) {
    const QImage picture = UiRoot::Picture();
    EXPECT_FALSE(picture.isNull());
    CheckTexts(UiRoot::Window()->contentItem(), name);
    if (AreKept()) picture.save(QDir(qEnvironmentVariable("PICTURES")).filePath(name + ".png"));
  }

 private:
  // Static because Qt takes a plain function pointer as handler, which leaves the lambda no way to
  // capture an object.
  static QStringList& Warnings() {
    static QStringList warnings;
    return warnings;
  }
  static void CheckTexts(const QQuickItem* item, const QString& name) {
    // Stops for the whole subtree: what lies in a clipping item may reach beyond the window
    // without being seen there.
    if (!item->isVisible() || item->opacity() == 0 || item->clip()) return;
    if (item->inherits("QQuickText")) {
      const QRectF place = item->mapRectToScene(item->boundingRect());
      // One pixel of tolerance on each side: for 375x667 the allowed area runs from -1 to 376
      // across and from -1 to 668 down.
      const QRectF window(QPointF(-1, -1), QSizeF(UiRoot::Window()->size()) + QSizeF(2, 2));
      EXPECT_TRUE(place.isEmpty() || window.contains(place))
          << name.toStdString() << ": " << item->property("text").toString().toStdString();
    }
    for (const QQuickItem* child : item->childItems()) CheckTexts(child, name);
  }
  QtMessageHandler previous_ = nullptr;
};
