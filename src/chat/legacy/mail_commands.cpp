/*
 * Builds the requests about mail that go to NEXAService as native records. The number and the list
 * share one base, UnreadMailRequest, which narrows them to unread mail; the change request is
 * built separately.
 */
#include "chat/legacy/mail_commands.h"

#include "chat/mail/mail_data_mgr.h"
#include "net/native/nexa_service.h"

static NativeRecord UnreadMailRequest(const NativeType& type, NEXAMessage::VantaToNEXA command) {
  return NativeRecord(type)
      .Set("cmdId", static_cast<int>(command))
      .Set("nServerTag", MailDataMgr::kServerTag)
      .Set("nMsgStat", static_cast<int>(NEXAMessage::enMsgStat::ST_MSG_UNREAD))
      .Set("nShowType", static_cast<int>(NEXAMessage::enShowType::ST_ALL));
}

void MailCommands::MailNumCommand() {
  using namespace NEXAMessage;
  NEXAService::Inst().OnNEXAMessage(UnreadMailRequest(U2TMsgMailNum, VantaToNEXA::ReqMailNum));
}

void MailCommands::MessageInfoCommand() {
  using namespace NEXAMessage;
  NEXAService::Inst().OnNEXAMessage(
      UnreadMailRequest(U2TMsgMessageInfo, VantaToNEXA::ReqMessageInfo).Set("nBeginMsgID", -1));
}

void MailCommands::MailChangeCommand() {
  using namespace NEXAMessage;
  NEXAService::Inst().OnNEXAMessage(
      NativeRecord(U2TMsgMailChange)
          .Set("cmdId", static_cast<int>(VantaToNEXA::ReqMessageChange))
          .Set("MessageType", static_cast<int>(enMessageChange::ST_MAIL_SYSTEM)));
}

void MailCommands::InitMailCommand() {
  // Nothing goes to NEXAService from here: when MailDataMgr reports a change, the MessageInfo
  // event goes out, and whoever is bound to it has to send the request.
  if (MailDataMgr::GetInstance().GetMailChange()) Tell(MailCommandEvent::MessageInfo);
}
