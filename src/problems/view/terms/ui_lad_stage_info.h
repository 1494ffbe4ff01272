#pragma once

#include "problems/messages/game_ld_passthough.pb.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// What there is to know about a stage, and the button that plays it.
class UILADStageInfo : public UIBase {
  Q_OBJECT
  QML_NAMED_ELEMENT(UILADStageInfoView)
  UI_PART(UIText, _Title)
  UI_PART(UIPart, _FirstLand)  // the reward
  UI_PART(UIText, _Gold)
  UI_PART(UIPart, _YlQimage)    // it has been received
  UI_PART(UIPart, _SecondLand)  // the note on the stage where a strong player starts
  UI_PART(UIPart, _MidLand)     // in the place of both: the player never got that far
  UI_PART(UIButton, _button)

 public:
  explicit UILADStageInfo(QQuickItem* parent = nullptr);
  static void ShowStageInfo(const proto::game_ld_passthough::GetStageInfoResponse& reply, bool isStartStage,
                            bool isHistory);
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  int term_ = 0, stage_ = 0;
};
