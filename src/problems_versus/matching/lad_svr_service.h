#pragma once

#include <QByteArray>

#include "engine/singleton.h"

// Hears the match server: follows the player's invite room, and leads him into the battle room once a match
// is made.
class LADSvrService : public SingletonBase<LADSvrService> {
 public:
  void LADSvrServiceProcess(int result, int msgID, const QByteArray& body);
};

// The advertisement server's messages are only logged.
class OnAdvSvrService : public SingletonBase<OnAdvSvrService> {
 public:
  void OnAdvSvrServiceProcess(int result, int msgID, const QByteArray& body);
};
