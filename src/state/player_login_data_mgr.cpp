/*
 * Keeps login values for request builders, logs the account number and file path as they are set,
 * and turns the application's version into a number.
 */
#include "state/player_login_data_mgr.h"

#include "foundation/log.h"
#include "platform/device.h"

void PlayerLoginDataMgr::SetLoginDataUin(quint32 uin) {
  loginUin_ = uin;
  Log::Info("PlayerLoginDataMgr::SetLoginDataUin:" + QString::number(uin));
}

void PlayerLoginDataMgr::SetFileSavedFile(const QString& path) {
  fileSavedFile_ = path;
  Log::Info("PlayerLoginDataMgr::SetFileSavedFile:" + path);
}

QString PlayerLoginDataMgr::GetVersion() const {
  return Device::Version();
}

int PlayerLoginDataMgr::GetIntVersion() {
  // The application's version replaces whatever SetVersion stored; "1.2-beta" becomes "12-beta",
  // which doesn't parse and gives 0.
  version_ = GetVersion();
  bool read = false;
  const int number = QString(version_).remove('.').toInt(&read);
  if (!read) Log::Error("GetIntVersion failed. m_version:" + version_);
  return read ? number : 0;
}

void PlayerLoginDataMgr::Reset() {
  parloVip_ = parloVipLevel_ = m_nXJGameCenter = m_nParloGameCenter = 0;
  webskey_.clear();
  version_.clear();
}
