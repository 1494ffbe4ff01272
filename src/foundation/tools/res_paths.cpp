/*
 * Picks the landscape background folder for the PC UI, else portrait.
 */
#include "foundation/tools/res_paths.h"

#include "platform/profile.h"

QString VnuiGameResPath::GameBackgroundPath() {
  return AppRoot::IsPCUI() ? "Texture/GameBackground/LandScape/" : "Texture/GameBackground/Portrait/";
}
