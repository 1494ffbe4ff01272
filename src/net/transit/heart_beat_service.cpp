/*
 * Runs its countdowns from the frame loop and acts when one reaches zero: it calls the heartbeat
 * handlers, calls the presence hook or posts a lag report. Update drives them all, and the public
 * start methods only set a countdown going. Measured delays gather in two JSON lists until
 * ReportLagRequest sends and clears them.
 */
#include "net/transit/heart_beat_service.h"

#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "net/net_hooks.h"
#include "net/transit/network_manager.h"
#include "platform/profile.h"

namespace {

QString ClientTypeName() {
  switch (AppRoot::ClientType()) {
// Each name is the enumerator's own spelling, so renaming one changes what the service receives as
// client_type.
#define NAME(type)           \
  case GameClientType::type: \
    return QStringLiteral(#type);
    NAME(IOS)
    NAME(PC)
    NAME(Andorid) NAME(IPAD) NAME(APPLET_ANDROID) NAME(APPLET_IOS) NAME(Mac) NAME(Andorid_IPAD) NAME(PC_DLD)
#undef NAME
  }
  // A type missing from the list above is reported by its number.
  return QString::number(AppRoot::ClientTypeNumber());
}

}  // namespace

void HeartBeatService::Create() {
  // Filled in before anything runs, because StartReportLag only sets the flag: from 0, the first
  // report would go out on the very next frame.
  presence_.left = GameConfigMgr::Inst().OnlinerReportInterval;
  lagReport_.left = GameConfigMgr::Inst().ReportLagInterval;
}

void HeartBeatService::Start() {
  heartBeat_.running = true;
}

void HeartBeatService::StartHeartBeatService(double seconds) {
  // The countdown under way isn't touched, so a new interval counts only from the next heartbeat
  // on.
  interval_ = seconds;
  heartBeat_.running = true;
}

void HeartBeatService::Stop() {
  heartBeat_.running = false;
}

void HeartBeatService::StartOnlineReprotHeartBeat(double seconds) {
  presence_ = {true, seconds};
}

void HeartBeatService::StartReportLag() {
  lagReport_.running = true;
}

void HeartBeatService::AddReportLagData(int lag, bool timedOut) {
  // The two records differ on a timeout: with a lag of 6000, HeartBeatLag becomes 6000 while the
  // list gets -1.
  HeartBeatLag = lag;
  lagInfo_.Append(
      Json::MakeMap({{"client_request_time", Clock::Inst().NowMs()}, {"lag_ms", timedOut ? -1 : lag}}));
}

void HeartBeatService::AddReportLobbyLagInfoData(int lag, bool timedOut) {
  constexpr int kLongest = 10;
  // 10 is stored as 10, 11 as -2, and a timeout as -1 whatever its lag.
  lobbyInfo_.Append(Json::MakeMap({{"client_request_time", Clock::Inst().NowMs()},
                                   {"lag_ms", timedOut         ? -1
                                              : lag > kLongest ? -2
                                                               : lag}}));
}

void HeartBeatService::ClearLagList() {
  lagInfo_ = Json::MakeList();
  lobbyInfo_ = Json::MakeList();
}

void HeartBeatService::Update() {
  constexpr double kFrame = FrameLoop::kStep;
  if (heartBeat_.Passes(kFrame)) {
    heartBeat_.left = interval_;
    OnSendHeartBeat.Call();
  }
  if (presence_.Passes(kFrame)) {
    // Set before the call, so that a new delay chosen by the hook isn't overwritten.
    presence_.left = GameConfigMgr::Inst().OnlinerReportInterval;
    NetHooks::Inst().reportPresence();
  }
  if (lagReport_.Passes(kFrame)) {
    lagReport_.left = GameConfigMgr::Inst().ReportLagInterval;
    ReportLagRequest();
  }
}

void HeartBeatService::ReportLagRequest() {
  const auto& login = NetworkManager::Inst().FgwloginSucessRsp();
  const QString url = Endpoints::Text(Endpoint::WebServiceHost) + u"/cgi/ReportLag"_s;
  Json server;
  if (login) server = Json(login->fgw_server_id());
  const Json report = Json::MakeMap({{"uid", Session::Inst().uid},
                                     {"client_type", ClientTypeName()},
                                     {"lag_info", lagInfo_},
                                     {"fgw_server_id", server},
                                     {"lobby_info", lobbyInfo_}});
  Log::Info(MT::FGW, u"ReportLag url:%1uid%2 client_type: %3 lag_info:%4"_s.arg(url)
                         .arg(Session::Inst().uid)
                         .arg(ClientTypeName())
                         .arg(lagInfo_.Size()));
  // Cleared before the answer is known: samples of a failed post aren't sent again.
  ClearLagList();
  NetHooks::Inst().webPostJson(url, report.Write(), [](const QByteArray& reply) {
    if (reply.isEmpty()) return;
    // A reply without a result becomes -1 and is logged as an error.
    const int result = Json::Parse(reply)["result"].ToInt(-1);
    const QString line = u"ReportLagResponse Result%1"_s.arg(result);
    result ? Log::Error(MT::FGW, line) : Log::Info(MT::FGW, line);
  });
}
