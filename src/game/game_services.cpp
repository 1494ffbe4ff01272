/*
 * Routes the replies of four server types to the services that read them, and ties a player's game
 * state to his session. Every such reply first passes HearFirst, so a hearer sent along as a
 * request's context can settle it alone; otherwise its result, message id and body go on to the
 * service. The same start-up step fills the slots through which chat, login and network code reach
 * the game. On logout the clocks, the players, the last result and the heartbeat rooms are dropped
 * together.
 */
#include "game/game_services.h"

#include "chat/chat_slots.h"
#include "foundation/session.h"
#include "game/ai/ai_server.h"
#include "game/first_hearer.h"
#include "game/invitations/invite_data.h"
#include "game/manager/game_svr_mgr_service.h"
#include "game/room/heartbeat_manager.h"
#include "game/room/member_list_rsp_service.h"
#include "game/session/game_result_data.h"
#include "game/session/game_svr_command.h"
#include "game/session/handlers.h"
#include "game/session/player_mgr.h"
#include "login/login_hooks.h"
#include "net/gateway/fgw_net_events.h"
#include "net/messages/constcfg.pb.h"
#include "net/net_hooks.h"
#include "players/messages/user_list_room.pb.h"
#include "state/game_svr_mgr.h"
#include "state/game_timer_manager.h"

// Nothing of a game goes on without its player.
static void FreeGame() {
  OurClocks().SetGameState(RoomGameStatus::RGS_FREE);
}

static void ForgetPlayer() {
  FreeGame();
  PlayerMgr::Inst().game_users.clear();
  GameResultData::Inst().PlayerGameResult = {};
  HeartbeatManager::Inst().ForgetRooms();
}

// Needs both players of the game: while either is unknown, nothing is sent. The room is the one
// that GameSvrMgr holds at the moment of the call.
static void ComplainOfAdvertisement(const QString& text) {
  const GameUserInfoPtr self = PlayerMgr::Inst().SelfUserInfo(),
                        opponent = PlayerMgr::Inst().OpponentUserInfo();
  if (!self || !opponent) return;
  GameSvrCommand::Inst().CallWebMasterRequst(GameSvrMgr::Inst().GetRoomKey().room_id(), self->uid(),
                                             opponent->uid(), 0, text);
}

void StartGameServices() {
  ChatSlots::Inst().complainOfAdvertisement = ComplainOfAdvertisement;
  FgwNetEvents& events = FgwNetEvents::Inst();
  // The stored handler keeps its own copy of `process`. `events` is held by reference only in this
  // helper, which is done when StartGameServices returns.
  const auto hear = [&events](int serverType, auto process) {
    events.SetHandler(serverType, [process](const FgwReply& reply) {
      if (HearFirst(reply)) process(reply.result, reply.messageId, reply.body);
    });
  };
  hear(ConstCfg::GAME_SVR, [](int result, int id, const QByteArray& body) {
    GameSvrService::Inst().GameSvrProcess(result, id, body);
  });
  hear(ConstCfg::GAME_SVR_MGR, [](int result, int id, const QByteArray& body) {
    GameSvrMgrService::Inst().GameSvrMgrProcess(result, id, body);
  });
  hear(ConstCfg::AI_SVR,
       [](int result, int id, const QByteArray& body) { AIServer::Inst().Process(result, id, body); });
  hear(ConstCfg::SVR_TYPE_ROOM_USER_LIST_SVR, [](int result, int id, const QByteArray& body) {
    MemberListRspService::Inst().Process(result, id, body);
  });
  // Who comes back into his game, who plays where, and who is in a room that the answer names.
  events.WelcomeLate(ConstCfg::GAME_SVR_MGR,
                     {proto::room::RM_LOGIN_GAME_SVR_MGR_REQUEST, proto::room::RM_QUERY_GAME_LOCK_REQUEST,
                      proto::room::RM_FETCH_ALL_FIELD_INFO_REQUEST});
  events.WelcomeLate(ConstCfg::SVR_TYPE_ROOM_USER_LIST_SVR,
                     {proto::user_list_room::SUBSCRIBE_ROOM, proto::user_list_room::FETCH_ROOM_LIST});
  GameTimerManager::Inst();
  InviteData::Inst();  // hears invitations from now on
  LoginHooks::Inst().gameInvite = [](const QString& extraJson) { InviteData::Inst().GameInvite(extraJson); };
  // HeartbeatManager is the context object of the connection, so Qt drops the connection if that
  // object is destroyed.
  QObject::connect(&Session::Inst(), &Session::LoggedOut, &HeartbeatManager::Inst(), ForgetPlayer);
  NetHooks::Inst().freeGameClocks = FreeGame;
}
