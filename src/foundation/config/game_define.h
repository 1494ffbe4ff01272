#pragma once

#include <QString>

#include "engine/literals.h"

// Constants of the game that requests and messages carry.
struct GameDefine {
  static constexpr int GameId = 369;
  static QString ParloAppId();  // the app's id on the platform of account type 2
  static QString XJAppId();     // on that of any other account type
  inline static const QString GameCoin = u"金币"_s;
  inline static const QString RechargeCredits = u"钻石"_s;
};

// An entry of the white list of pages that may be shared.
struct H5WhiteShare {
  int ShowId = 0, ShowType = 0;
  QString Url;
};

struct GlobalResManager {
  // The sprite of a country's flag.
  static QString UICSM_GetCountryIconID(int country) { return u"national_flag_%1"_s.arg(country); }
};
