/*
 * Turns events that concern the whole application into tips, questions, logouts and reports.
 * Messages about the connection and notices passed on by GlobalRoot end in handlers here, and
 * several tips log the player out once confirmed. Waits run on the frame loop under names, and
 * asking again under the same name replaces the wait, which the connection tip and the rest
 * reminders rely on. Reports are only queued when recorded; LateUpdate posts them. The rest
 * reminders that run on timers also depend on AllantiAddictionCanShow, which ReadReviewSwitch sets
 * from a downloaded reply.
 */
#include "app/global_view.h"

#include <QCoreApplication>
#include <QDateTime>

#include "app/global_context.h"
#include "board/rooms/room_manage.h"
#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/settings/app_data.h"
#include "foundation/settings/xml_setting.h"
#include "foundation/tools/utility_tools.h"
#include "http/cgi/cgi_maker.h"
#include "http/core/vanta_web_request_mgr.h"
#include "net/native/nexa_service.h"
#include "platform/account_sdk/tarn/union_adapter_api.h"
#include "ui/tips/message_box.h"
#include "ui/tips/talk.h"
#include "ui/ui_manager.h"

namespace {

// All in seconds: the time until the first reminder, the interval for asking again while a game
// runs, the delay of the second reminder, and how long a lost connection may take to return.
constexpr double kTwoHours = 7200, kAfterTheGame = 60, kSecondReminder = 100, kConnectFailed = 30;
const QString kReminder1 = u"AntiAddictionTip1Show"_s;
const QString kReminder2 = u"AntiAddiction2TimeKeeper"_s;
const QString kConnectTip = u"ConnectFailedTip"_s;

void LogOut() {
  Msgs::Inst().Fire(u"GAME_LOGOUT"_s);
}

// Only the commit button has an action here; cancelling leaves things as they are.
void Ask(const QString& content, std::function<void()> confirmed) {
  UIManager::Inst().ShowCommonTipSmall(
      {.type = TipData::TipType::CommitCancel, .content = content, .actionCommit = std::move(confirmed)});
}

// The adapter's times are seconds since 1970 and are shown in the zone of Clock, not that of the
// system. In UTC, 0 would read 1970年01月01日00点00分.
QString EndTime(qint64 seconds) {
  return QDateTime::fromSecsSinceEpoch(seconds, Clock::Inst().Zone()).toString(u"yyyy年MM月dd日HH点mm分"_s);
}

QString BanText(qint64 until) {
  return u"由于违规操作，账号被封停。解封时间：%1，请规范游戏行为。"_s.arg(EndTime(until));
}

// A field that was not set travels as null, so the service can tell it from a real 0 or an empty
// text.
template <class T>
Json OrNull(bool present, const T& value) {
  return present ? Json(value) : Json();
}

}  // namespace

// The addresses are given as functions, not as strings, so a configuration that changes after this
// constructor still takes effect.
GlobalView::GlobalView()
    : offline_(
          "TimerAutoUploadOffline", [] { return GameUrlConfigManager::Inst().ReportOfflineUrl; }, 1, this),
      gameBegin_(
          "TimerAutoUploadReportGameBegin", [] { return GameUrlConfigManager::Inst().ReportGameBeginUrl; }, 2,
          this) {}

void GlobalView::Init() {
  Msgs::Inst().Reg(eEventType::OnFGWChannelDisConnected, this, &GlobalView::OnFGWChannelDisConnected);
  Msgs::Inst().Reg(eEventType::OnFGWChannelConnected, this, &GlobalView::OnFGWChannelConnected);
  Msgs::Inst().Reg(eEventType::FORCE_LOG_OUT, this, &GlobalView::EnforceRelogin);
  // Logging out closes the connection, too; nobody waits for it then.
  connect(&Session::Inst(), &Session::LoggedOut, this,
          [this] { FrameLoop::Inst().Cancel(this, kConnectTip); });
  // Called for its effect alone: the root has to exist for the adapter's notices to reach the
  // handlers below.
  GlobalRoot::Inst();
  BeginLife();
}

