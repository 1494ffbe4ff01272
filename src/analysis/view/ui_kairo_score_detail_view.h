#pragma once

#include "ui/kit/ui_rows.h"
#include "ui/ui_base.h"

// When the player has used the AI, the latest first.
class UIKairoScoreDetailView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIRows, loopView)  // text

 public:
  using UIBase::UIBase;

  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  void OnReqDetailSucc(const Args& args);
};
