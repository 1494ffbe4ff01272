#include "problems_versus/matching/game_ldvs_mgr_service.h"

#include "engine/gaps.h"
#include "foundation/log.h"
#include "game/talk.h"
#include "net/codec/net_message.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "problems/library/lad_choice_data.h"
#include "problems_versus/messages/game_ldvs_mgr.pb.h"

namespace ldvs_mgr = proto::game_ldvs_mgr;

void GameLdvsMgrCommand::GetPlayerCountRequest() {
  ChannelMgr::Inst().SendFGWChannelMsg(ldvs_mgr::LDVS_MGR_GET_PLAYER_COUNT, ldvs_mgr::GetPlayerCountRequest(),
                                       ConstCfg::SVR_TYPE_GAME_LDVS_MGR);
}

void GameLdvsMgrService::GameLdvsMgrServiceProcess(int result, int msgID, const QByteArray& body) {
  Log::Info(MT::GrinderGaming, u"GameLdvsMgrServiceProcess msgID: %1 result: %2"_s.arg(msgID).arg(result));
  if (result != 0) return;
  if (msgID != ldvs_mgr::LDVS_MGR_GET_PLAYER_COUNT) return gaps::NoHandler(u"message %1"_s.arg(msgID));
  const auto reply = NetMessage::DecodeProto<ldvs_mgr::GetPlayerCountResponse>(body);
  if (!reply) return;
  if (reply->result() != 0)
    return Log::Error(u"GetPlayerCountResponse error, errorcode:%1"_s.arg(reply->result()));
  auto& counts = LADChoiceData::Inst().fieldInfoList;
  counts = {reply->info().begin(), reply->info().end()};
  Fire(eEventType::LADCHOICEVIEW_REFRESH, Shared(counts));
  Fire(eEventType::LAD_SHOW_FECTHNUM, Shared(counts));
}
