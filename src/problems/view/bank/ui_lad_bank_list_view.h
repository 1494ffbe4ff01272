#pragma once

#include "problems/view/bank/lad_bank_filter.h"
#include "ui/kit/lists/ui_loop_view_plus.h"
#include "ui/ui_base.h"

// The problems of the bank that pass the player's filter, as a grid of small boards that grows by pages at
// both ends. It opens where the player left off.
class UILadBankListView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIButton, btnFilter)
  UI_PART(LadBankFilter, bankFilter)
  UI_PART(UIPart, goSummary)
  UI_PART(UIText, textQuesCount)
  UI_PART(UIText, textQuesHard)
  UI_PART(UIText, textQuesCata)
  UI_PART(UIText, textNoFilter)
  UI_PART(UILoopViewPlus, loopView)  // eid, TextInfo, url, ImageMark
  UI_PART(UIButton, btnEarlier)      // shows while there are pages before the first one held

 public:
  using UIBase::UIBase;

  void Create() override;
  void InitPCPageInfo() override;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void RefreshPanel(const Args& args = {}) override;
  void OnScreenSizeChanged(bool isInitShow = false) override;

 private:
  void ShowBank();
  void WaitForServer();
  void StopWaiting(const QString& emptyText);
  void OnFilterBtnClick();
  void SetFilterBtnText();
  void SetFilterSummary();
  void OnFiltered(const Args& args);
  void OnReqData();
  void OnReqMoreData(bool previous);
  void OnQuestionDataRsp(const Args& args);
  void ShowBriefs();
  void SetQuesItem(int index, QVariantMap& row) const;
  void OnItemClick(int index);

  qint64 curEid = 0;  // the problem at which the list points
  bool waitsForBank_ = false;
};
