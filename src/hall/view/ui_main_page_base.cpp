/*
 * Runs the hall page: the player's own figures, the ways into a game, and a row of configured
 * doors that fold when they don't fit. Create wires the buttons and starts the regular count of
 * people, and RegEvents ties incoming messages to the refresh methods. Showing the page sends a
 * batch of requests and draws at once from shared state such as UserInfoData and GameConfigMgr, so
 * the figures may be old until a message redraws them. The doors, cells_ and toggleMore decide the
 * folding together, and OnTogMoreChange works it out anew. Two subclasses fit the page to tabs and
 * to phones.
 */
#include "hall/view/ui_main_page_base.h"

#include <algorithm>
#include <numeric>

#include "analysis/kairo_task_and_score_net_manager.h"
#include "board/rooms/room_manage.h"
#include "chat/notices/system_notify_command.h"
#include "chat/private/private_chat_command.h"
#include "chat/private/short_message_data.h"
#include "chat/room/chat_manage.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/config/show_type_manager.h"
#include "foundation/display/ui_helper.h"
#include "foundation/language/language_manager.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/settings/app_data.h"
#include "game/manager/game_svr_mgr_command.h"
#include "game/room/misc_commands.h"
#include "hall/main_page/main_page_msg.h"
#include "hall/shop/buy_vesp_coins_or_props_command.h"
#include "hall/view/platform_badge.h"
#include "login/download_config_service.h"
#include "platform/profile.h"
#include "players/profile/profile_service.h"
#include "problems/bank/lad_bank_service.h"
#include "problems/library/game_ldvs_record_service.h"
#include "problems/library/lad_choice_data.h"
#include "problems/library/on_answer_card_service.h"
#include "problems/random/lad_do_one_random_service.h"
#include "problems/stages/lad_passthrough_service.h"
#include "problems_versus/matching/game_ldvs_mgr_service.h"
#include "state/user_info_data.h"
#include "ui/shell/pc_screen_manager.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_manager.h"

namespace {

constexpr double kPeoplePeriod = 60;
constexpr int kSennetAccount = 1;
constexpr int kFirstDan = 18;
const QString kFoldTimer = u"DelayCloseTogMore"_s;

}  // namespace

// --- Life ---

void UIMainPageBase::Create() {
  UIBase::Create();
  // Whatever runs hideAction leaves the whole application, rather than just putting this page
  // away.
  hideAction = [] { AppRoot::QuitApp(); };
  // The dictionary is shared and may have been filled before. It has to be there before
  // InitFuncBtn reads it below.
  if (ShowTypeManager::Inst().mainPageFuctBtnDict.empty()) ShowTypeManager::Inst().InitMainFuncBtnDict();
  pointMore->Hide();

  btnMatch->OnClick(this, [this] { OpenChoice(Scene::New_Board_19); });
  // The scene is chosen at the press and not here, so a grade gained in the meantime counts.
  btn9_13Match->OnClick(this, [this] { OpenChoice(SmallBoards()); });
  btnFeiDao->OnClick(this, [this] { OpenChoice(Scene::FlyCut); });
  btnLAD->OnClick(this, [this] {
    LadPassthroughService::Inst().GetInfo();
    OpenChoice(Scene::SihuoTiScene);
  });
  btnAI->OnClick(this, [] { UIManager::Inst().ShowUI(UIType::UIAISetting); });
  btnFriend->OnClick(this, [this] { OnBtnFriendClick(); });
  btnPlayerHead->OnClick(this, [] {
    ProfileService::Inst().ShowUserInfoPanel(QString::number(Session::Inst().uid), DstEnum::uid);
  });
  toggleMore->OnChange(this, [this](bool isOn) { OnTogMoreChange(isOn); });
  InitFuncBtn();

  ReqOnLineNumber();
  FrameLoop::Inst().Every(this, kPeoplePeriod, [this] { ReqOnLineNumber(); });
  ChatManage::Inst().LoginNewChat(ChatManage::LobbyKey());
}

