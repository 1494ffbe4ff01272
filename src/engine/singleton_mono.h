#pragma once

#include <QObject>

#include "engine/frame_loop.h"
#include "engine/life_cycle.h"
#include "engine/singleton.h"

// Base of a process-wide service that lives by frames: SingletonBase with the hooks of LifeCycle, active from
// its first Inst() until the services are dropped.
//   class HttpMgr final : public SingletonMono<HttpMgr> { void Update() override; … };
template <class T>
class SingletonMono : public QObject, public LifeCycle, public SingletonBase<T> {
 public:
  void Init() { BeginLife(); }
  void BeforeDrop() { EndLife(); }
};
