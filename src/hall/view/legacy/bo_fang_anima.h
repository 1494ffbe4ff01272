#pragma once

#include <QStringList>

#include "engine/frame_loop.h"
#include "ui/kit/controls.h"

// Shows pictures in turn on an image, a second each, and another one when it isn't playing.
class BoFangAnima : public QObject {
 public:
  BoFangAnima(UIImage* image, QStringList sprites, QString spriteOver)
      : QObject(image), image_(image), sprites_(std::move(sprites)), spriteOver_(std::move(spriteOver)) {}

  void SetIsPlay(bool play) {
    FrameLoop::Inst().CancelAll(this);
    if (sprites_.isEmpty()) return;
    if (!play) return image_->SetSprite(spriteOver_);
    ShowNext();
    FrameLoop::Inst().Every(this, 1, [this] { ShowNext(); });
  }

 private:
  void ShowNext() { image_->SetSprite(sprites_[spriteIndex_++ % sprites_.size()]); }

  UIImage* const image_;
  const QStringList sprites_;
  const QString spriteOver_;
  qsizetype spriteIndex_ = 0;
};
