#include <gtest/gtest.h>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "foundation/settings/xml_setting.h"
#include "ui/kit/sounds/audio_manager.h"
#include "ui/kit/sounds/share_sounds.h"

using Effect = ShareSounds::SoundEffectType;

class Sounds : public testing::Test {
 protected:
  void SetUp() override { SetMusic(false); }
  void TearDown() override { Services::DropAll(); }
  void SetMusic(bool on) { XmlSetting::Inst().m_bMusic = on; }
  QString Playing(const AudioSource& source) { return source.IsPlaying() ? source.Clip()->path : QString(); }
  ShareSounds& sounds_ = ShareSounds::Inst();
};

TEST_F(Sounds, GameSoundsByNumber) {
  const struct {
    Effect type;
    int param;
    const char* clip;
  } cases[] = {
      {Effect::LuoZi, -1, "STONE0"},
      {Effect::ChiZi, 2, "ChipOne"},
      {Effect::ChiZi, 3, "ChipMany"},
      {Effect::ChiZi, 15, "ChipMany"},
      {Effect::ChiZi, 16, "ChipAll"},
      {Effect::DuMiao, 10, "10"},
      {Effect::DuMiaoCishu, 1, "LastCountdown"},
      {Effect::DuMiaoCishu, 3, "StartCountdown"},
  };
  for (const auto& [type, param, clip] : cases) {
    sounds_.PlayGamingSound(type, ShareSounds::kPlaying, param);
    EXPECT_EQ(Playing(sounds_.OtherSoundEffect), u"Audio/"_s + clip);
  }
  sounds_.StopSound();
  for (int none : {0, 11, -5}) sounds_.PlayGamingSound(Effect::DuMiao, ShareSounds::kPlaying, none);
  EXPECT_EQ(Playing(sounds_.OtherSoundEffect), "");
}

TEST_F(Sounds, EachModeHasItsSwitch) {
  XmlSetting::Inst().m_bSoundWatch = false;
  sounds_.PlayGamingSound(Effect::LuoZi, ShareSounds::kWatching);
  EXPECT_EQ(sounds_.OtherSoundEffect.PlayCount(), 0);
  sounds_.PlayGamingSound(Effect::LuoZi, ShareSounds::kProblems);
  EXPECT_EQ(sounds_.OtherSoundEffect.PlayCount(), 1);
  sounds_.PlaySound("Audio/Coin");  // the music switch is off
  sounds_.PlayButtonSound();
  EXPECT_EQ(sounds_.OtherSoundEffect.PlayCount() + sounds_.ButtonSounEffect.PlayCount(), 1);
  sounds_.PlaySound("Audio/Coin", true);
  EXPECT_EQ(Playing(sounds_.OtherSoundEffect), "Audio/Coin");
}

TEST_F(Sounds, MusicGoesOnAndFollowsItsSwitch) {
  SetMusic(true);
  sounds_.PlayBGM(ShareSounds::BGMType::Hall);
  FrameLoop::Inst().TickSeconds(60);
  sounds_.PlayBGM(ShareSounds::BGMType::Hall);
  EXPECT_EQ(sounds_.Music.PlayCount(), 1);
  EXPECT_EQ(Playing(sounds_.Music), "Audio/MainMusic");
  Msgs::Inst().Fire(eEventType::SETTING_ITEM_CHANGED, "Music", {false});
  EXPECT_EQ(Playing(sounds_.Music), "");
  Msgs::Inst().Fire(eEventType::SETTING_ITEM_CHANGED, "Music", {true});
  EXPECT_EQ(Playing(sounds_.Music), "Audio/MainMusic");
}

TEST_F(Sounds, MissingClipIsSilent) {
  sounds_.PlaySound("Audio/none", true);
  EXPECT_EQ(Playing(sounds_.OtherSoundEffect), "");
}

TEST_F(Sounds, OneAtATime) {
  auto& audio = AudioManager::Inst();
  audio.PlayAudio("Audio/Coin");
  audio.PlayAudio("Audio/1", false);
  EXPECT_EQ(Playing(audio.Source()), "Audio/Coin");
  audio.PlayAudio("Audio/1");
  EXPECT_EQ(Playing(audio.Source()), "Audio/1");
}
