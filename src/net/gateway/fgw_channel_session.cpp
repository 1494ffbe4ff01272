// What the channel says to the gateway itself: login, heartbeat, session update, kick-out.
#include <QCoreApplication>

#include "engine/clock.h"
#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "net/gateway/fgw_channel.h"
#include "net/messages/constcfg.pb.h"
#include "net/net_hooks.h"
#include "net/transit/heart_beat_service.h"
#include "net/transit/network_manager.h"
#include "platform/profile.h"

namespace {

// In seconds, since the pending requests are counted down by the seconds given to Update().
constexpr double kLoginTimeOut = 4, kSessionTimeOut = 4;
// The lost trip of 300000 is five times the longest one that OnHeartBeatReply() accepts, 60000, so
// it can't be mistaken for a measured trip.
constexpr int kLostTrip = 300000,
              kLostLag = 6000;  // milliseconds: how a missed heartbeat enters the statistics

}  // namespace

void FGWChannel::LoginChannel() {
  // The link may have dropped since it was seen connected. The attempt then goes back to
  // connecting, with the same host and link object, instead of sending a login that can't arrive.
  if (!link_->isConnected()) return GoToStatus(ChannelStatus::ConnectingLink);
  Log::Info(MT::FGW, u"FGWChannel LoginChannel LoginRequest "_s);
  if (host_.isEmpty() || port_ == 0)
    Log::Error(MT::FGW, u"ConnectingChannel error , _host is null, use SetBaseInfo method"_s);
  ClearChannelSendPackage();  // what was asked while there was no link has gone nowhere
  LoginRequest();
}

void FGWChannel::LoginRequest() {
  // Forgotten before anything below can fail, so that a kick-out notice is no longer compared with
  // the previous connection.
  loginRsp_.reset();
  // Decodes strictly: by default Qt skips characters that don't belong, and a damaged token would
  // go out as a different one. On failure nothing is sent, and the expiry of ConnectingChannel
  // ends the attempt.
  const auto session = QByteArray::fromBase64Encoding(Session::Inst().sign.toLatin1(),
                                                      QByteArray::AbortOnBase64DecodingErrors);
  if (!session) {
    Log::Error(MT::FGW, u"FGWChannel LoginRequest: the session token can't be read"_s);
    return;
  }
  // Replies to earlier attempts may still arrive; only the one that carries this id counts.
  loginId_ = Clock::Inst().NowMs() * 10000 + loginCount_++;
  FGW::LoginRequest request;
  request.set_session((*session).toStdString());
  request.set_client_session_id(loginId_);
  Log::Info(MT::FGW, u"FGWChannel Hash Code :%1   %2"_s.arg(qHash(this)).arg(loginId_));
  SendMsg(FGW::MID_LOGIN_REQUEST, &request, ConstCfg::SVR_TYPE_FGW, {}, kLoginTimeOut);
}

void FGWChannel::HeartBeatRequest(double timeOut) {
  Log::Info(MT::FGW, u"FGWChannel HeartBeatRequest "_s);
  FGW::HeartBeatRequest request;
  // The gateway sends this time back, so the trip can be worked out without storing it here and
  // without comparing the clocks of two machines.
  request.set_client_time(Clock::Inst().NowMs());
  SendMsg(FGW::MID_HEART_BEAT_REQUEST, &request, ConstCfg::SVR_TYPE_FGW, {}, timeOut);
}

void FGWChannel::UpdateSessionRequest() {
  Log::Info(MT::FGW, u"FGWChannel UpdateSessionRequest "_s);
  // Has no body, only the head. Process() has no case for the answer, so a result or time-out is
  // logged and leaves the connection as it is.
  SendMsg(FGW::MID_UPDATE_SESSION_REQUEST, nullptr, ConstCfg::SVR_TYPE_FGW, {}, kSessionTimeOut);
}

void FGWChannel::Process(int result, int messageId, Body body) {
  const QString line = u"FGWChannel Process msgid: %1 result: %2"_s.arg(messageId).arg(result);
  result ? Log::Error(MT::FGW, line) : Log::Info(MT::FGW, line);
  // The gateway's replies carry the id of their request, so a reply and its time-out share one
  // case and differ by the result. An id without a case ends with the log line above.
  switch (messageId) {
    case FGW::MID_LOGIN_REQUEST:
      return OnLoginReply(result, body);
    case FGW::MID_HEART_BEAT_REQUEST:
      return OnHeartBeatReply(result, body);
    case FGW::MID_KICKOUT_NOTIFY:
      return OnKickOutNotify(body);
    case FGW::MID_KICKOUT_PLAYER_NOTIFY:
      return OnOperatorKickOut(body);
  }
}

