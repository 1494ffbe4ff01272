/*
 * Declares a popup that callers open through the static ShowPanel, handing over the action to run
 * if the player agrees.
 */
#pragma once

#include <functional>

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Asks before a look at an answer is paid with coins.
class UILADAnswerCardComfirm : public UIBase {
  Q_OBJECT
  QML_NAMED_ELEMENT(UILADAnswerCardComfirmView)
  UI_PART(UIText, textContent)
  UI_PART(UIToggle, toggleRemain)  // don't ask again
  UI_PART(UIButton, buttonCommit)
  UI_PART(UIButton, buttonCancel)

 public:
  // The name under which ShowPanel asks the UI manager for this panel; the QML name differs by its
  // View ending.
  inline static const QString kType = QStringLiteral("UILADAnswerCardComfirm");

  explicit UILADAnswerCardComfirm(QQuickItem* parent = nullptr) : UIBase(parent) {
    canvasType = CanvasType::CanvasGameLogicPopup;
  }
  static void ShowPanel(std::function<void()> confirmed);

  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  void OnComfirm();

  // Replaced at each OnShow; may be empty.
  std::function<void()> confirmed_;
};
