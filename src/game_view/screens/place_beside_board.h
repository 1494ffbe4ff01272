#pragma once

#include "game_view/frame/ui_gaming_view_base.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

// Asks about the territory on the board, which stays in sight and bright meanwhile.
inline void AskBesideBoard(const UIGamingViewBase& view, TipData question) {
  UIManager& ui = UIManager::Inst();
  view.togSheet->SetIsOn(false);  // on phones the chat lies over the board
  ui.ShowCommonTipSmall(std::move(question));
  if (ui.CommonTips().empty()) return;
  UICommonTipView* tip = ui.CommonTips().back();
  tip->SetMask(0.1);
  const ChessBoardBase* board = view.chessBoard;
  const auto keepClear = [tip, board] {
    if (const QQuickItem* item = board->place ? board->place->Panel() : nullptr)
      tip->SetKeepClear(item->mapRectToScene(board->Geometry().Wood()));
  };
  keepClear();
  QObject::connect(board, &ChessBoardBase::geometryChanged, tip, keepClear);
}
