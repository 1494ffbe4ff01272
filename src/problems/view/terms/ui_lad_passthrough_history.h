#pragma once

#include "problems/messages/game_ld_passthough.pb.h"
#include "ui/kit/controls.h"
#include "ui/kit/lists/ui_loop_view_plus.h"
#include "ui/ui_base.h"

// One past term in the list; its button opens the term's page.
class LadHistoryItem : public QObject {
  Q_OBJECT
  UI_PART(UIText, _Term)
  UI_PART(UIText, _Record)
  UI_PART(UIText, _Rank)
  UI_PART(UIButton, _Button)

 public:
  explicit LadHistoryItem(const proto::game_ld_passthough::TermInfo& info);
};

// The past terms of the stage challenge, and the player's best in them.
class UILadPassthroughHistory : public UIBase {
  Q_OBJECT
  QML_NAMED_ELEMENT(UILadPassthroughHistoryView)
  UI_PART(UIText, _Count)
  UI_PART(UIText, _Record)
  UI_PART(UIText, _Rank)
  UI_PART(UILoopViewPlus, _list)  // of LadHistoryItem

 public:
  using UIBase::UIBase;

  void InitPCPageInfo() override;
  void RegEvents() override;
  void Start() override;

 private:
  void OnReciver(const proto::game_ld_passthough::GetHistoryResponse& reply);

  std::vector<int> terms_;  // those listed
};
