#include "platform/stay_awake.h"

#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QDBusPendingReply>
#include <QFileInfo>
#include <QGuiApplication>
#include <QLibrary>
#include <QTimer>

#include "engine/literals.h"

namespace {

// Without a bus the library would try to start one, and keep us waiting.
bool HasSessionBus() {
  return qEnvironmentVariableIsSet("DBUS_SESSION_BUS_ADDRESS") ||
         QFileInfo::exists(qEnvironmentVariable("XDG_RUNTIME_DIR") + u"/bus"_s);
}

// As if a key had been touched, again and again. Qt's own link to the display has loaded the library.
void ResetScreenSaver() {
  // The offscreen platform has the interface too, with a display that isn't one.
  const auto* x11 = QGuiApplication::platformName() == u"xcb"
                        ? qGuiApp->nativeInterface<QNativeInterface::QX11Application>()
                        : nullptr;
  Display* const display = x11 ? x11->display() : nullptr;
  QLibrary library(u"X11"_s, 6);
  using Call = int (*)(Display*);
  const auto reset = display ? reinterpret_cast<Call>(library.resolve("XResetScreenSaver")) : nullptr;
  const auto flush = display ? reinterpret_cast<Call>(library.resolve("XFlush")) : nullptr;
  if (!reset || !flush) return qInfo("Nothing here can keep the screen awake");
  constexpr int kOften = 30'000;  // ms; no saver waits for less than a minute
  auto* timer = new QTimer(qGuiApp);
  QObject::connect(timer, &QTimer::timeout, qGuiApp, [display, reset, flush] {
    reset(display);
    flush(display);
  });
  timer->start(kOften);
}

}  // namespace

void StayAwake() {
  if (!HasSessionBus()) return ResetScreenSaver();
  // Desktops of all kinds answer this. It holds until our connection ends.
  QDBusMessage call =
      QDBusMessage::createMethodCall(u"org.freedesktop.ScreenSaver"_s, u"/org/freedesktop/ScreenSaver"_s,
                                     u"org.freedesktop.ScreenSaver"_s, u"Inhibit"_s);
  call << u"科翎围棋"_s << u"下棋时屏幕保持常亮"_s;
  auto* reply = new QDBusPendingCallWatcher(QDBusConnection::sessionBus().asyncCall(call), qGuiApp);
  QObject::connect(reply, &QDBusPendingCallWatcher::finished, qGuiApp, [reply] {
    reply->deleteLater();
    if (reply->isError()) ResetScreenSaver();
  });
}
