#pragma once

#include <QString>

#include <map>

#include "engine/singleton_mono.h"
#include "state/game_time_data.h"

// A room whose clock can be counted. It takes itself out of GameTimerManager when it is destroyed.
class ClockedRoom {
 public:
  virtual ~ClockedRoom();
  virtual GameTimeData* ClockData() = 0;  // none while the room has no game
  virtual int ColorToMove() const = 0;    // on the game's main line: 1 black, 2 white
};

// Counts the clocks of the registered rooms, one second every 60th frame.
class GameTimerManager final : public SingletonMono<GameTimerManager> {
 public:
  void AddRoom(const QString& key, ClockedRoom* room);  // replaces the room under that key
  // With a room: only its own entry, since a newer room may hold the key by now.
  void RemoveRoom(const QString& key, const ClockedRoom* room = nullptr);
  void Forget(const ClockedRoom* room);

 protected:
  void Update() override;

 private:
  std::map<QString, ClockedRoom*> rooms_;
};
