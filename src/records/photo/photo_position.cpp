/*
 * Converts the text of a photographed position into stones, either as a full setup of every point
 * or as a sequence of moves. Both read the character at x * size + y as the point x, y.
 */
#include "records/photo/photo_position.h"

#include <deque>

namespace PhotoPosition {

static StoneColor ColorOf(QChar character) {
  return character == u'1'   ? StoneColor::SC_BLACK
         : character == u'2' ? StoneColor::SC_WHITE
                             : StoneColor::SC_NONE;
}

SetPiecesPtr Setup(const QString& text, int size) {
  if (text.size() != size * size) return nullptr;
  auto setup = std::make_shared<SetPieces>();
  for (int y = 0; y < size; ++y)
    for (int x = 0; x < size; ++x)
      setup->push_back(std::make_shared<SetPiece>(x, y, ColorOf(text[x * size + y])));
  // With size 19, the point x 2, y 3 was read from character 41, although the points are stored
  // row by row.
  return setup;
}

SetPieces AsMoves(const QString& text, StoneColor next) {
  std::deque<SetPiecePtr> black, white;
  for (int k = 0; k < text.size(); ++k) {
    const StoneColor color = ColorOf(text[k]);
    if (color == StoneColor::SC_NONE) continue;
    (color == StoneColor::SC_BLACK ? black : white)
        .push_back(std::make_shared<SetPiece>(k / BS_19, k % BS_19, color));
  }
  SetPieces moves;
  const auto take = [&moves](std::deque<SetPiecePtr>& stones) {
    if (stones.empty()) return;
    moves.push_back(stones.front());
    stones.pop_front();
  };
  // When White is next, Black should have one stone more. With 5 black and 3 white that leaves a
  // surplus of 1: one black stone goes first, then the sides alternate and Black ends.
  const int surplus = std::ssize(black) - std::ssize(white) - (next == StoneColor::SC_WHITE);
  for (int i = 0; i < std::abs(surplus); ++i) take(surplus > 0 ? black : white);
  // An empty side is passed over, so the last pair may be a single stone.
  while (!black.empty() || !white.empty()) {
    take(black);
    take(white);
  }
  return moves;
}

}  // namespace PhotoPosition