void UIMainPageBase::RegEvents() {
  UIBase::RegEvents();
  connect(&UserInfoData::Inst(), &UserInfoData::OnSelfInfoUpdate, this, &UIMainPageBase::RefreshSelfInfo);
  Msgs& msgs = Msgs::Inst();
  msgs.Register(WEventType::UPDATE_HEAD_IMAGE, this, &UIMainPageBase::UpdateHeadImage);
  msgs.Register(MainPageMsg::REFRESH_BUTTON_RED_POINT, this, &UIMainPageBase::RefreshBtnRedPoint);
  // The same configuration is read again; what may have changed is which entries CanOpen lets
  // through.
  msgs.Reg(MainPageMsg::REFRESH_BUTTON_STATE, this, [this](const Args&) { InitFuncBtn(); });
  msgs.Reg(eEventType::CONFIG_FIILE_DOWNLOAD_FINISHED_MAIN_PAGE_FUNC_BTN, this, [this](const Args&) {
    // Rebuilt even when it is filled, unlike in Create, as the download replaces what was there.
    // The doors are made from it, so they come second.
    ShowTypeManager::Inst().InitMainFuncBtnDict();
    InitFuncBtn();
  });
  msgs.Reg(eEventType::USER_GOLD_DIAMOND_UPDATE, this, [this](const Args&) { RefreshMoney(); });
  msgs.Reg(eEventType::NEW_HALL_ALL_FIELD_INFO_NETWORK_RSP, this,
           [this](const Args&) { RefreshPeopleNum(); });
  msgs.Reg(eEventType::NEW_HALL_ALL_PEOPLE_NUM_NETWORK_RSP, this,
           [this](const Args&) { RefreshAllPeopleNum(); });
  msgs.Reg(eEventType::PC_FIRST_LOGIN_AWARD, this, &UIMainPageBase::FirstLoginAwardRsp);
  msgs.Reg(u"RECORD_CHESS_GET_ROOM"_s, this, &UIMainPageBase::OnGetJiPuRoomListRsp);
  msgs.Reg(eEventType::SET_RECORD_SHOW, this, [this](const Args&) {
    // Not over a running game, nor before it is known whether there is one: the next sign-in asks again.
    if (!GameSvrMgrCommand::Inst().LooksForGame() && !RoomManage::Inst().IsPlayerInNormalGame())
      ShowRecordTip(0);
  });
}

void UIMainPageBase::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  // The requests go out first, and the calls below draw what is known by now. Answers that come
  // later redraw their part through the messages of RegEvents.
  GetData();
  ReqOnLineNumber();
  RefreshSelfInfo();
  RefreshPeopleNum();
  RefreshAllPeopleNum();
  btnFriend->SetVisible(!GameConfigMgr::Inst().CloseFriendInvitation());
  imgPlatform->SetSprite(PlatformBadge::Own().picture);
}

void UIMainPageBase::RefreshPanel(const Args& args) {
  UIBase::RefreshPanel(args);
  if (!UsePage()) ProfileService::Inst().RequestUpdateSelfInfo();  // a tab does so when it is resumed
  GetData();
}

void UIMainPageBase::OnResumeTab() {
  UIBase::OnResumeTab();
  ProfileService::Inst().RequestUpdateSelfInfo();
}

void UIMainPageBase::OnApplicationPause(bool paused) {
  // Back in the foreground the counts are asked for at once, without waiting for the next turn of
  // the timer.
  if (!paused) ReqOnLineNumber();
}

void UIMainPageBase::OnKeyEsc() {
  // The first press only folds the doors; the next one reaches the base.
  toggleMore->IsOn() ? toggleMore->SetIsOn(false) : UIBase::OnKeyEsc();
}

// The question is filled in either way, but it is wanted only while the hall is the active page.
bool UIMainPageBase::NeedTipWhenClose(CloseQuestion& question) {
  question.content = u"是否退出应用？"_s;
  return UIManager::Inst().GetCurrentActivePageId() == PageId();
}

// --- What it shows ---

