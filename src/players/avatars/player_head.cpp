/*
 * Hands the choice of picture to ImageLoader and plays the frames that come back through
 * SetDynamicHead. Each Init resets first, so frames of the previous player can't run on over the
 * new head.
 */
#include "players/avatars/player_head.h"

#include "engine/frame_loop.h"
#include "http/pictures/image_loader.h"

void PlayerHead::Init(const User& player) {
  Reset();
  ImageLoader::GetSingleton().SetPlayerHead(player, imgHead, this);
}

void PlayerHead::Init(const proto::game::GameUserInfo& player) {
  Reset();
  ImageLoader::GetSingleton().SetPlayerHead(player, imgHead, this);
}

void PlayerHead::Init(std::optional<int> avatar, const QString& avatarUrl) {
  Reset();
  ImageLoader::GetSingleton().SetPlayerHead(avatar, avatarUrl, imgHead);
}

void PlayerHead::Reset() {
  // Cancelled along with clearing the list: ShowNext takes a remainder by the list's size, which
  // must not be zero.
  FrameLoop::Inst().Cancel(this, "play");
  dynamicHeadList_.clear();
  curDyIndex_ = 0;
}

void PlayerHead::SetDynamicHead(const std::vector<QImage>& frames) {
  if (frames.empty()) return;
  dynamicHeadList_ = frames;
  curDyIndex_ = 0;
  // ShowNext steps on before it shows, so the first frame is set here.
  imgHead->SetPicture(frames.front());
  if (frames.size() > 1)
    FrameLoop::Inst().Every(
        this, 2 * FrameLoop::kStep, [this] { ShowNext(); }, "play");
}

void PlayerHead::ShowNext() {
  curDyIndex_ = (curDyIndex_ + 1) % dynamicHeadList_.size();
  imgHead->SetPicture(dynamicHeadList_[curDyIndex_]);
}
