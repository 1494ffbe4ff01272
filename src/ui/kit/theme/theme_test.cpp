/*
 * Checks the theme against measured contrast, the translation of game colours into roles, the link
 * from the chosen background to the dark flag, and the unpacking of table colours. The theme is a
 * singleton, so what one test sets is still there for the next. Expected roles are therefore read
 * from the theme itself and hold in either style.
 */
#include "ui/kit/theme/theme.h"

#include <gtest/gtest.h>

#include <cmath>

#include "foundation/msgs.h"
#include "foundation/settings/xml_setting.h"
#include "ui/kit/theme/game_setting_data.h"

// Relative luminance as WCAG defines it: each channel is made linear, then weighted by how bright
// the eye sees it. Black gives 0 and white 1; alpha is ignored.
static double Luminance(const QColor& color) {
  const auto part = [](double c) { return c <= 0.03928 ? c / 12.92 : std::pow((c + 0.055) / 1.055, 2.4); };
  return 0.2126 * part(color.redF()) + 0.7152 * part(color.greenF()) + 0.0722 * part(color.blueF());
}

// The lighter colour goes on top whatever the order of arguments, so the ratio runs from 1 for
// equal colours to 21 for black on white. WCAG asks at least 4.5 for normal text.
static double Contrast(const QColor& a, const QColor& b) {
  const double x = Luminance(a), y = Luminance(b);
  return (std::max(x, y) + 0.05) / (std::min(x, y) + 0.05);
}

TEST(Theme, TextsAreReadableOnEveryGround) {
  Theme& theme = Theme::Inst();
  for (const bool dark : {false, true}) {
    theme.SetDark(dark);
    for (const char* text : {"ink", "softInk", "accentText", "goodText", "warningText"})
      for (const char* ground : {"window", "tabStrip", "panel", "raised"})
        EXPECT_GE(Contrast(theme.property(text).value<QColor>(), theme.property(ground).value<QColor>()), 4.5)
            << text << " on " << ground << (dark ? ", dark" : "");
    EXPECT_GE(Contrast(theme.onFill(), theme.accent()), 4.5);
    EXPECT_GE(Contrast(theme.onTip(), theme.tip()), 4.5);
  }
  // Back to the initial style for the tests that follow.
  theme.SetDark(false);
}

TEST(Theme, GameColoursBecomeRoles) {
  const Theme& theme = Theme::Inst();
  EXPECT_EQ(theme.Color("red"), theme.accentText());
  // Upper case on purpose: the table holds this colour in lower case.
  EXPECT_EQ(theme.Color("#CD5B1A"), theme.warningText());
  EXPECT_EQ(theme.Color("softInk"), theme.softInk());
  EXPECT_EQ(theme.Color("#123456"), QColor("#123456"));
  EXPECT_EQ(theme.Color("nonsense"), theme.ink());
  // The second tag names a colour outside the table and must come through unchanged.
  EXPECT_EQ(theme.WithThemeColors("a<color=green>b</color><color=#123456>c"),
            "a<color=" + theme.goodText().name() + ">b</color><color=#123456>c");
}

TEST(Theme, FollowsTheChosenBackground) {
  Theme& theme = Theme::Inst();
  theme.Attach();
  const auto choose = [](const char* name) {
    XmlSetting::Inst().m_CurrentBackground = name;
    Msgs::Inst().Fire(eEventType::SETTING_ITEM_CHANGED, "SetBackground");
  };
  choose("bg_zhengshi");
  EXPECT_TRUE(theme.Dark());
  // An unknown name falls back to the first background, whose style is Normal, so the flag must
  // also go back from dark to light.
  choose("unknown");
  EXPECT_FALSE(theme.Dark());
  Services::DropAll();
}

TEST(GameSettingData, StyleColours) {
  // The table holds 0x0B0C0CFF here; the last byte is the alpha, 255, which QColor assumes when it
  // is left out.
  EXPECT_EQ(GameSettingData::GetColorFromStyleDict(BGStyleColorType::GameCommon_2, BackgroundStyle::Dark),
            QColor(11, 12, 12));
  EXPECT_EQ(GameSettingData::GetColorFromStyleDict(BGStyleColorType::GameChat_1, BackgroundStyle::Normal),
            QColor(216, 240, 248, 122));
  EXPECT_EQ(GameSettingData::GetColorFromStyleDict(BGStyleColorType::None, BackgroundStyle::Normal),
            QColor(Qt::white));
  EXPECT_FALSE(GameSettingData::GetStyleAtlas(BGStyleAtlasType::Common, BackgroundStyle::Dark));
  Services::DropAll();
}
