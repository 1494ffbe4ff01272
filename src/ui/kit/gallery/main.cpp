// Draws the gallery of controls into pictures, in both styles: kit_gallery FOLDER

#include <QGuiApplication>
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickView>
#include <QTest>
#include <QtQml/QQmlExtensionPlugin>

#include "ui/kit/gallery/gallery.h"
#include "ui/kit/theme/theme.h"

// Keeps the statically linked QML module in the program, so that the pages can import it.
Q_IMPORT_QML_PLUGIN(Client_KitPlugin)

static void Draw(const QString& page, QSize size, const QString& file) {
  // Declared before the view, so that it outlives the page bound to it.
  Gallery gallery;
  QQuickView view;
  view.engine()->addImportPath("qrc:/qml");
  view.setInitialProperties({{"view", QVariant::fromValue(&gallery)}});
  view.setResizeMode(QQuickView::SizeRootObjectToView);
  view.resize(size);
  view.setSource(QUrl("qrc:/gallery/" + page));
  view.show();
  // A page without such an item is drawn as it is. The reason given is Tab, as if the keyboard had
  // brought the focus there.
  if (auto* focused = view.rootObject()->findChild<QQuickItem*>("focused"))
    focused->forceActiveFocus(Qt::TabFocusReason);
  if (auto* popup = view.rootObject()->findChild<QQuickItem*>("popup"))
    popup->setVisible(file.contains("dark"));
  // The name of the picture decides what is open in it; the time button of the calendar is pressed
  // only for the dark one.
  if (file.contains("open")) {
    gallery.dropDown->SetOpen(true);
    gallery.calendar->OnSelect();
    if (file.contains("dark")) gallery.calendar->SelectTimeButton->Press();
  }
  // Lets opening and other animations finish before the picture is taken.
  QTest::qWait(400);
  view.grabWindow().save(file);
}

int main(int argc, char** argv) {
  // Both must be set before QGuiApplication is made, which reads the platform. Values that the
  // caller has set win.
  if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM")) qputenv("QT_QPA_PLATFORM", "offscreen");
  if (qEnvironmentVariableIsEmpty("QT_QUICK_BACKEND")) qputenv("QT_QUICK_BACKEND", "software");
  QGuiApplication app(argc, argv);
  const QString folder = argc > 1 ? QString::fromLocal8Bit(argv[1]) : ".";
  // Four pictures in each style, eight in all.
  for (const bool dark : {false, true}) {
    Theme::Inst().SetDark(dark);
    const QString style = dark ? "dark" : "light";
    Theme::Inst().SetPhone(false);
    Draw("Gallery.qml", {1280, 800}, folder + "/kit-" + style + ".png");
    Draw("Gallery.qml", {1280, 800}, folder + "/kit-open-" + style + ".png");
    Draw("Pictures.qml", {1280, 800}, folder + "/pictures-" + style + ".png");
    Theme::Inst().SetPhone(true);
    Draw("Gallery.qml", {375, 1500}, folder + "/kit-phone-" + style + ".png");
  }
}
