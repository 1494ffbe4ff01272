/*
 * Builds the requests for listing, reading and deleting notices and sends them through one
 * function. Nothing in the local store changes on sending. The ids travel as context beside the
 * request, and the reply handler applies them once the server confirms.
 */
#include "chat/notices/system_notify_command.h"

#include "chat/messages/system_notice.pb.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "state/user_info_data.h"

template <class Request>
static Request RequestAboutNotices(const SystemNotifyCommand::Ids& ids) {
  Request request;
  request.mutable_notice_id()->Add(ids.begin(), ids.end());
  // The uid is read when the request is built, so the signed-in user must be known by then.
  request.set_uid(UserInfoData::Inst().Self->uid);
  return request;
}

void SystemNotifyCommand::SendMsgToGameSvr(int msgID, const google::protobuf::MessageLite& request,
                                           const Ids& ids) {
  // The ids are copied into shared ownership, because the answer comes when the caller's vector,
  // often a temporary, is gone. A list request carries an empty set.
  ChannelMgr::Inst().SendFGWChannelMsg(msgID, request, ConstCfg::SVR_TYPE_SYSTEM_NOTICE,
                                       ChannelMgr::kAnyServer, ChannelMgr::kTimeOut,
                                       std::make_shared<Ids>(ids));
}

void SystemNotifyCommand::GetSystemNoticeFlatListRequest() {
  proto::system_notice::GetSystemNoticeFlatListRequest request;
  request.set_last_notice_id(0);
  request.set_language(proto::system_notice::LANGUAGE_CHINESE);
  request.set_uid(UserInfoData::Inst().Self->uid);
  SendMsgToGameSvr(proto::system_notice::MTID_GET_SYSTEM_NOTICE_FLAT_LIST, request);
}

void SystemNotifyCommand::ReportReadSystemNoticeRequest(const Ids& ids) {
  SendMsgToGameSvr(proto::system_notice::MTID_REPORT_READ_SYSTEM_NOTICE,
                   RequestAboutNotices<proto::system_notice::ReportReadSystemNoticeRequest>(ids), ids);
}

void SystemNotifyCommand::DelSystemNotice(const Ids& ids) {
  SendMsgToGameSvr(proto::system_notice::MTID_DEL_SYSTEM_NOTICE,
                   RequestAboutNotices<proto::system_notice::DelSystemNoticeRequest>(ids), ids);
}
