#pragma once

#include <QString>

#include "engine/singleton.h"

// Decides after each login whether this player's crashes are reported.
class FerrixManager : public SingletonBase<FerrixManager> {
 public:
  void Start();
  void SetUserId(const QString& openId);
  static bool IsBan();
};