void UIMainPageBase::GetData() {
  DownloadConfigService::Inst().FetchShopXmlConfig();
  BuyVespCoinsOrPropsCommand::Inst().ReqQueryDiamnd();
  BuyVespCoinsOrPropsCommand::Inst().GetPacketPayLimit(0);
  PrivateChatCommand::GetChatUserRequest();
  SystemNotifyCommand::GetSystemNoticeFlatListRequest();
  ShortMessageData::Inst().GetAllNoReadNum();
  KairoTaskAndScoreNetManager::Inst().GetKairoTaskInfo();
  KairoTaskAndScoreNetManager::Inst().GetKairoConfig();
  OnAnswerCardCommand::Inst().OnSendTaskStatusList();
  // Emptied ahead of the two requests to the same service below, so that their answers don't meet
  // old records.
  LadDoOneRandomService::Inst().recordsList.clear();  // yesterday may be one of them by now
  GameLdvsMgrCommand::Inst().GetPlayerCountRequest();
  GameLdvsRecordCommand::Inst().GetLADRecordInfoRequest();
  LadDoOneRandomService::Inst().GetLdRandomConfig();
  LadDoOneRandomService::Inst().GetCurrrentQuestion();
  LadBankService::Inst().GetBankOpenInfo();
}

void UIMainPageBase::ReqOnLineNumber() {
  MiscCommands::Inst().RequestGetAllPeopleNumber();
  GameLdvsMgrCommand::Inst().GetPlayerCountRequest();
  GameSvrMgrCommand::Inst().FetchAllScenePlayerNum();
}

// Draws from the shared user without asking any server, so it can run on each update of the
// profile.
void UIMainPageBase::RefreshSelfInfo() {
  const User& self = *UserInfoData::Inst().Self;
  textPlayerName->SetText(self.userName);
  textPlayerGrade->SetText(UIHelper::GetGradeString(self.grade_old));
  textWon->SetText(QString::number(self.totalwin));
  textLost->SetText(QString::number(self.totallost));
  SetRecent(self.recent);
  RefreshMoney();
  head_->Init(self);
}

// Kept apart from RefreshSelfInfo, because a change of the balance is announced by a message of
// its own and needs no new name, record or head.
void UIMainPageBase::RefreshMoney() {
  const User& self = *UserInfoData::Inst().Self;
  textGold->SetText(UIHelper::FormatMoneyWithComma(self.vespMoney, false));
  textDiamond->SetText(UIHelper::FormatMoneyWithComma(self.diamond, false));
}

// Asks for the player by uid and draws the head from the answer, not from the user held in
// UserInfoData.
void UIMainPageBase::UpdateHeadImage() {
  ProfileService::Inst().GetUserInfo(QString::number(Session::Inst().uid), DstEnum::uid, this,
                                     [this](const UserPtr& player) { head_->Init(*player); });
}

// Adds up the fields of every group of the scene: fields with 3, 4 and 5 people give 12. A scene
// without groups gives 0.
qint64 UIMainPageBase::GetPeopleNum(Scene scene) {
  qint64 people = 0;
  for (const auto& group : GameConfigMgr::Inst().GameChoiceConfigListByType(scene))
    for (const auto& field : group->typeInfos) people += field->OnlineNum;
  return people;
}

void UIMainPageBase::RefreshPeopleNum() {
  textMatchCount->SetText(QString::number(GetPeopleNum(Scene::New_Board_19)));
  text9_13MatchCount->SetText(
      QString::number(GetPeopleNum(Scene::New_Board_9_13)));  // whichever fields it opens
  textFeiDaoCount->SetText(QString::number(GetPeopleNum(Scene::FlyCut)));
  // This total is kept by LADChoiceData and doesn't come from the fields that GetPeopleNum adds
  // up.
  textLADCount->SetText(QString::number(LADChoiceData::Inst().GetLADTotalNum()));
}

// --- The ways into a game ---

void UIMainPageBase::OpenChoice(Scene scene) {
  UIManager::Inst().ShowUI(UIType::UIGameChoice, MakeArgs(scene));
}

