#pragma once

#include <functional>
#include <vector>

#include "platform/board_reader/tools/scene.h"

namespace board_reader {

// Legal moves on 19 lines, black first, that keep close together and so capture often. No point is played
// again right after its stone was captured.
std::vector<Move> FightingGame(int length, uint64_t seed);

// Shows the frames of the moves being played, from `scene` on: each is put by a hand, captured stones lie a
// moment before they are lifted, the light wavers, and twice the board is pushed.
void Film(Scene scene, const std::vector<Move>& moves, const std::function<void(const cv::Mat&)>& show);

}  // namespace board_reader
