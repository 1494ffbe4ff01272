/*
 * Turns the AI game's structs into protobuf requests for the AI_SVR service and its answers into
 * events on Msgs. The request methods return nothing; results arrive in Process, which publishes
 * an event for a move or a start even when there is no usable body. No game state is kept here, so
 * the listener must match an answer to its question.
 */
#include "game/ai/ai_server.h"

#include "engine/gaps.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "game/messages/ai_svr.pb.h"
#include "net/codec/net_message.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "state/user_info_data.h"

using namespace proto::ai_svr;

void AIServer::SendMsgToGameSvr(int messageId, const google::protobuf::MessageLite& request) {
  // The AI may think for twenty seconds. A move that comes after its request was given up is lost.
  const double patience = messageId == AI_SVR_GET_NEXT_MOVE ? 25 : ChannelMgr::kTimeOut;
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::AI_SVR, 0, patience);
}

void AIServer::AI_INIT(const AIGameInitDto& game) {
  AIGameInitRequest request;
  request.set_uid(UserInfoData::Inst().Self->uid);
  request.set_ai_level(game.ai_level);
  request.set_board_size(game.board_size);
  request.set_handicap(game.handicap);
  request.set_player_color(game.player_color);
  SendMsgToGameSvr(AI_SVR_INIT, request);
}

void AIServer::AI_GET_NEXT_MOVE(const AIGetNextMoveDto& position) {
  GetNextMoveRequest request;
  // Copies the stones, so position need not outlive the call.
  request.mutable_set_pieces()->Assign(position.set_pieces.begin(), position.set_pieces.end());
  request.set_ai_level(position.ai_level);
  request.set_broad_size(position.board_size);
  request.set_next_color(position.next_color);
  request.set_round(position.round);
  SendMsgToGameSvr(AI_SVR_GET_NEXT_MOVE, request);
}

void AIServer::AI_LEAVE() {
  AIGameLeaveRequest request;
  request.set_uid(UserInfoData::Inst().Self->uid);
  SendMsgToGameSvr(AI_SVR_PLAYER_LEAVE, request);
}

void AIServer::Process(int result, int messageId, const QByteArray& body) {
  // A failure is only logged here; the branches below still run and tell the listener.
  if (result != 0) {
    const QString name = QString::fromStdString(AiSvrMessageID_Name(static_cast<AiSvrMessageID>(messageId)));
    Log::Error(MT::Game,
               u"AIServer Process msgID: %1 proto: %2 result: %3"_s.arg(messageId).arg(name).arg(result));
  } else {
    Log::Info(MT::Game, u"AIServer Process msgID: %1 result: %2"_s.arg(messageId).arg(result));
  }
  if (messageId == AI_SVR_GET_NEXT_MOVE) {
    // Also without an answer or with a damaged one: the game must go on.
    const auto reply = NetMessage::DecodeProto<GetNextMoveResponse>(body);
    // The default message has no ret, which is how UIAIGamingCtrl::AINextMove recognises a failure
    // and asks again.
    Msgs::Inst().Send(AIGameMsgID::SC_NEXT_MOVE, reply.value_or(GetNextMoveResponse()));
  } else if (messageId == AI_SVR_INIT) {
    // Also without an answer, then with -1: somebody waits for the game.
    const auto reply = NetMessage::DecodeProto<AIGameInitResponse>(body);
    // has_err_code is needed because an absent field reads as 0, and 0 means that the game may
    // start.
    const bool isAnswered = result == 0 && reply && reply->has_err_code();
    Msgs::Inst().Fire(AIGameMsgID::SC_GAME_INIT, MakeArgs(isAnswered ? int(reply->err_code()) : -1));
  } else {
    gaps::NoHandler(u"message %1"_s.arg(messageId));
  }
}
