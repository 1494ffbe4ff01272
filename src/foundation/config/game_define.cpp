/*
 * Looks both app ids up in Endpoints anew on each call.
 */
#include "foundation/config/game_define.h"

#include "foundation/endpoints.h"

QString GameDefine::ParloAppId() {
  return Endpoints::Text(Endpoint::ParloAppId);
}
QString GameDefine::XJAppId() {
  return Endpoints::Text(Endpoint::XJAppId);
}
