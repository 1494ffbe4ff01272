#include "game/session/game_svr_command.h"

#include <QDateTime>

#include "board/rooms/room_manage.h"
#include "engine/clock.h"
#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/log.h"
#include "foundation/tools/utility_tools.h"
#include "game/messages/game_counting.pb.h"
#include "game/messages/game_rematch.pb.h"
#include "game/messages/game_takeback.pb.h"
#include "game/messages/room.pb.h"
#include "game/quality.h"
#include "game/session/answers.h"
#include "game/talk.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "service_desk/messages/gm.pb.h"
#include "state/game_svr_mgr.h"
#include "ui/ui_manager.h"

using namespace proto::game;

namespace {

GameTimeData& Clocks() {
  return RoomManage::Inst().PlayRoomInst()->GetGameTime();
}

// With the state of the game that the request is about, as the server last named it.
template <class Request>
Request OnCurrentBoard() {
  Request request;
  request.mutable_check_syn()->set_syn_seq_id(Clocks().GetCheckSyn().Seq);
  return request;
}

}  // namespace

void GameSvrCommand::SendMsgToGameSvr(int messageId, const google::protobuf::MessageLite& request,
                                      double timeOut) {
  const GameSvrMgr& server = GameSvrMgr::Inst();
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, server.Server_type, server.Server_id, timeOut);
}

void GameSvrCommand::SendMsgToGameSvr(int messageId) {
  SendMsgToGameSvr(messageId, proto::game::CalculateRequest());  // any empty message has no bytes
}

template <class Reply, class Request>
void GameSvrCommand::Answer(int messageId, Request request, bool accept) {
  request.set_accept(accept);
  const GameSvrMgr& server = GameSvrMgr::Inst();
  Answers::Inst().Give<Reply>(server.Server_type, server.Server_id, messageId, request);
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

void GameSvrCommand::FetchGameEnvRequset() {
  Log::Info(MT::Game, u"FetchGameEnvRequset GC_FETCH_GAME_ENV_REQUEST"_s);
  SendMsgToGameSvr(GC_FETCH_GAME_ENV_REQUEST);
}

void GameSvrCommand::ReconnectGameEnvRequest() {
  Log::Info(MT::Game, u"ReconnectGameEnvRequest GC_RECONNECT_GAME_REQUEST"_s);
  SendMsgToGameSvr(GC_RECONNECT_GAME_REQUEST);
}

void GameSvrCommand::RecoverReadyRequest() {
  recover_.Run(this, u"recover"_s, [this] {
    Log::Info(MT::Game, u"RecoverReadyRequest GC_GAME_RECOVER_READY"_s);
    SendMsgToGameSvr(GC_GAME_RECOVER_READY);
  });
}

void GameSvrCommand::ReqSynGameTime() {
  SendMsgToGameSvr(GC_FETCH_GAME_COUNTDOWN_REQUEST);
  Clocks().lastSendTimeStamp = UtilityTools::GetMillSecondsTimeStamp();
}

void GameSvrCommand::HeartBeatRequest() {
  proto::game::HeartBeatRequest request;
  request.set_client_time_us(
      UtilityTools::GetMillSecondsTimeStamp());  // milliseconds, whatever the field is called
  request.set_client_game_version(1);
  SendMsgToGameSvr(GC_HEART_BEAT_REQUEST, request, GameConfigMgr::Inst().GameSvrHeartBeatOutOfTime);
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
  stone_ = request;
  gameOfStone_ = GameSvrMgr::Inst().Chess_id;
  stoneIsLost_ = false;
  SendMsgToGameSvr(GC_SET_PIECE_REQUEST, request);
}

bool GameSvrCommand::PutLostStone() {
  if (!std::exchange(stoneIsLost_, false)) return false;
  if (Clocks().GetGameState() != RoomGameStatus::RGS_PLAY || gameOfStone_ != GameSvrMgr::Inst().Chess_id ||
      stone_.check_syn().syn_seq_id() != Clocks().GetCheckSyn().Seq)
    return false;
  Log::Info(MT::Gaming, u"GameSetPiece again"_s);
  SendMsgToGameSvr(GC_SET_PIECE_REQUEST, stone_);
  return true;
}

void GameSvrCommand::GameSkipSetPieceRequest() {
  SendMsgToGameSvr(GC_SKIP_SET_PIECE_REQUEST, OnCurrentBoard<SkipSetPieceRequest>());
}

void GameSvrCommand::GameUndoSetPieceRequest() {
  SendMsgToGameSvr(GC_UNDO_SET_PIECE_REQ_REQUEST, OnCurrentBoard<UndoSetPieceRequest>());
}

void GameSvrCommand::UndoSetPieceAnswerRequest(bool accept) {
  Answer<UndoSetPieceAnswerResponse>(GC_UNDO_SET_PIECE_ANSWER_REQUEST,
                                     proto::game::UndoSetPieceAnswerRequest(), accept);
}

void GameSvrCommand::CalculateRequest() {
  Log::Info(MT::Game, u"GameCommand CaculateRequest"_s);
  SendMsgToGameSvr(GC_CALCULATE_REQUEST);
}

void GameSvrCommand::CalculateAnswerRequest(bool accept, CalculateProcessType type) {
  proto::game::CalculateAnswerRequest request;
  request.set_type(type);
  Answer<CalculateAnswerResponse>(GC_CALCULATE_ANSWER_REQUEST, request, accept);
}

void GameSvrCommand::ForceCalculateRequest() {
  SendMsgToGameSvr(GC_FORCE_CALCULATE_REQUEST);
}

void GameSvrCommand::AIJudgeRequest() {
  SendMsgToGameSvr(GC_AI_JUDGE_REQUEST, OnCurrentBoard<AiJudgeRequest>());
}

void GameSvrCommand::AIJudgePBTest(const AiJudgeParam& request) {
  ChannelMgr::Inst().SendFGWChannelMsg(GC_AI_JUDGE_DEBUG_REQUEST, request, ConstCfg::GAME_SVR, 1);
}

void GameSvrCommand::Resign() {
  SendMsgToGameSvr(GC_GIVE_UP_REQUEST);
}

void GameSvrCommand::DrawRequest() {
  SendMsgToGameSvr(GC_DRAW_REQUEST);
}

void GameSvrCommand::AnswerDrawRequset(bool accept) {
  Answer<DrawAnswerResponse>(GC_DRAW_ANSWER_REQUEST, DrawAnswerRequest(), accept);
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
  SendMsgToGameSvr(GC_CONTINUE_GAME_REQUEST);
}

void GameSvrCommand::OnXuZhanInvitedRequest(bool accept) {
  Answer<ContinueGameAnswerResponse>(GC_CONTINUE_GAME_ANSWER_REQUEST, ContinueGameAnswerRequest(), accept);
}

void GameSvrCommand::CancelXuZhanRequest() {
  SendMsgToGameSvr(GC_CONTINUE_GAME_CANCEL);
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
