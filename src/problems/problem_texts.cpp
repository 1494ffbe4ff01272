/*
 * Builds short display texts from settings, lookup tables and ranks.
 */
#include "problems/problem_texts.h"

#include <cmath>

#include "engine/literals.h"
#include "foundation/settings/xml_setting.h"
#include "ui/kit/theme/game_setting_data.h"

QString ProblemTexts::Info(const std::string& level, const std::string& knowledge) {
  QString text = QString::fromStdString(level);
  if (XmlSetting::Inst().m_LadShowType) text += u' ' + QString::fromStdString(knowledge);
  return text + u" 黑先"_s;
}

QString ProblemTexts::Level(int key) {
  for (const SettingDropDownData& level : GameSettingData::LadDoOneHardList())
    if (level.key == key) return level.des;
  return {};
}

QString ProblemTexts::Rank(int rank, int playerCount) {
  if (rank < 1000) return u"第%1名"_s.arg(rank);
  // Rank 1234 of 5000 gives 24.68, which rounds to 24.7. Without a player count the share is 0,
  // which avoids a division by zero.
  const float share = playerCount > 0 ? static_cast<float>(rank) * 100 / static_cast<float>(playerCount) : 0;
  // The last percent sign has no digit after it, so arg leaves it in the text.
  return u"前%1%"_s.arg(std::round(static_cast<double>(share) * 10) / 10);
}
