/*
 * Times how long the estimates of 200 positions take, with a store of its own for each run so that
 * nothing is known from an earlier one.
 */
#include <benchmark/benchmark.h>

#include <QTemporaryDir>

#include "service/game/estimates.h"
#include "service/records/pro_games.h"
#include "service/test_player.h"

// The curve of a professional game of 200 moves: the first time, and once it is known.
static void CurveOf200Moves(benchmark::State& state) {
  static int argc = 0;
  static QCoreApplication app(argc, nullptr);
  const auto game =
      std::ranges::find_if(pro_games::All(), [](const GameRecord& g) { return g.Stones() >= 200; });
  if (game == pro_games::All().end()) return state.SkipWithError("goban-original-games isn't installed");
  QTemporaryDir folder;
  Service service{ServiceOptions{0, 0, 0, folder.path()}};
  const auto curve = [&] {
    bool done = false;
    Estimates::Of(service).Curve(game->PositionAfter(200), [&done](const auto&) { done = true; });
    TestPlayer::Until([&done] { return done; }, 600'000);
  };
  // For the known case the curve is worked out once outside the timed loop.
  if (state.range(0)) curve();
  for (auto _ : state) curve();
}
// One iteration, because a second would find the estimates of the first and no longer measure an
// unknown game.
BENCHMARK(CurveOf200Moves)
    ->ArgName("known")
    ->Arg(0)
    ->Arg(1)
    ->Iterations(1)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);
