/*
 * Feeds the follower with painted films, a filmed game and single boards, and compares the moves,
 * corrections and failures that it tells with what was set up. A recorder gathers the news of all
 * frames, since moves and failures come only after several of them. Many frame counts here follow
 * from the follower's patience: three frames make a stone steady, and failures need more than 36
 * or 180.
 */
#include "platform/board_reader/following/game_follower.h"

#include <gtest/gtest.h>

#include <QString>
#include <algorithm>
#include <cstdio>
#include <ctime>

#include "platform/board_reader/tools/film.h"
#include "platform/board_reader/tools/photographs.h"

namespace board_reader {

// GoogleTest finds this through the namespace of Move, so it must stand outside the unnamed one. A
// black stone at column 2, row 1 prints as B2,1.
void PrintTo(const Move& move, std::ostream* out) {
  *out << (move.stone == Stone::kBlack ? 'B' : 'W') << move.column << ',' << move.row;
}

namespace {

constexpr Stone kB = Stone::kBlack, kW = Stone::kWhite;
using Failure = GameFollower::Failure;

// A follower, and all that it has told.
struct Recorder {
  Recorder(int size, const Corners& corners, const std::vector<Move>& history = {})
      : follower(BoardReader::Trained(), size, corners, history) {}

  void See(const cv::Mat& frame, int times = 1) {
    // Stops at the first failure; the empty news of a further frame would overwrite it.
    for (; times > 0 && !failure; --times) {
      const GameFollower::News news = follower.See(frame);
      moves.insert(moves.end(), news.moves.begin(), news.moves.end());
      starts += news.started;
      if (news.corners) corners.push_back(*news.corners);
      failure = news.failure;
    }
  }

