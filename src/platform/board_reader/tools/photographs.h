#pragma once

#include <filesystem>
#include <map>
#include <string>

#include "platform/board_reader/tools/dice.h"
#include "platform/board_reader/tools/scene.h"

namespace board_reader {

// Empty when the file is missing or no picture.
cv::Mat LoadPicture(const std::filesystem::path& file);

// Every NAME.jpg of the folder that has its truth in NAME.txt, by name. The truth is the board's size; x and
// y of the four corner crossings, clockwise from the left-top one; and the rows, in 0 (empty), 1 (black) and
// 2 (white).
std::map<std::string, LabelledPicture> LoadPhotographs(const std::filesystem::path& folder);

// As if taken from another place, in other light, with another camera.
cv::Mat Vary(const LabelledPicture& photograph, Dice& dice);

int CountErrors(const Position& read, const Position& truth);

}  // namespace board_reader
