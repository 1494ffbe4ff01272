/*
 * Chooses a clip for each occasion and plays it on one of three sources, so that music, clicks and
 * other sounds don't cut each other off. Where a switch applies, it is asked first. A message
 * about the music setting resumes or stops the music.
 */
#include "ui/kit/sounds/share_sounds.h"

#include <QMetaEnum>

#include "engine/literals.h"
#include "foundation/msgs.h"
#include "foundation/settings/xml_setting.h"

static std::shared_ptr<AudioClip> Clip(const QString& path) {
  return AssetManger::Inst().LoadSelectPrefab<AudioClip>(path);
}

static bool MusicOn() {
  return XmlSetting::Inst().m_bMusic;
}

void ShareSounds::Init() {
  Msgs::Inst().Reg(eEventType::SETTING_ITEM_CHANGED, "Music", this, &ShareSounds::OnMusicSettingChange);
}

void ShareSounds::OnMusicSettingChange(const Args& args) {
  if (!HasArg<bool>(args, 0)) return;
  // ResumeMusic looks at the stored switch itself, so that must be on before the message is sent.
  if (Arg<bool>(args, 0))
    ResumeMusic();
  else
    StopMusic();
}

// --- Music ---

void ShareSounds::PlayBGM(BGMType type) {
  if (type == BGMType::None || type == curBGMType_) return;
  // Noted even while the switch is off: PlayMusic then just sets the clip, and ResumeMusic starts
  // it once music is allowed.
  curBGMType_ = type;
  qInfo("curBGMType=%s", QMetaEnum::fromType<BGMType>().valueToKey(static_cast<int>(type)));
  PlayMusic(type == BGMType::Hall ? "Audio/MainMusic" : "Audio/RoomMusic");
}

void ShareSounds::PlayMusic(const QString& path) {
  Music.SetClip(Clip(path));
  ResumeMusic();
}

void ShareSounds::ResumeMusic() {
  if (!MusicOn() || !Music.Clip()) return;
  Music.SetLoop(true);
  // Music that plays is left alone, paused music goes on where it was, and otherwise the clip
  // starts anew.
  if (!Music.IsPlaying() && !Music.Resume()) Music.Play();
}

void ShareSounds::StopMusic() {
  Music.SetLoop(false);
  Music.Stop();
}

// --- Buttons ---

void ShareSounds::PlayButtonSound() {
  if (MusicOn()) BtnSound();
}
void ShareSounds::BtnSound() {
  ButtonSounEffect.PlayOneShot(Clip(u"Audio/按钮通用1015"_s));
}
void ShareSounds::SrollBtnSound() {
  ButtonSounEffect.PlayOneShot(Clip(u"Audio/卷轴按钮"_s));
}

void ShareSounds::PlayClick(BtnSoundType type) {
  if (type == BtnSoundType::Default)
    PlayScrollButtonSound();
  else if (type == BtnSoundType::Common)
    PlayButtonSound();
}

// --- Everything else ---

static bool SwitchOn(SettingType type) {
  const XmlSetting& setting = XmlSetting::Inst();
  switch (type) {
    case SettingType::Game:
      return setting.m_bSoundPlayer;
    case SettingType::Live:
      return setting.m_bSoundWatch;
    case SettingType::Lad:
      return setting.m_bSoundLad;
    default:
      return true;
  }
}

// Empty where there is nothing to say, such as for no captured stone.
static QString GamingClip(ShareSounds::SoundEffectType type, int param) {
  using Type = ShareSounds::SoundEffectType;
  if (type == Type::LuoZi) return "Audio/STONE0";
  // Placing a stone needs no number and is settled above; for the other types the default of -1
  // ends here.
  if (param < 1) return {};
  if (type == Type::ChiZi)
    return param <= 2 ? "Audio/ChipOne" : param <= 15 ? "Audio/ChipMany" : "Audio/ChipAll";
  if (type == Type::DuMiao) return param <= 10 ? u"Audio/%1"_s.arg(param) : QString();
  static const char* const periods[] = {"Audio/LastCountdown", "Audio/Left2Countdown",
                                        "Audio/StartCountdown"};
  // With 1 period left the first clip is taken, with 3 the last; 4 and more are silent.
  return param <= 3 ? periods[param - 1] : QString();
}

void ShareSounds::PlayGamingSound(SoundEffectType type, SettingType whose, int param) {
  // Forced, because the switch of `whose` has already decided and the music switch must not.
  if (SwitchOn(whose))
    if (const QString path = GamingClip(type, param); !path.isEmpty()) PlaySound(path, true);
}

void ShareSounds::PlaySound(const QString& path, bool forcePlay) {
  if (!forcePlay && !MusicOn()) return;
  OtherSoundEffect.SetClip(Clip(path));
  OtherSoundEffect.SetLoop(false);
  // SetClip stops a different clip but leaves the same one playing, so a repeated call doesn't
  // start it again.
  if (!OtherSoundEffect.IsPlaying()) OtherSoundEffect.Play();
}

void ShareSounds::PlaySoundOnce(const QString& path) {
  if (MusicOn()) OtherSoundEffect.PlayOneShot(Clip(path));
}
