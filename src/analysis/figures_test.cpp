/*
 * Checks the figures on small made-up games. One helper lays out stones whose places hardly
 * matter, another wraps a list of black's win rates into the entries of an explained game, so that
 * a test states only the rates that decide its outcome. The last test also sends a recommendation
 * through the saved file and back.
 */
#include "analysis/figures.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "analysis/notation_hand_state.h"
#include "engine/singleton.h"
#include "engine/storage/files.h"

namespace {

using enum StoneColor;

// Along the top edge, black first.
SetPieceBranchPtr LineOf(int moves) {
  auto line = std::make_shared<SetPieceBranch>();
  // Fills the board row by row, so all points differ up to 361 moves.
  for (int i = 0; i < moves; ++i)
    line->push_back(std::make_shared<SetPiece>(i % 19, i / 19, i % 2 ? SC_WHITE : SC_BLACK));
  line->currStone = moves % 2 ? SC_WHITE : SC_BLACK;
  return line;
}

// A game explained by black's win rate after each move, and a best point that is never played.
KaiRoJingJieData Explained(const std::vector<double>& blackRates) {
  std::vector<JingjieJson> entries;
  for (const double rate : blackRates) {
    const int move = static_cast<int>(entries.size()) + 1;
    // The service gives the rate of the side to move. After an odd move that is white, hence 1 -
    // rate. T1 is the last point LineOf reaches, at move 361, so no shorter game ever agrees with
    // it.
    entries.push_back({move, "0", {{"T1", QString::number(move % 2 ? 1 - rate : rate), "9", "1.5", {"T1"}}}});
  }
  KaiRoJingJieData game;
  SetJingjieData(game, entries, LineOf(static_cast<int>(entries.size())));
  return game;
}

TEST(Review, FiguresAreThoseOfWhoMoved) {
  KaiRoFuPanData review;
  // Black's rate runs 0.6, 0.55, 0.3: its largest loss is at move 3, while white's move 2 raises
  // white from 0.4 to 0.45. The colour passed here is white, yet each figure follows the stone
  // that was played.
  SetFupanRateData(review, {60, 45, 30}, {12.3f, 3.5f, 0}, SC_WHITE, LineOf(3));
  EXPECT_FLOAT_EQ(review.jingJieDict[1].wRate, 0.4f);
  EXPECT_FLOAT_EQ(review.jingJieDict[2].bRate, 0.55f);
  EXPECT_EQ(review.jingJieDict[1].bsScore2, "+10↑");
  EXPECT_EQ(review.jingJieDict[1].wsScore2, "-10↓");
  EXPECT_EQ(review.jingJieDict[2].wsScore2, "+3.5");
  EXPECT_EQ(review.jingJieDict[3].wsScore2, "0");
  EXPECT_EQ(LargestDrop(review, SC_BLACK)->Round, 3);
  EXPECT_FALSE(LargestDrop(review, SC_WHITE));

  // Two rates for three moves don't fit, and the figures of the call above must be gone as well.
  SetFupanRateData(review, {60, 45}, {}, SC_BLACK, LineOf(3));
  EXPECT_TRUE(review.jingJieDict.empty());
  EXPECT_FALSE(LargestDrop(review, SC_BLACK));
}

TEST(Review, TheLargestMistakeIsTheMoveThatMadeIt) {
  KaiRoFuPanData review;
  // Black's fifth move loses a group, white's second a trifle.
  SetFupanRateData(review, {50, 45, 55, 45, 20, 80, 20, 80}, {}, SC_BLACK, LineOf(8));
  // Black stands at 0.55 after move 4 and at 0.2 after move 5, a change of -0.35. White's only
  // loss is from 0.5 to 0.45 at move 2.
  const auto drop = LargestDrop(review, SC_BLACK);
  ASSERT_TRUE(drop);
  EXPECT_EQ(drop->Round, 5);
  EXPECT_FALSE(drop->isW);
  EXPECT_FLOAT_EQ(drop->Rate, -0.35f);
  EXPECT_EQ(LargestDrop(review, SC_WHITE)->Round, 2);

  SetFupanRateData(review, {50, 49.5, 50}, {}, SC_BLACK, LineOf(3));
  EXPECT_FALSE(LargestDrop(review, SC_WHITE)) << "half a percent is nobody's mistake";
}

TEST(Explanation, BlundersAreAllSevereDropsFilledUpToFiveWithTheLargestOthers) {
  const auto blunders = [](const std::vector<double>& blackDrops) {
    std::vector<double> rates = {0.1, 0.9};  // the first two moves never count
    // Black's move brings the rate down from 0.9 and white's reply restores it, so drop i belongs
    // to move 2i + 3, which is undone below. Each reply is a loss for white, so white's entries
    // are passed over.
    for (const double drop : blackDrops) rates.insert(rates.end(), {0.9 - drop, 0.9});
    std::vector<int> places;
    for (const Miserab& drop : Explained(rates).MiseryList)
      if (!drop.isW) places.push_back((drop.Round - 3) / 2);
    return places;
  };
  // 0.05 is too small to count, even though the list has room.
  EXPECT_EQ(blunders({0.05, 0.2}), std::vector({1}));
  // Six severe drops exceed five and all stay, which leaves no place for the 0.2.
  EXPECT_EQ(blunders({0.4, 0.4, 0.2, 0.4, 0.4, 0.4, 0.4}), std::vector({0, 1, 3, 4, 5, 6}));
  // The severe 0.4 and 0.5 are joined by 0.25, 0.2 and 0.15; 0.11 and 0.12 no longer fit.
  EXPECT_EQ(blunders({0.11, 0.4, 0.25, 0.12, 0.2, 0.5, 0.15}), std::vector({1, 2, 4, 5, 6}));
}

TEST(Explanation, TheMostVisitedCandidateCountsAndBadEntriesAreLeftOut) {
  KaiRoJingJieData game;
  // White is to move after move 1. B19 has more visits and gives white 0.85, while the lead comes
  // from Q16, the first candidate. Round 2 reports a failure, and round 9 lies beyond the three
  // moves.
  SetJingjieData(game, ReadJingjieJson(Json::Parse(R"([
    {"round": 1, "map": {"ret_code": "0", "data": [
      {"pos": "Q16", "win_rate": "0.4", "move_count": "5", "score2": "-2", "path": ["Q16", "I3", "D4"]},
      {"pos": "B19", "win_rate": "0.85", "move_count": "9", "score2": "7", "path": ["B19", "D4", "PASS", "E5"]}]}},
    {"round": 2, "map": {"ret_code": "1", "data": []}},
    {"round": 9, "map": {"ret_code": "0", "data": [{"pos": "A1", "move_count": "1"}]}}])")),
                 LineOf(3));
  ASSERT_EQ(game.jingJieDict.size(), 1u);
  KairoJingjie& figures = game.jingJieDict[1];
  EXPECT_FLOAT_EQ(figures.wRate, 0.85f);
  EXPECT_EQ(figures.wsScore2, "-2");
  EXPECT_EQ(figures.dicRecbranch[0]->size(), 1) << "there is no column I";
  EXPECT_EQ(figures.dicRecbranch[1]->size(), 2);
  EXPECT_TRUE(game.peaksDict[1].isWhite);
  // B19 is where LineOf puts move 2, so white agreed with its one move and black with neither of
  // its two.
  EXPECT_EQ(game.regionFitDes[0], std::pair(QString("0.0%-0/2"), QString("100.0%-1/1")));
}

TEST(Explanation, RunsOfAgreement) {
  using Runs = std::vector<std::pair<int, int>>;
  EXPECT_EQ(SetSliderFitRound({3}), Runs());
  EXPECT_EQ(SetSliderFitRound({3, 5, 7, 11}), Runs({{3, 7}}));
  EXPECT_EQ(SetSliderFitRound({1, 5, 7, 11, 13}), Runs({{1, 1}, {5, 7}, {11, 13}}));
}

TEST(Recommendations, OnlyOneWithMovesCountsAndItSurvivesInTheFile) {
  // Each text fails for its own reason: no JSON, a result other than 0, no moves.
  for (const char* text :
       {"", R"({"result":1,"refpiclist":[{"c":1,"x":3,"y":3}]})", R"({"result":0,"refpiclist":[]})"})
    EXPECT_FALSE(ParseData(text, SC_BLACK).branch) << text;
  const HandState advice = ParseData(
      R"({"result":0,"winratelist":"56.5","scorelist":"-3.5","refpiclist":[{"c":2,"x":15,"y":3},{"c":1,"x":2,"y":4}]})",
      SC_BLACK);

  QTemporaryDir folder;
  // Sends the saved file to a folder that is deleted when the test ends.
  SetDataFolder(folder.path());
  NotationHandState saved, loaded;
  saved.AddHandState(*LineOf(3), {advice.winRate * 100, advice.score, advice.branch});
  ASSERT_TRUE(saved.SaveState());
  // A second object loads the state, so what it knows can only come from the file.
  ASSERT_TRUE(loaded.LoadState());
  EXPECT_FALSE(loaded.ChickisInit(*LineOf(2)));
  const NotationState state = loaded.GetNotationState(*LineOf(3));
  // The rate was saved in percent, so 0.565 is back at 56.5. The line is a white stone and then a
  // black one, which leaves white to move.
  EXPECT_EQ(std::tuple(state.Rate, state.Score, (*state.branch)[0]->x, state.branch->currStone),
            std::tuple(56.5f, -3.5f, 15, SC_WHITE));
  Services::DropAll();
}

}  // namespace
