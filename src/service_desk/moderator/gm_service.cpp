/*
 * Handles the moderator server's replies through a table that Init fills once with a handler for
 * each message id and, for many, another for a time-out. GMServiceProcess logs a reply and passes
 * it to that table, which calls the handler with the decoded message. The handlers keep no state:
 * they show a tip, fire an event for the panels, or tell SupportOutbox how a sent message fared.
 * Init has to run before the first reply, since an id that isn't in the table is only logged.
 */
#include "service_desk/moderator/gm_service.h"

#include "analysis/messages/kairo.pb.h"
#include "chat/messages/system_notice.pb.h"
#include "engine/clock.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/tools/common_tool.h"
#include "net/gateway/fgw_net_events.h"
#include "players/messages/userinfo.pb.h"
#include "service_desk/messages/gm.pb.h"
#include "service_desk/moderator/gm_commands.h"
#include "service_desk/moderator/gm_events.h"
#include "service_desk/support/support_outbox.h"
#include "ui/tips/talk.h"
#include "ui/ui_manager.h"

namespace gm = proto::gm;

namespace {

// Results that get a wording of their own. kNoPrivilege is used twice with different texts: for a
// complaint it tells of a ban on calling, for an avatar of an unusable picture.
constexpr int kNoPrivilege = 112101, kUnusable = 132001, kBackEndError = 101200;

void TellOfSilence() {
  InfoTip(u"网管服务没有响应，请稍后重试"_s);
}

// The replies that the log tells of, by name.
const std::map<int, QString> kLoggedReplies = {
    {gm::MTID_GM_JINYAN, u"GmPunishJinYanResponse"_s},
    {gm::MTID_GM_RELIEVE_JINYAN, u"GmPunishRelieveJinYanResponse"_s},
    {gm::MTID_GM_FORBID_LOGIN, u"GmForbidLoginResponse"_s},
    {gm::MTID_GM_UNFORBID_LOGIN, u"GmUnforbidLoginResponse"_s},
    {gm::MTID_GM_PUNISH_NOTIFY_REQUEST, u"PunishNotifyResponse"_s},
    {gm::MTID_GM_GET_PERMISSION, u"PermissionResponse"_s},
    {gm::MTID_GM_FORBID_MODIFY_SIGNATURE, u"GmForbidModifySignatureResponse"_s},
    {gm::MTID_GM_UNFORBID_MODIFY_SIGNATURE, u"GmUnForbidModifySignatureResponse"_s},
    {gm::MTID_GM_FORBID_MODIFY_AVATAR, u"GmForbidModifyAvatarResponse"_s},
    {gm::MTID_GM_UNFORBID_MODIFY_AVATAR, u"GmUnForbidModifyAvatarResponse"_s},
    {gm::MTID_GM_FORBID_CALL_GM, u"GmForbidCallGmResponse"_s},
    {gm::MTID_GM_UNFORBID_CALL_GM, u"GmUnForbidCallGmResponse"_s},
};

// Runs for each reply, also for ids that the table doesn't know. The first line is written in any
// case, as an error when the result isn't 0; the second needs a name in kLoggedReplies. The body
// is decoded only when the outer result is 0.
void LogDeskReply(int result, int id, const QByteArray& bytes) {
  Log::WriteLog(result == 0 ? LogLevel::Info : LogLevel::Error, MT::Undefined,
                u"GameService GameSvrProcess msgID: %1 result: %2"_s.arg(id).arg(result));
  const auto name = kLoggedReplies.find(id);
  if (name == kLoggedReplies.end()) return;
  const QString prefix = u"GMService "_s + name->second;
  if (result != 0) return Log::Debug(MT::Undefined, prefix + u" msgID = %1,result: %2"_s.arg(id).arg(result));
  // They all begin with their result, which is all that this one holds.
  if (const auto reply = NetMessage::DecodeProto<gm::GmDelComplaintResponse>(bytes))
    Log::Info(prefix + u" rsp.result : %1"_s.arg(reply->result()));
}

// Listeners get a shared, read-only copy, so they may keep it after the handler has returned and
// its reply is gone.
template <class Reply>
void Pass(const QString& event, const Reply& reply) {
  Msgs::Inst().Fire(event, MakeArgs(std::make_shared<const Reply>(reply)));
}

// The event is a template argument so that the handler takes nothing but the reply, as the table
// needs it. It is a pointer because a QString can't be a template argument itself. A failed reply
// fires nothing, so a waiting list hears nothing of it.
template <const QString* kEvent, class Reply>
void OnList(const Reply& reply) {
  if (Succeeded(reply)) Pass(*kEvent, reply);
}

// An answer without an error code counts as no answer. Otherwise 0 is a success, and kNoPrivilege
// means that the player may not call until forbid_end_time, which the tip shows.
void OnComplaint(const gm::UserComplaintResponse& reply) {
  if (!reply.has_error_code()) return TellOfSilence();
  Log::Info(u"UserComplaintResponse respone result: %1"_s.arg(reply.error_code()));
  if (reply.error_code() == 0) {
    Log::Info(u"MTID_GM_USER_COMPLAINT_REQUEST SCUCESS"_s);
    return InfoTip(u"您已成功举报，请等待网管处理"_s);
  }
  if (reply.error_code() == kNoPrivilege) {
    Log::Error(u"proto.error.ErrorCode.NEC_NO_PRIVILEGE"_s);
    const QDateTime end = ToolTimeHelper::GetDateTime(reply.forbid_end_time());
    return InfoTip(
        u"您已被网管禁止呼叫至%1，禁止原因：反复无端呼叫，多次反复无端呼叫可能会受到封号处罚"_s.arg(
            end.toString(u"yyyy年M月d日HH:mm:ss"_s)));
  }
  Log::Error(u"MTID_GM_USER_COMPLAINT_REQUEST error, errorcode:%1"_s.arg(reply.error_code()));
  // Other errors are always logged, but the server's text reaches the player only if the
  // configuration switches it on.
  if (GameConfigMgr::Inst().CallGMShowResult == 1) InfoTip(QString::fromStdString(reply.error_msg()));
}

// Here an answer without a result is a success.
template <int kKind, class Reply>
void OnPunishment(const Reply& reply) {
  // Only a success refreshes the page; a failure leaves it as it was and shows the number. kKind
  // is what the listeners of the refresh receive, and Init gives 3 to several kinds of punishment,
  // so it doesn't identify one.
  if (reply.result() != 0) return InfoTip(u"操作失败，result = %1"_s.arg(reply.result()));
  Msgs::Inst().Fire(eEventType::PC_UI_REFRESH_GM_PAGE, MakeArgs(kKind));
  InfoTip(u"操作成功"_s);
}

// Only this back-end error is told differently. Any other result, success included, takes the
// common way with kind 3.
void OnSignatureForbidden(const gm::GmForbidModifySignatureResponse& reply) {
  reply.result() == kBackEndError ? InfoTip(u"后台错误"_s) : OnPunishment<3>(reply);
}

// A success stays silent here, unlike that of a punishment.
void OnJudged(const gm::JudgeGameResponse& reply) {
  if (reply.error_code() != 0) InfoTip(u"操作失败，result = %1"_s.arg(reply.error_code()));
}

// The room's key is part of the event's name, so a listener has to build the name with the same
// GetRoomKeyString to hear of its own room.
void OnRoomLog(const gm::GmGetRoomLogResponse& reply) {
  if (Succeeded(reply))
    Pass(GMChatUICtrlMsgID::ReceiveSystemLog + CommonTool::GetRoomKeyString(reply.room_key()), reply);
}

// Fired without looking at a result, so the entrance is told of a refusal as well: is_gm is then
// what decides.
void OnPermission(const gm::GmGetPermissionResponse& reply) {
  Msgs::Inst().Fire(eEventType::PC_UI_SHOW_GM_ENTRANCE,
                    MakeArgs(reply.is_gm(), int(reply.role()), qint64(reply.uid())));
}

// An edit ends in one event, whatever came of it. With hasResult left at false the result becomes
// OverTime, so a time-out and an answer that lacks its result look the same to the panel.
// TellEdited(EditKind::Money), for example, sends Money and OverTime.
void TellEdited(EditKind kind, bool hasResult = false, int result = 0) {
  Msgs::Inst().Fire(GMAlterPanelEvent::MTID_GM_MODIFY_USER_INFO_RESULT,
                    MakeArgs(kind, hasResult ? result : FgwNetEvents::OverTime));
}

template <EditKind kKind, class Reply>
void OnEdited(const Reply& reply) {
  TellEdited(kKind, reply.has_result(), reply.result());
}

// Needs its own handler because this reply calls its result err_code, which OnEdited can't read.
void OnMoneyGiven(const proto::system_notice::SysPresentMoneyMsgResponse& reply) {
  TellEdited(EditKind::Money, reply.has_err_code(), reply.err_code());
}

// The two special codes have to be tested before the general failure, which would otherwise
// swallow them.
void OnAvatarChanged(const gm::GmModifyAvatarResponse& reply) {
  if (reply.result() == kNoPrivilege || reply.result() == kUnusable)
    return InfoTip(u"图片不可用，请换一个吧"_s);
  if (!Succeeded(reply)) return InfoTip(u"更改头像失败，请稍后重试"_s);
  InfoTip(u"更改头像成功"_s);
  Msgs::Inst().Send(WEventType::UPDATE_HEAD_IMAGE);
}

void OnSignatureChanged(const gm::GmModifySignResponse& reply) {
  if (!Succeeded(reply)) return InfoTip(u"输入内容不可用，请换一个吧"_s);
  InfoTip(u"签名修改成功"_s);
  // The same event as after a new avatar, so its listeners refresh for a signature too.
  Msgs::Inst().Send(WEventType::UPDATE_HEAD_IMAGE);
}

// Two events tell of one reply: the last argument is 1 for uids and 2 for recent. Both are fired
// even when a list is empty, so a listener can rely on getting the pair.
void OnSessions(const gm::GmChatLoginResponse& reply) {
  Msgs::Inst().Fire(CallGMSceneMsg::SC_ADD_SESSION,
                    MakeArgs(QList<qint64>(reply.uids().begin(), reply.uids().end()), 1));
  Msgs::Inst().Fire(CallGMSceneMsg::SC_ADD_SESSION,
                    MakeArgs(QList<qint64>(reply.recent().begin(), reply.recent().end()), 2));
}

// The outbox is told of failures as well as of successes; OnSupportMessageLost does the same for a
// time-out. Without either call it would not learn how the message ended.
void OnSupportMessageSent(const gm::GmChatSendMessageResponse& reply) {
  if (reply.result() != 0) InfoTip(u"消息发送失败，错误码：%1"_s.arg(reply.result()));
  SupportOutbox::Inst().OnAnswered(reply.result());
}

void OnSupportMessageLost() {
  SupportOutbox::Inst().OnAnswered(FgwNetEvents::OverTime);
}

// A notice without a message is dropped before the chat or the red point hears of it.
void OnSupportMessage(const gm::GmChatMessageNotify& notify) {
  if (!notify.has_message()) return;
  Pass(CallGMSceneMsg::SC_ADD_CHAT, notify);
  PCGMCommand::Inst().CheckHaveGMMessage();  // for the main page's red point
}

}  // namespace

