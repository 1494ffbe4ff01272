#include "login/ferrix_manager.h"

#include <QtDebug>

#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/endpoints.h"
#include "platform/account_sdk/crash/ferrix_agent.h"
#include "state/user_info_data.h"

void FerrixManager::Start() {
  if (IsBan()) return qInfo("Ferrix is ban.");
  FerrixAgent::ConfigDebugMode(false);
  FerrixAgent::ConfigCrashReporter(1, static_cast<int>(FXLogSeverity::LogAssert));
  FerrixAgent::ConfigAutoReportLogLevel(FXLogSeverity::LogException);
  FerrixAgent::ConfigCrashServerUrl(Endpoints::Text(Endpoint::CrashReportHost) + u"/pb/async"_s);
  FerrixAgent::InitWithAppId(Endpoints::Text(Endpoint::CrashReportAppId));
}

bool FerrixManager::IsBan() {
  const GameConfigMgr& config = GameConfigMgr::Inst();
  return !config.IsGrayBlitVersion() && !config.IsFerrixUnBanUID(UserInfoData::Inst().Self->uid);
}

void FerrixManager::SetUserId(const QString& openId) {
  FerrixAgent::SetUserId(openId);
}
