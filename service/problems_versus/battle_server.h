#pragma once

#include <map>

#include "service/problems_versus/battle_room.h"

// The races that are being run.
class BattleServer {
 public:
  static BattleServer& Of(Service& service);

  BattleRoom& Open(BattleRoom::Setup setup);  // gives it its id; its players leave their last rooms
  BattleRoom* RoomOf(qint64 uid);             // running or just ended; none for who isn't in one
  bool IsRacing(qint64 uid);
  int People(int matchType) const;

  void Advance(double seconds);  // runs by itself; tests hurry it
  void GoDown(int seconds);

 private:
  Service* service_ = nullptr;
  std::map<int, BattleRoom> rooms_;
  int lastId_ = 0;
};
