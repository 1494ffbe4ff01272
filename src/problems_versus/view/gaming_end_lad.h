#pragma once

#include "foundation/msgs.h"
#include "ui/kit/controls.h"
#include "ui/ui_controller_base.h"

class UIGamingLADView;

// Takes the board's place when a battle is over: the player's rank and coins, everybody's answers, and half a
// minute to agree to another battle in the same room.
class GamingEndLAD : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIRows, playerRankPool)
  UI_PART(UIToggle, togContinue)  // every change is sent, also one by the panel itself
  UI_PART(UIText, textXuZhan)
  UI_PART(UIButton, btnGoWrong)
  UI_PART(UIText, textMyRank)
  UI_PART(UIText, textAddCoin)
  UI_PART(UIText, textTitle)
  UI_VALUE(bool, isFirst, IsFirst, false)

 public:
  using UIControllerBase::OnShow;
  using UIControllerBase::UIControllerBase;
  void OnShow(const UIGamingLADView& ladView);

  void Create() override;
  void RegEvent() override;
  void UnRegEvent() override;

 private:
  void Tick();
  void ShowCaption();
  void DrawRanks();
  void SendAgreement(bool agrees);
  void ChangeContinueState(const Args& args);
  void OnRoomClosed(const Args& args);
  void OnShare(const Args& args);
  void OpenWrongAnswers();

  void EndCountdown();
  void LeaveRoom();

  int questionCount_ = 0;
  int closedRoom_ = 0;
  int countDownTime = 0;
  QString originDes;
};
