/*
 * Shows the animation that args[0] selects, plays its sound, and hides itself after a delay or at
 * a click on the mask.
 */
#include "game_view/frame/ui_show_fly_view.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/tools/res_paths.h"
#include "ui/kit/sounds/share_sounds.h"
#include "ui/ui_manager.h"

void UIShowFlyView::Create() {
  UIBase::Create();
  btnMask->OnClick(this, [this] { UIManager::Inst().HideUI(this); });
}

void UIShowFlyView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  const auto type = Arg<ShowFlyAniType>(args, 0);
  const bool left = type == ShowFlyAniType::Left, right = type == ShowFlyAniType::Right;
  _leftAni->SetVisible(left);
  _rightAni->SetVisible(right);
  const bool knife = left || right;
  // A knife stays 1.5 seconds longer than its animation, so a duration of 2 closes after 3.5.
  // Other types have no animation here and get a delay of 0.
  const double seconds = knife ? PlayAnimationState(left ? _leftAni : _rightAni, u"animation"_s) + 1.5 : 0;
  ShareSounds::Inst().PlaySoundOnce(knife ? GameResPath::FlyCutAudio : GameResPath::AddCoin);
  DelayClose(seconds);
}

double UIShowFlyView::PlayAnimationState(UIAnimation* animation, const QString& name) {
  // A template without this animation counts as length 0, which leaves just the extra 1.5 seconds.
  return animation ? animation->Play(name) : 0;
}

void UIShowFlyView::DelayClose(double seconds) {
  Log::Info(u"关闭延迟=%1"_s.arg(seconds));
  FrameLoop::Inst().After(
      this, seconds, [this] { UIManager::Inst().HideUI(this); }, u"DelayClose"_s);
}
