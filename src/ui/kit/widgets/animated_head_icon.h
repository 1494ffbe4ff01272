#pragma once

#include <QImage>

#include <vector>

#include "engine/frame_loop.h"
#include "ui/kit/controls.h"

// Plays a row of pictures on an image, over and over, for as long as the image's view is there.
class AnimatedHeadIconForVNUI : public QObject {
  Q_OBJECT

 public:
  explicit AnimatedHeadIconForVNUI(UIImage* image) : QObject(image), image_(image) {}

  void SetFrames(std::vector<QImage> frames) { animationSprites_ = std::move(frames); }
  void SetPlaySpeed(double secondsPerFrame) { playSpeed_ = secondsPerFrame; }
  int AnimationAmount() const { return static_cast<int>(animationSprites_.size()); }

  void PlayAnimation() {  // from the first picture
    Stop();
    if (animationSprites_.empty()) return;
    index_ = -1;
    Next();
    FrameLoop::Inst().Every(
        this, playSpeed_, [this] { Next(); }, "play");
  }
  void Stop() { FrameLoop::Inst().Cancel(this, "play"); }

 private:
  void Next() {
    index_ = (index_ + 1) % AnimationAmount();
    image_->SetPicture(animationSprites_[index_]);
  }

  UIImage* const image_;
  std::vector<QImage> animationSprites_;
  double playSpeed_ = 0.1;
  int index_ = 0;
};
