#pragma once

#include <QObject>

#include "engine/singleton.h"

// Raises pause and resume when the application was really suspended: by the platform, or because the machine
// slept. A lost focus is neither, nor is a busy machine.
class SuspensionWatch : public QObject, public SingletonBase<SuspensionWatch> {
 public:
  void Init();
  // Seconds that the machine has slept since it started; asked once a second.
  void OnSleptSeconds(double slept);

 private:
  void SetPaused(bool paused);

  double slept_ = 0;
  bool paused_ = false;
};
