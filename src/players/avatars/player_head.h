#pragma once

#include <QObject>

#include <optional>

#include "http/pictures/picture_target.h"
#include "state/user.h"
#include "ui/kit/controls.h"

namespace proto::game {
class GameUserInfo;
}

// Shows a player's head on an image, animated where there are frames for it. It lives as long as the image:
//   UI_PART(UIImage, imgHead)
//   PlayerHead* const head = new PlayerHead(imgHead);
//   head->Init(*user);
class PlayerHead : public QObject, public IDynamicHead {
  Q_OBJECT
 public:
  explicit PlayerHead(UIImage* image) : QObject(image), imgHead(image) {}

  void Init(const User& player);
  void Init(const proto::game::GameUserInfo& player);
  void Init(std::optional<int> avatar, const QString& avatarUrl);  // always still
  void Reset();                                                    // stops the animation

  void SetDynamicHead(const std::vector<QImage>& frames) override;
  bool IsDynamic() const { return !dynamicHeadList_.empty(); }

 private:
  void ShowNext();

  UIImage* const imgHead;
  std::vector<QImage> dynamicHeadList_;
  size_t curDyIndex_ = 0;
};
