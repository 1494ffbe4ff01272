#pragma once

#include <QString>

#include "engine/literals.h"
#include "foundation/config/show_type_manager.h"
#include "state/user.h"

// Where the picture is that the player uploaded as a head.
inline QString HeadAddress(const User& player) {
  return QString(ShowTypeManager::GetInstance().PCCustomHeaderUrl)
      .replace(u"{0}"_s, u"%1/%2"_s.arg(player.uid).arg(player.avatar_md5));
}
