#pragma once

#include <functional>
#include <opencv2/core.hpp>

#include "platform/board_reader/network.h"
#include "platform/board_reader/tools/dice.h"
#include "platform/board_reader/tools/scene.h"

namespace board_reader {

// A piece of a labelled picture, turned, scaled and relit at random, and how a network's answer to it is
// marked.
struct Lesson {
  cv::Mat picture;
  // Returns the mean loss, and fills `slope` (all zero before) with the loss's slope at each answer.
  std::function<double(const cv::Mat& answer, cv::Mat& slope)> mark;
};

Lesson SpotterLesson(const Network& network, const LabelledPicture& source, Dice& dice);
Lesson ClassifierLesson(const Network& network, const LabelledPicture& source, Dice& dice);

// Other light and another camera.
void Relight(cv::Mat& picture, Dice& dice);

}  // namespace board_reader
