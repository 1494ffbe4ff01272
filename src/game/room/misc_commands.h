#pragma once

#include "engine/singleton.h"

// Asks how many players are online; NEW_HALL_ALL_PEOPLE_NUM_NETWORK_RSP brings the number.
class MiscCommands : public SingletonBase<MiscCommands> {
 public:
  void RequestGetAllPeopleNumber();
};
