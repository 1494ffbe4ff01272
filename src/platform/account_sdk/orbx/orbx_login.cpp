#include "platform/account_sdk/orbx/orbx_login.h"

#include "engine/literals.h"
#include "platform/account_sdk/orbx/orbx_message_center.h"

namespace Nimbo::ORBX {

std::optional<ORBXLoginRet> ORBXLogin::Kept(const char* entry, const char* name) {
  std::optional<ORBXLoginRet> ret;
  Lib().Guard(name, [&] {
    const QString json = Lib().CallEntry<QString>(entry);
    ORBXLog::Log(QLatin1String(name) + u" retJson= "_s + json);
    if (!json.isEmpty()) ret = RecordFrom<ORBXLoginRet>(json);
  });
  return ret;
}

std::optional<ORBXLoginRet> ORBXLogin::GetWakeUpLoginRet() {
  return ORBXMessageCenter::Inst().GetWakeUpLoginRet();
}
void ORBXLogin::ClearWakeUpLoginRet() {
  ORBXMessageCenter::Inst().ClearWakeUpLoginRet();
}

}  // namespace Nimbo::ORBX
