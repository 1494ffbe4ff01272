#pragma once

#include "game_view/frame/ui_gaming_view_base.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

// What was asked last moves beside the board, which is to be seen, and bright, meanwhile.
inline void MoveBesideBoard(const UIGamingViewBase& view) {
  if (UIManager::Inst().CommonTips().empty()) return;
  UICommonTipView* tip = UIManager::Inst().CommonTips().back();
  tip->SetMask(0.1);
  const QPointer<const ChessBoardBase> board = view.chessBoard;
  const auto keepClear = [tip, board] {
    if (const QQuickItem* item = board && board->place ? board->place->Panel() : nullptr)
      tip->SetKeepClear(item->mapRectToScene(board->Geometry().Wood()));
  };
  keepClear();
  // When the phone is turned, the board comes to its place after it has its size.
  QObject::connect(board, &ChessBoardBase::geometryChanged, tip, keepClear, Qt::QueuedConnection);
}

inline void AskBesideBoard(const UIGamingViewBase& view, TipData question) {
  view.togSheet->SetIsOn(false);  // on phones the chat lies over the board
  UIManager::Inst().ShowCommonTipSmall(std::move(question));
  MoveBesideBoard(view);
}