void GMService::Init() {
  using namespace proto::gm;
  ReplyTable& table = replies_;
  table.On(MTID_GM_USER_COMPLAINT_REQUEST, OnComplaint);
  table.On(MTID_GM_GET_PERMISSION, OnPermission);
  table.On(MTID_GM_JUDGE_GAME, OnJudged);
  table.On(MTID_GM_GET_ROOM_LOG_REQUEST, OnRoomLog);
  table.On(MTID_GM_GET_COMPLAINT_LIST, OnList<&GMPanelMsg::SC_GET_COMPLAINTLIST, GmGetComplaintListResponse>);
  table.On(MTID_GM_GET_OP_LOG, OnList<&GMPanelMsg::SC_GET_OP_LOG, GmGetOpLogResponse>);

  // The number is the kind sent with PC_UI_REFRESH_GM_PAGE. From the signature down to the calls
  // it is 3 both for forbidding and for allowing again.
  table.On(MTID_GM_JINYAN, OnPunishment<1, GmPunishJinYanResponse>);
  table.On(MTID_GM_RELIEVE_JINYAN, OnPunishment<2, GmPunishRelieveJinYanResponse>);
  table.On(MTID_GM_FORBID_LOGIN, OnPunishment<3, GmForbidLoginResponse>);
  table.On(MTID_GM_UNFORBID_LOGIN, OnPunishment<4, GmUnforbidLoginResponse>);
  table.On(MTID_GM_FORBID_MODIFY_SIGNATURE, OnSignatureForbidden);
  table.On(MTID_GM_UNFORBID_MODIFY_SIGNATURE, OnPunishment<3, GmUnForbidModifySignatureResponse>);
  table.On(MTID_GM_FORBID_MODIFY_AVATAR, OnPunishment<3, GmForbidModifyAvatarResponse>);
  table.On(MTID_GM_UNFORBID_MODIFY_AVATAR, OnPunishment<3, GmUnForbidModifyAvatarResponse>);
  table.On(MTID_GM_FORBID_CALL_GM, OnPunishment<3, GmForbidCallGmResponse>);
  table.On(MTID_GM_UNFORBID_CALL_GM, OnPunishment<3, GmUnForbidCallGmResponse>);

  // These replies share one event, and the EditKind tells the panel which of its requests was
  // answered.
  table.On(MTID_GM_MODIFY_USER_INFO,
           OnEdited<EditKind::Profile, proto::userinfo::ModifyUserInfoByUidResponse>);
  table.On(MTID_GM_ADD_KAIRO_SCORE, OnEdited<EditKind::Score, proto::kairo::UpdateKairoScoreResponse>);
  table.On(MTID_GM_ADD_MONEY, OnMoneyGiven);
  table.On(MTID_GM_MODIFY_AVATAR, OnAvatarChanged);
  table.On(MTID_GM_MODIFY_SIGN, OnSignatureChanged);

  table.On(MTID_GM_CHAT_LOGIN, OnSessions);
  table.On(MTID_GM_CHAT_SEND_MESSAGE, OnSupportMessageSent);
  table.On(MTID_GM_CHAT_MESSAGE_NOTIFY, OnSupportMessage);
  // Unread messages and history come as the same reply type, so only the message id decides which
  // event is fired.
  table.On(MTID_GM_GET_UNREAD_MESSAGE, OnList<&CallGMSceneMsg::SC_GET_UNREADCHAT, GmChatGetMessageResponse>);
  table.On(MTID_GM_CHAT_GET_HISTORY, OnList<&CallGMSceneMsg::SC_ADD_HISTORYCHAT, GmChatGetMessageResponse>);

  // These answers change nothing here.
  for (const int id : {MTID_GM_PUNISH_NOTIFY_REQUEST, MTID_GM_CHAT_READ}) table.On(id, [] {});

  // Whoever waits for an answer is told that none came.
  for (const int id : {MTID_GM_USER_COMPLAINT_REQUEST, MTID_GM_JUDGE_GAME, MTID_GM_GET_OP_LOG, MTID_GM_JINYAN,
                       MTID_GM_RELIEVE_JINYAN, MTID_GM_FORBID_LOGIN, MTID_GM_UNFORBID_LOGIN,
                       MTID_GM_MODIFY_AVATAR, MTID_GM_MODIFY_SIGN})
    table.OnTimeOut(id, TellOfSilence);
  table.OnTimeOut(MTID_GM_CHAT_SEND_MESSAGE, OnSupportMessageLost);
  // Goes by the numeric values of the ids: each number between the two gets the tip. An id that is
  // added or renumbered into this range gets it as well, and one moved out loses it.
  for (int id = MTID_GM_FORBID_MODIFY_SIGNATURE; id <= MTID_GM_UNFORBID_CALL_GM; ++id)
    table.OnTimeOut(id, TellOfSilence);
  // Without it a moderator has none of his tools.
  table.OnTimeOut(MTID_GM_GET_PERMISSION, [] { PCGMCommand::Inst().GetPermissionRequest(); });
  // The edits don't use the general tip: the panel gets OverTime as the result and can end its
  // waiting.
  table.OnTimeOut(MTID_GM_MODIFY_USER_INFO, [] { TellEdited(EditKind::Profile); });
  table.OnTimeOut(MTID_GM_ADD_KAIRO_SCORE, [] { TellEdited(EditKind::Score); });
  table.OnTimeOut(MTID_GM_ADD_MONEY, [] { TellEdited(EditKind::Money); });
  // An empty reply makes OnSessions fire its two events with empty lists, so a scene that waits
  // for the sessions gets an answer.
  table.OnTimeOut(MTID_GM_CHAT_LOGIN, [] { OnSessions({}); });
}

void GMService::GMServiceProcess(int result, int msgID, const QByteArray& bytes) {
  LogDeskReply(result, msgID, bytes);
  // Tested after the logging, so an unknown id still leaves its number and result in the log.
  if (!replies_.Knows(msgID)) return Log::Info(u"GMService GMServiceProcess default msgID : %1"_s.arg(msgID));
  replies_.Handle(result, msgID, bytes);
}
