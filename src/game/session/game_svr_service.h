#pragma once

#include <QObject>

#include "engine/singleton.h"
#include "net/gateway/reply_table.h"

// Hears the server of the running game. Its handlers change the play room and its clocks, show questions and
// tips, and tell the screens by events on Msgs.
class GameSvrService : public QObject, public SingletonBase<GameSvrService> {
  Q_OBJECT
 public:
  void Init();
  void GameSvrProcess(int result, int messageId, const QByteArray& body);

  void SloveSeqIsWrong();                  // the boards differ: asks for the whole game
  void CheckSeq(int result);               // the same, when that is what a result says
  void LostTrack() { lostTrack_ = true; }  // that failed: the next heartbeat asks again
  bool TakeLostTrack() { return std::exchange(lostTrack_, false); }
  void LeaveOldRoom();
  void DelayShowOffline(qint64 uid);
  static QString GetMuZiTip();  // what counting is called under the rule of the game

 private:
  ReplyTable replies_;
  bool lostTrack_ = false;
};
