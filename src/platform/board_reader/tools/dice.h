#pragma once

#include <cmath>
#include <cstdint>
#include <opencv2/core.hpp>
#include <opencv2/imgproc.hpp>

namespace board_reader {

// Random values of the kinds that drawing boards needs. The same seed gives the same values.
class Dice {
 public:
  // Seeds that are close together are spread out first: the generator's first values would be alike.
  explicit Dice(uint64_t seed) : random_((seed + 1) * 0x9E3779B97F4A7C15ull) { random_.next(); }

  uint64_t Seed() { return uint64_t{random_.next()} << 32 | random_.next(); }
  int Below(int end) { return random_.uniform(0, end); }
  bool Chance(float probability) { return Between(0, 1) < probability; }
  float Between(float low, float high) { return random_.uniform(low, high); }
  // Every ratio is equally likely, so small values are the usual ones.
  float Scale(float low, float high) { return low * std::pow(high / low, Between(0, 1)); }
  float Normal(float spread) { return random_.gaussian(spread); }
  cv::Point2f Offset(float spread) { return {Normal(spread), Normal(spread)}; }
  cv::Point2f Direction() {
    const float angle = Between(0, CV_2PI);
    return {std::cos(angle), std::sin(angle)};
  }
  cv::Point2f Within(cv::Size size) { return {Between(0, size.width), Between(0, size.height)}; }
  cv::Vec3f Tint(float spread) { return {1 + Normal(spread), 1 + Normal(spread / 2), 1 + Normal(spread)}; }

  // Smooth noise around 0 with a spread of about 1, with so many waves across and down.
  cv::Mat_<float> Noise(cv::Size size, int across, int down) {
    cv::Mat_<float> coarse(down + 1, across + 1), noise;
    random_.fill(coarse, cv::RNG::NORMAL, 0, 1);
    cv::resize(coarse, noise, size, 0, 0, cv::INTER_CUBIC);
    return noise;
  }

  cv::RNG& generator() { return random_; }

 private:
  cv::RNG random_;
};

}  // namespace board_reader
