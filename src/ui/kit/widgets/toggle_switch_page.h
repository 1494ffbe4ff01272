#pragma once

#include <functional>
#include <vector>

#include "ui/kit/controls.h"

// A row of tabs, one of which is chosen. AppTabs draws it, with a bar under the chosen tab:
//   pages->AddTab("聊天"); pages->AddTab("观众");                    // or SetToggles({togChat, togViewers})
//   pages->InitActions([this](int index) { ShowPage(index); });
//   pages->ToToggle(0);                                             // AppTabs { tabs: view.pages }
// ToToggle() runs the tab's action once more after its delay, also when the toggle's own change has just run
// it: actions load data, and screens count on the second run.
class ToggleSwitchPage : public QObject {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList toggles READ Toggles NOTIFY togglesChanged)
  Q_PROPERTY(int curIndex READ CurIndex NOTIFY curIndexChanged)

 public:
  using QObject::QObject;

  UIToggle* AddTab(const QString& text);
  void SetToggles(const std::vector<UIToggle*>& toggles);
  void InitActions(std::function<void(int)> act);
  void AddToggles(UIToggle* toggle, std::function<void()> act);

  void OnToggleClick(bool isOn, int index, bool checkEqual = true);
  void ToToggle(int index, double delayTime = 0.1);
  void SetDefaultTogOn(int index);
  void HideToggle(int index) { SetShown(index, false); }
  void ShowToggle(int index) { SetShown(index, true); }
  void OnToggleClickNext() { SwitchOn(curIndex_ + 1); }
  void OnToggleClickLast() { SwitchOn(curIndex_ - 1); }

  int CurIndex() const { return curIndex_; }  // -1 before the first
  UIToggle* Toggle(int index) const { return Has(index) ? toggles_[index] : nullptr; }
  QVariantList Toggles() const;

 Q_SIGNALS:
  void togglesChanged();
  void curIndexChanged();

 private:
  bool Has(int index) const { return index >= 0 && index < static_cast<int>(toggles_.size()); }
  void Join(UIToggle* toggle);
  void Listen(UIToggle* toggle);
  void SetShown(int index, bool shown);
  void SwitchOn(int index);  // the nearest index that there is

  UIToggleGroup group_;
  std::vector<UIToggle*> toggles_;
  std::vector<std::function<void()>> actions_;
  int curIndex_ = -1;
};

// Tabs that each stand for a panel: exactly the chosen tab's panel is shown.
class ToggleSwitchPageTest : public ToggleSwitchPage {
  Q_OBJECT
  QML_ELEMENT

 public:
  using ToggleSwitchPage::ToggleSwitchPage;
  void AddToggles(UIToggle* toggle, UIPart* panel);
  void ToToggle(int index) { ToggleSwitchPage::ToToggle(index, 0); }
  std::function<void(int index, bool isOn)> OnToggleChange;

 private:
  std::vector<UIPart*> panels_;
};
