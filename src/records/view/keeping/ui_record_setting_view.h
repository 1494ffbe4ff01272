#pragma once

#include "live/record_chess/live_commands.h"
#include "ui/kit/controls.h"
#include "ui/kit/ui_drop_down.h"
#include "ui/ui_base.h"

// Creates the room in which a real game is recorded, or changes the names of the open one. Its arguments are
// 0, or 1 and the room's StartRecordMessage.
class UIRecordSettingView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIInput, inputGameName)
  UI_PART(UIInput, inputBlackName)
  UI_PART(UIInput, inputWhiteName)
  UI_PART(UIInput, inputPhone)
  UI_PART(UIDropDown, dpRule)
  UI_PART(UIDropDown, dpCondition)
  UI_PART(UIDropDown, dpLiveDelay)
  UI_PART(UIToggle, toggleIsVideo)
  UI_PART(UIButton, BtnLiveMore)
  UI_PART(UIButton, BtnVideoMore)
  UI_PART(UIButton, btnConfirm)
  UI_PART(UIText, TextGameNameTip)
  UI_PART(UIText, TextBlackNameTip)
  UI_PART(UIText, TextWhiteNameTip)
  UI_PART(UIText, TextOtherRedTip)
  UI_VALUE(bool, isModifying, IsModifying, false)

 public:
  using UIBase::UIBase;
  void Create() override;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  bool SetGameInformation();
  void OnConfirmClick();
  void OnCost(const Args& args);
  void CreateRoom();
  void OnCreated(const Args& args);
  void OnLookedForRoom(const Args& args);
  void OnRspRoomError(int code);

  StartRecordMessage startRecordMessage, opened_;
  bool isVideoPaid_ = false;   // a room that is refused doesn't cost a second time
  bool isRoomSought_ = false;  // no answer has come to its creation
};
