#pragma once

#include "game/game_hooks.h"

// The steps by which the session's part of the quality trace is marked.
struct Quality {
  enum Phase { Room = 3, Matching = 5, Opening = 6 };
  enum RoomEvent {
    RoomEventStar = 1,
    RoomLoginGameManageStar = 2,
    RoomLoginGameManageEnd = 3,
    RoomMatchingStar = 4,
    RoomMatchingEnd = 5,
    RoomLoginGameService = 6,
    RoomGameRoom = 7,
    RoomEventEnd = 100,
  };
  enum MatchingEvent {
    MatchEventStar = 1,
    MatchLoginGameManageStar = 2,
    MatchLoginGameManageEnd = 3,
    MatchStar = 4,
    MatchEnd = 5,
    MatchEventEnd = 100,
  };
  enum OpeningEvent { OpeneEventStar = 1, OpeneLoginGameService = 2, OpeneGameRoom = 3, OpeneEventEnd = 100 };

  enum Fact { SinceLastEvent, SinceStart, LastSubtype, SceneId, Zero };
  enum Edge { Within, Starts, Ends, EndsOnFailure };
  struct Step {
    Phase phase;
    int event;
    Edge edge = Within;
    std::vector<std::pair<const char*, Fact>> facts = {};
  };

  // Marks the steps in order, up to the first that asks about a phase which isn't open.
  static void Mark(const std::vector<Step>& steps, int code = 0, const QString& codeMsg = {});
};
