#pragma once

#include "problems/stages/lad_passthrough_data.h"
#include "ui/ui_controller_base.h"

// Stands between the page of one term and the service: passes the term's events on, and decides at which
// stage a game starts.
class LadPassthroughMainPageController : public UIControllerBase {
 public:
  using UIControllerBase::UIControllerBase;

  static void LoadTermInfo(const LadTermPtr& data);  // opens the term's page

  void Init(const Args& args = {}) override;  // with the term
  void UnRegEvent() override;

 protected:
  void OnEnable() override;

 private:
  void ListenToTerm();
  void GetStageInfo(int term, int stage);
  void OpenStageInfo(const proto::game_ld_passthough::GetStageInfoResponse& reply);
  void StartGame();
  void StartGameForStage(int term, int stage);
  void RefrshData(const LadTermPtr& data);

  LadTermPtr data_;
  int heardTerm_ = 0;  // the number under which it listens; the running term's may change
};
