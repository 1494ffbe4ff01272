#pragma once

#include <map>

#include "service/game/game_fields.h"
#include "service/game/game_room.h"

// The games that are being played, shared by everything that starts, serves or watches them.
class GameServer {
 public:
  static constexpr int kServerId = 1;
  static GameServer& Of(Service& service);

  GnuGo& Engine() { return engine_; }
  const GameFields& Fields() const { return fields_; }
  // A room for two players, who then report that they are ready. A setup's id is given here.
  std::shared_ptr<GameRoom> Open(GameRoom::Setup setup);
  std::vector<std::function<void(GameRoom&)>> onOpened;  // of other features
  // The player's game, running or just ended; none for who isn't in one.
  std::shared_ptr<GameRoom> RoomOf(qint64 uid) const;
  std::shared_ptr<GameRoom> RoomAt(const proto::game::RoomKey& key) const;
  bool IsPlaying(qint64 uid) const;  // also while a game is about to start
  bool IsBusy(qint64 uid) const;     // in a game or a race: he can't begin another
  const std::map<int, std::shared_ptr<GameRoom>>& Rooms() const { return rooms_; }

  void Advance(double seconds);  // the clocks of all games; runs by itself, tests hurry it
  void GoDown(double seconds);   // as if the server of all games restarted

  // The house plays with accounts of its own. None when all of them are busy.
  qint64 FindHousePlayer(int grade) const;
  bool IsHousePlayer(qint64 uid) const;
  void SeatHousePlayer(GameRoom& room, qint64 uid);
  double housePace = 1;

 private:
  void AddHousePlayers();

  Service* service_ = nullptr;
  GnuGo engine_;
  GameFields fields_;
  std::map<int, std::shared_ptr<GameRoom>> rooms_;
  std::map<qint64, int> roomOf_;  // the last one of each player
  int lastId_ = 0;
};
