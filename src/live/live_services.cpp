/*
 * Ties the live services to the network at start-up. Each server type gets a handler that passes
 * its replies to a method of a service singleton, some answers are allowed to come late, and the
 * hooks of the game and net layers are pointed at functions of the live code.
 */
#include "live/live_services.h"

#include "board/rooms/live_room.h"
#include "game/game_hooks.h"
#include "live/broadcast/broadcast_command.h"
#include "live/broadcast/broadcast_service.h"
#include "live/broadcast/live_info_mgr.h"
#include "live/broadcast/observer_server.h"
#include "live/legacy/betting.h"
#include "live/legacy/limit_svr.h"
#include "live/messages/broadcast_svr.pb.h"
#include "live/record_chess/live_net_events.h"
#include "live/sync/room_brocast_seq_mgr.h"
#include "net/gateway/fgw_net_events.h"
#include "net/messages/constcfg.pb.h"
#include "net/net_hooks.h"

namespace {

// Service is deduced from the method pointer. Only the pointer is captured, and Inst() is called
// anew for each reply.
template <class Service>
void HearLiveServer(int serverType, void (Service::*process)(int, int, const QByteArray&)) {
  FgwNetEvents::Inst().SetHandler(serverType, [process](const FgwReply& reply) {
    (Service::Inst().*process)(reply.result, reply.messageId, reply.body);
  });
}

using VisitProcess = void (BroadcastService::*)(int, int, const QByteArray&,
                                                const BroadcastService::Context&);
// Taken by methods whose signature also has the request's context; the overload above has no place
// for it.
void HearLiveServer(int serverType, VisitProcess process) {
  FgwNetEvents::Inst().SetHandler(serverType, [process](const FgwReply& reply) {
    (BroadcastService::Inst().*process)(reply.result, reply.messageId, reply.body, reply.context);
  });
}

// Each names its rooms, and whoever still looks at them is glad of it.
void WelcomeLateAnswers() {
  FgwNetEvents& events = FgwNetEvents::Inst();
  using namespace proto;
  // Names single messages rather than whole servers, so other late replies of these servers get no
  // welcome here.
  events.WelcomeLate(ConstCfg::BROADCAST_SVR_MGR,
                     {broadcast_svr_mgr::GET_HOME_ROOM_LIST, broadcast_svr_mgr::GET_ROOM_LIST_BY_TYPE,
                      broadcast_svr_mgr::GET_OB_PLAYER_COUNT});
  events.WelcomeLate(ConstCfg::BROADCAST_SVR, {broadcast_svr::GET_ROOM_INFO});
  events.WelcomeLate(ConstCfg::PC_BROADCAST_ADAPTOR, {broadcast::GET_WINRATE});
}

}  // namespace

void StartLiveServices() {
  HearLiveServer(ConstCfg::BROADCAST_SVR_MGR, &BroadcastService::BroadcastSvrMgrProcess);
  HearLiveServer(ConstCfg::BROADCAST_SVR, &BroadcastService::BroadcastSvrProcess);
  HearLiveServer(ConstCfg::PC_BROADCAST_ADAPTOR, &BroadcastService::BroadcastWinRateProcess);
  HearLiveServer(ConstCfg::OB_MEMBER_SVR, &ObserverServerService::ObserverSvrProcess);
  HearLiveServer(ConstCfg::SVR_TYPE_LIMIT_SVR, &LimitSvrService::Process);
  WelcomeLateAnswers();
  LiveNetEvents::Init();
  NetHooks::Inst().transitMessage = BetNetEvents::Dispatch;

  GameHooks::Inst().beatBroadcast = [](const proto::game::RoomKey& room) {
    // The beat carries the sequence number known at that moment, so it is looked up on each call
    // and not when the hook is set.
    BroadcastCommand::Inst().HeartBeatRequest(RoomBrocastSeqMgr::Inst().GetRoomBrocastSeq(room).BrocastSeq,
                                              room);
  };
  GameHooks::Inst().beatObserver = [](const proto::game::RoomKey& room) {
    ObserverServerCommand::Inst().USER_ROOM_HEARTBEAT(room);
  };
  LiveRoom::undoTakesTwoMoves = LiveInfo::UndoTakesTwoMoves;
}
