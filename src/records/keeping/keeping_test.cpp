/*
 * Holds the recording rules against the parts of the program they must agree with: the lead
 * against the komi, and the camera's handicap stones against those of ChessData. The last test
 * fixes which corner a drag moves.
 */
#include <gtest/gtest.h>

#include "board/model/chess_data.h"
#include "live/record_chess/live_commands.h"
#include "records/keeping/quad_info_manager.h"
#include "records/keeping/recording_rules.h"

namespace {

// `komi` is the deduction in hundredths of a stone. Without handicap 185 - 180.5 - 3.75 leaves
// 0.75 and the komi is 375; with three stones 183 - 180.5 - 1.5 leaves 1 and it is 150.
TEST(Keeping, TheCountIsSettledByTheHandicap) {
  const struct {
    int handicap;
    double counted, lead;
    int komi;
  } cases[] = {
      {0, 185, 0.75, 375}, {0, 184, -0.25, 375}, {1, 180.5, 0, 0}, {2, 183, 1.5, 100}, {3, 183, 1, 150}};
  for (const auto& [handicap, counted, lead, komi] : cases) {
    EXPECT_EQ(recording::CalChineseNum(counted, handicap), lead) << handicap;
    EXPECT_EQ(LiveCommands::Komi(true, handicap), komi) << handicap;
  }
}

// Or the camera would refuse to start on a board that is set up as the screen shows it.
TEST(Keeping, TheCamerasHandicapStonesAreThoseOfTheBoard) {
  for (const bool onPhone : {false, true}) {
    for (int handicap = 2; handicap <= 9; ++handicap) {
      ChessData record;
      record.Init(BS_19, handicap, nullptr, 0, true);
      QString cells = record.boardData().GetCurBoardCellData();
      for (const auto& stone : recording::History(handicap, {}, onPhone)) {
        const QPoint point = recording::FromLibrary(QPoint{stone.pos[0], stone.pos[1]}, onPhone);
        // Each stone found is wiped from the cells, so one listed twice fails here, and one that
        // History lacks is still there for the check after the loop.
        EXPECT_EQ(std::exchange(cells[point.y() * BS_19 + point.x()], u'0'), u'1') << handicap;
      }
      EXPECT_FALSE(cells.contains(u'1')) << handicap;
    }
  }
}

TEST(Keeping, OfTwoEquallyNearCornersTheUpperOneIsDragged) {
  QuadInfoManager& quad = QuadInfoManager::Inst();
  quad.InitOverWriteQuadInfo({0, 0, 1, 0, 1, 1, 0, 1});
  // This point is equally far from the right-top and right-bottom corners, and the right-top one
  // moves. The next point is plainly nearest to the left-bottom corner.
  quad.UpdateQuadVertex(0.9, 0.5);
  quad.UpdateQuadVertex(0.1, 0.8);
  EXPECT_EQ(quad.GetCurrentRectInfo(), (QuadInfoManager::QuadInfo{0, 0, 0.9, 0.5, 1, 1, 0.1, 0.8}));
}

}  // namespace
