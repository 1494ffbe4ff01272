#pragma once

// What kind of client this is. Servers know the client by ClientType; screens and services branch on the
// rest.
enum class GameClientType {
  IOS = 13,
  PC = 32,
  Andorid = 64,
  IPAD = 65,
  APPLET_ANDROID = 136,
  APPLET_IOS = 263,
  Mac = 267,
  Andorid_IPAD = 268,
  PC_DLD = 269,
};

// The answers that differ between the desktop and the phone client, chosen once at start (--layout phone).
struct PlatformProfile {
  bool mobile, windows;
  int width, height;  // pixels of the device's screen
  float dpi;

  static PlatformProfile Desktop() { return {false, true, 1920, 1080, 96}; }
  static PlatformProfile Phone() { return {true, false, 750, 1334, 326}; }
};

class AppRoot {
 public:
  static void SetProfile(const PlatformProfile& profile);  // also sets IsPCUI and ClientType to fit it

  static bool IsPCUI();  // tabs, mouse and keyboard; else one page and touch
  static void SetIsPCUI(bool value);
  // By the player's `screenDir` setting: 0 by the device, 1 phone, 2 tabbed; anything else changes nothing.
  static void SetPCUI(int screenDir);

  static bool IsMobilePlat();
  static bool IsWindows();
  static bool IsMac() { return false; }
  static bool IsWinOrMac() { return IsWindows() || IsMac(); }
  static bool IsEditor() { return false; }

  static GameClientType ClientType();
  static int ClientTypeNumber() { return static_cast<int>(ClientType()); }
  static void SetClientType(GameClientType type);
  static void SetGameClientType();  // by the device alone, whatever layout the player chose

  static float AndroidDeviceDPI();
  static bool IsAndroidPad();  // whether the device counts as a tablet (a desktop does)

  static void QuitApp();
  static void RestartApp();
};

// A tablet from 7.9 inches on; from 7.4 inches when its sides are closer than 0.6 : 1.
bool IsTabletScreen(int width, int height, float dpi);
