#pragma once

#include <QColor>
#include <QString>

#include <memory>
#include <vector>

#include "foundation/tools/res_paths.h"
#include "ui/kit/assets/asset_manger.h"

enum class BGStyleAtlasType { None = 0, Common = 1, Game = 2, TopTitleBar = 5 };

enum class BGStyleColorType {
  None,
  TitleBarTabOn,
  TitleBarTabOff,
  DeviceState,
  DeviceState_PC,
  GamePlayerInfo_1,
  GameCommon,
  GameCommon_2,
  GameCommon_3,
  GameChat_1,
  GameMemberList_1 = 15,
};

struct SettingDropDownData {
  int key;
  QString des;
};

struct BackgroundConfig {
  QString backName;
  BackgroundStyle bgStyle;
  int snsId;  // stands for the background in operation reports
};

// The backgrounds that a player can choose, what follows from the choice, and the levels of the random
// problem.
class GameSettingData {
 public:
  static const std::vector<SettingDropDownData>& LadDoOneHardList();
  static const std::vector<BackgroundConfig>& GameBgConfigs();

  // The configuration of a background; that of the default one when the name is unknown.
  static const BackgroundConfig& BackgroundOf(const QString& name);
  static const BackgroundConfig& CurrentBackground();
  static BackgroundStyle CurrentStyle() { return CurrentBackground().bgStyle; }

  // Opaque white where the table has no colour.
  static QColor GetColorFromStyleDict(BGStyleColorType type, BackgroundStyle style);
  // None when there is no such atlas. Each is loaded once, and each missing request is logged.
  static std::shared_ptr<SpriteAtlas> GetStyleAtlas(BGStyleAtlasType type, BackgroundStyle style);
};
