#pragma once

#include <array>

#include "game/ai/ai_game.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Chooses difficulty, board, colour and handicap, and starts a game against the AI.
class UIAISettingView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList togHardList READ Hards CONSTANT)
  Q_PROPERTY(QVariantList togRoadList READ Roads CONSTANT)
  Q_PROPERTY(QVariantList togColorList READ Colors CONSTANT)
  UI_PART(UIDropDown, dpCondition)  // the handicap
  UI_PART(UIButton, btnStart)

 public:
  using Toggles = std::array<UIToggle*, 3>;
  explicit UIAISettingView(QQuickItem* parent = nullptr);

  void Create() override;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

  Toggles togHardList, togRoadList, togColorList;  // colours: any, black, white

 private:
  static QVariantList List(const Toggles& toggles) {
    QVariantList list;
    for (UIToggle* toggle : toggles) list += QVariant::fromValue(toggle);
    return list;
  }
  QVariantList Hards() const { return List(togHardList); }
  QVariantList Roads() const { return List(togRoadList); }
  QVariantList Colors() const { return List(togColorList); }

  void OnTogColorChanged(int index);
  void OnBtnStartClick();
  void StartGame();
  void AIServerInitRsp(const Args& args);

  bool isWaiting_ = false;  // for the game that was asked for
  UIToggleGroup hards_, roads_, colors_;
  AIGameInitDto choice_;
};
