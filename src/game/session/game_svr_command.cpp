#include "game/session/game_svr_command.h"

#include <QDateTime>

#include "board/rooms/room_manage.h"
#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/log.h"
#include "foundation/tools/utility_tools.h"
#include "game/first_hearer.h"
#include "game/manager/game_svr_mgr_command.h"
#include "game/messages/game_counting.pb.h"
#include "game/messages/game_rematch.pb.h"
#include "game/messages/game_takeback.pb.h"
#include "game/messages/room.pb.h"
#include "game/quality.h"
#include "game/session/answers.h"
#include "game/session/game_requests.h"
#include "game/talk.h"
#include "net/codec/net_message.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "service_desk/messages/gm.pb.h"
#include "state/game_svr_mgr.h"
#include "ui/ui_manager.h"

using namespace proto::game;
using Kind = GameRequests::Kind;

namespace {

GameTimeData& Clocks() {
  return RoomManage::Inst().PlayRoomInst()->GetGameTime();
}

}  // namespace

struct KnownGame {
  quint64 game = GameSvrMgr::Inst().Chess_id;
  int seq = Clocks().GetCheckSyn().Seq;
  bool operator==(const KnownGame&) const = default;
};

namespace {

const FetchGameEnvResponse& GameIn(const FetchGameEnvResponse& reply) {
  return reply;
}
const FetchGameEnvResponse& GameIn(const ReconnectGameResponse& reply) {
  return reply.game_env();
}

bool IsOlderThan(const KnownGame& known, const FetchGameEnvResponse& env) {
  return env.chess_id() == known.game ? env.check_syn().syn_seq_id() < known.seq
                                      : env.room_create_time() < GameSvrMgr::Inst().createTime;
}

// With the state of the game that the request is about, as the server last named it.
template <class Request>
Request OnCurrentBoard() {
  Request request;
  request.mutable_check_syn()->set_syn_seq_id(Clocks().GetCheckSyn().Seq);
  return request;
}

template <class Request>
void Answer(int messageId, bool accept, Request request = {}) {
  request.set_accept(accept);
  GameRequests::Inst().Send(messageId, request, accept ? Kind::Yes : Kind::No);
}

}  // namespace

void GameSvrCommand::SendMsgToGameSvr(int messageId, const google::protobuf::MessageLite& request,
                                      double timeOut, RequestContext context) {
  const GameSvrMgr& server = GameSvrMgr::Inst();
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, server.Server_type, server.Server_id, timeOut,
                                       std::move(context));
}

void GameSvrCommand::SendMsgToGameSvr(int messageId) {
  SendMsgToGameSvr(messageId, proto::game::CalculateRequest());  // any empty message has no bytes
}

void GameSvrCommand::ReqReady() {
  Quality::Mark({{Quality::Room,
                  Quality::RoomLoginGameService,
                  Quality::Within,
                  {{"costTime", Quality::SinceLastEvent}}},
                 {Quality::Opening,
                  Quality::OpeneLoginGameService,
                  Quality::Within,
                  {{"costTime", Quality::SinceLastEvent}}}});
  Log::Info(MT::Game, u"GameCommand ReqReady"_s);
  SendMsgToGameSvr(GC_READY_REQUEST);
}

// Notices overtake a slow answer, which must not undo what they have brought.
template <class Reply>
void GameSvrCommand::AskForGame(int messageId) {
  const auto hear = [this, asked = KnownGame()](const FgwReply& reply) {
    if (reply.result != 0) {
      const bool isOnBoard =
          Clocks().GetGameState() == RoomGameStatus::RGS_PLAY;  // then a heartbeat asks again
      if (!isOnBoard && ChannelMgr::Inst().FGWChannelIsConnected()) FetchGameAgain();
      return isOnBoard;
    }
    const KnownGame known;
    if (known == asked) return true;
    const auto answer = NetMessage::DecodeProto<Reply>(reply.body);
    if (!answer || !IsOlderThan(known, GameIn(*answer))) return true;
    FetchGameAgain();
    return false;
  };
  SendMsgToGameSvr(messageId, proto::game::CalculateRequest(), kTimeOut, HeardBy(hear));
}

void GameSvrCommand::FetchGameEnvRequset() {
  if (!GameSvrMgr::Inst().Server_type) return GameSvrMgrCommand::Inst().QueryLockInfo();  // it knows where
  Log::Info(MT::Game, u"FetchGameEnvRequset GC_FETCH_GAME_ENV_REQUEST"_s);
  AskForGame<FetchGameEnvResponse>(GC_FETCH_GAME_ENV_REQUEST);
}

