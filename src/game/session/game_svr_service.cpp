#include "game/session/game_svr_service.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/log.h"
#include "foundation/tools/utility_tools.h"
#include "game/messages/game_rematch.pb.h"
#include "game/session/handlers.h"
#include "net/messages/error.pb.h"
#include "net/net_hooks.h"
#include "net/transit/network_manager.h"
#include "platform/adapter/nexa_adapter.h"
#include "platform/adapter/nexa_ids.h"
#include "platform/adapter/nexa_records.h"
#include "platform/profile.h"
#include "state/game_svr_mgr.h"
#include "ui/tips/failure.h"
#include "ui/tips/reply_ring.h"

using namespace proto::game;

namespace {

void EnableTimers() {
  Fire(eEventType::OnEnableGameTimer);
}

void RecordOffline() {
  StatisticsHttp::OfflineRecord record;
  record.set_uid(UserInfoData::Inst().Self->uid);
  record.set_chess_id(static_cast<qint64>(GameSvrMgr::Inst().Chess_id));
  record.set_client_time_s(UtilityTools::GetTimeStamp());
  record.set_client_type(AppRoot::ClientTypeNumber());
  record.set_any_cast(1);
  record.set_offline_type(3);
  if (const auto& login = NetworkManager::Inst().FgwloginSucessRsp())
    record.set_fgw_svr_id(login->fgw_server_id());
  record.set_client_timeout_def_s(GameConfigMgr::Inst().GameSvrHeartBeatOutOfTime);
  record.set_client_version(UtilityTools::CurVersion().toStdString());
  NetHooks::Inst().recordOffline(record);
}

// What a request does that nobody answered. Those that aren't here only leave their line in the log;
// GameRequests looks after the player's own. Whatever a talk between the players has paused goes on.
void AddTimeOuts(ReplyTable* table) {
  table->OnTimeOut(GC_HEART_BEAT_REQUEST, RecordOffline);
  table->OnTimeOut(GC_FETCH_GAME_ENV_REQUEST, [] { GameSvrService::Inst().LostTrack(); });
  table->OnTimeOut(GC_FORCE_CALCULATE_REQUEST, [] {
    UIDialogTip::Show(u"没有收到强制数子的结果"_s);
    EnableTimers();
  });
  table->OnTimeOut(GC_AI_JUDGE_REQUEST, [] {
    if (OurClocks().GetGameState() == RoomGameStatus::RGS_PLAY) TellFailure(u"没有收到AI判决的结果"_s);
    EnableTimers();
    Msgs::Inst().Fire(u"eGC_AI_JUDGE_REQUEST"_s);
  });
  table->OnTimeOut(GC_JUDGMENT_FORMS_REQUEST, [] {
    if (UIManager::Inst().LoadRing()->IsShown()) EndRingInSilence();  // else the judgement itself has come
  });
  table->OnTimeOut(GC_CONTINUE_GAME_REQUEST,
                   [] { Fire(GC_CONTINUE_GAME_REQUEST, Shared(ContinueGameResponse())); });
  table->OnTimeOut(GC_CONTINUE_GAME_ANSWER_REQUEST, [] { Msgs::Inst().Fire(u"CloseXuZhan"_s); });
  table->OnTimeOut(GC_GAME_RECOVER_READY,
                   [] { Fire(eEventType::On_GameSvr_Recover_Ready, Shared(RecoverReadyResponse())); });
}

}  // namespace

void GameSvrService::Init() {
  AddStartHandlers(&replies_);
  AddMoveHandlers(&replies_);
  AddTalkHandlers(&replies_);
  AddResultHandlers(&replies_);
  AddNoticeHandlers(&replies_);
  AddTimeOuts(&replies_);
}

void GameSvrService::GameSvrProcess(int result, int messageId, const QByteArray& body) {
  if (result != 0) {
    const QString name =
        QString::fromStdString(GoGameMessageID_Name(static_cast<GoGameMessageID>(messageId)));
    Log::Error(
        MT::Game,
        u"GameService GameSvrProcess msgID: %1 proto: %2 result: %3"_s.arg(messageId).arg(name).arg(result));
  } else {
    Log::Info(MT::Game, u"GameService GameSvrProcess msgID: %1 result: %2"_s.arg(messageId).arg(result));
  }
  replies_.Handle(result, messageId, body);
  LogGameMessage(result, messageId, body);
}

void GameSvrService::SloveSeqIsWrong() {
  GameSvrCommand::Inst().FetchGameEnvRequset();
}

void GameSvrService::CheckSeq(int result) {
  if (result == proto::error::NEC_CHECK_SYC_ERROR) SloveSeqIsWrong();
}

void GameSvrService::LeaveOldRoom() {
  Log::Info(MT::Game, u"PlaytTypeItem::Send leave Game Room req !"_s);
  NativeRecord request(NEXAMessage::U2TMsgCommon);
  request.Set("cmdId", static_cast<int>(NEXAMessage::VantaToNEXA::ReqLeaveRoom));
  OnNEXAMessage(request);
}

void GameSvrService::DelayShowOffline(qint64 uid) {
  FrameLoop::Inst().After(
      this, 0.3, [uid] { Fire(eEventType::GC_OPPONENT_OFFLINE_NOTIFY_OFFLINE, MakeArgs(uid)); },
      u"offline"_s);
}

QString GameSvrService::GetMuZiTip() {
  return GameText(OurRoom().Game().rule().IsChinaRule() ? "Rule_Shu_Zi" : "Rule_Dian_Mu");
}
