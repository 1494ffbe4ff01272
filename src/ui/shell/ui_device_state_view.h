/*
 * Declares a view with a DeviceState part and a back image that gives QML a fixed strip height of
 * 30; the property is CONSTANT, so bindings get no signal to read it again.
 */
#pragma once

#include "ui/kit/controls.h"
#include "ui/shell/device_state.h"
#include "ui/ui_base.h"

// The phone's own status strip, above the main page.
class UIDeviceStateView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(DeviceState, deviceState)
  UI_PART(UIPart, imgBack)
  Q_PROPERTY(int stripHeight READ StripHeight CONSTANT)

 public:
  explicit UIDeviceStateView(QQuickItem* parent = nullptr);
  int StripHeight() const { return 30; }
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void RegEvents() override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnImmerse(const Args& args);
};