void GameSvrCommand::FetchGameAgain() {
  fetch_.Run(this, u"fetch"_s, [this] { FetchGameEnvRequset(); });
}

void GameSvrCommand::ReconnectGameEnvRequest() {
  Log::Info(MT::Game, u"ReconnectGameEnvRequest GC_RECONNECT_GAME_REQUEST"_s);
  AskForGame<ReconnectGameResponse>(GC_RECONNECT_GAME_REQUEST);
}

void GameSvrCommand::RecoverReadyRequest() {
  recover_.Run(this, u"recover"_s, [this] {
    Log::Info(MT::Game, u"RecoverReadyRequest GC_GAME_RECOVER_READY"_s);
    SendMsgToGameSvr(GC_GAME_RECOVER_READY);
  });
}

void GameSvrCommand::ReqSynGameTime() {
  // Seconds that took long to come are over.
  const auto hear = [sentAt = FrameLoop::Inst().Time()](const FgwReply& reply) {
    return reply.result != 0 || FrameLoop::Inst().Time() - sentAt < 2;
  };
  SendMsgToGameSvr(GC_FETCH_GAME_COUNTDOWN_REQUEST, proto::game::CalculateRequest(), kTimeOut, HeardBy(hear));
  Clocks().lastSendTimeStamp = UtilityTools::GetMillSecondsTimeStamp();
}

void GameSvrCommand::HeartBeatRequest() {
  proto::game::HeartBeatRequest request;
  request.set_client_time_us(
      UtilityTools::GetMillSecondsTimeStamp());  // milliseconds, whatever the field is called
  request.set_client_game_version(1);
  // A number from before the last move says nothing about the board after it.
  const auto hear = [asked = KnownGame()](const FgwReply& reply) {
    return reply.result != 0 || asked == KnownGame();
  };
  SendMsgToGameSvr(GC_HEART_BEAT_REQUEST, request, GameConfigMgr::Inst().GameSvrHeartBeatOutOfTime,
                   HeardBy(hear));
  Log::Debug(MT::Gaming, u"Gamingview GC_HEART_BEAT_REQUEST"_s);
}

void GameSvrCommand::GameRuleRequest(std::optional<qint64> sessionId, const proto::game::GameRule& rule) {
  proto::room::ChangeGameRuleRequest request;
  if (sessionId) request.set_session_id(*sessionId);
  *request.mutable_rule() = rule;
  SendMsgToGameSvr(proto::room::GC_CHANGE_GAME_RULE_REQUEST, request);
}

void GameSvrCommand::GameRuleAnswerRequest(bool) {
  SendMsgToGameSvr(proto::room::GC_GAME_RULE_ANSWER_REQUEST);
}

void GameSvrCommand::GameSetPieceRequest(int x, int y, int color) {
  auto request = OnCurrentBoard<SetPieceRequest>();
  request.set_x(x);
  request.set_y(y);
  request.set_color(static_cast<proto::game::StoneColor>(color));
  Log::Info(MT::Gaming, u"GameSetPiece x: %1 y: %2 color: %3 seq: %4"_s.arg(x).arg(y).arg(color).arg(
                            request.check_syn().syn_seq_id()));
  GameRequests::Inst().Send(GC_SET_PIECE_REQUEST, request, Kind::Deed);
}

void GameSvrCommand::GameSkipSetPieceRequest() {
  GameRequests::Inst().Send(GC_SKIP_SET_PIECE_REQUEST, OnCurrentBoard<SkipSetPieceRequest>(), Kind::Deed);
}

void GameSvrCommand::GameUndoSetPieceRequest() {
  GameRequests::Inst().Send(GC_UNDO_SET_PIECE_REQ_REQUEST, OnCurrentBoard<UndoSetPieceRequest>(),
                            Kind::Question);
}

void GameSvrCommand::UndoSetPieceAnswerRequest(bool accept) {
  Answer<proto::game::UndoSetPieceAnswerRequest>(GC_UNDO_SET_PIECE_ANSWER_REQUEST, accept);
}

void GameSvrCommand::CalculateRequest() {
  Log::Info(MT::Game, u"GameCommand CaculateRequest"_s);
  GameRequests::Inst().Send(GC_CALCULATE_REQUEST, proto::game::CalculateRequest(), Kind::Question);
}