// The grade is looked at first, so a player of grade 18 or more gets Board9_13_Grade_1 whatever
// ShowCombatCorner says. Below that, ShowCombatCorner decides between the other two.
UIMainPageBase::Scene UIMainPageBase::SmallBoards() const {
  const UserInfoData& players = UserInfoData::Inst();
  if (players.Self->grade_old >= kFirstDan) return Scene::Board9_13_Grade_1;
  return players.ShowCombatCorner() ? Scene::Board9_13_Grade_new : Scene::New_Board_9_13;
}

// --- The doors ---

// The servers' answers refill the doors at any time, so this leaves them as open as the player made them.
void UIMainPageBase::InitFuncBtn() {
  // Doors stand in the order in which the dictionary gives its entries, and that order decides
  // which of them fold first.
  std::vector<QObject*> shown;
  for (const auto& [name, entry] : ShowTypeManager::Inst().mainPageFuctBtnDict)
    if (CanOpen(entry)) shown.push_back(MakeFuncBtn(entry));
  // Filled only after the loop, because MakeFuncBtn looks for existing doors in the old rows.
  funcBtns->Fill(shown);
  // The number of doors may have changed, so the folding is worked out again. If the doors now
  // fit, an open toggle is switched off.
  OnTogMoreChange(toggleMore->IsOn());
}

// Null for a name that has no door at present, which includes entries that CanOpen turned down.
HallDoor* UIMainPageBase::FindFuncBtn(const QString& name) const {
  for (int i = 0; i < funcBtns->Count(); ++i)
    if (auto* door = funcBtns->Object<HallDoor>(i); door->objectName() == name) return door;
  return nullptr;
}

// A door that stays keeps its red point.
HallDoor* UIMainPageBase::MakeFuncBtn(const MainPageFuncButton& entry) {
  HallDoor* door = FindFuncBtn(entry.buttonName);
  if (!door) {
    door = new HallDoor;
    door->setObjectName(entry.buttonName);
    // The name is copied into the handler, since the entry belongs to a dictionary that can be
    // rebuilt while the door lives on.
    door->OnClick(this, [this, name = entry.buttonName] { OnFuncBtnClick(name); });
  }
  // Done for kept doors too, so that a new text or icon reaches them. A button named Chat would
  // look for Main_Page_Chat, and falls back on the configured description.
  const QString key = "Main_Page_" + entry.buttonName;
  door->SetText(LanguageManager::Inst().HasText(key) ? LanguageManager::Inst().GetText(key) : entry.des);
  door->SetSprite(entry.iconName);
  return door;
}

void UIMainPageBase::SetCells(int cells) {
  // At least 1, because cells_ - 1 serves as the index of the first folded door and must not go
  // below 0.
  cells = std::max(1, cells);
  // An unchanged number ends here, without a signal or another round of folding.
  if (cells == cells_) return;
  cells_ = cells;
  emit cellsChanged();
  OnTogMoreChange(toggleMore->IsOn());
}

void UIMainPageBase::OnTogMoreChange(bool isOn) {
  // With 5 cells and 8 doors, toggleMore takes cell 4 and doors 0 to 3 stay; opened, all 8 show.
  // With 5 doors everything fits, and toggleMore is hidden.
  const int count = funcBtns->Count();
  const bool folds = cells_ < count;
  // There is nothing to open. Switching the toggle off leaves the rest to its change handler,
  // which calls this method with the new state.
  if (isOn && !folds) return toggleMore->SetIsOn(false);
  // A delayed fold may still be waiting. If the doors were closed in another way and opened again,
  // it would shut them too early.
  if (!isOn) FrameLoop::Inst().Cancel(this, kFoldTimer);
  toggleMore->SetVisible(folds);
  SetMorePlace((folds ? cells_ : count) - 1);
  // The index must match the one where RefreshTolBtnRedPoint starts to count.
  ShowMoreBtn(isOn || !folds, cells_ - 1);
  RefreshTolBtnRedPoint();
}

void UIMainPageBase::ShowMoreBtn(bool show, int startIndex) {
  for (int i = 0; i < funcBtns->Count(); ++i)
    funcBtns->Object<HallDoor>(i)->SetVisible(show || i < startIndex);
}

