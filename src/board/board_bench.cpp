/*
 * Measures the board and the record reader with Google Benchmark: random games, one step back,
 * legality queries and the parsing of a record text. The random generators start from a fixed
 * seed, so that repeated runs draw the same numbers and their times can be compared.
 */
#include <benchmark/benchmark.h>

#include <random>

#include "board/formats/csgf.h"

namespace {

// One game of random stones: every legal placement counts, a refused point is set aside until the next
// success.
int RandomGame(BoardData& board, std::mt19937& random) {
  // Entries before `tried` were refused since the last success, those from `tried` up to `count`
  // can still be drawn.
  std::array<uint16_t, BS_CELLS_MAX> free;
  int count = board.Size() * board.Size(), placed = 0;
  for (int i = 0; i < count; ++i) free[i] = static_cast<uint16_t>(i);
  StoneColor color = StoneColor::SC_BLACK;
  for (int tried = 0; tried < count && placed < 500;) {
    // Scales 32 random bits to the part not yet tried: with 81 free points, none tried and a draw
    // of 2^31, this picks entry 40.
    const int pick = tried + static_cast<int>((uint64_t{random()} * (count - tried)) >> 32);
    const int point = free[pick];
    int taken;
    board.SetCurrStone(color);
    if (board.PutStone(point % board.Size(), point / board.Size(), taken) !=
        PutStoneResult::PUTSTONE_SUCCESS) {
      std::swap(free[pick], free[tried++]);
      continue;
    }
    free[pick] = free[--count];
    for (const TakenStone& stone : board.GetTakenData())
      free[count++] = static_cast<uint16_t>(stone.y * board.Size() + stone.x);
    color = ChessUtil::GetOpponentStone(color);
    // A new stone can make refused points legal, so they are drawn from again.
    tried = 0;
    ++placed;
  }
  return placed;
}

void RandomPlacements(benchmark::State& state) {
  std::mt19937 random(1);
  BoardData board;
  int64_t placed = 0;
  for (auto _ : state) {
    board.Init(static_cast<int>(state.range(0)), 0, nullptr, 0, true);
    placed += RandomGame(board, random);
  }
  // Counts stones instead of games, so that the rates of the three sizes can be compared.
  state.SetItemsProcessed(placed);
}
BENCHMARK(RandomPlacements)->Arg(9)->Arg(13)->Arg(19);

void StepBack(benchmark::State& state) {
  std::mt19937 random(1);
  ChessData record;
  record.Init(19, 0, nullptr, 0, true);
  StoneColor stone;
  int taken;
  while (record.setPieceData().GetMainBranchRoundNum() < 300)
    record.PutStone(random() % 19, random() % 19, stone, taken);
  for (auto _ : state) {
    record.Backward(1, 0);
    // Only the step back is timed; going forward gives the next pass a move to take back.
    state.PauseTiming();
    record.Forward(0, -1);
    state.ResumeTiming();
  }
}
BENCHMARK(StepBack);

void CanMoveAt(benchmark::State& state) {
  std::mt19937 random(1);
  BoardData board;
  board.Init(19, 0, nullptr, 0, true);
  RandomGame(board, random);
  for (auto _ : state)
    for (int point = 0; point < BS_CELLS_MAX; ++point)
      benchmark::DoNotOptimize(board.CanMoveAt(point % 19, point / 19));
  state.SetItemsProcessed(state.iterations() * BS_CELLS_MAX);
}
BENCHMARK(CanMoveAt);

// 300 moves with an alternative of eight moves at every sixth.
void ReadGameRecord(benchmark::State& state) {
  ChessData record;
  record.Init(19, 0, nullptr, 0, true);
  SetPieceBranch& line = *record.setPieceData()._mainBranch;
  for (int i = 0; i < 300; ++i)
    line.PutStone(i % 19, i / 19, i % 2 ? StoneColor::SC_WHITE : StoneColor::SC_BLACK);
  // The length is cut at the end of the line: round 288 asks for 8 moves, round 294 for 6.
  for (int round = 6; round <= 300; round += 6)
    record.AddBranch(round, line.GetRange(round, std::min(8, 300 - round))->Clone(), BRANCH_COMMENT, 0);
  const QString text = CSGF::ChessData2SGF(record, Game());
  ChessData read;
  Game header;
  for (auto _ : state) CSGF().SGF2ChessData(text, read, header);
  state.SetBytesProcessed(state.iterations() * text.size() * 2);
}
BENCHMARK(ReadGameRecord)->Unit(benchmark::kMicrosecond);

}  // namespace
