/*
 * Connects the versus mode to the rest of the program. StartProblemsVersusServices gives four
 * servers a handler that passes their replies to the matching service, adds two requests to what
 * is sent after login, and fills the hooks by which other code enters a battle room or opens an
 * invitation. The other two functions serve it as callbacks, one for a battle still running and
 * one for the logout. All state lives in shared singletons, so what must not reach the next user
 * has to be cleared in ForgetBattles.
 */
#include "problems_versus/problems_versus_services.h"

#include "engine/frame_loop.h"
#include "foundation/session.h"
#include "game/first_hearer.h"
#include "game/game_hooks.h"
#include "net/gateway/fgw_net_events.h"
#include "net/messages/constcfg.pb.h"
#include "net/net_hooks.h"
#include "problems_versus/battle/grinder_question_game_svr_service.h"
#include "problems_versus/battle/grinder_qustion_game_svr_command.h"
#include "problems_versus/matching/game_ldvs_mgr_service.h"
#include "problems_versus/matching/lad_invite_data.h"
#include "problems_versus/matching/lad_svr_command.h"
#include "problems_versus/matching/lad_svr_service.h"
#include "problems_versus/messages/game_ldvs_mgr.pb.h"
#include "problems_versus/messages/game_skill.pb.h"
#include "problems_versus/skills/game_skill_service.h"
#include "problems_versus/skills/skill_manager_data.h"

namespace {

// With leftRoom at 7, a call back into room 7 is answered with an exit and the stored address
// stays as it was; a call into room 8 is stored and entered.
void ResumeBattle(int roomId, int serverId) {
  if (roomId == GrinderQuestionData::Inst().leftRoom)  // said while the link was down
    return GrinderQustionGameSvrCommand::Inst().ExitRoomRequest(roomId, serverId);
  GrinderQuestionData::Inst().RoomID = roomId;
  GrinderQuestionData::Inst().SvrID = serverId;
  GrinderQustionGameSvrCommand::Inst().EnterRoomRequest(roomId, serverId);
}

void ForgetBattles() {
  GrinderQuestionData::Inst().GamingIsEnd = true;
  GrinderQuestionData::Inst().openReport.reset();
  // Signing out is not leaving the race: with leftRoom at 0 the player is led back into it after
  // the next login.
  GrinderQuestionData::Inst().leftRoom = GrinderQuestionData::Inst().openCard = 0;
  LADInviteData::Inst().IsInInviteRoom = false;
  LADSvrCommand::Inst().ForgetWithdrawals();
  SkillManagerData::Inst().leftNumDic.clear();
  SkillManagerData::Inst().isCanUseDic.clear();
  // A gift of cards is announced with a delay, which could otherwise run out after the logout.
  FrameLoop::Inst().CancelAll(&GameSkillService::Inst());
  FrameLoop::Inst().CancelAll(&GrinderQuestionGameSvrService::Inst());
}

}  // namespace

void StartProblemsVersusServices() {
  FgwNetEvents& events = FgwNetEvents::Inst();
  events.WelcomeLate(ConstCfg::SVR_TYPE_GAME_MATCH, {gms::GMS_FETCH_FIELD_CFG_REQUEST});
  events.WelcomeLate(ConstCfg::SVR_TYPE_GAME_LDVS_MGR, {proto::game_ldvs_mgr::LDVS_MGR_GET_PLAYER_COUNT});
  events.WelcomeLate(ConstCfg::SVR_TYPE_GAME_SKILL, {proto::game_skill::MTID_FETCH_ALL_SKILL_CARD});
  // A one-time hearer, such as the one in LookForRoom, sees the reply first and decides whether
  // the service gets it.
  events.SetHandler(ConstCfg::SVR_TYPE_GAME_MATCH, [](const FgwReply& reply) {
    if (HearFirst(reply))
      LADSvrService::Inst().LADSvrServiceProcess(reply.result, reply.messageId, reply.body);
  });
  events.SetHandler(ConstCfg::SVR_TYPE_GAME_LDVS, [](const FgwReply& reply) {
    GrinderQuestionGameSvrService::Inst().Process(reply.result, reply.messageId, reply.body, reply.context);
  });
  events.SetHandler(ConstCfg::SVR_TYPE_GAME_LDVS_MGR, [](const FgwReply& reply) {
    GameLdvsMgrService::Inst().GameLdvsMgrServiceProcess(reply.result, reply.messageId, reply.body);
  });
  events.SetHandler(ConstCfg::SVR_TYPE_GAME_SKILL, [](const FgwReply& reply) {
    GameSkillService::Inst().Process(reply.result, reply.messageId, reply.body);
  });

  // An invite room that is still open on the server comes back this way after a login.
  NetHooks::Inst().SetAfterLogin(AfterLogin::VersusStatus,
                                 [] { LADSvrCommand::Inst().QueryStatuesRequest(); });
  NetHooks::Inst().SetAfterLogin(AfterLogin::VersusConfig, [] { LADSvrCommand::Inst().FecthGameConfig(); });
  GameHooks::Inst().enterVersusRoom = ResumeBattle;
  GameHooks::Inst().isInVersusInviteRoom = [] { return LADInviteData::Inst().IsInInviteRoom; };
  GameHooks::Inst().openVersusInvite = [](const auto& invitation) {
    LADInviteData::Inst().OpenLADInviteTip(invitation);
  };
  QObject::connect(&Session::Inst(), &Session::LoggedOut, &GameSkillService::Inst(), ForgetBattles);
}
