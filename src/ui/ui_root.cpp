/*
 * Builds the client's window from QML, places UIManager's root item in it and takes both apart
 * again. Show() goes from renderer and theme to the engine, the window, the size and at last the
 * manager's templates; each stage leans on the one before. The engine and a guarded window pointer
 * are shared by all of UiRoot's functions. RootState is what the QML side sees: it offers tips,
 * ring and dialogs, and passes key, resize and close requests back to C++. Close() runs the other
 * way, with the views going before the engine.
 */
#include "ui/ui_root.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QDir>
#include <QQmlApplicationEngine>
#include <QQuickWindow>
#include <QScreen>

#include "engine/literals.h"
#include "platform/native_utils_wrapper.h"
#include "platform/profile.h"
#include "ui/kit/theme/theme.h"
#include "ui/root_state.h"
#include "ui/shell/key_guard.h"
#include "ui/shell/pc_screen_manager.h"
#include "ui/shell/screen_resolution.h"
#include "ui/shell/ui_pc_window_view.h"
#include "ui/tips/ui_dialog_timer.h"
#include "ui/ui_manager.h"

// --- RootState ---

RootState::RootState(QObject* parent)
    : QObject(parent),
      tips(UIManager::Inst().FloatTips()),
      ring(UIManager::Inst().LoadRing()),
      dialogs(TimedDialogs::Inst().rows),
      chooser(&FileChooser::Inst()),
      tabbed(AppRoot::IsPCUI()) {
  connect(&UIManager::Inst(), &UIManager::backgroundShownChanged, this, &RootState::SetCovered);
}

void RootState::PressEsc() {
  UIManager::Inst().PressEsc();
}
// The edges arrive as the sum of Qt::Edge bits: right (4) and bottom (8) give 12 for the lower
// right corner.
void RootState::Resize(int edges) {
  ScreenResolution::Inst().ResizeBySystem(Qt::Edges::fromInt(edges));
}

void RootState::Close() {
  UIPCWindowView::AskToQuit();
}

// --- UiRoot ---

namespace {
QQmlApplicationEngine* engine = nullptr;
// Becomes null by itself when the engine deletes its root objects, so after Close() the window
// counts as not open.
QPointer<QQuickWindow> window;
constexpr int kSystemFrame = 40;  // the title bar that a phone's window has on a desktop

// Needs a window. Keeps the manager's root and PCScreenManager at the same size.
void FollowSize() {
  const QSizeF size(window->width(), window->height());
  UIManager::Inst().Root()->setSize(size);
  PCScreenManager::Inst().SetScreenSize(size);
}

// Without a graphics device Qt would take OpenGL in software, which needs several times the memory and the
// processor time of its own renderer.
void ChooseRenderer() {
  // A choice made in the environment wins over the guess below.
  for (const char* choice : {"QT_QUICK_BACKEND", "QSG_RHI_BACKEND", "QMLSCENE_DEVICE"})
    if (qEnvironmentVariableIsSet(choice)) return;
  // QDir::System is needed to list device nodes. A folder that doesn't exist gives an empty list
  // and counts as no device.
  const auto has = [](const QString& folder, const QStringList& names) {
    return !QDir(folder).entryList(names, QDir::System).isEmpty();
  };
  // "renderD*" takes renderD128, and "nvidia?" takes nvidia0 but not nvidiactl, as the question
  // mark stands for exactly one character.
  if (!has(u"/dev/dri"_s, {u"renderD*"_s}) && !has(u"/dev"_s, {u"nvidia?"_s, u"dxg"_s}))
    QQuickWindow::setGraphicsApi(QSGRendererInterface::Software);
}
}  // namespace

QQuickWindow* UiRoot::Window() {
  return window;
}
QQmlApplicationEngine* UiRoot::Engine() {
  return engine;
}

