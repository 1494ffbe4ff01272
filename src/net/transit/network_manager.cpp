#include "net/transit/network_manager.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "net/gateway/channel_mgr.h"
#include "net/transit/heart_beat_service.h"
#include "net/transit/net_rr_manager.h"
#include "net/transit/transit_commands.h"
#include "net/transit/transit_net_events.h"

static const QString kReconnect = u"transitReconnect"_s, kChatReconnect = u"chatReConnect"_s;

void NetworkManager::Create() {
  HeartBeatService::Inst();  // the two live and die together
  Msgs::Inst().Reg(eEventType::Game_Config_Update_Finshed, this,
                   &NetworkManager::On_Game_Config_Update_Finshed);
}

void NetworkManager::On_Game_Config_Update_Finshed(const Args&) {
  SetFGWHeartBeatInterval(GameConfigMgr::Inst().HeartBeatInterval);
}

void NetworkManager::SetFGWHeartBeatInterval(double seconds) {
  HeartBeatService::Inst().StartHeartBeatService(seconds);
}

void NetworkManager::OnApplicationPause(bool paused) {
  isBackground_ = paused;
  qDebug("%s", paused ? "OnApplicationPause:进入后台" : "OnApplicationPause:进入前台 ");
}

void NetworkManager::StartConnectFgwServer() {
  ChannelMgr::Inst().Connect(ChannelType::FGW);
}

void NetworkManager::OnFgwLogin(const FGW::LoginResponse& response) {
  isFgwConnected_ = true;
  fgwLogin_ = response;
}

std::shared_ptr<NetConnection> NetworkManager::NewLink(const QString& tag) {
  const auto link = std::make_shared<NetConnection>(tag);
  connect(link.get(), &NetConnection::Closed, this, [tag](const QString& reason, bool hasFailed) {
    const QString line = tag + u" OnConnectionClose "_s + (reason.isEmpty() ? u"grateful close"_s : reason);
    hasFailed ? Log::Error(MT::FGW, line) : Log::Info(MT::FGW, line);
  });
  connect(link.get(), &NetConnection::NetWorkStateChanged, this, [tag](ConnectStatus status) {
    Log::Info(MT::FGW,
              u"NetworkManager OnNetWorkStateChangedEvent: %1, %2"_s.arg(tag).arg(static_cast<int>(status)));
    if (tag != u"FgwServer") return;
    Log::Info(MT::FGW, u"OnNetWorkStateChanged FgwServer state: %1"_s.arg(static_cast<int>(status)));
    Msgs::Inst().Fire(eEventType::OnSocketStatusChanged, MakeArgs(static_cast<int>(status)));
  });
  HeartBeatService::Inst().OnSendHeartBeat.Add(link.get(), {}, [raw = link.get()] { raw->sendHeartBeat(); });
  return link;
}

void NetworkManager::StartConnectTransitServer() {
  if (transit_) return;
  const auto& config = GameUrlConfigManager::Inst();
  Log::Info(MT::FGW, u"StartConnectTransitServer host: %1 port: %2"_s.arg(config.TransitServerIP)
                         .arg(config.TransitServerPort));
  transit_ = NewLink(u"TransitServer"_s);
  connect(transit_.get(), &NetConnection::NetWorkStateChanged, this, [](ConnectStatus status) {
    if (status != ConnectStatus::NCConnected && NetRRManager::HasInst())
      NetRRManager::Inst().SetSignedIn(false);
  });
  pause_ = kFirstPause;
  nextAttempt_ = 0;
  greetWhenConnected_ = true;
  transit_->Connect(config.TransitServerIP, config.TransitServerPort);
  FrameLoop::Inst().Every(
      this, 1, [this] { TransitReconnect(); }, kReconnect);
}

void NetworkManager::OnTransitLogin() {
  if (!transit_ || !transit_->isConnected()) return;  // it was said on a link that has broken since
  pause_ = kFirstPause;
  NetRRManager::Inst().SetSignedIn(true);
}

void NetworkManager::TransitReconnect() {
  if (!transit_ || !transit_->CanReConnect() || isBackground_ || FrameLoop::Inst().Time() < nextAttempt_)
    return;
  Log::Info(MT::FGW, u"transitConnection reConnect, change state to isTransitConnectionReConnecting"_s);
  greetWhenConnected_ = true;
  transit_->ReConnect();
}

