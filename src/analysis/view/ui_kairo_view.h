#pragma once

#include "analysis/kairo_task_and_score_data.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// The AI hub: the player's points, the tasks that bring more, and the doors to all that the AI does.
class UIKairoView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, textTotalScore)
  UI_PART(UIButton, btnHelp)
  UI_PART(UIButton, btnDetail)
  UI_PART(UIButton, btnFillInviter)
  UI_PART(UIButton, btnGetAll)
  UI_PART(UIButton, btnJingjie)
  UI_PART(UIButton, btnFupan)
  UI_PART(UIButton, btnChaizhao)
  UI_PART(UIButton, btnPaizhao)
  // TextTitle, TextDes, ImageType, TextScore, TextTaskCount; and of the button: BtnState, label, interactable
  UI_PART(UIRows, itemPool)

 public:
  enum BtnState { Go, Finished, Claim };
  Q_ENUM(BtnState)

  explicit UIKairoView(QQuickItem* parent = nullptr);

  void InitPCPageInfo() override;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void RefreshPanel(const Args& args = {}) override;

 private:
  void Reload();
  void RefreshTaskPanel(const Args& = {});
  void RefreshScore(const Args& args);
  void ShowKairoScore(int points);
  void SetInviteInfo();
  void OnTaskClick(int index);
  void DoGoTO(int taskType);
  void OnInviteClick();
  void OnReferrerClick();

  KairoTaskState data_;
  int numTotalScore = 0;     // shown last
  qint64 namedInviter_ = 0;  // whose name was asked for
};
