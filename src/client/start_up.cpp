/*
 * Brings the client up by running a fixed table of plain functions one after another, each free to
 * use what earlier ones made. The early steps connect logging, stored state, the adapter and the
 * network; later ones show the window and end with the version check. Along the way they fill
 * NetHooks, ShellHooks, ChatSlots and LoginHooks with functions, through which those layers reach
 * features they don't know themselves. A bare Inst() call is there for its effect: it settles when
 * that object comes to exist.
 */
#include "client/start_up.h"

#include "analysis/analysis_services.h"
#include "app/global_view.h"
#include "app/log_listener.h"
#include "app/screen_controller.h"
#include "app/suspension_watch.h"
#include "board/rooms/room_manage.h"
#include "chat/chat_services.h"
#include "chat/chat_slots.h"
#include "engine/dispatcher.h"
#include "engine/literals.h"
#include "engine/storage/persisted_keys.h"
#include "foundation/config/prop_item_config.h"
#include "foundation/endpoints.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "foundation/tools/utility_tools.h"
#include "game/game_services.h"
#include "game/manager/game_svr_mgr_command.h"
#include "game_view/study/chess_change_map.h"
#include "hall/hall_services.h"
#include "http/core/http_request.h"
#include "live/broadcast/broadcast_command.h"
#include "live/live_services.h"
#include "login/login_hooks.h"
#include "login/login_services.h"
#include "login/update/version_control_mgr.h"
#include "login/view/login_screens.h"
#include "net/gateway/channel_mgr.h"
#include "net/native/nexa_service.h"
#include "net/net_hooks.h"
#include "net/transit/heart_beat_service.h"
#include "net/transit/network_manager.h"
#include "platform/adapter/nexa_adapter.h"
#include "platform/adapter/nexa_stand_in.h"
#include "platform/native_utils_wrapper.h"
#include "players/players_services.h"
#include "players/profile/profile_service.h"
#include "problems/problems_services.h"
#include "problems_versus/problems_versus_services.h"
#include "records/records_services.h"
#include "service_desk/service_desk_services.h"
#include "state/game_manager.h"
#include "state/user_info_data.h"
#include "telemetry/telemetry_services.h"
#include "ui/shell/shell_hooks.h"
#include "ui/tips/message_box.h"
#include "ui/ui_manager.h"
#include "ui/ui_root.h"

