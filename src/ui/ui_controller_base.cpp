/*
 * Finds a panel's view and nearest panel by walking up the QObject parents, and works out from its
 * own switch and the state above it whether it is active.
 */
#include "ui/ui_controller_base.h"

#include "ui/ui_base.h"

UIControllerBase::UIControllerBase(QObject* parent) : QObject(parent) {}

UIBase* UIControllerBase::View() const {
  for (QObject* above = parent(); above; above = above->parent())
    if (auto* view = qobject_cast<UIBase*>(above)) return view;
  return nullptr;
}

bool UIControllerBase::ParentIsActive() const {
  for (QObject* above = parent(); above; above = above->parent()) {
    if (auto* panel = qobject_cast<UIControllerBase*>(above)) return panel->IsActiveNow();
    if (auto* view = qobject_cast<UIBase*>(above)) return view->IsActiveNow();
  }
  return true;  // a panel on its own, as in tests
}

void UIControllerBase::SetShown(bool shown) {
  if (shown_ == shown) return;
  shown_ = shown;
  emit shownChanged();
  Follow();
}

void UIControllerBase::Follow() {
  SetActive(shown_ && ParentIsActive());
  // Nested panels are in the list too; each asks its nearest panel, which comes earlier in it and
  // is already up to date.
  const auto panels = findChildren<UIControllerBase*>();
  for (UIControllerBase* panel : panels) panel->SetActive(panel->shown_ && panel->ParentIsActive());
}
