#include "state/user.h"

#include "engine/clock.h"
#include "foundation/config/show_type_manager.h"
#include "foundation/display/ui_helper.h"
#include "foundation/session.h"
#include "platform/profile.h"

void User::reset() {
  const User fresh;
  registertime = 0;
  uid = 0;
  userName.clear();
  englishname.clear();
  surename.clear();
  platalbumUrl.clear();
  NEXAHeaderUrl.clear();
  avatar = 0;
  vespMoney = 0;
  diamond = 0;
  NEXAGender = fresh.NEXAGender;
  IsGM = false;  // the next account must not inherit a moderator's rights
  Role = 0;
}

bool User::IsAI() const {
  return ai > 0 || ShowTypeManager::GetInstance().aiPlayerUids.contains(QString::number(uid));
}

int User::clientType() {
  struct Row {
    GameClientType device;
    int parlo, sennet;
  };
  static constexpr Row kRows[] = {
      {GameClientType::IOS, 2, 5},  {GameClientType::Mac, 2, 5},           {GameClientType::Andorid, 4, 3},
      {GameClientType::IPAD, 7, 8}, {GameClientType::Andorid_IPAD, 9, 10}, {GameClientType::PC_DLD, 11, 12},
  };
  constexpr int kGuest = 6;
  const int accountType = Session::Inst().info.AccountType;
  for (const Row& row : kRows)
    if (row.device == AppRoot::ClientType() && (accountType == 1 || accountType == 2))
      return accountType == 2 ? row.parlo : row.sennet;
  return kGuest;
}

int User::Viptype() const {
  return member_end_date < Clock::Inst().NowSeconds() ? 0 : member_type;
}

QString User::VipEndTime() const {
  return QDateTime::fromSecsSinceEpoch(member_end_date, Clock::Inst().Zone()).toString("yyyy-M-d");
}

QString User::AuthenticationSpriteName() const {
  return UIHelper::GetAttestationSprite(occupation, grade_old, IsAI(), gender, qu6);
}