void GameSvrCommand::CalculateAnswerRequest(bool accept, CalculateProcessType type) {
  proto::game::CalculateAnswerRequest request;
  request.set_type(type);
  Answer(GC_CALCULATE_ANSWER_REQUEST, accept, request);
}

void GameSvrCommand::ForceCalculateRequest() {
  SendMsgToGameSvr(GC_FORCE_CALCULATE_REQUEST);
}

void GameSvrCommand::AIJudgeRequest() {
  constexpr double kEngineTime = 95;  // its verdict on a hard position takes a while
  const auto hear = [game = GameSvrMgr::Inst().Chess_id](const FgwReply&) {
    return game == GameSvrMgr::Inst().Chess_id;
  };
  SendMsgToGameSvr(GC_AI_JUDGE_REQUEST, OnCurrentBoard<AiJudgeRequest>(), kEngineTime, HeardBy(hear));
}

void GameSvrCommand::AIJudgePBTest(const AiJudgeParam& request) {
  ChannelMgr::Inst().SendFGWChannelMsg(GC_AI_JUDGE_DEBUG_REQUEST, request, ConstCfg::GAME_SVR, 1);
}

void GameSvrCommand::Resign() {
  GameRequests::Inst().Send(GC_GIVE_UP_REQUEST, GiveUpRequest(), Kind::Deed);
}

void GameSvrCommand::DrawRequest() {
  GameRequests::Inst().Send(GC_DRAW_REQUEST, proto::game::DrawRequest(), Kind::Question);
}

void GameSvrCommand::AnswerDrawRequset(bool accept) {
  Answer<DrawAnswerRequest>(GC_DRAW_ANSWER_REQUEST, accept);
}

void GameSvrCommand::PosJudgeRequst(const QString& status, int boardSize, int curStoneColor,
                                    const QString& komi, int blackCapture, int whiteCapture) {
  // The judgement comes after the reply, and a hard position takes its time.
  UIManager::Inst().ShowLoadRing(7, [] { UIManager::Inst().ShowFloatOnTip(u"形势还在计算，请稍候"_s); });
  JudgmentFormsRequest request;
  request.set_status(status.toStdString());
  request.set_komi(komi.toStdString());
  request.set_black_capture(blackCapture);
  request.set_white_capture(whiteCapture);
  request.set_board_size(boardSize);
  request.set_cur_stone_color(curStoneColor);
  SendMsgToGameSvr(GC_JUDGMENT_FORMS_REQUEST, request);
}

void GameSvrCommand::XuZhanRequest() {
  ++rematch_;
  SendMsgToGameSvr(GC_CONTINUE_GAME_REQUEST);
}

void GameSvrCommand::OnXuZhanInvitedRequest(bool accept) {
  const GameSvrMgr& server = GameSvrMgr::Inst();
  ContinueGameAnswerRequest request;
  request.set_accept(accept);
  Answers::Inst().Give(server.Server_type, server.Server_id, GC_CONTINUE_GAME_ANSWER_REQUEST, request);
}

void GameSvrCommand::CancelXuZhanRequest() {
  const GameSvrMgr& server = GameSvrMgr::Inst();
  Answers::Inst().Withdraw(server.Server_type, server.Server_id, GC_CONTINUE_GAME_CANCEL,
                           ContinueGameCancelRequest(), [this, rematch = rematch_, game = server.Chess_id] {
                             return rematch != rematch_ || game != GameSvrMgr::Inst().Chess_id;
                           });
}

void GameSvrCommand::CallWebMasterRequst(int roomId, qint64 uid, qint64 opponentUid, int reason,
                                         const QString& text) {
  constexpr int kComplaint = 1;
  constexpr qint64 kTicksOfEpoch = 621355968000000000;  // from year 1 to 1970, in 100 ns
  const QDateTime now = Clock::Inst().Now();
  proto::gm::UserComplaintRequest request;
  request.set_uid(uid);
  RoomKey* key = request.mutable_room_key();
  key->set_server_type(GameSvrMgr::Inst().Server_type);
  key->set_server_id(1);
  key->set_room_id(roomId);
  key->set_create_time(kTicksOfEpoch + (now.toMSecsSinceEpoch() + now.offsetFromUtc() * 1000LL) * 10000);
  request.set_reason((QString::number(reason) + text).toStdString());
  request.set_user_name(std::to_string(opponentUid));
  SendMsgToGameSvr(kComplaint, request);
}
