/*
 * Checks the reader with its trained weights on painted boards, photographs and printed diagrams,
 * and checks the network's gradient against measured slopes. Painted scenes and diagrams are fixed
 * by their look and settings, so a failure can be repeated from its message. Refusals are tested
 * as well as readings, since a picture without the right board must give nothing rather than a
 * guess.
 */
#include "platform/board_reader/board_reader.h"

#include <gtest/gtest.h>

#include <cstdio>

#include "platform/board_reader/tools/diagram.h"
#include "platform/board_reader/tools/film.h"
#include "platform/board_reader/tools/photographs.h"
#include "platform/board_reader/tools/surfaces.h"

namespace board_reader {
namespace {

// The look also seeds the stones, so the size and look in a failure message are enough to build
// the same picture again.
LabelledPicture Drawn(int size, uint64_t look) {
  Scene scene;
  scene.look = look;
  scene.position = RandomPosition(size, look);
  return Paint(scene);
}

TEST(BoardReader, ReadsDrawnBoardsOfEverySize) {
  for (int size : {9, 13, 19}) {
    for (int look = 1; look <= 4; ++look) {
      const LabelledPicture drawn = Drawn(size, look);
      const auto reading = BoardReader::Trained().Read(drawn.picture, size);
      ASSERT_TRUE(reading) << size << " lines, look " << look;
      EXPECT_EQ(CountErrors(reading->position, drawn.position), 0) << size << " lines, look " << look;
    }
  }
}

TEST(BoardReader, ReadsThePhotographs) {
  const auto photographs = LoadPhotographs(PHOTOGRAPHS);
  // Without this the loop would pass on an empty or incomplete folder.
  EXPECT_EQ(photographs.size(), 5u);
  for (const auto& [name, photograph] : photographs) {
    const auto reading = BoardReader::Trained().Read(photograph.picture, photograph.position.size);
    ASSERT_TRUE(reading) << name;
    EXPECT_EQ(CountErrors(reading->position, photograph.position), 0) << name;
  }
}

TEST(BoardReader, FindsNoBoardWhereThereIsNoneOfThatSize) {
  Dice dice(1);
  cv::Mat noise(600, 600, CV_8UC3), table;
  dice.generator().fill(noise, cv::RNG::UNIFORM, 0, 256);
  // The table is scaled by 255 into bytes, because the reader takes three bytes a pixel.
  PaintTable({800, 600}, {0.8, 0.6, 0.3}, dice).convertTo(table, CV_8U, 255);
  const cv::Mat large = Drawn(19, 1).picture;
  // The sliver and the empty picture fall to the check on the shorter side: 2 pixels against 4 * 9
  // = 36, and 0 against 4 * 19 = 76. For the empty one that check also comes before a division by
  // its side. Noise, table and plain colour are large enough to get past it.
  const struct {
    const char* what;
    cv::Mat picture;
    int size;
  } cases[] = {
      {"noise", noise, 19},
      {"a table", table, 9},
      {"one colour", cv::Mat(500, 500, CV_8UC3, cv::Scalar(200, 160, 90)), 13},
      {"a sliver", cv::Mat(2, 2000, CV_8UC3, cv::Scalar()), 9},
      {"nothing", {}, 19},
      {"a larger board", large, 13},
      {"a smaller board", Drawn(13, 1).picture, 19},
      {"most of a board", large.colRange(0, large.cols * 2 / 3), 19},
  };
  for (const auto& test : cases)
    EXPECT_FALSE(BoardReader::Trained().Read(test.picture, test.size)) << test.what;
  EXPECT_FALSE(BoardReader::Trained().ReadPart(noise));
}

TEST(BoardReader, PutsAPartOfABoardInItsCorner) {
  Scene scene;
  scene.look = 3;
  scene.cell = 48;
  scene.position = Position(19);
  for (const Move& move :
       {Move{17, 1, Stone::kBlack}, {16, 1, Stone::kWhite}, {18, 3, Stone::kBlack}, {14, 4, Stone::kWhite}}) {
    scene.position.Play(move);
  }
  const LabelledPicture drawn = Paint(scene);
  // Runs from half a cell outside column 11 and row 7 to the top right corner of the picture,
  // which leaves 8 by 8 lines. ReadPart must put them at column 19 - 8 = 11 and row 0, or the
  // stones land on other points.
  const cv::Rect corner(cv::Point(drawn.grid.Pixel({10.5, 7.5})), cv::Point(drawn.picture.cols, 0));
  const auto reading = BoardReader::Trained().ReadPart(drawn.picture(corner));
  ASSERT_TRUE(reading);
  EXPECT_EQ(reading->position, scene.position);
}

// The lines of a printed part run on into blank paper, which is no row of white stones.
TEST(BoardReader, ReadsPartsAsBooksPrintThem) {
  Diagram diagram;
  diagram.position = Position(19);
  for (const Move& move : FightingGame(60, 2)) diagram.position.Play(move);
  const cv::Rect corners[] = {{0, 0, 9, 8}, {8, 0, 11, 7}, {12, 9, 7, 10}, {0, 11, 19, 8}};
  int right = 0, misread = 0, printed = 0;
  for (float line_ends : {0.0f, 0.15f, 0.33f, 0.5f, 0.7f}) {
    for (const cv::Rect& part : corners) {
      diagram.part = part;
      diagram.line_ends = line_ends;
      diagram.look = ++printed;
      // Odd diagrams are annotated and two of every three are photographed, so both settings meet
      // in all combinations.
      diagram.annotated = printed & 1;
      diagram.photographed = printed % 3 > 0;
      const auto reading = BoardReader::Trained().ReadPart(Print(diagram));
      const bool is_right = reading && reading->position == diagram.Truth();
      right += is_right;
      misread += reading && !is_right;
      if (!is_right) std::printf("Printed part %d is %s\n", printed, reading ? "misread" : "refused");
    }
  }
  // Five line ends by four parts make 20 diagrams. Two may fail, but at most one of them by a
  // wrong answer; a refusal is the milder failure.
  EXPECT_GE(right, 18) << "of " << printed;
  EXPECT_LE(misread, 1);
}

// The grey bands that make a picture square are longer than any of the board's lines.
TEST(BoardReader, IsNotMisledByTheBandsAroundAPrintedPart) {
  Diagram diagram;
  diagram.position = Position(19);
  for (const Move& move : FightingGame(12, 2)) diagram.position.Play(move);
  diagram.squared = true;
  for (const cv::Rect& part : {cv::Rect(0, 0, 9, 8), cv::Rect(11, 0, 8, 9), cv::Rect(0, 12, 12, 7)}) {
    diagram.part = part;
    for (diagram.look = 1; diagram.look <= 2; ++diagram.look) {
      const auto reading = BoardReader::Trained().ReadPart(Print(diagram));
      EXPECT_TRUE(reading && reading->position == diagram.Truth()) << part << ", look " << diagram.look;
    }
  }
}

// The training rests on this; a slip in it would only show as a reader that learns badly.
TEST(Network, ItsGradientIsTheSlopeOfItsAnswer) {
  constexpr Network::Layer kLayers[] = {{4, 2, 16}, {3, 1, 48}, {1, 1, 16}};
  Network network(kLayers);
  cv::RNG random(1);
  network.Randomise(random);
  cv::Mat input(22, 26, CV_32FC3);
  random.fill(input.reshape(1), cv::RNG::NORMAL, 0, 1);
  const std::vector<cv::Mat> activations = network.Activations(input);
  std::vector<float> gradient(network.weights().size());
  // The loss below is half the squared norm of the answer, and its slope with respect to the
  // answer is the answer itself. That is why the last activation goes in as the gradient to be
  // sent back.
  network.AddGradient(activations, activations.back().clone(), gradient);
  const auto loss = [&] { return cv::norm(network.Run(input), cv::NORM_L2SQR) / 2; };
  // Each weight tested costs two runs of the network, so only every 211th is taken.
  for (size_t i = 0; i < gradient.size(); i += 211) {
    // The weight goes up by 0.001, then down to 0.001 below its start, hence the division by
    // 0.002. The last step puts it back, or later weights would be measured on a changed network.
    // A gradient of 10 may be off by 0.05 + 0.3 = 0.35.
    network.weights()[i] += 1e-3f;
    const double above = loss();
    network.weights()[i] -= 2e-3f;
    EXPECT_NEAR(gradient[i], (above - loss()) / 2e-3, 0.05 + 0.03 * std::abs(gradient[i])) << i;
    network.weights()[i] += 1e-3f;
  }
}

}  // namespace
}  // namespace board_reader
