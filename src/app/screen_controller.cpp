/*
 * Turns the device on request and compares the window's shape with the last known one every
 * fifteenth frame. Check keeps ratio, orientation and mode together, and fires
 * ScreenOritationChanged once the new mode is stored.
 */
#include "app/screen_controller.h"

#include <QQuickWindow>

#include "engine/frame_loop.h"
#include "foundation/msgs.h"
#include "platform/stay_awake.h"
#include "ui/ui_root.h"

void ScreenController::Init() {
  Msgs::Inst().Reg(eEventType::ChangeScreenOritation, this, &ScreenController::OnChangeSceenOrientation);
  BeginLife();
  constexpr double kAfterFirstPicture = 1;
  FrameLoop::Inst().After(this, kAfterFirstPicture, StayAwake);
}

void ScreenController::OnChangeSceenOrientation(const Args& args) {
  ChangeScreenOrientation(Arg<int>(args, 0));
}

void ScreenController::ScreenControlMethod(bool mayRotate) {
  ChangeScreenOrientation(1);
  SetAutoRotate(mayRotate);
}

void ScreenController::ChangeScreenOrientation(int orientation) {
  // 1 and 2 give portrait, 3 and 4 landscape; other numbers are ignored.
  if (orientation < 1 || orientation > 4) return;
  Device::Inst().SetOrientation(orientation <= 2 ? Device::Orientation::Portrait
                                                 : Device::Orientation::Landscape);
}

void ScreenController::LateUpdate() {
  if (FrameLoop::Inst().FrameCount() % 15 != 0 || !UiRoot::Window()) return;
  Check(UiRoot::Window()->size(), Device::Inst().GetOrientation());
}

void ScreenController::Check(QSize window, Device::Orientation orientation) {
  // An empty window has no proportions, and a width of 0 would divide by zero below.
  if (window.isEmpty()) return;
  // Whole-number division: 1080 by 1920 gives 177, 360 by 800 gives 222, which counts as tall from
  // 199 on.
  CurAppSceneRatio = window.height() * 100 / window.width();
  // The orientation is stored before the return below, so that one turn is noticed only once.
  const bool hasTurned = std::exchange(curOrientation_, orientation) != orientation;
  const SceneDisplayState upright =
      Is2_1Screen() ? SceneDisplayState::Portrait_18_9 : SceneDisplayState::Portrait;
  // Without a turn only the two upright ones change into each other, and a window that lies becomes a tall
  // one.
  if (!hasTurned && Is2_1Screen() == (CurAppSceneMode == SceneDisplayState::Portrait_18_9)) return;
  // A turn gets here whatever the ratio is.
  CurAppSceneMode =
      hasTurned && orientation == Device::Orientation::Landscape ? SceneDisplayState::Landscap_3_4 : upright;
  Msgs::Inst().Fire(eEventType::ScreenOritationChanged, MakeArgs(CurAppSceneMode));
}
