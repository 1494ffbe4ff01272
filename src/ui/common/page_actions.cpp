/*
 * Opens the settings that suit the active view, or all of them when no view is active, and passes
 * on the wish to share as a message.
 */
#include "ui/common/page_actions.h"

#include "foundation/msgs.h"
#include "ui/ui_manager.h"

void PageActions::OpenSettings() {
  const UIBase* view = UIManager::Inst().GetCurrentActiveUI();
  const auto type = view ? view->settingType : SettingType::All;
  UIManager::Inst().ShowUI(UIType::UISetting, MakeArgs(static_cast<int>(type)));
}

void PageActions::Share() {
  Msgs::Inst().Fire(eEventType::SHARE_VIEW_GET_SHARE_URL);
}
