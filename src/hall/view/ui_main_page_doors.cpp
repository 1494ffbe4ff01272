// What the doors of the main page lead to.
#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/config/show_type_manager.h"
#include "foundation/display/ui_helper.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/settings/app_data.h"
#include "game/invitations/invite_data.h"
#include "hall/main_page/main_page_msg.h"
#include "hall/main_page/web_pages.h"
#include "hall/messages/task.pb.h"
#include "hall/share/share_panel.h"
#include "hall/view/ui_main_page_base.h"
#include "http/core/http_request.h"
#include "live/messages/record_chess.pb.h"
#include "live/record_chess/live_commands.h"
#include "platform/native_utils_wrapper.h"
#include "platform/profile.h"
#include "platform/web_address.h"
#include "players/profile/user_info_panel_svr.h"
#include "records/photo/take_photo_command.h"
#include "state/user_info_data.h"
#include "ui/common/ui_browser_view.h"
#include "ui/tips/talk.h"
#include "ui/ui_manager.h"

namespace {

// Looks the record up on each call instead of keeping a pointer, so callers see the current
// player. Self must be set by then.
const User& Self() {
  return *UserInfoData::Inst().Self;
}
void Open(const QString& type, const Args& args = {}, const QString& tabName = {}) {
  UIManager::Inst().ShowUI(type, args, tabName);
}

}  // namespace

// One row of the table: the button's name as the configuration gives it, and the member function
// that a click on it runs.
struct UIMainPageBase::Door {
  const char* button;
  void (UIMainPageBase::*open)();
};

// A new door needs a row here; without one, a click on its button only brings the tip in
// OnFuncBtnClick. The order of the rows matters only if a name occurs twice, as FindDoor takes the
// first.
const UIMainPageBase::Door UIMainPageBase::kDoors[] = {
    {"BtnChessBook", &UIMainPageBase::OnBtnChessBookClick},
    {"BtnKairo", &UIMainPageBase::OnBtnKaiRoClick},
    {"BtnTakePhoto", &UIMainPageBase::OnBtnTakePhotoClick},
    {"BtnConcern", &UIMainPageBase::OnBtnConcernClick},
    {"BtnNews", &UIMainPageBase::OnBtnNewsClick},
    {"BtnJiPu", &UIMainPageBase::OnBtnJiPuClick},
    {"BtnTeach", &UIMainPageBase::OnBtnTeachClick},
    {"BtnExchange", &UIMainPageBase::OnBtnExchangeClick},
    {"BtnChat", &UIMainPageBase::OnBtnChatClick},
    {"BtnCallGM", &UIMainPageBase::OnBtnCallGMClick},
    {"BtnNotify", &UIMainPageBase::OnBtnNotifyClick},
    {"BtnShare", &UIMainPageBase::OnBtnShareClick},
    {"BtnSetting", &UIMainPageBase::OnBtnSetClick},
    {"BtnGM", &UIMainPageBase::OnBtnGMClick},
    {"BtnNotice", &UIMainPageBase::OnBtnNoticeClick},
};

// The comparison is exact, including case: "btnNews" would find nothing. The result points into
// the static table, so it stays valid, and it is null for an unknown name.
const UIMainPageBase::Door* UIMainPageBase::FindDoor(const QString& name) {
  const auto found = std::find_if(std::begin(kDoors), std::end(kDoors),
                                  [&](const Door& door) { return name == QLatin1String(door.button); });
  return found == std::end(kDoors) ? nullptr : found;
}

// The special cases can only take a button away; whatever passes them is still decided by the
// entry's own CanBtnShow.
bool UIMainPageBase::CanOpen(const MainPageFuncButton& entry) const {
  const GameConfigMgr& config = GameConfigMgr::Inst();
  if (entry.buttonName == u"BtnShare" && (config.CloseCountryAndShare() || config.IsChannelID()))
    return false;
  // IsGM arrives some time after the page opens, so this answer can change; UIMainPageCtrl fires
  // REFRESH_BUTTON_STATE when it does.
  if (entry.buttonName == u"BtnCallGM" && AppRoot::IsMobilePlat() && Self().IsGM) return false;
  return entry.CanBtnShow();
}

