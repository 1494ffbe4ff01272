/*
 * Turns the change of a toggle into a new current index and a run of the action kept for it. Tabs
 * and actions are two lists that match by position alone, so actions must be added in the order of
 * the tabs. Joining only puts a toggle into the row and its group; it is heard once AddToggles()
 * has called Listen().
 */
#include "ui/kit/widgets/toggle_switch_page.h"

#include <QDebug>

#include <algorithm>

#include "engine/frame_loop.h"

void ToggleSwitchPage::Join(UIToggle* toggle) {
  // InitActions() passes tabs through here that have joined before; they keep their place.
  if (std::find(toggles_.begin(), toggles_.end(), toggle) != toggles_.end()) return;
  toggles_.push_back(toggle);
  group_.Add(toggle);
  Q_EMIT togglesChanged();
}

void ToggleSwitchPage::Listen(UIToggle* toggle) {
  toggle->OnChange(this, [this, toggle](bool isOn) {
    const auto place = std::find(toggles_.begin(), toggles_.end(), toggle);
    OnToggleClick(isOn, static_cast<int>(place - toggles_.begin()));
  });
}

QVariantList ToggleSwitchPage::Toggles() const {
  QVariantList toggles;
  for (UIToggle* toggle : toggles_) toggles += QVariant::fromValue(toggle);
  return toggles;
}

UIToggle* ToggleSwitchPage::AddTab(const QString& text) {
  auto* toggle = new UIToggle(this);
  toggle->SetText(text);
  Join(toggle);
  return toggle;
}

void ToggleSwitchPage::SetToggles(const std::vector<UIToggle*>& toggles) {
  for (UIToggle* toggle : toggles) Join(toggle);
}

void ToggleSwitchPage::AddToggles(UIToggle* toggle, std::function<void()> act) {
  Join(toggle);
  actions_.push_back(std::move(act));
  Listen(toggle);
}

void ToggleSwitchPage::InitActions(std::function<void(int)> act) {
  const std::vector<UIToggle*> toggles = toggles_;
  for (size_t i = 0; i < toggles.size(); ++i) AddToggles(toggles[i], [act, i] { act(static_cast<int>(i)); });
}

void ToggleSwitchPage::OnToggleClick(bool isOn, int index, bool checkEqual) {
  if (!Has(index)) {
    qCritical("索引超出范围");
    return;
  }
  // A tab that goes off reports too, but only the one that comes on counts.
  if (!isOn || (checkEqual && index == curIndex_)) return;
  curIndex_ = index;
  Q_EMIT curIndexChanged();
  if (index >= static_cast<int>(actions_.size())) return;
  // Run from a copy, so that an action may add to the list meanwhile. An empty one is skipped.
  if (const auto action = actions_[index]) action();
}

void ToggleSwitchPage::ToToggle(int index, double delayTime) {
  if (!Has(index)) return;
  // Switching the toggle can run an action at once, and that may delete this page.
  const QPointer<ToggleSwitchPage> self = this;
  toggles_[index]->SetIsOn(true);
  if (!self) return;
  // Without the check for equality, since the index is usually the current one by now.
  if (delayTime <= 0) return OnToggleClick(true, index, false);
  FrameLoop::Inst().After(this, delayTime, [this, index] {
    if (Has(index) && toggles_[index]->IsOn())
      OnToggleClick(true, index, false);  // unless another was chosen since
  });
}

void ToggleSwitchPage::SetDefaultTogOn(int index) {
  if (!Has(index)) return;
  // A toggle that is on already reports no change, so its action is called directly.
  if (toggles_[index]->IsOn())
    OnToggleClick(true, index);
  else
    toggles_[index]->SetIsOn(true);
}

void ToggleSwitchPage::SetShown(int index, bool shown) {
  if (Has(index)) toggles_[index]->SetVisible(shown);
}

void ToggleSwitchPage::SwitchOn(int index) {
  if (toggles_.empty()) return;
  // With three tabs, the next after 2 is 2 again, and the one before -1 is 0.
  toggles_[std::clamp(index, 0, static_cast<int>(toggles_.size()) - 1)]->SetIsOn(true);
}

void ToggleSwitchPageTest::AddToggles(UIToggle* toggle, UIPart* panel) {
  // Taken before the panel is added, so it is that panel's own place.
  const int index = static_cast<int>(panels_.size());
  panels_.push_back(panel);
  ToggleSwitchPage::AddToggles(toggle, [this, index] {
    for (size_t i = 0; i < panels_.size(); ++i) panels_[i]->SetVisible(static_cast<int>(i) == index);
    if (OnToggleChange) OnToggleChange(index, true);
  });
}
