#pragma once

#include "problems/library/grinder_question_bank_data.h"
#include "ui/kit/lists/ui_loop_view_plus.h"
#include "ui/kit/widgets/toggle_switch_page.h"
#include "ui/ui_base.h"

// The player's own library: the problems done, answered wrongly and liked, each list a grid of small boards.
// It opens with the type of the list to show.
class UIMyLADLibView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(ToggleSwitchPage, toggleSwitchPage)
  // eid, info, TextTime, url, changedAt, ToggleCollect; a press is "collect", or opens the problem
  UI_PART(UILoopViewPlus, loopView)
  UI_PART(UIText, textRemainCount)

 public:
  using UIBase::UIBase;

  void Create() override;
  void InitPCPageInfo() override;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void RefreshPanel(const Args& args = {}) override;
  void OnScreenSizeChanged(bool isInitShow = false) override;

 private:
  void OnTabChosen(int index);
  void FetchMore();
  void OnListUpdate(const Args& args);
  void ShowList();
  void FillItem(int index, QVariantMap& row) const;
  void ShowCardCount();
  void OnCollectToggled(int index);
  void ChangeFavorite(const FavoriateInfo& change);
  void Open(int index);

  int curType = proto::game_ldvs_record::TYPE_DID_EXERCISE;
  bool isAddData = false;  // the list on show is that of curType, and stays where it is scrolled to
};
