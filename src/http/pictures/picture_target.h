#pragma once

#include <QImage>
#include <QObject>
#include <QPointer>

#include <vector>

// A control that shows pictures, held weakly: any QObject with SetPicture(const QImage&) and SetSprite(const
// QString&), such as UIImage, converts to it. Setting it does nothing once the control is gone.
class PictureTarget {
 public:
  template <class T>
  PictureTarget(T* control) : control_(control), calls_(&kCalls<T>) {}

  QObject* Control() const { return control_; }
  void SetPicture(const QImage& picture) const {
    if (control_) calls_->picture(control_, picture);
  }
  // A picture of the application's resources, by its path.
  void SetSprite(const QString& path) const {
    if (!control_) return;
    calls_->picture(control_, QImage());
    if (control_) calls_->sprite(control_, path);
  }

 private:
  struct Calls {
    void (*picture)(QObject*, const QImage&);
    void (*sprite)(QObject*, const QString&);
  };
  template <class T>
  static constexpr Calls kCalls{
      [](QObject* control, const QImage& picture) { static_cast<T*>(control)->SetPicture(picture); },
      [](QObject* control, const QString& path) { static_cast<T*>(control)->SetSprite(path); }};

  QPointer<QObject> control_;
  const Calls* calls_;
};

// The same control filled as a raw image: past the pictures in memory, and left as it is without an address.
struct RawImageTarget : PictureTarget {
  explicit RawImageTarget(const PictureTarget& control) : PictureTarget(control) {}
};

// A head widget that can play a row of pictures (PlayerHead).
class IDynamicHead {
 public:
  virtual void SetDynamicHead(const std::vector<QImage>& frames) = 0;  // at least one

 protected:
  ~IDynamicHead() = default;
};
