#include <benchmark/benchmark.h>

#include <QGuiApplication>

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

// From the text of the reply to a picture of the whole window.
void OpenRecordOf300Moves(benchmark::State& state) {
  const RecordWindow window;
  const QString sgf = TestRecordScreen::Sgf(300);
  for (auto _ : state) {
    UIGamingChessbookView& view = TestRecordScreen::Open(sgf);
    benchmark::DoNotOptimize(UiRoot::Picture());
    state.PauseTiming();
    view.Close();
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
