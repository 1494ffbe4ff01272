#pragma once

#include <QObject>

#include "engine/singleton.h"

// Has the web service check the award for the day's first login. Its answer is only noted.
class MissionCommand : public QObject, public SingletonBase<MissionCommand> {
 public:
  void FetchKOBACheckLoginAwardUrl();
};
