/*
 * Declares the hall page as one base class with two layouts, for tabs and for phones. The base
 * holds the parts, the requests, the folding and the click handlers, and a layout that overrides
 * Create or OnShow calls the base first. Doors come from configuration: CanOpen tests an entry,
 * MakeFuncBtn turns it into a HallDoor, and a press returns to OnFuncBtnClick with the door's
 * name. The template writes the number of cells and reads morePlace, so the folding is shared
 * between it and this code.
 */
#pragma once

#include "foundation/config/play_type_item.h"
#include "hall/view/live_list/live_view_list_new.h"
#include "hall/view/ui_main_page_ctrl.h"
#include "players/avatars/player_head.h"
#include "ui/elements/red_point.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Used here by reference only, so the declaration is enough.
struct MainPageFuncButton;

// One of the small doors of the main page; its object name is the button's name in the configuration.
class HallDoor : public UIButton {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by the main page")
  UI_VALUE(int, unread, Unread, 0)  // the number in its red point; 0: a dot

 public:
  using UIButton::UIButton;
};

// The hall: who is signed in, the ways into a game, and a door to every feature. Doors that don't fit are
// folded behind `toggleMore`.
class UIMainPageBase : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("one of the layouts is created")
  UI_PART(UIButton, btnPlayerHead)
  UI_PART(UIImage, imgPlayerHead)
  UI_PART(UIImage, imgPlatform)
  UI_PART(UIText, textPlayerName)
  UI_PART(UIText, textPlayerGrade)
  UI_PART(UIText, textWon)
  UI_PART(UIText, textLost)
  UI_VALUE(QString, recent, Recent, {})  // "+" won, "-" lost, the oldest first
  UI_PART(UIText, textGold)
  UI_PART(UIText, textDiamond)

  UI_PART(UIButton, btnMatch)
  UI_PART(UIButton, btn9_13Match)
  UI_PART(UIButton, btnFeiDao)
  UI_PART(UIButton, btnLAD)
  UI_PART(UIButton, btnAI)
  UI_PART(UIButton, btnFriend)
  UI_PART(UIText, textMatchCount)
  UI_PART(UIText, text9_13MatchCount)
  UI_PART(UIText, textFeiDaoCount)
  UI_PART(UIText, textLADCount)
  UI_PART(LiveViewListNew, viewList)

  UI_PART(UIRows, funcBtns)  // HallDoor
  UI_PART(UIToggle, toggleMore)
  UI_PART(RedPoint, pointMore)
  UI_VALUE(int, morePlace, MorePlace, 0)  // the cell of toggleMore among the doors
  Q_PROPERTY(int cells READ Cells WRITE SetCells NOTIFY cellsChanged)

 public:
  using Scene = PlayTypeItem::ChoiceSceneType;
  using UIBase::UIBase;

  void Create() override;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void RefreshPanel(const Args& args = {}) override;
  void OnResumeTab() override;
  void OnKeyEsc() override;
  bool NeedTipWhenClose(CloseQuestion& question) override;

  int Cells() const { return cells_; }  // how many doors have room, `toggleMore` among them
  void SetCells(int cells);
  // Invokable, so that the template can report a press beside the doors.
  Q_INVOKABLE void DelayCloseTogMore();
  HallDoor* FindFuncBtn(const QString& name) const;

 signals:
  // Sent only when the number really changes, after values below 1 have been raised to 1.
  void cellsChanged();

 protected:
  virtual void InitFuncBtn();
  // These are virtual so that a layout can answer a press in its own way; the two layouts below
  // keep what the base does.
  virtual void OnBtnChessBookClick();
  virtual void OnBtnExchangeClick();
  virtual void OnBtnNoticeClick();
  virtual void OnBtnNotifyClick();
  virtual void OnBtnShareClick();
  virtual void OnBtnKaiRoClick();
  virtual void OnBtnTeachClick();
  virtual void OnBtnTakePhotoClick();
  virtual void OnBtnConcernClick();
  virtual void OnBtnCallGMClick();
  virtual void OnBtnGMClick();
  virtual void OnBtnSetClick();
  // Runs as the toggle's handler, but is also called directly when the doors or the cells change.
  // An override must cope with a state that hasn't changed.
  virtual void OnTogMoreChange(bool isOn);
  virtual void OnBtnFriendClick();
  void OnApplicationPause(bool paused) override;

 private:
  // Only named here: a static array member may be declared before its type and its length are
  // known.
  struct Door;
  static const Door kDoors[];
  static const Door* FindDoor(const QString& name);

  void GetData();
  void ReqOnLineNumber();
  void RefreshSelfInfo();
  void RefreshMoney();
  void RefreshPeopleNum();
  // No number is passed, as the list of live games finds its figures itself.
  void RefreshAllPeopleNum() { viewList->SetWatchPeople(); }
  static qint64 GetPeopleNum(Scene scene);

  // An entry that is refused gets no door at all, rather than a hidden one, and so takes up no
  // cell.
  bool CanOpen(const MainPageFuncButton& entry) const;
  HallDoor* MakeFuncBtn(const MainPageFuncButton& entry);
  void OnFuncBtnClick(const QString& name);
  void ShowMoreBtn(bool show, int startIndex);
  void RefreshBtnRedPoint(const QString& name, bool visible, int count);
  void RefreshTolBtnRedPoint();

  void OpenChoice(Scene scene);
  Scene SmallBoards() const;
  void OnBtnNewsClick();
  void OnBtnChatClick();
  void OnBtnJiPuClick();
  void OnGetJiPuRoomListRsp(const Args& args);
  void MarkRead(const QString& button, const QString& service);
  void FirstLoginAwardRsp(const Args& args);
  void ShowRecordTip(int question);
  static void SetRecordConfig(bool isShow);
  void UpdateHeadImage();

  UIMainPageCtrl* const ctrl_ = new UIMainPageCtrl(this);
  // Needs imgPlayerHead, which is ready because members are set up in the order of their
  // declaration. It must stay below the parts.
  PlayerHead* const head_ = new PlayerHead(imgPlayerHead);
  // The lowest number SetCells allows. Until the layout tells its room, two or more doors are all
  // folded, and toggleMore stands in cell 0.
  int cells_ = 1;
};

// Folds the doors at each showing and at each change of the window size.
class UIMainPagePCView : public UIMainPageBase {
  Q_OBJECT
  QML_ELEMENT
  UI_VALUE(bool, small, Small, false)  // closer together, for small windows

 public:
  using UIMainPageBase::UIMainPageBase;
  void InitPCPageInfo() override;
  void ResetTabName() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void OnScreenSizeChanged(bool isInitShow = false) override;
};

class UIMainPageMobileView : public UIMainPageBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIButton, imgLoginType)  // opens what the account's platform offers
  UI_PART(UIPart, bgParent)
  UI_PART(UIButton, btnPlatformPrivilege)
  UI_PART(UIButton, btnStartPrivilege)
  Q_PROPERTY(QQuickItem* sheet MEMBER sheet_)  // holds the doors, and covers the page while all are shown

 public:
  using UIMainPageBase::UIMainPageBase;
  // Null while the doors are folded, and also when the template has set no sheet.
  QQuickItem* KeyRoom() override { return toggleMore->IsOn() ? sheet_ : nullptr; }
  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 protected:
  // Folds the doors, so the sheet doesn't cover the page when it becomes active again.
  void OnEnable() override;

 private:
  void ShowPlatform();
  void OnBtnParloPrivilegeClick();
  void OnBtnStartPrivilegeClick();
  QQuickItem* sheet_ = nullptr;
};
