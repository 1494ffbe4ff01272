#pragma once

#include <vector>

#include "foundation/timers.h"
#include "ui/kit/controls.h"
#include "ui/kit/lists/ui_loop_view_plus.h"
#include "ui/kit/widgets/toggle_switch_page.h"
#include "ui/ui_controller_base.h"

class LiveListController;
namespace proto::broadcast {
class RoomBriefInfo;
class UserInfo;
}  // namespace proto::broadcast

// The main page's list of games to watch; a tab's index is the room type that it asks for. A row has `title`,
// `count`, `state` (a LiveState), `leftRate`, `rightRate`, and the players `left` (white) and `right`, each
// with `name`, `grade`, `head`, `flag` and `sign`. Drawn by LiveList { list: view.viewList }.
class LiveViewListNew : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(ToggleSwitchPage, switcher)
  UI_PART(UIText, textWatchCount)
  UI_PART(UIInput, inputSearch)
  UI_PART(UIButton, btnSearch)
  UI_PART(UILoopViewPlus, loopView)

 public:
  enum LiveState { Drawn, BlackWon, WhiteWon, Running, WithWinRate, Void };
  Q_ENUM(LiveState)

  explicit LiveViewListNew(QObject* parent);

  void SwitchLiveList(int index);
  void ReqLiveList();  // the tab that is shown, but at most once in five seconds
  void SetWatchPeople();
  static QString GetItemTitle(const proto::broadcast::RoomBriefInfo& room);

 protected:
  void Start() override;
  void OnEnable() override { ReqLiveList(); }
  void Update() override;

 private:
  void ReqListByIndex(int index);
  void LiveListShow();
  void SetLiveItem(int index, QVariantMap& row);
  QVariantMap PlayerValues(const proto::broadcast::UserInfo& player);
  void OnSearch();

  LiveListController* const controller_;
  MyTimerPlus timer_{5};
  std::vector<UIImage*> heads_;  // of the rows seen so far
  int shownTab_ = -1;            // whose rooms the rows are
};
