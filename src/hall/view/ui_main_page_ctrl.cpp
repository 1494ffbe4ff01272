/*
 * Keeps the main page's red points and the player's presence current. Work starts in three places:
 * messages registered in RegEvent, timers begun in Start, and requests made again on each
 * OnEnable. The message handlers read the shared data singletons or the message's own arguments,
 * while PollUnread handles its answer in a callback. Both ways end in a REFRESH_BUTTON_RED_POINT
 * message that carries the button's name, so no button is touched here directly. The moderator
 * permission goes another way: it is written into the shared User record, and the page is then
 * told to refresh its buttons.
 */
#include "hall/view/ui_main_page_ctrl.h"

#include "analysis/kairo_task_and_score_data.h"
#include "analysis/kairo_task_and_score_net_manager.h"
#include "chat/notices/system_notices_data.h"
#include "chat/notices/system_notify_command.h"
#include "chat/private/short_message_data.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "hall/main_page/main_page_msg.h"
#include "hall/view/ui_main_page_base.h"
#include "http/cgi/cgi_maker.h"
#include "http/core/http_request.h"
#include "login/nimbo_manager.h"
#include "players/presence/states_svr_command.h"
#include "problems/stages/lad_passthrough_service.h"
#include "service_desk/moderator/gm_commands.h"
#include "state/user_info_data.h"

namespace {

constexpr double kUnreadPeriod = 300, kPresencePeriod = 30;
constexpr int kWaitingSessions = 1;  // the kind of session list that comes with the moderators' chat login

void SetRedPoint(const QString& button, bool visible, int count = 0) {
  Msgs::Inst().Send(MainPageMsg::REFRESH_BUTTON_RED_POINT, button, visible, count);
}
// A count of 3 shows the point with 3; zero or less hides it.
void SetCount(const QString& button, int count) {
  SetRedPoint(button, count >= 1, count);
}

// Runs the action before handing it to the frame loop, so the first unread check need not wait for
// a 300 second period to pass.
template <class Action>
void AtOnceAndEvery(double seconds, QObject* owner, Action action) {
  action();
  FrameLoop::Inst().Every(owner, seconds, action);
}

}  // namespace

UIMainPageCtrl::UIMainPageCtrl(UIMainPageBase* mainPage) : UIControllerBase(mainPage) {}

void UIMainPageCtrl::RegEvent() {
  Msgs& msgs = Msgs::Inst();
  msgs.Reg(eEventType::PC_UI_SHOW_GM_ENTRANCE, this, &UIMainPageCtrl::GetGMPermissionRsp);
  msgs.Reg(eEventType::KAIRO_TASKANDSCORE_RefreshTaskList, this, &UIMainPageCtrl::RefreshBtnKairoRedPoint);
  // Wrapped in a lambda because this handler takes no Args, unlike the others; whatever the
  // message carries is dropped.
  msgs.Reg(EventName(WEventType::UpdateAllNoRead), this, [this](const Args&) { RefreshBtnChatRedPoint(); });
  msgs.Reg(eEventType::SYSTEM_NOTICE_LIST_REFRESH, this, &UIMainPageCtrl::RefreshBtnNotifyRedPoint);
  msgs.Reg(u"SC_ADD_SESSION"_s, this, &UIMainPageCtrl::RefreshBtnCallGMRedPoint);
}

void UIMainPageCtrl::Start() {
  PCGMCommand::Inst().GetPermissionRequest();
  LadPassthroughService::Inst().GetHelp();
  // News and videos share one button, so either flag lights its point.
  AtOnceAndEvery(kUnreadPeriod, this, [this] {
    PollUnread(u"BtnNews"_s, u"/cgi/FetchNewsUnread"_s, {"news", "video"});
  });
  AtOnceAndEvery(kUnreadPeriod, this,
                 [this] { PollUnread(u"BtnNotice"_s, u"/cgi/FetchNoticeUnread"_s, {"unread"}); });
  AtOnceAndEvery(kPresencePeriod, this, [] { StatesSvrCommand::Inst().ReportPlayerStatesHeartBeat(); });
  Log::Info(MT::VersionControl, u" ------------------CurChannelID ------: "_s + NimboCommon::GetChannelID());
}

void UIMainPageCtrl::OnEnable() {
  KairoTaskAndScoreNetManager::Inst().GetKairoTaskInfo();
  SystemNotifyCommand::GetSystemNoticeFlatListRequest();
  ShortMessageData::Inst().GetAllNoReadNum();
  PCGMCommand::Inst().CheckHaveGMMessage();
  LadPassthroughService::Inst().GetInfo();
}

// The arguments are the moderator flag, the role and the uid, in that order. A uid of 0 belongs to
// nobody and is ignored.
void UIMainPageCtrl::GetGMPermissionRsp(const Args& args) {
  const qint64 uid = Arg<qint64>(args, 2);
  if (uid == 0) return;
  UserInfoData& players = UserInfoData::Inst();
  const bool isSelf = uid == Session::Inst().uid;
  // Bound by reference, so the two writes below land in the shared record that other features
  // read.
  User& player = isSelf ? *players.Self : *players.Another;
  if (!isSelf && player.uid != uid) return;  // another profile was opened meanwhile
  player.IsGM = Arg<bool>(args, 0);
  player.Role = Arg<int>(args, 1);
  // Only the player's own permission matters to the buttons: UIMainPageBase::CanOpen checks
  // Self().IsGM for BtnCallGM.
  if (isSelf) Msgs::Inst().Fire(MainPageMsg::REFRESH_BUTTON_STATE);
}

void UIMainPageCtrl::RefreshBtnKairoRedPoint(const Args&) {
  SetRedPoint(u"BtnKairo"_s, KairoTaskAndScoreData::Inst().CheckCanGetAll());
}

void UIMainPageCtrl::RefreshBtnChatRedPoint() {
  SetCount(u"BtnChat"_s, ShortMessageData::Inst().UnreadPartners());
}

void UIMainPageCtrl::RefreshBtnNotifyRedPoint(const Args&) {
  SetCount(u"BtnNotify"_s, SystemNoticesData::Inst().GetUnReadCount());
}

void UIMainPageCtrl::RefreshBtnCallGMRedPoint(const Args& args) {
  // Lists of another kind must not disturb the count. Three waiting sessions show 3, and an empty
  // list hides the point.
  if (Arg<int>(args, 1) == kWaitingSessions)
    SetCount(u"BtnCallGM"_s, static_cast<int>(Arg<QList<qint64>>(args, 0).size()));
}

// A service that refuses leaves the point as it is; one that says nothing readable has nothing new.
void UIMainPageCtrl::PollUnread(const QString& button, const QString& service, const QStringList& flags) {
  const QString url = GameUrlConfigManager::Inst().HttpWebMainUrl + service;
  const Json player = Json::MakeMap({{"uid", qint64(Session::Inst().uid)}});
  // Button and flags are captured by value, since the caller's strings may be gone when the answer
  // comes.
  HttpRequest::Inst().Request(HttpRequest::Get, url, player, this, [button, flags](const QString& text) {
    const Json reply = CGIMaker::ReadObject(text);
    if (CGIMaker::GetJsonInt(reply, "result") != 0) return;
    bool isNew = false;
    // One true flag is enough, so "false" for news and "True" for video light the point. The flags
    // are compared as text, so "1" doesn't count.
    for (const QString& flag : flags)
      isNew |= CGIMaker::GetJsonString(reply, flag).compare(QLatin1String("true"), Qt::CaseInsensitive) == 0;
    SetRedPoint(button, isNew);
  });
}
