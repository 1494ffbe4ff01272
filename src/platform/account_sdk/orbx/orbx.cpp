#include "platform/account_sdk/orbx/orbx.h"

#include "platform/account_sdk/orbx/orbx_crash.h"
#include "platform/account_sdk/orbx/orbx_message_center.h"

namespace Nimbo::ORBX {

void ORBX::StartUp() {
  ORBXLog::SetLevel(isDebug ? ORBXLog::Level::Log : ORBXLog::Level::Error);
  ORBXMessageCenter::Inst();
  ORBXCrash::InitCrash();
  ORBXLog::Log(QStringLiteral("ORBX initialed !"));
}

void ORBX::OnInitRet(const QString& json) {
  ORBXLog::Log(QStringLiteral("OnInitRet json= ") + json);
  if (InitRetEvent.IsEmpty()) return ORBXLog::Log(QStringLiteral("No callback for InitRetEvent !"));
  const auto ret = RecordFrom<ORBXBaseRet>(json);
  Guarded([&] { InitRetEvent(ret); });
}

}  // namespace Nimbo::ORBX