void FGWChannel::OnLoginReply(int result, Body body) {
  if (result != 0) {
    Log::Error(MT::FGW, u"FGWChannel MID_LOGIN_RESPONSE error result:  %1"_s.arg(result));
    GoToStatus(ChannelStatus::Disconnected);
    return;
  }
  const auto response = NetMessage::DecodeProto<FGW::LoginResponse>(body);
  if (!response) return;
  // Removes login requests that are still open from earlier attempts. Their time-outs would
  // otherwise enter the branch above and disconnect a channel that has just signed in.
  pending_.RemoveAll(FGW::MID_LOGIN_REQUEST, ConstCfg::SVR_TYPE_FGW);
  if (response->op_code() != 0) {  // the state's expiry ends this attempt
    const QString code = QString::number(response->op_code());
    Log::Error(MT::FGW, u"Invalid token, login fgw server failed, MTID_GC_LOGIN_FGW result: "_s + code);
    NetHooks::Inst().loginTraced(response->op_code(), u"login fgw server failed"_s + code);
    return;
  }
  // A reply that carries no id is taken as current; one that does must match the latest
  // LoginRequest().
  const bool stale = response->has_client_session_id() && response->client_session_id() != loginId_;
  // The status counts as well: a login accepted after the state has expired, or after a kick-out,
  // must not bring the channel back to Connected.
  if (stale || Status() != ChannelStatus::ConnectingChannel) {
    Log::Info(MT::FGW, u"FGW.ClientMessageID.MID_LOGIN_RESPONSE  ClientSessionId: %1, %2"_s
                           .arg(response->client_session_id())
                           .arg(loginId_));
    return;
  }
  OnLoginSuccess(*response);
}

void FGWChannel::OnLoginSuccess(const FGW::LoginResponse& response) {
  // The response is stored and given to NetworkManager before the change of state, because
  // entering Connected calls OnChannelStatusChanged, and whoever listens may already rely on both.
  loginRsp_ = response;
  NetworkManager::Inst().OnFgwLogin(response);
  GoToStatus(ChannelStatus::Connected);

  NetHooks& hooks = NetHooks::Inst();
  for (size_t step = 0; step < hooks.afterLogin.size(); ++step) {
    // The steps run in the order of AfterLogin, whose values are the indexes here. Both reports
    // start after all earlier steps and just before the hook for OnlineState, so moving that value
    // also moves their start.
    if (step == static_cast<size_t>(AfterLogin::OnlineState)) {
      HeartBeatService::Inst().StartOnlineReprotHeartBeat(GameConfigMgr::Inst().OnlinerReportInterval);
      HeartBeatService::Inst().StartReportLag();
    }
    hooks.afterLogin[step]();
  }
  hooks.loginTraced(0, {});
}

void FGWChannel::OnHeartBeatReply(int result, Body body) {
  if (result != 0) {
    OnHeartBeatLost(result);
    return;
  }
  Log::Info(MT::FGW, u" TCP %1 MID_HEART_BEAT_RESPONSE result: 0"_s.arg(link_ ? link_->Tag() : QString()));
  const auto response = NetMessage::DecodeProto<FGW::HeartBeatResponse>(body);
  if (!response) return;
  // The time that comes back is ours; one that can't be, since the clock was set meanwhile, measures nothing.
  constexpr qint64 kLongestTrip = 60'000;
  const qint64 now = Clock::Inst().NowMs(), sent = response->client_time();
  // With now at 100000, a sent time from 40000 to 100000 counts, and 99950 gives a trip of 50.
  // 100001 lies in the future and 39999 is too old; both are left out of the statistics.
  if (sent <= now && sent >= now - kLongestTrip) {
    HeartBeatService::Inst().AddReportLagData(static_cast<int>(now - sent), false);
    trips_.AddNewHearBeatTTL(static_cast<double>(now - sent));
  }
  // Passed on even if the trip was discarded, since the server's time doesn't depend on the
  // client's clock.
  NetHooks::Inst().serverTime(response->server_time() / 1000000);
}

