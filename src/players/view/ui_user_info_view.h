/*
 * Declares a page about one player, from which he can be followed, messaged, invited or watched,
 * and which on the own profile leads to shop and account pages. OnShow chooses the record, and
 * private Show methods copy its parts into the controls. Handlers of bus messages then change the
 * record or the state and redraw what depends on them.
 */
#pragma once

#include "players/avatars/player_head.h"
#include "ui/elements/quick_menu.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

namespace proto::broadcast {
// A declaration is enough for the shared pointer below and keeps the generated protobuf header out
// of this one.
class RoomBriefInfo;
}

// A player's profile: `Another` of UserInfoData. ProfileService::ShowUserInfoPanel fetches it and opens this
// view.
class UIUserInfoView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIImage, imgHead)
  UI_PART(UIButton, btnHead)
  UI_PART(UIButton, textNick)  // a menu press offers to copy it, as with the id
  UI_PART(UIButton, copyNick)
  UI_PART(UIButton, textSureName)  // the player's other account
  UI_PART(UIButton, textID)
  UI_PART(UIButton, copyID)
  UI_PART(UIButton, imgGender)
  UI_PART(UIButton, imgHonor)
  UI_PART(UIText, HonorTip)
  UI_PART(UIButton, imgVip)
  UI_PART(UIText, textGrade)
  UI_PART(UIText, textFans)
  UI_PART(UIImage, imgFlag)
  UI_PART(UIText, textNationRegion)
  UI_PART(UIText, textState)
  UI_PART(UIButton, btnWatch)  // the game that the player is in
  UI_PART(UIButton, btnSignatrue)
  UI_PART(UIText, textShowSignatrue)

  UI_PART(UIPart, goDiamond)
  UI_PART(UIText, textGold)
  UI_PART(UIText, textDiamond)
  UI_PART(UIButton, btnAddGold)
  UI_PART(UIButton, btnAddDiamond)

  UI_PART(UIText, textTotalWin)
  UI_PART(UIText, textTotalLose)
  UI_PART(UIText, textTotalWinRate)
  UI_PART(UIText, textRecent)
  UI_PART(UIText, textRecentWin)
  UI_PART(UIText, textRecentLose)
  UI_PART(UIRows, poolRecent)
  UI_PART(UIText, textWin2)
  UI_PART(UIText, textWin1)
  UI_PART(UIText, textLose1)
  UI_PART(UIText, textLose2)
  UI_PART(UIButton, btnGradeTip)

  UI_PART(UIButton, btnConcern)
  UI_PART(UIButton, btnSendMsg)
  UI_PART(UIButton, btnInviteGame)
  UI_PART(UIButton, btnCheckBook)
  UI_PART(UIButton, btnGoldRecord)
  UI_PART(UIButton, btnCheckInfo)
  UI_PART(QuickMenu, vipQMenu)

 public:
  using UIBase::UIBase;
  void Create() override;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  void ListenToPointer();
  void SetPlayerInfo();
  void ShowNames();
  void ShowFans();
  void ShowMarks();
  void ShowMoney();
  void ShowRecords(bool hidden);
  void OfferActions();
  void ShowFollowed(bool followed);
  void ShowGender();
  void ShowSignature();
  // Forgets the old state and room before it asks, so it belongs after the choice of the player.
  void AskState();

  void Toggle(UIPart* part) { part->SetVisible(!part->Visible()); }
  void Copy(UIButton* button, const QString& key, const QString& text);
  void OnHeadClick();
  void OnSignatureClick();
  void OnBtnInviteGame();
  void OnBtnCheckBook();
  void OnBtnSendMsg();
  void OpenShop(int page);
  void OpenGoldRecord();
  void OpenInfoQuery();
  void ShowVipMenu();
  QPointF Pointer() const;

  void OnChangeHead(int index);
  void OnHeadChanged();
  void OnFollowed(const Args& args, bool followed);
  void OnState(const Args& args);
  void OnRoom(const Args& args);
  void RefeshRecent(const Args& args);

  // One head draws into imgHead throughout; another player is given to it by Init.
  PlayerHead* const head_ = new PlayerHead(imgHead);
  // Starts as an empty record and not as null, because bus handlers read its uid and may run
  // before the first OnShow.
  UserPtr curUser_ = std::make_shared<User>();
  // Null until OnRoom stores an answer, and again after AskState.
  std::shared_ptr<const proto::broadcast::RoomBriefInfo> room_;
  // -1 while no answer has come, 1 online, 2 in a game.
  int playerState_ = -1;
  // Set by SetPlayerInfo from the uids; what depends on it has to run afterwards.
  bool isSelf_ = false;
};
