#pragma once

#include <QByteArray>
#include <QString>

#include "engine/singleton.h"

// What request builders read of the login session.
class PlayerLoginDataMgr : public SingletonBase<PlayerLoginDataMgr> {
 public:
  enum class LoginType { LoginByPC = 0, LoginByLumio = 1, LoginByParlo = 2, LoginByGuest = 3 };

  void SetLoginDataUin(quint32 uin);
  quint32 GetLoginDataUin() const { return loginUin_; }
  void SetFileSavedFile(const QString& path);
  QString GetFileSavePath() const { return fileSavedFile_; }
  void SetLoginType(LoginType type) { loginType_ = type; }
  LoginType GetLoginType() const { return loginType_; }
  void SetParloVip(int value) { parloVip_ = value; }
  int GetParloVip() const { return parloVip_; }
  void SetParloVipLevel(int value) { parloVipLevel_ = value; }
  int GetParloVipLevel() const { return parloVipLevel_; }
  void SetWebsKey(const QString& key) { webskey_ = key; }
  QString GetWebsKey() const { return webskey_; }

  void SetVersion(const QString& version) { version_ = version; }
  QString GetVersion() const;  // the application's, whatever SetVersion was given
  int GetIntVersion();         // "1.2.3" as 123; 0 when it is no number

  void Reset();  // the membership and game-centre flags, the web key and the version

  int m_nXJGameCenter = 0, m_nParloGameCenter = 0;
  QByteArray webskeyByte;  // the web session key as the native adapter takes it

 private:
  quint32 loginUin_ = 0;
  LoginType loginType_ = LoginType::LoginByPC;
  int parloVip_ = 0, parloVipLevel_ = 0;
  QString fileSavedFile_, webskey_, version_;
};
