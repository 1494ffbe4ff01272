#pragma once

#include "foundation/config/play_type_item.h"
#include "foundation/timers.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Looks for an opponent on a field until the game starts. It opens with the field and the kind of hall that
// it was chosen in; closing it, for whatever reason, ends the search.
class UIMatchGameView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, textTitle)
  UI_PART(UIText, textDes)
  UI_PART(UIText, textInfo_1)
  UI_PART(UIText, textInfo_2)
  UI_PART(UIText, textInfo_3)
  UI_PART(UIText, textMatchingTip)
  UI_PART(UIButton, btnCancel)

 public:
  using Kind = PlayTypeItem::ChoiceSceneType;
  using UIBase::UIBase;

  void Create() override;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void OnHide() override;
  void OnFGWReconnectSuccess(const Args&) override { isForgotten_ = true; }

 protected:
  void Update() override;

 private:
  void StartMatching();
  void CancelMatching();
  void MatchAgain();
  void AskWhetherToGoOn();
  void CloseSelf();
  void SetTexts();
  void SetDescription();
  void OnAutoInviteResponse(const Args& args);
  void OnManagerIsBack(const Args& args);
  void OnClose(const Args&) { CloseSelf(); }

  std::shared_ptr<PlayTypeItem::PlayTypeInfo> playTypeInfo = std::make_shared<PlayTypeItem::PlayTypeInfo>();
  Kind choiceSceneType = Kind::Board_19;
  MyTimer matchTimer{60};
  bool isTiped = false;  // the time is up, and the player has been asked
  bool isHidden_ = false;
  bool isForgotten_ = false;  // by the server, with the link that the search was asked for on
};
