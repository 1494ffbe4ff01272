#pragma once

#include "engine/singleton.h"

class QString;

// Its first use brings the client from nothing to its first view: an ordered list of steps, each of which may
// use what the earlier ones made. Set the layout and the data folder first.
class AppContext : public SingletonBase<AppContext> {
 public:
  void Init() { StartAppCommand(); }
  static void LogCountDown(const QString&);  // how a platform asks whether the client is alive

 private:
  static void StartAppCommand();
};
