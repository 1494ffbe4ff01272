#pragma once

#include <QByteArray>

#include "engine/singleton.h"

// Asks the battles' manager how many people are on each field; the answer goes to LADChoiceData.
class GameLdvsMgrCommand : public SingletonBase<GameLdvsMgrCommand> {
 public:
  void GetPlayerCountRequest();
};

class GameLdvsMgrService : public SingletonBase<GameLdvsMgrService> {
 public:
  void GameLdvsMgrServiceProcess(int result, int msgID, const QByteArray& body);
};
