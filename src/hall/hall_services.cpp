#include "hall/hall_services.h"

#include "hall/main_page/hall_hooks.h"
#include "hall/main_page/moderator_permission.h"
#include "net/gateway/fgw_net_events.h"
#include "net/messages/constcfg.pb.h"
#include "players/players_hooks.h"

void StartHallServices() {
  FgwNetEvents::Inst().SetHandler(ConstCfg::GM_SVR, [](const FgwReply& reply) {
    ModeratorPermission::OnReply(reply.result, reply.messageId, reply.body);
  });
  HallHooks::Inst().askPermission = &ModeratorPermission::Ask;
  PlayersHooks::Inst().askPermission = &ModeratorPermission::Ask;
}
