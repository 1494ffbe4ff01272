#pragma once

#include "problems/stages/lad_passthrough_main_page_controller.h"
#include "problems/view/terms/lad_main_page_scroll_view.h"
#include "ui/ui_base.h"

// The page of one term of the stage challenge: how the player stands in it, and the map of its stages. It
// opens with the term, by LadPassthroughMainPageController::LoadTermInfo.
class UILadPassthroughMainPageView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(LadMainPageScrollView, scrollView)
  UI_PART(UIButton, _StartButton)  // its note is the stage that it goes on with
  UI_PART(UIButton, _RecordButton)
  UI_PART(UIButton, _HelpButton)
  UI_PART(UIText, _Term)
  UI_PART(UIText, _Time)
  UI_PART(UIText, _PlayerCount)
  UI_PART(UIText, _CurStage)
  UI_PART(UIText, _CurRank)

 public:
  explicit UILadPassthroughMainPageView(QQuickItem* parent = nullptr);

  void InitPCPageInfo() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  void Refresh(const LadTermPtr& data);
  void ShowStartButton();
  void OnClick();
  void OnRecordClick();
  void OnHelpClick();

  LadTermPtr _data;
  int heardTerm_ = 0;
};
