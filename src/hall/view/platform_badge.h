#pragma once

#include "engine/literals.h"
#include "state/user_info_data.h"

// What the own account was signed in with.
struct PlatformBadge {
  QString picture, name;

  static PlatformBadge Own() {
    switch (UserInfoData::Inst().Self->AccountType) {
      case 1:
        return {u"Badges/sennet"_s, u"Sennet 账号"_s};
      case 3:
        return {u"user"_s, u"游客"_s};
      default:
        return {u"Badges/parlo"_s, u"Parlo 账号"_s};
    }
  }
};
