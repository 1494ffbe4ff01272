#pragma once

#include <cstdint>
#include <vector>

namespace board_reader {

enum class Stone : uint8_t { kNone, kBlack, kWhite };

inline Stone Opponent(Stone stone) {
  return stone == Stone::kBlack ? Stone::kWhite : Stone::kBlack;
}

struct Move {
  bool operator==(const Move&) const = default;

  int column;
  int row;
  Stone stone;
};

// What lies on a board, row after row from the picture's left-top corner.
struct Position {
  explicit Position(int lines = 0) : size(lines), stones(lines * lines, Stone::kNone) {}

  Stone& at(int column, int row) { return stones[row * size + column]; }
  Stone at(int column, int row) const { return stones[row * size + column]; }
  // Puts the stone and lifts what it captures. False, and nothing changed, on a taken point and for a
  // suicide.
  bool Play(const Move& move);
  bool operator==(const Position&) const = default;

  int size;
  std::vector<Stone> stones;
};

}  // namespace board_reader