void NetworkManager::Update() {
  if (!transit_) return;
  const auto link = transit_;  // a handler may let it go
  for (NetMessage frame; link->TakeFrame(&frame);) TransitNetEvents::Dispatch(frame);
  if (link != transit_ || !greetWhenConnected_ || !link->isConnected()) return;
  greetWhenConnected_ = false;
  TransitCommands::SelectLobbyRequest();
  TransitCommands::LoginBeforeBet();
}

void NetworkManager::ExitTransitServer(bool willReconnect) {
  if (!transit_) return;
  Log::Info(MT::FGW, u"ExitTransitServer, willReconnect: "_s + (willReconnect ? u"True"_s : u"False"_s));
  if (willReconnect) {
    // A sign-in that is refused once will mostly be refused again: ask less and less often.
    nextAttempt_ = FrameLoop::Inst().Time() + pause_;
    pause_ = std::min(pause_ * 2, kLongestPause);
    transit_->Close(u"client close Transit Socket, will reconnect"_s);
    return;
  }
  const auto link = std::exchange(transit_, nullptr);
  FrameLoop::Inst().Cancel(this, kReconnect);
  if (NetRRManager::HasInst()) NetRRManager::Inst().Forget();
  link->Close(u"ExitTransitServer"_s);
}

void NetworkManager::RemakeTransitLink() {
  if (transit_ && !transit_->CanReConnect()) transit_->Close(u"no answer, will reconnect"_s);
}

void NetworkManager::StartConnectPCChatServer() {
  if (chat_) return;
  const auto& config = GameUrlConfigManager::Inst();
  Log::Info(MT::FGW, u"StartConnectPCChatServer host: %1 port: %2"_s.arg(config.PCChatServerIP)
                         .arg(config.PCChatServerPort));
  chat_ = NewLink(u"PCChatServer"_s);
  chat_->Connect(config.PCChatServerIP, config.PCChatServerPort);
  const auto keepUp = [this] {
    chat_->OnReceiveFGWMessage();  // or what comes would pile up
    if (!chat_->CanReConnect() || isBackground_) return;
    Log::Info(MT::FGW, u"chatConnection reConnect, change state to isReConnecting"_s);
    chat_->ReConnect();
  };
  FrameLoop::Inst().Every(this, 1, keepUp, kChatReconnect);
}

void NetworkManager::ExitPCChatServer(bool willReconnect) {
  if (!chat_) return;
  Log::Info(MT::FGW, u"ExitPCChatServer, willReconnect: "_s + (willReconnect ? u"True"_s : u"False"_s));
  if (willReconnect) return chat_->Close(u"client close Chat Socket, will reconnect"_s);
  FrameLoop::Inst().Cancel(this, kChatReconnect);
  std::exchange(chat_, nullptr)->Close(u"ExitPCChatServer"_s);
}

void NetworkManager::CloseAllConnection() {
  Log::Info(MT::FGW, u"NetworkManager CloseAllConnection"_s);
  for (const auto& [link, name] : {std::pair(chat_, u"chat"_s), std::pair(transit_, u"transit"_s)}) {
    if (!link || !link->isConnected()) continue;
    link->Close();
    Log::Info(MT::FGW, u"close %1Connection"_s.arg(name));
  }
}

void NetworkManager::OnConnectionDisconnected(const NetConnection& link, const QString& failure) {
  Log::Info(MT::FGW, link.Tag() + (failure.isEmpty() ? u" OnConnectionDisconnected  "_s
                                                     : u" OnConnectionDisconnected exception"_s + failure));
}

void NetworkManager::OnSocketStatusChanged(const Args& args) {
  const int status = Arg<int>(args, 0);
  Log::Info(MT::FGW, u"OnSocketStatusChanged FgwConnection OnSocketStatusChanged: %1"_s.arg(status));
  if (status == static_cast<int>(ConnectStatus::NCConnected))
    Log::Info(MT::FGW, u"OnSocketStatusChanged FgwConnection LoginRequest: "_s);
}

void NetworkManager::Reset() {
  isFgwConnected_ = false;
  ExitPCChatServer(false);
  ExitTransitServer(false);
}

void NetworkManager::OnDisable() {
  ExitPCChatServer(false);
  ExitTransitServer(false);
  if (HeartBeatService::HasInst()) HeartBeatService::Inst().Stop();
}
