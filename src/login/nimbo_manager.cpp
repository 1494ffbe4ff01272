/*
 * Brings up the account SDK and answers questions about the installation through its tools
 * service. Init listens for the SDK's result before it starts the SDK, then creates the account
 * and share services. BeforeDrop takes the listener away again.
 */
#include "login/nimbo_manager.h"

#include <QtDebug>

#include "foundation/endpoints.h"
#include "login/account_service.h"
#include "login/update/share_service.h"
#include "platform/account_sdk/orbx/orbx.h"
#include "platform/account_sdk/tarn/union_adapter_api.h"

using Nimbo::ORBX::ORBX;
using TARN::UnionAdapterAPI;

void NimboManager::Init() {
  ORBX::isDebug = qEnvironmentVariableIsSet("GOCLIENT_VERBOSE");  // its lines hold whole accounts
  ORBX::InitRetEvent.Add(this, ORBX_InitRetEvent);
  UnionAdapterAPI::Init();
  AccountService::Inst();
  ShareService::Inst();
}

void NimboManager::BeforeDrop() {
  ORBX::InitRetEvent.Remove(this);
  // The channel is static and outlives this object; without the clear, a later start would go on
  // with the old value.
  NimboCommon::channelId_.clear();
}

void NimboManager::ORBX_InitRetEvent(const Nimbo::ORBX::ORBXBaseRet&) {
  qDebug("ORBX_Init Complete");
}

static bool IsInstalled(Endpoint package) {
  return UnionAdapterAPI::GetToolsService().IsAppInstalled(Endpoints::Text(package), QString(""));
}
bool NimboCommon::IsXJInstalled() {
  return IsInstalled(Endpoint::XJPackage);
}
bool NimboCommon::IsParloInstalled() {
  return IsInstalled(Endpoint::ParloPackage);
}

QString NimboCommon::GetChannelID() {
  if (channelId_.isEmpty()) channelId_ = UnionAdapterAPI::GetToolsService().GetConfigChannel();
  return channelId_;
}
