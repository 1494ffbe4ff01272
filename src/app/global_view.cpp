#include "app/global_view.h"

#include <QCoreApplication>
#include <QDateTime>

#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/config/app_data.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/config/prop_item_config.h"
#include "foundation/config/xml_setting.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/utility_tools.h"
#include "http/cgi/cgi_maker.h"
#include "http/core/vanta_web_request_mgr.h"
#include "net/native/nexa_service.h"
#include "ui/ui_manager.h"

namespace {

constexpr double kTwoHours = 7200, kSecondReminder = 100, kConnectFailed = 30;
const QString kReminder1 = u"AntiAddictionTip1Show"_s;
const QString kReminder2 = u"AntiAddiction2TimeKeeper"_s;
const QString kConnectTip = u"ConnectFailedTip"_s;

void LogOut() {
  Msgs::Inst().Fire(u"GAME_LOGOUT"_s);
}

void ShowTip(const QString& content, std::function<void()> confirmed = {}) {
  UIManager::Inst().ShowCommonTipSmall({.content = content, .actionCommit = std::move(confirmed)});
}

template <class T>
Json OrNull(bool present, const T& value) {
  return present ? Json(value) : Json();
}

}  // namespace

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
  HearAdapter();
  BeginLife();
}

void GlobalView::Start() {
  FrameLoop::Inst().After(this, 1, [this] { LazeyInit(); });
}

void GlobalView::LateUpdate() {
  if (FrameLoop::Inst().FrameCount() % 600 != 0) return;
  offline_.Post();
  gameBegin_.Post();
}

void GlobalView::LazeyInit() {
  const QString url =
      u"%1.%2.html?t=%3"_s
          .arg(GameUrlConfigManager::Inst().IOSReviewUrl, QCoreApplication::applicationVersion())
          .arg(UtilityTools::GetTimeStamp());
  VantaWebRequestMgr::Inst().AddTask(std::make_shared<VantaWebRequestTask>(
      url, DownLoadType::GET, [guard = QPointer<GlobalView>(this)](const WebRequestPtr& request) {
        if (!guard || !request) return;
        if (request->Error().isEmpty())
          guard->ReadReviewSwitch(request->Text());
        else
          Log::Info(u"DownConfig review responseCode: %1"_s.arg(request->ResponseCode()));
      }));
  Deserializer::Deserialize(SerializableSet::Load());
}

void GlobalView::ReadReviewSwitch(const QString& reply) {
  const Json map = CGIMaker::ReadObject(reply);
  const Json signIn = map["sennetlogin"], reminders = map["anti-addiction"];
  if (signIn.IsNull() || reminders.IsNull())
    return Log::Error(u"DownConfig: the review switch can't be read"_s);
  AllantiAddictionCanShow = reminders.ToText() == QLatin1String("1");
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
  const auto tell = [] {
    // Who is connected again after all must not be asked to log in anew.
    UIManager::Inst().ShowCommonTipSmall({.content = u"重连失败，请检查网络连接"_s,
                                          .actionCommit = LogOut,
                                          .closeEvent = EventName(eEventType::OnFGWChannelConnected)});
  };
  FrameLoop::Inst().After(this, kConnectFailed, tell, kConnectTip);
}

void GlobalView::OnFGWChannelConnected(const Args&) {
  FrameLoop::Inst().Cancel(this, kConnectTip);
}

void GlobalView::EnforceRelogin(const Args&) {
  ShowTip(u"登录过期，请重新登录"_s, LogOut);
}

// --- Notices of the native adapter ---

void GlobalView::HearAdapter() {
  const auto hear = [this](auto event, void (GlobalView::*handler)(const NativeRecord&)) {
    NEXAService::Inst().dispatcher->Add(event, this, [this, handler](const QVariant& payload) {
      (this->*handler)(payload.value<NativeRecord>());
    });
  };
  hear(NEXAMessageEvnet::OnClientExe, &GlobalView::OnClientExe);
  hear(NEXAMessageEvnet::OnNotifyCallPlayer, &GlobalView::OnNotifyCallPlayer);
  hear(NEXAMessage::NEXAToVanta::SC_Notify_Broadcast_KickOut, &GlobalView::OnKickout);
  NEXAService::Inst().dispatcher->Add(NEXADuty::PlayerStatus, this, [this](const QVariant& status) {
    SetPlayerStatus(static_cast<PLAYER_STATUS>(status.toInt()));
  });
}

void GlobalView::OnClientExe(const NativeRecord& notice) {
  const int first = static_cast<int>(notice.Int("iFirstErrCode")),
            second = static_cast<int>(notice.Int("iSecErrCode"));
  Log::Info(u"OnClientExe iFirstErrCode is %1 iSecErrCode: %2"_s.arg(first).arg(second));
  const NativeRecord details = notice.Part("stReLoginSpecInfo");
  const QString message = QString::fromUtf8(details.Bytes("szErrMsg"));
  if (second == 200) {
    const auto end = QDateTime::fromSecsSinceEpoch(details.Int("iPunishEndTimestamp"), Clock::Inst().Zone());
    const QString time = end.toString(u"yyyy年MM月dd日HH点mm分"_s);
    return ShowTip(message + u"截止时间："_s + time + QLatin1Char('.'), LogOut);
  }
  if (second != 0 || first == 101) return;

  AppData& state = AppData::Inst();
  state.SetLogout(false);
  if (first == 202) {
    // Meant for the script of a page that is open inside the client; pages open in the user's browser here.
    Log::Info(u"OnClientExe: a page's script call has nowhere to go"_s);
  } else if (first == 102) {
    ShowTip(message);
  } else if (first == 100) {
    if (state.GetRelogin()) return ShowTip(message, LogOut);
    state.SetRelogin(true);  // the first such notice only says that the session is being renewed
  }
}

void GlobalView::OnNotifyCallPlayer(const NativeRecord& notice) {
  notifyCallPlayerMsg_ = QString::fromUtf8(notice.Bytes("notifyMsg"));
  const auto type = notice.Int("type");
  if (type == 1) ShowTip(notifyCallPlayerMsg_);
  if (type == 3) AntiAddictionTip2Show();
}

void GlobalView::OnKickout(const NativeRecord& notice) {
  ShowTip(QString::fromUtf8(notice.Bytes("szTips")), LogOut);
}

// --- Reminders of the time played ---

void GlobalView::AntiAddiction1TimeKeeper() {
  if (!AllantiAddictionCanShow) return;
  addiction1CanShow_ = false;
  FrameLoop::Inst().After(
      this, kTwoHours,
      [this] {
        if (AllantiAddictionCanShow) ShowTip(u"您本次在线时间已达二小时，请注意休息"_s);
      },
      kReminder1);
}

void GlobalView::AntiAddictionTip2() {
  if (!AllantiAddictionCanShow || !addiction2CanShow_) return;
  if (!addiction1CanShow_) return AntiAddictionTip2Show();
  addiction2CanShow_ = false;
  FrameLoop::Inst().After(
      this, kSecondReminder,
      [this] {
        if (!AllantiAddictionCanShow) return;
        addiction2CanShow_ = true;
        AntiAddictionTip2();
      },
      kReminder2);
}

void GlobalView::AntiAddictionTip2Show() {
  ShowTip(notifyCallPlayerMsg_);
  addiction2CanShow_ = false;
}

void GlobalView::OnApplicationPause(bool) {
  if (AppData::Inst().InGameSuccess) AntiAddiction1TimeKeeper();
}
