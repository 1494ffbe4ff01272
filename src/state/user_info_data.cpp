/*
 * Ties the signed-in player's record to the session and answers questions about grade and results.
 * Sign-in copies the uid and account type into Self; log-out clears Self in place, and the login
 * flags with it.
 */
#include "state/user_info_data.h"

#include "foundation/config/game_url_config_manager.h"
#include "foundation/config/outside_facts.h"
#include "foundation/session.h"
#include "state/player_login_data_mgr.h"

void UserInfoData::Init() {
  // HasInst is asked at call time, since these functions may outlive the directory.
  OutsideFacts::Inst().selfCountry = [] { return HasInst() ? Inst().Self->country : 0; };
  OutsideFacts::Inst().selfIsGM = [] { return HasInst() && Inst().Self->IsGM; };
  connect(&Session::Inst(), &Session::SignedIn, this, [this] {
    Self->uid = Session::Inst().uid;
    Self->AccountType = Session::Inst().info.AccountType;
  });
  connect(&Session::Inst(), &Session::LoggedOut, this, [this] {
    Self->reset();
    PlayerLoginDataMgr::Inst().Reset();
  });
}

bool UserInfoData::ShowCombatCorner() const {
  return Self->grade_old < GameUrlConfigManager::GetInstance().Grade_ShowCorner;
}

bool UserInfoData::IsShowJinNang() const {
  return Self->grade_old < GameUrlConfigManager::GetInstance().Grade_ShowJinNang;
}

int UserInfoData::FirstWinLevel() const {
  // Draws count as games, so a player with nothing but two draws gets 2.
  const int games = Self->totalwin + Self->totallost + Self->totalequal;
  if (games == 0) return 1;
  if (Self->totalwin > 0) return 0;
  return games <= 2 ? 2 : 3;
}