void FGWChannel::OnHeartBeatLost(int result) {
  Log::Error(MT::FGW,
             u" TCP %1 MID_HEART_BEAT_REQUEST result: %2 out of time "_s.arg(link_ ? link_->Tag() : QString())
                 .arg(result));
  // Filled in before the change of state, so that it describes the lost connection: whoever hears
  // of Disconnected may start a new attempt at once.
  StatisticsHttp::OfflineRecord record;
  record.set_uid(Session::Inst().uid);
  record.set_chess_id(1);
  record.set_client_time_s(Clock::Inst().NowSeconds());
  record.set_client_type(AppRoot::ClientTypeNumber());
  record.set_any_cast(1);
  record.set_offline_type(2);  // the gateway's heartbeat
  if (loginRsp_) record.set_fgw_svr_id(loginRsp_->fgw_server_id());
  record.set_client_timeout_def_s(GameConfigMgr::Inst().FgwChannelHeartBeatOutOfTime);
  record.set_client_version(QCoreApplication::applicationVersion().toStdString());

  // Also goes before the change of state. A listener that restarts the channel runs ConnectLink(),
  // which clears trips_; entered later, this loss would count against the new connection.
  trips_.AddNewHearBeatTTL(kLostTrip);
  GoToStatus(ChannelStatus::Disconnected);
  HeartBeatService::Inst().AddReportLagData(kLostLag, true);
  NetHooks::Inst().recordOffline(record);
}

void FGWChannel::OnKickOutNotify(Body body) {
  const auto notice = NetMessage::DecodeProto<FGW::KickOutNotify>(body);
  // Code 0 is ignored here, while in OnOperatorKickOut() it is the one code that logs the player
  // out.
  if (!notice || notice->op_code() == 0) return;
  Log::Info(MT::FGW, u"FGW.ClientMessageID.MID_KICKOUT_NOTIFY  op_code: %1"_s.arg(notice->op_code()));
  // A forbidden account is logged out whichever connection the notice names. Any other code must
  // pass IsThisConnection(), so that a notice about another login of the account doesn't end this
  // one.
  if (notice->op_code() == ConstCfg::EC_ACCOUNT_PLAYER_LOGIN_FORBID) {
    Log::Info(MT::FGW, u"FGW.ClientMessageID.MID_KICKOUT_PLAYER_NOTIFY success"_s);
    const QString reason = QString::fromStdString(notice->reason_phrase());
    LogOut(reason.isEmpty() ? u"由于违反游戏相关规定，您已被网管踢出。"_s : reason);
  } else if (IsThisConnection(*notice)) {
    Log::Info(MT::FGW, u"MID_KICKOUT_NOTIFY is self login kickout"_s);
    NetHooks::Inst().freeGameClocks();
    LogOut(u"你的账号在另一台设备登录,已被迫下线(%1)."_s.arg(notice->op_code()));
  }
}

void FGWChannel::OnOperatorKickOut(Body body) {
  const auto notice = NetMessage::DecodeProto<FGW::KickOutNotify>(body);
  if (!notice) return;
  Log::Info(MT::FGW, u"FGW.ClientMessageID.MID_KICKOUT_PLAYER_NOTIFY  errorcode:%1"_s.arg(notice->op_code()));
  // The reverse of OnKickOutNotify(): here 0 confirms the kick-out, and any other code leaves the
  // player signed in.
  if (notice->op_code() != 0) return;
  LogOut(u"你已被踢出,踢出原因："_s + QString::fromStdString(notice->reason_phrase()));
}

// Server type, server id and handle must all agree; the same server with another handle is another
// connection. Before a login has been accepted there is nothing to compare, and the answer is no.
bool FGWChannel::IsThisConnection(const FGW::KickOutNotify& notice) const {
  return loginRsp_ && loginRsp_->fgw_server_type() == notice.fgw_server_type() &&
         loginRsp_->fgw_server_id() == notice.fgw_server_id() &&
         loginRsp_->fgw_handle() == notice.fgw_handle();
}

void FGWChannel::LogOut(const QString& text) {
  GoToStatus(ChannelStatus::IsDisable);  // first, so that nothing reconnects meanwhile
  // By now the link, host and port are gone, so a listener can't send through this channel until
  // InitChannel() is called again.
  Msgs::Inst().Fire(u"GAME_LOGOUT"_s, MakeArgs(text, true));
}
