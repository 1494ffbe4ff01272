/*
 * Works out what a player's record says only indirectly: the code for account and device, whether
 * a membership still runs, the badge picture. Log-out clears the record in place, so holders of
 * the shared pointer see it emptied.
 */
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
  // Either the ai mark or a place in the configured uid list is enough, so a record with just its
  // uid filled may already count.
  return ai > 0 || ShowTypeManager::GetInstance().aiPlayerUids.contains(QString::number(uid));
}

int User::clientType() {
  enum Code {
    // The values count on from 2, so an entry put in the middle would shift those after it.
    Mobile_Parlo_iOS = 2,
    Mobile_Sennet_Android,
    Mobile_Parlo_Android,
    Mobile_Sennet_iOS,
    Mobile_iOS_Guest,
    Mobile_Parlo_IPAD,
    Mobile_Sennet_IPAD,
    Mobile_Parlo_ANDRIOD_PAD,
    Mobile_Sennet_ANDRIOD_PADD,
    Mobile_Parlo_PC_DLD,
    Mobile_Sennet_PC_DLD
  };
  struct Row {
    GameClientType device;
    Code parlo, sennet;
  };
  static constexpr Row kRows[] = {
      {GameClientType::IOS, Mobile_Parlo_iOS, Mobile_Sennet_iOS},
      {GameClientType::Mac, Mobile_Parlo_iOS, Mobile_Sennet_iOS},
      {GameClientType::Andorid, Mobile_Parlo_Android, Mobile_Sennet_Android},
      {GameClientType::IPAD, Mobile_Parlo_IPAD, Mobile_Sennet_IPAD},
      {GameClientType::Andorid_IPAD, Mobile_Parlo_ANDRIOD_PAD, Mobile_Sennet_ANDRIOD_PADD},
      {GameClientType::PC_DLD, Mobile_Parlo_PC_DLD, Mobile_Sennet_PC_DLD},
  };
  const int accountType = Session::Inst().info.AccountType;
  // An unlisted device, or an account type other than 1 and 2, ends up with the guest code below.
  for (const Row& row : kRows)
    if (row.device == AppRoot::ClientType() && (accountType == 1 || accountType == 2))
      return accountType == 2 ? row.parlo : row.sennet;
  return Mobile_iOS_Guest;
}

int User::Viptype() const {
  // The end second itself still counts: an end of 1000 gives member_type at 1000 and 0 at 1001.
  return member_end_date < Clock::Inst().NowSeconds() ? 0 : member_type;
}

QString User::VipEndTime() const {
  return QDateTime::fromSecsSinceEpoch(member_end_date, Clock::Inst().Zone()).toString("yyyy-M-d");
}

QString User::AuthenticationSpriteName() const {
  return UIHelper::GetAttestationSprite(occupation, grade_old, IsAI(), gender, qu6);
}
