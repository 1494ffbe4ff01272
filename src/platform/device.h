#pragma once

#include <QObject>

#include "engine/singleton.h"

// What the application asks of the machine it runs on.
class Device : public QObject, public SingletonBase<Device> {
  Q_OBJECT
 public:
  enum class Orientation { Landscape, Portrait };
  enum Language {
    English = 10,
    Japanese = 22,
    ChineseSimplified = 40,
    ChineseTraditional = 41,
    UnknownLanguage = 43
  };

  static QString Version();  // the application's, as sent in requests: "1.2.3"
  static QString ProductName();
  static QString Model();  // the machine's model or kind of system
  static QString Name();
  static QString OperatingSystem();
  static QString Processor();
  static int MemoryMb();
  static QString UniqueId();     // of this machine and application; empty when the system has none
  static QString MacAddress();   // of the interface "en0", else of the first that has one
  static QString IpAddress();    // the first IPv4 address that isn't loopback; empty when there is none
  static int SystemLanguage();   // one of Language
  static int Reachability();     // 0 no network, 1 by a mobile carrier, 2 any other network
  static double BatteryLevel();  // 0..1, or -1 without a battery
  static bool OpenInBrowser(const QString& url);  // web addresses only

  // The window follows: wide or tall.
  Orientation GetOrientation() const { return orientation_; }
  void SetOrientation(Orientation orientation);

 signals:
  void OrientationChanged();

 private:
  Orientation orientation_ = Orientation::Landscape;
};
