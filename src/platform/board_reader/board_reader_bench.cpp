/*
 * Times the reading of a whole large picture and the following of one camera frame, each on a
 * painted scene that is made before the clock runs.
 */
#include <benchmark/benchmark.h>

#include "platform/board_reader/following/game_follower.h"
#include "platform/board_reader/tools/scene.h"

namespace board_reader {
namespace {

LabelledPicture LargePicture(const Position& position, double cell) {
  Scene scene;
  scene.look = 7;
  scene.position = position;
  scene.cell = cell;
  return Paint(scene);
}

void ReadPhotograph(benchmark::State& state) {
  const cv::Mat picture = LargePicture(RandomPosition(19, 1), 60).picture;
  for (auto _ : state) benchmark::DoNotOptimize(BoardReader::Trained().Read(picture, 19));
}
BENCHMARK(ReadPhotograph)->Unit(benchmark::kMillisecond);

// The first frame goes in before the loop because it makes the follower search for the board. The
// loop then measures frames for which a grid is already known.
void FollowFrameOf1024(benchmark::State& state) {
  const LabelledPicture frame = LargePicture(Position(19), 44);
  GameFollower follower(BoardReader::Trained(), 19, frame.grid.corners(), {});
  follower.See(frame.picture);
  for (auto _ : state) benchmark::DoNotOptimize(follower.See(frame.picture));
}
BENCHMARK(FollowFrameOf1024)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace board_reader