  GameFollower follower;
  std::vector<Move> moves;
  std::vector<Corners> corners;
  int starts = 0;
  std::optional<Failure> failure;
};

LabelledPicture SmallBoardWith(const std::vector<Move>& stones) {
  Scene scene;
  scene.look = 2;
  scene.position = Position(9);
  // Stones are set and not played, so a board can show what no legal game would, such as a stone
  // of the wrong colour.
  for (const Move& stone : stones) scene.position.at(stone.column, stone.row) = stone.stone;
  return Paint(scene);
}

TEST(GameFollower, RecordsADrawnGameMoveForMove) {
  Scene scene;
  scene.look = 7;
  scene.position = Position(19);
  const std::vector<Move> game = FightingGame(100, 1);
  Corners rough = Paint(scene).grid.corners();
  // The two corners are off by about 18 and 16 pixels, which the follower has to correct by
  // itself.
  rough[0] += cv::Point2d(14, -12);
  rough[2] += cv::Point2d(-10, 13);
  Recorder recorder(19, rough);
  std::clock_t spent = 0;
  int frames = 0;
  Film(scene, game, [&](const cv::Mat& frame) {
    // Measures processor time around the follower alone, so painting the film doesn't count.
    const std::clock_t start = std::clock();
    recorder.See(frame);
    spent += std::clock() - start;
    ++frames;
  });
  std::printf("%d frames, %.1f ms each\n", frames, 1000.0 * spent / CLOCKS_PER_SEC / frames);
  EXPECT_EQ(recorder.moves, game);
  EXPECT_EQ(recorder.starts, 1);
  EXPECT_GE(recorder.corners.size(), 3u) << "corrected at the start and after each push";
  // A hundred stones without a capture would leave 261 points empty. More than 264 shows that at
  // least four were taken off, so the film does test captures.
  EXPECT_GT(std::ranges::count(recorder.follower.position().stones, Stone::kNone), 361 - 100 + 3)
      << "captures";
}

TEST(GameFollower, RecordsTheFilmedMoves) {
  Recorder recorder(19, {{{0, 0}, {499, 0}, {499, 499}, {0, 499}}});
  for (int frame = 1; frame <= 21; ++frame)
    recorder.See(LoadPicture(QString::asprintf(PHOTOGRAPHS "/film/%02d.jpg", frame).toStdString()));
  EXPECT_EQ(recorder.moves, (std::vector<Move>{{9, 9, kB}, {3, 15, kW}, {15, 15, kB}}));
  EXPECT_FALSE(recorder.failure);
}

TEST(GameFollower, TellsMovesFromOtherChanges) {
  const Move black{2, 2, kB}, white{6, 6, kW};
  // Black is to move after the two stones of the history. In the first case White's stone is
  // listed first, yet Black's move must be told first. Two black stones fail because their colours
  // can't take turns, and the stone that slid leaves its old point empty, which is told before an
  // illegal move.
  const struct {
    const char* what;
    std::vector<Move> board, moves;
    std::optional<Failure> failure;
  } cases[] = {
      {"two at once", {black, white, {1, 5, kW}, {4, 7, kB}}, {{4, 7, kB}, {1, 5, kW}}, {}},
      {"the wrong colour", {black, white, {1, 5, kW}}, {}, Failure::kIllegalMove},
      {"two of one colour", {black, white, {1, 5, kB}, {4, 7, kB}}, {}, Failure::kIllegalMove},
      {"a stone that slid", {{2, 3, kB}, white}, {}, Failure::kStonesMissing},
  };
  const LabelledPicture start = SmallBoardWith({black, white});
  for (const auto& test : cases) {
    Recorder recorder(9, start.grid.corners(), {black, white});
    recorder.See(start.picture);
    // Three frames until the change is steady and more than 180 of disagreement fit into 200.
    recorder.See(SmallBoardWith(test.board).picture, 200);
    EXPECT_EQ(recorder.moves, test.moves) << test.what;
    EXPECT_EQ(recorder.failure, test.failure) << test.what;
  }
}

TEST(GameFollower, NumbersThePointsByTheCornersThatItWasGiven) {
  const LabelledPicture empty = SmallBoardWith({});
  Corners turned = empty.grid.corners();
  // Corner 0 is now the second corner of the picture, so the point at (7, 2) in the picture
  // becomes (2, 8 - 7) = (2, 1) in the game.
  std::ranges::rotate(turned, turned.begin() + 1);
  Recorder recorder(9, turned);
  recorder.See(empty.picture);
  recorder.See(SmallBoardWith({{7, 2, kB}}).picture, 3);
  EXPECT_EQ(recorder.moves, (std::vector<Move>{{2, 1, kB}}));
}

// Handicap stones can't be moved in the record, and the camera may stand on any side of the table.
TEST(GameFollower, TurnsTheBoardToTheHandicapStones) {
  const LabelledPicture board = SmallBoardWith({{2, 2, kB}, {6, 2, kB}, {6, 6, kB}});
  const std::vector<Move> handicap{{6, 2, kB}, {2, 6, kB}, {2, 2, kB}};
  Recorder recorder(9, board.grid.corners(), handicap);
  // The first frame turns the numbering and the second starts the game, so the start is told once
  // although three frames are seen.
  recorder.See(board.picture, 3);
  EXPECT_EQ(recorder.starts, 1);
  ASSERT_EQ(recorder.corners.size(), 1u);
  EXPECT_LT(cv::norm(recorder.corners[0][0] - board.grid.corners()[1]), 5);
  recorder.See(SmallBoardWith({{2, 2, kB}, {6, 2, kB}, {6, 6, kB}, {7, 4, kW}}).picture, 3);
  // After one quarter turn the white stone painted at (7, 4) is (4, 8 - 7) = (4, 1).
  EXPECT_EQ(recorder.moves, (std::vector<Move>{{4, 1, kW}}));

  // This board would fit after a quarter turn as well, but the white stone in the history rules
  // out turning, and 60 frames outlast the patience of 36.
  Recorder played(9, board.grid.corners(), {{6, 2, kB}, {2, 6, kW}});
  played.See(SmallBoardWith({{2, 2, kW}, {6, 6, kB}}).picture, 60);
  EXPECT_EQ(played.failure, Failure::kOtherPosition) << "a game under way lies as it was begun";
}

TEST(GameFollower, SaysWhyItCannotStart) {
  const LabelledPicture board = SmallBoardWith({{2, 2, kB}});
  // The history is empty, so the one stone is a disagreement. On 9 lines a side of 30 pixels is
  // below 7 * 8 = 56, and a side of 300 is more than three times the one of 50. Those two faults
  // lie in the corners and show with the first frame; the others need 37.
  const struct {
    cv::Mat frame;
    Corners corners;
    Failure failure;
  } cases[] = {
      {board.picture, board.grid.corners(), Failure::kOtherPosition},
      {cv::Mat(board.picture.size(), CV_8UC3, cv::Scalar::all(90)), board.grid.corners(), Failure::kNoBoard},
      {board.picture, {{{0, 0}, {30, 0}, {30, 30}, {0, 30}}}, Failure::kTooSmall},
      {board.picture, {{{120, 0}, {170, 0}, {300, 200}, {0, 200}}}, Failure::kTooSlanted},
  };
  for (const auto& test : cases) {
    Recorder recorder(9, test.corners);
    recorder.See(test.frame, 60);
    EXPECT_EQ(recorder.failure, test.failure);
    EXPECT_EQ(recorder.starts, 0);
  }
}

}  // namespace
}  // namespace board_reader
