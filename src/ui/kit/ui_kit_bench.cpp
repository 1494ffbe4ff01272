// A list of 10,000 rows: to open (50 ms at most) and to scroll by one frame (16 ms at most), drawn by the
// processor.

#include <benchmark/benchmark.h>

#include <QElapsedTimer>
#include <QGuiApplication>
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickView>
#include <QtQml/QQmlExtensionPlugin>

#include "ui/kit/gallery/gallery.h"

// Pulls the statically linked QML module into the program; it has to stand outside any namespace.
Q_IMPORT_QML_PLUGIN(Client_KitPlugin)

static void Prepare() {
  // QGuiApplication keeps references to the count and the arguments, so they must live as long as
  // it does.
  static int count = 1;
  static char name[] = "bench", *arguments[] = {name, nullptr};
  // Both variables are read when the application and its first window start, so they are set
  // before. The application is static because benchmark functions are run repeatedly and a process
  // may have only one.
  qputenv("QT_QPA_PLATFORM", "offscreen");
  qputenv("QT_QUICK_BACKEND", "software");
  static QGuiApplication application(count, arguments);
}

// The gallery page in a window, drawn once so that loading it isn't measured. `gallery` is
// declared before `view` and so outlives it, as the page is bound to it. `list` belongs to the
// page.
struct LongList {
  LongList() {
    view.engine()->addImportPath("qrc:/qml");
    view.setInitialProperties({{"view", QVariant::fromValue(&gallery)}});
    view.setResizeMode(QQuickView::SizeRootObjectToView);
    view.resize(1280, 800);
    view.setSource(QUrl("qrc:/gallery/Gallery.qml"));
    view.show();
    view.grabWindow();
    list = view.rootObject()->findChild<QQuickItem*>("players");
  }
  void Fill() {
    std::vector<QVariantMap> rows;
    for (int i = 0; i < 10000; ++i)
      rows.push_back({{"name", QString::number(i)}, {"grade", "1段"}, {"free", i % 3 == 0}});
    gallery.players->Fill(rows);
  }
  Gallery gallery;
  QQuickView view;
  QQuickItem* list;
};

static void Open(benchmark::State& state) {
  Prepare();
  LongList page;
  for (auto _ : state) {
    state.PauseTiming();
    // Emptied and drawn off the clock, so that each round fills an empty list.
    page.gallery.players->Clear();
    page.view.grabWindow();
    state.ResumeTiming();
    page.Fill();
    // Grabbing forces the frame to be drawn now, which brings the visible rows into the measured
    // time.
    page.view.grabWindow();
  }
}
BENCHMARK(Open)->Unit(benchmark::kMillisecond);

static void ScrollOneFrame(benchmark::State& state) {
  Prepare();
  LongList page;
  page.Fill();
  double at = 0, worst = 0;
  for (auto _ : state) {
    QElapsedTimer timer;
    timer.start();
    // Moves 90 pixels a frame and starts again from the top once past 400000, which happens at
    // 400050.
    at = at > 400000 ? 0 : at + 90;
    page.list->setProperty("contentY", at);
    const QImage frame = page.view.grabWindow();
    benchmark::DoNotOptimize(frame.constBits()[0]);
    // In milliseconds. A single slow frame would be lost in the average that the library reports.
    worst = std::max(worst, timer.nsecsElapsed() / 1e6);
  }
  state.counters["worst_ms"] = worst;
  state.counters["last_row"] = page.gallery.players->LastSeen();
}
BENCHMARK(ScrollOneFrame)->Unit(benchmark::kMillisecond)->MinTime(2);
