#pragma once

#include "hall/share/share_panel.h"
#include "ui/kit/controls.h"
#include "ui/ui_controller_base.h"

// The result of the problem battle just ended, laid out to be passed on as a picture.
class ShareLADEnd : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by the share panel")
  UI_PART(UIText, textTitle)
  UI_PART(UIText, textMyRank)
  UI_PART(UIText, textAddCoin)
  UI_VALUE(bool, first, First, false)  // the player won
  // A row's AnswerDetail has a mark for each question: 0 ahead, 1 right, 2 wrong, 3 too late, 4 current.
  UI_PART(UIRows, playerRankPool)
  UI_PART(UIImage, imgHeadLAD)
  UI_PART(UIText, textNameLAD)
  UI_PART(UIText, textGradeLAD)
  UI_PART(UIText, textTipLAD)
  UI_PART(UIImage, codeQR)

 public:
  using UIControllerBase::UIControllerBase;
  void Fill(const SharePanel::BattleResult& result, const QString& link);
};
