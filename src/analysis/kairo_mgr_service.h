#pragma once

#include <QByteArray>

#include "engine/singleton.h"

// Raises each reply of the AI service on the bus, under the name of its id and with its body.
class KairoMgrService : public SingletonBase<KairoMgrService> {
 public:
  void Process(int result, int messageId, const QByteArray& body);
};
