/*
 * Hides the pane and shows the main page before the photo screen goes.
 */
#include "records/view/photo/photo_pane.h"

#include "ui/ui_manager.h"

void PhotoPane::LeaveToMainPage() {
  SetShown(false);
  UIManager::Inst().ShowUI(UIType::UIMainPage);
  UIManager::Inst().HideUI(UIType::UIPhotoRecognition);
}
