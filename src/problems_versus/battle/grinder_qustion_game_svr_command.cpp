#include "problems_versus/battle/grinder_qustion_game_svr_command.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "problems/waiting.h"

namespace {

void SendToBattleRoom(int messageId, const google::protobuf::MessageLite& request) {
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::SVR_TYPE_GAME_LDVS,
                                       GrinderQuestionData::Inst().SvrID, kProblemPatience,
                                       std::make_shared<double>(FrameLoop::Inst().Time()));
}

template <class Request>
void SendCard(int messageId) {
  GrinderQuestionData& battle = GrinderQuestionData::Inst();
  battle.openCard = messageId;
  const ldvs::Question& counted = battle.IgnoreHideTimeCurQuestion.question();
  Request request;
  *request.mutable_room_key() = battle.EnterRoomResponse.room_key();
  ldvs::CheckExer* check = request.mutable_exercise_idx();
  if (counted.has_idx()) check->set_exercise_idx(counted.idx());
  SendToBattleRoom(messageId, request);
}

}  // namespace

void GrinderQustionGameSvrCommand::EnterRoomRequest(int roomId, int svrID) {
  Log::Info(u"GrinderQustionGameSvrCommand EnterRoomRequest roomId: %1 svrID: %2"_s.arg(roomId).arg(svrID));
  ldvs::EnterRoomRequest request;
  request.set_room_id(roomId);
  SendToBattleRoom(ldvs::LDVS_ENTER_ROOM_REQUEST, request);
}

void GrinderQustionGameSvrCommand::ExitRoomRequest(int roomId, int svrID) {
  Log::Info(u"GrinderQustionGameSvrCommand ExitRoomRequest roomId: %1 svrID: %2"_s.arg(roomId).arg(svrID));
  ldvs::ExitRoomRequest request;
  request.set_room_id(roomId);
  SendToBattleRoom(ldvs::LDVS_EXIT_ROOM_REQUEST, request);
}

void GrinderQustionGameSvrCommand::HeartBeatRequest() {
  SendToBattleRoom(ldvs::LDVS_HEART_BEAT_REQUEST, ldvs::HeartBeatRequest());
}

void GrinderQustionGameSvrCommand::ReportAnswerResultRequest(const ldvs::ReportAnswerResultRequest& req) {
  Log::Info(u"ReportAnswerResultRequest roomID: %1 index: %2 result: %3"_s.arg(req.room_id())
                .arg(req.answer_result().idx())
                .arg(req.answer_result().answer_result()));
  SendToBattleRoom(ldvs::LDVS_REPORT_ANSWER_RESULT_REQUEST, req);
}

void GrinderQustionGameSvrCommand::ReportAgreeRestartRequest(const ldvs::AgreeRestartRequest& req) {
  SendToBattleRoom(ldvs::LDVS_AGREE_RESTART_REQUEST, req);
  Log::Info(u"ReportAgreeRestartRequest SUCCESS "_s);
}

void GrinderQustionGameSvrCommand::SetPieceRequest(const ldvs::SetPieceRequest& req) {
  Log::Info(u"SetPieceRequest roomid%1_x_%2_y_%3"_s.arg(req.exercise_idx().exercise_idx())
                .arg(req.set_piece().x())
                .arg(req.set_piece().y()));
  SendToBattleRoom(ldvs::LDVS_SET_PIECE, req);
}

void GrinderQustionGameSvrCommand::FengHuangNiePanRequest() {
  const ldvs::Question& shown = GrinderQuestionData::Inst().CurQuestion.question();
  Log::Info(u"FengHuangNiePanRequest:%1&%2"_s.arg(shown.eid()).arg(shown.idx()));
  SendCard<ldvs::FengHuangNiePanRequest>(ldvs::LDVS_FENG_HUANG_NIE_PAN);
}

void GrinderQustionGameSvrCommand::QiShenFuTiRequest() {
  SendCard<ldvs::QiShenFuTiRequest>(ldvs::LDVS_QI_SHEN_FU_TI);
}

void GrinderQustionGameSvrCommand::YiHuaJieMuRequest() {
  SendCard<ldvs::YiHuaJieMuRequest>(ldvs::LDVS_YI_HUA_JIE_MU);
}

void GrinderQustionGameSvrCommand::DouZhuanXingYiRequest() {
  SendCard<ldvs::DouZhuanXingYiRequest>(ldvs::LDVS_DOU_ZHUAN_XING_YI);
}
