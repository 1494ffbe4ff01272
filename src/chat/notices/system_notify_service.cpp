/*
 * Routes the notice server's messages by id. A push leads to a new list request, a list reply
 * replaces the stored list, and a read or delete confirmation applies the ids that were sent along
 * with its request. Failure is checked twice: first the result of the reply itself, then the
 * result inside the decoded body.
 */
#include "chat/notices/system_notify_service.h"

#include "chat/notices/system_notices_data.h"
#include "chat/notices/system_notify_command.h"
#include "engine/gaps.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "net/codec/net_message.h"

namespace {

// It only says that something has changed.
void OnNoticePush(const FgwReply& reply) {
  const auto push = NetMessage::DecodeProto<proto::system_notice::SystemNoticePush>(reply.body);
  if (!push) return;
  SystemNotifyCommand::GetSystemNoticeFlatListRequest();
  Msgs::Inst().Fire(EventName(WEventType::UpdateAllNoRead));
  Log::Info(MT::Chat, u"SystemNoticePush EnD===========type%1"_s.arg(push->system_notice_type()));
}

void OnNoticeList(const FgwReply& reply) {
  const auto list =
      NetMessage::DecodeProto<proto::system_notice::GetSystemNoticeFlatListResponse>(reply.body);
  // An error or an undecodable body keeps the old list, whereas a successful empty reply does
  // clear it.
  if (list && list->result() == 0)
    SystemNoticesData::Inst().SetNoticeList({list->notice().begin(), list->notice().end()});
}

// Shared by the read and delete confirmations, which differ only in the message type and in
// `apply`, the store method that receives the ids.
template <class Response>
void OnNoticesConfirmed(const FgwReply& reply,
                        void (SystemNoticesData::*apply)(const SystemNoticesData::Ids&)) {
  const auto response = NetMessage::DecodeProto<Response>(reply.body);
  if (!response) return;
  // Keeps what follows the last dot: proto.system_notice.DelSystemNoticeResponse is logged as
  // DelSystemNoticeResponse.
  const QString name = QString::fromStdString(response->GetTypeName()).section(u'.', -1);
  if (response->result() != 0)
    return Log::Error(MT::Chat, name + u" error, errorcode:%1"_s.arg(response->result()));
  // The ids come from the request's context, as the response holds none. Without them the store
  // stays as it is.
  if (const auto ids = reply.context.As<SystemNoticesData::Ids>()) (SystemNoticesData::Inst().*apply)(*ids);
  Log::Info(MT::Chat, name + u" NED"_s);
}

}  // namespace

void SystemNotifyService::SystemNotifyServiceProcess(const FgwReply& reply) {
  using namespace proto::system_notice;
  const QString arrival = u"SystemNotifyService SystemNotifyServiceProcess msgID: %1"_s.arg(reply.messageId);
  if (reply.result != 0) {
    // After a failed read or delete the server's state is uncertain, so the list is fetched anew.
    // A failed list request is left out, since asking again from here would repeat for as long as
    // it fails.
    if (reply.messageId != MTID_GET_SYSTEM_NOTICE_FLAT_LIST)  // the list shows whether it was done
      SystemNotifyCommand::GetSystemNoticeFlatListRequest();
    const QString name = QString::fromStdString(SYSTEM_NOTICE_MSG_ID_Name(reply.messageId));
    return Log::Error(MT::Chat, arrival + u" proto: %1 result: %2"_s.arg(name).arg(reply.result));
  }
  Log::Info(MT::Chat, arrival + u" result: 0"_s);
  switch (reply.messageId) {
    case MTID_SYSTEM_NOTICE_PUSH:
      return OnNoticePush(reply);
    case MTID_REPORT_READ_SYSTEM_NOTICE:
      return OnNoticesConfirmed<ReportReadSystemNoticeResponse>(reply, &SystemNoticesData::SetReadSucc);
    case MTID_DEL_SYSTEM_NOTICE:
      return OnNoticesConfirmed<DelSystemNoticeResponse>(reply, &SystemNoticesData::SetDelSucc);
    case MTID_GET_SYSTEM_NOTICE_FLAT_LIST:
      return OnNoticeList(reply);
    default:
      gaps::NoHandler(u"message %1"_s.arg(reply.messageId));
  }
}
