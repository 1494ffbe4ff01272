#pragma once

#include "ui/kit/lists/ui_loop_view_plus.h"
#include "ui/ui_base.h"

// How the player did with random problems on each day before today.
class UILadRandomRecordView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UILoopViewPlus, loopView)  // TextDate, TextComplete, TextRightCount, TextRightRate, TextAverageHard

 public:
  using UIBase::UIBase;

  void Create() override;
  void InitPCPageInfo() override;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  void ReqRecord();
  void OnReqRsp(const Args& args);
};
