#pragma once

#include "service_desk/view/moderator/ui_gm_panel_control.h"
#include "ui/kit/ui_drop_down.h"
#include "ui/kit/widgets/calendar_select.h"
#include "ui/kit/widgets/toggle_switch_page.h"
#include "ui/ui_base.h"

// Finds a player by uid or name and shows his profile. What follows is done to the one who was found,
// whatever is typed into the fields afterwards.
class GMPlayerSearch : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIInput, NicknameInput)
  UI_PART(UIInput, UIDInput)
  UI_PART(UIButton, SearchBtn)

 public:
  explicit GMPlayerSearch(QObject* parent);
  void SetFound(qint64 uid, const QString& name);
  void Clear();

  qint64 foundUid = 0;  // 0: nobody
  QString foundName;

 private:
  void Search();
};

// The moderators' desk: the open complaints, giving and lifting punishments, looking a player up, and the log
// of what moderators did. Its argument, if any, is a GMPanelInitDto.
class UIGMPanelView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIGMPanelControl, control)
  UI_PART(ToggleSwitchPage, pages)

  UI_PART(GMPlayerSearch, punished)
  UI_PART(UIDropDown, MakeTpye)
  UI_PART(UIDropDown, Span)
  UI_PART(UIDropDown, Reason)
  UI_PART(UIInput, SupplementInput)
  UI_PART(UIToggle, inform)  // all rooms are told
  UI_PART(UIInput, RoomInput)
  UI_PART(UIButton, MakeSureBtn)

  UI_PART(GMPlayerSearch, pardoned)
  UI_PART(UIDropDown, UnMakeTpye)
  UI_PART(UIButton, UnMakePlayerBtn)

  UI_PART(GMPlayerSearch, searched)

  UI_PART(UIInput, GM_UIDInput)
  UI_PART(UIInput, User_UIDInput)
  UI_PART(CalendarSelect, StartCalendarSelect)
  UI_PART(CalendarSelect, EndCalendarSelect)
  UI_PART(UIButton, RecordBtn)
  UI_PART(UIText, Num)
  UI_PART(UIRows, RecordList)  // text

 public:
  enum PageType { JudgePanel, MakePanel, UnMakePanel, SearchPanel, RecordPanel };
  Q_ENUM(PageType)

  using UIBase::UIBase;
  void Create() override;
  void InitPCPageInfo() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  void OnKindChange(int kind);
  void Confirm(GMPlayerSearch* search, const QString& question, std::function<void(qint64 uid)> act);
  void OnPunish();
  void OnPardon();
  void OnRecordSearch();
  void FollowToday();
  void OnOpLog(const Args& args);

  QString endOfToday_;  // as 到 shows it until another time is chosen
};
