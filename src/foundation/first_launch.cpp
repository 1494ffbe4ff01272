/*
 * Recognises a first start by a missing persisted key, then writes it so later calls answer false.
 */
#include "foundation/first_launch.h"

#include "engine/literals.h"
#include "engine/storage/persisted_keys.h"
#include "foundation/log.h"

bool CheckFirstLaunch() {
  const bool first = !PersistedKeys::HasKey("FirstOpenApp");
  if (first) PersistedKeys::SetInt("FirstOpenApp", 1);
  Log::Info(u"首次启动APP=%1"_s.arg(first ? "True" : "False"));
  return first;
}
