/*
 * Keeps one gateway channel alive between login and logout and renews the session token. Requests
 * go straight to the channel, or to sendInstead when that is set. The channel reports each status
 * through a callback, which first informs the application and then, after a loss, starts the next
 * attempt on the same channel object. FixedUpdate() drives the channel and, at intervals, the
 * token check; a new token is stored in the session before the channel is told to update.
 */
#include "net/gateway/channel_mgr.h"

#include <google/protobuf/empty.pb.h>

#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/text/json.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "net/gateway/fgw_channel.h"
#include "net/net_hooks.h"
#include "platform/device.h"

namespace {

// 12 hours.
constexpr qint64 kTokenLife = 43200;    // seconds
constexpr int kTokenCheckEvery = 3600;  // ticks: once a minute

}  // namespace

void ChannelMgr::SendFGWChannelMsg(int messageId, const google::protobuf::MessageLite& body, int serverType,
                                   int serverId, double timeOut, RequestContext context) {
  if (sendInstead) return sendInstead(messageId, body, serverType, serverId, timeOut, std::move(context));
  if (!fgwChannel_) return;
  // The channel gets an empty optional for any server, so -1 isn't passed on as an id.
  const std::optional<int> server = serverId == kAnyServer ? std::nullopt : std::optional(serverId);
  fgwChannel_->SendMsg(messageId, &body, serverType, server, timeOut, std::move(context));
}

void ChannelMgr::SendFGWChannelMsg(int messageId, int serverType, int serverId, double timeOut) {
  SendFGWChannelMsg(messageId, google::protobuf::Empty(), serverType, serverId, timeOut);
}

void ChannelMgr::CleanSendMsgList() {
  if (fgwChannel_) fgwChannel_->ClearChannelSendPackage();
}

void ChannelMgr::Forget(int messageId, int serverType) {
  if (fgwChannel_) fgwChannel_->Forget(messageId, serverType);
}

void ChannelMgr::Connect(ChannelType type) {
  // Only the first attempt comes through here. Reconnects call InitChannel() directly, because the
  // channel still exists then.
  if (type == ChannelType::FGW && !fgwChannel_) InitChannel(type, u"fgw"_s);
}

void ChannelMgr::DelayConnect() {
  Log::Error(MT::FGW, u"DelayConnect InitChannel FGW"_s);
}

void ChannelMgr::InitChannel(ChannelType type, const QString& tag) {
  const QString host = GameConfigMgr::Inst().FgwServerIP;
  const int port = GameConfigMgr::Inst().FgwServerPort;
  Log::Info(MT::FGW,
            u"InitChannel ChannelType: %1 tag: %2 FGWIP: %3 FGWPort: %4"_s.arg(static_cast<int>(type))
                .arg(tag, host)
                .arg(port));
  if (type != ChannelType::FGW) return;
  // A reconnect reuses the object; the callback is set once, when it is created.
  if (!fgwChannel_) {
    Log::Info(MT::FGW, u"InitChannel _fgwChannel is null, create fgwchannel "_s);
    fgwChannel_ = std::make_shared<FGWChannel>();
    fgwChannel_->OnChannelStatusChanged = [this](ChannelType changed, ChannelStatus status) {
      OnChannelStatusChanged(changed, status);
    };
  }
  // If a status handler calls Reset() during the call, this copy keeps the channel alive until the
  // call returns.
  const auto channel = fgwChannel_;
  channel->InitChannel(host, port, tag);
}

void ChannelMgr::Reset() {
  // The member is emptied first, so whoever asks while the channel shuts down finds none. Without
  // the callback, its last status can't start a new attempt either.
  if (const auto channel = std::exchange(fgwChannel_, nullptr)) {
    channel->OnChannelStatusChanged = nullptr;  // it may still be in the middle of its step
    channel->Reset();
  }
}

void ChannelMgr::DisConnecteChannel(ChannelType type) {
  // Unlike Reset() this keeps the channel object, so a later Connect() finds it and does nothing.
  if (const auto channel = fgwChannel_; channel && type == ChannelType::FGW) channel->DisableConnectChannel();
}

// --- status ---

void ChannelMgr::OnChannelStatusChanged(ChannelType type, ChannelStatus status) {
  // The order matters: handlers learn of the loss before the next attempt begins, and if one of
  // them logs out, fgwChannel_ is null and no attempt follows.
  distributeChannelState(type, status);
  channelSatusControlPolicy(type, status);
}

// The application hears of a change only: not of the first status, nor of every failed attempt.
void ChannelMgr::distributeChannelState(ChannelType type, ChannelStatus status) {
  Log::Info(MT::FGW, u"distributeChannelState type: %1 connecteState: %2"_s.arg(static_cast<int>(type))
                         .arg(static_cast<int>(status)));
  // Sent before the record changes: a slot called directly from here still gets the previous
  // status from GetChannelState().
  emit OnlineStateChanged(type, status);
  // For the reports Disconnected, Disconnected, Connected, Disconnected, the first is only
  // recorded, the second is no change, and the last two fire an event each.
  const auto [known, isFirst] = stateRecord_.try_emplace(type, status);
  if (isFirst || known->second == status) return;
  known->second = status;  // before the events, whose handlers may ask
  if (status == ChannelStatus::Disconnected) {
    Log::Info(MT::FGW, u"distributeChannelState ChannelDisConnected type: %1"_s.arg(static_cast<int>(type)));
    Msgs::Inst().Fire(eEventType::OnFGWChannelDisConnected);
    NetHooks::Inst().connectionLostTraced();
  } else if (status == ChannelStatus::Connected) {
    Log::Info(MT::FGW, u"distributeChannelState ChannelConnected : %1"_s.arg(static_cast<int>(type)));
    Msgs::Inst().Fire(eEventType::OnFGWChannelConnected);
  }
}

