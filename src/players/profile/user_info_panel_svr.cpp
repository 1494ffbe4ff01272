/*
 * Asks for and changes the setting that hides a player's game record, and takes in the replies.
 * UserInfoPanelSvrCommand sends its messages through ChannelMgr; the replies come separately to
 * UserInfoPanelSvrServiceProcess, told apart by message id. A reply can fail twice: by the result
 * beside it, or by the result inside its body, which TakeSetting checks. An accepted one updates
 * Self and then fires SET_ACHIEVE_SHOW.
 */
#include "players/profile/user_info_panel_svr.h"

#include "engine/gaps.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "net/codec/net_message.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "state/user_info_data.h"
#include "ui/tips/failure.h"
#include "ui/ui_manager.h"

using namespace user_info_panel_svr;

namespace {

// The switch goes back to the server's last word.
void TellUnchanged() {
  // TakeSetting writes the record only for an accepted reply, so after a refusal it still holds
  // the value from before the player moved the switch.
  Msgs::Inst().Fire(eEventType::SET_ACHIEVE_SHOW, MakeArgs(UserInfoData::Inst().Self->hide_game_record));
}

// The server's word on the setting, unless it refused; an absent result is consent here.
template <class Response>
std::optional<Response> TakeSetting(const char* name, const QByteArray& body) {
  auto response = NetMessage::DecodeProto<Response>(body);
  if (!response) return {};
  if (response->result() != 0) {
    Log::Error(u"%1 error, errorcode:%2"_s.arg(QString::fromLatin1(name)).arg(response->result()));
    TellUnchanged();
    return {};
  }
  // Stored before the event goes out, so a listener that reads Self already finds the new value.
  UserInfoData::Inst().Self->hide_game_record = response->hide_game_record();
  Msgs::Inst().Fire(eEventType::SET_ACHIEVE_SHOW, MakeArgs(response->hide_game_record()));
  return response;
}

}  // namespace

void UserInfoPanelSvrCommand::GetPlayerPersonalRequest(int source) {
  GetPrivacyConfigRequest request;
  request.mutable_client_trans()->set_source(source);
  SendMsgToUserInfoPanelSvr(MTID_GET_PRIVACY_CONFIG, request);
}

void UserInfoPanelSvrCommand::SetPrivacyConfigRequest(
    const user_info_panel_svr::SetPrivacyConfigRequest& request) {
  SendMsgToUserInfoPanelSvr(MTID_SET_PRIVACY_CONFIG, request);
}

void UserInfoPanelSvrCommand::SetPrivacyConfigRequest(bool hideGameRecord) {
  // The namespace is needed: inside the class the bare name means the method. As the argument
  // below is a message and not a bool, that call goes to the other overload and not back here.
  user_info_panel_svr::SetPrivacyConfigRequest request;
  request.set_hide_game_record(hideGameRecord);
  SetPrivacyConfigRequest(request);
}

void UserInfoPanelSvrCommand::SendMsgToUserInfoPanelSvr(int messageId,
                                                        const google::protobuf::MessageLite& request) {
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::SVR_TYPE_USER_INFO_PANEL_SVR);
}

void UserInfoPanelSvr::UserInfoPanelSvrServiceProcess(int result, int messageId, const QByteArray& body) {
  Log::Info(u"UserInfoPanelSvr msgID: %1 result: %2"_s.arg(messageId).arg(result));
  if (result != 0 && messageId == MTID_SET_PRIVACY_CONFIG) {
    TellFailure();
    TellUnchanged();
    // It may have been changed all the same.
    UserInfoPanelSvrCommand::Inst().GetPlayerPersonalRequest(UserInfoPanelSvrCommand::Settings);
  }
  // A failed query ends here without a tip; only a failed change is told to the player.
  if (result != 0) return;
  if (messageId == MTID_SET_PRIVACY_CONFIG)
    TakeSetting<SetPrivacyConfigResponse>("SetPrivacyConfigResponse", body);
  else if (messageId != MTID_GET_PRIVACY_CONFIG)
    gaps::NoHandler(u"message %1"_s.arg(messageId));
  if (messageId != MTID_GET_PRIVACY_CONFIG) return;
  const auto setting = TakeSetting<GetPrivacyConfigResponse>("GetPrivacyConfigResponse", body);
  // Reached only by the reply to a query. The prompt comes after TakeSetting has stored and
  // announced the value, and a refused or unreadable reply never prompts.
  if (setting && setting->hide_game_record_prompt()) Msgs::Inst().Fire(eEventType::SET_RECORD_SHOW);
}
