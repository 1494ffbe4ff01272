#pragma once

#include <functional>

#include "engine/singleton.h"

// Starts web routines and numbers them.
class HttpMgr : public SingletonBase<HttpMgr> {
 public:
  int Create(const std::function<void()>& routine) {
    const int id = ++taskID;
    routine();
    return id;
  }

 private:
  int taskID = 0;
};
