#pragma once

#include <QObject>

#include "engine/singleton.h"
#include "state/user.h"

// The players directory: who is signed in, and whose profile was fetched last. Neither record is ever
// missing.
class UserInfoData : public QObject, public SingletonBase<UserInfoData> {
  Q_OBJECT
 public:
  void Init();

  UserPtr Self = std::make_shared<User>();
  UserPtr Another = std::make_shared<User>();

  bool ShowCombatCorner() const;  // the player is below the grade that small boards start at
  bool IsShowJinNang() const;
  int FirstWinLevel() const;  // 0 has won; else 1 no game yet, 2 one or two, 3 more

 signals:
  void OnSelfInfoUpdate();  // Self was filled from a profile reply
};
