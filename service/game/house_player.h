#pragma once

#include <optional>

#include "service/game/game_room.h"

// Plays for the house, with the engine at a given strength and at a person's pace, so that nobody waits in
// vain for an opponent. It looks at the room every now and then and does what is due there.
class HousePlayer {
 public:
  // pace: 1 is a person's, 0 answers as soon as the engine has.
  HousePlayer(GnuGo& engine, int strength, double pace) : engine_(engine), strength_(strength), pace_(pace) {}
  void Advance(GameRoom& room, GameRoom::Seat& seat, double seconds);

 private:
  // What it is about to do in one situation. The engine fills in the rest.
  struct Plan {
    qint64 game = 0;
    int sequence = -1;
    GameRoom::Question question = GameRoom::Question::None;
    double wait = 0;
    std::optional<GoMove> move;
    std::optional<bool> accept;
    bool done = false;
  };
  void MakePlan(GameRoom& room, const GameRoom::Seat& seat);
  void Play(GameRoom& room, GameRoom::Seat& seat, const GoMove& move);

  GnuGo& engine_;
  int strength_;
  double pace_;
  std::shared_ptr<Plan> plan_ = std::make_shared<Plan>();
};
