/*
 * Builds one flow record for an action of the player, sends it to the log server over the gateway
 * channel, and notes the answer. The ReportSnsFlowParams overloads differ only in how many free
 * texts they hand to SendSnsFlow, which takes the account's data from the Session at that moment.
 * Answers arrive apart from the sending, in QelogSvr::Process, and lead to log lines but no
 * repeat.
 */
#include "telemetry/qelog_svr_command.h"

#include <QStringList>

#include "engine/gaps.h"
#include "engine/literals.h"
#include "foundation/config/game_define.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "net/codec/net_message.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "telemetry/messages/qelog.pb.h"

namespace {

proto::qelog::SnsFlowParams GetSnsFlow(int type, int subType) {
  const Session& session = Session::Inst();
  proto::qelog::SnsFlowParams flow;
  flow.set_plat_id(proto::qelog::QELOG_PLAT_ID_PC);
  flow.set_sns_type(type);
  flow.set_sns_sub_type(subType);
  flow.set_uin(session.uid);
  flow.set_account_type(session.info.AccountType);
  flow.set_client_type(session.info.ClientType);
  flow.set_game_id(GameDefine::GameId);
  return flow;
}

void SendSnsFlow(int type, int subType, const QStringList& reserves) {
  // Without a channel manager the record is dropped, not kept for later.
  if (!ChannelMgr::HasInst()) return;
  proto::qelog::ReportSnsFlowRequest request;
  // The assignment yields the message inside the request, so the setters below change what is sent
  // and not a copy.
  auto& flow = *request.mutable_qelog_data() = GetSnsFlow(type, subType);
  // Texts fill the fields by position: two texts set reserve_1 and reserve_2 and leave reserve_3
  // unset. An empty text that was given is still set.
  if (reserves.size() > 0) flow.set_reserve_1(reserves[0].toStdString());
  if (reserves.size() > 1) flow.set_reserve_2(reserves[1].toStdString());
  if (reserves.size() > 2) flow.set_reserve_3(reserves[2].toStdString());
  ChannelMgr::Inst().SendFGWChannelMsg(proto::qelog::QELOGSVR_REPORT_SNS_FLOW, request, ConstCfg::QeLogSvr);
}

}  // namespace

void QelogSvrCommand::ReportSnsFlowParams(int type, int subType) {
  SendSnsFlow(type, subType, {});
}
void QelogSvrCommand::ReportSnsFlowParams(int type, int subType, const QString& reserve1) {
  SendSnsFlow(type, subType, {reserve1});
}
void QelogSvrCommand::ReportSnsFlowParams(int type, int subType, const QString& reserve1,
                                          const QString& reserve2) {
  SendSnsFlow(type, subType, {reserve1, reserve2});
}
void QelogSvrCommand::ReportSnsFlowParams(int type, int subType, const QString& reserve1,
                                          const QString& reserve2, const QString& reserve3) {
  SendSnsFlow(type, subType, {reserve1, reserve2, reserve3});
}

void QelogSvr::Process(int result, int messageId, const QByteArray& body) {
  const bool isFlow = messageId == proto::qelog::QELOGSVR_REPORT_SNS_FLOW;
  // Ends in "result: " so that a code can be appended; a line with nothing behind it means that
  // the reply couldn't be decoded or had no result.
  const QString failure = u"QelogSvr Process msgID: %1 proto: %2 result: "_s.arg(messageId).arg(
      isFlow ? u"QELOGSVR_REPORT_SNS_FLOW"_s : QString::number(messageId));
  if (result != 0)
    Log::Error(failure + QString::number(result));
  else
    Log::Info(u"QelogSvr Process msgID: %1 result: 0"_s.arg(messageId));
  if (!isFlow) return gaps::NoHandler(u"message %1"_s.arg(messageId));
  // The reply carries a result of its own beside that of the transfer. It is looked at even after
  // a failed transfer, so one answer can log two errors.
  const auto reply = NetMessage::DecodeProto<proto::qelog::ReportSnsFlowResponse>(body);
  if (!reply || !reply->has_result()) return Log::Error(failure);
  if (reply->result() != 0) Log::Error(failure + QString::number(reply->result()));
}
