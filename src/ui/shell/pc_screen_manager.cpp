/*
 * Checks the window size every 0.1 seconds. A new size that is not empty sets scale and type and
 * updates the canvas scalers first. Two events follow after short delays, so their listeners
 * already find the new values.
 */
#include "ui/shell/pc_screen_manager.h"

#include <algorithm>
#include <cmath>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "ui/ui_manager.h"

namespace {
double Ratio(const QSizeF& size) {
  return size.width() / size.height();
}
}  // namespace

// 1920 x 1000 has the ratio 1.92 and gets 1.846 / 1.92 = 0.96. Below a ratio of about 1.54 the
// limit of 1.2 holds.
double PCScreenManager::ScalerOf(double width, double height) {
  return std::min(Ratio(CommonDefine::vec_MaxDesignReso_PC) / std::max(width / height, 1.0), 1.2);
}

PCScreenType PCScreenManager::TypeOf(double width, double height) {
  if (width / height <= 1) return PCScreenType::VERTICAL;
  const double normal = Ratio(CommonDefine::vec_MaxDesignReso_PC),
               big = Ratio(CommonDefine::vec_MinDesignReso_PC);
  const double ratio = width / (height + 40);  // the system's task bar belongs to the design
  if (ratio > normal || std::abs(ratio - normal) < 0.000001) return PCScreenType::NORMAL;
  // 1440 x 1080 gives 1440 / 1120 = 1.29, too little for the first test, and is SPECIAL by its
  // width.
  return ratio > big + 0.01 || width >= 1440 ? PCScreenType::SPECIAL : PCScreenType::SMALL;
}

void PCScreenManager::Init() {
  FrameLoop::Inst().Every(this, 0.1, [this] { CheckScreen(); });
}

void PCScreenManager::CheckScreen() {
  changed_ = size_ != last_ && !size_.isEmpty();
  if (!changed_) return;
  last_ = size_;
  scaler_ = ScalerOf(size_.width(), size_.height());
  type_ = TypeOf(size_.width(), size_.height());
  if (UIManager::HasInst()) UIManager::Inst().SetCanvasScalers();
  const auto send = [this](double seconds, const QString& event) {
    FrameLoop::Inst().After(
        this, seconds, [event] { Msgs::Inst().Send(event, true); }, event);
  };
  send(0.03, u"PCScreenScaleChangedPre"_s);
  send(0.05, u"PCScreenScaleChanged"_s);
}
