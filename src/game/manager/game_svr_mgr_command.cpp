/*
 * Builds the client's requests to the game-server manager and sends them down the FGW channel to
 * any server of that type. A search and an invitation each carry a hearer for their answer, while
 * withdrawals and replies to invitations go through Answers. The flag of a running search follows
 * the player's wish, not the server's reply, and the handler of the room notice reads it to turn
 * away a match he has left.
 */
#include "game/manager/game_svr_mgr_command.h"

#include "foundation/tools/utility_tools.h"
#include "game/invitations/invite_data.h"
#include "game/messages/game.pb.h"
#include "game/quality.h"
#include "game/session/answers.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/fgw_channel.h"
#include "net/messages/constcfg.pb.h"

using namespace proto::room;

// Slow answers are worth waiting for; a link that is lost answers at once. The ring of the invitation's form
// lasts a little longer.
static constexpr double kTimeOut = 9;

void GameSvrMgrCommand::SendMsgToGameSvrMgr(int messageId, const google::protobuf::MessageLite& request) {
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::GAME_SVR_MGR, ChannelMgr::kAnyServer,
                                       kTimeOut);
}

void GameSvrMgrCommand::SendMsgToGameSvrMgr(int messageId) {
  SendMsgToGameSvrMgr(messageId, QueryGameLockRequest());  // any empty message has no bytes
}

void GameSvrMgrCommand::InitGameSvrMgr() {
  // Room's trace has to be started before the answer comes: OnLogin adds a fact to its Room step,
  // and Mark gives up at such a step when the phase has no trace.
  Quality::Mark({{Quality::Room, Quality::RoomEventStar, Quality::Starts},
                 {Quality::Room, Quality::RoomLoginGameManageStar},
                 {Quality::Matching, Quality::MatchLoginGameManageStar}});
  LoginGameSvrMgrRequest request;
  request.set_support_fly_cutter(true);
  SendMsgToGameSvrMgr(RM_LOGIN_GAME_SVR_MGR_REQUEST, request);
}

void GameSvrMgrCommand::QueryLockInfo() {
  SendMsgToGameSvrMgr(RM_QUERY_GAME_LOCK_REQUEST);
}

void GameSvrMgrCommand::SendHearBeatToGameSvrMgr() {
  HeartBeatRequest request;
  request.set_client_time_us(UtilityTools::GetTimeStamp());  // seconds, whatever the field is called
  SendMsgToGameSvrMgr(RM_HEART_BEAT_REQUEST, request);
}

void GameSvrMgrCommand::FetchAllScenePlayerNum() {
  SendMsgToGameSvrMgr(RM_FETCH_ALL_FIELD_INFO_REQUEST);
}

bool GameSvrMgrCommand::LooksForGame() const {
  const FGWChannel* channel = ChannelMgr::Inst().getChannel(ChannelType::FGW);
  if (!channel) return false;
  // The login's answer may name a running game, and Resume then asks the game server for it. So
  // the question stays open until neither of the two requests is pending.
  const PendingRequests& open = channel->Pending();
  return open.TimeLeft(RM_LOGIN_GAME_SVR_MGR_REQUEST, ConstCfg::GAME_SVR_MGR) >= 0 ||
         open.TimeLeft(proto::game::GC_FETCH_GAME_ENV_REQUEST, ConstCfg::GAME_SVR) >= 0;
}

void GameSvrMgrCommand::ReqAutoMatching(int fieldId) {
  Quality::Mark({{Quality::Room, Quality::RoomMatchingStar}, {Quality::Matching, Quality::MatchStar}});
  AutoInviteRequest request;
  request.set_field_id(fieldId);
  request.set_is_pc(false);
  isMatching_ = true;
  // The hearer is bound to this search by its number. The first search holds 1; if the player
  // leaves and searches again, search_ is 2, and a late answer to the first fails the test
  // although isMatching_ is true again.
  ChannelMgr::Inst().SendFGWChannelMsg(
      RM_AUTO_INVITE_REQUEST, request, ConstCfg::GAME_SVR_MGR, ChannelMgr::kAnyServer, kTimeOut,
      HeardBy([this, search = ++search_](const FgwReply&) { return isMatching_ && search == search_; }));
}

void GameSvrMgrCommand::ReqExitMatching() {
  // Cleared before the request, so a room notice that crosses the cancel already finds the search
  // over. A new search sets the flag again, and that makes this cancel moot.
  isMatching_ = false;
  Answers::Inst().Withdraw(ConstCfg::GAME_SVR_MGR, ChannelMgr::kAnyServer, RM_AUTO_INVITE_CANCEL_REQUEST,
                           AutoInviteCancelRequest(), [this] { return isMatching_; });
}

void GameSvrMgrCommand::MakeRuleRequest(const ClientNegotiationInfo& negotiation,
                                        const proto::game::GameRule& rule) {
  InvitePlayerRequest request;
  // Without an invitee the field stays unset rather than 0.
  if (negotiation.has_invitee_uid()) request.set_invitee_uid(negotiation.invitee_uid());
  *request.mutable_rule() = rule;
  *request.mutable_negotiation_info() = negotiation;
  ChannelMgr::Inst().SendFGWChannelMsg(RM_INVITE_PLAYER_REQUEST, request, ConstCfg::GAME_SVR_MGR,
                                       ChannelMgr::kAnyServer, kTimeOut,
                                       HeardBy(InviteData::Inst().HearerOfAnswer()));
}

void GameSvrMgrCommand::InvitePlayerCancelRequest(qint64 sessionId) {
  proto::room::InvitePlayerCancelRequest request;
  request.set_session_id(sessionId);
  // The cancel names its session, so no later invitation can make it moot.
  Answers::Inst().Withdraw(ConstCfg::GAME_SVR_MGR, ChannelMgr::kAnyServer, RM_INVITE_PLAYER_CANCEL_REQUEST,
                           request, [] { return false; });
}

// Without a number it is about all that wait for a player's answer.
void GameSvrMgrCommand::CancelLostInvitation(std::function<bool()> isMoot) {
  Answers::Inst().Withdraw(ConstCfg::GAME_SVR_MGR, ChannelMgr::kAnyServer, RM_INVITE_PLAYER_CANCEL_REQUEST,
                           proto::room::InvitePlayerCancelRequest(), std::move(isMoot));
}

void GameSvrMgrCommand::GameRuleAnswerRequest(bool accept, qint64 sessionId) {
  // Noted before the answer goes out: withdrawing an invitation of our own afterwards must not bar
  // the way into the game accepted here. A refusal leaves the flag as it was.
  if (accept) InviteData::Inst().hasAccepted = true;
  proto::room::GameRuleAnswerRequest request;
  request.set_accept(accept);
  request.set_session_id(sessionId);
  Answers::Inst().Give(ConstCfg::GAME_SVR_MGR, ChannelMgr::kAnyServer, GC_GAME_RULE_ANSWER_REQUEST, request);
}