// After a press beside the doors. One on a door folds them only when it ends, however long it is held.
void UIMainPageBase::DelayCloseTogMore() {
  FrameLoop::Inst().After(
      this, 0.2, [this] { toggleMore->SetIsOn(false); }, kFoldTimer);
}

void UIMainPageBase::RefreshBtnRedPoint(const QString& name, bool visible, int count) {
  // A name without a door is passed over, and its count isn't kept for a door made later.
  if (HallDoor* door = FindFuncBtn(name)) {
    door->SetRedPoint(visible);
    door->SetUnread(count);
  }
  RefreshTolBtnRedPoint();
}

void UIMainPageBase::RefreshTolBtnRedPoint() {
  // Only doors from the first folded one on are added. Two of them with 2 and 3 unread give 5,
  // while a door with a bare dot has 0 unread and adds nothing, so dots alone don't light the
  // toggle.
  int folded = 0;
  for (int i = cells_ - 1; i < funcBtns->Count(); ++i) {
    const HallDoor* door = funcBtns->Object<HallDoor>(i);
    if (door->RedPoint()) folded += door->Unread();
  }
  pointMore->SetRedPoint(folded >= 1, folded);
}

// --- The tabbed layout ---

void UIMainPagePCView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(false, false, true, u"页签"_s);
}

void UIMainPagePCView::ResetTabName() {
  // pcPage can be null, and then there is no tab to name.
  if (pcPage) pcPage->ResetPageName(UIPageName::pageMain);
}

void UIMainPagePCView::OnShow(const Args& args, bool isResume) {
  UIMainPageBase::OnShow(args, isResume);
  // Comes after the base has drawn the page, so each showing starts with the doors folded.
  toggleMore->SetIsOn(false);
}

void UIMainPagePCView::OnScreenSizeChanged(bool isInitShow) {
  UIMainPageBase::OnScreenSizeChanged(isInitShow);
  SetSmall(PCScreenManager::Inst().ScreenType() == PCScreenType::SMALL);
  // Another window size may leave another number of cells, so an open set of doors isn't carried
  // over.
  toggleMore->SetIsOn(false);
}

// --- The phone layout ---

void UIMainPageMobileView::Create() {
  UIMainPageBase::Create();
  bgParent->Hide();
  // bgParent starts hidden and this button is what opens it, so without the button it stays
  // closed.
  if (GameConfigMgr::Inst().IsChannelID()) imgLoginType->Hide();
  imgLoginType->OnClick(this, [this] { bgParent->SetVisible(!bgParent->Visible()); });
  btnPlatformPrivilege->OnClick(this, &UIMainPageMobileView::OnBtnParloPrivilegeClick);
  btnStartPrivilege->OnClick(this, &UIMainPageMobileView::OnBtnStartPrivilegeClick);
}

void UIMainPageMobileView::OnShow(const Args& args, bool isResume) {
  UIMainPageBase::OnShow(args, isResume);
  // Asked at each showing and not once in Create, as it depends on the account that is signed in.
  ShowPlatform();
  // This layout can run on other platforms too, where UIDeviceState isn't opened.
  if (AppRoot::IsMobilePlat()) UIManager::Inst().ShowUI(UIType::UIDeviceState);
}

void UIMainPageMobileView::OnEnable() {
  toggleMore->SetIsOn(false);
}

static bool IsSennet() {
  return UserInfoData::Inst().Self->AccountType == kSennetAccount;
}

// Only the chat app has a game hub.
void UIMainPageMobileView::ShowPlatform() {
  btnPlatformPrivilege->SetVisible(IsSennet());
  btnPlatformPrivilege->SetText(u"游戏圈"_s);
  btnPlatformPrivilege->SetSprite(u"friends"_s);
}

void UIMainPageMobileView::OnBtnStartPrivilegeClick() {
  UIManager::Inst().ShowUI(IsSennet() ? UIType::UISennetPrivilege : UIType::UIStartPrivilege);
  // Put away once the other view is open, so that the player comes back to the plain page.
  bgParent->Hide();
}
