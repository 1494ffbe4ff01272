#pragma once

#include "ui/ui_manager.h"

// For the start of a game or a race: a running clock must be seen, whatever the player has opened while he
// waited.
inline void ClosePopups() {
  std::vector<QPointer<UIBase>> popups;
  for (QQuickItem* item : UIManager::Inst().GetCanvas(CanvasType::CanvasGameLogicPopup)->childItems())
    if (auto* popup = qobject_cast<UIBase*>(item)) popups.push_back(popup);
  for (const auto& popup : popups)
    if (popup) UIManager::Inst().HideUI(popup, true, false, {}, false, true);
  UIManager::Inst().HideLoadRing();  // one of them may have waited for an answer
}
