/*
 * Trains a network for a set time on several threads. Each thread runs Study with its own copy of
 * the network and its own store of drawn boards, gathers a gradient from a few lessons and hands
 * it to the one Optimiser they share. Under a lock, Step changes the real weights and copies them
 * back to the thread. Once the time is up, Step returns false, the threads end, and Train makes
 * the last report after all have joined.
 */
#include "platform/board_reader/tools/training.h"

#include <QBuffer>
#include <algorithm>
#include <cmath>
#include <deque>
#include <mutex>
#include <numeric>
#include <thread>
#include <vector>

#include "platform/board_reader/picture.h"

namespace board_reader {
namespace {

constexpr int kLessonsPerStep = 6;
// Drawing a board takes longer than learning from a piece of it, so each serves for several lessons.
constexpr int kStepsPerDrawing = 2;
// For each thread: three threads hold up to 900 pictures in memory.
constexpr size_t kDrawingsKept = 300;
constexpr float kShareOfPhotographs = 0.15;

LabelledPicture DrawAnyBoard(Dice& dice) {
  constexpr int kSizes[] = {9, 13, 13, 13, 19};
  Scene scene;
  const int size = kSizes[dice.Below(std::size(kSizes))];
  scene.look = dice.Seed();
  scene.position = RandomPosition(size, dice.Seed());
  scene.harsh = dice.Chance(0.93);
  scene.cell = dice.Between(15, size == 19 ? 26 : 33);
  if (dice.Chance(0.12)) scene.hand = dice.Within({size, size});
  LabelledPicture drawn = Paint(scene);
  if (dice.Chance(0.6)) {
    QBuffer file;
    // The round trip through JPEG gives a drawing the blurs and blocks of a compressed photograph.
    ToImage(drawn.picture).save(&file, "JPEG", dice.Between(30, 90));
    drawn.picture = ToMat(QImage::fromData(file.data()));
  }
  return drawn;
}

// The threads take turns at it; each learns from weights that may be a step old.
class Optimiser {
 public:
  Optimiser(Network& network, const Course& course)
      : network_(network), course_(course), mean_(network.weights().size()), square_(mean_.size()) {}

  // Moves the weights and copies them to `copy`. False when the time is up.
  bool Step(std::span<const float> gradient, double loss, Network& copy) {
    const std::lock_guard lock(mutex_);
    const std::chrono::duration<double> spent = std::chrono::steady_clock::now() - start_;
    const double progress = spent / course_.duration;
    // A gradient that arrives after the end is dropped, so the weights no longer move.
    if (progress >= 1) return false;
    ++steps_;
    // The rate climbs over the first 200 steps, holds, and falls in a straight line to zero once
    // 2/7 of the time has passed. Halfway through, the last factor is 1.4 · 0.5 = 0.7.
    const float rate = course_.rate * std::min(steps_ / 200.0, 1.0) * std::min(1.0, 1.4 * (1 - progress));
    // One freak picture must not throw the weights off.
    const float length =
        std::sqrt(std::inner_product(gradient.begin(), gradient.end(), gradient.begin(), 1e-9f));
    // A gradient longer than twice the usual is cut to twice the usual. The first has nothing to
    // be compared with and counts whole.
    const float scale = steps_ == 1 ? 1 : std::min(1.0f, 2 * usual_length_ / length);
    // Learns from the cut length, so a freak hardly lifts the limit: with a usual length of 1 and
    // a gradient of 5, the scale is 0.4, and at step 100 the usual length becomes 1.02.
    usual_length_ += (length * scale - usual_length_) * std::max(0.02f, 1.0f / steps_);
    // A plain average over the first 200 steps, then a running one; this way the squares need no
    // correction for having started at zero.
    const float fresh = std::max(0.005f, 1.0f / steps_);
    const std::span<float> weights = network_.weights();
    for (size_t i = 0; i < weights.size(); ++i) {
      // The tiny addend keeps idle weights' moments out of the denormal numbers, which are slow.
      const float slope = gradient[i] * scale + 1e-12f;
      mean_[i] += (slope - mean_[i]) * 0.1f;
      square_[i] += (slope * slope - square_[i]) * fresh;
      // The last term pulls weights towards zero apart from the gradient's moments, as in AdamW.
      weights[i] -= rate * (mean_[i] / (std::sqrt(square_[i]) + 1e-4f) + 0.03f * weights[i]);
    }
    // Still under the lock, so no thread gets weights that are half changed.
    copy = network_;
    loss_ += (loss - loss_) * std::max(0.003, 1.0 / steps_);
    if (spent.count() > 30 * reports_) Report();
    return true;
  }

  // Takes no lock itself: Step calls it while holding the mutex, Train when no thread is left.
  void Report() {
    ++reports_;
    course_.report(network_, steps_, loss_);
  }

 private:
  Network& network_;
  const Course& course_;
  const std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
  std::mutex mutex_;
  // The order matters: the constructor sizes square_ by mean_, which must exist by then.
  std::vector<float> mean_, square_;
  float usual_length_ = 0;
  double loss_ = 0;
  int steps_ = 0;
  int reports_ = 1;
};

void Study(Network network, const Course& course, Optimiser& optimiser, uint64_t seed) {
  Dice dice(seed);
  std::deque<LabelledPicture> drawings;
  std::vector<float> gradient(network.weights().size());
  for (int step = 0;; ++step) {
    // Draws at every step until 100 boards are there, then at every second one. Step 0 always
    // draws, so there is a board to choose from below.
    if (step % kStepsPerDrawing == 0 || drawings.size() < kDrawingsKept / 3)
      drawings.push_back(DrawAnyBoard(dice));
    if (drawings.size() > kDrawingsKept) drawings.pop_front();
    std::ranges::fill(gradient, 0.0f);
    double loss = 0;
    for (int i = 0; i < kLessonsPerStep; ++i) {
      const bool real = !course.photographs.empty() && dice.Chance(kShareOfPhotographs);
      const Lesson lesson = course.lesson(network,
                                          real ? course.photographs[dice.Below(course.photographs.size())]
                                               : drawings[dice.Below(drawings.size())],
                                          dice);
      const std::vector<cv::Mat> activations = network.Activations(Network::Input(lesson.picture));
      cv::Mat slope = cv::Mat::zeros(activations.back().size(), activations.back().type());
      loss += lesson.mark(activations.back(), slope) / kLessonsPerStep;
      network.AddGradient(activations, slope, gradient);
    }
    if (!optimiser.Step(gradient, loss, network)) return;
  }
}

}  // namespace

void Train(Network& network, const Course& course) {
  Optimiser optimiser(network, course);
  {
    // The threads copy from this snapshot because the first of them may already be changing
    // `network` while the others start. Declared before the threads, it outlives them.
    const Network start = network;
    std::vector<std::jthread> threads;
    for (int i = 0; i < course.threads; ++i) {
      // `i` is captured by value since the loop goes on changing it. Seed 1 gives the threads 100,
      // 101, 102 and so on, so up to 100 threads share no seed with those of the next course seed.
      threads.emplace_back([&, i] { Study(start, course, optimiser, course.seed * 100 + i); });
    }
  }
  optimiser.Report();
}

}  // namespace board_reader
