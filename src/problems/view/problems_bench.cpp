// A problem is on the board 50 ms after its reply, and the bank's grid scrolls without a frame over 16 ms,
// drawn by the processor.
#include <benchmark/benchmark.h>

#include <QBuffer>
#include <QElapsedTimer>
#include <QGuiApplication>
#include <QQuickWindow>
#include <QTemporaryDir>
#include <QThreadPool>

#include <ctime>

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "game_view/board/board_painter.h"
#include "http/core/test_server.h"
#include "net/gateway/fake_gateway.h"
#include "net/messages/constcfg.pb.h"
#include "problems/bank/lad_bank_service.h"
#include "problems/problems_services.h"
#include "ui/kit/assets/pictures.h"
#include "ui/ui_manager.h"
#include "ui/ui_root.h"

namespace {

using namespace proto::game_ld_bank;

// The client's window, with the benchmark speaking for the bank.
struct BankWindow {
  BankWindow() {
    static int count = 1;
    static char name[] = "bench", *arguments[] = {name, nullptr};
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
    if (!qApp) new QGuiApplication(count, arguments);  // kept: at exit it would outlive Qt's own statics
    SetDataFolder(folder.path());
    gateway.emplace();
    StartProblemsServices();
    BoardPainter::DrawWoodAhead();
    UiRoot::Show();
    QThreadPool::globalInstance()->waitForDone();  // signing in takes longer
    Frame();
  }
  ~BankWindow() {
    UiRoot::Close();
    gateway.reset();
    Services::DropAll();
  }

  template <class Reply>
  void Answer(int id, Reply reply) {
    reply.set_result(0);
    gateway->Reply(ConstCfg::GAME_LD_BANK_SVR, id, reply);
  }
  static void Frame() {
    QCoreApplication::processEvents();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);  // as a running event loop does
    FrameLoop::Inst().Tick();
    UiRoot::Window()->grabWindow();
  }

  QTemporaryDir folder;
  std::optional<FakeGateway> gateway;
};

// With 1 the screen has to be opened first; with 0 it shows the problem before.
void ProblemOnTheBoard(benchmark::State& state) {
  BankWindow bank;
  UIManager::Inst().ShowUI(UIType::UILadBankList);
  Until([] { return false; }, 1);  // a person chooses a problem
  GameLdBankGetQuestionResponse reply;
  reply.set_sgf(
      "(;SZ[13]AB[ca][da][bb][db][bc][cc][dc]AW[eb][gb][ac][ec][ad][bd][cd][dd][ed]"
      "(;B[ab]C[正解])(;B[aa];W[ab])(;B[ba];W[ab])(;B[ea];W[ab])(;B[cb];W[ab]))");
  const auto show = [&] { bank.Answer(GAME_LD_BANK_QUESTION, reply), bank.Frame(); };
  QElapsedTimer timer;
  timer.start();
  show();
  state.counters["first_ms"] = static_cast<double>(timer.elapsed());
  for (auto _ : state) {
    state.PauseTiming();
    if (state.range(0)) UIManager::Inst().HideUI(UIType::UIGamingLADBank), bank.Frame();
    state.ResumeTiming();
    show();
  }
}
BENCHMARK(ProblemOnTheBoard)->ArgName("opens")->Arg(0)->Arg(1)->Iterations(30)->Unit(benchmark::kMillisecond);

double ThreadMilliseconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// Down through 960 problems, whose pictures come from the web (0) or were kept (1).
void ScrollTheBank(benchmark::State& state) {
  constexpr int kProblems = 960, kPixelsAFrame = 40;
  BankWindow bank;
  QBuffer picture;
  Pictures::Look look;
  look.size = {256, 256};
  Pictures::Draw(u"Board/black"_s, look).save(&picture, "PNG");
  TestServer web;
  web.answer = [&](const TestServer::Request&) { return TestServer::Answer{.body = picture.data()}; };

  GameLdBankOpenResponse opened;
  QuestionSubCategory& kind = *opened.add_categories()->add_subcategories();
  kind.add_nums()->set_num(kProblems);
  opened.mutable_filters()->add_levels(0);
  opened.mutable_filters()->add_categories(0);
  bank.Answer(GAME_LD_BANK_OPEN, opened);
  UIBase* view = UIManager::Inst().ShowUI(UIType::UILadBankList);
  for (int start = 0; start < kProblems; start += LadBankService::quesCountPerPage) {
    GameLdBankBrowseResponse page;
    page.set_start(start);
    for (int id = start; id < start + LadBankService::quesCountPerPage; ++id) {
      Brief& brief = *page.add_question_briefs();
      brief.set_eid(id + 1);
      brief.set_knowledge_desc("角上做活");
      brief.set_thumbnail(web.Url(u"/%1.png"_s.arg(id)).toStdString());
    }
    bank.Answer(GAME_LD_BANK_BROWSE, page);
  }

  auto* grid = view->findChild<QQuickItem*>(u"grid"_s);
  int y = 0;
  const auto scroll = [&] { grid->setProperty("contentY", y += kPixelsAFrame), bank.Frame(); };
  for (int i = 0; i < (state.range(0) ? state.max_iterations : 0); ++i) scroll();
  y = 0;
  for (int i = 0; i < 10; ++i) scroll();
  double worst = 0, worstWork = 0;  // the second is the window's own thread, without any waiting
  int slow = 0;
  for (auto _ : state) {
    QElapsedTimer timer;
    timer.start();
    const double before = ThreadMilliseconds();
    scroll();
    worstWork = std::max(worstWork, ThreadMilliseconds() - before);
    worst = std::max(worst, static_cast<double>(timer.nsecsElapsed()) / 1e6);
    slow += timer.nsecsElapsed() > 16'000'000;
  }
  state.counters["over_16_ms"] = slow;
  state.counters["worst_ms"] = worst;
  state.counters["worst_cpu_ms"] = worstWork;
}
BENCHMARK(ScrollTheBank)->ArgName("kept")->Arg(0)->Arg(1)->Iterations(600)->Unit(benchmark::kMillisecond);

}  // namespace