QQuickWindow* UiRoot::Show(QSize size) {
  // With a window already open, the size asked for is ignored.
  if (window) return window;
  // Qt accepts a graphics API only before the first QQuickWindow is made, so this comes before the
  // engine loads anything.
  ChooseRenderer();
  Theme::Inst().SetPhone(!AppRoot::IsPCUI());
  Theme::Inst().Attach();
  engine = new QQmlApplicationEngine;
  engine->addImportPath(u"qrc:/qml"_s);
  auto& ui = UIManager::Inst();
  // Has to be set before load(), which hands it to the root object. The engine is the parent of
  // the state and deletes it.
  engine->setInitialProperties({{u"state"_s, QVariant::fromValue(new RootState(engine))}});
  engine->load(QUrl(u"qrc:/qml/Client/Ui/RootWindow.qml"_s));
  // load() returns nothing; a failure shows only as an empty list. Close() then removes the
  // engine, so a later Show() starts afresh.
  if (engine->rootObjects().isEmpty()) {
    Close();
    return nullptr;
  }
  window = qobject_cast<QQuickWindow*>(engine->rootObjects().constFirst());
  ui.Root()->setParentItem(window->contentItem());
  QObject::connect(window, &QWindow::widthChanged, &ui, FollowSize);
  QObject::connect(window, &QWindow::heightChanged, &ui, FollowSize);
  new KeyGuard(window);
  qApp->installEventFilter(ui.Root());  // a PressGuard, which has to be asked before the window's overlay
  AndroidHelper::SetToaster([](const QString& text) { UIManager::Inst().ShowFloatOnTip(text); });
  NativeUtilsWrapper::SetPicker([](NativeUtilsWrapper::Kind kind, NativeUtilsWrapper::Receiver done) {
    // The filter for pictures alone has no gif; that comes only with the videos.
    const bool videos = kind == NativeUtilsWrapper::Kind::PictureOrVideo;
    FileChooser::Inst().Choose(
        {.title = videos ? u"选择图片或视频"_s : u"选择图片"_s,
         .filters = {videos ? u"图片和视频 (*.jpg *.jpeg *.png *.gif *.mp4 *.avi *.mov)"_s
                            : u"图片文件 (*.jpg *.jpeg *.png)"_s}},
        std::move(done));
  });

  auto& resolution = ScreenResolution::Inst();
  resolution.SetWindow(window);
  // Without a size, the tabbed layout takes its own start window, and a phone's window is cut to
  // fit the screen: with 700 of usable height, 667 becomes min(667, 700 - 40) = 660. A given size
  // skips both and is applied below.
  if (AppRoot::IsPCUI() && size.isEmpty())
    resolution.SetStartInitialWindows();
  else if (AppRoot::IsPCUI())
    resolution.SetWindowsTitleStatus(false);
  else if (size.isEmpty())
    window->setHeight(
        std::min(window->height(), window->screen()->availableGeometry().height() - kSystemFrame));
  if (!size.isEmpty()) window->resize(size);
  // The signals tell of changes only, so the first size is passed on by hand.
  FollowSize();
  ui.SetEngine(engine);
  window->setVisible(true);  // show() would forget that it is maximised
  return window;
}

// Leaves the window pointer unset, so Window() stays null and Picture() empty, while Close() still
// removes the engine.
void UiRoot::ShowAlreadyOpen() {
  ChooseRenderer();
  Theme::Inst().Attach();
  engine = new QQmlApplicationEngine;
  engine->addImportPath(u"qrc:/qml"_s);
  engine->load(QUrl(u"qrc:/qml/Client/Ui/AlreadyOpen.qml"_s));
}

void UiRoot::Close() {
  // Inst() would create a manager just to close it.
  if (UIManager::HasInst()) {
    UIManager::Inst().DestroyAllViews();  // before the engine that made them
    UIManager::Inst().Root()->setParentItem(nullptr);
  }
  // The pointer is null before the deletion starts, and a second Close() deletes nothing.
  delete std::exchange(engine, nullptr);
}

void UiRoot::ShowGallery() {
  UIManager::Inst().ShowUI(u"UIGallery"_s);
}

// Blocks for at least slow() + 50 ms, for example 350 ms at a slow() of 300. Events run meanwhile,
// since animations would stand still in a plain sleep; the caller must expect other handlers to
// have run.
QImage UiRoot::Picture() {
  if (!window) return {};
  // Time for what was shown just now to be laid out, and for its colours and places to come to rest.
  for (QDeadlineTimer rest(Theme::Inst().slow() + 50); !rest.hasExpired();)
    QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
  return window->grabWindow();
}
