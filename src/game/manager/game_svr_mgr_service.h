/*
 * Sorts the manager's messages by id to their handlers; Init has to fill the table before the
 * first one arrives.
 */
#pragma once

#include <QObject>

#include "engine/singleton.h"
#include "game/paced.h"
#include "net/gateway/reply_table.h"

// Hears the game-server manager.
class GameSvrMgrService : public QObject, public SingletonBase<GameSvrMgrService> {
  Q_OBJECT
 public:
  void Init();
  void GameSvrMgrProcess(int result, int messageId, const QByteArray& body);
  void LoginAgain();

 private:
  ReplyTable replies_;
  Paced login_;
};
