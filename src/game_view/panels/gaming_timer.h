#pragma once

#include <array>
#include <memory>

#include "board/rooms/remote_room.h"
#include "game/session/game_countdowns.h"
#include "game_view/frame/i_gaming.h"
#include "ui/kit/controls.h"
#include "ui/ui_controller_base.h"

// One player's clock as it is shown.
class ClockFace : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("part of GamingTimer")
  UI_PART(UIText, textTimer)         // "10 : 05": main time, then the running byo-yomi period
  UI_PART(UIText, textTickNum)       // periods left: "3次"
  UI_PART(UIText, textTickTimer)     // the length of one: "30秒"
  UI_PART(UIText, textOfflineTimer)  // seconds that a disconnected player has left; hidden while connected

 public:
  enum class Phase { MainTime, FirstMove, Period, LastPeriod };  // what textTimer counts
  Q_ENUM(Phase)
  UI_VALUE(Phase, phase, ShownPhase, Phase::MainTime)

 public:
  explicit ClockFace(QObject* parent);
};

// Both players' clocks. It counts nothing itself: the room's clock model does, which this panel keeps in step
// with the server. Its owner redraws it once a second. A player's own clock is on the left; a watcher has
// white there. Drawn by PlayerCard { info: view._playerInfo; timer: view._timer }.
class GamingTimer : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(ClockFace, left)
  UI_PART(ClockFace, right)

 public:
  using UIControllerBase::UIControllerBase;

  bool timerIsActive = true;  // while off, the times stand still on the screen

  // For each game anew.
  void InitModule(std::shared_ptr<RemoteRoom> room, IGamingTimer* gameView);
  void RefreshTimerUI(bool needReadSec);              // needReadSec: the last seconds are spoken
  void SetPlayerConnectState(qint64 uid, int state);  // 1 offline, 0 back
  void HideOfflineGo();

  void RegEvent() override;
  void UnRegEvent() override;

 private:
  struct Side {
    ClockFace* face = nullptr;
    int color = 0;  // 1 black, 2 white
    qint64 uid = 0;
    std::array<bool, 4> announced{};  // by periods left
    bool lastSecondRead = false, firstMoveUrged = false;
  };

  GameTimeData& Clocks() const { return room_->GetGameTime(); }
  int ColorToMove() const;
  bool FirstMoveIsLimited() const;
  ClockFace::Phase PhaseOf(const Side& side) const;
  bool IsOfTheSession() const;  // the game server's messages are about this room
  int SecondsOf(Side& side) const;
  void RefreshOfflineTimer();
  void ReadLastTenSecond(Side& side, int seconds);
  bool SoundIsOn() const;
  void SetPlayerTimer(qint64 uid, const proto::game::GameCountdownNotify& countdown);
  void Leave();

  void OnSetPiece(const Args& args);
  void OnCountdowns(const Args& args);
  void Freeze(bool frozen);

  std::shared_ptr<RemoteRoom> room_;
  QString clockKey_;
  IGamingTimer* gameView_ = nullptr;
  std::array<Side, 2> sides_;  // left, right
};
