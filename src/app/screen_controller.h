#pragma once

#include <QObject>

#include "engine/args.h"
#include "engine/life_cycle.h"
#include "engine/singleton.h"
#include "platform/device.h"

// What kind of display the window has become.
enum class SceneDisplayState { Portrait, Portrait_18_9, Landscap_3_4, Unknow };
Q_DECLARE_METATYPE(SceneDisplayState)

// Watches the window's proportions and tells of each change with ScreenOritationChanged; turns the window
// when ChangeScreenOritation asks for it. The screen stays awake meanwhile.
class ScreenController : public QObject, public LifeCycle, public SingletonBase<ScreenController> {
 public:
  void Init();

  // Height divided by width, in whole hundredths: 177 for 9:16.
  int CurAppSceneRatio = 177;
  SceneDisplayState CurAppSceneMode = SceneDisplayState::Portrait;
  bool Is2_1Screen() const { return CurAppSceneRatio >= 199; }
  bool IsLandScape() const { return CurAppSceneRatio <= 100; }

  // By the phones' own numbers: upright, upside down, and two that lie. A window never turns by itself, so
  // automatic rotation is only remembered.
  void ChangeScreenOrientation(int orientation);
  void ScreenControlMethod(bool mayRotate);  // upright
  void SetAutoRotate(bool mayRotate) { mayRotate_ = mayRotate; }
  bool IsAutoRotate() const { return mayRotate_; }

  void Check(QSize window, Device::Orientation orientation);

 protected:
  void LateUpdate() override;

 private:
  void OnChangeSceenOrientation(const Args& args);

  bool mayRotate_ = false;
  Device::Orientation curOrientation_ = Device::Orientation::Portrait;
};
