#pragma once

#include "foundation/settings/setting_type.h"

// What the function button bar asks of its screen: one operation for each GamingFuncType, in its order.
class IGamingFuncButtons {
 public:
  virtual ~IGamingFuncButtons() = default;
  virtual void OnSurrender() = 0;
  virtual void OnApplyCount() = 0;
  virtual void OnSmartJudge() = 0;
  virtual void OnTrendJudge() = 0;
  virtual void OnDraw() = 0;
  virtual void OnRegret() = 0;
  virtual void OnPauseOnHand() = 0;
  virtual void OnForceCount() = 0;
  virtual void OnCallGM() = 0;
  virtual void OnShieldInfo() = 0;
  virtual void OnDeletePiece() = 0;
  virtual void OnJudgeWinner() = 0;
  virtual void OnModifyGameInfo() = 0;
  virtual void OnImmerseMode() = 0;
};

// What the clock panel asks of its screen.
class IGamingTimer {
 public:
  virtual ~IGamingTimer() = default;
  virtual bool IsGameEnd() = 0;  // the clocks don't run: no countdown is spoken
  virtual bool OnlyLocalTimer() = 0;
  virtual SettingType UseSettingMode() = 0;  // whose sound switch it obeys
};
