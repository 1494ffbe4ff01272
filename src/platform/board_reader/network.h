#pragma once

#include <opencv2/core.hpp>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace board_reader {

// A stack of convolutions without padding, with a rectifier after each but the last. Pictures and answers are
// continuous cv::Mat of floats with their channels interleaved. The const operations may run on several
// threads.
class Network {
 public:
  struct Layer {
    int kernel;
    int stride;
    int channels;  // a multiple of 16
  };

  explicit Network(std::span<const Layer> layers);

  // Answer (x, y) is worked out from the square of field() pixels whose first pixel is (x, y) · stride().
  int field() const;
  int stride() const;

  // A picture of three bytes a pixel as the first layer wants it: logarithms, so that a shadow shifts the
  // values and does not scale them, less their mean.
  static cv::Mat Input(const cv::Mat& picture);
  cv::Mat Run(const cv::Mat& input) const { return Activations(input).back(); }

  // Half-precision numbers, layer after layer. Load refuses bytes of another length.
  std::string Save() const;
  bool Load(std::string_view bytes);

  // For training. Activations gives the input and every layer's output; AddGradient takes them with the
  // loss's slope at the last one, and adds the slope at each weight to `gradient`.
  void Randomise(cv::RNG& random);
  std::vector<cv::Mat> Activations(const cv::Mat& input) const;
  void AddGradient(const std::vector<cv::Mat>& activations, cv::Mat slope, std::span<float> gradient) const;
  std::span<float> weights() { return weights_; }

 private:
  struct Stage : Layer {
    int depth;     // the numbers under the kernel
    size_t first;  // in weights_: depth × channels weights, then the biases
    size_t biases() const { return first + static_cast<size_t>(depth) * channels; }
  };

  std::vector<Stage> stages_;
  std::vector<float> weights_;
};

inline float Sigmoid(float logit) {
  return 1 / (1 + std::exp(-logit));
}

}  // namespace board_reader
