#include "net/transit/network_manager.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "net/gateway/channel_mgr.h"
#include "net/transit/heart_beat_service.h"
#include "net/transit/transit_commands.h"
#include "net/transit/transit_net_events.h"

static const QString kReconnect = u"transitReconnect"_s;

void NetworkManager::Create() {
  HeartBeatService::Inst();  // the two live and die together
  Msgs::Inst().Reg(eEventType::Game_Config_Update_Finshed, this,
                   &NetworkManager::On_Game_Config_Update_Finshed);
}

void NetworkManager::On_Game_Config_Update_Finshed(const Args&) {
  HeartBeatService::Inst().StartHeartBeatService(GameConfigMgr::Inst().HeartBeatInterval);
}

void NetworkManager::StartConnectFgwServer() {
  ChannelMgr::Inst().Connect(ChannelType::FGW);
}

void NetworkManager::OnFgwLogin(const FGW::LoginResponse& response) {
  isFgwConnected_ = true;
  fgwLogin_ = response;
}

void NetworkManager::StartConnectTransitServer() {
  if (transit_) return;
  const auto& config = GameUrlConfigManager::Inst();
  Log::Info(MT::FGW, u"StartConnectTransitServer host: %1 port: %2"_s.arg(config.TransitServerIP)
                         .arg(config.TransitServerPort));
  transit_ = std::make_shared<NetConnection>(u"TransitServer"_s);
  NetConnection* link = transit_.get();
  connect(link, &NetConnection::Closed, this, [](const QString& reason) {
    reason.isEmpty() ? Log::Info(MT::FGW, u"TransitServer OnConnectionClose grateful close"_s)
                     : Log::Error(MT::FGW, u"TransitServer OnConnectionClose "_s + reason);
  });
  HeartBeatService::Inst().OnSendHeartBeat.Add(link, {}, [link] { link->sendHeartBeat(); });
  pause_ = kFirstPause;
  nextAttempt_ = 0;
  greetWhenConnected_ = true;
  link->Connect(config.TransitServerIP, config.TransitServerPort);
  FrameLoop::Inst().Every(
      this, 1, [this] { TransitReconnect(); }, kReconnect);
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
  link->Close(u"ExitTransitServer"_s);
}

void NetworkManager::Reset() {
  isFgwConnected_ = false;
  ExitTransitServer(false);
}

void NetworkManager::OnDisable() {
  ExitTransitServer(false);
  if (HeartBeatService::HasInst()) HeartBeatService::Inst().Stop();
}
