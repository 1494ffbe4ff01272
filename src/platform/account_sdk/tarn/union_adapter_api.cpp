/*
 * Passes the start and the debug flag on to the static members of the lower ORBX class.
 */
#include "platform/account_sdk/tarn/union_adapter_api.h"

#include "platform/account_sdk/orbx/orbx.h"

namespace TARN {

void SDKService::Init() {
  Nimbo::ORBX::ORBX::Init();
}
bool SDKService::IsDebug() {
  return Nimbo::ORBX::ORBX::isDebug;
}
void SDKService::SetDebug(bool isDebug) {
  Nimbo::ORBX::ORBX::isDebug = isDebug;
}

}  // namespace TARN
