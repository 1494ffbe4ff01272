/*
 * Logs the player in at the online-state server and handles its replies. Requests with a body go
 * out through ChannelMgr to the server number in OnLineSvrId, and replies come back to
 * OnlineSvrServiceProcess. A login reply whose decoded result is 0 announces the end of the login
 * and stores the number of the server that sent it, so later requests with a body follow it there.
 * A refusal, a body without a result or a gateway error is logged and leaves that number as it
 * was.
 */
#include "players/presence/online_svr.h"

#include "engine/gaps.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/tools/utility_tools.h"
#include "login/login_event.h"
#include "net/codec/net_message.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/reply_table.h"
#include "net/messages/constcfg.pb.h"
#include "platform/device.h"
#include "players/messages/online_state.pb.h"
#include "players/presence/states_svr_command.h"

using namespace proto::online_state;

namespace {

// Whether the server agreed; what it answered instead goes to the log.
template <class Response>
bool Agreed(const char* name, const char* step, const QByteArray& body) {
  // A body that can't be decoded leaves this empty, and the error line then reports OverTime in
  // place of a result.
  const auto response = NetMessage::DecodeProto<Response>(body);
  if (response)
    Log::Debug(MT::Login, u"%1 respone result: %2"_s.arg(QString::fromLatin1(step), ResultText(*response)));
  // An absent protobuf field reads as 0, so has_result() keeps an answer without a result from
  // passing as consent.
  if (response && response->has_result() && response->result() == 0) return true;
  Log::Error(u"%1 error, errorcode:%2"_s.arg(QString::fromLatin1(name))
                 .arg(response ? response->result() : FgwNetEvents::OverTime));
  return false;
}

}  // namespace

void OnlineSvrCommand::Online_state_LoginRequest() {
  const LoginInfo& account = Session::Inst().info;
  LoginRequest request;
  // Setting the field, even to an empty text, makes it present in the message and creates
  // user_state with it.
  request.mutable_user_state()->set_mac_addr("");
  request.set_user_type(account.AccountType);
  request.set_open_id(account.OpenId.toStdString());
  request.set_open_key(account.accessToken.toStdString());
  request.set_client_version(UtilityTools::CurVersion().toStdString());
  request.set_system_software(Device::OperatingSystem().toStdString());
  request.set_system_hardware(Device::Name().toStdString());
  request.set_network(StatesSvrCommand::NetworkKind().toStdString());
  request.set_device_id(Device::UniqueId().toStdString());
  SendMsgToGameSvr(LOGIN_REQUEST, request);
  Log::Info(u"OnlineSvrCommand LoginRequest succcess"_s);
}

void OnlineSvrCommand::Online_state_ReportRequest() {
  StateReportRequest request;
  request.mutable_user_state()->set_mac_addr("");
  SendMsgToGameSvr(STATE_REPORT_REQUEST, request);
  Log::Info(u"OnlineSvrCommand StateReportRequest succcess"_s);
}

// OnLineSvrId is 0 until a login is accepted, so the first login request names server 0.
void OnlineSvrCommand::SendMsgToGameSvr(int messageId, const google::protobuf::MessageLite& request) {
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::ONLINE_STATE_SVR, OnLineSvrId);
}

void OnlineSvrCommand::SendMsgToGameSvr(int messageId) {
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, ConstCfg::ONLINE_STATE_SVR);
}

void OnlineSvrService::OnlineSvrServiceProcess(const FgwReply& reply) {
  const QString line = u"OnlineSvrService OnlineSvrServiceProcess msgID: %1"_s.arg(reply.messageId);
  // This is the gateway's own result, such as OverTime; the server's result is inside the body and
  // is read only after this passes.
  if (reply.result != 0)
    return Log::Error(
        line +
        u" proto: %1 result: %2 svrId: %3"_s.arg(reply.messageId).arg(reply.result).arg(reply.serverId));
  Log::Info(line + u" result: 0"_s);
  // The report's answer is only logged; no state depends on it.
  if (reply.messageId == STATE_REPORT_REQUEST)
    Agreed<StateReportResponse>("StateReportResponse", "StateReportResponse", reply.body);
  else if (reply.messageId != LOGIN_REQUEST)
    gaps::NoHandler(u"message %1"_s.arg(reply.messageId));
  if (reply.messageId != LOGIN_REQUEST || !Agreed<LoginResponse>("LoginResponse", "OnReady", reply.body))
    return;
  Msgs::Inst().Fire(LoginEvent::GAME_LOGIN_FINISH);
  OnlineSvrCommand::Inst().OnLineSvrId = reply.serverId;
  Log::Info(u"LoginResponse respone Success"_s);
}
