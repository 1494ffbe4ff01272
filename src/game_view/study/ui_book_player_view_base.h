#pragma once

#include "game_view/frame/ui_gaming_view_base.h"
#include "game_view/judge/gaming_cur_score_view.h"
#include "game_view/study/i_book_player.h"

class Game;

// A game screen with a playback bar: what the bar and the board both ask of it has one answer, and any
// position on it can be judged. StudyTable lays it out.
class UIBookPlayerViewBase : public UIGamingViewBase, public IBookPlayer {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(GamingCurScoreView, _curScoreView)  // shown while a judgement is

 public:
  explicit UIBookPlayerViewBase(QQuickItem* parent = nullptr);

  Room* GetCurRoom() override { return nullptr; }
  void OnTrendJudge() override { UIGamingViewBase::OnTrendJudge(); }
  void OnTrendJudge(const QString& boardData, int boardSize, StoneColor curColor, const QString& komi,
                    int blackCapture, int whiteCapture) override;
  void HideTrend() override;
  void OnEndTry() override { UIGamingViewBase::OnEndTry(); }
  bool IsTry() override { return UIGamingViewBase::IsTry(); }
  bool IsActiving() override { return UIGamingViewBase::IsActiving(); }
  void RefreshBoard(int viewRound = -1, bool canPlaySound = true) override {
    UIGamingViewBase::RefreshBoard(viewRound, canPlaySound);
  }

 protected:
  virtual QString ChessId();  // by which the service that judges knows the game
  // Under the Chinese rule the last position of such a game is judged by its stones.
  virtual bool IsCounted(const Game& game) const;

 private:
  void ShowJudgement(const QString& territory);

  int judgements_ = 0;  // asked for
};