void GlobalView::Start() {
  FrameLoop::Inst().After(this, 1, [this] { LazeyInit(); });
}

void GlobalView::LateUpdate() {
  // At 60 frames a second this is every 10 s; at a lower rate the posts come more rarely.
  if (FrameLoop::Inst().FrameCount() % 600 != 0) return;
  offline_.Post();
  gameBegin_.Post();
}

void GlobalView::LazeyInit() {
  // The timestamp makes each address a new one, so no cached reply is taken for the current
  // switch.
  const QString url =
      u"%1.%2.html?t=%3"_s
          .arg(GameUrlConfigManager::Inst().IOSReviewUrl, QCoreApplication::applicationVersion())
          .arg(UtilityTools::GetTimeStamp());
  // The request may outlast this object. The QPointer turns null when the view is destroyed, and
  // the reply is then dropped.
  VantaWebRequestMgr::Inst().AddTask(std::make_shared<VantaWebRequestTask>(
      url, DownLoadType::GET, [guard = QPointer<GlobalView>(this)](const WebRequestPtr& request) {
        if (!guard || !request) return;
        if (request->Error().isEmpty())
          guard->ReadReviewSwitch(request->Text());
        else
          Log::Info(u"DownConfig review responseCode: %1"_s.arg(request->ResponseCode()));
      }));
}

void GlobalView::ReadReviewSwitch(const QString& reply) {
  const Json map = CGIMaker::ReadObject(reply);
  const Json signIn = map["sennetlogin"], reminders = map["anti-addiction"];
  // Both entries have to be there. If either is missing, neither setting is touched and the
  // reminders stay as they were.
  if (signIn.IsNull() || reminders.IsNull())
    return Log::Error(u"DownConfig: the review switch can't be read"_s);
  AllantiAddictionCanShow = reminders.ToText() == QLatin1String("1");
  // A call to the timekeeper made before this reply returned at once, as the switch was still off.
  // The switch therefore has to be set above before the two hours can start here.
  if (AppData::Inst().InGameSuccess) AntiAddiction1TimeKeeper();  // who is remembered may be in by now
  XmlSetting::Inst().SetXJVersion(signIn.ToText());
}

// --- Reports ---

void GlobalView::RecordOfflineEvent(const StatisticsHttp::OfflineRecord& record) {
  // Three keys end in a blank: the service knows them so.
  offline_.Add(Json::MakeMap({
      {"uid", OrNull(record.has_uid(), record.uid())},
      {"chess_id", OrNull(record.has_chess_id(), record.chess_id())},
      {"client_time_s", OrNull(record.has_client_time_s(), record.client_time_s())},
      {"client_type", OrNull(record.has_client_type(), record.client_type())},
      {"fgw_svr_id ", OrNull(record.has_fgw_svr_id(), record.fgw_svr_id())},
      {"client_timeout_def_s ", OrNull(record.has_client_timeout_def_s(), record.client_timeout_def_s())},
      {"client_version", OrNull(record.has_client_version(), record.client_version().c_str())},
      {"offline_type", OrNull(record.has_offline_type(), record.offline_type())},
  }));
}

// Queues the start of a game in the same way as an offline record, but in a queue with its own
// address, so a refusal of one kind doesn't hold up the other.
void GlobalView::ReportGameBeginEvent(const StatisticsHttp::GameRecord& record) {
  gameBegin_.Add(Json::MakeMap({
      {"uid", OrNull(record.has_uid(), record.uid())},
      {"chess_id", OrNull(record.has_chess_id(), record.chess_id())},
      {"client_time_s", OrNull(record.has_client_time_s(), record.client_time_s())},
      {"client_type", OrNull(record.has_client_type(), record.client_type())},
      {"grade ", OrNull(record.has_grade(), record.grade())},
      {"client_version", OrNull(record.has_client_version(), record.client_version().c_str())},
  }));
}

// --- The connection ---