// The downloaded configuration may be ahead of this client.
void UIMainPageBase::OnFuncBtnClick(const QString& name) {
  // Folds the menu of further buttons first, for known and unknown names alike.
  toggleMore->SetIsOn(false);
  const Door* door = FindDoor(name);
  door ? (this->*door->open)() : InfoTip(u"功能正在开发中……"_s);
}

void UIMainPageBase::OnBtnChessBookClick() {
  Open(UIType::UIChessBook, MakeArgs(0));  // no page in particular
}
void UIMainPageBase::OnBtnKaiRoClick() {
  Open(UIType::UIKairo);
}
void UIMainPageBase::OnBtnTakePhotoClick() {
  TakePhotoCommand::Inst().EnterPaiZhaoShuZi();
}
void UIMainPageBase::OnBtnConcernClick() {
  Open(UIType::UIConcern);
}
void UIMainPageBase::OnBtnTeachClick() {
  Open(UIType::UITeach, {}, UIPageName::pageTeach);
}
void UIMainPageBase::OnBtnExchangeClick() {
  Open(UIType::UIShop);
}
void UIMainPageBase::OnBtnChatClick() {
  Open(UIType::UIChatMainPage);
}
void UIMainPageBase::OnBtnCallGMClick() {
  Open(Self().IsGM ? UIType::UICallGM : UIType::UICallGMByUser);  // moderators answer, players ask
}
void UIMainPageBase::OnBtnNotifyClick() {
  Open(UIType::UISystemMsgList);
}
void UIMainPageBase::OnBtnSetClick() {
  Open(UIType::UISetting);
}
void UIMainPageBase::OnBtnGMClick() {
  Open(UIType::UIGMPanel);
}

// Not reached through kDoors. The invitation page opens on mobile platforms only; elsewhere the
// player just gets a tip.
void UIMainPageBase::OnBtnFriendClick() {
  if (AppRoot::IsMobilePlat())
    return Open(UIType::UIFriendlyInvite, MakeArgs(InviteData::FriendInvitType::InnerGame));
  UIManager::Inst().ShowCommonTipSmall(
      {.content = GameText("PC_Friend_Invite_Tip"), .contentCommit = u"CommonTip_Btn_3"_s});
}

void UIMainPageBase::OnBtnShareClick() {
  SharePanel::OpenShareChessBookPanel(
      UIHelper::GetNickName(Self().userName, 10) + u"推荐您使用科翎围棋"_s,
      u"科翎精心打造的专业围棋社交软件，提供极致对弈体验与顶级棋手（AI）精彩对战直播。"_s,
      GameUrlConfigManager::Inst().ShareKaiRoInviteUrl);
}

// --- Web pages ---

static void OpenPage(const QString& url, bool inClient) {
  if (inClient) return UIBrowserView::OpenURL(url);
  // The order matters: the address is checked before it is handed to the system, and one that
  // fails the check is not passed on. A refusal by either step gives the same tip.
  if (!IsSafeAddress(url) || !NativeUtilsWrapper::OpenURLWithExteralExplore(url))
    InfoTip(u"网页无法打开，请检查系统的默认浏览器"_s);
}

void UIMainPageBase::OnBtnNewsClick() {
  // Mobile platforms show the news inside the client, others in the system's browser. Notices,
  // below, open inside the client on both.
  OpenPage(WebPages::News(), AppRoot::IsMobilePlat());
  MarkRead(u"BtnNews"_s, u"/cgi/ReadLatestNews"_s);
}

void UIMainPageBase::OnBtnNoticeClick() {
  MarkRead(u"BtnNotice"_s, u"/cgi/ReadNotice"_s);
  OpenPage(WebPages::Notice(), true);
}

// The counterpart of UIMainPageCtrl::PollUnread, with the same host and uid. The point goes out
// when the request calls back, not at the click itself.
void UIMainPageBase::MarkRead(const QString& button, const QString& service) {
  HttpRequest::Inst().Request(HttpRequest::Get, GameUrlConfigManager::Inst().HttpWebMainUrl + service,
                              Json::MakeMap({{"uid", qint64(Session::Inst().uid)}}), this,
                              [button](const QString&) {  // read, whatever the service says
                                Msgs::Inst().Send(MainPageMsg::REFRESH_BUTTON_RED_POINT, button, false, 0);
                              });
}

