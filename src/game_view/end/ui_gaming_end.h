#pragma once

#include "game_view/end/game_end_texts.h"
#include "game_view/end/rematch_talk.h"
#include "ui/ui_base.h"

// Closes a game against a person: why it ended, who won, what it brought, and the way to a rematch. Watchers
// see it for ten seconds. Opened with MakeArgs(GameEndDto, std::shared_ptr<Room>, bool isPlayer).
class UIGamingEnd : public UIBase {
  Q_OBJECT
  QML_NAMED_ELEMENT(UIGamingEndView)
  Q_PROPERTY(double dimming READ Dimming CONSTANT)
  UI_PART(UIText, textTopReason)
  UI_PART(UIText, textReason)
  UI_PART(UIPart, imageResultWin)
  UI_PART(UIPart, imageResultLose)
  UI_PART(UIPart, imageResultDraw)
  UI_PART(UIText, textWatcherResult)  // only for watchers
  UI_PART(UIText, textReward)
  UI_PART(UIText, textRewardNum)
  UI_PART(UIButton, btnConfirm)
  UI_PART(RematchTalk, rematch)  // only for players

 public:
  using UIBase::UIBase;

  double Dimming() const { return 0.1; }  // the final board stays bright
  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void OnHide() override;
  void SetContinueAction(std::function<void()> action) { rematch->SetContinueAction(std::move(action)); }

  static QString GetTopReasonDes(const GameEndDto& end, const Room& room) {
    return GameEndTexts::TopReason(end, room);
  }
  static QString GetResultDes(const GameEndDto& end, const Room& room) {
    return GameEndTexts::Result(end, room);
  }

 protected:
  // Beside its panel. A player who looks at the board hasn't said that he wants no other game.
  void mousePressEvent(QMouseEvent*) override {
    if (!rematch->btnContinue->Visible()) Close();
  }

 private:
  void ShowForPlayer(const GameEndDto& end, const Room& room);
  void ShowForWatcher(const GameEndDto& end);
  void OfferEndChatDes(const Room& room);
  void CountDown();

  QString endChatEvent_;
  int remainTime_ = 0;  // seconds that a watcher still sees it
};
