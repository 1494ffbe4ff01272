#pragma once

#include "ui/kit/controls.h"
#include "ui/tips/tidy_up.h"
#include "ui/tips/tip_data.h"
#include "ui/ui_base.h"

// One common tip. UIManager makes one for each tip shown and keeps them in CommonTips(); in a test:
//   UIManager::Inst().CommonTips().back()->buttonCommit->Press();
class UICommonTipView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIButton, buttonCommit)
  UI_PART(UIButton, buttonCancel)
  UI_PART(UIButton, buttonClose)
  UI_PART(UIText, textContent)
  UI_PART(UIText, textTitle)
  UI_PART(UIText, textTimer)
  UI_VALUE(QSizeF, popupSize, PopupSize, {})  // empty: as large as the text needs
  UI_VALUE(QPointF, offset, Offset, {})       // from the centre
  UI_VALUE(QRectF, keepClear, KeepClear, {})  // a part of the window that it stands beside, or below
  UI_VALUE(bool, asked, Asked, false)         // it answers what the person just did
  UI_VALUE(UIButton*, safeAnswer, SafeAnswer, nullptr)  // what Enter may take; null when each does something
  UI_VALUE(int, commitStyle, CommitStyle, 1)            // of TipData::ButtonStyle
  UI_VALUE(int, cancelStyle, CancelStyle, 0)
  UI_VALUE(int, alignment, Alignment, Qt::AlignCenter)

 public:
  explicit UICommonTipView(QQuickItem* parent = nullptr);

  void OnShow(const Args& args = {}, bool reset = false) override;
  void OnHide() override;
  void OnKeyEsc() override;
  void OnBtnCommitClick();
  void OnBtnCancelClick();
  void OnBtnCloseClick();
  void OnCloseEvent(const Args& args);

  TipData curTipData;
  bool IsUsing = false;

 protected:
  void Update() override;

 private:
  void ShowButtons(TipData::TipType type, bool close);
  bool IsCommitSafe() const { return !curTipData.actionCommit || curTipData.actionCommit.target<TidyUp>(); }

  double left_ = -1;  // seconds until it is cancelled
};
