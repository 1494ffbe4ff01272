/*
 * Reads a planned halt from the configuration and acts on it when the servers' clock reaches it.
 * InitNotify takes the time first and the announcement only if there is a halt; from then on each
 * reported server time is compared with it. The configuration is dropped when the halt comes, so
 * that a new one has to be fetched.
 */
#include "login/update/game_halt_manager.h"

#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "login/download_config_service.h"
#include "login/login_event.h"
#include "ui/ui_manager.h"

namespace {

struct ServerSet {
  Endpoint gateway, transit, chat;
};
constexpr ServerSet kSetA{Endpoint::GatewayHost, Endpoint::TransitHost, Endpoint::ChatHost};
constexpr ServerSet kSetB{Endpoint::SecondGatewayHost, Endpoint::SecondTransitHost, Endpoint::SecondChatHost};

// Only the gateway decides: at set A's address the client goes to set B, at any other to set A. A
// second halt therefore turns it back.
void TurnToOtherServers() {
  auto& gateway = GameConfigMgr::Inst().FgwServerIP;
  const ServerSet& next = gateway == Endpoints::Text(kSetA.gateway) ? kSetB : kSetA;
  gateway = Endpoints::Text(next.gateway);
  GameUrlConfigManager::Inst().TransitServerIP = Endpoints::Text(next.transit);
  GameUrlConfigManager::Inst().PCChatServerIP = Endpoints::Text(next.chat);
}

// Of several elements the last one counts.
XmlElement Last(const std::optional<XmlDocument>& xml, const char* path) {
  const auto elements = xml ? xml->FindAll(path) : std::vector<XmlElement>();
  return elements.empty() ? XmlElement() : elements.back();
}

}  // namespace

void GameHaltManager::InitNotify() {
  if (!xml) {
    isLogin = true;
    return;
  }
  GetHaltTime();
  GetNewNotify();
}

QStringList GameHaltManager::GetGameHaltInfo(const char* path, const char* first, const char* second,
                                             int index) {
  const XmlElement element = Last(xml, path);
  // Without a document both flags keep their values, though the result is still "1" and "2".
  if (xml) (index == 1 ? IsHalt : IsNewNotify) = static_cast<bool>(element);
  if (!element) return {u"1"_s, u"2"_s};
  return {element.Attribute(first), element.Attribute(second)};
}

void GameHaltManager::GetHaltTime() {
  constexpr qint64 kNoTime = 1;  // an element that only holds the place
  const XmlElement halt = Last(xml, "//Root/Logout");
  const auto time = halt ? halt.Number("Time") : kNoTime;
  // Leaves IsHalt, haltTime and haltNotify as they were, so a halt read earlier stays in force.
  if (!time) return Log::Error("haltTime is no number: " + halt.Attribute("Time"));
  IsHalt = *time != kNoTime;
  if (!IsHalt) {
    isLogin = true;
    return;
  }
  haltTime = *time;
  haltNotify = halt.Attribute("Message");
  Log::Info(u"haltTime :%1 %2"_s.arg(haltTime).arg(haltNotify));
}

void GameHaltManager::GetNewNotify() {
  if (!IsHalt) return;
  const QStringList announcement = GetGameHaltInfo("//Root/Announcement", "ID", "Message", 2);
  notify = IsNewNotify ? announcement.last() : QString();
  Log::Info("notify :" + notify);
}

void GameHaltManager::OnServerTime(qint64 seconds) {
  if (!IsHalt) return;
  nowTime = seconds;
  CheckTime();
}

void GameHaltManager::CheckTime() {
  // With a haltTime of 60, a nowTime of 59 does nothing, 60 acts, and 61 is stopped by
  // handledHalt_. Otherwise every further heartbeat would switch the servers and log out again.
  if (nowTime < haltTime || handledHalt_ == haltTime) return;
  handledHalt_ = haltTime;
  TurnToOtherServers();
  isLogin = false;
  DownloadConfigService::Inst().xmldocument.reset();
  Limit = 1;
  ++LoginCount;
  // Fired last, so that listeners already find the other servers and IsLoginBlocked() true.
  Msgs::Inst().Fire(LoginEvent::GAME_LOGOUT, MakeArgs(haltNotify));
}

void GameHaltManager::Show(const QString& text) {
  if (!text.isEmpty()) UIManager::Inst().ShowCommonTipSmall({.content = text});
}

void GameHaltManager::ShowHaltNotify() {
  Show(haltNotify);
}

void GameHaltManager::ShowNewNotifl() {
  IsShow = IsShow || !notify.isEmpty();
  Show(notify);
}
