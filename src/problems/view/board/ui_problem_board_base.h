#pragma once

#include <functional>

#include "game_view/frame/ui_gaming_view_base.h"

// What every screen with a problem on its board shares, alone or in a battle: the problems' settings, drawing
// the room that GetCurRoom() gives, and steps that wait for a moment. ProblemTable lays it out.
class UIProblemBoardBase : public UIGamingViewBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("the base of the problem screens")

 public:
  explicit UIProblemBoardBase(QQuickItem* parent = nullptr);

  bool isInit = true;  // no stone has been played yet, so none is marked as the last

  void InitPCPageInfo() override;
  void ResetTabName() override;

  bool ShowLastHandMark() override { return !isInit; }
  SettingType UseSettingMode() override { return SettingType::Lad; }
  void RefreshBoard(int viewRound = -1, bool canPlaySound = true) override;  // always as the room is viewed

 protected:
  virtual QString PageName() const;  // of the tab, and of the page on phones

  // Shows the room's problem on an open board. Steps that still wait for the problem before are dropped.
  void SetUpBoard();
  // A step that belongs to the problem on the board; steps that are due together run in the order given.
  void Later(double seconds, std::function<void()> step);
  void CancelLater();

 private:
  QObject steps_;  // owns their timers
};
