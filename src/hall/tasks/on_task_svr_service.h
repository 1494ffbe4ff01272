#pragma once

#include <QByteArray>

#include "engine/singleton.h"

// What the task server says. An award of AI points has them fetched again; the rest is only noted.
class OnTaskSvrService : public SingletonBase<OnTaskSvrService> {
 public:
  void OnTaskSvrServiceProcess(int result, int messageId, const QByteArray& body);
};