void GlobalView::OnFGWChannelDisConnected(const Args&) {
  Log::Error(u"GamingView OnFGWChannelDisConnected "_s);
  // During a real game the handler calls itself and so waits another 30 s. If the link is lost at
  // 0 s and the game ends at 70 s, the checks at 30 s and 60 s stay silent and the tip comes at 90
  // s.
  const auto tell = [this] {
    // Who keeps the record of a real game goes on without a link: nothing may cover his board.
    if (RoomManage::Inst().GetCurRecordBookRoom()->Game().IsInGame()) return OnFGWChannelDisConnected({});
    // Who is connected again after all must not be asked to log in anew.
    UIManager::Inst().ShowCommonTipSmall({.content = u"重连失败，请检查网络连接"_s,
                                          .actionCommit = LogOut,
                                          .closeEvent = EventName(eEventType::OnFGWChannelConnected)});
  };
  // Another loss meanwhile replaces the wait: with losses at 0 s and 20 s the tip is due at 50 s.
  FrameLoop::Inst().After(this, kConnectFailed, tell, kConnectTip);
}

void GlobalView::OnFGWChannelConnected(const Args&) {
  Log::Info(u"GamingView OnFGWChannelConnected "_s);
  // This ends a wait that is still running; a tip already on the screen closes by its closeEvent.
  FrameLoop::Inst().Cancel(this, kConnectTip);
}

void GlobalView::EnforceRelogin(const Args&) {
  InfoTip(u"登录过期，请重新登录"_s, LogOut);
}

// --- Notices of the native adapter ---

void GlobalView::OnClientExe(const NativeRecord& notice) {
  // The second code is judged first: 200 shows the message with its end time and logs out, and any
  // other value but 0 ends the handling. Only with 0 does the first code count: 202 hands the
  // message to the web view, 102 shows it, and 100 depends on whether a renewal was noted before.
  const int first = static_cast<int>(notice.Int("iFirstErrCode")),
            second = static_cast<int>(notice.Int("iSecErrCode"));
  Log::Info(
      u"OnClientExeRspCmd::clientExe iFirstErrCode is %1 clientExe.iSecErrCode: %2"_s.arg(first).arg(second));
  const NativeRecord details = notice.Part("stReLoginSpecInfo");
  const QString message = QString::fromUtf8(details.Bytes("szErrMsg"));
  if (second == 200)
    return InfoTip(message + u"截止时间："_s + EndTime(details.Int("iPunishEndTimestamp")) + u'.', LogOut);
  if (second != 0) return;
  Log::Info(u"OnClientExeRspCmd::OnClientExe strMsg is "_s + message);
  Log::Info(u"OnClientExeRspCmd::OnClientExe strTraceId is "_s + details.Text("szTraceId"));
  // Returns before SetLogout(false), so this code leaves the state of the login alone.
  if (first == 101) return;

  AppData& state = AppData::Inst();
  state.SetLogout(false);
  if (first == 202) {
    TARN::UnionAdapterAPI::GetWebViewService().CallJS(message);
  } else if (first == 102) {
    InfoTip(message);
  } else if (first == 100) {
    // The flag outlives the call: the first 100 sets it and shows nothing, and a second one, while
    // it is still set, shows the message and logs out.
    if (state.GetRelogin()) return InfoTip(message, LogOut);
    state.SetRelogin(true);  // the first such notice only says that the session is being renewed
  }
}

void GlobalView::OnNEXAPunish(const NativeRecord& notice) {
  // In this notice iReserver holds the end of the ban, in seconds.
  InfoTip(BanText(notice.Int("iReserver")), LogOut);
  AppData::Inst().clientExe = false;
}

void GlobalView::NotifyCallPlayerRsp(const NotifyCallPlayer& call) {
  Log::Info(u"NotifyCallPlayerRsp :%1 --- :%2"_s.arg(call.notifyMsg, notifyCallPlayerMsg_));
  // The text is kept whatever the type, because AntiAddictionTip2Show shows the stored one, at
  // once for type 3 or later from AntiAddictionTip2. It has to be stored before either branch
  // runs.
  notifyCallPlayerMsg_ = call.notifyMsg;
  if (call.type == 1) InfoTip(notifyCallPlayerMsg_);
  if (call.type == 3) AntiAddictionTip2Show();
}

