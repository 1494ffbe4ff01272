/*
 * Makes up a game by trying random moves until enough are legal, and plays moves on a scene as a
 * series of frames. Film changes its own copy of the scene step by step and paints it anew for
 * each step. The moves must be legal from the scene's position on, as Film does not look at what
 * Play returns.
 */
#include "platform/board_reader/tools/film.h"

#include <cmath>

#include "platform/board_reader/tools/dice.h"

namespace board_reader {

std::vector<Move> FightingGame(int length, uint64_t seed) {
  Dice dice(seed);
  Position position(19), before = position;
  std::vector<Move> moves;
  while (std::ssize(moves) < length) {
    const int reach = 5 + moves.size() / 18;
    const bool elsewhere = dice.Chance(0.1);
    const Move move{dice.Below(elsewhere ? 19 : reach), dice.Below(elsewhere ? 19 : reach),
                    moves.size() % 2 ? Stone::kWhite : Stone::kBlack};
    Position next = position;
    // `before` is the board one move earlier, so a stone there is either still standing or was
    // just captured. A failed try only spoils the copy, and the colour stays the same.
    if (before.at(move.column, move.row) != Stone::kNone || !next.Play(move)) continue;
    before = position;
    position = next;
    moves.push_back(move);
  }
  return moves;
}

void Film(Scene scene, const std::vector<Move>& moves, const std::function<void(const cv::Mat&)>& show) {
  const auto shoot = [&](int frames, std::optional<cv::Point2f> hand = {}) {
    // Without an argument the hand is gone again.
    scene.hand = hand;
    scene.light = 0.85 + 0.25 * std::sin(++scene.frame / 9.0);
    const cv::Mat picture = Paint(scene).picture;
    for (int i = 0; i < frames; ++i) show(picture);
  };
  shoot(2);
  for (size_t i = 0; i < moves.size(); ++i) {
    const Move& move = moves[i];
    const cv::Point2f point(move.column, move.row);
    Position after = scene.position;
    after.Play(move);
    if (i % 10 == 5) shoot(4, cv::Point2f(9, 9));  // a player hesitates
    if (i == moves.size() / 3) scene.nudge += cv::Point2f(0.45, -0.3);
    if (i == moves.size() * 2 / 3) scene.nudge += cv::Point2f(-1, 0.1);
    scene.position.at(move.column, move.row) = move.stone;
    shoot(1, point);
    // The two differ only when the move captured something.
    if (scene.position != after) shoot(4);
    scene.position = after;
    shoot(4);
  }
}

}  // namespace board_reader
