#pragma once

#include <QObject>

#include "engine/singleton.h"

// The skill server keeps the cards; they are played through the battle room.
class GameSkillCommand : public SingletonBase<GameSkillCommand> {
 public:
  void FetchAllSkillCardRequest();
};

class GameSkillService : public QObject, public SingletonBase<GameSkillService> {
 public:
  int Process(int result, int msgID, const QByteArray& body);
};
