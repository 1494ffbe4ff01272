/*
 * Holds the client's platform answers in one record that AppRoot's static methods read and write.
 * SetProfile stores the device, then derives the layout and the client type from its screen
 * through IsTabletScreen; either can be changed later on its own. Quitting and restarting both end
 * the event loop and differ in the exit code.
 */
#include "platform/profile.h"

#include <QCoreApplication>

#include <cmath>

#include "platform/restart.h"

namespace {
// The defaults equal what SetProfile derives for the desktop, so the answers agree even before it
// is called.
struct Answers {
  PlatformProfile profile = PlatformProfile::Desktop();
  bool pcui = true;
  GameClientType clientType = GameClientType::Andorid_IPAD;
};
Answers answers;
}  // namespace

void AppRoot::SetProfile(const PlatformProfile& profile) {
  // Must come first: both calls below measure the stored profile.
  answers.profile = profile;
  SetPCUI(0);
  SetGameClientType();
}

bool AppRoot::IsPCUI() {
  return answers.pcui;
}
void AppRoot::SetIsPCUI(bool value) {
  answers.pcui = value;
}

void AppRoot::SetPCUI(int screenDir) {
  if (screenDir == 0)
    answers.pcui = IsAndroidPad();
  else if (screenDir == 1 || screenDir == 2)
    answers.pcui = screenDir == 2;
}

bool AppRoot::IsMobilePlat() {
  return answers.profile.mobile;
}
bool AppRoot::IsWindows() {
  return answers.profile.windows;
}
GameClientType AppRoot::ClientType() {
  return answers.clientType;
}
void AppRoot::SetClientType(GameClientType type) {
  answers.clientType = type;
}

void AppRoot::SetGameClientType() {
  SetClientType(IsAndroidPad() ? GameClientType::Andorid_IPAD : GameClientType::Andorid);
}

float AppRoot::AndroidDeviceDPI() {
  return answers.profile.dpi;
}

bool AppRoot::IsAndroidPad() {
  return IsTabletScreen(answers.profile.width, answers.profile.height, answers.profile.dpi);
}

void AppRoot::QuitApp() {
  QCoreApplication::exit(0);  // quit() would ask the window, which asks the player again
}

void AppRoot::RestartApp() {
  QCoreApplication::exit(kRestart);
}

bool IsTabletScreen(int width, int height, float dpi) {
  if (width <= 0 || height <= 0 || dpi <= 0) return false;
  const float diagonal = std::hypot(width / dpi, height / dpi);
  const float ratio = static_cast<float>(width) / height;
  // 1.67 is about 1 / 0.6, so a screen turned on its side gets the same answer.
  if (diagonal >= 7.4f && diagonal < 7.9f) return ratio > 0.6f && ratio < 1.67f;
  return diagonal >= 7.9f;
}
