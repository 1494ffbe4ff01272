#include <benchmark/benchmark.h>

#include <QGuiApplication>
#include <QQuickWindow>

#include "records/view/record/test_record_screen.h"
#include "ui/ui_root.h"

namespace {

struct RecordWindow {
  RecordWindow() {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
    static int argc = 0;
    static QGuiApplication app(argc, nullptr);
    screen = std::make_unique<TestRecordScreen>();
    UiRoot::Show();
  }
  ~RecordWindow() { UiRoot::Close(); }

  std::unique_ptr<TestRecordScreen> screen;
};

// From the text of the reply to the first frame that shows the record. Its templates are compiled by then:
// the lists see to that.
void OpenRecordOf300Moves(benchmark::State& state) {
  const RecordWindow window;
  const QString sgf = TestRecordScreen::Sgf(300);
  int frames = 0;
  QObject counter;
  QObject::connect(UiRoot::Window(), &QQuickWindow::frameSwapped, &counter, [&frames] { ++frames; });
  TestRecordScreen::Open(sgf).Close();
  UiRoot::Picture();
  for (auto _ : state) {
    UIGamingChessbookView& view = TestRecordScreen::Open(sgf);
    const int before = frames;
    while (frames == before) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    state.PauseTiming();
    view.Close();
    UiRoot::Picture();
    state.ResumeTiming();
  }
}
BENCHMARK(OpenRecordOf300Moves)->Iterations(10)->Unit(benchmark::kMillisecond);

// Board, bar, texts and the chart with both curves are brought up to date; DrawBoard measures the painting.
void StepWithBothCurves(benchmark::State& state) {
  const RecordWindow window;
  UIGamingChessbookView& view = TestRecordScreen::Open(TestRecordScreen::Sgf(300));
  window.screen->ReplyCurve(300);
  UiRoot::Picture();
  int round = 0;
  for (auto _ : state) view.bookPlayer->ChangeSliderValue(200 + ++round % 100);
}
BENCHMARK(StepWithBothCurves)->Unit(benchmark::kMillisecond);

}  // namespace
