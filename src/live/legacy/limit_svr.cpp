/*
 * Asks the limit server whether a feature may still be used, and tells the player when the answer
 * is no. The request goes out through the gateway's channel, and Process takes the reply that
 * comes back under the same message id.
 */
#include "live/legacy/limit_svr.h"

#include "engine/gaps.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "live/messages/limit_svr.pb.h"
#include "net/codec/net_message.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "ui/ui_manager.h"

void LimitSvrCommand::CheckLimitRequest() {
  limit_svr::CheckLimitRequest request;
  request.set_limit_type(limit_svr::EM_BROADCAST_REF_PIC);
  SendMsgToGameSvr(limit_svr::CHECK_LIMIT_REQUEST, request);
  Log::Info(MT::Live, u"LimitSvrCommand CheckLimitRequest endEM_BROADCAST_REF_PIC"_s);
}

// Both overloads end here, so the server type is set in one place.
void LimitSvrCommand::SendMsgToGameSvr(int messageId, const google::protobuf::MessageLite& request) {
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::SVR_TYPE_LIMIT_SVR);
}

void LimitSvrCommand::SendMsgToGameSvr(int messageId) {
  SendMsgToGameSvr(messageId, limit_svr::CheckLimitRequest());  // a message without values has no bytes
}

void LimitSvrService::Process(int result, int messageId, const QByteArray& body) {
  constexpr int kTooFewCoins = 10306;
  const QString name = QString::fromStdString(limit_svr::LimitSvrMessageID_Name(messageId));
  if (result != 0)
    Log::Error(
        MT::Live,
        u"LimitSvrService Process msgID: %1 proto: %2 result: %3"_s.arg(messageId).arg(name).arg(result));
  else
    Log::Info(MT::Live, u"LimitSvrService Process msgID: %1 result: 0"_s.arg(name));
  if (messageId != limit_svr::CHECK_LIMIT_REQUEST) return gaps::NoHandler(u"message %1"_s.arg(messageId));
  // This result is that of the gateway's reply, and a failure is only logged. The server's own
  // verdict is inside the body and is read below.
  if (result != 0) return Log::Info(MT::Live, u"CHECK_LIMIT_REQUEST respone result: %1"_s.arg(result));

  const auto reply = NetMessage::DecodeProto<limit_svr::CheckLimitResponse>(body);
  if (!reply) return;
  Log::Info(MT::Live, u"CHECK_LIMIT_REQUEST result : %1"_s.arg(reply->result()));
  // A result of 0 shows nothing; 10306 names the lack of coins, and any other code gets the
  // general busy text.
  if (reply->result() != 0)
    UIManager::Inst().ShowCommonTipSmall(reply->result() == kTooFewCoins ? u"金币余额不足"_s : u"系统繁忙"_s);
}
