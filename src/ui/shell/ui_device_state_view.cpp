/*
 * Shows the device state in a strip above the pages and hides it during immersion. It also has the
 * background style sent again when it is enabled, when a page is shown or when the background
 * setting changes.
 */
#include "ui/shell/ui_device_state_view.h"

#include "engine/literals.h"
#include "foundation/msgs.h"
#include "platform/profile.h"
#include "ui/shell/background_style.h"
#include "ui/ui_manager.h"

UIDeviceStateView::UIDeviceStateView(QQuickItem* parent) : UIBase(parent) {
  canvasType = CanvasType::CanvasWindow_PC;  // above the pages, below the popups
}

void UIDeviceStateView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  imgBack->SetVisible(AppRoot::IsPCUI());
  deviceState->Refresh();
}

void UIDeviceStateView::RegEvents() {
  UIBase::RegEvents();
  auto& msgs = Msgs::Inst();
  msgs.Reg(eEventType::GameImmerseMode, this, &UIDeviceStateView::OnImmerse);
  msgs.Reg(eEventType::SHOW_VNUI_PAGE, this, &BackgroundStyleSender::OnPageShown);
  msgs.Reg(eEventType::SETTING_ITEM_CHANGED, u"SetBackground"_s, this,
           [](const Args&) { BackgroundStyleSender::SendForCurrentPage(); });
}

// On phones the pages get room below the strip here, and OnDisable takes it back.
void UIDeviceStateView::OnEnable() {
  if (IsPhone()) UIManager::Inst().SetTopInset(StripHeight());  // else the tab strip has the say
  BackgroundStyleSender::SendForCurrentPage();
}

void UIDeviceStateView::OnDisable() {
  if (IsPhone()) UIManager::Inst().SetTopInset(0);
}

// True means that immersion begins, so the strip goes; false brings it back.
void UIDeviceStateView::OnImmerse(const Args& args) {
  SetActive(!Arg<bool>(args, 0));
}
