#include "foundation/first_launch.h"

#include "engine/persisted_keys.h"
#include "foundation/log.h"

bool CheckFirstLaunch() {
  const bool first = !PersistedKeys::HasKey("FirstOpenApp");
  if (first) PersistedKeys::SetInt("FirstOpenApp", 1);
  Log::Info(QStringLiteral("首次启动APP=%1").arg(first ? "True" : "False"));
  return first;
}
