#pragma once

#include "records/view/search/ui_search_control.h"
#include "ui/elements/quick_menu.h"
#include "ui/kit/lists/ui_loop_view_plus.h"
#include "ui/kit/widgets/toggle_switch_page.h"
#include "ui/ui_base.h"

// One text finds a player's games, players, games of tournaments and games kept by hand; a tab shows for each
// kind that was found. Opened by UISearchControl::OpenSearchPanel.
class UISearchPanelView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UISearchControl, control)
  UI_PART(UIInput, SearchInput)
  UI_PART(UIButton, SearchButton)
  UI_PART(UIButton, CancelButton)  // empties the text
  UI_PART(ToggleSwitchPage, toggleSwitch)
  UI_PART(UILoopViewPlus, RecentManualList)
  UI_PART(UILoopViewPlus, ChessPlayerList)  // uid, name
  UI_PART(UILoopViewPlus, MatchManualList)
  UI_PART(UILoopViewPlus, PlayerManualList)
  UI_PART(UIPart, DetailPanel)
  UI_PART(UIText, EmptyResult)
  UI_PART(QuickMenu, vipQMenu)
  UI_VALUE(bool, searching, Searching, false)

 public:
  explicit UISearchPanelView(QQuickItem* parent = nullptr);

  void InitPCPageInfo() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void OnScreenSizeChanged(bool isInitShow = false) override;

 private:
  UILoopViewPlus* List(GListType list) const;
  void Search();
  void ShowResults(GListType list, bool isFirstPage);
  void UpdateResultArea();
  QVariantMap Row(GListType list, const Json& found);
  void OnRowPress(GListType list, int index, const QString& what);
};
