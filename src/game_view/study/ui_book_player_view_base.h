#pragma once

#include "game_view/frame/ui_gaming_view_base.h"
#include "game_view/study/i_book_player.h"

// A game screen with a playback bar: what the bar and the board both ask of it has one answer.
class UIBookPlayerViewBase : public UIGamingViewBase, public IBookPlayer {
  Q_OBJECT
  QML_ELEMENT

 public:
  using UIGamingViewBase::OnTrendJudge;
  using UIGamingViewBase::UIGamingViewBase;

  Room* GetCurRoom() override { return nullptr; }
  void OnTrendJudge() override { UIGamingViewBase::OnTrendJudge(); }
  void HideTrend() override { UIGamingViewBase::HideTrend(); }
  void OnEndTry() override { UIGamingViewBase::OnEndTry(); }
  bool IsTry() override { return UIGamingViewBase::IsTry(); }
  bool IsActiving() override { return UIGamingViewBase::IsActiving(); }
  void RefreshBoard(int viewRound = -1, bool canPlaySound = true) override {
    UIGamingViewBase::RefreshBoard(viewRound, canPlaySound);
  }
};