// Every loss is followed by the next attempt at once, for as long as somebody is signed in.
void ChannelMgr::channelSatusControlPolicy(ChannelType type, ChannelStatus status) {
  Log::Debug(MT::FGW, u"channelSatusControlPolicy type: %1 connecteState: %2 offlineCount: %3"_s
                          .arg(static_cast<int>(type))
                          .arg(static_cast<int>(status))
                          .arg(fgwOfflineCount_));
  if (status == ChannelStatus::Connected) {
    fgwOfflineCount_ = 0;
  } else if (status == ChannelStatus::Disconnected && fgwChannel_) {
    // Losses since the last successful connect. The count only goes to the log and doesn't limit
    // or delay the attempts.
    ++fgwOfflineCount_;
    InitChannel(type, u"fgw"_s);
  }
}

bool ChannelMgr::FGWChannelIsConnected() const {
  if (sendInstead) return true;
  // The record outlives Reset(), so it isn't enough alone: the channel must also exist and call
  // itself connected.
  return GetChannelState(ChannelType::FGW) == ChannelStatus::Connected && fgwChannel_ &&
         fgwChannel_->IsConnected();
}

bool ChannelMgr::FGWIsOnline() const {
  // Asks the channel itself, not the record of reported states.
  return fgwChannel_ && fgwChannel_->channelState() == ChannelStatus::Connected;
}

ChannelStatus ChannelMgr::GetChannelState(ChannelType type) const {
  const auto known = stateRecord_.find(type);
  return known == stateRecord_.end() ? ChannelStatus::Idel : known->second;
}

int ChannelMgr::GetNetDelay(ChannelType type) const {
  return type == ChannelType::FGW && fgwChannel_ ? fgwChannel_->Trips().GetNetDelay() : 0;
}

int ChannelMgr::GetNetTypeWorkType() {
  return Device::Reachability();
}

// --- life ---

void ChannelMgr::FixedUpdate() {
  if (const auto channel = fgwChannel_)
    channel->Update(FrameLoop::kStep);  // kept alive: its callbacks may reset us
  // Runs without a channel too, since the token is renewed over HTTP.
  if (FrameLoop::Inst().FrameCount() % kTokenCheckEvery == 0) checkTokenExpire();
}

void ChannelMgr::OnApplicationPause(bool paused) {
  if (fgwChannel_) {
    Log::Info(MT::FGW, paused ? u"ChannelMgr OnApplicationPause ClearChannelSendPackage"_s
                              : u"ChannelMgr OnApplicationPause QuickRecovery"_s);
    paused ? fgwChannel_->ClearChannelSendPackage() : fgwChannel_->QuickRecovery();
  }
  if (paused) checkTokenExpire();
}

// --- session token ---

bool ChannelMgr::IsTokenApproachExpire() const {
  // With an origin of 1000 this turns true at 44200. It stays true until a renewal succeeds and
  // moves the origin, so each later check asks again.
  return Clock::Inst().NowSeconds() - tokenOrigin_ >= kTokenLife;
}

void ChannelMgr::checkTokenExpire() {
  if (IsTokenApproachExpire()) UpdateBrisaHTTPSvrToken();
}

void ChannelMgr::setCurSecondToTokenCountDownOriginSeconds() {
  tokenOrigin_ = Clock::Inst().NowSeconds();
}

void ChannelMgr::UpdateFGWChannelToken() {
  if (fgwChannel_) fgwChannel_->UpdateSessionRequest();
}

void ChannelMgr::UpdateBrisaHTTPSvrToken() {
  const Session& session = Session::Inst();
  // Without a user there is no token to renew. The origin stays as it is.
  if (!session.IsSignedIn()) return;
  const QString url =
      GameUrlConfigManager::Inst().CGI_QPRootUrl + u"/cgi-bin/CommonMobileCGI/KOBA_UpdateToken"_s;
  Log::Info(MT::FGW, u"UpdateBrisaHTTPSvrToken  request: "_s + url);  // without the query: it has the token
  const NetHooks::Query query = {{u"uid"_s, QString::number(session.uid)},
                                 {u"accounttype"_s, QString::number(session.info.AccountType)},
                                 {u"clienttype"_s, QString::number(session.info.ClientType)},
                                 {u"version"_s, u"1"_s},
                                 {u"token"_s, session.sign},
                                 {u"encode"_s, u"1"_s}};
  // The reply may come after this object is gone or another user has signed in. So the lambda
  // holds the uid instead of this, and looks the instance up again.
  NetHooks::Inst().webGet(url, query, [uid = session.uid](const QByteArray& reply) {
    if (HasInst()) Inst().OnTokenReply(uid, reply);
  });
}

// Anything but a clear success keeps the old token, and the next check asks again.
void ChannelMgr::OnTokenReply(quint32 uid, const QByteArray& reply) {
  const Json json = Json::Parse(reply);
  const QString sign = json["sign"].ToText();
  // The default of -1 keeps an absent result from counting as 0, which is success. The uid check
  // stops a late reply from giving one user's token to the next.
  if (json["result"].ToInt(-1) != 0 || sign.isEmpty() || Session::Inst().uid != uid) return;
  // Must precede the update below, which passes no token along.
  Session::Inst().sign = sign;
  UpdateFGWChannelToken();
  setCurSecondToTokenCountDownOriginSeconds();
}
