/*
 * Creates the account SDK, the login and the configuration pulls, then hangs small callbacks into
 * the layers below, which reach the login through them alone.
 */
#include "login/login_services.h"

#include "foundation/config/outside_facts.h"
#include "login/download_config_service.h"
#include "login/login_manager.h"
#include "login/nimbo_manager.h"
#include "login/update/game_halt_manager.h"
#include "login/update/version_control_mgr.h"
#include "net/native/nexa_service.h"
#include "net/net_hooks.h"

void StartLoginServices() {
  NimboManager::Inst();
  LoginManager::Inst();
  DownloadConfigService::Inst();
  OutsideFacts::Inst().channelId = NimboCommon::GetChannelID;
  // Reads the flag at each call instead of copying it, since a later version answer can change it.
  OutsideFacts::Inst().versionInReview = [] { return VersionControlMgr::Inst().ThisVersionInReview; };
  NetHooks::Inst().serverTime = [](qint64 seconds) { GameHaltManager::Inst().OnServerTime(seconds); };
  NEXAService::Inst().dispatcher->Add(NEXADuty::SelfInfo, &LoginManager::Inst(), [](const QVariant& info) {
    LoginManager::Inst().OnNotifySelfInfo(info.value<NativeRecord>());
  });
}
