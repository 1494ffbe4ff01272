/*
 * Opens the gallery page in a window as the command line asks, then either runs the event loop or
 * paints one picture, where the result is 0 if it was saved and 1 if not. The platform profile is
 * set before the window is opened. The dark style and the samples go through the page, so they do
 * nothing when no page was made.
 */
#include <QtQml/qqmlextensionplugin.h>
#include <QCommandLineParser>
#include <QGuiApplication>

#include "engine/frame_loop.h"
#include "engine/singleton.h"
#include "platform/profile.h"
#include "ui/gallery/ui_gallery_view.h"
#include "ui/ui_manager.h"
#include "ui/ui_root.h"

Q_IMPORT_QML_PLUGIN(Client_KitPlugin)
Q_IMPORT_QML_PLUGIN(Client_UiPlugin)

// The window with the gallery in it; with --picture it is painted into a file instead of shown.
int main(int argc, char** argv) {
  QGuiApplication app(argc, argv);
  QCommandLineParser options;
  options.addHelpOption();
  options.addOptions({{"layout", "desktop or phone", "layout", "desktop"},
                      {"size", "of the window, as 1280x800", "size"},
                      {"open", "samples to open, separated by commas", "samples"},
                      {"empty", "no page at all"},
                      {"dark", "the dark style"},
                      {"picture", "file to paint into", "file"}});
  options.process(app);
  if (options.value("layout") == "phone") AppRoot::SetProfile(PlatformProfile::Phone());
  // 1280x800 splits in two and gives QSize(1280, 800); without the option the empty text splits
  // into one part, and the invalid QSize() is passed on.
  const QStringList size = options.value("size").split('x');
  if (!UiRoot::Show(size.size() == 2 ? QSize(size[0].toInt(), size[1].toInt()) : QSize())) return 1;

  UIGalleryView* gallery = nullptr;
  if (!options.isSet("empty")) gallery = UIManager::Inst().ShowUI<UIGalleryView>("UIGallery");
  if (gallery && options.isSet("dark")) gallery->togDark->SetIsOn(true);
  if (gallery && options.isSet("open"))
    for (const QString& sample : options.value("open").split(',')) gallery->Open(sample);

  int result = 0;
  if (options.isSet("picture")) {
    // app.exec() is not called on this path, so the frame loop is moved on by hand before
    // painting.
    FrameLoop::Inst().TickSeconds(0.2);
    result = UiRoot::SavePicture(options.value("picture")) ? 0 : 1;
  } else {
    FrameLoop::Inst().Start();
    result = app.exec();
    FrameLoop::Inst().Stop();
  }
  UiRoot::Close();
  Services::DropAll();
  return result;
}
