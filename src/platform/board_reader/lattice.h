#pragma once

#include <opencv2/core.hpp>
#include <span>
#include <vector>

#include "platform/board_reader/grid.h"
#include "platform/board_reader/network.h"

// The first guess at where a board is: whatever looks like a crossing or a stone, and the lattices that those
// make.
namespace board_reader {

struct Spot {
  cv::Point2d pixel;
  double strength;  // 0 to 1
};

// Looks at the picture scaled by `scale`; the spots are in the pixels of `picture`, the strongest first.
std::vector<Spot> FindSpots(const Network& spotter, const cv::Mat& picture, double scale);

struct GridGuess {
  Grid grid;
  double support;  // the mean strength of the spots on its points
};

// Different guesses, the best first. Each may still be a line or two off, and lie in any of the eight ways.
// Lattices of fewer than `least` spots are passed over.
std::vector<GridGuess> GuessGrids(std::span<const Spot> spots, int size, size_t least);

// The same points by the axes that make the squarest cells. A part of a board fits into a sheared lattice as
// well as into its own.
Grid Unsheared(const Grid& grid);

// A reduced copy, and the map from the picture's pixels to the copy's.
struct ScaledPicture {
  ScaledPicture(const cv::Mat& original, double scale);

  cv::Mat picture;
  cv::Matx33d map;
};

}  // namespace board_reader
