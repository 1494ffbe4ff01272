#pragma once

#include "ui/shell/pc_screen_manager.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

// Asks about the territory on the board, which stays in sight and bright meanwhile.
inline void AskBesideBoard(const UIBase& view, TipData question) {
  const PCScreenType screen = PCScreenManager::Inst().ScreenType();
  if (view.IsPhone() || screen == PCScreenType::VERTICAL)
    question.position = {0, view.height() * 0.33};
  else
    question.position = {screen == PCScreenType::SMALL ? 256.0 : 420.0, 0};
  UIManager& ui = UIManager::Inst();
  ui.ShowCommonTipSmall(std::move(question));
  if (!ui.CommonTips().empty()) ui.CommonTips().back()->SetMask(0.1);
}