void GlobalView::OnKickout(const NativeRecord& notice) {
  InfoTip(QString::fromUtf8(notice.Bytes("szTips")), LogOut);
}

void GlobalView::OnRoomLockedRspEvent(const NativeRecord& lock) {
  const auto server = lock.Int("m_shLockedSvrId");
  // Servers 1 to 99 bring only a message, those above 100 the offer to return to the game. 100
  // itself, 0 and negative numbers do neither.
  if (server >= 1 && server <= 99)
    MessageBox::ShowBox(u"提示"_s, u"您在PC端游戏中，请先将其退出后再来登录"_s);
  if (server <= 100) return;
  AppData::Inst().RoomLockedState = 1;
  // The room number is copied into the action, since the notice is only borrowed and the player
  // may answer long after this call.
  Ask(u"您有一局游戏还未结束，是否要回到游戏中？"_s, [room = lock.Int("m_unLockedSceneId")] {
    constexpr int kGradeRoom = 15369, kAiRoom = 13369;
    AppData& state = AppData::Inst();
    // Room 15369 gives type 1, 13369 gives 0 and any other gives 2. AIState is cleared for every
    // room but 13369, where it keeps its value.
    state.m_GameType = room == kGradeRoom ? 1 : room == kAiRoom ? 0 : 2;
    if (room != kAiRoom) state.AIState = false;
    state.RoomLockedState = 1;
    // Sent without a board size, so the command keeps the one selected before.
    NEXAService::Inst().dispatcher->Dispatch(GlobalViewEvent::UnLockToReLoginMainsvrReq);
  });
}

void GlobalView::OnOperateFriendRsp(const NativeRecord& reply) {
  constexpr int kAny = -1;
  // For result 0 the operation picks the text; the other results mean the same for every
  // operation. No two rows fit the same reply, so at most one tip appears, and an unlisted pair
  // shows none.
  static constexpr struct {
    int result, operation;
    const char* text;
  } kTips[] = {
      {0, 1, "申请已发送，等待对方确认"},
      {0, 2, "好友添加成功"},
      {0, 3, "好友已删除"},
      {21, kAny, "好友数量已经达到上限啦"},
      {30, kAny, "对方好友数量已经达到上限啦"},
      {42, kAny, "请勿频繁发送申请"},
      {46, kAny, "申请加好友失败, 对方只想专心游戏，暂时不要打扰哈！"},
      {47, kAny, "今天的申请达到上限啦，明天再来吧~"},
  };
  for (const auto& [result, operation, text] : kTips)
    if (result == reply.Int("iResultID") && (operation == kAny || operation == reply.Int("iOperateType")))
      InfoTip(QString::fromUtf8(text));
}

void GlobalView::EnterRoomFail(const NativeRecord& reply) {
  constexpr qint64 kRefused = 10509, kBanned = 10606, kLocked = 123070033;
  const qint64 result = reply.Int("dwResultID");
  const QString text = reply.Text("szResultStr");
  // The server's own text goes first. Without one, the text is built from iPlayerID, read here as
  // the end of the ban in seconds.
  if (result == kBanned) return Ask(text.isEmpty() ? BanText(reply.Int("iPlayerID")) : text, LogOut);
  if (result != kRefused && result != kLocked) return InfoTip(u"错误信息%1"_s.arg(result));
  MessageBox::ShowBox(u"提示"_s,
                      result == kLocked && text.isEmpty() ? u"玩家被锁, 请检查是否在其它终端登录!"_s : text);
}

void GlobalView::ChildGuide(const NativeRecord& leaving) {
  constexpr int kPlayTimeOver = 8;
  // Runs for each reply about leaving a room, but only a successful one with reason 8 goes
  // further.
  if (leaving.Int("dwResultID") != 0 || leaving.Int("nReason") != kPlayTimeOver) return;
  const QString text = leaving.Text("szResultStr");
  // Without a text there is nothing to ask, and the player is logged out at once; with one,
  // cancelling keeps him logged in.
  text.isEmpty() ? LogOut() : Ask(text, LogOut);
}

