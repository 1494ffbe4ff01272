#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// What a passed stage has brought. It opens with the server's AnswerResponse.
class UILadPassthroughRewards : public UIBase {
  Q_OBJECT
  QML_NAMED_ELEMENT(UILadPassthroughRewardsView)
  UI_PART(UIText, textTitle)
  UI_PART(UIText, textRankingList)
  UI_PART(UIText, textCoin)
  UI_PART(UIButton, btnContinue)

 public:
  explicit UILadPassthroughRewards(QQuickItem* parent = nullptr);
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  int passedStage_ = 0;
};
