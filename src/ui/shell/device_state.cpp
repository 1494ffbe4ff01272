/*
 * A timer calls Refresh() each second, which fills the strip from clock, device and heartbeat.
 */
#include "ui/shell/device_state.h"

#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "platform/device.h"
#include "ui/shell/shell_hooks.h"

DeviceState::DeviceState(QObject* parent) : UIPart(parent) {
  FrameLoop::Inst().Every(this, 1, [this] { Refresh(); });
}

int DeviceState::BarsOf(int lagMs) {
  const auto& config = GameConfigMgr::Inst();
  // Needs rising limits: with 100, 200, 300 and 400, a lag of 250 passes two and leaves 2 bars.
  int bars = kMostBars;
  for (const int limit :
       {config.FgwSingleLevel1, config.FgwSingleLevel2, config.FgwSingleLevel3, config.FgwSingleLevel4}) {
    if (lagMs < limit) return bars;
    --bars;
  }
  return 0;
}

void DeviceState::Refresh() {
  if (!Visible()) return;
  textTime->SetText(Clock::Inst().Now().toString(u"HH:mm"_s));
  const double battery = Device::BatteryLevel();
  // A negative level draws as full.
  imagePower->SetFillAmount(battery < 0 ? 1 : battery);
  // Without a network the last lag says nothing, so no bars.
  SetBars(Device::Reachability() == 0 ? 0 : BarsOf(ShellHooks::Inst().heartBeatLag()));
}
