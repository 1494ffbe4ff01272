#pragma once

#include <QtQmlIntegration/qqmlintegration.h>
#include <QObject>

#include "engine/args.h"
#include "engine/singleton.h"
#include "foundation/settings/setting_type.h"
#include "ui/kit/sounds/audio_source.h"

// The one sound player: background music, button clicks, and everything else. The player's switches
// (XmlSetting) decide what is heard.
class ShareSounds : public QObject, public SingletonBase<ShareSounds> {
  Q_OBJECT

 public:
  enum class BGMType { None, Hall, Gaming };
  Q_ENUM(BGMType)
  enum class SoundEffectType {
    LuoZi,        // a stone placed
    ChiZi,        // stones captured; the parameter is their number
    DuMiao,       // a byo-yomi second, 1 to 10
    DuMiaoCishu,  // byo-yomi periods left, 1 to 3
  };
  enum class BtnSoundType { Common, Default };

  void Init();

  void PlayBGM(BGMType type);  // the music that is on already goes on
  void PlayMusic(const QString& path);
  void ResumeMusic();
  void StopMusic();
  void PauseMusic() { Music.Pause(); }

  // `whose` names the switch that decides; where there is none, it is heard.
  void PlayGamingSound(SoundEffectType type, SettingType whose = SettingType::Game, int param = -1);
  void PlaySound(const QString& path, bool forcePlay = false);  // unless that sound still plays
  void PlaySoundOnce(const QString& path);                      // over whatever plays
  void StopSound() { OtherSoundEffect.Stop(); }

  void PlayButtonSound();
  void PlayScrollButtonSound() { PlayButtonSound(); }
  void SrollBtnSound();  // these two whatever the switches say
  void BtnSound();
  void PlayClick(BtnSoundType type);

  BGMType CurBGMType() const { return curBGMType_; }

  AudioSource Music, ButtonSounEffect, OtherSoundEffect;

 private:
  void OnMusicSettingChange(const Args& args);
  BGMType curBGMType_ = BGMType::None;
};
