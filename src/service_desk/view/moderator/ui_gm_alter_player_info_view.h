#pragma once

#include <set>

#include "service_desk/moderator/gm_player_data.h"
#include "ui/kit/controls.h"
#include "ui/kit/ui_drop_down.h"
#include "ui/ui_base.h"

// A moderator edits one player. The loaded and the pending values are kept side by side; one save is up to
// three requests, and each answer settles only its own fields. Its argument is a GMPalyerData.
class UIGMAlterPlayerInfoView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIInput, _Input_UserName)
  UI_PART(UIInput, _Input_UserID)
  UI_PART(UIInput, _Input_Gold)
  UI_PART(UIInput, _Input_Score)
  UI_PART(UIInput, _Input_Sign)
  UI_PART(UIDropDown, _Combox_Grade)
  UI_PART(UIDropDown, _Combox_Sex)
  UI_PART(UIRows, _List_GameRecord)  // text, editable; a press makes a slot a win, a loss, empty, in turn
  UI_PART(UIButton, _Button_Name_Search)
  UI_PART(UIButton, _Button_ID_Search)
  UI_PART(UIButton, _Button_Save)

 public:
  using UIBase::UIBase;
  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void OnFGWReconnectSuccess(const Args& args) override;

  static QString GetMsgByCode(int code);

 private:
  void InitValue();
  void InitGrades();
  void InitRecord();
  void KaiRoJiFenQueryReq();
  void KaiRoJiFenQueryRsp(const QByteArray& body);
  void OnGameRecordChange(int slot);
  void OnSave();
  void DoModifyPlayerInfo();
  void OnResult(const Args& args);
  void ReadAgain();

  GMPalyerData _oldData, _newData, sent_;
  std::set<EditKind> open_;  // requests without an answer yet
  bool failed_ = false;      // one of this save
  bool isScoreKnown_ = false;
  bool isUnsure_ = false;  // an answer was lost: nothing can be saved until he has been read again
  std::vector<int> gradeKeys_;
  int kept_ = -1;  // the slot that was not to be emptied: the next press makes it a win
};
