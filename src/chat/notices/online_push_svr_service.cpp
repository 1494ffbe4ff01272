/*
 * Handles the push server's messages. A failed result is logged and goes no further, and an id
 * other than DIALOG_MESSAGE_NOTIFY is reported as having no handler. A decoded dialog takes one of
 * three forms, chosen by its type and, for the modal type, by its duration.
 */
#include "chat/notices/online_push_svr_service.h"

#include "chat/messages/online_push.pb.h"
#include "chat/room/peer_text.h"
#include "engine/gaps.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "login/login_event.h"
#include "net/codec/net_message.h"
#include "players/profile/profile_service.h"
#include "ui/tips/ui_dialog_timer.h"
#include "ui/ui_manager.h"

// Only a dialog that the player confirms carries out its closing action.
static void ShowPushedDialog(const proto::online_push::DialogMessageNotify& dialog) {
  using namespace proto::online_push;
  const QString text = PeerText(dialog.msg());
  const int seconds = dialog.duration_s();
  // Only the first closing action counts. The check for an empty list has to come first, because
  // closed_act(0) needs an element.
  const bool logsOut = !dialog.closed_act().empty() && dialog.closed_act(0) == ActionType_LogOut;
  Log::Info(MT::Chat,
            u"DialogMessageNotify respone result: type: %1time:%2title:%3content:%4"_s.arg(
                QString::number(dialog.type()), QString::number(seconds), PeerText(dialog.title()), text));
  if (dialog.type() == DialogType_Modeless) {
    UIDialogTip::Show(text);
    ProfileService::Inst()
        .RequestUpdateSelfInfo();  // this is how a moderator's change of name or coins is told
    // The log line below reads closed_act(0), so a toast without actions must leave here. For a
    // toast the action is logged, not carried out.
    if (dialog.closed_act().empty()) return;
    Log::Info(MT::Chat, u"OnlinePushSvrService DIALOG_MESSAGE_NOTIFY "_s +
                            (logsOut ? u"logout"_s : u"noaction"_s) +
                            QString::fromStdString(ActionType_Name(dialog.closed_act(0))));
  } else if (dialog.type() == DialogType_Model && seconds >= 1) {
    // Durations from 1 second up come here, and logsOut plays no part. A duration of 0 falls
    // through to the dialog with a button.
    UIDialogTimer::Show({}, text + u'(', seconds, u")"_s, seconds);
  } else if (dialog.type() == DialogType_Model) {
    // Stays empty unless the first action is a logout, so confirming a plain message fires
    // nothing.
    UIManager::Action logOut;
    if (logsOut) logOut = [] { Msgs::Inst().Fire(LoginEvent::GAME_LOGOUT); };
    UIManager::Inst().ShowCommonTipSmall({.content = text, .actionCommit = logOut});
  }
}

void OnlinePushSvrService::OnlinePushSvrServiceProcess(int result, int msgID, const QByteArray& bytes) {
  if (result != 0)
    return Log::Error(MT::Chat, u"OnlinePushSvrService msgID: %1 result: %2"_s.arg(msgID).arg(result));
  Log::Info(MT::Chat, u"OnlinePushSvrService  msgID: %1 result: 0"_s.arg(msgID));
  if (msgID != proto::online_push::DIALOG_MESSAGE_NOTIFY) return gaps::NoHandler(u"message %1"_s.arg(msgID));
  if (const auto dialog = NetMessage::DecodeProto<proto::online_push::DialogMessageNotify>(bytes))
    ShowPushedDialog(*dialog);
}