void GlobalView::OnJoinRoomViewEvent(int result) {
  Log::Info(u"OnJoinRoomViewEvent result: %1"_s.arg(result));
}

void GlobalView::QuickInviteReset() {
  FrameLoop::Inst().Cancel(this, u"QuickInviteTimeShow"_s);
  timeCount = kQuickInviteSeconds;
}

void GlobalView::UploadLogToSvr() {
  NEXAService::Inst().dispatcher->Dispatch(GlobalCommandEvent::UploadLogToSvr);
}

void GlobalView::ReportingData(int snsType, int snsSubType, int count) {
  // Counts below 1 are accepted here and dropped by ReportingDataReqCommand.
  NEXAService::Inst().dispatcher->Dispatch(GlobalViewEvent::ReportingReq,
                                           QVariant::fromValue(RsportingData{snsType, snsSubType, count}));
}

void GlobalView::ReportMonitor(int state, int eventType, int eventId, int retCode, const QStringList& texts) {
  QStringList pairs;
  // Numbers the texts from 0: {"x", "y"} becomes A0=x&A1=y. The text is added after arg(), so a %1
  // inside it stays as it is. ReportMsgCommand later cuts the joined string to 128 bytes, so what
  // matters belongs in front.
  for (const QString& text : texts) pairs += u"A%1="_s.arg(pairs.size()) + text;
  const ReportMsgReq report{state, eventType, eventId, retCode, pairs.join(u'&')};
  NEXAService::Inst().dispatcher->Dispatch(GlobalViewEvent::ReportMsg, QVariant::fromValue(report));
}

// --- Reminders of the time played ---

void GlobalView::AntiAddiction1TimeKeeper() {
  if (!AllantiAddictionCanShow) return;
  addiction1CanShow_ = false;
  // Starts the two hours from the beginning even when a wait is running, because RemindIn uses one
  // timer name.
  RemindIn(kTwoHours);
}

void GlobalView::RemindIn(double seconds) {
  // The switch is asked again when the time is up, as it may have changed meanwhile. A running
  // game is never interrupted: with the reminder due at 7200 s and a game until 7270 s, the checks
  // at 7200 s and 7260 s put it off and the tip comes at 7320 s.
  const auto remind = [this] {
    if (!AllantiAddictionCanShow) return;
    const bool isClockRunning = RoomManage::Inst().IsPlayerInNormalGame();
    isClockRunning ? RemindIn(kAfterTheGame) : AntiAddictionTip1Show();
  };
  FrameLoop::Inst().After(this, seconds, remind, kReminder1);
}

void GlobalView::AntiAddictionTip1() {
  if (AllantiAddictionCanShow && addiction1CanShow_) AntiAddictionTip1Show();
}

void GlobalView::AntiAddictionTip1Show() {
  InfoTip(u"您本次在线时间已达二小时，请注意休息"_s);
  addiction1CanShow_ = false;
}

void GlobalView::AntiAddictionTip2() {
  if (!AllantiAddictionCanShow || !addiction2CanShow_) return;
  if (!addiction1CanShow_) return AntiAddictionTip2Show();
  // Cleared while the 100 s run, so further calls return at once and don't push the reminder back.
  addiction2CanShow_ = false;
  FrameLoop::Inst().After(
      this, kSecondReminder,
      [this] {
        if (!AllantiAddictionCanShow) return;
        // Has to be set before the call below, which would otherwise return at its first check. If
        // the first reminder is still pending then, another 100 s begin.
        addiction2CanShow_ = true;
        AntiAddictionTip2();
      },
      kReminder2);
}

// Doesn't look at the switch itself: a call of type 3 shows its text even where the timed
// reminders are off.
void GlobalView::AntiAddictionTip2Show() {
  InfoTip(notifyCallPlayerMsg_);
  addiction2CanShow_ = false;
}

void GlobalView::OnApplicationPause(bool) {
  // The argument is ignored on purpose of the count: both the pause and the return start the two
  // hours anew, so time spent away is never counted as time played.
  if (AppData::Inst().InGameSuccess) AntiAddiction1TimeKeeper();
}
