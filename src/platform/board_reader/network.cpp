/*
 * Runs a small convolutional network and works out its gradient, both by matrix products. Each
 * stage copies the pixels under its kernel into the rows of an unfolded matrix, a few dozen
 * positions at a time, and AddProduct multiplies that by the stage's weights. Activations goes
 * forwards through the stages and keeps every result; AddGradient goes backwards over those same
 * results. All weights and biases lie in one vector, which the constructor divides among the
 * stages and which Save and Load convert as a whole.
 */
#include "platform/board_reader/network.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "platform/board_reader/matrix_product.h"

namespace board_reader {
namespace {

// So many positions of a kernel are unfolded at a time: they stay in the processor's cache.
constexpr int kPositionsAtOnce = 48;

// Calls visit(place in the picture, place in the unfolded matrix, length) for each row under the kernel at
// `count` positions.
template <typename Visit>
void ForKernelRows(const Network::Layer& layer, cv::Mat picture, int answer_width, int first, int count,
                   float* unfolded, Visit visit) {
  // Channels are interleaved, so one row under the kernel is a single run of floats. Positions
  // count along the answer's rows: with an answer 10 wide and a stride of 2, position 13 starts at
  // pixel (6, 2).
  const int length = layer.kernel * picture.channels();
  for (int position = first; position < first + count; ++position) {
    const int x = position % answer_width * layer.stride;
    const int y = position / answer_width * layer.stride;
    for (int row = 0; row < layer.kernel; ++row, unfolded += length) {
      visit(picture.ptr<float>(y + row, x), unfolded, length);
    }
  }
}

void Unfold(const float* picture, float* unfolded, int length) {
  std::copy_n(picture, length, unfolded);
}

// Adds where Unfold copies, because neighbouring kernels overlap and a pixel collects the slope
// from each position that saw it.
void FoldBack(float* __restrict picture, const float* __restrict unfolded, int length) {
  for (int i = 0; i < length; ++i) picture[i] += unfolded[i];
}

}  // namespace

Network::Network(std::span<const Layer> layers) {
  int inputs = 3;
  for (const Layer& layer : layers) {
    // The stage begins where the weights so far end. A first layer of {4, 2, 16} has a depth of 4
    // · 4 · 3 = 48, so its 768 weights are followed by biases at 768 and the next stage starts at
    // 784.
    stages_.push_back({layer, layer.kernel * layer.kernel * inputs, weights_.size()});
    weights_.resize(stages_.back().biases() + layer.channels);
    inputs = layer.channels;
  }
}

// Goes back from one answer: n neighbouring outputs of a stage need (n - 1) · stride + kernel of
// its inputs. The classifier's layers give 1, 1, 3, 8, 18, 20, 42 and at last 86, which must agree
// with classifier::kField.
int Network::field() const {
  int field = 1;
  for (auto stage = stages_.rbegin(); stage != stages_.rend(); ++stage) {
    field = (field - 1) * stage->stride + stage->kernel;
  }
  return field;
}

int Network::stride() const {
  int stride = 1;
  for (const Stage& stage : stages_) stride *= stage.stride;
  return stride;
}

cv::Mat Network::Input(const cv::Mat& picture) {
  const cv::Scalar mean = cv::mean(picture);
  const double middle = (mean[0] + mean[1] + mean[2]) / 3;
  // Without the floor the noise in black stones would be the loudest thing in the picture.
  const double floor = 4 + 0.3 * middle;
  cv::Mat_<float> table(1, 256);
  // The mean maps to 0. With a mean of 100 the floor is 34, so black becomes about -3.4 and white
  // about 1.9. The floor is at least 4, which also keeps the logarithm finite for a black picture.
  for (int value = 0; value < 256; ++value) table(value) = 2.5 * std::log((value + floor) / (middle + floor));
  cv::Mat input;
  cv::LUT(picture, table, input);
  return input;
}

std::vector<cv::Mat> Network::Activations(const cv::Mat& input) const {
  std::vector<cv::Mat> activations{input};
  for (const Stage& stage : stages_) {
    const cv::Mat in = activations.back();
    cv::Mat out((in.rows - stage.kernel) / stage.stride + 1, (in.cols - stage.kernel) / stage.stride + 1,
                CV_32FC(stage.channels));
    std::vector<float> unfolded(kPositionsAtOnce * stage.depth);
    const int positions = out.rows * out.cols;
    for (int first = 0; first < positions; first += kPositionsAtOnce) {
      const int count = std::min(kPositionsAtOnce, positions - first);
      float* sums = out.ptr<float>() + first * stage.channels;
      for (int i = 0; i < count; ++i) {
        // AddProduct only adds, so the biases go in first as the starting values; the new matrix
        // holds nothing defined before that.
        std::copy_n(&weights_[stage.biases()], stage.channels, sums + i * stage.channels);
      }
      ForKernelRows(stage, in, out.cols, first, count, unfolded.data(), Unfold);
      AddProduct({unfolded.data(), stage.depth, 1}, &weights_[stage.first], sums, count, stage.depth,
                 stage.channels);
      // The last stage's answers stay as they are, since they may be negative.
      if (&stage == &stages_.back()) continue;
      for (int i = 0, end = count * stage.channels; i < end; ++i) sums[i] = std::max(sums[i], 0.0f);
    }
    activations.push_back(out);
  }
  return activations;
}

void Network::AddGradient(const std::vector<cv::Mat>& activations, cv::Mat slope,
                          std::span<float> gradient) const {
  // From the last stage to the first; activations[index] is the input of stage `index`, and
  // `slope` is the loss's slope at its output.
  for (size_t index = stages_.size(); index-- > 0;) {
    const Stage& stage = stages_[index];
    const cv::Mat& in = activations[index];
    cv::Mat earlier, transposed;
    if (index > 0) {
      earlier = cv::Mat::zeros(in.size(), in.type());
      // The cast only wraps the weights in a header; they are read and not changed. The first
      // stage needs no transposed weights, because nobody asks for the slope at the picture.
      cv::transpose(cv::Mat(stage.depth, stage.channels, CV_32F, const_cast<float*>(&weights_[stage.first])),
                    transposed);
    }
    std::vector<float> unfolded(kPositionsAtOnce * stage.depth);
    const int positions = slope.rows * slope.cols;
    for (int first = 0; first < positions; first += kPositionsAtOnce) {
      const int count = std::min(kPositionsAtOnce, positions - first);
      const float* slopes = slope.ptr<float>() + first * stage.channels;
      for (int i = 0; i < count; ++i) {
        // A bias is added at every position, so its slope is the sum of the slopes there.
        FoldBack(&gradient[stage.biases()], slopes + i * stage.channels, stage.channels);
      }
      ForKernelRows(stage, in, slope.cols, first, count, unfolded.data(), Unfold);
      // The swapped strides present the unfolded matrix as its transpose: depth × count times
      // count × channels gives the slope at each weight.
      AddProduct({unfolded.data(), 1, stage.depth}, slopes, &gradient[stage.first], stage.depth, count,
                 stage.channels);
      if (index == 0) continue;
      // The same buffer now takes the slopes at the inputs, and AddProduct would add them to the
      // old pixels.
      std::ranges::fill(unfolded, 0.0f);
      AddProduct({slopes, stage.channels, 1}, transposed.ptr<float>(), unfolded.data(), count, stage.channels,
                 stage.depth);
      ForKernelRows(stage, earlier, slope.cols, first, count, unfolded.data(), FoldBack);
    }
    if (index == 0) break;
    const float* rectified = in.ptr<float>();
    float* passed = earlier.ptr<float>();
    for (size_t i = 0, end = in.total() * in.channels(); i < end; ++i) {
      const float value = passed[i];
      // `in` is the rectified output of the stage before. Where it is 0 the rectifier passed
      // nothing on, so no slope goes back.
      passed[i] = rectified[i] > 0 ? value : 0;
    }
    slope = earlier;
  }
}

void Network::Randomise(cv::RNG& random) {
  for (const Stage& stage : stages_) {
    // The variance of 2 / depth keeps the signal's size about the same through rectified layers;
    // the last layer starts smaller, with answers near 0. Biases are left as they are.
    const double spread = std::sqrt((&stage == &stages_.back() ? 0.1 : 2.0) / stage.depth);
    for (size_t i = stage.first; i < stage.biases(); ++i) weights_[i] = random.gaussian(spread);
  }
}

std::string Network::Save() const {
  cv::Mat halves;
  cv::Mat(weights_).convertTo(halves, CV_16F);
  return {halves.ptr<char>(), halves.total() * halves.elemSize()};
}

bool Network::Load(std::string_view bytes) {
  cv::Mat halves(1, static_cast<int>(weights_.size()), CV_16F);
  // Two bytes for each weight and bias. The check comes before the copy, so a refused load leaves
  // the weights alone.
  if (bytes.size() != halves.total() * halves.elemSize()) return false;
  std::memcpy(halves.data, bytes.data(), bytes.size());
  halves.convertTo(weights_, CV_32F);
  return true;
}

}  // namespace board_reader
