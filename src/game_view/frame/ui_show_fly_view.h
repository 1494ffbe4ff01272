#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// An animation that its template draws, started by name. A template that has it sets its length in seconds.
class UIAnimation : public UIPart {
  Q_OBJECT
  QML_ELEMENT
  UI_VALUE(double, duration, Duration, 0)

 public:
  using UIPart::UIPart;
  double Play(const QString& name) { return emit played(name), Duration(); }

 signals:
  void played(const QString& name);
};

// Plays the flying knife over the game when a player uses one, and closes itself.
class UIShowFlyView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIButton, btnMask)
  UI_PART(UIAnimation, _leftAni)
  UI_PART(UIAnimation, _rightAni)

 public:
  enum class ShowFlyAniType { Win2000, Win200, Win20, Left, Right };
  Q_ENUM(ShowFlyAniType)
  using UIBase::UIBase;

  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;  // args[0]: ShowFlyAniType

 private:
  static double PlayAnimationState(UIAnimation* animation, const QString& name);
  void DelayClose(double seconds);
};
