/*
 * Checks which clip a game sound picks, which switch silences what, how music survives a repeated
 * request, and how samples are read and mixed. Whether a source plays is judged by the logical
 * clock, so no sound device is needed and a minute passes at once.
 */
#include <gtest/gtest.h>

#include <QDataStream>
#include <QIODevice>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "foundation/settings/xml_setting.h"
#include "ui/kit/legacy/audio_manager.h"
#include "ui/kit/sounds/mixer.h"
#include "ui/kit/sounds/share_sounds.h"

using Effect = ShareSounds::SoundEffectType;

class Sounds : public testing::Test {
 protected:
  // The music switch starts off, so game sounds that are heard prove that they don't depend on it.
  void SetUp() override { SetMusic(false); }
  void TearDown() override { Services::DropAll(); }
  void SetMusic(bool on) { XmlSetting::Inst().m_bMusic = on; }
  // A clip stays set after its end, so its path counts only while the source plays.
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
    sounds_.PlayGamingSound(type, SettingType::Game, param);
    EXPECT_EQ(Playing(sounds_.OtherSoundEffect), u"Audio/"_s + clip);
  }
  sounds_.StopSound();
  // 0 and -5 are below the first second and 11 is above the last, so no clip is chosen.
  for (int none : {0, 11, -5}) sounds_.PlayGamingSound(Effect::DuMiao, SettingType::Game, none);
  EXPECT_EQ(Playing(sounds_.OtherSoundEffect), "");
}

TEST_F(Sounds, EachModeHasItsSwitch) {
  XmlSetting::Inst().m_bSoundWatch = false;
  sounds_.PlayGamingSound(Effect::LuoZi, SettingType::Live);
  EXPECT_EQ(sounds_.OtherSoundEffect.PlayCount(), 0);
  sounds_.PlayGamingSound(Effect::LuoZi, SettingType::Lad);
  EXPECT_EQ(sounds_.OtherSoundEffect.PlayCount(), 1);
  sounds_.PlaySound("Audio/Coin");  // the music switch is off
  sounds_.PlayButtonSound();
  // Still the one start from above: neither call was forced, so both were dropped.
  EXPECT_EQ(sounds_.OtherSoundEffect.PlayCount() + sounds_.ButtonSounEffect.PlayCount(), 1);
  sounds_.PlaySound("Audio/Coin", true);
  EXPECT_EQ(Playing(sounds_.OtherSoundEffect), "Audio/Coin");
}

TEST_F(Sounds, MusicGoesOnAndFollowsItsSwitch) {
  SetMusic(true);
  sounds_.PlayBGM(ShareSounds::BGMType::Hall);
  FrameLoop::Inst().TickSeconds(60);
  sounds_.PlayBGM(ShareSounds::BGMType::Hall);
  // The second request for the same type starts nothing, and the loop is still on after a minute.
  EXPECT_EQ(sounds_.Music.PlayCount(), 1);
  EXPECT_EQ(Playing(sounds_.Music), "Audio/MainMusic");
  // The stored switch stays on throughout, so the second message can start the music again.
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
  // With false the second clip doesn't take the place of the one that plays.
  EXPECT_EQ(Playing(audio.Source()), "Audio/Coin");
  audio.PlayAudio("Audio/1");
  EXPECT_EQ(Playing(audio.Source()), "Audio/1");
}

TEST(Mixer, AddsUpLoopsAndGoesOnWhereItWasTakenOut) {
  using Samples = std::vector<qint16>;
  Mixer mixer;
  const auto mixed = [&mixer](size_t count) {
    Samples out(count);
    mixer.Mix(out);
    return out;
  };
  const auto music = std::make_shared<Voice>(Voice{{1, 2, 3}, true});
  mixer.Add(music);
  mixer.Add(std::make_shared<Voice>(Voice{{10, 32767}}));
  // The loop gives 1, 2, 3, 1 and the other voice 10, 32767. The sum of 2 and 32767 is clamped,
  // and the finished voice leaves the mixer.
  EXPECT_EQ(mixed(4), Samples({11, 32767, 3, 1}));
  mixer.Remove(music);
  EXPECT_TRUE(mixer.IsEmpty());
  EXPECT_EQ(mixed(1), Samples({0}));
  mixer.Add(music);
  // The loop had begun again with 1 before it was removed, so 2 comes next.
  EXPECT_EQ(mixed(2), Samples({2, 3}));
}

TEST(ReadWave, ConvertsOtherRatesAndChannels) {
  const auto wave = [](int rate, int channels, int bits, const QByteArray& samples) {
    QByteArray file("RIFF");
    QDataStream out(&file, QIODevice::Append);
    out.setByteOrder(QDataStream::LittleEndian);
    out << quint32(36 + samples.size());
    out.writeRawData("WAVEfmt ", 8);
    out << quint32(16) << quint16(1) << quint16(channels) << quint32(rate)
        << quint32(rate * channels * bits / 8) << quint16(channels * bits / 8) << quint16(bits);
    out.writeRawData("data", 4);
    out << quint32(samples.size());
    return file + samples;
  };
  using Samples = std::vector<qint16>;
  // The channel pairs 256, 768 and 1280, 1792 are averaged.
  EXPECT_EQ(ReadWave(wave(kSoundRate, 2, 16, QByteArray("\0\1\0\3\0\5\0\7", 8))), Samples({512, 1536}));
  // The two bytes stand for 0 and 512. At half the rate a middle value comes between them, and the
  // last one is held.
  EXPECT_EQ(ReadWave(wave(kSoundRate / 2, 1, 8, "\x80\x82")), Samples({0, 256, 512, 512}));
  EXPECT_EQ(ReadWave(wave(kSoundRate, 1, 24, "abcdef")), Samples());
  // Without the check, no channels would mean a division by zero in the count of frames.
  EXPECT_EQ(ReadWave(wave(kSoundRate, 0, 16, "abcdef")), Samples());
  EXPECT_EQ(ReadWave("RIFF"), Samples());
}
