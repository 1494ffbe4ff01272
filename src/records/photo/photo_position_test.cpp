/*
 * Checks that the moves PhotoPosition::AsMoves makes from a board text have the expected colour
 * order and lie on stones of the same colour in the set-up board.
 */
#include "records/photo/photo_position.h"

#include <gtest/gtest.h>

namespace {

TEST(PhotoPosition, TheMovesEndWithTheOtherSideAndStandWhereTheBoardShowsThem) {
  const struct {
    int black, white;
    StoneColor next;
    // The surplus colour leads and then the sides alternate: four black and two white with black
    // next give BBBWBW. "WW" has no black stone to end on.
    const char* order;
  } cases[] = {
      {4, 2, StoneColor::SC_BLACK, "BBBWBW"}, {2, 2, StoneColor::SC_WHITE, "WBWB"},
      {1, 3, StoneColor::SC_BLACK, "WWBW"},   {3, 1, StoneColor::SC_WHITE, "BBWB"},
      {0, 2, StoneColor::SC_WHITE, "WW"},     {0, 0, StoneColor::SC_WHITE, ""},
  };
  for (const auto& test : cases) {
    const QString text =
        (QString(test.white, u'2') + QString(20, u'0') + QString(test.black, u'1')).leftJustified(361, u'0');
    const SetPiecesPtr setup = PhotoPosition::Setup(text, 19);
    std::string order;
    for (const SetPiecePtr& move : PhotoPosition::AsMoves(text, test.next)) {
      order += move->side == StoneColor::SC_BLACK ? 'B' : 'W';
      EXPECT_EQ((*setup)[move->y * 19 + move->x]->side, move->side) << test.order;
    }
    EXPECT_EQ(order, test.order);
  }
}

}  // namespace