void UIMainPageMobileView::OnBtnParloPrivilegeClick() {
  OpenPage(GameUrlConfigManager::Inst().SennetGameHub, true);
  bgParent->Hide();
}

// --- Records of games played elsewhere ---

void UIMainPageBase::OnBtnJiPuClick() {
  // A switch of 0 closes the feature before any request is made.
  if (GameUrlConfigManager::Inst().JipuSwitch == 0) return InfoTip(u"功能暂未开放，敬请期待"_s);
  // This only asks. Which way it goes on, to the settings or into a room, is decided in
  // OnGetJiPuRoomListRsp.
  LiveCommands::Inst().GetRoomList(Session::Inst().uid);
}

void UIMainPageBase::OnGetJiPuRoomListRsp(const Args& args) {
  const auto reply = Arg<std::shared_ptr<const proto::record_chess::GetRecordChessRoomResponse>>(args, 0);
  if (!reply) return;
  // No room yet, so the player first sets up a record. Returning here also keeps room_key(0) below
  // from reading an empty list.
  if (reply->room_key().empty()) return Open(UIType::UIRecordSetting, MakeArgs(0));
  // Only the first room counts, even if the reply lists several. Its creation time goes to
  // AppData, outside this page.
  LiveCommands::Inst().EnterRoom(Session::Inst().uid, reply->room_key(0));
  AppData::Inst().JiPuCreateTime = reply->room_key(0).create_time();
  AppData::Inst().isFirstKairo = false;
}

// --- Questions and news ---

// Asks again, and once more, before it takes a no.
void UIMainPageBase::ShowRecordTip(int question) {
  // Questions are numbered from 0, so starting with 0 can show Record_Tip_0, Record_Tip_1 and
  // Record_Tip_2. Agreeing to any of them ends the chain with true; only refusing number 2 stores
  // false.
  constexpr int kLast = 2;
  UIManager::Inst().ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                                        .content = GameText(u"Record_Tip_%1"_s.arg(question)),
                                        .contentCommit = u"CommonTip_Btn_Agree"_s,
                                        .contentCancel = u"CommonTip_Btn_Refuse"_s,
                                        .actionCommit = [] { SetRecordConfig(true); },
                                        .actionCancel = Guarded(this, [this, question] {
                                          // Needs the page itself to show the next question, hence
                                          // the guard on this. The commit action captures nothing
                                          // and needs none.
                                          question < kLast ? ShowRecordTip(question + 1)
                                                           : SetRecordConfig(false);
                                        })});
}

void UIMainPageBase::SetRecordConfig(bool isShow) {
  // The request sets privacy, the opposite of showing: isShow true is sent as false.
  UserInfoPanelSvrCommand::Inst().SetPrivacyConfigRequest(!isShow);
}

static QString GetRewardValue(const proto::task::AwardCfg& award) {
  // Award types other than these two have no unit, which makes the whole text empty below.
  const char* unit = award.type() == proto::task::TASK_AWARD_KAIRO_SCORE ? "Kairo_Score"
                     : award.type() == proto::task::TASK_AWARD_MONEY     ? "Money_Gold"
                                                                         : nullptr;
  return unit ? UIHelper::FormatMoneyWithSuffix(award.count(), false) + GameText(unit) : QString();
}

void UIMainPageBase::FirstLoginAwardRsp(const Args& args) {
  const auto task = Arg<std::shared_ptr<const proto::task::TaskCurInfo>>(args, 0);
  if (!task) return;
  // Both places are filled with empty texts first, so the tip gets two arguments even when the
  // task has one award or none.
  Args awards = MakeArgs(QString(), QString());
  // The limit keeps awards[i] within those two places: of three awards, the third isn't shown.
  for (int i = 0; i < std::min<int>(2, task->sub_award().award_size()); ++i)
    awards[i] = GetRewardValue(task->sub_award().award(i));
  InfoTip(GameText("Main_First_Login_Tip", awards));
}
