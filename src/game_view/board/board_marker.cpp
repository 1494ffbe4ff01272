/*
 * Hides a list of screen parts while the confirm panel is visible and shows them when it goes.
 */
#include "game_view/board/board_marker.h"

void ShowOtherStateChange::Init(const std::vector<UIPart*>& list) {
  // An empty list leaves the earlier one in force.
  if (list.empty()) return;
  influenceGoList_.clear();
  for (UIPart* part : list) influenceGoList_.push_back({part, part && part->Visible()});
}

void ShowOtherStateChange::ChangeInfluenceGoState(bool show) {
  for (const Influenced& influenced : influenceGoList_)
    if (influenced.part) influenced.part->SetVisible(show);
}

void ShowOtherStateChange::RecoverInitState() {
  for (const Influenced& influenced : influenceGoList_)
    if (influenced.part) influenced.part->SetVisible(influenced.wasVisible);
}

BottomConfirm::BottomConfirm(QObject* parent) : UIPart(parent) {
  Hide();
  // Connected after Hide(), so the panel's first hiding doesn't reach the parts.
  connect(this, &UIPart::visibleChanged, this, [this] { others.OnShown(Visible()); });
}
