#include "platform/account_sdk/cloud/nimbo_core.h"

#include <QtDebug>

#include <array>

#include "engine/literals.h"
#include "platform/account_sdk/orbx/delivery.h"

// No part of the client uses the core, so nothing stands in for it.
NativeLibrary& NimboCoreLibrary() {
  static NativeLibrary library(
      "nimbocore", [](const QString&) {}, [](const QString&) {});
  return library;
}

namespace Nimbo {
namespace {

void OnConfigureRefreshed(const char* keys) {
  const QString list = QString::fromUtf8(keys);
  qInfo().noquote() << "OnConfigureRefreshed KeyList : " + list;
  ORBX::Guarded([&] { RemoteConfig::RemoteConfigRefreshedEvent(list); });
}

}  // namespace

int NimboCore::Initialize() {
  if (hasInit) return 0;
  const int result = Lib().CallEntry<int>("nimbocore_init", QString(), 0);
  hasInit = true;
  return result;
}

void NimboCore::OnApplicationQuit() {
  qInfo("NimboCore OnApplicationQuit");
  Lib().CallEntry("nimbocore_releaseInstance");
}

RemoteConfig& RemoteConfig::Instance() {
  static RemoteConfig config;
  return config;
}

RemoteConfig::RemoteConfig() {
  Lib().CallEntry("zelto_remoteconfig_SetCallback", &OnConfigureRefreshed);
}

QString RemoteConfig::GetString(Text key, Text defaultValue) const {
  std::array<char, 1280> buffer{};
  const int given = Lib().CallEntry<int>("zelto_remoteconfig_GetString", key, buffer.data(),
                                         static_cast<int>(buffer.size()), defaultValue);
  buffer.back() = '\0';
  return given ? QString::fromUtf8(buffer.data()) : u""_s;
}

}  // namespace Nimbo
