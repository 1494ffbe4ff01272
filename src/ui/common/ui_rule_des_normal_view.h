#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_manager.h"

// A popup with a few lines of rules, behind the help buttons.
class UIRuleDesNormalView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, textTitle)
  UI_PART(UIRows, lines)  // text
  UI_VALUE(int, size, Size, 22)

 public:
  using UIBase::UIBase;
  // With useMultiLang the lines are text keys.
  static void ShowUI(const QStringList& list, bool useMultiLang, const QString& title, int size = 22) {
    UIManager::Inst().ShowUI(UIType::UIRuleDesNormal, MakeArgs(list, useMultiLang, title, size));
  }

  void OnShow(const Args& args = {}, bool isResume = false) override;
};
