/*
 * Hides the decoration after a delay of 0.1 when a popup with isShowFire appears, and shows it at
 * once when one goes.
 */
#include "ui/elements/popup_show_fire.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "ui/ui_base.h"

PopupShowFire::PopupShowFire(QObject* parent) : UIPart(parent) {
  Msgs::Inst().Reg(eEventType::SHOW_VNUI_POPUP, this, [this](const Args& args) { OnPopup(args, true); });
  Msgs::Inst().Reg(eEventType::HIDE_VNUI_POPUP, this, [this](const Args& args) { OnPopup(args, false); });
}

void PopupShowFire::OnPopup(const Args& args, bool shown) {
  const auto popup = Arg<QPointer<UIBase>>(args, 0);
  if (!popup || !popup->isShowFire) return;
  const QString wait = u"hide"_s;
  if (shown) {
    FrameLoop::Inst().After(
        this, 0.1, [this] { Hide(); }, wait);
  } else {
    // If the popup closes within the delay, the pending Hide would otherwise still strike after
    // Show.
    FrameLoop::Inst().Cancel(this, wait);
    Show();
  }
}