namespace {

// Runs first, so that what the later steps log already reaches the sink.
void ConnectLog() {
  LogListener::RegisterLogCallBack();
  Log::SetSink([](int length, const char* record) { return OnNEXAMessage(length, record); });
}

void StartStores() {
  LanguageManager::Inst();
  UserInfoData::Inst();
  Deserializer::Deserialize(SerializableSet::Load());  // before a backpack can come, or its items are dropped
}

void StartAdapter() {
  // The host is in place before the adapter is initialised; keep this order, as initialising may
  // already ask for it.
  NexaStandIn::SetWebHost(Endpoints::Text(Endpoint::WebServiceHost));
  NEXAService::Inst().CallInitNEXA();
}

void StartLinks() {
  NetHooks& hooks = NetHooks::Inst();
  // The reply is captured by value, because the answer can come long after this function has
  // returned. The query pairs become a Json map, and the answer's text goes back as UTF-8 bytes.
  hooks.webGet = [](const QString& url, const NetHooks::Query& query, const NetHooks::Reply& reply) {
    Json parameters = Json::MakeMap();
    for (const auto& [name, value] : query) parameters.Set(name, value);
    HttpRequest::Inst().Request(HttpRequest::Get, url, parameters, &ChannelMgr::Inst(),
                                [reply](const QString& text) { reply(text.toUtf8()); });
  };
  hooks.webPostJson = [](const QString& url, const QByteArray& json, const NetHooks::Reply& reply) {
    HttpRequest::Inst().Request(HttpRequest::PostJson, url, Json::Parse(json), &ChannelMgr::Inst(),
                                [reply](const QString& text) { reply(text.toUtf8()); });
  };
  hooks.showLoadRing = [](double seconds) { UIManager::Inst().ShowLoadRing(seconds); };
  hooks.closeMessageBox = [] { BaseBox::Destroy(); };
  hooks.recordOffline = [](const auto& record) { GlobalView::Inst().RecordOfflineEvent(record); };
  // The two managers come after the hooks, so that whatever they call while being built finds the
  // hooks filled.
  ChannelMgr::Inst();
  NetworkManager::Inst();
}

void RememberVersion() {
  const QString key = u"version"_s, version = QCoreApplication::applicationVersion();
  // Must read before the next line overwrites the key: the log then shows the version of the
  // previous run. With 1.2 stored and 1.3 running it says 1.2, and on a first run "not find".
  Log::Info(u"Approot versionStr: "_s + PersistedKeys::GetString(key, u"not find"_s));
  PersistedKeys::SetString(key, version);
}

// The hooks are set before the window can ask them. Each looks its singleton up when called, so
// the answer is the current one, not that of start-up.
void ShowWindow() {
  ShellHooks::Inst().isModerator = [] { return UserInfoData::Inst().Self->IsGM; };
  ShellHooks::Inst().isPlayerInNormalGame = [] { return RoomManage::Inst().IsPlayerInNormalGame(); };
  ShellHooks::Inst().heartBeatLag = [] { return HeartBeatService::Inst().HeartBeatLag; };
  UiRoot::Show();
}

void OpenSharedVariation(const proto::SetPieceBranch& branch, const proto::game::RoomKey& room, int number) {
  ChessChangeMap link;
  // A local that ends with this function, so nothing may keep its address.
  link.InitInfo(branch, room, number, ChangeMapInfo::Chat);
  link.Open();
}

// Runs after StartFeatures(), so a service that needs one of these functions can't call it while
// it is being started.
void ConnectFeatures() {
  ChatSlots::Inst().openVariation = OpenSharedVariation;
  ChatSlots::Inst().watchRoom = [](const proto::game::RoomKey& room) {
    BroadcastCommand::Inst().WatchRoom(room);
  };

  LoginHooks& login = LoginHooks::Inst();
  login.initGameSvrMgr = [] { GameSvrMgrCommand::Inst().InitGameSvrMgr(); };
  login.keepPlayTime = [] {
    GlobalView::Inst().AntiAddiction1TimeKeeper();
    GlobalView::Inst().AntiAddictionTip2();
  };
}

void CheckVersion() {
  VersionControlMgr::Inst().CheckVersionUpdate();  // opens the login page, or tells of a new version first
}

void WatchApplication() {
  GlobalView::Inst();
  ScreenController::Inst();
  SuspensionWatch::Inst();
}

void StartFeatures() {
  StartTelemetryServices();
  StartLoginServices();
  StartPlayersServices();
  StartChatServices();
  StartGameServices();
  StartAnalysisServices();
  StartLiveServices();
  StartProblemsServices();
  StartProblemsVersusServices();
  StartRecordsServices();
  StartServiceDeskServices();
  StartHallServices();
}

// The order is the contract: a new step goes after everything it uses. CheckVersion stands last
// because it can open the first page, which needs the window, the login screens and the hooks.
// RememberVersion has by then replaced the stored version with the running one.
constexpr void (*kSteps[])() = {
    ConnectLog, StartStores,       StartAdapter,    StartLinks,       StartFeatures, ConnectFeatures,
    ShowWindow, StartLoginScreens, RememberVersion, WatchApplication, CheckVersion,
};

}  // namespace

// Steps return nothing, so one that fails can't stop those after it by a result. Running the table
// again would repeat every step.
void AppContext::StartAppCommand() {
  for (const auto step : kSteps) step();
}

// Static, so that a platform can ask without creating an AppContext. The text is ignored; the
// answer goes out through ResponVantaLife().
void AppContext::LogCountDown(const QString&) {
  qInfo("vanta  LogCountDown -----------");
  NativeUtilsWrapper::ResponVantaLife();
}
