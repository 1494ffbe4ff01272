/*
 * Connects the players' services to the network and the login. StartPlayersServices registers one
 * handler for each of four server types, then fills the hooks through which other parts call these
 * services. The lambdas look a service up with Inst() at the time of the call, so they hold no
 * pointer to it.
 */
#include "players/players_services.h"

#include "foundation/msgs.h"
#include "http/cgi/cgi_maker.h"
#include "login/login_hooks.h"
#include "net/gateway/fgw_net_events.h"
#include "net/messages/constcfg.pb.h"
#include "net/native/nexa_service.h"
#include "net/net_hooks.h"
#include "players/friends/friend_svr.h"
#include "players/friends/user_info_svr.h"
#include "players/messages/friends.pb.h"
#include "players/messages/online_state.pb.h"
#include "players/messages/userinfo.pb.h"
#include "players/presence/online_svr.h"
#include "players/presence/states_svr_command.h"
#include "players/profile/profile_service.h"
#include "players/profile/user_info_panel_svr.h"

namespace {

void HearServers() {
  FgwNetEvents::Inst().SetHandler(ConstCfg::ONLINE_STATE_SVR, [](const FgwReply& reply) {
    OnlineSvrService::Inst().OnlineSvrServiceProcess(reply);
  });
  FgwNetEvents::Inst().SetHandler(ConstCfg::SVR_TYPE_USER_INFO_PANEL_SVR, [](const FgwReply& reply) {
    UserInfoPanelSvr::Inst().UserInfoPanelSvrServiceProcess(reply.result, reply.messageId, reply.body);
  });
  FgwNetEvents::Inst().SetHandler(ConstCfg::USERINFO_SVR, [](const FgwReply& reply) {
    UserInfoSvrService::Inst().Process(reply.result, reply.messageId, reply.body);
  });
  // Gets the whole reply, because FriendRspService also needs its context and whether it is late.
  FgwNetEvents::Inst().SetHandler(ConstCfg::SVR_TYPE_FRIEND_SVR,
                                  [](const FgwReply& reply) { FriendRspService::Inst().Process(reply); });

  FgwNetEvents::Inst().WelcomeLate(ConstCfg::ONLINE_STATE_SVR, {proto::online_state::LOGIN_REQUEST});
  FgwNetEvents::Inst().WelcomeLate(ConstCfg::USERINFO_SVR,
                                   {proto::userinfo::MTID_CS_FETCH_USERINFO_LIST_BY_UID});
  // Adds and deletes are not among the late replies: a change without an answer is settled by a
  // look at the list. A late list may have lost its context, and Process then takes it for both
  // purposes.
  FgwNetEvents::Inst().WelcomeLate(ConstCfg::SVR_TYPE_FRIEND_SVR, {proto::friends::MTID_FETCH_FOLLOW_LIST,
                                                                   proto::friends::MTID_FETCH_PLAYER_STATUS});
}

void FillHooks() {
  // Shared by the step after login and by CGIMaker, so both send the same report.
  const auto reportStates = [] { StatesSvrCommand::Inst().ReportPlayerStates(); };
  NetHooks& net = NetHooks::Inst();
  net.SetAfterLogin(AfterLogin::PresenceLogin, [] { OnlineSvrCommand::Inst().Online_state_LoginRequest(); });
  net.SetAfterLogin(AfterLogin::GradeWithDevice, [] { ProfileService::Inst().RepeortGradeWithDevice(); });
  net.SetAfterLogin(AfterLogin::OnlineState, reportStates);
  net.reportPresence = [] { OnlineSvrCommand::Inst().Online_state_ReportRequest(); };
  CGIMaker::SetStatesReporter(reportStates);

  LoginHooks& login = LoginHooks::Inst();
  login.requestUpdateSelfInfo = [] { ProfileService::Inst().RequestUpdateSelfInfo(); };
  login.updateSelfInfo = [] { ProfileService::Inst().UpdateSelfInfo(); };
  login.updateSelfIPRequest = [] { ProfileService::Inst().UpdateSelfIPRequest(); };
  login.getPlayerPersonalRequest = [](int source) {
    UserInfoPanelSvrCommand::Inst().GetPlayerPersonalRequest(source);
  };
}

}  // namespace

// Until this has run, replies from these servers find no handler of the players' services, so it
// belongs before the first request.
void StartPlayersServices() {
  HearServers();
  FillHooks();
}
