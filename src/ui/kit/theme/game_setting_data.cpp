/*
 * Leads from the name of the chosen background in the settings to its configuration, whose style
 * then picks a colour or a set of sprites. The tables are static inside their functions, built at
 * first use and handed out by reference, so a caller may hold on to an entry. The loaded atlases
 * are the one thing here that changes while the program runs; they are kept until it ends.
 */
#include "ui/kit/theme/game_setting_data.h"

#include <algorithm>
#include <map>

#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/settings/xml_setting.h"

const std::vector<SettingDropDownData>& GameSettingData::LadDoOneHardList() {
  static const std::vector<SettingDropDownData> levels = {
      {1, "入门"}, {2, "10级"}, {3, "5级"}, {4, "2级"}, {5, "1级"},
      {6, "1段"},  {7, "2段"},  {8, "3段"}, {9, "4段"}, {10, "高段"},
  };
  return levels;
}

const std::vector<BackgroundConfig>& GameSettingData::GameBgConfigs() {
  static const std::vector<BackgroundConfig> backgrounds = {
      {"bg_2", BackgroundStyle::Normal, 1},
      {"bg_ertong", BackgroundStyle::Normal, 3},
      {"bg_zhengshi", BackgroundStyle::Dark, 4},
  };
  return backgrounds;
}

const BackgroundConfig& GameSettingData::BackgroundOf(const QString& name) {
  const auto& all = GameBgConfigs();
  const auto found =
      std::find_if(all.begin(), all.end(), [&](const auto& config) { return config.backName == name; });
  // The first entry doubles as the default, so the list must not be empty and its order matters: a
  // name such as "bg_9" gives the configuration of bg_2.
  return found == all.end() ? all.front() : *found;
}

const BackgroundConfig& GameSettingData::CurrentBackground() {
  return BackgroundOf(XmlSetting::Inst().m_CurrentBackground);
}

QColor GameSettingData::GetColorFromStyleDict(BGStyleColorType type, BackgroundStyle style) {
  struct Colors {
    unsigned normal, dark;
  };  // 0xRRGGBBAA
  using T = BGStyleColorType;
  static const std::map<T, Colors> table = {
      {T::TitleBarTabOn, {0x1D573DFF, 0xFFFECAFF}},    {T::TitleBarTabOff, {0xECFFF0FF, 0xFFFFFF80}},
      {T::DeviceState, {0x6A8A7CFF, 0x0B0C0CA0}},      {T::DeviceState_PC, {0xA3CFB2FF, 0x0B0C0CA0}},
      {T::GamePlayerInfo_1, {0x1D573DFF, 0x0B0C0CF5}}, {T::GameCommon, {0x457F67FF, 0x0B0C0CFF}},
      {T::GameCommon_2, {0x1D573DFF, 0x0B0C0CFF}},     {T::GameCommon_3, {0xE0EFE6FF, 0xEEEDE9FF}},
      {T::GameChat_1, {0xD8F0F87A, 0xEBE1DC7A}},       {T::GameMemberList_1, {0xCBDFDEFF, 0xC8C8C8FF}},
  };
  const auto found = table.find(type);
  if (found == table.end()) return Qt::white;
  const unsigned rgba = style == BackgroundStyle::Dark ? found->second.dark : found->second.normal;
  // Shifts bind tighter than masks, so 0x0B0C0CF5 gives red 11, green 12, blue 12 and alpha 245.
  // QColor's constructor from a single number expects the alpha first and ignores it, hence the
  // four parts.
  return QColor(rgba >> 24, rgba >> 16 & 0xff, rgba >> 8 & 0xff, rgba & 0xff);
}

static QString AtlasName(BGStyleAtlasType type) {
  switch (type) {
    case BGStyleAtlasType::None:
      return "None";
    case BGStyleAtlasType::Common:
      return "Common";
    case BGStyleAtlasType::Game:
      return "Game";
    case BGStyleAtlasType::TopTitleBar:
      return "TopTitleBar";
  }
  // Reached only by a number cast to the type, such as 3.
  return {};
}

std::shared_ptr<SpriteAtlas> GameSettingData::GetStyleAtlas(BGStyleAtlasType type, BackgroundStyle style) {
  static std::map<std::pair<BGStyleAtlasType, BackgroundStyle>, std::shared_ptr<SpriteAtlas>> loaded;
  const QString path = VnuiGameResPath::GetStyleAtlasPath(style) + AtlasName(type);
  // A new key starts with a null pointer, which stays if the load yields nothing. The next request
  // for that pair finds the entry and doesn't load again.
  const auto [entry, isNew] = loaded.try_emplace({type, style});
  if (isNew) entry->second = AssetManger::Inst().LoadSelectPrefab<SpriteAtlas>(path);
  if (!entry->second) Log::Error(MT::LoadResources, u"加载的图集--%1--不存在"_s.arg(path));
  return entry->second;
}
