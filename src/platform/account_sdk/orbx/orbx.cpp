#include "platform/account_sdk/orbx/orbx.h"

#include "engine/literals.h"
#include "platform/account_sdk/orbx/orbx_crash.h"
#include "platform/account_sdk/orbx/orbx_message_center.h"

namespace Nimbo::ORBX {

void ORBX::Init() {
  ORBXLog::SetLevel(isDebug ? ORBXLog::Level::Log : ORBXLog::Level::Error);
  ORBXMessageCenter::Inst();
  ORBXCrash::InitCrash();
  ORBXLog::Log(u"ORBX initialed !"_s);
}

void ORBX::OnInitRet(const QString& json) {
  ORBXLog::Log(u"OnInitRet json= "_s + json);
  if (InitRetEvent.IsEmpty()) return ORBXLog::Log(u"No callback for InitRetEvent !"_s);
  const auto ret = RecordFrom<ORBXBaseRet>(json);
  Guarded([&] { InitRetEvent(ret); });
}

}  // namespace Nimbo::ORBX
